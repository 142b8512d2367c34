/*
 * Runs three gallery pages: controls joined to what they change, a track for each ease, and a
 * browser for pictures and sounds. MotionPage clones its cells once on waking, then starts the
 * runs when enabled and kills them when disabled. LibraryPage loads both lists on starting and
 * gives its one RecyclingList a row count and a function that fills a row by index; switching
 * between pictures and sounds just calls Init anew. Tapping an entry enlarges the picture or plays
 * the sound.
 */
#include "engine/gallery/GalleryPages.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/ui/Fades.h"

namespace engine {

DESCRIBE(ControlsPage) {
  FIELDS(_slider, _ring, _percent, _greeting, _count, _field, _colors, _tints, _tinted, _lights, _lit,
         _popup);
  METHODS(Count, OpenPopup);
}
DESCRIBE(GalleryMessage) {
  METHODS(Hide);
}
DESCRIBE(MotionPage) {
  FIELDS(_cell, _way, _seconds);
}
DESCRIBE(LibraryPage) {
  FIELDS(_list, _pictureRow, _large, _largeName, _count);
  METHODS(ShowPictures, ShowSounds);
}

void ControlsPage::OnWake() {
  if (!RequireReferences(this)) return;
  _slider->OnChanged.Add(this, &ControlsPage::ShowVolume);
  // Called once by hand, so that ring and text agree with the slider before anybody moves it.
  ShowVolume(_slider->Value());
  _field->OnChanged.Add(this, [this](const std::string& name) {
    _greeting->SetText(name.empty() ? "Who are you?" : fmt::format("Hello, {}!", name));
  });
  _colors->OnChanged.Add(this, [this](int index) {
    auto color = static_cast<size_t>(index);
    if (color < _tints.size()) ColorTo(_tinted, _tints[color], 0.3f);
  });
  _lights->OnChanged.Add(this, [this](bool on) { FadeTo(_lit, on ? 1 : 0.25f, 0.3f); });
}

void ControlsPage::ShowVolume(float volume) {
  // The slider's value is taken as a percentage: 50 fills half the ring.
  _ring->SetFillAmount(volume / 100);
  _percent->SetText(fmt::format("{:.0f} %", volume));
}

void ControlsPage::Count() {
  // Taps on an inactive page neither show nor count. The first one that counts shows 1.
  if (IsActiveAndEnabled()) _count->SetText(fmt::format("{}", ++_taps));
}

void ControlsPage::OpenPopup() {
  if (IsActiveAndEnabled()) _popup->Show();
}

void GalleryMessage::Show() {
  Owner()->SetActive(true);
  // SetFrom restarts the fade from nothing, however far an earlier one had come.
  FadeTo(Owner()->GetOrAddComponent<CanvasGroup>(), 1, 0.2f).SetFrom(0);
  if (SceneObject* panel = Owner()->Find("Panel")) {
    ScaleTo(panel, 1, 0.25f).SetFrom(0.6f).SetEase(Ease::OutBack);
  }
}

void GalleryMessage::Hide() {
  FadeTo(Owner()->GetOrAddComponent<CanvasGroup>(), 0, 0.15f).OnComplete(this, [this] {
    Owner()->SetActive(false);
  });
}

void MotionPage::OnWake() {
  // A page inside the cell would be cloned along with it, and its copy would clone again on
  // waking.
  if (!RequireReferences(this) || Owner()->IsChildOf(_cell)) return;
  for (const Enumerator& ease : TypeOf<Ease>().Enumerators) {
    SceneObject* cell = Clone(_cell.Get(), _cell->Parent());
    cell->SetName(std::string(ease.Name));
    cell->SetActive(true);
    if (auto label = cell->GetComponentInChildren<Label>()) label->SetText(ease.Name);
    SceneObject* runner = cell->FindDeep("Runner");
    // A cell without a runner still adds an empty reference, because OnEnable uses the same index
    // for _runners and Enumerators.
    _runners.emplace_back(runner ? runner->GetRect() : nullptr);
  }
  // Hidden last: the cell is just the pattern, and its clones have been switched on one by one.
  _cell->SetActive(false);
}

void MotionPage::OnEnable() {
  for (size_t i = 0; i < _runners.size(); ++i) {
    if (!_runners[i]) continue;
    auto ease = static_cast<Ease>(TypeOf<Ease>().Enumerators[i].Value);
    Sequence run;
    // The track is centred on 0: with a _way of 150 the runner goes from -75 to 75.
    run.Append(AnchorMoveXTo(_runners[i], _way / 2, _seconds).SetFrom(-_way / 2).SetEase(ease));
    run.AppendInterval(0.5f);
    // Each sequence has its runner as target, which is what OnDisable kills by. Without that, a
    // second OnEnable would add another endless run to the same star.
    run.SetLoops(-1, LoopType::Yoyo).SetTarget(_runners[i].Get());
  }
}

void MotionPage::OnDisable() {
  for (const Ref<RectTransform>& runner : _runners) Tweens::Kill(runner.Get());
}

void LibraryPage::OnStart() {
  if (!RequireReferences(this)) return;
  _pictures = Sprite::WithPrefix("");
  _sounds = Assets::List("sounds", ".ogg");
  ShowPictures();
}

void LibraryPage::ShowPictures() {
  if (!IsActiveAndEnabled()) return;
  // At least one column, so that a row without children doesn't divide by zero.
  int columns = std::max(_pictureRow->ChildCount(), 1), count = static_cast<int>(_pictures.size());
  // Rounds up, so that a part-filled last row gets its place: 10 pictures in 4 columns make (10 +
  // 3) / 4 = 3 rows.
  _list->Init((count + columns - 1) / columns, this, [this](RecyclingList& list, int index) {
    RecyclingList::Row* row = list.NewRow(_pictureRow->Name());
    if (row) FillPictures(row->Object, index);
    return row;
  });
  _count->SetText(fmt::format("{} pictures", count));
  if (count > 0) Enlarge(_pictures.front());
}

void LibraryPage::FillPictures(SceneObject* row, int index) {
  int columns = row->ChildCount();
  for (int column = 0; column < columns; ++column) {
    auto at = static_cast<size_t>(index * columns + column);
    SceneObject* cell = row->Child(column);
    // Cells beyond the last picture are hidden: with 10 pictures in 4 columns, row 2 shows 8 and 9
    // and hides the other two. Set both ways, since a reused row may come with hidden cells.
    cell->SetActive(at < _pictures.size());
    if (at >= _pictures.size()) continue;
    const Sprite* picture = _pictures[at];
    for (auto image : cell->GetComponentsInChildren<Image>()) {
      // An image on the cell itself keeps its sprite; those below it show the picture.
      if (image->Owner() != cell) image->SetSprite(picture);
    }
    Answer(cell, [this, picture] { Enlarge(picture); });
  }
}

void LibraryPage::Enlarge(const Sprite* picture) {
  _largeName->SetText(
      fmt::format("{}\n<size=28>{:.0f} x {:.0f}</size>", picture->Name, picture->Size.x, picture->Size.y));
  _large->SetSprite(picture);
  ScaleTo(_large->Owner(), 1, 0.3f).SetFrom(0.7f).SetEase(Ease::OutBack);
}

void LibraryPage::ShowSounds() {
  if (!IsActiveAndEnabled()) return;
  _list->Init(static_cast<int>(_sounds.size()), this, [this](RecyclingList& list, int index) {
    RecyclingList::Row* row = list.NewRow("Sound");
    if (row) FillSound(row->Object, index);
    return row;
  });
  _count->SetText(fmt::format("{} sounds", _sounds.size()));
}

void LibraryPage::FillSound(SceneObject* row, int index) {
  // The index isn't checked here; it stays in range because Init was given the size of _sounds as
  // the row count.
  const std::string& name = _sounds[static_cast<size_t>(index)];
  if (auto label = row->GetComponentInChildren<Label>()) label->SetText(name);
  // The lambda holds its own copy of the name, so it doesn't depend on the list's string. The
  // sound is looked up at the tap, not while scrolling.
  Answer(row, [name] { PlayGallerySound(Sound::FindAsset(name)); });
}

// Rows are used again and again: what they answered before is over.
void LibraryPage::Answer(SceneObject* object, std::function<void()> action) {
  auto button = object->GetComponent<Button>();
  if (!Expect(button)) return;
  // Must come before Add, or one tap on a reused row would also play or enlarge what it stood for
  // earlier.
  button->OnClick.RemoveAll();
  button->OnClick.Add(this, std::move(action));
}

}  // namespace engine
