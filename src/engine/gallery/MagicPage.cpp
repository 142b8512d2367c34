/*
 * Plays out spells on a small stage by cloning hidden templates for shots, effects and damage
 * numbers. Cast checks the element's cooldown and starts either Shoot or Surround. Shoot and Rain
 * both launch through Fly, whose collision handler starts Strike on the monster that was aimed at.
 * Waits are coroutines on the page, and the clones are removed by their own routine or handler, or
 * by OnDisable if the page goes away first. Forge and Celebrate run beside this and share nothing
 * with it but the wizard.
 */
#include "engine/gallery/MagicPage.h"

#include "engine/base/Random.h"
#include "engine/physics/Physics.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Fades.h"
#include "engine/ui/Image.h"

namespace engine {

DESCRIBE(MagicPage) {
  FIELDS(_wizard, _foes, _shot, _effect, _number, _book, _sparkles, _confetti, _result, _results, _slots);
  METHODS(Cast, Forge, Storm, Celebrate);
}

namespace {

// Where a shot starts relative to the wizard's position: about 1.56 to the right and 0.90 up.
constexpr Vector3 StaffTip{210 / 135.0f, 122 / 135.0f};

bool IsShot(std::string_view element) {
  return element == "Fire" || element == "Lightning" || element == "Ice" || element == "Wind";
}

// Fades it away, and its object with it.
void Dismiss(Renderer* renderer, float seconds) {
  SceneObject* object = renderer->Owner();
  FadeTo(renderer, 0, seconds).OnComplete(object, [object] { Destroy(object); });
}

}  // namespace

void MagicPage::OnWake() {
  if (!RequireReferences(this)) return;
  // Shoot and Celebrate play their clips without looping; this brings the wizard back to his
  // looping idle afterwards.
  _wizard->Player().OnComplete.Add(this, [this] { _wizard->Play("idle", true); });
  _book->Player().OnComplete.Add(this, [this] { _book->Player().Play("idle", true); });
}

void MagicPage::OnEnable() {
  // So that they don't all blink at the same time.
  float speed = 0.85f;
  for (const Ref<Collider>& foe : _foes) {
    // The sum carries over from foe to foe: 0.95, 1.05, 1.15 and so on. Foes without a rig don't
    // use up a step.
    if (auto monster = foe->GetComponent<RigRenderer>()) monster->Player().Speed = speed += 0.1f;
  }
}

void MagicPage::OnDisable() {
  // Spells in the air are removed here, since nobody else will.
  const SceneObject* stage = _shot ? _shot->Owner()->Parent() : nullptr;
  // The template can be unset, as RequireReferences switches the page off when a reference is
  // missing.
  if (!stage) return;
  for (SceneObject* object : stage->Children()) {
    // Clones are told from their templates by the name's ending, so a clone that gets renamed
    // would be left behind.
    if (object->Name().ends_with("(Clone)")) Destroy(object);
  }
}

// The pie's fill is the timer itself: it is set to 1 and runs down to 0, and the spell is refused
// while anything is left. An element without a slot, a pie or an image has no cooldown and may be
// cast at once.
bool MagicPage::StartCooldown(const std::string& element, float seconds) {
  for (const Ref<SceneObject>& slot : _slots) {
    if (slot->Name() != element) continue;
    SceneObject* pie = slot->FindDeep("Cooldown");
    auto image = pie ? pie->GetComponent<Image>() : nullptr;
    if (!image) return true;
    if (image->FillAmount() > 0) return false;
    image->SetFillAmount(1);
    FillTo(image, 0, seconds);
  }
  return true;
}

void MagicPage::Cast(std::string element) {
  // The page's state is tested first, so that an inactive page doesn't start a cooldown without a
  // spell. A shield is over after about 0.4 + 2.6 + 0.2 = 3.2 seconds, within its cooldown of 3.5.
  if (!IsActiveAndEnabled() || !StartCooldown(element, IsShot(element) ? 1.0f : 3.5f)) return;
  StartRoutine(IsShot(element) ? Shoot(element) : Surround(element));
}

RigRenderer* MagicPage::Show(RigRenderer* effect, Vector3 place, const std::string& rig,
                             std::string_view clip) {
  auto renderer = Clone(effect, effect->Owner()->Parent());
  renderer->Owner()->SetPosition(place);
  renderer->Owner()->SetActive(true);
  renderer->Player().SetRig(engine::Rig::FindAsset(rig));
  renderer->Player().Play(clip);
  return renderer;
}

Routine MagicPage::Shoot(std::string element) {
  _wizard->Play("atk", false);
  PlayGallerySound(Sound::FindAsset("shot_" + element + "_1"));
  co_await Seconds(0.2);

  // Takes the foes in turn. An empty list would make the remainder divide by zero, but
  // RequireReferences counts it as missing and disables the page.
  Fly(element, _wizard->Owner()->Position() + StaffTip, _foes[_nextFoe++ % _foes.size()]);
}

void MagicPage::Fly(const std::string& element, Vector3 from, Ref<Collider> foe) {
  Vector3 to = foe->Owner()->Position() + Vector3(foe->Offset());
  Ref<SceneObject> shot = Show(_shot, from, "fx_" + element + "_shot", "idle")->Owner();
  // Turns the shot so that its right side points along its path.
  shot->SetRightAxis((to - from).XY());
  if (auto collider = shot->GetComponent<Collider>()) {
    collider->OnEnter.Add(this, [=, this](Collider* other) {
      // A shot passes through monsters it wasn't aimed at. The second test keeps a shot that is
      // already gone from striking twice.
      if (other != foe.Get() || !shot) return;
      // The routine runs on the page, not on the shot, which is destroyed right after.
      StartRoutine(Strike(element, foe));
      Destroy(shot.Get());
    });
  }
  // Dividing by 9 makes the speed the same for any distance: 4.5 units take half a second.
  MoveTo(shot, to, Vector3::Distance(from, to) / 9);
}

void MagicPage::Storm() {
  if (!IsActiveAndEnabled()) return;
  StartRoutine(Rain());
}

Routine MagicPage::Rain() {
  constexpr std::string_view Elements[] = {"Fire", "Ice", "Lightning", "Wind"};
  for (size_t i = 0; i < 16; ++i) {
    Ref<Collider> foe = _foes[i % _foes.size()];
    // Sixteen shots go round the four elements and, separately, round the foes. Each starts 5
    // above its foe and 1 to 4 to the left, so it falls at a slant.
    Fly(std::string(Elements[i % 4]), foe->Owner()->Position() + Vector3(Random::Range(-4.0f, -1.0f), 5),
        foe);
    co_await Seconds(0.09);
  }
}

Routine MagicPage::Strike(std::string element, Ref<Collider> foe) {
  auto monster = foe->GetComponent<RigRenderer>();
  if (!monster) co_return;
  Vector3 middle = monster->Owner()->Position() + Vector3(foe->Offset());
  PlayGallerySound(Sound::FindAsset("hit_" + element + "_1"));
  RigRenderer* burst = Show(_effect, middle, "fx_" + element + "_hit", "play");
  burst->Player().OnComplete.Add(burst->Owner(), [burst] { Destroy(burst->Owner()); });
  monster->SetFlash(1);
  // In a storm, hits can follow faster than a punch lasts. The earlier one is ended first, so that
  // two don't move the same monster at once.
  Tweens::Kill(monster->Owner(), true);
  PunchPosition(monster->Owner(), {0.25f, 0}, 0.35f, 6);

  TextRenderer* text = Clone(_number.Get(), _number->Owner()->Parent());
  SceneObject* number = text->Owner();
  number->SetPosition(middle + Vector3(0, 0.6f));
  number->SetActive(true);
  // A critical hit changes the text and its size; the amount comes from the same range either way.
  bool isCritical = Random::Value() > 0.7f;
  std::string amount = std::to_string(Random::Range(100, 1000));
  text->SetText(isCritical ? "<color=#FFD92E>CRIT " + amount + "</color>" : amount);
  ScaleTo(number, isCritical ? 1.3f : 1.0f, 0.2f).SetFrom(0.3f).SetEase(Ease::OutBack);
  MoveTo(number, number->Position() + Vector3(0, 0.8f), 0.9f).SetEase(Ease::OutQuad);

  // The flash lasts 0.08 seconds. The number stays 0.5 longer and then fades for 0.3, so it is
  // gone after about 0.88 seconds.
  co_await Seconds(0.08);
  monster->SetFlash(0);
  co_await Seconds(0.5);
  Dismiss(text, 0.3f);
}

Routine MagicPage::Surround(std::string element) {
  PlayGallerySound(Sound::FindAsset("shield_up"));
  Vector3 feet = _wizard->Owner()->Position();
  RigRenderer* behind = Show(_effect, feet, "fx_" + element + "_back", "start");
  RigRenderer* before = Show(_effect, feet, "fx_" + element, "start");
  // One order below and one above the wizard, so that the shield's two halves enclose him.
  behind->SetSortingOrder(_wizard->SortingOrder() - 1);
  before->SetSortingOrder(_wizard->SortingOrder() + 1);
  co_await Seconds(0.4);
  behind->Play("idle", true);
  before->Play("idle", true);
  co_await Seconds(2.6);
  Dismiss(behind, 0.2f);
  Dismiss(before, 0.2f);
}

void MagicPage::Forge() {
  // RequireReferences lets an empty list of texts pass, so it is tested here, before the remainder
  // below divides by its size.
  if (!IsActiveAndEnabled() || _results.empty()) return;
  _book->Player().Play("forge", false);
  PlayGallerySound(Sound::FindAsset("craft_start_1"));
  CallLater(0.7f, [this] {
    _sparkles->Play();
    PlayGallerySound(Sound::FindAsset("craft_rare"));
    _result->SetText(_results[_nextResult++ % _results.size()]);
    RevealText(_result, 0.6f);
  });
}

void MagicPage::Celebrate() {
  if (!IsActiveAndEnabled()) return;
  _confetti->Play();
  _wizard->Play("win", false);
  PlayGallerySound(Sound::FindAsset("sfx_victory"));
}

}  // namespace engine
