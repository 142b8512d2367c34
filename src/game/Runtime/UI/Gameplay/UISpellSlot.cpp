/*
 * Shows one spell slot: either the spell with its level, rarity and icon, or the element icon of
 * an empty slot. SetItem and SetEmpty switch between the two, and SetRuntimeStatus starts or
 * clears the cycle, which OnUpdate then counts down by itself until the next status arrives. Taps
 * leave through Clicked with the slot's index. FindParts runs at the start of the public setters
 * that need parts, because they may be called before OnWake.
 */
#include "game/Runtime/UI/Gameplay/UISpellSlot.h"

#include <algorithm>

#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/UI/CommonIcons.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(UISpellSlot) {
  FIELDS(_button, _slotIndex, _objHasData, _imgActive, _imgRarity, _imgIcon, _imgElementIcon,
         _imgCooldownRadial, _imgActiveRadial, _txtLevel);
}

void UISpellSlot::FindParts() {
  // The lookup happens once, even if it finds nothing; parts added to the object later aren't
  // picked up.
  if (std::exchange(_partsFound, true)) return;
  if (!_button) _button = GetComponent<Button>();
  if (!_objHasData) _objHasData = Owner()->Find("HasData");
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
  // The list is emptied only if it names at least one old listener and otherwise just nameless
  // entries. A single foreign method, such as one that plays a sound, keeps the whole list; a tap
  // may then arrive by both ways, and GameplaySlots::HandleClicked drops the second.
  if (std::any_of(answers.begin(), answers.end(), isOld) &&
      std::all_of(answers.begin(), answers.end(), isOldOrNone)) {
    _button->OnClick.SetAnswers({});
  }
}

void UISpellSlot::RaiseClicked() {
  // A slot without an index stays silent.
  if (_slotIndex >= 0) Clicked(_slotIndex);
}

void UISpellSlot::SetSlotIndex(int index) {
  _slotIndex = index;
  FindParts();
  RefreshElementIcon();
}

void UISpellSlot::RefreshElementIcon() {
  if (!_imgElementIcon) return;
  // Slots count from 0 and the enum is asked from 1, so slot 0 takes the name of value 1. A value
  // without a name, or a name without a sprite, disables the icon.
  std::string_view element = TypeOf<Spell>().EnumName(_slotIndex + 1);
  const Sprite* sprite = element.empty() ? nullptr : CommonIcons::GetAnyCase("icon_" + std::string(element));
  _imgElementIcon->SetSprite(sprite);
  _imgElementIcon->SetEnabled(sprite != nullptr);
}

// What it holds --------------------------------------------------------------------------------------------

void UISpellSlot::SetItem(const VelmoraItem* item, const Sprite* raritySprite, const Sprite* iconSprite) {
  if (!item) return SetEmpty(raritySprite);
  FindParts();
  ShowSpell(true);
  // The text is formatted only when the level differs from the last one written. The label is
  // checked first, so a level isn't remembered as shown when there was nowhere to write it.
  if (_txtLevel && std::exchange(_shownLevel, item->Level) != item->Level) {
    _txtLevel->SetText(Orvo::Format("Lv.{0}", item->Level));
  }
  if (_imgRarity) _imgRarity->SetSprite(raritySprite);
  if (_imgIcon) _imgIcon->SetSprite(iconSprite);
}

void UISpellSlot::SetEmpty(const Sprite* emptyRaritySprite) {
  FindParts();
  if (_imgRarity) _imgRarity->SetSprite(emptyRaritySprite);
  // Ends the old spell's cycle, which OnUpdate would otherwise go on counting.
  SetRuntimeStatus(nullptr);
  ShowSpell(false);
}

// With a common parent for the spell's parts one switch is enough; without it they are switched
// one by one. The element icon is always the opposite: visible only while the slot is empty.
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

void UISpellSlot::SetRuntimeStatus(const SpellStatus* status) {
  // A status with no total or no time left is treated like null, so the division in ShowStatus has
  // a positive total.
  const bool runs = status && status->TotalSeconds > 0 && status->RemainSeconds > 0;
  _status = runs ? *status : SpellStatus{};
  ShowStatus();
}

void UISpellSlot::OnUpdate() {
  if (_status.TotalSeconds <= 0 || Time::RealDelta() <= 0) return;
  // Counts real time between two reports of the battle; each new report overwrites the estimate.
  _status.RemainSeconds -= Time::RealDelta();
  if (_status.RemainSeconds <= 0) _status = {};
  ShowStatus();
}

void UISpellSlot::ShowStatus() {
  // The part still to go, from 1 down to 0. With 3 of 12 seconds left it is 0.25: the radial is
  // filled by a quarter, and the active mark has turned (1 - 0.25) * 360 = 270 degrees.
  const float part = _status.TotalSeconds > 0 ? Clamp01(_status.RemainSeconds / _status.TotalSeconds) : 0;
  auto show = [part](Image* radial, bool visible) {
    if (!radial) return;
    radial->SetEnabled(visible);
    // A hidden radial goes back to full.
    radial->SetFillAmount(visible ? part : 1);
  };
  const bool isActive = _status.IsActive && part > 0;
  show(_imgCooldownRadial, !_status.IsActive && part > 0);
  show(_imgActiveRadial, isActive);
  if (!_imgActive) return;
  _imgActive->SetEnabled(isActive);
  _imgActive->Owner()->SetLocalRotation(isActive ? (1 - part) * 360 : 0);
}

void UISpellSlot::Punch() {
  // Stops a punch that still runs, so that two never drive the scale at once.
  _punch.Kill();
  _punch = PunchScale(Owner(), {0.18f, 0.18f, 0}, 0.35f, 6, 0.6f).SetUnscaled();
}

}  // namespace Quillora::UI
