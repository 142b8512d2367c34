#include "game/Runtime/UI/UIFloatingTextManager.h"

#include "engine/base/Log.h"

namespace Quillora {

DESCRIBE(UIFloatingTextManager) {
  FIELDS(_textTemplate, _container, _canvas, _worldCamera);
}

void UIFloatingTextManager::OnWake() {
  if (_textTemplate && _container && _canvas) {
    _pool = std::make_unique<Orvo::QDObjectPool<UIFloatingText>>(_textTemplate.Get(), _container.Get());
  } else {
    engine::Log::Error("[UIFloatingTextManager] Missing references.", this);
    SetEnabled(false);
  }
}

void UIFloatingTextManager::ShowWorld(engine::Vector3 worldPos, std::string text, float delay,
                                      FloatingTextLook look) {
  if (_pool) ShowLater(worldPos, std::move(text), delay, look);
}

engine::Task<> UIFloatingTextManager::ShowLater(engine::Vector3 worldPos, std::string text, float delay,
                                                FloatingTextLook look) {
  if (delay > 0) co_await engine::Delay(delay);
  UIFloatingText* shown = _pool->Get();
  if (!shown) co_return;
  shown->SetManager(this);
  if (!shown->ShowWorld(_canvas, _worldCamera, worldPos, text, look)) Return(shown);
}

void UIFloatingTextManager::Return(UIFloatingText* obj) {
  if (_pool) _pool->Remove(obj);
}

}  // namespace Quillora
