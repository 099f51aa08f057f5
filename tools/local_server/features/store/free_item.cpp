// The store's free item. The day is divided evenly among the free items that the tunables allow.
#include "data/catalogue.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/pending.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/ledger.h"
#include "local_server/features/store/store_content.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "metagame/records/store/free_items.h"

namespace LocalServer {
namespace {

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
  const int perDay = std::max(Catalogue::Current().userProfileData->FreeItemCountPerDay(), 1);
  return {Hours(24.0 / perDay)};
}

const FreeItemContent& FreeItemOf(int64_t edition) {
  const auto& items = ContentOf<StoreContent>().freeItems;
  return items.at(FreeItemSchedule().Numbered(edition).Turn(items.size()));
}

Json GetActiveFreeItem(Call& call) {
  FreeItemState& state = call.State<FreeItemState>(call.PlayerId());
  const Period period = FreeItemSchedule().Latest(call.now);
  if (std::exchange(state.edition, period.number) != period.number) state.claimed = false;
  const int64_t today = kDaily.Latest(call.now).number;
  if (std::exchange(state.day, today) != today) state.claimsToday = 0;

  const FreeItemContent& item = FreeItemOf(period.number);
  return WriteJson(
      HandlerResponses::StoreFreeItem{.type = item.ammo       ? "ammo"
                                              : item.card     ? "powerUp"
                                              : item.hard > 0 ? "hard"
                                                              : "soft",
                                      .subtype = item.ammo ? IdOf(item.ammo) : IdOf(item.card),
                                      .amount = item.soft + item.hard + item.amount,
                                      .claimed = state.claimed,
                                      .refreshedAt = period.end,
                                      .claimCount = state.claimsToday});
}

Json ClaimFreeItem(Ledger& ledger, const Json&) {
  FreeItemState& state = ledger.State<FreeItemState>();
  if (state.edition < 0 || state.claimed) throw Refusal{"nothing to claim"};
  state.claimed = true;
  ++state.claimsToday;

  const FreeItemContent& item = FreeItemOf(state.edition);
  ledger.Apply(CurrencyChange(item.soft, item.hard));
  if (item.ammo) Ledger::Add(ledger.user.ammoCollection[IdOf(item.ammo)], item.amount);
  if (item.card) Ledger::Add(ledger.user.cardCollection[IdOf(item.card)], item.amount);
  return {};
}

Json ClaimAdsFreeItem(Call&) {
  Pending("the ads");
  return Refusal{"not on offer"};
}

const Routes kFreeItemRoutes("metagame.storeHandler", {{"getActiveFreeItem", GetActiveFreeItem},
                                                       {"claimFreeItem", Booked(ClaimFreeItem)},
                                                       {"claimAdsFreeItem", ClaimAdsFreeItem}});

}  // namespace
}  // namespace LocalServer
