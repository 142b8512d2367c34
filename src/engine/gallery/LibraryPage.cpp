#include "engine/gallery/LibraryPage.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/data/Assets.h"
#include "engine/tween/Tween.h"

namespace engine {

DESCRIBE(LibraryPage) {
  FIELDS(_list, _large, _largeName, _count);
  METHODS(ShowPictures, ShowSounds);
}

void LibraryPage::OnStart() {
  _pictures = Sprite::WithPrefix("");
  _sounds = Assets::List("sounds", ".ogg");
  ShowPictures();
}

void LibraryPage::ShowPictures() {
  SceneObject* row =
      _list ? _list->GetComponentInChildren<ScrollView>(true)->Content()->Owner()->Find("Pictures") : nullptr;
  if (!row || row->ChildCount() == 0) return;
  int columns = row->ChildCount(), count = static_cast<int>(_pictures.size());
  _list->Init((count + columns - 1) / columns, [this](RecyclingList& list, int index) {
    RecyclingList::Row* shown = list.NewRow("Pictures");
    FillPictures(shown->Object, index);
    return shown;
  });
  if (_count) _count->SetText(fmt::format("{} pictures", count));
  if (count > 0) Enlarge(_pictures.front());
}

void LibraryPage::FillPictures(SceneObject* row, int index) {
  int columns = row->ChildCount();
  for (int column = 0; column < columns; ++column) {
    auto at = static_cast<size_t>(index * columns + column);
    SceneObject* cell = row->Child(column);
    cell->SetActive(at < _pictures.size());
    if (at >= _pictures.size()) continue;
    const Sprite* picture = _pictures[at];
    if (SceneObject* image = cell->Find("Image")) image->GetComponent<Image>()->SetSprite(picture);
    auto button = cell->GetComponent<Button>();
    button->OnClick.RemoveAll();
    button->OnClick.Add(this, [this, picture] { Enlarge(picture); });
  }
}

void LibraryPage::Enlarge(const Sprite* picture) {
  if (_largeName)
    _largeName->SetText(
        fmt::format("{}\n<size=28>{:.0f} x {:.0f}</size>", picture->Name, picture->Size.x, picture->Size.y));
  if (!_large) return;
  _large->SetSprite(picture);
  ScaleTo(_large->Owner(), 1, 0.3f).SetFrom(0.7f).SetEase(Ease::OutBack);
}

void LibraryPage::ShowSounds() {
  if (!_list) return;
  _list->Init(static_cast<int>(_sounds.size()), [this](RecyclingList& list, int index) {
    RecyclingList::Row* row = list.NewRow("Sound");
    FillSound(*row, index);
    return row;
  });
  if (_count) _count->SetText(fmt::format("{} sounds", _sounds.size()));
}

void LibraryPage::FillSound(RecyclingList::Row& row, int index) {
  const std::string& name = _sounds[static_cast<size_t>(index)];
  row.Object->GetComponentInChildren<Label>()->SetText(name);
  auto button = row.Object->GetComponent<Button>();
  button->OnClick.RemoveAll();
  button->OnClick.Add(this, [name] { PlayGallerySound(Sound::FindAsset(name)); });
}

}  // namespace engine
