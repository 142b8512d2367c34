/*
 * Shows balances, the player's power and prices. The currency and power bars listen for changes
 * while enabled and pass each new number to a UICountingLabel, which runs from the number on
 * display to the new one. Both set their first value without counting, and on disable they stop
 * the tweens and stop listening. UITextCost stands apart: it is written once per Setup call.
 */
#include "game/Runtime/UI/UIGlobal/UICurrencyBar.h"

#include <fmt/format.h>

#include "engine/base/Log.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Battle/VelmoraTDResourceManager.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/CommonControls.h"

namespace Quillora {

using namespace engine;

DESCRIBE(UICurrencyBar) {
  FIELDS(_currencyName, _imgIcon, _txtValue, _currencyBurstEffect, _isExact);
}
DESCRIBE(UIPowerBar) {
  FIELDS(_txtValue);
}
DESCRIBE(UITextCost) {
  FIELDS(_txtCost, _lstColors, _isShowBalance);
}

namespace {

constexpr float CountSeconds = 0.5f;
constexpr double LongestExact = 100000;  // from there on single ones don't count

CurrencyWallet* FindWallet() {
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  return game ? game->Wallet() : nullptr;
}

}  // namespace

// Keeps the unrounded value as the start of the next run, and rounds before choosing the form:
// 99999.6 becomes 100000 and is no longer written out in full, even with IsExact.
void UICountingLabel::Show(Label* label, double value) {
  _displayValue = value;
  value = RoundEven(value);
  const bool isExact = IsExact && value < LongestExact;
  label->SetText(isExact ? fmt::format("{:.0f}", value) : VelmoraUtils::FormatNumber(value));
}

void UICountingLabel::Stop() {
  _count.Kill();
  _jerk.Kill();
}

// The run starts from the value last shown, so a change that arrives midway carries on from there
// without a jump. The old run is killed first, or two would write to the same label.
void UICountingLabel::Set(Label* label, int64_t value, bool counts) {
  _count.Kill();
  if (!label) return;
  const double start = _displayValue, target = static_cast<double>(value);
  if (!counts) return Show(label, target);
  if (target > start) {
    _jerk.Kill();
    _jerk = PunchScale(label->Owner(), {0.22f, 0.22f, 0}, 0.3f, 5, 0.5f).SetUnscaled();
  }

  // The part of the way is what runs: balances can be too large for a float.
  auto part = std::make_shared<float>(0.0f);
  // From 100 to 200, a part of 0.25 shows 125. At 1 the target itself is used, so rounding in the
  // sum can't leave the label slightly off.
  auto step = [this, part, label, start, target](float t) {
    *part = t;
    Show(label, t < 1 ? start + (target - start) * static_cast<double>(t) : target);
  };
  _count =
      TweenTo(this, [part] { return *part; }, step, 1, CountSeconds).SetTarget(label).SetEase(Ease::OutCubic);
}

void UICurrencyBar::OnEnable() {
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  if (!game || !VelmoraTDResourceManager::Instance()) return;
  // Must come before the wallet is fetched and its balance read.
  game->InitializeRuntime();
  CurrencyWallet* wallet = game->Wallet();
  if (!wallet) return;
  if (_imgIcon) _imgIcon->SetSprite(UI::CommonIcons::Get(EnumName(_currencyName)));
  wallet->OnChanged.Add(this, &UICurrencyBar::OnChangeValue);
  _curValue = wallet->Get(_currencyName);
  _count.IsExact = _isExact;
  _count.Set(_txtValue, _curValue, false);
}

void UICurrencyBar::OnChangeValue(CurrencyType currency, int64_t newValue) {
  if (currency != _currencyName) return;
  // Compared before _curValue is overwritten; afterwards a gain and a spend would look the same.
  const bool wasSpent = newValue < _curValue;
  _curValue = newValue;
  _count.Set(_txtValue, newValue, true);
  if (wasSpent && _currencyBurstEffect && !_currencyBurstEffect->IsAlive()) _currencyBurstEffect->Play();
}

void UICurrencyBar::OnDisable() {
  _count.Stop();
  if (CurrencyWallet* wallet = FindWallet()) wallet->OnChanged.Remove(this, &UICurrencyBar::OnChangeValue);
}

void UIPowerBar::OnEnable() {
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  if (!game) return;
  game->InitializeRuntime();
  game->OnStateChanged.Add(this, &UIPowerBar::MarkStale);
  _power = game->Power();
  _count.IsExact = true;  // small gains count too
  _count.Set(_txtValue, _power, false);
}

// However many state changes come in a frame, they only set the flag, and power is compared once
// here. The game is checked before the flag is cleared, so without a game the mark is kept.
void UIPowerBar::OnLateUpdate() {
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  if (!game || !std::exchange(_isStale, false) || game->Power() == _power) return;
  _power = game->Power();
  _count.Set(_txtValue, _power, true);
}

void UIPowerBar::OnDisable() {
  _count.Stop();
  if (auto* game = VelmoraPrototypeGame::Instance())
    game->OnStateChanged.Remove(this, &UIPowerBar::MarkStale);
}

void UITextCost::Setup(double cost, double balance) {
  if (!Expect(_txtCost)) return;
  _txtCost->SetText(_isShowBalance ? Orvo::Format("{0}/{1}", balance, cost) : Orvo::Format("{0}", cost));
  // A balance equal to the cost still pays: 200 of 200 takes colour 0, 150 of 200 takes colour 1.
  // If the list is too short, the label keeps its colour.
  const size_t color = balance >= cost ? 0 : 1;
  if (color < _lstColors.size()) _txtCost->SetColor(_lstColors[color]);
}

}  // namespace Quillora
