#pragma once

#include "engine/graphics/DrawList.h"
#include "engine/ui/Graphic.h"
#include "engine/graphics/DrawData.h"

namespace engine {

enum class ImageType { Simple, Sliced, Tiled, Filled };
DESCRIBED_ENUM(ImageType)

class Image : public Graphic {
  COMPONENT(Image)
public:
  const engine::Sprite* GetSprite() const { return _sprite; }
  void SetSprite(const engine::Sprite* sprite);  // none: a plain rectangle of its colour
  ImageType GetImageType() const { return _type; }
  void SetImageType(ImageType type) { _type = type; }
  float FillAmount() const { return _fillAmount; }
  void SetFillAmount(float amount) { _fillAmount = Clamp01(amount); }
  void SetFill(FillMethod method, bool reversed);  // radial ones begin at the top, clockwise
  void SetNativeSize();

  void Draw(DrawList& list, const Look& look) override;
  Vector2 PreferredSize(float maxWidth = 0) const override;

private:
  const engine::Sprite* _sprite = nullptr;
  ImageType _type = ImageType::Simple;
  float _borderScale = 1;  // how large a sliced or tiled sprite is drawn
  FillMethod _fillMethod = FillMethod::Radial360;
  float _fillAmount = 1;
  bool _fillReversed = false, _preserveAspect = false;
};

}  // namespace engine
