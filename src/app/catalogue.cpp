/*
 * Gives the app its way to single definitions in the current catalogue, and works out prices, tank
 * attributes and themes from them. Simple accessors dereference a catalogue field, while price and
 * attribute changes are left to the data types themselves. Theme lookups have fallbacks: a pass
 * theme comes from the gift controller or else from the shipped definitions, and an offer theme
 * falls back to the first.
 */
#include "app/catalogue.h"

#include "data/activity/activity.h"
#include "data/clans/clan_data.h"
#include "data/clans/clan_recruit_data.h"
#include "data/clans/clan_war_data.h"
#include "data/packs/string_image_dict.h"
#include "data/tanks/tank_attributes.h"
#include "data/themes/conjoined_offer_box_tank_ui_data.h"
#include "data/themes/pass_port_ui_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "events/passport/gift_controller.h"

namespace App {
namespace {

// Most themes are definitions; only those of later seasons have to be downloaded.
Def<PassPortUIData> ShippedPassTheme(std::string_view season) {
  // The cast is unchecked and relies on AllOf returning assets of the named type only.
  for (DefinitionAsset* asset : Catalogue::Current().AllOf("PassPortUIData"))
    if (auto* theme = static_cast<PassPortUIData*>(asset); theme->UniqueId() == season)
      return theme;
  return nullptr;
}

}  // namespace

// Like its neighbours, it needs a current catalogue with this field set, as it dereferences
// without a test.
UserLocalProfileData& UserProfileData() { return *Catalogue::Current().userProfileData; }
ClanData& Clan() { return *Catalogue::Current().clan; }
::ClanRecruitData& ClanRecruitData() { return *Catalogue::Current().clanRecruitData; }
::ClanWarData& ClanWarData() { return *Catalogue::Current().clanWarData; }
StringImageDict& OffesIconsDict() { return *Catalogue::Current().offesIconsDict; }
User::Activity& Activity() { return User::Activity::Current(); }

BuyableInfo GetBuyableInfo(const BuyableInfo& info,
                           const HandlerResponses::Metagame::PurchaseInfo& data) {
  return info.MergedWith(data);
}

TankAttributesChange GetAttributesChangeForCustoms(TankAttributesChange change, float armorIncrease,
                                                   float attackIncrease, float movementIncrease,
                                                   float fireSpeedIncrease) {
  return change.ForCustoms(armorIncrease, attackIncrease, movementIncrease, fireSpeedIncrease);
}

// The gift controller takes over only if the catalogue knows the id and a controller exists.
// Otherwise the callback runs before this function returns, so callers must be ready for both.
void CurrentPassPortUiData(std::string_view id, std::function<void(Def<PassPortUIData>)> callback) {
  const PassPortUIDataId* theme = Catalogue::Current().FindPassPortUIDataId(id);
  GiftController* gifts = Find<GiftController>();
  if (theme && gifts) return gifts->GetPassPortUI(theme->Id(), std::move(callback));
  if (callback) callback(ShippedPassTheme(id));
}

Def<ConjoinedOfferBoxTankUIData> BuyThreeGetOneFree(int type) {
  const auto& themes = Catalogue::Current().conjoinedOfferTankUIData;
  // 0 and negative types become 1. With no themes at all the result is null, so callers have to
  // test it.
  const auto wanted = static_cast<ConjoinedOfferBoxTankUIData::UiType>(std::max(type, 1));
  const auto found = std::ranges::find(themes, wanted, &ConjoinedOfferBoxTankUIData::uiTypeData);
  // An unknown theme shows as the first one.
  return found != themes.end() ? *found : themes.empty() ? nullptr : themes.front();
}

}  // namespace App
