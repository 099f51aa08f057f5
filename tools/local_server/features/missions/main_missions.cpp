// The chain of main missions. Each starts from 0 when the one before it has been claimed, but what
// a player already is or owns counts at once.
#include <numeric>

#include "data/missions/main_mission_data.h"
#include "data/modes/mode_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_data.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/game_data/sections.h"
#include "local_server/world/hooks.h"
#include "metagame/records/events/missions.h"

namespace LocalServer {
namespace {

using HandlerResponses::MainMissionResult;
using HandlerResponses::MainMissionState;

// The number of claimed missions is also the index of the current one. Progress belongs to that
// mission alone.
struct MainChain {
  static constexpr char kKey[] = "mainMissions";
  int claimed = 0, progress = 0;
  FIELDS(claimed, progress)
};

// Null when the chain is finished.
Def<MainMissionData> CurrentOf(const MainChain& chain) {
  // Missions are found by their place in the catalogue, so changing their order moves players to
  // other missions.
  const auto& missions = Catalogue::Current().mainMissions;
  return chain.claimed < missions.Count() ? missions[chain.claimed] : nullptr;
}

int UpgradesOf(const HandlerResponses::UserTank& tank) {
  const auto& parts = tank.partsLevels;
  return parts.turret + parts.muzzle + parts.chassis + parts.engine + parts.track;
}

// The other nodes of a tech tree only lead to the skills.
int SkillsOf(const HandlerResponses::UserTank& tank) {
  const auto data = Catalogue::Current().tanks.Get(tank.tankId);
  // A tank that the catalogue does not know counts for nothing.
  if (!data) return 0;
  return static_cast<int>(
      std::ranges::count_if(data->TechTreeInfo().AllNodes(), [&](const TechTreeNode* node) {
        // Asks only whether the upgrade is there, so a skill counts once even if the list names it
        // twice.
        return node->Skill() && std::ranges::count(tank.techUpgrades, node->UniqueId(),
                                                   &HandlerResponses::UserTechUpgrade::upgradeId);
      }));
}

// Works out progress from the profile as it is now, for missions about what a player is or has.
// The types that are counted as they happen give 0 here, and StateOf then uses the stored count.
int Standing(const HandlerResponses::UserProfile& user, const MainMissionData& mission) {
  using enum MainMissionType;
  const Catalogue& catalogue = Catalogue::Current();
  switch (mission.MissionType()) {
    case TOTALBATTLES:
      return user.totalBattles;
    case LEGIONJOIN:
      // Yes or no becomes 1 or 0, as with the rank below.
      return !user.clanId.IsEmpty();
    case RANK: {
      const auto rank = catalogue.ranks.Get(UniqueId::ParseOrEmpty(mission.Condition()));
      // A rank that the catalogue does not have counts as reached, so it cannot block the chain.
      return !rank || user.totalScore >= rank->ScoreNeeded();
    }
    case UNLOCKTANK:
      return static_cast<int>(std::ranges::count_if(user.tanks, [&](const auto& tank) {
        const auto data = catalogue.tanks.Get(tank.tankId);
        // Tanks above the wanted tier count too.
        return data && data->Tier() >= static_cast<int>(mission.UnlockTankTier());
      }));
    case UPGRADEEQUIP:
      return std::accumulate(user.tanks.begin(), user.tanks.end(), 0,
                             [](int sum, const auto& tank) { return sum + UpgradesOf(tank); });
    case UNLOCKSKILL:
      return std::accumulate(user.tanks.begin(), user.tanks.end(), 0,
                             [](int sum, const auto& tank) { return sum + SkillsOf(tank); });
    case ALL:
      return mission.Target();  // All earlier missions are done.
    default:
      return 0;
  }
}

std::optional<MainMissionState> StateOf(Ledger& ledger) {
  const MainChain& chain = ledger.State<MainChain>();
  const auto mission = CurrentOf(chain);
  if (!mission) return std::nullopt;
  // The larger of the two counts, they are not added. With a target of 5, a stored 2 and a
  // standing of 7, the client sees 5 of 5 and the mission is done.
  const int progress = std::max(chain.progress, Standing(ledger.user, *mission));
  // The last value is what ClaimMainMission reads as rewardCollected. It is true once the target
  // is reached, which means ready to claim, not claimed.
  return MainMissionState{mission->Target(), std::min(progress, mission->Target()),
                          mission->UniqueId(), progress >= mission->Target()};
}

Json GetMainMission(Ledger& ledger, const Json&) {
  return WriteJson(MainMissionResult{.missions = StateOf(ledger)});
}

Json UpdateMainMission(Ledger& ledger, const Json& body) {
  MainChain& chain = ledger.State<MainChain>();
  const auto mission = CurrentOf(chain);
  // A report that arrives after the chain has moved on names the old mission, and must not count
  // for the new one.
  if (!mission || mission->UniqueId() != IdIn(body["missionId"])) throw Refusal{"another mission"};
  chain.progress = std::clamp(body["progress"].AsInt(), chain.progress, mission->Target());
  return GetMainMission(ledger, body);
}

Json ClaimMainMission(Ledger& ledger, const Json& body) {
  // Worked out anew from the server's own state, so the request only says which mission it means.
  const auto state = StateOf(ledger);
  if (!state || !state->rewardCollected || state->missionId != IdIn(body["missionId"]))
    throw Refusal{"nothing to claim"};
  MainChain& chain = ledger.State<MainChain>();
  // Copied before the chain moves on, since CurrentOf would then give the next mission.
  const LocalAnnex reward = CurrentOf(chain)->Reward();
  // Leaves out progress, which sets it back to 0 for the next mission.
  chain = {chain.claimed + 1};
  ledger.Grant(reward);
  GrantScore(ledger, reward.score);
  // The state is read again after the claim, so it shows the next mission, or none at the end of
  // the chain.
  return WriteJson(MainMissionResult{StateOf(ledger), {ledger.receipt.chestRewards}});
}

void CountForChain(Ledger& ledger, const BattleEnd& battle) {
  using enum MainMissionType;
  using TankNetwork::GameMode;
  MainChain& chain = ledger.State<MainChain>();
  const auto mission = CurrentOf(chain);
  if (!mission) return;
  const GameMode mode = battle.mode.GameMode();
  // What one battle adds for each type of mission. A win or a mode gives 1 or 0, and powerups add
  // up over the three kinds. The modes count every battle played, won or lost.
  const std::pair<MainMissionType, int> counts[] = {
      {WIN, battle.Won()},
      {BATTLEPERSONAL, mode == GameMode::FreeForAll},
      {BATTLETEAM, mode == GameMode::DeathMatch},
      {BATTLESTRONGHOLD, mode == GameMode::Conquest},
      {USEPROP, battle.Count("commonPowerupsUsed") + battle.Count("rarePowerupsUsed") +
                    battle.Count("epicPowerupsUsed")}};
  // Only the row of the current mission is used, so battles are not saved up for later missions.
  for (const auto& [type, count] : counts)
    if (type == mission->MissionType()) chain.progress += count;
}

void CountShells(Ledger& ledger, int count) {
  MainChain& chain = ledger.State<MainChain>();
  const auto mission = CurrentOf(chain);
  // Shells fired during another mission are not counted.
  if (mission && mission->MissionType() == MainMissionType::BULLET) chain.progress += count;
}

const Routes kMainMissionRoutes("metagame.userHandler",
                                {{"getMainMission", Booked(GetMainMission)},
                                 {"updateMainMission", Booked(UpdateMainMission)},
                                 {"claimMainMission", Booked(ClaimMainMission)}});
const OnBattleEnd kCountForChain(CountForChain);
const OnShellsFired kCountShells(CountShells);
// Seven missions claimed and 1 of progress on the eighth.
const OnVeteran kHalfWay([](Ledger& ledger) { ledger.State<MainChain>() = {7, 1}; });

}  // namespace
}  // namespace LocalServer
