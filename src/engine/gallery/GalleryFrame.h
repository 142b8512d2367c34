#pragma once

#include "engine/scene/Component.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RectTransform.h"

// The gallery's frame, and what several of its pages use.

namespace engine {

// Turns the gallery's pages: one at a time is shown, with its stage in the world, its tab raised and its name
// on the banner. It also fits the picture to screens of every shape.
class GalleryFrame : public Component {
  COMPONENT(GalleryFrame)
public:
  void Select(std::string index);

protected:
  void OnWake() override;
  void OnStart() override;

private:
  void FitScreen();

  std::vector<Ref<SceneObject>> _pages, _stages, _tabs;  // by the same index
  Ref<Label> _title;
  Ref<Camera> _camera;
  float _panelHeight = 880, _laneAbovePanel = 440, _mostZoom = 1.15f;
  int _current = -1;
};

// Gives under the finger, springs back and sounds.
class PressBounce : public Component, public PressListener {
  COMPONENT(PressBounce)
public:
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;

private:
  const engine::Sound* _sound = nullptr;
};

// An effect, played by the gallery's one source.
void PlayGallerySound(const Sound* sound);

// Swings its place to and fro.
class Drift : public Component {
  COMPONENT(Drift)
protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  Vector2 _way, _home;
  float _seconds = 1;
};

// Grows to another size and shrinks again.
class Breathe : public Component {
  COMPONENT(Breathe)
protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  Vector2 _size, _home;
  float _seconds = 1;
};

// False, with a line that names them, if some of its references lead nowhere. Then it switches itself off.
bool RequireReferences(Component* component);

}  // namespace engine
