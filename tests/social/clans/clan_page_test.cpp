/*
 * Plays a clan's pages from the view of one player: its tabs, founding and editing a clan,
 * leaving, joining, being removed, invited or promoted, and the suggestion of a clan. Tests change
 * the server's state in a transaction where others would act, then let the client learn of it
 * through Resync, a pushed update or its normal course. PlayUntil waits for the result on the
 * screen or in the profile, since answers take time. The mishaps set with server->Next fall on a
 * coming request of that name, so they are set before the tap that sends it.
 */
#include "app/menus/claim.h"
#include "app/menus/gate.h"
#include "app/requests/clans.h"
#include "app/scenes.h"
#include "app/services.h"
#include "data/clans/clan_badge_data.h"
#include "data/clans/player_clan_data.h"
#include "engine/canvas/controls/input_field.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/destinations.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "local_server/features/clans/clans.h"
#include "local_server/players/made_up_players.h"
#include "social/chat/chat_entry.h"
#include "social/chat/messages_controller.h"
#include "social/chat/player_ban_list.h"
#include "social/chat/window/chat_window.h"
#include "social/chat/window/message_item.h"
#include "social/clans/badges/clan_badge.h"
#include "social/clans/badges/edit_clan_badge.h"
#include "social/clans/clan_help_manager.h"
#include "social/clans/clan_recruit.h"
#include "social/clans/facts/clan_members.h"
#include "social/clans/founding/create_legion.h"
#include "social/clans/help/clan_help_perks_popup.h"
#include "social/clans/help/legion_help_window.h"
#include "social/clans/popups/forbidden_speech_popup.h"
#include "social/clans/search/clan_recruit_popup.h"
#include "social/clans/search/legion_search_popup.h"
#include "social/clans/social_window.h"
#include "social/clans/tabs/clan_club_window.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"

namespace {

struct ClanPageTest : VeteranTest {
  // Shows the social screen and waits for the clan to be refreshed. No tab is chosen, so the page
  // is whichever the screen opens with, also for a player without a clan.
  void Open() {
    App::ScreenManager()->ShowScreen(Screens::Social);
    EXPECT_TRUE(PlayUntil([this] { return !Page().ClanRefreshing(); }));
    ui.Settle();
  }
  // The veteran starts as an officer of a clan.
  void LeaveOldClan() {
    // The clan is left in the server's ledger, not through the page, so no popup has to be
    // answered. The Resync then brings the client to the same state.
    server->Transact([](LocalServer::Transaction& transaction) {
      LocalServer::Ledger& ledger = transaction.LedgerOf(kPlayer);
      LocalServer::Leave(transaction, LocalServer::OwnClan(ledger), kPlayer);
    });
    Resync();
  }
  // Searches for the clan "Mud & Thunder" by a part of its name and waits until it can be joined.
  // The list must have loaded before the search is typed. A failed assertion here ends only this
  // helper, and the calling test goes on.
  void FindMudAndThunder(const Ref<LegionSearchPopup>& search) {
    ASSERT_TRUE(PlayUntil([&] { return ui.Visible(search, "_legionInfoPanel"); }));
    ui.Type(search, "_searchInput", "mud");
    ui.Tap(search, "_searchBtn");
    ASSERT_TRUE(PlayUntil([&] { return ui.Visible(search, "_joinBtn"); }));
    ui.Settle();
  }
  SocialWindow& Page() { return *ui::Get<SocialWindow>(); }
  const PlayerClan& Clan() { return *Profile().PlayerClan()->Clan; }

  // Bound to world, which comes from the base class and so exists before this member is built.
  ui::Driver ui{world};
};

// Walks through the pages that a member can reach and takes a picture of each. The steps depend on
// one another, as each back step must lead to the page from which the last one was opened.
TEST_F(ClanPageTest, TheTabsOfAMember) {
  Open();
  EXPECT_EQ(Clan().name, "Iron Orchard");
  ui.Picture("clan_front");
  Page().OpenRulePopup();
  ui.Settle();
  ui.Picture("clan_levels");
  Page().CloseRulePopup();
  ui.Tap(Page(), "_tabs[1].button");
  ui.Settle();
  ui.Picture("clan_members");
  ui.Tap(Page(), "_searchBtn");
  EXPECT_TRUE(PlayUntil([this] { return ui.Visible(*ClanPageSearch, "_legionInfoPanel"); }));
  ui.Settle();
  ui.Picture("clan_search_tab");
  ui.Tap(*ClanPageSearch, "_membersBtn");
  // The members have taken the place of the clan's content when that is hidden, so the picture
  // waits for it.
  EXPECT_TRUE(PlayUntil([this] { return !ui.Visible(*ClanPageSearch, "_clanContent"); }));
  Frames(60);
  ui.Picture("clan_search_members");
  // The search was opened from the members' tab, and one step back must return there, even though
  // the search had gone on to a member list of its own.
  EXPECT_TRUE(Page().SocialCheckBack());
  EXPECT_EQ(Page().CurrTab(), SocialTab::Members);
  ui.Tap(Page(), "_tabs[6].button");
  ui.Settle();
  ui.Picture("clan_help");
  ui.Tap(*ui::Get<LegionHelpWindow>(), "_infoBtn");
  ui.Settle();
  ui.Picture("clan_help_leagues");
  // The first step back closes the table of leagues, the second finds nothing left to close.
  EXPECT_TRUE(Page().SocialCheckBack());
  EXPECT_FALSE(Page().SocialCheckBack());
  ui.Tap(Page(), "_tabs[0].button");
  ui.Tap(Page(), "GiftButton");
  ui.Settle();
  ui.Picture("clan_club");
  ui.PressBack();
  ui.Settle();
  App::ClanHelpManager().ShowHelpPerks();
  ui.Settle();
  ui.Picture("clan_help_perks");
  ui.PressBack();
  ui.Settle();
}

// Another server may not check names.
TEST_F(ClanPageTest, NamesThatDeceiveAreShownClean) {
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::Clan& clan = LocalServer::OwnClan(transaction.LedgerOf(kPlayer));
    // Puts the highest levels first, so the three names go to the leading members of the clan.
    // Stable, so members of the same level keep their order. The clan needs at least three
    // members.
    std::ranges::stable_sort(clan.members, std::greater(), &LocalServer::ClanMember::level);
    size_t next = 0;
    // The first name holds a right-to-left override, a line break and a zero-width space, the
    // second nothing but zero-width spaces. The third is honest Arabic, which has to stay as it
    // is.
    for (const char* name : {"\u202Efedcba\n Boss\u200B", "\u200B\u200B\u200B\u200B", "عبد الله"}) {
      transaction.LedgerOf(clan.members[next++].player).user.name = name;
      LocalServer::WriteNotice(transaction, clan, {.type = "jionClan", .triggerName = name});
    }
  });
  Resync();
  Open();
  // Compares only the end of each visible label, so whatever a log line puts before the name does
  // not matter.
  const auto shown = [this](std::string_view text) {
    return std::ranges::any_of(world.FindAll<Text>(), [&](const Text* label) {
      return label->ActiveInHierarchy() && label->GetText().ends_with(text);
    });
  };
  // The override and the zero-width space are gone, and the line break with the blank after it has
  // become one blank. The name without a visible character becomes a question mark.
  EXPECT_TRUE(shown("fedcba Boss joined the clan"));
  EXPECT_TRUE(shown("? joined the clan"));
  // In a sentence the Arabic name is enclosed in isolating marks (U+2068 and U+2069), so that its
  // direction does not reorder the English words after it. In the member list below it ends
  // without them.
  EXPECT_TRUE(shown("\u2068عبد الله\u2069 joined the clan"));
  ui.Picture("clan_log_names");
  ui.Tap(Page(), "_tabs[1].button");
  ui.Settle();
  EXPECT_TRUE(shown("fedcba Boss") && shown("?") && shown("عبد الله"));
  ui.Picture("clan_members_names");
}

TEST_F(ClanPageTest, APlayerWithoutAClanFoundsOneAndEditsIt) {
  LeaveOldClan();
  Open();
  ui.Picture("clan_none");
  ui.Tap(Page(), "_createBtn");
  ui.Settle();
  const auto form = ui::Get<CreateLegion>();
  // Without the blanks around it this name has two letters. The warning is expected right after
  // the tap, without waiting, so the form itself turns the name down and nothing is sent.
  ui.Type(form, "_nameInput", " Ёж ");
  ui.Tap(form, "_saveBtn");
  EXPECT_TRUE(ui.Visible(form, "_nameWarning"));
  // The name of an existing clan passes the form's own check. Only the server can tell that it is
  // taken, so this time the warning is waited for.
  ui.Type(form, "_nameInput", "Iron Orchard");
  Frames();
  ui.Tap(form, "_saveBtn");
  EXPECT_TRUE(PlayUntil([&] { return ui.Visible(form, "_nameWarning"); }));
  ui.Type(form, "_nameInput", "Night Owls");
  Frames();
  // A warning must go as soon as the name is changed, not only with the next attempt.
  EXPECT_FALSE(ui.Visible(form, "_nameWarning"));

  // He makes a badge of his own.
  ui.Tap(form, "_editBadgeBtn");
  ui.Settle();
  const auto editor = ui::Get<EditClanBadge>();
  // The shape and the colour are set through the editor's handlers. The same shape is expected in
  // the clan's badge later, and the colour, given here in small letters, comes back as "1C8C4C".
  editor->FigureCellClick(App::ClanBadgeShapes()[1]->UniqueId());
  editor->ColorCellClick(ClanBadge::ColorFromString("1c8c4c"));
  ui.Picture("clan_badge");
  ui.Tap(editor, "_saveBtn");
  ui.Settle();
  ui.Picture("clan_found");
  // A double tap on the button. The count below must find one request for it, besides the one for
  // the taken name.
  ui.Tap(form, "_saveBtn");
  ui.Tap(form, "_saveBtn");
  // The inner expectation runs at every step of the wait, so it fails even if the button for
  // founding a clan shows for a moment after the clan has been founded.
  EXPECT_TRUE(PlayUntil([this] {
    EXPECT_FALSE(Page().Active() && ui.Visible(Page(), "_createBtn")) << "He has founded his clan";
    return Page().Active() && ui.Visible(Page(), "_editBtn");
  }));
  ui.Settle();
  EXPECT_EQ(server->Received("metagame.clanHandler.createClan").size(), 2)
      << "One for the taken name, and one for the double tap";

  const ClanBadgeInfo badge = Clan().badgeInfo.value();
  EXPECT_EQ(badge.Shape, App::ClanBadgeShapes()[1]->UniqueId());
  EXPECT_EQ(badge.ShapeColor, "1C8C4C");
  ui.Tap(Page(), "_editBtn");
  ui.Settle();
  ui.Picture("clan_edit");
  // The line breaks belong to the case: the text must come back from the server exactly as typed.
  const std::string rules = "We fight at night.\n- be kind\n- help\n- build\n- sign up\n- sleep";
  ui.Type(*ClanPageEdit, "_descriptionInput", rules);
  ui.Tap(*ClanPageEdit, "_saveBtn");
  EXPECT_TRUE(PlayUntil([&] { return Clan().description == rules; }));
  // Only the description was edited, so saving the form must not reset the badge.
  EXPECT_EQ(Clan().badgeInfo, badge);
  EXPECT_EQ(Page().CurrTab(), SocialTab::FrontPage);

  // Who has asked to join is let in when the clan opens to all.
  const LocalServer::MadeUpPlayer* applicant = nullptr;
  // Looks for a made-up player without a clan and enters his application on the server. The loop
  // does not stop at the first match, so the last one is taken. The assertion leaves only the
  // lambda, and does so before the pointer is used.
  server->Transact([&](LocalServer::Transaction& transaction) {
    LocalServer::Clan& clan = LocalServer::OwnClan(transaction.LedgerOf(kPlayer));
    for (const auto& player : LocalServer::MadeUpPlayers())
      if (transaction.LedgerOf(player.id).user.clanId.IsEmpty()) applicant = &player;
    ASSERT_TRUE(applicant);
    LocalServer::SetDealing(transaction, clan, applicant->id, LocalServer::Dealing::Application,
                            true);
  });
  ui.Tap(Page(), "_editBtn");
  ui.Settle();
  // The form is saved as it stands, without typing into any field.
  ui.Tap(*ClanPageEdit, "_saveBtn");
  EXPECT_TRUE(PlayUntil([this] { return Clan().members.size() == 1; }));
  EXPECT_TRUE(Clan().pendingApplications.empty());
  ui.Settle();

  // Others find the clan.
  PassTime(TimeSpan::FromMinutes(10));
  Page().ShowClan();
  // Ten minutes have passed on the clock, in which the clan has grown. The count on the card is
  // awaited as the player reads it.
  EXPECT_TRUE(PlayUntil([this] { return ui.TextOf(Page(), "_card/_memberCount") == "6/30"; }));
  ui.Settle();
  ui.Picture("clan_young");
}

// While the form for a new clan is open, the player becomes a member elsewhere. The test calls no
// Resync, so the client must notice this by itself, close the form and show his clan.
TEST_F(ClanPageTest, WhoIsLetInWhileHeFoundsAClanIsLedToHisNewOne) {
  LeaveOldClan();
  Open();
  ui.Tap(Page(), "_createBtn");
  ui.Settle();
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::Join(transaction, *LocalServer::AllClans(transaction).back(), kPlayer);
  });
  ASSERT_TRUE(PlayUntil([this] { return Profile().HasClan() && Page().Active(); }));
  ui.Settle();
  // Being active is not enough, since the form could still lie above the page.
  EXPECT_TRUE(App::ScreenManager()->IsOnTop(ui::Get<SocialWindow>()));
}

// The clan is founded, but the line drops around the request. If it is sent again, the name
// already belongs to the player's own clan, and this must not be shown to him as a name taken by
// another.
TEST_F(ClanPageTest, AClanWhoseAnswerWasLostIsNotCalledTaken) {
  LeaveOldClan();
  Open();
  ui.Tap(Page(), "_createBtn");
  ui.Settle();
  const auto form = ui::Get<CreateLegion>();
  ui.Type(form, "_nameInput", "Night Owls");
  Frames();
  server->Next("metagame.clanHandler.createClan", LocalServer::Mishap::Drop);
  ui.Tap(form, "_saveBtn");
  ASSERT_TRUE(PlayUntil([this] { return Profile().HasClan(); }));
  Frames();
  EXPECT_FALSE(ui.Visible(form, "_nameWarning"));
}

TEST_F(ClanPageTest, WhoIsRemovedFromHisClanLeavesItsPageBehind) {
  Open();
  ui.Tap(Page(), "_tabs[6].button");
  ui.Settle();
  // The removal is pushed to the client in the same transaction, as no page is reloaded here. The
  // help window is open at that moment.
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::Leave(transaction, LocalServer::OwnClan(transaction.LedgerOf(kPlayer)), kPlayer);
    LocalServer::PushClanUpdate(transaction, kPlayer);
  });
  ASSERT_TRUE(PlayUntil([this] { return !Profile().HasClan(); }));
  ui.Settle();
  // ActiveSelf looks at the window's own switch. A window that is merely hidden with its parent
  // would come back with the next clan.
  EXPECT_FALSE(ui::Get<LegionHelpWindow>()->ActiveSelf()) << "It would lie over the next clan's";
}

// The page is opened twice without a clan, once by a link to the clan's missions and once from the
// bottom bar. Neither visit may leave a page switched on that would cover the front page when the
// player has a clan later.
TEST_F(ClanPageTest, WhoWasLedToAClansPageWithoutOneFindsTheNextClanAsItIs) {
  LeaveOldClan();
  Destinations::ShowActivity(ActityCustomsType::ClanMission, {});
  ui.Settle();
  EXPECT_TRUE(ui.Visible(Page(), "_noClanPanel"));
  ui.PressBack();
  ui.Settle();
  ui::Get<GarageBottonBar>()->ShowSocialScreen();
  ui.Settle();
  ui.PressBack();
  ui.Settle();
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::Join(transaction, *LocalServer::AllClans(transaction).back(), kPlayer);
  });
  Resync();
  ASSERT_TRUE(PlayUntil([this] { return Profile().HasClan(); }));
  ui::Get<GarageBottonBar>()->ShowSocialScreen();
  ui.Settle();
  ASSERT_TRUE(ui.Visible(Page(), "_frontPagePanel"));
  // Every page below "_pages" has to be switched off itself, for the front page is shown by a
  // panel of its own.
  for (const Ref<SceneObject>& page : ui.Part(Page(), "_pages").Children())
    EXPECT_FALSE(page->ActiveSelf()) << page->name << " lies over the clan's own page";
}

TEST_F(ClanPageTest, APlayerLeavesAndJoinsAnother) {
  Open();
  ui.Tap(Page(), "_tabs[1].button");
  Page().LeaveClan();
  ui.Settle();
  ui.Picture("clan_leave");
  // Going back from the question counts as a no, so the player is still in his clan. Only the
  // second button, tapped on the next attempt, makes him leave.
  ui.PressBack();
  ui.Settle();
  EXPECT_TRUE(Profile().HasClan());
  Page().LeaveClan();
  ui.Settle();
  // The popup is searched for in the world and its second button confirms. The panel for players
  // without a clan then shows that the page has followed.
  ui.Tap(*world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  ASSERT_TRUE(PlayUntil([this] { return ui.Visible(Page(), "_noClanPanel"); }));
  EXPECT_FALSE(Profile().HasClan());

  ui.Settle();
  ui.Tap(Page(), "_joinBtn");
  const auto search = ui::Get<LegionSearchPopup>();
  FindMudAndThunder(search);
  ui.Picture("clan_join");
  // Opens the clan's wars from the search. Going back must return to the clan that was found, with
  // its button for joining, and not to an empty search.
  ui.Tap(search, "Wars");
  ui.Settle();
  ui.PressBack();  // To the clan that he has found.
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(search, "_joinBtn"); }));
  ui.Settle();
  App::Gate("RecruitClansHasResultKey").CloseForToday();  // A clan has been suggested.
  // The first application gets lost, so the claim has to end without a clan and leave the button
  // usable. The second attempt then has to succeed.
  server->Next("metagame.clanHandler.applyForMembership", LocalServer::Mishap::Lose);
  ui.Tap(search, "_joinBtn");
  ASSERT_TRUE(PlayUntil([] { return !App::IsClaiming("join a clan"); }));
  Settle();
  EXPECT_FALSE(Profile().HasClan());
  ui.Tap(search, "_joinBtn");  // The player tries again once the line is back.
  ASSERT_TRUE(PlayUntil([this] { return Profile().HasClan(); }));
  Frames(120);
  ASSERT_TRUE(ObtainItemPopupView::IsOnScreen()) << "He sees what the first clan pays";
  // The reward lies over the page, which is expected to be active once it has been closed.
  ui::Get<ObtainItemPopupView>()->Close();
  ASSERT_TRUE(PlayUntil([this] { return Profile().HasClan() && Page().Active(); }));
  EXPECT_EQ(Clan().name, "Mud & Thunder");
  // After the reconnect the clan is loaded from the server again, which shows that the membership
  // is kept there and not only in the client.
  Resync();
  ASSERT_TRUE(PlayUntil([this] { return Profile().HasClan() && !Clan().members.empty(); }));
  EXPECT_EQ(Clan().name, "Mud & Thunder");
}

TEST_F(ClanPageTest, WhoHasJustJoinedSeesThatHisClanIsBeingLoaded) {
  LeaveOldClan();
  App::ScreenManager()->ShowScreen(Screens::LegionSearchScreen);
  const auto search = ui::Get<LegionSearchPopup>();
  FindMudAndThunder(search);
  // Holds back the answer that brings the new clan until ReleaseDelayed is called. In between the
  // player has joined, but his page has nothing to show yet.
  server->Next("metagame.clanHandler.getUserClans", LocalServer::Mishap::Delay);
  ui.Tap(search, "_joinBtn");
  ASSERT_TRUE(PlayUntil([] { return !App::IsClaiming("join a clan"); }));
  RunFor(2);
  // Whether a reward is on the screen at this point is left open. If it is, it is closed, since
  // the page below is what matters.
  if (ObtainItemPopupView::IsOnScreen()) ui::Get<ObtainItemPopupView>()->Close();
  RunFor(2);
  EXPECT_TRUE(ui.Visible(Page(), "_loading"));
  // Without the clan's data the page could take him for a player without a clan, and offer him to
  // join one again.
  EXPECT_FALSE(ui.Visible(Page(), "_noClanPanel"));
  server->ReleaseDelayed();
  EXPECT_TRUE(PlayUntil([this] { return ui.Visible(Page(), "_clanPanel"); }, 10));
}

TEST_F(ClanPageTest, WhoIsInvitedByTheClanThatHeLooksAtCanAcceptThere) {
  LeaveOldClan();
  App::ScreenManager()->ShowScreen(Screens::LegionSearchScreen);
  const auto search = ui::Get<LegionSearchPopup>();
  FindMudAndThunder(search);  // The first in the list has invited him already.
  server->Transact([](LocalServer::Transaction& transaction) {
    // Every clan invites him, so the one he is looking at is among them. The update is pushed
    // while the search stays open, and the button for accepting must appear without a new search.
    for (LocalServer::Clan* clan : LocalServer::AllClans(transaction))
      LocalServer::SetDealing(transaction, *clan, kPlayer, LocalServer::Dealing::Invitation, true);
    LocalServer::PushClanUpdate(transaction, kPlayer);
  });
  EXPECT_TRUE(PlayUntil([&] { return ui.Visible(search, "_acceptBtn"); }));
}

TEST_F(ClanPageTest, WhoRisesInTheClanCanAnswerWhoAskedBefore) {
  // Sets the player's rank on the server, pushes the update and waits until the client's rights
  // match it: false for a recruit, true from officer upwards. Returns whether this happened in
  // time.
  const auto become = [this](int level) {
    server->Transact([level](LocalServer::Transaction& transaction) {
      LocalServer::Clan& clan = LocalServer::OwnClan(transaction.LedgerOf(kPlayer));
      LocalServer::SetRole(transaction, clan, kPlayer, level);
      LocalServer::PushClanUpdate(transaction, kPlayer);
    });
    return PlayUntil([&] { return MayAcceptApplications() == (level >= LocalServer::kOfficer); });
  };
  ASSERT_TRUE(become(LocalServer::kRecruit));
  const ChatUserInfo applicant{.publicID = UniqueId::Generate(), .name = "Ben"};
  // The application is put straight into the client's messages, at a time when the player may not
  // answer it. It is not sent again later, so the same message has to change when he rises.
  App::MessagesController().AddMessageClan({"clan",
                                            {.id = UniqueId::Generate(),
                                             .timestamp = App::ServerTime(),
                                             .type = ChatMessageType::MembershipCreated,
                                             .player = applicant,
                                             .requestor = applicant}});
  // Looks at the first message of the first group, and checks for an empty room before it does so.
  const auto canBeAnswered = [] {
    const auto& groups = App::MessagesController().RoomOf(ChatState::CLAN)->groups;
    return !groups.empty() && groups.front().front().showDialog;
  };
  EXPECT_FALSE(canBeAnswered());
  App::ShowChatWindow();
  ui.Tap(ui::Get<ChatWindow>(), "_tabs[2].button");
  ui.Settle();
  // Tells whether any row of the given type is visible in the chat. The type appears in no
  // argument and cannot be deduced, which is why the calls name operator() explicitly.
  const auto shows = []<class Row>() {
    const auto rows = ui::Get<ChatWindow>()->Object().GetComponentsInChildren<Row>();
    return std::ranges::any_of(rows, [](const Row* row) { return row->ActiveInHierarchy(); });
  };
  EXPECT_TRUE(shows.operator()<ChatClanMemberStatus>());
  ui.Picture("clan_application_told");
  ASSERT_TRUE(become(LocalServer::kOfficer));
  EXPECT_TRUE(PlayUntil(canBeAnswered));
  // The same application first stood there as a plain status row. For an officer the list must be
  // rebuilt with a row that he can answer, while the chat stays open.
  EXPECT_TRUE(PlayUntil([&] { return shows.operator()<MessageItem>(); }));
  ui.Settle();
  ui.Picture("clan_application_answered");
}

// Its popup is among the last to have their turn, and the server is asked once a day only.
TEST_F(ClanPageTest, ASuggestedClanIsRememberedOverTheNextBattle) {
  LeaveOldClan();
  // The function returns a reference to the flag, so it can be set here to have the next visit to
  // the menus ask for a suggestion.
  App::UpdateRecruitClanInfo() = true;
  App::GoToMenus();
  ASSERT_TRUE(PlayUntil([] { return App::RecruitClan().has_value(); }));
  // Goes to the menus a second time, as after a battle, before the popup has had its turn. The
  // suggestion from the first time must still be there.
  App::UpdateRecruitClanInfo() = true;
  App::GoToMenus();
  Settle();
  EXPECT_NE(App::ClanRecruitPopup(), nullptr);
  // Whoever finds a clan by himself needs no other.
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::Join(transaction, *LocalServer::AllClans(transaction).back(), kPlayer);
  });
  // Joining a clan must take the waiting popup back, without its ever having been shown.
  EXPECT_TRUE(PlayUntil([] { return !App::ClanRecruitPopup(); }));
}

TEST_F(ClanPageTest, TheWindowsAroundJoining) {
  LeaveOldClan();
  // A failed request gives null here, and the assertion below ends the test before the first clan
  // is read from an empty answer.
  const auto answer = Await(App::GetRecruitClans())->ResultOr(nullptr);
  ASSERT_TRUE(answer && !answer->clans.empty());
  Open();
  ui.Present<ClanRecruitPopup>("clan_recruit",
                               [&](auto& popup) { popup.Setup(answer->clans.front()); });
  App::ClanHelpManager().ShowHelpPerks();
  ui.Settle();
  // A player without a clan can open the perks too, and the leagues have to be visible to him.
  EXPECT_TRUE(ui.Visible(ui::Get<ClanHelpPerksPopup>(), "_leagueParent"));
  ui.Picture("clan_help_perks_guest");
  ui.PressBack();
  ui.Settle();
  // Handed to the popup by pointer, so it is declared outside the callback and lasts until the
  // popup has been presented.
  PlayerBanList muted;
  ui.Present<ForbiddenSpeechPopup>("clan_mute", [&](auto& popup) {
    popup.Setup(kPlayer, &muted, "Ben");
    popup.Show();
    popup.TimeConfirm(1);
  });
}

}  // namespace
