#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/definitions/def.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "data/missions/mission_destination.h"
#include "data/store/buyable_info.h"
#include "engine/time/date_time.h"
#include "metagame/records/fwd.h"

struct PlayerClan;

// The questions that definitions, items and prices ask about the player and the running game. The
// application replaces this service; the defaults are the answers while nobody is signed in.
class DefinitionHost {
 public:
  virtual ~DefinitionHost() = default;
  static DefinitionHost& Current();

  // The stored user id; part of the keys of the player's stored settings.
  virtual std::string PublicGUID() const { return {}; }
  virtual Def<RankData> Rank() const { return nullptr; }
  virtual bool HasVip() const { return false; }
  // The energy that a VIP saves on each battle, from the profile's tunables.
  virtual int EnergyDiscountPerBattle() const { return 0; }
  virtual int GlobalTechPoints() const { return 0; }
  // No value without a profile; 1 for a player without tanks.
  virtual std::optional<int> MaxTankTier() const { return std::nullopt; }
  // Whether the player has looked at a tank that is new in this version.
  virtual bool HasSeenTank(UniqueId tank) const { return false; }

  // The inventory, in its order.
  virtual std::vector<std::shared_ptr<InventoryItem>> Items() const { return {}; }
  virtual int Amount(const InventoryItem& item) const { return 0; }

  // The base price with the discount that this player gets.
  virtual BuyableInfo GetBuyableInfo(const IBuyable& buyable) const;
  // False while an offer is active whose condition the player does not meet for this kind of
  // discount.
  virtual bool DiscountCounts(std::string_view discountType) const { return true; }
  virtual bool PointModeActive() const { return false; }
  // The power-up shop's present price, in soft currency.
  virtual int CardPrice(const PowerUpCardData& card) const { return 0; }
  // The price as the platform's store formats it. No value while that store is unavailable.
  virtual std::optional<std::string> ProductPrice(const IapId& product) const {
    return std::nullopt;
  }

  // The player's standing.
  virtual UniqueId UserId() const { return {}; }
  virtual DateTime CreatedAtDate() const { return {}; }
  virtual Def<PlayerLevelData> PlayerLevel() const { return nullptr; }
  virtual Def<VipLevelData> VipLevel() const { return nullptr; }
  virtual int Wins() const { return 0; }
  virtual int Kills() const { return 0; }
  virtual UniqueId ClanId() const { return {}; }
  // Null without a clan.
  virtual const PlayerClan* Clan() const { return nullptr; }
  virtual bool MissionIsCliamed(UniqueId palaceReward) const { return false; }

  // The running battle and events.
  virtual bool InPveBattle() const { return false; }
  virtual bool TankShredShopRunning() const { return true; }
  virtual bool NoviceActivityRunning() const { return false; }
  // Each is null until the server has sent it.
  virtual const HandlerResponses::Metagame::EventData* KillTaskData() const { return nullptr; }
  virtual const HandlerResponses::NoviceRewardContent* NoviceRewardContent() const {
    return nullptr;
  }
  virtual bool CanShowFirstPayWindow() const { return false; }

  // Opens the screen that a mission leads to. `trigger` is the number of tanks that
  // `EquipTankOrBattle` asks for.
  virtual void GoTo(MissionDestination destination, int trigger) {}
  // The tanks by slot; an empty slot holds null.
  virtual std::vector<std::shared_ptr<TankItem>> EquippedTanks() const { return {}; }
  virtual bool CanUpgrade(const TankItem& tank, UpgradeTab tab) const { return false; }
  // Selects and equips the tank of that slot first.
  virtual void OpenUpgradeStore(int slot, UpgradeTab tab) {}
};
