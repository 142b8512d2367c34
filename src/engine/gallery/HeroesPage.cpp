/*
 * Shows characters in cells, puts the chosen one on the stage and reports gestures in a caption.
 * OnWake clones a cell for each character, and its button leads to Choose, which gives the rig to
 * the guest; NextSkin then steps through that rig's skins. The gesture objects live from OnEnable
 * to OnDisable, and Listen joins each to a handler. A tap is looked up among the colliders and
 * plays the next clip of the character it hits, while other gestures just change the caption.
 */
#include "engine/gallery/HeroesPage.h"

#include <fmt/format.h>

#include "engine/base/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Rig.h"
#include "engine/physics/Physics.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

namespace engine {

DESCRIBE(GalleryCharacter) {
  FIELDS(Rig, Scale);
}
DESCRIBE(HeroesPage) {
  FIELDS(_characters, _cell, _guest, _caption, _finger);
  METHODS(NextSkin);
}

void HeroesPage::OnWake() {
  if (!RequireReferences(this) || Owner()->IsChildOf(_cell)) return;
  for (const GalleryCharacter& character : _characters) {
    const engine::Rig* rig = character.Rig;
    // A list entry without a rig gets no cell.
    if (!rig) continue;
    SceneObject* cell = Clone(_cell.Get(), _cell->Parent());
    cell->SetName(rig->Name);
    cell->SetActive(true);
    if (auto graphic = cell->GetComponentInChildren<RigGraphic>(true)) {
      graphic->Player().SetRig(rig);
      graphic->Player().Play("idle");
      graphic->Owner()->SetLocalScale(character.Scale);
    }
    if (auto button = cell->GetComponent<Button>()) button->OnClick.Add(this, [this, rig] { Choose(rig); });
  }
  _cell->SetActive(false);
}

void HeroesPage::OnEnable() {
  _gestures = std::make_unique<Gesturer>();
  // The handlers below refer to the object that _gestures owns, so they must not run after
  // OnDisable has destroyed it.
  Gesturer& g = *_gestures;
  Listen(g.Tap, [&] {
    if (g.Tap.State() == GestureState::Ended) TapAt(g.Tap.Focus());
  });
  Listen(g.Pan, [&] {
    const Camera* camera = Camera::Main();
    if (!camera || g.Pan.State() != GestureState::Executing) return;
    _finger->SetPosition(camera->ScreenToWorld(g.Pan.Focus()));
    Tell("Pan");
  });
  Listen(g.Scale, [&] { Tell(fmt::format("Pinch: {:.2f}", g.Scale.ScaleMultiplier())); });
  Listen(g.Rotate, [&] { Tell(fmt::format("Turn: {:.0f}", g.Rotate.RotationDelta())); });
  Listen(g.LongPress, [&] {
    if (g.LongPress.State() == GestureState::Began) Tell("Long press");
  });
  Listen(g.Swipe, [&] {
    Vector2 way = g.Swipe.Direction();
    if (g.Swipe.State() != GestureState::Ended) return;
    // Sideways wins over up and down: a direction of (-0.1, 0.9) still reads "Swipe left".
    Tell(way.x < 0 ? "Swipe left" : way.x > 0 ? "Swipe right" : way.y > 0 ? "Swipe up" : "Swipe down");
  });
}

void HeroesPage::OnDisable() {
  _gestures.reset();
}

void HeroesPage::Listen(Gesture& gesture, std::function<void()> action) {
  // The action moves into the handler, which owns it from then on. It is attached before Gestures
  // learns of the gesture, so no change of state goes unheard.
  gesture.OnStateChanged.Add(this, [action = std::move(action)](Gesture&) { action(); });
  Gestures::Add(&gesture);
}

void HeroesPage::Choose(const engine::Rig* rig) {
  _guest->Player().SetRig(rig);
  // Skins belong to a rig, so the count starts over; an old index could lie beyond the new rig's
  // list.
  _skin = 0;
  _guest->Play("idle", true);
  // The -1 mirrors the guest sideways.
  ScaleTo(_guest->Owner(), Vector3(-1, 1, 1), 0.4f).SetFrom(0).SetEase(Ease::OutBack);
  Tell(rig->Name);
}

void HeroesPage::NextSkin() {
  if (!IsActiveAndEnabled() || !_guest->Player().GetRig()) return;
  const std::vector<std::string>& skins = _guest->Player().GetRig()->Skins;
  // One more step than there are skins, with 0 for the plain look. Three skins give 1, 2, 3 and
  // then (3 + 1) % 4 = 0; skin n is found at n - 1.
  _skin = (_skin + 1) % (static_cast<int>(skins.size()) + 1);
  std::string skin = _skin == 0 ? "" : skins[static_cast<size_t>(_skin) - 1];
  _guest->Player().SetSkins({skin});
  Tell(skin.empty() ? "plain" : skin);
}

void HeroesPage::TapAt(Vector2 pixels) {
  const Camera* camera = Camera::Main();
  if (!Expect(camera)) return;
  for (Collider* collider : Physics::OverlapPoint(camera->ScreenToWorld(pixels).XY())) {
    // The first collider with a RigRenderer takes the tap, so one tap moves one character even
    // where several overlap.
    if (auto character = collider->GetComponent<RigRenderer>()) return PlayNext(character);
  }
  Tell("Tap");
}

void HeroesPage::PlayNext(RigRenderer* character) {
  RigPlayer& player = character->Player();
  if (!player.GetRig() || player.GetRig()->Clips.empty()) return;
  const std::vector<RigClip>& clips = player.GetRig()->Clips;
  // Current points into clips, so the difference is its index. After the last of three clips, next
  // is 3 and 3 % 3 = 0 begins again; with no current clip it starts at 0.
  size_t next = player.Current() ? static_cast<size_t>(player.Current() - clips.data()) + 1 : 0;
  const RigClip& clip = clips[next % clips.size()];
  character->Play(clip.Name, true);
  character->SetFlash(1);
  // Lets the flash set to 1 above fade to 0 within a quarter of a second.
  TweenTo(
      character, [character] { return character->Flash(); },
      [character](float flash) { character->SetFlash(flash); }, 0, 0.25f);
  Tell(fmt::format("{}: {}", player.GetRig()->Name, clip.Name));
}

void HeroesPage::Tell(std::string_view text) {
  _caption->SetText(text);
}

}  // namespace engine
