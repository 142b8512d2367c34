#pragma once

#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/Gameplay/UISpellListPanel.h"

namespace Quillora::UI {

// The part of the screens over the battle that shows the equipped spells and how their cycles go.
struct GameplaySlots : engine::Object {
  engine::Ref<UISpellListPanel> _spellListPanel;
  DESCRIBED(GameplaySlots)

  bool HasReferences() const { return _spellListPanel && _spellListPanel->HasValidReferences(); }
  // While the screen is shown, taps are answered.
  void Begin(VelmoraPrototypeGame& game);
  void End();
  // Tells about the slot's spell once any is equipped, else equips it.
  void HandleClicked(int index);

  // While the player chooses between two spells, their slot shows the one that he tries.
  void Refresh(const VelmoraPrototypeGame& game);
  void RefreshSpellCooldownStatuses(const VelmoraPrototypeGame& game);
  UISpellSlot* Find(int index) const;

private:
  template <class Show>  // (slot, its spell)
  void ForEach(const VelmoraPrototypeGame& game, Show show);

  engine::Ref<VelmoraPrototypeGame> _game;  // none: taps do nothing
  int64_t _lastClickFrame = -1;
  int _lastClickIndex = -1;
};

}  // namespace Quillora::UI
