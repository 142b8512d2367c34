/*
 * Holds the page's row count and gold total and passes button calls on to the parts that show
 * them. The row buttons ask for one more or one less, and SetRows decides which count is kept.
 */
#pragma once

#include "frameworks/ui/UIItems/UIItemList.h"
#include "frameworks/ui/UILoadingOverlay/UITimeRemainCountdown.h"
#include "frameworks/ui/UIView/UIViewManager.h"
#include "frameworks/ui/Utils/ListItemGenerator.h"

namespace Orvo::UI {

// The gallery's page of lists, items and flying rewards.
class UIGalleryParts : public engine::Component {
  COMPONENT(UIGalleryParts)
public:
  void ShowView(std::string name) { _views->ShowView(name); }
  void MoreRows() { SetRows(_rowCount + 1); }
  void FewerRows() { SetRows(_rowCount - 1); }
  void JumpAll() { _items->PlayJumpEffect(); }
  // "Jump", "Many", "Up", "Grow" or "Spend".
  void Reward(std::string kind);

protected:
  void OnWake() override;
  void OnStart() override;

private:
  void SetRows(int count);
  void Earn(int amount);

  engine::Ref<UIViewManager> _views;
  engine::Ref<Sorvani::Utils::ListItemGenerator> _rows;
  engine::Ref<Sorvani::UI::UIItemList> _items;
  engine::Ref<Sorvani::UI::UITimeRemainCountdown> _countdown;
  engine::Ref<engine::Label> _gold;
  engine::Ref<engine::RectTransform> _rewardPlace;

  // OnStart builds the rows from this count. Earn adds to the total, so a first reward of 25 makes
  // 1265.
  int _rowCount = 3, _goldAmount = 1240;
};

}  // namespace Orvo::UI
