// The player's matches in a round. The client updates the player's own lists at once, and the
// server counts the same.
#include <numeric>

#include "app/session.h"
#include "events/championship/championship_data.h"
#include "events/championship/championship_manager.h"
#include "profile/local_profile.h"

namespace {

using EntryPtr = ChampionshipManager::EntryPtr;

UniqueId OwnId() { return App::UserProfile().PublicId(); }

// Reads one player's list from whichever member of the entry `lists` points to. The result is a
// copy, so changing it leaves the entry untouched. Without an entry it is empty, so the getters
// below need no null check.
template <class T>
std::vector<T> ListIn(const EntryPtr& entry, IdMap<std::vector<T>> ChampionshipEntryData::*lists,
                      UniqueId player) {
  return entry ? (entry.get()->*lists).ValueOr(player) : std::vector<T>();
}

int Total(const std::vector<int>& values) {
  return std::accumulate(values.begin(), values.end(), 0);
}

}  // namespace

using Lists = ChampionshipEntryData;

std::vector<int> ChampionshipManager::GetPlayerScoresById(UniqueId id) const {
  return ListIn(SignedEntry(Kind::Championship), &Lists::playerMatches, id);
}
std::vector<int> ChampionshipManager::GetPlayerBountyWarScoresById(UniqueId id) const {
  return ListIn(SignedEntry(Kind::BountyWar), &Lists::playerMatches, id);
}
std::vector<int> ChampionshipManager::GetPlayerBurntScoresById(UniqueId id) const {
  return ListIn(SignedEntry(Kind::Championship), &Lists::burntMatches, id);
}
std::vector<int> ChampionshipManager::GetBountyWarPlayerBurntScoresById(UniqueId id) const {
  return ListIn(SignedEntry(Kind::BountyWar), &Lists::burntMatches, id);
}
std::vector<int> ChampionshipManager::GetPlayerBountyWarDeathsById(UniqueId id) const {
  return ListIn(SignedEntry(Kind::BountyWar), &Lists::playerMatchesDeaths, id);
}
std::vector<bool> ChampionshipManager::GetPlayerBountyWarDoublesById(UniqueId id) const {
  return ListIn(SignedEntry(Kind::BountyWar), &Lists::playerMatchesDoubles, id);
}

std::vector<int> ChampionshipManager::PlayerScores() const { return GetPlayerScoresById(OwnId()); }
std::vector<int> ChampionshipManager::BountyWarPlayerScores() const {
  return GetPlayerBountyWarScoresById(OwnId());
}
std::vector<int> ChampionshipManager::PlayerBurntScores() const {
  return GetPlayerBurntScoresById(OwnId());
}
std::vector<int> ChampionshipManager::BountyWarPlayerBurntScores() const {
  return GetBountyWarPlayerBurntScoresById(OwnId());
}
std::vector<int> ChampionshipManager::BountyWarPlayerDeaths() const {
  return GetPlayerBountyWarDeathsById(OwnId());
}
std::vector<bool> ChampionshipManager::BountyWarPlayerDoubles() const {
  return GetPlayerBountyWarDoublesById(OwnId());
}

int ChampionshipManager::PlayerScore() const { return Total(PlayerScores()); }
int ChampionshipManager::PlayerBurntScore() const { return Total(PlayerBurntScores()); }

// True only when the list is exactly full. A retry reuses a slot and its burnt score goes to
// another list, so retries do not change this count. Without an entry it is false.
bool ChampionshipManager::MatchesCompleted(Kind kind) const {
  const EntryPtr entry = SignedEntry(kind);
  return entry &&
         std::ssize(ListIn(entry, &Lists::playerMatches, OwnId())) == entry->round.numberOfMatches;
}

int ChampionshipManager::MatchesBurnt(Kind kind) const {
  return static_cast<int>(ListIn(Entry(kind), &Lists::burntMatches, OwnId()).size());
}

// The price depends on how many matches are burnt already: the first retry asks for
// GetBurnCost(0), the second for GetBurnCost(1).
int ChampionshipManager::RetryCost(Kind kind) const {
  const ChampionshipPtr championship = PlayerChampionship(kind);
  return championship ? championship->GetBurnCost(MatchesBurnt(kind)) : 0;
}

// Reserves the slot for a match and leaves its index in _scoreToUpdateIndex, where
// UpdatePlayerScore or UpdateBountyWarPlayerScore picks it up. Both kinds share that one index.
// With numberOfMatches 3, scores {5, 2} become {5, 2, 0} and the index is 2. Scores {5, 2, 7} are
// full, so it is a paid retry: 2 is added to burntMatches and the index is 1. A null result means
// that nothing was booked.
ChampionshipManager::EntryPtr ChampionshipManager::RegisterMatch(Kind kind,
                                                                 const Def<ModeData>& mode) {
  const EntryPtr entry = Entry(kind);
  if (!entry || !mode || entry->championship->mode != mode) return nullptr;
  std::vector<int>& scores = entry->playerMatches[OwnId()];
  const int matches = entry->round.numberOfMatches;
  if (std::ssize(scores) < matches) {
    _scoreToUpdateIndex = static_cast<int>(scores.size());
    scores.push_back(0);
    // These lists run parallel to the scores. A new slot must be added to all three, or the index
    // would point to another match's deaths.
    if (kind == Kind::BountyWar) {
      entry->playerMatchesDeaths[OwnId()].push_back(0);
      entry->playerMatchesDoubles[OwnId()].push_back(entry->IsDoubleBattle());
    }
  } else if (matches > 0) {
    User::LocalProfile& player = App::UserProfile();
    // RetryCost counts burntMatches, so it must be read before the push below. Otherwise the first
    // retry would be charged as the second.
    player.SetHardCurrency(player.HardCurrency() - RetryCost(kind));
    // The list cannot be empty here, since it holds at least `matches` scores. Among equal scores
    // the first is taken. It stays in its slot, so a bad retry cannot make the total worse.
    const auto lowest = std::ranges::min_element(scores);
    entry->burntMatches[OwnId()].push_back(*lowest);
    _scoreToUpdateIndex = static_cast<int>(lowest - scores.begin());
  }
  return entry;
}

ChampionshipManager::EntryPtr ChampionshipManager::RegisterPlayerScore(const Def<ModeData>& mode) {
  return RegisterMatch(Kind::Championship, mode);
}

ChampionshipManager::EntryPtr ChampionshipManager::RegisterPlayerBountyWarScore(
    const Def<ModeData>& mode) {
  return RegisterMatch(Kind::BountyWar, mode);
}

// Keeps the better score: a 2 stays after a retry of 1 and becomes 4 after a retry of 4. The index
// then goes back to -1, so a second call for the same match does nothing.
void ChampionshipManager::UpdatePlayerScore(int score) {
  const EntryPtr entry = SignedEntry(Kind::Championship);
  std::vector<int>* scores = entry ? entry->playerMatches.Find(OwnId()) : nullptr;
  const int slot = _scoreToUpdateIndex;
  if (!scores || slot < 0 || slot >= std::ssize(*scores)) return;
  (*scores)[slot] = std::max((*scores)[slot], score);
  _scoreToUpdateIndex = -1;
}

void ChampionshipManager::UpdateBountyWarPlayerScore(int score, int deaths) {
  const EntryPtr entry = SignedEntry(Kind::BountyWar);
  std::vector<int>* scores = entry ? entry->playerMatches.Find(OwnId()) : nullptr;
  const int slot = _scoreToUpdateIndex;
  if (!scores || slot < 0 || slot >= std::ssize(*scores)) return;
  // The old score is kept aside because the choice of deaths below compares it with the new one.
  const int before = std::exchange((*scores)[slot], std::max((*scores)[slot], score));
  std::vector<int>* allDeaths = entry->playerMatchesDeaths.Find(OwnId());
  if (allDeaths && slot < std::ssize(*allDeaths)) {
    int& known = (*allDeaths)[slot];
    // With no burnt scores there was no retry yet, so the slot holds just the zeros from
    // RegisterMatch: a first match with 0 points and 3 deaths must store 3, not the minimum of 0
    // and 3. On a retry, a better score brings its own deaths, an equal one keeps the fewer, and a
    // lower one changes nothing.
    if (before < score || BountyWarPlayerBurntScores().empty())
      known = deaths;
    else if (before == score)
      known = std::min(known, deaths);
  }
  _scoreToUpdateIndex = -1;
}
