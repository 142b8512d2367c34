/*
 * Passes a text and its place in the world to the battle's text manager; an empty text, or a
 * battle without that manager, shows nothing.
 */
#include "hexgame/Visual/FloatingText.h"

#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/UI/UIFloatingTextManager.h"

namespace Tarnholm {

void ShowFloatingText(engine::Vector3 worldPosition, std::string text, Orvo::UI::FloatingTextLook look) {
  GamePlayManager* battle = GamePlayManager::Instance();
  UIFloatingTextManager* texts = battle ? battle->FloatingTextManager() : nullptr;
  if (texts && !text.empty()) texts->ShowWorld(worldPosition, std::move(text), 0, look);
}

}  // namespace Tarnholm
