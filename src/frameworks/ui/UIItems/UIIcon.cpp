/*
 * Puts a sprite on an image for an item's id and type, through lookup functions that are
 * registered once and shared by all icons. Setup by id stores both values, then Load waits for the
 * sprite, applies it, chooses the size and switches the background and tag objects. Setup with a
 * ready sprite skips the lookup and leaves those objects alone. The sprite lookup has to be
 * registered before the first Setup by id.
 */
#include "frameworks/ui/UIItems/UIIcon.h"

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UIIcon) {
  FIELDS(_imgIcon, _sprDefaultIcon, _nativeSizeIfLessThan, _folder, _lstBgs, _lstTags);
}

namespace {

struct Lookups {
  UIIcon::GetSpriteFunc Sprite;
  UIIcon::GetObjectFunc Bg, Tag;
};
// Created on first use and never deleted, so it can be reached during static initialization and at
// exit, whatever the order.
Lookups& Here() {
  static Lookups& lookups = *new Lookups;
  return lookups;
}
const ProcessState reset([] { Here() = {}; });

void ShowOnly(const std::vector<Ref<SceneObject>>& objects, const UIIcon::GetObjectFunc& nameOf,
              const std::string& id, const std::string& itemType) {
  // Without a lookup the name is empty, which hides every object that has a name.
  std::string name = nameOf ? nameOf(id, itemType) : std::string();
  for (const Ref<SceneObject>& object : objects) {
    if (object) object->SetActive(object->Name() == name);
  }
}

}  // namespace

void UIIcon::RegisterGetSpriteFunc(GetSpriteFunc function) {
  Here().Sprite = std::move(function);
}
void UIIcon::RegisterGetBgFunc(GetObjectFunc function) {
  Here().Bg = std::move(function);
}
void UIIcon::RegisterGetTagFunc(GetObjectFunc function) {
  Here().Tag = std::move(function);
}

void UIIcon::Init() {
  // Only the first call measures. A later one could take a size left by SetNativeSize for the
  // original.
  if (std::exchange(_isInit, true)) return;
  _originImageSize = _imgIcon->GetRect()->Size();
  if (!_sprDefaultIcon) _sprDefaultIcon = _imgIcon->GetSprite();
}

void UIIcon::Setup(const std::string& id, const std::string& itemType) {
  Init();
  Id = id;
  ItemType = itemType;
  if (itemType.empty()) return Log::Error("why item type is None " + id, this);
  if (!Here().Sprite) return Log::Error("Please register get atlas function first", this);
  Load();
}

Task<> UIIcon::Load() {
  const engine::Sprite* sprite = co_await Here().Sprite(Id, ItemType, _folder);
  _imgIcon->SetSprite(sprite);
  SetupAfterLoadIcon();
  SetupBg(Id, ItemType);
  SetupTag(Id, ItemType);
}

void UIIcon::SetupBg(const std::string& id, const std::string& itemType) {
  ShowOnly(_lstBgs, Here().Bg, id, itemType);
}
void UIIcon::SetupTag(const std::string& id, const std::string& itemType) {
  ShowOnly(_lstTags, Here().Tag, id, itemType);
}

void UIIcon::Setup(const engine::Sprite* forceSpr) {
  Init();
  _imgIcon->SetSprite(forceSpr);
  SetupAfterLoadIcon();
}

void UIIcon::SetDefault() {
  _imgIcon->SetSprite(_sprDefaultIcon);
}

void UIIcon::SetupAfterLoadIcon() {
  // The fallback comes before the size check, so that the check measures the picture really shown.
  if (!_imgIcon->GetSprite() && _sprDefaultIcon) SetDefault();
  const engine::Sprite* sprite = _imgIcon->GetSprite();
  // Both sides must fit: with a limit of 100, 100x80 keeps its own size, 120x80 gets the original
  // one.
  bool isSmall = _nativeSizeIfLessThan > 0 && sprite && sprite->Size.x <= _nativeSizeIfLessThan &&
                 sprite->Size.y <= _nativeSizeIfLessThan;
  if (isSmall) {
    _imgIcon->SetNativeSize();
  } else {
    _imgIcon->GetRect()->SetSize(_originImageSize);
  }
}

bool UIIcon::CanNativeSize() const {
  const engine::Sprite* sprite = _imgIcon->GetSprite();
  return sprite && sprite->Size.x < _nativeSizeIfLessThan && sprite->Size.y < _nativeSizeIfLessThan;
}

}  // namespace Sorvani::UI
