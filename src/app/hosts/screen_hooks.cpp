/*
 * Connects the ui layer to the rest of the game through four hosts: the screen hooks, the popup
 * gate, the connection host and the widget host. The screen hooks pass an event on to the bars,
 * panels and tutorial, which are mostly looked up at each call and skipped when absent, since
 * screens can change while those do not exist. The popup gate answers questions and changes
 * nothing. The other two mainly forward to the app's own functions. ProvideScreenHooks installs
 * all four in the current world.
 */
#include "ui/screen_hooks.h"

#include "app/deep_links/process_deep_link_jump_controller.h"
#include "app/hosts/hosts.h"
#include "app/menu_flags.h"
#include "app/overlays.h"
#include "app/root/app_root.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/customs/ui_model_controller.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/home/daily_popups.h"
#include "garage/home/debt.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/claims/garage_home_claim_reward_controller.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/right_panel/garage_right_panel.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/top_bar/top_bar.h"
#include "social/teams/team_hours.h"
#include "tutorial/tutorial_controller.h"
#include "ui/screen_manager.h"
#include "ui/screens/keys.h"
#include "ui/widgets/widget_host.h"

namespace {

class AppScreenHooks final : public ui::ScreenHooks {
  void CheckBackActive(UIScreen& screen) override {
    // This test comes before ui::Get, so that screens shown without the garage's controllers do
    // not bring up the bar.
    if (!App::GarageControllers()) return;
    // The bar belongs to no screen, so it comes with the first one.
    const auto bar = ui::Get<TopBar>();
    // The bar is shown before its back button is checked, and one that is already active is not
    // shown again.
    if (!bar->Active()) bar->Show();
    bar->CheckBackActive(screen);
  }
  void RefreshOfferMarks() override {
    if (const auto bar = ui::Find<GarageBottonBar>()) bar->HasNewOffer();
    if (const auto bar = ui::Find<TopBar>()) bar->CheckOffers();
  }
  void TeamIsOpen() override { App::TeamIsOpen(); }
  void RefreshLeftPanel() override {
    const auto panel = ui::Find<GarageLeftPanel>();
    if (!panel) return;
    panel->RefreshFackBookLeftButtonState();
    panel->SetUpAssistant();
  }
  void ShowFackBookPopup() override {
    if (auto* popups = App::Find<DailyPopups>()) popups->ShowFackBookPopup();
  }
  void TutorialScreenShown(UIScreen& screen) override {
    if (auto* tutorial = App::Find<TutorialController>()) tutorial->OnScreenShown(screen);
  }
  void CloseTips() override {
    // The level selection has its tips on while it is being shown itself.
    const auto levels = ui::Find<LevelSelectController>();
    // `levels` is tested first, so the screen manager is asked only when there is a level
    // selection whose tips could be closed. The reward tip below is closed in either case.
    if (levels && !App::ScreenManager()->IsActiveScreen(Screens::LevelSelection))
      levels->ClosePowerUpsTips();
    CloseRewardTip();
  }
  bool CloseRewardTip() override { return RewardItemTipsPopup::CloseIfOpen(); }
  void VipWindowShow() override {
    if (auto* popups = App::Find<DailyPopups>()) popups->VipWindowShow();
  }
  void CancelDownload(UIScreen& screen) override {
    if (auto* garage = App::GarageControllers())
      garage->GarageTankSelectController()->CancelDownload(screen);
  }
  void CheckDebt() override {
    if (auto* debt = App::Find<DebtController>()) debt->Check();
  }
  void TutorialScreenHidden(UIScreen& screen) override {
    if (auto* tutorial = App::Find<TutorialController>()) tutorial->OnScreenHidden(screen);
  }
  void RightPanelScreenHidden(UIScreen& screen) override {
    if (auto panel = ui::Find<GarageRightPanel>()) panel->OnScreenHidden(screen);
  }
  void HideItemPopup() override { App::GameEventsController().HideItemPopup(); }
  void ShowTopBarWithBack() override {
    const auto bar = ui::Find<TopBar>();
    if (!bar) return;
    bar->ShowTopBarPanelAndLine(true);
    bar->ShowBackButton(true);
  }
  // True means that the item popup on screen has taken the callback. False means that nothing was
  // stored, and the caller has to show the notification itself.
  bool DeferNotification(std::function<void()> show) override {
    if (!ObtainItemPopupView::IsOnScreen()) return false;
    ui::Get<ObtainItemPopupView>()->AddNotificationsCallback(std::move(show));
    return true;
  }
  bool UserKicked() const override { return App::UserKicked(); }
  void QueuePremiumScreen() override {
    if (App::IsVipconClick())
      App::ScreenManager()->EnqueueScreen(Screens::PremiumScreen, GameScreen::WindowPriority::High);
  }
  void Quit() override { App::Quit(true); }
};

class AppPopupGate final : public ui::PopupGate {
  bool MayQueue(GameScreen::WindowPriority priority) const override {
    // The answer is false only for IntegralWarTipPop while the last link read names the shop;
    // other priorities pass.
    return App::ProcessDeepLinkJumpManager().EnqueueWindowOpen(priority);
  }
  bool TutorialRunning() const override {
    const auto* tutorial = App::Find<TutorialController>();
    // A missing controller counts as no tutorial, so it does not hold up popups. ReceivingReward
    // and HoldsLastPopups treat a missing object in the same way.
    return tutorial && tutorial->isTutorialRunning();
  }
  bool ReceivingReward() const override {
    const auto* claims = App::Find<GarageHomeClaimRewardController>();
    return claims && claims->ReceivingNoviceReward();
  }
  bool HoldsLastPopups() const override {
    const auto* tutorial = App::Find<TutorialController>();
    return tutorial && tutorial->IsLessonAtHome();
  }
};

class AppConnectionHost final : public ui::ConnectionHost {
  // Returned by reference, so that listeners bind to the app's own event and not to a copy that is
  // never raised.
  Event<>& ServerSyncDone() override { return App::ServerSyncDone(); }
  RoutineHandle LoadSceneAdditiveAsync(const AssetSystem::SceneAssetId& scene) override {
    return AppRoot::LoadSceneAdditiveAsync(scene);
  }
  void ResyncServer() override { App::ResyncServer(); }
  void SetConnectSilent(bool silent) override { App::SetConnectSilent(silent); }
  void GoToMenus() override { App::GoToMenus(); }
  std::string ShownId() const override { return App::ShownId(); }
};

class AppWidgetHost final : public ui::WidgetHost {
  void ShowUILoadingScreen(std::string_view text) override { App::ShowUILoadingScreen(text); }
  void HideUILoadingScreen() override { App::HideUILoadingScreen(); }
  const Camera* DroneCamera() const override {
    const auto* preview = App::Find<UIModelController>();
    // Null has two causes, no model controller or a camera not yet built, and the caller must
    // expect it.
    return preview ? preview->DroneCameraIfBuilt() : nullptr;
  }
  // False only for a known shortage. With 500 soft currency an amount of 500 passes and 501 does
  // not. The answer is also true without a player, for amounts of zero or less and for currencies
  // other than Soft and Hard, so it is no proof that a payment will succeed.
  bool CanPay(Currency currency, int64_t amount) const override {
    const auto& player = User::LocalProfile::Current();
    if (!player || amount <= 0) return true;
    return currency == Currency::Soft   ? player->SoftCurrency() >= amount
           : currency == Currency::Hard ? player->HardCurrency() >= amount
                                        : true;
  }
};

}  // namespace

void App::ProvideScreenHooks() {
  World& world = World::Current();
  world.Provide<ui::ScreenHooks>(std::make_shared<AppScreenHooks>());
  world.Provide<ui::PopupGate>(std::make_shared<AppPopupGate>());
  world.Provide<ui::ConnectionHost>(std::make_shared<AppConnectionHost>());
  world.Provide<ui::WidgetHost>(std::make_shared<AppWidgetHost>());
}
