#pragma once

#include "engine/base/Math.h"
#include "game/Runtime/Data/VelmoraEnums.h"

namespace Quillora {

// The colour in which the name of a spell is written, by its rarity.
struct VelmoraSpellRarityColorPalette {
  engine::Color _fallbackColor{1, 1, 1, 1};
  engine::Color _commonColor{1, 1, 1, 1};
  engine::Color _uncommonColor{0.47f, 0.93f, 0.52f, 1};
  engine::Color _rareColor{0.4f, 0.68f, 1, 1};
  engine::Color _epicColor{0.78f, 0.52f, 1, 1};
  engine::Color _heroicColor{1, 0.66f, 0.33f, 1};
  engine::Color _mythicColor{1, 0.45f, 0.64f, 1};
  engine::Color _ancientColor{1, 0.34f, 0.34f, 1};
  engine::Color _sacredColor{1, 0.86f, 0.37f, 1};
  engine::Color _relicColor{0.38f, 0.9f, 0.88f, 1};
  engine::Color _divineColor{1, 0.8f, 0.96f, 1};

  engine::Color GetColor(VelmoraRarity rarity) const;
  DESCRIBED(VelmoraSpellRarityColorPalette)
};

}  // namespace Quillora
