/*
 * Prices goods of the clan store, with a discount that follows from the store's score.
 */
#include "data/clans/social_goods.h"

#include "core/definitions/definition_class.h"
#include "data/catalogue.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "data/definition_host.h"
#include "data/store/discount.h"

REGISTER_DEFINITION(SocialLimitItemData);
REGISTER_DEFINITION(SocialMemberItemData);
REGISTER_DEFINITION(SocialPackItemData);

std::shared_ptr<const IDiscount> ClanStoreDiscount() {
  const PlayerClan* clan = DefinitionHost::Current().Clan();
  const Def<ClanData>& rules = Catalogue::Current().clan;
  // Without a clan or the clan rules there is nothing to work a discount out from.
  if (!clan || !rules) return nullptr;
  // While the clan has no store record, the discount for a score of 0 applies.
  return std::make_shared<SocialItemDiscount>(
      rules->Store().GetDiscount(clan->store ? clan->store->score : 0));
}

CurrencyValue SocialLimitItemData::HardCurrency() const {
  // The tier multiplier changes the price itself; the discount is then passed along beside the
  // result.
  return CurrencyValue(BuyableInfo::ApplyTankTierPriceMultiplier(
                           Price(), static_cast<float>(TankTierPriceMultiplier())),
                       Discount());
}
