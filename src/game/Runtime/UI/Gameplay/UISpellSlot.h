#pragma once

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Data/VelmoraItem.h"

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
  void SetRuntimeStatus(const SpellStatus* status);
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

}  // namespace Quillora::UI
