/*
 * Turns reward texts into items with drawn quantities, dresses a troop's weapon in skins, and
 * plays a sound on a click. A text is split into entries, an entry into id and range, and the
 * item's type is looked up by its id. The weapon's Idle and UpdateSkin both go through Rest first,
 * which records the resting pose the first time and returns to it later.
 */
#include "game/offered/Toolbox.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/graphics/Rig.h"
#include "frameworks/core/Utils/Texts.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

using namespace engine;

DESCRIBE(VelmoraTroopWeaponRenderer) {
  BASE(VelmoraWeaponRenderer);
}

namespace {

QLItemInfo CreateItemInfo(const std::string& id, double quantity) {
  const auto& types = VelmoraConfigManager::ItemType;
  return {.Id = id, .Type = types ? types->GetItemType(id) : ItemType::None, .Quantity = quantity};
}

}  // namespace

std::vector<QLItemInfo> TholmUtils::MergeItemInList(const std::vector<QLItemInfo>& lstItem) {
  return Orvo::MergeById(lstItem);
}

std::vector<QLItemInfo> TholmUtils::ParseStringToListItemInfo(std::string_view str) {
  std::vector<QLItemInfo> items;
  for (const std::string& entry : Orvo::QDUtils::ParseStringToList(str)) {
    // An entry that can't be read is skipped without losing the others.
    if (std::optional<QLItemInfo> item = ParseStringToItemInfo(entry)) items.push_back(*item);
  }
  return items;
}

// "gold:10_20" splits into "gold" and "10_20", and the quantity is drawn between 10 and 20.
// "gold:10" gives nothing, since its range has one end.
std::optional<QLItemInfo> TholmUtils::ParseStringToItemInfo(std::string_view str) {
  std::vector<std::string> pieces = Orvo::QDUtils::ParseStringToList(str, ':');
  if (pieces.size() < 2) return {};
  std::vector<std::string> range = Orvo::QDUtils::ParseStringToList(pieces[1], '_');
  std::optional<float> least = engine::ParseFloat(range.empty() ? "" : range[0]);
  if (!least || range.size() < 2) return {};
  // An unreadable upper end falls back to the lower one: "gold:10_x" draws from 10 to 10.
  float most = engine::ParseFloat(range[1]).value_or(*least);
  return CreateItemInfo(pieces[0], engine::Random::Range(*least, most));
}

// Where it rests is where it was first.
void VelmoraTroopWeaponRenderer::Rest() {
  if (!_transBody) _transBody = Owner();
  // Recorded once, before anything here moves the body; recording again later would take a turned
  // pose for the resting one.
  if (!_isInitialized) {
    _defaultRotation = _transBody->Rotation();
    _defaultLocalPosition = _transBody->LocalPosition();
    _isInitialized = true;
  }
  if (!_rotateToTarget) return;
  _transBody->SetLocalPosition(_defaultLocalPosition);
  _transBody->SetRotation(_defaultRotation);
}

void VelmoraTroopWeaponRenderer::Idle() {
  Rest();
  VelmoraWeaponRenderer::Idle();
}

void VelmoraTroopWeaponRenderer::UpdateSkin(const std::string& unitSkinName,
                                            const std::vector<std::string>& equipmentSkins, int evolveLevel) {
  Rest();
  if (_isFlip) _transBody->SetLocalScale(1);
  const engine::Rig* rig = _skeletonAnim ? _skeletonAnim->Player().GetRig() : nullptr;
  // Without a rig there are no skins to choose from, but the body is already back at rest.
  if (!rig) return;
  std::vector<std::string> skins;  // that it wears, the last one on top
  auto wear = [&](const std::string& skin) {
    if (std::find(rig->Skins.begin(), rig->Skins.end(), skin) != rig->Skins.end()) skins.push_back(skin);
  };
  // The suffix is the same for any level above 0: "knight" at level 2 looks for "knight_1".
  wear(evolveLevel > 0 ? unitSkinName + "_1" : unitSkinName);
  for (const std::string& skin : equipmentSkins) wear(skin);
  _skeletonAnim->Player().SetSkins(skins);
}

}  // namespace Quillora

namespace Quillora::UI {

using namespace engine;

DESCRIBE(UIButtonSfx) {
  FIELDS(_sfxName);
}
DESCRIBE(VelmoraExpSliderUI) {
  BASE(ExpSlider);
}
DESCRIBE(VelmoraLevelProgressor) {
  BASE(LevelBar);
}
DESCRIBE(UICurrencyBurstIconItem) {
  BASE(UIFlyingIcon);
}
DESCRIBE(VelmoraEnemyKillGoldDropItemView) {
  BASE(UIFlyingIcon);
}
DESCRIBE(VelmoraSellGoldBurstItemView) {
  BASE(UIFlyingIcon);
}

void UIButtonSfx::OnPointerClick(const PointerEvent&) {
  Orvo::UI::PlaySFX(_sfxName);
}

}  // namespace Quillora::UI
