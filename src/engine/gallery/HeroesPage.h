#pragma once

#include "engine/gallery/GalleryFrame.h"
#include "engine/graphics/Rig.h"
#include "engine/input/Gestures.h"
#include "engine/ui/Label.h"

namespace engine {

struct GalleryCharacter {
  const engine::Rig* Rig = nullptr;
  float Scale = 1;  // in its cell
  DESCRIBED(GalleryCharacter)
};

// Characters: a cell for each, live; the chosen one stands on the stage. A tap on anybody there plays the
// next clip. Fingers on the ground show which gesture they make.
class HeroesPage : public Component {
  COMPONENT(HeroesPage)
public:
  void NextSkin();

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

private:
  struct Gesturer {
    TapGesture Tap;
    PanGesture Pan;
    ScaleGesture Scale;
    RotateGesture Rotate;
    LongPressGesture LongPress;
    SwipeGesture Swipe;
  };
  void Choose(const engine::Rig* rig);
  void TapAt(Vector2 pixels);
  void PlayNext(RigRenderer* character);
  void Tell(std::string_view text);
  void Listen(Gesture& gesture, std::function<void()> action);

  std::vector<GalleryCharacter> _characters;
  Ref<SceneObject> _cell;  // cloned for each character
  Ref<RigRenderer> _guest;
  Ref<Label> _caption;
  Ref<SceneObject> _finger;  // follows the finger, with a trail
  int _skin = 0;
  std::unique_ptr<Gesturer> _gestures;
};

}  // namespace engine
