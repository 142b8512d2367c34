#pragma once

#include <memory>
#include <optional>

#include "engine/graphics/Renderer.h"
#include "engine/ui/RectTransform.h"

namespace engine {

class Camera;
class ElementList;

enum class CanvasMode { Overlay, Camera, World };

// The area that a root canvas fills in the world.
struct CanvasSheet {
  Vector2 Size, Center;  // the size in the canvas' units
  float Scale = 1;       // length of one canvas unit in the world
  bool operator==(const CanvasSheet&) const = default;
};

// The sheet on which UI elements are drawn, in the order of the hierarchy. Everything on it is a
// RectTransform.
//
// A root canvas scales its reference resolution to the screen: as an overlay, where world units are pixels
// from the lower left, or to all that its camera sees. In world mode it is as large as its rectangle.
//
// A canvas inside another is a sheet of its own that can be switched off without deactivating what is on it:
// then it costs neither drawing nor hit tests. Its mode and camera are those of its root.
class Canvas : public Component, private Layer {
  COMPONENT(Canvas)
public:
  Canvas();
  ~Canvas() override;

  CanvasMode Mode() const { return Root()->_mode; }
  // None in overlay mode. Without a camera a canvas in camera mode is drawn as an overlay, and one in world
  // mode is seen by the main camera.
  Camera* WorldCamera() const;
  void SetWorldCamera(Camera* camera);
  Vector2 ReferenceResolution() const { return _referenceResolution; }
  void SetReferenceResolution(Vector2 size);
  // How it fits the screen: 0 by the width, 1 by the height, -1 so that all of its resolution is visible.
  float MatchWidthOrHeight() const { return _matchWidthOrHeight; }
  void SetMatchWidthOrHeight(float match);

  // Switching it off also hides the canvases inside it.
  bool IsDrawn() const { return _drawn; }
  void SetDrawn(bool drawn) { _drawn = drawn; }
  bool TakesPointer() const { return _takesPointer; }  // off: nothing on this canvas can be tapped
  void SetTakesPointer(bool takes) { _takesPointer = takes; }
  int SortingOrder() const { return _sortingOrder; }  // among root canvases
  void SetSortingOrder(int order) { _sortingOrder = order; }

  // The nearest one, on the object or above it.
  static Canvas* Of(const SceneObject* object);
  bool IsRoot() const;
  const Canvas* Root() const;
  Canvas* Root();
  float ScaleFactor() const;  // pixels for one unit
  Rect PixelRect() const;

  // For the UI's own classes.
  bool IsShown() const { return _drawn && IsActiveAndEnabled(); }
  std::optional<CanvasSheet> Sheet() const;  // none in world mode
  // Fits every root canvas to the screen and its camera, and shows those that became roots.
  static void Update();
  // Everything that catches a pointer there, topmost first.
  static void FindAt(Vector2 pixels, std::vector<Graphic*>& found);

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

private:
  Camera* LayerCamera() const override { return WorldCamera(); }
  int LayerOrder() const override { return _sortingOrder; }
  void DrawLayer(DrawList& list) override;
  void ShowAsRoot(bool show);

  CanvasMode _mode = CanvasMode::Overlay;
  Ref<Camera> _worldCamera;
  Vector2 _referenceResolution{1080, 1920};
  float _matchWidthOrHeight = -1;
  bool _drawn = true, _takesPointer = true;
  int _sortingOrder = 0;

  CanvasSheet _sheet;                      // what Update last found
  std::unique_ptr<ElementList> _elements;  // of a root that is shown
  uint32_t _shownAs = 0;  // grows with each canvas that is shown; of equal orders the newest lies on top
};

// Fades everything below it and can make it untouchable, combined with the groups above.
class CanvasGroup : public Component {
  COMPONENT(CanvasGroup)
public:
  float Alpha() const { return _alpha; }
  void SetAlpha(float alpha) { _alpha = alpha; }
  bool Interactable() const { return _interactable; }
  void SetInteractable(bool interactable) { _interactable = interactable; }
  bool BlocksRaycasts() const { return _blocksRaycasts; }
  void SetBlocksRaycasts(bool blocks) { _blocksRaycasts = blocks; }
  bool IgnoresParentGroups() const { return _ignoreParentGroups; }

  // Whether neither its own group nor one above makes it untouchable.
  static bool IsInteractable(const SceneObject* object);

protected:
  void OnWake() override;
  void OnDestroy() override;

private:
  float _alpha = 1;
  bool _interactable = true, _blocksRaycasts = true, _ignoreParentGroups = false;
};

// Keeps its rectangle inside the part of the screen that no notch or bar covers.
class SafeArea : public Component {
  COMPONENT(SafeArea)
protected:
  void OnEnable() override;
  void OnUpdate() override { OnEnable(); }
};

}  // namespace engine
