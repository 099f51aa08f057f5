// Made-up players fill a lone player's team, get ready, and lead teams of their own.
#include "core/text/player_texts.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "engine/fields/mapping.h"
#include "engine/math/random.h"
#include "local_server/features/teams/teams.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/timers.h"

namespace LocalServer {
namespace {

using TeamBattleParty::NoticeReadyType;

// All in seconds. A real leader has some time to wait for friends.
constexpr double kToGetReady = 3, kToJoin = 5, kToJoinRealLeader = 15, kToDecide = 4,
                 kCountdown = 5;
// How long a place is kept for friends: after the team was opened, since one may still have to
// fight his battle to the end, and after somebody has joined it.
constexpr double kForFriends = 180, kForFriendsOfGuest = 45;
constexpr TimeSpan kLobbyStay = Minutes(8);

bool IsIdle(const Mate& mate) { return IsMadeUp(mate.player) && !mate.ready; }

// The made-up players who can fight in this tier, and are in no team.
std::vector<UniqueId> MadeUpDrivers(Transaction& transaction, int tier, Random& random) {
  std::vector<UniqueId> drivers;
  for (const MadeUpPlayer& player : MadeUpPlayers()) {
    if (CanFightInTier(transaction, player.id, tier) && !TeamOfPlayer(transaction, player.id))
      drivers.push_back(player.id);
  }
  for (size_t i = drivers.size(); i > 1; --i)
    std::swap(drivers[i - 1], drivers[random.Range(0, static_cast<int>(i))]);
  return drivers;
}

void Announce(Transaction& transaction, Team& team, NoticeReadyType state) {
  const TeamBattleParty::AutoMatch notice{
      .cancelPId = transaction.PublicIdOf(LeaderOf(team.mates)->player),
      .startBattleTime = team.startsAt,
      .state = state};
  SendNotice(transaction, team, Json::Object{{"automatch", WriteJson(notice)}});
}

void LetOneJoin(Transaction& transaction, Team& team) {
  Random random(team.id.GetHashCode() + team.plan);
  std::vector<UniqueId> drivers = MadeUpDrivers(transaction, team.tier, random);
  std::erase_if(drivers, [&](UniqueId id) { return std::ranges::count(team.blacklist, id) > 0; });
  // Those who have fought beside the others come first.
  std::ranges::stable_partition(
      drivers, [&](UniqueId id) { return std::ranges::count(team.comrades, id) > 0; });
  if (!drivers.empty()) team.mates.push_back({drivers.front()});
}

// One place for a friend who is online and may still be on his way, or one for each of those who
// have fought beside the others.
size_t PlacesKept(Transaction& transaction, const Team& team) {
  if (transaction.now >= team.waitsUntil) return 0;
  std::vector<UniqueId> friends = transaction.RealPlayers();
  std::erase_if(friends, [&](UniqueId player) {
    return !transaction.host.isOnline(player) || TeamOfPlayer(transaction, player) ||
           std::ranges::count(team.blacklist, player) > 0 ||
           !OwnsTankOfTier(transaction, player, team.tier);
  });
  const auto comrades = std::ranges::count_if(
      friends, [&](UniqueId player) { return std::ranges::count(team.comrades, player) > 0; });
  return std::max<size_t>(comrades, friends.empty() ? 0 : 1);
}

const Timer kLife("teams.life", [](Transaction& transaction, const Json& arguments) {
  Team* team = FindTeam(transaction, IdIn(arguments["team"]));
  if (!team || team->plan != arguments["plan"].AsInt()) return;
  if (team->startsAt.IsSet()) {
    Announce(transaction, *team, NoticeReadyType::CLOSE);
    team->startsAt = {};
    StartTeamBattle(transaction, *team);
    return;
  }
  if (const auto idle = std::ranges::find_if(team->mates, IsIdle); idle != team->mates.end()) {
    idle->ready = true;
  } else if (team->mates.size() < kMostMates) {
    if (team->mates.size() + PlacesKept(transaction, *team) >= kMostMates)
      return PlanMadeUpMates(transaction, *team);
    LetOneJoin(transaction, *team);
  } else {
    team->startsAt = transaction.now.AddSeconds(kCountdown);
    Announce(transaction, *team, NoticeReadyType::STARTMATCH);
    return PlanMadeUpMates(transaction, *team);
  }
  TellOfTeam(transaction, *team);
});

// The seconds until made-up players act next; none while there is nothing to do.
std::optional<double> NextIn(const Team& team, DateTime now) {
  if (!HasRealMate(team.mates)) return {};
  if (team.startsAt.IsSet()) return kCountdown;
  if (std::ranges::any_of(team.mates, IsIdle)) return kToGetReady;
  const bool isLedByMadeUp = IsMadeUp(LeaderOf(team.mates)->player);
  if (team.mates.size() < kMostMates)
    return isLedByMadeUp || now >= team.waitsUntil ? kToJoin : kToJoinRealLeader;
  return isLedByMadeUp && AllReady(team.mates) ? std::optional(kToDecide) : std::nullopt;
}

}  // namespace

void PlanMadeUpMates(Transaction& transaction, Team& team, double pause) {
  ++team.plan;
  if (const auto next = NextIn(team, transaction.now)) {
    kLife.Set(transaction, transaction.now.AddSeconds(std::max(*next, pause)),
              Json::Object{{"team", team.id}, {"plan", team.plan}});
  }
}

void WaitForFriends(Transaction& transaction, Team& team) {
  const double seconds = team.mates.size() == 1 ? kForFriends : kForFriendsOfGuest;
  team.waitsUntil = std::max(team.waitsUntil, transaction.now.AddSeconds(seconds));
}

void FillLobby(Transaction& transaction) {
  std::vector<Team>& teams = transaction.Shared<Teams>().all;
  std::vector<UniqueId> leaving;
  for (const Team& team : teams) {
    if (!HasRealMate(team.mates) && team.changedAt + kLobbyStay <= transaction.now)
      leaving.push_back(team.id);
  }
  for (const UniqueId id : leaving) DissolveTeam(transaction, id);

  const auto isMadeUp = [](const Team& team) { return !HasRealMate(team.mates); };
  Random random(static_cast<int>(transaction.now.Hour() * 60 + transaction.now.Minute()));
  std::vector<std::string> names = TeamRules().names;
  std::erase_if(names, [&](const std::string& name) {
    return std::ranges::any_of(teams,
                               [&](const Team& team) { return Utils::ReadAlike(team.name, name); });
  });
  int tier = 0;
  for (auto left = TeamRules().openTeams - std::ranges::count_if(teams, isMadeUp); left > 0;
       --left) {
    tier = TeamModeOfTier(tier + 1) ? tier + 1 : 1;
    const Def<ModeData> mode = TeamModeOfTier(tier);
    if (!mode) return;
    const std::vector<UniqueId> drivers = MadeUpDrivers(transaction, tier, random);
    if (drivers.empty() || names.empty()) continue;
    const size_t name = random.Range(0, static_cast<int>(names.size()));
    Team team{.id = UniqueId::Generate(),
              .modeId = IdOf(mode),
              .tier = tier,
              .name = names[name],
              .mates = {{drivers.front(), true, true}},
              .changedAt = transaction.now};
    names.erase(names.begin() + static_cast<ptrdiff_t>(name));
    for (const UniqueId driver :
         drivers | std::views::drop(1) | std::views::take(random.Range(0, 3)))
      team.mates.push_back({driver, true});
    teams.push_back(std::move(team));
  }
}

}  // namespace LocalServer
