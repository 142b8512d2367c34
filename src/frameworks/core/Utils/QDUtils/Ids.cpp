/*
 * Makes MD5 sums and random identifiers as text. MD5Sum pads its input to whole blocks of 64 bytes
 * and runs them through Md5Block in order, each one changing the state that the next starts from.
 * Both identifier functions draw 16 fresh bytes from NewUuid and differ just in how they write
 * them.
 */
#include <fmt/format.h>

#include <array>
#include <bit>
#include <cmath>
#include <random>

#include "frameworks/core/Utils/QDUtils/Texts.h"

namespace Orvo::QDUtils {

namespace {

using Uuid = std::array<uint8_t, 16>;

Uuid NewUuid() {
  std::random_device random;  // not a generator that somebody could seed
  Uuid bytes;
  for (uint8_t& byte : bytes) byte = static_cast<uint8_t>(random());
  bytes[6] = static_cast<uint8_t>((bytes[6] & 0x0F) | 0x40);  // version 4
  // The top two bits become 10, the mark of the standard layout, so this byte's first digit is 8,
  // 9, a or b.
  bytes[8] = static_cast<uint8_t>((bytes[8] & 0x3F) | 0x80);
  return bytes;
}

// Four turns for each round of 16 steps, used in rotation: step 17 takes entry 5, which is 9.
constexpr int Md5Turns[] = {7, 12, 17, 22, 5, 9, 14, 20, 4, 11, 16, 23, 6, 10, 15, 21};

void Md5Block(const unsigned char* block, std::array<uint32_t, 4>& state) {
  uint32_t words[16];
  for (int i = 0; i < 16; ++i) {
    const unsigned char* b = block + i * 4;
    // The lowest byte comes first. The last one is widened before its shift, as it could otherwise
    // reach the sign bit of an int.
    words[i] = static_cast<uint32_t>(b[0] | b[1] << 8 | b[2] << 16) | static_cast<uint32_t>(b[3]) << 24;
  }
  // These are copies: the old state is still needed for the sums at the end.
  auto [a, b, c, d] = state;
  for (int i = 0; i < 64; ++i) {
    uint32_t mix;
    int word;
    switch (i / 16) {
      case 0:
        mix = (b & c) | (~b & d);
        word = i;
        break;
      case 1:
        mix = (d & b) | (~d & c);
        word = 5 * i + 1;
        break;
      case 2:
        mix = b ^ c ^ d;
        word = 3 * i + 5;
        break;
      default:
        mix = c ^ (b | ~d);
        word = 7 * i;
        break;
    }
    // The table of constants is calculated here from the sine of the step's number, in radians.
    auto constant = static_cast<uint32_t>(std::floor(std::abs(std::sin(i + 1.0)) * 4294967296.0));
    uint32_t sum = a + mix + constant + words[word % 16];
    a = d;
    d = c;
    c = b;
    b += std::rotl(sum, Md5Turns[i / 16 * 4 + i % 4]);
  }
  state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d};
}

}  // namespace

std::string MD5Sum(std::string_view strToEncrypt) {
  std::string text(strToEncrypt);
  // One marking byte, zeros up to 56 and eight bytes of length fill the last block. 55 characters
  // still fit into one block, 56 need two.
  text += '\x80';
  while (text.size() % 64 != 56) text += '\0';
  uint64_t bits = strToEncrypt.size() * 8;
  for (int i = 0; i < 8; ++i) text += static_cast<char>(bits >> 8 * i);

  std::array<uint32_t, 4> state{0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476};
  for (size_t at = 0; at < text.size(); at += 64) {
    Md5Block(reinterpret_cast<const unsigned char*>(text.data()) + at, state);
  }
  std::string sum;
  for (uint32_t part : state) {
    for (int i = 0; i < 4; ++i) sum += fmt::format("{:02x}", part >> 8 * i & 0xFF);
  }
  return sum;
}

// Dashes after 4, 6, 8 and 10 bytes give groups of 8, 4, 4, 4 and 12 digits.
std::string CreatLongUID() {
  std::string text;
  Uuid uuid = NewUuid();
  for (size_t i = 0; i < uuid.size(); ++i) {
    if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
    text += fmt::format("{:02x}", uuid[i]);
  }
  return text;
}

std::string CreatShortUID() {
  // Base64 with two other signs that may stand in addresses and file names.
  constexpr std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
  std::string text;
  uint32_t bits = 0;
  int count = 0;
  for (uint8_t byte : NewUuid()) {
    // Older bits may run out at the top: just the lowest `count` are still to be written.
    bits = bits << 8 | byte;
    for (count += 8; count >= 6; count -= 6) text += digits[bits >> (count - 6) & 63];
  }
  // 128 bits make 21 digits and leave two bits, which are filled up with zeros to a 22nd.
  return text + digits[bits << (6 - count) & 63];
}

}  // namespace Orvo::QDUtils
