/*
 * Fills an icon and its optional label from the config row of an id; an unknown id gives an empty
 * icon name and leaves the label's text as it was.
 */
#include "hexgame/UI/UIFeatureIcon.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "hexgame/Config/ConfigFeatureReward.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/UI/Icons.h"

namespace Tarnholm {

DESCRIBE(UIFeatureIcon) {
  FIELDS(_icon, _tmpName);
}

void UIFeatureIcon::Setup(const std::string& id) {
  const ConfigFeatureRewardRecord* row = ConfigManager::FeatureReward->GetById(id);
  ShowIcon(_icon, row ? row->IconName : "");
  if (_tmpName && row) _tmpName->SetText(row->Name);
}

}  // namespace Tarnholm
