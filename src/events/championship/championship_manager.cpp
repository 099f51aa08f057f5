// The state of the championships, and the questions about it. The requests are in other files.
#include "events/championship/championship_manager.h"

#include "app/session.h"
#include "app/sync/refresh.h"
#include "data/competitions/championship_rules.h"
#include "events/championship/championship_data.h"
#include "events/championship/championship_records.h"
#include "metagame/records/competition/championship_entry.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(ChampionshipManager);
REFRESH_AFTER_SYNC(Championship, App::RefreshChampionship);

using Kind = ChampionshipManager::Kind;

namespace {

Kind KindOf(const ChampionshipData& championship) {
  return championship.IsBountyWar() ? Kind::BountyWar : Kind::Championship;
}

// Before the player has signed up, a championship runs until its first round has ended.
bool Runs(const ChampionshipManager& championships, Kind kind, const auto& isMeant) {
  // A signed entry decides alone. If the player is signed up for another championship than the one
  // that is meant, the answer is false, and the listed one below is not considered.
  if (const auto entry = championships.SignedEntry(kind))
    return !entry->championship->Closed() && isMeant(*entry->championship);
  // Without an entry, the feature must be unlocked, and only the first listed championship of the
  // kind is tested.
  const auto base = championships.Base(kind);
  return App::UserProfile().UnlockedChampionship() && base && !base->round1.Finished() &&
         isMeant(*base);
}

}  // namespace

void App::RefreshChampionship() { ChampionshipManager().RefreshChampionships(); }

void ChampionshipManager::OnCreated() {
  // The ranking depends on who is in the player's group, so it is requested again after each
  // refresh of the entry and after each sign-up.
  ChampionshipEntryRefreshed.Bind(this, &ChampionshipManager::RefreshRanking);
  PlayerSignedUpInChampionship.Bind(this, [this](UniqueId) { RefreshRanking(); });
}

std::vector<ChampionshipManager::ChampionshipPtr> ChampionshipManager::NormalChampionships() const {
  std::vector<ChampionshipPtr> normal;
  std::ranges::copy_if(_championships, std::back_inserter(normal),
                       [](const auto& each) { return !each->IsBountyWar(); });
  return normal;
}

// If several of a kind are listed, the first one wins, so the order of `_championships` decides
// which one the rest of the client sees.
ChampionshipManager::ChampionshipPtr ChampionshipManager::Base(Kind kind) const {
  const auto found = std::ranges::find_if(
      _championships, [kind](const auto& each) { return KindOf(*each) == kind; });
  return found == _championships.end() ? nullptr : *found;
}

ChampionshipManager::ChampionshipPtr ChampionshipManager::GetById(UniqueId id) const {
  const auto found =
      std::ranges::find(_championships, id, [](const auto& each) { return each->id; });
  return found == _championships.end() ? nullptr : *found;
}

bool ChampionshipManager::IsBountyWar(UniqueId championshipId) const {
  const auto championship = GetById(championshipId);
  return championship && championship->IsBountyWar();
}

bool ChampionshipManager::HasActive(Kind kind) const {
  const auto championship = Base(kind);
  return championship && championship->Displayable();
}

bool ChampionshipManager::ChampionshipRunningByEventId(std::string_view eventId) const {
  return Runs(*this, Kind::Championship,
              [=](const auto& each) { return each.eventId.contains(eventId); });
}

bool ChampionshipManager::ChampionshipRunningById(UniqueId id) const {
  return Runs(*this, Kind::BountyWar, [=](const auto& each) { return each.id == id; });
}

ChampionshipManager::EntryPtr ChampionshipManager::Entry(Kind kind) const {
  for (const auto& [championship, entry] : _currentEntrys) {
    // The championship is used without a check, so an entry without one must never get into
    // `_currentEntrys`. `ParseChampionshipEntry` can return null, which has to be filtered out
    // before storing.
    if (KindOf(*entry->championship) == kind) return entry;
  }
  return nullptr;
}

// An entry may exist without counting as a sign-up: its group must have at least one player, and
// it must still be displayable. Most questions about the player's standing go through here, so
// they fall back to null, `None`, 0 or an empty list once the entry is no longer displayable.
ChampionshipManager::EntryPtr ChampionshipManager::SignedEntry(Kind kind) const {
  EntryPtr entry = Entry(kind);
  return entry && entry->playerCount >= 1 && entry->Displayable() ? entry : nullptr;
}

ChampionshipManager::ChampionshipPtr ChampionshipManager::PlayerChampionship(Kind kind) const {
  const EntryPtr entry = SignedEntry(kind);
  return entry ? entry->championship : nullptr;
}

ChampionshipRoundType ChampionshipManager::PlayerRound(Kind kind) const {
  const EntryPtr entry = SignedEntry(kind);
  return entry ? entry->round.type : ChampionshipRoundType::None;
}

bool ChampionshipManager::HasPrizesToClaim(Kind kind) const {
  const EntryPtr entry = SignedEntry(kind);
  return entry && entry->HasRewardsToClaim();
}

// True when the player has nothing left to do in the war: he has collected his prize, or was
// eliminated in the first round. Even then it waits until the second round's results are final.
bool ChampionshipManager::BountyWarResultDisplay() const {
  const EntryPtr entry = SignedEntry(Kind::BountyWar);
  const auto war = BountyWarChampionship();
  const bool isOver =
      entry && (entry->claimedRewards || (entry->round.type == ChampionshipRoundType::Round1 &&
                                          entry->PlayerDisqualified()));
  return isOver && war && war->round2.Closed();
}

ChampionshipManager::ChampionshipPtr ChampionshipManager::NextBountyWar() const {
  // This is the first listed war, so the next one must be another record whose first round is
  // running.
  const auto past = BountyWarChampionship();
  const auto next = std::ranges::find_if(_championships, [&](const auto& each) {
    return each->IsBountyWar() && each != past && each->Signable();
  });
  return next == _championships.end() ? nullptr : *next;
}

void ChampionshipManager::GoToNextBountyWar() {
  const EntryPtr entry = BountyWarChampionshipEntry();
  // Without a war to turn to, nothing is dropped, and the player keeps looking at the last result.
  if (!entry || !NextBountyWar()) return;
  _pastEntry = entry->Id;
  // `entry` is a shared pointer of its own, so the entry and its championship survive both
  // erasures. With the old war gone from the list, `Base` returns the next one at once, before the
  // refresh has been answered.
  std::erase(_championships, entry->championship);
  _currentEntrys.erase(entry->championship->id);
  RefreshChampionships();
}

ChampionshipManager::Ranking ChampionshipManager::RankingOf(Kind kind) const {
  const EntryPtr entry = SignedEntry(kind);
  return entry ? entry->ranking : Ranking();
}

int ChampionshipManager::PlayerRankingPosition(Kind kind) const {
  // This takes the plain entry, so a position can be returned even when `SignedEntry` gives null.
  const EntryPtr entry = Entry(kind);
  return entry ? entry->GetPlayerPosition(App::UserProfile().PublicId()) : kUnranked;
}

int ChampionshipManager::BountyWarLocalPlayerRanking() const {
  const EntryPtr entry = SignedEntry(Kind::BountyWar);
  if (!entry) return kUnranked;
  // `BuildRanking` leaves the local player out when his place is beyond the listed ones, so a
  // search would find nothing. With an `ownRank` of 350 the answer is 350; with 40 it is his
  // position in the ranking.
  if (entry->ownRank > ChampionshipEntryData::MaxBountyWarListCount) return entry->ownRank;
  return entry->GetPlayerPosition(App::UserProfile().PublicId());
}

int ChampionshipManager::CurrentNumberOfQualified(Kind kind) const {
  const EntryPtr entry = SignedEntry(kind);
  // This follows the current size of the ranking, so it can change when the ranking is rebuilt.
  return entry ? ChampionshipRules::Qualified(static_cast<int>(entry->ranking.size())) : 0;
}

const HandlerResponses::PlayerInfoInRank* ChampionshipManager::RankingInfo(
    Kind kind, UniqueId publicId) const {
  const auto found = Cards(kind).find(publicId);
  return found == Cards(kind).end() ? nullptr : &found->second;
}

const HandlerResponses::PlayerInfoInRank* ChampionshipManager::GetBountyWarHistoryRankingInfo(
    UniqueId publicId) const {
  const auto found = _bountyWarHistoryRankingData.find(publicId);
  return found == _bountyWarHistoryRankingData.end() ? nullptr : &found->second;
}

const std::map<UniqueId, HandlerResponses::PlayerInfoInRank>* ChampionshipManager::RankingData()
    const {
  // Null means that the ranking has not been fetched, while an empty map means that it was fetched
  // without cards.
  return _hasFetchedRanking ? &_playerRankingData : nullptr;
}

void ChampionshipManager::UpdateChampionshipById(const ChampionshipInfo::MessageInfo& info) {
  const auto championship = GetById(info.championshipId);
  if (!championship) return;
  // A message without a number of sign-ups leaves the old one in place. The pool has no such
  // marker, and is always overwritten.
  if (info.signUpNumber) championship->signUpNumber = *info.signUpNumber;
  championship->costPool = info.costPool;
  // The event carries no id, so it is raised only for the war that `Base` returns. A message about
  // the next war still updates its record, but does not move the counters.
  if (championship == BountyWarChampionship()) ChampionshipInfoRefreshed.Raise(info.costPool);
}

ChampionshipManager::ChampionshipPtr ChampionshipManager::ParseChampionship(
    const HandlerResponses::Championship& record) const {
  return ChampionshipRecords::Parse(record);
}

ChampionshipManager::EntryPtr ChampionshipManager::ParseChampionshipEntry(
    const HandlerResponses::ChampionshipEntry& record) const {
  // The championship is looked up among those already held, so the list of championships has to be
  // stored before its entries are parsed.
  return ChampionshipRecords::Parse(record, GetById(record.championshipId));
}
