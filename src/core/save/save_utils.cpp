/*
 * Turns vectors, dates and time spans into arrays of numbers and back. The order of the elements
 * is the format, so each Load function must read the indexes that its Save partner fills. Element
 * access goes through SaveArray, which raises a range error when an array is too short.
 */
#include "core/save/save_utils.h"

namespace Framework::SaveUtils {

SaveValue SaveVector3(Vector3 vector) { return SaveArray{vector.x, vector.y, vector.z}; }

Vector3 LoadVector3(const SaveValue& node) {
  if (!node.AsArray()) return Vector3(0);
  const SaveArray& parts = *node.AsArray();
  return {parts[0].AsFloat(), parts[1].AsFloat(), parts[2].AsFloat()};
}

SaveValue SaveDateTime(DateTime date) {
  if (date.Kind() != DateTimeKind::Utc) throw ArgumentError("DateTime should be UTC", "date");
  return SaveArray{date.Year(),   date.Month(),  date.Day(),        date.Hour(),
                   date.Minute(), date.Second(), date.Millisecond()};
}

DateTime LoadDateTime(const SaveValue& node, DateTime defaultDate) {
  // A bare number is taken as ticks, before the array form is tried.
  if (node.GetSaveValueType() == SaveValueType::Number) return DateTime::FromTicks(node.AsInt64());
  if (!node.AsArray()) return defaultDate;
  const auto part = [&](int index) { return (*node.AsArray())[index].AsInt(); };
  // The milliseconds are added apart, since the constructor is given nothing finer than seconds.
  // All seven elements are needed.
  return DateTime(part(0), part(1), part(2), part(3), part(4), part(5)) +
         TimeSpan::FromMilliseconds(part(6));
}

SaveValue SaveTimeSpan(TimeSpan span) {
  return SaveArray{span.Days(), span.Hours(), span.Minutes(), span.Seconds(), span.Milliseconds()};
}

TimeSpan LoadTimeSpan(const SaveValue& node) {
  // AsInt64 gives zero for a node that is no number, so such a node loads as an empty span.
  if (!node.AsArray()) return TimeSpan::FromTicks(node.AsInt64());
  const auto part = [&](int index) { return (*node.AsArray())[index].AsInt(); };
  // The parts simply add up: [1, 1, 1, 1, 5] gives 90,061 seconds and 5 milliseconds.
  return TimeSpan::FromDays(part(0)) + TimeSpan::FromHours(part(1)) +
         TimeSpan::FromMinutes(part(2)) + TimeSpan::FromSeconds(part(3)) +
         TimeSpan::FromMilliseconds(part(4));
}

}  // namespace Framework::SaveUtils
