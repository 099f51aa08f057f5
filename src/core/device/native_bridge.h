// Small helpers for calls into the platform.
#pragma once

#include <map>
#include <string>

#include "core/fwd.h"

namespace AndroidUtils {

// What native modules accept of a map of texts: no empty key, no empty value.
template <class Map>
std::map<std::string, std::string> HashMapFromDictionary(const Map& parameters) {
  std::map<std::string, std::string> filled;
  for (const auto& [key, value] : parameters) {
    if (!key.empty() && !value.empty()) filled.emplace(key, value);
  }
  return filled;
}

}  // namespace AndroidUtils

namespace Keychain {

// This platform has no keychain, so there is nothing to clear.
inline void Clear() {}

}  // namespace Keychain
