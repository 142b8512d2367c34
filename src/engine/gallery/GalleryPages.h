#pragma once

#include "engine/gallery/GalleryFrame.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecyclingList.h"
#include "engine/ui/Slider.h"

// The gallery's pages of controls, of movements, and of everything that ships with the game.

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
  std::vector<Color> _tints;  // the colours in the drop-down
  Ref<Graphic> _tinted;
  Ref<Toggle> _lights;
  Ref<CanvasGroup> _lit;
  Ref<GalleryMessage> _popup;
  int _taps = 0;
};

// All eases side by side, each with a star that runs along its track.
class MotionPage : public Component {
  COMPONENT(MotionPage)
protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

private:
  Ref<SceneObject> _cell;  // cloned for each ease
  float _way = 150, _seconds = 1.6f;
  std::vector<Ref<RectTransform>> _runners;
};

// Every picture and every sound that ships with the game, in lists that only have the rows one sees.
class LibraryPage : public Component {
  COMPONENT(LibraryPage)
public:
  void ShowPictures();
  void ShowSounds();

protected:
  void OnStart() override;

private:
  void FillPictures(SceneObject* row, int index);
  void FillSound(SceneObject* row, int index);
  void Answer(SceneObject* object, std::function<void()> action);
  void Enlarge(const Sprite* picture);

  Ref<RecyclingList> _list;
  Ref<SceneObject> _pictureRow;  // with a child for each column
  Ref<Image> _large;
  Ref<Label> _largeName, _count;
  std::vector<const Sprite*> _pictures;
  std::vector<std::string> _sounds;
};

}  // namespace engine
