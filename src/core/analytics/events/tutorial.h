// How far new players get. The tutorial was redesigned in the versions 1.0.34 and 1.0.72, and each
// design has its own funnel. A step is recorded once for each installation.
#pragma once

#include "core/analytics/event.h"

namespace Analytics {

// A step of the first funnel. Calling the constant passes its name to LogEventNewTutorial and does
// nothing else, so the constant can be renamed freely, while the string in braces is what gets
// recorded.
struct FirstFunnelStep {
  Text name;
  void operator()() const { LogEventNewTutorial(name); }
};

// A step of the later funnel. It has no link back to the earlier one: called directly it records
// only here, while calling an earlier step that names it as twin records both.
struct Funnel72Step {
  Text name;
  void operator()() const { LogEventNewTutorial_72(name); }
};

// A step of the earlier funnel that can carry its newer counterpart along. Calling FinishLoading,
// for example, logs V6_FinishLoading and then V6_FinishLoading_v72, so such a moment needs just
// the one call.
struct Funnel34Step {
  Text name;
  // Null by default, which ends the call after the earlier funnel. The step does not own its
  // target, which must outlive it; the targets below are namespace constants and last for the
  // whole program.
  const Funnel72Step* twin = nullptr;  // The same moment in the newer funnel.
  void operator()() const;
};

// The first connection and the account.
inline constexpr Funnel34Step SendOnEnterConnectionScreenTutorial{"OnEnterConnectionScreen"};
// The connection and account steps leave twin null, so they reach the earlier funnel alone.
inline constexpr Funnel34Step SendClientStartupStartedTutorial{"ClientStartupStarted"};
inline constexpr Funnel34Step SendOnConnectionAttemptTutorial{"OnConnectionAttempt"};
inline constexpr Funnel34Step SendOnConnectionSuccessTutorial{"OnConnectionSuccess"};
inline constexpr Funnel34Step SuccessConnectToServerTutorial{"SuccessToConnectToServer"};
inline constexpr Funnel34Step SuccessConnectToMetagameTutorial{"SuccessConnectToMetagame"};
inline constexpr Funnel34Step FailedToConnectToMetagameTutorial{"FailedToConnectToMetagame"};
inline constexpr Funnel34Step ConnectedToMetagameTutorial{"ConnectedToMetagameTutorial"};
inline constexpr Funnel34Step SendConnectionStateConnectedTutorial{"ConnectionStateConnected"};
inline constexpr Funnel34Step SendCreateUserStartTutorial{"CreateUserStart"};
inline constexpr Funnel34Step SendCreateUserEndTutorial{"CreateUserEnd"};
inline constexpr Funnel34Step SendCreateUserErrorTutorial{"CreateUserError"};
inline constexpr Funnel34Step SendGotUserProfileTutorial{"GotUserProfileTutorial"};
inline constexpr Funnel34Step SendStartGetUser{"StartGetUser"};
inline constexpr Funnel34Step SendEndGetUser{"EndGetUser"};
inline constexpr Funnel34Step SendSucceededGetUser{"SucceededGetUser"};
inline constexpr Funnel34Step SendSucceededGetprofile{"SucceededGetprofile"};
inline constexpr Funnel34Step SendFailedGetUser{"FailedGetUser"};
inline constexpr Funnel34Step SendEndGotUserProfileTutorial{"EndGotUserProfileTutorial"};
inline constexpr Funnel34Step SendStartInitializeUserProfile{"StartInitializeUserProfile"};
inline constexpr Funnel34Step SendEndInitializeUserProfile{"EndInitializeUserProfile"};

// Onboarding, in the later numbering.
inline constexpr Funnel72Step StartLoadingOffline{"V1_Loading_v72"};
// These stand before the earlier numbering because its steps take their addresses. As inline
// constants they have one address in the whole program.
inline constexpr Funnel72Step FinishLoadingOffline{"V2_FinishLoading_v72"};
inline constexpr Funnel72Step FinishOfflineTeching{"V3_GetTutorialTank_v72"};
inline constexpr Funnel72Step SkipOfflineTeaching{"V4_SkipTutorial_v72"};
inline constexpr Funnel72Step EnterGameLoading{"V5_Loading_v72"};
inline constexpr Funnel72Step TheMainScreenIsDisplayed{"V6_FinishLoading_v72"};
inline constexpr Funnel72Step ClickButtonEnterFirstBattle{"V7_EnterBattle1_v72"};
inline constexpr Funnel72Step FinsihFirstBattle{"V8_FinishBattle1_v72"};
inline constexpr Funnel72Step ClaimChestReward{"V9_ClaimBJX2_v72"};
inline constexpr Funnel72Step FinishUpgradePart{"V10_FinishUpgrading_v72"};
// Has no counterpart below: V11-1_BackToHomepage of the earlier funnel does not name it as twin,
// so this step has to be called directly to be recorded.
inline constexpr Funnel72Step BackMainMenu{"V11_BackToHome_v72"};
inline constexpr Funnel72Step FinishAddItem{"V12_AddTools_v72"};
inline constexpr Funnel72Step EnterSecondBattle{"V13_EnterBattle2_v72"};
inline constexpr Funnel72Step FinishSecondBattle{"V14_FinishBattle2_v72"};
// Also without a counterpart below, so it needs a direct call. It takes V15, which puts battle 3
// at V16 and V17.
inline constexpr Funnel72Step FinishMissionTutorial{"V15_FinishMissionGuide_v72"};
// From here the numbers follow a rule: battle n is entered at V(2n+10) and finished at V(2n+11),
// so battle 4 has V18 and V19.
inline constexpr Funnel72Step EnterThirdBattle{"V16_EnterBattle3_v72"};
inline constexpr Funnel72Step FinishThirdBatlte{"V17_FinishBattle3_v72"};
inline constexpr Funnel72Step EnterFourthBattle{"V18_EnterBattle4_v72"};
inline constexpr Funnel72Step FinishFourthBatlte{"V19_FinishBattle4_v72"};
inline constexpr Funnel72Step EnterFifthBattle{"V20_EnterBattle5_v72"};
inline constexpr Funnel72Step FinishFifthBatlte{"V21_FinishBattle5_v72"};
inline constexpr Funnel72Step EnterSixthBattle{"V22_EnterBattle6_v72"};
inline constexpr Funnel72Step FinishSixthBatlte{"V23_FinishBattle6_v72"};
inline constexpr Funnel72Step EnterSeventhBattle{"V24_EnterBattle7_v72"};
inline constexpr Funnel72Step FinishSeventhBatlte{"V25_FinishBattle7_v72"};

// Onboarding, in the earlier numbering.
inline constexpr Funnel34Step StartLoadOfflineTutorialScene{"V1_Loading", &StartLoadingOffline};
// Steps V1 to V9 have the same number in both funnels, so up to there the twin's name differs just
// by the _v72 ending.
inline constexpr Funnel34Step OfflineTutorialSceneLoadCompleted{"V2_FinishLoading",
                                                                &FinishLoadingOffline};
inline constexpr Funnel34Step ClainTankTutorial{"V3_GetTutorialTank", &FinishOfflineTeching};
inline constexpr Funnel34Step SkipTutorial{"V4_SkipTutorial", &SkipOfflineTeaching};
inline constexpr Funnel34Step StartLoading{"V5_Loading", &EnterGameLoading};
inline constexpr Funnel34Step FinishLoading{"V6_FinishLoading", &TheMainScreenIsDisplayed};
// Recorded as entering battle 1, and its twin is the click on the button, so it belongs before the
// battle and not at its end. The end is FinishFirstBattleNewTutorial below.
inline constexpr Funnel34Step FinishFirstBattleButtonClick{"V7_EnterBattle1",
                                                           &ClickButtonEnterFirstBattle};
inline constexpr Funnel34Step FinishFirstBattleNewTutorial{"V8_FinishBattle1", &FinsihFirstBattle};
inline constexpr Funnel34Step FinishClainChest{"V9_ClaimBJX2", &ClaimChestReward};
// V10, V11 and V11-1 have no twin, so these calls add nothing to the newer funnel.
inline constexpr Funnel34Step FinishWearTotemFinish{"V10_WearTotem"};
inline constexpr Funnel34Step FinishEquippedWear2Finish{"V11_WearGraffiti"};
inline constexpr Funnel34Step FinishEquippedWear2FinishBackHome{"V11-1_BackToHomepage"};
// The two numberings part here: V12 goes with V10_FinishUpgrading_v72, two lower.
inline constexpr Funnel34Step FinishPartUpgradeFinish{"V12_FinishUpgrading", &FinishUpgradePart};
// V13 goes with V12, then V14 with V13 and V15 with V14. The gap is down to one because the newer
// funnel counts V11_BackToHome_v72 in between.
inline constexpr Funnel34Step FinishCardItemAdd{"V13_AddTools", &FinishAddItem};
inline constexpr Funnel34Step FinishEnterSecondBattle{"V14_EnterBattle2", &EnterSecondBattle};
inline constexpr Funnel34Step FinishEndSecondBattle{"V15_FinishBattle2", &FinishSecondBattle};
// V16 and V17 have no twin. The newer funnel has one step of its own here,
// V15_FinishMissionGuide_v72, so the gap grows back to two.
inline constexpr Funnel34Step FinishFiveVictories{"V16_Finish5Victories"};
inline constexpr Funnel34Step FinishUnlockTeamMode{"V17_OpenTeamMode"};
// From battle 3 to battle 7 the twin is two lower: V18 goes with V16_EnterBattle3_v72, and V27 at
// the end with V25_FinishBattle7_v72. When steps are added, keep each twin on the same battle.
inline constexpr Funnel34Step FinishEnterThirdBattle{"V18_EnterBattle3", &EnterThirdBattle};
inline constexpr Funnel34Step FinishEndThirdBattle{"V19_FinishBattle3", &FinishThirdBatlte};
inline constexpr Funnel34Step FinishEnterFourBattle{"V20_EnterBattle4", &EnterFourthBattle};
inline constexpr Funnel34Step FinishEndFourBattle{"V21_FinishBattle4", &FinishFourthBatlte};
inline constexpr Funnel34Step FinishEnterFifthBattle{"V22_EnterBattle5", &EnterFifthBattle};
inline constexpr Funnel34Step FinishEndFifthBattle{"V23_FinishBattle5", &FinishFifthBatlte};
inline constexpr Funnel34Step FinishEnterSixthBattle{"V24_EnterBattle6", &EnterSixthBattle};
inline constexpr Funnel34Step FinishEndSixthBattle{"V25_FinishBattle6", &FinishSixthBatlte};
inline constexpr Funnel34Step FinishEnterSeventhBattle{"V26_EnterBattle7", &EnterSeventhBattle};
inline constexpr Funnel34Step FinishEndSeventhBattle{"V27_FinishBattle7", &FinishSeventhBatlte};

// The first battle and its chest.
inline constexpr Funnel34Step FirstBattleSettlementPopNewTutorial{
    "FirstBattleSettlementPopNewTutorial"};
// The names in this group have no V number and no twin. They log details around the first battle's
// end beside the numbered steps, so calling one does not stand in for a numbered step.
inline constexpr Funnel34Step FinishFirstBattleClickGoOnButton{"FinishFirstBattleClickGoOnButton"};
inline constexpr Funnel34Step FinishRecordPopClose{"FinishRecordPopClose"};
inline constexpr Funnel34Step FirstBattleEndRewardResultPopOpen{
    "FirstBattleEndRewardResultPopOpen"};
inline constexpr Funnel34Step FirstBattleEndRewardResultPopClose{
    "FirstBattleEndRewardResultPopClose"};
inline constexpr Funnel34Step FinishFirstBattleClickBackMainMenu{
    "FinishFirstBattleClickBackMainMenu"};
inline constexpr Funnel34Step FinishBackHomeStart{"FinishBackHomeStart"};
inline constexpr Funnel34Step FinishBackHomeEnd{"FinishBackHomeEnd"};
inline constexpr Funnel34Step FinsihUnlockChestPopActive{"FinsihUnlockChestPopActive"};
inline constexpr Funnel34Step FinishClickChestSlot{"FinishClickChestSlot"};
inline constexpr Funnel34Step FinishClickOpenChestActive{"FinishClickOpenChestActive"};
inline constexpr Funnel34Step FinishClickOpenChest{"FinishClickOpenChest"};
inline constexpr Funnel34Step TutorialPeriodClickBattle{"TutorialPeriodClickBattle"};
// The claim and its success are separate steps, and the second has to be called on its own.
inline constexpr Funnel34Step TutorialPeriodClianChest{"TutorialPeriodClianChest"};
inline constexpr Funnel34Step TutorialPeriodClainChestSuccess{"TutorialPeriodClainChestSuccess"};

// The garage's tutorials.
inline constexpr FirstFunnelStep MetagameTutorial23{"MetagameTutorial21_NewFreeEnergy"};
// The number in a constant need not match the recorded one: MetagameTutorial26, 27 and 28 all
// record names that begin with MetagameTutorial24, and 23 records 21. Go by the string when
// looking for a step in the reports.
inline constexpr FirstFunnelStep MetagameTutorial26{"MetagameTutorial24_NewDialogJoinClan"};
inline constexpr FirstFunnelStep MetagameTutorial27{"MetagameTutorial24_NewOpenClan1"};
inline constexpr FirstFunnelStep MetagameTutorial28{"MetagameTutorial24_NewOpenClan2"};
inline constexpr FirstFunnelStep FinishUpgradeNewTutorial{"Start7_FinishUpgradeNewTutorial"};
inline constexpr FirstFunnelStep FinishPowerUpsTutorial{"Start10_FinishPowerUpNewTutorial"};
inline constexpr FirstFunnelStep FinishBattleFieldNewTutorial{
    "Start11_FinishBattleFieldNewTutorial"};
// Records a daily check-in under Start12. FinishDailyCheckInNewTutorial further down records a
// Tank_ name, so the two stay distinct.
inline constexpr FirstFunnelStep FinishDailyMissionNewTutorial{
    "Start12_FinishDailyCheckInNewTutorial"};
inline constexpr FirstFunnelStep FinishEditUserNewTutorial{"Start13_FinishEditUserNewTutorial"};
inline constexpr FirstFunnelStep EndOfTheFirstLevel{"Start14_PassLevel1"};
// The click and the beginning of level 2 are both recorded as StartLevel2 and differ by the
// number, 15 and 16.
inline constexpr FirstFunnelStep SecondBattleClickStartButton{"Start15_StartLevel2"};
inline constexpr FirstFunnelStep TheSecondLevelBegins{"Start16_StartLevel2"};
// Beginning and passing share a number from level 2 on, so 16 and 17 each appear twice, and the
// full string tells the steps apart.
inline constexpr FirstFunnelStep EndOfTheSecondLevel{"Start16_PassLevel2"};
inline constexpr FirstFunnelStep TheThirdLevelBegins{"Start17_StartLevel3"};
inline constexpr FirstFunnelStep EndOfTheThirdLevel{"Start17_PassLevel3"};
inline constexpr FirstFunnelStep FinishInventoryConsumeTutorial{
    "Tank_FinishInventoryConsumeNewTutorial"};
inline constexpr FirstFunnelStep FinishInventoryTutorial{"Tank_FinishInventoryNewTutorial"};
inline constexpr FirstFunnelStep FinishTroopNewTutorial{"Tank_FinishTroopNewTutorial"};
inline constexpr FirstFunnelStep FinishBattlePackTutorial{"Tank_FinishBattlePackNewTutorial"};
inline constexpr FirstFunnelStep FinishAmmoTutorial{"Tank_FinishAmmoNewTutorial"};
inline constexpr FirstFunnelStep FinishTroop3NewTutorial{"Tank_FinishTroop3NewTutorial"};
inline constexpr FirstFunnelStep FinishTechUnlockNewTutorial{"Tank_FinishTechUnlockNewTutorial"};
inline constexpr FirstFunnelStep FinishBuyTankNewTutorial{"Tank_FinishBuyTankNewTutorial"};
inline constexpr FirstFunnelStep FinishGameModelNewTutorial{"Tank_FinishGameModelNewTutorial"};
inline constexpr FirstFunnelStep FinishVipClubNewTutorial{"Tank_FinishVipClubNewTutorial"};
inline constexpr FirstFunnelStep FinishTournamentNewTutorial{"Tank_FinishTournamentNewTutorial"};
inline constexpr FirstFunnelStep FinishMilitaryMeritNewTutorial{
    "Tank_FinishMilitaryMeritNewTutorial"};
inline constexpr FirstFunnelStep FinishDailyCheckInNewTutorial{
    "Tank_FinishDailyCheckInNewTutorial"};

// Pairs an event name with the name of its one Text parameter, step_name. Unlike the funnel steps
// above, one constant can serve many steps.
inline constexpr ServiceEvent<Text> SendTutorialThinkingLogEvent{"guide_complete", {"step_name"}};
inline constexpr ServiceEvent<Text> SendTutorialThinkingLogEventFor72{"72new_guide_complete",
                                                                      {"72new_step_name"}};

// These hold no event name. They are constants without an initializer, so Silent must stay a type
// that allows this, with no member left uninitialized. ClickSkipTutorial is one of them, whereas
// SkipTutorial above records V4_SkipTutorial.
inline constexpr Silent StartTutorial, TutorialStep0, TutorialStep1, TutorialStep2, TutorialStep3,
    TutorialStep4, FinishTutorial, StartBattleTutorial, TutorialBattleStep0, TutorialBattleStep1,
    TutorialBattleEnterScope, TutorialBattleExitScope, FinishBattleTutorial, ClickSkipTutorial;

// The numbers missing from this list, 23, 26, 27 and 28, are the ones that have a recorded name
// above. To record another, take it out of here, since a name can be defined just once.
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

// TheFirstLevelBegins has no recorded name, while levels 2 and 3 record their beginning. The same
// goes for FinishTroop1Tutorial and FinishTroop2Tutorial beside FinishTroop3NewTutorial.
inline constexpr Silent FinishTechTreeTutorial, FinishTankPartUpgradeTutorial, FinishTanksTutorial,
    FinishTroop1Tutorial, FinishTroop2Tutorial, FinishChestsNewTutorial, FinishPatternNewTutorial,
    FinishBattleToolsUsing, FinishSecondUpgrade, FinishVipGuide, FinishBulletGuide,
    TheFirstLevelBegins;

// The recorded steps for creating a user are SendCreateUserStartTutorial and
// SendCreateUserEndTutorial above, not the two similar names here.
inline constexpr Silent FailedToConnectToServerTutorial, SendConnectingUrlTutorial,
    SendCreateUserStartThinkingLogEvent, SendCreateUserEndThinkingLogEvent;

}  // namespace Analytics
