#include "events/championship/championship_data.h"

#include "app/clock.h"
#include "engine/base/pending.h"

namespace {

TimeSpan TimeUntil(DateTime date) { return std::max(date - App::ServerTime(), TimeSpan()); }

}  // namespace

bool ChampionshipRoundData::Started() const { return App::ServerTime() >= startDate; }
bool ChampionshipRoundData::Active() const { return Started() && App::ServerTime() < endDate; }
bool ChampionshipRoundData::WaitingResults() const {
  return App::ServerTime() >= endDate && App::ServerTime() < limitDate;
}
TimeSpan ChampionshipRoundData::TimeToStart() const { return TimeUntil(startDate); }
TimeSpan ChampionshipRoundData::TimeToFinish() const { return TimeUntil(endDate); }
TimeSpan ChampionshipRoundData::TimeToClose() const { return TimeUntil(limitDate); }

bool ChampionshipData::Displayable() const {
  return App::ServerTime() >= displayDate && App::ServerTime() < removalDate;
}

Def<TokenData> ChampionshipData::RewardCommanderFragment() const {
  Pending("the bounty war");
  return {};
}

std::string ChampionshipData::RewardCommanderName() const {
  Pending("the bounty war");
  return {};
}

std::vector<UniqueId> ChampionshipData::ActivateTanks() const {
  Pending("the bounty war");
  return {};
}

bool ChampionshipEntryData::PlayerQualified() const {
  Pending("the championships");
  return false;
}

bool ChampionshipEntryData::PlayerDisqualified() const {
  Pending("the championships");
  return false;
}
