#pragma once

#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/Runtime/Data/VelmoraDefine.h"

// Balances and prices.

namespace Quillora {

// A number that runs to each new value, with a jerk when it has grown.
class UICountingLabel : public engine::Object {
public:
  bool IsExact = false;  // 12464 instead of 12.46K

  void Set(engine::Label* label, int64_t value, bool counts);
  void Stop();

private:
  void Show(engine::Label* label, double value);

  double _displayValue = 0;
  engine::Tween _count, _jerk;
};

// What the player has of one currency.
class UICurrencyBar : public engine::Component {
  COMPONENT(UICurrencyBar)
public:
  void OnChangeValue(CurrencyType currency, int64_t newValue);

protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  CurrencyType _currencyName = CurrencyType::Gem;
  engine::Ref<engine::Image> _imgIcon;
  engine::Ref<engine::Label> _txtValue;
  engine::Ref<engine::ParticleGraphic> _currencyBurstEffect;  // when something was spent
  bool _isExact = false;                                      // for what is spent one by one

  int64_t _curValue = 0;
  UICountingLabel _count;
};

// How strong the player is.
class UIPowerBar : public engine::Component {
  COMPONENT(UIPowerBar)
protected:
  void OnEnable() override;
  void OnLateUpdate() override;
  void OnDisable() override;

private:
  void MarkStale() { _isStale = true; }

  engine::Ref<engine::Label> _txtValue;

  int _power = 0;
  bool _isStale = true;
  UICountingLabel _count;
};

// A price, in one colour while the player can pay it and in another while he can't.
class UITextCost : public engine::Component {
  COMPONENT(UITextCost)
public:
  void Setup(double cost, double balance);

private:
  engine::Ref<engine::Label> _txtCost;
  std::vector<engine::Color> _lstColors;  // can pay, can't
  bool _isShowBalance = false;            // "150/200"
};

}  // namespace Quillora
