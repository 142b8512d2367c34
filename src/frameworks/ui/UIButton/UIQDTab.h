#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIButton/UIButton.h"

// Tabs made of toggles, and the looks of the current one.

namespace Orvo::UI {
class UIQDTab;
}

namespace Orvo::Utils {

class QDToggle;

// Remembers which one of its toggles is shown.
class QDToggleGroup : public engine::Component {
  COMPONENT(QDToggleGroup)
public:
  QDToggle* Current() const { return current; }
  void ChangeTab(QDToggle* toggle);
  void HideTab(QDToggle* toggle);

private:
  engine::Ref<QDToggle> current;
};

// Lets a toggle switch another object on and off in place of its own.
class QDToggleEffect : public engine::Component {
  COMPONENT(QDToggleEffect)
public:
  virtual void Visable();
  virtual void Disable();
};

// One of several looks of which exactly one is shown: Show() hides the others of its group. When a scene
// begins, the first active one of a group stays.
class QDToggle : public engine::Component {
  COMPONENT(QDToggle)
public:
  virtual void Show();
  virtual void Hide();

  // Its own object; with an effect, writing switches the effect's object instead.
  bool Visible() const { return Owner()->IsActive(); }
  void SetVisible(bool visible);

protected:
  void OnWake() override;
  virtual void LogMissingGroup() const;

private:
  engine::Ref<QDToggleGroup> group;
  engine::Ref<QDToggleEffect> effect;
};

}  // namespace Orvo::Utils

namespace Orvo::UI {

// The toggle of the framework's own popups.
class UIQDToggle : public Utils::QDToggle {
  COMPONENT(UIQDToggle)
protected:
  void LogMissingGroup() const override;
};

using UIQDToggleGroup = Utils::QDToggleGroup;
using UIQDToggleEffect = Utils::QDToggleEffect;

// Switches a tab between its normal look and that of the current tab.
class UIQDTabBaseEffect : public engine::Component {
  COMPONENT(UIQDTabBaseEffect)
public:
  void Play(bool enable) {
    if (enable) {
      Enable();
    } else {
      Disable();
    }
  }
  virtual void Enable() {}   // normal
  virtual void Disable() {}  // current
};

class UIQDTabGroup : public engine::Component {
  COMPONENT(UIQDTabGroup)
public:
  UIQDTab* Current() const { return current; }
  void ChangeTab(UIQDTab* tab);

private:
  engine::Ref<UIQDTab> current;
};

// A tab whose button can't be pressed while it is the current one of its group.
class UIQDTab : public engine::Component {
  COMPONENT(UIQDTab)
public:
  // Selects this tab.
  void OnBaseClick();
  bool IsCurrentTab() const { return _button && !_button->Interactable(); }
  bool Interaction() const { return _button && _button->Interactable(); }
  void SetInteraction(bool interaction);

protected:
  void OnWake() override;

private:
  void FindButton(bool listen);

  engine::Ref<UIQDTabGroup> group;
  engine::Ref<UIQDTabBaseEffect> effect;
  bool isDefault = false;  // selected from the beginning
  // A tap selects the tab. A scene that sets `btn` decides itself what a tap does.
  bool autoAddListener = true;
  engine::Ref<engine::Button> btn;
  engine::Ref<UIButton> btnQd;

  engine::Ref<engine::Button> _button;  // `btn`, or the one on the same object
};

// Selects tabs by number.
class UIQDTabController : public engine::Component {
  COMPONENT(UIQDTabController)
public:
  void RegisterTab(UIQDTab* tab);
  void ShowTab(int index);

private:
  std::vector<engine::Ref<UIQDTab>> _lstTabs;
};

// Each of these puts one thing into its normal look or that of the current tab.
struct ImageEffect {
  engine::Ref<engine::Image> Img;
  engine::Color NormalColor, DisableColor;

  void SetIsNormal(bool normal) const;
  DESCRIBED(ImageEffect)
};

struct ImageSpriteEffect {
  engine::Ref<engine::Image> Img;
  const engine::Sprite* NormalSprite = nullptr;
  const engine::Sprite* DisableSprite = nullptr;

  void SetIsNormal(bool normal) const;
  DESCRIBED(ImageSpriteEffect)
};

struct TextEffect {
  engine::Ref<engine::Label> TxtRich;
  engine::Color NormalColor, DisableColor;
  bool HasOutline = false;  // whether the outline's colour changes too
  engine::Color OutNormalColor, OutDisableColor;
  bool IsDisableText = false;  // only the current tab shows the text

  void SetIsNormal(bool normal) const;
  DESCRIBED(TextEffect)
};

struct RectTranformEffect {
  engine::Ref<engine::RectTransform> RectTrans;
  engine::Vector2 LocalPosNormal, LocalPosDiable;
  engine::Vector3 ScaleNormal{1, 1, 1}, ScaleDisable{1, 1, 1};
  engine::Vector3 LocalEulerAngelNormal, LocalEulerAngelDisable;
  bool IsResize = false;  // glides to the sizes; all else changes at once
  engine::Vector2 SizeEnable, SizeDisableble;

  void SetIsNormal(bool normal) const;
  DESCRIBED(RectTranformEffect)
};

struct ActiveEffect {
  engine::Ref<engine::SceneObject> Obj;
  bool NormalActive = false, DisableActive = false;

  void SetIsNormal(bool normal) const;
  DESCRIBED(ActiveEffect)
};

// Shows which tab is the current one by any mix of colours, pictures, texts, places and objects.
class UIQDTabFullEffect : public UIQDTabBaseEffect {
  COMPONENT(UIQDTabFullEffect)
public:
  void Enable() override { SetIsNormal(true); }
  void Disable() override { SetIsNormal(false); }

private:
  void SetIsNormal(bool normal);

  std::vector<ImageEffect> _lstImgs;
  std::vector<ImageSpriteEffect> _lstSpriteImgs;
  std::vector<TextEffect> _lstTxts;
  std::vector<RectTranformEffect> _lstRectTrans;
  std::vector<ActiveEffect> _lstActives;
};

// Turns music and sounds off and on, and shows which holds.
class UISoundButton : public engine::Component {
  COMPONENT(UISoundButton)
public:
  void OnBtnSoundClick();

protected:
  void OnEnable() override { RefreshSound(); }

private:
  void RefreshSound();

  engine::Ref<Utils::QDToggle> _stgSoundOn, _stgSoundOff;
};

}  // namespace Orvo::UI
