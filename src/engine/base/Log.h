#pragma once

#include <fmt/format.h>

#include <exception>
#include <functional>
#include <source_location>
#include <string>
#include <string_view>

namespace engine {

class Object;

enum class LogLevel { Info, Warning, Error, Exception };

// The one way to write a line for developers. Lines go to standard error; errors are counted, so that tests
// and scripted runs can demand a clean log. With a `context`, a line also names that object's place in the
// scene.
class Log {
public:
  static void Info(std::string_view text, const Object* context = nullptr);
  static void Warning(std::string_view text, const Object* context = nullptr);
  static void Error(std::string_view text, const Object* context = nullptr);
  // Logs an exception that left a hook, listener, routine or task.
  static void Exception(std::string_view place, const std::exception& error);

  // Lines below this level are dropped. The games raise it once their screens are shown.
  static void SetLevel(LogLevel level);
  // Overrides SetLevel for developers: lines from this level on are always written.
  static void KeepFrom(LogLevel level);

  static int ErrorCount();
  // Also hands every line that is written to `listener`; an empty function stops that.
  static void Listen(std::function<void(LogLevel, std::string_view)> listener);
};

void LogUnexpected(const std::source_location& at);

// Checks what can only be missing or wrong by a programming error: logs an error with file and line, and the
// game plays on. What may well be missing is tested with a plain `if`.
//
//   if (!Expect(_wallet && _tables)) return;
//   const auto* row = _tables->Find(id);
//   if (!row) return;  // many spells have none
inline bool Expect(bool holds, std::source_location at = std::source_location::current()) {
  if (!holds) LogUnexpected(at);
  return holds;
}

}  // namespace engine
