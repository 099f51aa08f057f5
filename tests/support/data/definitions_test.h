// For tests that need a few definitions of their own, and a player for them to ask about.
#pragma once

#include <map>

#include "data/catalogue.h"
#include "data/catalogue_loader.h"
#include "data/definition_host.h"
#include "data/item.h"
#include "data/store/discount.h"
#include "support/engine/world_test.h"

struct FakeDefinitionHost : DefinitionHost {
  std::string PublicGUID() const override { return "player"; }
  Def<RankData> Rank() const override { return rank; }
  bool HasVip() const override { return vip; }
  int EnergyDiscountPerBattle() const override { return energyDiscount; }
  int GlobalTechPoints() const override { return techPoints; }
  std::optional<int> MaxTankTier() const override { return maxTankTier; }
  std::vector<std::shared_ptr<InventoryItem>> Items() const override { return items; }
  int Amount(const InventoryItem& item) const override { return amounts.ValueOr(item.UniqueId()); }
  BuyableInfo GetBuyableInfo(const IBuyable& buyable) const override;
  bool DiscountCounts(std::string_view) const override { return meetsOfferCondition; }
  bool PointModeActive() const override { return pointMode; }
  DateTime CreatedAtDate() const override { return createdAt; }
  Def<PlayerLevelData> PlayerLevel() const override { return level; }
  Def<VipLevelData> VipLevel() const override { return vipLevel; }
  const PlayerClan* Clan() const override { return clan; }
  bool InPveBattle() const override { return pveBattle; }
  bool TankShredShopRunning() const override { return shredShop; }
  std::vector<std::shared_ptr<TankItem>> EquippedTanks() const override { return troop; }
  bool CanUpgrade(const TankItem& tank, UpgradeTab) const override { return &tank == upgradable; }
  void GoTo(MissionDestination to, int trigger) override {
    visits.push_back(Format("{0} {1}", to, trigger));
  }
  void OpenUpgradeStore(int slot, UpgradeTab tab) override {
    visits.push_back(Format("{0} {1}", tab, slot));
  }

  template <class Item>
  std::shared_ptr<Item> Give(std::shared_ptr<Item> item, int amount = 1) {
    items.push_back(item);
    amounts[item->UniqueId()] = amount;
    return item;
  }

  Def<RankData> rank;
  bool vip = false, meetsOfferCondition = true, pointMode = false;
  int energyDiscount = 0, techPoints = 0;
  std::optional<int> maxTankTier;
  std::shared_ptr<const IDiscount> discount;
  std::vector<std::shared_ptr<InventoryItem>> items;
  OrderedMap<UniqueId, int> amounts;

  DateTime createdAt;
  Def<PlayerLevelData> level;
  Def<VipLevelData> vipLevel;
  const PlayerClan* clan = nullptr;
  bool pveBattle = false, shredShop = true;
  std::vector<std::shared_ptr<TankItem>> troop;
  const TankItem* upgradable = nullptr;
  std::vector<std::string> visits;
};

// Installs a catalogue of these files in the current world; a mistake in them fails the test:
//   InstallDefinitions({{"RankData", R"([{"name": "Private", "_majorRank": true}])"}});
// An entry without an id gets `TestId` of its name, and no bounds are checked.
Catalogue& InstallDefinitions(std::vector<DefinitionFile> files);
UniqueId TestId(std::string_view name);
// Gives these texts in English. The name of each is what stands before its first bracket:
//   SetTexts({"suit({0})"});  // The text of "suit".
void SetTexts(std::initializer_list<std::string> texts);

class DefinitionsTest : public WorldTest {
 public:
  // Raises an error when there is none.
  template <class T>
  Def<T> Get(std::string_view name) {
    if (Def<T> found = Catalogue::Current().Find<T>(name)) return found;
    throw KeyNotFoundError(fmt::format("There is no {} \"{}\"", TypeName<T>(), name));
  }

  FakeDefinitionHost& host = static_cast<FakeDefinitionHost&>(
      world.Provide<DefinitionHost>(std::make_shared<FakeDefinitionHost>()));
};

template <class T>
void PrintTo(const Def<T>& definition, std::ostream* out) {
  *out << definition.ToString();
}
