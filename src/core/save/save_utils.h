// Common values as nodes of a save. A node of another type loads as the default; one of the right
// type that is too short or names nothing raises an error.
#pragma once

#include "core/save/save_value.h"
#include "engine/math/vectors.h"
#include "engine/time/date_time.h"

namespace Framework::SaveUtils {

SaveValue SaveVector3(Vector3 vector);
Vector3 LoadVector3(const SaveValue& node);

template <class E>
SaveValue SaveEnum(E value) {
  return EnumName(value);
}
template <class E>
E LoadEnum(const SaveValue& node) {
  if (node.GetSaveValueType() != SaveValueType::String) return E{};
  if (const std::optional<E> value = ParseEnum<E>(node.AsString())) return *value;
  throw ArgumentError(fmt::format("The saved name \"{}\" is unknown", node.AsString()));
}

// Both are saved to the millisecond, and also load from a number of ticks. The date must be in UTC.
SaveValue SaveDateTime(DateTime date);
DateTime LoadDateTime(const SaveValue& node, DateTime defaultDate);
SaveValue SaveTimeSpan(TimeSpan span);
TimeSpan LoadTimeSpan(const SaveValue& node);

}  // namespace Framework::SaveUtils

namespace ZRV::Core {
namespace SaveUtils = Framework::SaveUtils;
}
