#pragma once

#include <any>
#include <map>
#include <string>

#include "engine/base/Callback.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "frameworks/core/Utils/Singleton.h"
#include "frameworks/ui/UIButton/UIQDTab.h"

// Tooltips, with their contents and frames.

namespace Sorvani::UI {

// What stands in a tooltip. Each kind is made once, from a template of its name.
class UITooltipContent : public engine::Component {
  COMPONENT(UITooltipContent)
public:
  engine::RectTransform* RTrans() const { return _rTrans ? _rTrans.Get() : GetRect(); }
  // Throws if `param` is not what this kind shows.
  virtual void Show(const std::any& param) = 0;

private:
  engine::Ref<engine::RectTransform> _rTrans;
};

// Shows a std::string.
class UITooltipText : public UITooltipContent {
  COMPONENT(UITooltipText)
public:
  void Show(const std::any& param) override;

private:
  engine::Ref<engine::Label> _txt;
};

// A text with a button, which closes the tooltip and then does what it is for.
class UITooltipTextButton : public UITooltipContent {
  COMPONENT(UITooltipTextButton)
public:
  struct Param {
    std::string Message, ButtonText;
    engine::Callback<void()> OnClick;
  };
  void Show(const std::any& param) override;
  void OnClick();

private:
  engine::Ref<engine::Label> _lblMessage, _lblButtonText;
  Param _param;
};

// A tooltip of a title and a text.
class UITooltipMessage : public UITooltipContent {
  COMPONENT(UITooltipMessage)
public:
  struct Param {
    std::string Title, Message, ButtonText;
    engine::Callback<void()> OnClick;
  };
  void Show(const std::any& param) override;
  void OnClick();

private:
  engine::Ref<engine::Label> _lblTitle, _lblMessage, _lblButtonText;
  Param _param;
};

// The frame of a tooltip on one side of its point. On which side it lies is up to its own layout.
class UITooltipPosition : public engine::Component {
  COMPONENT(UITooltipPosition)
public:
  struct PosSetting {
    engine::Vector2 ScreenPoint;  // pixels
    bool EnableBg = true;
    engine::Vector2 Size;  // of the content
  };
  void Show(const PosSetting& setting);
  void AttachContent(UITooltipContent* content);
  void Hide();

protected:
  void OnDisable() override { _tweener.Kill(); }

private:
  engine::Ref<Orvo::Utils::QDToggle> _qdToggle;
  engine::Ref<engine::RectTransform> _rTrans, _rTransContent;
  engine::Ref<engine::SceneObject> _objBackground;
  float _fromScale = 0.3f, _toScale = 1;
  float _duration = 0.5f;

  engine::Tween _tweener;
};

// The templates of the contents; an object's name is the content's.
struct UITooltipDatabase {
  std::vector<engine::Ref<UITooltipContent>> _lstContents;

  UITooltipContent* GetContent(std::string_view name) const;
  DESCRIBED(UITooltipDatabase)
};

// Opens a small frame beside a point of the screen:
//
//   tooltip->Show(UITooltip::Position::Top, {point, true, {560, 160}}, "TooltipText",
//                 std::string("Crafts spells"));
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
