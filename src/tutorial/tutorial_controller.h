#pragma once

#include <array>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "app/managers.h"
#include "core/definitions/def.h"
#include "core/tasks/lock.h"
#include "core/tasks/task.h"
#include "data/fwd.h"
#include "data/store/order.h"
#include "engine/time/clock.h"
#include "engine/world/routine.h"
#include "profile/fwd.h"
#include "tutorial/guidance/guide_tip.h"
#include "tutorial/tutorial_type.h"
#include "ui/fwd.h"
#include "ui/screens/dismiss_guard.h"

class BuyablePartUpgrade;
class IdentifiedDefinition;
class TankStatusBar;
class TowerOfFortuneRightBarButton;
class TutorialOverlay;
enum class LeaderboardTabs;
enum class ModeCardType;
enum class TankPartName;
enum class TutorialPhase;
enum class UIAttrType;

// Runs the tutorial of the garage: whenever a screen is shown, it takes away what pointed at the
// last one, and starts the flows of the new one. A flow is a routine that waits for its turn,
// points at a control, and records what the player has seen. It lives with the garage. See
// docs/tutorial.md.
class TutorialController final : public Component {
 public:
  // The beginnings of keys in the settings; each is followed by the player's `PublicGUID`. The
  // first holds the battle count at the last feature tutorial. The others hold 1 once the player
  // has risen in rank, or into a higher league.
  static constexpr std::string_view TriggeredTutorialKey = "TRIGGERED_TUTORIAL_";
  static constexpr std::string_view TriggeredTutorialRankChangedKey =
      "TRIGGERED_TUTORIAL_RANKCHANGED_";
  static constexpr std::string_view TriggeredTutorialSegmentCompetitionChangedKey =
      "TRIGGERED_TUTORIAL_SEGMENTCOMPETITIONCHANGED_";

  // Stops all flows and starts those of this screen.
  void OnScreenShown(GameScreen::UIScreen& screen);
  void OnScreenHidden(GameScreen::UIScreen& screen);
  // Starts the first flow of the home screen that is due.
  Routine StartTutorialsAtGarage();
  void TankAdvisorBattleHint();
  // Announces a feature that has just been unlocked, in the popup queue if `isPopup` is set. Both
  // callbacks may be empty.
  Routine UnlockWindowAnim(UnlockType unlockType, std::function<void()> action, bool isPopup,
                           std::function<void(GameScreen::Window&)> closeAction);
  // Plays the unlocking of a mode's cell in the mode selection.
  void UnlockSelectionMode(ModeCardType type, std::function<void()> complete);

  // True while a mask or the hostess is shown. Queued popups wait meanwhile.
  bool isTutorialRunning() const;
  // True while a hand tip or a highlight is shown on the home screen.
  bool GarageHomeTutorialRunning() const;
  // Like `GarageHomeTutorialRunning`, but false if only the button to the troop is marked, as that
  // mark may stay for days. Also true between the announcement of a new feature and the hand tip
  // that may follow it.
  bool IsLessonAtHome() const;

  // Each tells whether a tutorial is due.
  bool HasFunctiomTriggeredTutorial() const;
  bool HasLegionTutorial() const;
  bool HasTeamModeTutorial() const;
  bool HasConquestModeTutorial() const;
  bool HasUpgradeTutorial() const;
  bool HasUpgradeTankTutorial() const;
  bool HasTutorialChest() const;
  bool HasTechTreeTutorial() const;
  bool HasMilitaryRankTutorial() const;
  bool HasLeagueTutorial() const;
  bool HasSegmentCompetitionTutorial() const;
  bool HasTowerOfFortuneTutorial() const;
  bool HasEquipTankStep1() const;
  bool HasEquipTankStep2() const;
  bool HasCommanderTutorialAtGarage() const;
  bool EnableResourcesTutorial() const;
  bool EnableCommanderRewardTutorial() const;

  // Keeps further feature tutorials from starting before the next battle.
  void SaveUnlockFunctionAnimValue();
  void RecordBackDate();
  void RecordBattleDate();
  void RecordTankSwitchTutorialsDate(int step);

  // The player has taken an advice. Hints then lead through the purchase and into a battle.
  void GameGuideAdviseObject(const IdentifiedDefinition& obj);
  void GameGuideAdviseUpgradeBuy(const BuyablePartUpgrade& upgrade);
  void GameGuideAdviseUpgradeClaim(const BuyablePartUpgrade& upgrade);

  void SetupTowerOfFortuneButton(TowerOfFortuneRightBarButton& button);
  void PlayCommanderGotoWarTutorial4();
  void FinishCommanderGotoWarTutorail();
  // Names the main mission whose reward the garage presents next.
  void SetMainMissionData(const Def<MainMissionData>& mission);

  // The masks take every tap below the sorting order `level`. The first dims the screen, the second
  // is transparent, and a tap on the third may advance a flow.
  void SetTutorialMaskPanel(bool active, int level);
  void SetTutorialMaskImage(bool active, int level);
  void SetVoluntaryTutorialMaskPanel(bool active, int level);
  void SetVoluntaryTutorialTopMaskPanel(bool active);
  // The button of the voluntary mask that suits the top screen. It catches a tap anywhere.
  Button* MaskButtonScreenOrWindow() const;
  // Lifts an object above the mask until `CancelObjectsTop`.
  void SetSingleObjectTop(SceneObject& object, int sortingOrder);
  void SetObjectTop(const std::vector<Ref<SceneObject>>& objects);
  void CancelObjectsTop();
  // These show and hide a hand or a frame.
  void Point(GuideTip tip) const;
  void Unpoint(GuideTip tip) const;
  void DeactivateHighlights();
  void UnblockAllButtons();
  void UpdateUpgradesFinishedState(bool state);

  // The hostess speaks the messages of a phase. The callback runs when her window closes.
  void ShowHostessWindow(TutorialPhase phase, float timeExpand);
  void SetHostessWindowCallBack(std::function<void()> callback);
  // These move the tutorial's overlay above the reward popup, and back.
  void SetHostessWindowTop();
  void ResetHostessWindowParent();
  void ResourcesTutorialReset(GameScreen::Window& window);

  // What a flow can wait for. The first three hold back all input until they end.
  Routine DisableInput(float delay);
  Routine DisableInputByGarageHomeOpenFinished();
  Routine PopupDisableInput();
  Routine WaitHostessWindow();
  // These repeat a prompt until they are stopped: it comes after `delay` seconds and stays for
  // `duration` seconds.
  Routine CheckIntervalPromptTask(float delay, float duration, std::function<void()> enableCallback,
                                  std::function<void()> disableCallback);
  void Restart(float delay, float duration, std::function<void()> enableCallback,
               std::function<void()> disableCallback);
  // Calls back at every tap.
  Routine CheckInputTask(std::function<void()> clickCallback);

  // These show the power panel of the selected tank, count it up and fade it out.
  void UpdatePowerUpText(bool state);
  void PlayPowerUpText();
  void PowerUpTextFadeOut();
  // Lists what the upgrade changes in the tip panel of the upgrade page.
  void ShowUpgradeAttributesTips(const BuyablePartUpgrade* upgrade);
  // Appends one line of that list to `text`, unless the value has not changed.
  void AddAttributesStr(float old, float now, UIAttrType attrType, std::string& text);

  // Single steps of the flows, most of them the actions of highlighted buttons.
  void TechTreeWindowSelectNode();
  void OpenTroopEditor();
  void GoToPattern();
  void GarageHomeMissionClick();
  void OpenSideBarWindowByLeagueTutorial();
  void OpenLeagueWindowByLeagueTutorial();
  void OpenSideBarWindowBySegmentCompetitionTutorial();
  void OpenLeagueWindowBySegmentCompetitionTutorial();
  void CommanderTutorialAtGarageForGoToWar2();
  void OnUnLockCommander(bool success);
  void TestPlayCommander1();
  void TestPlayCommander2();

 private:
  using Type = TutorialType;
  // The sorting level of the masks, and how long a flow lets a new screen come to rest.
  static constexpr int kMask = 60;
  static constexpr float kWindowDelay = 0.6f;
  // The new player's gift with this number opens the tech tree.
  static constexpr uint16_t kTechTreeReward = 4;

  // A feature that is announced at the garage and then shown step by step: the league, and the
  // ranking of the league.
  struct Ladder {
    Type type;
    UnlockType unlock;
    bool (TutorialController::*canStart)() const;
    bool (TutorialController::*isPending)() const;
    void (TutorialController::*onSideBar)();
    void (TutorialController::*onLeague)();
    GuideTip garage, sideBar, ranking;
    LeaderboardTabs tab;
  };

  void OnCreated() override;
  void RankChanged();
  void OnClanNoticesUpdated(const std::string& type);
  void StartAdvice();
  void OnBuyWindowOpened() { _showGameGuideFocusTip = false; }
  void OnBuyWindowSuccesOnBuying(const OrderPtr& order);
  void StartFlowsOf(GameScreen::UIScreen& screen);
  void RecordEquiptedPropsTutorial();
  static void AskForName();

  // What the flows say. All of it is told about the player as he is now.
  static int Battles();
  static bool IsDone(Type type, int step);
  template <class Step>
  static bool Done(Type type, Step step) {
    return IsDone(type, static_cast<int>(step));
  }
  template <class Step>
  static void Record(Type type, Step step) {
    RecordStep(type, static_cast<int>(step));
  }
  static void RecordStep(Type type, int step);
  static bool IsHomeOpen();
  // True if the tip's button is visible, and no other hand points at something on the home screen.
  // If the player ignores that hand, this tip is shown at another visit.
  bool CanPoint(GuideTip tip) const;
  bool CounterDiffers() const;
  bool HasFlag(std::string_view key) const;
  static bool CanUnlockSlot(int slot);
  static int GetCanEquipSlotIndex();
  static bool HasMadeAnyUpgrade();
  static int HighestLevelOf(TankPartName part);

  bool EnableTowerOffortuneTutorial() const;
  bool GarageHomeHasTechTreeTutorial() const;
  bool GarageHomeHasMilitaryRankTutorial() const;
  bool GarageHomeHasLeagueTutorial() const;
  bool GarageHomeHasSegmentCompetitionTutorial() const;
  bool CanStartTechTreeTutorial() const;
  bool CanStartMilitaryRankTutorial() const;
  bool CanStartLeagueTutorial() const;
  bool CanStartSegmentCompetitionTutorial() const;
  bool UnlockLeagueTutorial() const;
  bool UnlockSegmentCompetitionTutorial() const;
  bool CommanderTutorialFinished() const;
  bool HasCommanderGoToWarTutorial() const;
  bool HasCommanderActivateTutorial() const;
  bool HasCommanderUpgradeTutorial() const;
  bool _enableEquipTankTutorial() const;

  // The verbs of the flows.
  TutorialOverlay& Overlay() const;
  // Over the tank of the slot that the garage works on; null without one.
  static TankStatusBar* ChosenStatusBar();
  void LiftAndPoint(GuideTip tip) const;  // Lifts its control above the mask, too.
  void WatchMask();
  Routine Say(TutorialPhase phase, float delay);
  // Announces a feature, and keeps other features from being announced before the next battle.
  Routine Announce(UnlockType feature, std::function<void()> action);
  Routine ScreenOpen();     // The scene has faded in.
  Routine HomeIsReady();    // The home screen has opened.
  Routine GarageSettled();  // No popup waits, and no tank must be put into the troop first.
  static Routine NextTap();
  // Shows a tip at its own control or at the one that is given, until the player taps anywhere.
  Routine TapThrough(GuideTip tip, Ref<SceneObject> at = {});
  // The same for a hint that a window has of its own.
  Routine TapAway(Ref<SceneObject> hint, bool lift);
  // Shows a tip whenever the player has done nothing for a while, and never ends.
  Routine IdleHint(GuideTip tip, bool onlyAtQuietHome);

  // flows/battles.cpp
  Routine LetsFightOurFirstBattle();
  Routine FightSecondBattle();
  Routine FirstBattleHint();
  Routine SecondBattleHint();
  Routine VictoryGiftBattleHint();
  Routine GoToBattleAtGarage();
  Routine GoOnToNextBattle();

  // flows/gifts_and_modes.cpp
  Routine VictoryGiftTutorialAtGarage();
  Routine CanCollectVictoryGiftByTank();
  Routine KillTaskTutorial();
  Routine StartSelectionModeTutorial();
  Routine SelectionModeTutorialAtVictoryGift();
  Routine SelectionModeUnlockTutorial();
  Routine UnlockMode(ModeCardType mode, Type type, bool* played);

  // flows/missions_and_chests.cpp
  Routine TalkAboutDailyMissions();
  Routine MissionsTutorialAtMissionScreen();
  Routine ShowMainMissionsRewardTask();
  Routine ChestTutorial();
  Routine ChestTutorialScreen();
  Routine ResourcesTutorial();
  Routine AdsTutorial();

  // flows/ranks_and_leagues.cpp
  static const Ladder& League();
  static const Ladder& SegmentCompetition();
  Routine MilitaryRankTutorialAtGarage();
  Routine StartMilitaryRankTutorial();
  Routine LadderAtGarage(Ladder ladder);
  Routine LadderAtSideBar(Ladder ladder);
  Routine LeagueTutorialAtSideBar();
  Routine LadderAtLeaderboards(Ladder ladder);
  static Routine ExplainLeague();
  static Routine RankingLoaded(LeaderboardTabs tab);

  // flows/upgrades.cpp
  Routine GarageCustomsTutorial();
  Routine PlayTowerUpTask();
  Routine BuyUpgradesTutorial();
  Routine BuyPart(TankPartName part, GuideTip tip, int step);
  Routine SeventhBattleFailedAtUpgrade();
  Routine PowerUpsEquipTutorial();
  Routine StayAtCards();
  Routine AmmoTutorial(RoutineHandle cards);  // After the lesson about the cards.

  // flows/troop_and_tech.cpp
  Routine TechTreeTutorialAtGarage();
  Routine ResearchTechTutorial();
  Routine TankTroopTutorialAtGarage();
  Routine TankTroopScreenTutorial();
  Routine FormationTipTutorial();
  Routine BuildFactoryAtGarage();
  Routine BuildFactoryAtUnlockTankSlotPupup();

  // flows/commanders.cpp
  Routine CommanderTutorialAtGarage();
  Routine CommanderTutorialUnlockAnim();
  Routine CommanderTutorialAtList();
  Routine CommanderTutorialAtDetails();
  Routine CommanderTutorialAtGarageForGoToWar();
  Routine CommanderGoToWarAtUpgrade();
  Routine PlayCommanderGotoWarTutorial4Task();
  Routine PressPointed(GuideTip tip);

  // flows/clans_and_luck.cpp
  Routine LegionTutorialAtGarage();
  Routine LegionTutorialAtSocial();
  Routine RefreshSocialTipsAtGarage();
  bool HasClanNews();
  Routine GashaponTutorialAtGarage();
  Routine FirstWheelTip(bool& wasShown, float delay);
  Routine StartTowerOfFortunePlayTutorial();
  Routine StartTowerOfFortunePlay();

  Framework::Lock _announcements;
  RealTime _announcedUntil;
  RoutineHandle _checkIntervalPromptTask;
  Ref<SceneObject> _overlayParent;  // Where the overlay belongs while it lies over a popup.
  int _hostessWindowSiblingIndex = 0;
  Ref<TowerOfFortuneRightBarButton> _towerOfFortuneRightBarButton;
  Def<MainMissionData> _mainMissionData;
  GameScreen::DismissGuard _unlocking;  // The server is opening the commanders.

  // The player has taken an advice: what it was about, and which of its hints are still to come.
  bool _showGameGuideFocusTip = false, _showGameGuideBackButtonTip = false,
       _showGameGuideGoToBattleTip = false;
  bool _advisedTank = false, _advisedCustom = false, _advisedClaimUpgrade = false,
       _advisedBuyUpgrade = false;

  // How far the flows have come. Nothing of it is stored.
  bool _tutorialTime = false;  // The missions have been opened from the home screen.
  bool _rankChanged = false;
  bool _sawLetsHaveFirstBattleStep1 = false, _patternEffectDisplayShowed = false;
  bool _victoryGiftStep1 = false, _teamModeTutorialStep1 = false,
       _conquestModeTutorialStep1 = false;
  bool _finishedBuyUpgrades = false, _showedPowerUpsHostess = false, _keepShowingPowerUps = false;
  std::array<bool, 3> _newAmmoSlots{};  // Announced, but the hint to use them has not been shown.
  bool _buildFactoryStep1 = false, _buildFactoryStep2 = false, _buildFattoryTutorialRunning = false,
       changeCamera = false;
  bool _commanderGotoWarStart = false, _commanderRewardDialogStep1Finished = false,
       _commanderDialogStep1Finished = false, _commanderDialogStep2Finished = false;
};
