#pragma once

#include "engine/scene/Component.h"

namespace engine {

// False, with a line that names them, if some of its references lead nowhere. Then it switches itself off.
bool RequireReferences(Component* component);

}  // namespace engine
