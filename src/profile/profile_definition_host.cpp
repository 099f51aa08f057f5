#include "profile/profile_definition_host.h"

#include "data/activity/activity.h"
#include "data/clans/player_clan_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace {

const User::LocalProfile* Player() { return User::LocalProfile::Current().get(); }

}  // namespace

UniqueId ProfileDefinitionHost::UserId() const { return Player() ? Player()->Id() : UniqueId(); }

DateTime ProfileDefinitionHost::CreatedAtDate() const {
  return Player() ? Player()->CreatedAtDate() : DateTime();
}

Def<RankData> ProfileDefinitionHost::Rank() const { return Player() ? Player()->Rank() : nullptr; }

Def<PlayerLevelData> ProfileDefinitionHost::PlayerLevel() const {
  return Player() ? Player()->PlayerLevel() : nullptr;
}

int ProfileDefinitionHost::Wins() const { return Player() ? Player()->Stats().Wins : 0; }

int ProfileDefinitionHost::Kills() const { return Player() ? Player()->Stats().Kills : 0; }

UniqueId ProfileDefinitionHost::ClanId() const {
  return Player() ? Player()->ClanId() : UniqueId();
}

Def<VipLevelData> ProfileDefinitionHost::VipLevel() const {
  return Player() ? Player()->VipLevel() : nullptr;
}

int ProfileDefinitionHost::GlobalTechPoints() const {
  return Player() ? Player()->TechPoints() : 0;
}

std::optional<int> ProfileDefinitionHost::MaxTankTier() const {
  return Player() ? Player()->MaxTankTier() : std::optional<int>();
}

std::vector<std::shared_ptr<TankItem>> ProfileDefinitionHost::EquippedTanks() const {
  return Player() ? Player()->EquippedTanks() : DefinitionHost::EquippedTanks();
}

std::vector<std::shared_ptr<InventoryItem>> ProfileDefinitionHost::Items() const {
  return Player() ? Player()->Inventory().Items() : DefinitionHost::Items();
}

int ProfileDefinitionHost::Amount(const InventoryItem& item) const {
  return Player() ? Player()->Inventory().GetAmount(item) : 0;
}

BuyableInfo ProfileDefinitionHost::GetBuyableInfo(const IBuyable& buyable) const {
  return Player() ? Player()->GetBuyableInfo(buyable) : DefinitionHost::GetBuyableInfo(buyable);
}

const PlayerClan* ProfileDefinitionHost::Clan() const {
  return Player() && Player()->HasClan() ? Player()->PlayerClan()->Clan.get() : nullptr;
}

bool ProfileDefinitionHost::HasVip() const { return Player() && Player()->HasVip(); }

int ProfileDefinitionHost::EnergyDiscountPerBattle() const {
  return UserLocalProfileData::EnergyDiscountPerBattle();
}

bool ProfileDefinitionHost::DiscountCounts(std::string_view discountType) const {
  const auto offer = Player() ? Player()->Discounts().ActiveOffer() : nullptr;
  return !offer || Player()->HasDiscountOffer(discountType, offer->StartDate, offer->EndDate);
}

bool ProfileDefinitionHost::TankShredShopRunning() const {
  return User::Activity::Current().TankShredShopRunning();
}

bool ProfileDefinitionHost::NoviceActivityRunning() const {
  return User::Activity::Current().NoviceActivityRunning();
}
