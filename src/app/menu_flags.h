// Values that one window leaves for another.
#pragma once

#include <memory>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/base/ordered_map.h"
#include "metagame/records/fwd.h"

enum class UIAttrType;
struct ActivityCustoms;

namespace App {

// True after a deposit into the piggy bank, whose animation must then be shown.
bool& ShowPiggybankAnim();
bool& ShowAddGoldAnim();
// Prices are shown and paid in points where they can be.
bool& PointModeActive();
constexpr bool PointCurrencyForRuPlayer() { return true; }
// The number of battles from which on a player gets the new missions.
constexpr int IsOldPlayerToNewMission() { return 2; }
// The menus are to open the premium screen.
bool& IsVipconClick();

bool TriggerRankUpgradePrompt();
// Ignored until the player has fought more than one battle.
void SetTriggerRankUpgradePrompt(bool trigger);
// The score from which the animation of the rank's progress starts.
int& LastScore();
// Remembers the score before a new rank. If an earlier rank is still to be celebrated, its score is
// kept: both ranks are then celebrated together.
void NoteScoreBeforeRank(int score);

// The garage's panels and popups.
bool& Shield();
bool& AchievementsButtonShow();
bool& isClainVipPoint();
bool& reachVIPOfferPopup();
bool& isUnlockTechButton();
int& TowerRefreshBombTimes();

// The tank that the bottom bar and the troop editor have in hand.
std::shared_ptr<TankItem>& SelectedTank();

// Whether the attribute bars also show the gain of an upgrade that is not bought yet.
bool& IsAddAttribute();
int& AddAttributeStr();
UIAttrType& AttrType();

// Used on the way into a battle. The first is set when the player asks for the next battle in the
// results of the last one.
bool& WantsNextBattle();
bool& LimitTankIndex();
bool& OpenJoinMatchWindow();
bool& IsLoading();
bool& OpenTankRotationTip();

// The customs that activities offer, alone and with a tank.
std::vector<UniqueId>& ActivityPatternsList();
std::vector<UniqueId>& ActivityDecalsList();
std::vector<ActivityCustoms>& ActityCustomsSaveDate();
std::vector<UniqueId>& ActivityPatternsListForConjoinedTank();
std::vector<UniqueId>& ActivityDecalsListForConjoinedTank();
std::vector<ActivityCustoms>& ActityCustomsSaveDateForConjoinedTank();

// What the missions and the point packs keep between their windows.
OrderedMap<UniqueId, Def<NewMissionData>>& NewMissionsTemp();
std::vector<Def<PackItemData>>& pointPackItemDatas();

bool& isShowDebugLog();
// The battle pass. Until the server sends one, this is an empty pass that ends in ten days.
HandlerResponses::MilitaryMerit& MilitaryMerit();

}  // namespace App
