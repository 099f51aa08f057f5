// What a client asks about offers, and the claims of their rewards.
#include "local_server/economy/offers.h"

#include "data/activity/starter_deal.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/rewards/annexes.h"
#include "data/store/iap_id.h"
#include "data/tanks/tank_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/economy/discounts.h"
#include "local_server/economy/vip_time.h"
#include "local_server/economy/wares.h"
#include "local_server/features/mail/mailbox.h"
#include "local_server/features/orders/payments.h"
#include "local_server/game_data/game_data.h"
#include "metagame/records/game_data/document.h"
#include "metagame/records/mapping.h"

namespace LocalServer {
namespace {

using HandlerResponses::RemoteOffers;
using HandlerResponses::SpecialRemoteOffers;

// Announced a day ahead, so that the client can tell of them.
constexpr TimeSpan kAnnouncedAhead = Days(1);

// Whether the player has come back after a break, and has yet to collect the gift for it.
struct Absence {
  static constexpr char kKey[] = "absence";
  static constexpr TimeSpan kBreak = Days(7);
  DateTime lastSeen;
  bool isBack = false;
  FIELDS(lastSeen, isBack)
};

// Once its reward has been claimed, an offer has nothing more to tell.
bool IsOpenTo(Ledger& ledger, const OfferEdition& offer) {
  return ledger.user.totalBattles >= offer.content->minBattles &&
         !ProgressIn(ledger, offer).claimed &&
         (offer.type != "backPack" || ledger.State<Absence>().isBack);
}

// A sale of tanks says nothing to a player who can buy none of them, nor does a sale of upgrades,
// or of finishing them early, to one who has them all. No tank is on offer at two prices. One that
// he has got while he was buying its boxes stays on offer.
bool SuitsPlayer(Ledger& ledger, const OfferEdition& offer) {
  if (offer.type == "tank") return LacksTankOf(ledger, offer.content->activeTankTier);
  // Both sides must agree on the price, also for a tank that he buys meanwhile.
  if (offer.type == "upgrade" || offer.type == "xspeed")
    return HasPartToUpgrade(ledger) ||
           std::ssize(ledger.user.tanks) < Catalogue::Current().tanks.Count();
  const auto suits = [&](const Def<PackItemData>& pack) {
    const auto factory = pack ? pack->FirstFactory<TankFactoryData>() : nullptr;
    const Def<TankData> tank = factory ? factory->Info()._tankData : nullptr;
    return !tank ||
           (CouldBuy(ledger, tank) && !IsOfferedFullLevel(ledger, tank) &&
            !User::StarterDealBrings(tank, ledger.user.firstPackRecharge,
                                     ledger.user.firstPackRechargeTime.has_value(), ledger.now));
  };
  return !ProgressIn(ledger, offer).boxes.empty() ||
         (suits(offer.content->pack) && std::ranges::all_of(offer.content->claimPacks, suits));
}

// The client shows one offer of boxes of each type, and would mix up several. The one whose boxes
// the player has begun to open stays.
void KeepOneOfBoxes(Ledger& ledger, std::vector<OfferEdition>& offers) {
  if (offers.empty() || offers.front().content->buyPacks.empty()) return;
  const auto begun = std::ranges::find_if(
      offers, [&](const OfferEdition& offer) { return !ProgressIn(ledger, offer).boxes.empty(); });
  offers = {begun == offers.end() ? offers.front() : *begun};
}

void AddOffers(Ledger& ledger, const std::string& type, SpecialRemoteOffers& answer) {
  std::vector<OfferEdition> open;
  for (const OfferContent& content : OffersOfType(type)) {
    const OfferEdition offer{type, &content, content.schedule.Latest(ledger.now)};
    if (ledger.now < EndFor(ledger, offer) && IsOpenTo(ledger, offer) && SuitsPlayer(ledger, offer))
      open.push_back(offer);
  }
  KeepOneOfBoxes(ledger, open);
  for (const OfferEdition& offer : open) answer.offers.push_back(SpecialRecordOf(ledger, offer));
  for (const OfferContent& content : OffersOfType(type)) {
    const OfferEdition next{type, &content, content.schedule.Next(ledger.now)};
    if (next.period.start <= ledger.now + kAnnouncedAhead && SuitsPlayer(ledger, next))
      answer.futureOffers.push_back(SpecialRecordOf(ledger, next));
  }
}

Json GetSpecialOffers(Call& call) {
  SpecialRemoteOffers answer;
  AddOffers(call.PlayerLedger(), call.body["type"].AsString(), answer);
  return WriteJson(answer);
}

Json GetSpecialOffers2(Call& call) {
  SpecialRemoteOffers answer;
  for (const Json& type : call.body["types"].Items())
    AddOffers(call.PlayerLedger(), type.AsString(), answer);
  return WriteJson(answer);
}

// The templates of these offers are part of the client, so the catalogue has no name.
Json GetRemoteOffers(Call& call) {
  RemoteOffers answer;
  for (const OfferEdition& offer : RunningOffers("remote", call.now)) {
    if (IsOpenTo(call.PlayerLedger(), offer))
      answer.offers[offer.Id()] = RemoteRecordOf(call.PlayerLedger(), offer);
  }
  Json json = WriteJson(answer);
  json.Set("assetsDataId", Json::Object{{"hash", ""}, {"crc", 0}});
  return json;
}

Json SawRemoteOffer(Ledger& ledger, const Json& body) {
  for (const OfferEdition& offer : LatestOffers(ledger.now))
    if (offer.Id() == IdIn(body["offerId"])) ++ProgressIn(ledger, offer).views;
  return {};
}

void Reward(Ledger& ledger, const LocalAnnex& reward) {
  ledger.Grant(reward);
  GrantScore(ledger, reward.score);
}

// With a "target" it is one step of the offer, else its only reward. The steps that were reached
// can still be claimed when the offer has ended.
Json ClaimReward(Ledger& ledger, const Json& body) {
  const auto offers = LatestOffers(ledger.now);
  const auto offer = std::ranges::find(offers, IdIn(body["stateId"]), &OfferEdition::StateId);
  if (offer == offers.end()) throw Refusal{"no such offer"};
  OfferProgress& progress = ProgressIn(ledger, *offer);
  const auto answer = [&] {
    return Json::Object{
        {"response", Json::Object{{"chestRewards", WriteJson(ledger.receipt.chestRewards)},
                                  {"randomPowerUpCards", Json::Object{}}}}};
  };

  if (!body.Contains("target")) {
    if (ledger.now >= offer->period.end || !IsOpenTo(ledger, *offer) ||
        !offer->content->gears.empty() || !SpecialRecordOf(ledger, *offer).GetDyData())
      throw Refusal{"nothing to claim"};
    progress.claimed = true;
    if (offer->type == "backPack") ledger.State<Absence>().isBack = false;
    Reward(ledger, offer->content->rewards);
    return answer();
  }

  const float target = static_cast<float>(body["target"].AsDouble());
  const auto& steps = offer->content->gears;
  const auto step = std::ranges::find(steps, target, &OfferStep::target);
  if (step == steps.end() || static_cast<float>(progress.points) < target ||
      std::ranges::count(progress.received, target) > 0)
    throw Refusal{"nothing to claim"};
  progress.received.push_back(target);
  Reward(ledger, step->rewards);
  return answer();
}

// Every whole dollar is ten points towards the running event, or the one that has ended while the
// player was paying.
const OnPayment kCountRecharge([](Ledger& ledger, const PackItemData& pack, DateTime begun) {
  const Def<IapId>& product = pack.BaseStoreInfo().IapId();
  auto running = RunningOffers("recharge", ledger.now);
  if (running.empty()) running = RunningOffers("recharge", begun);
  for (const OfferEdition& offer : running) {
    int& points = ProgressIn(ledger, offer).points;
    Ledger::Add(points, RoundToInt(product->ExpectedPriceDollars() * 10));
    ledger.user.cumulativeRecharge[offer.period.start.ToString()].totalRecharge = points;
  }
});

const OnSignIn kSettleRecharge([](Ledger& ledger) {
  std::vector<LocalAnnex> left;
  for (const OfferEdition& offer : EndedOffers("recharge", ledger.now)) {
    OfferProgress* progress = FindProgress(ledger, offer);
    if (!progress) continue;
    for (const OfferStep& step : offer.content->gears) {
      if (static_cast<float>(progress->points) < step.target ||
          std::ranges::count(progress->received, step.target) > 0)
        continue;
      progress->received.push_back(step.target);
      left.push_back(step.rewards);
    }
  }
  SendGiftsLeft(ledger, left, "rechargeLeft");
});

// Who has opened all other boxes of an offer gets the free one, even if he has not come to open it.
const OnSignIn kSettleFreeBoxes([](Ledger& ledger) {
  for (const char* type : {"offerGift", "offerGiftTank"}) {
    for (const OfferEdition& offer : EndedOffers(type, ledger.now))
      if (DeliverFreeBoxesLeft(ledger, offer)) SendLetter(ledger, "freeBoxLeft");
  }
});

// Who became a VIP in time was promised the members' gift, even if he has not come to collect it.
// Those that ended before his last visit have been settled then.
const OnSignIn kSettleMembersGift([](Ledger& ledger) {
  std::vector<LocalAnnex> left;
  for (const OfferEdition& offer : EndedOffers("vipPack", ledger.now)) {
    const DateTime end = offer.period.end;
    const HandlerResponses::UserProfile& user = ledger.user;
    const auto since = std::max(user.vipInitialDate, ledger.State<VipTime>().since);
    const bool wasMember = since < end && user.vipEndingDate > end;
    if (end <= ledger.State<Absence>().lastSeen || !wasMember || !IsOpenTo(ledger, offer)) continue;
    ProgressIn(ledger, offer).claimed = true;
    left.push_back(offer.content->rewards);
  }
  SendGiftsLeft(ledger, left, "membersLeft");
});

// This comes last, since the settling above asks when the player was here before.
const OnSignIn kNoteReturn([](Ledger& ledger) {
  Absence& absence = ledger.State<Absence>();
  if (absence.lastSeen.IsSet() && ledger.now >= absence.lastSeen + Absence::kBreak)
    absence.isBack = true;
  absence.lastSeen = ledger.now;
});

// The server's own sales ask the game data whether a promotion runs.
void WritePromotions(HandlerResponses::Metagame::Document& document, DateTime now) {
  auto& event = document.activity->doubleActivity;
  const auto write = [&](const char* type, auto start, auto end, auto discount) {
    const auto running = RunningOffers(type, now);
    if (running.empty()) return;
    if (!event) event.emplace();
    (*event).*start = running[0].period.start;
    (*event).*end = running[0].period.end;
    (*event).*discount = running[0].content->discount;
  };
  using Event = HandlerResponses::Metagame::DoubleActivity;
  write("storeHard", &Event::hardStartDate, &Event::hardEndDate, &Event::hardDiscount);
  write("storeSoft", &Event::softStartDate, &Event::softEndDate, &Event::softDiscount);
  write("storeAmmo", &Event::ammoStartDate, &Event::ammoEndDate, &Event::discount);
  write("storeChest", &Event::chestStartDate, &Event::chestEndDate, &Event::discount);
  if (const auto shreds = RunningOffers("storeTankShred", now); !shreds.empty())
    document.activity->tankShred = {shreds[0].period.start.ToString(),
                                    shreds[0].period.end.ToString()};
}

// What the game data says of these events, for a client that has been connected for long.
Json GetActivityTime(Call& call) {
  return Json::Object{{"activity", WriteJson(*GameDataAt(call.now).activity)}};
}

Json GetCumulativeActivity(Ledger& ledger, const Json&) {
  return Json::Object{{"user", WriteUserProfile(ledger.user)}};
}

const OnGameData kPromotions(WritePromotions);
const Routes kOfferRoutes("metagame.eventHandler", {{"getActivityTime", GetActivityTime},
                                                    {"getSpecialOffers", GetSpecialOffers},
                                                    {"getSpecialOffers2", GetSpecialOffers2},
                                                    {"claimOfferReward", Booked(ClaimReward)}});
const Routes kRemoteOfferRoutes("metagame.storeHandler",
                                {{"getCumulativeActivity", Booked(GetCumulativeActivity)},
                                 {"getActiveRemoteOffers", GetRemoteOffers},
                                 {"sawRemoteOffer", Booked(SawRemoteOffer)}});

}  // namespace
}  // namespace LocalServer
