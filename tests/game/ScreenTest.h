#pragma once

#include "engine/base/Random.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "ui/UiTestBase.h"

namespace Quillora {

// The game as it runs, on a screen that nobody sees: tap it and look at what it shows.
class ScreenTest : public Orvo::UI::UiTestBase {
protected:
  void Start() {
    engine::Random::Seed(11);
    ASSERT_TRUE(engine::Scenes::LoadNow("game"));
    Wait(0.5);
  }
  static VelmoraPrototypeGame& Game() { return *VelmoraPrototypeGame::Instance(); }

  static bool IsShown(std::string_view path) {
    engine::SceneObject* object = engine::World::Find(path);
    return object && object->IsActiveInHierarchy();
  }
  static std::string TextOf(std::string_view path) { return Get<engine::Label>(path)->Text(); }
  template <class T>
  static T* Popup(const std::string& name) {
    return dynamic_cast<T*>(Orvo::UI::UIManager::GetVisiblePopup(name));
  }
};

}  // namespace Quillora
