// The tower of fortune: the player climbs floor by floor. On each floor eight cards are drawn, and
// one of them is his. A bomb stops him until he pays for going on, or gives up all he has
// collected.
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/rewards/annexes.h"
#include "engine/math/random.h"
#include "local_server/economy/ledger.h"
#include "local_server/features/passport/pass_score.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/pauses.h"
#include "metagame/records/events/tower_of_fortune.h"

namespace LocalServer {
namespace {

using HandlerResponses::TowerOfFortuneCardSerialized;
using HandlerResponses::TowerOfFortuneMetadata;
using HandlerResponses::TowerOfFortunePlayResponse;
using HandlerResponses::TowerOfFortuneRewards;
using Climb = HandlerResponses::TowerOfFortune;

// PlayFloor picks its index from this range, so DrawCards must deliver exactly this many cards.
constexpr int kCardsOnFloor = 8;
constexpr char kBomb[] = "defeat";

// One entry in a stage's pool. The weight counts relative to the other prizes still in the pool,
// and the type must be one that Collect knows, or the card brings nothing.
struct TowerPrize {
  std::string type;
  int quantity = 1, weight = 1;
  Def<AmmoData> ammo;
  Def<UnlimitedEnergyData> energy;
  FIELDS(type, quantity, weight, ammo, energy)
};

// The floors up to `to`, of one kind.
struct TowerStage {
  // The last floor of the stage, itself included. Stages must be listed in rising order, because
  // StageOf takes the first one that reaches the floor.
  int to = 0, bombs = 0;
  std::vector<TowerPrize> cards;
  FIELDS(to, bombs, cards)
};

// The rules as read from the content file. StageOf divides by luckyEvery and superLuckyEvery, so
// the file has to set both to something other than zero.
struct TowerContent {
  static constexpr char kFile[] = "tower.json";
  Schedule open;  // A climb that has begun can be ended later.
  int level = 0;
  int floors = 0, luckyEvery = 0, superLuckyEvery = 0;
  int entryCost = 0, freeEntries = 0, vipEntries = 0;
  int vipContinues = 0;            // How many times a VIP can continue for free.
  std::vector<int> continueCosts;  // The last one also counts for all later continues.
  std::vector<TowerStage> normal, lucky, superLucky;
  // The pattern or decal of the week lies among the cards of all lucky floors.
  Schedule customSchedule;
  std::vector<Def<TankCustomsData>> customs;
  FIELDS(open, level, floors, luckyEvery, superLuckyEvery, entryCost, freeEntries, vipEntries,
         vipContinues, continueCosts, normal, lucky, superLucky, customSchedule, customs)
};

// The player's state in his ledger. The run stays here as "finished" after its end until the next
// start overwrites it, so isClimbing tells whether it is live.
struct Climber {
  static constexpr char kKey[] = "tower";
  int64_t day = -1;
  int entries = 0;  // Today's free entries that were used.
  bool isClimbing = false;
  int freeContinues = 0;  // Left in the running climb, or promised for the next.
  // What the player was last told that the next run costs. VIP or the day may end before he starts.
  std::optional<int> toldCost;
  Climb run;
  FIELDS(day, entries, isClimbing, freeContinues, toldCost, run)
};

const TowerContent& Rules() { return ContentOf<TowerContent>(); }
bool IsOpen(DateTime now) { return WithPauses(Rules().open).Running(now).has_value(); }

Climber& ClimberOf(Ledger& ledger) {
  Climber& climber = ledger.State<Climber>();
  const int64_t today = kDaily.Latest(ledger.now).number;
  // Stores today and compares the day before it in one step, so the first call on a new day gives
  // the free entries back. A running climb and its free continues go on over midnight.
  if (std::exchange(climber.day, today) != today) climber.entries = 0;
  return climber;
}

int FreeEntriesOf(const Ledger& ledger) {
  return ledger.Vip() ? Rules().vipEntries : Rules().freeEntries;
}

int FreeContinuesOf(const Ledger& ledger) { return ledger.Vip() ? Rules().vipContinues : 0; }

// With two free entries, the cost is 0 while none or one is used, and the full entry cost from
// then on.
int EntryCostOf(const Ledger& ledger, const Climber& climber) {
  return climber.entries < FreeEntriesOf(ledger) ? 0 : Rules().entryCost;
}

int ContinueCost(int used) {
  const std::vector<int>& costs = Rules().continueCosts;
  // With costs of 10, 20 and 40, the first continue costs 10, the third 40 and the sixth 40 as
  // well. An empty list makes at() throw.
  return costs.at(std::min<size_t>(used, costs.size() - 1));
}

const TowerStage& StageOf(int floor) {
  const TowerContent& rules = Rules();
  // The super lucky test comes first, because a floor can be a multiple of both numbers. With 5
  // and 10, floor 7 is normal, floor 5 lucky and floor 10 super lucky.
  const auto& stages = floor % rules.superLuckyEvery == 0 ? rules.superLucky
                       : floor % rules.luckyEvery == 0    ? rules.lucky
                                                          : rules.normal;
  // With stages up to 10 and 20, floor 10 lies in the first and floor 11 in the second. Floors
  // beyond the last stage, such as 25, use the last one too, so each list needs at least one
  // stage.
  const auto stage =
      std::ranges::find_if(stages, [&](const TowerStage& each) { return floor <= each.to; });
  return stage == stages.end() ? stages.back() : *stage;
}

// Any card of the rarity that the type's name tells.
UniqueId DrawPowerUp(std::string_view type) {
  std::vector<UniqueId> cards;
  for (const Def<PowerUpCardData>& card : Catalogue::Current().powerUpCards) {
    using enum PowerUpCardData::Rarity;
    const auto rarity = card->CardRarity();
    if ((type == "powerUpCommon" && rarity == Common) ||
        (type == "powerUpRare" && rarity == Rare) ||
        (type == "powerUpLegendary" && rarity == Legendary))
      cards.push_back(IdOf(card));
  }
  // Every matching card has the same chance. If the type names no known rarity, or no card has it,
  // there is nothing to draw from and the draw fails.
  return cards.at(Random::Shared().Range(0, static_cast<int>(cards.size())));
}

// A power-up prize names just a rarity, so the actual card is settled here. The id that the client
// is shown is then the same that Collect books.
TowerOfFortuneCardSerialized CardOf(const TowerPrize& prize) {
  TowerOfFortuneCardSerialized card{.type = prize.type, .quantity = prize.quantity};
  if (prize.ammo) card.id = IdOf(prize.ammo);
  if (prize.energy) card.id = IdOf(prize.energy);
  if (prize.type.starts_with("powerUp")) card.id = DrawPowerUp(prize.type);
  return card;
}

// The duration must be filled in, because Collect reads it without a check for patterns and
// decals.
TowerOfFortuneCardSerialized CustomCardOf(const Def<TankCustomsData>& custom) {
  return {.type = custom.As<TankPatternData>() ? "pattern" : "decal",
          .id = IdOf(custom),
          .quantity = 1,
          .durationHours = static_cast<float>(custom->Duration().TotalHours())};
}

// When a bomb has gone off, all bombs of its floor lie open. Whoever has paid to go on meets no
// other there.
std::vector<TowerOfFortuneCardSerialized> DrawCards(int floor, bool bombsLieOpen, DateTime now) {
  const TowerStage& stage = StageOf(floor);
  // The bombs go in first and so take their places before any prize is drawn. After a paid or free
  // continue there are none, and prizes fill those places instead.
  std::vector<TowerOfFortuneCardSerialized> cards(bombsLieOpen ? 0 : stage.bombs, {.type = kBomb});
  const TowerContent& rules = Rules();
  // Tests for lucky floors alone, so a super lucky floor gets this card only if it is also a
  // multiple of luckyEvery. The choice depends on the time and not on the player.
  if (floor % rules.luckyEvery == 0) {
    const size_t week = rules.customSchedule.Latest(now).Turn(rules.customs.size());
    cards.push_back(CustomCardOf(rules.customs[week]));
  }
  // Prizes are drawn from a copy without putting them back, so none repeats until the pool is used
  // up and filled again. With seven places and five prizes, each comes once and two of them a
  // second time. The stage must list at least one prize.
  std::vector<TowerPrize> left = stage.cards;
  while (std::ssize(cards) < kCardsOnFloor) {
    if (left.empty()) left = stage.cards;
    int weights = 0;
    for (const TowerPrize& prize : left) weights += prize.weight;
    // Weights of 5, 3 and 2 give tickets from 0 to 9: 0 to 4 draw the first prize, 5 to 7 the
    // second, 8 and 9 the third. Ticket 6 falls to 1, then to -2, and stops at the second.
    int ticket = Random::Shared().Range(0, weights);
    const auto drawn = std::ranges::find_if(
        left, [&](const TowerPrize& prize) { return (ticket -= prize.weight) < 0; });
    // The card is made before the erase, which ends the life of the iterator.
    cards.push_back(CardOf(*drawn));
    left.erase(drawn);
  }
  // Swaps each place with a random one at or before it, which makes all orders equally likely.
  // Otherwise the bombs and the custom card would lie in front on every floor.
  for (int i = kCardsOnFloor - 1; i > 0; --i)
    std::swap(cards[i], cards[Random::Shared().Range(0, i + 1)]);
  return cards;
}

// Adds one card to what the run has collected so far; nothing reaches the ledger before PayRun.
// Amounts of the same id add up, while patterns and decals are listed one by one.
void Collect(TowerOfFortuneRewards& rewards, const TowerOfFortuneCardSerialized& card) {
  const int amount = card.quantity.value_or(0);
  const UniqueId id = card.id.value_or(UniqueId());
  if (card.type == "softCurrency") Ledger::Add(rewards.softCurrency, amount);
  if (card.type == "hardCurrency") Ledger::Add(rewards.hardCurrency, amount);
  if (card.type == "techTreePoints") Ledger::Add(rewards.techTreePoints, amount);
  if (card.type == "unlimitedEnergy") Ledger::Add(rewards.unlimitedEnergy[id], amount);
  if (card.type == "ammo") Ledger::Add(rewards.ammo[id], amount);
  if (card.type.starts_with("powerUp")) Ledger::Add(rewards.powerUp[id], amount);
  if (card.type == "pattern") rewards.pattern.push_back({id, amount, *card.durationHours});
  if (card.type == "decal") rewards.decal.push_back({id, amount, *card.durationHours});
}

// The client books the same when it hears that the run has ended.
void PayRun(Ledger& ledger, const TowerOfFortuneRewards& rewards) {
  const Catalogue& catalogue = Catalogue::Current();
  LocalAnnex annex;
  annex.softCurrency = rewards.softCurrency;
  annex.hardCurrency = rewards.hardCurrency;
  annex.techTreePoints = rewards.techTreePoints;
  for (const auto& [id, count] : rewards.powerUp)
    annex.powerUpCards.push_back({catalogue.powerUpCards.Get(id), count});
  // The annex lists these packs without a count, so a count of 3 puts the same pack in three
  // times. Patterns and decals below work the same way.
  for (const auto& [id, count] : rewards.unlimitedEnergy)
    annex.unlimitedEnergies.insert(annex.unlimitedEnergies.end(), count,
                                   catalogue.unlimitedEnergyPacks.Get(id));
  for (const auto& [id, count, hours] : rewards.pattern)
    annex.patterns.insert(annex.patterns.end(), count, catalogue.tankPatterns.Get(id));
  for (const auto& [id, count, hours] : rewards.decal)
    annex.decals.insert(annex.decals.end(), count, catalogue.tankDecals.Get(id));
  ledger.Grant(annex);
  for (const auto& [id, count] : rewards.ammo)
    ledger.Grant(ItemPack(catalogue.ammo.Get(id)->CreateItem(), count));
}

// Both ways out of a run end here: PlayFloor at the top and FinishRun before it. The caller must
// have settled gaveUp, which decides whether anything is paid; the score is added either way. With
// isClimbing off, OpenRun refuses a repeated request, so a run is paid once.
void EndRun(Ledger& ledger, Climber& climber) {
  climber.run.state = "finished";
  climber.isClimbing = false;
  if (!climber.run.gaveUp) PayRun(ledger, climber.run.rewards);
  AddTowerScore(ledger);
}

// Refuses a request that was made for another run, or for an earlier moment of this one.
Climber& OpenRun(Ledger& ledger, const Json& body) {
  // Each play or continue that succeeds changes the state or the floor, or ends the run. A request
  // that is sent twice therefore no longer matches the second time.
  Climber& climber = ClimberOf(ledger);
  if (!climber.isClimbing || climber.run.id != IdIn(body["towerOfFortuneId"]) ||
      climber.run.state != body["state"].AsString() || climber.run.floor != body["floor"].AsInt())
    throw Refusal{"the run stands elsewhere"};
  return climber;
}

Json GetMetadata(Ledger& ledger, const Json&) {
  const TowerContent& rules = Rules();
  if (ledger.PlayerLevel() < rules.level) return Json::Object{{"levelLock", rules.level}};
  Climber& climber = ClimberOf(ledger);
  const int entries = FreeEntriesOf(ledger);
  // What the player sees here is kept as a promise for his next start. During a climb nothing is
  // touched, or looking at the tower would fill up the free continues again.
  if (!climber.isClimbing) {
    climber.toldCost = EntryCostOf(ledger, climber);
    climber.freeContinues = FreeContinuesOf(ledger);
  }
  // The free entries left are held at zero, since a player whose VIP has ended may have used more
  // than he now has: 3 used of 1 would give -2. A running climb keeps the feature enabled after
  // the tower closes.
  return WriteJson(
      TowerOfFortuneMetadata{.featureEnabled = climber.isClimbing || IsOpen(ledger.now),
                             .isThereSomeTofActive = climber.isClimbing,
                             .entryCost = EntryCostOf(ledger, climber),
                             .useTimes = std::max(entries - climber.entries, 0),
                             .maxTimes = entries,
                             .isVipTimes = ledger.Vip() != nullptr,
                             .freeContinueTimes = climber.freeContinues,
                             .canWatchAdForContinue = true,
                             .numOfFloors = rules.floors,
                             .luckyFloorsMultiplier = rules.luckyEvery,
                             .superLuckyFloorsMultiplier = rules.superLuckyEvery});
}

Json StartRun(Ledger& ledger, const Json&) {
  if (ledger.PlayerLevel() < Rules().level) throw Refusal{"the tower is still closed"};
  Climber& climber = ClimberOf(ledger);
  // A repeated start gets the running climb back and pays nothing.
  if (climber.isClimbing) return WriteJson(climber.run);
  if (!IsOpen(ledger.now)) throw Refusal{"the tower is closed today"};
  // Without a told cost GetMetadata has promised nothing since the last start, so the free
  // continues are set here. Otherwise the promised number stands.
  if (!climber.toldCost) climber.freeContinues = FreeContinuesOf(ledger);
  const int now = EntryCostOf(ledger, climber);
  // The player pays the lower of the told and the present cost. If he was told 0 as a VIP and it
  // is now 50, he pays 0; if he was told 50 and a new day makes it free, he also pays 0. The
  // promise is used up by this.
  const int cost = std::min(now, std::exchange(climber.toldCost, std::nullopt).value_or(now));
  Ledger::Take(ledger.user.hardCurrency, cost);
  // A paid run uses up no free entry, but one that is free by promise does.
  if (cost == 0) ++climber.entries;
  climber.isClimbing = true;
  climber.run = {.id = UniqueId::Generate(),
                 .state = "playing",
                 .floor = 1,
                 .entryCost = cost,
                 .continueCost = ContinueCost(0)};
  return WriteJson(climber.run);
}

Json PlayFloor(Ledger& ledger, const Json& body) {
  Climber& climber = OpenRun(ledger, body);
  Climb& run = climber.run;
  if (run.state == "in_continue") throw Refusal{"a bomb has stopped the run"};
  // Read before the state changes below, as it decides whether this floor still has bombs.
  const bool bombsLieOpen = run.state == "playing_after_continue";
  TowerOfFortunePlayResponse answer{.drawnCards = DrawCards(run.floor, bombsLieOpen, ledger.now),
                                    .chosenCardIndex = Random::Shared().Range(0, kCardsOnFloor)};
  const TowerOfFortuneCardSerialized& chosen = answer.drawnCards[answer.chosenCardIndex];
  if (chosen.type == kBomb) {
    run.state = "in_continue";
  } else {
    Collect(run.rewards, chosen);
    // Also ends "playing_after_continue", so the next floor has its bombs again.
    run.state = "playing";
    // Nothing is sent when the player collects at the top, so that is paid here.
    if (++run.floor > Rules().floors) EndRun(ledger, climber);
  }
  // Copied last, so that the client gets the new state and floor. With 50 floors, a prize on floor
  // 50 moves the run to 51 and the answer already says "finished".
  answer.towerOfFortune = run;
  return WriteJson(answer);
}

Json ContinueRun(Ledger& ledger, const Json& body) {
  Climber& climber = OpenRun(ledger, body);
  Climb& run = climber.run;
  if (run.state != "in_continue") throw Refusal{"there is no bomb"};
  // A video comes before a free continue, and a free continue before hard currency, so one request
  // uses just one of them.
  if (body["paidWithAds"].AsBool()) {
    if (run.continuesUsed > 0) throw Refusal{"a video pays only for the first bomb"};
  } else if (climber.freeContinues > 0) {
    --climber.freeContinues;
  } else {
    Ledger::Take(ledger.user.hardCurrency, run.continueCost);
  }
  // Sets the price of the next bomb. With costs of 10 and 20, the run starts at 10 and stands at
  // 20 after one continue, even if that one was free or paid with a video.
  run.continueCost = ContinueCost(++run.continuesUsed);
  run.state = "playing_after_continue";
  return WriteJson(run);
}

Json FinishRun(Ledger& ledger, const Json& body) {
  Climber& climber = OpenRun(ledger, body);
  // Stopping in front of a bomb gives up the rewards, while stopping between floors pays them.
  // EndRun reads this, so it has to be set first.
  climber.run.gaveUp = climber.run.state == "in_continue";
  EndRun(ledger, climber);
  return WriteJson(climber.run);
}

// GetMetadata is booked like the rest because it notes the told cost and the free continues.
const Routes kTowerRoutes("metagame.towerOfFortuneHandler", {{"getMetadata", Booked(GetMetadata)},
                                                             {"start", Booked(StartRun)},
                                                             {"play", Booked(PlayFloor)},
                                                             {"continue", Booked(ContinueRun)},
                                                             {"finish", Booked(FinishRun)}});

}  // namespace
}  // namespace LocalServer
