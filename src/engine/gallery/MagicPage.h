#pragma once

#include "engine/gallery/GalleryFrame.h"
#include "engine/graphics/Rig.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace engine {

class Collider;

// Spells: the wizard shoots at monsters that flash, count and puff when they are hit, or shields himself. The
// book forges a new spell.
class MagicPage : public Component {
  COMPONENT(MagicPage)
public:
  void Cast(std::string element);
  void Forge();
  void Storm();
  void Celebrate();

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

private:
  Routine Shoot(std::string element);
  Routine Rain();
  void Fly(const std::string& element, Vector3 from, Ref<Collider> foe);
  Routine Surround(std::string element);
  Routine Strike(std::string element, Ref<Collider> foe);
  RigRenderer* Show(RigRenderer* effect, Vector3 place, const std::string& rig, std::string_view clip);
  bool StartCooldown(const std::string& element, float seconds);

  Ref<RigRenderer> _wizard;
  std::vector<Ref<Collider>> _foes;
  Ref<RigRenderer> _shot, _effect;  // templates to clone, and so is the number
  Ref<TextRenderer> _number;
  Ref<RigGraphic> _book;
  Ref<ParticleGraphic> _sparkles, _confetti;
  Ref<Label> _result;
  std::vector<std::string> _results;
  std::vector<Ref<SceneObject>> _slots;  // by the element's name
  size_t _nextFoe = 0, _nextResult = 0;
};

}  // namespace engine
