/*
 * Flattens a tree of interface elements into steps and runs through them to draw or to find what a
 * pointer hits. Refresh has Add rebuild the steps when the hierarchy's version has changed.
 * Beginnings and ends hold each other's index, so a hidden part is skipped in one jump. Draw and
 * FindAt both keep what held outside in the beginning's step, so neither may run in the middle of
 * the other.
 */
#include "engine/inner/ElementList.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"

namespace engine {

void ElementList::Refresh(SceneObject* root) {
  if (_version == RectTransform::HierarchyVersion()) return;
  _version = RectTransform::HierarchyVersion();
  _steps.clear();
  Add(root);
}

void ElementList::Add(SceneObject* object) {
  RectTransform* rect = object->GetRect();
  // An object without a rectangle adds no step of its own, but its children are still visited.
  RectCompanions parts = rect ? rect->Companions() : RectCompanions();
  bool isScope = parts.Canvas || parts.Group;
  size_t scope = isScope ? Begin(StepKind::Begin, rect) : 0;
  // Inside its own group but before its own mask: the group fades this graphic, the mask doesn't
  // cut it.
  if (parts.Graphic) _steps.push_back({StepKind::Draw, rect});
  size_t mask = parts.Mask ? Begin(StepKind::BeginMask, rect) : 0;
  for (SceneObject* child : object->Children()) {
    if (child->IsActive()) Add(child);
  }
  if (parts.Mask) End(StepKind::EndMask, mask);
  if (isScope) End(StepKind::End, scope);
}

size_t ElementList::Begin(StepKind kind, RectTransform* rect) {
  _steps.push_back({kind, rect});
  return _steps.size() - 1;
}

void ElementList::End(StepKind kind, size_t beginning) {
  // Indices, not pointers, since the vector may move its steps as it grows.
  _steps[beginning].Partner = _steps.size();
  _steps.push_back({kind, _steps[beginning].Rect, beginning});
}

void ElementList::Draw(DrawList& list) {
  float alpha = 1, fade = 1;  // of a part by itself, and of the picture that it belongs to
  auto goTo = [&](float to) {
    // Only one picture fades at a time, so an open one is finished first.
    if (fade < 1) list.EndFade(fade);
    fade = to < 1 && list.BeginFade() ? to : 1;
  };
  for (size_t i = 0; i < _steps.size(); ++i) {
    Step& step = _steps[i];
    const RectCompanions& parts = step.Rect->Companions();
    switch (step.Kind) {
      case StepKind::Draw: {
        Look look = parts.Graphic->LookInGroup(alpha);
        if (look.Tint.a > 0 && parts.Graphic->IsActiveAndEnabled()) parts.Graphic->Draw(list, look);
        break;
      }
      case StepKind::Begin:
        if (parts.Canvas && !parts.Canvas->IsShown()) {
          // The loop then steps past the end as well, which would otherwise restore values that
          // were never kept.
          i = step.Partner;
          break;
        }
        step.Outside = alpha;
        step.OutsideFade = fade;
        if (parts.Group && parts.Group->IsActiveAndEnabled()) {
          const bool isAlone = parts.Group->IgnoresParentGroups();
          alpha = parts.Group->Alpha() * (isAlone ? 1 : alpha);
          if (isAlone && fade < 1) goTo(1);
          // A group at 0.5 fades as one picture, with its elements drawn at 1. Another at 0.5
          // inside it tints its elements instead, which makes 0.25 together.
          if (fade == 1 && alpha > 0 && alpha < 1) goTo(std::exchange(alpha, 1.0f));
        }
        break;
      case StepKind::End: {
        const Step& beginning = _steps[step.Partner];
        alpha = beginning.Outside;
        // A group that ignores its parents closed their picture; what follows it needs that fade
        // again.
        if (fade != beginning.OutsideFade) goTo(beginning.OutsideFade);
        break;
      }
      case StepKind::BeginMask:
        parts.Mask->Begin(list);
        break;
      case StepKind::EndMask:
        parts.Mask->End(list);
        break;
    }
  }
}

void ElementList::FindAt(Vector2 world, std::vector<Graphic*>& found) {
  bool catches = true;
  for (size_t i = 0; i < _steps.size(); ++i) {
    Step& step = _steps[i];
    const RectCompanions& parts = step.Rect->Companions();
    switch (step.Kind) {
      case StepKind::Draw:
        if (catches && parts.Graphic->RaycastTarget() && parts.Graphic->IsActiveAndEnabled() &&
            parts.Graphic->IsHitInWorld(world)) {
          found.push_back(parts.Graphic);
        }
        break;
      case StepKind::Begin:
        if (parts.Canvas && !(parts.Canvas->IsShown() && parts.Canvas->TakesPointer())) {
          i = step.Partner;
          break;
        }
        step.Outside = catches ? 1 : 0;
        if (parts.Group && parts.Group->IsActiveAndEnabled()) {
          catches = parts.Group->BlocksRaycasts() && (catches || parts.Group->IgnoresParentGroups());
        }
        break;
      case StepKind::End:
        catches = _steps[step.Partner].Outside > 0;
        break;
      case StepKind::BeginMask:
        // Outside the mask nothing within it can be hit.
        if (!parts.Mask->Shows(world)) i = step.Partner;
        break;
      case StepKind::EndMask:
        break;
    }
  }
}

}  // namespace engine
