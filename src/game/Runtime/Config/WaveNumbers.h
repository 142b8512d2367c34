#pragma once

#include <compare>
#include <set>

namespace Quillora {

// A room of a stage of a chapter, in the order of play.
struct WaveKey {
  int Chapter = 1;
  int Stage = 1;
  int Wave = 1;

  // All numbers count from 1; lower ones are read as 1.
  static constexpr int NormalizeIndex(int value) { return value < 2 ? 1 : value; }
  static constexpr WaveKey Normalized(int chapter, int stage, int wave) {
    return {NormalizeIndex(chapter), NormalizeIndex(stage), NormalizeIndex(wave)};
  }
  auto operator<=>(const WaveKey&) const = default;
};

// Which chapters, stages and rooms a table has. The highest of what it doesn't have is 0.
class WaveNumbers {
public:
  void Add(WaveKey key) { _keys.insert(key); }
  void Clear() { _keys.clear(); }

  int GetMaxChapter() const;
  int GetMaxStage(int chapter) const;
  int GetMaxWave(int chapter, int stage) const;

private:
  WaveKey LastUpTo(WaveKey key) const;

  std::set<WaveKey> _keys;
};

}  // namespace Quillora
