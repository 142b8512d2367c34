/*
 * Gives the screens their shared parts: icons, shortage signals, entry into battle, music,
 * floating texts and small animations. A floating text goes from ShowFloatingText to the running
 * battle's manager, where ShowWorld translates it, drops what was just said nearby, moves it into
 * view and hands it to the base class. PopupStaggerScaleDynamic collects targets first and builds
 * one sequence from them when played. AutoFloat notes its resting pose at the start and swings
 * around it in each update.
 */
#include "hexgame/UI/CommonControls.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Sprite.h"
#include "engine/time/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "frameworks/core/AudioManager.h"
#include "frameworks/core/Utils/Texts.h"
#include "frameworks/ui/Transition.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/PlayerData/TholmAnalyticsManager.h"

namespace Tarnholm {

DESCRIBE(ExpSliderUI) {
  BASE(ExpSlider);
}
DESCRIBE(LevelProgressor) {
  BASE(LevelBar);
}
DESCRIBE(UIShortageTap) {
  FIELDS(_price);
}
DESCRIBE(UIFloatingText) {
  BASE(FloatingText);
}
DESCRIBE(UIFloatingTextManager) {
  BASE(FloatingTextManager);
  FIELDS(_words);
}
DESCRIBE(BattleMusic) {
  FIELDS(_music);
}
DESCRIBE(UILandPicture) {
  FIELDS(_picture);
}

const engine::Sprite* FindIcon(std::string_view name) {
  return !name.empty() && engine::Sprite::Exists(name) ? engine::Sprite::FindAsset(name) : nullptr;
}

// A null image is allowed: then the answer only tells whether the picture exists.
bool ShowIcon(engine::Image* image, std::string_view name) {
  const engine::Sprite* icon = FindIcon(name);
  if (!image) return icon != nullptr;
  // The sprite is set even when null, so that a reused image doesn't keep its former picture.
  image->SetSprite(icon);
  image->SetEnabled(icon != nullptr);
  return icon != nullptr;
}

bool ShowBuildingOrFace(engine::Image* image, const std::string& id) {
  // For the id "Tower" it tries "icon_Tower_1", then "icon_Tower". A failed first try switches the
  // image off, and a successful second one switches it on again.
  return ShowIcon(image, "icon_" + id + "_1") || ShowIcon(image, "icon_" + id);
}

void ShowShortage(engine::SceneObject* price) {
  if (price) engine::PunchScale(price, {0.3f, 0.3f}, 0.4f, 8);
  Orvo::UI::PlaySFX("error");
}

void UIShortageTap::OnPointerClick(const engine::PointerEvent&) {
  if (!GetComponent<engine::Button>()->Interactable()) ShowShortage(_price);
}

bool EnterBattle(int stage) {
  // This comes before the profile is touched, so that a second tap during the transition neither
  // selects a stage nor reports a start.
  if (Orvo::UI::Transition::IsRunning()) return false;
  PlayerProfile& profile = *PlayerDataManager::Instance()->Profile();
  profile.SelectStage(stage);
  // The profile is asked for the stage, not the argument, since the argument may be the default 0.
  if (!ConfigManager::Stage->GetStage(profile.GetCurrentStage())) return false;
  TholmAnalyticsManager::LevelStarted(profile.GetCurrentStage());
  Orvo::UI::Transition::Load("scene_gameplay");
  return true;
}

void BattleMusic::OnStart() {
  if (auto* audio = Orvo::AudioManager::Instance()) audio->PlayMusic(_music);
}

void BattleMusic::OnDisable() {
  auto* audio = Orvo::AudioManager::Instance();
  // Fades only its own piece; if other music has taken over meanwhile, that goes on.
  if (audio && audio->IsMusicPlaying(_music)) audio->FadeOut(_music, 0.4f);
}

void UILandPicture::OnEnable() {
  const BuildingManager* buildings = BuildingManager::InBattle();
  // Outside a battle the image keeps the sprite it has.
  if (buildings) GetComponent<engine::Image>()->SetSprite(buildings->GridBehaviour()->InLand(_picture));
}

// Where a text has room for its whole length, and its icon to the left of it.
float UIFloatingTextManager::KeepInView(float x, const std::string& text, bool hasIcon) {
  constexpr float HalfLetter = 0.0105f, Icon = 0.065f;  // in parts of the view's width
  const GamePlayManager* battle = GamePlayManager::Instance();
  if (!battle || !battle->Camera()) return x;
  const engine::Rect view = battle->Camera()->WorldRect();
  // Only the first line is measured. Without a line break find gives npos, and min turns that into
  // the full length: "+9\n+Gold" counts 2 letters, "+Gold" counts 5.
  const float half = HalfLetter * static_cast<float>(std::min(text.find('\n'), text.size()));
  const float left = half + (hasIcon ? Icon : 0);
  // A text wider than the view would give clamp a lower bound above its upper one, which is
  // undefined, so it is centred. 48 letters without an icon take 1.008 of the width.
  if (left + half > 1) return view.Center().x;
  // In a view from 0 to 10, 8 letters have a half of 0.084 and, with an icon, a left part of
  // 0.149. So x stays between 1.49 and 9.16.
  return std::clamp(x, view.x + left * view.width, view.Right() - half * view.width);
}

bool UIFloatingTextManager::IsSaidNearby(const std::string& words, engine::Vector2 place) {
  constexpr double Seconds = 0.8;
  constexpr float Near = 2.5f;
  std::erase_if(_said, [](const Said& one) { return engine::Time::Now() - one.Time > Seconds; });
  const bool isNearby = std::ranges::any_of(
      _said, [&](const Said& one) { return one.Words == words && (one.Place - place).Length() < Near; });
  // A suppressed text is not noted, so it doesn't prolong the wait: said at 0 s, it is held back
  // at 0.5 s and shown again at 0.9 s.
  if (!isNearby) _said.push_back({words, place, engine::Time::Now()});
  return isNearby;
}

// Splits the text at spaces and replaces each sign that _words knows; others stay as they are. If
// "+Token" stands for "+Gold", "+9 +Token" becomes "+9\n+Gold", because a word with a plus or
// minus begins a new line.
void UIFloatingTextManager::ShowWorld(engine::Vector3 worldPos, std::string text, float delay,
                                      FloatingTextLook look) {
  std::string told;
  for (const std::string& sign : Orvo::QDUtils::ParseStringToList(text, ' ')) {
    const auto found = _words.find(sign);
    const std::string& word = found == _words.end() ? sign : found->second;
    if (told.find(word) != told.npos) continue;  // soldiers that walk and are trained with more speed
    const bool isAnother = word.starts_with('+') || word.starts_with('-');
    if (!told.empty()) told += isAnother ? "\n" : " ";
    told += word;
  }
  // Only a text that the translation changed is checked. A plain "+9" stays equal to its source,
  // so neighbours may each show theirs.
  if (told != text && IsSaidNearby(told, worldPos.XY())) return;  // neighbours would cover each other
  worldPos.x = KeepInView(worldPos.x, told, look.Icon != nullptr);
  FloatingTextManager::ShowWorld(worldPos, std::move(told), delay, look);
}

void ShowFloatingText(engine::Vector3 worldPosition, std::string text, FloatingTextLook look) {
  GamePlayManager* battle = GamePlayManager::Instance();
  UIFloatingTextManager* texts = battle ? battle->FloatingTextManager() : nullptr;
  if (texts && !text.empty()) texts->ShowWorld(worldPosition, std::move(text), 0, look);
}

void ExpSliderUI::OnWake() {
  // The slider must be found before the base class wakes, so that it starts with one.
  if (!_slider) _slider = GetComponentInChildren<engine::Slider>(true);
  ExpSlider::OnWake();
}

// What moves by itself -------------------------------------------------------------------------------------

DESCRIBE(PopupStaggerScaleDynamic) {
  FIELDS(_targets, _sort, _startScale, _itemDuration, _delay, _stagger, _ease, _useSettle, _settleUsePunch,
         _settlePunch, _settleDuration, _settleVibrato, _settleElasticity, _settleOver, _settleUnder,
         _onCompleted);
}
DESCRIBE(AutoFloat) {
  FIELDS(amplitude, speed, useXAxis, enableRotation, rotationAmplitude, rotationSpeed, randomOffset);
}

void PopupStaggerScaleDynamic::AddTarget(engine::RectTransform* target) {
  // A target listed twice would get two animations at different times, both driving the same
  // scale.
  bool isKnown = std::find(_targets.begin(), _targets.end(), target) != _targets.end();
  if (target && !isKnown) _targets.emplace_back(target);
}

// All targets shrink at once, then grow in turn. With the default values three targets begin at 0,
// 0.05 and 0.1 s, each takes 0.1 + 0.26 s, and the last is done at 0.46 s.
void PopupStaggerScaleDynamic::Play() {
  // Otherwise an earlier run would go on changing the same scales.
  _seq.Kill();
  // Targets may have been destroyed since they were added. They must go before Sort, which
  // dereferences each one.
  std::erase_if(_targets, [](auto& target) { return !target; });
  Sort();
  engine::Sequence sequence;
  float at = _delay;
  for (engine::RectTransform* target : _targets) {
    target->Owner()->SetLocalScale(_startScale);
    sequence.Insert(at, ItemAnimation(target->Owner()));
    at += _stagger;
  }
  sequence.OnComplete(this, [this] { _onCompleted(); });
  _seq = sequence;
}

// The smallest key goes first. TopToBottom negates y, so 100 becomes -100 and precedes -50, which
// becomes 50. CenterOut needs only the order, so the squared distance will do. With None all keys
// are equal, and the stable sort keeps the order of adding.
void PopupStaggerScaleDynamic::Sort() {
  auto key = [this](const engine::RectTransform& target) {
    engine::Vector2 place = target.AnchoredPosition();
    switch (_sort) {
      case PopupStaggerSort::TopToBottom:
        return -place.y;
      case PopupStaggerSort::LeftToRight:
        return place.x;
      case PopupStaggerSort::CenterOut:
        return place.x * place.x + place.y * place.y;
      default:
        return 0.0f;
    }
  };
  std::stable_sort(_targets.begin(), _targets.end(), [&](auto& a, auto& b) { return key(*a) < key(*b); });
}

engine::Tween PopupStaggerScaleDynamic::ItemAnimation(engine::SceneObject* target) const {
  engine::Sequence item;
  item.Append(ScaleTo(target, 1, _itemDuration).SetEase(_ease));
  if (!_useSettle) return item;
  if (_settleUsePunch) {
    engine::Vector3 punch{_settlePunch, _settlePunch, _settlePunch};
    return item.Append(PunchScale(target, punch, _settleDuration, _settleVibrato, _settleElasticity));
  }
  // The three shares, 0.5, 0.35 and 0.15, add up to 1, so the settling lasts exactly
  // _settleDuration: 0.13, 0.091 and 0.039 s of 0.26. The last step must end at 1, the size at
  // rest.
  item.Append(ScaleTo(target, _settleOver, _settleDuration * 0.5f).SetEase(engine::Ease::OutQuad));
  item.Append(ScaleTo(target, _settleUnder, _settleDuration * 0.35f).SetEase(engine::Ease::InOutQuad));
  return item.Append(ScaleTo(target, 1, _settleDuration * 0.15f).SetEase(engine::Ease::OutQuad));
}

void AutoFloat::OnStart() {
  _startAnchoredPos = GetRect()->AnchoredPosition();
  _startRotation = Owner()->LocalRotation();
  // Shifts the phase by up to one second for both movement and rotation.
  if (randomOffset) _offset = engine::Random::Range(0.0f, 1.0f);
}

// Each frame is computed from the resting pose, not from the last frame, so errors don't add up; a
// position set from elsewhere is overwritten. At speed 1 a swing takes about 6.3 s, at rotation
// speed 1.2 about 5.2 s, so the two drift apart.
void AutoFloat::OnUpdate() {
  const auto time = static_cast<float>(engine::Time::Now()) + _offset;
  const float way = amplitude * std::sin(time * speed);
  GetRect()->SetAnchoredPosition(_startAnchoredPos +
                                 (useXAxis ? engine::Vector2{way, 0} : engine::Vector2{0, way}));
  if (enableRotation) {
    Owner()->SetLocalRotation(_startRotation + rotationAmplitude * std::sin(time * rotationSpeed));
  }
}

}  // namespace Tarnholm
