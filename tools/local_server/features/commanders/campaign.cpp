// The commanders' campaigns. They take turns, one at a time. The stages follow from the tiers in
// assets/server/campaigns.json, and are the same for all commanders but for the fragments.
#include "local_server/features/commanders/campaign.h"

#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "data/progress/rank_data.h"
#include "data/tokens/commander_data.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/strings.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_end.h"
#include "local_server/game_data/sections.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/hooks.h"
#include "metagame/records/competition/match_config.h"
#include "metagame/records/events/pve.h"

namespace LocalServer {
namespace {

using namespace HandlerResponses::Pve;

// Stages are not stored but built anew from the tiers whenever they are needed, and a player's
// stars refer to them by ids that come out the same each time. SeatingForCampaign checks the
// running period and the attempts, and puts the bots of the open stages into the stake. When the
// battle ends, BookStage reads that stake back, takes the attempt and keeps the best stars, which
// ClaimTierReward later adds up for the chest. The player's state is reached through CampaignerOf,
// which first brings the day's attempts up to date.
struct CampaignTier {
  int tankTier = 1;
  Def<RankData> rank;
  std::vector<std::string> difficulties;  // The stages are divided evenly among them.
  float leastParts = 0, mostParts = 0;    // How far the bots' parts are upgraded, from 0 to 1.
  int fragments = 0, medals = 0;          // For three stars.
  LocalAnnex chest;
  FIELDS(tankTier, rank, difficulties, leastParts, mostParts, fragments, medals, chest)
};

// The number of stages holds for each tier, not for the whole campaign. The cost is that of the
// day's first extra attempt, and the factor raises it with each further one.
struct CampaignContent {
  static constexpr char kFile[] = "campaigns.json";
  Schedule schedule;
  int stages = 10;
  int attempts = 0, costHard = 0, hardAdditionFactor = 1;
  std::vector<CampaignTier> tiers;
  FIELDS(schedule, stages, attempts, costHard, hardAdditionFactor, tiers)
};

struct Campaigner {
  static constexpr char kKey[] = "campaigns";
  // No real day yet, so the first use counts as a new day and fills the attempts.
  int64_t day = -1;
  int times = 0, dailyBuyNum = 0;
  IdMap<PveProgress> byCommander;
  FIELDS(day, times, dailyBuyNum, byCommander)
};

const CampaignContent& CampaignRules() { return ContentOf<CampaignContent>(); }

// The order matters: GetMetadata and SeatingForCampaign both pick whose turn it is by the place in
// this list, so they must use the same one. Enabling or disabling a commander shifts the turns.
std::vector<Def<CommanderData>> Commanders() {
  std::vector<Def<CommanderData>> commanders;
  for (const auto& commander : Catalogue::Current().userProfileData->CommanderDatas()) {
    if (commander->Enable()) commanders.push_back(commander);
  }
  return commanders;
}

Campaigner& CampaignerOf(Ledger& ledger) {
  Campaigner& player = ledger.State<Campaigner>();
  const int64_t today = kDaily.Latest(ledger.now).number;
  // Stores today and compares the day before it in one step, so the refill happens once a day, at
  // the first use.
  if (std::exchange(player.day, today) != today) {
    // With 3 attempts a day, a player with 1 left gets 3, and one with 5 left keeps 5.
    player.times = std::max(player.times, CampaignRules().attempts);  // Bought ones are kept.
    player.dailyBuyNum = 0;
  }
  return player;
}

// The first medal found stands for all commanders; without one the id stays empty.
UniqueId MedalId() {
  for (const auto& token : Catalogue::Current().tankTokenDatas) {
    if (token.As<CommanderMedalData>()) return IdOf(token);
  }
  return {};
}

// Tier and stage numbers count from 1, while the list of tiers counts from 0. The tier must exist.
Stage StageOf(const CommanderData& commander, int tierNumber, int number) {
  const CampaignTier& tier = CampaignRules().tiers[tierNumber - 1];
  // The commander's own fragment is known only as the price of his first star, so he must have a
  // star entry with a token cost.
  const UniqueId fragment = commander.StarList()[0].BaseStoreInfo().TokenCost().value().id;
  const UniqueId medal = MedalId();
  // The id is made from commander, tier and number, so the same stage gets the same id at each
  // call. Another text here would cut players off from the stars they have stored.
  Stage stage{.stageId = UniqueId::GenerateName(
                  UniqueId::NamespaceOID,
                  fmt::format("stage {} {}-{}", commander.UniqueId(), tierNumber, number)),
              .tier = tierNumber,
              .stage = number,
              .tankTierLimit = tier.tankTier,
              .rankLimit = IdOf(tier.rank)};
  stage.fullStarRewards.tokens = {{fragment, tier.fragments}, {medal, tier.medals}};
  for (int star = 1; star <= 3; ++star) {
    BaseRewards& reward = stage.baseRewards.emplace_back();
    reward.starNum = star;
    // The bounds rise with the stars: for one star 0 to 1 fragments and 1 to 2 medals, for three
    // stars 2 to 3 fragments and 3 to 6 medals.
    reward.reward.tokens = {{fragment, 0, star - 1, star}, {medal, 0, star, 2 * star}};
  }
  return stage;
}

Replica ReplicaOf(const CommanderData& commander) {
  Replica replica{.commanderId = commander.UniqueId()};
  for (int tier = 1; tier <= std::ssize(CampaignRules().tiers); ++tier) {
    replica.tiers.push_back(tier);
    replica.tiersChest[std::to_string(tier)] = AnnexOf(CampaignRules().tiers[tier - 1].chest);
    // The stages go in by tier, then by number. SeatingForCampaign and StartVeteran walk through
    // them and need them in this order.
    for (int number = 1; number <= CampaignRules().stages; ++number) {
      Stage stage = StageOf(commander, tier, number);
      replica.stages[stage.stageId] = std::move(stage);
    }
  }
  return replica;
}

// Searches the enabled commanders only, so a disabled one is refused like an unknown one.
Replica ReplicaOf(UniqueId commanderId) {
  for (const Def<CommanderData>& commander : Commanders()) {
    if (IdOf(commander) == commanderId) return ReplicaOf(*commander);
  }
  throw Refusal{"no such campaign"};
}

std::string BotsOf(const Stage& stage) {
  const auto& names = CampaignRules().tiers[stage.tier - 1].difficulties;
  // Whole-number division spreads the stages: with 10 stages and 3 difficulties, stages 1 to 4 get
  // the first, 5 to 7 the second and 8 to 10 the third. The list must not be empty, or at()
  // throws.
  return names.at((stage.stage - 1) * names.size() / CampaignRules().stages);
}

Json BotConfigOf(const Stage& stage) {
  const CampaignTier& tier = CampaignRules().tiers[stage.tier - 1];
  TankNetwork::MatchBotConfig bots{
      .stage = stage.stage, .tier = stage.tankTierLimit, .difficulty = BotsOf(stage)};
  // A single entry, so all bots get the stage's tank tier, and their parts lie between the tier's
  // two bounds.
  bots.botTier.push_back(
      {.minf = tier.leastParts, .maxf = tier.mostParts, .tier = stage.tankTierLimit, .weight = 1});
  return WriteJson(bots);
}

Json InfoOf(Ledger& ledger, UniqueId commanderId) {
  const Campaigner& player = CampaignerOf(ledger);
  // A commander not yet played gets empty progress, and nothing is stored for him by asking.
  PveInfo info{player.times, player.byCommander.ValueOr(commanderId)};
  info.info.dailyBuyNum = player.dailyBuyNum;
  return WriteJson(info);
}

// Each commander's running or next period. The client is told only the stages of the first two.
Json GetMetadata(Call& call) {
  const CampaignContent& content = CampaignRules();
  const auto commanders = Commanders();
  // The day's attempts travel as resetTime. One attempt per purchase agrees with the single step
  // in BuyTimes.
  PveConfig config{.battleInfo = {.resetTime = content.attempts,
                                  .costHard = content.costHard,
                                  .buyTimes = 1,
                                  .hardAdditionFactor = content.hardAdditionFactor}};
  // Between two campaigns the list begins with the one to come.
  const int64_t current = content.schedule.RunningOrNext(call.now).number;
  for (size_t i = 0; i < commanders.size(); ++i) {
    // As many periods in a row as there are commanders, so that each gets his turn in the list.
    const Period period = content.schedule.Numbered(current + i);
    const Def<CommanderData>& commander = commanders[period.Turn(commanders.size())];
    config.events.push_back({period.start, period.end, IdOf(commander)});
    if (i < 2) config.replicas[IdOf(commander)] = ReplicaOf(*commander);
  }
  return WriteJson(config);
}

Json GetUserPveInfo(Call& call) {
  return InfoOf(call.PlayerLedger(), IdIn(call.body["commanderId"]));
}

Json BuyTimes(Ledger& ledger, const Json&) {
  Campaigner& player = CampaignerOf(ledger);
  // The price grows with the purchases already made today: at a cost of 50 and a factor of 2 it is
  // 50, then 100, then 200. CampaignerOf sets the number back to 0 on a new day.
  const double price =
      CampaignRules().costHard * std::pow(CampaignRules().hardAdditionFactor, player.dailyBuyNum);
  // Paid before the counters move, so if this throws, no attempt is added.
  Ledger::Take(ledger.user.hardCurrency, FloorToInt(price));
  ++player.dailyBuyNum;
  return Json::Object{{"times", ++player.times}};
}

int StarsIn(const Replica& replica, const PveProgress& progress, int tier) {
  int stars = 0;
  for (const auto& [id, stage] : replica.stages) {
    // A stage without an entry counts as no stars.
    if (stage.tier == tier) stars += progress.stages.ValueOr(id);
  }
  return stars;
}

Json ClaimTierReward(Ledger& ledger, const Json& body) {
  const UniqueId commanderId = IdIn(body["commanderId"]);
  const std::string tier = body["tier"].AsString();
  // Text that is not a number becomes 0, which the range check below refuses.
  const int number = ParseNumber<int>(tier).value_or(0);
  PveProgress& progress = CampaignerOf(ledger).byCommander[commanderId];
  if (number < 1 || number > std::ssize(CampaignRules().tiers)) throw Refusal{"no such tier"};
  if (progress.claimTierChests.ValueOr(tier)) throw Refusal{"claimed already"};
  // With 10 stages this asks for 30 stars, so each stage of the tier needs all three.
  if (StarsIn(ReplicaOf(commanderId), progress, number) < 3 * CampaignRules().stages)
    throw Refusal{"stars are missing"};
  progress.claimTierChests[tier] = true;
  ledger.Grant(CampaignRules().tiers[number - 1].chest);
  return WriteJson(progress.claimTierChests);
}

// For developers: gives stars to every stage of one tier, or of all.
Json CompleteAllStagesPlease(Ledger& ledger, const Json& body) {
  const UniqueId commanderId = IdIn(body["commanderId"]);
  const int tier = body["tier"].AsInt(), star = body["star"].AsInt();
  PveProgress& progress = CampaignerOf(ledger).byCommander[commanderId];
  for (const auto& [id, stage] : ReplicaOf(commanderId).stages) {
    // A tier below 1 means all tiers, and a star below 1 means three; 5 is cut to 3. The value
    // replaces what was there, so it can also lower a result.
    if (tier < 1 || stage.tier == tier) progress.stages[id] = star < 1 ? 3 : std::min(star, 3);
  }
  return InfoOf(ledger, commanderId);
}

void BookStage(Ledger& ledger, const BattleEnd& battle) {
  if (battle.IsOffline() || battle.mode.GameMode() != TankNetwork::GameMode::PVEBattle) return;
  // The commander comes from the stake that was set at the seating; the stage is the one the
  // battle reports.
  const UniqueId commanderId = IdIn(battle.seating.stake["commanderId"]);
  const UniqueId stageId = IdIn(battle.results["stageId"]);
  // Only a stage that was offered at the seating counts. Otherwise the battle costs no attempt and
  // brings nothing.
  if (!battle.seating.stake["stages"].Contains(stageId.ToString())) return;
  Campaigner& player = CampaignerOf(ledger);
  // The attempt is taken here and not at the seating, whatever the place. The count never falls
  // below 0.
  player.times = std::max(player.times - 1, 0);
  const Replica replica = ReplicaOf(commanderId);
  int& stars = player.byCommander[commanderId].stages[stageId];
  // First place gives 3 stars, second 2, third 1 and fourth none. A worse result leaves the
  // earlier stars as they are.
  stars = std::max(stars, 4 - battle.Place());
  // The tokens depend on the place in this battle, not on the best stars so far.
  for (const auto& [token, amount] :
       TokensOf(replica.stages.at(stageId), battle.Place(), battle.Count("randomSeed")))
    Ledger::Add(ledger.user.tokenCollection[token], amount);
}

void StartVeteran(Ledger& ledger) {
  const auto commanders = Commanders();
  for (const Def<CommanderData>& commander : commanders) {
    int stars = 3;
    for (const auto& [id, stage] : ReplicaOf(*commander).stages) {
      // Once set to 0, the stars stay 0 for the rest of this commander's stages. With 10 stages a
      // tier, he gets three stars in all of tier 1 and in stages 1 to 4 of tier 2, so stage 5 is
      // the next to win.
      if (stage.tier > 1 && stage.stage > 4) stars = 0;
      if (stage.tier <= 2 && stars > 0)
        CampaignerOf(ledger).byCommander[IdOf(commander)].stages[id] = stars;
    }
  }
}

const Routes kCampaignRoutes("metagame.pveHandler",
                             {{"getMetadata", GetMetadata},
                              {"getUserPveInfo", GetUserPveInfo},
                              {"buyTimes", Booked(BuyTimes)},
                              {"claimTierReward", Booked(ClaimTierReward)},
                              {"completeAllStagesPlease", Booked(CompleteAllStagesPlease)}});
const OnUserAnswer kListPlayMode([](Ledger&, Json& answer) {
  for (const Def<ModeData>& mode : Catalogue::Current().modes) {
    // The mode is added to the player's list in the answer, not to his stored data.
    if (mode->GameMode() == TankNetwork::GameMode::PVEBattle)
      answer.Member("user").Member("playModes").Add(Json::Object{{"modeId", IdOf(mode)}});
  }
});
const OnBattleEnd kBookStage(BookStage);
const OnVeteran kStartVeteran(StartVeteran);

}  // namespace

Seating SeatingForCampaign(Ledger& ledger, UniqueId commanderId) {
  const auto commanders = Commanders();
  const auto period = CampaignRules().schedule.Running(ledger.now);
  // The client names the commander, but the calendar decides: he must be the one whose turn it is
  // now.
  if (!period || IdOf(commanders.at(period->Turn(commanders.size()))) != commanderId)
    throw Refusal{"no such campaign runs"};
  const Campaigner& player = CampaignerOf(ledger);
  // Only a check; BookStage takes the attempt once the battle is over.
  if (player.times < 1) throw Refusal{"no attempts left"};
  const PveProgress progress = player.byCommander.ValueOr(commanderId);
  Json stages = Json::Object();
  // The first stage is open to all.
  bool isReached = true;
  for (const auto& [id, stage] : ReplicaOf(commanderId).stages) {
    const bool isWon = progress.stages.ValueOr(id) > 0;
    // A stage is open if the one before it is won, across tiers too. With stars 3, 1, 0, 0 the
    // first three are offered and the fourth is not. A stage already won stays open even if the
    // one before it is not.
    if (isReached || isWon) stages.Set(id.ToString(), BotConfigOf(stage));
    isReached = isWon;
  }
  // The stake comes back with the battle's end, where BookStage looks up the commander and the
  // keys of these stages.
  return {.privateRoom = UniqueId::Generate(),
          .stake = Json::Object{{"commanderId", commanderId}, {"stages", std::move(stages)}}};
}

}  // namespace LocalServer
