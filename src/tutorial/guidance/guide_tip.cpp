/*
 * Ties each tutorial tip to the control it points at, the text of its bubble and the way it is
 * drawn, and finds that control in the menus. The data is one constant table, read by the tip's
 * number through `LookOf` or whole through `GuideTipLooks`. A control is kept as two names, a
 * window and a part, and becomes an object only when `Find` is called, so the table can name
 * windows that have not been built yet. `ButtonOf` gives the same pair of names for an unlocked
 * feature.
 */
#include "tutorial/guidance/guide_tip.h"

#include <array>

#include "app/services.h"
#include "engine/base/error.h"
#include "ui/build.h"
#include "ui/screens/keys.h"

namespace {

using enum GuideTip;
using enum GuideTipKind;

// Five rows point at this button, among them a hand and the frame that goes with it, so both must
// name the same part. The views refer to string literals, which last as long as the program, so a
// copied `GuideControl` never dangles.
constexpr GuideControl kBattle{"GarageBottonBar", "_battleButton"};
constexpr GuideControl kStartBattle{"LevelSelectController", "_singleBattleButton"};
constexpr GuideControl kBack{"TopBar", "_backButton"}, kSideBar{"TopBar", "_sideBarButton"};
constexpr GuideControl kUpgrades{"GarageBottonBar", "_upgradeButton"};
constexpr GuideControl kClan{"GarageBottonBar", "_socialButton"};
constexpr GuideControl kCommanders{"GarageBottonBar", "_commanderButton"};
constexpr GuideControl kBuy{"BuyButtonWindow", "_buyButton"};
constexpr GuideControl kMissions{"GarageLeftPanel", "_missionsButton"};
// Shared with `ButtonOf`, so a change here moves both the chest tips and the button reported for
// the chest feature.
constexpr GuideControl kFirstChest{"ChestSlotsWindow", "_chests[0]"};
constexpr GuideControl kVictoryGift{"GarageRightPanel", "VictoryGiftButton"};
// The names count from one and the paths from zero: `kSlotTwo` is `_slots[1]`. That slot also
// serves the tip for building in the factory.
constexpr GuideControl kSlotOne{"GarageBottonBar", "_slots[0]"},
    kSlotTwo{"GarageBottonBar", "_slots[1]"}, kSlotThree{"GarageBottonBar", "_slots[2]"};
// This button stands in the side bar's own window. So the league tips need two rows each to reach
// it: one for `kSideBar` in the garage and one for this.
constexpr GuideControl kLeague{"SideBarWindow", "_leagueButton"};

// The rows must stand in the order of the `GuideTip` enumerators, without gaps, because `LookOf`
// uses the enumerator as the index. A new tip needs its row at the same place in both lists. A row
// may stop early: the text is then empty and the kind is `Hand`. A row with `{}` for its control
// cannot be found by `Find`, so it is shown only if the caller of `Show` passes the object.
constexpr std::array kLooks = std::to_array<GuideTipLook>({
    {_nextButtonTapToBattle, kBattle, "guide.firstBattle", HomeHand},
    {_nextButtonFlashAndHighlight, kBattle, {}, Frame},
    {_battleButtonTapToBattle, kStartBattle, "guide.startBattle"},
    {_battleButtonFlashAndHighlight, kStartBattle, {}, Frame},
    {_powerUpsTutorialObject, kBattle, "guide.secondBattle", HomeHand},
    {_legionTutorialStep3, kBattle, "guide.nextBattle", HomeHand},
    {_victoryGiftRunningHandTip, kBattle, "guide.winForGift", HomeHand},
    // The flow names the slot that is still empty.
    {_PowerUpCardHight, {}, "guide.chooseCard"},
    {_GoToBattleTutorial, kStartBattle, "guide.cardsReady"},
    {_GotoBattleTutorialEffects, kStartBattle, {}, Frame},
    {_GoToBattleSoftTutorial, kStartBattle},  // A bubble would cover the new shells' names.

    {_backButtonTapToBack, kBack, "guide.back"},
    {_backButtonFlashAndHighlight, kBack, {}, Frame},
    {_ChestOpeningTutorial, kBack, "guide.back"},

    {_victoryGiftTutorialStep1, kVictoryGift, "guide.victoryGift", HomeHand},
    {_victoryGiftAvailableTip, kVictoryGift, "guide.giftReady", HomeHand},
    {_killTaskGoToBattleHandTip, {"KillTaskWindow", "_goToBatlleButton"}, "guide.killTask"},
    {_missionButtonHandTip, kMissions, "guide.missions", HomeHand},
    {_missionRewardHandTip, {"MissionsWindow", "_mainMissionItem/_collectButton"}},
    {_supplyButtonTapToCheck, kFirstChest, "guide.openChest", HomeHand},
    {_supplyButtonFlashAndHighlight, kFirstChest, {}, Frame},
    {_adsButtonHandTip, {"GarageLeftPanel", "_watchAdButton"}, "guide.video", HomeHand},

    {_leagueAtGarageHandTip, kSideBar, "guide.leagueMenu", HomeHand},
    {_segmentCompetitionAtGarageHandTip, kSideBar, "guide.rankingsMenu", HomeHand},
    {_leagueAtSideBarHandTip, kLeague, "guide.leagues"},
    {_segmentCompetitionAtSideBarHandTip, kLeague, "guide.leagues"},
    {_leagueAtLeagueWindowStep1HandTip,
     {"LeaderboardsWindow", "_localPlayerItem"},
     "guide.ownPlaceWeekly"},
    {_segmentCompetitionAtSCWindowStep1HandTip,
     {"LeaderboardsWindow", "_localPlayerItem"},
     "guide.ownPlaceLeague"},

    {_patterAndDecalTutorials, kUpgrades, "guide.upgrades", HomeHand},
    {_upgradeHandTip, {"CustomsStoreWindow", "_upgradeButton"}, "guide.partsTab"},
    {_upgradeTankTurretTutorialObject, kBuy, "guide.firstPart"},
    {_upgradeTankMuzzleTutorialObject, kBuy, "guide.secondPart"},
    {_upgradePartsTip, {"UpgradeListWindow", "_listItems[0]"}, "guide.lostUpgrade"},
    {_techTreeAtTechStoreStep1HandTip, {"TechTreeWindow", "_localTechPoints"}, "guide.techPoints"},
    {_techTreeAtTechStoreStep2HandTip,
     {"TechTreeWindow", "_buyTechWindow/_buyPanel/Buy"},
     "guide.research"},

    {_troopLetPlayAtGarageOne, kSlotOne, "guide.emptySlot", HomeHand},
    {_troopLetPlayAtGarageTwo, kSlotTwo, "guide.emptySlot", HomeHand},
    {_troopLetPlayAtGarageThree, kSlotThree, "guide.emptySlot", HomeHand},
    {_troopEditorSlotHandTipOne, {"GarageBottonBar", "_slots[0]/equipButton"}, "guide.equipHere"},
    {_troopEditorSlotHandTipTwo, {"GarageBottonBar", "_slots[1]/equipButton"}, "guide.equipHere"},
    {_troopEditorSlotHandTipThree, {"GarageBottonBar", "_slots[2]/equipButton"}, "guide.equipHere"},
    {_troopEditorsSaveHandTip, kBack, "guide.troopReady"},
    {_buildFactoryHandTip, kSlotTwo, "guide.buildSlot", HomeHand},
    {_buildFactoryConfirmHandTip, {"UnlockTankSlotPop", "_button"}, "guide.startBuilding"},

    {_commanderButtonHandTip, kCommanders, "guide.commanders", HomeHand},
    {_commanderUnlockButtonHandTip, {"CommanderDetailsWindow", "_buyButton"}, "guide.recruit"},
    {_commanderUpgradeButtonHandTip, {"CommanderDetailsWindow", "_buyButton"}, "guide.train"},
    {_commanderTankUpgradeHandTip, kUpgrades, "guide.crew", HomeHand},
    {_commanderTankUpgradeHandTip2,
     {"CustomsStoreWindow", "_commanderButton"},
     "guide.crewTab",
     LastingHand},
    {_commanderTankUpgradeHandTipFinish,
     {"TankCommanderBuyWindow", "_btnGoWar"},
     "guide.toWar",
     LastingHand},

    {_legionTutorialStep1, kClan, "guide.clans", HomeHand},
    {_legionTutorialStep2, {"SocialWindow", "_joinBtn"}},
    {_socialTipsAtGarageHandTip, kClan, "guide.clanNews", HomeHand},
    {_freeGashaponHandTip, {"GarageRightPanel", "GashaponButton"}, {}, HomeHand},
    // The windows of the tower are built anew, so the flows name their controls.
    {_towerOfFortuneIconHandTip, {}, "guide.tower", HomeHand},
    {_towerOfFortunePlayHandTip, {}},
});

}  // namespace

SceneObject* GuideControl::Find() const {
  // An empty window name means that there is no fixed control, so nothing is searched for. Without
  // a screen manager there are no menus to search.
  if (window.empty() || !App::ScreenManager()) return nullptr;
  // The search is made anew on each call and its result is not kept, so a window that was closed
  // and built again is found in its new form.
  const Component* built = ui::FindByName(std::string(window));
  return built ? ui::FindPart(built->Object(), part) : nullptr;
}

// The span views the constant table itself, so it stays valid for the whole run.
std::span<const GuideTipLook> GuideTipLooks() { return kLooks; }

// `_victoryGiftRunningHandTip` has the value 6 and so gets the seventh row. `at` throws for a
// value past the end, but it does not compare the row's own `tip`, so a row out of order would
// give the look of another tip.
const GuideTipLook& LookOf(GuideTip tip) { return kLooks.at(static_cast<size_t>(tip)); }

// The result holds names, not an object: the caller still has to call `Find`, which gives null
// while the window is not built.
GuideControl ButtonOf(UnlockType feature) {
  using enum UnlockType;
  switch (feature) {
    case Chest:
      return kFirstChest;
    case Task:
      return kMissions;
    case VictoryGift:
      return kVictoryGift;
    case Tech:
      return kUpgrades;
    // The unlocked slots are those for ammo cards on the level selection, not the tank slots
    // `kSlotOne` to `kSlotThree` of the garage. Slot 1 is item 0.
    case UnlockSlot1:
      return {"LevelSelectController", "_equipAmmoCardItems[0]"};
    case UnlockSlot2:
      return {"LevelSelectController", "_equipAmmoCardItems[1]"};
    case UnlockSlot3:
      return {"LevelSelectController", "_equipAmmoCardItems[2]"};
    case Rank:
      return {"TopBar", "_nameContents"};
    // Both features are reached through the side bar, so its button stands for them, as in the
    // garage rows of the table.
    case League:
    case SegmentCompetition:
      return kSideBar;
    case legion:
      return kClan;
    case Commander:
      return kCommanders;
    case Gashapon:
      return {"GarageRightPanel", "GashaponButton"};
    // A feature without a case gets empty names, for which `Find` returns null, so callers must be
    // ready for no button.
    default:
      return {};
  }
}
