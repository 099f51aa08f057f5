/*
 * Turns bounds that do not hold into reports; the number checks and NestedId all go through
 * Expect.
 */
#include "data/content_check.h"

void ContentCheck::Expect(bool holds, std::string_view field, std::string_view complaint) {
  if (holds) return;
  // Has to be a named object, so that the field is still entered when the report is made.
  Reading::Inside inside(_reading, field);
  _reading.Report(std::string(complaint));
}

void ContentCheck::AtLeast(std::string_view field, double value, double min) {
  // Written as a negation so that NaN, which fails each comparison, is reported too.
  if (!(value >= min))
    Expect(false, field, fmt::format("is {:g}, but must be at least {:g}", value, min));
}

void ContentCheck::Above(std::string_view field, double value, double bound) {
  if (!(value > bound))
    Expect(false, field, fmt::format("is {:g}, but must be above {:g}", value, bound));
}

void ContentCheck::Within(std::string_view field, double value, double min, double max) {
  if (value >= min && value <= max) return;
  Expect(false, field, fmt::format("is {:g}, but must be from {:g} to {:g}", value, min, max));
}

void ContentCheck::NestedId(UniqueId id) {
  if (id.IsEmpty()) return Expect(false, "_uniqueId", "is missing");
  // The set lasts as long as this object, so ids are compared across all nested lists checked with
  // it.
  if (!_nestedIds.insert(id).second)
    Expect(false, "_uniqueId", fmt::format("{} is used twice", id));
}
