#include "frameworks/ui/UIPopup/UIPopupDatabase.h"

#include <algorithm>

#include "engine/scene/Scenes.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIPopupLink) {
  FIELDS(name, Template);
}
DESCRIBE(UIPopupDatabase) {
  FIELDS(database, Folder);
}

const SceneObject* UIPopupDatabase::Find(const std::string& name) const {
  for (const UIPopupLink& link : database) {
    if (link.name == name) return Templates::Find(link.Template);
  }
  std::vector<std::string> names = Templates::NamesIn(Folder);
  return std::find(names.begin(), names.end(), name) == names.end() ? nullptr : Templates::Find(name);
}

}  // namespace Orvo::UI
