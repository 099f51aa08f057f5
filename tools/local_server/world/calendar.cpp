/*
 * Turns a time into numbered editions of a schedule by integer arithmetic on the ticks since the
 * first start. `Latest` finds the number, `Numbered` turns a number back into dates, and `Running`
 * and `Ended` build on both.
 */
#include "local_server/world/calendar.h"

namespace LocalServer {
namespace {

// Edition 0 starts here, on a Monday. Stored numbers of editions depend on it.
constexpr DateTime kFirstMonday = DateTime::UnixEpoch().AddDays(19'723);

}  // namespace

UniqueId Period::Id(std::string_view name) const {
  return UniqueId::GenerateName(UniqueId::NamespaceOID, fmt::format("{} {}", name, number));
}

size_t Period::Turn(size_t count) const {
  const auto size = static_cast<int64_t>(count);
  // The second remainder lifts negative numbers: for edition -1 of 3 things, -1 % 3 is -1, and (-1
  // + 3) % 3 gives 2.
  return count == 0 ? 0 : (number % size + size) % size;
}

Period Schedule::Numbered(int64_t number) const {
  const DateTime start = kFirstMonday + offset + TimeSpan::FromTicks(number * every.Ticks());
  return {number, start, start + (lasts > TimeSpan::Zero() ? lasts : every)};
}

Period Schedule::Latest(DateTime now) const {
  if (every <= TimeSpan::Zero()) throw ArgumentError("A schedule's \"every\" must be positive");
  const int64_t elapsed = (now - (kFirstMonday + offset)).Ticks();
  // Division rounds toward zero, so a time before the first start needs one less: half an `every`
  // before it, 0 - 1 gives edition -1.
  return Numbered(elapsed / every.Ticks() - (elapsed % every.Ticks() < 0));
}

std::vector<Period> Schedule::Ended(DateTime now) const {
  std::vector<Period> ended;
  const int64_t latest = Latest(now).number;
  // Where `lasts` exceeds `every`, several recent editions may still run, so each end is checked.
  // Before edition 0 the list stays empty.
  for (int64_t number = 0; number <= latest; ++number)
    if (const Period period = Numbered(number); period.end <= now) ended.push_back(period);
  return ended;
}

std::optional<Period> Schedule::Running(DateTime now) const {
  const Period latest = Latest(now);
  return latest.Contains(now) ? std::optional(latest) : std::nullopt;
}

}  // namespace LocalServer
