#pragma once

#include <functional>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora::UI {

class VelmoraAutoCraftRarityRowView : public engine::Component {
  COMPONENT(VelmoraAutoCraftRarityRowView)
public:
  void Bind(VelmoraRarity rarity, const engine::Sprite* raritySprite, float percent, bool isSelected,
            engine::Callback<void(VelmoraRarity, bool)> onFilterChanged);
  void ShowAdvice(const char* advice) const;  // none: it is well as it is

private:
  void OnBtnRowClick();

  engine::Ref<engine::Button> _btnRow;
  engine::Ref<engine::Image> _imgRarity;
  engine::Ref<engine::Label> _txtRarityName, _txtCurrentPercent;
  engine::Ref<engine::SceneObject> _objSelectedCheckbox, _objAdvice;
  VelmoraRarity _boundRarity = VelmoraRarity::Common;
  bool _isSelected = false;
  engine::Callback<void(VelmoraRarity, bool)> _onFilterChanged;
};

// Before auto-craft starts, "VelmoraAutoCraftSetting": the rarities for which it asks instead of selling.
class VelmoraAutoCraftSettingPopup : public Orvo::UI::UIPopup {
  COMPONENT(VelmoraAutoCraftSettingPopup)
public:
  void OnBtnTierUpClick();  // start

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnHidden() override;

private:
  void Refresh();
  void WeighRarities();
  void ShowWhatItDoes();
  void EnsureRows();
  void HandleFilterChanged(VelmoraRarity rarity, bool selected);

  engine::Ref<engine::RectTransform> _panel;  // as high as its rows need
  engine::Ref<engine::Label> _txtCurrentLevel, _txtBatchCount, _txtHint;
  engine::Ref<engine::Button> _btnStart;
  engine::Ref<engine::SceneObject> _objStartButtonNotification;
  engine::Ref<engine::Label> _txtStartButton;
  engine::Ref<engine::SceneObject> _rarityRowsContainer;
  engine::Ref<VelmoraAutoCraftRarityRowView> _rarityRowTemplate;

  engine::Ref<VelmoraPrototypeGame> _game;
  std::vector<engine::Ref<VelmoraAutoCraftRarityRowView>> _runtimeRows;
  // Bit r - 1 for rarity r.
  int _selectedFilterMask = 0;                  // stored with the start
  int _worthAsking = 0, _worthAskingAgain = 0;  // when it opened
};

}  // namespace Quillora::UI
