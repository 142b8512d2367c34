#include "hexgame/UI/UIBattleSettingPopup.h"

namespace Tarnholm {

DESCRIBE(UIBattleSettingPopup) {
  BASE(UIPopup);
}

}  // namespace Tarnholm
