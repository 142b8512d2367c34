#pragma once

#include <string>

namespace Tarnholm {

class BuildingController;

// A building that helps others and can say how.
class IBuildingBuffVisualTextProvider {
public:
  virtual ~IBuildingBuffVisualTextProvider() = default;
  // The few letters shown when source first helps target: "+Token".
  virtual std::string BuildBuffText(const BuildingController* source,
                                    const BuildingController* target) const = 0;
  // A sentence with the value it has now.
  virtual std::string BuildBuffTextDescription() const = 0;
};

}  // namespace Tarnholm
