/*
 * Holds the look of single tiles and lays them out over the grid. A tile remembers its base
 * picture, order, colour and scale from Setup; overrides and pulses change only what is seen, and
 * the resets go back to the base. Render calls Setup for each tile of the grid whenever areas
 * change, which wipes highlights and pulses. So whoever put them there has to put them there
 * again.
 */
#include "hexgame/Board/HexTileObject.h"

#include <algorithm>

#include "hexgame/Board/HexGridBehaviour.h"

namespace Tarnholm {

using engine::Color;
using engine::Sprite;

DESCRIBE(HexTileObject) {
  FIELDS(_renderer);
}
DESCRIBE(HexGridSpriteRenderer) {
  FIELDS(_gridBehaviour, _tilePrefab, _spriteNeutral, _spriteBlue, _spriteRed, _moreNeutral, _moreBlue,
         _moreRed, _clearBeforeRender, _renderOnStart, _tileScale, _tileZ, _sortingOrder);
}

void HexTileObject::Setup(HexGridBehaviour* gridBehaviour, const HexTile& tile, const Sprite* sprite,
                          engine::Vector3 position, engine::Vector3 scale, int sortingOrder) {
  if (_gridBehaviour) {  // shown before
    StopFadePulse();
    // A pulse still running would overwrite the scale set below.
    _pulseTween.Kill();
    // Must come before the base colour is read below, or a half-faded colour would become the new
    // base.
    ResetTint();
  }

  _gridBehaviour = gridBehaviour;
  _coord = tile.Coord;
  _area = tile.Area;

  if (!_renderer) _renderer = Owner()->GetOrAddComponent<engine::SpriteRenderer>();
  _renderer->SetSprite(sprite);
  _renderer->SetSortingOrder(sortingOrder);
  _baseSortingOrder = sortingOrder;
  // Picture and order were just set directly, so nothing is laid over them any more.
  _sortingOverrideActive = _spriteOverrideActive = false;
  // The base colour is whatever the renderer has, as Setup is given none.
  _baseColor = _renderer->GetColor();
  _baseSprite = sprite;
  _ground = nullptr;
  _baseScale = scale;

  Owner()->SetPosition(position);
  Owner()->SetLocalScale(scale);
}

// Drops the ground and any picture laid over the tile, but leaves order, colour and scale alone.
// The area is noted even without a renderer.
void HexTileObject::UpdateArea(HexArea area, const Sprite* sprite) {
  _area = area;
  if (!_renderer) return;
  _renderer->SetSprite(sprite);
  _baseSprite = sprite;
  _ground = nullptr;
  _spriteOverrideActive = false;
}

void HexTileObject::SetSpriteOverride(const Sprite* sprite) {
  if (!_renderer || !sprite) return;
  _renderer->SetSprite(sprite);
  // The base picture is untouched, so ResetSprite can find its way back.
  _spriteOverrideActive = true;
}

void HexTileObject::ResetSprite() {
  // The ground goes before the land's own picture.
  if (_renderer) _renderer->SetSprite(_ground ? _ground : _baseSprite);
  _spriteOverrideActive = false;
}

void HexTileObject::SetGround(const Sprite* sprite) {
  _ground = sprite;
  // Under an override the ground is only remembered, and appears with the next ResetSprite.
  if (!_spriteOverrideActive) ResetSprite();
}

void HexTileObject::SetSortingOrderOverride(int order) {
  if (!_renderer) return;
  _renderer->SetSortingOrder(order);
  _sortingOverrideActive = true;
}

void HexTileObject::ResetSortingOrder() {
  // Without an override the order is left as it is.
  if (_renderer && _sortingOverrideActive) _renderer->SetSortingOrder(_baseSortingOrder);
  _sortingOverrideActive = false;
}

void HexTileObject::SetTint(Color color) {
  if (_renderer) _renderer->SetColor(color);
}
void HexTileObject::SetTintAlpha(float alpha) {
  // Starts from the base colour, so a tint set earlier is lost. The alpha is kept between 0 and 1.
  SetTint(_baseColor.WithAlpha(engine::Clamp01(alpha)));
}
void HexTileObject::ResetTint() {
  SetTint(_baseColor);
}

void HexTileObject::StartFadePulse(float targetAlpha, float duration) {
  if (!_renderer) return;
  _fadeTween.Kill();
  // The pulse swings between the present alpha and the target. Starting again in the middle of a
  // fade would otherwise make the half-faded value one of its ends.
  ResetTint();
  _fadeTween = engine::TweenTo(
                   this, [this] { return _renderer->GetColor().a; },
                   [this](float alpha) { _renderer->SetAlpha(alpha); }, engine::Clamp01(targetAlpha),
                   std::max(duration, 0.01f))
                   .SetTarget(_renderer)
                   .SetEase(engine::Ease::InOutSine)
                   .SetLoops(-1, engine::LoopType::Yoyo);
}

void HexTileObject::StopFadePulse() {
  _fadeTween.Kill();
}

void HexTileObject::PlayPulse(float scaleMultiplier, float duration) {
  // Such values change nothing, and a pulse already running goes on.
  if (scaleMultiplier <= 0 || duration <= 0) return;
  _pulseTween.Kill();
  // Begins at the base, so that pulses in quick succession don't add up.
  Owner()->SetLocalScale(_baseScale);
  // Two loops are one way there and one back: with 1.15, a scale of 1 grows to 1.15 and returns.
  // The end sets the base scale exactly.
  _pulseTween = ScaleTo(Owner(), _baseScale * scaleMultiplier, duration)
                    .SetEase(engine::Ease::OutQuad)
                    .SetLoops(2, engine::LoopType::Yoyo)
                    .OnComplete(this, [this] { Owner()->SetLocalScale(_baseScale); });
}

void HexGridSpriteRenderer::OnEnable() {
  if (!_gridBehaviour) _gridBehaviour = GetComponentInParent<HexGridBehaviour>();
  // The event comes whenever areas are assigned, so the pictures follow the growing blue land.
  if (_gridBehaviour) _gridBehaviour->OnGridUpdated.Add(this, &HexGridSpriteRenderer::Render);
}
void HexGridSpriteRenderer::OnStart() {
  if (_renderOnStart) Render();
}
void HexGridSpriteRenderer::OnDisable() {
  if (_gridBehaviour) _gridBehaviour->OnGridUpdated.Remove(this, &HexGridSpriteRenderer::Render);
}

void HexGridSpriteRenderer::Render() {
  HexGrid* grid = _gridBehaviour ? _gridBehaviour->Grid() : nullptr;
  if (!grid) return;

  std::vector<engine::Ref<HexTileObject>> reusable;
  if (_clearBeforeRender) {
    // With the old objects set aside, the list can be filled anew while they are handed out again.
    reusable.swap(_spawned);
    _tileMap.Clear();
  }
  std::size_t used = 0;
  for (const HexTile& tile : grid->Tiles()) {
    // An entry may be empty if its object was destroyed elsewhere; then a new one takes its place.
    HexTileObject* object = used < reusable.size() ? reusable[used++].Get() : nullptr;
    if (!object) object = CreateTile();
    engine::Vector3 position(grid->Layout()->HexToWorld(tile.Coord), _tileZ);
    // Reused and new objects both pass through here, so no trace of an earlier tile remains.
    object->Setup(_gridBehaviour, tile, SpriteOf(tile), position, _tileScale, _sortingOrder);
    _spawned.push_back(object);
    _tileMap.Set(tile.Coord, object);
  }

  // Only a grid with fewer tiles than before leaves objects over.
  for (; used < reusable.size(); ++used) {
    if (reusable[used]) engine::Destroy(reusable[used]->Owner());
  }
}

HexTileObject* HexGridSpriteRenderer::CreateTile() {
  HexTileObject* tile = nullptr;
  if (_tilePrefab) tile = engine::Clone(_tilePrefab.Get(), Owner());
  // Also the way out if there is no prefab to clone.
  if (!tile) tile = engine::SceneObject::Create("HexTile", Owner())->AddComponent<HexTileObject>();
  // Tiles come from the bottom up; the lower ones are drawn over the upper.
  tile->Owner()->SetSiblingIndex(0);
  return tile;
}

const Sprite* HexGridSpriteRenderer::SpriteOf(const HexTile& tile) const {
  const Sprite* first = tile.Area == HexArea::Red    ? _spriteRed
                        : tile.Area == HexArea::Blue ? _spriteBlue
                                                     : nullptr;
  // The further looks go by the area alone, even where the first picture falls back to the neutral
  // one.
  const auto* more = tile.Area == HexArea::Red    ? &_moreRed
                     : tile.Area == HexArea::Blue ? &_moreBlue
                                                  : &_moreNeutral;
  if (!first) first = _spriteNeutral;
  // The same tile always looks the same, its neighbours mostly differ.
  uint32_t mixed =
      static_cast<uint32_t>(tile.Coord.Q) * 0x9E3779B1u + static_cast<uint32_t>(tile.Coord.R) * 0x85EBCA77u;
  // The upper half of the mixed bits chooses. With one further look, Q 1 and R 0 give 40503, which
  // is odd and takes it; Q 2 and R 0 give 15470, which is even and takes the first picture. An
  // empty list always leaves 0.
  std::size_t look = (mixed >> 16) % (more->size() + 1);
  return look == 0 ? first : (*more)[look - 1];
}

}  // namespace Tarnholm
