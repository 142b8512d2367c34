/*
 * Turns ids, rarities and modes into icon names and looks them up in the battle's registry, trying
 * other spellings or a general picture for some of them. Beside that it has helpers that screens
 * share: showing a sprite, asking before a large spending of gems, and choosing a button's look.
 * Nothing is cached here, so each lookup asks the registry again.
 */
#include "game/Runtime/UI/CommonControls.h"

#include <algorithm>
#include <cctype>

#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIButton/UIButton.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Battle/VelmoraTDResourceManager.h"
#include "game/Runtime/Config/PetTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Systems/Advice.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::UIManager;
using Orvo::UI::UIMessageBox;

const Sprite* CommonIcons::Get(std::string_view name) {
  VelmoraTDResourceManager* registry = VelmoraTDResourceManager::Instance();
  return registry && !name.empty() ? registry->GetCommonIcon(name) : nullptr;
}

const Sprite* CommonIcons::GetAnyCase(const std::string& name) {
  // The parameter type also picks the plain C overload of tolower and toupper. The copy gives the
  // result its full length before the letters are written over.
  auto with = [&name](int (*change)(int)) {
    std::string changed = name;
    std::transform(name.begin(), name.end(), changed.begin(), change);
    return Get(changed);
  };
  const Sprite* found = Get(name);
  if (!found) found = with(std::tolower);
  return found ? found : with(std::toupper);
}

// Tries "Gold", "gold", "GOLD" and at last "icon_gold".
const Sprite* CommonIcons::Gold() {
  const Sprite* found = GetAnyCase("Gold");
  return found ? found : Get("icon_gold");
}

const Sprite* CommonIcons::EmptySlot() {
  return Get("bg_gray_6");
}

const Sprite* CommonIcons::RarityDisc(const VelmoraItem* spell) {
  return spell ? Get("bg_cir_" + EnumName(spell->GetRarity())) : nullptr;
}

const Sprite* CommonIcons::SpellIcon(const VelmoraItem* spell) {
  return spell && !spell->SpellId.empty() ? Get(spell->SpellId + "_Icon") : nullptr;
}

const Sprite* CommonIcons::Egg(const std::string& eggId) {
  const Sprite* found = GetAnyCase(eggId);
  const auto& eggs = VelmoraConfigManager::PetEgg;
  // The table is only asked if the id has no picture of its own. An egg goes from its id to the
  // picture of its rarity and then to the general one, so an unknown id still shows an egg if the
  // registry has that.
  const ConfigPetEggRecord* egg = found || !eggs ? nullptr : eggs->Get(eggId);
  if (egg) found = GetAnyCase("icon_egg_" + EnumName(egg->Rarity));
  return found ? found : Get("icon_egg");
}

const Sprite* CommonIcons::Dungeon(const std::string& modeType) {
  return GetAnyCase("icon_" + modeType);
}

const Sprite* CommonIcons::DungeonKey(const std::string& modeType) {
  return GetAnyCase("icon_" + modeType + "_key");
}

const Sprite* CommonIcons::DungeonBanner(const std::string& modeType) {
  VelmoraTDResourceManager* registry = VelmoraTDResourceManager::Instance();
  return registry ? registry->GetDungeonBanner(modeType) : nullptr;
}

void ShowSprite(Image* image, const Sprite* sprite) {
  if (!image) return;
  image->SetSprite(sprite);
  image->SetEnabled(sprite != nullptr);
  // Removes a tint that the image may still have from earlier use; it would colour the new sprite
  // too.
  if (sprite) image->SetColor(Color::White);
}

void SpendGems(int64_t price, Callback<void()> buy, const std::string& remark) {
  constexpr int64_t FewForAnybody = 20;
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  const int64_t gems = game ? game->Wallet()->Get(CurrencyType::Gem) : 0;
  // Without a game the balance counts as 0, so a price above 20 fails the second test and the null
  // game is never dereferenced. Prices up to 20 are never asked about, nor are those above the
  // balance.
  const bool isMuch = price > FewForAnybody && price <= gems && !Chances(*game).CanSpareGems(price);
  // Nothing is paid here: buy has to take the gems itself and deal with a balance that is too
  // small, as it also runs at once when the price can't be met.
  if (!isMuch || !UIManager::Instance()) return buy();
  UIManager::ShowMessage(
      "Confirm",
      Orvo::Format("Spend {0} of your {1} gems?{2}", price, gems, remark.empty() ? "" : "\n" + remark),
      UIMessageBox::MessageBoxType::Yes_No,
      {Always, [buy = std::move(buy)](UIMessageBox::MessageBoxAction answer) {
         if (answer == UIMessageBox::MessageBoxAction::Accept) buy();
         return true;
       }});
}

void SetMain(const Component* button, bool isMain) {
  auto* look = button ? button->GetComponent<Orvo::UI::UIButtonLook>() : nullptr;
  if (look) look->SetKind(isMain ? Orvo::UI::UIButtonKind::Primary : Orvo::UI::UIButtonKind::Secondary);
}

}  // namespace Quillora::UI
