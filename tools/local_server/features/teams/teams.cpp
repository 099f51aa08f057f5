/*
 * Answers the requests of clients about team battles: the lobby, opening, joining and leading a
 * team, and its start into battle. The open teams, the visitors of the lobby and the teams that
 * have fought lie in one shared `Teams` record, which the handlers change directly. After most
 * changes they call `TellOfTeam`, which stops a running countdown, lets made-up players plan and
 * pushes the new record to mates and visitors. `StartTeamBattle` moves a team from `all` to
 * `fought`, from where its comrades can follow it into the battle or open it again. A timer and a
 * minutely tick clear away lost players and old teams.
 */
#include "local_server/features/teams/teams.h"

#include "core/text/plain_texts.h"
#include "core/text/player_texts.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "data/tanks/tank_data.h"
#include "engine/fields/mapping.h"
#include "local_server/players/made_up_players.h"
#include "local_server/players/names.h"
#include "local_server/world/hooks.h"
#include "local_server/world/timers.h"

namespace LocalServer {
namespace {

using TeamBattleParty::StateEnum;

constexpr int kLongestName = 32;
// In seconds, before a made-up leader counts down again.
constexpr double kPauseAfterCancel = 30;
// Who leaves so often within the time that he is kept out for is kept out of the lobby.
constexpr size_t kMostLeaves = 5;

// `leaves` holds the recent departures that still count; `barredAt` is set while the player is
// kept out of the lobby.
struct TeamLeaver {
  static constexpr char kKey[] = "teamLeaver";
  std::vector<DateTime> leaves;
  std::optional<DateTime> barredAt;
  FIELDS(leaves, barredAt)
};

// Teams keep private ids, while clients know players by their public ones, so lists are translated
// before they are sent.
std::vector<UniqueId> PublicIdsOf(Transaction& transaction, const std::vector<UniqueId>& players) {
  std::vector<UniqueId> ids;
  for (const UniqueId player : players) ids.push_back(transaction.PublicIdOf(player));
  return ids;
}

// One span serves twice: as the time for which a departure counts, and as the length of the bar.
TimeSpan BarredFor() { return TimeSpan::FromSeconds(TeamRules().hours.lobbyBlackListExpire); }

std::optional<DateTime> BarredSince(Transaction& transaction, UniqueId player) {
  std::optional<DateTime>& since = transaction.State<TeamLeaver>(player).barredAt;
  // A bar that has run out is removed on reading, so asking may change the state. At the exact end
  // of the span it is already over.
  if (since && *since + BarredFor() <= transaction.now) since.reset();
  return since;
}

void CountLeave(Transaction& transaction, UniqueId player) {
  TeamLeaver& leaver = transaction.State<TeamLeaver>(player);
  // Departures that are too old go first, so five within one span are needed. The fifth empties
  // the list and starts the bar, and after it the count begins at nothing again.
  std::erase_if(leaver.leaves,
                [&](DateTime left) { return left + BarredFor() <= transaction.now; });
  leaver.leaves.push_back(transaction.now);
  if (leaver.leaves.size() < kMostLeaves) return;
  leaver.leaves.clear();
  leaver.barredAt = transaction.now;
}

TeamBattleParty::TeamInfo InfoOf(Transaction& transaction, const Team& team) {
  // Strangers get the leader and the number of mates as `SeenByOthers` gives them, which may
  // differ from `team.mates`. The team must have a leader, since the result of `LeaderOf` is used
  // unchecked.
  const Mates mates = SeenByOthers(team.mates);
  const Json& leader = transaction.Peek(LeaderOf(mates)->player);
  return {.teamId = team.id,
          .leaderUid = IdIn(leader["publicId"]),
          .modeId = team.modeId,
          .countryFlagId = IdIn(leader["countryFlagId"]),
          .name = team.name,
          .leaderName = leader["name"].AsString(),
          .tier = std::to_string(team.tier),
          .membernum = std::to_string(mates.size()),
          .blacklist = PublicIdsOf(transaction, team.blacklist)};
}

Json Lobby(Call& call, const std::function<bool(const Team&)>& fits) {
  TeamBattleParty::TeamLobby lobby;
  for (const Team& team : call.Shared<Teams>().all) {
    if (fits(team)) lobby.teams.push_back(InfoOf(call, team));
  }
  // The client gets the time at which the bar began, not its end, and nothing if he is not barred.
  lobby.lobbyBlackList = BarredSince(call, call.PlayerId());
  return WriteJson(lobby);
}

void PushTeam(Transaction& transaction, const Team& team, std::vector<UniqueId> others) {
  // Strangers see the team after `MakeRoom`, mates see it as it is. The change is made to a copy,
  // so the real team keeps its mates.
  Team open = team;
  MakeRoom(open.mates);
  const auto push = [&transaction](const Team& seen) {
    return Json(Json::Object{{"action", WriteJson(RecordOf(transaction, seen))}});
  };
  const Json toMates = push(team), toOthers = push(open);
  for (const Mate& mate : team.mates) others.push_back(mate.player);
  std::ranges::copy(transaction.Shared<Teams>().visitors, std::back_inserter(others));
  // `unique` drops only neighbours that are equal, so the list must be sorted first. A mate who is
  // also a visitor of the lobby then gets one message instead of two.
  std::ranges::sort(others);
  others.erase(std::ranges::unique(others).begin(), others.end());
  for (const UniqueId player : others) {
    // The empty id comes from `TellOfTeam` when there is no former mate.
    if (!player.IsEmpty() && !IsMadeUp(player))
      transaction.Push(player, "team.update", IsMate(team.mates, player) ? toMates : toOthers);
  }
}

bool IsOfTier(UniqueId tank, int tier) {
  const Def<TankData> data = Catalogue::Current().tanks.Get(tank);
  return data && data->Tier() == tier;
}

// The first check that fails names the reason, so the order decides what the player reads. A null
// team, or closed hours, count as no room.
StateEnum WhyCannotJoin(Call& call, const Team* team, bool moves) {
  const UniqueId player = call.PlayerId();
  if (!team || !AreTeamsOpen(call.now)) return StateEnum::NOROOM;
  const Team* own = TeamOfPlayer(call, player);
  // `moves` lets a player change from another team, but his own team is refused even then.
  if (own == team || (own && !moves)) return StateEnum::ALREADYJOINED;
  if (BarredSince(call, player)) return StateEnum::ISLOBBYBLACKLIST;
  if (std::ranges::count(team->blacklist, player) > 0) return StateEnum::ISBLACKLIST;
  if (SeenByOthers(team->mates).size() >= kMostMates) return StateEnum::MEMBERFULL;
  Ledger& ledger = call.PlayerLedger();
  if (!OwnsTankOfTier(call, player, team->tier)) return StateEnum::NOTOWNEDTIERTANK;
  const Def<ModeData> mode = Catalogue::Current().modes.Get(team->modeId);
  // This compares the player's balance with the price and takes nothing from it.
  if (ledger.user.hardCurrency < mode->HardCurrency()) return StateEnum::NOTENOUGHGOLDHARD;
  return StateEnum::SUCCESS;
}

Json Join(Call& call, UniqueId teamId, bool moves) {
  const StateEnum state = WhyCannotJoin(call, FindTeam(call, teamId), moves);
  if (state == StateEnum::SUCCESS) {
    LeaveTeam(call, call.PlayerId());
    // Leaving may have removed a team, and moved the others.
    Team& team = *FindTeam(call, teamId);
    // `WhyCannotJoin` measured the team by `SeenByOthers`, not by `team.mates` itself, so room has
    // to be made before the newcomer is added.
    MakeRoom(team.mates);
    team.mates.push_back({call.PlayerId()});
    // The wait must be set before `TellOfTeam`, because that lets the made-up players plan their
    // next step.
    WaitForFriends(call, team);
    TellOfTeam(call, team);
  }
  return Json::Object{{"state", static_cast<int>(state)}};
}

// After a battle, all who have fought it together come back with the id of their old team. The
// first one opens it again, and leads it. If he has opened another one, they come into that.
Json JoinInvited(Call& call) {
  const UniqueId id = IdIn(call.body["teamId"]);
  const std::vector<Team>& fought = call.Shared<Teams>().fought;
  const auto old = std::ranges::find(fought, id, &Team::id);
  // If the team is open again, an ordinary join is enough. The same path answers a stranger or an
  // unknown id, with the reason that `WhyCannotJoin` finds.
  if (FindTeam(call, id) || old == fought.end() ||
      std::ranges::count(old->comrades, call.PlayerId()) == 0)
    return Join(call, id, true);
  // A comrade who already has another team draws the player into it. Made-up comrades are passed
  // over, and so is the player's own present team.
  for (const UniqueId comrade : old->comrades) {
    const Team* team = IsMadeUp(comrade) ? nullptr : TeamOfPlayer(call, comrade);
    if (team && comrade != call.PlayerId()) return Join(call, team->id, true);
  }
  // The copy keeps the old id, comrades and room, so the next comrade who asks with that id finds
  // the team open and joins it. `Remember` stored no mates, so the list starts with the new leader
  // alone.
  Team again = *old;
  const StateEnum state = WhyCannotJoin(call, &again, true);
  if (state == StateEnum::SUCCESS) {
    LeaveTeam(call, call.PlayerId());
    again.mates = {{call.PlayerId(), true, true}};
    WaitForFriends(call, again);
    TellOfTeam(call, call.Shared<Teams>().all.emplace_back(std::move(again)));
  }
  return Json::Object{{"state", static_cast<int>(state)}};
}

// Sorts the teams: first those in which the player's troop can fight as it is, then those with real
// players.
auto AppealOf(Call& call, const Team& team) {
  // Tuples compare from left to right, and false is less than true. A team in whose tier the
  // player can fight wins over a fuller one with real players; the number of mates decides last.
  return std::tuple(CanFightInTier(call, call.PlayerId(), team.tier), HasRealMate(team.mates),
                    team.mates.size());
}

Json FastJoin(Call& call) {
  // The lobby must be filled before the search, because `best` points into the vector of teams and
  // would not survive its growth.
  FillLobby(call);
  const int tier = call.body["tier"].AsInt();
  StateEnum why = StateEnum::NOROOM;
  const Team* best = nullptr;
  for (const Team& team : call.Shared<Teams>().all) {
    if (tier > 0 && team.tier != tier) continue;
    const StateEnum state = WhyCannotJoin(call, &team, false);
    if (state != StateEnum::SUCCESS) {
      // Of all reasons, only a lack of currency is passed on; any other leaves the answer at no
      // room.
      if (state == StateEnum::NOTENOUGHGOLDHARD) why = state;
    } else if (!best || AppealOf(call, team) > AppealOf(call, *best)) {
      best = &team;
    }
  }
  return best ? Join(call, best->id, false) : Json(Json::Object{{"state", static_cast<int>(why)}});
}

// Reads the mode, the tier and the name that the body asks for.
void Rename(Call& call, Team& team) {
  const Def<ModeData> mode = Catalogue::Current().modes.Get(IdIn(call.body["modeId"]));
  const int tier = call.body["tier"].AsInt();
  if (!mode || mode->GameMode() != TankNetwork::GameMode::TeamMatch || mode->Tier() != tier)
    throw Refusal{"no team battle of this tier"};
  Ledger& ledger = call.PlayerLedger();
  if (!OwnsTankOfTier(call, call.PlayerId(), tier)) throw Refusal{"no tank of this tier"};
  CheckEntry(ledger, *mode);
  std::vector<std::string> taken;
  // The team's own name is left out, so a leader can change the tier and keep the name.
  for (const Team& other : call.Shared<Teams>().all)
    if (other.id != team.id) taken.push_back(other.name);
  // The fields are written after the checks, so a refusal leaves the team as it was.
  team.name = AcceptName(call.body["name"].AsString(), taken);
  team.modeId = IdOf(mode);
  team.tier = tier;
}

Json CreateTeam(Call& call) {
  const UniqueId player = call.PlayerId();
  if (!AreTeamsOpen(call.now) || BarredSince(call, player)) throw Refusal{"teams are closed"};
  // The old team is left before the names are compared, so if it dissolves, its name is no longer
  // taken. It also keeps the player from being in two teams at once.
  LeaveTeam(call, player);
  Team team{.id = UniqueId::Generate(), .mates = {{player, true, true}}};
  Rename(call, team);
  WaitForFriends(call, team);
  Team& added = call.Shared<Teams>().all.emplace_back(std::move(team));
  TellOfTeam(call, added);
  return WriteJson(RecordOf(call, added));
}

// Null when the player has left meanwhile, or the team has gone. That is no mistake of the client.
Team* OwnTeam(Call& call) {
  Team* team = TeamOfPlayer(call, call.PlayerId());
  return team && team->id == IdIn(call.body["teamId"]) ? team : nullptr;
}

// Unlike `OwnTeam`, this refuses the request instead of returning null, so callers can use the
// result at once.
Team& LedTeam(Call& call) {
  Team* team = OwnTeam(call);
  if (!team || LeaderOf(team->mates)->player != call.PlayerId())
    throw Refusal{"only the leader may do this"};
  return *team;
}

Json UpdateNameTier(Call& call) {
  Team& team = LedTeam(call);
  // `Rename` overwrites the tier, and the old one is needed below to see whether it has changed.
  const int tier = team.tier;
  Rename(call, team);
  // Real players can still choose another tank, so only made-up ones are removed.
  std::erase_if(team.mates, [&](const Mate& mate) {
    return IsMadeUp(mate.player) && !CanFightInTier(call, mate.player, team.tier);
  });
  // After a change of tier each mate must get ready again, as his tank may no longer fit. With a
  // new name alone, who was ready stays so. The leader is always ready.
  for (Mate& mate : team.mates) mate.ready = mate.leader || (mate.ready && team.tier == tier);
  TellOfTeam(call, team);
  return WriteJson(RecordOf(call, team));
}

Json UpdateState(Call& call) {
  Team* team = OwnTeam(call);
  if (!team) {
    // The team has left before it heard of this. He stays behind.
    if (call.body["ready"].AsInt() != 1) GiveUpSeat(call);
    return {};
  }
  Mate& mate = *FindMate(team->mates, call.PlayerId());
  // A leader cannot withdraw; he stays ready whatever he sends.
  mate.ready = call.body["ready"].AsInt() == 1 || mate.leader;
  // This follows the change of `ready`, so a player who has just said he is ready but cannot pay
  // is set back before the others hear of it.
  WithdrawWhoCannotPay(call, team->mates, team->modeId);
  TellOfTeam(call, *team);
  return {};
}

Json UpdateEquippedTanks(Call& call) {
  // Nothing in the team is set here. `TellOfTeam` builds the record anew and sends it, and a
  // running countdown ends as with any other change.
  if (Team* team = OwnTeam(call)) TellOfTeam(call, *team);
  return {};
}

Json Kick(Call& call) {
  Team& team = LedTeam(call);
  // The client names the mate by his public id, while mates and blacklist hold private ones.
  const UniqueId kicked = call.PlayerWith(IdIn(call.body["kickUserId"]));
  if (kicked == call.PlayerId() || !FindMate(team.mates, kicked)) return {};
  RemoveMate(team.mates, kicked);
  team.blacklist.push_back(kicked);
  // The kicked player is no longer among the mates, so he is passed along as the former one;
  // otherwise he might not hear that he is out.
  TellOfTeam(call, team, kicked);
  return {};
}

// Only what a mate may say is passed on, and under his own name.
Json NoticeReady(Call& call) {
  using TeamBattleParty::NoticeReadyType;
  if (!OwnTeam(call)) return {};
  Team& team = *OwnTeam(call);
  const Json& content = call.body["content"];
  const UniqueId sender = call.PublicIdOf(call.PlayerId());
  if (content["automatch"].IsObject()) {
    auto notice = FromJson<TeamBattleParty::AutoMatch>(content["automatch"]);
    if (!notice) throw Refusal{"an unreadable notice"};
    // Somebody may just have withdrawn.
    if (notice->state == NoticeReadyType::STARTMATCH && !AllReady(LedTeam(call).mates)) return {};
    notice->cancelPId = sender;
    // Any such notice stops the countdown of a made-up leader, and he begins again after 30
    // seconds at the soonest. If none was running, no new plan is made.
    if (std::exchange(team.startsAt, {}).IsSet()) PlanMadeUpMates(call, team, kPauseAfterCancel);
    SendNotice(call, team, Json::Object{{"automatch", WriteJson(*notice)}});
    return {};
  }
  auto tip = FromJson<TeamBattleParty::PrepareTipMessage>(content["preparetipmessage"]);
  if (!tip) throw Refusal{"an unreadable notice"};
  if (tip->state == TeamBattleParty::PrepareType::CLOSE) {
    // The leader waits for nobody else.
    LedTeam(call).waitsUntil = call.now;
    PlanMadeUpMates(call, team);
    return {};
  }
  // The sender's id replaces whatever the client wrote, and the name is cleaned and cut before
  // others see it.
  tip->preparePId = sender;
  tip->name = Utils::Truncate(Utils::CleanName(tip->name), kLongestName);
  SendNotice(call, team, Json::Object{{"preparetipmessage", WriteJson(*tip)}});
  return {};
}

// A team is gone as soon as it fights. Whoever has not reached its battle still asks for it.
bool FollowTeam(Call& call) {
  if (TeamOfPlayer(call, call.PlayerId())) return false;
  const std::vector<Team>& fought = call.Shared<Teams>().fought;
  const auto team = std::ranges::find(fought, IdIn(call.body["teamId"]), &Team::id);
  // `FollowGroup` comes last, so it runs only for a player who was in that team when it left.
  return team != fought.end() && std::ranges::count(team->comrades, call.PlayerId()) > 0 &&
         FollowGroup(call.PlayerLedger(), team->room, team->modeId);
}

Json GetRoomServer(Call& call) {
  // Late mates are served first: their team is no longer among the open ones, and `LedTeam` would
  // refuse them.
  if (FollowTeam(call)) return Json::Object{{"success", true}, {"jid", UniqueId::Generate()}};
  Team& team = LedTeam(call);
  if (team.mates.size() < kMostMates || !AllReady(team.mates))
    throw Refusal{"the team is not ready"};
  // False means that somebody could not pay. The team then stays open, and its mates have been
  // told.
  const bool started = StartTeamBattle(call, team);
  return Json::Object{{"success", started}, {"jid", UniqueId::Generate()}};
}

Json JoinLobby(Call& call) {
  std::vector<UniqueId>& visitors = call.Shared<Teams>().visitors;
  if (std::ranges::count(visitors, call.PlayerId()) == 0) visitors.push_back(call.PlayerId());
  return {};
}

Json LeaveLobby(Call& call) {
  std::erase(call.Shared<Teams>().visitors, call.PlayerId());
  return {};
}

Json GetTeams(Call& call) {
  // Made-up teams are added only while team battles are open; the list is answered at any time.
  if (AreTeamsOpen(call.now)) FillLobby(call);
  const int tier = call.body["tier"].AsInt();
  // Tier 0 asks for the teams of all tiers.
  return Lobby(call, [tier](const Team& team) { return tier == 0 || team.tier == tier; });
}

Json GetTeamForTeamIds(Call& call) {
  const Json& ids = call.body["teamIds"];
  return Lobby(call, [&](const Team& team) {
    return std::ranges::any_of(ids.Items(), [&](const Json& id) { return IdIn(id) == team.id; });
  });
}

Json GetTeam(Call& call) {
  const Team* team = TeamOfPlayer(call, call.PlayerId());
  return WriteJson(team ? RecordOf(call, *team) : TeamBattleParty::Party());
}

const Routes kTeamRoutes(
    "metagame.teamHandler",
    {{"getTeamTime",
      [](Call&) { return Json(Json::Object{{"metadata", WriteJson(TeamRules().hours)}}); }},
     {"joinTeamLobby", JoinLobby},
     {"leaveTeamLobby", LeaveLobby},
     {"getTeams", GetTeams},
     {"getTeamForTeamIds", GetTeamForTeamIds},
     {"getTeam", GetTeam},
     {"createTeam", Once(CreateTeam)},
     {"updateTeamNameTier", Once(UpdateNameTier)},
     {"joinTeam", Once([](Call& call) { return Join(call, IdIn(call.body["teamId"]), false); })},
     {"joinInviteTeam", Once(JoinInvited)},
     {"fastJoinTeam", Once(FastJoin)},
     {"leaveTeam", Once([](Call& call) {
        if (!OwnTeam(call)) {
          GiveUpSeat(call);
          return Json();
        }
        // Only this request counts towards the bar. Moving to another team, being kicked or losing
        // the line does not.
        CountLeave(call, call.PlayerId());
        LeaveTeam(call, call.PlayerId());
        return Json();
      })},
     {"kickTeam", Once(Kick)},
     {"updateState", UpdateState},
     {"updateEquippedTanks", UpdateEquippedTanks},
     {"noticeReady", Once(NoticeReady)},
     {"getRoomServer", Once(GetRoomServer)}});

// A short loss of the line does not cost the place in the team.
constexpr double kGraceSeconds = 20;
const Timer kLost("teams.lost", [](Transaction& transaction, const Json& arguments) {
  const UniqueId player = IdIn(arguments["player"]);
  // Whether the player is back is checked when the timer fires, so one who returned within the 20
  // seconds keeps his place.
  if (!transaction.host.isOnline(player)) LeaveTeam(transaction, player);
});
const OnDisconnect kForget([](Transaction& transaction, UniqueId player) {
  // The lobby forgets him at once, since a visitor has no place to lose; only a mate gets the time
  // of grace.
  std::erase(transaction.Shared<Teams>().visitors, player);
  if (TeamOfPlayer(transaction, player))
    kLost.Set(transaction, transaction.now.AddSeconds(kGraceSeconds),
              Json::Object{{"player", player}});
});

// Clients forget a team of which they have long heard nothing, and so does the server.
const Tick kTidy({.every = Minutes(1)}, [](Transaction& transaction) {
  const TimeSpan expiry = TimeSpan::FromSeconds(TeamRules().hours.teamExpire);
  // The ids are gathered first, because `DissolveTeam` erases from the very vector that is walked
  // here.
  std::vector<UniqueId> old;
  for (const Team& team : transaction.Shared<Teams>().all) {
    if (team.changedAt + expiry <= transaction.now || !AreTeamsOpen(transaction.now))
      old.push_back(team.id);
  }
  for (const UniqueId id : old) DissolveTeam(transaction, id);
  // Fought teams go by age alone, so they outlast the end of the opening hours.
  std::erase_if(transaction.Shared<Teams>().fought,
                [&](const Team& team) { return team.changedAt + expiry <= transaction.now; });
});

void Remember(Teams& teams, const Team& team, DateTime now) {
  // A team that fights again keeps its id, so its older record must go, or a search by id would
  // find the old room and comrades.
  std::erase_if(teams.fought, [&](const Team& other) { return other.id == team.id; });
  Team& fought = teams.fought.emplace_back(
      Team{.id = team.id, .modeId = team.modeId, .tier = team.tier, .name = team.name});
  fought.room = team.room;
  fought.changedAt = now;
  for (const Mate& mate : team.mates) fought.comrades.push_back(mate.player);
}

}  // namespace

bool AreTeamsOpen(DateTime now) {
  const TeamMetadata& hours = TeamRules().hours;
  return hours.enabled && hours.periods &&
         std::ranges::any_of(*hours.periods, [now](const TeamPeriods& period) {
           return period.OpenAt(now).has_value();
         });
}

bool CanFightInTier(Transaction& transaction, UniqueId player, int tier) {
  // The troop is a plain list of tank ids, while the owned tanks below are objects with a
  // `tankId`.
  return std::ranges::any_of(transaction.Peek(player)["equippedTanks"].Items(),
                             [tier](const Json& tank) { return IsOfTier(IdIn(tank), tier); });
}

bool OwnsTankOfTier(Transaction& transaction, UniqueId player, int tier) {
  return std::ranges::any_of(transaction.Peek(player)["tanks"].Items(), [tier](const Json& tank) {
    return IsOfTier(IdIn(tank["tankId"]), tier);
  });
}

Def<ModeData> TeamModeOfTier(int tier) {
  for (const Def<ModeData>& mode : Catalogue::Current().modes) {
    if (mode->GameMode() == TankNetwork::GameMode::TeamMatch && mode->Tier() == tier) return mode;
  }
  return {};
}

// The pointer leads into the vector of open teams. Adding or removing a team can make it invalid,
// so look the team up again after either.
Team* FindTeam(Transaction& transaction, UniqueId id) {
  std::vector<Team>& teams = transaction.Shared<Teams>().all;
  const auto team = std::ranges::find(teams, id, &Team::id);
  return team == teams.end() ? nullptr : &*team;
}

// The first match is enough, because a player leaves his old team before he enters another one.
Team* TeamOfPlayer(Transaction& transaction, UniqueId player) {
  std::vector<Team>& teams = transaction.Shared<Teams>().all;
  const auto team =
      std::ranges::find_if(teams, [player](Team& each) { return FindMate(each.mates, player); });
  return team == teams.end() ? nullptr : &*team;
}

TeamBattleParty::Party RecordOf(Transaction& transaction, const Team& team) {
  TeamBattleParty::Party party{.teamId = team.id,
                               .modeId = team.modeId,
                               .tier = std::to_string(team.tier),
                               .name = team.name,
                               .blacklist = PublicIdsOf(transaction, team.blacklist)};
  for (const Mate& mate : team.mates) party.members.push_back(MemberOf(transaction, mate));
  return party;
}

void TellOfTeam(Transaction& transaction, Team& team, UniqueId formerMate) {
  team.changedAt = transaction.now;
  // A made-up leader's countdown does not outlast a change of the team. It is unset before the
  // notice goes out, and the planning below may begin a new one.
  if (std::exchange(team.startsAt, {}).IsSet()) {
    const TeamBattleParty::AutoMatch end{.state =
                                             TeamBattleParty::NoticeReadyType::LEAVECANCELMATCH};
    SendNotice(transaction, team, Json::Object{{"automatch", WriteJson(end)}});
  }
  PlanMadeUpMates(transaction, team);
  // The push comes last, so it shows the team as the planning has left it.
  PushTeam(transaction, team, {formerMate});
}

void SendNotice(Transaction& transaction, const Team& team, const Json& content) {
  for (const Mate& mate : team.mates) {
    if (!IsMadeUp(mate.player))
      transaction.Push(mate.player, "team.update", Json::Object{{"action", content}});
  }
}

void LeaveTeam(Transaction& transaction, UniqueId player) {
  Team* team = TeamOfPlayer(transaction, player);
  if (!team) return;
  RemoveMate(team->mates, player);
  // Made-up players do not keep a team open by themselves: with the last real mate gone, it is
  // dissolved.
  if (HasRealMate(team->mates))
    TellOfTeam(transaction, *team, player);
  else
    DissolveTeam(transaction, team->id);
}

void DissolveTeam(Transaction& transaction, UniqueId id) {
  Team* team = FindTeam(transaction, id);
  if (!team) return;
  std::vector<UniqueId> former;
  // The mates are taken out before the push, so the clients receive a record without them. They
  // are passed as `others`, or they would not hear of the end.
  for (const Mate& mate : std::exchange(team->mates, {})) former.push_back(mate.player);
  PushTeam(transaction, *team, std::move(former));
  std::erase_if(transaction.Shared<Teams>().all, [id](const Team& each) { return each.id == id; });
}

bool StartTeamBattle(Transaction& transaction, Team& team) {
  const Mates mates = team.mates;
  // Nobody is sent off before everybody can pay. On failure the team stays in the lobby, and the
  // mates see who is no longer ready.
  if (!WithdrawWhoCannotPay(transaction, team.mates, team.modeId)) {
    TellOfTeam(transaction, team);
    return false;
  }
  Teams& teams = transaction.Shared<Teams>();
  for (const Mate& mate : mates) {
    if (IsMadeUp(mate.player)) continue;
    std::erase(teams.visitors, mate.player);
    transaction.Push(mate.player, "team.startBattle", Json::Object{});
  }
  team.room = SendGroupToBattle(transaction, mates, team.modeId);
  // The room must be set before this, since `FollowTeam` leads latecomers to it, and the mates
  // must still be there to be kept as comrades.
  Remember(teams, team, transaction.now);
  // The visitors of the lobby hear that it is gone. Its mates know, and are on their way.
  team.mates.clear();
  PushTeam(transaction, team, {});
  // The id is copied into the lambda because `team` lies in this vector, and erasing moves other
  // teams into its place.
  std::erase_if(teams.all, [id = team.id](const Team& each) { return each.id == id; });
  return true;
}

}  // namespace LocalServer
