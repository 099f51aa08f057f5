#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "app/managers.h"
#include "core/types/game_mode.h"
#include "data/fwd.h"
#include "engine/world/routine.h"
#include "ui/fwd.h"

class BuyablePartUpgrade;
class IdentifiedDefinition;
class TowerOfFortuneRightBarButton;
enum class TutorialPhase;
enum class UIAttrType;
enum class UnlockType;

// Runs the tutorial of the garage: it starts the flows that belong to each screen, and owns their
// masks and hand tips. It lives with the garage.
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
  void UnlockSelectionMode(TankNetwork::GameMode type, std::function<void()> complete);

  // True while a mask or the hostess is shown. Queued popups wait meanwhile.
  bool isTutorialRunning() const;
  // True while a hand tip or a highlight is shown on the home screen.
  bool GarageHomeTutorialRunning() const;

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
  Routine Restart(float delay, float duration, std::function<void()> enableCallback,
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
  void UnlockFunctionEffectsCloseFinished(GameScreen::Window& window);
  void TestPlayCommander1();
  void TestPlayCommander2();
};
