/*
 * Builds a cell for each enumerator of Ease when it wakes, and lets the runners swing while the
 * page is enabled. _runners links the two steps by index.
 */
#include "engine/gallery/MotionPage.h"

#include "engine/gallery/References.h"

namespace engine {

DESCRIBE(MotionPage) {
  FIELDS(_cell, _way, _seconds);
}

void MotionPage::OnWake() {
  // A page inside its own template would be copied along with the cells, so it makes none.
  if (!RequireReferences(this) || Owner()->IsChildOf(_cell)) return;
  for (const Enumerator& ease : TypeOf<Ease>().Enumerators) {
    SceneObject* cell = Clone(_cell.Get(), _cell->Parent());
    cell->SetName(std::string(ease.Name));
    cell->SetActive(true);
    if (auto label = cell->GetComponentInChildren<Label>()) label->SetText(ease.Name);
    SceneObject* runner = cell->FindDeep("Runner");
    // A missing runner is stored as null, to keep the indices in step with the enumerators that
    // OnEnable looks up.
    _runners.emplace_back(runner ? runner->GetRect() : nullptr);
  }
  _cell->SetActive(false);
}

void MotionPage::OnEnable() {
  for (size_t i = 0; i < _runners.size(); ++i) {
    if (!_runners[i]) continue;
    auto ease = static_cast<Ease>(TypeOf<Ease>().Enumerators[i].Value);
    Sequence run;
    // Runs symmetrically about 0: with a way of 150, from -75 to 75.
    run.Append(AnchorMoveXTo(_runners[i], _way / 2, _seconds).SetFrom(-_way / 2).SetEase(ease));
    run.AppendInterval(0.5f);
    // The runner is the target, by which OnDisable finds the endless sequence again.
    run.SetLoops(-1, LoopType::Yoyo).SetTarget(_runners[i].Get());
  }
}

void MotionPage::OnDisable() {
  for (const Ref<RectTransform>& runner : _runners) Tweens::Kill(runner.Get());
}

}  // namespace engine
