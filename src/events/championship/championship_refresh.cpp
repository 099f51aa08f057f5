// What the manager fetches from the server. A failed request changes nothing.
#include "app/clock.h"
#include "app/session.h"
#include "events/championship/championship_data.h"
#include "events/championship/championship_manager.h"
#include "metagame/records/competition/championship_entry.h"
#include "metagame/session/metagame_handler_client.h"

namespace {

// A championship without rounds cannot be shown.
bool IsWhole(const HandlerResponses::Championship& record) {
  const bool whole = record.round1.startDate.IsSet() && record.round2.startDate.IsSet();
  if (!whole) Log::Warning("The championship {} has no rounds", record.id);
  return whole;
}

// The client's idea of the server's time may be some seconds ahead. Whoever asked before midnight
// would miss a sign-up, which lasts a day.
DateTime SafeNow() { return App::ServerTime().AddSeconds(-10); }

std::vector<UniqueId> PlayersOf(const ChampionshipEntryData& entry) {
  std::vector<UniqueId> ids;
  for (const auto& [player, matches] : entry.playerMatches) ids.push_back(player);
  // Whoever is not in the ranking sees his own row all the same.
  const UniqueId player = App::UserProfile().PublicId();
  if (!entry.playerMatches.contains(player)) ids.push_back(player);
  return ids;
}

}  // namespace

// The server does not tell when a championship begins. That may be at midnight (UTC), or when a
// round of the last one ends.
bool ChampionshipManager::IsListOutdated() const {
  const DateTime now = SafeNow();
  const auto hasPassed = [&](DateTime date) { return _listedAt < date && date <= now; };
  return hasPassed(now.Date()) || std::ranges::any_of(_championships, [&](const auto& each) {
           return hasPassed(each->round1.endDate) || hasPassed(each->round2.endDate);
         });
}

void ChampionshipManager::RefreshChampionships() {
  if (!_refreshTask.IsRunning()) _refreshTask = Start(RefreshChampionshipsTask());
}

void ChampionshipManager::RefreshChampionshipEntry() {
  if (!_refreshEntryTask.IsRunning()) _refreshEntryTask = Start(RefreshChampionshipEntryTask());
}

void ChampionshipManager::RefreshRanking() {
  if (!_rankingTask.IsRunning()) _rankingTask = Start(RefreshRankingTask());
}

void ChampionshipManager::TakeEntries(const EntryRecords& records) {
  _currentEntrys = {};
  for (const HandlerResponses::ChampionshipEntry& record : records) {
    if (EntryPtr entry = ParseChampionshipEntry(record))
      _currentEntrys[record.championshipId] = std::move(entry);
  }
}

void ChampionshipManager::DropPastWar(const EntryRecords& records) {
  const auto past =
      std::ranges::find(records, _pastEntry, &HandlerResponses::ChampionshipEntry::id);
  if (past == records.end()) return;
  std::erase_if(_championships, [&](const auto& each) { return each->id == past->championshipId; });
}

Routine ChampionshipManager::RefreshChampionshipsTask() {
  Log::Info("Refreshing championships");
  const DateTime asked = SafeNow();
  const auto request = co_await App::GetMetagameHandlerClient().GetActiveChampionships();
  const auto answer = request->ResultOr(nullptr);
  if (!answer) {
    Log::Warning("No answer about the championships");
    co_return;
  }
  _championships.clear();
  _knowsChampionships = true;
  _listedAt = asked;
  for (const HandlerResponses::Championship& record : answer->championships) {
    if (IsWhole(record)) _championships.push_back(ParseChampionship(record));
  }
  DropPastWar(answer->playerEntrys);
  TakeEntries(answer->playerEntrys);
  if (_championships.empty()) Log::Info("No championships active");
  Log::Info("Refreshed championships");
  ChampionshipsRefreshed.Raise();
  if (!_currentEntrys.empty()) ChampionshipEntryRefreshed.Raise();
  // The ranking of the last war is fetched separately, so that the next refresh does not have to
  // wait for it.
  Stop("HistoryRanking");
  Start("HistoryRanking", RefreshHistoryRankingTask());
}

Routine ChampionshipManager::RefreshChampionshipEntryTask() {
  Log::Info("Refreshing championship entry");
  const auto request = co_await App::GetMetagameHandlerClient().GetPlayerChampionshipEntry();
  const auto answer = request->ResultOr(nullptr);
  if (!answer) co_return;
  const ChampionshipRoundType before = PlayerRound();
  const size_t entries = _currentEntrys.size();
  TakeEntries(*answer);
  if (PlayerRound() != before) _playerRankingData.clear();  // The player is in a new group.
  // If an entry has ended, the next championship must be fetched at once. Otherwise the page would
  // have nothing to show.
  if (_currentEntrys.size() < entries) {
    RefreshChampionships();
    co_return;
  }
  Log::Info("Refreshed championship entry");
  if (!_currentEntrys.empty()) ChampionshipEntryRefreshed.Raise();
}

Routine ChampionshipManager::FetchCards(std::vector<UniqueId> ids, CardMap& cards,
                                        Event<>& refreshed) {
  const auto request = co_await App::GetMetagameHandlerClient().GetPlayersInfosRanking(ids);
  const auto answer = request->ResultOr(nullptr);
  if (!answer) {
    Log::Warning("Failed to get championship ranking");
    co_return;
  }
  cards.clear();
  for (const HandlerResponses::PlayerInfoInRank& card : answer->users) cards[card.publicId] = card;
  if (&cards == &_playerRankingData) _hasFetchedRanking = true;
  Log::Info("Refreshed championship ranking");
  refreshed.Raise();
}

Routine ChampionshipManager::RefreshRankingTask() {
  if (const EntryPtr entry = SignedEntry(Kind::Championship))
    co_await FetchCards(PlayersOf(*entry), _playerRankingData, ChampionshipRankingRefreshed);
  else
    co_await NextFrame{};
  if (const EntryPtr entry = SignedEntry(Kind::BountyWar))
    co_await FetchCards(PlayersOf(*entry), _bountyWarPlayerRankingData,
                        ChampionshipRankingRefreshed);
  else
    co_await NextFrame{};
}

Routine ChampionshipManager::RefreshHistoryRankingTask() {
  const ChampionshipPtr war = BountyWarChampionship();
  if (war && war->historyRank && !war->historyRank->rank.empty())
    co_await FetchCards(war->historyRank->rank, _bountyWarHistoryRankingData,
                        BountyWarChampionshipHistoryRankRefreshed);
}
