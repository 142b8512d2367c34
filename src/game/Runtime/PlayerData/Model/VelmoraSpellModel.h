#pragma once

#include "frameworks/core/LocalPlayerData/Models/LocalBaseModel.h"
#include "game/Runtime/Data/VelmoraItem.h"

namespace Quillora {

// A spell that the next craft gives for sure.
struct VelmoraGuaranteedCraft {
  std::string SpellId;
  int Level = 1;
  DESCRIBED(VelmoraGuaranteedCraft)
};

// The spell book, and crafted spells that the player hasn't decided on. Saved under "QL_Spell".
//
// A craft is paid before it is decided. So whoever crafts puts the result in here, before the frame ends:
// then neither the spell nor its price can be lost with the process.
struct VelmoraSpellModel : Orvo::LocalBaseModel {
  static constexpr int SLOT_COUNT = 8;

  VelmoraItems Slots = VelmoraItems(SLOT_COUNT);
  std::vector<VelmoraElementCraftCache> ElementCraftCaches;  // by element
  int EquippedSlotIndex = -1;

  // Waits for the choice between it and the slot's spell. The id tells which of the two is shown as equipped.
  std::shared_ptr<VelmoraItem> PendingCraftItem;
  std::shared_ptr<VelmoraItem> PendingCraftExistingItem;
  int PendingCraftSlotIndex = -1;
  int PendingCraftPreviewEquippedInstanceId = 0;
  // Waits to be put into an empty slot by hand.
  std::shared_ptr<VelmoraItem> PendingManualEquipItem;
  int PendingManualEquipSlotIndex = -1;

  int NextId = 1;
  int TotalCraftCount = 0;
  std::vector<VelmoraGuaranteedCraft> GuaranteedCrafts;  // in the order in which they will come
  DESCRIBED(VelmoraSpellModel)

  void EnsureSlotCount();
  // With copies of its spells; a failed result, or one of the other kind, clears it.
  void SetPendingCraft(const VelmoraCraftResult& result, int previewEquippedInstanceId = 0);
  void SetPendingManualEquip(const VelmoraCraftResult& result);

  void Normalize();
};

}  // namespace Quillora
