/*
 * Feeds a table of item facts to ChooseOffer and compares the state it returns with the one
 * written beside them. A row names just the facts that differ from the defaults of OfferFacts, so
 * a changed default there can change what many rows test. The rows share no state, and their order
 * doesn't matter.
 */
#include "garage/action_panel/offer_choice.h"

#include "engine/base/enum_names.h"
#include "support/engine/world_test.h"

namespace {

using Kind = BuyRegionVeding;
using enum BuyRegionStates;

struct Choice {
  const char* what;
  OfferFacts facts;
  // Empty means that no state is chosen at all, which is not the same as the state None: a level
  // that is being paid gives the first, a missing trail the second.
  std::optional<BuyRegionStates> state;
};

// Some rows set two facts at once to fix which one wins: a drone with both featureLocked and
// rankLocked is FunctionLocked, and an owned drone above the rank is Locked, not Equip.
const Choice kChoices[] = {
    {"a part at its highest level", {.kind = Kind::Upgrade, .selected = false}, MaxedUpgrade},
    {"the next level", {.kind = Kind::Upgrade}, Buy},
    {"a level that is being paid",
     {.kind = Kind::Upgrade, .order = OrderState::WaitingPayment},
     {}},
    {"a level under way",
     {.kind = Kind::Upgrade, .order = OrderState::PendingDelivery},
     WaitingDelivery},
    {"a level that is ready", {.kind = Kind::Upgrade, .order = OrderState::Delivered}, Claim},
    {"a locked second weapon", {.kind = Kind::Upgrade, .weaponLocked = true}, AccessoryWeaponLock},
    {"a tank for sale", {}, Buy},
    {"a tank above the rank", {.rankLocked = true}, Locked},
    {"a tank of an event", {.requirementsMissing = true}, Locked},
    {"a spare tank", {.owned = true}, Equip},
    {"a tank of the troop", {.owned = true, .wornHere = true}, Equipped},
    {"no decal, and one is worn",
     {.kind = Kind::Decal, .selected = false, .wornHere = true},
     Equip},
    {"no decal at all", {.kind = Kind::Decal, .selected = false}, Equipped},
    {"no trail", {.kind = Kind::Trail, .selected = false}, None},
    {"a pattern from the pass", {.kind = Kind::Pattern, .fromActivity = true}, ActivityLocked},
    {"a pattern that waits in the inventory",
     {.kind = Kind::Pattern, .unused = true, .rankLocked = true},
     ActivityLocked},
    {"the worn pattern", {.kind = Kind::Pattern, .owned = true, .wornHere = true}, Remove},
    {"another tank's pattern",
     {.kind = Kind::Pattern, .owned = true, .wornElsewhere = true},
     BuyAndReplace},
    {"the same without a price",
     {.kind = Kind::Pattern, .owned = true, .wornElsewhere = true, .hasPrice = false},
     BuyRegionStates::Replace},
    {"a drone before its level",
     {.kind = Kind::Drone, .featureLocked = true, .rankLocked = true},
     FunctionLocked},
    {"an owned drone above the rank",
     {.kind = Kind::Drone, .owned = true, .rankLocked = true},
     Locked},
    {"a VIP's drone without VIP", {.kind = Kind::Drone, .owned = true, .vipOnly = true}, VIPLocked},
    {"a VIP's drone", {.kind = Kind::Drone, .owned = true, .vipOnly = true, .hasVip = true}, Equip},
};

TEST(OfferChoice, EachItemHasItsState) {
  // One loop checks all rows, so the row's text has to tell which one failed.
  for (const Choice& choice : kChoices)
    EXPECT_EQ(ChooseOffer(choice.facts), choice.state) << choice.what;
}

}  // namespace
