// The lucky wheel: spins, the chests of its track, the lucky hours, and the feed of others' prizes.
#include "local_server/features/lucky_wheel/lucky_wheel.h"

#include "data/catalogue.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/player_level_data.h"
#include "data/themes/gashapon_window_ui_data.h"
#include "data/tokens/token_data.h"
#include "engine/fields/mapping.h"
#include "engine/math/random.h"
#include "local_server/economy/pack_sale.h"
#include "local_server/game_data/sections.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/timers.h"

namespace LocalServer {
namespace {

using namespace HandlerResponses;

// A prize's chance is its weight over the sum of the weights in its own list, so changing one
// weight shifts the chances of all its neighbours.
struct WheelPrize {
  int weight = 1;
  GashaponRarity rarity = GashaponRarity::Blue;
  LocalAnnex reward;
  FIELDS(weight, rarity, reward)
};

// The look gives the theme id for the client, the prizes serve the ordinary spins. Both ThemeAt
// and ConfigAt read the theme at index 1, so the content needs at least two themes.
struct WheelTheme {
  Def<GashaponWindowUIData> look;
  std::vector<WheelPrize> prizes;
  FIELDS(look, prizes)
};

// What a spin draws here is granted as many times as the multiple says.
struct LuckyWheel {
  int multiple = 1;
  std::vector<WheelPrize> prizes;
  FIELDS(multiple, prizes)
};

// The target is a number of spins and also the chest's identity in the claims, so no two chests
// may share one. The last chest's target is the length of the track.
struct WheelChest {
  int target = 0;
  LocalAnnex reward;
  FIELDS(target, reward)
};

struct WheelContent {
  static constexpr char kFile[] = "lucky_wheel.json";

  Def<PlayerLevelData> level;
  Def<TokenData> ticket;
  Def<PackItemData> pack;  // Pays for one lucky spin.
  // Prices of one spin and of ten. Tickets are tried first, gems pay when there are too few.
  int oneGems = 0, tenGems = 0, oneTickets = 0, tenTickets = 0;
  // Points add up to luckyPoints, which starts the luck. It then ends after luckyHours or after
  // luckySpins, whichever comes first.
  int pointsPerSpin = 0, luckyPoints = 0, luckyHours = 0, luckySpins = 0, freeEveryHours = 0;
  int history = 0;  // The length of the feed.
  Schedule event;   // When the second theme is on.
  std::vector<WheelChest> chests;
  std::vector<WheelTheme> themes;
  std::vector<LuckyWheel> luckyWheels;
  FIELDS(level, ticket, pack, oneGems, tenGems, oneTickets, tenTickets, pointsPerSpin, luckyPoints,
         luckyHours, luckySpins, freeEveryHours, history, event, chests, themes, luckyWheels)
};

const WheelContent& Rules() { return ContentOf<WheelContent>(); }

const WheelTheme& ThemeAt(DateTime now) {
  return Rules().themes[Rules().event.Running(now) ? 1 : 0];
}

bool IsOpenTo(const Ledger& ledger) { return ledger.PlayerLevel() >= Rules().level->Level(); }

// Luck is not stored as a flag but worked out from its start and the spins used, so it ends
// without anybody having to clear it. With 2 lucky hours begun at 10:00, 11:59 is still lucky and
// 12:00 is not.
bool IsLucky(const WheelPlayer& player, DateTime now) {
  return player.luckTurnTime && now < *player.luckTurnTime + Hours(Rules().luckyHours) &&
         player.luckNum < Rules().luckySpins;
}

// The wait runs from the last free spin, not from a fixed hour of the day. A player who has never
// had one gets it at once.
bool IsFree(const WheelPlayer& player, DateTime now) {
  return !player.freeNumTime || now >= *player.freeNumTime + Hours(Rules().freeEveryHours);
}

// Leaves randIndex alone. Whoever wants another wheel must draw it before, and PlayerOf relies on
// getting the same one back.
void StartLuck(WheelPlayer& player, DateTime now) {
  player.luckTurnTime = now;
  player.luckNum = 0;
}

// Reading the player through this may change him, so handlers that depend on the luck call it
// before IsLucky. The feed's handlers take the plain state instead.
WheelPlayer& PlayerOf(Ledger& ledger) {
  WheelPlayer& player = ledger.State<WheelPlayer>();
  // A lucky spin that has been paid for brings the lucky wheel back, with the prizes that the
  // player has seen when he paid.
  if (player.paidSpins > 0 && !IsLucky(player, ledger.now)) StartLuck(player, ledger.now);
  return player;
}

// The flags hold for this moment and this state only, so Spin and ClaimChest call it after their
// last change.
GashaponDataBase StateOf(const WheelPlayer& player, DateTime now) {
  return {.randIndex = player.randIndex,
          .isLuck = IsLucky(player, now),
          .isFreeCost = IsFree(player, now),
          .isHasOrder = player.paidSpins > 0,
          .gashapon = player};
}

// A prize is known by its place on the wheel, which counts from 1.
GashaponReward RewardOf(const std::vector<WheelPrize>& prizes, size_t place, int multiple) {
  float weights = 0;
  for (const WheelPrize& prize : prizes) weights += static_cast<float>(prize.weight);
  GashaponReward reward;
  // This is the bare weight, while the preview further down is a percentage. A weight of 1 among 3
  // gives round(3333.3) / 100 = 33.33. The sum is raised to at least 1 there, so a list without
  // weights does not divide by zero.
  reward.probability = static_cast<float>(prizes[place].weight);
  reward.rarity = prizes[place].rarity;
  // The reward itself is listed once and not multiplied. The client gets the factor beside it.
  reward.rewardMultiple = static_cast<float>(multiple);
  reward.priority = static_cast<int>(place) + 1;
  reward.rewards = AnnexOf(prizes[place].reward);
  // The client shows this as it is, so it has two decimals.
  reward.preview = std::round(10'000 * reward.probability / std::max(weights, 1.0f)) / 100;
  return reward;
}

// Keeps the order of the content, so a prize has the same place number here as in the result of a
// spin.
std::vector<GashaponReward> PoolOf(const std::vector<WheelPrize>& prizes, int multiple) {
  std::vector<GashaponReward> pool;
  for (size_t place = 0; place < prizes.size(); ++place)
    pool.push_back(RewardOf(prizes, place, multiple));
  return pool;
}

// Takes the weights off a random ticket until it falls below 0. With weights 5, 3 and 2 the ticket
// is 0 to 9: a 6 becomes 1, then -2, which is the second prize. Tickets 0 to 4 give the first and
// 8 to 9 the third.
size_t DrawFrom(const std::vector<WheelPrize>& prizes, Random& random) {
  int weights = 0;
  for (const WheelPrize& prize : prizes) weights += prize.weight;
  int ticket = random.Range(0, weights);
  for (size_t place = 0; place < prizes.size(); ++place) {
    ticket -= prizes[place].weight;
    if (ticket < 0) return place;
  }
  // With positive weights the loop has returned before this, as the ticket is less than their sum.
  return 0;
}

// The feed tells of a win every few seconds. Who has won what follows from the time.
constexpr Schedule kWins{TimeSpan::FromSeconds(6)};

// Draws from a seed made of the moment and the kind of feed, not from the shared random numbers.
// So every player hears of the same win, and asking again for an old moment gives the same winner.
GashaponPrizes Win(Transaction& transaction, const Period& moment, bool lucky) {
  Random random(moment.Seed(lucky ? "lucky win" : "win"));
  // The lucky feed goes through the lucky wheels in turn and does not look at the wheel that the
  // player himself has.
  const LuckyWheel& wheel = Rules().luckyWheels[moment.Turn(Rules().luckyWheels.size())];
  const std::vector<WheelPrize>& prizes = lucky ? wheel.prizes : ThemeAt(transaction.now).prizes;
  // Only prizes above blue are worth telling. Each list needs at least one of them, because the
  // draw below picks from this list.
  std::vector<const WheelPrize*> great;
  for (const WheelPrize& prize : prizes) {
    if (prize.rarity != GashaponRarity::Blue) great.push_back(&prize);
  }
  // Each of them wins once before anybody does again: their number has no factor in common with 47.
  const auto players = MadeUpPlayers();
  // With 100 players, turns 0, 1, 2 and 3 give players 0, 47, 94 and 41. The lucky feed stands
  // half the list further on, at 50, 97, 44 and 91, so the two feeds do not name the same player
  // at one moment.
  const size_t turn = moment.Turn(players.size()) * 47 + (lucky ? players.size() / 2 : 0);
  const MadeUpPlayer& winner = players[turn % players.size()];
  const WheelPrize& prize = *great[random.Range(0, static_cast<int>(great.size()))];
  return {.name = transaction.Peek(winner.id)["name"].AsString(),
          .rarity = prize.rarity,
          .rewards = AnnexOf(prize.reward),
          .isLuck = lucky};
}

// Oldest first, with the current win at the end. For a history of 20 and a latest number of 100
// these are the wins 81 to 100.
std::vector<GashaponPrizes> LatestWins(Transaction& transaction, bool lucky) {
  std::vector<GashaponPrizes> wins;
  const int64_t last = kWins.Latest(transaction.now).number;
  for (int64_t number = last - Rules().history + 1; number <= last; ++number)
    wins.push_back(Win(transaction, kWins.Numbered(number), lucky));
  return wins;
}

GashaponConfig ConfigAt(DateTime now) {
  const WheelContent& rules = Rules();
  GashaponConfig config{.levelUnlocked = IdOf(rules.level),
                        .tokenId = IdOf(rules.ticket),
                        .oneHardCost = rules.oneGems,
                        .tenHardCost = rules.tenGems,
                        .oneCoupons = rules.oneTickets,
                        .tenCoupons = rules.tenTickets,
                        .turnPoint = rules.pointsPerSpin,
                        .goldenPoint = rules.luckyPoints,
                        .freeNumUnLockHours = rules.freeEveryHours,
                        .broadcastHistoryNum = rules.history,
                        .themeId = ThemeAt(now).look->ThemeId(),
                        .defaultThemeId = rules.themes.front().look->ThemeId(),
                        .luck = {.activeDurationHours = rules.luckyHours,
                                 .rewardMultiple = 1,
                                 .timesLimit = rules.luckySpins,
                                 .buyPackId = IdOf(rules.pack)},
                        .rewardPool = PoolOf(ThemeAt(now).prizes, 1)};
  // Gives the dates of the coming event when none is running, so the client knows them before the
  // theme changes.
  const Period event = rules.event.RunningOrNext(now);
  config.events = {{.themeId = rules.themes[1].look->ThemeId(),
                    .startDate = event.start.ToString(),
                    .endDate = event.end.ToString()}};
  // The order must stay that of the content, since randIndex counts in it.
  for (const LuckyWheel& wheel : rules.luckyWheels)
    config.rewardLuckPool.push_back(PoolOf(wheel.prizes, wheel.multiple));
  for (const WheelChest& chest : rules.chests)
    config.chestReward.push_back({chest.target, AnnexOf(chest.reward)});
  return config;
}

// Without the wheel's configuration it is closed to the player.
Json GetMetadata(Ledger& ledger, const Json&) {
  if (!IsOpenTo(ledger)) return Json::Object{};
  GashaponMetadata metadata;
  // PlayerOf comes first, so a spin that is paid for has already brought the luck back when the
  // flags are worked out. The assignment fills only the base part of the metadata.
  static_cast<GashaponDataBase&>(metadata) = StateOf(PlayerOf(ledger), ledger.now);
  metadata.gashaponPrizes = LatestWins(ledger.transaction, false);
  metadata.gashaponLuckPrizes = LatestWins(ledger.transaction, true);
  metadata.gashaponConfig = ConfigAt(ledger.now);
  return WriteJson(metadata);
}

// Tries the means of payment in a fixed order: a bought lucky spin, the free spin, tickets, gems.
// Ten spins at once skip the first two. The answer also decides from which prizes Spin draws.
GashaponResultType Pay(Ledger& ledger, WheelPlayer& player, bool ten) {
  if (!ten && player.paidSpins > 0) {
    --player.paidSpins;
    // A bought spin uses up one of the luckySpins when it is spun, not when it is bought.
    ++player.luckNum;
    return GashaponResultType::luck;
  }
  if (!ten && IsFree(player, ledger.now)) {
    player.freeNumTime = ledger.now;
    return GashaponResultType::free;
  }
  int& tickets = ledger.user.tokenCollection[IdOf(Rules().ticket)];
  const int price = ten ? Rules().tenTickets : Rules().oneTickets;
  // The price is paid in one currency and never split: at a price of 10 tickets, a player with 9
  // keeps them and pays the full price in gems.
  if (tickets >= price) {
    Ledger::Take(tickets, price);
    return GashaponResultType::coupons;
  }
  Ledger::Take(ledger.user.hardCurrency, ten ? Rules().tenGems : Rules().oneGems);
  return GashaponResultType::hard;
}

Json Spin(Ledger& ledger, const Json& body) {
  const bool ten = body["type"].AsString() == "any";
  if (!ten && body["type"].AsString() != "only") throw Refusal{"nobody spins so often"};
  if (!IsOpenTo(ledger)) throw Refusal{"the wheel is still locked"};
  WheelPlayer& player = PlayerOf(ledger);
  GashaponResult result;
  // Paying comes before drawing, because the means of payment picks the list and the multiple.
  result.gashaponType = Pay(ledger, player, ten);
  const bool lucky = result.gashaponType == GashaponResultType::luck;
  result.isCost = !lucky && result.gashaponType != GashaponResultType::free;
  // The remainder keeps a stored index in range if the content has fewer wheels than when it was
  // drawn.
  const LuckyWheel& wheel = Rules().luckyWheels[player.randIndex % Rules().luckyWheels.size()];
  const std::vector<WheelPrize>& prizes = lucky ? wheel.prizes : ThemeAt(ledger.now).prizes;
  const int multiple = lucky ? wheel.multiple : 1;
  const int spins = ten ? 10 : 1;
  // Each draw is independent and takes nothing out of the list, so one prize can come several
  // times in ten spins.
  for (int spin = 0; spin < spins; ++spin) {
    const size_t place = DrawFrom(prizes, Random::Shared());
    result.rewards.push_back(RewardOf(prizes, place, multiple));
    for (int time = 0; time < multiple; ++time) ledger.Grant(prizes[place].reward);
  }
  // Every spin moves the player along the chest track, also a free or a lucky one.
  player.num += spins;
  // Both conditions are needed. The last lucky spin has already raised luckNum to its limit, so
  // IsLucky is false by now, and without the first test that spin would earn points.
  if (!lucky && !IsLucky(player, ledger.now)) {
    player.point += spins * Rules().pointsPerSpin;
    if (player.point >= Rules().luckyPoints) {
      // Points above the threshold are kept: at 1 point a spin and a threshold of 20, ten spins
      // from 19 make 29 and leave 9.
      player.point -= Rules().luckyPoints;
      // The new wheel is drawn once, at the start of the luck, and stays the same for all its
      // spins.
      player.randIndex = Random::Shared().Range(0, static_cast<int>(Rules().luckyWheels.size()));
      StartLuck(player, ledger.now);
    }
  }
  static_cast<GashaponDataBase&>(result) = StateOf(player, ledger.now);
  result.chestRewards = ledger.receipt.chestRewards;
  return WriteJson(result);
}

Json ClaimChest(Ledger& ledger, const Json& body) {
  WheelPlayer& player = PlayerOf(ledger);
  const auto& chests = Rules().chests;
  const int target = body["target"].AsInt();
  // The target must be exactly that of a chest. A number between two targets finds nothing and is
  // refused.
  const auto chest = std::ranges::find(chests, target, &WheelChest::target);
  if (chest == chests.end() || player.num < target ||
      std::ranges::count(player.chestClaim, target) > 0)
    throw Refusal{"nothing to claim"};
  player.chestClaim.push_back(target);
  ledger.Grant(chest->reward);
  // Chests can be claimed in any order, so the track ends when all are claimed and not when the
  // last one is.
  if (player.chestClaim.size() == chests.size()) {  // The track starts anew.
    // Spins beyond the end count for the next round: with a last target of 50, 53 spins leave 3.
    // It cannot fall below 0, as the last chest was only claimed with that many spins.
    player.num -= chests.back().target;
    player.chestClaim.clear();
  }
  GashaponResult result;
  static_cast<GashaponDataBase&>(result) = StateOf(player, ledger.now);
  result.chestRewards = ledger.receipt.chestRewards;
  return WriteJson(result);
}

// Declared ahead because the timer below and this function call for each other.
void PlanNextWin(Transaction& transaction, UniqueId player, int stay);

// Each run tells of one win and sets the timer for the next, so the feed keeps itself going until
// a run finds the visit over.
const Timer kTellOfWin("luckyWheel.win", [](Transaction& transaction, const Json& set) {
  const UniqueId id = IdIn(set["player"]);
  const WheelPlayer& player = transaction.State<WheelPlayer>(id);
  const int stay = set["stay"].AsInt();
  // A visit that has ended, or been replaced by a newer one, no longer matches its number. A
  // player who joins as 1, leaves and joins as 2 thus ends the first chain at its next run and
  // does not hear each win twice.
  if (player.stay != stay || !transaction.host.isOnline(id)) return;
  const bool lucky = IsLucky(player, transaction.now);
  const GashaponPrizes win = Win(transaction, kWins.Latest(transaction.now), lucky);
  transaction.Push(id, lucky ? "gashapon.prize.luck" : "gashapon.prize",
                   Json::Object{{"action", WriteJson(win)}});
  PlanNextWin(transaction, id, stay);
});

void PlanNextWin(Transaction& transaction, UniqueId player, int stay) {
  // The latest win came with the wheel's data, or has just been told.
  kTellOfWin.Set(transaction, kWins.Next(transaction.now).start,
                 Json::Object{{"player", player}, {"stay", stay}});
}

Json JoinFeed(Ledger& ledger, const Json&) {
  WheelPlayer& player = ledger.State<WheelPlayer>();
  // stays only rises, so a visit's number does not come back, and it starts at 1, which keeps 0
  // free for nobody being there.
  player.stay = ++player.stays;
  PlanNextWin(ledger.transaction, ledger.user.id, player.stay);
  return {};
}

Json LeaveFeed(Ledger& ledger, const Json&) {
  // The timer that is already set is not cancelled. It finds another number when it runs, and
  // stops.
  ledger.State<WheelPlayer>().stay = 0;
  return {};
}

const Routes kWheelRoutes("metagame.gashaponHandler", {{"getMetadata", Booked(GetMetadata)},
                                                       {"gashapon", Booked(Spin)},
                                                       {"claimChest", Booked(ClaimChest)},
                                                       {"joinBroadcast", Booked(JoinFeed)},
                                                       {"leaveBroadcast", Booked(LeaveFeed)}});
// The pack sells only during luck. A result that another hook has set to sold out is kept, as this
// can only add to it. With an unused spin PlayerOf renews the luck, so the pack is on sale again.
const OnPackWanted kSellInLuckyHours([](Ledger& ledger, const PackItemData& pack, bool& soldOut) {
  if (&pack == Rules().pack.get()) soldOut |= !IsLucky(PlayerOf(ledger), ledger.now);
});
// Only notes the purchase. The spin happens later, in Pay, and the luck is renewed by the next
// PlayerOf if it has run out meanwhile.
const OnPackSold kCountLuckySpin([](Ledger& ledger, const PackItemData& pack) {
  if (&pack == Rules().pack.get()) ++ledger.State<WheelPlayer>().paidSpins;
});
// Sets fixed values and does not add to what the player has.
const OnVeteran kHalfWay([](Ledger& ledger) {
  WheelPlayer& player = ledger.State<WheelPlayer>();
  player.num = 12;
  player.point = 17;
  ledger.user.tokenCollection[IdOf(Rules().ticket)] = 14;
});

}  // namespace
}  // namespace LocalServer
