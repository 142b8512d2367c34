/*
 * Implements a set of separate components: a long-press timer, a lock for several controls, camera
 * pictures, sliding panels, frames that follow a text, and samples. Some work across frames: the
 * long press is checked on each update, a picture is asked for in one call and read at the end of
 * the frame, and the text sizer compares the label and itself with what it saw at the last fit.
 * The slides only build tweens or sequences and return them.
 */
#include "frameworks/ui/offered/Controls.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/time/Time.h"
#include "engine/ui/Fades.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UILongPressEventTrigger) {
  FIELDS(durationThreshold, onLongPress);
}

void UILongPressEventTrigger::OnPointerDown(const PointerEvent&) {
  _isPointerDown = true;
  _timePressStarted = Time::Now();
}

void UILongPressEventTrigger::OnUpdate() {
  // The time must be exceeded, not just reached: with a threshold of 1, a hold of exactly 1 second
  // doesn't count yet.
  if (!_isPointerDown || Time::Now() - _timePressStarted <= durationThreshold) return;
  // Cleared before the event, so one press tells once, and the next needs a new OnPointerDown.
  _isPointerDown = false;
  onLongPress();
}

}  // namespace Orvo::UI

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UIListSelectedInteraction) {
  FIELDS(_lstUISelectable, _interactable);
  METHODS(SetInteractable);
}

void UIListSelectedInteraction::SetInteractable(bool interactable) {
  // Stored even if the list is empty, so Interactable() answers with the last value set.
  _interactable = interactable;
  for (const Ref<Selectable>& selectable : _lstUISelectable) {
    if (selectable) selectable->SetInteractable(interactable);
  }
}

void UIListSelectedInteraction::RemoveSelectable(Selectable* selectable) {
  auto found = std::find(_lstUISelectable.begin(), _lstUISelectable.end(), selectable);
  if (found != _lstUISelectable.end()) _lstUISelectable.erase(found);
}

}  // namespace Sorvani::UI

namespace Orvo::UI {

using namespace engine;

DESCRIBE(ScreenshotHandler) {
  FIELDS(_cam, _fileSave);
}
DESCRIBE(UIMoveToEffect) {
  FIELDS(_rectTrans, _canvasGr, _initPos, _moveToPosLeft, _moveToPosRight, _time);
}
DESCRIBE(ListUIAnimationComponent) {}

void ScreenshotHandler::TakeScreenshot(int width, int height) {
  if (!_cam) return;
  _cam->SetTarget(std::make_shared<RenderTarget>(width, height));
  // A second call before the frame ends replaces the target, and with it the size, but starts no
  // second routine; one picture comes of both.
  if (!std::exchange(_takeScreenshotOnNextFrame, true)) StartRoutine(AfterRendering());
}

Routine ScreenshotHandler::AfterRendering() {
  co_await EndOfFrame();
  // Cleared before the early return below; otherwise a camera lost during the wait would keep
  // later calls from starting a routine.
  _takeScreenshotOnNextFrame = false;
  if (!_cam || !_cam->Target()) co_return;
  Bitmap picture = _cam->Target()->Read();
  // Comes after Read, since the target is reached through the camera. From here on the camera no
  // longer draws into it.
  _cam->SetTarget(nullptr);
  if (!_fileSave.empty()) picture.SavePng(Assets::DataFolder() + _fileSave);
  if (Callback) Callback(picture);
}

void UIMoveToEffect::ShowInstantFadeIn(bool left) {
  _rectTrans->SetAnchoredPosition(left ? _moveToPosLeft : _moveToPosRight);
  _canvasGr->SetAlpha(1);
}

void UIMoveToEffect::ShowInstantFadeOut() {
  _rectTrans->SetAnchoredPosition(_initPos);
  _canvasGr->SetAlpha(0);
}

Sequence UIMoveToEffect::MoveAndFade(Vector2 place, float alpha) {
  Sequence sequence;
  // Move and fade run side by side and take _time together.
  sequence.Append(AnchorMoveTo(_rectTrans, place, _time)).Join(FadeTo(_canvasGr, alpha, _time));
  return sequence;
}

Sequence UIMoveToEffect::PlayMoveFadeIn(bool left) {
  // Sets the start of the slide at once, when the sequence is built.
  _rectTrans->SetAnchoredPosition(_initPos);
  return MoveAndFade(left ? _moveToPosLeft : _moveToPosRight, 1);
}

Sequence UIMoveToEffect::PlayMoveFadeOut() {
  return MoveAndFade(_initPos, 0);
}

}  // namespace Orvo::UI

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UITweenAnchorY) {
  BASE(UITweenAnchor);
  FIELDS(_canvas, _yShow, _yHide);
}

Tween UITweenAnchorY::SlideTo(float place, float seconds) {
  return AnchorMoveYTo(_rTrans, place, seconds);
}

void UITweenAnchorY::OnWake() {
  // A canvas that is already set wins over the one on this object.
  if (!_canvas) _canvas = GetComponent<Canvas>();
}

void UITweenAnchorY::SetDrawn(bool drawn) {
  if (_canvas) _canvas->SetDrawn(drawn);
}

}  // namespace Sorvani::UI

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE(RichTextSizer) {
  FIELDS(Text, ResizeTextObject, Padding, MaxSize, MinSize, ControlAxes, OnChangeSizeEvent);
}
DESCRIBE(BgAutoResizeFollowText) {
  FIELDS(_sprBg, _rTransText, _padding);
  METHODS(OnChangeSize);
}

float RichTextSizer::MinX() const {
  // On a side that doesn't follow the text, minimum and maximum are both the present size less the
  // padding: a width of 300 with a padding of 20 gives 280, which is then the width the text is
  // measured for.
  return Follows(SizerMode::Horizontal) ? MinSize.x : GetRect()->Size().x - Padding.x;
}
float RichTextSizer::MinY() const {
  return Follows(SizerMode::Vertical) ? MinSize.y : GetRect()->Size().y - Padding.y;
}
float RichTextSizer::MaxX() const {
  return Follows(SizerMode::Horizontal) ? MaxSize.x : GetRect()->Size().x - Padding.x;
}
float RichTextSizer::MaxY() const {
  return Follows(SizerMode::Vertical) ? MaxSize.y : GetRect()->Size().y - Padding.y;
}

void RichTextSizer::OnUpdate() {
  if (!Text) return;
  Vector2 change = GetRect()->Size() - _lastSize;
  // The label's version stands for its content; the tolerance keeps tiny rounding differences in
  // size from causing a new fit.
  bool isFit = Text->Version() == _lastVersion && std::abs(change.x) < 1e-5f && std::abs(change.y) < 1e-5f &&
               ControlAxes == _lastControlAxes;
  if (isFit && !_forceRefresh) return;

  // At least 1, as a padding wider than the rectangle would make the width negative.
  Vector2 wanted = Text->PreferredSize(std::max(MaxX(), 1.0f));
  Vector2 size = GetRect()->Size();
  // The limits apply to the text and the padding is added on top: a wanted width of 1200 with a
  // maximum of 1000 and a padding of 20 gives 1020. The maximum is applied last, so it wins over a
  // larger minimum.
  if (Follows(SizerMode::Horizontal)) size.x = std::min(std::max(wanted.x, MinX()), MaxX()) + Padding.x;
  if (Follows(SizerMode::Vertical)) size.y = std::min(std::max(wanted.y, MinY()), MaxY()) + Padding.y;
  Resize(size);
  _lastVersion = Text->Version();
  // Taken after Resize, so the sizer's own change isn't seen as a new one in the next frame.
  _lastSize = GetRect()->Size();
  _lastControlAxes = ControlAxes;
  _forceRefresh = false;
  OnChangeSizeEvent(Text->GetRect()->Size());
}

void RichTextSizer::Resize(Vector2 size) {
  // The label gets the same size as the frame, padding included, and keeps its own size on sides
  // that aren't followed.
  for (RectTransform* rect : {GetRect(), ResizeTextObject ? Text->GetRect() : nullptr}) {
    if (!rect) continue;
    Vector2 own = rect->Size();
    rect->SetSize(
        {Follows(SizerMode::Horizontal) ? size.x : own.x, Follows(SizerMode::Vertical) ? size.y : own.y});
  }
}

void BgAutoResizeFollowText::OnChangeSize(Vector2 textSize) {
  if (_sprBg) _sprBg->SetSize(textSize + _padding);
  // Raises the text by half its height: 3 units high, it is placed at y 1.5.
  if (_rTransText) _rTransText->SetAnchoredPosition({0, textSize.y * 0.5f});
}

}  // namespace Sorvani::Utils

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIBasicSample) {
  METHODS(OnOpenPopupClick, OnShowAlertClick);
}
DESCRIBE(UISamplePopup) {
  BASE(UIPopup);
  METHODS(OnHidePopupClick, OnCancelClick);
}
DESCRIBE(UISampleView) {
  BASE(UIView);
}

void UIBasicSample::OnOpenPopupClick() {
  Log::Info("Click open popup", this);
  UIManager::ShowPopup("MessageBox");
}

void UIBasicSample::OnShowAlertClick() {
  Log::Info("Click Show Alert", this);
  UIManager::ShowAlert("Fire in the hole!", AlertType::Error);
}

void UISamplePopup::OnHidePopupClick() {
  auto answer = [this](UIMessageBox::MessageBoxAction action) {
    // Any other answer leaves the popup open.
    if (action == UIMessageBox::MessageBoxAction::Accept) Hide(false);
    return true;
  };
  UIManager::ShowMessage("Confirm", "Are you sure to buy this item?", UIMessageBox::MessageBoxType::Yes_No,
                         {this, answer});
}

}  // namespace Orvo::UI
