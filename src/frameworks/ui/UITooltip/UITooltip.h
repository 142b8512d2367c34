#pragma once

#include <any>
#include <map>
#include <string>

#include "frameworks/core/Utils/ManualSingletonMono.h"
#include "frameworks/ui/UITooltip/UITooltipContent.h"
#include "frameworks/ui/UITooltip/UITooltipPosition.h"

namespace Sorvani::UI {

// The templates of the contents; an object's name is the content's.
struct UITooltipDatabase {
  std::vector<engine::Ref<UITooltipContent>> _lstContents;

  UITooltipContent* GetContent(std::string_view name) const;
  DESCRIBED(UITooltipDatabase)
};

// Opens a small frame beside a point of the screen:
//
//   tooltip->Show(UITooltip::Position::Top, {point, true, {560, 160}}, "TooltipText", std::string("Crafts
//   spells"));
//
// A tap anywhere else closes it.
class UITooltip : public Orvo::ManualSingletonMono<UITooltip> {
  COMPONENT(UITooltip)
public:
  // Where the frame lies.
  enum class Position {
    TopLeft,
    Top,
    TopRight,
    BotLeft,
    Bot,
    BotRight,
    LeftTop,
    Left,
    LeftBot,
    RightTop,
    Right,
    RightBot
  };
  using PosSetting = UITooltipPosition::PosSetting;

  void Show(Position pos, const PosSetting& setting, const std::string& contentType, const std::any& message);
  void OnBtnOverlayClick();
  bool IsActive() const { return _isActive; }
  UITooltipContent* GetContent(const std::string& name);

protected:
  void OnInstanceWake() override;

private:
  std::vector<engine::Ref<UITooltipPosition>> _lstPos;  // in the order of Position
  engine::Ref<engine::SceneObject> _objOverlay;
  UITooltipDatabase _database;

  engine::Ref<UITooltipPosition> _curPosition;
  engine::Ref<UITooltipContent> _curContent;
  std::map<std::string, engine::Ref<UITooltipContent>> _dctContent;
  bool _isActive = false;
};

}  // namespace Sorvani::UI
