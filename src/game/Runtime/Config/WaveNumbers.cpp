/*
 * Answers each "highest number" question with one search in the sorted set, using the largest int
 * for the parts left open.
 */
#include "game/Runtime/Config/WaveNumbers.h"

#include <limits>

namespace Quillora {

namespace {
constexpr int Any = std::numeric_limits<int>::max();
}

int WaveNumbers::GetMaxChapter() const {
  return LastUpTo({Any, Any, Any}).Chapter;
}

int WaveNumbers::GetMaxStage(int chapter) const {
  chapter = WaveKey::NormalizeIndex(chapter);
  // With 1-1-1, 1-2-3 and 2-1-1 stored, chapter 1 finds 1-2-3 and gives 2. Chapter 3 finds 2-1-1,
  // whose chapter differs, and gives 0.
  WaveKey last = LastUpTo({chapter, Any, Any});
  return last.Chapter == chapter ? last.Stage : 0;
}

int WaveNumbers::GetMaxWave(int chapter, int stage) const {
  WaveKey wanted = WaveKey::Normalized(chapter, stage, Any);
  WaveKey last = LastUpTo(wanted);
  return last.Chapter == wanted.Chapter && last.Stage == wanted.Stage ? last.Wave : 0;
}

WaveKey WaveNumbers::LastUpTo(WaveKey key) const {
  auto next = _keys.upper_bound(key);
  return next == _keys.begin() ? WaveKey{0, 0, 0} : *std::prev(next);
}

}  // namespace Quillora
