#pragma once

#include "engine/ui/RectTransform.h"

namespace engine {

class Camera;

enum class CanvasMode { Overlay, Camera, World };
DESCRIBED_ENUM(CanvasMode)

// The sheet on which UI elements are drawn, in the order of the hierarchy. Everything on it is a
// RectTransform.
//
// A root canvas scales its reference resolution to the screen. A canvas inside another is a sheet of its own
// that can be switched off without deactivating what is on it: then it costs neither drawing nor hit tests.
class Canvas : public Component {
  COMPONENT(Canvas)
public:
  CanvasMode Mode() const { return _mode; }
  void SetMode(CanvasMode mode);
  Camera* WorldCamera() const { return _worldCamera; }  // none in overlay mode
  void SetWorldCamera(Camera* camera);
  Vector2 ReferenceResolution() const { return _referenceResolution; }
  void SetReferenceResolution(Vector2 size);
  // 0 fits the width, 1 the height.
  float MatchWidthOrHeight() const { return _match; }
  void SetMatchWidthOrHeight(float match);

  bool IsDrawn() const { return _drawn; }
  void SetDrawn(bool drawn);
  bool TakesPointer() const { return _takesPointer; }  // this canvas' own raycaster
  void SetTakesPointer(bool takes) { _takesPointer = takes; }
  int SortingOrder() const { return _sortingOrder; }  // among root canvases
  void SetSortingOrder(int order);

  bool IsRoot() const;
  Canvas* Root();
  float ScaleFactor() const;  // pixels for one unit
  Rect PixelRect() const;

protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  CanvasMode _mode = CanvasMode::Overlay;
  Ref<Camera> _worldCamera;
  Vector2 _referenceResolution{1080, 1920};
  float _match = 0;
  bool _drawn = true, _takesPointer = true;
  int _sortingOrder = 0;
};

// Fades and locks everything below it, together with the groups above.
class CanvasGroup : public Component {
  COMPONENT(CanvasGroup)
public:
  float Alpha() const { return _alpha; }
  void SetAlpha(float alpha);
  bool Interactable() const { return _interactable; }
  void SetInteractable(bool interactable) { _interactable = interactable; }
  bool BlocksRaycasts() const { return _blocksRaycasts; }
  void SetBlocksRaycasts(bool blocks) { _blocksRaycasts = blocks; }

private:
  float _alpha = 1;
  bool _interactable = true, _blocksRaycasts = true, _ignoreParentGroups = false;
};

// Keeps its rectangle inside the part of the screen that no notch or bar covers.
class SafeArea : public Component {
  COMPONENT(SafeArea)
protected:
  void OnEnable() override;
  void OnUpdate() override;
};

}  // namespace engine
