// A clan with two real members. Each has a whole client of his own, and they work it by taps.
#include "app/overlays.h"
#include "app/requests/clans.h"
#include "app/requests/parties.h"
#include "app/scenes.h"
#include "data/chests/user_chest_slots.h"
#include "data/clans/player_clan_data.h"
#include "data/modes/mode_data.h"
#include "engine/canvas/controls/dropdown.h"
#include "engine/canvas/events/event_system.h"
#include "engine/storage/settings.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/top_bar/top_bar.h"
#include "local_server/features/clans/clans.h"
#include "social/chat/chat_controller.h"
#include "social/chat/window/chat_window.h"
#include "social/chat/window/message_box_formatting.h"
#include "social/clans/clan_gift_manager.h"
#include "social/clans/clan_help_manager.h"
#include "social/clans/founding/create_legion.h"
#include "social/clans/help/clan_help_panel.h"
#include "social/clans/help/legion_help_window.h"
#include "social/clans/page/message_panel.h"
#include "social/clans/search/legion_search_popup.h"
#include "social/clans/social_window.h"
#include "social/leagues/player_leaderboard_item.h"
#include "social/profiles/user_profile_window.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"
#include "ui/popups/popup.h"

namespace {

// The server's transactions name the second player by this id.
constexpr UniqueId kFriend = "5ec2e7aa-2222-4222-8222-222222222222"_id;

// Two clients share one server. The world, ui, Stack() and Profile() of the base fixture are
// Anna's, and Ben's client is reached through InBens(). Page(), Clan(), LevelOf() and the App::
// calls answer for whichever client is running, so the same helper tells of Anna outside InBens()
// and of Ben inside it.
struct TwoMembersTest : ClaimsTest {
  TwoMembersTest() {
    chat = true;
    Restart();
  }

  // Hands back what the action returns, so a question about Ben can stand directly in a wait or an
  // expectation. Whatever uses his windows or the bens driver has to run in here.
  auto InBens(auto action) { return ben->In(action); }

  void SetUp() override {
    Service<Settings>().SetInt("FirstInteraction", 0);
    Enter();
    server->MakePlayer(kFriend, LocalServer::ReadyPlayer::Veteran());
    server->Transact([](LocalServer::Transaction& transaction) {
      // Both leave their clans, so that founding and joining start from nothing. The names matter
      // too: OpenProfileOfBen() finds its row by "Ben".
      for (const UniqueId player : {kPlayer, kFriend}) {
        LocalServer::Ledger& ledger = transaction.LedgerOf(player);
        LocalServer::Leave(transaction, LocalServer::OwnClan(ledger), player);
        ledger.user.name = player == kPlayer ? "Anna" : "Ben";
      }
    });
    // Anna signed in before the server's data was changed, so her client has to catch up. Ben's
    // client is made after the change.
    Resync();
    ben = std::make_unique<OtherClient>(*server, kFriend, Time::Device().Utc());
    own.emplace(world);
    bens.emplace(ben->world);
    ASSERT_TRUE(PlayBoth([&] {
      return InBens([] {
        return App::State() == App::AppState::Menus && App::Connecting() == 0 &&
               !App::ChangingScene();
      });
    }));
    // The broker needs time of the machine, and not of the clients' clocks.
    const auto inChat = [] { return App::ChatController().IsConnected(); };
    ASSERT_TRUE(AwaitPeer([&] { return StepBen([&] { return InBens(inChat); }); }));
  }
  // The scope on Anna's world is given up before Ben's client goes, the reverse of the order in
  // which SetUp() made them.
  void TearDown() override {
    own.reset();
    ben.reset();
  }

  // Ben's clock stands still whenever Anna's does.
  bool StepBen(const std::function<bool()>& done) {
    // Stores Anna's present time and compares it with the one stored before. If last was 10.0 and
    // her clock still says 10.0, it stands; if it says 10.1, Ben takes a normal step as well.
    const bool stands = std::exchange(last, world.clock.Real()) == world.clock.Real();
    // A step of zero length still runs his world once, so his client is not left out of the loop
    // while time stands.
    stands ? InBens([&] { ben->world.Step(0); }) : ben->Step();
    return done();
  }
  // Steps Ben once for each time PlayUntil() asks its condition, and asks done afterwards. done
  // runs in Anna's client, so whatever it wants to know of Ben needs InBens(). The result is false
  // if the seconds run out first.
  [[nodiscard]] bool PlayBoth(const std::function<bool()>& done, double seconds = 60) {
    // Without this, the first step would compare with a time left over from an earlier wait.
    last = world.clock.Real();
    return PlayUntil([&] { return StepBen(done); }, seconds);
  }
  // The condition never holds, so the whole time is played, and the false that comes back means
  // nothing.
  void PlayBothFor(double seconds) {
    (void)PlayBoth([] { return false; }, seconds);
  }

  static SocialWindow& Page() { return *ui::Get<SocialWindow>(); }
  // Null while the running client knows of no clan. Callers ask again each time instead of keeping
  // the pointer, because the clan's data is replaced while the clients play.
  static const PlayerClan* Clan() {
    const auto& dealings = App::UserProfile().PlayerClan();
    return dealings ? dealings->Clan.get() : nullptr;
  }
  // Gives 0 without a clan, so that a wait can go on asking while the clan is missing.
  static int LevelOf(UniqueId player) {
    return Clan() ? App::UserProfile().PlayerClan()->GetPlayerLevel(player) : 0;
  }
  // Finds the first component below `in` that is active and fits, or null. Activity is checked
  // first, so fits is asked about shown components alone. Lists fill late, which is why callers
  // repeat the search inside a wait.
  template <class T>
  static Ref<T> Shown(const Component& in, const std::function<bool(T&)>& fits) {
    for (T* one : in.Object().GetComponentsInChildren<T>())
      if (one->ActiveInHierarchy() && fits(*one)) return one;
    return nullptr;
  }
  // Through the members' tab.
  void OpenProfileOfBen() {
    ui.Tap(Page(), "_tabs[1].button");
    Ref<PlayerLeaderboardItem> row;
    // The row appears some time after the tab was tapped, so it is looked for on every step and
    // kept once found.
    ASSERT_TRUE(PlayBoth([&] {
      row = Shown<PlayerLeaderboardItem>(
          Page(), [&](auto& one) { return ui.TextOf(one, "_name") == "Ben"; });
      return bool(row);
    }));
    EventSystem::Tap(row->Object());
    ASSERT_TRUE(PlayBoth([&] { return Stack().IsOnTop(ui::Get<UserProfileWindow>()); }));
    PlayBothFor(1);
  }

  // Anna's time at the latest StepBen(); PlayBoth() sets it anew before each wait.
  RealTime last;
  std::unique_ptr<OtherClient> ben;
  std::optional<World::Scope> own;
  // Works Ben's windows as ui works Anna's, and is used inside InBens().
  std::optional<ui::Driver> bens;
};

// One long story in which each part needs the one before: founding, application, acceptance, help,
// gifts, promotion, squad, removal. A step that is moved or dropped takes away the state that the
// later ones build on.
TEST_F(TwoMembersTest, OneFoundsAClanAndTheOtherJoinsHelpsRisesAndIsRemoved) {
  // Clan levels are looked up by the public id that his own client reports, while the server's
  // transactions take kFriend.
  const UniqueId friendId = InBens([] { return App::UserProfile().PublicId(); });
  Stack().ShowScreen(Screens::Social);
  PlayBothFor(1);
  ui.Tap(Page(), "_createBtn");
  PlayBothFor(1);
  const Ref form = ui::Get<CreateLegion>();
  ui.Type(form, "_nameInput", "Night Owls");
  ui.Get<Dropdown>(form, "_typeList").SetValue(1);  // Whoever wants to join has to ask.
  ui.Tap(form, "_saveBtn");
  ASSERT_TRUE(PlayBoth([] { return Clan() != nullptr; }));

  InBens([] { App::ScreenManager()->ShowScreen(Screens::Social); });
  PlayBothFor(1);
  InBens([&] { bens->Tap(Page(), "_joinBtn"); });
  PlayBothFor(1);
  InBens([&] {
    bens->Type(ui::Get<LegionSearchPopup>(), "_searchInput", "night owl");
    bens->Tap(ui::Get<LegionSearchPopup>(), "_searchBtn");
  });
  // One question serves two waits: the button's coming shows that the search has found a clan, and
  // its going shows that the application was sent.
  const auto canJoin = [&] { return bens->Visible(ui::Get<LegionSearchPopup>(), "_joinBtn"); };
  ASSERT_TRUE(PlayBoth([&] { return InBens(canJoin); }));
  PlayBothFor(1);
  InBens([&] { bens->Tap(ui::Get<LegionSearchPopup>(), "_joinBtn"); });
  ASSERT_TRUE(PlayBoth([&] { return InBens([&] { return !canJoin(); }); }));
  InBens([&] {  // He looks at another clan while he waits.
    bens->Type(ui::Get<LegionSearchPopup>(), "_searchInput", "mud");
    bens->Tap(ui::Get<LegionSearchPopup>(), "_searchBtn");
  });
  // The button is back for the clan that this search finds, although his application to the first
  // one still stands.
  ASSERT_TRUE(PlayBoth([&] { return InBens(canJoin); }));

  // Her page tells of the application, and leads to the clan's chat, where she can answer it.
  auto& news = ui.Get<SocialMessagePanel>(Page(), "_messagePanel");
  ASSERT_TRUE(PlayBoth([&] { return ui.Visible(news, "_toApplications"); }));
  ui.Tap(news, "_toApplications");
  Ref<MessageBoxFormatting> application;
  ASSERT_TRUE(PlayBoth([&] {
    application = Shown<MessageBoxFormatting>(
        *ui::Get<ChatWindow>(), [&](auto& one) { return ui.Visible(one, "_yesButton"); });
    return bool(application);
  }));
  PlayBothFor(1);
  ui.Picture("clan_application");

  // While he is in another clan, nobody can answer him.
  for (const bool isElsewhere : {true, false}) {
    // The first pass puts him into another clan, the second takes him out again and restores his
    // application directly in the server's data. The push then tells the clan's members of a
    // change that no request of theirs caused.
    server->Transact([&](LocalServer::Transaction& transaction) {
      LocalServer::Clan& other = *LocalServer::AllClans(transaction).front();
      if (isElsewhere) return LocalServer::Join(transaction, other, kFriend);
      LocalServer::Leave(transaction, other, kFriend);
      LocalServer::Clan& owls = LocalServer::OwnClan(transaction.LedgerOf(kPlayer));
      LocalServer::SetDealing(transaction, owls, kFriend, LocalServer::Dealing::Application, true);
      LocalServer::PushToClan(transaction, owls, "clan.update", Json::Object{});
    });
    // The first pass waits until the button is disabled, the second until it can be pressed again.
    ASSERT_TRUE(PlayBoth(
        [&] { return ui.Get<Button>(application, "_yesButton").Interactable() != isElsewhere; }));
  }
  PassTime(TimeSpan::FromSeconds(1));
  // The second tap follows at once, before an answer can have come, and must not disturb the
  // acceptance.
  ui.Tap(application, "_yesButton");
  ui.Tap(application, "_yesButton");
  ASSERT_TRUE(PlayBoth([&] {
    // members leaves out the player who asks: with Anna and Ben in the clan her list holds 1, and
    // after his removal it holds 0.
    return Clan()->members.size() == 1 &&
           InBens([] { return Clan() && Clan()->name == "Night Owls"; });
  }));
  PlayBothFor(2);
  EXPECT_TRUE(InBens([] { return Page().Active(); }));
  ui.Picture("clan_application_accepted");
  Stack().Close(ui::Get<ChatWindow>());
  PlayBothFor(1);

  // He asks for help with his chest, and she helps.
  const DateTime before = InBens([] {
    const auto chest = App::UserProfile().ChestSlots()[1];
    App::ClanHelpManager().RequestHelp(chest->ItemId(), ClanHelpManager::ITEM_TYPE_CHEST);
    return chest->DeliverTime();
  });
  ASSERT_TRUE(PlayBoth([] { return App::ClanHelpManager().HasHelpableRequestsAvailable(); }));
  EXPECT_TRUE(SocialWindow::HasAlert());
  ui.Tap(Page(), "_tabs[6].button");
  PlayBothFor(1);
  const int coins = Profile().SoftCurrency();
  ui.Tap(ui.Get<ClanHelpPanel>(ui::Get<LegionHelpWindow>(), "_clanHelpPanel"), "helpAllButton");
  ASSERT_TRUE(PlayBoth([&] {
    return Profile().SoftCurrency() > coins &&
           InBens([&] { return App::UserProfile().ChestSlots()[1]->DeliverTime() < before; });
  }));
  CollectRewards(*this);

  // Gifts and full chests reach the others by pushes.
  PlayBothFor(3);  // The clan is loaded anew after each change.
  const size_t gifts = App::ClanGiftManager().GetClanGiftsCachedData().size();
  const size_t chests = App::ClanGiftManager().GetClaimableClanChestCachedData().size();
  // The record is emptied after the wait above, so that a fetch belonging to the reload is not
  // counted. If it then holds no request for the gifts' data, the new gift and chest can have come
  // by push alone.
  server->ForgetReceived();
  InBens([] {
    App::CreateClanGiftCheat("purchase", 0);
    App::CreateClanChestCheat();
  });
  ASSERT_TRUE(PlayBoth([&] {
    return App::ClanGiftManager().GetClanGiftsCachedData().size() == gifts + 1 &&
           App::ClanGiftManager().GetClaimableClanChestCachedData().size() == chests + 1;
  }));
  EXPECT_TRUE(server->Received("metagame.clanHandler.getClanGiftsData").empty());

  OpenProfileOfBen();
  ui.Tap(ui::Get<UserProfileWindow>(), "_promote");
  // Both clients have to show the new level, not just the one that promoted him.
  ASSERT_TRUE(PlayBoth(
      [&] { return LevelOf(friendId) == 2 && InBens([&] { return LevelOf(friendId) == 2; }); }));

  // The founder stands at level 5 and Ben at 2. This is checked before and after
  // ExpectBothSidesAgree(), with a wait in between that allows for a moment without a clan.
  const auto agree = [&] {
    const auto levels = [&] { return std::pair(LevelOf(Profile().PublicId()), LevelOf(friendId)); };
    EXPECT_EQ(levels(), std::pair(5, 2));
  };
  agree();
  ExpectBothSidesAgree();
  ASSERT_TRUE(PlayBoth([] { return Clan() && Clan()->members.size() == 1; }));
  agree();

  // Who leaves a squad stays out of it, and who is removed from the clan is in no squad either.
  const UniqueId clan = Profile().ClanId();
  const auto isInSquad = [] { return App::UserProfile().HasParty(); };
  App::CreateFriendlyBattleParty(clan, IdOf(Catalogue::Current().Find<ModeData>("Conquest")),
                                 UniqueId::Empty);
  ASSERT_TRUE(PlayBoth(isInSquad));
  // Ben joins by the id that Anna's client was given for the squad.
  const UniqueId squad = Profile().CurrentParty()->party;
  const auto benJoins = [&] {
    InBens([&] { App::JoinFriendlyBattleParty(squad, clan); });
    return PlayBoth([&] { return InBens(isInSquad); });
  };
  InBens([] {
    App::ScreenManager()->ShowScreen(Screens::LevelSelection);
    ui::Get<LevelSelectController>()->TournamentSelected();  // The squad's page is another one.
  });
  PlayBothFor(1);
  InBens([] { App::ScreenManager()->AppendWindow(ui::Get<ChatWindow>()); });
  ASSERT_TRUE(benJoins());
  InBens([] { ui::Get<ChatWindow>()->ShowLevelSelectionScreen(); });
  PlayBothFor(1);
  EXPECT_TRUE(InBens([&] { return bens->Visible(ui::Get<TopBar>(), "_backButton"); }));
  InBens([&] { bens->Tap(ui::Get<LevelSelectController>(), "_leaveSquadBattleButton"); });
  ASSERT_TRUE(PlayBoth([&] { return !InBens(isInSquad); }));
  // He is already out at this point. Three more seconds give a late update the chance to put him
  // back, which must not happen.
  PlayBothFor(3);
  EXPECT_FALSE(InBens(isInSquad));
  ASSERT_TRUE(benJoins());

  Stack().ShowScreen(Screens::Social);
  PlayBothFor(1);
  OpenProfileOfBen();
  // The first attempt is refused by the server, so her list still has to hold him (1); the second
  // goes through and leaves it empty (0).
  server->Next("metagame.clanHandler.kickMember", Mishap::Refuse);
  for (const bool refused : {true, false}) {
    ui.Tap(ui::Get<UserProfileWindow>(), "_kickOut");
    PlayBothFor(1);
    ui.Tap(*world.FindFirst<PopUpBuilder>(), "_buttons[1]");
    PlayBothFor(2);
    EXPECT_EQ(Clan()->members.size(), refused ? 1 : 0);
  }
  ASSERT_TRUE(PlayBoth([&] { return InBens([] { return !App::UserProfile().HasClan(); }); }));
  // Ben did nothing himself: being removed from the clan also took him out of the squad he had
  // joined again.
  EXPECT_FALSE(InBens(isInSquad));
}

// Works by requests instead of taps, and watches both clients after each change, since an
// invitation is listed in the clan as well as with the player invited.
TEST_F(TwoMembersTest, AnInvitationEndsForBothSides) {
  const UniqueId friendId = InBens([] { return App::UserProfile().PublicId(); });
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::FoundClan(transaction.LedgerOf(kPlayer), {.name = "Night Owls", .clanType = 1});
  });
  Resync();
  ASSERT_NE(Clan(), nullptr);
  // Copied, because the id is needed inside InBens(), where Clan() would mean Ben's, and for
  // leaving the clan.
  const UniqueId clan = Clan()->publicId;
  // Once the invitation is answered, Anna's clan is loaded again so that her list shows it. The
  // wait expects exactly one invitation, so an earlier one must have ended before this is called
  // again.
  const auto invite = [&] {
    App::InviteForMembership(clan, friendId)->OnFinished([](auto&) { App::UpdatePlayerClan(); });
    return PlayBoth([&] {
      return Clan()->pendingInvites.size() == 1 &&
             InBens([] { return App::UserProfile().PlayerClan()->HasPendingInvites(); });
    });
  };
  ASSERT_TRUE(invite());
  // false declines the invitation, after which it has to vanish from Anna's list too.
  InBens([&] { App::ApproveOrDenyMembershipInvitation(clan, false); });
  EXPECT_TRUE(PlayBoth([] { return Clan()->pendingInvites.empty(); }));

  // The last member leaves, and the clan is no more.
  ASSERT_TRUE(invite());
  App::LeaveClan(clan);
  EXPECT_TRUE(PlayBoth([&] {
    return InBens([] { return !App::UserProfile().PlayerClan()->HasPendingInvites(); });
  }));
}

}  // namespace
