#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/time/Task.h"

namespace Orvo {

// Loads things that ship with the game by their name: sprites, sounds, texts, data assets.
class SorvaniAssetLoader {
public:
  // None if there is nothing of that name.
  template <class T>
  static engine::Task<const T*> LoadAssetAsync(std::string address) {
    co_return T::FindAsset(address);
  }
  // Both may be left out; the second is given the finished task.
  template <class T>
  static engine::Task<> LoadAssetAsync(std::string address, engine::Callback<void(const T*)> cb,
                                       engine::Callback<void(engine::Task<const T*>)> onHandleCb = {}) {
    engine::Task<const T*> handle = LoadAssetAsync<T>(std::move(address));
    const T* asset = co_await handle;
    if (cb) cb(asset);
    if (onHandleCb) onHandleCb(handle);
  }
};

}  // namespace Orvo
