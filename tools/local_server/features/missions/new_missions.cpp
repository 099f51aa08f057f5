// The missions that a player gets for each day: two lists of new missions, whose progress the
// client reports, and the daily set, which is counted here. A day begins at the player's midnight.
// What was finished and not collected stays until it is.
#include "data/missions/new_mission_data.h"
#include "data/modes/mode_data.h"
#include "data/progress/rank_data.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/economy/wares.h"
#include "local_server/features/clans/weekly_mission.h"
#include "local_server/features/passport/pass_score.h"
#include "local_server/game_data/sections.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/hooks.h"
#include "local_server/world/time_zone.h"
#include "metagame/records/events/missions.h"

namespace LocalServer {
namespace {

using HandlerResponses::DailyMissionState;
using HandlerResponses::NewMissionState;

// Deals each player the missions of the day, counts their progress and pays out what was finished.
// Handlers and hooks reach the player's Missions through MissionsOf, which first starts a new day
// if the old one is over. StartDay then moves what was finished and not collected to the late
// lists and deals anew from MissionsContent. Progress comes from client reports, from
// ReportForMissing for an unseen battle, and from CountBattle. After it changes CountFinished must
// run, since the steps depend on it. Collect marks a mission as collected before Pay grants its
// reward.
struct ListContent {
  std::vector<Def<NewMissionData>> always, taken;  // `turns` of `taken` each day, in turn.
  int turns = 0;
  std::vector<Def<NewMissionData>> once;  // One at a time, until its reward is collected.
  Def<NewMissionData> completion;         // Finished by finishing all the others.
  FIELDS(always, taken, turns, once, completion)
};

// Serves both lists of MissionsContent, but `mode` matters only in `ofTheDay`: StartDay takes all
// of `steps` without asking IsPlayable.
struct DailyStep {
  Def<MissionData> mission;
  int target = 1;
  Def<ModeData> mode;  // Needed for it, if any.
  FIELDS(mission, target, mode)
};

struct MissionsContent {
  static constexpr char kFile[] = "missions.json";
  ListContent normal, senior;
  std::vector<DailyStep> steps;     // Reached by finishing new missions.
  std::vector<DailyStep> ofTheDay;  // These count battles, and take turns.
  FIELDS(normal, senior, steps, ofTheDay)
};

struct Missions {
  static constexpr char kKey[] = "missions";
  // The time zone is fixed for a day, so that changing it brings no extra day.
  int zoneMinutes = 0;
  DateTime day;  // Unset before the first.
  // Holds the normal and the senior list together, told apart by `category`.
  std::vector<NewMissionState> missions;
  // Missions without `refresh` whose reward was collected. DealList passes over them, so that one
  // of `once` is not dealt again.
  std::vector<UniqueId> collectedForGood;
  std::vector<DailyMissionState> daily;
  // Finished on earlier days, and not collected yet. Each takes the place of today's.
  std::vector<NewMissionState> lateMissions;
  // StartDay only appends to the late lists, so an id can occur twice, if the mission was finished
  // on two days and collected on neither. Each claim takes out one.
  std::vector<DailyMissionState> lateDaily;
  FIELDS(zoneMinutes, day, missions, collectedForGood, daily, lateMissions, lateDaily)
};

bool IsReady(const NewMissionState& mission) {
  return mission.progress >= mission.target && !mission.rewardCollected;
}
bool IsReady(const DailyMissionState& mission) {
  return mission.progress >= mission.targetValue && !mission.rewardCollected;
}
// Goes by the text that TypeText writes, so the two must stay the same.
bool IsCompletion(const NewMissionState& mission) { return mission.type == "newComplete"; }

// The client compares two of the types as they are written here.
std::string TypeText(NewMissionType type) {
  if (type == NewMissionType::NEWCOMPLETE) return "newComplete";
  if (type == NewMissionType::NEWCHALLENGEVICTORY) return "newChallengeVictory";
  return EnumName(type);
}

NewMissionState StateOf(const NewMissionData& mission, std::string_view category) {
  return {.type = TypeText(mission.MissionType()),
          .target = mission.Target(),
          .trigger = mission.Trigger(),
          .refresh = mission.Refresh(),
          .missionId = mission.UniqueId(),
          .category = std::string(category)};
}

// When a mission is in both lists, or comes up twice in the turns, the first one dealt stays.
// Collect and MissionIn rely on an id naming one mission of today.
void AddMission(std::vector<NewMissionState>& missions, const NewMissionState& mission) {
  if (std::ranges::count(missions, mission.missionId, &NewMissionState::missionId) == 0)
    missions.push_back(mission);
}

void DealList(const Ledger& ledger, const ListContent& content, std::string_view category,
              int64_t day, const Missions& before, std::vector<NewMissionState>& missions) {
  const auto deal = [&](const Def<NewMissionData>& mission) {
    AddMission(missions, StateOf(*mission, category));
  };
  for (const auto& mission : content.always) deal(mission);
  std::vector<Def<NewMissionData>> taken = content.taken;
  // With nothing left to upgrade such a mission could not be finished, and the completion, which
  // waits for all the others, would be out of reach too.
  if (!HasPartToUpgrade(ledger))
    std::erase_if(taken, [](const auto& mission) {
      return mission->MissionType() == NewMissionType::NEWUPGRADETANK;
    });
  // Each day goes on where the day before stopped: with 2 turns and 5 missions, day 3 takes the
  // indexes 6 % 5 = 1 and 7 % 5 = 2, and day 4 takes 3 and 4. If `turns` is above zero, a mission
  // must be left in `taken`, as its size is the divisor.
  for (int turn = 0; turn < content.turns; ++turn)
    deal(taken.at((day * content.turns + turn) % std::ssize(taken)));
  // The first one that is not collected for good is dealt and ends the loop, so the next comes up
  // only on the day after the claim.
  for (const auto& mission : content.once) {
    if (std::ranges::count(before.collectedForGood, IdOf(mission)) > 0) continue;
    // The progress of the day before is kept.
    const auto held =
        std::ranges::find(before.missions, IdOf(mission), &NewMissionState::missionId);
    AddMission(missions, held == before.missions.end() ? StateOf(*mission, category) : *held);
    break;
  }
  deal(content.completion);
}

bool IsPlayable(const Ledger& ledger, const DailyStep& step) {
  const auto& levels = Catalogue::Current().playerLevels;
  // Levels are compared by their place in the catalogue's list. A step without a mode is open to
  // everyone.
  return !step.mode || levels.IndexOf(step.mode->UnlockedLevel()) <=
                           levels.IndexOf(levels.Get(ledger.user.levelId, levels[0]));
}

// The steps count what was finished today, except for the missions that finish with the others.
void CountFinished(Missions& missions) {
  const std::vector<DailyStep>& steps = ContentOf<MissionsContent>().steps;
  const auto isStep = [&](const DailyMissionState& mission) {
    return std::ranges::any_of(
        steps, [&](const DailyStep& step) { return IdOf(step.mission) == mission.missionId; });
  };
  // Late missions are not counted, nor are the steps, which would otherwise count themselves. With
  // three new missions and one battle mission finished, each step reads 4: a target of 3 is
  // reached, one of 5 is not.
  const auto finished =
      std::ranges::count_if(missions.missions,
                            [](const auto& mission) {
                              return !IsCompletion(mission) && mission.progress >= mission.target;
                            }) +
      std::ranges::count_if(missions.daily, [&](const auto& mission) {
        return !isStep(mission) && mission.progress >= mission.targetValue;
      });
  // Taking the larger value keeps a step from falling back and makes repeated calls harmless. The
  // result is not cut off at the target, so progress may exceed it.
  for (DailyMissionState& mission : missions.daily)
    if (isStep(mission)) mission.progress = std::max(mission.progress, static_cast<int>(finished));
}

void StartDay(const Ledger& ledger, Missions& missions, DateTime day, int zoneMinutes) {
  const MissionsContent& content = ContentOf<MissionsContent>();
  // A copy is needed, because the lists are cleared below before the finished missions and the
  // kept progress are read.
  const Missions before = missions;
  // Twelve hours are added so that the division rounds to the nearest day. A midnight that falls
  // at 16:00 and one that falls at 05:00 on the next date both get the number of that next date.
  const int64_t number = day.AddHours(12).Ticks() / Days(1).Ticks();
  missions.day = day;
  missions.zoneMinutes = zoneMinutes;
  missions.missions.clear();
  missions.daily.clear();
  // Missions without `refresh` stay out of the late list, since DealList carries over the current
  // one of `once` together with its progress.
  std::ranges::copy_if(before.missions, std::back_inserter(missions.lateMissions),
                       [](const auto& mission) { return mission.refresh && IsReady(mission); });
  std::ranges::copy_if(before.daily, std::back_inserter(missions.lateDaily),
                       [](const auto& mission) { return IsReady(mission); });
  DealList(ledger, content.normal, "normal", number, before, missions.missions);
  DealList(ledger, content.senior, "senior", number, before, missions.missions);

  std::vector<DailyStep> steps = content.steps;
  std::vector<DailyStep> ofTheDay;
  // The turn is taken among the playable ones only: with 4 of them, day number 10 picks index 2.
  // If there are none, the day has just the steps.
  std::ranges::copy_if(content.ofTheDay, std::back_inserter(ofTheDay),
                       [&](const DailyStep& step) { return IsPlayable(ledger, step); });
  if (!ofTheDay.empty()) steps.push_back(ofTheDay.at(number % std::ssize(ofTheDay)));
  for (const DailyStep& step : steps)
    missions.daily.push_back({.missionId = IdOf(step.mission), .targetValue = step.target});
  CountFinished(missions);  // A mission that was kept from the day before may be finished already.
}

// A player who moves west keeps the old midnight for one more day.
Missions& MissionsOf(Ledger& ledger, std::optional<int> zoneMinutes = {}) {
  Missions& missions = ledger.State<Missions>();
  const DateTime end = missions.day.IsSet() ? missions.day + Days(1) : DateTime();
  if (ledger.now < end) return missions;
  // Only GetMissions passes a zone. The other callers go on with the stored one, which is 0 until
  // a zone has been taken.
  int zone = zoneMinutes.value_or(missions.zoneMinutes);
  // The new day must not begin before the old one has ended. If that was at 00:00 and the new zone
  // has its midnight at 05:00, a call at 01:00 finds yesterday's 05:00 and keeps the old zone,
  // while a call at 06:00 takes the new one.
  if (LastMidnight(ledger.now, zone) < end) zone = missions.zoneMinutes;
  StartDay(ledger, missions, LastMidnight(ledger.now, zone), zone);
  return missions;
}

template <class State>
std::vector<State> Shown(const std::vector<State>& late, const std::vector<State>& today) {
  // Late missions go in first, so today's mission with the same id is hidden behind them. It still
  // counts, and appears once the late one is collected.
  std::vector<State> shown;
  for (const auto* list : {&late, &today}) {
    for (const State& mission : *list)
      if (std::ranges::count(shown, mission.missionId, &State::missionId) == 0)
        shown.push_back(mission);
  }
  return shown;
}

template <class State>
State Collect(std::vector<State>& late, std::vector<State>& today, UniqueId id) {
  // The late list has precedence here as in Shown, so that the claim meets the mission the client
  // was shown.
  std::vector<State>& list = std::ranges::count(late, id, &State::missionId) > 0 ? late : today;
  const auto mission = std::ranges::find(list, id, &State::missionId);
  if (mission == list.end() || !IsReady(*mission)) throw Refusal{"nothing to claim"};
  mission->rewardCollected = true;
  // Copied before the erasure, which makes the iterator invalid. A mission of today stays in its
  // list, where the mark prevents a second claim.
  const State collected = *mission;
  if (&list == &late) late.erase(mission);
  return collected;
}

HandlerResponses::DailyMissions DailyRecord(const Missions& missions) {
  // `in_place` makes the optional hold an empty map, which the loop below can write to.
  HandlerResponses::DailyMissions record{.utcOffset = static_cast<double>(missions.zoneMinutes),
                                         .lastUpdate = missions.day,
                                         .missions{std::in_place}};
  for (const DailyMissionState& mission : Shown(missions.lateDaily, missions.daily))
    (*record.missions)[mission.missionId.ToString()] = mission;
  return record;
}

Json GetMissions(Ledger& ledger, const Json& body) {
  const Missions& missions = MissionsOf(ledger, ZoneMinutesIn(body));
  HandlerResponses::NewMissionsData answer;
  answer.dailyMissions = DailyRecord(missions);
  answer.clanMission = WeeklyClanMission(ledger);
  for (const char* category : {"normal", "senior"}) {
    auto& list = answer.newMissions.emplace_back();
    list.category = category;
    list.lastUpdate = missions.day;
    list.utcOffset = missions.zoneMinutes;
    std::ranges::copy_if(Shown(missions.lateMissions, missions.missions),
                         std::back_inserter(list.missions),
                         [&](const auto& mission) { return mission.category == category; });
  }
  return WriteJson(answer);
}

// Gives null for an id that is not among today's missions. The pointer leads into the vector, so
// it must not be kept when the list changes its size.
NewMissionState* MissionIn(Missions& missions, const Json& named) {
  const UniqueId id = IdIn(named["missionId"]);
  const auto found = std::ranges::find(missions.missions, id, &NewMissionState::missionId);
  return found == missions.missions.end() ? nullptr : &*found;
}

// Missions that stay for more than a day, such as owning five tanks, aren't waited for.
bool DayIsFinished(const Missions& missions, std::string_view category) {
  // The completion is left out, or it would wait for itself. A category without other missions to
  // wait for is finished at once.
  return std::ranges::all_of(missions.missions, [&](const auto& mission) {
    return mission.category != category || !mission.refresh || IsCompletion(mission) ||
           mission.progress >= mission.target;
  });
}

// A report for a mission of yesterday comes too late, and is left out.
Json UpdateNewMission(Ledger& ledger, const Json& body) {
  constexpr int kMostAtOnce = 100'000;
  Missions& missions = MissionsOf(ledger);
  HandlerResponses::UpdateNewMissionsData answer;
  for (const Json& report : body["updateMissions"].Items()) {
    NewMissionState* mission = MissionIn(missions, report);
    if (!mission || mission->progress >= mission->target || IsCompletion(*mission)) continue;
    // A report of zero or less still counts as 1, and the upper limit bounds what one report can
    // add. The sum stops at the target: 8 of 10 and a step of 5 give 10.
    const int step = std::clamp(report["progress"].AsInt(), 1, kMostAtOnce);
    mission->progress = std::min(mission->progress + step, mission->target);
    answer.processMissions.push_back(*mission);
  }
  // This runs after all the reports, so the call that finishes the last mission also finishes the
  // completion and tells of both in one answer.
  for (NewMissionState& mission : missions.missions) {
    if (!IsCompletion(mission) || mission.progress >= mission.target ||
        !DayIsFinished(missions, mission.category))
      continue;
    mission.progress = mission.target;
    answer.processMissions.push_back(mission);
  }
  CountFinished(missions);
  return WriteJson(answer);
}

void Pay(Ledger& ledger, const LocalAnnex& reward) {
  ledger.Grant(reward);
  GrantScore(ledger, reward.score);
  AddPassScore(ledger, reward.passScore);
}

// From this rank on, new missions bring no more score.
bool BringsScore(const Ledger& ledger) {
  const auto rank = Catalogue::Current().ranks.Get(
      UniqueId::ParseOrEmpty("db3f3261-ead5-a425-9b81-ef24fb850a77"));
  // At exactly the score needed there is no more to gain. If the catalogue lacks the rank, there
  // is no limit.
  return !rank || ledger.user.totalScore < rank->ScoreNeeded();
}

Json ClaimNewMission(Ledger& ledger, const Json& body) {
  Missions& missions = MissionsOf(ledger);
  HandlerResponses::ClaimNewMissionsData answer;
  // Asked once before anything is paid, so all claims of one call are treated alike, even if the
  // first lifts the player to that rank.
  const bool bringsScore = BringsScore(ledger);
  for (const Json& claim : body["claimMissions"].Items()) {
    const NewMissionState& mission = answer.missions.emplace_back(
        Collect(missions.lateMissions, missions.missions, IdIn(claim["missionId"])));
    if (!mission.refresh) missions.collectedForGood.push_back(mission.missionId);
    LocalAnnex reward = Catalogue::Current().newMissions.Get(mission.missionId)->Rewards();
    // Only the score is dropped. The pass score and the rest are still paid.
    if (!bringsScore) reward.score = 0;
    Pay(ledger, reward);
  }
  answer.chests = ledger.receipt.chestRewards;
  return WriteJson(answer);
}

Json ClaimDailyMissionReward(Ledger& ledger, const Json& body) {
  Missions& missions = MissionsOf(ledger);
  const DailyMissionState mission = Collect(missions.lateDaily, missions.daily, IdIn(body["dmId"]));
  Pay(ledger, Catalogue::Current().missions.Get(mission.missionId)->Rewards());
  // Collect has erased a late mission by now, so the record lacks it or shows today's in its
  // place. The collected one is therefore written over that entry.
  auto answer = DailyRecord(missions);
  (*answer.missions)[mission.missionId.ToString()] = mission;
  answer.chestRewards = ledger.receipt.chestRewards;
  return WriteJson(answer);
}

// What a client reports of a battle that it has seen to its end.
int ReportOf(const BattleEnd& battle, NewMissionType type) {
  using TankNetwork::GameMode;
  const GameMode mode = battle.mode.GameMode();
  const bool isWar = mode == GameMode::BountyWarMatch || mode == GameMode::IntegralWar;
  const bool isOrdinary = battle.seating.stake.IsNull();
  // Cases that test a condition give 1 or 0, so the battle counts once or not at all.
  switch (type) {
    case NewMissionType::NEWBATTLE:
      return 1;
    case NewMissionType::NEWMODEVICTORY:
      return battle.Won() && !isWar;
    case NewMissionType::NEWBATTLERANK:
      return battle.Place() == 1;
    case NewMissionType::NEWCRITICALHIT:
      return battle.Count("hitsAtEnemyRear");
    case NewMissionType::NEWACCUMULATESOFT:
      return battle.coins;
    case NewMissionType::NEWADDPERSONA:
      return isOrdinary && mode == GameMode::FreeForAll;
    case NewMissionType::NEWADDTEAM:
      return isOrdinary && mode == GameMode::DeathMatch;
    case NewMissionType::NEWADDSTRONGHOLD:
      return isOrdinary && mode == GameMode::Conquest;
    default:
      return 0;
  }
}

void ReportForMissing(Ledger& ledger, const BattleEnd& battle) {
  Json reports = Json::Array{};
  for (const NewMissionState& mission : MissionsOf(ledger).missions) {
    const auto data = Catalogue::Current().newMissions.Get(mission.missionId);
    // A zero must be dropped here, because UpdateNewMission would raise it to 1.
    if (const int progress = data ? ReportOf(battle, data->MissionType()) : 0; progress > 0)
      reports.Add(Json::Object{{"missionId", mission.missionId}, {"progress", progress}});
  }
  UpdateNewMission(ledger, Json::Object{{"updateMissions", std::move(reports)}});
}

void CountBattle(Ledger& ledger, const BattleEnd& battle) {
  // Other battles are reported by the client itself, and would count twice if they were reported
  // here too.
  if (battle.isUnseen) ReportForMissing(ledger, battle);
  // The names must match the asset names of the daily missions. The two modes count whether the
  // battle was won or not.
  const std::pair<std::string_view, int> counts[] = {
      {"Battles", 1},
      {"Wins", battle.Won()},
      {"Kills", battle.Count("kills")},
      {"TeamBattles", battle.mode.GameMode() == TankNetwork::GameMode::DeathMatch},
      {"Conquests", battle.mode.GameMode() == TankNetwork::GameMode::Conquest}};
  Missions& missions = MissionsOf(ledger);
  for (DailyMissionState& mission : missions.daily) {
    const auto data = Catalogue::Current().missions.Get(mission.missionId);
    for (const auto& [name, count] : counts)
      if (data && data->AssetName() == name)
        mission.progress = std::min(mission.progress + count, mission.targetValue);
  }
  CountFinished(missions);
}

// The veteran has finished two missions, and is half-way through the others.
void FillVeteran(Ledger& ledger) {
  Missions& missions = MissionsOf(ledger);
  for (int index = 0; NewMissionState & mission : missions.missions) {
    if (IsCompletion(mission)) continue;
    // `index` skips the completions. The half is rounded down: a target of 5 gives 2, and one of 1
    // gives 0.
    mission.progress = index++ < 2 ? mission.target : mission.target / 2;
  }
  CountFinished(missions);
}

const Routes kMissionRoutes("metagame.metagameHandler",
                            {{"getMissions", Booked(GetMissions)},
                             {"updateNewMission", Booked(UpdateNewMission)},
                             {"claimNewMission", Booked(ClaimNewMission)},
                             {"claimDailyMissionReward", Booked(ClaimDailyMissionReward)}});
const OnBattleEnd kCountBattle(CountBattle);
const OnVeteran kFillVeteran(FillVeteran);

}  // namespace
}  // namespace LocalServer
