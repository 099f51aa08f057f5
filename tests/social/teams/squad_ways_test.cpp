// Two friends of one clan, each with a whole client: the short ways to one another.
#include "app/clock.h"
#include "app/menus/gate.h"
#include "app/scenes.h"
#include "app/services.h"
#include "battle/session/tank_network_manager.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/events/event_system.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_select_window.h"
#include "garage/top_bar/top_bar.h"
#include "match/hud/game_hud.h"
#include "metagame/records/parties/friendly_party.h"
#include "social/chat/window/battle_message.h"
#include "social/chat/window/chat_window.h"
#include "social/teams/team_hours.h"
#include "social/teams/team_tips_popup.h"
#include "support/engine/hand.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/battle_test.h"
#include "support/game/other_clients.h"
#include "support/ui/ui_driver.h"
#include "ui/messages/notifications_controller.h"
#include "ui/popups/popup_builder.h"
#include "ui/screen_manager.h"

namespace {

class SquadWaysTest : public AppWithRoomsTest {
 protected:
  SquadWaysTest() {
    SignInAs(LocalServer::ReadyPlayer::Veteran());
    friends.emplace(*this, std::vector{"5ec2e7aa-2222-4222-8222-222222222222"_id});
    bens.emplace((*friends)[0].world);
    PlayFor(1);
  }

  auto InBens(auto action) { return (*friends)[0].In(action); }
  [[nodiscard]] bool Play(const std::function<bool()>& done) { return friends->Play(done); }
  [[nodiscard]] bool PlayBen(const std::function<bool()>& done) {
    return Play([&] { return InBens(done); });
  }
  void PlayFor(double seconds) {
    const RealTime end = world.clock.Real() + seconds;
    ASSERT_TRUE(Play([&] { return world.clock.Real() >= end; }));
  }

  static Ref<LevelSelectController> Page() { return ui::Get<LevelSelectController>(); }
  static bool IsOnSquadPage() {
    return App::State() == App::AppState::Menus && App::ScreenManager()->IsOnTop(Page()) &&
           Page()->Current() == LevelSelectController::Mode::Squad;
  }
  static bool IsHome() {
    return App::State() == App::AppState::Menus && !App::ChangingScene() &&
           App::ScreenManager()->Count() > 0;
  }
  static bool IsFighting() {
    return App::State() == App::AppState::Battle && !App::ChangingScene() &&
           Session().SpawnedOnClient().size() == 8;
  }
  // Whether the members of the player's squad are ready, in the order of their coming.
  static std::vector<bool> Ready() {
    std::vector<bool> ready;
    if (const auto& squad = App::UserProfile().CurrentParty())
      for (const auto& member : squad->members) ready.push_back(member.ready);
    return ready;
  }
  static BattleMessage* OpenSquadIn(const Component& window) {
    for (auto* squad : window.Object().GetComponentsInChildren<BattleMessage>())
      if (squad->ActiveInHierarchy()) return squad;
    return nullptr;
  }

  // Anna opens a squad, and Ben joins it where its invitation has led him, or in the chat.
  void FormSquad(bool inChat) {
    ui.Tap(ui::Get<GarageBottonBar>(), "_battleButton");
    PlayFor(1);
    ui.Tap(*ui::Get<ModeSelectWindow>()->GetModeItem(ModeCardType::TeamDeathmacth_Squad),
           "_button");
    PlayFor(1);
    ui.Tap(Page(), "_createSquadButton");
    const auto isInvited = [] {
      const auto& toasts = ui::Get<NotificationsController>()->Notifications();
      return !toasts.empty() && toasts.front().open;
    };
    ASSERT_TRUE(PlayBen(isInvited));
    PlayFor(1);
    InBens([&] {
      bens->Picture("squad_invitation");
      if (!inChat) return Hand((*friends)[0].world).Tap(ui::Get<NotificationsController>());
      App::ScreenManager()->AppendWindow(ui::Get<ChatWindow>());
      ui::Get<ChatWindow>()->SetFriendlyBattleActive();
    });
    PlayFor(1);
    InBens([&] {
      ASSERT_EQ(IsOnSquadPage(), !inChat);
      EXPECT_TRUE(inChat || bens->Get<ModeItem>(Page(), "_squadItems[0]").Selected());
      BattleMessage* squad = inChat ? OpenSquadIn(*ui::Get<ChatWindow>()) : OpenSquadIn(*Page());
      ASSERT_TRUE(squad);
      bens->Picture(inChat ? "squad_in_chat" : "squad_invited");
      bens->Tap(squad, "_button");
    });
    ASSERT_TRUE(PlayBen([] { return Ready().size() == 2 && IsOnSquadPage(); }));
  }
  void Fight() {
    InBens([&] { bens->Tap(Page(), "_readySquadButton"); });
    ASSERT_TRUE(Play([] { return Ready() == std::vector{true, true}; }));
    ui.Tap(Page(), "_squadBattleButton");
    ASSERT_TRUE(Play([&] { return IsFighting() && InBens(IsFighting); }));
    EXPECT_EQ(hosted->Worlds().size(), 1);
  }

  std::optional<OtherClients> friends;
  ui::Driver ui{world};
  std::optional<ui::Driver> bens;
};

TEST_F(SquadWaysTest, FriendsFightComeBackAndStartTheNextBattleTogether) {
  FormSquad(false);
  Fight();
  EndBattles();
  ASSERT_TRUE(Play([&] { return ui.Visible(GameHud::Find(), "_timeoutScreen/_continueButton"); }));
  PlayFor(4);
  TapThroughResults(*this);
  InBens([] { GameHud::Find()->Exit(); });
  const auto isBack = [] { return IsHome() && App::UserProfile().HasParty(); };
  ASSERT_TRUE(Play([&] { return isBack() && InBens(isBack); }));
  PlayFor(1.5);
  ui.Picture("squad_waits");
  ui.Tap(ui::Get<GarageBottonBar>(), "_battleButton");
  InBens([&] { bens->Tap(ui::Get<GarageBottonBar>(), "_battleButton"); });
  PlayFor(1);
  EXPECT_TRUE(IsOnSquadPage());
  EXPECT_TRUE(InBens(IsOnSquadPage));
  ui.Picture("squad_again");
  Fight();
}

TEST_F(SquadWaysTest, AMemberGoesToTheGarageAndTheLeaderMayStartWithoutHim) {
  FormSquad(true);
  InBens([&] { bens->Tap(Page(), "_readySquadButton"); });
  ASSERT_TRUE(Play([] { return Ready() == std::vector{true, true}; }));
  InBens([&] { bens->Tap(ui::Get<TopBar>(), "_backButton"); });
  ASSERT_TRUE(Play([] { return Ready() == std::vector{true, false}; }));
  EXPECT_TRUE(InBens([] { return App::UserProfile().HasParty() && !IsOnSquadPage(); }));

  ui.Tap(Page(), "_squadBattleButton");
  PlayFor(1);
  auto* question = world.FindFirst<PopUpBuilder>();
  ASSERT_TRUE(question);
  ui.Picture("squad_not_all_ready");
  ui.Tap(question, "_buttons[1]");
  ASSERT_TRUE(Play(IsFighting));
  EXPECT_TRUE(InBens([] { return IsHome() && App::UserProfile().HasParty(); }));
}

TEST_F(SquadWaysTest, BothHearThatTeamBattlesOpenThoughTheyAreBusyInTheGarage) {
  const auto isTold = [] {
    GameScreen::ScreenManager& screens = *App::ScreenManager();
    const bool isTold = screens.IsOnTop(ui::Find<TeamBattleTipPopup>());
    if (!isTold && screens.Count() > 1) screens.Back();  // Another popup's turn.
    return isTold;
  };
  const auto knowsHours = [] { return App::TeamOpen(); };
  ASSERT_TRUE(Play([&] { return knowsHours() && InBens(knowsHours); }));
  ReachHome();
  const auto getBusy = [] {
    App::Gate(TeamBattleTipPopup::kGate).CloseUntil(App::CurrentTeamEndTime());
    while (App::ScreenManager()->Count() > 1) App::ScreenManager()->Back();
    Hand(World::Current()).Tap(Vector2(640, 700));
  };
  getBusy();
  InBens(getBusy);
  PassTime(App::CurrentTeamEndTime().AddMinutes(5) - App::ServerTime());
  const DateTime now = Time::Device().Utc();
  InBens([&] { World::Current().clock.SetDevice(now); });
  EXPECT_TRUE(Play(isTold));
  EXPECT_TRUE(PlayBen(isTold));
  PlayFor(1);
  ui.Picture("team_hours_begin");
}

}  // namespace
