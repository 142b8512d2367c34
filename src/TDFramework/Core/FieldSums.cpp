/*
 * Adds one record to another field by field, guided by the type description; with sign -1 it takes
 * a bonus off again.
 */
#include "TDFramework/Core/FieldSums.h"

namespace TD {

using engine::Kind;

void AddFields(const engine::Type& type, void* to, const void* from, int sign) {
  for (const engine::Field& field : type.Fields) {
    const engine::Type& fieldType = field.GetType();
    void* sum = field.In(to);
    const void* value = field.In(from);
    // The casts rely on both pointers being records of `type`. Kinds not listed here are left
    // unchanged in `to`.
    switch (fieldType.What) {
      case Kind::Int32:
        *static_cast<int32_t*>(sum) += sign * *static_cast<const int32_t*>(value);
        break;
      case Kind::Float:
        *static_cast<float*>(sum) += static_cast<float>(sign) * *static_cast<const float*>(value);
        break;
      case Kind::Double:
        *static_cast<double*>(sum) += sign * *static_cast<const double*>(value);
        break;
      default:
        break;
    }
  }
}

}  // namespace TD
