/*
 * Counts, adds and spends the tokens in the inventory. Amounts are summed over the token items,
 * and changes go through one signed helper that adds or removes. An upgrade can be paid with a
 * commander's own tokens and, if they run short, with common ones. The order is needed only to
 * report a successful payment.
 */
#include "core/analytics/events/progression.h"
#include "data/tokens/commander_item.h"
#include "data/tokens/token_kinds.h"
#include "profile/local/state.h"

namespace User {
namespace {

int Total(const Inventory& inventory, auto counts) {
  int total = 0;
  for (const auto& token : inventory.Items<TokenItem>()) {
    // Several entries may match, so their amounts are added up, with the sum held at the integer
    // limit.
    if (counts(*token)) total = SaturatingAdd(total, inventory.GetAmount(*token));
  }
  return total;
}

bool ChangeAmount(Inventory& inventory, const std::shared_ptr<TokenItem>& token, int change) {
  // A missing token gives false, and a change of 0 takes the `Add` branch.
  return token && (change >= 0 ? inventory.Add(token, change) : inventory.Remove(token, -change));
}

void ReportPayment(const IBuyable* bought, UniqueId commonId, int common, UniqueId ownId, int own) {
  if (const auto* star = dynamic_cast<const BuyableStarUpgrade*>(bought))
    Analytics::CommanderUpgradeStarThinkingLogEvent(commonId, common, ownId, own,
                                                    star->Star().Level());
  const auto* level = dynamic_cast<const BuyableLevelUpgrade*>(bought);
  // A level upgrade that used common tokens is not reported; a star upgrade is reported with both
  // amounts.
  if (!level || common > 0) return;
  const auto* role = ProfileHost::Current().GetRoleResult(level->UniqueId());
  // The reported level is the one being reached: a role at level 3 gives 4, and a commander
  // without a role gives 1.
  Analytics::CommanderUpgradeThinkingLogEvent(ownId, own, (role ? role->level : 0) + 1);
}

}  // namespace

void GrantTokens(Inventory& inventory, const Def<TokenData>& token, int amount, bool fromPack) {
  if (token && amount > 0)
    inventory.Add(DataItemExtensions::FirstOrCreate(inventory.Items(), token), amount, fromPack);
}

int LocalProfile::TankTokenCurrency() const {
  return Total(Inventory(),
               [](const TokenItem& token) { return token.Data().As<TankTokenData>() != nullptr; });
}

int LocalProfile::GetTokenDataAmount(UniqueId id) const {
  return Total(Inventory(), [id](const TokenItem& token) { return token.UniqueId() == id; });
}

bool LocalProfile::SetTokenDataAmount(UniqueId id, int change) {
  return ChangeAmount(Inventory(), Inventory().Find<TokenItem>(id), change);
}

bool LocalProfile::SetTokenDataAmount(UniqueId id, UniqueId commId, int change,
                                      const StoreOrder& order) {
  const auto own = Inventory().Find<TokenItem>(id);
  const auto common = Inventory().Find<TokenItem>(commId);
  // Gains go to the own token, or to the common one if the player has no own token, and are not
  // reported.
  if (change >= 0) return ChangeAmount(Inventory(), own ? own : common, change);

  const int price = -change;
  const int held = Inventory().GetAmount(own);
  // With a price of 10 and 4 own tokens held, 6 common ones are removed and then all 4 own ones.
  // The two items must differ, or the same tokens would be counted twice.
  if (own && common && own != common && held < price) {
    // The shortfall goes first: when it cannot be paid, nothing is lost.
    if (!Inventory().Remove(common, price - held)) return false;
    Inventory().RemoveAll(own);
    ReportPayment(order.Buyable().get(), commId, price - held, id, held);
    return true;
  }
  if (!ChangeAmount(Inventory(), own ? own : common, change)) return false;
  ReportPayment(order.Buyable().get(), {}, 0, id, price);
  return true;
}

}  // namespace User
