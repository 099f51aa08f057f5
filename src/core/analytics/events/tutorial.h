// The tutorial funnels: how far new players get. Each step is recorded once for each installation.
#pragma once

#include "core/analytics/event.h"

namespace Analytics {

struct OldStep {
  Text name;
  void operator()() const { LogEventNewTutorial(name); }
};

struct Step72 {
  Text name;
  void operator()() const { LogEventNewTutorial_72(name); }
};

struct Step34 {
  Text name;
  const Step72* twin = nullptr;  // The same moment in the other numbering.
  void operator()() const;
};

// The first connection and the account.
inline constexpr Step34 SendOnEnterConnectionScreenTutorial{"OnEnterConnectionScreen"};
inline constexpr Step34 SendClientStartupStartedTutorial{"ClientStartupStarted"};
inline constexpr Step34 SendOnConnectionAttemptTutorial{"OnConnectionAttempt"};
inline constexpr Step34 SendOnConnectionSuccessTutorial{"OnConnectionSuccess"};
inline constexpr Step34 SuccessConnectToServerTutorial{"SuccessToConnectToServer"};
inline constexpr Step34 SuccessConnectToMetagameTutorial{"SuccessConnectToMetagame"};
inline constexpr Step34 FailedToConnectToMetagameTutorial{"FailedToConnectToMetagame"};
inline constexpr Step34 ConnectedToMetagameTutorial{"ConnectedToMetagameTutorial"};
inline constexpr Step34 SendConnectionStateConnectedTutorial{"ConnectionStateConnected"};
inline constexpr Step34 SendCreateUserStartTutorial{"CreateUserStart"};
inline constexpr Step34 SendCreateUserEndTutorial{"CreateUserEnd"};
inline constexpr Step34 SendCreateUserErrorTutorial{"CreateUserError"};
inline constexpr Step34 SendGotUserProfileTutorial{"GotUserProfileTutorial"};
inline constexpr Step34 SendStartGetUser{"StartGetUser"};
inline constexpr Step34 SendEndGetUser{"EndGetUser"};
inline constexpr Step34 SendSucceededGetUser{"SucceededGetUser"};
inline constexpr Step34 SendSucceededGetprofile{"SucceededGetprofile"};
inline constexpr Step34 SendFailedGetUser{"FailedGetUser"};
inline constexpr Step34 SendEndGotUserProfileTutorial{"EndGotUserProfileTutorial"};
inline constexpr Step34 SendStartInitializeUserProfile{"StartInitializeUserProfile"};
inline constexpr Step34 SendEndInitializeUserProfile{"EndInitializeUserProfile"};

// Onboarding, in the later numbering.
inline constexpr Step72 StartLoadingOffline{"V1_Loading_v72"};
inline constexpr Step72 FinishLoadingOffline{"V2_FinishLoading_v72"};
inline constexpr Step72 FinishOfflineTeching{"V3_GetTutorialTank_v72"};
inline constexpr Step72 SkipOfflineTeaching{"V4_SkipTutorial_v72"};
inline constexpr Step72 EnterGameLoading{"V5_Loading_v72"};
inline constexpr Step72 TheMainScreenIsDisplayed{"V6_FinishLoading_v72"};
inline constexpr Step72 ClickButtonEnterFirstBattle{"V7_EnterBattle1_v72"};
inline constexpr Step72 FinsihFirstBattle{"V8_FinishBattle1_v72"};
inline constexpr Step72 ClaimChestReward{"V9_ClaimBJX2_v72"};
inline constexpr Step72 FinishUpgradePart{"V10_FinishUpgrading_v72"};
inline constexpr Step72 BackMainMenu{"V11_BackToHome_v72"};
inline constexpr Step72 FinishAddItem{"V12_AddTools_v72"};
inline constexpr Step72 EnterSecondBattle{"V13_EnterBattle2_v72"};
inline constexpr Step72 FinishSecondBattle{"V14_FinishBattle2_v72"};
inline constexpr Step72 FinishMissionTutorial{"V15_FinishMissionGuide_v72"};
inline constexpr Step72 EnterThirdBattle{"V16_EnterBattle3_v72"};
inline constexpr Step72 FinishThirdBatlte{"V17_FinishBattle3_v72"};
inline constexpr Step72 EnterFourthBattle{"V18_EnterBattle4_v72"};
inline constexpr Step72 FinishFourthBatlte{"V19_FinishBattle4_v72"};
inline constexpr Step72 EnterFifthBattle{"V20_EnterBattle5_v72"};
inline constexpr Step72 FinishFifthBatlte{"V21_FinishBattle5_v72"};
inline constexpr Step72 EnterSixthBattle{"V22_EnterBattle6_v72"};
inline constexpr Step72 FinishSixthBatlte{"V23_FinishBattle6_v72"};
inline constexpr Step72 EnterSeventhBattle{"V24_EnterBattle7_v72"};
inline constexpr Step72 FinishSeventhBatlte{"V25_FinishBattle7_v72"};

// Onboarding, in the earlier numbering.
inline constexpr Step34 StartLoadOfflineTutorialScene{"V1_Loading", &StartLoadingOffline};
inline constexpr Step34 OfflineTutorialSceneLoadCompleted{"V2_FinishLoading",
                                                          &FinishLoadingOffline};
inline constexpr Step34 ClainTankTutorial{"V3_GetTutorialTank", &FinishOfflineTeching};
inline constexpr Step34 SkipTutorial{"V4_SkipTutorial", &SkipOfflineTeaching};
inline constexpr Step34 StartLoading{"V5_Loading", &EnterGameLoading};
inline constexpr Step34 FinishLoading{"V6_FinishLoading", &TheMainScreenIsDisplayed};
inline constexpr Step34 FinishFirstBattleButtonClick{"V7_EnterBattle1",
                                                     &ClickButtonEnterFirstBattle};
inline constexpr Step34 FinishFirstBattleNewTutorial{"V8_FinishBattle1", &FinsihFirstBattle};
inline constexpr Step34 FinishClainChest{"V9_ClaimBJX2", &ClaimChestReward};
inline constexpr Step34 FinishWearTotemFinish{"V10_WearTotem"};
inline constexpr Step34 FinishEquippedWear2Finish{"V11_WearGraffiti"};
inline constexpr Step34 FinishEquippedWear2FinishBackHome{"V11-1_BackToHomepage"};
inline constexpr Step34 FinishPartUpgradeFinish{"V12_FinishUpgrading", &FinishUpgradePart};
inline constexpr Step34 FinishCardItemAdd{"V13_AddTools", &FinishAddItem};
inline constexpr Step34 FinishEnterSecondBattle{"V14_EnterBattle2", &EnterSecondBattle};
inline constexpr Step34 FinishEndSecondBattle{"V15_FinishBattle2", &FinishSecondBattle};
inline constexpr Step34 FinishFiveVictories{"V16_Finish5Victories"};
inline constexpr Step34 FinishUnlockTeamMode{"V17_OpenTeamMode"};
inline constexpr Step34 FinishEnterThirdBattle{"V18_EnterBattle3", &EnterThirdBattle};
inline constexpr Step34 FinishEndThirdBattle{"V19_FinishBattle3", &FinishThirdBatlte};
inline constexpr Step34 FinishEnterFourBattle{"V20_EnterBattle4", &EnterFourthBattle};
inline constexpr Step34 FinishEndFourBattle{"V21_FinishBattle4", &FinishFourthBatlte};
inline constexpr Step34 FinishEnterFifthBattle{"V22_EnterBattle5", &EnterFifthBattle};
inline constexpr Step34 FinishEndFifthBattle{"V23_FinishBattle5", &FinishFifthBatlte};
inline constexpr Step34 FinishEnterSixthBattle{"V24_EnterBattle6", &EnterSixthBattle};
inline constexpr Step34 FinishEndSixthBattle{"V25_FinishBattle6", &FinishSixthBatlte};
inline constexpr Step34 FinishEnterSeventhBattle{"V26_EnterBattle7", &EnterSeventhBattle};
inline constexpr Step34 FinishEndSeventhBattle{"V27_FinishBattle7", &FinishSeventhBatlte};

// The first battle and its chest.
inline constexpr Step34 FirstBattleSettlementPopNewTutorial{"FirstBattleSettlementPopNewTutorial"};
inline constexpr Step34 FinishFirstBattleClickGoOnButton{"FinishFirstBattleClickGoOnButton"};
inline constexpr Step34 FinishRecordPopClose{"FinishRecordPopClose"};
inline constexpr Step34 FirstBattleEndRewardResultPopOpen{"FirstBattleEndRewardResultPopOpen"};
inline constexpr Step34 FirstBattleEndRewardResultPopClose{"FirstBattleEndRewardResultPopClose"};
inline constexpr Step34 FinishFirstBattleClickBackMainMenu{"FinishFirstBattleClickBackMainMenu"};
inline constexpr Step34 FinishBackHomeStart{"FinishBackHomeStart"};
inline constexpr Step34 FinishBackHomeEnd{"FinishBackHomeEnd"};
inline constexpr Step34 FinsihUnlockChestPopActive{"FinsihUnlockChestPopActive"};
inline constexpr Step34 FinishClickChestSlot{"FinishClickChestSlot"};
inline constexpr Step34 FinishClickOpenChestActive{"FinishClickOpenChestActive"};
inline constexpr Step34 FinishClickOpenChest{"FinishClickOpenChest"};
inline constexpr Step34 TutorialPeriodClickBattle{"TutorialPeriodClickBattle"};
inline constexpr Step34 TutorialPeriodClianChest{"TutorialPeriodClianChest"};
inline constexpr Step34 TutorialPeriodClainChestSuccess{"TutorialPeriodClainChestSuccess"};

// The garage's tutorials.
inline constexpr OldStep MetagameTutorial23{"MetagameTutorial21_NewFreeEnergy"};
inline constexpr OldStep MetagameTutorial26{"MetagameTutorial24_NewDialogJoinClan"};
inline constexpr OldStep MetagameTutorial27{"MetagameTutorial24_NewOpenClan1"};
inline constexpr OldStep MetagameTutorial28{"MetagameTutorial24_NewOpenClan2"};
inline constexpr OldStep FinishUpgradeNewTutorial{"Start7_FinishUpgradeNewTutorial"};
inline constexpr OldStep FinishPowerUpsTutorial{"Start10_FinishPowerUpNewTutorial"};
inline constexpr OldStep FinishBattleFieldNewTutorial{"Start11_FinishBattleFieldNewTutorial"};
inline constexpr OldStep FinishDailyMissionNewTutorial{"Start12_FinishDailyCheckInNewTutorial"};
inline constexpr OldStep FinishEditUserNewTutorial{"Start13_FinishEditUserNewTutorial"};
inline constexpr OldStep EndOfTheFirstLevel{"Start14_PassLevel1"};
inline constexpr OldStep SecondBattleClickStartButton{"Start15_StartLevel2"};
inline constexpr OldStep TheSecondLevelBegins{"Start16_StartLevel2"};
inline constexpr OldStep EndOfTheSecondLevel{"Start16_PassLevel2"};
inline constexpr OldStep TheThirdLevelBegins{"Start17_StartLevel3"};
inline constexpr OldStep EndOfTheThirdLevel{"Start17_PassLevel3"};
inline constexpr OldStep FinishInventoryConsumeTutorial{"Tank_FinishInventoryConsumeNewTutorial"};
inline constexpr OldStep FinishInventoryTutorial{"Tank_FinishInventoryNewTutorial"};
inline constexpr OldStep FinishTroopNewTutorial{"Tank_FinishTroopNewTutorial"};
inline constexpr OldStep FinishBattlePackTutorial{"Tank_FinishBattlePackNewTutorial"};
inline constexpr OldStep FinishAmmoTutorial{"Tank_FinishAmmoNewTutorial"};
inline constexpr OldStep FinishTroop3NewTutorial{"Tank_FinishTroop3NewTutorial"};
inline constexpr OldStep FinishTechUnlockNewTutorial{"Tank_FinishTechUnlockNewTutorial"};
inline constexpr OldStep FinishBuyTankNewTutorial{"Tank_FinishBuyTankNewTutorial"};
inline constexpr OldStep FinishGameModelNewTutorial{"Tank_FinishGameModelNewTutorial"};
inline constexpr OldStep FinishVipClubNewTutorial{"Tank_FinishVipClubNewTutorial"};
inline constexpr OldStep FinishTournamentNewTutorial{"Tank_FinishTournamentNewTutorial"};
inline constexpr OldStep FinishMilitaryMeritNewTutorial{"Tank_FinishMilitaryMeritNewTutorial"};
inline constexpr OldStep FinishDailyCheckInNewTutorial{"Tank_FinishDailyCheckInNewTutorial"};

inline constexpr ServiceEvent<Text> SendTutorialThinkingLogEvent{"guide_complete", {"step_name"}};
inline constexpr ServiceEvent<Text> SendTutorialThinkingLogEventFor72{"72new_guide_complete",
                                                                      {"72new_step_name"}};

inline constexpr Silent StartTutorial, TutorialStep0, TutorialStep1, TutorialStep2, TutorialStep3,
    TutorialStep4, FinishTutorial, StartBattleTutorial, TutorialBattleStep0, TutorialBattleStep1,
    TutorialBattleEnterScope, TutorialBattleExitScope, FinishBattleTutorial, ClickSkipTutorial;

inline constexpr Silent MetagameTutorial1, MetagameTutorial2, MetagameTutorial3, MetagameTutorial4,
    MetagameTutorial5, MetagameTutorial6, MetagameTutorial7, MetagameTutorial8, MetagameTutorial9,
    MetagameTutorial10, MetagameTutorial11, MetagameTutorial12, MetagameTutorial13,
    MetagameTutorial14, MetagameTutorial15, MetagameTutorial16, MetagameTutorial17,
    MetagameTutorial18, MetagameTutorial19, MetagameTutorial20, MetagameTutorial21,
    MetagameTutorial22, MetagameTutorial24, MetagameTutorial25, MetagameTutorial29,
    MetagameTutorial30, MetagameTutorial31, MetagameTutorial32, MetagameTutorial33,
    MetagameTutorial34, MetagameTutorial35, MetagameTutorial36, MetagameTutorial37,
    MetagameTutorial38, MetagameTutorial39, MetagameTutorial40, MetagameTutorial41,
    MetagameTutorial42, MetagameTutorial43, MetagameTutorial44, MetagameTutorial45,
    MetagameTutorial46, MetagameTutorial47, MetagameTutorial48, MetagameTutorial49,
    MetagameTutorialTechTree;

inline constexpr Silent NewTutorialRenamingStep1, NewTutorialUpgradePartsStep1,
    NewTutorialUpgradePartsStep2, NewTutorialUpgradePartsStep3, NewTutorialUpgradePartsStep4,
    NewTutorialUpgradePartsStep5, NewTutorialUpgradePartsStep6, NewTutorialPatternStep1,
    NewTutorialPatternStep2, NewTutorialPatternStep3, NewTutorialPatternStep4,
    NewTutorialPatternStep5, NewTutorialPatternStep6, NewTutorialBattleStep1,
    NewTutorialBattleStep2, NewTutorialBattleStep3, NewTutorialBattleStep4, NewTutorialBattleStep5,
    NewTutorialBattleStep6, NewTutorialBattleStep7, NewTutorialBattleStep8,
    NewTutorialNoviceChestStep1, NewTutorialNoviceChestStep2, NewTutorialNoviceChestStep3,
    NewTutorialNoviceChestStep4, NewTutorialNoviceChestStep5, SendNewTutorialThinkingLogEvent;

inline constexpr Silent FinishTechTreeTutorial, FinishTankPartUpgradeTutorial, FinishTanksTutorial,
    FinishTroop1Tutorial, FinishTroop2Tutorial, FinishChestsNewTutorial, FinishPatternNewTutorial,
    FinishBattleToolsUsing, FinishSecondUpgrade, FinishVipGuide, FinishBulletGuide,
    TheFirstLevelBegins;

inline constexpr Silent FailedToConnectToServerTutorial, SendConnectingUrlTutorial,
    SendCreateUserStartThinkingLogEvent, SendCreateUserEndThinkingLogEvent;

}  // namespace Analytics
