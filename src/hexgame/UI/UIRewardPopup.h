#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIItems/RewardListPopup.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/PlayerData/TholmUtils.h"

// What the player got.

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace Tarnholm {

class UIFeatureIcon;
class UITholmItem;

// What an item is good for.
class UITholmItemInfoPopup : public Orvo::UI::UIPopup {
  COMPONENT(UITholmItemInfoPopup)
public:
  struct Param {
    TholmItemInfo ItemInfo;
  };

protected:
  void OnShowing() override;

private:
  engine::Ref<UITholmItem> _item;
  engine::Ref<engine::Label> _tmpDesc;
};

// The tile of one reward. A tap tells more about it.
class UITholmItem : public engine::Component {
  COMPONENT(UITholmItem)
public:
  void Setup(const TholmItemInfo& info);
  void OnClick();

private:
  engine::Ref<Orvo::Utils::QDToggle> _stgNormal, _stgFeatureReward;  // its two looks
  engine::Ref<engine::Image> _imgNormalIcon;
  engine::Ref<UIFeatureIcon> _featureIcon;
  engine::Ref<engine::Label> _txtNormalQuatity, _tmpNormalName;

  TholmItemInfo _info;
};

// What the player got, "Reward". It grows with its rows, and from some number on they scroll.
class UIRewardPopup : public Orvo::UI::RewardListPopup {
  COMPONENT(UIRewardPopup)
public:
  struct Param {
    std::string Title, Des;
    std::vector<TholmItemInfo> LstInfos;
  };
  int TotalInfoCount() const override { return static_cast<int>(_infos.size()); }
  void SetupItem(engine::SceneObject& tile, int index) const override;

protected:
  void OnShowing() override;

private:
  engine::Ref<engine::RectTransform> _panel;
  float _panelHeight = 532, _rowHeight = 346;  // with one row; of each further one
  int _maxRows = 3;

  std::vector<TholmItemInfo> _infos;
};

}  // namespace Tarnholm
