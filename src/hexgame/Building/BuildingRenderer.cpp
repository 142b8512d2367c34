#include "hexgame/Building/BuildingRenderer.h"

#include "engine/graphics/Renderer.h"
#include "engine/graphics/SortingGroup.h"
#include "hexgame/Building/BuildingController.h"

namespace Tarnholm {

DESCRIBE(BuildingRenderer) {
  BASE(TD::UnitRenderer);
  FIELDS(_building, _sortingGroup);
}

void BuildingRenderer::OnWake() {
  if (!_sortingGroup) _sortingGroup = GetComponentInParent<engine::SortingGroup>();
}

void BuildingRenderer::OnEnable() {
  if (!_building) return;
  _building->OnStarChanged.Add(this, &BuildingRenderer::ApplyStar);
  _building->OnConstructionChanged.Add(this, &BuildingRenderer::ApplyConstruction);
  _building->OnDropRequested.Add(this, &BuildingRenderer::Drop);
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

}  // namespace Tarnholm
