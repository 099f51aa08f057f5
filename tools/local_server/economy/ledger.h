#pragma once

#include "data/store/buyable.h"
#include "data/store/due.h"
#include "local_server/economy/unheard.h"
#include "local_server/routes.h"
#include "metagame/records/common/local_annex.h"
#include "metagame/records/store/orders.h"
#include "metagame/records/user/user_profile.h"

class ChestData;
class DefinitionHost;
class TimedGearData;
class BuyablePackData;
class InventoryItem;
class VipLevelData;
struct IProfileChange;

namespace LocalServer {

// One player's record while a request changes it. An operation that is not possible throws a
// `Refusal`.
class Ledger {
 public:
  // `Transaction::LedgerOf` makes it.
  Ledger(Transaction& transaction, HandlerResponses::UserProfile& user);

  // A feature's own stored state of this player.
  template <class T>
  T& State() {
    return transaction.State<T>(user.id);
  }
  // Definitions ask for the buyer's highest tier. From now on they get this player's.
  void BecomeBuyer() const;

  // Null for a tank that the player does not own.
  HandlerResponses::UserTank* Tank(UniqueId id) const;
  int PlayerLevel() const;
  // The player's VIP level, as the client has it; empty while the player has no VIP (grants.cpp).
  Def<VipLevelData> Vip() const { return VipAt(now); }
  Def<VipLevelData> VipAt(DateTime time) const;
  // Shortens the waits and prolongs the gear that began with less VIP. The client does the same
  // whenever VIP starts or its level rises.
  void UpdateVipBenefits();

  // Paying (ledger.cpp). The tank's own tech points are spent before the global ones.
  std::optional<Due> DueFrom(const BuyableInfo& price, Currency currency, const Terms& terms,
                             const Def<VipLevelData>& vip) const;
  void Pay(const BuyableInfo& price, Currency currency, const Due& due,
           HandlerResponses::UserTank* tank);
  void UseToken(UniqueId id) { Take(user.tokenCollection[id], 1); }
  static void Take(int& balance, int amount);
  static void Add(int& balance, int amount);

  // Granting (grants.cpp). Gear that comes in a pack waits in the consumable inventory.
  void Grant(const IClaimable& claimable);
  // Grants all of the reward except its score, its discount coupons and the counters of events.
  void Grant(const LocalAnnex& reward);
  // A chest's contents, as the client books them.
  void Grant(const HandlerResponses::ChestRewards& rewards);
  void GrantPack(BuyablePackData& pack);
  void Apply(const IProfileChange& change);
  // Puts the next VIP coupons in the place of those whose time has run out.
  void AdvanceCoupons();
  // Draws a chest's contents and grants them. They are also added to the receipt.
  HandlerResponses::ChestRewards Open(const ChestData& chest);
  // Grants a new piece of timed gear whose time runs from now, and returns its id.
  UniqueId GrantGear(const TimedGearData& data, TimeSpan duration, int requiredTier = 0);

  // The way to other players, to shared state and to pushes.
  Transaction& transaction;
  HandlerResponses::UserProfile& user;
  const DateTime now;
  // What the grants have brought that the client cannot know by itself.
  HandlerResponses::Order receipt;
  // What the client had paid before it sent the request.
  Amounts paidByClient;

 private:
  void GrantItem(const InventoryItem& item, int amount);
  void Shelve(UniqueId itemId);
  void GrantVipPoints(int points);
  void GrantRenewalBonus();

  std::shared_ptr<DefinitionHost> _buyer;
};

// Makes a handler that works on the ledger of the asking player. If the client repeats the request
// because no answer came, it is not carried out a second time.
Handler Booked(std::function<Json(Ledger&, const Json& body)> book);

}  // namespace LocalServer
