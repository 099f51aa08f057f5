// One table over all operations of the metagame client: what each sends, how it reads an answer,
// and how it fails.
#include "app/clock.h"
#include "app/session.h"
#include "data/catalogue.h"
#include "data/rewards/ads_placement_data.h"
#include "data/store/iap_id.h"
#include "data/store/order.h"
#include "data/tanks/tank_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "events/event_state.h"
#include "events/tower_of_fortune/tower_of_fortune_data.h"
#include "local_server/routes.h"
#include "metagame/records/clans/clan.h"
#include "metagame/records/clans/clan_gifts.h"
#include "metagame/records/clans/clan_help.h"
#include "metagame/records/clans/clan_lists.h"
#include "metagame/records/clans/clan_rankings.h"
#include "metagame/records/clans/clan_store.h"
#include "metagame/records/clans/clan_war.h"
#include "metagame/records/competition/bounty_war.h"
#include "metagame/records/competition/championship_entry.h"
#include "metagame/records/competition/rankings.h"
#include "metagame/records/events/check_in.h"
#include "metagame/records/events/gashapon.h"
#include "metagame/records/events/integral_shop.h"
#include "metagame/records/events/integral_war.h"
#include "metagame/records/events/military_merit.h"
#include "metagame/records/events/missions.h"
#include "metagame/records/events/pve.h"
#include "metagame/records/events/timed_events.h"
#include "metagame/records/events/tower_of_fortune.h"
#include "metagame/records/game_data/store.h"
#include "metagame/records/parties/team_metadata.h"
#include "metagame/records/parties/team_party.h"
#include "metagame/records/store/offer_streak.h"
#include "metagame/records/store/orders.h"
#include "metagame/records/store/special_offer.h"
#include "metagame/records/store/user_offers.h"
#include "metagame/records/store/vip.h"
#include "metagame/records/user/account.h"
#include "metagame/records/user/commanders.h"
#include "metagame/records/user/email.h"
#include "metagame/session/clan_arguments.h"
#include "metagame/session/room_info.h"
#include "support/game/game_test.h"
#include "tutorial/tutorial_steps.h"
#include "tutorial/tutorial_type.h"

namespace {
namespace operation_table {

using namespace HandlerResponses;

// These are the ids behind `$A`, `$B` and `$C` in the rows. They must differ from each other and
// from the player's ids, because `Describe` finds an id by its text and puts the mark in its
// place; two equal ids would both come out as whichever mark is listed first.
constexpr UniqueId kA = "00000000-0000-4000-8000-00000000000a"_id,
                   kB = "00000000-0000-4000-8000-00000000000b"_id,
                   kClan = "00000000-0000-4000-8000-00000000000c"_id;

// The values are single bits, so a row can join them with `|` and a check can pick one out with
// `&`. For example, `kQueued | kRaises` is 1 + 2 = 3. A new trait needs the next free power of
// two, and a check in `CheckRequestAndRefusal` or `CheckSuccess`, or else it says nothing about
// the operation.
enum Trait {
  // The check works in both directions: with this bit the request must not have reached the server
  // while another one holds the lock, and without it the request must have arrived by then.
  // Forgetting the bit fails the row just as a wrong one does.
  kQueued = 1,         // It waits for the profile lock.
  // The event has to come exactly once and carry the operation's own route. A row without this bit
  // must raise nothing, so an operation that swallows its failures is listed as such.
  kRaises = 2,         // A refusal raises `ProfileUpdateFailed`.
  // Such a row is called once more, with an empty object as the answer, and the task must then
  // hold a `FormatError`. Rows without this bit aren't tried that way, so the table makes no
  // statement about what they do when the member is missing.
  kNeedsMember = 4,    // A success without the member that holds the result faults the task.
  // The caller of such an operation has to look at the task's exception, since there is no failure
  // value to read. `CreateUser` is the one row that has it.
  kRefusalFaults = 8,  // A refusal faults the task, instead of giving the failure's result.
  // Checked apart from the body's text, because `Describe` leaves the token out.
  // `FinishBattleTutorial` is the one row that has it.
  kNoToken = 16,       // The body has no access token.
};

// Rows hold plain function pointers and texts, which keeps this file quick to compile.
struct Row {
  // The text of the call as it is written in the table, arguments included, such as `FindMatch(kA,
  // {})`. It shows which row failed and takes no part in the checks.
  const char* name;
  // Starts the operation and gives its task as the untyped base. `READS` fills this with a lambda
  // that captures nothing, which is what lets it become a plain pointer. The arguments stand
  // inside that lambda, so they are evaluated anew on each call: twice for an ordinary row and
  // three times for one with `kNeedsMember`. Helpers such as `OrderA()` therefore run while the
  // test runs, not when the table is built.
  TaskPtr<> (*call)(MetagameHandlerClient&);
  // Tells whether the result is "failure", "expected" or "unexpected".
  std::string_view (*judge)(Framework::Task<>&);
  // The full route. `READS` puts "metagame." in front of the text in the row, so the rows leave
  // that prefix out. The same string is used to set the server's answer, to look up the received
  // bodies and to compare with the raised event.
  const char* route;
  // The body after the token. "me" is the private id as "userId", "*" is any value, and a text of
  // digits has quotes. `Marks` lists the "$" names.
  const char* body;
  // A plain `int`, because joining two values of an unscoped enum with `|` gives an `int`. Zero
  // stands for the simplest case: the request goes out at once with a token, and a refusal gives
  // the failure's result without raising anything.
  int traits;
  // `AnswerOf` turns it into real JSON and fills in the `$` names. Rows made with `SENDS` have an
  // empty object here. The text should hold a value that differs from the member's default, such
  // as 5 rather than 0, or the condition in the row would pass even if the member were never read.
  const char* answer;  // JSON with single quotes.
};

// The general case, for results that are false when there is nothing, such as null pointers and
// empty optionals. The overloads below win for their own types because a plain function is
// preferred to a template when both match equally well. A new result type that is returned by
// value and has no `!` needs an overload of its own here.
bool IsFailure(const auto& result) { return !result; }
// An empty id stands for no id. A row that gives an id must therefore answer with one that isn't
// empty, or the judge says "failure" before it looks at the row's condition.
bool IsFailure(UniqueId id) { return id.IsEmpty(); }
// Everything but `SUCCESS` is a failure, so a row doesn't depend on which code a refusal is turned
// into.
bool IsFailure(UrResponseCode code) { return code != UrResponseCode::SUCCESS; }
// Only null is a failure. An empty object is a valid answer that happens to hold nothing, and
// counts as a success.
bool IsFailure(const Json& answer) { return answer.IsNull(); }
// A search gives a response object after a refusal too, so its flag has to be asked. This is why
// `kFound` contains `success` besides the `jid`.
bool IsFailure(const AsyncRoomResponse& search) { return !search.Success; }
// The row for this type answers with an empty object and still expects success, so the flag can't
// depend on a member of the answer.
bool IsFailure(const CreateFriendlyBattle& party) { return !party.successful; }
// Here the party itself is the sign of success: the response object is there in both cases, but
// after a refusal it holds no party.
bool IsFailure(const JoinFriendlyBattle& party) { return !party.party; }
// The flag is part of the answer, so the row for `ClearBotFlag` has to send `valid` as true. What
// the row then checks is the other flag, `banned`.
bool IsFailure(const BotDetectorCaptchaAnswer& answer) { return !answer.valid; }

// The last argument is what must hold for the result `r` that `answer` gives.
#define READS(operation, route, body, traits, answer, ...)                                        \
  Row {                                                                                           \
    #operation, [](MetagameHandlerClient& client) -> TaskPtr<> { return client.operation; },      \
        [](Framework::Task<>& task) -> std::string_view {                                         \
          using Typed = decltype(std::declval<MetagameHandlerClient&>().operation)::element_type; \
          const auto& r = static_cast<Typed&>(task).Result();                                     \
          return IsFailure(r) ? "failure" : (__VA_ARGS__) ? "expected" : "unexpected";            \
        },                                                                                        \
        "metagame." route, body, traits, answer                                                   \
  }
// For an operation that succeeds with an empty answer.
#define SENDS(operation, route, body, traits) READS(operation, route, body, traits, "{}", true)

// The body that the purchases through `storeHandler.buyItem` have in common; the rows differ in
// `type` alone. The argument must be a string literal, because the pieces are joined as
// neighbouring literals while compiling. 50 and 100 are the balances of `FixedUser`. The stars
// cover values that depend on the equipped tank or on the currency's form. `packNum` is a text in
// the body, hence its quotes.
#define PURCHASE(type)                                                                 \
  "me type=" type                                                                      \
  " itemId=$A softCurrency=50 hardCurrency=100 techPoints=* equippedTankTechPoints=* " \
  "equippedTankId=* currencyType=* openCondition=0 packNum='1'"

// Answers that several rows share. Each holds just enough for the row's condition to tell a read
// member from a default one: a `jid` of "j", one ranking entry, one chest. The position is a text
// in the answer and is compared as the text "4".
constexpr const char *kFound = "{'success':true,'jid':'j'}", *kPosition = "{'position':'4'}",
                     *kRanking = "{'ranking':{'1':{}}}", *kChests = "{'chestRewards':[{}]}";
// One answer for all rows with special offers, built so that moved and unmoved ammo can be told
// apart. The offer has two entries in `ammo` and one in `ammos`, its gear has one entry in `ammo`,
// and a future offer has one as well. Only the first entry of `ammo` and the one in `ammos` have
// ids, which makes the order after a move visible.
constexpr const char* kOffers =
    "{'offers':[{'rewards':{'ammo':[{'id':'$B'},{}],'ammos':[{'id':'$A'}]},"
    "'gears':[{'rewards':{'ammo':[{}]}}]}],'futureOffers':[{'rewards':{'ammo':[{}]}}]}";

// Holds if the entries of `ammo` were moved to the end of `ammos`. This is expected of seven types
// that are asked for one at a time: upgrade, xspeed, tank, recharge, vipPack, backPack and
// tankOffer. The first three asked for together through `getSpecialOffers2` keep their ammo as
// sent, so the operation decides this and not the type of the offer.
bool AmmoIsGathered(const SpecialRemoteOffers& fetched) {
  // `at(0)` throws if the offer or its gear wasn't read, so a missing list can't pass as one whose
  // ammo was moved. The second `offers[0]` needs no check, because the first access has already
  // proved that the entry exists.
  const Email::Annex &rewards = fetched.offers.at(0).rewards,
                     &gear = fetched.offers[0].gears.at(0).rewards;
  // The offer's list starts with `$A` and gets `$B` and the entry without an id behind it, so it
  // has 1 + 2 = 3 entries and `$B` is at index 1. The gear had no `ammos` of its own and ends with
  // 1. The future offer still has its entry in `ammo`, which shows that offers to come are left
  // alone.
  return rewards.ammo.empty() && rewards.ammos.size() == 3 && rewards.ammos[1].id == kB &&
         gear.ammo.empty() && gear.ammos.size() == 1 &&
         fetched.futureOffers.at(0).rewards.ammo.size() == 1;
}
// The counterpart for the operations that hand on the lists as they came, which are the other
// single types and the three that ask for several types in one request.
bool AmmoIsAsSent(const SpecialRemoteOffers& fetched) {
  // Two entries still in `ammo` are proof enough, since a move would have left that list empty.
  return fetched.offers.at(0).rewards.ammo.size() == 2;
}

// Reads the round back from the profile instead of the result, to show that the operation stored
// what it got. The rows use the rounds 5, 6, 7, 8 and 9 in turn, so none can pass on a value that
// an earlier row left behind. Where an answer names no category, the round is expected under
// category 0, even if the request asked for category 1.
int StoredRound(int category) { return App::UserProfile().AllMilitaryMeritData()[category].round; }

// Clan arguments in which neighbouring values differ, so that a mix-up shows in the body: type 2,
// `$B` as the minimum rank, and a badge with `$A`, `$B`, `$A` for shape, overlay and symbol and r,
// g, b for their colours. The first id names the clan to change; `UpdateClan` sends it, while
// `CreateClan` leaves it out.
ClanArguments Anvil() { return {kA, "Anvil", "Hi", 2, kB, {kA, kB, kA, "r", "g", "b"}}; }

// Makes an order that the server could know by its id. It is a new object on each call, so a claim
// that changes the order in the refused round has no effect on the one that follows.
OrderPtr OrderA() {
  // The catalogue must have at least two tanks. Which one is ordered makes no difference to the
  // rows, since their bodies name the order and not the tank.
  const OrderPtr order =
      Framework::MakeTask<StoreOrder>(Catalogue::Current().tanks[1]->CreateItem(), Currency::Soft);
  // The rows expect `orderId=$A`, so the order needs this known id before it is claimed.
  order->SetUniqueId(kA);
  return order;
}

// Gives the first placement whose reward has no energy, as a reference into the catalogue. The row
// for `WatchedAd` passes it on and hides its id behind a star, so the row stays the same when the
// catalogue changes.
const AdsPlacementData& PlacementWithoutEnergy() {
  // At least one such placement has to exist, because the result of the search is dereferenced at
  // once: the first star follows the iterator and the second one the pointer it stands on.
  return **std::ranges::find_if(
      Catalogue::Current().userProfileData->AdsPlacements(),
      [](const auto& placement) { return placement->EnergyReward().Energy() == 0; });
}

// Use `READS` when the answer holds something worth checking, and `SENDS` when an empty object is
// a full success. The rows run from top to bottom on one client and one profile, so what one
// stores is still there for the next; a condition on the profile needs a value that no earlier row
// has set. The keys of a body must stand in the order in which the client's JSON lists them, as
// the comparison is one of whole texts. That is why `ChestPiggyFull` has `me` at the end.
constexpr Row kRows[] = {
    // Players and accounts.
    READS(CreateUser(), "userHandler.createUser", "platform=* country=* clientVersion=*",
          kRefusalFaults, "{'userId':'$A'}", r == kA),
    READS(GetUserProfile(kA), "userHandler.getUser",
          "userId=$A platform=* country=* clientVersion=*", kRaises, "{'user':{'totalBattles':5}}",
          r->totalBattles == 5),
    READS(GetPublicUserProfile(kA), "userHandler.getUserPublicProfile", "publicUid=$A", 0,
          "{'user':{'totalBattles':5}}", r->totalBattles == 5),
    SENDS(SetUserNickname("Ann"), "userHandler.setUserNickname", "me name=Ann", kRaises),
    SENDS(SetUserFlag(kA), "userHandler.setUserCountryFlag", "me flagId=$A", kQueued | kRaises),
    READS(GetPlayerStoredData(), "userHandler.getPlayerStoredDate", "me", 0, "{'x':5}",
          r["x"] == Json(5)),
    SENDS(SetExtendRecord("offerPacks", {}), "userHandler.setExtendRecord",
          "me category=offerPacks content=[]", kQueued | kRaises),
    SENDS(SetExtendRecordToNewMission("m", 5), "userHandler.setExtendRecord",
          "me category=m content=5", kQueued | kRaises),
    SENDS(LinkFacebookAccount("i", "t"), "userHandler.linkFacebookAccount", "me fbId=i fbToken=t",
          0),
    SENDS(RemoveFacebookAccount("i", "t"), "userHandler.removeFacebookAccount",
          "me fbId=i fbToken=t", 0),
    SENDS(GetUserWithFacebookId("i", "t"), "userHandler.getUserWithFacebookId",
          "fbId=i fbToken=t publicId=$U", 0),
    SENDS(LinkAppleAccount("i", "t"), "userHandler.linkAppleAccount", "me appleId=i appleToken=t",
          0),
    SENDS(RemoveAppleAccount("i", "t"), "userHandler.removeAppleAccount",
          "me appleId=i appleToken=t", 0),
    SENDS(GetUserWithAppleId("i", "t"), "userHandler.getUserWithAppleId", "appleId=i appleToken=t",
          0),
    SENDS(LinkGameCenterAccount("i", "t"), "userHandler.linkGamecenterAccount",
          "me gamecenterId=i gamecenterToken=t", 0),
    SENDS(RemoveGameCenterAccount("i", "t"), "userHandler.removeGameCenterAccount",
          "me gamecenterId=i gamecenterToken=t", 0),
    SENDS(GetUserWithGameCenterId("i", "t"), "userHandler.getUserWithGamecenterId",
          "gamecenterId=i gamecenterToken=t", 0),
    SENDS(LinkGooglePlayAccount("i", "t"), "userHandler.linkGoogleplayAccount",
          "me googleplayId=i googleplayToken=t", 0),
    SENDS(RemoveGooglePlayAccount("i", "t"), "userHandler.removeGooglePlayAccount",
          "me googleplayId=i googleplayToken=t", 0),
    SENDS(GetUserWithGooglePlayId("i", "t"), "userHandler.getUserWithGoogleplayId",
          "googleplayId=i googleplayToken=t", 0),
    SENDS(ReportAbuse(kA, AbuseReason::HarassmentOrStalking), "metagameHandler.reportAbuse",
          "me offenderPublicId=$A reason=harassmentOrStalking", 0),
    READS(ClearBotFlag("x7"), "metagameHandler.clearBotFlag", "userId=$U answer=x7", kQueued,
          "{'valid':true}", !r.banned),
    SENDS(GetBattleHistory(kA), "metagameHandler.getBattleHistory", "userPublicId=$A", 0),
    SENDS(OfflineMatchEnd(Json::Object{}), "metagameHandler.offlineMatchEnded", "result={}",
          kQueued | kRaises),

    // Purchases and claims.
    SENDS(BuyTank(kA, Currency::Soft), "storeHandler.buyItem", PURCHASE("tank"), kQueued | kRaises),
    SENDS(BuyDecal(kA, Currency::Soft), "storeHandler.buyItem", PURCHASE("decal"),
          kQueued | kRaises),
    SENDS(BuyPattern(kA, Currency::Soft), "storeHandler.buyItem", PURCHASE("pattern"),
          kQueued | kRaises),
    SENDS(BuyDrone(kA, Currency::Soft), "storeHandler.buyItem", PURCHASE("drone"),
          kQueued | kRaises),
    SENDS(BuyTrail(kA, Currency::Soft), "storeHandler.buyItem", PURCHASE("trail"),
          kQueued | kRaises),
    SENDS(BuyTechUpgrade(kA, Currency::Soft), "storeHandler.buyItem", PURCHASE("techUpgrade"),
          kQueued | kRaises),
    SENDS(BuyCommanderUpstar(kA, Currency::Soft), "storeHandler.buyItem",
          PURCHASE("commanderUpstar"), kQueued | kRaises),
    SENDS(BuyCommanderUpgrade(kA, Currency::Soft), "storeHandler.buyItem",
          PURCHASE("commanderUpgrade"), kQueued | kRaises),
    SENDS(BuyTankUpgrade(kA, Currency::Soft, {}), "storeHandler.buyItem", PURCHASE("upgrade"),
          kQueued | kRaises),
    SENDS(BuyPack(kA, Currency::Soft, {}, nullptr), "storeHandler.buyItem", PURCHASE("pack"),
          kQueued | kRaises),
    SENDS(Acknowledge(Json::Object{{"type", "piggy"}}), "metagameHandler.serverAck",
          "me type=piggy", kQueued),
    SENDS(SendPurchaseInfoToServer(kA, kB, IapId()), "storeHandler.savePurchaseInfo",
          "me playerId=$A buyableId=$B iapPackId=*", 0),
    SENDS(WillRestorePurchases(), "storeHandler.willRestorePurchases", "me", 0),
    READS(GetIsNotSubscriptionOrder(), "storeHandler.getIsNotSubscriptionOrder", "me", 0,
          "{'isSubscription':false}", App::UserProfile().HasVipFreeTrial()),
    SENDS(GetPowerupShop(), "storeHandler.getPowerupShop", "me", 0),
    SENDS(BuyPowerup(kA), "storeHandler.buyPowerup", "me powerupId=$A", kQueued),
    SENDS(ClaimOrder(OrderA(), App::UtcNow()), "storeHandler.claimItem",
          "me timestamp=* hardCurrency=100 orderId=$A", kQueued | kRaises),
    SENDS(ClaimOrderForPartItem(kB, OrderA()), "storeHandler.useTokenBenefits",
          "me tokenId=$B orderId=$A", kQueued | kRaises),

    // Rewards.
    SENDS(GetStoreFreeItem(), "storeHandler.getActiveFreeItem", "me", kQueued),
    SENDS(ClaimStoreFreeItem(), "storeHandler.claimFreeItem", "me", 0),
    SENDS(ClaimStoreAdsFreeItem(), "storeHandler.claimAdsFreeItem", "me", 0),
    SENDS(QuellarnRewardState("u"), "userHandler.setExtendRecord", "me category=quellarn content=u",
          0),
    SENDS(ClaimHcRewardCoupon(kA), "storeHandler.claimHcRewardCoupon",
          "me rewardId=$A hardCurrency=100", kRaises),
    SENDS(GetVipLoginPoints(60), "storeHandler.askForVipPointsLogin", "me tz=60", 0),
    SENDS(GetVipChestClaim(60), "storeHandler.askForVipChestClaim", "me tz=60", 0),
    SENDS(VipPublicInformation(true), "userHandler.setExtraTag", "me key=isVipHide value=true", 0),
    SENDS(WatchedAd(PlacementWithoutEnergy(), App::UtcNow(), kA), "userHandler.watchedAd",
          "me adid=* softCurrency=50 hardCurrency=100 timestamp=* ammoid=$A", kQueued | kRaises),
    SENDS(GiveReviewChest(), "metagameHandler.giveReviewReward", "me", kQueued),
    SENDS(GiveFackBookChest(), "metagameHandler.giveConcernFbReward", "me", kQueued),
    READS(UpdateConcernFbRewardEndDate(), "metagameHandler.updateConcernFbRewardEndDate", "me",
          kQueued, "{'concernFb':true}", App::UserProfile().ConcernFb()),
    SENDS(RefilEnergy(), "userHandler.refilMyEnergyPlease", "me", kQueued | kRaises),

    // Equipment and inventory.
    SENDS(EquipTank(kA, 1, {kB, kA}), "userHandler.setActiveTank",
          "me tankId=$A equippedTankIndex=1 equippedTanksIds=[$B,$A]", kQueued | kRaises),
    SENDS(BuildDeck({nullptr}), "metagameHandler.buildDeck", "me battleDeck=[null]",
          kQueued | kRaises),
    SENDS(EquipPattern({}, {{}}), "userHandler.setActivePattern",
          "me id=null patternId=null equippedPatternsIds=[$E]", kQueued | kRaises),
    SENDS(EquipDecal(kA, {kA}), "userHandler.setActiveDecal",
          "me decalId=$A equippedDecalsIds=[$A]", kQueued | kRaises),
    SENDS(EquipDrone(kA, {kA}), "userHandler.setActiveDrone", "me id=$A equippedDronesIds=[$A]",
          kQueued | kRaises),
    SENDS(EquipTrail({kA}), "userHandler.setActiveTrail", "me equippedTrailsIds=[$A]",
          kQueued | kRaises),
    SENDS(EquipAmmo(kA, {}), "userHandler.setEquippedAmmos",
          "me equippedAmmoIndex=$A equippedAmmosIds=[]", kQueued | kRaises),
    SENDS(SelectTechUpgrade(kA), "storeHandler.selectTechUpgrade", "me upgradeId=$A",
          kQueued | kRaises),
    SENDS(DeselectTechUpgrade(kA), "storeHandler.deselectTechUpgrade", "me tankId=$A",
          kQueued | kRaises),
    SENDS(ConvertTechPoints(kA, 3), "storeHandler.convertTechPoints", "me tankId=$A amount=3",
          kQueued | kRaises),
    READS(TankEquipSlotBuildActive("equipTanks", 1), "userHandler.buildActive",
          "me btype=equipTanks soltIndex=1", 0, "{'soltIndex':1}", r->soltIndex == 1),
    SENDS(ClaimTankEquipSlotBuildReward("equipTanks", 1, true), "userHandler.claimBuildReward",
          "me btype=equipTanks soltIndex=1 buyUnlock=true", kRaises),
    READS(GetInventory(), "userHandler.getInventory", "me", 0, "{'inventoryItems':[]}", true),
    READS(ConsumeInventoryItem(kA, kB), "storeHandler.consumeInventoryItem",
          "me itemId=$A patternDecalDroneId=$B", 0, "{'user':{}}", true),
    READS(GiveFreeDrone(), "userHandler.getFreeDrone", "me", kQueued, "{'id':'$A'}", r->id == kA),
    READS(FixedTankGiveReward(), "userHandler.fixedTankGiveReward", "me", kRaises,
          "{'fixedTankGiveReward':true}", true),

    // The tutorial.
    SENDS(FinishTutorial(), "userHandler.finishTutorial", "me", kQueued | kRaises),
    SENDS(FinishEditUserTutorial(), "userHandler.finishEditUserTutorial", "me", kQueued | kRaises),
    SENDS(FinishPassPortTutorial(), "userHandler.finishMilitaryMeritTutorial", "me",
          kQueued | kRaises),
    SENDS(FinishedPatternTutorial(), "userHandler.finishedPatternTutorial", "me",
          kQueued | kRaises),
    SENDS(FinishedTechUnLockTutorial(), "userHandler.finishedTechUnLockTutorial", "me",
          kQueued | kRaises),
    SENDS(FinishedBattleFieldTutorial(), "userHandler.finishedBattleFieldTutorial", "me",
          kQueued | kRaises),
    SENDS(FinishedBuyTankTutorial(), "userHandler.finishedBuyTankTutorial", "me",
          kQueued | kRaises),
    SENDS(FinishGameModelTutorial(), "userHandler.finishedGameModelTutorial", "me",
          kQueued | kRaises),
    SENDS(FinishVipClubTutorial(), "userHandler.finishedVipClubTutorial", "me", kQueued | kRaises),
    SENDS(FinishNoviceTutorial(), "userHandler.finishedNoviceTutorial", "me", kQueued | kRaises),
    SENDS(FinishTournamentTutorial(), "userHandler.finishedTournamentTutorial", "me",
          kQueued | kRaises),
    SENDS(FinishCustomsTutorial(), "userHandler.finishCustomsTutorial", "me", kQueued | kRaises),
    SENDS(FinishTanksTutorial(), "userHandler.finishTanksTutorial", "me", kQueued | kRaises),
    SENDS(FinishBattleTutorial(), "userHandler.finishBattleTutorial", "me",
          kQueued | kRaises | kNoToken),
    SENDS(FinishLegionTutorial(), "userHandler.finishLegionTutorial", "me", kQueued | kRaises),
    SENDS(FinishLeagueTutorial(), "userHandler.finishLeagueTutorial", "me", kQueued | kRaises),
    SENDS(FinishTechTreeTutorial(), "userHandler.finishTechTreeTutorial", "me", kQueued | kRaises),
    SENDS(FinishInventoryTutorial(), "userHandler.finishInventoryTutorial", "me",
          kQueued | kRaises),
    SENDS(FinishPowerUpsTutorial(), "userHandler.finishPowerUpsTutorial", "me", kQueued | kRaises),
    SENDS(UpdateLevelClanTutorialDone(), "userHandler.updateLevelClanTutorial", "me",
          kQueued | kRaises),
    SENDS(FinishBattlePackTutorial(), "userHandler.finishBattlePackTutorial", "me",
          kQueued | kRaises),
    SENDS(FinishAmmoTutorial(), "userHandler.finishAmmoTutorial", "me", kQueued | kRaises),
    SENDS(FinishConsumeTutorial(), "userHandler.finishConsumeTutorial", "me", kQueued | kRaises),
    SENDS(FinishChestsTutorial(), "userHandler.finishChestsTutorial", "me", kRaises),
    READS(RecordTutorialStepDate(TutorialType::Missions, 71), "userHandler.finishCategoryTutorials",
          "me category=Missions finishStep=71", kQueued | kRaises, "{}",
          App::GetTutorialsDate(TutorialType::Missions, 71)),
    SENDS(FinishAllTutorialStepDate("Drone", {1, 2}), "userHandler.createUserPlease",
          "me category=Drone finishSteps=[1,2]", kQueued),
    SENDS(ResetTutorialStep("Drone"), "userHandler.setCategoryTutorials", "me category=Drone",
          kQueued),

    // Searching for a battle.
    READS(FindMatch(kA, {}), "metagameHandler.getRoomServer", "uid=$P modeId=$A energy=7", kRaises,
          kFound, r.Jid == "j"),
    READS(FindPartyMatch(kA, kB), "battleHandler.getRoomServer",
          "me partyId=$A clanId=$B expectedEnergy=7", 0, kFound, r.Jid == "j"),
    READS(FindTeamMatch(kA), "teamHandler.getRoomServer", "me teamId=$A expectedEnergy=7", kQueued,
          kFound, r.Jid == "j"),
    READS(FindTournamentMatch(kA), "tournamentHandler.getRoomServer",
          "uid=$P tournamentId=$A expectedEnergy=7", 0, kFound, r.Jid == "j"),
    READS(FindChampionshipMatch(kA), "championshipHandler.getRoomServer", "me championshipId=$A", 0,
          kFound, r.Jid == "j"),
    READS(FindBountyWarMatch(kA), "championshipHandler.joinRoomServer", "me championshipId=$A", 0,
          kFound, r.Jid == "j"),
    READS(GetRoomServerIps(), "metagameHandler.getRoomAvailableRegions", "", 0, "{'eu':['a','b']}",
          r->size() == 1 && (*r)["eu"].size() == 2),

    // Friendly parties.
    READS(CreateFriendlyBattleParty(kA, kB, {}), "battleHandler.createParty",
          "me clanId=$A modeId=$B expectedEnergy=7", 0, "{}", !r.error),
    READS(JoinFriendlyBattleParty(kA, kB), "battleHandler.joinParty", "me partyId=$A clanId=$B", 0,
          "{'party':'$A'}", r.party->party == kA),
    SENDS(LeaveFriendlyBattleParty(kA, kB), "battleHandler.leaveParty", "me partyId=$A clanId=$B",
          0),
    SENDS(ReadyOnFriendlyBattleParty(kA), "battleHandler.changeStateOnParty",
          "me partyId=$A ready=true expectedEnergy=7", 0),
    SENDS(NotReadyOnFriendlyBattleParty(kA), "battleHandler.changeStateOnParty",
          "me partyId=$A ready=false expectedEnergy=7", 0),
    SENDS(UpdateEquippedPowerUps(kA), "battleHandler.updateEquippedPowerUps", "me partyId=$A",
          kQueued),
    READS(GetPartiesForClan(kA), "battleHandler.getPartiesForClan", "me clanId=$A", 0,
          "{'parties':[{}]}", r->parties.size() == 1),
    SENDS(UpdatePartyMap(kA, kB, kA), "battleHandler.updatePartyMap",
          "me partyId=$A mapId=$A modeId=$B", 0),

    // Teams.
    SENDS(JoinTeamLobby(), "teamHandler.joinTeamLobby", "me", kQueued | kRaises),
    SENDS(LeaveTeamLobby(), "teamHandler.leaveTeamLobby", "me", kQueued | kRaises),
    READS(CreateTeam(kA, "Ann", 3), "teamHandler.createTeam",
          "me modeId=$A name=Ann tier=3 expectedEnergy=7", kQueued | kRaises, "{'tier':'3'}",
          r->tier == "3"),
    READS(GetTeams(3), "teamHandler.getTeams", "me tier=3", kQueued | kRaises,
          "{'teams':[{'membernum':'2'}]}", r->teams.at(0).membernum == "2" && !r->lobbyBlackList),
    READS(GetTeam(), "teamHandler.getTeam", "me", kQueued | kRaises, "{'teamId':'$A'}",
          r->teamId == kA),
    READS(UpdateTeamNameTier(kA, kB, "Ann", 3), "teamHandler.updateTeamNameTier",
          "me teamId=$A modeId=$B name=Ann tier=3", kQueued | kRaises, "{'name':'Ann'}",
          r->name == "Ann"),
    SENDS(LeaveTeam(kA), "teamHandler.leaveTeam", "me teamId=$A", kQueued | kRaises),
    READS(JoinTeam(kA), "teamHandler.joinTeam", "me teamId=$A", kQueued | kRaises, "{'state':21}",
          r->State() == TeamBattleParty::StateEnum::NOTEAM),
    SENDS(UpdateStateTeam(kA, 1), "teamHandler.updateState",
          "me teamId=$A ready=1 expectedEnergy=7", kQueued | kRaises),
    SENDS(KickTeam(kA, kB), "teamHandler.kickTeam", "me teamId=$A kickUserId=$B",
          kQueued | kRaises),
    READS(FastJoinTeam(3), "teamHandler.fastJoinTeam", "me tier=3", kQueued | kRaises,
          "{'state':7}", r->State() == TeamBattleParty::StateEnum::NOTENOUGHGOLDHARD),
    READS(JoinInviteTeam(kA), "teamHandler.joinInviteTeam", "me teamId=$A", kQueued | kRaises,
          "{'state':10}", r->state == 10),
    READS(GetTeamForTeamIds({}), "teamHandler.getTeamForTeamIds", "me teamIds=[]",
          kQueued | kRaises, "{'teams':[{}]}", r->teams.size() == 1),
    READS(GetTeamWeekRanks(0, 99), "teamHandler.getTeamWeekRanks", "me publicId=$U from=0 to=99",
          kQueued | kRaises, "{'userRanking':{'1':{}}}", r->userRanking.size() == 1),
    SENDS(UpdateEquippedTanks(kA), "teamHandler.updateEquippedTanks", "me teamId=$A", kQueued),
    READS(ExchangeToken(kA, 30), "teamHandler.exchangeToken", "me itemId=$A num=30",
          kQueued | kRaises | kNeedsMember, "{'conversionNum':25}", r == 25),
    READS(GetUserPositionAndScoreInTeamRanking(),
          "userHandler.getUserPositionAndScoreInTeamRanking", "userId=$U", kQueued, kPosition,
          r->position == "4"),
    READS(GetTeamTime(), "teamHandler.getTeamTime", "me", kQueued | kNeedsMember,
          "{'metadata':{'enabled':true}}", r->enabled),
    SENDS(NoticeReady(kA, Json::Object{{"automatch", 1}}), "teamHandler.noticeReady",
          "me teamId=$A content={automatch:1}", kQueued),

    // Tournaments and championships.
    SENDS(GetTournaments(kA), "tournamentHandler.getTournaments", "me publicId=$A", 0),
    SENDS(EnterTournament(kA, kB), "tournamentHandler.enterTournament",
          "me publicId=$A tournamentId=$B", 0),
    READS(CollectTournamentRewards(kA, kB), "tournamentHandler.collectTournamentReward",
          "me publicId=$A tournamentId=$B", kNeedsMember, "{'chestRewards':{}}", true),
    READS(GetActiveChampionships(), "championshipHandler.getActiveChampionships", "me", kQueued,
          "{'championships':[{}]}", r->championships.size() == 1),
    READS(SignUpPlayerInChampionship(kA), "championshipHandler.signUp", "me championshipId=$A", 0,
          "{'rank':5}", r->rank == 5),
    READS(GetPlayerChampionshipEntry(), "championshipHandler.getActiveChampionshipEntry", "me",
          kQueued | kNeedsMember, "{'playerEntrys':[{'rank':5}]}", r->at(0).rank == 5),
    READS(ClaimChampionshipRewards(kA), "championshipHandler.claimRewards", "me championshipId=$A",
          kQueued | kNeedsMember, "{'reward':{}}", true),
    SENDS(JoinChampionship(), "championshipHandler.joinChampionship", "me", kQueued),
    SENDS(LeaveChampionship(), "championshipHandler.leaveChampionship", "me", kQueued),
    READS(BountyWarBuySuit(kA, kB), "championshipHandler.buyPack", "me championshipId=$A packId=$B",
          kQueued, "{'stock':[{}]}", r->stock.size() == 1),
    READS(SetEquipSuitIds(BountyItemType::Ammo, kA, {kB}), "championshipHandler.setEquipItemIds",
          "me type=Ammo championshipId=$A itemIds=[$B]", kQueued, "{'equipAmmo':['$B']}",
          r->equipAmmo.at(0) == kB),
    READS(SetIsDouble(kA, false), "championshipHandler.setIsDouble",
          "me championshipId=$A isDouble=false", kQueued, "{'doubleNum':5}", r->doubleNum == 5),
    SENDS(ActivateQAChampionshipBattleRoyale(3, 4),
          "championshipHandler.activateQAChampionshipBattleRoyale",
          "me roundDuration=3 intervalDuration=4", 0),
    SENDS(ActivateQAChampionshipFreeForAll(3, 4),
          "championshipHandler.activateQAChampionshipFreeForAll",
          "me roundDuration=3 intervalDuration=4", 0),
    SENDS(ActivateQAChampionshipBountyWar(3, 4),
          "championshipHandler.activateQAChampionshipBountyWar",
          "me roundDuration=3 intervalDuration=4", 0),

    // Rankings.
    READS(GetBestPlayers(0, 99), "metagameHandler.getUsersBetweenPositionsInGlobalRanking",
          "from=0 to=99", kQueued, kRanking, r->ranking.size() == 1),
    READS(GetBestPlayersLocale(kA, 0, 2), "metagameHandler.getUsersBetweenPositionsInLocalRanking",
          "flagId=$A from=0 to=2", 0, kRanking, r->ranking.size() == 1),
    READS(GetPlayerLeague("l", 0, 2), "metagameHandler.getUsersBetweenPositionsInLeagueRanking",
          "league=l from=0 to=2", 0, kRanking, r->ranking.size() == 1),
    READS(GetWeeklyTournament(0, 2, 9), "metagameHandler.getUsersBetweenPositionsInWeeklyRanking",
          "from=0 to=2 week=9", 0, kRanking, r->ranking.size() == 1),
    READS(GetPlayerInBestPlayers(), "userHandler.getUserPositionAndScoreInGlobalRanking",
          "userId=$U", 0, kPosition, r->position == "4"),
    READS(GetPlayerInBestPlayersByLocale(), "userHandler.getUserPositionAndScoreInLocalRanking",
          "userId=$U flagId=$F", 0, kPosition, r->position == "4"),
    READS(GetPlayerInLeague("l"), "userHandler.getUserPositionAndScoreInLeagueRanking",
          "userId=$U leagueId=l", 0, kPosition, r->position == "4"),
    READS(GetPlayerInWeeklyTournament(9), "userHandler.getUserPositionAndScoreInWeeklyRanking",
          "userId=$U week=9", 0, kPosition, r->position == "4"),
    READS(GetPlayersInfosRanking({}), "metagameHandler.getUsersBasicInfoForRankings", "users=[]", 0,
          "{'users':[{}]}", r->users.size() == 1),
    READS(GetTopLegions(3), "clanHandler.getTopClansByTrophies", "pageSize=3 page=0", 0,
          "{'clans':[{}]}", r->clans.size() == 1),
    READS(GetPlayerLegionInBestLegions(kA), "clanHandler.getClanPositionInClansRanking",
          "clanId=$A", 0, "{'name':'Ann'}", r->name == "Ann"),
    READS(GetLegionsInfosRanking({kA}), "clanHandler.listClansSummaries", "clanIds=[$A]", 0,
          "{'clans':[{}]}", r->clans.size() == 1),
    READS(GetClanRankings(kA), "clanHandler.getClanRankings", "clanId=$A", 0, "{'clanWar':[{}]}",
          r->clanWar.size() == 1),

    // Commanders and their campaigns.
    READS(GetUserCommander(), "commanderHandler.getUserCommander", "me", kQueued | kNeedsMember,
          "{'userCommanders':[{'star':2}]}", r->at(0).star == 2),
    SENDS(UnLockCommander(), "commanderHandler.unLockCommander", "me", kQueued),
    READS(SetCommanderGoToWar(kA, kB), "commanderHandler.setTankCommander",
          "me tankId=$B commanderId=$A", kQueued, "{'tankCommanders':{'$B':['$A']}}",
          r->tankCommanders[kB].at(0) == kA),
    READS(GetCommanderGoToWarDetail(), "commanderHandler.getTankCommanders", "me", kQueued,
          "{'tankCommanders':{'$B':[]}}", r->tankCommanders.size() == 1),
    READS(CommanderFragmentExchange(kA, 0), "commanderHandler.exchangeToken",
          "me tokenId=$A tokenNum=0", kQueued, "{'tokenCollection':{'$A':5}}",
          r->tokenCollection[kA] == 5),
    READS(UseExperienceCard(kA), "commanderHandler.useCommanderCard", "me tokenId=$A", kQueued,
          "{'response':{'level':5}}", r->response.level == 5),
    SENDS(SetCommanderStarAndLevel(kA, 2, 3), "commanderHandler.debugSetCommander",
          "me roleId=$A star=2 level=3", kQueued),
    READS(GetPveConfigTask(), "pveHandler.getMetadata", "me", 0, "{'events':[{}]}",
          r->events.size() == 1),
    READS(GetPveInfoTask(kA), "pveHandler.getUserPveInfo", "me commanderId=$A", 0, "{'times':5}",
          r->times == 5),
    READS(BuyPveTimes(kA), "pveHandler.buyTimes", "me commanderId=$A", 0, "{'times':5}",
          r->size() == 1 && (*r)["times"] == 5),
    READS(ClaimTierChest(kA, 2), "pveHandler.claimTierReward", "me commanderId=$A tier='2'", 0,
          "{'2':true}", r->size() == 1 && (*r)["2"]),
    READS(CompleteAllStagesPlease(kA, 2, 0), "pveHandler.completeAllStagesPlease",
          "me commanderId=$A tier=2", 0, "{'times':5}", r->times == 5),
    SENDS(CompleteAllStagesPlease(kA, 0, 3), "pveHandler.completeAllStagesPlease",
          "me commanderId=$A star=3", 0),

    // Clans and their members.
    READS(CreateClan(Anvil()), "clanHandler.createClan",
          "me name=Anvil clanType=2 "
          "metadata={minimumRank:$B,description:Hi,badgeInfo:{Shape:$A,ShapeColor:r,Overlay:$B,"
          "OverlayColor:g,Symbol:$A,SymbolColor:b}}",
          0, "{'clanId':'$A'}", r->clanId == kA),
    SENDS(UpdateClan(Anvil()), "clanHandler.updateClan",
          "me clanId=$A "
          "clan={name:Anvil,clanType:2,metadata:{minimumRank:$B,description:Hi,badgeInfo:{Shape:$A,"
          "ShapeColor:r,Overlay:$B,OverlayColor:g,Symbol:$A,SymbolColor:b}}}",
          0),
    SENDS(GetUserClans(), "clanHandler.getUserClans", "me", 0),
    READS(GetClan(kA), "clanHandler.getClan", "clanId=$A", 0, "{'name':'Anvil'}",
          r->name == "Anvil"),
    SENDS(SearchClan("an"), "clanHandler.searchClans", "term=an", 0),
    SENDS(GetSuggestedClans(0, 9), "clanHandler.getSuggestedClans", "me from=0 size=9", 0),
    SENDS(GetRecruitClans(), "clanHandler.getRecruitClans", "me", kQueued),
    SENDS(ApplyForMembership(kA, true), "clanHandler.applyForMembership",
          "me clanId=$A recruit=true", 0),
    SENDS(InviteForMembership(kA, kB), "clanHandler.inviteForMembership",
          "me clanId=$A inviteeId=$B", 0),
    SENDS(ApproveOrDenyMembershipApplication(kA, kB, false),
          "clanHandler.approveOrDenyMembershipApplication",
          "me clanId=$A applicantId=$B action=deny", 0),
    SENDS(ApproveOrDenyMembershipInvitation(kA, true),
          "clanHandler.approveOrDenyMembershipInvitation", "me clanId=$A action=approve", 0),
    SENDS(PromoteOrDemoteMember(kA, kB, false), "clanHandler.promoteOrDemoteMember",
          "me clanId=$A playerId=$B action=demote", 0),
    SENDS(KickMember(kA, kB), "clanHandler.kickMember", "me clanId=$A playerId=$B", 0),
    SENDS(LeaveClan(kA), "clanHandler.leaveClan", "me clanId=$A", kRaises),

    // Help and gifts.
    READS(GetClanHelps(), "clanHandler.getClanHelpRequests", "me", 0, "{'clanHelps':[{}]}",
          r->clanHelps.size() == 1),
    READS(RequestClanHelp(kA, "chest"), "clanHandler.requestClanHelp",
          "me itemType=chest itemId=$A", kQueued | kNeedsMember, "{'data':{'helpsMax':5}}",
          r->helpsMax == 5),
    READS(SendHelpToRequest(kA), "clanHandler.giveClanHelp", "me clanHelpRequestId=$A",
          kNeedsMember, "{'data':{'softReward':5}}", r->softReward == 5),
    READS(HelpAllRequest(), "clanHandler.giveAllClanHelps", "me", kQueued | kNeedsMember,
          "{'data':{'clanHelps':[{}]}}", r->clanHelps.size() == 1),
    READS(GetClanGiftsData(), "clanHandler.getClanGiftsData", "me", kNeedsMember,
          "{'data':{'clanGiftData':[{}]}}", r->clanGiftData.size() == 1),
    READS(ClaimClanGift(kA), "clanHandler.claimClanGift", "me clanGiftId=$A", kNeedsMember,
          "{'data':{'clanKeys':5}}", r->clanKeys == 5),
    READS(ClaimClanChest(kA), "clanHandler.claimSharedClanChest", "me sharedClanChestId=$A",
          kNeedsMember, "{'data':{'clanChestId':'$A'}}", r->clanChestId == kA),
    SENDS(CreateClanGiftCheat("gold", 5), "clanHandler.createClanGiftPlease",
          "me typeId=gold value=5", 0),
    SENDS(CreateClanChestCheat(), "clanHandler.createClanChestPlease", "me chestTypeId=common", 0),
    SENDS(SetGifterShouldShowNameStatus(true), "userHandler.setIdentifiedGifter",
          "me isIdentifiedGifter=true", 0),

    // The clan's store.
    READS(GetClanStore(kA), "clanHandler.getClanStore", "me clanId=$A", kNeedsMember,
          "{'clanStore':{'score':5}}", r->score == 5),
    SENDS(GetClanStoreConfig(), "clanHandler.getClanStoreMetadata", "", 0),
    SENDS(BuyClanItem(kA, 1), "clanHandler.buyClanItem", "me itemId=$A", kQueued),
    SENDS(BuyClanItem(kA, 2), "clanHandler.buyClanItem", "me itemId=$A buyNum=2", kQueued),
    READS(GetClanPackBoxs(kA), "clanHandler.getPackBoxs", "me clanId=$A", kNeedsMember,
          "{'clanPackBoxs':[{}]}", r->size() == 1),
    READS(ClaimClanPackBox(kA), "clanHandler.claimPackBox", "me id=$A", kQueued, kChests,
          r->chestRewards.size() == 1),
    READS(BuyClanCard(kA), "clanHandler.buyClanCard", "me cardId=$A", kQueued | kNeedsMember,
          "{'clanCard':{}}", true),
    READS(GetAllClanCards(kA), "clanHandler.getClanCards", "me clanId=$A", kQueued | kNeedsMember,
          "{'clanCards':[{}]}", r->size() == 1),
    READS(GetClanUserCards(kA), "clanHandler.getClanUserCards", "me clanId=$A", kNeedsMember,
          "{'clanCards':[{}]}", r->size() == 1),
    READS(SetClanUserCard({{kA, 1, "Flag"}}), "clanHandler.setActiveCard",
          "me equips=[{id:$A,slot:1,type:Flag}]", kQueued | kNeedsMember, "{'clanCards':[{}]}",
          r->size() == 1),
    SENDS(GetClanContributionRank(kA), "clanHandler.getContributionRank", "me clanId=$A", 0),
    READS(ClaimClanChest(2), "clanHandler.claimClanChest", "me chestLevel=2", 0, kChests,
          r->chestRewards.size() == 1),
    READS(GetClanDiscountChestData(2), "clanHandler.claimDiscountRewards",
          "me chestIndex=2 clanId=$C", 0, kChests, r->chestRewards.size() == 1),

    // The clan's missions.
    READS(AskForClanMission(), "metagameHandler.getFullClanMission", "publicId=$U clanId=$C",
          kQueued | kRaises, "{'clanMission':{'canClaim':true}}", r->clanMission->canClaim),
    READS(CollectClanMissionReward(), "metagameHandler.claimClanMissionReward",
          "me hardCurrency=100 clanId=$C", kQueued | kRaises, "{'claimed':true}", r->claimed),
    READS(GetClanMissionContributions(), "metagameHandler.getClanMissionContributions", "clanId=$C",
          0, "{'contributions':{'$A':5}}", r->contributions[kA] == 5),
    READS(GetClanMissionIndex(), "clanHandler.getClanMissionRound", "", kNeedsMember, "{'round':5}",
          r == 5),
    READS(AskForClan9PalaceMission(), "clanHandler.getClanMission", "me clanId=$C", kQueued,
          "{'enabled':true}", r->enabled),
    READS(SetClan9PalaceMissionProcess({{kA, 3}}), "clanHandler.setClanMission",
          "me setMissions=[{id:$A,num:3}]", kQueued, "{'enabled':true}", r->enabled),
    READS(GetClan9PalaceMissionReward(kA), "clanHandler.claimMissionReward", "me id=$A", kQueued,
          kChests, r->chestRewards.size() == 1),
    READS(GetClanMIssionClaimedRewardIds(), "clanHandler.getUserClanClaimHistory", "me", kQueued,
          "{'clanMissionRewadIds':['$A']}", r->clanMissionRewadIds.at(0) == kA),
    READS(GetClan9PalaceShareReward(), "clanHandler.claimShareReward", "me", kQueued | kRaises,
          kChests, r->chestRewards.size() == 1),
    READS(GetClan9PalaceRankReward(), "clanHandler.claimMissionScoreRankReward", "me", kQueued,
          "{'score':5}", r->score == 5),

    // The clan war.
    READS(GetCurrentClanWar(kA), "userHandler.getCurrentClanWar", "clanId=$A", kNeedsMember,
          "{'clanWar':{'id':'$A'}}", r->id == kA),
    READS(SetClanWarParticipation(kA, false), "clanHandler.setClanWarParticipation",
          "me clanId=$A participate=false", 0, "{'participating':true}", r->participating),
    READS(SetSyncBattleParticipation(kA, true), "clanHandler.setSyncBattleParticipation",
          "me clanId=$A participate=true", 0, "{'participating':true}", r->participating),
    READS(GetClanWarRewards(), "userHandler.getClanWarReward", "me", 0, "{'chests':['$A']}",
          r->chests.size() == 1),
    READS(ClaimClanWarRewards(), "userHandler.claimClanWarReward", "me", 0, "{'rewards':[{}]}",
          r->rewards.size() == 1),
    READS(GetClanWarContributions(kA), "userHandler.getClanWarContributions", "clanId=$A", 0,
          "{'contributions':[{}]}", r->contributions.size() == 1),
    READS(GetLastClanWarsResults(kA), "userHandler.getLastClanWarBattles",
          "offset=0 limit=10 clanId=$A", 0, "{'clanWarBattles':null}", r->clanWarBattles.empty()),

    // The player's missions and the battle pass.
    READS(AskForMissions(60), "metagameHandler.getMissions", "me publicId=$U tz=60 clanId=$C",
          kQueued | kRaises, "{'dailyMissions':{}}", r->dailyMissions && !r->clanMission),
    READS(AskForNewMissions(60), "metagameHandler.getMissions", "me publicId=$U tz=60 clanId=$C",
          kQueued | kRaises, "{'newMissions':[{}]}", r->newMissions.size() == 1),
    SENDS(UpdateNewMission({{"normal", kA, 3}}), "metagameHandler.updateNewMission",
          "me updateMissions=[{category:normal,missionId:$A,progress:3}]", kQueued | kRaises),
    READS(ClaimNewMission({{"normal", kA}}), "metagameHandler.claimNewMission",
          "me claimMissions=[{category:normal,missionId:$A}]", kRaises, "{'chests':[{}]}",
          r->chests.size() == 1),
    READS(CollectDailyMissionReward(kA), "metagameHandler.claimDailyMissionReward",
          "me dmId=$A hardCurrency=100", kQueued | kRaises, kChests, r->chestRewards.size() == 1),
    READS(GetMainMissionTask(), "userHandler.getMainMission", "me", 0, "{'missions':{'target':5}}",
          r->missions->target == 5),
    READS(UpdateMainMission(kA, 3), "userHandler.updateMainMission", "me missionId=$A progress=3",
          kRaises, "{'missions':{'target':5}}", r->missions->target == 5),
    READS(ClaimMainMission(kA), "userHandler.claimMainMission", "me missionId=$A", kRaises,
          "{'missions':{'target':5}}", r->missions->target == 5),
    READS(GetMilitaryMerit(0), "metagameHandler.getMilitaryMerit", "me category=0", kQueued,
          "{'militaryMerit':{'category':1,'round':5}}", r->round == 5 && StoredRound(1) == 5),
    READS(ClaimMilitaryMerit(1, 0, "soha"), "metagameHandler.claimMilitaryMerit",
          "me category=1 target=0 rewardType=soha", kQueued,
          "{'militaryMerit':{'category':1,'round':6}}", StoredRound(1) == 6),
    READS(ClaimMilitaryMerit(0, 9, "soha"), "metagameHandler.claimMilitaryMerit",
          "me category=0 target=9 rewardType=soha", kQueued, "{'currentReceivedRewards':[9]}",
          r->currentReceivedRewards.at(0) == 9),
    READS(ConvertMilitaryMerit(1, 9), "metagameHandler.convertMilitaryMerit",
          "me category=1 target=9", kQueued, "{'militaryMerit':{'round':7}}", StoredRound(0) == 7),
    READS(OffsetMilitaryMerit(1, 9), "metagameHandler.offsetMilitaryMerit", "me category=1 days=9",
          kQueued, "{'militaryMerit':{'round':8}}", StoredRound(0) == 8),
    READS(UpadteMilitaryMerit(1, 9), "metagameHandler.upadteMilitaryMerit", "me category=1 score=9",
          kQueued, "{'militaryMerit':{'round':9}}", StoredRound(0) == 9),

    // Offers.
    READS(GetActiveUpgradeDiscountOffers(), "eventHandler.getSpecialOffers",
          "me type=upgrade clientVersion=*", kQueued, kOffers, AmmoIsGathered(*r)),
    READS(GetActiveUpgradeSpeedDiscountsOffers(), "eventHandler.getSpecialOffers",
          "me type=xspeed clientVersion=*", kQueued, kOffers, AmmoIsGathered(*r)),
    READS(GetActiveTankDiscountsOffers(), "eventHandler.getSpecialOffers",
          "me type=tank clientVersion=*", kQueued, kOffers, AmmoIsGathered(*r)),
    READS(GetActiveCumulativeRechargeOffers(), "eventHandler.getSpecialOffers",
          "me type=recharge clientVersion=*", kQueued, kOffers, AmmoIsGathered(*r)),
    READS(GetActiveVIPPackOffers(), "eventHandler.getSpecialOffers",
          "me type=vipPack clientVersion=*", kQueued, kOffers, AmmoIsGathered(*r)),
    READS(GetRegressionActivities(), "eventHandler.getSpecialOffers",
          "me type=backPack clientVersion=*", kQueued, kOffers, AmmoIsGathered(*r)),
    READS(GetActiveTankOffers(), "eventHandler.getSpecialOffers",
          "me type=tankOffer clientVersion=*", kQueued, kOffers, AmmoIsGathered(*r)),
    READS(GetActiveSpecialOfferOffers(), "eventHandler.getSpecialOffers",
          "me type=specialOffer clientVersion=*", kQueued, kOffers, AmmoIsAsSent(*r)),
    READS(GetActiveOfferGiftOffers(), "eventHandler.getSpecialOffers",
          "me type=offerGift clientVersion=*", kQueued, kOffers, AmmoIsAsSent(*r)),
    READS(GetActiveOfferGiftTankOffers(), "eventHandler.getSpecialOffers",
          "me type=offerGiftTank clientVersion=*", kQueued, kOffers, AmmoIsAsSent(*r)),
    READS(GetActiveRechargeRebateHardOffers(), "eventHandler.getSpecialOffers",
          "me type=storeHard clientVersion=*", kQueued, kOffers, AmmoIsAsSent(*r)),
    READS(GetActiveRechargeRebateSoftOffers(), "eventHandler.getSpecialOffers",
          "me type=storeSoft clientVersion=*", kQueued, kOffers, AmmoIsAsSent(*r)),
    READS(GetActiveRechargeRebateAmmoOffers(), "eventHandler.getSpecialOffers",
          "me type=storeAmmo clientVersion=*", kQueued, kOffers, AmmoIsAsSent(*r)),
    READS(GetActiveRechargeRebateChestOffers(), "eventHandler.getSpecialOffers",
          "me type=storeChest clientVersion=*", kQueued, kOffers, AmmoIsAsSent(*r)),
    READS(GetActiveRechargeRebateTankShredOffers(), "eventHandler.getSpecialOffers",
          "me type=storeTankShred clientVersion=*", kQueued, kOffers, AmmoIsAsSent(*r)),
    READS(GetActiveStorePackOffers(), "eventHandler.getSpecialOffers2",
          "me types=[storeHard,storeSoft,storeAmmo,storeChest,storeTankShred] clientVersion=*",
          kQueued, kOffers, AmmoIsAsSent(*r)),
    READS(GetActiveGiftOffers(), "eventHandler.getSpecialOffers2",
          "me types=[offerGift,offerGiftTank] clientVersion=*", kQueued, kOffers, AmmoIsAsSent(*r)),
    READS(GetActiveAllUpgradeDiscountOffers(), "eventHandler.getSpecialOffers2",
          "me types=[upgrade,xspeed,tank] clientVersion=*", 0, kOffers, AmmoIsAsSent(*r)),
    READS(GetActiveRemoteOffers(), "storeHandler.getActiveRemoteOffers",
          "me countryCode=* locale=* platform=* protocolVersion=* buildNumber=* "
          "willNotifySawOffer=true",
          kQueued, "{'offers':{'$A':{}}}", r->offers.size() == 1),
    SENDS(SawRemoteOffer(kA), "storeHandler.sawRemoteOffer", "me offerId=$A", kQueued | kRaises),
    READS(ClaimOfferReward(kA), "eventHandler.claimOfferReward", "me stateId=$A",
          kQueued | kNeedsMember, "{'response':{'chestRewards':[{}]}}",
          r->chestRewards.size() == 1),
    READS(ClaimAccumulativeActivityReward(kA, 99.2f), "eventHandler.claimOfferReward",
          "me stateId=$A target=99.2", kQueued | kNeedsMember, "{'response':{'chestRewards':[{}]}}",
          r->chestRewards.size() == 1),
    READS(GetAccumulativeActivity(), "storeHandler.getCumulativeActivity", "me",
          kQueued | kNeedsMember, "{'user':{'cumulativeRecharge':{'x':{'totalRecharge':5}}}}",
          App::UserProfile().AccRecharge()["x"].totalRecharge == 5),
    READS(GetUserOffers(3), "offersHandler.getUserTierOffers", "me tankTier=3", kQueued,
          "{'offers':[{}]}", r->offers.size() == 1),
    READS(GetUserMilitaryRankOffers(), "offersHandler.getUserTankOffers", "me", kQueued,
          "{'offers':[{}]}", r->offers.size() == 1),
    READS(GetDailyDealOffers(), "offersHandler.getUserNotPayOffers", "me", kQueued,
          "{'offers':{'packId':'$A'}}", r->offers->packId == kA),
    READS(GetUserWaraidOffers(false), "offersHandler.getUserWaraidOffers", "me type=false", kQueued,
          "{'offers':{'packId':'$A'}}", r->offers->packId == kA),
    SENDS(SawUserOfferPopup(kA), "offersHandler.sawUserOffer", "me packId=$A", kQueued | kRaises),
    READS(GetActiveOfferStreakEvents(), "storeHandler.getActiveOfferStreakEvents", "me", kQueued,
          "{'activeEvents':[{'rewards':{'chest_gold':5}}]}", r->at(0).rewards.chest_gold == 5),
    READS(CollectOfferStreakFinalPrize({.id = kA, .eventId = kB}),
          "storeHandler.collectOfferStreakFinalPrize", "me streakEventId=$B streakOfferId=$A", 0,
          "{'hard':5}", r->hard == 5),
    READS(ActiveNewFirstPay(), "userHandler.activeFirstPackRechaarge", "me", kQueued,
          "{'claimDays':[1]}", r->claimDays.size() == 1),
    READS(GetFirstPayResponse(), "userHandler.claimFirstPackRechaarge", "me", kQueued,
          "{'claimDays':[1]}", r->claimDays.size() == 1),
    SENDS(ViewPurchaseReward(), "userHandler.viewPurchaseReward", "me", kQueued | kRaises),
    READS(GetPiggyBank(), "metagameHandler.getPiggyBank", "me", kQueued, "{'bankLoad':5}",
          r->bankLoad == 5),
    SENDS(ChestPiggyFull(3), "userHandler.giveBankLoad", "bankLoad=3 me", 0),

    // Timed events.
    READS(ClaimNoviceReward(-1), "userHandler.claimNoviceReward", "me", kQueued, "{}",
          r == App::NoviceRewardContent()),
    READS(ClaimNoviceReward(0), "userHandler.claimNoviceReward", "me id=0", kQueued,
          "{'palyer_novice':{'initKill':5}}", r->palyer_novice.initKill == 5),
    READS(AddNoviceRewardTotalBattles(), "userHandler.addNoviceRewardTotalBattles", "me",
          kQueued | kNeedsMember, "{'status':false}", true),
    READS(GetEvents(), "eventHandler.getEvents", "me", kQueued | kRaises, "{'events':[{}]}",
          r->events.size() == 1 && r == App::EventContent()),
    READS(ClaimEventReward(kA), "eventHandler.claimEventReward", "me eventId=$A", kQueued | kRaises,
          kChests, r->chestRewards.size() == 1),
    READS(GetActiveTime(), "eventHandler.getActivityTime", "", kQueued | kNeedsMember,
          "{'activity':{}}", true),
    READS(GetIntegralWarPlayerDataTask(kA), "userHandler.getIntegralWar", "me modeId=$A", 0,
          "{'integralWar':{'battleNum':5}}", r->integralWar->battleNum == 5),
    READS(BuyIntegralWarBattleCountTask(kA), "userHandler.buyIntegralWar", "me modeId=$A", 0,
          "{'integralWar':{'buyNum':5}}", r->integralWar->buyNum == 5),

    // Chests and check-ins.
    READS(GetChestSlots(), "metagameHandler.getUserSlots", "me", 0, "{'chestSlots':[{}]}",
          r->chestSlots.size() == 1),
    READS(StartOpeningChest(2), "metagameHandler.startOpeningChest", "me slotIndex=2", kNeedsMember,
          "{'chest':{'itemId':'$A'}}", r->itemId == kA),
    READS(OpenChest(2), "metagameHandler.openChest", "me slotIndex=2", kRaises | kNeedsMember,
          "{'chestRewards':{'score':5}}", r->score == 5),
    READS(OpenChestEarlier(2, 7), "metagameHandler.openChestEarlier", "me slotIndex=2 cost=7",
          kRaises, "{'chestRewards':{'score':5}}", r->score == 5),
    READS(GetBattlePack(), "metagameHandler.getBattlePack", "me", 0, "{'battlePack':{'level':5}}",
          r->level == 5),
    SENDS(OpenBattlePack(), "metagameHandler.openBattlePack", "me", 0),
    SENDS(GetCheckInRewards(), "storeHandler.getCheckInRewards", "me", 0),
    READS(ClaimCheckInRewards(), "userHandler.claimCheckInRewardChest", "me", 0, "{'rewards':[{}]}",
          r->rewards.size() == 1),
    READS(GetCheckinInfo(60, true), "metagameHandler.getCheckinInfo",
          "me claimTodayReward=true tz=60", kQueued | kRaises, "{}", r == App::CheckInResult()),
    READS(GetDailyCheckinResponse(60, 3, false), "metagameHandler.getDailyCheckinResponse",
          "me tz=60 fillCheckinIndex=3 claimTodayReward=false", kQueued, "{'enabled':true}",
          r == App::DailyCheckInResult()),
    READS(GetDailyCheckinBigRewardResponse(), "metagameHandler.getDailyCheckinBigRewardResponse",
          "me", kQueued, "{'chests':[{}]}", r->chests.size() == 1),
    READS(GetXmasEvent(), "storeHandler.getXmasEvent", "me", 0, "{'dayIndex':5}", r->dayIndex == 5),
    SENDS(CollectXmasBigReward(), "storeHandler.xmasEventCollectBigReward", "me", 0),
    READS(ClaimXmasRewards(), "userHandler.claimXmasEventChest", "me", 0, "{'rewards':[{}]}",
          r->rewards.size() == 1),

    // The lucky wheel, the tower and the points store.
    SENDS(GetGashaponMetadata(), "gashaponHandler.getMetadata", "me", kQueued),
    READS(GetGashapon("any"), "gashaponHandler.gashapon", "me type=any", kRaises, "{'isCost':true}",
          r->isCost),
    READS(GashaponClaimChest(0), "gashaponHandler.claimChest", "me target=0", kQueued | kRaises,
          "{'isCost':true}", r->isCost),
    SENDS(JoinGashaponBroadcast(), "gashaponHandler.joinBroadcast", "me", kQueued | kRaises),
    SENDS(LeaveGashaponBroadcast(), "gashaponHandler.leaveBroadcast", "me", kQueued | kRaises),
    READS(GetTowerOfFortuneMetadata(), "towerOfFortuneHandler.getMetadata", "me platform=*",
          kQueued, "{'entryCost':5}", r->entryCost == 5),
    READS(StartTowerOfFortune(), "towerOfFortuneHandler.start", "me", 0, "{'floor':5}",
          r->floor == 5),
    READS(PlayTowerOfFortune(
              {.Id = kA, .State = TowerOfFortuneState::PlayingAfterContinue, .Floor = 3}),
          "towerOfFortuneHandler.play",
          "me towerOfFortuneId=$A state=playing_after_continue floor=3", 0, "{'chosenCardIndex':2}",
          r->chosenCardIndex == 2),
    READS(ContinueTowerOfFortune({.Id = kA, .State = TowerOfFortuneState::InContinue, .Floor = 3},
                                 false),
          "towerOfFortuneHandler.continue",
          "me towerOfFortuneId=$A state=in_continue floor=3 paidWithAds=false", 0, "{'floor':5}",
          r->floor == 5),
    READS(FinishTowerOfFortune({.Id = kA, .State = TowerOfFortuneState::Playing, .Floor = 3}),
          "towerOfFortuneHandler.finish", "me towerOfFortuneId=$A state=playing floor=3", 0,
          "{'gaveUp':true}", r->gaveUp),
    READS(GetIntegralShopMetadata(), "integralStoreHandler.getMetadata", "me", kQueued,
          "{'enable':true}", r->enable),
    READS(GetIntegralShopLottery(10), "integralStoreHandler.lottery", "me lotteryNum=10",
          kQueued | kRaises, "{'luckTimes':5}", r->luckTimes == 5),
    READS(GetIntegralShopRestTimes(), "integralStoreHandler.buyResetlottery", "me",
          kQueued | kRaises, "{'times':5}", r->times == 5),
    READS(SynchronousMissionProgress("kill", 3), "integralStoreHandler.setPassMission",
          "me type=kill num=3", kQueued, "{'missions':[{}]}", r->missions.size() == 1),

    // Mail.
    READS(GetUserEmails(), "metagameHandler.getUserEmails", "me lang=en", kQueued,
          "{'emails':[{}]}", r->emails.size() == 1),
    READS(GetNoticeEmails(), "metagameHandler.getEventNoticeEmails", "me lang=en", kQueued,
          "{'emails':[{}]}", r->emails.size() == 1),
    READS(MarkUserEmailsAsRead({kA, kB}, true), "metagameHandler.markEmailAsRead",
          "me emailId=$A,$B hasAnnex=true", kQueued, "{'x':5}", (*r)["x"] == Json(5)),
    SENDS(MarkUserEmailAsRead(kA, false), "metagameHandler.markEmailAsRead",
          "me emailId=$A hasAnnex=false", kQueued),
    READS(ReceiveEmailReward({kA}), "metagameHandler.receiveEmailReward", "me emailId=$A", kQueued,
          kChests, r->chestRewards.size() == 1),
    SENDS(DelEmails({}), "metagameHandler.delEmail", "me emailId=", kQueued),
    READS(GetInboxes(), "inboxHandler.getInboxMessages", "me", kNeedsMember,
          "{'result':[{'id':'$A'}]}", r->at(0).id == kA),
    READS(ClaimInboxRewards(kA), "inboxHandler.claimInboxRewards", "me inboxId=$A", 0,
          "{'claimedAt':'1970-01-01T00:00:00Z'}", r == DateTime::UnixEpoch()),
};

#undef READS
#undef SENDS
#undef PURCHASE

// A member of a clan, with balances that no operation changes.
struct FixedUser : User::NullUser {
  // The same id that `Marks` lists as `$P`. `Describe` needs the two to agree to shorten `userId`
  // to "me".
  UniqueId Id() const override { return AppTest::kPlayer; }
  // Taken from the profile when asked, not fixed, because `Marks` reads `$U` from there as well. A
  // constant here would appear as a bare id in the bodies.
  UniqueId PublicId() const override { return App::UserProfile().PublicId(); }
  // Makes the operations behave as for a member of a clan. Rows such as `AskForMissions` and
  // `GetClanMissionContributions` pass no clan and still expect `clanId=$C` in the body.
  UniqueId ClanId() const override { return kClan; }
  // Expected as `softCurrency=50` in the purchases and in `WatchedAd`. A change here has to be
  // made in those bodies too.
  int SoftCurrency() const override { return 50; }
  // Differs from the soft balance, so a body that swaps the two currencies is noticed. The rows
  // expect it as `hardCurrency=100`.
  int HardCurrency() const override { return 100; }
  // Sent as `energy` by `FindMatch` and as `expectedEnergy` by other searches and by parties and
  // teams. It stays at 7 however many searches have succeeded before.
  int Energy() const override { return 7; }
};

// Replaces the client's user with a fixed one and records the raised failures.
// `CheckRequestAndRefusal` and `CheckSuccess` work on one row each and share the list `raised`:
// both empty it when they compare it, so a row starts without leftovers from the one before.
struct OperationTable : GarageTest {
  OperationTable() {
    // `Marks` takes the id of the profile's flag for `$F`, so a flag has to be set before a body
    // or an answer is converted.
    Profile().SetCountryFlag(Catalogue::Current().flags[0]);
    // Starts without any tutorial records, so that what the tutorial rows find there comes from
    // this test.
    Profile().Tutorials().clear();
    // Requests started while the fixture was set up must end first. Otherwise they could still be
    // running when the user is exchanged, and their failures could land in `raised`.
    AwaitSilence();
    // From here on, the client takes ids and balances from the fixed user. The profile itself
    // stays as it is and is still changed by the answers, which is why some rows can check it.
    client.SetUser(std::make_shared<FixedUser>());
    // Handlers from the setup are taken off first, so a refusal in the table reaches the recording
    // handler alone.
    client.ProfileUpdateFailed.Clear();
    // Keeps the route, not just a count, so a failure that is raised under another operation's
    // route doesn't pass.
    client.ProfileUpdateFailed.Bind(&client,
                                    [this](const std::string& route) { raised.push_back(route); });
    // A default for requests without an answer of their own, such as follow-ups that an operation
    // starts by itself. The checks set the answer for a row's route on top of it.
    server->AnswerAllWithSuccess();
  }

  // Waits until the client has no request under way. Awaiting an operation's task isn't enough for
  // this, because some operations start another request that outlives their own task.
  void AwaitSilence() {
    // An expectation and not an assertion: a client that stays busy is reported, and the remaining
    // rows still run.
    EXPECT_TRUE(AwaitPeer([&] { return !client.AwaitsServer(); }));
  }

  // Pairs the short names in the rows with real ids. `AnswerOf` goes from name to id and
  // `Describe` from id to name, so a new name has to be added here just once. The list is made on
  // each call, because two of the ids come from the profile.
  std::vector<std::pair<const char*, UniqueId>> Marks() {
    // `$E` is the empty id inside a list. The row for `EquipPattern` shows the difference: an
    // empty id given alone is sent as null, while the same id in the list keeps its place and is
    // written out.
    return {{"$P", kPlayer},
            {"$U", Profile().PublicId()},
            {"$F", IdOf(Profile().CountryFlag())},
            {"$A", kA},
            {"$B", kB},
            {"$C", kClan},
            {"$E", {}}};
  }

  // Makes the JSON that the server sends for the row. For example, `{'userId':'$A'}` gets double
  // quotes and then the text of `kA` in place of `$A`.
  Json AnswerOf(const Row& row) {
    // All apostrophes become quotes, so the answers can't contain one as part of a text.
    std::string text = Replace(row.answer, "'", "\"");
    // The ids go in before parsing, as plain text. A name can therefore stand for a key as well as
    // for a value, as in `{'contributions':{'$A':5}}`.
    for (const auto& [mark, id] : Marks()) text = Replace(text, mark, id.ToString());
    // A row with broken JSON has no value here, so a typing mistake in the table shows up when its
    // row runs.
    return Json::Parse(text).value();
  }

  // Writes a body in the form of `Row::body`.
  std::string Describe(const Json& body, const Row& row) {
    // Holds one "key=value" for each member, in the order of the body. The order is kept on
    // purpose: it is part of what the row states.
    std::vector<std::string> keys;
    for (const auto& [key, value] : body.Members()) {
      // The token's value says nothing about the operation. Whether there is one at all is
      // compared with `kNoToken` separately.
      if (key == "accessToken") continue;
      // Numbers are written in the shortest form that gives the same value, so 3 stays "3". The
      // row with `99.2f` expects `target=99.2`, which means that the client must not send the
      // longer digits that the float has as a double. In other values all quotes are dropped, also
      // in nested objects, which gives texts such as `{automatch:1}`.
      std::string text =
          value.IsNumber() ? fmt::to_string(value.AsDouble()) : Replace(value.ToString(), "\"", "");
      // Keeps the text "2" apart from the number 2, which would look the same without quotes:
      // `ClaimTierChest` expects `tier='2'` and `CompleteAllStagesPlease` expects `tier=2`. The
      // check for an empty text is needed because `all_of` is true when there is nothing to test.
      // Values inside lists and objects don't get these quotes.
      if (value.IsString() && !text.empty() && std::ranges::all_of(text, isdigit))
        text = "'" + text + "'";
      // A star in the row hides the value but not the key: if the client stops sending the key,
      // the texts still differ. It suits values that depend on the platform, the build or the
      // time.
      keys.push_back(key + "=" + (std::string_view(row.body).contains(key + "=*") ? "*" : text));
    }
    // The members are joined before the ids are replaced, so that one pass over the text also
    // reaches ids in lists and nested objects, such as `equippedTanksIds=[$B,$A]`.
    std::string text = fmt::to_string(fmt::join(keys, " "));
    // An id that isn't in the list stays as its full text, so an unexpected one stands out in the
    // failure message.
    for (const auto& [mark, id] : Marks()) text = Replace(text, id.ToString(), mark);
    // This has to come last, as it looks for the mark `$P` that the loop puts in. A `userId` that
    // holds the public id becomes `userId=$U` and stays that way, so the rows show which of the
    // two ids is sent.
    return Replace(text, "userId=$P", "me");
  }

  // Calls the operation while another request holds the profile lock, and has the server refuse it.
  void CheckRequestAndRefusal(const Row& row) {
    // The holder's answer is kept back, so its request stays open and keeps the lock until
    // `ReleaseDelayed`. This must be set before the holder is called, or it could finish at once.
    server->Next("test.holder", Mishap::Delay);
    // Set before the call as well, since an operation that doesn't wait for the lock reaches the
    // server right away.
    server->Next(row.route, Mishap::Refuse);
    // Takes the lock by queueing like the operations do. It must start before the row's operation,
    // which would otherwise get its turn first. Nobody awaits the task, because it can't end
    // before the release.
    client.CallOk({.route = "test.holder", .turn = Turn::Queued});
    // The task is kept and not awaited yet: an operation with `kQueued` can't finish while the
    // holder is open, so waiting here would never end.
    const TaskPtr<> task = row.call(client);
    // This request doesn't queue and starts after the operation. Once it is answered, a request
    // that the operation had sent at once would have arrived too, which makes it fair to conclude
    // that a missing one is waiting.
    Await(client.CallOk({.route = "test.marker"}));
    // Nothing received means that the operation waits for the lock. The brackets around `&` are
    // needed, because `!=` binds more tightly.
    EXPECT_EQ(server->Received(row.route).empty(), (row.traits & kQueued) != 0);
    // Lets the holder finish and give up the lock, so the queued operations go out now and meet
    // the refusal.
    server->ReleaseDelayed();

    // Left is whether the task ended without an exception, right is whether the row says so.
    // Without `kRefusalFaults` a refusal must end as an ordinary result.
    EXPECT_EQ(!Await(task)->Exception(), !(row.traits & kRefusalFaults));
    // The judge reads the result, which a faulted task doesn't have, so it is asked only without a
    // fault. The row's own condition plays no part here: `IsFailure` is looked at first.
    if (!task->IsFaulted()) EXPECT_EQ(row.judge(*task), "failure");
    // Takes the list and leaves an empty one behind, so `CheckSuccess` starts from nothing. The
    // round brackets matter: they make a vector with the route 1 or 0 times, where braces could be
    // read as a list of elements.
    EXPECT_EQ(std::exchange(raised, {}),
              std::vector<std::string>(row.traits & kRaises ? 1 : 0, row.route));

    // Read after the task has ended, when the queued requests have been received too.
    const std::vector<Json> bodies = server->Received(row.route);
    // One call must send one request, without a repeat after the refusal. If the count is wrong,
    // the assertion leaves this method before `bodies[0]` is touched; `CheckSuccess` still runs
    // for the row.
    ASSERT_EQ(bodies.size(), 1);
    // On a mismatch, the left side is the text to put into the row if the change in the request
    // was intended.
    EXPECT_EQ(Describe(bodies[0], row), row.body);
    // Compared in both directions, so a token that is sent in spite of `kNoToken` fails as well.
    EXPECT_EQ(bodies[0].Contains("accessToken"), !(row.traits & kNoToken));
  }

  // Has the server agree and checks the result. It runs after the refusal, when the lock is free
  // again, so queued operations get their turn without help.
  void CheckSuccess(const Row& row) {
    // The answer is a success in every respect but the missing member, so the fault comes from
    // reading it and not from the server. This part comes first because the full answer set below
    // then replaces the empty one.
    if (row.traits & kNeedsMember) {
      server->Answer(row.route, Json::Object{});
      // The type is checked, not just that there is an exception: a fault for another reason, such
      // as a failed request, doesn't count.
      EXPECT_TRUE(Await(row.call(client))->Exception().Is<FormatError>());
    }
    // The answer stays in force for the route until another one is set. Rows that share a route,
    // such as the purchases, each set their own before they rely on it.
    server->Answer(row.route, AnswerOf(row));
    // The task is held in a variable because the judge works on a reference to the result inside
    // it.
    const TaskPtr<> task = Await(row.call(client));
    // Leaves the method if the task has faulted, since the judge would ask for a result that isn't
    // there. The message tells what went wrong, such as which part of the answer couldn't be read.
    ASSERT_FALSE(task->Exception()) << task->Exception().Message();
    // "failure" here means that the operation took a good answer for a bad one, and "unexpected"
    // that it succeeded but the row's condition doesn't hold. With `SENDS` the condition is plain
    // true, so only the first can happen.
    EXPECT_EQ(row.judge(*task), "expected");
    // Covers both calls of this method. A missing member therefore has to fault the task without
    // raising the event, even in a row with `kRaises`.
    EXPECT_TRUE(std::exchange(raised, {}).empty());
  }

  // The app's one client, shared with the code under test, so the user and the handler set in the
  // constructor apply to follow-up requests too.
  MetagameHandlerClient& client = App::GetMetagameHandlerClient();
  // The routes of the failures raised since the list was last taken, in the order in which they
  // came.
  std::vector<std::string> raised;
};

// Takes each row through a refusal and then a success. It is one test for the whole table, so the
// fixture is built once and the rows share the profile, the stored content and the answers set so
// far.
TEST_F(OperationTable, EachOperationSendsReadsAndFailsAsListed) {
  // Several operations refresh the inventory afterwards.
  server->Answer("metagame.userHandler.getInventory",
                 Json::Object{{"inventoryItems", Json::Array{}}});
  // The order of the rows is the order of the calls, so a row that fails only after a certain
  // other row depends on something that one has stored.
  for (const Row& row : kRows) {
    // Adds the operation's text to the failures reported until the end of this round, also to
    // those from the helper methods, whose own lines are the same for all rows.
    SCOPED_TRACE(row.name);
    // Looks the route up in the local server's own table. The answers set by the checks would hide
    // a route that is missing there, so this has to be asked separately.
    EXPECT_TRUE(LocalServer::Routes::Find(row.route)) << "the local server doesn't serve it";
    // Several rows use the same route, such as `storeHandler.buyItem`. Without this, the count of
    // one body and the test for a waiting request would see those of earlier rows.
    server->ForgetReceived();
    // Comes before the success, because it counts the requests on the route and expects exactly
    // one. The calls in `CheckSuccess` would add to that count.
    CheckRequestAndRefusal(row);
    // Leaves behind what a successful call stores, which is the state that the next row starts
    // from.
    CheckSuccess(row);
    // Lets follow-up requests end inside their own round. A late one could otherwise be counted
    // for the next row, or hold the lock when that row expects its request to go out.
    AwaitSilence();
  }
}

}  // namespace operation_table
}  // namespace
