#pragma once

#include "engine/gallery/GalleryFrame.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"

namespace engine {

// Fades and swings itself in and out, over everything.
class GalleryMessage : public Component {
  COMPONENT(GalleryMessage)
public:
  void Show();
  void Hide();
};

// The UI's controls, joined to things that show what they do.
class ControlsPage : public Component {
  COMPONENT(ControlsPage)
public:
  void Count();
  void OpenPopup();

protected:
  void OnWake() override;

private:
  void ShowVolume(float volume);

  Ref<Slider> _slider;
  Ref<Image> _ring;  // filled as far as the slider is
  Ref<Label> _percent, _greeting, _count;
  Ref<TextField> _field;
  Ref<Dropdown> _colors;
  std::vector<Color> _tints;  // that the drop-down offers
  Ref<Graphic> _tinted;
  Ref<Toggle> _lights;
  Ref<CanvasGroup> _lit;
  Ref<GalleryMessage> _popup;
  int _taps = 0;
};

}  // namespace engine
