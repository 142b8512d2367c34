#pragma once

#include <array>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Data/VelmoraItem.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

// The slots of the spell book, on all screens that show them.

namespace Quillora::UI {

// One slot of the spell book: its spell with the time that is left of its cycle, or its element while it is
// empty. Screens say what it shows and what a tap does.
//
// Parts that the scene leaves out are found by name; those that aren't there don't show.
class UISpellSlot : public engine::Component {
  COMPONENT(UISpellSlot)
public:
  engine::Event<int> Clicked;  // with the slot's index

  bool IsValid();
  int SlotIndex() const { return _slotIndex; }
  void SetSlotIndex(int index);

  // None shows it empty.
  void SetItem(const VelmoraItem* item, const engine::Sprite* raritySprite, const engine::Sprite* iconSprite);
  void SetEmpty(const engine::Sprite* emptyRaritySprite);
  // Between two calls the slot counts down by itself. None: the spell has no cycle now.
  void SetDefenseRuntimeStatus(const SpellStatus* status);
  // How much of a rest, or of an effect, is left. Of the two one shows at a time.
  void ApplyCooldownRadial(bool visible, float remainSeconds, float totalSeconds);
  void ApplyActiveRadial(bool visible, float remainSeconds, float totalSeconds);
  // A jerk, as if something had fallen into it.
  void Punch();

protected:
  void OnWake() override;
  void OnUpdate() override;

private:
  void FindParts();
  void DropSceneClicks();
  void RefreshElementIcon();
  void ShowSpell(bool hasSpell);
  void ShowStatus();
  void RaiseClicked();

  engine::Ref<engine::Button> _button;
  int _slotIndex = -1;
  engine::Ref<engine::SceneObject> _objHasData;
  engine::Ref<engine::Image> _imgActive, _imgRarity, _imgIcon, _imgElementIcon, _imgCooldownRadial,
      _imgActiveRadial;
  engine::Ref<engine::Label> _txtLevel;

  bool _partsFound = false;
  int _shownLevel = -1;
  SpellStatus _status;  // without a total there is none
  engine::Tween _punch;
};

// The eight slots of the spell book: those that the scene has placed below its root, and copies for the
// missing ones.
class UISpellListPanel : public engine::Component {
  COMPONENT(UISpellListPanel)
public:
  static constexpr int SlotCount = 8;
  static constexpr const char* TemplateSlotName = "SpellSlotTemplate";
  using Slots = std::array<engine::Ref<UISpellSlot>, SlotCount>;

  // In order; none of them is missing unless there was nothing to copy.
  const Slots& SpellSlots();
  bool HasValidReferences();

protected:
  void OnWake() override { SpellSlots(); }

private:
  bool IsComplete() const;
  bool IsTemplateOnly(const UISpellSlot* slot) const;
  UISpellSlot* FindTemplate(const std::vector<UISpellSlot*>& placed) const;
  void Fill();

  engine::Ref<engine::RectTransform> _slotRoot;  // none: the panel itself
  engine::Ref<UISpellSlot> _templateSlot;
  Slots _spellSlots;
};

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
  void SetVisible(bool isVisible);

private:
  template <class Show>  // (slot, its spell)
  void ForEach(const VelmoraPrototypeGame& game, Show show);

  engine::Ref<VelmoraPrototypeGame> _game;  // none: taps do nothing
  int64_t _lastClickFrame = -1;
  int _lastClickIndex = -1;
};

}  // namespace Quillora::UI
