#pragma once

namespace engine {

// std::from_chars for fractions, which the phones' standard library lacks. Answers where the number ends;
// `from` if there is none, or none of this size.
const char* ReadNumber(const char* from, const char* to, float& value);
const char* ReadNumber(const char* from, const char* to, double& value);

}  // namespace engine
