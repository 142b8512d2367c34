/*
 * Describes a single item: it sets up a tile with the item from the Param and takes the text from
 * the name and description table. Without a Param both stay as they were.
 */
#include "hexgame/UI/UITholmItemInfoPopup.h"

#include "engine/ui/Label.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/ConfigNameAndDescription.h"
#include "hexgame/UI/UITholmItem.h"

namespace Tarnholm {

DESCRIBE(UITholmItemInfoPopup) {
  BASE(UIPopup);
  FIELDS(_item, _tmpDesc);
}

void UITholmItemInfoPopup::OnShowing() {
  UIPopup::OnShowing();
  const Param* param = ParameterAs<Param>();
  if (!param) return;
  if (_item) _item->Setup(param->ItemInfo);
  const ConfigNameAndDescriptionRecord* row = ConfigManager::NameDescription->GetById(param->ItemInfo.Id);
  if (_tmpDesc && row) _tmpDesc->SetText(row->Description);
}

}  // namespace Tarnholm
