// The classes below use their fields only once they have their real bodies.
#pragma GCC diagnostic ignored "-Wunused-private-field"

// The bodies that are still to be written.
#include "engine/base/pending.h"

#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/home/daily_popups.h"
#include "garage/home/debt.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/top_bar/gas_bar.h"
#include "garage/top_bar/gas_refill.h"
#include "garage/top_bar/top_bar.h"
#include "ui/wiring.h"

// Registered for the application, unlike MissionsEventProxy and VipDrones, which are registered
// for the garage.
LIVES_WITH_APPLICATION(GameEventsController);

// The message is taken by value, so the callee owns its copy, while the string views in the
// methods below are valid only as long as the caller's text.
void GameEventsController::PlainTextPrompt(std::string message) { Pending("the bars"); }
void GameEventsController::ChatMention(std::string_view author, std::string_view message) {
  Pending("the bars");
}
void GameEventsController::PartyCreated(std::string_view leaderName) { Pending("the bars"); }
void GameEventsController::ClanHelp(std::string_view author, std::string_view itemType) {
  Pending("the bars");
}
void GameEventsController::AppUserProfileADHardRewerd(int number) { Pending("the bars"); }
void GameEventsController::AppUserProfileADFuelRewerd(int number) { Pending("the bars"); }
void GameEventsController::CashCoupon() { Pending("the bars"); }
void GameEventsController::VipPurchase(int viplevel) { Pending("the bars"); }
void GameEventsController::PiggyDeposit(PiggyBank::PiggyEvent type, int amount) {
  Pending("the bars");
}
// The shortcuts call this when the challenge, the battle pack or the tower of fortune can't be
// opened, and pass the matching GameEvents value.
void GameEventsController::MissionPrompt(GameEvents type) { Pending("the bars"); }
// GoToBattleForMode calls this in place of opening the mode selection when the mode's unlock level
// is above the player's level.
void GameEventsController::MissionBattle(const Def<ModeData>& modeData) { Pending("the bars"); }
// GoToSevenDaysWindow calls this and stays on the current screen when no check-in is running.
void GameEventsController::SevenDaysLockedTip() { Pending("the bars"); }
void GameEventsController::ShowItemPopup(SceneObject& position, ItemTipPopup::ItemTip itemType) {
  Pending("the bars");
}
void GameEventsController::HideItemPopup() { Pending("the bars"); }
void GameEventsController::OnCreated() { Pending("the bars"); }
void GameEventsController::AppUserProfileVipPointsChanged(int oldPoints, int newPoints) {
  Pending("the bars");
}
void GameEventsController::AppUserProfileVipLevelChanged() { Pending("the bars"); }
void GameEventsController::Prompt(GameEvents kind) { Pending("the bars"); }
void TopBar::Show() { Pending("the bars"); }
void TopBar::CheckBackActive(GameScreen::UIScreen& screen) { Pending("the bars"); }
void TopBar::SetNameOrTitleContent() { Pending("the bars"); }
void TopBar::ShowTopBarPanelAndLine(bool show) { Pending("the bars"); }
void TopBar::ShowBackButton(bool show) { Pending("the bars"); }
void TopBar::ShowClanWarContent(bool show) { Pending("the bars"); }
// The callback is held by value, so whatever it captures by reference must live as long as the
// callback is kept.
void TopBar::SetTopMask(bool state, std::function<void()> onClick) { Pending("the bars"); }
void TopBar::ShowBankPoint() { Pending("the bars"); }
void TopBar::SetTopBarCurremcyActive(TopButton currencyType) { Pending("the bars"); }
void TopBar::UpdateCommanderMedalNumber() { Pending("the bars"); }
void TopBar::UpdateRaffleTickets() { Pending("the bars"); }
void TopBar::UpdateIntegralPoint() { Pending("the bars"); }
void TopBar::UpdateUser() { Pending("the bars"); }
void TopBar::StartRankSliderAnim() { Pending("the bars"); }
void TopBar::UpdateClanWarUI() { Pending("the bars"); }
void TopBar::OnBackButtonClick() { Pending("the bars"); }
void TopBar::ShowRule() { Pending("the bars"); }
void TopBar::OnOpenSideBarButtonClick() { Pending("the bars"); }
void TopBar::OnStoreButtonClick() { Pending("the bars"); }
void TopBar::OnHardCurrencyClick() { Pending("the bars"); }
void TopBar::OnSoftCurrencyClick() { Pending("the bars"); }
void TopBar::OnChatButtonClick() { Pending("the bars"); }
void TopBar::OpenGetPointCurrencyPop() { Pending("the bars"); }
void TopBar::ShowGetRaffleTicketsPop() { Pending("the bars"); }
void TopBar::ShowIntegralTokenPop() { Pending("the bars"); }
void TopBar::ShowCommanderMedalTokenPop() { Pending("the bars"); }
void TopBar::ShowEnergyPopUp() { Pending("the bars"); }
void TopBar::CheckOffers() { Pending("the bars"); }
void TopBar::CheckFreeItem() { Pending("the bars"); }
void TopBar::CheckHasNotification() { Pending("the bars"); }
void TopBar::Wire(Wiring& w) { Pending("the bars"); }
void TopBar::OnCreated() { Pending("the bars"); }
void TopBar::RegisterEvents(User::LocalProfile& profile) { Pending("the bars"); }
void TopBar::FollowOffers() { Pending("the bars"); }
void TopBar::UpdateCurrency() { Pending("the bars"); }
void GasBar::SetEnergy(float share) { Pending("the bars"); }
void GasBar::FakeEnergyChanged(const Def<ModeData>& mode) { Pending("the bars"); }
void GasBar::ResetEnergy() { Pending("the bars"); }
void GasBar::OnCreated() { Pending("the bars"); }
void GasBar::OnFrame() { Pending("the bars"); }
void GasBar::SyncEnergy() { Pending("the bars"); }
void GasBar::EnergyChanged() { Pending("the bars"); }
void GasBar::Step() { Pending("the bars"); }
void GasBar::ShowPanel(const Ref<SceneObject>& panel) { Pending("the bars"); }
void GasBar::ShowCountdown() { Pending("the bars"); }
void GasRefill::SetRefill(int toFill, bool full) { Pending("the bars"); }
void GasRefill::UpdateEnergy() { Pending("the bars"); }
void GasRefill::OnCreated() { Pending("the bars"); }
void DailyPopups::ShowVipRewardExpireWindow() { Pending("the bars"); }
void DailyPopups::VipWindowShow() { Pending("the bars"); }
void DailyPopups::ShowFackBookPopup() { Pending("the bars"); }
void DailyPopups::ShowFirstIapBonus() { Pending("the bars"); }
void DailyPopups::ShowLuckyDraw() { Pending("the bars"); }
void DailyPopups::TowerOfFortuneDailyPop() { Pending("the bars"); }
void DailyPopups::HasNewOffer() { Pending("the bars"); }
void DailyPopups::SyncNotice() { Pending("the bars"); }
void DailyPopups::UpdateFackBookEndTime() { Pending("the bars"); }
// The result is false, so a caller takes the start as not given. The next two checks answer in the
// same way.
bool DailyPopups::NoticeStart() {
  Pending("the bars");
  return false;
}
bool DailyPopups::CanReceiveDailyCheckInRewards() {
  Pending("the bars");
  return false;
}
bool DailyPopups::OnFirstDay() {
  Pending("the bars");
  return false;
}
void DailyPopups::OnStart() { Pending("the bars"); }
void DailyPopups::Follow(User::LocalProfile& profile) { Pending("the bars"); }
void DailyPopups::CurrencyAlertPopupOpenTransitionFinished(AlertPopupWindow& popup) {
  Pending("the bars");
}
// The controller's _shown flag starts as false and belongs to the component, so a new controller
// starts with a fresh flag.
void DebtController::Check() { Pending("the bars"); }
void DebtController::OpenStore() { Pending("the bars"); }
void DebtController::Close() { Pending("the bars"); }
void DebtPopUpWindow::Back() { Pending("the bars"); }
void DebtPopUpWindow::ShowStore() { Pending("the bars"); }
void DebtPopUpWindow::Wire(Wiring& w) { Pending("the bars"); }
void GarageBottonBar::Show() { Pending("the bars"); }
void GarageBottonBar::Dismiss() { Pending("the bars"); }
void GarageBottonBar::ShowGameModes() { Pending("the bars"); }
void GarageBottonBar::ShowModeSeletScreen() { Pending("the bars"); }
void GarageBottonBar::ShowTankStore() { Pending("the bars"); }
void GarageBottonBar::ShowTankTroopEditer() { Pending("the bars"); }
void GarageBottonBar::ShowUpgradeStore() { Pending("the bars"); }
void GarageBottonBar::ShowCustomsStore1(int tankNumber) { Pending("the bars"); }
void GarageBottonBar::InterCustomWindow() { Pending("the bars"); }
void GarageBottonBar::ShowSocialScreen() { Pending("the bars"); }
void GarageBottonBar::ShowStoreScreen() { Pending("the bars"); }
void GarageBottonBar::MarkEventStoreButtonClicked() { Pending("the bars"); }
void GarageBottonBar::ShowDecorateScreen() { Pending("the bars"); }
void GarageBottonBar::ShowCommanderScreen() { Pending("the bars"); }
void GarageBottonBar::RefreshInventory() { Pending("the bars"); }
void GarageBottonBar::GetInventory() { Pending("the bars"); }
void GarageBottonBar::ActiveMissionHandPanel(bool active) { Pending("the bars"); }
// GoToLegendaryChest calls this with true after going home, when none of the chest slots holds a
// legendary chest. With such a chest, the hint goes to ChestSlotsWindow instead.
void GarageBottonBar::ChestMissionTip(bool active) { Pending("the bars"); }
void GarageBottonBar::SetFormation(bool active) { Pending("the bars"); }
void GarageBottonBar::RefreshActiveCustoms() { Pending("the bars"); }
void GarageBottonBar::Wire(Wiring& w) { Pending("the bars"); }
void GarageBottonBar::OnCreated() { Pending("the bars"); }
void GarageBottonBar::OnEnabled() { Pending("the bars"); }
void GarageBottonBar::OnStart() { Pending("the bars"); }
void GarageBottonBar::OnDisabled() { Pending("the bars"); }
void GarageBottonBar::ShowInit() { Pending("the bars"); }
void GarageBottonBar::ShowEntries() { Pending("the bars"); }
void GarageBottonBar::RankChanged() { Pending("the bars"); }
void GarageBottonBar::VipLevelUp() { Pending("the bars"); }
