#include "game/Runtime/Battle/Stage/BattlePets.h"

#include <array>
#include <cmath>

#include "game/Runtime/Battle/Units/PetSpriteRenderer.h"
#include "game/Runtime/Battle/VelmoraTDResourceManager.h"

namespace Quillora {

engine::Vector3 BattlePets::ResolvePetOffset(int index) {
  constexpr std::array<engine::Vector2, MAX_SPRITES> offsets{
      {{-1.4f, -0.12f}, {-2.1f, 0.08f}, {-2.8f, -0.28f}}};
  return offsets[static_cast<size_t>(index)];
}

void BattlePets::Sync(engine::SceneObject* parent, engine::SceneObject* followTarget,
                      const std::vector<std::shared_ptr<PetData>>& equippedPets, bool respawnAll) {
  _petResyncTimer = 1;
  if (!followTarget || equippedPets.empty()) return Clear();
  if (respawnAll || _battlePets.empty()) Respawn(parent, equippedPets);
  int index = 0;
  for (const engine::Ref<PetSpriteRenderer>& pet : _battlePets) {
    if (pet) pet->Bind(followTarget, ResolvePetOffset(index++));
  }
}

void BattlePets::Respawn(engine::SceneObject* parent,
                         const std::vector<std::shared_ptr<PetData>>& equippedPets) {
  Clear();
  VelmoraTDResourceManager* templates = VelmoraTDResourceManager::Instance();
  for (const std::shared_ptr<PetData>& pet : equippedPets) {
    if (_battlePets.size() == MAX_SPRITES) break;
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
