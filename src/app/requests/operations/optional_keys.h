#pragma once

#include "core/types/unique_id.h"
#include "engine/json/json.h"

// Leaves out the keys whose value is null: `Given({{"mapId", OrNull(id)}})`.
inline Json::Object Given(Json::Object keys) {
  std::erase_if(keys, [](const auto& key) { return key.value.IsNull(); });
  return keys;
}

inline Json OrNull(UniqueId id) { return id.IsEmpty() ? Json() : Json(id); }
inline Json OrNull(const std::string& text) { return text.empty() ? Json() : Json(text); }
