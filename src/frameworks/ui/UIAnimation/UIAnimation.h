#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/scene/SceneEvent.h"
#include "engine/tween/Tween.h"

// The vocabulary of moving screens: what an element does when it comes, goes, waits or is pressed. Scenes
// store it; UIAnimator plays it.

namespace Orvo::UI::Animation {

enum class AnimationType { Undefined, Show, Hide, Loop, Punch, State };

// One of the four channels of an animation.
enum class AnimationAction { Move, Rotate, Scale, Fade };

enum class ButtonAnimationType { Punch, State };

// Where a move starts or ends: just outside the screen on that side.
enum class Direction {
  Left,
  Right,
  Top,
  Bottom,
  TopLeft,
  TopCenter,
  TopRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  BottomLeft,
  BottomCenter,
  BottomRight,
  CustomPosition
};

enum class RotateMode { Shortest, Beyond360, WorldAxisAdd, LocalAxisAdd };
// To an angle, or by an angle where the mode says so.
engine::Tween TurnIn(engine::SceneObject* object, float degrees, float seconds, RotateMode mode);

// What the four channels of an animation have in common.
struct TweenChannel {
  Animation::AnimationType AnimationType = Animation::AnimationType::Undefined;
  bool Enabled = false;
  bool UseCustomFromAndTo = false;
  int NumberOfLoops = -1;
  engine::LoopType LoopType = engine::LoopType::Yoyo;
  engine::Ease Ease = engine::Ease::Linear;
  float StartDelay = 0, Duration = 1;

  float TotalDuration() const { return StartDelay + Duration; }
  DESCRIBED(TweenChannel)
};

// Anchored position.
struct TweenMove : TweenChannel {
  engine::Vector3 From, To, By;
  int Vibrato = 5;
  float Elasticity = 1;
  Animation::Direction Direction = Animation::Direction::Left;
  engine::Vector3 CustomPosition;
  float OverShot = 0;
  DESCRIBED(TweenMove)
};

// Local angles in degrees; the screen shows the turn about z.
struct TweenRotate : TweenChannel {
  engine::Vector3 From, To, By;
  int Vibrato = 10;
  float Elasticity = 1;
  Animation::RotateMode RotateMode = Animation::RotateMode::Beyond360;
  DESCRIBED(TweenRotate)
};

struct TweenScale : TweenChannel {
  TweenScale() { Duration = 0.3f; }

  engine::Vector3 From{0.7f, 0.7f, 1}, To{1.2f, 1.2f, 1}, By{0.1f, 0.1f, 1};
  int Vibrato = 5;
  float Elasticity = 1;
  float OverShot = 0;
  DESCRIBED(TweenScale)
};

// Alpha of the element's canvas group.
struct TweenFade : TweenChannel {
  float From = 0, To = 0, By = 0.5f;
  DESCRIBED(TweenFade)
};

struct UIAnimation {
  TweenMove Move;
  TweenRotate Rotate;
  TweenScale Scale;
  TweenFade Fade;
  Animation::AnimationType AnimationType = Animation::AnimationType::Undefined;

  UIAnimation() = default;
  explicit UIAnimation(Animation::AnimationType type) { Reset(type); }
  void Reset(Animation::AnimationType type);

  bool Enabled() const { return Move.Enabled || Rotate.Enabled || Scale.Enabled || Fade.Enabled; }
  // The time until the last enabled channel has ended.
  float TotalDuration() const;
  // The time until the first enabled channel begins.
  float StartDelay() const;
  DESCRIBED(UIAnimation)
};

}  // namespace Orvo::UI::Animation

namespace Orvo::UI {

// How an element reacts to something: a sound, listeners named in the scene, and a callback from code.
struct UIAction {
  engine::SceneEvent Event;
  engine::Callback<void(engine::SceneObject* source)> Action;
  std::string SoundName = "button";  // empty: silent

  bool HasEventListeners() const { return EventListenerCount() > 0; }
  int EventListenerCount() const { return static_cast<int>(Event.Answers().size()); }  // those of the scene
  void InvokeEventListeners() const { Event.Raise(); }
  void InvokeAction(engine::SceneObject* source) const;
  // In this order: sound, event, callback.
  void Invoke(engine::SceneObject* source, bool invokeEvent, bool invokeAction, bool playSound) const;
  void PlaySound() const;
  UIAction& SetAction(engine::Callback<void(engine::SceneObject*)> action);
  // Forgets listeners and callback; the sound stays.
  void Reset();
  DESCRIBED(UIAction)
};

// Plays a sound effect if the scene has an audio manager and the name isn't empty.
void PlaySFX(const std::string& name);

// How an element shows, hides or loops.
struct UIAnimationBehavior {
  bool InstantAnimation = false;  // sets the end values at once; nothing is waited for
  UI::Animation::UIAnimation Animation;
  UIAction OnFinished, OnStart;

  UIAnimationBehavior() = default;
  explicit UIAnimationBehavior(UI::Animation::AnimationType type) { Reset(type); }
  void Reset(UI::Animation::AnimationType type);

  // An element can only come or go with an animation or at once.
  bool CanPlay() const { return InstantAnimation || Animation.Enabled(); }
  DESCRIBED(UIAnimationBehavior)
};

}  // namespace Orvo::UI
