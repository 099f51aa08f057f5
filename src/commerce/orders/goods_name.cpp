/*
 * Builds the name that a player reads for something buyable. The item's concrete type picks the
 * path: packs and part upgrades go through helpers, research and commanders give their own titles,
 * and the rest use a plain title. A pack with a single countable content shows the total for the
 * order, while other packs and plain goods get a multiplier above one. The count has no effect on
 * upgrades, research or commanders.
 */
#include "commerce/orders/goods_name.h"

#include "core/text/format.h"
#include "data/changes.h"
#include "data/gear/ammo_data.h"
#include "data/packs/change_factories.h"
#include "data/packs/remote_offer_data.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tokens/commander_item.h"
#include "platform/localization/localization_key.h"

namespace {

std::string AtLevel(const std::string& name, int level) {
  return fmt::format("{}, {}", name, LocalizationKey("upgrades.level").GetLocalized(level));
}

std::string NameOfUpgrade(const BuyablePartUpgrade& upgrade) {
  const std::string part = upgrade.Part().Title();
  // A tank without a second weapon has no name for it.
  return AtLevel(part.empty() ? LocalizationKey("part.accessoryWeapon").GetLocalized() : part,
                 upgrade.Level());
}

std::string TitleOfPack(const BuyablePackItem& pack) {
  std::string title = pack.Title();  // The titles of its contents, one on each line.
  std::ranges::replace(title, '\n', ' ');
  const auto tank = pack.FirstClaimable<TankItem>();
  // The original title is a pattern that may take the tank's name; without a tank an empty string
  // fills the place.
  if (title.empty()) title = Format(pack.OriginalTitle(), tank ? tank->Title() : "");
  if (const auto* offer = dynamic_cast<const RemoteOfferItem*>(&pack); offer && title.empty())
    title = offer->PopupDisplayName();
  return title.empty() ? LocalizationKey("store.specialOffer").GetLocalized() : title;
}

// How many coins, gems, shards, points or shells a pack holds, if it holds nothing else but VIP
// points; otherwise 0.
int AmountIn(const BuyablePackItem& pack) {
  const auto isContent = [](const Def<ClaimableFactoryData>& factory) {
    return factory && !factory.As<VipPointsFactoryData>();
  };
  // VIP points and null factories are not counted, so gems with VIP points still pass as one
  // content, while gems with a tank give 0.
  if (std::ranges::count_if(pack.Data()->ClaimablesFactories(), isContent) != 1) return 0;
  if (const auto shells = pack.Data()->FirstFactory<AmmoFactoryData>()) return shells->Amount();
  const auto money = pack.FirstClaimable<ICurrencyChange>();
  if (!money) return 0;
  int amount = 0;
  for (const int each : {money->SoftCurrency(), money->HardCurrency(), money->TankShredCurrency(),
                         money->PointCurrency()}) {
    // The exchange stores this amount and returns the previous one. With 200 coins and 50 gems the
    // second finds 200 already there and returns 0, because one number can't stand for both.
    if (each > 0 && std::exchange(amount, each) > 0) return 0;
  }
  return amount;
}

std::string NameOfPack(const BuyablePackItem& pack, int count) {
  const std::string title = TitleOfPack(pack);
  const int amount = AmountIn(pack);
  // Three packs of 500 coins show 1500. The amount is widened before the multiplication, so a
  // large order can't overflow an int.
  if (amount > 0) return Format("{0}: {1:N0}", title, static_cast<int64_t>(amount) * count);
  return count > 1 ? Format("{0} ×{1:N0}", title, count) : title;
}

}  // namespace

std::string App::NameOfGoods(const IBuyable& item, int count) {
  if (const auto* pack = dynamic_cast<const BuyablePackItem*>(&item))
    return NameOfPack(*pack, count);
  if (const auto* part = dynamic_cast<const BuyablePartUpgrade*>(&item))
    return NameOfUpgrade(*part);
  if (const auto* research = dynamic_cast<const BuyableTechTreeUpgrade*>(&item))
    return research->Node().Type()->Title();
  if (const auto* commander = dynamic_cast<const BuyableCommanderUpgrade*>(&item))
    return commander->Commander()->Title();
  // A cast to a reference throws std::bad_cast on failure, so a new kind of goods must be ITitled
  // or get its own branch above.
  const std::string title = dynamic_cast<const ITitled&>(item).Title();
  return count > 1 ? Format("{0} ×{1:N0}", title, count) : title;
}
