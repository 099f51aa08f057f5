// The shop of the points war: its season, the lottery, the limits of the two stores, and the
// missions of its pass.
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "data/progress/player_level_data.h"
#include "data/rewards/annexes.h"
#include "engine/fields/mapping.h"
#include "engine/math/random.h"
#include "local_server/economy/battle_end.h"
#include "local_server/economy/pack_sale.h"
#include "local_server/features/passport/pass_score.h"
#include "local_server/features/points_war/content.h"
#include "local_server/game_data/sections.h"
#include "local_server/world/hooks.h"
#include "metagame/records/events/integral_shop.h"

namespace LocalServer {
namespace {

using namespace HandlerResponses;

constexpr int kGrandPrizeRarity = 4;
constexpr int kWarPass = 2;

// ShopperOf is the way to this state: it first drops whatever belongs to a past season, refill or
// day, so a handler that read the state directly could work with stale counts.
struct Shopper {
  static constexpr char kKey[] = "pointsWarShop";
  // Numbers of the periods that the fields below belong to. ShopperOf compares them with the
  // calendar, and a difference triggers the reset.
  int64_t season = -1, refill = -1, day = -1;
  // The season that the client has been told of. It books a draw by that season's pool.
  int64_t known = -1;
  // Draws since the last grand prize. It survives a new season, a new day and a refill.
  int luck = 0;
  // A prize in this list cannot be drawn again until the pool is refilled.
  std::vector<int> drawn;  // Prizes are numbered from 1.
  // The day's progress, in the same order as the missions of the content file.
  std::vector<IntegralMission> missions;
  // Both count each sale of a war pack, whatever limits it has.
  IdMap<int> boughtToday, boughtInSeason;
  FIELDS(season, refill, day, known, luck, drawn, missions, boughtToday, boughtInSeason)
};

const PointsWarContent& Rules() { return ContentOf<PointsWarContent>(); }

// Brings the state up to date before anybody uses it. The season has to come first: its reset sets
// `refill` and `day` back to -1 and empties the missions, and the day's check below then fills
// them again.
Shopper& ShopperOf(Ledger& ledger) {
  Shopper& shopper = ledger.State<Shopper>();
  const int64_t season = Rules().Season(ledger.now).number;
  // The way to the guaranteed grand prize goes on, as the points do.
  if (shopper.season != season)
    shopper = {.season = season, .known = shopper.known, .luck = shopper.luck};
  const int64_t refill = Rules().refill.Latest(ledger.now).number;
  // The exchange stores the new number and returns the old one, so the pool is refilled for free
  // once per period and not on each request.
  if (std::exchange(shopper.refill, refill) != refill) shopper.drawn.clear();
  const int64_t today = kDaily.Latest(ledger.now).number;
  if (std::exchange(shopper.day, today) != today) {
    shopper.boughtToday.clear();
    // Progress and claims start afresh. The order must stay that of the rules, because
    // SetPassMission finds a mission's score by its index.
    shopper.missions = ConvertAll(Rules().missions, [](const WarMission& mission) {
      return IntegralMission{.type = mission.type, .target = mission.target};
    });
  }
  return shopper;
}

// The first token in the catalogue of the integral kind, or a default id if there is none.
UniqueId PointsId() {
  for (const auto& token : Catalogue::Current().tankTokenDatas) {
    if (token.As<IntegralTokenData>()) return IdOf(token);
  }
  return {};
}

// May be null. GetMetadata then enables the shop at any level.
Def<PlayerLevelData> UnlockLevel() { return Rules().battles.mode->UnlockedLevel(); }

IntegralStore StoreOf(const std::vector<WarGoods>& goods, const Period& season) {
  return {.startDate = season.start.ToString(),
          .endDate = season.end.ToString(),
          .packs = ConvertAll(goods, [](const WarGoods& each) {
            return IntegralStoreLimit{
                .id = IdOf(each.pack), .dailyLimitNum = each.daily, .limitNum = each.season};
          })};
}

IntegralLotteryConfig LotteryOf(const Period& season) {
  IntegralLotteryConfig lottery{.startDate = season.start.ToString(),
                                .endData = season.end.ToString(),
                                .tokenId = PointsId(),
                                .tokenCost = Rules().tokenCost,
                                .resetPoolHardCost = Rules().refillPrice,
                                .luckRewardPoint = Rules().luck};
  // The id is the size before the push plus one, so the first prize gets 1. The draw turns it back
  // into an index with `id - 1`, so the order of the pool must not change while drawn ids are
  // stored.
  for (const WarPrize& prize : Rules().pool)
    lottery.rewardPool.push_back({.id = static_cast<int>(lottery.rewardPool.size()) + 1,
                                  .weight = prize.weight,
                                  .rarity = prize.rarity,
                                  .rewards = AnnexOf(prize.reward)});
  return lottery;
}

IntegralPassMission MissionsOf(const Shopper& shopper, DateTime now) {
  return {.missions = shopper.missions, .resetTime = kDaily.Latest(now).start};
}

UserIntegralStoreItems BoughtBy(const Shopper& shopper) {
  UserIntegralStoreItems items;
  for (const auto* store : {&Rules().store, &Rules().tokenStore}) {
    for (const WarGoods& goods : *store) {
      // The client gets one number per pack, so the daily limit goes before the season's. With a
      // daily limit of 2 and a season limit of 10, it is told what was bought today. Packs without
      // a daily limit show the season's count.
      const auto& counts = goods.daily > 0 ? shopper.boughtToday : shopper.boughtInSeason;
      if (const int* count = counts.Find(IdOf(goods.pack)))
        items.packs.push_back({.id = IdOf(goods.pack), .buyItem = *count});
    }
  }
  return items;
}

Json GetMetadata(Ledger& ledger, const Json&) {
  Shopper& shopper = ShopperOf(ledger);
  const Period season = Rules().Season(ledger.now);
  // This is what permits a draw. After a change of season, Draw refuses until the client has
  // fetched the metadata again.
  shopper.known = season.number;
  const Def<PlayerLevelData> level = UnlockLevel();
  return WriteJson(IntegralShopMetadata{
      .enable = !level || ledger.PlayerLevel() >= level->Level(),
      .startDate = season.start.ToString(),
      .endDate = season.end.ToString(),
      .eventId = season.Id("points war").ToString(),
      .tokenExpireDelayDay = Rules().tokensOutlast,
      .levelUnlocked = IdOf(level),
      .lottery = LotteryOf(season),
      .store = StoreOf(Rules().store, season),
      .tokenStore = StoreOf(Rules().tokenStore, season),
      .userIntegralStore = {.luckTimes = shopper.luck,
                            .lotteryItems = {.resetTime = Rules().refill.Latest(ledger.now).end,
                                             .ids = shopper.drawn},
                            .passMission = MissionsOf(shopper, ledger.now),
                            .storeItems = BoughtBy(shopper)}});
}

// Only the first prize of that rarity counts. With rarities 1, 4, 4 the grand prize is id 2, and
// id 3 is drawn like any other. Without such a rarity no id matches.
bool IsGrandPrize(int id) {
  const auto& pool = Rules().pool;
  const auto first = std::ranges::find(pool, kGrandPrizeRarity, &WarPrize::rarity);
  return first != pool.end() && first - pool.begin() + 1 == id;
}

// Chooses by weight among the prizes not drawn yet. It changes nothing itself; Draw books the
// result.
int DrawFrom(const Shopper& shopper) {
  std::vector<int> left;
  int weights = 0;
  for (int id = 1; id <= std::ssize(Rules().pool); ++id) {
    if (std::ranges::count(shopper.drawn, id) > 0) continue;
    // The one added is the draw being made: with a limit of 50 and a luck of 49, this draw must
    // bring the grand prize. If that prize is already drawn, the line above skips it, luck goes on
    // growing, and the guarantee waits for the next refill.
    if (IsGrandPrize(id) && shopper.luck + 1 >= Rules().luck) return id;
    left.push_back(id);
    weights += Rules().pool[id - 1].weight;
  }
  if (left.empty()) throw Refusal{"the pool is empty"};
  // Each prize takes its weight off the ticket, and the one that brings it below zero wins. With
  // weights 5, 3 and 2, a ticket of 6 becomes 1 and then -2, so the second prize comes.
  int ticket = Random::Shared().Range(0, weights);
  for (const int id : left) {
    ticket -= Rules().pool[id - 1].weight;
    if (ticket < 0) return id;
  }
  // Reached only when the ticket was not below the sum of the weights.
  return left.back();
}

Json Draw(Ledger& ledger, const Json& body) {
  Shopper& shopper = ShopperOf(ledger);
  const int times = body["lotteryNum"].AsInt();
  if (times != 1 && times != 10) throw Refusal{"nobody draws so often"};
  if (shopper.known != shopper.season) throw Refusal{"a new season has begun"};
  Ledger::Take(ledger.user.tokenCollection[PointsId()], times * Rules().tokenCost);
  IntegralShopResult result{.times = times};
  // With fewer than ten prizes left, a draw of ten ends in the refusal of DrawFrom and not in a
  // shorter result.
  for (int i = 0; i < times; ++i) {
    const int id = DrawFrom(shopper);
    shopper.luck = IsGrandPrize(id) ? 0 : shopper.luck + 1;
    // Must happen within the loop, since the next DrawFrom reads both luck and this list.
    // Otherwise ten draws could bring the same prize twice.
    shopper.drawn.push_back(id);
    result.ids.push_back(id);
    ledger.Grant(Rules().pool[id - 1].reward);
  }
  result.luckTimes = shopper.luck;
  result.chestRewards = ledger.receipt.chestRewards;
  return WriteJson(result);
}

Json Refill(Ledger& ledger, const Json&) {
  Shopper& shopper = ShopperOf(ledger);
  // Checked before the price is taken, so nobody pays to refill a pool from which nothing is
  // missing.
  if (shopper.drawn.empty()) throw Refusal{"the pool is full"};
  Ledger::Take(ledger.user.hardCurrency, Rules().refillPrice);
  // Luck stays as it is, so buying a refill does not lengthen the way to the guarantee.
  shopper.drawn.clear();
  return WriteJson(IntegralShopRestResult{});
}

// Adds `num` to the progress and pays the score when the target is reached. ReportForMissing uses
// it as well.
Json SetPassMission(Ledger& ledger, const Json& body) {
  Shopper& shopper = ShopperOf(ledger);
  const auto mission =
      std::ranges::find(shopper.missions, body["type"].AsString(), &IntegralMission::type);
  if (mission == shopper.missions.end()) throw Refusal{"there is no such mission"};
  // A finished mission is left alone, so its score is paid once a day. The request still succeeds
  // and returns the list.
  if (!mission->isClaim) {
    // A negative amount counts as 0, and progress stops at the target: 4 of 5 with 3 more becomes
    // 5.
    mission->currVal =
        std::clamp(mission->currVal + std::max(body["num"].AsInt(), 0), 0, mission->target);
    mission->isClaim = mission->currVal >= mission->target;
    if (mission->isClaim)
      AddPassScore(ledger, Rules().missions[mission - shopper.missions.begin()].score, kWarPass);
  }
  return WriteJson(MissionsOf(shopper, ledger.now));
}

// What a client reports of a battle that it has seen to its end.
void ReportForMissing(Ledger& ledger, const BattleEnd& battle) {
  // A client that saw the end sends these reports itself, and counting them here too would double
  // them.
  if (!battle.isUnseen || battle.mode.GameMode() != TankNetwork::GameMode::IntegralWar) return;
  const auto report = [&](std::string_view type, int amount) {
    SetPassMission(ledger, Json::Object{{"type", type}, {"num", amount}});
  };
  // The content file needs missions of both types, because SetPassMission refuses a type that it
  // does not find.
  report("integralWarMVP", battle.Won());
  report("integralWarColletToken", battle.Count("integral"));
}

// Null means that the pack does not belong to this shop. Packs are compared by address. One that
// is listed in both stores takes its limits from `store`, which is searched first.
const WarGoods* GoodsOf(const PackItemData& pack) {
  for (const auto* store : {&Rules().store, &Rules().tokenStore}) {
    const auto goods = std::ranges::find_if(
        *store, [&](const WarGoods& each) { return each.pack.get() == &pack; });
    if (goods != store->end()) return &*goods;
  }
  return nullptr;
}

const Routes kShopRoutes("metagame.integralStoreHandler",
                         {{"getMetadata", Booked(GetMetadata)},
                          {"lottery", Booked(Draw)},
                          {"buyResetlottery", Booked(Refill)},
                          {"setPassMission", Booked(SetPassMission)}});
const OnBattleEnd kReportForMissing(ReportForMissing);
const OnPackWanted kLimitSales([](Ledger& ledger, const PackItemData& pack, bool& soldOut) {
  const WarGoods* goods = GoodsOf(pack);
  if (!goods) return;
  const Shopper& shopper = ShopperOf(ledger);
  const int* today = shopper.boughtToday.Find(pack.UniqueId());
  const int* season = shopper.boughtInSeason.Find(pack.UniqueId());
  // Or-ed, so that a refusal already in `soldOut` stands. With a daily limit of 3, the pack is
  // sold out once 3 were bought today; a limit of 0 is skipped.
  soldOut |= (goods->daily > 0 && today && *today >= goods->daily) ||
             (goods->season > 0 && season && *season >= goods->season);
});
const OnPackSold kCountSales([](Ledger& ledger, const PackItemData& pack) {
  if (!GoodsOf(pack)) return;
  Shopper& shopper = ShopperOf(ledger);
  // Both go up here, and BoughtBy and the check above choose the one they need.
  ++shopper.boughtToday[pack.UniqueId()];
  ++shopper.boughtInSeason[pack.UniqueId()];
});
const OnVeteran kSavedPoints([](Ledger& ledger) { ledger.user.tokenCollection[PointsId()] = 640; });

}  // namespace
}  // namespace LocalServer
