/*
 * Makes the picture in two steps over grids of the same size. Each piece first lowers the squared
 * distance of the texels within reach of it, and marks in every row it crosses where the inside
 * begins or ends. Then one run through all texels sums up these marks from left to right, which
 * gives the sign, and packs the signed distance into a byte.
 */
#include "engine/graphics/DistanceField.h"

namespace engine {

std::vector<uint8_t> DrawDistances(const std::vector<OutlinePiece>& outline, int width, int height,
                                   int spread) {
  auto count = static_cast<std::size_t>(width) * static_cast<std::size_t>(height);
  auto reach = static_cast<float>(spread);
  // Starting at the reach caps the distance, so texels that no piece comes near need no extra
  // case.
  std::vector<float> nearest(count, reach * reach);  // squared
  std::vector<int> turns(count, 0);                  // how often the outline goes around, once summed up
  auto row = [&](int y) {
    return static_cast<std::size_t>(height - 1 - y) * static_cast<std::size_t>(width);
  };

  for (const OutlinePiece& piece : outline) {
    Vector2 from = piece.From, way = piece.To - piece.From;
    // A piece of no length would divide by 0; this way `along` is 0 and the distance is that to
    // its point.
    float lengthSquared = std::max(way.LengthSquared(), 1e-12f);
    int left = std::max(0, static_cast<int>(std::min(from.x, piece.To.x) - reach));
    int right = std::min(width, static_cast<int>(std::max(from.x, piece.To.x) + reach) + 1);
    int bottom = std::max(0, static_cast<int>(std::min(from.y, piece.To.y) - reach));
    int top = std::min(height, static_cast<int>(std::max(from.y, piece.To.y) + reach) + 1);
    for (int y = bottom; y < top; ++y) {
      float* distances = &nearest[row(y)];
      float dy = static_cast<float>(y) + 0.5f - from.y;
      for (int x = left; x < right; ++x) {
        float dx = static_cast<float>(x) + 0.5f - from.x;
        float along = Clamp01((dx * way.x + dy * way.y) / lengthSquared);
        float awayX = dx - way.x * along, awayY = dy - way.y * along, away = awayX * awayX + awayY * awayY;
        distances[x] = away < distances[x] ? away : distances[x];
      }
      // Every row that the piece crosses is turned around from there to the right.
      float middle = static_cast<float>(y) + 0.5f;
      // An end exactly on the middle counts as below it, so two pieces that meet there are counted
      // once, and level pieces are left out before the division by way.y.
      if ((from.y <= middle) == (piece.To.y <= middle)) continue;
      float cross = from.x + way.x * (middle - from.y) / way.y - 0.5f;
      // A crossing at x = 2.3 gives 1.8, so texel 2, whose middle is 2.5, is the first one turned.
      // Crossings left of the picture turn the whole row.
      int first = std::clamp(static_cast<int>(std::ceil(cross)), 0, width);
      if (first < width) turns[row(y) + static_cast<std::size_t>(first)] += way.y > 0 ? 1 : -1;
    }
  }

  std::vector<uint8_t> distances(count);
  int turn = 0;
  for (std::size_t i = 0; i < count; ++i) {
    if (i % static_cast<std::size_t>(width) == 0) turn = 0;
    turn += turns[i];
    float distance = std::sqrt(nearest[i]) / reach * 127;
    // With a spread of 8, a texel 4 away gets 192 inside and 65 outside.
    distances[i] = static_cast<uint8_t>(std::clamp(128 + (turn ? distance : -distance) + 0.5f, 0.0f, 255.0f));
  }
  return distances;
}

}  // namespace engine
