#include "ui/screen_hooks.h"

#include "app/hosts/hosts.h"
#include "app/menu_flags.h"
#include "app/overlays.h"
#include "app/root/app_root.h"
#include "app/session.h"
#include "engine/base/pending.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/right_panel/garage_right_panel.h"
#include "social/teams/team_hours.h"
#include "ui/screens/keys.h"
#include "ui/widgets/widget_host.h"

namespace {

class AppScreenHooks final : public ui::ScreenHooks {
  void CheckBackActive(UIScreen& screen) override { Pending("the top bar"); }
  void RefreshOfferMarks() override { Pending("the top bar"); }
  void TeamIsOpen() override { App::TeamIsOpen(); }
  void RefreshLeftPanel() override { Pending("the garage's side panels"); }
  void ShowFackBookPopup() override { Pending("the garage's side panels"); }
  void TutorialScreenShown(UIScreen& screen) override { Pending("the tutorial"); }
  void VipWindowShow() override { Pending("the VIP windows"); }
  void CloseTips() override {
    Pending("the garage's tips");
    CloseRewardTip();
  }
  bool CloseRewardTip() override { return RewardItemTipsPopup::CloseIfOpen(); }
  void CancelDownload(UIScreen& screen) override { Pending("the garage's tank"); }
  void CheckDebt() override { Pending("the debt popup"); }
  void TutorialScreenHidden(UIScreen& screen) override { Pending("the tutorial"); }
  void RightPanelScreenHidden(UIScreen& screen) override {
    if (auto panel = ui::Find<GarageRightPanel>()) panel->OnScreenHidden(screen);
  }
  void HideItemPopup() override { Pending("the garage's tips"); }
  void ShowTopBarWithBack() override { Pending("the top bar"); }
  bool DeferNotification(std::function<void()> show) override {
    if (!ObtainItemPopupView::IsOnScreen()) return false;
    ui::Get<ObtainItemPopupView>()->AddNotificationsCallback(std::move(show));
    return true;
  }
  bool UserKicked() const override { return App::UserKicked(); }
  void QueuePremiumScreen() override {
    if (App::IsVipconClick()) Pending("the VIP windows");  // With the priority `High`.
  }
  void Quit() override { App::Quit(true); }
};

class AppPopupGate final : public ui::PopupGate {
  bool MayQueue(GameScreen::WindowPriority priority) const override {
    Pending("the popups' gates");
    return true;
  }
  bool TutorialRunning() const override {
    Pending("the tutorial");
    return {};
  }
  bool ReceivingReward() const override {
    Pending("the display of rewards");
    return {};
  }
  bool GarageHomeTutorialRunning() const override {
    Pending("the tutorial");
    return {};
  }
};

class AppConnectionHost final : public ui::ConnectionHost {
  Event<>& ServerSyncDone() override { return App::ServerSyncDone(); }
  Event<>& EventOnArrive(SceneObject& pathNode) override {
    Pending("the garage's camera paths");
    return ConnectionHost::EventOnArrive(pathNode);
  }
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
    Pending("the model preview");
    return nullptr;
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
