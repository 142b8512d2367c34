#include "engine/base/Object.h"

#include <vector>

namespace engine {

namespace {
// Never freed: objects of static lifetime may outlive every other static.
auto& generations = *new std::vector<uint32_t>;
auto& freeSlots = *new std::vector<uint32_t>;
int lastInstanceId = 0;
}  // namespace

uint32_t ObjectSlots::Take() {
  if (!freeSlots.empty()) {
    uint32_t slot = freeSlots.back();
    freeSlots.pop_back();
    return slot;
  }
  generations.push_back(1);
  _generations = generations.data();
  return static_cast<uint32_t>(generations.size() - 1);
}

void ObjectSlots::GiveBack(uint32_t slot) {
  ++generations[slot];
  freeSlots.push_back(slot);
}

Object::Object() : _slot(ObjectSlots::Take()), _instanceId(++lastInstanceId) {}
Object::~Object() {
  ObjectSlots::GiveBack(_slot);
}

}  // namespace engine
