#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UITab/UIQDTab.h"

namespace Orvo::UI {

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

}  // namespace Orvo::UI
