#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/ui/RectTransform.h"

namespace engine {

class DrawList;

// Base of what is drawn on a canvas. An object has one at most.
class Graphic : public Component {
  COMPONENT(Graphic)
public:
  Color GetColor() const { return _look.Tint; }
  void SetColor(Color color);
  void SetAlpha(float alpha) { SetColor(_look.Tint.WithAlpha(alpha)); }
  float Grey() const { return _look.Grey; }
  void SetGrey(float amount) { _look.Grey = amount; }
  float Flash() const { return _look.Flash; }
  void SetFlash(float amount) { _look.Flash = amount; }
  // Whether it catches pointers, so that graphics under it get none.
  bool RaycastTarget() const { return _raycastTarget; }
  void SetRaycastTarget(bool target) { _raycastTarget = target; }
  virtual bool IsHit(Vector2 localPoint) const;

  virtual void Draw(DrawList& list, const Look& look) = 0;  // `look`: its own, with its groups' alpha
  // The size that would suit what it shows. `maxWidth` matters to texts only; 0 is without limit.
  virtual Vector2 PreferredSize(float maxWidth = 0) const;

  // For the UI's own classes.
  Look LookInGroup(float groupAlpha) const;
  bool IsHitInWorld(Vector2 point) const;
  void SetStateTint(Color tint) { _stateTint = tint; }  // for its pressed or disabled state

protected:
  void OnWake() override;
  void OnDestroy() override;
  virtual void OnColorChanged() {}
  virtual Color TintForDrawing() const { return _look.Tint; }
  void TellContentChanged() const;  // to be called when its preferred size may have changed

  Look _look;
  bool _raycastTarget = true;

private:
  Color _stateTint;
};

}  // namespace engine
