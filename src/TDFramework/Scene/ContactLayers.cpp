/*
 * Stops contacts between the listed pairs of layers on waking; nothing here turns them on again.
 */
#include "TDFramework/Scene/ContactLayers.h"

#include "engine/physics/Collider.h"

namespace TD {

DESCRIBE(ContactLayers) {
  FIELDS(_apart);
}

void ContactLayers::OnWake() {
  for (const std::vector<int>& pair : _apart) {
    // Entries without exactly two layers are skipped.
    if (pair.size() == 2) engine::Physics::SetLayersCollide(pair[0], pair[1], false);
  }
}

}  // namespace TD
