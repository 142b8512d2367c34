#pragma once

#include <vector>

#include "engine/scene/SceneEvent.h"
#include "engine/ui/Image.h"
#include "frameworks/ui/UIButton/UIButton.h"
#include "game/Runtime/Data/VelmoraDefine.h"

// What opens in the course of the game, and how it looks until then.

namespace Quillora {

class VelmoraFeatureUnlockingObject;

// What elements of the screen can wait for.
enum class VelmoraFeature { None, MainGameplay, Dungeons, Pet };

// Knows how far the player has come, and so which features are open: a feature stays open when he falls back.
// Elements that wait for one carry a VelmoraFeatureUnlockingObject.
struct VelmoraFeatureLockingManager {
  // Gives all waiting elements their present look.
  static void SetCurrentProgress(int chapter, int stage);
  static int CurrentMaxStage();  // the chapter; setting it leads to its first stage
  static void SetCurrentMaxStage(int chapter) { SetCurrentProgress(chapter, 1); }
  // Only ever raises the highest progress. Elements change their look at the next SetCurrentProgress.
  static void SetHighestProgress(int chapter, int stage);

  static bool UnlockFeature(VelmoraFeature feature);  // whether it is open
  static bool IsReached(const UnlockPoint& point);
  static bool IsProgressReached(int chapter, int stage, int requiredChapter, int requiredStage);
  // 0 and 0 for what is always open.
  static void ResolveRequirement(VelmoraFeature feature, int& chapter, int& stage);
  static int GetLevelRequired(VelmoraFeature feature);  // the chapter
  // "Unlock at Battle 2-10."
  static std::string BuildUnlockRequirementMessage(GameplayFeatureType feature);

  static void AddObject(VelmoraFeatureUnlockingObject* object);
  static void RemoveObject(VelmoraFeatureUnlockingObject* object);
};

// Makes an element look locked until its feature opens.
class VelmoraFeatureUnlockingObject : public engine::Component {
  COMPONENT(VelmoraFeatureUnlockingObject)
public:
  enum class LockMethod {
    Hide,           // other objects are shown
    IconLock,       // and another picture, and the button is locked
    NoInteractable  // only the button is locked
  };

  engine::SceneEvent OnUnlockEvent;  // each time it is found open; once with UnlockOneTime

  void ApplyChange();

protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  void Unlocked();
  void Locked();
  void ShowTargets(bool unlocked);
  void ShowIcon(const engine::Sprite* sprite);
  void SetButtonInteractable(bool interactable);
  bool ShouldKeepInteractableWhenLocked() const;

  VelmoraFeature Feature = VelmoraFeature::None;
  LockMethod Method = LockMethod::Hide;
  bool UnlockOneTime = false;                                                   // once open, it is left alone
  std::vector<engine::Ref<engine::SceneObject>> _lstObjTarget, _lstObjDisable;  // shown unlocked, locked
  engine::Ref<engine::Image> _imgTarget;
  const engine::Sprite *_sprLocked = nullptr, *_sprUnLocked = nullptr;
  engine::Ref<Orvo::UI::UIButton> _btnTarget;

  bool _hasUnlocked = false;
};
using LockMethod = VelmoraFeatureUnlockingObject::LockMethod;

}  // namespace Quillora
