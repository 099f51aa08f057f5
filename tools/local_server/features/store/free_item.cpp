// The store's free item. The day is divided evenly among the free items that the tunables allow.
#include "data/catalogue.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/ledger.h"
#include "local_server/features/store/store_content.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "metagame/records/store/free_items.h"

namespace LocalServer {
namespace {

// Serves three store routes in which a running number picks the next entry of a list in turn.
// getActiveFreeItem stores the current edition and day in the player's state and resets what has
// run out. claimFreeItem goes by that stored edition instead of the clock, so it needs such a
// query first. claimAdsFreeItem leaves this state alone and keeps its count in the player's
// record.
struct FreeItemState {
  static constexpr char kKey[] = "freeItem";
  // The edition that the client was last told. A claim is for this one, even if it has just ended.
  int64_t edition = -1;
  bool claimed = false;
  int64_t day = -1;
  int claimsToday = 0;
  FIELDS(edition, claimed, day, claimsToday)
};

Schedule FreeItemSchedule() {
  // At least 1, so that a tunable of zero can't cause a division by zero. The 24.0 keeps the
  // fraction: 5 a day make periods of 4.8 hours.
  const int perDay = std::max(Catalogue::Current().userProfileData->FreeItemCountPerDay(), 1);
  return {Hours(24.0 / perDay)};
}

const FreeItemContent& FreeItemOf(int64_t edition) {
  const auto& items = ContentOf<StoreContent>().freeItems;
  // The period is rebuilt from its number alone, so a later claim finds the item that was shown,
  // as long as the list and the number per day stay the same.
  return items.at(FreeItemSchedule().Numbered(edition).Turn(items.size()));
}

std::string TypeOfItem(const FreeItemContent& item) {
  return item.ammo ? "ammo" : item.card ? "powerUp" : item.hard > 0 ? "hard" : "soft";
}
UniqueId SubtypeOf(const FreeItemContent& item) {
  return item.ammo ? IdOf(item.ammo) : IdOf(item.card);
}
// A sum works because an item fills just one of the three: 5 hard give 0 + 5 + 0 = 5.
int AmountOf(const FreeItemContent& item) { return item.soft + item.hard + item.amount; }

Json GetActiveFreeItem(Call& call) {
  FreeItemState& state = call.State<FreeItemState>(call.PlayerId());
  const Period period = FreeItemSchedule().Latest(call.now);
  // The exchange stores the new number and yields the old one, so asking again within the same
  // period keeps the claimed mark.
  if (std::exchange(state.edition, period.number) != period.number) state.claimed = false;
  const int64_t today = kDaily.Latest(call.now).number;
  // The day has its own reset because several editions fall within one: at 4 a day, the count can
  // reach 4 while the mark is cleared each time.
  if (std::exchange(state.day, today) != today) state.claimsToday = 0;

  const FreeItemContent& item = FreeItemOf(period.number);
  return WriteJson(HandlerResponses::StoreFreeItem{.type = TypeOfItem(item),
                                                   .subtype = SubtypeOf(item),
                                                   .amount = AmountOf(item),
                                                   .claimed = state.claimed,
                                                   .refreshedAt = period.end,
                                                   .claimCount = state.claimsToday});
}

Json ClaimFreeItem(Ledger& ledger, const Json&) {
  FreeItemState& state = ledger.State<FreeItemState>();
  // The edition is still -1 if the player has never asked for the item.
  if (state.edition < 0 || state.claimed) throw Refusal{"nothing to claim"};
  state.claimed = true;
  ++state.claimsToday;

  const FreeItemContent& item = FreeItemOf(state.edition);
  ledger.Apply(CurrencyChange(item.soft, item.hard));
  if (item.ammo) Ledger::Add(ledger.user.ammoCollection[IdOf(item.ammo)], item.amount);
  if (item.card) Ledger::Add(ledger.user.cardCollection[IdOf(item.card)], item.amount);
  return {};
}

// A few times a day, for a video that the player has watched.
Json ClaimAdsFreeItem(Ledger& ledger, const Json&) {
  HandlerResponses::AdsFreeItemClaims& claims = ledger.user.extendRecord.adsFreeItem;
  if (claims.claimTime.Date() < ledger.now.Date()) claims.claimAdsFreeItemCount = 0;
  if (claims.claimAdsFreeItemCount >=
      Catalogue::Current().userProfileData->AdsFreeItemCountPerDay())
    throw Refusal{"no more videos today"};
  const auto& items = ContentOf<StoreContent>().videoItems;
  // The day moves the starting point and each claim moves one further: with 5 items, day 100 gives
  // indexes 0, 1, 2 and day 101 starts at 1.
  const int64_t turn = kDaily.Latest(ledger.now).number + claims.claimAdsFreeItemCount;
  const FreeItemContent& item = items.at(static_cast<size_t>(turn) % items.size());
  // Must follow the choice of the item, which needs the count before this claim.
  claims = {claims.claimAdsFreeItemCount + 1, ledger.now};
  HandlerResponses::ChestRewards contents;  // The client shows it in a chest.
  contents.softCurrency = item.soft;
  contents.hardCurrency = item.hard;
  if (item.ammo) contents.specialPrizes.ammo = {{IdOf(item.ammo), item.amount}};
  if (item.card) contents.cards[IdOf(item.card)] = item.amount;
  ledger.Grant(contents);
  return WriteJson(HandlerResponses::StoreAdsFreeItem{
      .freeItem = {TypeOfItem(item), SubtypeOf(item), AmountOf(item), true},
      .adsFreeItem = claims});
}

const Routes kFreeItemRoutes("metagame.storeHandler",
                             {{"getActiveFreeItem", GetActiveFreeItem},
                              {"claimFreeItem", Booked(ClaimFreeItem)},
                              {"claimAdsFreeItem", Booked(ClaimAdsFreeItem)}});

}  // namespace
}  // namespace LocalServer
