/*
 * Keeps a label in step with one currency by listening to its change event for as long as the
 * component is enabled.
 */
#include "hexgame/Menu/UITholmCurrencyBar.h"

#include "frameworks/core/Utils/Format.h"
#include "hexgame/PlayerData/TholmCurrency.h"

namespace Tarnholm {

DESCRIBE(UITholmCurrencyBar) {
  FIELDS(_currency, _txtValue);
}

void UITholmCurrencyBar::OnEnable() {
  PlayerDataManager* player = PlayerDataManager::Instance();
  TholmCurrency* currency = player ? player->GetCurrency(_currency) : nullptr;
  if (!currency) return;
  currency->OnChangeValue.Add(this, &UITholmCurrencyBar::Show);
  // The event tells only of later changes, so the present balance is written at once. Show ignores
  // the old value, hence the 0.
  Show(0, currency->Value());
}

void UITholmCurrencyBar::OnDisable() {
  // Looked up anew, as the manager or the purse may be absent here.
  PlayerDataManager* player = PlayerDataManager::Instance();
  TholmCurrency* currency = player ? player->GetCurrency(_currency) : nullptr;
  if (currency) currency->OnChangeValue.Remove(this, &UITholmCurrencyBar::Show);
}

void UITholmCurrencyBar::Show(double, double newValue) {
  if (_txtValue) _txtValue->SetText(Orvo::Format("{0:N0}", newValue));
}

}  // namespace Tarnholm
