/*
 * Describes Orvo::DateTime as a type that is read from and written to text in one format, so that
 * a ConfigTable can have date columns: ConvertData has no case for Kind::Record and passes such
 * cells to FromText.
 */
#include "frameworks/core/ConfigSystem/DateColumn.h"

#include "engine/scene/SceneEvent.h"

namespace engine::detail {

namespace {
constexpr std::string_view Format = "yyyy-MM-dd HH:mm:ss,fff";
}

const Type& MakeType<Orvo::DateTime>::Get() {
  static const Type type = [] {
    Type date = Plain<Orvo::DateTime>("DateTime", Kind::Record);
    date.FromText = [](void* value, std::string_view text) {
      Orvo::DateTime parsed = Orvo::DateUtils::ParseStringToDate(text, Format);
      *static_cast<Orvo::DateTime*>(value) = parsed;
      // An empty cell gives this same value, so it is refused and its row left out.
      return parsed != Orvo::DateUtils::ParseStringToDate("", Format);  // what it gives for no date
    };
    date.ToText = [](const void* value) {
      return Orvo::DateUtils::DateToString(*static_cast<const Orvo::DateTime*>(value), false, Format);
    };
    return date;
  }();
  return type;
}

}  // namespace engine::detail
