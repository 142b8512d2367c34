#include "engine/base/Object.h"

#include <vector>

namespace engine {

namespace {
// Never freed, and there at the first call: objects of static lifetime come before and go after every other
// static.
struct Slots {
  std::vector<uint32_t> generations, free;
};
Slots& All() {
  static Slots& slots = *new Slots;
  return slots;
}
int lastInstanceId = 0;
}  // namespace

uint32_t ObjectSlots::Take() {
  auto& [generations, free] = All();
  if (!free.empty()) {
    uint32_t slot = free.back();
    free.pop_back();
    return slot;
  }
  generations.push_back(1);
  _generations = generations.data();
  return static_cast<uint32_t>(generations.size() - 1);
}

void ObjectSlots::GiveBack(uint32_t slot) {
  ++All().generations[slot];
  All().free.push_back(slot);
}

Object::Object() : _slot(ObjectSlots::Take()), _instanceId(++lastInstanceId) {}
Object::~Object() {
  ObjectSlots::GiveBack(_slot);
}

}  // namespace engine
