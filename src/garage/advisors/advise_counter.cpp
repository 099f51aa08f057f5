/*
 * Mirrors four numbers per player between memory and the settings. Setting the player id loads
 * them, and every later change writes all four back at once. An answer to a suggestion sets the
 * interval and the remaining battles together, while the refusal counts decide
 * `GiveBuySuggestion`.
 */
#include "garage/advisors/advise_counter.h"

#include "engine/storage/settings.h"
#include "engine/world/world.h"

namespace {

constexpr char kRefusals[] = "AdviseCounter.refusalAccumulator",
               kInterval[] = "AdviseCounter.suggestionInterval",
               kRefusalsInARow[] = "AdviseCounter.zeroSumHistory",
               kBattlesLeft[] = "AdviseCounter.battlesTillNextAdvise";

}  // namespace

std::string AdviseCounter::KeyFor(std::string_view name) const {
  return fmt::format("{}-{}", _userPublicId, name);
}

void AdviseCounter::SetUserPublicId(std::string id) {
  _userPublicId = std::move(id);
  const Settings& settings = Service<Settings>();
  _refusalAccumulator = settings.GetInt(KeyFor(kRefusals));
  _zeroSumHistory = settings.GetInt(KeyFor(kRefusalsInARow));
  _interval = settings.GetInt(KeyFor(kInterval), 1);
  _battlesTillNextAdvise = settings.GetInt(KeyFor(kBattlesLeft), 1);
}

void AdviseCounter::Store() const {
  Settings& settings = Service<Settings>();
  settings.SetInt(KeyFor(kRefusals), _refusalAccumulator);
  settings.SetInt(KeyFor(kRefusalsInARow), _zeroSumHistory);
  settings.SetInt(KeyFor(kInterval), _interval);
  settings.SetInt(KeyFor(kBattlesLeft), _battlesTillNextAdvise);
  settings.Save();
}

void AdviseCounter::SetBattlesTillNextAdvise(int battles) {
  _battlesTillNextAdvise = battles;
  Store();
}

void AdviseCounter::SetInterval(int battles) {
  _interval = battles;
  Store();
}

void AdviseCounter::ResetRefusalRecords() {
  _zeroSumHistory = _refusalAccumulator = 0;
  Store();
}

void AdviseCounter::RecordAdviceAcceptedInternal() {
  _zeroSumHistory = std::max(_zeroSumHistory - 1, 0);
  // An interval of 10 drops to 7 and one of 2 to 1, while 60 falls straight to the upper bound of
  // 10.
  _battlesTillNextAdvise = _interval = std::clamp(_interval - 3, 1, 10);
  Store();
}

void AdviseCounter::RecordAdviceRefusedInternal() {
  // The cap of 4 is the first value that passes `GiveBuySuggestion`. An acceptance lowers only the
  // other count.
  _refusalAccumulator = std::min(_refusalAccumulator + 1, 4);
  _zeroSumHistory = std::min(_zeroSumHistory + 1, 2);
  // Doubles up to 10 and adds 10 beyond that: refusals starting from 1 give 3, 6, 12, 22 and so
  // on, up to 60.
  _battlesTillNextAdvise = _interval = std::clamp(std::min(2 * _interval, _interval + 10), 3, 60);
  Store();
}
