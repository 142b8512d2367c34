#include "engine/graphics/Look.h"

namespace engine {

// What has a look takes these in as its own.
DESCRIBE(Look) {
  type.Field<engine::Color>("Color", offsetof(Look, Tint));
  FIELDS(Grey, Flash);
}

}  // namespace engine
