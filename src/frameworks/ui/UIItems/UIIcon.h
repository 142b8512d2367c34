#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/time/Task.h"
#include "engine/ui/Image.h"

namespace Sorvani::UI {

// Shows an item's picture, chosen by its id and type. Where pictures come from is told once by the game.
class UIIcon : public engine::Component {
  COMPONENT(UIIcon)
public:
  using GetSpriteFunc = std::function<engine::Task<const engine::Sprite*>(
      std::string id, std::string itemType, std::string folder)>;
  using GetObjectFunc = std::function<std::string(const std::string& id, const std::string& itemType)>;
  static void RegisterGetSpriteFunc(GetSpriteFunc function);
  // The names of the objects to show behind the icon, and on it.
  static void RegisterGetBgFunc(GetObjectFunc function);
  static void RegisterGetTagFunc(GetObjectFunc function);

  std::string Id, ItemType;

  // Of two that overlap, the picture that comes last stays.
  void Setup(const std::string& id, const std::string& itemType);
  void Setup(const engine::Sprite* forceSpr);
  void SetDefault();
  // Shows which of the objects behind it and on it belong to such an item.
  void SetupBg(const std::string& id, const std::string& itemType);
  void SetupTag(const std::string& id, const std::string& itemType);
  engine::Image* ImgIcon() const { return _imgIcon; }
  const engine::Sprite* SprDefaultIcon() const { return _sprDefaultIcon; }
  // Whether the picture is smaller than the limit; one that just reaches it isn't.
  bool CanNativeSize() const;

protected:
  void OnWake() override { Init(); }

private:
  void Init();
  engine::Task<> Load();
  // A small picture keeps its own size, others fill the place.
  void SetupAfterLoadIcon();

  engine::Ref<engine::Image> _imgIcon;
  const engine::Sprite* _sprDefaultIcon = nullptr;  // else what the image shows at first
  float _nativeSizeIfLessThan = 0;                  // design pixels; 0: never
  std::string _folder;
  std::vector<engine::Ref<engine::SceneObject>> _lstBgs, _lstTags;

  engine::Vector2 _originImageSize;
  bool _isInit = false;
};

}  // namespace Sorvani::UI
