/*
 * Measures what the current screen shows, in pixels, and returns its complaints as text. All
 * gathers the components a player can see at the moment, RectOf turns their rectangles into screen
 * pixels, and FindCovered and FindSmallTexts judge the result. Nothing is kept between calls, so a
 * call speaks just for the moment at which it is made.
 */
#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "engine/app/Device.h"
#include "engine/graphics/TextLayout.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "frameworks/ui/UIHelpers.h"
#include "frameworks/ui/UIPopup/UIManager.h"

// What players would point at on any screen of a game: messages that cover something, texts too small to
// read.

namespace Orvo::UI {

class ScreenCheck {
public:
  // Every message, number and button that a message lies on; empty if all is well.
  static std::string FindCovered() {
    std::string covered;
    const std::vector<engine::SceneObject*> messages = Shown();
    // Two messages at a time count as a fault without being measured.
    if (messages.size() > 1) covered += "another message, ";
    for (const engine::SceneObject* message : messages) {
      const engine::Rect place = RectOf(message->GetRect(), message->GetRect()->LocalRect());
      for (engine::Label* label : All<engine::Label>()) {
        if (label->Owner()->IsChildOf(message)) continue;
        // Only a label with digits counts, and only the part where they stand; a number on a
        // canvas that lies below another one there is left out.
        const std::optional<engine::Rect> number = NumberIn(label);
        if (number && Overlap(place, *number) && !IsBelowAnother(label))
          covered += "\"" + label->Text() + "\", ";
      }
      for (engine::Button* button : All<engine::Button>()) {
        if (!CanBeReached(button)) continue;
        if (Overlap(place, RectOf(button->GetRect(), button->GetRect()->LocalRect())))
          covered += button->Name() + ", ";
      }
    }
    return covered;
  }
  // All whose letters are lower than 28 pixels on a screen 1080 wide; empty if there are none.
  static std::string FindSmallTexts() {
    constexpr float Least = 28;
    std::string small;
    for (engine::Label* label : All<engine::Label>()) {
      // One unit of the label, measured on the screen, gives the pixels per unit, brought to a
      // width of 1080: half a pixel on a screen 540 wide makes a scale of 1.
      const engine::Rect pixel = RectOf(label->GetRect(), {0, 0, 1, 1});
      const float scale = pixel.height * 1080 / engine::Device::ScreenSize().x;
      for (const engine::TextLayout::Glyph& glyph : label->Layout().Glyphs()) {
        // Half a pixel of leeway: 27.6 passes, 27.4 is reported. The first small letter is enough
        // to name the label.
        if (glyph.Size * scale > Least - 0.5f || glyph.Code == ' ') continue;
        small +=
            fmt::format("\"{}\" {:.0f} in {}, ", label->Text(), glyph.Size * scale, PathOf(label->Owner()));
        break;
      }
    }
    return small;
  }
  static std::vector<engine::SceneObject*> Shown() {
    std::vector<engine::SceneObject*> shown;
    for (auto* message : All<UIAlertItemWithEffect>()) shown.push_back(message->Owner());
    return shown;
  }
  static std::string TextOf(const engine::SceneObject* message) {
    return message->GetComponentInChildren<engine::Label>()->Text();
  }

private:
  static std::string PathOf(const engine::SceneObject* object) {
    std::string path = object->Name();
    // Two parents at most, so a button deep in a message box reads Buttons/YesNo/BtnYes.
    for (int i = 0; i < 2 && object->Parent(); ++i) path = (object = object->Parent())->Name() + "/" + path;
    return path;
  }
  // Below a popup everything is dimmed.
  template <class T>
  static std::vector<T*> All() {
    const UIPopup* top = UIManager::GetTopVisiblePopup();
    // Screens and popups without an overlay do not dim. Under one that does, only its own parts
    // and what belongs to UIMessages count.
    const bool isDimmed = top && !top->Controller()->IsScreen && top->Controller()->ShowOverlay;
    std::vector<T*> found;
    for (engine::SceneObject* root : engine::World::Roots()) {
      for (T* one : root->GetComponentsInChildren<T>()) {
        const bool counts = !isDimmed || one->Owner()->IsChildOf(top->Owner()) ||
                            one->template GetComponentInParent<UIMessages>();
        // Those without a rectangle are left out, so callers may use GetRect unchecked.
        if (counts && one->GetRect() && IsSeen(one->Owner())) found.push_back(one);
      }
    }
    return found;
  }
  static bool IsSeen(const engine::SceneObject* object) {
    for (; object; object = object->Parent()) {
      const auto* group = object->GetComponent<engine::CanvasGroup>();
      const auto* canvas = object->GetComponent<engine::Canvas>();
      // One faint or undrawn parent is enough. The alphas are not multiplied: 0.3 within 0.3 still
      // counts as seen.
      if ((group && group->Alpha() < 0.1f) || (canvas && !canvas->IsDrawn())) return false;
    }
    return true;
  }
  // On a canvas of its own, as a map is, below what the screen shows there.
  static bool IsBelowAnother(const engine::Label* label) {
    const auto hit = engine::Pointers::ObjectsAt(ScreenPointOf(label));
    return !hit.empty() && engine::Canvas::Of(hit.front())->Root()->SortingOrder() >
                               engine::Canvas::Of(label->Owner())->Root()->SortingOrder();
  }
  static bool CanBeReached(const engine::Button* button) {
    const auto hit = engine::Pointers::ObjectsAt(ScreenPointOf(button));
    return !hit.empty() && hit.front()->IsChildOf(button->Owner());
  }
  static engine::Rect RectOf(const engine::RectTransform* rect, const engine::Rect& local) {
    const engine::Matrix& place = rect->Owner()->LocalToWorld();
    const engine::Vector2 low = ScreenPointOf(place.Apply({local.x, local.y})),
                          high = ScreenPointOf(place.Apply({local.Right(), local.Top()}));
    // The corners may change places on the way to the screen, so (10, 50) and (30, 20) give x 10,
    // y 20, width 20 and height 30.
    return {std::min(low.x, high.x), std::min(low.y, high.y), std::abs(high.x - low.x),
            std::abs(high.y - low.y)};
  }
  static std::optional<engine::Rect> NumberIn(engine::Label* label) {
    // Starts inside out, so the first digit sets all four sides, and a text without digits is told
    // by low.x being above high.x. One box spans all digits: in "3 of 5" the "of" lies in it too.
    engine::Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const engine::TextLayout::Glyph& glyph : label->Layout().Glyphs()) {
      if (glyph.Code < '0' || glyph.Code > '9') continue;
      low = {std::min(low.x, glyph.Position.x), std::min(low.y, glyph.Position.y)};
      high = {std::max(high.x, glyph.Position.x + glyph.Width),
              std::max(high.y, glyph.Position.y + glyph.Size * 0.7f)};
    }
    if (low.x > high.x) return std::nullopt;
    // Glyph positions count from the middle of the label.
    const engine::Vector2 center = label->GetRect()->LocalRect().Center();
    return RectOf(label->GetRect(), {center.x + low.x, center.y + low.y, high.x - low.x, high.y - low.y});
  }
  static bool Overlap(const engine::Rect& a, const engine::Rect& b) {
    // Edges that only touch do not count: 0 to 10 and 10 to 20 are apart.
    return a.x < b.Right() && b.x < a.Right() && a.y < b.Top() && b.y < a.Top();
  }
};

}  // namespace Orvo::UI
