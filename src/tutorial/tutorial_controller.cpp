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

Routine TutorialController::StartTutorialsAtGarage() {
  Pending("the tutorial");
  co_return;
}

void TutorialController::TankAdvisorBattleHint() { Pending("the tutorial"); }

Routine TutorialController::UnlockWindowAnim(UnlockType unlockType, std::function<void()> action,
                                             bool isPopup,
                                             std::function<void(GameScreen::Window&)> closeAction) {
  Pending("the tutorial");
  co_return;
}

void TutorialController::UnlockSelectionMode(TankNetwork::GameMode type,
                                             std::function<void()> complete) {
  Pending("the tutorial");
}

void TutorialController::SetVoluntaryTutorialTopMaskPanel(bool active) { Pending("the tutorial"); }

Button* TutorialController::MaskButtonScreenOrWindow() const {
  Pending("the tutorial");
  return nullptr;
}

void TutorialController::SetObjectTop(const std::vector<Ref<SceneObject>>& objects) {
  Pending("the tutorial");
}

void TutorialController::ShowHostessWindow(TutorialPhase phase, float timeExpand) {
  Pending("the tutorial");
}

void TutorialController::SetHostessWindowCallBack(std::function<void()> callback) {
  Pending("the tutorial");
}

void TutorialController::SetHostessWindowTop() { Pending("the tutorial"); }

void TutorialController::ResetHostessWindowParent() { Pending("the tutorial"); }

void TutorialController::ResourcesTutorialReset(GameScreen::Window& window) {
  Pending("the tutorial");
}

Routine TutorialController::DisableInput(float delay) {
  Pending("the tutorial");
  co_return;
}

Routine TutorialController::DisableInputByGarageHomeOpenFinished() {
  Pending("the tutorial");
  co_return;
}

Routine TutorialController::PopupDisableInput() {
  Pending("the tutorial");
  co_return;
}

Routine TutorialController::WaitHostessWindow() {
  Pending("the tutorial");
  co_return;
}

Routine TutorialController::CheckIntervalPromptTask(float delay, float duration,
                                                    std::function<void()> enableCallback,
                                                    std::function<void()> disableCallback) {
  Pending("the tutorial");
  co_return;
}

Routine TutorialController::Restart(float delay, float duration,
                                    std::function<void()> enableCallback,
                                    std::function<void()> disableCallback) {
  Pending("the tutorial");
  co_return;
}

Routine TutorialController::CheckInputTask(std::function<void()> clickCallback) {
  Pending("the tutorial");
  co_return;
}

void TutorialController::UpdatePowerUpText(bool state) { Pending("the tutorial"); }

void TutorialController::PlayPowerUpText() { Pending("the tutorial"); }

void TutorialController::PowerUpTextFadeOut() { Pending("the tutorial"); }

void TutorialController::ShowUpgradeAttributesTips(const BuyablePartUpgrade* upgrade) {
  Pending("the tutorial");
}

void TutorialController::AddAttributesStr(float old, float now, UIAttrType attrType,
                                          std::string& text) {
  Pending("the tutorial");
}

void TutorialController::TechTreeWindowSelectNode() { Pending("the tutorial"); }

void TutorialController::OpenTroopEditor() { Pending("the tutorial"); }

void TutorialController::GoToPattern() { Pending("the tutorial"); }

void TutorialController::GarageHomeMissionClick() { Pending("the tutorial"); }

void TutorialController::OpenSideBarWindowByLeagueTutorial() { Pending("the tutorial"); }

void TutorialController::OpenLeagueWindowByLeagueTutorial() { Pending("the tutorial"); }

void TutorialController::OpenSideBarWindowBySegmentCompetitionTutorial() {
  Pending("the tutorial");
}

void TutorialController::OpenLeagueWindowBySegmentCompetitionTutorial() { Pending("the tutorial"); }

void TutorialController::CommanderTutorialAtGarageForGoToWar2() { Pending("the tutorial"); }

void TutorialController::OnUnLockCommander(bool success) { Pending("the tutorial"); }

void TutorialController::UnlockFunctionEffectsCloseFinished(GameScreen::Window& window) {
  Pending("the tutorial");
}

void TutorialController::TestPlayCommander1() { Pending("the tutorial"); }

void TutorialController::TestPlayCommander2() { Pending("the tutorial"); }
