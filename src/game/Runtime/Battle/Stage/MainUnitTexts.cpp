/*
 * Shows texts over the wizard and merges events that come faster than their texts may. Each Add
 * method raises the sum of its kind and tries to show it at once; Take decides by real time
 * whether it may and empties the sum. What is held back waits for the next event of its kind or
 * for Flush, which therefore has to be called regularly.
 */
#include "game/Runtime/Battle/Stage/MainUnitTexts.h"

#include <fmt/format.h>

#include <algorithm>

#include "TDFramework/Units/Unit.h"
#include "engine/base/Text.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"

namespace Quillora {

DESCRIBE(MainUnitTexts) {
  FIELDS(_floatingTextManager, _mainHealTextWorldOffset, _mainHealTextColor, _mainHealTextPrefix,
         _mainBlockText, _mainBlockTextWorldOffset, _mainBlockTextColor, _mainDoubleCastText,
         _mainDoubleCastTextWorldOffset, _mainDoubleCastTextColor, _mainHealTextMinIntervalSeconds,
         _mainBlockTextMinIntervalSeconds, _mainDoubleCastTextMinIntervalSeconds,
         _mainFloatingRepeatCountPrefix);
}

void MainUnitTexts::SetManager(UIFloatingTextManager* manager) {
  _floatingTextManager = manager;
  if (!manager) Clear();
}

void MainUnitTexts::Clear() {
  // This resets the waiting times too, so the next text may show at once.
  _heal = _block = _doubleCast = {};
}

void MainUnitTexts::AddHeal(const TD::Unit* mainUnit, double amount) {
  if (!CanShow(mainUnit) || amount <= 0) return;
  // Each heal is rounded by itself, so several of 0.3 add up to 0 and show nothing.
  _heal.Amount += engine::ToInt64(engine::RoundEven(amount));
  FlushHeal(*mainUnit);
}

void MainUnitTexts::AddBlock(const TD::Unit* mainUnit) {
  if (!CanShow(mainUnit)) return;
  ++_block.Amount;
  FlushBlock(*mainUnit);
}

void MainUnitTexts::AddDoubleCast(const TD::Unit* mainUnit) {
  if (!CanShow(mainUnit)) return;
  ++_doubleCast.Amount;
  FlushDoubleCast(*mainUnit);
}

void MainUnitTexts::Flush(const TD::Unit* mainUnit) {
  if (_heal.Amount == 0 && _block.Amount == 0 && _doubleCast.Amount == 0) return;
  // Sums that can't be shown now are dropped, not kept for his next unit.
  if (!CanShow(mainUnit)) return Clear();
  FlushHeal(*mainUnit);
  FlushBlock(*mainUnit);
  FlushDoubleCast(*mainUnit);
}

int64_t MainUnitTexts::Take(Pending& pending, float interval) {
  double now = engine::Time::RealNow();
  if (pending.Amount <= 0 || now < pending.NextAllowedAt) return 0;
  // The wait begins only when something is taken. With 0.28, a block at 0 s shows at once, those
  // at 0.1 and 0.2 are held, and a Flush at 0.3 takes 2 and allows the next at 0.58.
  pending.NextAllowedAt = now + std::max(interval, 0.0f);
  return std::exchange(pending.Amount, 0);
}

void MainUnitTexts::FlushHeal(const TD::Unit& mainUnit) {
  int64_t amount = Take(_heal, _mainHealTextMinIntervalSeconds);
  if (amount == 0) return;
  const std::string prefix = _mainHealTextPrefix.empty() ? "+" : _mainHealTextPrefix;
  Show(mainUnit, prefix + Orvo::Format("{0:N0}", amount), _mainHealTextWorldOffset, _mainHealTextColor);
}

void MainUnitTexts::FlushBlock(const TD::Unit& mainUnit) {
  int64_t count = Take(_block, _mainBlockTextMinIntervalSeconds);
  if (count == 0) return;
  Show(mainUnit, Repeated(_mainBlockText.empty() ? "Block" : _mainBlockText, count),
       _mainBlockTextWorldOffset, _mainBlockTextColor);
}

void MainUnitTexts::FlushDoubleCast(const TD::Unit& mainUnit) {
  int64_t count = Take(_doubleCast, _mainDoubleCastTextMinIntervalSeconds);
  if (count == 0) return;
  Show(mainUnit, Repeated(_mainDoubleCastText.empty() ? "Double Cast" : _mainDoubleCastText, count),
       _mainDoubleCastTextWorldOffset, _mainDoubleCastTextColor);
}

std::string MainUnitTexts::Repeated(const std::string& text, int64_t count) const {
  // A single event shows the bare text, without a count.
  if (count < 2) return text;
  bool isBlank = engine::IsBlank(_mainFloatingRepeatCountPrefix);
  return fmt::format("{}{}{}", text, isBlank ? " x" : _mainFloatingRepeatCountPrefix, count);
}

void MainUnitTexts::Show(const TD::Unit& mainUnit, std::string text, engine::Vector3 offset,
                         engine::Color color) {
  // Needs a manager, which the callers have checked with CanShow. The place is read now, so a
  // delayed text appears where he stands, not where it happened.
  _floatingTextManager->ShowWorld(mainUnit.Owner()->Position() + offset, std::move(text), 0,
                                  {.TextColor = color});
}

}  // namespace Quillora
