// The editions of championships and their groups. A group is made of real players, and of made-up
// ones in all other places. What those have played follows from the clock, so it is not stored.
#pragma once

#include "local_server/economy/ledger.h"
#include "local_server/features/championships/content.h"
#include "metagame/records/competition/championship_entry.h"

namespace LocalServer {

// One run of a series through both rounds.
struct Edition {
  const ChampionshipSeries& Series() const;
  const ChampionshipVariant& Variant() const;
  const ChampionshipTier* TierOf(UniqueId championship) const;
  UniqueId ChampionshipOf(const ChampionshipTier& tier) const;

  // The rounds count from 0.
  HandlerResponses::ChampionshipRound Round(int index) const;
  DateTime Removal() const { return Round(1).limitDate + Series().shown; }
  DateTime MaxClaim() const { return Removal() + Series().claim; }

  UniqueId id;
  std::string series;
  int variant = 0;
  DateTime start;
  TimeSpan round, settling, pause;
  TimeSpan finals;  // How long they last. Zero stands for the length of the first round.
  // Only the first edition that a server has seen. It has a look of its own.
  bool isOpening = false;
  FIELDS(id, series, variant, start, round, settling, pause, finals, isOpening)

  bool IsBountyWar() const { return Series().bountyWar.has_value(); }
};

// What a player has done in a round, match by match. Burnt scores were given up for a retry.
struct RoundResults {
  std::vector<int> scores, kills, deaths, burntScores, burntKills, burntDeaths;
  std::vector<bool> doubles;  // Of a bounty war: battles that counted twice.
  FIELDS(scores, kills, deaths, burntScores, burntKills, burntDeaths, doubles)
};

struct Contestant {
  UniqueId player, entry;
  std::vector<RoundResults> rounds{2};
  bool claimed = false;
  DateTime claimedAt;
  DateTime toldOut;  // When he first heard that he is not in the final.
  HandlerResponses::ChampionshipExtendBattleInfo loadout;  // Of a bounty war.
  FIELDS(player, entry, rounds, claimed, claimedAt, toldOut, loadout)
};

struct ChampionshipGroup {
  UniqueId id, championship;
  Edition edition;
  std::vector<Contestant> contestants;
  FIELDS(id, championship, edition, contestants)
};

// A player's place in a group.
struct Seat {
  explicit operator bool() const { return group; }
  const ChampionshipTier& Tier() const { return *group->edition.TierOf(group->championship); }

  ChampionshipGroup* group = nullptr;
  Contestant* contestant = nullptr;
};

// The newest edition, or one that a tester has started. Players can join it until its first round
// ends.
Edition OpenEdition(Transaction& transaction, const ChampionshipSeries& series);
// A tester's edition, which starts at once.
void StartEdition(Transaction& transaction, std::string_view eventId, TimeSpan round,
                  TimeSpan pause);

// The player's seat in the edition in which he takes part; none once that is over for him.
Seat SeatOf(Transaction& transaction, UniqueId player, std::string_view series);
Seat SeatWithEntry(Transaction& transaction, UniqueId player, UniqueId entry);
// Gives him a place in a group. An open edition only.
Seat Join(Transaction& transaction, UniqueId player, const Edition& edition, UniqueId championship);
int SignedUp(Transaction& transaction, const Edition& edition, UniqueId championship);
// The gems that the best of a bounty war share; 0 for a championship.
int PoolOf(Transaction& transaction, const Edition& edition, UniqueId championship);
// The final order of the edition before this one, the best first.
std::vector<UniqueId> LastRanking(Transaction& transaction, const Edition& edition);

// A bounty war that is over for the player, and whose result he can still look at. Meanwhile he can
// join the next one.
bool IsPast(Transaction& transaction, const Seat& seat);
// When the result of the player's edition goes out of sight. Whoever comes late sees it as long as
// the others.
DateTime ShownUntil(const Seat& seat);
// The player's client is being told of his entries: he hears that he is out.
void NoteHearing(Transaction& transaction, UniqueId player);
// The player has gone. If that was at once, he may not have read that he is out, and hears of it
// again.
void ForgetHearing(Transaction& transaction, UniqueId player);
// Whether the first round has ended without a place in the final for him.
bool IsOut(Transaction& transaction, const Seat& seat);
// The index of the player's round, 0 or 1. If he has qualified, it is 1 as soon as the second round
// starts.
int RoundOf(Transaction& transaction, const Seat& seat);
// The group's players in one round, the best first, with what they have done up to now.
std::vector<std::pair<UniqueId, RoundResults>> Standings(Transaction& transaction,
                                                         const ChampionshipGroup& group, int round);
// The player's place, from 1; 0 if he is not in that round.
int PlaceOf(Transaction& transaction, const Seat& seat, int round);

}  // namespace LocalServer
