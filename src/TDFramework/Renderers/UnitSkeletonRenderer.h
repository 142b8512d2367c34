#pragma once

#include "TDFramework/Renderers/UnitRenderer.h"
#include "engine/graphics/RigRenderer.h"

namespace engine {
struct RigClip;
}  // namespace engine

namespace TD {

// A unit drawn by a rig, one clip for each state.
class UnitSkeletonRenderer : public UnitRenderer {
  COMPONENT(UnitSkeletonRenderer)
public:
  void PlayAnim(const std::string& animName) override;  // looping
  void SetTimeScale(float timeScale) override;
  void Appear() override { Show(_appearName, false); }
  void Idle() override { Show(_idleName, true); }
  void Walk() override { Show(_walkName, true); }
  void Attack(const std::string& animName) override;  // the one attack clip, always from its start; then idle
  void TakeDamage() override { Show(_takeDamageName, false); }
  void Die() override { Show(_dieName, false); }

protected:
  void OnWake() override;
  void OnDisable() override { _currentAnim.clear(); }  // the rig begins anew, too

private:
  void Show(const std::string& clip, bool loop);
  void OnClipComplete();

  engine::Ref<engine::RigRenderer> _skeAnim;
  std::string _appearName = "appear", _idleName = "idle", _walkName = "walk", _attackName = "atk";
  std::string _takeDamageName = "hit", _dieName = "die";
  std::string _currentAnim;
};

}  // namespace TD
