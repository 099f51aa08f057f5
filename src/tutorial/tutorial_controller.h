#pragma once

#include <string_view>

#include "app/managers.h"
#include "data/fwd.h"

class BuyablePartUpgrade;
class IdentifiedDefinition;
class TowerOfFortuneRightBarButton;
namespace GameScreen {
class UIScreen;
}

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
  // Lifts an object above the mask until `CancelObjectsTop`.
  void SetSingleObjectTop(SceneObject& object, int sortingOrder);
  void CancelObjectsTop();
  void DeactivateHighlights();
  void UnblockAllButtons();
  void UpdateUpgradesFinishedState(bool state);
};
