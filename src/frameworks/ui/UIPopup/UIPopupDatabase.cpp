/*
 * Finds the template of a popup by name: the list of links is searched first, and a template of
 * that very name serves otherwise.
 */
#include "frameworks/ui/UIPopup/UIPopupDatabase.h"

#include "engine/scene/Scenes.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIPopupLink) {
  FIELDS(name, Template);
}
DESCRIBE(UIPopupDatabase) {
  FIELDS(database);
}

const SceneObject* UIPopupDatabase::Find(const std::string& name) const {
  for (const UIPopupLink& link : database) {
    if (link.name == name) return Templates::Find(link.Template);
  }
  return Templates::Exists(name) ? Templates::Find(name) : nullptr;
}

}  // namespace Orvo::UI
