/*
 * Tests the mailbox, the inbox and the notice board by taps, from a letter's arrival to its pay or
 * its removal. Most tests put a letter directly into the server's ledger, let the client fetch it,
 * and then collect it in the window. Several make the server refuse to be simple, by repeating or
 * delaying an answer, or give the client a list that no longer matches the server's. What counts
 * in the end is that a reward is paid once and that both sides hold the same. Inbox messages
 * appear on the notice board too, so claiming one has to change both places.
 */
#include "social/mail/mail.h"

#include <gmock/gmock.h>

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/sync/clan_sync.h"
#include "commerce/store/window/store_window.h"
#include "commerce/vip/become_vip_popup.h"
#include "data/clans/clan_war_data.h"
#include "data/clans/player_clan_data.h"
#include "engine/canvas/events/event_system.h"
#include "engine/canvas/scrolling/list_view.h"
#include "garage/home/garage_home.h"
#include "garage/side_bar/side_bar_window.h"
#include "garage/top_bar/top_bar.h"
#include "local_server/economy/ledger.h"
#include "local_server/features/clans/mates.h"
#include "local_server/features/mail/mailbox.h"
#include "social/clans/search/legion_members_popup.h"
#include "social/clans/social_window.h"
#include "social/mail/inbox_message_controller.h"
#include "social/mail/mail_entries.h"
#include "social/mail/notice_board.h"
#include "social/mail/window/announcement_item.h"
#include "social/mail/window/cdkey_email_panel.h"
#include "social/mail/window/email_list_item.h"
#include "social/mail/window/email_message_panel.h"
#include "social/mail/window/inbox_message.h"
#include "social/mail/window/mailbox_window.h"
#include "social/mail/window/notice_window.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"
#include "ui/messages/notifications_controller.h"
#include "ui/popups/popup_builder.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// Enters the game as a player with eight battles behind him, and gives the tests their ways into
// the mailbox.
class MailTest : public ClaimsTest {
 public:
  void SetUp() override {
    Enter({.battles = 8});
    Wait(6);  // The toasts of the sign-in.
  }

  // Returns when the window is shown and at least one mail is known. That need not be the letter a
  // test has just sent, so tests that need a certain one wait for it themselves.
  MailboxWindow& OpenMailbox() {
    App::ShowMailbox();
    EXPECT_TRUE(Shows(ui::Get<MailboxWindow>()));
    EXPECT_TRUE(PlayUntil([] { return !App::MailboxDatas().empty(); }));
    Wait(0.3);
    return *ui::Get<MailboxWindow>();
  }
  // Opens the mail at the top of the list. Tests that mean their own letter let a little time pass
  // before sending it, so that it is the newest and stands first.
  void OpenFirst(MailboxWindow& box) {
    Wait(0.1);
    EventSystem::Tap(ui.Get<ListView>(box, "_mailList").CellAt(0)->Object());
    ui.Settle();
  }
  // A copy of titles and states, so that the mailbox can be compared with itself after a reload.
  static std::vector<std::pair<std::string, int>> Mails() {
    std::vector<std::pair<std::string, int>> mails;
    for (const auto& mail : App::MailboxDatas()) mails.emplace_back(mail.Title(), mail.Status());
    return mails;
  }
};

TEST_F(MailTest, MailsAreReadClaimedOnceAndDeletedAndBothSidesAgree) {
  MailboxWindow& box = OpenMailbox();
  ASSERT_GE(Mails().size(), 3u);
  ui.Settle();
  ui.Picture("mail_box");

  // The claim is disturbed twice over: the server is told to repeat it, and the button is tapped
  // two times. Neither may lead to a second payment.
  server->Next("metagame.metagameHandler.receiveEmailReward", Mishap::Repeat);
  ui.Tap(box, "_collectAllButton");
  ui.Tap(box, "_collectAllButton");
  EXPECT_FALSE(CollectRewards(*this).empty());
  // Done when no mail still has an uncollected reward, apart from those that wait because the
  // player has no room for them.
  ASSERT_TRUE(PlayUntil([] {
    return std::ranges::none_of(App::MailboxDatas(), [](const auto& mail) {
      return mail.HasReward() && !mail.IsReceivedStatus() && !App::WaitsForRoom(mail);
    });
  }));
  ExpectBothSidesAgree();
  Wait(1);
  ui.Settle();
  ui.Picture("mail_claimed");

  const auto known = Mails();
  // Empties the client's list, so that what is compared afterwards must have come from the server,
  // with the claimed state kept there.
  App::SetMailboxEmails({});
  Resync();
  Wait(1);
  App::ShowMailbox();
  Wait(1);
  EXPECT_EQ(Mails(), known);
}

// Deleting the open mail opens the next one down; if none follows, the list falls back to the one
// that is left above.
TEST_F(MailTest, OnceTheOpenMailIsDeletedItsNeighbourOpens) {
  MailboxWindow& box = OpenMailbox();
  // A copy, because the mailbox shrinks while the titles and ids are still needed.
  const auto mails = App::MailboxDatas();
  ASSERT_GE(mails.size(), 3u);
  const auto title = [&] { return ui.TextOf(box, "_emailMessagePanel/_titleText"); };
  auto& list = ui.Get<ListView>(box, "_mailList");
  EventSystem::Tap(list.CellAt(1)->Object());
  EXPECT_EQ(title(), mails[1].Title());
  App::DeleteEmails({mails[1].EmailId()});
  Wait(0.1);
  EXPECT_EQ(title(), mails[2].Title());
  // Everything from index 2 to the end goes at once, the open mail included. Only index 0 remains
  // to be shown.
  std::vector<UniqueId> last;
  for (size_t i = 2; i < mails.size(); ++i) last.push_back(mails[i].EmailId());
  App::DeleteEmails(last);
  Wait(0.1);
  EXPECT_EQ(title(), mails[0].Title());
}

TEST_F(MailTest, ALetterThatARequestNamesTwicePaysOnce) {
  server->Transact([](LocalServer::Transaction& change) {
    HandlerResponses::Email::Annex gift;
    gift.softCurrency = 500;
    LocalServer::SendLetter(change.LedgerOf(kPlayer), "supplies", gift);
  });
  auto& client = App::GetMetagameHandlerClient();
  const auto mails = Await(client.GetUserEmails())->Result()->emails;
  // The amount marks out the letter among the others in the mailbox.
  const auto letter = std::ranges::find_if(
      mails, [](const auto& mail) { return mail.annex && mail.annex->softCurrency == 500; });
  ASSERT_NE(letter, mails.end());
  const int before = server->Player(kPlayer)["softCurrency"].AsInt();
  // The same id stands twice in one request. The server's record must rise by 500, not by 1000.
  Await(client.ReceiveEmailReward({letter->emailId, letter->emailId}));
  EXPECT_EQ(server->Player(kPlayer)["softCurrency"].AsInt(), before + 500);
}

TEST_F(MailTest, ARewardWaitsWhileThePlayerIsAway) {
  // True if the letter is in the server's answer and in the client's mailbox as well. The request
  // is made first, so the client's list is looked at after its answer has come.
  const auto brings = [this](std::string_view name) {
    const auto mails = Await(App::GetMetagameHandlerClient().GetUserEmails())->Result()->emails;
    const auto isLetter = [&](const auto& mail) { return mail.title.contains(name); };
    return std::ranges::any_of(mails, isLetter) &&
           std::ranges::any_of(App::MailboxDatas(), [&](const App::NewEmailData& mail) {
             return mail.UserEmailData && isLetter(*mail.UserEmailData);
           });
  };
  server->Transact([](LocalServer::Transaction& change) {
    LocalAnnex gift;
    gift.hardCurrency = 10;
    LocalServer::SendGiftsLeft(change.LedgerOf(kPlayer), {gift}, "holidayLeft");
    LocalServer::SendLetter(change.LedgerOf(kPlayer), "expelled");
  });
  EXPECT_TRUE(brings("holidayLeft"));
  EXPECT_TRUE(brings("expelled"));
  // After 45 days the letter without a reward is gone, while the one that still holds gems is kept
  // for the player.
  PassTime(TimeSpan::FromDays(45));
  Resync();
  EXPECT_TRUE(brings("holidayLeft"));
  EXPECT_FALSE(brings("expelled"));
}

TEST_F(MailTest, ALetterWithARewardIsToldAtHomeOnly) {
  PassTime(TimeSpan::FromMinutes(1));  // It is newer than those that the player has been told of.
  server->Transact([](LocalServer::Transaction& change) {
    LocalAnnex gift;
    gift.hardCurrency = 10;
    LocalServer::SendGiftsLeft(change.LedgerOf(kPlayer), {gift}, "holidayLeft");
  });
  Await(App::GetMetagameHandlerClient().GetUserEmails());
  EXPECT_TRUE(ui.Visible(ui::Get<TopBar>(), "_sideBarGiftIcon"));
  // Asks whether the toast is there at this moment, so it can also show that the toast has gone
  // again.
  const auto isTold = [feed = ui::Get<NotificationsController>()] {
    return std::ranges::any_of(feed->Notifications(), [](const auto& toast) {
      return toast.message.starts_with("Holiday gifts: your rewards");
    });
  };
  // Four seconds on another screen must pass without the toast; it comes once the player is at
  // home, and disappears when he leaves.
  App::ScreenManager()->ShowScreen(Screens::SideBar);
  Wait(4);
  EXPECT_FALSE(isTold());
  App::ScreenManager()->ShowScreen(Screens::GarageHome);
  EXPECT_TRUE(PlayUntil(isTold));
  Wait(1);
  App::ScreenManager()->ShowScreen(Screens::SideBar);
  Wait(1);
  EXPECT_FALSE(isTold());
}

TEST_F(MailTest, ALetterWhoseTurnHasNotComeIsToldWhenThePlayerIsHomeAgain) {
  PassTime(TimeSpan::FromMinutes(1));
  server->Transact([](LocalServer::Transaction& change) {
    LocalAnnex gift;
    gift.hardCurrency = 10;
    // Two letters arrive together, but a toast has its turn one at a time.
    for (const char* letter : {"holidayLeft", "victoryLeft"})
      LocalServer::SendGiftsLeft(change.LedgerOf(kPlayer), {gift}, letter);
  });
  Await(App::GetMetagameHandlerClient().GetUserEmails());
  // A set, because the same toast is seen on many steps and must count once. If the first letter
  // were told again instead of the second, the size would stay at 1 and the last wait would fail.
  std::set<std::string> told;
  const auto hasTold = [&](size_t letters) {
    const auto& toasts = ui::Get<NotificationsController>()->Notifications();
    // Looks at the foremost toast alone, and skips those that tell of other things.
    if (!toasts.empty() && toasts.front().message.ends_with("your rewards"))
      told.insert(toasts.front().message);
    return told.size() == letters;
  };
  ASSERT_TRUE(PlayUntil([&] { return hasTold(1); }));
  // Leaving home before the second letter had its turn must not lose it: it is told after the
  // return.
  App::ScreenManager()->ShowScreen(Screens::SideBar);
  Wait(1);
  App::ScreenManager()->ShowScreen(Screens::GarageHome);
  EXPECT_TRUE(PlayUntil([&] { return hasTold(2); }));
}

TEST_F(MailTest, ALetterThatRunsOutBeforeAllAreCollectedIsNotPaidOnOneSideOnly) {
  MailboxWindow& box = OpenMailbox();
  auto& client = App::GetMetagameHandlerClient();
  // The list as it was before the deletion. Given back to the client below, it makes the mailbox
  // offer a letter that the server no longer has.
  const auto known = Await(client.GetUserEmails())->Result()->emails;
  const auto gone =
      std::ranges::find_if(known, [](const auto& mail) { return mail.annex.has_value(); });
  ASSERT_NE(gone, known.end());
  Await(client.DelEmails({gone->emailId}));
  App::SetMailboxEmails(known);
  // The claim now names a letter that is gone. Whatever the server makes of it, the client may not
  // book a reward that the server did not.
  ui.Tap(box, "_collectAllButton");
  Wait(2);
  Settle();
  ExpectBothSidesAgree();
}

TEST_F(MailTest, ALetterThatHasRunOutInTheOpenMailboxKeepsNoneOfTheOthersBack) {
  MailboxWindow& box = OpenMailbox();
  auto mails = Await(App::GetMetagameHandlerClient().GetUserEmails())->Result()->emails;
  const auto gift =
      std::ranges::find_if(mails, [](const auto& mail) { return mail.annex.has_value(); });
  ASSERT_NE(gift, mails.end());
  // Copied before push_back(), which may move the list's storage and leave the iterator dangling.
  auto old = *gift;
  // A new id, which the server does not know, and a start 40 days ago make this a letter that has
  // run out. Collecting all must still pay the others.
  old.emailId = UniqueId::Generate();
  old.startTime = App::ServerTime() - TimeSpan::FromDays(40);
  old.endTime = {};
  mails.push_back(old);
  App::SetMailboxEmails(mails);
  ui.Tap(box, "_collectAllButton");
  EXPECT_FALSE(CollectRewards(*this).empty());
}

TEST_F(MailTest, DaysOfVipAreCelebratedWhenAllMailsAreCollectedAtOnce) {
  server->Transact([](LocalServer::Transaction& change) {
    HandlerResponses::Email::Annex membership;
    membership.vipDays = 2;
    LocalServer::SendLetter(change.LedgerOf(kPlayer), "supplies", membership);
  });
  // OpenMailbox() is content with any mail, so the arrival of this letter is awaited separately.
  const auto hasArrived = [] {
    return std::ranges::any_of(App::MailboxEmails(), [](const auto& mail) {
      return mail->annex && mail->annex->vipDays == 2;
    });
  };
  MailboxWindow& box = OpenMailbox();
  ASSERT_TRUE(PlayUntil(hasArrived));
  ui.Tap(box, "_collectAllButton");
  EXPECT_FALSE(CollectRewards(*this).empty());
  holdsPopups = false;
  // The condition also does the work: it steps back from whatever covers the celebration. It does
  // so if more than one window is open, the top one may be dismissed and nothing is moving, so the
  // screen underneath is not closed.
  EXPECT_TRUE(PlayUntil([this] {
    if (Stack().IsOnTop(ui::Get<BecomeVipPopup>())) return true;
    if (Stack().Count() > 1 && Stack().CanDismiss() && !ui.WindowsMove()) Stack().Back();
    return false;
  }));
}

TEST_F(MailTest, AGiftCodeWorksOnce) {
  MailboxWindow& box = OpenMailbox();
  ui.Tap(box, "_tabs[3].button");
  ui.Settle();
  ui.Picture("mail_gift_code");
  const auto panel = ui.Get<CDkeyEmailPanel>(box, "_cdKeyExchange").GetComponent<CDkeyEmailPanel>();
  const int before = Profile().SoftCurrency(), points = Profile().PointCurrency();
  // In small letters the code is refused, and the coins stay as they were.
  ui.Type(panel, "_codeField", "tanks4all");
  ui.Tap(panel, "_receiveButton");
  Wait(3);
  EXPECT_EQ(Profile().SoftCurrency(), before);
  // Spaces around the code do no harm, as the first round pays 1000 coins and 100 points. The
  // second round must add nothing, so the totals rise by these amounts once.
  for (int i = 0; i < 2; ++i) {
    ui.Type(panel, "_codeField", " TANKS4ALL ");
    ui.Tap(panel, "_receiveButton");
    Wait(3);
    if (i == 0) EXPECT_FALSE(CollectRewards(*this).empty());
  }
  EXPECT_EQ(Profile().SoftCurrency(), before + 1000);
  EXPECT_EQ(Profile().PointCurrency(), points + 100);
  ExpectBothSidesAgree();
}

TEST_F(MailTest, TheInboxPaysAndTheBoardTellsNotices) {
  MailboxWindow& box = OpenMailbox();
  // The messages arrive on their own, apart from the mails that OpenMailbox() waits for.
  ASSERT_TRUE(PlayUntil([] { return App::Inboxes().size() == 2; }));
  ui.Tap(box, "_tabs[1].button");
  ui.Settle();
  ui.Picture("mail_inbox");
  ui.Tap(box, "_tabs[0].button");
  ui.Settle();
  ui.Picture("mail_no_invites");
  server->Transact([](LocalServer::Transaction& change) {
    LocalServer::InviteNewcomer(change.LedgerOf(kPlayer));
  });
  // The invitation was made on the server, so the client has to load its clan data to learn of it.
  App::UpdatePlayerClan();
  ASSERT_TRUE(PlayUntil([this] { return Profile().PlayerClan()->HasPendingInvites(); }));
  Wait(0.3);
  ui.Picture("mail_invites");
  const Ref<ClanInviteItem> invitation = world.FindFirst<ClanInviteItem>();
  ASSERT_TRUE(invitation);
  // Holds back the answer that tells of the new clan, so that the page has to open without it.
  // HasClan() turns true after ReleaseDelayed().
  server->Next("metagame.clanHandler.getUserClans", Mishap::Delay);
  // Tapped twice at once; the second tap must not upset the joining.
  ui.Tap(invitation, "_acceptBtn");
  ui.Tap(invitation, "_acceptBtn");
  // The clan's page opens while the clan is still being loaded.
  ASSERT_TRUE(PlayUntil([] { return App::ScreenManager()->IsActiveScreen(Screens::Social); }, 10));
  EXPECT_FALSE(Profile().HasClan());
  server->ReleaseDelayed();
  ASSERT_TRUE(PlayUntil([this] { return Profile().HasClan(); }));
  ui.Settle();
  ui.PressBack();
  ui.Settle();

  PassTime(TimeSpan::FromDays(7));  // The notices of his first week are not new to a new player.
  Resync();
  ASSERT_TRUE(PlayUntil([] { return App::HasNewNotice(); }));
  Stack().AppendWindow(App::NoticeWindow());
  ui.Settle();
  Wait(0.5);
  ui.Picture("notice_events");
  const auto board = ui::Get<NoticeWindow>();
  ui.Tap(board, "_tabs[1].button");
  Wait(0.5);
  ui.Picture("notice_service");
  // Counted first, so that the deletion can be seen as exactly one notice fewer.
  const size_t notices = App::NoticesOfType(3).size();
  ui.Tap(board, "_emailMessagePanel/_deleteButton");
  ui.Settle();
  ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  EXPECT_TRUE(PlayUntil([&] { return App::NoticesOfType(3).size() == notices - 1; }));
  // The third tab is pictured when there is one; the test does not require it.
  if (ui.Visible(board, "_tabs[2].button")) {
    ui.Tap(board, "_tabs[2].button");
    Wait(0.5);
    ui.Picture("notice_news");
  }
  // A connect tells of the clan again, and the board stays open.
  Resync();
  ASSERT_TRUE(PlayUntil([this] { return Profile().HasClan(); }));
  Wait(0.5);
  EXPECT_TRUE(Shows(board));
}

TEST_F(MailTest, AMessageOfTheInboxAlsoStandsOnTheBoardAndPaysOnce) {
  Stack().AppendWindow(App::NoticeWindow());
  const auto board = ui::Get<NoticeWindow>();
  ASSERT_TRUE(Shows(board));
  ASSERT_TRUE(PlayUntil([] { return App::Inboxes().size() == 2 && App::KnowsNotices(); }));
  // On both pages the last notice is the same object as the last message of the inbox, not a copy
  // of it.
  for (const int type : {2, 3}) {
    const auto notices = App::NoticesOfType(type);
    ASSERT_GE(notices.size(), 2u);
    EXPECT_EQ(notices.back().InboxeData, App::Inboxes().back());
  }
  Wait(0.5);
  const std::vector<ListCell*> cells = ui.Get<ListView>(*board, "_mailList").ActiveCells();
  // Takes a cell whose mail comes from the inbox and has a reward, since notices without either
  // share the list.
  const auto gift = std::ranges::find_if(cells, [](const ListCell* cell) {
    const auto& mail = static_cast<const EmailListItem*>(cell)->UserEmail();
    return mail.InboxeData && mail.HasReward();
  });
  ASSERT_NE(gift, cells.end());
  EventSystem::Tap((*gift)->Object());
  ui.Settle();
  ui.Picture("notice_inbox");
  const int coins = Profile().SoftCurrency();
  // A repeated claim and a double tap may pay the 300 coins once. The message must also leave the
  // inbox, and the board must then end with the one that remains.
  server->Next("metagame.inboxHandler.claimInboxRewards", Mishap::Repeat);
  for (int i = 0; i < 2; ++i) ui.Tap(board, "_emailMessagePanel/_receiveRewardButton");
  ASSERT_TRUE(PlayUntil([] { return App::Inboxes().size() == 1; }));
  Wait(1);
  EXPECT_EQ(Profile().SoftCurrency(), coins + 300);
  EXPECT_EQ(App::NoticesOfType(2).back().InboxeData, App::Inboxes().front());
  ExpectBothSidesAgree();
}

TEST_F(MailTest, AfterTheLastMessageOfTheInboxComeTheGiftCodes) {
  MailboxWindow& box = OpenMailbox();
  ASSERT_TRUE(PlayUntil([] { return App::Inboxes().size() == 2; }));
  // Leaves one message, so that confirming it empties the inbox and the window has to move on to
  // the gift codes.
  App::Inboxes().pop_back();  // The link.
  ui.Tap(box, "_tabs[1].button");
  ui.Settle();
  ui.Tap(*static_cast<InboxMessage*>(ui.Get<ListView>(box, "_inboxList").ActiveCells().front()),
         "_confirmButton");
  EXPECT_TRUE(PlayUntil([&] { return ui.Visible(box, "_cdKeyExchange"); }));
  ui.Settle();
  ui.Picture("mail_inbox_done");
}

TEST_F(MailTest, AMailNamesItsRewardsInAFixedOrder) {
  PassTime(TimeSpan::FromMinutes(1));  // It is the newest mail.
  server->Transact([](LocalServer::Transaction& change) {
    HandlerResponses::Email::Annex gift;
    // One letter with six kinds of reward, so that a single list settles the place of each.
    gift.chests = {App::ClanWarData().ChestRewards().front().bigChestId};
    gift.vipDays = 3;
    gift.score = 40;
    gift.tankShredCurrency = 30;
    gift.hardCurrency = 20;
    gift.softCurrency = 10;
    LocalServer::SendLetter(change.LedgerOf(kPlayer), "supplies", gift);
  });
  MailboxWindow& box = OpenMailbox();
  // The texts of the visible rows from top to bottom; rows that are switched off are skipped.
  const auto rewards = [&] {
    std::vector<std::string> amounts;
    for (EmailRewardItem* row : box.Object().GetComponentsInChildren<EmailRewardItem>())
      if (row->ActiveInHierarchy()) amounts.push_back(ui.TextOf(*row, "_nameText"));
    return amounts;
  };
  // Waits until the letter with the rewards is the first, as OpenFirst() takes whatever stands
  // there.
  ASSERT_TRUE(PlayUntil([] { return App::MailboxDatas().front().HasReward(); }));
  OpenFirst(box);
  EXPECT_THAT(rewards(), ElementsAre("Coins", "Gems", "Tank shards", "Score", "Silver chest",
                                     "Days of VIP: 3"));
  ui.Settle();
  ui.Picture("mail_rewards");
}

// Another server may send long messages, and such without a reward.
TEST_F(MailTest, EveryMessageOfTheInboxCanBeReadToItsEndAndRemoved) {
  std::string text;
  // Forty times 47 characters make 1880, far more than the row can show at once.
  for (int i = 0; i < 40; ++i) text += "There is more to tell than two lines can hold. ";
  const Json letter =
      Json::Object{{"id", UniqueId::NamespaceDNS}, {"title", "A long letter"}, {"message", text}};
  MailboxWindow& box = OpenMailbox();
  // Both answers are scripted: the inbox holds this one message, which names no reward, and
  // claiming it returns nothing but a time.
  server->Answer("metagame.inboxHandler.getInboxMessages",
                 Json::Object{{"result", Json::Array{letter}}});
  server->Answer("metagame.inboxHandler.claimInboxRewards",
                 Json::Object{{"claimedAt", App::ServerTime()}});
  App::UpdateInboxes().Raise();
  ASSERT_TRUE(PlayUntil([] { return App::Inboxes().size() == 1; }));

  // Read, it stands among the mails that "Delete read" removes.
  const auto mails = App::MailboxDatas();
  for (const auto& mail : mails) EmailListItem::MarkRead(mail);
  ASSERT_TRUE(PlayUntil([&] { return ui.Get<Button>(box, "_deleteReadButton").Interactable(); }));
  ui.Tap(box, "_deleteReadButton");
  ui.Settle();
  ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  // The mails have become fewer, yet the inbox still holds its message: "Delete read" must not
  // take it along.
  ASSERT_TRUE(PlayUntil([&] { return App::MailboxDatas().size() < mails.size(); }));
  EXPECT_EQ(App::Inboxes().size(), 1);

  ui.Tap(box, "_tabs[1].button");
  ui.Settle();
  ui.Picture("mail_inbox_long");
  ListView& list = ui.Get<ListView>(box, "_inboxList");
  // Confirming is what removes a message, even one that has nothing to pay.
  ui.Tap(*static_cast<InboxMessage*>(list.ActiveCells().front()), "_confirmButton");
  EXPECT_TRUE(PlayUntil([] { return App::Inboxes().empty(); }));
}

TEST_F(MailTest, EnergyThatFindsNoRoomWaitsInTheMailbox) {
  PassTime(TimeSpan::FromMinutes(1));  // It is the newest mail.
  server->Transact([](LocalServer::Transaction& change) {
    HandlerResponses::Email::Annex gift;
    gift.softCurrency = 400;
    gift.energy = 3;
    LocalServer::SendLetter(change.LedgerOf(kPlayer), "supplies", gift);
  });
  // The energy still to be had from the first mail. It is 0 if that is no user's mail, has nothing
  // attached or has been collected, so that a collected letter is not mistaken for a waiting one.
  const auto energyInFirst = [] {
    const auto mail = App::MailboxDatas().front().UserEmailData;
    return mail && mail->annex && !App::MailboxDatas().front().IsReceivedStatus()
               ? mail->annex->energy
               : 0;
  };
  MailboxWindow& box = OpenMailbox();
  ASSERT_TRUE(PlayUntil([&] { return energyInFirst() == 3; }));
  OpenFirst(box);
  // The whole test rests on this: with full energy the 3 points of the letter find no room.
  ASSERT_TRUE(Profile().IsEnergyFull());
  const int coins = Profile().SoftCurrency();
  const auto collect = [&] { ui.Tap(box, "_emailMessagePanel/_receiveRewardButton"); };
  PassTime(TimeSpan::FromSeconds(1));
  collect();
  EXPECT_FALSE(CollectRewards(*this).empty());
  // The coins are paid at once, and the energy returns in a letter of its own, which takes the
  // first place.
  ASSERT_TRUE(PlayUntil([&] { return App::MailboxDatas().front().Title() == "Energy for later"; }));
  EXPECT_EQ(Profile().SoftCurrency(), coins + 400);
  EXPECT_EQ(energyInFirst(), 3);
  OpenFirst(box);
  ui.Picture("mail_energy");

  // While the energy is full, tapping again must not even send a request, so the number of claims
  // stays the same.
  const size_t claims = server->Received("metagame.metagameHandler.receiveEmailReward").size();
  collect();
  Wait(1);
  EXPECT_EQ(server->Received("metagame.metagameHandler.receiveEmailReward").size(), claims);
  // Makes room for the energy. The next point is an hour off, so 13 can be reached only as 10 + 3.
  EditPlayer([](Json& player) {
    player.Set("energy", 10);
    player.Set("nextEnergy", App::ServerTime().AddHours(1));
  });
  Resync();
  Wait(1);
  OpenFirst(box);
  collect();
  EXPECT_TRUE(PlayUntil([&] { return Profile().Energy() == 13; }, 5));
  ExpectBothSidesAgree();
}

// A gift code that nobody has typed is no mail, and a link is news only once.
TEST_F(MailTest, TheMenusMarkTellsOnlyOfWhatThePlayerFinds) {
  const auto isMarked = [&] { return ui.Visible(ui::Get<TopBar>(), "_sideBarNotificationIcon"); };
  // Clears what the sign-in brought, so that the mark depends on nothing but the entries set here.
  App::SetUserEmails({});
  App::SetMailboxEmails({{.startTime = App::ServerTime(), .cdkey = "TANKS"}});
  EXPECT_FALSE(isMarked());
  // A single link takes the place of the whole inbox. It has to light the mark and count as a new
  // notice until the messages are set as seen.
  App::Inboxes() = {std::make_shared<InboxMessageServerData>(
      InboxMessageServerData{.InboxId = UniqueId::NamespaceDNS,
                             .LinkUrl = "https://example.org",
                             .RewardCurrency = InboxRewardType::LinkMessage})};
  App::UpdateEmailNotification({});
  EXPECT_TRUE(isMarked());
  EXPECT_TRUE(App::HasNewNotice());
  EXPECT_FALSE(App::HasUnseenNotice()) << "The notice board opens by itself for it";
  InboxMessageController::SetInboxMessagesAsSeen();
  EXPECT_FALSE(isMarked());
}

// Pictures two popups that none of the tests above opens.
TEST_F(MailTest, TheCommunitysPopupsHaveALook) {
  ui.Present<PlayerAnnouncementPopup>("notice_community");
  ui.Present<ArchiveRelatedPopup>("notice_archive");
}

}  // namespace
