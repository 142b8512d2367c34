/*
 * Keeps a building's look in step with its controller. While enabled, the base class listens for
 * changes of star and construction and for drop requests, and passes them to virtual methods that
 * the skeleton version fills in. That one picks a skin, swaps the rig for a building site, and
 * plays the drop, after which the idle animation follows.
 */
#include "hexgame/Building/BuildingRenderer.h"

#include <algorithm>

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Rig.h"
#include "engine/graphics/SpriteRenderer.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "hexgame/Building/BuildingController.h"

namespace Tarnholm {

DESCRIBE(BuildingRenderer) {
  BASE(TD::UnitRenderer);
  FIELDS(_building, _sortingGroup);
}
DESCRIBE(BuildingSkeletonRenderer) {
  BASE(BuildingRenderer);
  FIELDS(_skeletonAnim, _underConstruction, _top, _tops, _idleName, _dropName);
}

void BuildingRenderer::OnWake() {
  if (!_sortingGroup) _sortingGroup = GetComponentInParent<engine::SortingGroup>();
}

void BuildingRenderer::OnEnable() {
  if (!_building) return;
  _building->OnStarChanged.Add(this, &BuildingRenderer::ApplyStar);
  _building->OnConstructionChanged.Add(this, &BuildingRenderer::ApplyConstruction);
  _building->OnDropRequested.Add(this, &BuildingRenderer::Drop);
  // Events may have been missed while this was disabled, so the present state is applied at once.
  ApplyStar();
  ApplyConstruction();
}

void BuildingRenderer::OnDisable() {
  if (!_building) return;
  _building->OnStarChanged.Remove(this, &BuildingRenderer::ApplyStar);
  _building->OnConstructionChanged.Remove(this, &BuildingRenderer::ApplyConstruction);
  _building->OnDropRequested.Remove(this, &BuildingRenderer::Drop);
}

void BuildingRenderer::SetSortingOrder(int order) {
  // A sorting group takes the order for the whole building; without one each renderer below gets
  // the same value.
  if (_sortingGroup) return _sortingGroup->SetSortingOrder(order);
  for (engine::Renderer* part : Owner()->GetComponentsInChildren<engine::Renderer>(true))
    part->SetSortingOrder(order);
}

void BuildingRenderer::SetSortingLayer(const std::string& sortingLayer) {
  if (sortingLayer.empty()) return;
  if (_sortingGroup) return _sortingGroup->SetSortingLayer(sortingLayer);
  for (engine::Renderer* part : Owner()->GetComponentsInChildren<engine::Renderer>(true))
    part->SetSortingLayer(sortingLayer);
}

void BuildingSkeletonRenderer::OnWake() {
  BuildingRenderer::OnWake();
  // The drop is played once, without looping; its end leads back to the idle animation.
  if (_skeletonAnim) _skeletonAnim->Player().OnComplete.Add(this, &BuildingSkeletonRenderer::PlayIdle);
}

void BuildingSkeletonRenderer::ApplyStar() {
  const std::string skin = _building->GetSkinName();
  // Goes from the most specific skin to the most general: for Rock_1 on Snow first Rock_1_Snow,
  // then Rock_1.
  if (!TrySetSkin(skin + "_" + BuildingController::Land()) && !TrySetSkin(skin)) {
    // It shares the rig of another building.
    const engine::Rig* rig = _skeletonAnim ? _skeletonAnim->Player().GetRig() : nullptr;
    if (rig) TrySetSkin(rig->Name + "_" + std::to_string(_building->Star()));
  }
  if (!_top || _tops.empty()) return;
  // Stars beyond the list use its last height: star 5 with three entries reads the third.
  auto star = static_cast<std::size_t>(std::clamp(_building->Star(), 1, static_cast<int>(_tops.size())));
  _top->SetLocalPosition({_top->LocalPosition().x, _tops[star - 1]});
}

bool BuildingSkeletonRenderer::TrySetSkin(const std::string& skinName) {
  if (!_skeletonAnim || skinName.empty()) return false;
  // Saves setting the same skin again, and still counts as success.
  if (skinName == _currentSkinName) return true;
  const engine::Rig* rig = _skeletonAnim->Player().GetRig();
  if (!rig || std::find(rig->Skins.begin(), rig->Skins.end(), skinName) == rig->Skins.end()) return false;
  _skeletonAnim->Player().SetSkins({skinName});
  _currentSkinName = skinName;
  return true;
}

void BuildingSkeletonRenderer::ApplyConstruction() {
  bool isSite = _building->IsUnderConstruction();
  if (_skeletonAnim) _skeletonAnim->Owner()->SetActive(!isSite);
  if (_underConstruction) _underConstruction->SetActive(isSite);
  // Sound and movement belong to a change only. As the flag starts as false, a building that is
  // already finished when first shown neither drops nor plays the sound.
  if (std::exchange(_wasUnderConstruction, isSite) == isSite) return;
  if (isSite) {
    if (_underConstruction) engine::PunchScale(_underConstruction, {0.12f, -0.12f}, 0.3f, 8);
  } else {
    Drop();
    Orvo::UI::PlaySFX("build_done");
  }
}

void BuildingSkeletonRenderer::PlayIdle() {
  _skeletonAnim->Play(_idleName, true);
}

void BuildingSkeletonRenderer::Drop() {
  // During construction the rig is switched off, so there is nothing to drop.
  if (_skeletonAnim && !_building->IsUnderConstruction()) _skeletonAnim->Play(_dropName, false);
}

}  // namespace Tarnholm
