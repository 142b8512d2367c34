/*
 * Fills a gallery page with icon rows, sample items, a countdown and a gold counter, and plays
 * reward effects on request. OnWake registers the icon lookup and OnStart builds the page. The row
 * buttons go through SetRows, which limits the count and refills the rows. Reward plays its effect
 * through the global UI and hands the same quantity to Earn.
 */
#include "frameworks/ui/Gallery/UIGalleryParts.h"

#include <algorithm>

#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIGlobal/UIGlobal.h"
#include "frameworks/ui/Utils/ScreenPlace.h"

namespace Orvo::UI {

using namespace engine;
using namespace Sorvani::UI;

DESCRIBE(UIGalleryParts) {
  FIELDS(_views, _rows, _items, _countdown, _gold, _rewardPlace);
  METHODS(ShowView, MoreRows, FewerRows, JumpAll, Reward);
}

namespace {
constexpr std::string_view IconNames[] = {"icon_Fire",  "icon_Ice",  "icon_Earth",
                                          "icon_Light", "icon_Dark", "icon_Wind"};
constexpr int MostRows = 5;

Task<const engine::Sprite*> FindIcon(std::string id, std::string, std::string) {
  co_return Sprite::FindAsset("icon_" + id);
}
}  // namespace

void UIGalleryParts::OnWake() {
  UIIcon::RegisterGetSpriteFunc(FindIcon);
}

void UIGalleryParts::OnStart() {
  _views->InitAllViews();
  SetRows(_rowCount);
  const ItemInfo items[] = {{"gold", "Coin", 250}, {"gem", "Coin", 15}, {"essence", "Coin", 1200}};
  _items->Setup(items);
  _countdown->Setup(3725, "Ready!");
  ShowView("Spells");
}

void UIGalleryParts::SetRows(int count) {
  // Clamped so that the index below stays inside the six icon names.
  _rowCount = std::clamp(count, 0, MostRows);
  int index = 0;
  for (const Ref<SceneObject>& row : _rows->Setup(_rowCount)) {
    // The index moves on here, so below it counts from one: the values read 60%, 30%, 20%, 15%,
    // 12%.
    std::string_view icon = IconNames[index++];
    row->Find("Icon")->GetComponent<Image>()->SetSprite(Sprite::FindAsset(icon));
    row->Find("Name")->GetComponent<Label>()->SetText(icon.substr(5));
    row->Find("Value")->GetComponent<Label>()->SetText(Format("{0}%", 60 / index));
  }
}

void UIGalleryParts::Earn(int amount) {
  _goldAmount += amount;
  _gold->SetText(Format("{0:N0}", _goldAmount));
}

void UIGalleryParts::Reward(std::string kind) {
  UIGlobal* global = UIGlobal::Instance();
  // Without the global UI nothing plays and the gold stays as it is.
  if (!global) return;
  UIGlobalObjectAnim::Param param;
  param.Info = ItemInfo("gold", "Coin", kind == "Spend" ? -25 : 25);
  param.FromScreenPoint = param.ToScreenPoint = ScreenPointOf(_rewardPlace);
  if (kind == "Jump") global->JumpComp()->PlayCollectItem(param);
  if (kind == "Up") global->FlyupComp()->Play(param);
  if (kind == "Grow") global->ScaleUpComp()->Play(param);
  if (kind == "Spend") global->JumpComp()->PlaySpendItem(param);
  // Eight flights without text, the last delayed by 0.42 seconds. The gold still changes once, by
  // 25.
  for (int i = 0; kind == "Many" && i < 8; ++i) {
    param.EnableText = false;
    param.Delay = 0.06f * static_cast<float>(i);
    global->FlyMultiComp()->PlayCollectItem(param);
  }
  Earn(static_cast<int>(param.Info->Quantity));
}

}  // namespace Orvo::UI
