#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Orvo::UI {

struct UIPopupLink {
  std::string name;      // exact
  std::string Template;  // the name of a template

  DESCRIBED(UIPopupLink)
};

// Which popups there are: those that are listed (the first of a name wins), and every template under its own
// name. They lie in templates/popups.
struct UIPopupDatabase {
  std::vector<UIPopupLink> database;

  // The template for this popup; none if it isn't there.
  const engine::SceneObject* Find(const std::string& name) const;
  DESCRIBED(UIPopupDatabase)
};

}  // namespace Orvo::UI
