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

// Which popups there are: those that are listed, then every template of a folder under its own name. The
// first of a name wins.
struct UIPopupDatabase {
  std::vector<UIPopupLink> database;
  std::string Folder = "popups";

  // The template for this popup; none if it isn't there.
  const engine::SceneObject* Find(const std::string& name) const;
  DESCRIBED(UIPopupDatabase)
};

}  // namespace Orvo::UI
