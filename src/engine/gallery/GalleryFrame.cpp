/*
 * Switches between gallery pages, fits camera and canvas to the screen, and supplies the small
 * animations and the reference check that the pages share. OnWake checks the references and fits
 * the screen, then OnStart selects page 0; later selections come through Select and later fits
 * through the screen event. Drift and Breathe remember a starting value when enabled and put it
 * back when disabled. RequireReferences walks a component's described fields, so a reference left
 * out of FIELDS isn't checked.
 */
#include "engine/gallery/GalleryFrame.h"

#include <algorithm>

#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"

namespace engine {

DESCRIBE(GalleryFrame) {
  FIELDS(_pages, _stages, _tabs, _title, _camera, _panelHeight, _laneAbovePanel, _mostZoom);
  METHODS(Select);
}
DESCRIBE(PressBounce) {
  FIELDS(_sound);
}
DESCRIBE(Drift) {
  FIELDS(_way, _seconds);
}
DESCRIBE(Breathe) {
  FIELDS(_size, _seconds);
}

namespace {

constexpr float TabRise = 26;

// Just references and lists of references can be unset. Other kinds pass, a null asset such as the
// _sound of PressBounce included.
bool IsSet(const Type& type, void* value) {
  if (type.What == Kind::Reference) return type.GetObject(value) != nullptr;
  if (type.What != Kind::List) return true;
  if (type.Element->What != Kind::Reference) return true;
  for (std::size_t i = 0; i < type.Count(value); ++i) {
    if (!type.Element->GetObject(type.At(value, i))) return false;
  }
  // An empty list of references counts as unset too, so callers may rely on at least one entry.
  return type.Count(value) > 0;
}

}  // namespace

void GalleryFrame::OnWake() {
  if (!RequireReferences(this)) return;
  Device::OnScreenChanged().Add(this, &GalleryFrame::FitScreen);
  FitScreen();
}

void GalleryFrame::OnStart() {
  Select("0");
}

// The design fits into every screen: wider ones get more at the sides, higher ones a larger stage.
void GalleryFrame::FitScreen() {
  Canvas* canvas = Canvas::Of(Owner());
  if (!Expect(canvas)) return;
  Vector2 screen = Device::ScreenSize(), design = canvas->ReferenceResolution();
  // Compares the two aspect ratios by cross-multiplying. A screen of 1200 x 1600 with a design of
  // 1080 x 1920 gives 2304000 > 1728000, so it is wide and the height decides the scale.
  bool isWide = screen.x * design.y > screen.y * design.x;
  canvas->SetMatchWidthOrHeight(isWide ? 1 : 0);

  float pixels = isWide ? screen.y / design.y : screen.x / design.x;
  float height = screen.y / pixels, stage = height - _panelHeight - Device::SafeArea().y / pixels;
  // A screen of 1080 x 2400 with that design and a panel of 880 leaves a stage of 1520 where the
  // design has 1040. The ratio 1.46 is cut to a _mostZoom of 1.15. That limit must not be below 1,
  // or std::clamp is undefined.
  float zoom = std::clamp(stage / (design.y - _panelHeight), 1.0f, _mostZoom);
  float unit = Sprite().PixelsPerUnit * zoom;
  _camera->SetOrthographicSize(height / 2 / unit);
  // Puts world height 0 at _laneAbovePanel * zoom above panel and safe area. With height 1920,
  // stage 1040, lane 440 and zoom 1 the camera goes to -360 / unit, so 0 lies 960 + 360 = 1320 =
  // 880 + 440 above the lower edge.
  _camera->Owner()->SetPosition({0, (stage - _laneAbovePanel * zoom - height / 2) / unit});
}

void GalleryFrame::Select(std::string index) {
  int page = ParseInt(index).value_or(0);
  // _current starts at -1, so the first Select("0") gets through although page 0 is the default.
  // Text that is no number also means page 0.
  if (page == _current || page < 0 || page >= static_cast<int>(_pages.size())) return;
  _current = page;

  for (int i = 0; i < static_cast<int>(_pages.size()); ++i) {
    auto at = static_cast<size_t>(i);
    bool isShown = i == page;
    _pages[at]->SetActive(isShown);
    // There may be fewer stages or tabs than pages; the pages without one simply go without.
    if (at < _stages.size()) _stages[at]->SetActive(isShown);
    if (at >= _tabs.size()) continue;
    if (SceneObject* raised = _tabs[at]->Find("Raised")) raised->SetActive(isShown);
    if (SceneObject* icon = _tabs[at]->Find("Icon"); icon && icon->GetRect()) {
      AnchorMoveYTo(icon->GetRect(), isShown ? TabRise + 20 : 20, 0.25f).SetEase(Ease::OutBack);
      ScaleTo(icon, isShown ? 1.25f : 1.0f, 0.25f).SetEase(Ease::OutBack);
    }
  }

  _title->SetText(_pages[static_cast<size_t>(page)]->Name());
  PunchScale(_title->Owner(), {0.1f, 0.1f}, 0.3f, 4);
}

void PressBounce::OnPointerDown(const PointerEvent&) {
  ScaleTo(Owner(), 0.94f, 0.06f).SetUnscaled();
  PlayGallerySound(_sound);
}
void PressBounce::OnPointerUp(const PointerEvent&) {
  ScaleTo(Owner(), 1, 0.25f).SetEase(Ease::OutBack, 3).SetUnscaled();
}

void PlayGallerySound(const Sound* sound) {
  auto source = World::FindFirst<AudioSource>();
  if (source && sound) source->PlayOneShot(sound);
}

void Drift::OnEnable() {
  if (!Expect(GetRect())) return;
  _home = GetRect()->AnchoredPosition();
  // The tween's target is this component, not the rectangle, so that OnDisable ends this swing and
  // leaves other tweens of the rectangle alone.
  AnchorMoveTo(GetRect(), _home + _way, _seconds)
      .SetEase(Ease::InOutSine)
      .SetLoops(-1, LoopType::Yoyo)
      .SetTarget(this);
}
void Drift::OnDisable() {
  if (!GetRect()) return;
  Tweens::Kill(this);
  // Going home after the kill keeps the next OnEnable from taking a half-way point as _home, which
  // would let the place creep.
  GetRect()->SetAnchoredPosition(_home);
}

void Breathe::OnEnable() {
  if (!Expect(GetRect())) return;
  _home = GetRect()->SizeDelta();
  // _size is the size to reach, not an amount added to _home as _way is in Drift.
  SizeTo(GetRect(), _size, _seconds).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo).SetTarget(this);
}
void Breathe::OnDisable() {
  if (!GetRect()) return;
  Tweens::Kill(this);
  GetRect()->SetSizeDelta(_home);
}

bool RequireReferences(Component* component) {
  std::string missing;
  for (const Field& field : component->GetType().Fields) {
    // The dynamic_cast to void* gives the start of the whole object. With several bases, as in
    // PressBounce, the Component part need not lie there, and fields are found from the whole
    // object.
    if (IsSet(field.GetType(), field.In(dynamic_cast<void*>(component)))) continue;
    missing += missing.empty() ? "" : ", ";
    missing += field.Name;
  }
  if (missing.empty()) return true;
  Log::Error(
      fmt::format("{} of \"{}\" needs {}", component->GetType().ShortName(), component->Name(), missing),
      component);
  component->SetEnabled(false);
  return false;
}

}  // namespace engine
