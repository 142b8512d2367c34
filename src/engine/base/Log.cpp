/*
 * Sends developers' lines to standard error and to a listener if one is set. The logging calls
 * meet in Write, which counts, filters, formats and passes on. The thresholds, the count and the
 * listener are shared by the whole process and last until they are set again.
 */
#include "engine/base/Log.h"

#include <cstdio>
#include <exception>

#include "engine/base/Callback.h"

namespace engine {

namespace {
LogLevel lowest = LogLevel::Info;
LogLevel keptFrom = LogLevel::Exception;
int errors = 0;
std::function<void(LogLevel, std::string_view)> listen;

void Write(LogLevel level, std::string_view text, const Object* context = nullptr) {
  // Counted before the filter, so an error that is too low to be written still raises ErrorCount.
  if (level >= LogLevel::Error) ++errors;
  // Dropped only if below both thresholds: with `lowest` at Error and `keptFrom` at Warning, a
  // warning is written and an info isn't.
  if (level < lowest && level < keptFrom) return;
  // Indexed by the level's number, so the order must follow LogLevel.
  static constexpr const char* names[] = {"info", "warning", "error", "exception"};
  const std::string path = context ? context->Path() : std::string();
  const std::string line =
      fmt::format("{}: {}{}{}\n", names[static_cast<int>(level)], text, path.empty() ? "" : " at ", path);
  std::fwrite(line.data(), 1, line.size(), stderr);  // where the disk is full, the game goes on without it
  if (listen) listen(level, text);
}
}  // namespace

void Log::Info(std::string_view text, const Object* context) {
  Write(LogLevel::Info, text, context);
}
void Log::Warning(std::string_view text, const Object* context) {
  Write(LogLevel::Warning, text, context);
}
void Log::Error(std::string_view text, const Object* context) {
  Write(LogLevel::Error, text, context);
}
void Log::Exception(std::string_view place, const std::exception& error) {
  Write(LogLevel::Exception, fmt::format("{}: {}", place, error.what()));
}
void Log::SetLevel(LogLevel level) {
  lowest = level;
}
void Log::KeepFrom(LogLevel level) {
  keptFrom = level;
}
int Log::ErrorCount() {
  return errors;
}
void Log::Listen(std::function<void(LogLevel, std::string_view)> listener) {
  listen = std::move(listener);
}

void LogUnexpected(const std::source_location& at) {
  // Without a slash, find_last_of gives npos, and npos + 1 wraps to 0: the whole name stays.
  std::string_view file = at.file_name();
  Log::Error(fmt::format("this can't be: {}:{}", file.substr(file.find_last_of('/') + 1), at.line()));
}

void LogEscaped(std::string_view place) {
  try {
    // Rethrows the exception being handled to learn its type; with none in flight this would end
    // the process.
    throw;
  } catch (const std::exception& error) {
    Log::Exception(place, error);
  } catch (...) {
    Write(LogLevel::Exception, fmt::format("{}: something that is no std::exception", place));
  }
}

}  // namespace engine
