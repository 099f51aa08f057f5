/*
 * Collects names with their values and encodes them as one form string; merging appends, so a=1
 * joined by a=2 gives both.
 */
#include "platform/network/query_parameters.h"

#include "engine/net/http_message.h"

QueryParameters::QueryParameters(std::initializer_list<std::pair<std::string, std::string>> pairs) {
  for (const auto& [name, value] : pairs) Add(name, value);
}

void QueryParameters::Add(const QueryParameters& others) {
  for (const auto& [name, values] : others._values) {
    for (const std::string& value : values) Add(name, value);
  }
}

std::string QueryParameters::ToString() const {
  std::vector<std::pair<std::string, std::string>> pairs;
  for (const auto& [name, values] : _values) {
    for (const std::string& value : values) {
      // Empty values are dropped only here, so a collection that is not empty can still give an
      // empty string.
      if (!value.empty()) pairs.emplace_back(name, value);
    }
  }
  return EncodeForm(pairs);
}
