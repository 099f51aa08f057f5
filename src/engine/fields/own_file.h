#pragma once

#include "engine/fields/mapping.h"

namespace engine {

// Reads a record from one of our own JSON files. An unknown key is a mistake, and a failure names
// the line.
template <class T>
Expected<T> DecodeOwnFile(std::string_view text, std::string_view file) {
  const Expected<Json> json = Json::Parse(text);
  if (!json) return std::unexpected(json.error());
  T value{};
  Reading reading(Reading::UnknownKeys::Refuse);
  reading.Read(value, *json);
  if (auto read = reading.Result(file, text); !read) return std::unexpected(read.error());
  return value;
}

}  // namespace engine
