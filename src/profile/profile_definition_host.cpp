/*
 * Answers what definitions ask about the signed-in player by forwarding to the current
 * `LocalProfile`. Nothing is cached, so an answer holds for the moment of the call. With nobody
 * signed in, the answers taken from the profile become empty, zero or false, or come from the base
 * `DefinitionHost`; `DiscountCounts` is then true. The energy discount and the two activity checks
 * do not look at the profile.
 */
#include "profile/profile_definition_host.h"

#include "data/activity/activity.h"
#include "data/clans/player_clan_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace {

// Fetched anew for each use, as a connect replaces the profile. The plain pointer does not keep
// the profile alive, so do not store it.
const User::LocalProfile* SignedIn() { return User::LocalProfile::Current().get(); }

}  // namespace

UniqueId ProfileDefinitionHost::UserId() const {
  return SignedIn() ? SignedIn()->Id() : UniqueId();
}

DateTime ProfileDefinitionHost::CreatedAtDate() const {
  return SignedIn() ? SignedIn()->CreatedAtDate() : DateTime();
}

Def<RankData> ProfileDefinitionHost::Rank() const {
  return SignedIn() ? SignedIn()->Rank() : nullptr;
}

Def<PlayerLevelData> ProfileDefinitionHost::PlayerLevel() const {
  return SignedIn() ? SignedIn()->PlayerLevel() : nullptr;
}

int ProfileDefinitionHost::Wins() const { return SignedIn() ? SignedIn()->Stats().Wins : 0; }

int ProfileDefinitionHost::Kills() const { return SignedIn() ? SignedIn()->Stats().Kills : 0; }

UniqueId ProfileDefinitionHost::ClanId() const {
  return SignedIn() ? SignedIn()->ClanId() : UniqueId();
}

Def<VipLevelData> ProfileDefinitionHost::VipLevel() const {
  return SignedIn() ? SignedIn()->VipLevel() : nullptr;
}

int ProfileDefinitionHost::GlobalTechPoints() const {
  return SignedIn() ? SignedIn()->TechPoints() : 0;
}

std::optional<int> ProfileDefinitionHost::MaxTankTier() const {
  return SignedIn() ? SignedIn()->MaxTankTier() : std::optional<int>();
}

std::vector<std::shared_ptr<TankItem>> ProfileDefinitionHost::EquippedTanks() const {
  return SignedIn() ? SignedIn()->EquippedTanks() : DefinitionHost::EquippedTanks();
}

std::vector<std::shared_ptr<InventoryItem>> ProfileDefinitionHost::Items() const {
  return SignedIn() ? SignedIn()->Inventory().Items() : DefinitionHost::Items();
}

int ProfileDefinitionHost::Amount(const InventoryItem& item) const {
  return SignedIn() ? SignedIn()->Inventory().GetAmount(item) : 0;
}

BuyableInfo ProfileDefinitionHost::GetBuyableInfo(const IBuyable& buyable) const {
  return SignedIn() ? SignedIn()->GetBuyableInfo(buyable) : DefinitionHost::GetBuyableInfo(buyable);
}

const PlayerClan* ProfileDefinitionHost::Clan() const {
  // The plain pointer does not keep the clan alive either, so use it at once and ask again later.
  return SignedIn() && SignedIn()->HasClan() ? SignedIn()->PlayerClan()->Clan.get() : nullptr;
}

bool ProfileDefinitionHost::HasVip() const { return SignedIn() && SignedIn()->HasVip(); }

int ProfileDefinitionHost::EnergyDiscountPerBattle() const {
  return UserLocalProfileData::EnergyDiscountPerBattle();
}

bool ProfileDefinitionHost::DiscountCounts(std::string_view discountType) const {
  // With nobody signed in `offer` is null, and the `||` below then stops at `!offer`. That is why
  // the right side can use `SignedIn()` without a test of its own. With an active offer, the
  // profile decides by the type and the offer's dates.
  const auto offer = SignedIn() ? SignedIn()->Discounts().ActiveOffer() : nullptr;
  return !offer || SignedIn()->HasDiscountOffer(discountType, offer->StartDate, offer->EndDate);
}

bool ProfileDefinitionHost::TankShredShopRunning() const {
  return User::Activity::Current().TankShredShopRunning();
}

bool ProfileDefinitionHost::NoviceActivityRunning() const {
  return User::Activity::Current().NoviceActivityRunning();
}
