#pragma once

#include <vector>

#include "engine/time/Task.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "frameworks/ui/UIHelpers.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/UIRewardPopup.h"

// Where the player sets out from the map: the adventure, a stage, and the chest by the road.

namespace Tarnholm {

struct ConfigWinstreakRecord;

// How a stage's difficulty looks: its ribbon, its tag and the horde's horns.
struct StageModeLook {
  engine::Ref<engine::Image> _title;
  engine::Ref<engine::SceneObject> _ezTag, _hardTag, _hornObject;
  const engine::Sprite* _spriteTitleNormal = nullptr;
  const engine::Sprite* _spriteTitleEasy = nullptr;
  const engine::Sprite* _spriteTitleHard = nullptr;
  DESCRIBED(StageModeLook)

  void Show(StageMode mode) const;
};

class UIAdventureWinstreakItem : public engine::Component {
  COMPONENT(UIAdventureWinstreakItem)
public:
  void Setup(const ConfigWinstreakRecord& record);
  void SelectItem() { _bubble->SetLocalScale(1.2f); }
  void ResetItem() { _bubble->SetLocalScale(1); }

private:
  engine::Ref<engine::SceneObject> _bubble, _divider;
  engine::Ref<engine::Label> _txtReward;
};

// What wins in a row bring.
class UIAdventureWinstreak : public engine::Component {
  COMPONENT(UIAdventureWinstreak)
public:
  void Setup();

private:
  engine::Ref<engine::Slider> _slider;
  engine::Ref<Sorvani::Utils::ListItemGenerator> _listItemGenerator;
};

// The menu's first screen, "Adventure": the next stage, and the way into it.
class UIAdventurePopup : public Orvo::UI::UIPopup {
  COMPONENT(UIAdventurePopup)
public:
  void OnBtnStartClick();
  void OnInfoClick();
  void OnWinstreakInfoClick();
  void OnGachaClick();
  void ShowStreak() { _winstreak->Setup(); }

protected:
  void OnShowing() override;

private:
  void Setup();
  engine::Task<> CloseBehindCover();

  engine::Ref<UIAdventureWinstreak> _winstreak;
  engine::Ref<engine::Image> _bg;
  engine::Ref<engine::Label> _tmpStage;
  StageModeLook _look;
  const engine::Sprite* _spriteNormal = nullptr;
  const engine::Sprite* _spriteEasy = nullptr;
  const engine::Sprite* _spriteHard = nullptr;
  engine::Ref<engine::SceneObject> _gachaButton, _objChest;
  engine::Ref<engine::Label> _txtChest;  // how far the next one is

  int _currentStage = 1;
};

class UIStageInfoEnemyItem : public engine::Component {
  COMPONENT(UIStageInfoEnemyItem)
public:
  void Setup(EnemyId enemyId);

private:
  engine::Ref<engine::Image> _imgEnemy;
};

// Who waits in a stage, what is new there and what a win brings, "StageInfo". Won stages may be played again.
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
  void ShowNews();
  engine::Task<> CloseBehindCover();

  engine::Ref<Sorvani::Utils::ListItemGenerator> _listItemGen;
  engine::Ref<engine::Label> _tmpStageName;
  engine::Ref<UITholmItem> _firstRewardItem, _winRewardItem;
  engine::Ref<engine::SceneObject> _objFirstRewardWon;
  engine::Ref<engine::SceneObject> _news;
  engine::Ref<engine::Image> _imgNews;
  engine::Ref<engine::Label> _txtNews;
  StageModeLook _look;
  engine::Ref<engine::SceneObject> _btnPlay;
  engine::Ref<PopupStaggerScaleDynamic> _popupStaggerScaleDynamic;

  Param _param;
};

// The chest by the road, "Gacha": the next reward that waits for a stage's first win.
class UIGachaPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIGachaPopup)
protected:
  void OnShowing() override;

private:
  engine::Ref<UITholmItem> _item;
  engine::Ref<engine::SceneObject> _objEmpty;  // in its place when all are won
  engine::Ref<engine::Label> _tmpDesc;
};

}  // namespace Tarnholm
