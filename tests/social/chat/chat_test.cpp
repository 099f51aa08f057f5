// The chat against the real broker, with somebody else who speaks to it directly.
#include "local_server/features/chat/chat.h"

#include <gmock/gmock.h>
#include <signal.h>

#include "app/clock.h"
#include "app/requests/clans.h"
#include "app/requests/parties.h"
#include "data/modes/mode_data.h"
#include "engine/canvas/controls/input_field.h"
#include "engine/json/json.h"
#include "engine/storage/settings.h"
#include "local_server/features/chat/broker.h"
#include "platform/localization/localization_manager.h"
#include "social/chat/chat_black_list.h"
#include "social/chat/chat_controller.h"
#include "social/chat/chat_entry.h"
#include "social/chat/mentions_input_field.h"
#include "social/chat/messages_controller.h"
#include "social/chat/report_abuse_window.h"
#include "social/chat/window/battle_message.h"
#include "social/chat/window/chat_window.h"
#include "social/chat/window/message_item.h"
#include "social/clans/popups/forbidden_speech_popup.h"
#include "social/clans/popups/legion_mode_select_popup.h"
#include "support/game/claims_test.h"
#include "telemetry/notifications/notification_manager.h"
#include "ui/messages/notifications_controller.h"

namespace {

using testing::ElementsAre;

// MessageOf and AdvertisementOf speak under this id unless told otherwise. TwoClientsTest gives
// the same id to a real second player as kFriend.
constexpr UniqueId kStranger = "5ec2e7aa-2222-4222-8222-222222222222"_id;
const std::string kWorld(ChatRoom::kWorldTopic);

// Gives the tests two voices: the chat window, used as a player would, and StrangerSays, which
// publishes without any client. What arrives is read back with Said and Heard from the rooms of
// the MessagesController.
class ChatTest : public ClaimsTest {
 public:
  ChatTest() {
    // The flag has to stand before Restart runs, so the order of these two lines matters.
    chat = true;
    Restart();
  }

  void SetUp() override {
    Service<Settings>().SetInt("FirstInteraction", 0);
    Enter({.battles = 8});
    ASSERT_TRUE(Await([] { return App::ChatController().IsConnected(); }));
    // Whatever the made-up players have said so far.
    ASSERT_TRUE(Await([] { return !Said(ChatState::GLOBAL).empty(); }));
    Wait(6);  // The toasts of the sign-in.
  }

  // Steps the world before it looks at the condition, so a message that is already on its way gets
  // a chance to be taken in. The condition may run many times and should only look.
  bool Await(const std::function<bool()>& done) {
    return AwaitPeer([&] {
      world.Step(0.02);
      return done();
    });
  }

  // Flattens the groups of a tab's room into one list of copied texts, in the order of the rows.
  // The last element is therefore the newest line, and the size counts messages, not rows.
  static std::vector<std::string> Said(ChatState::Type tab) {
    std::vector<std::string> texts;
    for (const auto& group : App::MessagesController().RoomOf(tab)->groups)
      for (const auto& info : group) texts.push_back(info.message);
    return texts;
  }
  // Compares the whole text. A message sent through a client has gone through the word filter and
  // ends in a blank, so tests must expect "come here! " there, but plain "hello there" from the
  // stranger.
  static bool Heard(std::string_view text, ChatState::Type tab = ChatState::GLOBAL) {
    return std::ranges::count(Said(tab), text) > 0;
  }

  // Builds the payload with the client's own CreateMessageJson, so it has the form a client sends,
  // but the text skips the word filter of the sending side.
  static std::string MessageOf(std::string text, UniqueId sender = kStranger) {
    ChatMessageObject message{.type = ChatMessageType::Normal, .message = std::move(text)};
    message.requestor = ChatUserInfo{
        .publicID = sender, .name = "Stranger", .metadata = ChatUserMetadata{.vipLevel = 2}};
    return ChatController::CreateMessageJson(message)->ToString();
  }
  // The tier comes back as teamTier in the listed message, which is how a test tells two
  // advertisements apart. The team id is new at each call, so two calls never advertise the same
  // team.
  static std::string AdvertisementOf(int tier, UniqueId sender = kStranger) {
    ChatMessageObject message{.type = ChatMessageType::TeamRecruit};
    message.requestor =
        ChatUserInfo{.publicID = sender, .name = "Stranger", .metadata = ChatUserMetadata()};
    message.clan = ChatClanInfo{.name = "Iron Kettles", .metadata = {{.badgeInfo = {{}}}}};
    message.teamRecruitInfo = ChatTeamRecruitInfo{
        .teamId = UniqueId::Generate(), .tier = tier, .memberCount = 2, .messageIndex = 1};
    return ChatController::CreateMessageJson(message)->ToString();
  }
  // Goes through Transact only to reach the broker on the server's side; the transaction itself is
  // not used. The payload is moved out, so it is published once and may be large.
  void StrangerSays(std::string payload, const std::string& topic = kWorld) {
    server->Transact([&](LocalServer::Transaction&) {
      LocalServer::ChatBroker()->Publish(topic, std::move(payload));
    });
  }
  // The id is carried out of the transaction through a captured local. It belongs to the broker
  // running now and must be asked for again after a restart.
  int BrokerProcess() {
    int process = 0;
    server->Transact([&](auto&) { process = LocalServer::ChatBroker()->ProcessId(); });
    return process;
  }

  // Uses EXPECT because a fatal ASSERT can only stand in a function returning void. A window that
  // fails to show marks the test as failed, but the test goes on.
  ChatWindow& OpenChat() {
    App::ShowChatWindow();
    EXPECT_TRUE(Shows(ui::Get<ChatWindow>()));
    return *ui::Get<ChatWindow>();
  }
};

TEST_F(ChatTest, TwoPeopleTalkAndANewBrokerDoublesNothing) {
  StrangerSays(MessageOf("hello there"));
  ASSERT_TRUE(Await([] { return Heard("hello there"); }));
  EXPECT_TRUE(App::MessagesController().HasUnread());

  ChatWindow& window = OpenChat();
  ui.Type(window, "_inputField", "  ");
  ui.Tap(window, "_sendButton");
  ui.Type(window, "_inputField", "hi, you SHIT, everybody");
  ui.Tap(window, "_sendButton");
  // The filter replaces the word together with the comma attached to it and puts a blank behind
  // each word, which gives "hi, you *** everybody " with a blank at the end.
  ASSERT_TRUE(Await([] { return Heard("hi, you *** everybody "); }));
  StrangerSays(AdvertisementOf(3));
  // This one carries the player's own public id, so the room shows his advertisement beside the
  // stranger's. It is published last, and the wait below looks for its tier 2 in the newest row.
  StrangerSays(AdvertisementOf(2, Profile().PublicId()));
  ASSERT_TRUE(Await([] {
    return App::MessagesController().RoomOf(ChatState::GLOBAL)->groups.back().front().teamTier == 2;
  }));
  EXPECT_EQ(ui.Get<InputField>(window, "_inputField").GetText(), "");
  ui.Settle();
  ui.Picture("chat_world");

  // A copy taken before the broker dies, to be compared with the room after the history has been
  // read from the new one.
  const auto before = Said(ChatState::GLOBAL);
  // SIGKILL cannot be caught, so the broker has no chance to close its connections in good order.
  ASSERT_EQ(kill(BrokerProcess(), SIGKILL), 0);
  // The loss must be noticed first. Otherwise the later wait for IsConnected could succeed at once
  // on the old connection.
  ASSERT_TRUE(Await([] { return !App::ChatController().IsConnected(); }));
  ui.Type(window, "_inputField", "is anybody there?");
  ui.Tap(window, "_sendButton");
  // What cannot be sent stays in the field, whereas the successful send above left it empty. The
  // player does not have to type it again.
  EXPECT_EQ(ui.Get<InputField>(window, "_inputField").GetText(), "is anybody there?");
  ui.Settle();
  ui.Picture("chat_reconnecting");
  ASSERT_TRUE(Await([] { return App::ChatController().IsConnected(); }));
  StrangerSays(MessageOf("back again"));
  // Goes to the regional room while the line before goes to the world. Hearing both shows that the
  // client has joined more than one room again.
  StrangerSays(MessageOf("and here"), ChatRoom::RegionalTopic("en"));
  ASSERT_TRUE(Await([] { return Heard("back again") && Heard("and here", ChatState::LOCAL); }));
  // Counts are compared, not mere presence: a text said twice before must still be there twice,
  // and one said once must not become two when the history comes again.
  for (const std::string& text : before)
    EXPECT_EQ(std::ranges::count(Said(ChatState::GLOBAL), text), std::ranges::count(before, text));
}

TEST_F(ChatTest, WhatIsSentInMaliceHarmsNothing) {
  OpenChat();
  // The exact count below holds only if nobody else speaks from here on and the room is not yet
  // full.
  const size_t quiet = Said(ChatState::GLOBAL).size();
  log.Clear();
  // Four payloads that must leave no row: JSON cut off in the middle, JSON that is an array
  // instead of an object, a mebibyte (1 << 20 bytes) that is no JSON, and a text made only of
  // blanks and invisible characters.
  StrangerSays("{\"type\": 1, \"message\": ");
  StrangerSays("[1, 2]");
  StrangerSays(std::string(1 << 20, 'x'));
  StrangerSays(MessageOf("\u200B \u202E\uFEFF"));
  // The literal is split because a hex escape takes in as many hex digits as follow, and the d of
  // "drawkcab" would become part of \xAE.
  StrangerSays(
      MessageOf("<size=900>big</size> \x01\xE2\x80\xAE"
                "drawkcab \xFF"));
  ASSERT_TRUE(Await([&] { return Said(ChatState::GLOBAL).size() > quiet; }));
  // Five payloads went out and one row came of them. The readable one was published last, so its
  // arrival tells that the four before it have had their turn.
  EXPECT_EQ(Said(ChatState::GLOBAL).size(), quiet + 1);
  // Angle brackets become ‹ and ›, so the size tag is shown as text. The control character and the
  // direction override vanish, and the byte \xFF, which is not valid UTF-8, becomes U+FFFD.
  EXPECT_EQ(Said(ChatState::GLOBAL).back(), "‹size=900›big‹/size› drawkcab \uFFFD");
  ui.Settle();
  ui.Picture("chat_malice");

  // A flood leaves the newest hundred.
  for (int i = 0; i < 1000; ++i) StrangerSays(MessageOf(fmt::format("flood {}", i)));
  ASSERT_TRUE(Await([] { return Heard("flood 999"); }));
  // Said counts single messages, so the limit is checked even though the flood comes from one
  // sender and shares rows.
  EXPECT_LE(Said(ChatState::GLOBAL).size(), MessagesController::kMaxMessages);
  ui.Settle();
}

TEST_F(ChatTest, SomebodyIsMutedAndReported) {
  ChatWindow& window = OpenChat();
  StrangerSays(MessageOf("buy my cheats"));
  ASSERT_TRUE(Await([] { return Heard("buy my cheats"); }));
  ui.Settle();
  // Opened by a direct call with sender and quote. The way through the button on a row is taken in
  // TwoClientsTest.
  window.OpenReportWindow(kStranger, "buy my cheats");
  const auto report = ui::Get<ReportAbuseWindow>();
  ASSERT_TRUE(Shows(report));
  EXPECT_EQ(ui.TextOf(report, "_quote"), "buy my cheats");
  ui.Tap(report, "_reportButton");  // Without a reason it stays open.
  ASSERT_TRUE(Shows(report));
  ui.Tap(report, "_items[6]");
  ui.Settle();
  ui.Picture("chat_report");
  ui.Tap(report, "_reportButton");
  const Json sent = AwaitRequest("metagame.metagameHandler.reportAbuse");
  // The reason is sent as a name, not as the index of the tapped item, and the offender by his
  // public id.
  EXPECT_EQ(std::pair(sent["reason"], sent["offenderPublicId"]),
            std::pair(Json("cheatOrHackInfo"), Json(kStranger)));
  EXPECT_EQ(sent["metadata"]["sentMessage"], Json("buy my cheats"));

  const auto mute = ui::Get<ForbiddenSpeechPopup>();
  // The popup gets a pointer to the controller's own ban list, so its confirm button changes the
  // very list that is asked below.
  mute->Setup(kStranger, &App::ChatController().BanList(), "Stranger");
  App::ScreenManager()->AppendWindow(mute);
  ASSERT_TRUE(Shows(mute));
  ui.Tap(mute, "_durations[1]");
  ui.Settle();
  ui.Picture("chat_mute");
  ui.Tap(mute, "_confirmBtn");
  EXPECT_TRUE(App::ChatController().BanList().IsBanned(kStranger));
  // The chosen mute has to outlast this minute, since the stranger's next message must still be
  // held back.
  PassTime(TimeSpan::FromMinutes(1));
  StrangerSays(MessageOf("you cannot hear me"));
  // Any id other than the stranger's would do. This message is published after the muted one, so
  // once it is heard, the silence of the other means something.
  StrangerSays(MessageOf("but me", UniqueId::NamespaceDNS));
  ASSERT_TRUE(Await([] { return Heard("but me"); }));
  // A longer mute reads the rooms anew.
  App::ChatController().BanList().Ban(kStranger, App::ServerTime().AddHours(24));
  Wait(1);
  // Both texts are the stranger's. After the rooms are read again, the one said before the mute is
  // still listed and the one said during it stays out.
  EXPECT_FALSE(Heard("you cannot hear me"));
  EXPECT_TRUE(Heard("buy my cheats"));

  // A second list, filled from storage alone, shows that banning also saves, with no explicit call
  // for it here.
  PlayerBanList stored;
  stored.Load();
  EXPECT_TRUE(stored.IsBanned(kStranger));
}

TEST_F(ChatTest, EachTabHasALookAndALanguageMovesTheRoom) {
  ChatWindow& window = OpenChat();
  ui.Tap(window, "_tabs[2].button");
  ui.Settle();
  ui.Picture("chat_no_clan");
  ui.Tap(window, "_tabs[3].button");
  ui.Settle();
  ui.Picture("chat_squads_no_clan");
  ui.Tap(window, "_tabs[1].button");
  // A regional topic is the world's topic, a slash and the language code. The room follows a
  // change of language at once, so nothing is awaited.
  EXPECT_EQ(App::MessagesController().RoomOf(ChatState::LOCAL)->topic, kWorld + "/en");
  LocalizationManager::SetPreferredLanguage("ru");
  EXPECT_EQ(App::MessagesController().RoomOf(ChatState::LOCAL)->topic, kWorld + "/ru");
  // Set back so that the rest of the test, with its picture of the rules, runs in English.
  LocalizationManager::SetPreferredLanguage("en");
  ui.Tap(window, "_rulesButton");
  ui.Settle();
  ui.Picture("chat_rules");
  ui.Tap(window, "_closeRulesButton");
  ui.PressBack();
  ui.Settle();
  // Closing the window also leaves the tab, so a closed chat counts as showing no room.
  EXPECT_EQ(App::MessagesController().Tab(), ChatState::NONE);
}

TEST_F(ChatTest, ABanThatEndsUnseenLeavesNobodyOutside) {
  // The ban is written into the client's profile only, and the sync event is raised by hand to
  // make the client look at it.
  Profile().SetBannedFromChatUntil(App::ServerTime().AddMinutes(1));
  App::ServerSyncDone().Raise();  // The server tells of a ban at the sign-in.
  // The line is cut while the ban lasts, so the ban will run out with no connection that could
  // tell of it.
  App::ChatController().Disconnect("the line is lost");
  EXPECT_TRUE(ui.Visible(OpenChat(), "_bannedPanel"));
  ui.Settle();
  ui.Picture("chat_banned");
  ui.PressBack();
  ui.Settle();
  // Two minutes are more than the one minute of the ban. Time alone does not bring the connection
  // back, as the next line checks; it returns after the chat is opened again.
  PassTime(TimeSpan::FromMinutes(2));
  EXPECT_FALSE(App::ChatController().IsConnected());
  EXPECT_FALSE(ui.Visible(OpenChat(), "_bannedPanel"));
  EXPECT_TRUE(Await([] { return App::ChatController().IsConnected(); }));
}

// Two whole clients on one server, in the same clan.
struct TwoClientsTest : ChatTest {
  static constexpr UniqueId kFriend = "5ec2e7aa-2222-4222-8222-222222222222"_id;

  // Replaces the sign-in of ChatTest instead of extending it. The friend's account must exist on
  // the server before his client starts, and his clock starts from this device's time.
  void SetUp() override {
    Service<Settings>().SetInt("FirstInteraction", 0);
    Enter();
    server->MakePlayer(kFriend, LocalServer::ReadyPlayer::Veteran());
    other.emplace(*server, kFriend, Time::Device().Utc());
    own.emplace(world);  // Or the newest world would be the current one.
    // Looks at whichever world is current, so the same lambda serves both clients. The order of
    // the conditions matters: the controller may not exist yet, and the clan's room is looked into
    // only once there is a clan.
    const auto isIn = [] {
      const auto* rooms = App::Find<MessagesController>();
      return rooms && App::ChatController().IsConnected() && App::UserProfile().HasClan() &&
             !rooms->RoomOf(ChatState::CLAN)->groups.empty();
    };
    ASSERT_TRUE(Both([&] { return isIn() && other->In(isIn); }));
    Wait(6);  // The toasts of the sign-in.
  }
  // Await moves the player's world, and inside it the friend's world is moved too, so neither
  // client stands still while the other waits.
  bool Both(const std::function<bool()>& done) {
    return Await([&] {
      // The other's clock catches up, or he would take what is said now for a fake.
      const auto isBehind = [&] { return other->In(App::ServerTime) < App::ServerTime(); };
      // One frame is run even when the clocks agree. A friend who lags gets up to 50 frames, and
      // what is still lacking is left to the next round, so the loop cannot run forever.
      for (int frame = 0; frame == 0 || (frame < 50 && isBehind()); ++frame) other->Step();
      return done();
    });
  }
  void FriendSays(const std::string& text, std::optional<std::vector<UniqueId>> mentions = {}) {
    other->In([&] {
      // SendMessage takes no room, so the tab has to be chosen first. App means the friend's
      // client here, and the player's own tab is untouched.
      App::MessagesController().SetTab(ChatState::CLAN);
      EXPECT_TRUE(App::MessagesController().SendMessage(text, std::move(mentions)));
    });
  }
  // The row with what this player has said.
  Ref<MessageItem> RowOf(ChatWindow& window, UniqueId sender) {
    // Only rows active in the hierarchy count, and the first match wins. The result is empty if
    // the sender has no such row, so callers should check it before tapping.
    for (MessageItem* row : window.Object().GetComponentsInChildren<MessageItem>())
      if (row->ActiveInHierarchy() && row->Sender() == sender) return row;
    return {};
  }

  void TearDown() override {
    // The reverse of SetUp: first the scope that keeps the player's world current, then the
    // friend's client, and only then the base class.
    own.reset();
    other.reset();
    ChatTest::TearDown();
  }

  // Optional, because neither can be built with the fixture: the client needs the friend's
  // account, and the scope must come after the client.
  std::optional<OtherClient> other;
  std::optional<World::Scope> own;
};

TEST_F(TwoClientsTest, TheyTalkMentionReportAndMuteEachOther) {
  const UniqueId self = Profile().PublicId();
  // Asked in the friend's own world, where the profile is his. It is the public id, while kFriend
  // is the private one.
  const UniqueId friendId = other->In([] { return App::UserProfile().PublicId(); });
  // Looks for a part of the text, so whatever stands around it in the toast does not matter.
  const auto pops = [](const char* text) {
    return std::ranges::any_of(
        ui::Get<NotificationsController>()->Notifications(),
        [text](auto& toast) { return toast.message.find(text) != std::string::npos; });
  };
  FriendSays("where are you?", std::vector{self});
  ASSERT_TRUE(Both([&] { return pops("where are you?"); }));
  App::Get<NotificationManager>().SetMentionOptOut(true);
  FriendSays("come here!", std::vector{self});
  // The message must have arrived before the absence of its toast proves anything. Opting out
  // silences the toast, not the room.
  ASSERT_TRUE(Both([] { return Heard("come here! ", ChatState::CLAN); }));
  EXPECT_FALSE(pops("come here!"));
  App::Get<NotificationManager>().SetMentionOptOut(false);

  ChatWindow& window = OpenChat();
  ui.Tap(window, "_tabs[2].button");
  ui.Type(window, "_inputField", "@");
  ui.Settle();
  ui.Picture("chat_mention");
  ui.Tap(window, "_suggestions[0].button");
  EXPECT_EQ(ui.Get<ZRV::Modules::Mentions::ZRVMentionsInputField>(window, "_inputField")
                .Mentions()
                .size(),
            1);
  ui.Type(window, "_inputField", "right behind you");
  // The friend's clock must have reached the player's, or he would refuse the message as coming
  // from the future.
  ASSERT_TRUE(Both([&] { return other->In(App::ServerTime) >= App::ServerTime(); }));
  ui.Tap(window, "_sendButton");
  ASSERT_TRUE(Both([] { return Heard("right behind you ", ChatState::CLAN); }));
  ASSERT_TRUE(
      Both([&] { return other->In([] { return Heard("right behind you ", ChatState::CLAN); }); }));
  ui.Settle();
  ui.Picture("chat_clan");

  Ref<MessageItem> row = RowOf(window, friendId);
  ASSERT_TRUE(row);
  ui.Tap(row, "_reportButton");
  const auto report = ui::Get<ReportAbuseWindow>();
  ASSERT_TRUE(Shows(report));
  ui.Tap(report, "_items[4]");
  ui.Tap(report, "_reportButton");
  EXPECT_EQ(AwaitRequest("metagame.metagameHandler.reportAbuse")["offenderPublicId"],
            Json(friendId));
  ASSERT_TRUE(Shows(ui::Get<ChatWindow>()));

  ui.Tap(RowOf(window, friendId), "_muteButton");
  const auto mute = ui::Get<ForbiddenSpeechPopup>();
  ASSERT_TRUE(Shows(mute));
  ui.Tap(mute, "_durations[0]");
  ui.Tap(mute, "_confirmBtn");
  ASSERT_TRUE(App::ChatController().BanList().IsBanned(friendId));
  Wait(2);
  ASSERT_TRUE(Both([&] { return other->In(App::ServerTime) >= App::ServerTime(); }));
  // No room is shown from here on, as with a closed window, so an open clan tab cannot be what
  // keeps the toast away.
  App::MessagesController().SetTab(ChatState::NONE);
  FriendSays("can you hear me?", std::vector{self});
  // The wait is on the friend's side, because the player is not meant to hear anything. A further
  // second then gives a wrong delivery time to show.
  ASSERT_TRUE(
      Both([&] { return other->In([] { return Heard("can you hear me? ", ChatState::CLAN); }); }));
  Wait(1);
  EXPECT_FALSE(Heard("can you hear me? ", ChatState::CLAN));
  EXPECT_FALSE(pops("can you hear me?"));

  // What travels and what is remembered names nobody by his private id.
  std::vector<ChatHistoryMessage> said;
  // The topic is worked out in the capture, before the lambda runs on the server's side, because
  // it comes from the client's profile.
  server->Transact([&, room = ChatRoom::ClanTopic(Profile().ClanId())](auto&) {
    said = LocalServer::ChatBroker()->History(room);
  });
  // Without this the loop below would pass on an empty history.
  EXPECT_FALSE(said.empty());
  for (const ChatHistoryMessage& message : said)
    for (const UniqueId id : {kFriend, kPlayer})
      EXPECT_EQ(message.payload.find(id.ToString()), std::string::npos);
}

TEST_F(TwoClientsTest, TheClansRoomTellsWhatHappensAndLeadsToTeamsAndSquads) {
  ChatWindow& window = OpenChat();
  ui.Tap(window, "_tabs[2].button");
  // He advertises first and leaves afterwards, since the message goes to the room of the clan he
  // is still in.
  other->In([] {
    App::MessagesController().SendTeamRecruitMessage(ChatState::CLAN, 1, UniqueId::Generate(), 3,
                                                     2);
    App::LeaveClan(App::UserProfile().ClanId());
  });
  // The front of a group is enough, because a notice does not share its row with other messages.
  const auto hears = [](ChatMessageType type) {
    const auto& groups = App::MessagesController().RoomOf(ChatState::CLAN)->groups;
    return std::ranges::any_of(
        groups, [&](const auto& group) { return !group.empty() && group.front().type == type; });
  };
  ASSERT_TRUE(Both(
      [&] { return hears(ChatMessageType::TeamRecruit) && hears(ChatMessageType::MemberLeft); }));
  ui.Settle();
  ui.Picture("chat_clan_notices");
  ui.Tap(window, "_createSquadButton");
  EXPECT_TRUE(Shows(ui::Get<LegionModeSelectPopup>()));
  ui.Picture("chat_squad_modes");
}

TEST_F(TwoClientsTest, TheSquadsTabLeadsIntoASquad) {
  ChatWindow& window = OpenChat();
  ui.Tap(window, "_tabs[3].button");
  ui.Settle();
  EXPECT_TRUE(ui.Visible(window, "_firstSquadButton"));
  ui.Picture("chat_squads_none");
  other->In([] {
    App::CreateFriendlyBattleParty(App::UserProfile().ClanId(),
                                   IdOf(Catalogue::Current().Find<ModeData>("Conquest")),
                                   UniqueId());
  });
  // The friend's squad reaches the player as news, and the tab then changes from the invitation to
  // found a first squad to the list of squads.
  ASSERT_TRUE(Both([&] { return ui.Visible(window, "_squadsRoom"); }));
  ui.Settle();
  EXPECT_TRUE(ui.Visible(window, "_ownSquadButton"));
  ui.Picture("chat_squads");
  // Takes the last squad in the list. Joining needs the server's answer, so the party is awaited.
  ui.Tap(window.Object().GetComponentsInChildren<BattleMessage>().back(), "_button");
  EXPECT_TRUE(Both([this] { return Profile().HasParty(); }));
}

struct ChatRowsTest : GarageTest {
  using Type = ChatMessageType;
  static constexpr UniqueId kA = "aaaaaaaa-0000-4000-8000-000000000000"_id,
                            kB = "bbbbbbbb-0000-4000-8000-000000000000"_id;

  // Each message is a second younger than the one before, starting 499 seconds back. The longest
  // test makes 460 of them, so its last is 40 seconds old; beyond 500 they would lie in the
  // future.
  ChatMessage Make(UniqueId sender, Type type = Type::Normal, UniqueId about = {}) {
    ChatMessageObject message{.id = UniqueId::Generate(),
                              .timestamp = App::ServerTime().AddSeconds(++second - 500),
                              .type = type};
    message.requestor = ChatUserInfo{.publicID = sender, .name = "S"};
    if (!about.IsEmpty()) message.player = ChatUserInfo{.publicID = about, .name = "P"};
    return {"room", std::move(message)};
  }
  std::vector<size_t> Sizes() {
    std::vector<size_t> sizes;
    for (const auto& group : groups) sizes.push_back(group.size());
    return sizes;
  }

  int second = 0;
  MessagesController::MessageGroups groups;
};

TEST_F(ChatRowsTest, MessagesOfOneSenderShareARowAndNoticesStandAlone) {
  const auto add = [&](const ChatMessage& message) {
    return MessagesController::AddToList(groups, message);
  };
  const ChatMessage first = Make(kA);
  // The && also fixes the order in which the messages are made, and with it their times.
  EXPECT_TRUE(add(first) && add(Make(kA)) && add(Make(kB)));
  // The very same message, with the same id, is refused the second time.
  EXPECT_FALSE(add(first));
  // A notice stands alone even between two messages of its own sender, so the next message of kB
  // opens a new row instead of joining his earlier one.
  EXPECT_TRUE(add(Make(kB, Type::MemberPromoted, kA)) && add(Make(kB)));
  EXPECT_FALSE(add(Make(kB, Type::ClanUpdated)));
  EXPECT_TRUE(add(Make(kA, Type::MembershipCreated, kA)));
  // In order: two messages of kA, one of kB, the promotion, kB again, and the application. The
  // repeated message and ClanUpdated have left nothing.
  EXPECT_THAT(Sizes(), ElementsAre(2, 1, 1, 1, 1));
  ChatMessage early = Make(kA);
  // A minute ahead of the server's time is too far, and the message is not listed.
  early.Message.timestamp = App::ServerTime().AddSeconds(60);
  EXPECT_FALSE(add(early));

  // An officer's decision takes the application away; the applicant's own does not.
  EXPECT_EQ(
      MessagesController::RemoveTriggerMessage(groups, Make(kA, Type::MembershipApproved, kA)), 0);
  EXPECT_EQ(MessagesController::RemoveTriggerMessage(groups, Make(kB, Type::MembershipDenied, kA)),
            1);
  EXPECT_THAT(Sizes(), ElementsAre(2, 1, 1, 1));

  // The senders take turns, so nearly every message opens a row of its own, and it is the number
  // of rows that meets the limit.
  for (int i = 0; i < 200; ++i) add(Make(i % 2 ? kA : kB));
  EXPECT_LE(groups.size(), MessagesController::kMaxMessages);
  // Whoever talks alone loses his oldest words, and not the whole row.
  for (int i = 0; i < 250; ++i) add(Make(kA));
  // The other rows have been pushed out, and the one left is cut to the limit itself.
  EXPECT_THAT(Sizes(), ElementsAre(MessagesController::kMaxMessages));
}

TEST_F(ChatRowsTest, AHistoryThatComesAgainListsNothingTwice) {
  const std::vector history{Make(kA, Type::MembershipCreated, kA), Make(kB)};
  MessagesController& rooms = App::MessagesController();
  // The same objects are handed over twice, so the second round brings the ids already listed.
  for (int i = 0; i < 2; ++i) rooms.ClanHistoryReceived(history);
  EXPECT_EQ(rooms.RoomOf(ChatState::CLAN)->groups.size(), 2);
}

TEST_F(ChatRowsTest, WebAddressesCanBeHidden) {
  // The address goes with its query, but the comma after it stays. A decimal number and a bare
  // scheme without a host are not taken for addresses.
  const std::pair<const char*, const char*> cases[] = {
      {"see https://a-b.example/x?y=1, now.", "see ***, now."},
      {"www.пример.рф и 3.5", "*** и ***"},
      {"no. http:// here...", "no. http:// here..."}};
  for (const auto& [text, shown] : cases) {
    ChatMessage message = Make(kA);
    message.Message.message = text;
    ASSERT_TRUE(MessagesController::AddToList(groups, message, /*removeUrls=*/true));
    EXPECT_EQ(groups.back().back().message, shown);
  }
}

TEST_F(ChatRowsTest, TheWordFilterLooksAtWholeWords) {
  ChatBlackList filter;
  // The text is cut at single blanks and a blank follows each piece: an empty text gives one
  // blank, and a double blank survives. Case does not matter, in Cyrillic either, but a hyphenated
  // word counts as a whole and is left alone.
  const std::pair<const char*, const char*> cases[] = {{"", " "},
                                                       {"Oh SHIT, no", "Oh *** no "},
                                                       {"shit-storm  twice", "shit-storm  twice "},
                                                       {"Вот СУКА!", "Вот *** "}};
  for (const auto& [text, filtered] : cases) EXPECT_EQ(filter.Filter(text), filtered);
}

}  // namespace
