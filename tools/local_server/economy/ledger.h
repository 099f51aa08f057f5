#pragma once

#include "data/store/buyable.h"
#include "data/store/due.h"
#include "local_server/routes.h"
#include "metagame/records/common/local_annex.h"
#include "metagame/records/store/orders.h"
#include "metagame/records/user/user_profile.h"

class ChestData;
class TimedGearData;
class BuyablePackData;
class InventoryItem;
class VipLevelData;
struct IProfileChange;

namespace LocalServer {

// One player's books while a request changes them. Whatever cannot be done throws a `Refusal`.
class Ledger {
 public:
  Ledger(HandlerResponses::UserProfile& user, DateTime now) : user(user), now(now) {}

  // Null for a tank that the player does not own.
  HandlerResponses::UserTank* Tank(UniqueId id) const;
  // None unless VIP runs.
  Def<VipLevelData> Vip() const;

  // Paying (ledger.cpp). A tank's own tech points go before the global ones.
  void Pay(const BuyableInfo& price, Currency currency, const Terms& terms,
           HandlerResponses::UserTank* tank);
  void UseToken(UniqueId id) { Take(user.tokenCollection[id], 1); }
  static void Take(int& balance, int amount);
  static void Add(int& balance, int amount);

  // Granting (grants.cpp). Gear that comes in a pack waits in the consumable inventory.
  void Grant(const IClaimable& claimable);
  // But for its score, its coupons and what only events count.
  void Grant(const LocalAnnex& reward);
  void GrantPack(BuyablePackData& pack);
  void Apply(const IProfileChange& change);
  // A new piece that runs from now; answers with its id.
  UniqueId GrantGear(const TimedGearData& data, TimeSpan duration, int requiredTier = 0);

  HandlerResponses::UserProfile& user;
  const DateTime now;
  // What the grants have brought that the client cannot know by itself.
  HandlerResponses::Order receipt;

 private:
  void GrantItem(const InventoryItem& item, int amount);
  void Shelve(UniqueId itemId);
  void GrantVipPoints(int points);
  void Open(const ChestData& chest);
};

// Keeps in the record all that `book` changes, or nothing when it throws.
void Book(Json& record, DateTime now, const std::function<void(Ledger&)>& book);
// A handler that keeps all that `book` changes, or nothing when it refuses. It is carried out once,
// however often the client sends it for want of an answer.
Handler Booked(std::function<Json(Ledger&, const Json& body)> book);

inline UniqueId IdIn(const Json& value) { return UniqueId::ParseOrEmpty(value.AsString()); }

}  // namespace LocalServer
