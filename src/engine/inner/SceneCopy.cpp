/*
 * Copies a tree in two passes. The first makes all objects and components and notes for each
 * original its twin; the second copies the components' fields and swaps references by these twins.
 * It can't be done in one, as a field may refer to a component further down that has no twin yet.
 * Clone then names the copy and joins it to a parent or the world.
 */
#include <unordered_map>

#include "engine/inner/SceneBuilder.h"
#include "engine/ui/RectTransform.h"

// Copies of object trees: each field by what it is, references inside the tree to the copied objects.

namespace engine {

namespace {

using Twins = std::unordered_map<const Object*, Object*>;

void CopyValue(const Type& type, void* to, const void* from, const Twins& twins) {
  switch (type.What) {
    case Kind::Record:
      for (const Field& field : type.Fields) CopyValue(field.GetType(), field.In(to), field.In(from), twins);
      return;
    case Kind::List:
      // Relies on the order of Kind: what stands before Record is copied whole, with no search for
      // references inside.
      if (type.Element->What < Kind::Record && type.Copy) return type.Copy(to, from);
      // The new component may have put defaults there, and Append would add behind them.
      type.Clear(to);
      for (size_t i = 0, count = type.Count(from); i < count; ++i) {
        CopyValue(*type.Element, type.Append(to), type.At(const_cast<void*>(from), i), twins);
      }
      return;
    case Kind::Map:
      type.Clear(to);
      type.ForEach(from, [&](const void* key, void* value) {
        CopyValue(*type.Element, type.AppendKey(to, key), value, twins);
      });
      return;
    case Kind::Optional:  // each copy owns its record
      type.Clear(to);
      if (type.Count(from))
        CopyValue(*type.Element, type.Append(to), type.At(const_cast<void*>(from), 0), twins);
      return;
    case Kind::Reference: {
      Object* target = type.GetObject(from);
      // Null and objects outside the tree have no twin and are kept as they are. So are doomed
      // parts of the tree, which aren't copied.
      auto twin = twins.find(target);
      type.SetObject(to, twin == twins.end() ? target : twin->second);
      return;
    }
    case Kind::Event: {
      std::vector<SceneEvent::Answer> answers = static_cast<const SceneEvent*>(from)->Answers();
      for (SceneEvent::Answer& answer : answers) {
        auto twin = twins.find(answer.Target.Get());
        if (twin != twins.end()) answer.Target = static_cast<Component*>(twin->second);
      }
      static_cast<SceneEvent*>(to)->SetAnswers(std::move(answers));
      return;
    }
    default:
      type.Copy(to, from);
  }
}

}  // namespace

SceneObject* SceneBuilder::Copy(const SceneObject* original) {
  Twins twins;
  std::vector<std::pair<const Component*, Component*>> pairs;
  auto copyTree = [&](auto& self, const SceneObject* from, SceneObject* parent) -> SceneObject* {
    auto* copy = new SceneObject(from->Name());
    if (parent) copy->Link(parent, parent->ChildCount());
    copy->_active = from->_active;
    copy->_layer = from->_layer;
    copy->_localPosition = from->LocalPosition();
    copy->_localRotation = from->_localRotation;
    copy->_localScale = from->_rect ? from->_rect->OwnScale() : from->_localScale;

    twins[from] = copy;
    for (const Component* component : from->_components) {
      // Doomed components and children are left out, as the copy would otherwise bring them back.
      if (component->_doomed) continue;
      Component* twin = copy->AddComponent(component->GetType());
      twin->_enabled = component->_enabled;
      twins[component] = twin;
      pairs.emplace_back(component, twin);
    }

    for (const SceneObject* child : from->_children) {
      if (!child->_doomed) self(self, child, copy);
    }
    return copy;
  };

  SceneObject* copy = copyTree(copyTree, original, nullptr);
  // Both pointers have to be those of the whole objects, because the offsets of fields count from
  // there.
  for (auto& [from, to] : pairs) {
    CopyValue(from->GetType(), dynamic_cast<void*>(to), dynamic_cast<const void*>(from), twins);
  }
  return copy;
}

SceneObject* Clone(const SceneObject* original, SceneObject* parent) {
  if (!original) return nullptr;
  SceneObject* copy = SceneBuilder::Copy(original);
  // Only the root is renamed; names below it stay, so that paths within the copy still fit.
  copy->SetName(original->Name() + "(Clone)");
  SceneBuilder::Join(copy, parent);
  return copy;
}

}  // namespace engine
