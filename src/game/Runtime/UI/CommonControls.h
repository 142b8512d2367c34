#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Callback.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "game/Runtime/Data/VelmoraItem.h"

// Small parts that many screens use.

namespace Quillora::UI {

// The pictures that stand for things of the game, from the battle's registry. Without a registry, and for
// names that it doesn't know, there is none.
struct CommonIcons {
  static const engine::Sprite* Get(std::string_view name);
  // Looks for the name as it is, then in lower and upper case.
  static const engine::Sprite* GetAnyCase(const std::string& name);
  static const engine::Sprite* Gold();
  static const engine::Sprite* EmptySlot();
  static const engine::Sprite* RarityDisc(const VelmoraItem* spell);
  static const engine::Sprite* SpellIcon(const VelmoraItem* spell);
  static const engine::Sprite* Egg(const std::string& eggId);
  // The picture of a dungeon, by its mode.
  static const engine::Sprite* Dungeon(const std::string& modeType);
  static const engine::Sprite* DungeonKey(const std::string& modeType);
  static const engine::Sprite* DungeonBanner(const std::string& modeType);
};

// Shows a sprite in its own colours. Without a sprite the image is switched off.
void ShowSprite(engine::Image* image, const engine::Sprite* sprite);

// Asks the player first if that is a large part of his gems. `remark` is added to the question.
void SpendGems(int64_t price, engine::Callback<void()> buy, const std::string& remark = {});

// Golden for what the player probably wants, else blue.
void SetMain(const engine::Component* button, bool isMain);

}  // namespace Quillora::UI
