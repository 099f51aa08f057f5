#include "support/game/game_test.h"

#include <thread>

#include "app/managers.h"
#include "app/menus/gate.h"
#include "app/overlays.h"
#include "app/root/app_root.h"
#include "app/scenes.h"
#include "app/services.h"
#include "commerce/ads/local/local_ads.h"
#include "commerce/billing/local_billing.h"
#include "commerce/offers/popups/pack_offer_pop_up_window.h"
#include "commerce/vip/vip_level_info_window.h"
#include "data/catalogue.h"
#include "data/catalogue_loader.h"
#include "engine/device/device.h"
#include "engine/net/ping.h"
#include "engine/storage/files.h"
#include "engine/storage/settings.h"
#include "events/xmas/xmas_event_manager.h"
#include "social/clans/store/social_store_tip_popup.h"
#include "social/teams/team_tips_popup.h"
#include "ui/screen_hooks.h"
#include "ui/screen_manager.h"

namespace {

// No test sends real echoes, so none depends on whether the machine allows them.
struct DeafPinger final : Pinger {
  struct Lost final : Ping {
    std::optional<int> Poll() override { return kNoAnswer; }
  };
  std::unique_ptr<Ping> Send(const std::string&) override { return std::make_unique<Lost>(); }
};

// They would open by themselves in the middle of any test.
void CloseDailyPopups(LocalServer::Server& server, UniqueId player) {
  // The settings key is built from the public id in the server's record, so the player has to be
  // made there first.
  const auto publicId = UniqueId::ParseOrEmpty(server.Player(player)["publicId"].AsString());
  Service<Settings>().SetString(TeamBattleTipPopup::ShownKey(publicId), DateTime::Max().ToString());
  App::Gate(VipLevelInfoWindow::VipWindowdailyShow).CloseForGood();
  App::Gate("FackBookPopup").CloseForGood();
  App::Gate("FirstIapBonus").CloseForGood();
  App::Gate(SocialStoreTipPopup::SocialCardWarTipSaveKey).CloseForGood();
  App::Gate(DailyDealOfferPopUpWindow::kGate).CloseForGood();
}

}  // namespace

bool AwaitsServer() {
  // The cast gives null for any other billing plugin, and then the metagame client alone decides.
  const auto* billing = dynamic_cast<LocalBilling*>(&Service<BillingPlugin>());
  return App::GetMetagameHandlerClient().AwaitsServer() || (billing && billing->AwaitsServer());
}

bool AwaitsPopup() {
  const GameScreen::ScreenManager& screens = *App::ScreenManager();
  const ui::PopupGate& gate = Service<ui::PopupGate>();
  // During a lesson a window on the screen does not count, but a scheduled one still does. One
  // open window gives true outside a lesson, and false inside it if nothing is scheduled and the
  // calendar is not opening.
  const bool isLesson = gate.TutorialRunning() || gate.HoldsLastPopups();
  const auto* calendar = App::Find<XmasEventManager>();
  return screens.HasWindowSchedule() || (screens.WindowsCount() > 0 && !isLesson) ||
         (calendar && calendar->IsOpening());
}

AppTest::AppTest() { Install(); }

void AppTest::StartAgain() {
  // Install has to follow, because the services it provides belong to the world that is current
  // when it runs.
  RenewWorld();
  Restart();
  Install();
}

void AppTest::Install() {
  // Good enough for the quality High.
  Service<Device>().processorCount = 8;
  Service<Device>().memoryMegabytes = 8192;
  world.Provide<Pinger>(std::make_shared<DeafPinger>());
  if (!Catalogue::Current().userProfileData) InstallShippedCatalogue().value();
  // The lambda asks for the URL at each call, through `this`, so it follows the server that the
  // test holds at that moment.
  LocalBilling::Install([this] { return server->HttpUrl(); });
  ZRV::Modules::LocalAds::Install();
}

OtherClient::OtherClient(LocalServer::Server& server, UniqueId player, DateTime device) {
  // Calls below that name no world, such as Service and App::GetInstance, must reach this client's
  // world and not the test's.
  const World::Scope scope(world);
  world.Service<Folders>().data = home / "data";
  world.Service<Folders>().cache = home / "cache";
  world.clock.SetDevice(device);
  world.Provide<Pinger>(std::make_shared<DeafPinger>());
  Service<Environments>().all = {server.Environment()};
  // The GUID has to be in place before App::GetInstance at the end starts the client.
  Service<Environments>().Active().SetGUID(player.ToString());
  InstallShippedCatalogue().value();
  LocalBilling::Install([&server] { return server.HttpUrl(); });
  ZRV::Modules::LocalAds::Install();
  CloseDailyPopups(server, player);
  App::GetInstance();
}

void OtherClient::Step() {
  using namespace std::chrono;
  const World::Scope scope(world);
  // An answer needs the machine's time, and meanwhile the other clients' clocks must not run on.
  for (const auto start = steady_clock::now();
       AwaitsServer() && steady_clock::now() - start < 50ms;) {
    world.Step(0);
    std::this_thread::sleep_for(100us);
  }
  // If the 50 ms brought no answer, this step also takes no time, and the caller has to step
  // again.
  world.Step(AwaitsServer() ? 0 : WorldTest::kFrame);
}

// `done` is asked several times between two steps, and once more after it has held, so it should
// give the same answer until the world moves on.
bool AppTest::PlayUntil(const std::function<bool()>& done, double seconds) {
  const RealTime end = world.clock.Real() + seconds;
  while (!done() && world.clock.Real() < end) {
    // When AwaitPeer gives up, the result is false at once, however much of `seconds` is left.
    if (!AwaitPeer([&] { return done() || !AwaitsServer(); })) return false;
    if (!done()) Frames();
  }
  return done();
}

void AppTest::Settle() {
  const auto settled = [] {
    return App::State() != App::AppState::None && App::Connecting() == 0 && !App::ChangingScene() &&
           (App::State() == App::AppState::Main || AppRoot::ScreenOverlay()->IsScreenOpen());
  };
  App::GetInstance();
  Frames(2);  // A change of scene first asks for its bundles.
  EXPECT_TRUE(PlayUntil(settled)) << "The connect is at step " << App::Connecting()
                                  << ", the scene is " << EnumName(App::State())
                                  << (App::ChangingScene() ? " and changes" : "");
}

void AppTest::SignIn() {
  Env().SetGUID(kPlayer.ToString());
  Settle();
  EXPECT_EQ(App::State(), App::AppState::Menus);
}

// Definitions and player are on the server before the first connect, which SignIn starts. The
// popups are closed last because that reads the new player's record.
void AppTest::Prepare(LocalServer::ReadyPlayer ready) {
  publishesGameData = true;
  server->PublishDefinitions();
  server->MakePlayer(kPlayer, ready);
  Env().SetGUID(kPlayer.ToString());
  CloseDailyPopups(*server, kPlayer);
}

void AppTest::SignInAs(LocalServer::ReadyPlayer ready) {
  Prepare(ready);
  SignIn();
}

void AppTest::Resync() {
  App::ResyncServer();
  Settle();
}
