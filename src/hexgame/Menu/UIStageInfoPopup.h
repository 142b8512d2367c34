#pragma once

#include "hexgame/Config/EnemyId.h"
#include "hexgame/Menu/UIAdventurePopup.h"
#include "hexgame/UI/PopupStaggerScaleDynamic.h"
#include "hexgame/UI/UITholmItem.h"

namespace Tarnholm {

class UIStageInfoEnemyItem : public engine::Component {
  COMPONENT(UIStageInfoEnemyItem)
public:
  void Setup(EnemyId enemyId);

private:
  engine::Ref<engine::Image> _imgEnemy;
};

// Who waits in a stage and what its first win brings, "StageInfo". Won stages may be played again.
class UIStageInfoPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIStageInfoPopup)
public:
  struct Param {
    int Stage = 1;
  };
  void OnBtnStartClick();

protected:
  void OnShowing() override;

private:
  void Setup();
  engine::Task<> CloseBehindCover();

  engine::Ref<Sorvani::Utils::ListItemGenerator> _listItemGen;
  engine::Ref<engine::Label> _tmpStageName;
  engine::Ref<UITholmItem> _firstRewardItem;
  StageModeLook _look;
  engine::Ref<engine::SceneObject> _btnPlay;
  engine::Ref<PopupStaggerScaleDynamic> _popupStaggerScaleDynamic;

  Param _param;
};

}  // namespace Tarnholm
