#pragma once

#include <string>
#include <vector>

#include "core/fwd.h"
#include "engine/base/ordered_map.h"

// Names with one or more values each, in the order in which the names came.
class QueryParameters {
 public:
  QueryParameters() = default;
  QueryParameters(std::initializer_list<std::pair<std::string, std::string>> pairs);

  void Add(const std::string& name, std::string value) {
    _values[name].push_back(std::move(value));
  }
  void Add(const QueryParameters& others);
  void Clear() { _values.clear(); }

  bool IsEmpty() const { return _values.empty(); }
  std::vector<std::string> Values(const std::string& name) const { return _values.ValueOr(name); }
  // "a=1&b=x%20y", without the empty values.
  std::string ToString() const;

 private:
  OrderedMap<std::string, std::vector<std::string>> _values;
};
