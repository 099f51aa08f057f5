/*
 * Keeps the groups of all championship editions, decides which edition is open, seats players and
 * ranks a group for either round. Groups and testers' editions lie in one shared record, which
 * AllOf prunes each time it hands it out. OpenEdition picks a tester's edition or works one out
 * from the calendar, and Join copies it into a new group when the existing ones are full. A Seat
 * points into that record. Questions about a seat, such as IsOut or RoundOf, end in Standings,
 * which ranks anew on each call from stored results, seeded random numbers and the clock.
 */
#include "local_server/features/championships/championships.h"

#include <numeric>

#include "data/competitions/championship_rules.h"
#include "engine/math/random.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/pauses.h"

namespace LocalServer {
namespace {

// Serves both IsOver and ForgetHearing. With one limit for both, a player whose news can still be
// taken back also still has his seat.
constexpr TimeSpan kFarewell = TimeSpan::FromMinutes(2);

// This championship has a picture of its own in the client.
constexpr UniqueId kOpeningId = "439342fb-8d27-4dfa-8a79-9d116561faef"_id;

// New groups go to the end, so searches that want the newest run backwards. A Seat holds pointers
// into these vectors: adding or erasing groups or contestants can leave it pointing elsewhere.
struct Championships {
  static constexpr char kKey[] = "championships";
  std::vector<ChampionshipGroup> groups;
  std::vector<Edition> byTesters;
  FIELDS(groups, byTesters)
};

// The first edition that this server has seen of each series.
struct Openings {
  static constexpr char kKey[] = "championshipOpenings";
  // From a series' name to the number of its calendar period. OpenEdition writes it once for each
  // series and then just compares.
  TextMap<int64_t> editions;
  FIELDS(editions)
};

// Burnt scores are left out of the sums. The last value is the number of matches played so far.
ChampionshipRules::Standing StandingOf(UniqueId player, const RoundResults& results) {
  const auto sum = [](const std::vector<int>& values) {
    return std::accumulate(values.begin(), values.end(), 0);
  };
  return {player, sum(results.scores), sum(results.kills), sum(results.deaths),
          static_cast<int>(results.scores.size())};
}

// The same group, player and round give the same seed, so made-up results need no storage. Another
// text format here would change the results of groups that are already playing.
int SeedOf(UniqueId group, UniqueId player, int round) {
  return UniqueId::GenerateName(group, fmt::format("{} {}", player, round)).GetHashCode();
}

// The matches are spread over the round. The better players score more.
RoundResults MadeUpResults(const ChampionshipGroup& group, UniqueId player, int round,
                           DateTime now) {
  const HandlerResponses::ChampionshipRound times = group.edition.Round(round);
  const std::vector<int>& byPlace = group.edition.Variant().rankScore;
  // The order of the draws is part of the result: one for skill, then luck, moment and deaths for
  // each match. As time passes, matches are added at the end and the earlier ones stay as they
  // were.
  Random random(SeedOf(group.id, player, round));
  const float skill = random.Value();
  RoundResults results;
  for (int match = 0; match < times.numberOfMatches; ++match) {
    const float luck = random.Value(), moment = random.Range(0.02f, 0.9f);
    // Match 3 of 10 with moment 0.5 gives 0.35, so in a round of 20 hours it counts from 7 hours
    // after the start. Since moment stays below 1, matches keep their order, and the first one
    // still to come ends the loop.
    const float share = (static_cast<float>(match) + moment) / times.numberOfMatches;
    if (now < times.startDate +
                  TimeSpan::FromSeconds(share * (times.endDate - times.startDate).TotalSeconds()))
      break;
    // Skill 0.5 and luck 0.5 make 2 + 1.7 = 3.7, cut to 3 kills.
    const int kills = static_cast<int>(skill * 4 + luck * 3.4f);
    // More kills mean a better place: 7 kills give index 0, 3 give index 4. The clamp keeps few
    // kills on the last entry of a short table. With an empty table the index goes unused and the
    // kills are the score.
    const int place = std::clamp(7 - kills, 0, std::max<int>(std::ssize(byPlace) - 1, 0));
    results.scores.push_back(byPlace.empty() ? kills : byPlace[place]);
    results.kills.push_back(kills);
    results.deaths.push_back(random.Range(1, 7));
  }
  return results;
}

// The made-up players are shuffled by the group's id, so a group gets the same ones each time.
// Real players take places from the end of that list: when one joins, the last made-up player
// drops out and the others stay.
std::vector<UniqueId> MembersOf(const ChampionshipGroup& group) {
  std::vector<UniqueId> members;
  for (const MadeUpPlayer& player : MadeUpPlayers()) members.push_back(player.id);
  Random random(group.id.GetHashCode());
  // Goes down from the last place and swaps each with one at or before it. This relies on Range
  // leaving out its upper bound.
  for (int i = static_cast<int>(members.size()) - 1; i > 0; --i)
    std::swap(members[i], members[random.Range(0, i + 1)]);
  // With 20 places and 3 real players, 17 made-up ones remain. The sizes are unsigned, so the
  // comparison below keeps the difference from wrapping around when there are more real players
  // than places.
  const size_t players = group.edition.Series().players, real = group.contestants.size();
  members.resize(std::min(members.size(), players > real ? players - real : 0));
  for (const Contestant& contestant : group.contestants) members.push_back(contestant.player);
  return members;
}

// The player has not come back for his prize or for the news that he is out, or he still looks at
// the result.
bool IsAwaited(const Transaction& transaction, ChampionshipGroup& group, Contestant& contestant) {
  // A claimed prize and the news of being out are the two ways in which a player learns his
  // result.
  const bool knowsResult = contestant.claimed || contestant.toldOut.IsSet();
  return !knowsResult || transaction.now <= ShownUntil({&group, &contestant});
}

// The next edition shows the group's ranking until its own removal. After that the group is kept as
// long as any of its players needs it.
bool IsForgotten(Transaction& transaction, ChampionshipGroup& group) {
  // One more period after the removal, during which LastRanking can still find the group.
  if (transaction.now <= group.edition.Removal() + group.edition.Series().schedule.every)
    return false;
  // After the last claim date the group goes, whoever is still awaited. Before it, one awaited
  // player is enough to keep the group.
  return transaction.now > group.edition.MaxClaim() ||
         std::ranges::none_of(group.contestants, [&](Contestant& contestant) {
           return IsAwaited(transaction, group, contestant);
         });
}

// Erasing moves the groups behind the gap, so fetch a Seat again after a call that may come
// through here.
Championships& AllOf(Transaction& transaction) {
  auto& all = transaction.Shared<Championships>();
  std::erase_if(all.groups,
                [&](ChampionshipGroup& group) { return IsForgotten(transaction, group); });
  std::erase_if(all.byTesters,
                [&](const Edition& edition) { return transaction.now > edition.Removal(); });
  return all;
}

bool IsOver(Transaction& transaction, const Seat& seat) {
  // A past bounty war stays visible even after its prize is claimed, so this must come before the
  // check of the claim.
  if (IsPast(transaction, seat)) return false;
  const Edition& edition = seat.group->edition;
  if (seat.contestant->claimed || transaction.now > edition.MaxClaim()) return true;
  // A player who is out can still see his group until the final has begun, or for a moment if he
  // comes later. However late that is, he hears of it.
  const DateTime told = seat.contestant->toldOut;
  // If the final starts at 12:00, a player told at 11:00 loses his seat just after 12:00, and one
  // told at 12:30 just after 12:32. IsOut ranks the whole group, so it comes last.
  return transaction.now > edition.Round(1).startDate && told.IsSet() &&
         transaction.now > told + kFarewell && IsOut(transaction, seat);
}

template <class Matches>
Seat FindSeat(Transaction& transaction, UniqueId player, const Matches& matches) {
  Championships& all = AllOf(transaction);
  // Backwards, so that a player who is in several groups gets the one created last.
  for (auto group = all.groups.rbegin(); group != all.groups.rend(); ++group) {
    for (Contestant& contestant : group->contestants) {
      if (contestant.player == player && matches(*group, contestant)) return {&*group, &contestant};
    }
  }
  return {};
}

}  // namespace

const ChampionshipSeries& Edition::Series() const {
  const auto& all = ContentOf<ChampionshipContent>().series;
  const auto found = std::ranges::find(all, series, &ChampionshipSeries::name);
  // Editions store the name of their series, and AllOf asks each stored group for its dates. A
  // name therefore has to stay in the content for as long as editions with it are kept.
  if (found == all.end()) throw Refusal{"there is no such series of championships"};
  return *found;
}

const ChampionshipVariant& Edition::Variant() const {
  const auto& variants = Series().variants;
  // The remainder keeps a stored index valid when the list of variants gets shorter. The list must
  // not be empty.
  return variants.at(variant % variants.size());
}

UniqueId Edition::ChampionshipOf(const ChampionshipTier& tier) const {
  // Compares addresses, so the tier must be a reference into the content; a copy of the first tier
  // would get an ordinary id.
  if (isOpening && &tier == &Series().tiers.front()) return kOpeningId;
  return UniqueId::GenerateName(id, fmt::format("tier {}", tier.tier));
}

const ChampionshipTier* Edition::TierOf(UniqueId championship) const {
  const auto& tiers = Series().tiers;
  // Ids are derived from the edition and the tier's number, so the way back is to derive each
  // tier's id again and compare.
  const auto found = std::ranges::find(
      tiers, championship, [this](const ChampionshipTier& tier) { return ChampionshipOf(tier); });
  return found == tiers.end() ? nullptr : &*found;
}

HandlerResponses::ChampionshipRound Edition::Round(int index) const {
  // The pause counts from the end of the first round and includes the settling time; it is not
  // added to it.
  const DateTime begin = index == 0 ? start : start + round + pause;
  // The condition covers both cases before the question mark: the first round, or a final without
  // a length of its own, lasts as long as the first round.
  const DateTime end = begin + (index == 0 || finals == TimeSpan::Zero() ? round : finals);
  const int players = Series().players;
  const int finalists = ChampionshipRules::Qualified(players);
  return {.startDate = begin,
          .endDate = end,
          .limitDate = end + settling,
          .numberOfPlayers = index == 0 ? players : finalists,
          .numberOfMatches = Series().matches,
          .numberOfQualified = index == 0 ? finalists : 0};
}

Edition OpenEdition(Transaction& transaction, const ChampionshipSeries& series) {
  // A tester's edition goes before the calendar while its first round lasts; of several, the one
  // started last wins.
  for (const Edition& edition : AllOf(transaction).byTesters | std::views::reverse) {
    if (edition.series == series.name && transaction.now <= edition.Round(0).endDate)
      return edition;
  }
  const Period period = WithPauses(series.schedule).Latest(transaction.now);
  auto& openings = transaction.Shared<Openings>().editions;
  // The first call for a series fixes its opening period. Later calls in that period still see the
  // opening, those in later periods do not.
  if (!openings.contains(series.name)) openings[series.name] = period.number;
  // The id follows from the period, so each call within a period describes the same edition.
  // Periods 10 and 11 both halve to 5 and share a variant. With periods of 7 days and a pause of 1
  // hour, the final starts 1 hour into day 8 and ends with day 14.
  return {.id = period.Id(series.name),
          .series = series.name,
          // Each variant comes twice in a row. Without pauses between the editions, finalists can
          // join every second one only, and shall meet all variants too.
          .variant = static_cast<int>(Period{period.number / 2}.Turn(series.variants.size())),
          .start = period.start,
          .round = period.end - period.start,
          .settling = series.settling,
          .pause = series.pause,
          // The pause is taken from the finals, so that an edition lasts whole days.
          .finals = period.end - period.start - series.pause,
          .isOpening = openings[series.name] == period.number &&
                       &series == &ContentOf<ChampionshipContent>().series.front()};
}

void StartEdition(Transaction& transaction, std::string_view eventId, TimeSpan round,
                  TimeSpan pause) {
  if (round <= TimeSpan::Zero() || pause < TimeSpan::Zero()) throw Refusal{"no time to play"};
  for (const ChampionshipSeries& series : ContentOf<ChampionshipContent>().series) {
    // The first series that has a variant with this event id is taken.
    const auto variant = std::ranges::find(series.variants, eventId, &ChampionshipVariant::eventId);
    if (variant == series.variants.end()) continue;
    // No period stands behind this edition, so its id is random. Settling takes half the pause:
    // with 10 minutes, results are final after 5 and the final starts after 10. The length of the
    // finals stays zero, which makes them as long as the first round.
    AllOf(transaction)
        .byTesters.push_back({.id = UniqueId::Generate(),
                              .series = series.name,
                              .variant = static_cast<int>(variant - series.variants.begin()),
                              .start = transaction.now,
                              .round = round,
                              .settling = TimeSpan::FromTicks(pause.Ticks() / 2),
                              .pause = pause});
    return;
  }
  throw Refusal{"there is no such championship"};
}

Seat SeatOf(Transaction& transaction, UniqueId player, std::string_view series) {
  const Seat seat = FindSeat(transaction, player, [&](const ChampionshipGroup& group, const auto&) {
    return group.edition.series == series;
  });
  // Just the newest group of the series is looked at. If that is over for the player, he gets an
  // empty seat, even if an older group is still kept.
  return seat && !IsOver(transaction, seat) ? seat : Seat();
}

// Unlike SeatOf, this also finds a seat that is over, as long as its group is kept.
Seat SeatWithEntry(Transaction& transaction, UniqueId player, UniqueId entry) {
  return FindSeat(transaction, player, [entry](const auto&, const Contestant& contestant) {
    return contestant.entry == entry;
  });
}

Seat Join(Transaction& transaction, UniqueId player, const Edition& edition,
          UniqueId championship) {
  auto& groups = AllOf(transaction).groups;
  // Counts real players alone, since made-up ones give way. The caller must make sure that the
  // player has no place yet: a second call would add him again.
  auto group = std::ranges::find_if(groups, [&](const ChampionshipGroup& each) {
    return each.championship == championship &&
           std::ssize(each.contestants) < edition.Series().players;
  });
  if (group == groups.end())
    group = groups.insert(groups.end(), {UniqueId::Generate(), championship, edition, {}});
  // Adding a contestant can move the others of the group, which makes earlier Seats in it invalid.
  Contestant& contestant = group->contestants.emplace_back();
  contestant.player = player;
  contestant.entry = UniqueId::Generate();
  return {&*group, &contestant};
}

int SignedUp(Transaction& transaction, const Edition& edition, UniqueId championship) {
  const auto groups =
      std::ranges::count(AllOf(transaction).groups, championship, &ChampionshipGroup::championship);
  // Each group counts as full, because made-up players fill it: two groups of 20 make 40. Before
  // anyone joins, it is one group's worth, so 20.
  return edition.Series().players * std::max<int>(static_cast<int>(groups), 1);
}

int PoolOf(Transaction& transaction, const Edition& edition, UniqueId championship) {
  // At 5 gems per player and two groups of 20, the pool is 200. It grows in steps, whenever a new
  // group is opened.
  return edition.IsBountyWar() ? edition.Series().bountyWar->poolPerPlayer *
                                     SignedUp(transaction, edition, championship)
                               : 0;
}

// A group of the last edition that a player was in, or else one of made-up players.
std::vector<UniqueId> LastRanking(Transaction& transaction, const Edition& edition) {
  const auto& groups = AllOf(transaction).groups;
  // Searches from the newest group for one whose final has settled, whoever played in it.
  const auto last =
      std::ranges::find_if(groups | std::views::reverse, [&](const ChampionshipGroup& group) {
        return group.edition.series == edition.series &&
               group.edition.Round(1).limitDate < transaction.now;
      });
  ChampionshipGroup group;
  if (last != std::ranges::rend(groups)) {
    group = *last;
  } else {
    const ChampionshipSeries& series = edition.Series();
    // With periods back to back, an edition plays its final during the next period. If the latest
    // is 10, edition 9 is in its final and 8 may still be settling, so 7 is the first that is
    // surely finished.
    const int64_t number = WithPauses(series.schedule).Latest(transaction.now).number - 3;
    const Period before = WithPauses(series.schedule).Numbered(number);
    group.edition = edition;
    // The group's id seeds both its members and their results, so everyone who asks during a
    // period sees the same ranking.
    group.edition.id = group.id = before.Id(series.name);
    group.edition.start = before.start;
    group.edition.round = before.end - before.start;
  }
  std::vector<UniqueId> ids;
  for (const auto& [player, results] : Standings(transaction, group, 1))
    ids.push_back(transaction.PublicIdOf(player));
  return ids;
}

std::vector<std::pair<UniqueId, RoundResults>> Standings(Transaction& transaction,
                                                         const ChampionshipGroup& group,
                                                         int round) {
  std::vector<UniqueId> members;
  if (round == 0) {
    members = MembersOf(group);
  } else {
    // The finalists are the best of the first round as it stands now. Until that round has settled
    // they can still change, which is why IsOut waits for its limit date.
    for (const auto& [player, results] : Standings(transaction, group, 0))
      members.push_back(player);
    members.resize(ChampionshipRules::Qualified(static_cast<int>(members.size())));
  }
  std::vector<std::pair<UniqueId, RoundResults>> standings;
  for (const UniqueId player : members) {
    // Real players have stored results; those of the others are made up to the present moment.
    const auto real = std::ranges::find(group.contestants, player, &Contestant::player);
    standings.emplace_back(player, real == group.contestants.end()
                                       ? MadeUpResults(group, player, round, transaction.now)
                                       : real->rounds.at(round));
  }
  const bool bountyWar = group.edition.IsBountyWar();
  // Clients know the players by their public ids, and break ties by these.
  std::vector<std::pair<ChampionshipRules::Standing, size_t>> order;
  // Sorts small pairs of standing and index instead of the results themselves. Each index occurs
  // once, so the results can be moved out afterwards.
  for (size_t i = 0; i < standings.size(); ++i)
    order.emplace_back(StandingOf(transaction.PublicIdOf(standings[i].first), standings[i].second),
                       i);
  std::ranges::sort(order, [&](const auto& first, const auto& second) {
    return ChampionshipRules::StandsBefore(first.first, second.first, bountyWar);
  });
  std::vector<std::pair<UniqueId, RoundResults>> sorted;
  for (const auto& [standing, i] : order) sorted.push_back(std::move(standings[i]));
  return sorted;
}

int PlaceOf(Transaction& transaction, const Seat& seat, int round) {
  const auto standings = Standings(transaction, *seat.group, round);
  const auto own = std::ranges::find(standings, seat.contestant->player,
                                     &std::pair<UniqueId, RoundResults>::first);
  // The search ends one past the last when he is not in the round, and that becomes 0.
  return own == standings.end() ? 0 : static_cast<int>(own - standings.begin()) + 1;
}

DateTime ShownUntil(const Seat& seat) {
  const Edition& edition = seat.group->edition;
  // A date that is not set lies far in the past, so the removal date wins below. If results are
  // shown for 2 days and he claims a day after the removal, he sees them for 2 more days from his
  // claim.
  const DateTime heard = std::max(seat.contestant->claimedAt, seat.contestant->toldOut);
  return std::max(edition.Removal(), heard + edition.Series().shown);
}

void NoteHearing(Transaction& transaction, UniqueId player) {
  for (const ChampionshipSeries& series : ContentOf<ChampionshipContent>().series) {
    const Seat seat = SeatOf(transaction, player, series.name);
    // Sets the date once; hearing it again does not prolong his farewell.
    if (seat && !seat.contestant->toldOut.IsSet() && IsOut(transaction, seat))
      seat.contestant->toldOut = transaction.now;
  }
}

void ForgetHearing(Transaction& transaction, UniqueId player) {
  for (const ChampionshipSeries& series : ContentOf<ChampionshipContent>().series) {
    const Seat seat = SeatOf(transaction, player, series.name);
    // Told at 10:00 and gone at 10:01, he will hear it again; gone at 10:05, the news counts as
    // read. A date that is not set fails the comparison, so nothing happens.
    if (seat && transaction.now <= seat.contestant->toldOut + kFarewell)
      seat.contestant->toldOut = {};
  }
}

bool IsPast(Transaction& transaction, const Seat& seat) {
  const Edition& edition = seat.group->edition;
  // A finalist who has not claimed his prize is not past: his edition still waits for him.
  return edition.IsBountyWar() && transaction.now > edition.Round(1).limitDate &&
         transaction.now <= ShownUntil(seat) &&
         (seat.contestant->claimed || IsOut(transaction, seat));
}

bool IsOut(Transaction& transaction, const Seat& seat) {
  // While results settle nobody is out yet, even if his place looks lost.
  return transaction.now > seat.group->edition.Round(0).limitDate &&
         PlaceOf(transaction, seat, 1) == 0;
}

int RoundOf(Transaction& transaction, const Seat& seat) {
  // The truth value becomes the index. A player who is out stays at 0, and a finalist stays at 1
  // after the final has ended.
  return transaction.now >= seat.group->edition.Round(1).startDate &&
         PlaceOf(transaction, seat, 1) > 0;
}

}  // namespace LocalServer
