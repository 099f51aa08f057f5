#include "ui/screen_hooks.h"

#include "app/clock.h"
#include "app/deep_links/process_deep_link_jump_controller.h"
#include "app/hosts/hosts.h"
#include "app/menu_flags.h"
#include "app/overlays.h"
#include "app/root/app_root.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "engine/input/input.h"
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
    if (!App::GarageControllers()) return;
    // The bar belongs to no screen, so it comes with the first one.
    const auto bar = ui::Get<TopBar>();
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

// Popups that pay the player, or tell him about something that is his, always open. These can wait,
// since they only sell or announce something.
bool CanWait(GameScreen::WindowPriority priority) {
  using enum GameScreen::WindowPriority;
  constexpr std::array kOffers{
      Discount,           FirstPayBonus, TankOffer,    ConjoinedOffer, ConjoinedOfferTank,
      FullLevelTankOffer, VIPOffer,      DynamicOffer, TierOffer,      Medium,
      MilitaryRankOffer,  WarAidOffer,   AccRecharge,  SoftDouble,     HardDouble,
      AmmoDouble,         ChestDouble,   TankDiscount};
  constexpr std::array kNews{KillTask,
                             Notice,
                             PlatformAnnouncement,
                             VipEveryday,
                             IntegralWarTipPop,
                             SocialStoreTipPopup,
                             FollowFackbook,
                             BountyWarTipPop,
                             TeamBattleTipPop,
                             LuckyDraw,
                             ClanRecruit};
  return std::ranges::count(kOffers, priority) + std::ranges::count(kNews, priority) > 0;
}

// These tell of what the player also finds elsewhere, and come again until they were shown.
bool IsReport(GameScreen::WindowPriority priority) {
  using enum GameScreen::WindowPriority;
  constexpr std::array kReports{
      LeagueReset, ChampionshipFinalRanking, VipExpire,
      Passport,    ChampionshipPromotion,    InventoryActivityExpiredPopup};
  return std::ranges::count(kReports, priority) > 0;
}

class AppPopupGate final : public ui::PopupGate {
  // The first visit to the garage begins with two popups, and each later one with one, unless there
  // is more to pay or to tell. Who has left his battle has something else in mind, and sees none.
  // Nothing else interrupts a player who is already busy there. What stays away comes at another
  // visit, since each counts as shown only when it was. Whoever returns after a long time gets his
  // gift, and can then go to battle.
  bool Admits(GameScreen::WindowPriority priority) override {
    Visit& visit = CurrentVisit();
    visit.isReturn |= !App::SpecialRemoteOfferManager().ReturnGifts().empty();
    if (visit.isReturn && (CanWait(priority) || IsReport(priority))) return false;
    if (CanWait(priority) && !HasJustBegun(priority) &&
        (visit.homeInUse || visit.popups >= visit.mostPopups))
      return false;
    ++visit.popups;
    return true;
  }
  void HomeIsClear() override {
    Visit& visit = CurrentVisit();
    visit.homeInUse |= std::ranges::any_of(Service<Input>().Touches(), [](const Touch& touch) {
      return touch.phase == TouchPhase::Began;
    });
    if (IsLessonAtHome()) visit.lessonSeconds += Time::DeltaTime();
  }
  bool MayQueue(GameScreen::WindowPriority priority) const override {
    return App::ProcessDeepLinkJumpManager().EnqueueWindowOpen(priority);
  }
  bool TutorialRunning() const override {
    const auto* tutorial = App::Find<TutorialController>();
    return tutorial && tutorial->isTutorialRunning();
  }
  bool ReceivingReward() const override {
    const auto* claims = App::Find<GarageHomeClaimRewardController>();
    return (claims && claims->ReceivingNoviceReward()) ||
           App::SpecialRemoteOfferManager().AwaitsReturnGifts();
  }
  // A hint that the player leaves alone may return at each visit, so it holds nothing back for
  // long.
  bool HoldsLastPopups() const override {
    constexpr float kLongest = 10;
    return IsLessonAtHome() && _visit.lessonSeconds < kLongest;
  }

  static bool IsLessonAtHome() {
    const auto* tutorial = App::Find<TutorialController>();
    return tutorial && tutorial->IsLessonAtHome();
  }

  // What opens while the player is in the garage is news for him, even if he is busy.
  bool HasJustBegun(GameScreen::WindowPriority priority) {
    return priority == GameScreen::WindowPriority::TeamBattleTipPop &&
           App::CurrentTeamStartTime() > CurrentVisit().began;
  }

  struct Visit {
    Ref<const GameScreen::ScreenManager> garage;
    DateTime began;
    int popups = 0, mostPopups = 0, battles = 0;
    float lessonSeconds = 0;
    bool homeInUse = false, isReturn = false;
  };
  Visit& CurrentVisit() {
    if (_visit.garage == App::ScreenManager()) return _visit;
    const int battles = App::UserProfile().Stats().Battles;
    const int mostPopups = std::exchange(_isFirstVisit, false) ? 2 : battles > _visit.battles;
    return _visit = {.garage = App::ScreenManager(),
                     .began = App::ServerTime(),
                     .mostPopups = mostPopups,
                     .battles = battles};
  }

  Visit _visit;
  bool _isFirstVisit = true;
};

class AppConnectionHost final : public ui::ConnectionHost {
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
    return preview ? preview->DroneCameraIfBuilt() : nullptr;
  }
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
