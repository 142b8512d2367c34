#pragma once

#include "engine/gallery/GalleryFrame.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecyclingList.h"

namespace engine {

// Every picture and every sound that ships with the game, in lists that only have the rows one sees.
class LibraryPage : public Component {
  COMPONENT(LibraryPage)
public:
  void ShowPictures();
  void ShowSounds();

protected:
  void OnStart() override;

private:
  void FillPictures(SceneObject* row, int index);
  void FillSound(SceneObject* row, int index);
  void Answer(SceneObject* object, std::function<void()> action);
  void Enlarge(const Sprite* picture);

  Ref<RecyclingList> _list;
  Ref<SceneObject> _pictureRow;  // the list's template for pictures, a child for each column
  Ref<Image> _large;
  Ref<Label> _largeName, _count;
  std::vector<const Sprite*> _pictures;
  std::vector<std::string> _sounds;
};

}  // namespace engine
