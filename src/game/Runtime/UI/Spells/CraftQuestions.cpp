/*
 * Decides when the player is asked about a waiting spell, and shows it as a tile that asks at once
 * when clicked. Begin must come first, as it supplies the game. Ask notes that a question is due,
 * Update holds it back until the screen is free and the time has come, and AskNow opens the popup
 * that fits the kind of craft. The popups' answers come back through the handlers added in
 * FindPopups.
 */
#include <algorithm>

#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/UI/Spells/VelmoraCraftChoicePopup.h"

// The spell that waits for the player's choice, on the gameplay screen.

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::UIManager;
using Orvo::UI::VisibilityState;
using PendingCraftType = VelmoraPrototypeGame::PendingCraftType;

DESCRIBE(VelmoraGameplayPendingCraftItemView) {
  FIELDS(_btnRoot, _imgRarity, _imgIcon);
}
DESCRIBE(CraftQuestions) {
  FIELDS(_objCraftContainer, _pendingCraftItem, _manualEquipPopup);
}

namespace {

// Time to see the battle, and to stop auto-craft, between two of its questions.
constexpr double SecondsBetweenQuestions = 2.5, SecondsAfterNews = 1;
constexpr double SecondsToArrive = 5;  // after the title, too

}  // namespace

void VelmoraGameplayPendingCraftItemView::Bind(const Sprite* raritySprite, const Sprite* iconSprite,
                                               bool interactable, Callback<void()> onClick) {
  ShowSprite(_imgRarity, raritySprite);
  ShowSprite(_imgIcon, iconSprite);
  if (!_btnRoot) return;
  // Clears the click of an earlier Bind, so that one press runs one callback.
  _btnRoot->OnClick.RemoveAll();
  _btnRoot->SetInteractable(interactable);
  if (auto* image = _btnRoot->GetComponent<Image>()) image->SetRaycastTarget(interactable);
  if (interactable && onClick) _btnRoot->OnClick.Add(this, std::move(onClick));
}

void CraftQuestions::Begin(VelmoraPrototypeGame& game) {
  _game = &game;
  FindPopups();
  Ask();  // a spell may have waited since the last time
  // Only a question already waiting gets the delay on arrival; with 0, a later one isn't held back
  // by it.
  _nextQuestionAt = _hasToAsk ? Time::RealNow() + SecondsToArrive : 0;
}

void CraftQuestions::End() {
  Leave();
  if (_choice) _choice->HideNow();  // also while it is still appearing
  if (_pendingEquip) _pendingEquip->HideNow();
}

void CraftQuestions::Refresh(bool isOpen) {
  VelmoraCraftResult craft;
  PendingCraftType type;
  const bool waits = isOpen && _game && _game->TryGetPendingCraft(craft, type);
  if (_objCraftContainer) _objCraftContainer->SetActive(!waits);
  if (!_pendingCraftItem) return;
  _pendingCraftItem->Owner()->SetActive(waits);
  // The order matters: craft is filled only when something waits. An item already on the tile
  // isn't bound again.
  if (!waits || craft.CraftedItem == _shownItem) return;
  _shownItem = craft.CraftedItem;
  _pendingCraftItem->Bind(CommonIcons::RarityDisc(_shownItem.get()), CommonIcons::SpellIcon(_shownItem.get()),
                          true, {this, [this] { AskNow(); }});
}

void CraftQuestions::AskNow() {
  Leave();
  VelmoraCraftResult craft;
  PendingCraftType type;
  if (!_game || !_game->TryGetPendingCraft(craft, type)) return;
  const bool isChoice = type == PendingCraftType::ConflictChoice;
  if (isChoice && !UIManager::Instance()) {
    return Log::Warning("UIManager not found. Cannot show VelmoraCraftChoice popup.", this);
  }
  ShowPopup(isChoice ? PopupName::VelmoraCraftChoice : _manualEquipPopup, craft);
  // Showing may just have made the popup, so it is looked up now to have its answer heard.
  FindPopups();
}

bool CraftQuestions::IsAsking() const {
  // A popup still on its way counts too, so Ask doesn't queue a second question.
  return _choice && (_choice->IsComing() || _choice->VisibilityState() != VisibilityState::Hidden);
}

void CraftQuestions::Ask() {
  if (_game) _game->LeavePendingCraftToPlayer();
  _hasToAsk = !IsAsking() && _game && _game->HasPendingCraft();
}

void CraftQuestions::Update(bool isWindowOpen, bool hasNews) {
  if (isWindowOpen) {
    // Moved on at each call while a window is open, so the pause counts from its closing.
    _nextQuestionAt = Time::RealNow() + (_game->IsAutoCraftEnabled() ? SecondsBetweenQuestions : 0);
  } else if (hasNews) {
    // News can only put the question off: if it is due at 12.5, news at 11 leaves it there, and
    // news at 12 moves it to 13.
    _nextQuestionAt = std::max(_nextQuestionAt, Time::RealNow() + SecondsAfterNews);
  } else if (_hasToAsk && Time::RealNow() >= _nextQuestionAt) {
    AskNow();
  }
}

// He may have forgotten why auto-craft stands still.
void CraftQuestions::OnPause(bool paused) {
  if (!paused && _game && _game->IsAutoCraftEnabled()) Ask();
}

// Popups are made when they are first shown.
void CraftQuestions::FindPopups() {
  // Looked up only until it is found, so its handler is added once.
  if (!_choice) {
    _choice = dynamic_cast<VelmoraCraftChoicePopup*>(FindPopup(PopupName::VelmoraCraftChoice));
    if (_choice) _choice->OnChoiceResolved.Add(this, [this](bool k, int gold) { OnChoiceResolved(k, gold); });
  }
  if (!_pendingEquip) {
    _pendingEquip = dynamic_cast<VelmoraCraftPendingEquipPopup*>(FindPopup(_manualEquipPopup));
    if (_pendingEquip)
      _pendingEquip->OnEquipConfirmed.Add(this, [this](const auto& c) { OnEquipConfirmed(c); });
  }
}

}  // namespace Quillora::UI
