/*
 * Holds what graphics and masks have in common, and the tweens that fade, colour, fill or reveal
 * them. Both enter themselves in the companions of their RectTransform when they wake and leave
 * when destroyed. Hit tests bring a world point into the object's own space and compare it with
 * the local rectangle. The tweens work through the public getters and setters, so a faded graphic
 * still passes through SetColor and its OnColorChanged hook.
 */
#include "engine/ui/Graphic.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/TextLayout.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Fades.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"

namespace engine {

DESCRIBE(Graphic) {
  PARTS(_look);
  FIELDS(_raycastTarget);
}
DESCRIBE(Mask) {
  FIELDS(_shape, _inverted);
}

void Graphic::OnWake() {
  RectCompanions& companions = RectTransform::Of(this)->Companions();
  if (companions.Graphic && companions.Graphic != this) {
    Log::Error(fmt::format("\"{}\" has two graphics; only its {} is drawn", Name(), GetType().ShortName()),
               this);
  }
  // The graphic that wakes last takes the place, even if another held it.
  companions.Graphic = this;
  RectTransform::NoteHierarchyChange();
}

void Graphic::OnDestroy() {
  // Clears the entry only if it is its own, since a second graphic on the object may have replaced
  // it.
  if (GetRect() && GetRect()->Companions().Graphic == this) GetRect()->Companions().Graphic = nullptr;
  RectTransform::NoteHierarchyChange();
}

void Graphic::SetColor(Color color) {
  if (_look.Tint == color) return;
  _look.Tint = color;
  OnColorChanged();
}

// The state tint is multiplied in here and never stored in _look, so GetColor and the colour
// tweens don't see it. An alpha of 0.8 with a state alpha of 1 in a group at 0.5 is drawn at 0.4.
Look Graphic::LookInGroup(float groupAlpha) const {
  Look look = _look;
  look.Tint = TintForDrawing() * _stateTint;
  look.Tint.a *= groupAlpha;
  return look;
}

bool Graphic::IsHit(Vector2 localPoint) const {
  return GetRect()->LocalRect().Contains(localPoint);
}

bool Graphic::IsHitInWorld(Vector2 point) const {
  const Matrix& place = Owner()->LocalToWorld();
  // An object scaled to zero has no inverse matrix; it is never hit.
  return place.Determinant() != 0 && IsHit(place.Inverse().Apply(point));
}

Vector2 Graphic::PreferredSize(float) const {
  return GetRect()->Size();
}

// Marks the fitter on its own object and the one on its direct parent; ancestors further up are
// not told from here.
void Graphic::TellContentChanged() const {
  const RectTransform* rect = GetRect();
  if (!rect) return;
  if (rect->Companions().Fit) rect->Companions().Fit->SetDirty();
  const SceneObject* parent = Owner()->Parent();
  if (!parent || !parent->GetRect()) return;
  if (FitContent* fit = parent->GetRect()->Companions().Fit) fit->SetDirty();
}

// Masks ----------------------------------------------------------------------------------------------------

void Mask::OnWake() {
  RectTransform::Of(this)->Companions().Mask = this;
  RectTransform::NoteHierarchyChange();
}

void Mask::OnDestroy() {
  if (GetRect()) GetRect()->Companions().Mask = nullptr;
  RectTransform::NoteHierarchyChange();
}

void Mask::Begin(DrawList& list) {
  // Begin and End test the same condition, so the mask must not be switched on or off between
  // them, or pushes and pops no longer pair up.
  if (IsActiveAndEnabled()) list.PushMask(_shape, GetRect()->LocalRect(), Owner()->LocalToWorld(), _inverted);
}

void Mask::End(DrawList& list) {
  if (IsActiveAndEnabled()) list.PopMask();
}

bool Mask::Shows(Vector2 worldPoint) const {
  // A mask that is switched off hides nothing. At zero scale no point counts as inside, so a
  // normal mask then shows nothing and an inverted one everything.
  if (!IsActiveAndEnabled()) return true;
  const Matrix& place = Owner()->LocalToWorld();
  bool inside =
      place.Determinant() != 0 && GetRect()->LocalRect().Contains(place.Inverse().Apply(worldPoint));
  return inside != _inverted;
}

// Tweens ---------------------------------------------------------------------------------------------------

namespace {

// Works for types that have GetColor and SetAlpha; a CanvasGroup has neither GetColor nor a
// colour, hence its own version below.
template <class T>
Tween FadeAnything(T* target, float alpha, float seconds) {
  return TweenTo(
      target, [target] { return target->GetColor().a; }, [target](float a) { target->SetAlpha(a); }, alpha,
      seconds);
}

}  // namespace

Tween FadeTo(Graphic* graphic, float alpha, float seconds) {
  return FadeAnything(graphic, alpha, seconds);
}

Tween FadeTo(Renderer* renderer, float alpha, float seconds) {
  return FadeAnything(renderer, alpha, seconds);
}

Tween FadeTo(CanvasGroup* group, float alpha, float seconds) {
  return TweenTo(
      group, [group] { return group->Alpha(); }, [group](float a) { group->SetAlpha(a); }, alpha, seconds);
}

Tween ColorTo(Graphic* graphic, Color color, float seconds) {
  // The start is read when the tween begins, as with all others.
  auto start = std::make_shared<Color>();
  auto begin = [graphic, start] {
    *start = graphic->GetColor();
    return 0.0f;
  };
  auto step = [graphic, start, color](float part) { graphic->SetColor(Lerp(*start, color, part)); };
  return TweenTo(graphic, begin, step, 1, seconds);
}

Tween FillTo(Image* image, float amount, float seconds) {
  return TweenTo(
      image, [image] { return image->FillAmount(); }, [image](float a) { image->SetFillAmount(a); }, amount,
      seconds);
}

Tween RevealText(Label* label, float seconds) {
  std::string text = TextLayout::WithoutTags(label->Text());
  // Counts characters, not bytes, by skipping UTF-8 continuation bytes: "é" is two bytes but
  // counts once.
  auto length = std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; });
  auto show = [label, length](float count) {
    int shown = static_cast<int>(count);
    // With ten characters, a count of 4.7 shows four, and 10 gives -1, which lifts the limit. An
    // empty text gets -1 at once.
    label->SetVisibleCharacters(shown < length ? shown : -1);
  };
  // Hides the text right away, so that it isn't seen in full before the tween's first step.
  show(0);
  return TweenTo(label, [] { return 0.0f; }, show, static_cast<float>(length), seconds).SetEase(Ease::Linear);
}

}  // namespace engine
