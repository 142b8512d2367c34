/*
 * Fills the slots of the spell book and carries their taps back to the game. A panel gathers the
 * slots placed in the scene, or clones them from a template, until all places are filled; the
 * screen's helper then walks them and hands each its spell and the status of that spell's cycle.
 * Between such calls a slot counts the status down by itself in real time. Taps go the other way,
 * from the button through Clicked to the helper, which listens only from Begin to End.
 */
#include "game/Runtime/UI/Gameplay/UISpellSlots.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Popups.h"
#include "game/Runtime/UI/Spells/VelmoraSpellInfoPopup.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::UIManager;

DESCRIBE(UISpellSlot) {
  FIELDS(_button, _slotIndex, _objHasData, _imgActive, _imgRarity, _imgIcon, _imgElementIcon,
         _imgCooldownRadial, _imgActiveRadial, _txtLevel);
}
DESCRIBE(UISpellListPanel) {
  FIELDS(_slotRoot, _templateSlot);
}
DESCRIBE(GameplaySlots) {
  FIELDS(_spellListPanel);
}

namespace {

// Asks the battle for the spell's cycle, by attack or defense. Without a spell, a battle or a
// living main character the slot gets none, which also ends a countdown that is still running.
void ShowStatus(const VelmoraPrototypeGame& game, UISpellSlot& slot, const VelmoraItem* spell) {
  const VelmoraBattleManager* battle = game.BattleManager();
  SpellStatus status;
  const bool runs = spell && battle && battle->IsMainCharacterAlive() &&
                    (spell->GetIsAttackSpell() ? battle->TryGetMainAttackSpellStatus(spell, status)
                                               : battle->TryGetMainDefenseSpellStatus(spell, status));
  slot.SetDefenseRuntimeStatus(runs ? &status : nullptr);
}

// The share that is left, kept within 0 and 1: 3 of 12 seconds give 0.25. Without a total it is 0,
// so nothing is divided by zero.
float PartLeft(float remainSeconds, float totalSeconds) {
  return totalSeconds > 0 ? Clamp01(remainSeconds / totalSeconds) : 0;
}

void ShowRadial(Image* radial, float part) {
  if (!radial) return;
  radial->SetEnabled(part > 0);
  // A hidden radial goes back to a full fill instead of keeping its last sliver.
  radial->SetFillAmount(part > 0 ? part : 1);
}

}  // namespace

void UISpellSlot::FindParts() {
  // The flag is set before the search, so it happens once, whichever of OnWake, IsValid or a
  // setter comes first. A part missing then isn't looked for again by later calls.
  if (std::exchange(_partsFound, true)) return;
  if (!_button) _button = GetComponent<Button>();
  if (!_objHasData) _objHasData = Owner()->Find("HasData");
  // The type of the field decides which component is fetched from the child. A part that the scene
  // has assigned is kept.
  auto find = [this](auto& part, std::string_view path) {
    using Part = std::remove_reference_t<decltype(*part)>;
    SceneObject* child = part ? nullptr : Owner()->Find(path);
    if (child) part = child->GetComponent<Part>();
  };
  find(_imgActive, "HasData/Image_Active");
  find(_imgRarity, "HasData/ImgRarity");
  find(_imgIcon, "HasData/ImgIcon");
  find(_imgElementIcon, "ImgElementIcon");
  find(_imgCooldownRadial, "HasData/ImgCooldownRadial");
  find(_imgActiveRadial, "HasData/ImgActiveRadial");
  find(_txtLevel, "HasData/TxtLevel");
}

bool UISpellSlot::IsValid() {
  FindParts();
  // The radials, the active image and the HasData group may be missing; the code that uses them
  // checks for that.
  return _button && _imgElementIcon && _imgRarity && _imgIcon && _txtLevel;
}

void UISpellSlot::OnWake() {
  FindParts();
  if (!_button) return;
  DropSceneClicks();
  _button->OnClick.Add(this, &UISpellSlot::RaiseClicked);
}

// Older scenes name a listener for each slot. The screens listen to Clicked now, and one tap counts once.
void UISpellSlot::DropSceneClicks() {
  const std::vector<SceneEvent::Answer>& answers = _button->OnClick.Answers();
  auto isOld = [](const SceneEvent::Answer& a) { return a.MethodName.starts_with("OnBtnEquipSlot"); };
  auto isOldOrNone = [&](const SceneEvent::Answer& a) { return a.MethodName.empty() || isOld(a); };
  // The list is cleared only if it holds an old listener and nothing else but nameless entries. A
  // single listener of another kind keeps the whole list.
  if (std::any_of(answers.begin(), answers.end(), isOld) &&
      std::all_of(answers.begin(), answers.end(), isOldOrNone)) {
    _button->OnClick.SetAnswers({});
  }
}

void UISpellSlot::RaiseClicked() {
  // The index is -1 until SetSlotIndex is called, and a tap before that is not passed on.
  if (_slotIndex >= 0) Clicked(_slotIndex);
}

void UISpellSlot::SetSlotIndex(int index) {
  _slotIndex = index;
  FindParts();
  RefreshElementIcon();
}

void UISpellSlot::RefreshElementIcon() {
  if (!_imgElementIcon) return;
  // Enum values are one ahead of slot indices: slot 2 takes the name of value 3. If there is no
  // name or no icon for it, the image is switched off.
  std::string_view element = TypeOf<Spell>().EnumName(_slotIndex + 1);
  const Sprite* sprite = element.empty() ? nullptr : CommonIcons::GetAnyCase("icon_" + std::string(element));
  _imgElementIcon->SetSprite(sprite);
  _imgElementIcon->SetEnabled(sprite != nullptr);
}

// What it holds --------------------------------------------------------------------------------------------

void UISpellSlot::SetItem(const VelmoraItem* item, const Sprite* raritySprite, const Sprite* iconSprite) {
  // Here the rarity sprite serves as the picture of the empty slot.
  if (!item) return SetEmpty(raritySprite);
  FindParts();
  ShowSpell(true);
  // The text is only built when the level changes. The shown level starts at -1, and it is left
  // alone while there is no label.
  if (_txtLevel && std::exchange(_shownLevel, item->Level) != item->Level) {
    _txtLevel->SetText(Orvo::Format("Lv.{0}", item->Level));
  }
  if (_imgRarity) _imgRarity->SetSprite(raritySprite);
  ShowSprite(_imgIcon, iconSprite);
}

void UISpellSlot::SetEmpty(const Sprite* emptyRaritySprite) {
  FindParts();
  if (_imgRarity) _imgRarity->SetSprite(emptyRaritySprite);
  // Dropping the status stops the countdown in OnUpdate, so the old spell's radials can't come
  // back.
  SetDefenseRuntimeStatus(nullptr);
  ShowSpell(false);
}

// One group switches all parts of the spell if the scene has it, else they are switched one by
// one. The element icon is switched by its object, while RefreshElementIcon switches the image
// itself, so a slot without an icon stays blank even when it is empty.
void UISpellSlot::ShowSpell(bool hasSpell) {
  if (_objHasData) {
    _objHasData->SetActive(hasSpell);
  } else {
    if (_imgRarity) _imgRarity->SetEnabled(hasSpell);
    if (_imgIcon) _imgIcon->SetEnabled(hasSpell);
    if (_txtLevel) _txtLevel->Owner()->SetActive(hasSpell);
  }
  if (_imgElementIcon) _imgElementIcon->Owner()->SetActive(!hasSpell);
}

// Its cycle ------------------------------------------------------------------------------------------------

void UISpellSlot::SetDefenseRuntimeStatus(const SpellStatus* status) {
  const bool runs = status && status->TotalSeconds > 0 && status->RemainSeconds > 0;
  // The status is copied, so the caller may pass the address of a local one. One without a total
  // or with no time left counts as none.
  _status = runs ? *status : SpellStatus{};
  ShowStatus();
}

void UISpellSlot::OnUpdate() {
  // Nothing is drawn while no cycle runs or no real time has passed.
  if (_status.TotalSeconds <= 0 || Time::RealDelta() <= 0) return;
  _status.RemainSeconds -= Time::RealDelta();
  if (_status.RemainSeconds <= 0) _status = {};
  ShowStatus();
}

void UISpellSlot::ShowStatus() {
  // IsActive picks the radial; the other one is given 0 and hides.
  ApplyCooldownRadial(!_status.IsActive, _status.RemainSeconds, _status.TotalSeconds);
  ApplyActiveRadial(_status.IsActive, _status.RemainSeconds, _status.TotalSeconds);
}

void UISpellSlot::ApplyCooldownRadial(bool visible, float remainSeconds, float totalSeconds) {
  ShowRadial(_imgCooldownRadial, visible ? PartLeft(remainSeconds, totalSeconds) : 0);
}

void UISpellSlot::ApplyActiveRadial(bool visible, float remainSeconds, float totalSeconds) {
  const float part = visible ? PartLeft(remainSeconds, totalSeconds) : 0;
  ShowRadial(_imgActiveRadial, part);
  if (!_imgActive) return;
  _imgActive->SetEnabled(part > 0);
  // The active image turns once around over the whole effect: with 3 of 12 seconds left the part
  // is 0.25 and the angle 0.75 * 360 = 270 degrees.
  _imgActive->Owner()->SetLocalRotation(part > 0 ? (1 - part) * 360 : 0);
}

void UISpellSlot::Punch() {
  // The last punch is ended first, so that two of them never pull at the same scale.
  _punch.Kill();
  _punch = PunchScale(Owner(), {0.18f, 0.18f, 0}, 0.35f, 6, 0.6f).SetUnscaled();
}

// UISpellListPanel -----------------------------------------------------------------------------------------

const UISpellListPanel::Slots& UISpellListPanel::SpellSlots() {
  // Filling is tried again on each call while a slot is missing, for instance when there was no
  // template yet. After that the stored slots are returned.
  if (!IsComplete()) Fill();
  return _spellSlots;
}

bool UISpellListPanel::IsComplete() const {
  return std::all_of(_spellSlots.begin(), _spellSlots.end(), [](const auto& slot) { return bool(slot); });
}

bool UISpellListPanel::HasValidReferences() {
  const Slots& slots = SpellSlots();
  return std::all_of(slots.begin(), slots.end(), [](const auto& slot) { return slot && slot->IsValid(); });
}

// One that is there to be copied and never shown.
bool UISpellListPanel::IsTemplateOnly(const UISpellSlot* slot) const {
  // It must stand right below the root and be inactive or carry the template's name. The root has
  // to be known by now, which Fill sees to before it asks.
  return slot->Owner()->Parent() == _slotRoot->Owner() &&
         (!slot->Owner()->IsActive() || slot->Name() == TemplateSlotName);
}

// Looks in this order: the assigned slot if it is only a template, one with the template's name,
// an inactive one, the assigned one whatever it is, and the first that is placed. The last two may
// be real slots, which are copied and still keep their place.
UISpellSlot* UISpellListPanel::FindTemplate(const std::vector<UISpellSlot*>& placed) const {
  if (_templateSlot && IsTemplateOnly(_templateSlot)) return _templateSlot;
  auto first = [&placed](auto matches) {
    auto found = std::find_if(placed.begin(), placed.end(), matches);
    return found == placed.end() ? nullptr : *found;
  };
  if (UISpellSlot* named = first([](UISpellSlot* s) { return s->Name() == TemplateSlotName; })) return named;
  if (UISpellSlot* hidden = first([](UISpellSlot* s) { return !s->Owner()->IsActive(); })) return hidden;
  if (_templateSlot) return _templateSlot;
  return placed.empty() ? nullptr : placed.front();
}

void UISpellListPanel::Fill() {
  if (!_slotRoot) _slotRoot = GetRect();
  if (!_slotRoot) return;
  SceneObject* root = _slotRoot->Owner();
  std::vector<UISpellSlot*> slots;
  for (SceneObject* child : root->Children()) {
    if (auto* slot = child->GetComponent<UISpellSlot>()) slots.push_back(slot);
  }
  _templateSlot = FindTemplate(slots);
  if (!_templateSlot) return;
  const bool hidesTemplate = IsTemplateOnly(_templateSlot);
  // A mere template must not take one of the eight places. With a template and three slots in the
  // scene, three are left here and five copies are made.
  if (hidesTemplate) std::erase(slots, _templateSlot);

  while (slots.size() < SlotCount) slots.push_back(Clone(_templateSlot.Get(), root));
  for (int i = 0; i < static_cast<int>(slots.size()); ++i) {
    UISpellSlot* slot = slots[static_cast<size_t>(i)];
    slot->Owner()->SetName(fmt::format("BtnEquipSlot{}", i + 1));
    // Copies of an inactive template are switched on here. Slots beyond the eighth are renamed and
    // hidden, but stay in the scene.
    slot->Owner()->SetActive(i < SlotCount);
    if (i >= SlotCount) continue;
    slot->Owner()->SetSiblingIndex(i);
    slot->SetSlotIndex(i);
    _spellSlots[static_cast<size_t>(i)] = slot;
  }
  if (!hidesTemplate) return;
  _templateSlot->Owner()->SetName(TemplateSlotName);
  _templateSlot->Owner()->SetActive(false);
  // The template moves behind all other children, so the slots keep sibling places 0 to 7.
  _templateSlot->Owner()->SetSiblingIndex(root->ChildCount());
}

// GameplaySlots --------------------------------------------------------------------------------------------

void GameplaySlots::Begin(VelmoraPrototypeGame& game) {
  // Takes off listeners of an earlier Begin, so that a tap isn't answered twice. It must come
  // before the game is set, because End clears it.
  End();
  _game = &game;
  if (!_spellListPanel) return;
  for (UISpellSlot* slot : _spellListPanel->SpellSlots()) {
    if (slot) slot->Clicked.Add(this, &GameplaySlots::HandleClicked);
  }
}

void GameplaySlots::End() {
  _game = nullptr;
  _lastClickFrame = _lastClickIndex = -1;
  if (!_spellListPanel) return;
  for (UISpellSlot* slot : _spellListPanel->SpellSlots()) {
    if (slot) slot->Clicked.Remove(this, &GameplaySlots::HandleClicked);
  }
}

void GameplaySlots::HandleClicked(int index) {
  // A scene may report one tap twice.
  if (!_game || !_game->Inventory() || (_lastClickFrame == Time::Frame() && _lastClickIndex == index)) return;
  _lastClickFrame = Time::Frame();
  _lastClickIndex = index;
  VelmoraPrototypeGame::Item spell = _game->Inventory()->GetSlot(index);
  // The popup needs a spell in this slot, some equipped spell and a UI manager. Otherwise the slot
  // is equipped, even if it is empty.
  if (spell && _game->Inventory()->GetEquipped() && UIManager::Instance()) {
    return OpenFromScreen(PopupName::VelmoraSpellInfo, spell);
  }
  _game->EquipSlot(index);
}

template <class Show>
void GameplaySlots::ForEach(const VelmoraPrototypeGame& game, Show show) {
  const VelmoraInventorySystem* inventory = game.Inventory();
  if (!_spellListPanel || !inventory) return;
  VelmoraCraftResult conflict;
  VelmoraPrototypeGame::Item previewed;
  int previewedSlot = -1;
  // The preview replaces the stored spell only in the slot that the conflict is about; all others
  // show the inventory.
  const bool isChoosing = game.TryGetPendingCraftPreview(conflict, previewed, previewedSlot);
  const UISpellListPanel::Slots& slots = _spellListPanel->SpellSlots();
  for (int i = 0; i < UISpellListPanel::SlotCount; ++i) {
    UISpellSlot* slot = slots[static_cast<size_t>(i)];
    if (!slot) continue;
    VelmoraPrototypeGame::Item spell =
        isChoosing && i == conflict.SlotIndex ? previewed : inventory->GetSlot(i);
    show(*slot, spell.get());
  }
}

void GameplaySlots::Refresh(const VelmoraPrototypeGame& game) {
  const Sprite* emptySlot = CommonIcons::EmptySlot();
  ForEach(game, [&](UISpellSlot& slot, const VelmoraItem* spell) {
    // An empty slot needs no ShowStatus, since SetEmpty has cleared its cycle.
    if (!spell) return slot.SetEmpty(emptySlot);
    slot.SetItem(spell, CommonIcons::RarityDisc(spell), CommonIcons::SpellIcon(spell));
    ShowStatus(game, slot, spell);
  });
}

// Leaves sprites and levels alone and only corrects the countdowns, so it is the lighter call of
// the two.
void GameplaySlots::RefreshSpellCooldownStatuses(const VelmoraPrototypeGame& game) {
  ForEach(game, [&](UISpellSlot& slot, const VelmoraItem* spell) { ShowStatus(game, slot, spell); });
}

void GameplaySlots::SetVisible(bool isVisible) {
  if (_spellListPanel) _spellListPanel->Owner()->SetActive(isVisible);
}

UISpellSlot* GameplaySlots::Find(int index) const {
  // Null for an index outside 0 to 7 or without a panel; the slot itself may be missing too, so
  // callers have to check.
  if (!_spellListPanel || index < 0 || index >= UISpellListPanel::SlotCount) return nullptr;
  return _spellListPanel->SpellSlots()[static_cast<size_t>(index)];
}

}  // namespace Quillora::UI
