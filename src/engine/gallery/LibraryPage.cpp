/*
 * Fills one recycling list with either pictures or sounds. OnStart gathers both collections and
 * shows the pictures; the two Show methods then give the same list a new row count and a callback
 * that builds a row from its index. Pictures go several to a row, sounds one to a row. Filling a
 * row also replaces its click action, which enlarges a picture or plays a sound.
 */
#include "engine/gallery/LibraryPage.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/data/Assets.h"
#include "engine/gallery/References.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"

namespace engine {

DESCRIBE(LibraryPage) {
  FIELDS(_list, _pictureRow, _large, _largeName, _count);
  METHODS(ShowPictures, ShowSounds);
}

void LibraryPage::OnStart() {
  if (!RequireReferences(this)) return;
  _pictures = Sprite::WithPrefix("");
  _sounds = Assets::List("sounds", ".ogg");
  ShowPictures();
}

void LibraryPage::ShowPictures() {
  if (!IsActiveAndEnabled()) return;
  // At least 1, or a template without children would make the next line divide by zero.
  int columns = std::max(_pictureRow->ChildCount(), 1), count = static_cast<int>(_pictures.size());
  // Rounds up so that a partly filled last row counts: 10 pictures in 4 columns give (10 + 3) / 4
  // = 3 rows.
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
    // Set both ways, since a reused row may have hidden cells. With 10 pictures in 4 columns, row
    // 2 covers 8 to 11 and hides its last two.
    cell->SetActive(at < _pictures.size());
    if (at >= _pictures.size()) continue;
    const Sprite* picture = _pictures[at];
    for (auto image : cell->GetComponentsInChildren<Image>()) {
      // The cell's own image keeps its sprite; those on objects below it show the picture.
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
  const std::string& name = _sounds[static_cast<size_t>(index)];
  if (auto label = row->GetComponentInChildren<Label>()) label->SetText(name);
  // Captures a copy of the name, so the action doesn't depend on the list's element.
  Answer(row, [name] { PlayGallerySound(Sound::FindAsset(name)); });
}

// Rows are used again and again: what they answered before is over.
void LibraryPage::Answer(SceneObject* object, std::function<void()> action) {
  auto button = object->GetComponent<Button>();
  if (!button) return;
  button->OnClick.RemoveAll();
  button->OnClick.Add(this, std::move(action));
}

}  // namespace engine
