/*
 * Walks a component's described fields, collects the names of unset references, and logs them in
 * one line before disabling the component.
 */
#include "engine/gallery/References.h"

#include "engine/base/Log.h"

namespace engine {

namespace {

bool IsSet(const Type& type, void* value) {
  if (type.What == Kind::Reference) return type.GetObject(value) != nullptr;
  if (type.What != Kind::List) return true;
  // Lists of plain values pass even when empty.
  if (type.Element->What != Kind::Reference) return true;
  for (std::size_t i = 0; i < type.Count(value); ++i) {
    if (!type.Element->GetObject(type.At(value, i))) return false;
  }
  // An empty list of references counts as missing, so callers may rely on at least one element.
  return type.Count(value) > 0;
}

}  // namespace

bool RequireReferences(Component* component) {
  std::string missing;
  for (const Field& field : component->GetType().Fields) {
    // The cast yields the start of the whole derived object, not of its Component part.
    if (IsSet(field.GetType(), field.In(dynamic_cast<void*>(component)))) continue;
    missing += missing.empty() ? "" : ", ";
    missing += field.Name;
  }
  if (missing.empty()) return true;
  Log::Error(
      fmt::format("{} of \"{}\" needs {}", component->GetType().ShortName(), component->Name(), missing),
      component);
  component->SetEnabled(false);
  return false;
}

}  // namespace engine
