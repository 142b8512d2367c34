#pragma once

#include <map>
#include <string>

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Tarnholm {

std::string MakeKey(std::string_view id, std::string_view detail);  // "Farmland_2"
std::string MakeKey(std::string_view id, int star);

// A table with a row for each id and star. Of two rows with the same, the later one counts.
template <class T>
class IdStarTable : public Orvo::ConfigDataTable<T> {
public:
  using Id = decltype(T::Id);

  static std::string GetKey(const Id& id, int star) {
    if constexpr (std::is_enum_v<Id>) {
      return MakeKey(engine::EnumName(id), star);
    } else {
      return MakeKey(id, star);
    }
  }

protected:
  const T* Find(const Id& id, int star) const {
    auto found = _byIdStar.find(GetKey(id, star));
    return found == _byIdStar.end() ? nullptr : found->second;
  }
  void RebuildIndex() override {
    _byIdStar.clear();
    for (const T& record : this->Records()) {
      if constexpr (!std::is_enum_v<Id>) {
        if (record.Id.empty()) continue;
      }
      _byIdStar[GetKey(record.Id, record.Star)] = &record;
    }
  }

private:
  std::map<std::string, const T*> _byIdStar;
};

}  // namespace Tarnholm
