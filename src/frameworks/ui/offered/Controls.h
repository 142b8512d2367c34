#pragma once

#include <limits>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/SceneEvent.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Slider.h"
#include "frameworks/ui/UIAnimation/TweenMoves.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIHelpers.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "frameworks/ui/UIPopup/UIView.h"

// Controls, small effects and samples of them.

namespace Orvo::UI {

// More controls.

// Tells once when a pointer has been held on its element for a while. Counts game time.
class UILongPressEventTrigger : public engine::Component,
                                public engine::PressListener,
                                public engine::HoverListener {
  COMPONENT(UILongPressEventTrigger)
public:
  float durationThreshold = 1;
  engine::SceneEvent onLongPress;

  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent&) override { _isPointerDown = false; }
  void OnPointerEnter(const engine::PointerEvent&) override {}
  void OnPointerExit(const engine::PointerEvent&) override { _isPointerDown = false; }

protected:
  void OnUpdate() override;
  void OnDisable() override { _isPointerDown = false; }

private:
  bool _isPointerDown = false;  // and not told yet
  double _timePressStarted = 0;
};

}  // namespace Orvo::UI

namespace Sorvani::UI {

// Locks and unlocks several controls at once.
class UIListSelectedInteraction : public engine::Component {
  COMPONENT(UIListSelectedInteraction)
public:
  bool Interactable() const { return _interactable; }
  void SetInteractable(bool interactable);
  // It stays as it is until the next change.
  void AddSelectable(engine::Selectable* selectable) { _lstUISelectable.emplace_back(selectable); }
  void RemoveSelectable(engine::Selectable* selectable);

private:
  std::vector<engine::Ref<engine::Selectable>> _lstUISelectable;
  bool _interactable = true;
};

// Ties tabs to their contents, and names the shown one by a member of T: the one whose number is its index.
// Derive a component from it for the T you need, and describe _tabs and _qdTglTabContents there.
template <class T>
class UITabController : public engine::Component {
public:
  engine::Event<T> OnTabShow;

  T CurTab() const { return _curTab; }
  void ShowTab(int tabIndex) {
    _tabs.at(static_cast<size_t>(tabIndex))->OnBaseClick();
    ShowTabContent(tabIndex);
  }
  void ShowTabContent(int tabIndex) {
    _curTab = static_cast<T>(tabIndex);
    _qdTglTabContents.at(static_cast<size_t>(tabIndex))->Show();
    OnTabShow(_curTab);
  }

protected:
  std::vector<engine::Ref<Orvo::UI::UIQDTab>> _tabs;
  std::vector<engine::Ref<Orvo::Utils::QDToggle>> _qdTglTabContents;

private:
  T _curTab{};
};

}  // namespace Sorvani::UI

namespace Sorvani::Utils {

// Lets a drop-down choose a member of an enumeration. Derive a component from it for the T you need, and
// describe _dropDown and _defaultValue there.
template <class T>
class UIDropDownEnum : public engine::Component {
public:
  // Fills in the members' names, once. From then on the options belong to this component.
  void Init() {
    if (std::exchange(_isInit, true) || !_dropDown) return;
    std::vector<std::string> names;
    for (const engine::Enumerator& member : engine::TypeOf<T>().Enumerators) {
      _lstValues.push_back(static_cast<T>(member.Value));
      names.emplace_back(member.Name);
    }
    _dropDown->SetOptions(std::move(names));
  }

  T Value() {
    Init();
    int index = _dropDown ? _dropDown->Value() : -1;
    return index < 0 ? _defaultValue : _lstValues[static_cast<size_t>(index)];
  }
  void SetValue(T value) {
    Init();
    for (size_t i = 0; i < _lstValues.size(); ++i) {
      if (_lstValues[i] != value) continue;
      _dropDown->SetValue(static_cast<int>(i));
      _dropDown->RefreshCaption();
    }
  }

protected:
  engine::Ref<engine::Dropdown> _dropDown;
  T _defaultValue{};

private:
  std::vector<T> _lstValues;
  bool _isInit = false;
};

}  // namespace Sorvani::Utils

namespace Orvo::UI {

// Panels that slide, frames that follow a text, pictures of a camera's view.

// Takes a picture of what a camera sees.
class ScreenshotHandler : public engine::Component {
  COMPONENT(ScreenshotHandler)
public:
  engine::Callback<void(const engine::Bitmap&)> Callback;

  // Of the next frame.
  void TakeScreenshot(int width, int height);

private:
  engine::Routine AfterRendering();

  engine::Ref<engine::Camera> _cam;
  std::string _fileSave;  // "/name.png" in the data folder; empty: no file
  bool _takeScreenshotOnNextFrame = false;
};

// A side panel that slides in from its first place while it fades in. Whoever plays it owns the sequences.
class UIMoveToEffect : public engine::Component {
  COMPONENT(UIMoveToEffect)
public:
  void ShowInstantFadeIn(bool left);
  void ShowInstantFadeOut();
  engine::Sequence PlayMoveFadeIn(bool left);
  engine::Sequence PlayMoveFadeOut();

private:
  engine::Sequence MoveAndFade(engine::Vector2 place, float alpha);

  engine::Ref<engine::RectTransform> _rectTrans;
  engine::Ref<engine::CanvasGroup> _canvasGr;
  engine::Vector2 _initPos, _moveToPosLeft, _moveToPosRight;
  float _time = 0.3f;
};

// A mark for elements whose animations belong together.
class ListUIAnimationComponent : public engine::Component {
  COMPONENT(ListUIAnimationComponent)
};

}  // namespace Orvo::UI

namespace Sorvani::UI {

// Slides up and down, and switches a canvas: on from the beginning of a show, off at the end of a hide.
class UITweenAnchorY : public UITweenAnchor {
  COMPONENT(UITweenAnchorY)
public:
  float YShow() const { return _yShow; }
  void SetYShow(float yShow) { _yShow = yShow; }

protected:
  float ShownPlace() const override { return _yShow; }
  float HiddenPlace() const override { return _yHide; }
  engine::Tween SlideTo(float place, float seconds) override;
  void SetDrawn(bool drawn) override;
  void OnWake() override;

private:
  engine::Ref<engine::Canvas> _canvas;
  float _yShow = 0, _yHide = 0;
};

}  // namespace Sorvani::UI

namespace Sorvani::Utils {

// Which sides follow the text.
enum class SizerMode { None, Horizontal, Vertical, Both };

// Keeps its rectangle as large as a text, within limits.
class RichTextSizer : public engine::Component {
  COMPONENT(RichTextSizer)
public:
  using Mode = SizerMode;

  engine::Ref<engine::Label> Text;
  bool ResizeTextObject = true;  // the label's own rectangle too
  engine::Vector2 Padding;
  engine::Vector2 MaxSize{1000, std::numeric_limits<float>::infinity()}, MinSize;
  SizerMode ControlAxes = SizerMode::Both;
  Orvo::UI::SceneValueEvent<engine::Vector2> OnChangeSizeEvent;  // with the label's size

  // Fits anew in the next frame, whether anything has changed or not.
  virtual void Refresh() { _forceRefresh = true; }

protected:
  virtual float MinX() const;
  virtual float MinY() const;
  virtual float MaxX() const;
  virtual float MaxY() const;

  void OnUpdate() override;

private:
  bool Follows(SizerMode axis) const { return (static_cast<int>(ControlAxes) & static_cast<int>(axis)) != 0; }
  void Resize(engine::Vector2 size);

  uint32_t _lastVersion = 0;  // of the label
  SizerMode _lastControlAxes = SizerMode::None;
  engine::Vector2 _lastSize;
  bool _forceRefresh = true;
};

// Keeps a sprite behind a text in the world as large as the text.
class BgAutoResizeFollowText : public engine::Component {
  COMPONENT(BgAutoResizeFollowText)
public:
  void OnChangeSize(engine::Vector2 textSize);

private:
  engine::Ref<engine::SpriteRenderer> _sprBg;
  engine::Ref<engine::RectTransform> _rTransText;
  engine::Vector2 _padding{0.2f, 0};
};

}  // namespace Sorvani::Utils

namespace Orvo::UI {

// Small examples of how screens use the framework.
class UIBasicSample : public engine::Component {
  COMPONENT(UIBasicSample)
public:
  void OnOpenPopupClick();
  void OnShowAlertClick();
};

class UISamplePopup : public UIPopup {
  COMPONENT(UISamplePopup)
public:
  void OnHidePopupClick();  // asks first
  void OnCancelClick() { Hide(false); }
};

class UISampleView : public UIView {
  COMPONENT(UISampleView)
};

}  // namespace Orvo::UI
