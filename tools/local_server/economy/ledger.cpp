/*
 * Charges prices to a player's record, refusing what the balances cannot cover. DueFrom makes the
 * player the buyer that definitions ask about, then works out the amount; Pay takes it from the
 * balances that belong to the currency. Both work on the record that the ledger refers to, so a
 * charge shows there at once.
 */
#include "local_server/economy/ledger.h"

#include "data/catalogue.h"
#include "data/definition_host.h"
#include "data/tanks/tank_data.h"
#include "engine/world/world.h"

namespace LocalServer {
namespace {

using namespace HandlerResponses;

// Prices ask for the buyer's highest tier.
struct Buyer final : DefinitionHost {
  explicit Buyer(const UserProfile& user) {
    for (const UserTank& owned : user.tanks) {
      if (const Def<TankData> tank = Catalogue::Current().tanks.Get(owned.tankId))
        tier = std::max(tier, tank->Tier());
    }
  }
  std::optional<int> MaxTankTier() const override { return tier; }

  // Also the result for a player whose tanks are missing from the catalogue.
  int tier = 1;
};

// Empties the first balance before touching the second: with 30 and 100, an amount of 50 takes 30
// and then 20.
void TakeFromBoth(int& first, int& second, int amount) {
  const int share = Clamp(first, 0, amount);
  first -= share;
  Ledger::Take(second, amount - share);
}

}  // namespace

// The buyer's tier is worked out once, here; tanks added later do not raise it for this ledger.
Ledger::Ledger(Transaction& transaction, UserProfile& user)
    : transaction(transaction),
      user(user),
      now(transaction.now),
      _buyer(std::make_shared<Buyer>(user)) {}

void Ledger::BecomeBuyer() const { World::Current().Provide<DefinitionHost>(_buyer); }

UserTank* Ledger::Tank(UniqueId id) const {
  const auto found = std::ranges::find(user.tanks, id, &UserTank::tankId);
  return found == user.tanks.end() ? nullptr : &*found;
}

int Ledger::PlayerLevel() const {
  const Def<PlayerLevelData> level = Catalogue::Current().playerLevels.Get(user.levelId);
  return level ? level->Level() : 0;
}

// Checks before it subtracts, so a refusal leaves the balance as it was. A negative amount is
// refused too, and zero passes on any balance.
void Ledger::Take(int& balance, int amount) {
  if (amount < 0 || (amount > 0 && balance < amount))
    throw Refusal{"balance mismatch: too little to pay"};
  balance -= amount;
}

// Adds in double, where the sum of two ints cannot overflow.
void Ledger::Add(int& balance, int amount) {
  balance = TruncateToInt(static_cast<double>(balance) + amount);
}

std::optional<Due> Ledger::DueFrom(const BuyableInfo& price, Currency currency, const Terms& terms,
                                   const Def<VipLevelData>& vip) const {
  BecomeBuyer();
  return DueFor(price, currency, terms,
                vip ? std::optional(vip->PurchaseVipDiscount()) : std::nullopt);
}

void Ledger::Pay(const BuyableInfo& price, Currency currency, const Due& due, UserTank* tank) {
  switch (currency) {
    case Currency::FreeIap:
      return;
    case Currency::Soft:
      return Take(user.softCurrency, due.amount);
    case Currency::Hard:
      return Take(user.hardCurrency, due.amount);
    case Currency::PointCurrency:
      return Take(user.pointCurrency, due.amount);
    case Currency::TankShred:
    case Currency::HardTankShred:
      Take(user.tankShredCurrency, due.amount);
      return Take(user.hardCurrency, due.hard);
    case Currency::TechPoints:
      return tank ? TakeFromBoth(tank->techTreePoints, user.techTreePoints, due.amount)
                  : Take(user.techTreePoints, due.amount);
    case Currency::Token: {
      const Metagame::TokenCost& cost = price.TokenCost().value();
      // The price's own token goes first and the one under comId covers the rest: 3 held of 5 due
      // takes 3 and 2.
      const int own = Clamp(user.tokenCollection[cost.id], 0, due.amount);
      user.tokenCollection[cost.id] -= own;
      if (own < due.amount) Take(user.tokenCollection[cost.comId], due.amount - own);
      return;
    }
    case Currency::Iap:
      throw Refusal{"real money is paid to the billing"};
    case Currency::Unknown:
    case Currency::GlobalTechPoints:
      throw Refusal{"nothing is priced in this currency"};
  }
}

Handler Booked(std::function<Json(Ledger&, const Json&)> book) {
  return Once(
      [book = std::move(book)](Call& call) { return book(call.PlayerLedger(), call.body); });
}

}  // namespace LocalServer
