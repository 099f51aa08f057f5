/*
 * Writes a time span as text and reads it back, with the sign, the days and the fraction optional,
 * and uses that text for JSON.
 */
#include "engine/time/time_span.h"

#include "engine/fields/mapping.h"
#include "engine/time/digit_reader.h"

namespace engine {

std::string TimeSpan::ToString() const {
  const TimeSpan length = _ticks < 0 ? -*this : *this;
  std::string text = _ticks < 0 ? "-" : "";
  if (length.Days() != 0) text += fmt::format("{}.", length.Days());
  text += fmt::format("{:02}:{:02}:{:02}", length.Hours(), length.Minutes(), length.Seconds());
  if (int64_t fraction = length._ticks % kTicksPerSecond) text += fmt::format(".{:07}", fraction);
  return text;
}

std::optional<TimeSpan> TimeSpan::Parse(std::string_view text) {
  DigitReader in(text);
  const bool negative = in.Accept('-');
  TimeSpan span;
  // A point before the first colon ends the days: 1.12:30:00 has them, 12:30:00.5 does not.
  // Without a point, find gives npos, the largest value.
  if (text.find('.') < text.find(':')) {
    // The limit of 10675199 days keeps the product within 64 bits; the additions below stop at the
    // end by themselves.
    span = FromTicks(in.Number(1, 8, Max().Days()) * kTicksPerDay);
    in.Expect('.');
  }
  span += FromHours(in.Number(1, 2, 23));
  in.Expect(':');
  span += FromMinutes(in.Number(1, 2, 59));
  in.Expect(':');
  span += FromSeconds(in.Number(1, 2, 59));
  span += FromTicks(in.Fraction());
  if (!in.ReadAll()) return std::nullopt;
  return negative ? -span : span;
}

void TimeSpan::ReadJson(const Json& json, Reading& reading) {
  const std::optional<TimeSpan> span = Parse(json.AsString());
  if (!span) return reading.Mismatch("a time span like 1.12:30:00", json);
  *this = *span;
}

Json TimeSpan::ToJson() const { return ToString(); }

}  // namespace engine
