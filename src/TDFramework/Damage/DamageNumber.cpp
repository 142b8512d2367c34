#include "TDFramework/Damage/DamageNumber.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Random.h"
#include "engine/graphics/TextRenderer.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Fades.h"

namespace TD {

using engine::Ease;
using engine::Vector3;

DESCRIBE(DamageNumber) {
  FIELDS(_txt, _lstColors, _dur, _critDur, _normalSize, _critSize, _popScale, _critPopScale, _moveX, _moveY,
         _moveCritX, _moveCritY, _fadeStart, _independentUpdate, _critSpin);
}

namespace {
// Font sizes count like those of a text that is 0.6 units high at 8.
constexpr float UnitsPerFontSize = 0.075f;
}  // namespace

void DamageNumber::FindText() {
  if (!_txt) _txt = GetComponentInChildren<engine::TextRenderer>(true);
  if (!_txtTrans && _txt) _txtTrans = _txt->Owner();
}

void DamageNumber::Setup(Unit* target, double damage, bool isCrit, bool isCounter) {
  FindText();
  if (!_txt) return;
  size_t look = isCrit ? 1 : isCounter ? 2 : 0;
  _txt->SetText(fmt::format("{}", engine::ToInt64(engine::RoundEven(damage))));
  _txt->Style.Size = (isCrit ? _critSize : _normalSize) * UnitsPerFontSize;
  _txt->SetColor((look < _lstColors.size() ? _lstColors[look] : engine::Color::White).WithAlpha(1));
  Owner()->SetPosition(target->Owner()->Position() + Vector3(0, target->Height()));

  StopMoving();
  _txtTrans->SetLocalPosition({});
  _txtTrans->SetLocalRotation(0);
  _txtTrans->SetLocalScale(0);
  engine::Vector2 x = isCrit ? _moveCritX : _moveX, y = isCrit ? _moveCritY : _moveY;
  _pathEnd.x = engine::Random::Range(x.x, x.y);
  _pathEnd.y = engine::Random::Range(y.x, y.y);
  _pathControl = {0, std::max(1.0f, 0.35f * _pathEnd.y)};
  Move(isCrit ? _critDur : _dur, isCrit ? _critPopScale : _popScale, isCrit && _critSpin);
}

void DamageNumber::Move(float seconds, float popScale, bool spins) {
  float pop = std::clamp(0.2f * seconds, 0.06f, 0.25f);
  float fadeStart = engine::Clamp01(_fadeStart);
  auto place = [this](float progress) {
    _pathProgress = progress;
    _txtTrans->SetLocalPosition(Bezier({}, _pathControl, _pathEnd, progress));
  };
  _pathProgress = 0;
  engine::Sequence sequence;
  sequence.Insert(
      0, engine::TweenTo(this, [this] { return _pathProgress; }, place, 1, seconds).SetEase(Ease::OutQuad));
  sequence.Insert(0, ScaleTo(_txtTrans, popScale, pop).SetEase(Ease::OutBack));
  sequence.Insert(pop, ScaleTo(_txtTrans, 1.0f, seconds - pop).SetEase(Ease::OutSine));
  if (spins) {
    sequence.Insert(pop,
                    TurnTo(_txtTrans, 720, seconds, engine::TurnMode::Beyond360).SetEase(Ease::OutCubic));
  }
  sequence.Insert(seconds * fadeStart,
                  FadeTo(_txt, 0, std::max(0.05f, seconds * (1 - fadeStart))).SetEase(Ease::InCubic));
  sequence.SetUnscaled(_independentUpdate).OnComplete(this, [this] {
    if (TDObjectManager* manager = TDObjectManager::Instance()) manager->ReturnDamageNumber(this);
  });
  _tween = sequence;
}

void DamageNumber::OnDisable() {
  StopMoving();
}

void DamageNumber::StopMoving() {
  _tween.Kill();
  if (_txtTrans) engine::Tweens::Kill(_txtTrans.Get());
}

Vector3 DamageNumber::Bezier(Vector3 a, Vector3 b, Vector3 c, float t) {
  t = engine::Clamp01(t);
  return engine::Lerp(engine::Lerp(a, b, t), engine::Lerp(b, c, t), t);
}

}  // namespace TD
