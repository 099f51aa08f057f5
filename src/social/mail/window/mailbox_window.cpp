/*
 * Runs the mailbox with its tabs for clan invitations, inbox messages, mails and code exchange.
 * Show asks the server for news and draws at once what the client already has. Later events only
 * set _due, and OnFrame then calls Refresh, which rebuilds lists, badges and buttons from the
 * app's data. Claims, deletions and answers to invitations run through App::Claim, whose callbacks
 * pay out and redraw. Collecting everything is a routine of several requests, because unread mails
 * must first be marked as read.
 */
#include "social/mail/window/mailbox_window.h"

#include "app/menus/claim.h"
#include "app/menus/follow_profile.h"
#include "app/requests/clans.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/vip/become_vip_popup.h"
#include "core/tasks/routine_task.h"
#include "data/clans/clan_badge_data.h"
#include "data/clans/player_clan_data.h"
#include "data/rewards/annexes.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "social/clans/clan_recruit.h"
#include "social/clans/search/legion_members_popup.h"
#include "social/mail/inbox_message_controller.h"
#include "social/mail/mail.h"
#include "social/mail/window/cdkey_email_panel.h"
#include "social/mail/window/email_message_panel.h"
#include "social/mail/window/inbox_message.h"
#include "social/profiles/profile_entries.h"
#include "ui/garage_audio.h"
#include "ui/kit/list_status.h"
#include "ui/kit/marks.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(MailboxWindow);

namespace {

using namespace HandlerResponses::Email;
using Ids = std::vector<UniqueId>;

// What a claim of many mails has brought together.
struct Collected {
  // Put together from the client's own records of the claimed mails.
  Annex annex;
  // Taken from the server's answer, as the contents of a chest are known only from there.
  std::vector<HandlerResponses::ChestRewards> chestRewards;
};
using CollectedPtr = std::shared_ptr<Collected>;

// The listed mails in one of these states. The server no longer keeps those that have run out. The
// messages of the inbox stand among them, but are collected and removed one by one.
Ids MailsIn(std::initializer_list<int> states, bool withAnnex) {
  Ids ids;
  for (const App::NewEmailData& mail : App::MailboxDatas()) {
    // With `withAnnex`, just mails with a reward pass, without those that bring nothing but energy
    // while it is full. Such a mail is neither marked as read nor claimed by the bulk action, and
    // alone it doesn't enable the collect button.
    if (mail.UserEmailData && std::ranges::count(states, mail.Status()) > 0 &&
        (!withAnnex || (mail.HasReward() && !App::WaitsForRoom(mail))))
      ids.push_back(mail.EmailId());
  }
  return ids;
}

// A mail has to be read before it can be claimed.
RoutineOf<CollectedPtr> CollectAll() {
  // If one of the mails is being claimed, the server refuses the whole request.
  co_await WaitWhile([] { return App::IsClaiming("mail"); });
  MetagameHandlerClient& server = App::GetMetagameHandlerClient();
  if (const Ids unread = MailsIn({EMAIL_UNREAD}, true); !unread.empty()) {
    // If this fails, the routine ends before anything is claimed, so the profile needn't be loaded
    // again.
    const auto marked = server.MarkUserEmailsAsRead(unread, true);
    co_await marked;
    if (!marked->ResultOr(nullptr)) co_return nullptr;
  }
  // Listed only after the answer to the marking, since the states may have changed during the
  // wait. This takes in both the mails just marked and those that were read earlier.
  const Ids ids = MailsIn({EMAIL_AVAILABLE_REWARD}, true);
  if (ids.empty()) co_return nullptr;
  const auto claim = server.ReceiveEmailReward(ids);
  co_await claim;
  // Null when the request has failed.
  const auto content = claim->ResultOr(nullptr);
  if (!content) {
    App::ResyncServer();  // Only the server knows whether it has paid.
    co_return nullptr;
  }
  const auto collected = std::make_shared<Collected>();
  collected->chestRewards = content->chestRewards;
  for (const auto& mail : App::MailboxEmails())
    if (mail->annex && std::ranges::count(ids, mail->emailId) > 0)
      Utils::EmailAnnexMerge(collected->annex, *mail->annex);
  co_return collected;
}

bool HasInvites() {
  // The clan data may be null. Refresh dereferences it only after this has returned true.
  const auto& clans = App::UserProfile().PlayerClan();
  return clans && clans->HasPendingInvites();
}

}  // namespace

// The index of a tab is cast to Tab and back, so the order of the buttons must match the values of
// Tab. Refresh also reaches the badges by fixed index: 0 for invitations, 1 for the inbox, 2 for
// mails.
void MailboxWindow::Defaults() { _tabs.resize(4); }

void MailboxWindow::Wire(Wiring& w) {
  for (int i = 0; i < std::ssize(_tabs); ++i)
    w.Click(_tabs[i].button, [this, i] { ActivateTab(static_cast<Tab>(i)); });
  w.Click(_collectAllButton, &MailboxWindow::CollectAllEmails);
  w.Click(_deleteReadButton, &MailboxWindow::DeleteReadEmails);
  w.On(_status->RetryTapped, &MailboxWindow::AskForMails);
}

void MailboxWindow::OnCreated() {
  MailPage::OnCreated();
  // Only the start. Each later Show returns to the tab that was open last.
  _currentTab = _initialTab;
  _inbox.Bind(_inboxList, _inboxMessageItem, [this](InboxMessage& cell, const auto& message) {
    cell.Setup(message);
    cell.Confirmed.Bind(this, &MailboxWindow::ClaimInbox);
  });
  // Measures with the template itself, whose texts are overwritten for each message.
  _inbox.sizeOf = [this](const auto& message) { return _inboxMessageItem->HeightFor(message); };
  _invites.Bind(_inviteList, _clanInviteItem, [this](ClanInviteItem& cell, const auto& invite) {
    // A clan that sends no badge gets a default one derived from its id.
    cell.Init({.clanId = invite.publicId,
               .name = invite.name,
               .badgeInfo = invite.badgeInfo.value_or(DefaultClanBadge(invite.publicId))});
    cell.EventAcceptButtonPressed.Bind(this, &MailboxWindow::AcceptButtonPressed);
    cell.EventDeclineButtonPressed.Bind(this, &MailboxWindow::DeclineButtonPressed);
    cell.EventLegionButtonPressed.Bind(this, &MailboxWindow::LegionButtonPressed);
  });
  // Merely sets the flag. Three of these events within one frame lead to a single Refresh.
  const auto refresh = [this] { _due = true; };
  for (Event<>* changed :
       {&App::UpdateEmails(), &App::UpdateDeletedEmails(), &App::UpdateMarkReadEmails()})
    changed->Bind(this, refresh);
  App::UpdateEmailNotificationAction().Bind(this, refresh);
  App::FollowProfile(this, [this, refresh](User::LocalProfile& profile) {
    profile.ClanUpdated.Bind(this, refresh);
    // A hidden window needn't ask here, as Show does so when it opens.
    if (ActiveInHierarchy()) AskForMails();  // The server may have other mails than the client.
  });
  // When the last mail is gone the window moves on to the code exchange. Otherwise it stays with
  // the mails.
  _emailMessagePanel->ChangedTabAction.Bind(this, &MailboxWindow::ShowCDKey);
  _emailMessagePanel->UpdateTabAction.Bind(this, &MailboxWindow::ShowNewEmail);
}

void MailboxWindow::Show() {
  Window::Show();
  // Without a connection nothing is asked, and the window shows what the client has.
  if (App::IsMetagameConnected()) {
    AskForMails();
    App::UpdatePlayerClan();
  }
  App::Get<InboxMessageController>().CheckForNewInboxes();
  ActivateTab(_currentTab);
}

void MailboxWindow::AskForMails() { Await(App::GetMetagameHandlerClient().GetUserEmails()); }

void MailboxWindow::Dismiss() {
  Window::Dismiss();
  // A refresh still pending would otherwise run for a closed window, and could open a mail and
  // mark it read.
  _due = false;
}

void MailboxWindow::ActivateTab(Tab tab) {
  ui::Sounds().PlayTabsAndJoinButtons();
  _currentTab = tab;
  for (int i = 0; i < std::ssize(_tabs); ++i) _tabs[i].on->SetActive(static_cast<Tab>(i) == tab);
  Refresh();
}

void MailboxWindow::OnFrame() {
  // The flag is cleared before Refresh runs. A change raised during the refresh sets it again and
  // is drawn in the next frame instead of being lost.
  if (std::exchange(_due, false)) Refresh();
}

void MailboxWindow::Refresh() {
  // Comes before the badges are counted, so that the inbox tab shows no number while it is open.
  if (_currentTab == Tab::Inbox) InboxMessageController::SetInboxMessagesAsSeen();
  // A copy, so that the list stays whole if opening a mail below changes the mailbox.
  const std::vector<App::NewEmailData> mails = App::MailboxDatas();
  std::vector<PlayerClanSummary> invites;
  if (HasInvites()) invites = App::UserProfile().PlayerClan()->PendingInvites;

  _emailContentsPanel->SetActive(_currentTab == Tab::NewEmail && !mails.empty());
  _inboxList->SetActive(_currentTab == Tab::Inbox);
  _inviteList->SetActive(_currentTab == Tab::Invites);
  _cdKeyExchange->SetActive(_currentTab == Tab::Cdkey);
  _bulkActions->SetActive(_currentTab == Tab::NewEmail && !mails.empty());
  // Called for this tab alone, because it opens a mail and thereby marks it read. On another tab,
  // mails that the player hasn't looked at would lose their unread state.
  if (_currentTab == Tab::NewEmail) ShowMails(mails, true);
  _inbox.SetRows(App::Inboxes());
  _invites.SetRows(std::move(invites));

  const auto count = [&](auto matches) {
    return static_cast<int>(std::ranges::count_if(mails, matches));
  };
  // Unread mails go before waiting rewards: with 3 unread and 2 claimable the badge says 3. With
  // none unread and 2 claimable it is a plain dot.
  if (const int unread = count([](auto& mail) { return mail.Status() == EMAIL_UNREAD; }))
    _tabs[2].alert->ShowCount(unread);
  else
    _tabs[2].alert->Show(count([](auto& mail) {
                           return mail.Status() == EMAIL_AVAILABLE_REWARD && mail.HasReward();
                         }) > 0);
  _tabs[0].alert->ShowCount(static_cast<int>(_invites.Rows().size()));
  _tabs[1].alert->ShowCount(
      static_cast<int>(std::ranges::count_if(App::Inboxes(), [](const auto& message) {
        return !InboxMessageController::IsInboxSeen(message->InboxId);
      })));
  // The tab goes away with its last message, but not while it is open, or the player would stand
  // on a tab without a button.
  _tabs[1].button->SetActive(!App::Inboxes().empty() || _currentTab == Tab::Inbox);
  // Enabled by the same choice of mails that CollectAll makes, so a tap finds something to claim.
  // It is off while such a claim is running.
  _collectAllButton->SetInteractable(
      !MailsIn({EMAIL_UNREAD, EMAIL_AVAILABLE_REWARD}, true).empty() &&
      !App::IsClaiming("all mails"));
  _deleteReadButton->SetInteractable(!MailsIn({EMAIL_READ, EMAIL_RECEIVED_REWARD}, false).empty());
  ShowEmptyState();
}

// Only the mails tell waiting and failure apart from an empty box. The other two lists are judged
// by their rows alone.
void MailboxWindow::ShowEmptyState() {
  if (_currentTab == Tab::Invites && _invites.Rows().empty())
    _status->ShowEmpty("mail.noInvites", "clan");
  else if (_currentTab == Tab::Inbox && _inbox.Rows().empty())
    _status->ShowEmpty("mail.none", "mail");
  else if (_currentTab == Tab::NewEmail && App::MailboxDatas().empty())
    ShowEmpty(App::KnowsMailbox(), "mail.none", "mail");
  else
    _status->Hide();
}

void MailboxWindow::CollectAllEmails() {
  App::Claim<CollectedPtr>(this,
                           {.id = "all mails",
                            .button = _collectAllButton,
                            .forbidDismiss = true,
                            .request = [] { return StartTask(App::GetInstance(), CollectAll()); },
                            .pay =
                                [](const CollectedPtr& collected) {
                                  App::ClaimEmailAnnexRewards(
                                      collected->annex, collected->chestRewards, "ClaimAllEmail");
                                  BecomeVipPopup::Welcome(collected->annex.vipDays);
                                },
                            .reveal = [this](const CollectedPtr&) { Refresh(); },
                            .failed = [this] { Refresh(); }});
}

void MailboxWindow::DeleteReadEmails() {
  const auto remove = [self = Ref(this)] {
    // Listed when the player confirms, not when the question is asked, so the states are those of
    // that moment. If the window is gone or nothing is left, no request is sent.
    const Ids ids = MailsIn({EMAIL_READ, EMAIL_RECEIVED_REWARD}, false);
    if (!self || ids.empty()) return;
    App::Claim<bool>(self.Get(),
                     {.id = "delete mails",
                      .button = self->_deleteReadButton,
                      .forbidDismiss = true,
                      .request = [ids] { return App::GetMetagameHandlerClient().DelEmails(ids); },
                      .reveal =
                          [self](bool) {
                            self->Refresh();
                            App::GameEventsController().ReceiveRewardEmail(
                                LocalizationKey("mail.deleted").GetLocalized());
                          },
                      .failed = [self] { self->Refresh(); }});
  };
  PopUp::Build()
      .WithNoYes(LocalizationKey("mail.deleteTitle"), LocalizationKey("mail.deleteRead"), remove)
      .Destructive()
      .Show();
}

void MailboxWindow::ClaimInbox(InboxMessage& cell) {
  // A message with a link is opened and not claimed, even if it also brings a reward. It stays in
  // the inbox.
  if (cell.IsLinkMessage()) return App::OpenMailLink(cell.Message()->LinkUrl);
  InboxMessageController::Claim(*this, cell.Message(), cell.ConfirmButton(), [this] {
    // After the last message the inbox tab has nothing left to show, so the window leaves it. If
    // the player has changed tabs during the claim, that tab stays open.
    _currentTab == Tab::Inbox&& App::Inboxes().empty() ? ShowCDKey() : Refresh();
  });
}

// Accepting loads the new clan before PlayerClanChanged compares it with the one known so far and
// opens its page. After a refusal the clan is the same, so that call leaves the window open.
void MailboxWindow::AnswerInvitation(UniqueId clanId, bool accept) {
  App::Claim<bool>(
      this, {.id = "invitation",
             .request = [=] { return App::AnswerClanInvitation(clanId, accept); },
             .pay = [=](bool) { accept ? App::LoadNewClan(clanId) : App::UpdatePlayerClan(); },
             .reveal = [this](bool) { PlayerClanChanged(); },
             .failed =
                 [] {
                   // The clan may be full or gone, or have taken it back.
                   App::GameEventsController().PlainTextPrompt(
                       LocalizationKey("clans.join.failed").GetLocalized());
                   App::UpdatePlayerClan();
                 }});
}

void MailboxWindow::AcceptButtonPressed(UniqueId clanId) { AnswerInvitation(clanId, true); }
void MailboxWindow::DeclineButtonPressed(UniqueId clanId) { AnswerInvitation(clanId, false); }
// Sends no answer, so the invitation is still there to be accepted or declined.
void MailboxWindow::LegionButtonPressed(UniqueId clanId) { App::ShowClanOf(clanId); }
