#pragma once

#include <string_view>
#include <unordered_set>

#include "core/types/unique_id.h"
#include "engine/fields/mapping.h"

// Passed to a definition's `Check`, which states the bounds of its fields here. `field` is a
// field's stored name.
class ContentCheck {
 public:
  explicit ContentCheck(Reading& reading) : _reading(reading) {}

  void Expect(bool holds, std::string_view field, std::string_view complaint);
  void AtLeast(std::string_view field, double value, double min);
  void Above(std::string_view field, double value, double bound);
  void Within(std::string_view field, double value, double min, double max);
  // For a reference, a text key or a picture.
  void Required(std::string_view field, const auto& value) {
    Expect(static_cast<bool>(value), field, "is missing");
  }
  // For the id of a record inside a definition. Complains if the id is empty, or was used before in
  // this definition.
  void NestedId(UniqueId id);

  // Runs `Check` of a nested record, or of each one in a list.
  void Record(std::string_view field, const auto& record) {
    Reading::Inside inside(_reading, field);
    record.Check(*this);
  }
  void Records(std::string_view field, const auto& records) {
    Each(field, records, [this](const auto& record) { record.Check(*this); });
  }
  void Each(std::string_view field, const auto& items, auto&& check) {
    Reading::Inside inside(_reading, field);
    for (size_t index = 0; const auto& item : items) {
      Reading::Inside at(_reading, index++);
      check(item);
    }
  }

 private:
  Reading& _reading;
  std::unordered_set<UniqueId> _nestedIds;
};
