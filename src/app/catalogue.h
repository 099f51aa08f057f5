// The definitions that are not the battle's. The game data overrides them in place.
#pragma once

#include <functional>

#include "data/catalogue.h"
#include "metagame/records/fwd.h"
#include "profile/fwd.h"

namespace App {

using ContinentsNames = Catalogue::ContinentsNames;
using PlayerAnnouncement = Catalogue::PlayerAnnouncement;

// Lists by id.
inline auto& Packs() { return Catalogue::Current().packs; }
// Refers to the catalogue's own list, as the other accessors returning auto& do. A change made
// through it is seen by everyone, and a copy needs a plain auto at the caller.
inline auto& Chests() { return Catalogue::Current().chests; }
inline auto& Medals() { return Catalogue::Current().medals; }
inline auto& Tournaments() { return Catalogue::Current().tournaments; }
// Read from a field of its own. Nothing here joins it with Medals(), so code that wants both has
// to go through both.
inline auto& ChampionshipMedals() { return Catalogue::Current().championshipMedals; }
inline auto& IapDiscountCoupons() { return Catalogue::Current().iapDiscountCoupons; }
inline auto& IapDiscountCashCoupons() { return Catalogue::Current().iapDiscountCashCoupons; }
inline auto& HcRewardCoupons() { return Catalogue::Current().hcRewardCoupons; }
inline auto& TankTokenDatas() { return Catalogue::Current().tankTokenDatas; }
inline auto& ActivityDatas() { return Catalogue::Current().activityDatas; }
inline auto& Missions() { return Catalogue::Current().missions; }
// Missions are spread over four fields, this one, missions, clanMissions and mainMissions, and
// each accessor gives just its own.
inline auto& NewMissions() { return Catalogue::Current().newMissions; }
inline auto& ClanMissions() { return Catalogue::Current().clanMissions; }
inline auto& MainMissions() { return Catalogue::Current().mainMissions; }
inline auto& BattlePacks() { return Catalogue::Current().battlePacks; }
inline auto& UnlimitedEnergyPacks() { return Catalogue::Current().unlimitedEnergyPacks; }
inline auto& BountyWarSuitDatas() { return Catalogue::Current().bountyWarSuitDatas; }
inline auto& SocialCardItemDatas() { return Catalogue::Current().socialCardItemDatas; }
inline auto& SocialMemberItemDatas() { return Catalogue::Current().socialMemberItemDatas; }
inline auto& SocialLimitItemDatas() { return Catalogue::Current().socialLimitItemDatas; }
inline auto& SocialPackItemDatas() { return Catalogue::Current().socialPackItemDatas; }
inline auto& Flags() { return Catalogue::Current().flags; }
// Shapes, overlays and symbols are three separate lists, so an index or id from one means nothing
// in another.
inline auto& ClanBadgeShapes() { return Catalogue::Current().clanBadgeShapes; }
inline auto& ClanBadgeOverlays() { return Catalogue::Current().clanBadgeOverlays; }
inline auto& ClanBadgeSymbols() { return Catalogue::Current().clanBadgeSymbols; }

// Ladders: lists of steps, with the lowest first.
inline auto& PlayerLevels() { return Catalogue::Current().playerLevels; }
// The order is the catalogue's; nothing here sorts. Whoever changes a ladder has to keep the
// lowest step first, or code that walks it upwards goes wrong.
inline auto& Ranks() { return Catalogue::Current().ranks; }
inline auto& Leagues() { return Catalogue::Current().leagues; }
inline auto& VipLevels() { return Catalogue::Current().vipLevels; }

// Tables.
inline auto& TournamentRewards() { return Catalogue::Current().tournamentRewards; }
inline auto& LeagueStepRewards() { return Catalogue::Current().leagueStepRewards; }
inline auto& TeamRewardDatas() { return Catalogue::Current().teamRewardDatas; }
inline auto& TeamTierDatas() { return Catalogue::Current().teamTierDatas; }
inline auto& Continents() { return Catalogue::Current().continents; }
// The field behind it has another name, playerAnnouncementData, so a search for uses has to cover
// both.
inline auto& PlayerAnnouncementContditon() { return Catalogue::Current().playerAnnouncementData; }
inline auto& TankTipUnlockLevel() { return Catalogue::Current().tankTipUnlockLevel; }
inline auto& EmilEnableTimeStr() { return Catalogue::Current().emilEnableTimeStr; }
inline auto& EmilEnableSaveDays() { return Catalogue::Current().emilEnableSaveDays; }
// This and the next four name their types and are defined in the source file, so this header needs
// only declarations of those types. The accessors returning auto& need their bodies here, because
// the return type is deduced from them.
UserLocalProfileData& UserProfileData();
ClanData& Clan();
::ClanRecruitData& ClanRecruitData();
::ClanWarData& ClanWarData();
StringImageDict& OffesIconsDict();
// The events that are running, as the game data tells them.
User::Activity& Activity();

// A Def can be null, unlike the references above, so test it before use.
inline Def<ChestData> TutorialChestData() { return Catalogue::Current().TutorialChestData(); }
inline Def<PlayerLevelData> GetUnlockedLevelData(UniqueId id) {
  return Catalogue::Current().GetUnlockedLevelData(id);
}
inline Def<RankData> GetUnlockedRankData(UniqueId id) {
  return Catalogue::Current().GetUnlockedRankData(id);
}
// Returns by value, not by reference: adding to or removing from the result leaves the catalogue
// alone. Keep it in a variable to iterate, since begin() and end() of two calls belong to
// different objects.
inline auto AllRankUnlockablesDatas() { return Catalogue::Current().AllRankUnlockablesData(); }
inline auto AllLevelUnlockablesDatas() { return Catalogue::Current().AllLevelUnlockablesData(); }

// `info` with the server's price laid over it. A cost that the server leaves out counts as none.
BuyableInfo GetBuyableInfo(const BuyableInfo& info,
                           const HandlerResponses::Metagame::PurchaseInfo& data);
// Takes the change by value and returns the new one, so the caller's own stays as it was. The four
// increases are all floats and only their order tells them apart: armor, attack, movement, fire
// speed.
TankAttributesChange GetAttributesChangeForCustoms(TankAttributesChange change, float armorIncrease,
                                                   float attackIncrease, float movementIncrease,
                                                   float fireSpeedIncrease);

// The callback gets nothing for a season without a theme.
void CurrentPassPortUiData(std::string_view id, std::function<void(Def<PassPortUIData>)> callback);
// A type of 0 counts as the first.
Def<ConjoinedOfferBoxTankUIData> BuyThreeGetOneFree(int type);
// Answers at once through its return value, whereas CurrentPassPortUiData hands its theme to a
// callback.
inline Def<GashaponWindowUIData> CurrentGashaponUiData(UniqueId uid) {
  return Catalogue::Current().CurrentGashaponUiData(uid);
}

}  // namespace App
