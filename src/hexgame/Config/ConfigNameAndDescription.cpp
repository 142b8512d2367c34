/*
 * Describes the fields of the texts shown for a thing.
 */
#include "hexgame/Config/ConfigNameAndDescription.h"

namespace Tarnholm {

DESCRIBE(ConfigNameAndDescriptionRecord) {
  FIELDS(Id, Name, Description);
}

}  // namespace Tarnholm
