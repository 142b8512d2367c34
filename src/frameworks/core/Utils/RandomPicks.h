#pragma once

#include <algorithm>
#include <map>
#include <optional>
#include <vector>

#include "engine/base/Random.h"
#include "frameworks/core/Utils/Random.h"

namespace Orvo {

// Random picks from lists and weighted maps. An empty list gives none.
struct RandomPicks {
  template <class T>
  static std::optional<T> GetRandomItemInList(const std::vector<T>& items) {
    if (items.empty()) return {};
    engine::RandomGenerator fresh(engine::Random::NewSeed());
    return items[static_cast<std::size_t>(fresh.Range(0, static_cast<int>(items.size())))];
  }

  // The same element may come again.
  template <class T>
  static std::optional<std::vector<T>> GetListRandomInList(const std::vector<T>& lstRandom, int quantity) {
    if (lstRandom.empty()) return {};
    std::vector<T> picked;
    for (int i = 0; i < quantity; ++i) {
      picked.push_back(
          lstRandom[static_cast<std::size_t>(QDUtils::RandomInt(static_cast<int>(lstRandom.size())))]);
    }
    return picked;
  }

  // Each place of the list at most once.
  template <class T>
  static std::vector<T> GetListRandomDistinctValueInList(std::vector<T> lstRandom, int quantity) {
    QDUtils::ShuffleList(lstRandom);
    lstRandom.resize(std::min(lstRandom.size(), static_cast<std::size_t>(std::max(0, quantity))));
    return lstRandom;
  }

  // By weight. Unless zeros are excluded, a weight of 0 at the beginning has a tiny chance.
  template <class T>
  static std::optional<T> GetRandomKeyInDict(const std::map<T, float>& dctRates, bool isExcludeZero) {
    if (dctRates.empty()) return {};
    float total = 0;
    for (auto& [key, weight] : dctRates) total += weight;
    float drawn = engine::Random::Range(isExcludeZero ? 0.000000001f : 0.0f, total);
    float sum = 0;
    for (auto& [key, weight] : dctRates) {
      sum += weight;
      if (sum >= drawn) return key;
    }
    return dctRates.rbegin()->first;
  }
};

// Merges entries with the same id into one with their total.
template <class Item>
std::vector<Item> MergeById(const std::vector<Item>& items) {
  std::vector<Item> merged;
  for (const Item& item : items) {
    auto known = std::find_if(merged.begin(), merged.end(), [&](auto& other) { return other.Id == item.Id; });
    if (known == merged.end()) {
      merged.push_back(item);
    } else {
      known->Quantity += item.Quantity;
    }
  }
  return merged;
}

}  // namespace Orvo
