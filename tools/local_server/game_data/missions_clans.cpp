/*
 * Builds the mission and clan sections of the document, and dates the palace events for the time
 * that is being served. WriteMissionsAndClans fills the missions first, then the clan rules, where
 * ClanOf nests the records that EventOf makes of each palace event, and last the recruit and war
 * settings. DateClanGrids works apart from this, as an OnGameData hook that replaces the start
 * dates EventOf copied from the definitions. It reaches into document.clan, so the clan section
 * has to be written before the hook runs.
 */
#include "data/clans/clan_data.h"
#include "data/clans/clan_recruit_data.h"
#include "data/clans/clan_war_data.h"
#include "data/clans/palace_data.h"
#include "data/clans/palace_mission_data.h"
#include "data/clans/palace_reward_data.h"
#include "data/missions/clan_mission_data.h"
#include "data/missions/mission_data.h"
#include "data/missions/new_mission_data.h"
#include "engine/base/strings.h"
#include "local_server/game_data/sections.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

// The document keys coefficients by letter: 2, 3 and 4 become a: 2, b: 3 and c: 4. Progress and
// reward equations share this form.
TextMap<int> Coefficients(int a, int b, int c) { return {{"a", a}, {"b", b}, {"c", c}}; }

void WriteMissions(const Catalogue& catalogue, Metagame::Document& document) {
  document.dailyMissions.missions = MapOf(catalogue.missions, [](const MissionData& mission) {
    return Metagame::DailyMission{.rewards = AnnexOf(mission.Rewards())};
  });
  document.newMissions = {MapOf(catalogue.newMissions, [](const NewMissionData& mission) {
    return Metagame::NewMission{EnumName(mission.MissionType()), mission.Target(),
                                mission.Trigger(), mission.Refresh(), AnnexOf(mission.Rewards())};
  })};
  document.clanMissions.missions =
      MapOf(catalogue.clanMissions, [](const ClanMissionData& mission) {
        return Metagame::ClanMission{Coefficients(mission.AProgressEquationCoefficient(),
                                                  mission.BProgressEquationCoefficient(),
                                                  mission.CProgressEquationCoefficient())};
      });
  // With no clan missions there is no first one to read below, and the metadata keeps its
  // defaults. Code added after this return would be skipped for such a catalogue, so unrelated
  // sections belong above it.
  if (catalogue.clanMissions.empty()) return;

  // The document has these once, for all clan missions.
  const ClanMissionData& first = *catalogue.clanMissions[0];
  // Values that differ in later missions do not reach the document.
  document.clanMissions.metadata = {
      first.BeginClaimIsoWeekday(), first.MaxMissionLevel(),
      Coefficients(first.ARewardEquationCoefficient(), first.BRewardEquationCoefficient(),
                   first.CRewardEquationCoefficient())};
}

// Two types go by other words in the document than their enumerators do. The rest use the
// enumerator's name in lower case, so a new type needs a change here only if its word differs.
std::string TypeText(Clan9PalaceMissionData::MissionType type) {
  using enum Clan9PalaceMissionData::MissionType;
  return type == GetScore ? "score" : type == CostAmmo ? "ammo" : ToLower(EnumName(type));
}

// Gathers the parameters of a mission, which may sit in four places, into one trigger array. Both
// lists are joined, ListParam first, so two entries there and one in ListParamStr give three. The
// single values count only when both lists are empty.
Metagame::PalaceMissionPool PoolMissionOf(const Clan9PalaceMissionData& mission) {
  std::vector<Json> trigger(mission.ListParam().begin(), mission.ListParam().end());
  trigger.insert(trigger.end(), mission.ListParamStr().begin(), mission.ListParamStr().end());
  // This tests whether a number is present and not its value, so a parameter of 0 is still
  // written.
  if (trigger.empty() && mission.IntParam()) trigger.push_back(*mission.IntParam());
  // Last resort: if both single values are set, the number wins. With no parameter at all the
  // trigger stays an empty array.
  if (trigger.empty() && !mission.SParam().empty()) trigger.push_back(mission.SParam());
  return {TypeText(mission.Type()), mission.Target(), trigger};
}

Metagame::PalaceMissionReward GroupOf(const Clan9PalaceRewardData& group) {
  return {group.UniqueId(), group.TargetMissions(), AnnexOf(group.Reward())};
}

Metagame::Clan9PalaceMission EventOf(const Clan9PalaceData& event) {
  // The score rewards carry no rank of their own, so the lambda below counts them through this
  // variable: the first gets 1, the third 3. Reordering the rewards therefore changes who receives
  // them.
  int rank = 0;
  return {.id = event.UniqueId(),
          .startDate = event.StarTime(),
          .durationHours = event.DurationHours(),
          .rankLimit = Metagame::PalaceRankLimit{event.LimitMemberNum(), event.LimitScore(),
                                                 event.ClaimRankRewardHours()},
          .contributionLimit =
              Metagame::PalaceContributionLimit{event.ShareLimit(), event.MissionLimit()},
          .missPool = MapOf(event.Clan9PalaceMissions(), PoolMissionOf),
          .missGroup = ListOf(event.Clan9PalaceReward(), GroupOf),
          .scoreRank = ConvertAll(event.ScoreRank(),
                                  [&](const LocalAnnex& reward) {
                                    return Metagame::PalaceScoreRank{++rank, AnnexOf(reward)};
                                  }),
          .shardReward = Metagame::PalaceShardReward{event.ShardReward().score,
                                                     AnnexOf(event.ShardReward().reward)}};
}

// Copies the clan rules by name and turns each palace event into a full record through EventOf.
Metagame::Clan ClanOf(const ClanData& rules) {
  Metagame::Clan clan{.maxMembers = rules.MaxMembers(),
                      .minLevelToAcceptApplication = rules.MinLevelToAcceptApplication(),
                      .minLevelToCreateInvitation = rules.MinLevelToCreateInvitation(),
                      .minLevelOffsetToPromoteMember = rules.MinLevelOffsetToPromoteMember(),
                      .minLevelOffsetToDemoteMember = rules.MinLevelOffsetToDemoteMember(),
                      .minLevelOffsetToRemoveMember = rules.MinLevelOffsetToRemoveMember(),
                      .minLevelToRemoveMember = rules.MinLevelToRemoveMember(),
                      .minLevelToJoinClan = rules.MinLevelToJoinClan(),
                      .minLevelToCreateClan = rules.MinLevelToCreateClan(),
                      .cooldownAfterDeny = rules.CooldownAfterDeny(),
                      .cooldownAfterDelete = rules.CooldownAfterDelete(),
                      .clanLevels = rules.ClanLevels(),
                      .chestLevels = rules.ClanChestLevels(),
                      .mission = ListOf(rules.ClanMissionData(), EventOf)};
  // The map has text keys, so a type with key 2 is stored under "2". If two types share a key, the
  // later one replaces the earlier.
  for (const ClanData::Type& type : rules.Types())
    clan.types[std::to_string(type.key)] = {.allowApplication = type.allowApplication,
                                            .autoJoin = type.autoJoin};
  return clan;
}

// A new grid starts every week.
void DateClanGrids(Metagame::Document& document, DateTime now) {
  // All grids get the same date, taken from the weekly calendar. Both clan and its mission list
  // are dereferenced here, so they must be set even if the list is empty.
  for (Metagame::Clan9PalaceMission& grid : *document.clan->mission)
    grid.startDate = kWeekly.Latest(now).start.ToString();
}

// Nothing uses this object by name. Constructing it is what hooks DateClanGrids in, and without it
// the dates from the definitions would stay.
const OnGameData kDateClanGrids(DateClanGrids, -1);

}  // namespace

// The catalogue must hold clan, clanRecruitData and clanWarData, which are dereferenced without a
// check.
void WriteMissionsAndClans(const Catalogue& catalogue, Metagame::Document& document) {
  WriteMissions(catalogue, document);
  document.clan = ClanOf(*catalogue.clan);

  const ClanRecruitData& recruit = *catalogue.clanRecruitData;
  document.clanRecruit = {recruit.MinLevelUnlocked(), recruit.MaxLevelUnlocked(),
                          recruit.DaysSinceInstall(), AnnexOf(recruit.Rewards())};
  const ClanWarData& war = *catalogue.clanWarData;
  document.clanWars = {war.ChestRewards(),
                       {.optOutPenalty = war.LeavePenalty()},
                       war.SyncBattleMinPlayersPerTeam(),
                       war.SyncBattleMaxBattles(),
                       war.SyncBattleWinBonusPercentage()};
}

}  // namespace LocalServer
