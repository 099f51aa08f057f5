// The offers with a time window of the player's own: for a tier of tanks, for a military rank, the
// war aid, and the tanks with all upgrades.
#include "data/catalogue.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_data.h"
#include "engine/base/enum_names.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/discounts.h"
#include "local_server/economy/offers.h"
#include "local_server/economy/pack_sale.h"
#include "local_server/features/orders/payments.h"
#include "local_server/game_data/sections.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/hooks.h"
#include "metagame/records/game_data/document.h"
#include "metagame/records/store/user_offers.h"

namespace LocalServer {
namespace {

using HandlerResponses::UserOfferMetadata;

// Starts, lists and closes offers whose time runs from a moment in the player's own game. The
// getters compare the calendar's running turn with the edition stored for the player, start an
// offer when the turn is new, and answer with his stored list. The tanks with all upgrades take
// another path: their records lie in the user's extendRecord, are started at sign-in, and run for
// the hours given in the content. Hooks on sales serve both: one refuses a second sale, the other
// marks offers as claimed, completes the tank and notes the pack as bought.
struct FullLevelOffer {
  Def<PackItemData> pack;
  // Counted from the start of the player's own record, not from the start of the turn.
  int hours = 0;
  bool startedByServer = false;  // The client starts the others.
  FIELDS(pack, hours, startedByServer)
};

// The order of the packs matters: tiers are picked by position, ranks are searched from the front,
// and the war aid is picked by the turn of its schedule.
struct PersonalOffers {
  static constexpr char kFile[] = "personal_offers.json";
  Schedule tierSchedule, warAidSchedule, rankSchedule, fullLevelSchedule;
  std::vector<Def<PackItemData>> tiers;  // The first is that of tier one.
  std::vector<Def<PackItemData>> warAid, ranks;
  std::vector<FullLevelOffer> fullLevel;
  FIELDS(tierSchedule, warAidSchedule, rankSchedule, fullLevelSchedule, tiers, warAid, ranks,
         fullLevel)
};

struct OffersOfPlayer {
  static constexpr char kKey[] = "personalOffers";
  // The editions of the calendar that have started an offer for him.
  int64_t tierEdition = -1, rankEdition = -1, warAidEdition = -1;
  // Expired and claimed entries stay in tiers and ranks until the same pack starts again. The war
  // aid is emptied at each new turn, so it holds one entry at most.
  std::vector<UserOfferMetadata> tiers, ranks, warAid;
  FIELDS(tierEdition, rankEdition, warAidEdition, tiers, ranks, warAid)
};

const PersonalOffers& Content() { return ContentOf<PersonalOffers>(); }

// A tank that the catalogue no longer has is passed over, and a player without tanks counts as
// tier 1.
int HighestTier(const Ledger& ledger) {
  int highest = 1;
  for (const auto& owned : ledger.user.tanks) {
    if (const auto tank = Catalogue::Current().tanks.Get(owned.tankId))
      highest = std::max(highest, tank->Tier());
  }
  return highest;
}

// An offer that still runs goes on.
void StartOffer(std::vector<UserOfferMetadata>& offers, const Def<PackItemData>& pack,
                DateTime now) {
  const auto runs = [&](const UserOfferMetadata& offer) {
    return offer.packId == IdOf(pack) && !offer.claimedAt && now < offer.EndDate();
  };
  if (std::ranges::any_of(offers, runs)) return;
  // The old entry has expired or was claimed. Removing it keeps one entry per pack, and the new
  // one carries over neither the claim nor the popup count.
  std::erase_if(offers, [&](const auto& offer) { return offer.packId == IdOf(pack); });
  offers.push_back({.OfferDurationInHours = RoundToInt(pack->ExpirationTime().TotalHours()),
                    .packId = IdOf(pack),
                    .startsAt = now,
                    .availableCount = 1});
}

// Whether this turn of the calendar is new to the player.
bool BeginsTurn(const Schedule& schedule, DateTime now, int64_t& edition) {
  const auto running = schedule.Running(now);
  // The exchange stores the new number and compares the old one, so a second call in the same turn
  // gives false. While no turn runs, the stored edition is left alone.
  return running && std::exchange(edition, running->number) != running->number;
}

void StartTier(Ledger& ledger, int tier) {
  const auto& packs = Content().tiers;
  // This test has to come before the cast to size_t below, where a negative tier would become a
  // huge number and pick the last pack.
  if (tier < 1 || packs.empty()) return;
  // Tiers beyond the list get its last pack: with 6 packs, tier 2 takes index 1 and tier 9 takes
  // index 5.
  StartOffer(ledger.State<OffersOfPlayer>().tiers, packs[std::min<size_t>(tier, packs.size()) - 1],
             ledger.now);
}

Json GetTierOffers(Ledger& ledger, const Json& body) {
  OffersOfPlayer& player = ledger.State<OffersOfPlayer>();
  // The offer for the best tank that he owns starts once a turn. The tier named in the request is
  // tried at every call, and StartOffer leaves an offer that still runs as it is.
  if (BeginsTurn(Content().tierSchedule, ledger.now, player.tierEdition))
    StartTier(ledger, HighestTier(ledger));
  StartTier(ledger, body["tankTier"].AsInt());
  return WriteJson(HandlerResponses::UserOffers{player.tiers});
}

// Of the tanks for ranks, the first that the player lacks is offered.
Json GetRankOffers(Ledger& ledger, const Json&) {
  OffersOfPlayer& player = ledger.State<OffersOfPlayer>();
  // The turn is used up even if no pack fits below, so the search is not repeated before the next
  // turn.
  if (BeginsTurn(Content().rankSchedule, ledger.now, player.rankEdition)) {
    for (const Def<PackItemData>& pack : Content().ranks) {
      const auto tank = pack->FirstFactory<TankFactoryData>();
      // A pack without a tank gives null here and is skipped.
      const Def<TankData> data = tank ? tank->Info()._tankData : nullptr;
      if (!data || !CouldBuy(ledger, data)) continue;
      StartOffer(player.ranks, pack, ledger.now);
      break;
    }
  }
  return WriteJson(HandlerResponses::UserOffers{player.ranks});
}

Json GetWarAid(Ledger& ledger, const Json&) {
  OffersOfPlayer& player = ledger.State<OffersOfPlayer>();
  if (BeginsTurn(Content().warAidSchedule, ledger.now, player.warAidEdition)) {
    const auto& packs = Content().warAid;
    // Emptying the list first lets the new turn replace even an offer that still runs. The answer
    // below reads just the front entry.
    player.warAid.clear();
    // The pack is indexed directly, so the content must list at least one while this schedule
    // runs.
    StartOffer(player.warAid, packs[Content().warAidSchedule.Latest(ledger.now).Turn(packs.size())],
               ledger.now);
  }
  return WriteJson(HandlerResponses::UserOffer{
      player.warAid.empty() ? std::nullopt : std::optional(player.warAid.front())});
}

Json SawOffer(Ledger& ledger, const Json& body) {
  OffersOfPlayer& player = ledger.State<OffersOfPlayer>();
  // Views of the war aid are not counted.
  for (auto* offers : {&player.tiers, &player.ranks}) {
    for (UserOfferMetadata& offer : *offers)
      if (offer.packId == IdIn(body["packId"])) ++offer.popupShowCount;
  }
  return {};
}

// The client shows a tank with all upgrades only while this record runs.
DateTime EndOf(const HandlerResponses::UserTriggerOffer& record) {
  const auto offer = std::ranges::find(Content().fullLevel, record.itemId,
                                       [](const auto& entry) { return IdOf(entry.pack); });
  // A record whose pack has left the content gets 0 hours. It ends the moment it starts and so
  // never counts as running.
  return record.startsAt.AddHours(offer == Content().fullLevel.end() ? 0 : offer->hours);
}

// One that still runs when a turn begins is not started anew: its end has been announced.
void StartFullLevelTanks(Ledger& ledger) {
  const auto turn = Content().fullLevelSchedule.Running(ledger.now);
  if (!turn) return;
  auto& started = ledger.user.extendRecord.triggerOffer;
  // Records that ended within this turn stay and block a restart. With 48 hours, one started on
  // the third day of a turn ends on the fifth; a sign-in on the sixth still finds it, and the next
  // turn removes it and starts a new one.
  std::erase_if(started, [&](const auto& record) { return EndOf(record) <= turn->start; });
  for (const FullLevelOffer& offer : Content().fullLevel) {
    const UniqueId id = IdOf(offer.pack);
    if (offer.startedByServer &&
        std::ranges::count(started, id, &HandlerResponses::UserTriggerOffer::itemId) == 0)
      started.push_back({EnumName(offer.pack->Category()), id, ledger.now});
  }
}

// All parts at their highest level, and the whole tech tree. That ends the upgrades under way.
void CompleteTank(Ledger& ledger, HandlerResponses::UserTank& tank) {
  const Def<TankData> data = Catalogue::Current().tanks.Get(tank.tankId);
  HandlerResponses::UserPartsLevels& levels = tank.partsLevels;
  // Pointers to the fields let the loop below set each level by the name of its part.
  const PerTankPart<int*> places{&levels.muzzle, &levels.turret, &levels.chassis,
                                 &levels.track,  &levels.engine, &levels.accessoryWeapon};
  for (const TankPartName part : kTankParts) *places[part] = data->Parts()[part].Count();
  tank.techUpgrades.clear();
  for (const TechTreeNode* node : data->TechTreeInfo().AllNodes())
    tank.techUpgrades.push_back({node->UniqueId()});
  // This has to follow the filling of techUpgrades, which the second test searches. Orders for
  // other tanks remain.
  std::erase_if(ledger.user.pendingOrders, [&](const HandlerResponses::UserOrder& order) {
    return data->Parts().AllUpgrades().Find(order.itemId) ||
           std::ranges::count(tank.techUpgrades, order.itemId,
                              &HandlerResponses::UserTechUpgrade::upgradeId) > 0;
  });
}

// The client offers each of these until it finds its record among the "offerPacks".
bool IsSoldOnce(const PackItemData& pack) {
  using enum PackCategory;
  const PackCategory category = pack.Category();
  return category == FullLevelTank || category == OtherFullLevelTank || category == WinAndKill;
}

void RefuseSecondSale(Ledger& ledger, const PackItemData& pack, bool& refused) {
  const auto& bought = ledger.user.extendRecord.offerPacks;
  // The flag is only ever raised here, so a refusal by an earlier hook stands.
  refused |= IsSoldOnce(pack) && std::ranges::count(bought, pack.UniqueId(),
                                                    &HandlerResponses::UserConjoinedOffer::itemId);
}

void NoteSale(Ledger& ledger, const PackItemData& pack) {
  OffersOfPlayer& player = ledger.State<OffersOfPlayer>();
  // The claim is what lets StartOffer begin the same pack anew before its time is over.
  for (auto* offers : {&player.tiers, &player.ranks, &player.warAid}) {
    for (UserOfferMetadata& offer : *offers)
      if (offer.packId == pack.UniqueId()) offer.claimedAt = ledger.now;
  }
  const auto tank = pack.FirstFactory<TankFactoryData>();
  // The tank is looked up among those of the player, so the sale must have handed it over by now.
  // If none is found, nothing is completed.
  auto* owned = pack.FullLevelTank() && tank ? ledger.Tank(IdOf(tank->Info()._tankData)) : nullptr;
  if (owned) CompleteTank(ledger, *owned);
  // RefuseSecondSale reads this list, so the entry is what blocks the next purchase.
  if (IsSoldOnce(pack))
    ledger.user.extendRecord.offerPacks.push_back({pack.UniqueId(), EnumName(pack.Category())});
}

void PublishFullLevelTanks(Metagame::Document& document, DateTime) {
  if (!document.activity) document.activity.emplace();
  // Those that the client starts are published too, with the hours that they run.
  for (const FullLevelOffer& offer : Content().fullLevel)
    document.activity->offerPacks.push_back({.classify = EnumName(offer.pack->Category()),
                                             .itemId = IdOf(offer.pack),
                                             .durationHour = offer.hours});
}

const Routes kPersonalOfferRoutes("metagame.offersHandler",
                                  {{"getUserTierOffers", Booked(GetTierOffers)},
                                   {"getUserTankOffers", Booked(GetRankOffers)},
                                   {"getUserWaraidOffers", Booked(GetWarAid)},
                                   {"sawUserOffer", Booked(SawOffer)}});
const OnSignIn kFullLevelTanks(StartFullLevelTanks);
// Ready-made players with some experience have met the offers that start with a player's progress.
// The tanks with all upgrades come back with their next turn.
const OnNewPlayer kOfferedBefore([](Ledger& ledger) {
  constexpr int kFirstBattles = 16;
  // A player with exactly 16 battles still counts as a beginner and gets no records.
  if (ledger.user.totalBattles <= kFirstBattles) return;
  auto& record = ledger.user.extendRecord;
  for (const Def<PackItemData>& pack : Catalogue::Current().packs) {
    const auto& rank = pack->UnlockedRank();
    if (pack->Category() == PackCategory::SmallRankOffers && rank &&
        rank->ScoreNeeded() <= ledger.user.totalScore)
      record.smallRankOffers.push_back(IdOf(pack));
  }
  // Each record is dated so that it ended a day ago: one of 48 hours starts 72 hours before now.
  for (const FullLevelOffer& offer : Content().fullLevel)
    record.triggerOffer.push_back({EnumName(offer.pack->Category()), IdOf(offer.pack),
                                   ledger.now.AddHours(-offer.hours) - Days(1)});
});
// The same check guards both ways to pay, so a pack bought for points cannot be bought again for
// money, nor the other way round.
const OnPaymentReported kSellOnceForMoney(RefuseSecondSale);
const OnPackWanted kSellOnceForPoints(RefuseSecondSale);
const OnPackSold kNoteSale(NoteSale);
const OnGameData kPublishFullLevel(PublishFullLevelTanks);

}  // namespace

// Looks at the records of the player, whether the server or the client started them. A record
// counts if its pack is in the catalogue, contains this tank and has not reached its end.
bool IsOfferedFullLevel(const Ledger& ledger, const Def<TankData>& tank) {
  return std::ranges::any_of(ledger.user.extendRecord.triggerOffer, [&](const auto& record) {
    const auto pack = Catalogue::Current().packs.Get(record.itemId);
    const auto factory = pack ? pack->template FirstFactory<TankFactoryData>() : nullptr;
    return factory && factory->Info()._tankData == tank && ledger.now < EndOf(record);
  });
}

}  // namespace LocalServer
