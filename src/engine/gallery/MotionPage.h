#pragma once

#include "engine/gallery/GalleryFrame.h"
#include "engine/tween/Tween.h"

namespace engine {

// All eases side by side, each with a star that runs along its track.
class MotionPage : public Component {
  COMPONENT(MotionPage)
protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

private:
  Ref<SceneObject> _cell;  // is cloned for each
  float _way = 150, _seconds = 1.6f;
  std::vector<Ref<RectTransform>> _runners;
};

}  // namespace engine
