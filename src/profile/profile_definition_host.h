#pragma once

#include "data/definition_host.h"

// What the current profile, and the activity, can tell definitions. The application derives its
// host from this one, and adds the store, the menus and the running events.
class ProfileDefinitionHost : public DefinitionHost {
 public:
  UniqueId UserId() const override;
  DateTime CreatedAtDate() const override;
  Def<RankData> Rank() const override;
  Def<PlayerLevelData> PlayerLevel() const override;
  int Wins() const override;
  int Kills() const override;
  UniqueId ClanId() const override;
  const PlayerClan* Clan() const override;

  bool HasVip() const override;
  Def<VipLevelData> VipLevel() const override;
  int EnergyDiscountPerBattle() const override;

  int GlobalTechPoints() const override;
  std::optional<int> MaxTankTier() const override;
  std::vector<std::shared_ptr<TankItem>> EquippedTanks() const override;
  std::vector<std::shared_ptr<InventoryItem>> Items() const override;
  int Amount(const InventoryItem& item) const override;

  BuyableInfo GetBuyableInfo(const IBuyable& buyable) const override;
  bool DiscountCounts(std::string_view discountType) const override;
  bool TankShredShopRunning() const override;
  bool NoviceActivityRunning() const override;
};
