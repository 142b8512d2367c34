/*
 * Lends pooled texts to callers who want something shown over a point of the world. A request may
 * wait first, then takes a text, which comes back through Return when it has finished.
 */
#include "frameworks/ui/FloatingText/FloatingTextManager.h"

#include "engine/base/Log.h"

namespace Orvo::UI {

DESCRIBE(FloatingTextManager) {
  FIELDS(_textTemplate, _container, _canvas, _worldCamera);
}

void FloatingTextManager::OnWake() {
  if (_textTemplate && _container && _canvas) {
    _pool = std::make_unique<QDObjectPool<FloatingText>>(_textTemplate.Get(), _container.Get());
  } else {
    engine::Log::Error("[UIFloatingTextManager] Missing references.", this);
    SetEnabled(false);
  }
}

void FloatingTextManager::ShowWorld(engine::Vector3 worldPos, std::string text, float delay,
                                    FloatingTextLook look) {
  // Returns to the caller at once; the task goes on by itself.
  if (_pool) ShowLater(worldPos, std::move(text), delay, look);
}

engine::Task<> FloatingTextManager::ShowLater(engine::Vector3 worldPos, std::string text, float delay,
                                              FloatingTextLook look) {
  if (delay > 0) co_await engine::Delay(delay);
  FloatingText* shown = _pool->Get();
  if (!shown) co_return;
  // Has to be known before the text is shown, since its end looks for the manager.
  shown->SetManager(this);
  // Otherwise a failed text would stay out of the pool.
  if (!shown->ShowWorld(_canvas, _worldCamera, worldPos, text, look)) Return(shown);
}

void FloatingTextManager::Return(FloatingText* text) {
  if (_pool) _pool->Remove(text);
}

}  // namespace Orvo::UI
