#pragma once

#include "game/CPI/CraftCard.h"
#include "game/CPI_Mode2/CpiMode2ConfigModel.h"

namespace Quillora::CpiMode2 {

// A spell on offer, to be dragged onto the wizard.
class CpiMode2CraftOptionView : public Cpi::CraftCard {
  COMPONENT(CpiMode2CraftOptionView)
public:
  // Answers whether the spell is taken when it is dropped there, in pixels.
  using DropAttempt = engine::Callback<bool(const CpiMode2CraftSpellChoice&, engine::Vector2)>;

  // Without a spell the card is switched off.
  void Bind(const CpiMode2CraftSpellChoice& choice, DropAttempt onDropAttempt);
  bool HasValidChoice() const { return HasContent(); }

protected:
  bool HasContent() const override { return _choice.IsValid() && Owner()->IsActive(); }
  bool TryDrop(engine::Vector2 screenPosition) override;

private:
  CpiMode2CraftSpellChoice _choice;
  DropAttempt _onDropAttempt;
};

}  // namespace Quillora::CpiMode2
