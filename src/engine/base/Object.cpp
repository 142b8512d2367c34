/*
 * Gives objects their slots and makes a Ref to a destroyed object read as null. A slot returns to
 * the free list with a raised generation, so its next owner can't be mistaken for the last one.
 */
#include "engine/base/Object.h"

#include <vector>

namespace engine {

namespace {
// There before any static object, and never freed: some outlive every other static.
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
  Slots& slots = All();
  if (!slots.free.empty()) {
    uint32_t slot = slots.free.back();
    slots.free.pop_back();
    return slot;
  }
  slots.generations.push_back(1);
  // Growing may move the array, and Generation reads through this pointer.
  _generations = slots.generations.data();
  return static_cast<uint32_t>(slots.generations.size() - 1);
}

void ObjectSlots::GiveBack(uint32_t slot) {
  // A Ref that remembered generation 1 now finds 2 and reads as null.
  ++All().generations[slot];
  All().free.push_back(slot);
}

Object::Object() : _slot(ObjectSlots::Take()), _instanceId(++lastInstanceId) {}
Object::~Object() {
  ObjectSlots::GiveBack(_slot);
}

}  // namespace engine
