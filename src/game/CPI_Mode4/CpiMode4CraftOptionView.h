#pragma once

#include "game/CPI/CraftCard.h"
#include "game/CPI_Mode4/CpiMode4ConfigModel.h"

namespace Quillora::CpiMode4 {

// The card with the crafted token.
class CpiMode4CraftOptionView : public Cpi::CraftCard {
  COMPONENT(CpiMode4CraftOptionView)
public:
  // Told the token and where it is dropped, in pixels; whether it is taken there.
  using DropAttempt = engine::Callback<bool(CpiMode4SlotToken token, engine::Vector2 screenPosition)>;
  void Bind(CpiMode4SlotToken token, const engine::Sprite* icon, const engine::Sprite* rarityFrame,
            DropAttempt onDropAttempt);

protected:
  bool HasContent() const override { return _token != CpiMode4SlotToken::Empty; }
  bool TryDrop(engine::Vector2 screenPosition) override {
    return _onDropAttempt && _onDropAttempt(_token, screenPosition);
  }

private:
  engine::Ref<engine::SceneObject> _spellRoot, _numberRoot;
  CpiMode4SlotToken _token = CpiMode4SlotToken::Empty;
  DropAttempt _onDropAttempt;
};

}  // namespace Quillora::CpiMode4
