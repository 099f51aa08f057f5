#include "tutorial/tutorial_controller.h"

#include "engine/base/pending.h"

LIVES_WITH_GARAGE(TutorialController);

void TutorialController::OnScreenShown(GameScreen::UIScreen& screen) { Pending("the tutorial"); }

void TutorialController::OnScreenHidden(GameScreen::UIScreen& screen) { Pending("the tutorial"); }

bool TutorialController::isTutorialRunning() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::GarageHomeTutorialRunning() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::HasFunctiomTriggeredTutorial() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::HasLegionTutorial() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::HasTeamModeTutorial() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::HasConquestModeTutorial() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::HasUpgradeTutorial() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::HasUpgradeTankTutorial() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::HasTutorialChest() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::HasTechTreeTutorial() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::HasMilitaryRankTutorial() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::HasLeagueTutorial() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::HasSegmentCompetitionTutorial() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::HasTowerOfFortuneTutorial() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::HasEquipTankStep1() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::HasEquipTankStep2() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::HasCommanderTutorialAtGarage() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::EnableResourcesTutorial() const {
  Pending("the tutorial");
  return false;
}

bool TutorialController::EnableCommanderRewardTutorial() const {
  Pending("the tutorial");
  return false;
}

void TutorialController::SaveUnlockFunctionAnimValue() { Pending("the tutorial"); }

void TutorialController::RecordBackDate() { Pending("the tutorial"); }

void TutorialController::RecordBattleDate() { Pending("the tutorial"); }

void TutorialController::RecordTankSwitchTutorialsDate(int step) { Pending("the tutorial"); }

void TutorialController::GameGuideAdviseObject(const IdentifiedDefinition& obj) {
  Pending("the tutorial");
}

void TutorialController::GameGuideAdviseUpgradeBuy(const BuyablePartUpgrade& upgrade) {
  Pending("the tutorial");
}

void TutorialController::GameGuideAdviseUpgradeClaim(const BuyablePartUpgrade& upgrade) {
  Pending("the tutorial");
}

void TutorialController::SetupTowerOfFortuneButton(TowerOfFortuneRightBarButton& button) {
  Pending("the tutorial");
}

void TutorialController::PlayCommanderGotoWarTutorial4() { Pending("the tutorial"); }

void TutorialController::FinishCommanderGotoWarTutorail() { Pending("the tutorial"); }

void TutorialController::SetMainMissionData(const Def<MainMissionData>& mission) {
  Pending("the tutorial");
}

void TutorialController::SetTutorialMaskPanel(bool active, int level) { Pending("the tutorial"); }

void TutorialController::SetTutorialMaskImage(bool active, int level) { Pending("the tutorial"); }

void TutorialController::SetVoluntaryTutorialMaskPanel(bool active, int level) {
  Pending("the tutorial");
}

void TutorialController::SetSingleObjectTop(SceneObject& object, int sortingOrder) {
  Pending("the tutorial");
}

void TutorialController::CancelObjectsTop() { Pending("the tutorial"); }

void TutorialController::DeactivateHighlights() { Pending("the tutorial"); }

void TutorialController::UnblockAllButtons() { Pending("the tutorial"); }

void TutorialController::UpdateUpgradesFinishedState(bool state) { Pending("the tutorial"); }
