// Team battles: the lobby, the room, the countdown and the way into one battle, with real clients
// and with made-up team mates.
#include "app/overlays.h"
#include "app/push_events.h"
#include "app/scenes.h"
#include "app/services.h"
#include "battle/modes/game_status.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/catalogue.h"
#include "data/competitions/position_rewards.h"
#include "data/modes/game_rules.h"
#include "data/modes/mode_data.h"
#include "data/modes/play_data.h"
#include "data/modes/playing_modes.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/token_data.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_select_window.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/economy/ledger.h"
#include "local_server/features/teams/teams.h"
#include "match/hud/game_hud.h"
#include "match/start_battle_controller.h"
#include "metagame/records/clans/clan_war.h"
#include "metagame/records/competition/rankings.h"
#include "metagame/session/metagame_handler_client.h"
#include "metagame/session/room_info.h"
#include "social/chat/window/chat_window.h"
#include "social/clans/clan_state.h"
#include "social/clans/popups/legion_mode_select_popup.h"
#include "social/teams/lobby/auto_match_popup.h"
#include "social/teams/lobby/leave_group.h"
#include "social/teams/lobby/sync_battle_lobby.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "social/teams/lobby/team_lobby_window.h"
#include "social/teams/lobby/team_match_result_window.h"
#include "social/teams/rankings/team_final_ranking_popup.h"
#include "social/teams/team_content.h"
#include "social/teams/team_edit_popup.h"
#include "social/teams/team_recruit_message_item.h"
#include "social/teams/team_recruit_popup.h"
#include "social/teams/team_tips_popup.h"
#include "social/teams/team_utils.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/holdings.h"
#include "support/game/other_clients.h"
#include "support/game/stored_squads.h"
#include "support/ui/ui_driver.h"
#include "ui/messages/notifications_controller.h"
#include "ui/popups/popup_builder.h"
#include "ui/screen_manager.h"

namespace {

using testing::Each;

// Plays one full client against a server and rooms run by the test. Most tests go by taps from the
// garage to the lobby and the team's room, let seconds pass for made-up mates to come, and compare
// the client's profile with the server's ledger. Others change the server's store in a transaction
// or raise a push themselves, to reach a state that play would reach slowly or not at all.
class TeamTest : public AppWithRoomsTest {
 protected:
  TeamTest() { SignInAs(LocalServer::ReadyPlayer::Veteran()); }

  // Settles after the tap, so that the next line finds the windows in their places.
  void Tap(ui::Driver::Owner owner, std::string_view part) {
    ui.Tap(owner, part);
    ui.Settle();
  }
  void OpenLobby() {
    // An expectation and not an assertion: the helper goes on even when the hours of team battles
    // have not come.
    EXPECT_TRUE(PlayUntil([] { return App::TeamPeriods().has_value(); }));
    ui.Settle();
    Tap(ui::Get<GarageBottonBar>(), "_battleButton");
    Tap(*ui::Get<ModeSelectWindow>()->GetModeItem(ModeCardType::TeamMacth), "_button");
  }
  // Takes the popup's suggested name and does not wait for the server, so callers wait for
  // IsInRoom or for the profile.
  void CreateTeam() {
    OpenLobby();
    Tap(ui::Get<TeamLobbyWindow>(), "CreateTeam");
    Tap(ui::Get<TeamEditPopup>(), "_createButton");
  }
  static bool IsInRoom() {
    // Find may come back empty, which counts as not being in the room.
    const auto levels = ui::Find<LevelSelectController>();
    return levels && App::ScreenManager()->IsOnTop(levels) && levels->TeamPanelActive();
  }
  static TeamContent& Panel() { return ui::Get<LevelSelectController>()->TeamPanel(); }
  static bool CountsDown() {
    const auto popup = ui::Find<AutoMatchPopup>();
    return popup && popup->Active() && !popup->Dismissing();
  }
  // Both clocks move on, as they do for a player of the game.
  bool SecondsPassUntil(const std::function<bool()>& done) {
    // At most 300 steps. The clocks move first, then the client plays a little to take in the
    // news.
    for (int second = 0; second < 300 && !done(); ++second) {
      PassTime(TimeSpan::FromSeconds(1));
      PlayFor(0.2);
    }
    return done();
  }
  static size_t Members() {
    const auto& team = App::UserProfile().CurrentTeam();
    // No team counts as 0 members.
    return team ? team->members.size() : 0;
  }

  // In the room.
  static GameTeam SideOf(std::string_view name) {
    // Reads the room's session, so it belongs inside InRoom. An unknown name gives None, which
    // fails a comparison with side A.
    for (const auto& client : Session().ValidClients()) {
      if (client->UserProfile->Nickname() == name) return client->UserProfile->Team();
    }
    return GameTeam::None;
  }
  // Also for use inside InRoom. Made-up fighters are among the clients and count too.
  static std::vector<int> TiersOf(GameTeam side) {
    std::vector<int> tiers;
    for (const auto& client : Session().ValidClients()) {
      const User::Profile& player = client->UserProfile->Profile();
      if (client->UserProfile->Team() == side) tiers.push_back(player.EquippedTank()->Tier());
    }
    return tiers;
  }

  ui::Driver ui{world};
};

// Follows one player through a whole team battle: lobby, room, made-up mates, countdown, fight,
// results, pay and the way home, with pictures on the way.
TEST_F(TeamTest, ALonePlayerFindsMadeUpTeamMatesWhoFightBesideHim) {
  OpenLobby();
  PlayFor(1);
  const Ref<TeamLobbyWindow> lobby = ui::Get<TeamLobbyWindow>();
  EXPECT_TRUE(App::ScreenManager()->IsOnTop(lobby));
  ui.Picture("team_lobby");
  Tap(lobby, "Rankings");
  PlayFor(1);
  ui.Picture("team_rankings");
  ui.PressBack();
  ui.Settle();
  Tap(lobby, "CreateTeam");
  PlayFor(1);
  ui.Picture("team_create");
  Tap(ui::Get<TeamEditPopup>(), "_createButton");
  ASSERT_TRUE(PlayUntil(IsInRoom));
  PlayFor(1);
  ui.Picture("team_room_alone");
  ASSERT_TRUE(SecondsPassUntil([] { return Members() == 2; }));
  ui.Picture("team_room_two");
  ASSERT_TRUE(SecondsPassUntil([] { return Members() == 4; }));
  ui.Picture("team_room_full");
  ASSERT_TRUE(SecondsPassUntil(CountsDown));

  // Once stopped, it does not start by itself, even if there was news of the team meanwhile.
  Panel().Refresh();
  // From here on only the player's own tap may start the battle.
  Tap(ui::Get<AutoMatchPopup>(), "_cancelButton");
  ASSERT_TRUE(AwaitPeer([] { return !CountsDown(); }));
  // Time enough for a countdown to come back if the news from before could bring it.
  PlayFor(7);
  EXPECT_FALSE(CountsDown());
  Tap(Panel(), "_teamBattleButton");
  // A copy, because the profile no longer holds the team once its battle has begun.
  const auto team = *Profile().CurrentTeam();
  ASSERT_TRUE(PlayWithRooms([] { return Session().SpawnedOnClient().size() == 8; }));
  InRoom([&] {
    for (const TeamBattleParty::PartyMember& member : team.members) {
      EXPECT_EQ(SideOf(member.name), GameTeam::A) << member.name;
    }
    // The made-up mates must fight in tanks of the team's tier, like the player.
    EXPECT_THAT(TiersOf(GameTeam::A), Each(TeamUtils::TierOf(team)));
  });

  // The results pay tokens by the place in the team, once on both sides.
  ASSERT_TRUE(PlayWithRooms([] { return !App::ChangingScene(); }));
  PlayFor(5);  // The tanks start with a shield.
  ui.Picture("team_fight");
  const UniqueId token = IdOf(Catalogue::Current().Find<TokenData>("TankToken"));
  const int tokens = Profile().GetTokenDataAmount(token);
  InRoom([] {
    TankController& player = *Session().ValidPlayerControllers().front();
    // The player destroys the enemies himself, so that he takes the first place in his team, whose
    // reward is expected below.
    for (const Ref<TankController>& bot : Session().ValidBotControllers()) {
      if (!bot->IsAllyOf(player))
        bot->InflictDamage(bot->MaxEnergy(), player, {}, false, false, true);
    }
    // Leaves one second on the clock, so the match ends in the ordinary way.
    Session().Status()->SetGameTime(1);
  });
  // Waits for the empty room as well, since the results are settled by the time it closes.
  ASSERT_TRUE(PlayWithRooms([&] { return Session().IsMatchOver() && hosted->IsEmpty(); }));
  PlayFor(4);
  ui.Picture("team_fight_over");
  const Ref<GameHud> hud = GameHud::Find();
  Tap(hud, "_timeoutScreen/_continueButton");
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(hud, "_teamResult"); }));
  PlayFor(3.5);
  ui.Picture("team_fight_result");
  // Rewards are listed by place, so index 0 is that of the first place. An amount of 5 would read
  // "x5" in the result.
  const int paid = TeamUtils::TierData(TeamUtils::TierOf(team))->Rewards()[0].tokens[0].amount;
  EXPECT_EQ(ui.TextOf(hud, "_teamResult/_rewardAmountText"), fmt::format("x{}", paid));
  // Exactly one payment on top of the former amount. Paid by client and server both, it would be
  // twice that.
  EXPECT_EQ(Profile().GetTokenDataAmount(token), tokens + paid);
  Tap(hud, "_teamResult/_continueButton");
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(hud, "_goOnButtonGo"); }));
  PlayFor(1);
  ui.Picture("team_fight_pay");
  Tap(hud, "_goOnButtonGo");
  PlayFor(1);
  // An offer does not have to appear, so it is declined only if it is there.
  if (ui.Visible(hud, "_offersController/_offerOld")) Tap(hud, "_offersController/Decline");
  ASSERT_TRUE(PlayUntil([] { return App::State() == App::AppState::Menus; }));
  Settle();
  PlayFor(3);
  ui.Picture("team_fight_home");
  // After all the payments the client and the server must agree on everything he owns.
  EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));
}

TEST_F(TeamTest, WhoseTeamCannotHaveItsNameReadsWhy) {
  OpenLobby();
  PlayFor(1);
  Tap(ui::Get<TeamLobbyWindow>(), "CreateTeam");
  const auto popup = ui::Get<TeamEditPopup>();
  std::string taken;
  server->Transact([&](LocalServer::Transaction& transaction) {
    // The name of a team that the server already has, whatever it is called.
    taken = transaction.Shared<LocalServer::Teams>().all.at(0).name;
  });
  // A set keeps equal texts once, so three entries prove three different reasons.
  std::set<std::string> reasons;
  // Too short, with an invisible zero-width space inside, and taken. The last is put in capitals,
  // so a change of case does not make a name free.
  for (const std::string& name :
       std::initializer_list<std::string>{"ab", "Night\u200BOwls", ToUpper(taken)}) {
    ui.Type(popup, "_nickNameIF", name);
    Tap(popup, "_createButton");
    PlayFor(1);
    EXPECT_TRUE(App::ScreenManager()->IsOnTop(popup));
    reasons.insert(ui.TextOf(popup, "_messageWarning"));
  }
  ui.Picture("team_name_taken");
  EXPECT_EQ(reasons.size(), 3);
  // Letters beyond Latin and an ordinary space are allowed, and the popup still works after the
  // refusals.
  ui.Type(popup, "_nickNameIF", "Ночные Совы");
  Tap(popup, "_createButton");
  EXPECT_TRUE(PlayUntil(IsInRoom));
}

TEST_F(TeamTest, TheClansPopupFormsASquadInThePickedMode) {
  ui.Settle();
  const Ref<LegionModeSelectPopup> popup = ui::Get<LegionModeSelectPopup>();
  App::ScreenManager()->AppendWindow(popup);
  ui.Settle();
  // The second item is Conquest, as the squad's mode shows below.
  Tap(popup, "_items[1]/_button");
  ui.Picture("squad_mode");
  Tap(popup, "_confirmBtn");
  ASSERT_TRUE(PlayUntil([this] { return Profile().HasParty(); }));
  EXPECT_EQ(Profile().CurrentParty()->modeId,
            IdOf(Catalogue::Current().Find<ModeData>("Conquest")));
  EXPECT_EQ(ui::Get<LevelSelectController>()->Current(), LevelSelectController::Mode::Squad);

  App::GetMetagameHandlerClient().SetUserNickname("Ada");
  // A new nickname must also reach the player's entry in the squad, not just his profile.
  EXPECT_TRUE(PlayUntil([this] { return Profile().CurrentPartyMembership()->name == "Ada"; }, 5));
}

TEST_F(TeamTest, WhoFormsASquadInTheRoomOfHisTeamStaysWithTheSquad) {
  CreateTeam();
  ASSERT_TRUE(PlayUntil(IsInRoom));
  ui.Settle();
  const Ref<ChatWindow> chat = ui::Get<ChatWindow>();
  App::ScreenManager()->AppendWindow(chat);
  ui.Settle();
  chat->ShowLegionModeSelectPopup();
  ui.Settle();
  // He agrees to leave his team. Only then may the squad be formed.
  Tap(*world.FindFirst<PopUpBuilder>(), "_buttons[0]");
  ASSERT_TRUE(PlayUntil([this] { return !Profile().HasTeam(); }));
  Tap(ui::Get<LegionModeSelectPopup>(), "_confirmBtn");
  ASSERT_TRUE(PlayUntil([this] { return Profile().HasParty(); }));
  // Late news of the team he has left must not carry him away from the squad's page.
  PlayFor(2);
  EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::LevelSelection));
  EXPECT_EQ(ui::Get<LevelSelectController>()->Current(), LevelSelectController::Mode::Squad);
}

TEST_F(TeamTest, AMessageOfTheChatLeadsIntoItsTeam) {
  OpenLobby();
  // The server's list of teams is read below, so the client's first request for it comes first.
  ASSERT_TRUE(
      PlayUntil([&] { return !server->Received("metagame.teamHandler.getTeams").empty(); }));
  std::vector<UniqueId> open;
  server->Transact([&](LocalServer::Transaction& look) {
    for (const LocalServer::Team& team : look.Shared<LocalServer::Teams>().all) {
      // Only teams of tier 3 with a free place will do, and two are needed: one to enter and one
      // to change to.
      if (team.tier == 3 && team.mates.size() < LocalServer::kMostMates) open.push_back(team.id);
    }
  });
  ASSERT_GE(open.size(), 2);
  auto& row = ui.Build<TeamRecruitMessageItem>();
  const auto follow = [&](UniqueId team) {
    row.Setup({.playerName = "Takumi", .teamId = team, .teamTier = 3, .teamMemberCount = 1});
    // The second tap comes before any answer and must not bring a second question.
    for (int tap = 0; tap < 2; ++tap) ui.Tap(row, "_joinButton");  // He is impatient.
    PlayFor(0.5);
    const auto questions = world.FindAll<PopUpBuilder>();
    EXPECT_LE(questions.size(), 1);
    // In a team already, he is asked whether he leaves it. Without a team no question comes.
    if (!questions.empty()) Tap(questions[0], "_buttons[0]");
  };
  // A team that has gone is not asked for again when its message is drawn.
  bool isKnown = false;
  // The player's id is no team's id, so the controller learns that this team does not exist and
  // remembers it.
  App::Get<TeamLobbyController>().GetLocalTeam(kPlayer, [&](const auto*) { isKnown = true; });
  ASSERT_TRUE(PlayUntil([&] { return isKnown; }));
  // Forgets the first request, so that only one made by drawing the row would be seen.
  server->ForgetReceived();
  row.Setup({.playerName = "Takumi", .teamId = kPlayer, .teamTier = 3, .teamMemberCount = 1});
  PlayFor(0.5);
  EXPECT_THAT(server->Received("metagame.teamHandler.getTeamForTeamIds"), testing::IsEmpty());

  const auto isIn = [this](UniqueId team) {
    return Profile().HasTeam() && Profile().CurrentTeam()->teamId == team;
  };
  follow(open[0]);
  ASSERT_TRUE(PlayUntil([&] { return isIn(open[0]) && IsInRoom(); }));

  // When the chat showed the next team, it was full.
  TeamBattleParty::Party full{.teamId = open[1], .tier = "3"};
  // Only the client's copy is full; on the server the team has a free place. Following the message
  // must therefore not rely on the copy.
  full.members.resize(LocalServer::kMostMates);
  App::Get<TeamLobbyController>().AddLocalTeamInChat(full);

  // A player whom the next team does not take stays in his own.
  const auto bar = [&](std::vector<UniqueId> players) {
    server->Transact([&](LocalServer::Transaction& change) {
      LocalServer::FindTeam(change, open[1])->blacklist = players;
    });
  };
  bar({kPlayer});
  follow(open[1]);
  PlayFor(1);
  // He keeps his team after the refusal, so the old one may not be left before the new one has
  // taken him.
  EXPECT_TRUE(isIn(open[0]));
  // With the bar lifted, the same message leads him over.
  bar({});
  follow(open[1]);
  EXPECT_TRUE(PlayUntil([&] { return isIn(open[1]) && IsInRoom(); }));
}

TEST_F(TeamTest, ANewConnectLeavesThePlayerInTheRoomOfHisTeam) {
  CreateTeam();
  ASSERT_TRUE(PlayUntil(IsInRoom));
  ui.Settle();
  App::ResyncServer();
  // Waits for the room to vanish and wants the wait to fail: for 5 he must not leave it even once.
  EXPECT_FALSE(PlayUntil([] { return !IsInRoom(); }, 5));
  EXPECT_GE(Members(), 1);

  // From there he may come to a tank whose medal is won in a challenge.
  const auto levels = ui::Get<LevelSelectController>();
  // The choice of the tournaments only raises a question. The page changes after he agrees to
  // leave.
  levels->TournamentSelected();
  ui.Settle();
  EXPECT_TRUE(levels->TeamPanelActive()) << "His team mates count on him";
  Tap(*world.FindFirst<PopUpBuilder>(), "_buttons[0]");
  EXPECT_TRUE(PlayUntil([&] { return !Profile().HasTeam() && levels->IsTournamentsActive(); }));
}

bool Reads(const std::string& text) {
  // The whole text must match, so a notice that merely contains it does not count.
  return std::ranges::any_of(ui::Get<NotificationsController>()->Notifications(),
                             [&](const auto& toast) { return toast.message == text; });
}

// On a slow line, a player may go back before he has been let in.
TEST_F(TeamTest, WhoIsLetIntoATeamAfterHeHasLeftTheLobbyIsToldSo) {
  OpenLobby();
  PlayFor(1);
  App::Get<TeamLobbyController>().FastJoinTeam();
  // Goes back before any play, so the answer to the quick join finds him outside the lobby.
  ui.PressBack();
  ASSERT_TRUE(PlayUntil([this] { return Profile().HasTeam(); }));
  const std::string name = Profile().CurrentTeam()->name;
  EXPECT_TRUE(
      PlayUntil([&] { return Reads(LocalizationKey("team.youJoined").GetLocalized(name)); }, 5));
  PlayFor(4);  // Another notice comes first.
  ui.Picture("team_joined_late");
}

TEST_F(TeamTest, WhoJoinsATeamFromTheChatIsNotToldToLookForIt) {
  ASSERT_TRUE(PlayUntil([] { return App::TeamPeriods().has_value(); }));
  Settle();
  const auto lobby = Await(App::GetMetagameHandlerClient().GetTeams(0))->Result();
  // Joins as a message of the chat would, without opening the lobby.
  App::Get<TeamLobbyController>().JoinInviteTeam(lobby->teams.front().teamId, [](auto) {});
  ASSERT_TRUE(PlayUntil([this] { return Profile().HasTeam(); }));
  const std::string name = Profile().CurrentTeam()->name;
  // The notice must stay away for the whole wait; it is meant for those who have left the lobby.
  EXPECT_FALSE(
      PlayUntil([&] { return Reads(LocalizationKey("team.youJoined").GetLocalized(name)); }, 5));
}

TEST_F(TeamTest, WhoIsRemovedFromHisTeamIsToldSo) {
  CreateTeam();
  ASSERT_TRUE(PlayUntil(IsInRoom));
  TeamBattleParty::Party team = *Profile().CurrentTeam();
  // His own entry gets a stranger's id and he is put on the blacklist, so the team's news no
  // longer counts him in.
  team.members[0].publicId = UniqueId::Generate();
  team.blacklist = {Profile().PublicId()};
  App::TeamUpdated().Raise(Json::Object{{"action", WriteJson(team)}});
  // Holds at once, without any play: the team is dropped while the news is handled.
  EXPECT_FALSE(Profile().HasTeam());
  EXPECT_TRUE(PlayUntil([] { return Reads(LocalizationKey("team.sentAway").GetLocalized()); }, 5));
}

// Fills a squad with made-up mates, changes its mode, tries starts that must fail, fights, and
// finds the squad again afterwards.
TEST_F(TeamTest, ASquadOfTheClanFillsUpAndFightsTogether) {
  ui.Settle();
  Tap(ui::Get<GarageBottonBar>(), "_battleButton");
  Tap(*ui::Get<ModeSelectWindow>()->GetModeItem(ModeCardType::TeamDeathmacth_Squad), "_button");
  const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();
  ASSERT_TRUE(Profile().HasClan());
  PlayFor(1);
  ui.Picture("squad_none");
  Tap(levels, "_createSquadButton");
  ASSERT_TRUE(PlayUntil([this] { return Profile().HasParty(); }));
  PlayFor(1);
  ui.Picture("squad_alone");
  ASSERT_TRUE(SecondsPassUntil([this] { return Profile().CurrentParty()->members.size() >= 2; }));
  ui.Picture("squad_full");
  // The mode is changed after the squad has formed, and the change must reach its record.
  Tap(levels, "_squadItems[1]/_button");
  const UniqueId conquest = IdOf(Catalogue::Current().Find<ModeData>("Conquest"));
  ASSERT_TRUE(PlayUntil([&] { return Profile().CurrentParty()->modeId == conquest; }));
  ASSERT_TRUE(SecondsPassUntil([this] {
    return std::ranges::all_of(Profile().CurrentParty()->members,
                               &FriendlyBattleParty::PartyMember::ready);
  }));
  // A copy from before the friend is added and before the battle takes the squad from the profile.
  // Both are used below.
  const auto party = *Profile().CurrentParty();
  const auto setEnergy = [&](UniqueId player, int energy) {
    server->Transact([&](LocalServer::Transaction& change) {
      LocalServer::Ledger& ledger = change.LedgerOf(player);
      ledger.user.energy = energy;
      // The next point of energy is put a minute ahead, so none comes in between and spoils the
      // amount.
      ledger.user.nextEnergy = change.now.AddSeconds(60);
    });
  };
  // Nobody starts without the leader, however often he tries when he cannot pay.
  setEnergy(kPlayer, 0);
  // The second try shows that the first refusal has left nothing behind that would let the squad
  // start.
  for (int i = 0; i < 2; ++i) {
    const auto answer =
        Await(App::GetMetagameHandlerClient().FindPartyMatch(party.party, Profile().ClanId()));
    EXPECT_FALSE(answer->Result().Success);
  }
  // The server gets back the amount that the client still shows.
  setEnergy(kPlayer, Profile().Energy());
  // A friend who is not ready, and has no energy, cannot hold the others up.
  constexpr UniqueId kFriend = "5ec2e7aa-2222-4222-8222-222222222222"_id;
  server->MakePlayer(kFriend, LocalServer::ReadyPlayer::Veteran());
  setEnergy(kFriend, 0);
  server->Transact([&](LocalServer::Transaction& change) {
    // Added straight to the store and not marked ready, after the copy above was made.
    change.Shared<StoredSquads>().all.front().mates.push_back({kFriend});
  });
  Tap(levels, "_squadBattleButton");
  // The friend who is not ready may bring up the question; the second button leaves him behind.
  if (auto* question = world.FindFirst<PopUpBuilder>()) Tap(question, "_buttons[1]");
  ASSERT_TRUE(PlayWithRooms([] { return Session().SpawnedOnClient().size() == 8; }));
  InRoom([&] {
    EXPECT_EQ(Session().GameRules()->Mode(), GameMode::Conquest);
    for (const FriendlyBattleParty::PartyMember& member : party.members)
      EXPECT_EQ(SideOf(member.name), GameTeam::A) << member.name;
    // The mates have tanks of tier IV, but his best is of tier III.
    EXPECT_THAT(TiersOf(GameTeam::A), Each(testing::Le(3)));
  });
  // While the battle lasts the squad is gone from the profile.
  EXPECT_FALSE(Profile().HasParty());

  // After a pause of the line, two requests of the leader may arrive together.
  const auto again =
      Await(App::GetMetagameHandlerClient().FindPartyMatch(party.party, Profile().ClanId()));
  // The repeated request succeeds although the battle already runs, and the count of rooms below
  // shows that it opened no other.
  EXPECT_TRUE(again->Result().Success);
  PlayFor(1);
  EXPECT_EQ(hosted->Worlds().size(), 1);

  // The squad is there for the next battle, with its mode, and the friend who stayed behind.
  world.FindFirst<GameHud>()->Exit();
  ASSERT_TRUE(PlayWithRooms([this] { return Profile().HasParty(); }));
  // The copy was made before the friend was added, so the squad that returns is larger by him.
  EXPECT_GT(Profile().CurrentParty()->members.size(), party.members.size());
  EXPECT_EQ(Profile().CurrentParty()->modeId, conquest);
  ui.Settle();
  Tap(ui::Get<GarageBottonBar>(), "_battleButton");
  // The page opens with the squad's mode already chosen.
  EXPECT_EQ(IdOf(ui::Get<LevelSelectController>()->SelectedPlayingMode()->ModeData), conquest);
}

TEST_F(TeamTest, WhoLeavesHisSquadTogetherWithItsPageIsAskedFirst) {
  ui.Settle();
  LevelSelectController::OpenSquads();
  PlayFor(1);
  const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();
  Tap(levels, "_createSquadButton");
  // The button shows only while he is in a squad, so it also tells that the squad has formed.
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(levels, "_leaveAndGoBackButton"); }));
  Tap(levels, "_leaveAndGoBackButton");
  // The tap alone changes nothing. The squad and the page go together after the answer.
  EXPECT_TRUE(Profile().HasParty());
  ui.Picture("squad_leave_page");
  Tap(*world.FindFirst<PopUpBuilder>(), "_buttons[0]");
  EXPECT_TRUE(PlayUntil([&] {
    return !Profile().HasParty() && !App::ScreenManager()->IsActiveScreen(Screens::LevelSelection);
  }));
}

// Begins each test in a Conquest squad whose second member is ready, so a test can start the squad
// at once and then look at one way of leaving it. It speaks to the server through the client's
// handler and not through the page.
class LeavingASquad : public TeamTest {
 protected:
  LeavingASquad() {
    const UniqueId conquest = IdOf(Catalogue::Current().Find<ModeData>("Conquest"));
    client.CreateFriendlyBattleParty(Profile().ClanId(), conquest, {});
    // An expectation, since an assertion cannot return out of a constructor.
    EXPECT_TRUE(SecondsPassUntil([this] {
      const auto& squad = Profile().CurrentParty();
      return squad && squad->members.size() > 1 && squad->members[1].ready;
    }));
  }

  // Sends the request and does not wait, so the next line of a test meets a start under way.
  void StartSquad() { client.FindPartyMatch(Profile().CurrentParty()->party, Profile().ClanId()); }

  // Set before the constructor's body runs, which already uses it.
  MetagameHandlerClient& client = App::GetMetagameHandlerClient();
};

TEST_F(LeavingASquad, AsItStartsLeavesThePlayerBehindAndCostsNothing) {
  const Json energy = server->Player(kPlayer)["energy"];
  StartSquad();
  // Nothing is played in between, so he leaves while the request to start is still open.
  App::EnsureLeaveParty();
  PlayFor(3);
  EXPECT_EQ(App::State(), App::AppState::Menus);
  EXPECT_FALSE(Profile().HasParty());
  // The server's own count shows that no entry was taken.
  EXPECT_EQ(server->Player(kPlayer)["energy"], energy);
}

TEST_F(LeavingASquad, IsNotDoneByLosingTheLineInItsBattle) {
  StartSquad();
  ASSERT_TRUE(PlayWithRooms([] { return Session().LocalController() && !App::ChangingScene(); }));
  client.Disconnect();
  // The clocks may move on only after the server has noticed the break, so the time counts as time
  // offline.
  ASSERT_TRUE(AwaitPeer([this] {
    bool isOnline = true;
    server->Transact([&](LocalServer::Transaction& now) { isOnline = now.host.isOnline(kPlayer); });
    return !isOnline;
  }));
  PassTime(TimeSpan::FromSeconds(40));
  world.FindFirst<GameHud>()->Exit();
  // A lost line is not a farewell: after the battle the squad is his again.
  EXPECT_TRUE(PlayWithRooms([this] { return Profile().HasParty(); }));
}

// The parameter tells whether the squad is already starting when he leaves it.
struct LeavingASquadForABattle : LeavingASquad, testing::WithParamInterface<bool> {};

TEST_P(LeavingASquadForABattle, LeadsIntoThatOne) {
  if (GetParam()) StartSquad();
  App::EnsureLeaveParty();
  App::Get<StartBattleController>().FindMatch(Catalogue::Current().Find<ModeData>("FreeForAll"));
  ASSERT_TRUE(PlayWithRooms([] { return Session().LocalController() != nullptr; }));
  // The squad would fight in Conquest, so FreeForAll proves that he came into the battle he chose
  // himself.
  EXPECT_EQ(Session().GameRules()->Mode(), GameMode::FreeForAll);
}

// Bool gives two runs: false without a start, true with one.
INSTANTIATE_TEST_SUITE_P(WhetherItStarts, LeavingASquadForABattle, testing::Bool());

// The shape in which a test reaches a record of the server's store for one player. The record is
// found by kKey, and its members by the names in FIELDS, so neither may be renamed on one side
// alone.
struct StoredLeaver {
  static constexpr char kKey[] = "teamLeaver";
  std::vector<DateTime> leaves;
  // Empty for a player who is not barred.
  std::optional<DateTime> barredAt;
  FIELDS(leaves, barredAt)
};
// Holds the running week beside the last one, so a finished week can still be paid and shown. It
// too is found by its key and its field names.
struct StoredWeek {
  static constexpr char kKey[] = "teamWeek";
  int64_t week = 0, lastWeek = 0;
  int score = 0, lastScore = 0, lastPlace = 0;
  FIELDS(week, lastWeek, score, lastScore, lastPlace)
};

TEST_F(TeamTest, AWeekOfTeamBattlesIsPaidOnceAndThenShown) {
  server->Transact([](LocalServer::Transaction& change) {
    // A score high enough for the first place, on which the expected reward rests.
    change.State<StoredWeek>(kPlayer).score = 1'000'000;
  });
  const UniqueId token = IdOf(Catalogue::Current().Find<TokenData>("TankToken"));
  // What he holds now and the reward of place 1. The sum must be the same after both connects.
  const int due = Profile().GetTokenDataAmount(token) +
                  TeamUtils::GetTeamRewardData(1)->Annex().tokens[0].amount;
  PassTime(TimeSpan::FromDays(14));  // He has been away for a week.
  Resync();
  EXPECT_EQ(Profile().GetTokenDataAmount(token), due);
  // A second connect must not pay the week again.
  Resync();
  EXPECT_EQ(Profile().GetTokenDataAmount(token), due);
  const auto place = App::GetMetagameHandlerClient().GetUserPositionAndScoreInTeamRanking();
  EXPECT_EQ(Await(place)->Result()->position, "1");
}

TEST_F(TeamTest, ADestroyedTankRaisesAPlayerInTheRankingOfTheWeek) {
  // Reads the server's record afresh with each call, so before and after can be compared.
  const auto score = [this] {
    int stored = 0;
    server->Transact([&](LocalServer::Transaction& change) {
      stored = change.State<StoredWeek>(kPlayer).score;
    });
    return stored;
  };
  const int before = score();
  server->Transact([](LocalServer::Transaction& change) {
    const auto& plays = Catalogue::Current().playDatas;
    // Takes the first play of the team mode, whichever it is; the scoring depends on the mode.
    const auto play = std::ranges::find_if(plays, [](const Def<PlayData>& one) {
      return one->Mode()->GameMode() == TankNetwork::GameMode::TeamMatch;
    });
    // A battle score of 0 leaves the four destroyed tanks as the only source of points.
    const Json results = Json::Object{{"kills", 4}, {"score", 0}};
    LocalServer::EndBattle(change.LedgerOf(kPlayer), {*(*play)->Mode(), results, *play});
  });
  // Each destroyed tank is worth 25 points, so four bring 100.
  EXPECT_EQ(score(), before + 4 * 25);
}

TEST_F(TeamTest, AWeekThatEndsWhileThePlayerIsHereIsPaidAtHisNextSignIn) {
  server->Transact([](LocalServer::Transaction& change) {
    change.State<StoredWeek>(kPlayer).score = 1'000'000;
  });
  // Compares client and server together, so a payment seen by only one of them fails.
  const auto expectGems = [&](int gems) {
    EXPECT_EQ(Profile().HardCurrency(), gems);
    EXPECT_EQ(server->Player(kPlayer)["hardCurrency"], Json(gems));
  };
  const int before = Profile().HardCurrency();
  PassTime(TimeSpan::FromDays(7));
  // Asks for the ranking in the new week. That may close the old one, but must not pay while the
  // client would not hear of it.
  Await(App::GetMetagameHandlerClient().GetTeamWeekRanks(0, 9));
  expectGems(before);
  // The new connect is the sign-in at which the payment falls due.
  Resync();
  expectGems(before + TeamUtils::GetTeamRewardData(1)->Annex().hardCurrency);
}

// The garage's popups are gone with a battle.
TEST_F(TeamTest, TheLastWeeksPlaceIsStillToldInTheNextGarage) {
  server->Transact([](LocalServer::Transaction& change) {
    change.State<StoredWeek>(kPlayer).score = 1'000'000;
  });
  // Together the steps make seven days, so the week has changed by the second connect.
  for (const int days : {3, 4}) {  // After a longer absence, his gift would come first.
    PassTime(TimeSpan::FromDays(days));
    Resync();
  }
  // Builds a new garage, so the popup cannot be one that was already waiting in the old.
  App::GoToMenus();
  Settle();
  const auto isShown = [] {
    return App::ScreenManager()->IsOnTop(ui::Find<TeamFinalRankingPopup>());
  };
  // Other popups may come first. Each turn waits 1.5 for the right one and otherwise closes the
  // one in front, 40 times at most.
  for (int i = 0; i < 40 && !PlayUntil(isShown, 1.5); ++i) App::ScreenManager()->Back();
  EXPECT_TRUE(isShown());
}

TEST_F(TeamTest, AnyTeamIsOneInWhichTheTroopCanFight) {
  OpenLobby();
  PlayFor(1);
  Tap(ui::Get<TeamLobbyWindow>(), "FastJoin");
  ASSERT_TRUE(PlayUntil([this] { return Profile().HasTeam(); }));
  // The quick join may pick any team, so the test asks only that its tier suits the player's
  // tanks.
  EXPECT_FALSE(TeamUtils::TierDiscontent(*Profile().CurrentTeam()));
}

TEST_F(TeamTest, WhoHasLeftTooManyTeamsHearsHowLongHeMustWait) {
  server->Transact([](LocalServer::Transaction& change) {
    // The bar began five seconds ago, so nearly all of the wait is still before him.
    change.State<StoredLeaver>(kPlayer).barredAt = change.now.AddSeconds(-5);
  });
  OpenLobby();
  PlayFor(1);
  Tap(ui::Get<TeamLobbyWindow>(), "FastJoin");
  // Only the tap's settling lies between, so the tip appears without a longer wait.
  EXPECT_TRUE(App::ScreenManager()->IsOnTop(ui::Get<TeamTipsPopup>()));
  ui.Picture("team_barred");
}

TEST_F(TeamTest, WhoLosesTheLineOnHisWayIntoALobbyOrATeamIsNotTurnedAway) {
  const char kLobby[] = "metagame.clanHandler.setSyncBattleParticipation";
  const auto succeed = [](LocalServer::Call&) { return Json(); };
  // The route answers with success by default; only the next call is dropped.
  server->On(kLobby, succeed);
  server->Next(kLobby, Mishap::Drop);
  App::ScreenManager()->ShowScreen(Screens::SyncBattleLobby);
  // Two requests: the dropped one and its repetition. After that he must still be in the lobby.
  EXPECT_TRUE(PlayUntil([&] { return server->Received(kLobby).size() == 2; }));
  PlayFor(1);
  EXPECT_TRUE(App::ScreenManager()->IsOnTop(ui::Get<SyncBattleLobbyWindow>()));
  ui.PressBack();
  ui.Settle();

  const char kTeam[] = "metagame.teamHandler.joinInviteTeam";
  server->Next(kTeam, Mishap::Drop);
  TeamBattleParty::StateEnum told{};
  App::Get<TeamLobbyController>().JoinInviteTeam(kPlayer, [&](auto state) { told = state; });
  AwaitRequest(kTeam);
  // The callback must be told of the outcome even after the break, or whoever asked would wait for
  // ever.
  EXPECT_TRUE(PlayUntil([&] { return told == TeamBattleParty::StateEnum::ERROR; }));
}

TEST_F(TeamTest, ALostAnswerToFoundingOrRenamingATeamIsNoRefusal) {
  using LocalServer::Mishap;
  OpenLobby();
  Tap(ui::Get<TeamLobbyWindow>(), "CreateTeam");
  const Ref<TeamEditPopup> popup = ui::Get<TeamEditPopup>();
  // Sends one request with one mishap, waits until the popup has closed or its button can be
  // tapped again, and checks that no refusal is shown.
  const auto ask = [&](const char* button, const char* route, Mishap mishap) {
    server->Next(std::string("metagame.teamHandler.") + route, mishap);
    Tap(popup, button);
    EXPECT_TRUE(PlayUntil(
        [&] { return !popup->Active() || ui.Get<Button>(popup, button).Interactable(); }));
    PlayFor(1);
    EXPECT_FALSE(ui.Visible(popup, "_messageWarning"));
    // After Lose the popup stays open for another try. After Drop the request gets through in the
    // end and the popup closes.
    EXPECT_EQ(App::ScreenManager()->IsOnTop(popup), mishap == Mishap::Lose);
  };
  ask("_createButton", "createTeam", Mishap::Lose);
  // With Lose nothing was founded, so the same tap may be repeated.
  EXPECT_FALSE(Profile().HasTeam());
  ask("_createButton", "createTeam", Mishap::Drop);
  ASSERT_TRUE(PlayUntil(IsInRoom));

  // The same popup, opened by a member of a team, now offers to change the team and not to found
  // one.
  App::ScreenManager()->AppendWindow(popup);
  PlayFor(1);
  ui.Get<InputField>(popup, "_nickNameIF").SetText("Iron Otters");
  ask("_updateButton", "updateTeamNameTier", Mishap::Lose);
  // The lost request has not changed the name, and the client must not show it as if it had.
  EXPECT_NE(Profile().CurrentTeam()->name, "Iron Otters");
  ask("_updateButton", "updateTeamNameTier", Mishap::Drop);
  EXPECT_EQ(Profile().CurrentTeam()->name, "Iron Otters");

  Tap(Panel(), "_leaveTeamButton");
  ui.Picture("team_leave_alone");
}

TEST_F(TeamTest, ABattleOfTwoClansIsCountedDownInItsLobby) {
  using namespace HandlerResponses::Clans;
  // Two different ids that lie at hand; here they only tell the clans apart.
  const UniqueId own = UniqueId::NamespaceDNS, other = kPlayer;
  const auto player = [](UniqueId id, std::string name) {
    return ClanWarContribution{.publicId = id, .name = std::move(name)};
  };
  const UniqueId mate = UniqueId::Generate(), enemy = UniqueId::Generate();
  ClanWarContributions mates, enemies;
  mates.contributions = {player(Profile().PublicId(), "Veteran"), player(mate, "Hakon")};
  enemies.contributions = {player(enemy, "Basalt")};
  // Keyed by clan. The lobby's own record holds nothing but ids, so the names have to come from
  // here.
  App::ClanWarContributionsMap all;
  all[own] = mates;
  all[other] = enemies;
  App::SetClanWarContributionsDict(std::move(all));
  auto war = std::make_shared<ClanWarResult>();
  war->clanId = own;
  war->opponentId = other;
  war->clanName = "Iron Orchard";
  war->opponentName = "Steel Geese";
  war->syncBattle = ClanWarSyncBattleState{
      .lobby = SyncBattleLobby{{{Profile().PublicId(), own}, {mate, own}, {enemy, other}}}};
  App::SetClanWar(war);
  ui.Settle();
  // The push that opens the lobby, raised without a server. The war and its players must be set
  // before it.
  App::SyncBattleStart().Raise(Json::Object{});
  PlayFor(2.5);
  const Ref<SyncBattleLobbyWindow> lobby = ui::Get<SyncBattleLobbyWindow>();
  ASSERT_TRUE(App::ScreenManager()->IsOnTop(lobby));
  // The enemy's name stands on the other clan's side, found through his id.
  EXPECT_EQ(ui.TextOf(lobby, "_opponentClan/_players[0]/_name"), "Basalt");
  ui.Picture("sync_battle");
}

TEST_F(TeamTest, EveryWindowOfTeamsHasItsLooks) {
  OpenLobby();
  ui.Present<TeamFinalRankingPopup>("team_last_week", [](auto& popup) { popup.Setup(1); });
  // A place too low for a reward, beside the first place above.
  ui.Present<TeamFinalRankingPopup>("team_last_week_unpaid", [](auto& popup) { popup.Setup(77); });
  ui.Present<TeamBattleExplainTipPopup>("team_explained");
  ui.Present<TeamBattleTipPopup>("team_open");
  ui.Present<TeamRecruitPopup>("team_recruit");
  ui::Get<TeamLobbyWindow>()->SetActive(false);  // A row of the chat stands alone.
  ui.Present<TeamRecruitMessageItem>("team_message", [](auto& row) {
    row.Setup({.timestamp = Time::Device().Utc(),
               .playerName = "Takumi",
               .legionName = "Iron Kettles",
               .isVip = true,
               .vipLevel = 3,
               .teamTier = 2,
               .teamMemberCount = 3,
               .teamMessageIndex = 9});
  });
  ui.Present<TeamMatchResultWindow>("team_result", [](auto& result) {
    result.Setup(12, 9, "Team Match");
    // A real reward of the catalogue, so the window has a token to draw.
    const auto& tier = Catalogue::Current().teamTierDatas[2]->Rewards();
    result.SetReward(120, 180, 2, 1, 40, tier[0].tokens[0], 0);
    result.Show();
  });
  ui.Present<TeamMatchResultWindow>("team_draw", [](auto& result) {
    result.Setup(9, 9, "Team Match");
    // The draw has equal scores, an empty token and -1 where the victory has 0, so the window is
    // seen without a reward of tokens.
    result.SetReward(120, 180, 2, 1, 40, {}, -1);
  });
}

// Adds three more real clients to the player's own, which makes a full team without made-up mates.
// In runs code as one of them, All asks the same of the three, and Play moves everyone until a
// condition holds.
class FourClientsTest : public TeamTest {
 protected:
  void Join(OtherClient& other) {
    // Read before the code runs as another client, since there the profile would be that client's.
    // Without a team the id is empty.
    const UniqueId team = Profile().HasTeam() ? Profile().CurrentTeam()->teamId : UniqueId();
    other.In([&] { App::ScreenManager()->ShowScreen(Screens::TeamLobbyScreen); });
    // The lobby must have finished appearing before he joins from it.
    EXPECT_TRUE(others.Play(
        [&] { return other.In([] { return !ui::Get<TeamLobbyWindow>()->Appearing(); }); }));
    other.In([&] { App::Get<TeamLobbyController>().JoinTeam(team); });
    EXPECT_TRUE(others.Play([&] { return other.In(IsInRoom); }));
  }
  void GetReady() {
    for (OtherClient& other : others.Each()) {
      other.In([] {
        // The leader has no need to declare himself ready, so only members do.
        if (!App::UserProfile().IsTeamLeader()) Panel().TeamReady();
      });
    }
  }

  OtherClients others{
      *this,
      {"5ec2e7aa-2222-4222-8222-222222222222"_id, "5ec2e7aa-3333-4333-8333-333333333333"_id,
       "5ec2e7aa-4444-4444-8444-444444444444"_id}};
};

TEST_F(FourClientsTest, TheyLoseTheirLeaderInTheCountdownStartAgainAndFightOnOneSide) {
  CreateTeam();
  ASSERT_TRUE(others.Play(IsInRoom));
  // One after another, each waiting until he is in the room, so their order in the team is fixed.
  for (OtherClient& other : others.Each()) Join(other);
  ASSERT_TRUE(others.Play([] { return Members() == 4; }));
  GetReady();
  ASSERT_TRUE(others.Play([&] { return CountsDown() && others.All(CountsDown); }));
  ui.Picture("team_countdown");

  // The leader goes in the middle of the countdown, which must end it for everyone.
  App::Get<TeamLobbyController>().LeaveTeam();
  ASSERT_TRUE(others.Play([&] {
    // Three remain, in their room and without the popup.
    return !Profile().HasTeam() && !CountsDown() &&
           others.All([] { return !CountsDown() && Members() == 3 && IsInRoom(); });
  }));
  // Nothing of the countdown may be left that still keeps their screens from being closed.
  EXPECT_TRUE(others.All([] { return App::ScreenManager()->CanDismissExternal(); }));
  ASSERT_TRUE(
      others.Play([] { return App::ScreenManager()->IsActiveScreen(Screens::TeamLobbyScreen); }));

  // The player's profile has lost the team, so its id comes from one who stayed.
  const UniqueId team = others[0].In([] { return App::UserProfile().CurrentTeam()->teamId; });
  App::Get<TeamLobbyController>().JoinTeam(team);
  ASSERT_TRUE(others.Play(IsInRoom));
  // The lead has passed to another, and coming back does not return it. So this time he has to tap
  // ready like any member.
  EXPECT_FALSE(Profile().IsTeamLeader());
  Tap(&Panel(), "_readyTeamButton");
  ASSERT_TRUE(others.Play([&] { return CountsDown() && others.All(CountsDown); }));
  std::map<UniqueId, GameTeam> sides;
  ASSERT_TRUE(others.Play([&] {
    // Until a room exists there is nothing to look into, so the wait goes on.
    if (hosted->Worlds().empty()) return false;
    InRoom([&] {
      for (const auto& client : Session().ValidClients()) {
        // Leaves out the made-up enemies. Keyed by player, so asking again while they arrive
        // counts nobody twice.
        if (client->IsPlayer()) sides[client->UserPublicId] = client->UserProfile->Team();
      }
    });
    return sides.size() == 4;
  }));
  EXPECT_THAT(sides, Each(testing::Pair(testing::_, GameTeam::A)));
  // The team is gone from the profile once its battle has begun.
  EXPECT_FALSE(Profile().HasTeam());
}

}  // namespace
