#pragma once

#include <string>

namespace Tarnholm {

class BuildingController;

// A building that helps others, or profits from them, and can say how.
class IBuildingBuffVisualTextProvider {
public:
  virtual ~IBuildingBuffVisualTextProvider() = default;
  // The few letters that are shown when source begins to help target: "+Token".
  virtual std::string BuildBuffText(const BuildingController* source,
                                    const BuildingController* target) const = 0;
  // A sentence with the value it has now.
  virtual std::string BuildBuffTextDescription() const = 0;
};

// Those that bring gold. Where they help somebody who has words of his own, these are shown.
class TokenBuffTextProvider : public IBuildingBuffVisualTextProvider {
public:
  std::string BuildBuffText(const BuildingController* source,
                            const BuildingController* target) const override;
  std::string BuildBuffTextDescription() const override;
};

}  // namespace Tarnholm
