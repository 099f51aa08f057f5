// Level and rank, tanks and their parts, commanders.
#pragma once

#include "core/analytics/event.h"
#include "core/types/unique_id.h"

namespace Analytics {

// What a speed-up is for; the name goes into the event.
enum class Accelerate { Null, CommanderUpgrade, TankUpgrade, Chest };

// The level becomes part of the event's name, so the module sees a separate event for each level.
void PlayerUpgradeToLevel(int level);
// Sends one service event with the level as a parameter, then reports a level-up to Kochava.
void SendPlayerLevelUpThinkingLogEvent(int newLevel);
// Ranks go by their index in the list of ranks.
void SendPlayerRankUpIsMajorThinkingLogEvent(int newRank);
// Takes the rank held before the change, and puts it in the name: 4 gives "SendCurrentRank_4".
void SendCurrentRank(int rankBefore);
// This is the service event alone, without the call for Kochava that follows a major rank.
inline constexpr ServiceEvent<int> SendPlayerRankUpGradeThinkingLogEvent{"rank_upGrade",
                                                                         {"new_rankGrade"}};

// The tank's id is a Text here, while later events take a UniqueId. The level before comes ahead
// of the level after; both are ints, so a swap compiles.
inline constexpr ServiceEvent<Text, Text, Text, int, int> SendTankStrengthenThinkingLogEvent{
    "tank_strengthen",
    {"tank_id", "tank_name", "tank_part", "tank_before_level", "tank_after_level"}};
// The two names are not neighbours: tank_skill_name is fourth and tank_skill_nameCN last, after
// the flag. The flag follows two ints, so count the arguments when changing a call.
inline constexpr ServiceEvent<Text, Text, Text, Text, int, int, bool, Text>
    SendTankSkillThinkingLogEvent{
        "tank_skill",
        {"tank_id", "tank_name", "tank_skill_id", "tank_skill_name", "tank_skill_before_level",
         "tank_skill_after_level", "is_unlock", "tank_skill_nameCN"}};
inline constexpr ServiceEvent<> SendTankSkillBoostThinkingLogEvent{"tank_skill_boost"};
// Once for each player, tank and level.
void SendTriggerTankAdditionalAttributes(UniqueId tankId, int attributeLevel);
// The arguments are the kind of upgrade, the tank, the special id, what was changed and by how
// much. The tank must come before the special id, as both have the same type.
inline constexpr ServiceEvent<Text, UniqueId, UniqueId, Text, int> SendUpgradeThinkingLogEvent{
    "ActivitySoftTankLevelUp",
    {"tank_upgrade_type", "upgradeFor_tank", "upgradeFor_specialRemoteId", "upgradeFor_changetype",
     "upgradeFor_changeNum"}};
// Has the same arguments in the same order as the event above, but its own name and keys.
inline constexpr ServiceEvent<Text, UniqueId, UniqueId, Text, int> SendXspeedThinkingLogEvent{
    "ActivityHardSpeedUp",
    {"tank_xspeed_type", "xspeedFor_tank", "xspeedFor_specialRemoteId", "xspeedFor_changetype",
     "xspeedFor_changeNum"}};
// The cost comes first, then the weapon's type and the tank.
inline constexpr ServiceEvent<int, Text, UniqueId> UpgradeAuxiliaryWeapon{
    "UpgradeAuxiliaryWeapon",
    {"UpgradeAuxiliaryWeapon_costnum", "UpgradeAuxiliaryWeapon_Type", "AuxiliaryWeapon_Tank"}};
// Shares the key AuxiliaryWeapon_Tank with the upgrade above, so the two can be compared by tank;
// the other keys differ.
inline constexpr ServiceEvent<int, Text, UniqueId> SpeedAuxiliaryWeapon{
    "SpeedAuxiliaryWeapon",
    {"SpeedAuxiliaryWeapon_costnum", "SpeedAuxiliaryWeapon_Type", "AuxiliaryWeapon_Tank"}};
// Tells how many tools were gained, while the event for using one below has only the id.
inline constexpr ServiceEvent<UniqueId, int> GetPartItemThinkingLogEvent{
    "GetTankUpgradeTool", {"GetTankUpgradeTool_toolid", "GetTankUpgradeTool_gettoolnum"}};
inline constexpr ServiceEvent<UniqueId> UsePartItemThinkingLogEvent{"UseTankUpgradeTool",
                                                                    {"UseTankUpgradeTool_toolid"}};
// Records gains only.
void SendTankTokenChangeThinkingLogEvent(Text changeForWay, int changeTokenNum);
inline constexpr ServiceEvent<> SendGoFbThinkingLogEvent{"go_fb"};

inline constexpr ServiceEvent<UniqueId> GetCommanderThinkingLogEvent{"GetCommander_GetCommander",
                                                                     {"GetCommander_Commander_id"}};
// Picks one of the next two by the token's kind. Other tokens, and an empty method, record nothing.
void GetFragmentOrMedal(UniqueId id, Text method, int num);
// The key that ends in "type" takes the token's id. GetFragmentOrMedal calls this with its
// arguments in the same order.
inline constexpr ServiceEvent<UniqueId, Text, int> GetCommanderFragmentThinkingLogEvent{
    "GetCommanderFragment",
    {"GetCommanderFragment_Fragment_type", "GetCommanderFragment_Fragment_method",
     "GetCommanderFragment_Fragment_num"}};
// There is no id, so the method comes first, unlike in the fragment's event.
inline constexpr ServiceEvent<Text, int> GetCommanderMedalThinkingLogEvent{
    "GetMilitaryMedal",
    {"GetMilitaryMedal_MilitaryMedal_method", "GetMilitaryMedal_MilitaryMedal_num"}};
// The arguments are the item used, its number and the commander's level. No key is set aside for
// the commander's own id.
inline constexpr ServiceEvent<UniqueId, int, int> CommanderUpgradeThinkingLogEvent{
    "CommanderUpgradeLevel", {"Consume_item", "Consume_num", "Commander_level"}};
// Holds two pairs of an id and a number, first the general's and then the special one's, and the
// star last. The pairs have the same types, so exchanging them compiles unnoticed.
inline constexpr ServiceEvent<UniqueId, int, UniqueId, int, int>
    CommanderUpgradeStarThinkingLogEvent{
        "CommanderUpgradeStar",
        {"StarConsume_generalid", "StarConsume_generalnum", "StarConsume_specialid",
         "StarConsume_specialnum", "Commander_Star"}};
// The first value is an id, although its key speaks of a method; the second is a cost in hard
// currency.
inline constexpr ServiceEvent<UniqueId, int> IntegralCurrencyExchangegoodsThinkingLogEvent{
    "RedeemCoins", {"coinredeem_method", "RedeemCoins_hardcostnum"}};
// The star comes before the level, the other way round than in the event's name. Both are ints, so
// the compiler does not catch a mix-up.
inline constexpr ServiceEvent<UniqueId, int, int> GetUserCurrentCommanderInfo{
    "Current_commanderLvlAndStar",
    {"Current_commanderId", "Current_commanderStar", "Current_commanderLvl"}};

// These two only write to the debug log.
void CommanderRelicaBattleStartAnalytics(const Json& stageId);
void CommanderRelicaBattleEndAnalytics(const Json& stageId, int starNum);

// The names from here to the end have neither an event name nor keys. Declare one as an event or a
// function to have it recorded.
inline constexpr Silent LevelUp, RankUp, ShowTechTree, ConvertedTechPoints, EquippedTechSkill,
    UnequippedTechSkill;
// The argument of InventoryItemConsumed, ConsumptionItemData, is not declared in this header, so a
// caller has to include its header too.
inline constexpr Silent InventoryOpened, InventoryItemClicked, InventoryItemConsumed,
    InventoryPowerUpEquipped, OpenSocialScreen;
inline constexpr Silent ShowLikeGamePopup, LikeGameYesSelected, LikeGameNoSelected, ShowReviewPopup,
    ReviewStarsGiven, ReviewComment, ReviewAppSelected, CancelReviewSelected;

}  // namespace Analytics
