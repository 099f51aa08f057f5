// Between JSON and the game's values, for callers that let a failure end their task.
#pragma once

#include "core/text/format.h"
#include "core/types/unique_id.h"
#include "engine/fields/mapping.h"

// Raises a conversion error that names the path of the first misfit. Null is no flag, number, date
// or id; anything else it reads as empty, so ask for an optional or a pointer to tell it from a
// record.
template <class T>
T DeserializeObject(const Json& json) {
  constexpr bool kNeedsValue =
      std::is_arithmetic_v<T> || std::is_enum_v<T> || OneOf<T, DateTime, UniqueId>;
  if (kNeedsValue && json.IsNull())
    throw InvalidConversionError(fmt::format("Expected {}, found nothing", TypeName<T>()));
  Expected<T> value = FromJson<T>(json);
  if (!value) throw InvalidConversionError(value.error());
  return std::move(*value);
}

namespace ExtensionMethods {

template <class T, class Mapper = std::identity>
Json ToJson(const std::vector<T>& list, Mapper mapper = {}) {
  Json array = Json::Array{};
  for (const T& item : list) array.Add(WriteJson(std::invoke(mapper, item)));
  return array;
}

// Of two keys with the same text, the later one counts.
template <class Map, class KeyMapper = std::identity, class ValueMapper = std::identity>
requires requires { typename Map::mapped_type; }
Json ToJson(const Map& map, KeyMapper keyMapper = {}, ValueMapper valueMapper = {}) {
  Json object = Json::Object{};
  for (const auto& [key, value] : map) {
    object.Set(FormatArgument(std::invoke(keyMapper, key)).ToString(),
               WriteJson(std::invoke(valueMapper, value)));
  }
  return object;
}

}  // namespace ExtensionMethods
