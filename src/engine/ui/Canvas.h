#pragma once

#include <memory>
#include <optional>

#include "engine/graphics/Renderer.h"
#include "engine/ui/RectTransform.h"

namespace engine {

class Camera;
class ElementList;

enum class CanvasMode { Overlay, Camera, World };

// The part of the world that a root canvas fills.
struct CanvasSheet {
  Vector2 Size, Center;  // the size in the canvas' units
  float Scale = 1;       // world units for one of its units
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
  // None in overlay mode. A canvas in camera mode that has none is drawn as an overlay; one in world mode is
  // seen by the main camera then.
  Camera* WorldCamera() const;
  void SetWorldCamera(Camera* camera);
  Vector2 ReferenceResolution() const { return _referenceResolution; }
  void SetReferenceResolution(Vector2 size);
  // 0 fits the width, 1 the height, -1 whichever keeps all of it on the screen.
  float MatchWidthOrHeight() const { return _matchWidthOrHeight; }
  void SetMatchWidthOrHeight(float match);

  // What is switched off here is off for the canvases inside it too.
  bool IsDrawn() const { return _drawn; }
  void SetDrawn(bool drawn) { _drawn = drawn; }
  bool TakesPointer() const { return _takesPointer; }  // this canvas' own raycaster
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

  CanvasSheet _sheet;                      // as last seen by Update
  std::unique_ptr<ElementList> _elements;  // of a root that is shown
  uint32_t _shownAs = 0;  // counts up with each canvas that is shown, so that the newest lies on top
};

// Fades and locks everything below it, together with the groups above.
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

  // With all groups above.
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
