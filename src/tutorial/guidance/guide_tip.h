#pragma once

#include <span>
#include <string_view>

#include "garage/unlocks/function_unlock_anim_status.h"

// The hands and frames by which the tutorial points at controls of other windows.
enum class GuideTip {
  // Battles.
  _nextButtonTapToBattle,
  _nextButtonFlashAndHighlight,
  _battleButtonTapToBattle,
  _battleButtonFlashAndHighlight,
  _powerUpsTutorialObject,
  _legionTutorialStep3,
  _victoryGiftRunningHandTip,
  _PowerUpCardHight,
  _GoToBattleTutorial,
  _GotoBattleTutorialEffects,
  _GoToBattleSoftTutorial,
  // The way back.
  _backButtonTapToBack,
  _backButtonFlashAndHighlight,
  _ChestOpeningTutorial,
  // Gifts, missions and videos.
  _victoryGiftTutorialStep1,
  _victoryGiftAvailableTip,
  _killTaskGoToBattleHandTip,
  _missionButtonHandTip,
  _missionRewardHandTip,
  _supplyButtonTapToCheck,
  _supplyButtonFlashAndHighlight,
  _adsButtonHandTip,
  // Leagues.
  _leagueAtGarageHandTip,
  _segmentCompetitionAtGarageHandTip,
  _leagueAtSideBarHandTip,
  _segmentCompetitionAtSideBarHandTip,
  _leagueAtLeagueWindowStep1HandTip,
  _segmentCompetitionAtSCWindowStep1HandTip,
  // Upgrades and the tech tree.
  _patterAndDecalTutorials,
  _upgradeHandTip,
  _upgradeTankTurretTutorialObject,
  _upgradeTankMuzzleTutorialObject,
  _upgradePartsTip,
  _techTreeAtTechStoreStep1HandTip,
  _techTreeAtTechStoreStep2HandTip,
  // The troop and its factory.
  _troopLetPlayAtGarageOne,
  _troopLetPlayAtGarageTwo,
  _troopLetPlayAtGarageThree,
  _troopEditorSlotHandTipOne,
  _troopEditorSlotHandTipTwo,
  _troopEditorSlotHandTipThree,
  _troopEditorsSaveHandTip,
  _buildFactoryHandTip,
  _buildFactoryConfirmHandTip,
  // Commanders.
  _commanderButtonHandTip,
  _commanderUnlockButtonHandTip,
  _commanderUpgradeButtonHandTip,
  _commanderTankUpgradeHandTip,
  _commanderTankUpgradeHandTip2,
  _commanderTankUpgradeHandTipFinish,
  // Clans and the two games of luck.
  _legionTutorialStep1,
  _legionTutorialStep2,
  _socialTipsAtGarageHandTip,
  _freeGashaponHandTip,
  _towerOfFortuneIconHandTip,
  _towerOfFortunePlayHandTip,
};

// A part of a window of the menus, as `ui::FindPart` finds it.
struct GuideControl {
  std::string_view window, part;

  // Null while the window has not been built.
  SceneObject* Find() const;
};

enum class GuideTipKind {
  Hand,
  HomeHand,    // Belongs to the home screen: last popups wait while it is shown.
  Frame,       // A glowing frame in place of the hand.
  LastingHand  // A change of the screen does not hide it.
};

struct GuideTipLook {
  GuideTip tip;
  GuideControl control;
  std::string_view text = {};  // A text key. Without one there is no bubble.
  GuideTipKind kind = GuideTipKind::Hand;
};

std::span<const GuideTipLook> GuideTipLooks();
const GuideTipLook& LookOf(GuideTip tip);
// Where the button of an unlocked feature stands; empty for a feature without one.
GuideControl ButtonOf(UnlockType feature);
