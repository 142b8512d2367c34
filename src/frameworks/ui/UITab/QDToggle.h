#pragma once

#include "engine/scene/SceneObject.h"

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

// Stands in for a toggle where not the toggle's own object comes and goes.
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
