#include "game/Runtime/Battle/Stage/BattlePets.h"

#include <cmath>

#include "game/Runtime/Battle/Units/PetSpriteRenderer.h"
#include "game/Runtime/Battle/VelmoraTDResourceManager.h"

namespace Quillora {

DESCRIBE(BattlePets) {
  FIELDS(_petOffsets);
}

void BattlePets::Sync(engine::SceneObject* parent, engine::SceneObject* followTarget,
                      const std::vector<std::shared_ptr<PetData>>& equippedPets, bool respawnAll) {
  _petResyncTimer = 1;
  if (!followTarget || equippedPets.empty()) return Clear();
  if (respawnAll || _battlePets.empty()) Respawn(parent, equippedPets);
  for (size_t i = 0; i < _battlePets.size(); ++i) {
    if (_battlePets[i]) _battlePets[i]->Bind(followTarget, _petOffsets[i]);
  }
}

void BattlePets::Respawn(engine::SceneObject* parent,
                         const std::vector<std::shared_ptr<PetData>>& equippedPets) {
  Clear();
  VelmoraTDResourceManager* templates = VelmoraTDResourceManager::Instance();
  for (const std::shared_ptr<PetData>& pet : equippedPets) {
    if (_battlePets.size() == _petOffsets.size()) break;
    PetSpriteRenderer* original = templates && pet ? templates->GetPetTemplate(pet->Type) : nullptr;
    if (original) _battlePets.emplace_back(engine::Clone(original, parent));
  }
  _hasLastMainPos = false;
}

void BattlePets::Clear() {
  for (const engine::Ref<PetSpriteRenderer>& pet : _battlePets) {
    if (pet) engine::Destroy(pet->Owner());
  }
  _battlePets.clear();
}

bool BattlePets::Update(const engine::SceneObject* followTarget, float jump, float dt) {
  if (!followTarget) return _hasLastMainPos = false;
  float x = followTarget->Position().x;
  bool hasJumped = _hasLastMainPos && std::abs(x - _lastMainX) >= jump;
  _hasLastMainPos = true;
  _lastMainX = x;
  if (hasJumped) return true;
  if (!_battlePets.empty()) return false;
  _petResyncTimer -= dt;
  return _petResyncTimer <= 0;
}

}  // namespace Quillora
