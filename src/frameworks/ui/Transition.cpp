/*
 * Runs one scene change at a time behind a cover cloned from a template. Load starts Run on the
 * clone, which closes the cover, loads the scene, opens the cover and destroys it. Move steps
 * through the time and Pose draws one moment of it: the base class fades, TileTransition scales
 * tiles. The tiles are laid out in OnRectChanged, and both the length of the move and each tile's
 * turn follow from the number of rows made there.
 */
#include "frameworks/ui/Transition.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/time/Time.h"
#include "engine/tween/Ease.h"
#include "engine/ui/Image.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(Transition) {
  FIELDS(_moveSeconds, _closedSeconds);
}
DESCRIBE(TileTransition) {
  BASE(Transition);
  FIELDS(_sprite, _tileSize, _step, _colors, _growSeconds, _rowDelay, _tiles, _middle, _hopping, _hopHeight,
         _hopSeconds);
}

namespace {

// The transition under way, shared by all callers. Load sets it and the end of Run clears it,
// which lets the next Load through.
Ref<Transition> running;

}  // namespace

bool Transition::IsRunning() {
  return running;
}

void Transition::Load(const std::string& scene, float delay) {
  if (IsRunning()) return;
  if (!Scenes::Exists(scene)) return Log::Error(fmt::format("there is no scene \"{}\" to go to", scene));
  const SceneObject* look = Templates::Find("Transition");
  running = look ? Clone(look)->GetComponent<Transition>() : nullptr;
  // With nothing to cover the screen, the scene changes at once and `delay` isn't waited for.
  if (!running) return Scenes::Load(scene);
  // Run goes on in this object after the scene has changed, so the object must outlive the old
  // scene.
  World::KeepAcrossScenes(running->Owner());
  running->StartRoutine(running->Run(scene, delay));
}

Routine Transition::Run(std::string scene, float delay) {
  auto* canvas = GetComponent<Canvas>();
  // Only the drawing is off during the delay; the object stays active, as the routine runs on it.
  canvas->SetDrawn(false);
  co_await RealSeconds(delay);
  canvas->SetDrawn(true);
  co_await Move(true);
  co_await RealSeconds(_closedSeconds);
  Scenes::Load(scene);
  // The first frame of a scene may take long. The second one sees it drawn.
  for (int frame = 0; frame < 2; ++frame) co_await NextFrame();
  co_await Move(false);
  running = nullptr;
  Destroy(Owner());
}

Routine Transition::Move(bool closes) {
  for (float seconds = 0; seconds < MoveSeconds(); seconds += Time::RealDelta()) {
    Pose(seconds, closes);
    co_await NextFrame();
  }
  // The loop stops short of the exact end, so this sets the final pose. With 0.3 seconds and
  // frames of 0.2, it poses at 0 and 0.2, and then here at 0.3.
  Pose(MoveSeconds(), closes);
}

void Transition::Pose(float seconds, bool closes) {
  float part = Clamp01(seconds / _moveSeconds);
  if (auto* group = GetComponent<CanvasGroup>()) group->SetAlpha(closes ? part : 1 - part);
}

void TileTransition::OnWake() {
  for (SceneObject* child : _hopping->Children()) {
    // The places at rest. OnUpdate adds the hop to these, so the offsets don't pile up from frame
    // to frame.
    _hopPlaces.push_back(child->GetRect()->AnchoredPosition());
  }
}

void TileTransition::OnRectChanged() {
  for (Row& row : _rows) {
    for (SceneObject* tile : row.Tiles) Destroy(tile);
  }
  _rows.clear();

  const Vector2 half = GetRect()->Size() * 0.5f, middle = _middle->AnchoredPosition();
  // Rows are counted from the middle picture, not from the centre of the screen. With a half
  // height of 500 and steps of 100 they run from -5 to 5; with the picture 100 higher, from -6 to
  // 4.
  const int lowest = -static_cast<int>(std::ceil((half.y + middle.y) / _step.y));
  const int highest = static_cast<int>(std::ceil((half.y - middle.y) / _step.y));
  // The extra column makes up for the half step by which odd rows are shifted.
  const int side = static_cast<int>(std::ceil(half.x / _step.x)) + 1;

  for (int y = lowest; y <= highest; ++y) {
    Row& row = _rows.emplace_back();
    // `y & 1` is 1 for negative odd rows too, so `halves` rounds down: row -3 gives (-3 - 1) / 2 =
    // -2.
    const int shifts = y & 1, halves = (y - shifts) / 2;
    for (int x = -side; x <= side; ++x) {
      // The remainder can be negative in C++, hence the second round. Tile 0 of row 1 gives -1,
      // then 2; the two tiles it touches in row 0 have 0 and 1.
      const int color = ((x - halves - y) % 3 + 3) % 3;
      AddTile(
          row,
          middle + Vector2(static_cast<float>(x) + 0.5f * static_cast<float>(shifts), static_cast<float>(y)) *
                       _step,
          _colors[static_cast<size_t>(color)]);
    }
  }
}

void TileTransition::AddTile(Row& row, Vector2 place, Color color) {
  SceneObject* tile = SceneObject::Create("Tile", _tiles->Owner());
  tile->SetLayer(Owner()->Layer());
  auto* image = tile->AddComponent<Image>();
  image->SetSprite(_sprite);
  image->SetColor(color);
  image->SetRaycastTarget(false);
  tile->GetRect()->SetSizeDelta(_tileSize);
  tile->GetRect()->SetAnchoredPosition(place);
  row.Tiles.emplace_back(tile);
}

float TileTransition::MoveSeconds() const {
  // The last turn starts after one delay for each row, as the middle comes on top of them. 11 rows
  // with the default times take 0.22 + 0.12 = 0.34 seconds.
  return DelayOf(static_cast<int>(_rows.size())) + _growSeconds;
}

void TileTransition::Pose(float seconds, bool closes) {
  // The middle counts as one more row.
  const int last = static_cast<int>(_rows.size());
  auto scale = [&](int turn) {
    const float part = Clamp01((seconds - DelayOf(turn)) / _growSeconds);
    // With the usual back curves, opening is closing played backwards, and both pass a little
    // beyond full size.
    return closes ? Evaluate(Ease::OutBack, part) : 1 - Evaluate(Ease::InBack, part);
  };
  _middle->Owner()->SetLocalScale(scale(closes ? last : 0));
  for (int i = 0; i < last; ++i) {
    // Closing, row i has turn i and the middle the last one. Opening, the middle has turn 0, the
    // top row turn 1 and the lowest row the last.
    const float size = scale(closes ? i : last - i);
    for (SceneObject* tile : _rows[static_cast<size_t>(i)].Tiles) tile->SetLocalScale(size);
  }
}

void TileTransition::OnUpdate() {
  _hopTime += Time::RealDelta();
  const float turns = _hopTime / _hopSeconds;
  // The whole part of `turns` picks the child and the fraction its place in the arc. With three
  // children and 0.3 seconds a hop, 0.75 seconds give 2.5: child 2 is at full height.
  const size_t jumper = static_cast<size_t>(turns) % _hopPlaces.size();
  const float height = _hopHeight * std::sin(Pi * (turns - std::floor(turns)));
  for (size_t i = 0; i < _hopPlaces.size(); ++i) {
    _hopping->Child(static_cast<int>(i))
        ->GetRect()
        ->SetAnchoredPosition(_hopPlaces[i] + Vector2(0, i == jumper ? height : 0));
  }
}

}  // namespace Orvo::UI
