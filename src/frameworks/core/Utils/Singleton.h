#pragma once

#include <memory>

#include "engine/base/ProcessState.h"

namespace Orvo {

// A plain object of which there is one, made when it is first asked for: class Quality : Singleton<Quality>.
template <class T>
class Singleton {
public:
  static T& Instance() {
    static std::unique_ptr<T> instance;
    static const engine::ProcessState reset([] { instance.reset(); });
    if (!instance) instance = std::make_unique<T>();
    return *instance;
  }
};

}  // namespace Orvo
