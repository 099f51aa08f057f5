/*
 * Declares a four-tab mail screen on top of MailPage, together with the key that registers it as a
 * full-screen window. The public Show methods for single tabs all go through ActivateTab, while
 * SetTab and SetInitialTab merely store a value. The inbox messages and the clan invitations each
 * have their own bound list, list view and item template.
 */
#pragma once

#include "social/mail/window/mail_page.h"
#include "ui/screens/keys.h"

class CDkeyEmailPanel;
class ClanInviteItem;
class InboxMessage;
struct PlayerClanSummary;

// The player's mails, the messages of the inbox, the invitations of clans, and the gift codes.
class MailboxWindow final : public MailPage {
 public:
  enum class Tab { Invites, Inbox, NewEmail, Cdkey };

  void Show() override;
  void Dismiss() override;

  void ShowClanInvites() { ActivateTab(Tab::Invites); }
  void ShowInbox() { ActivateTab(Tab::Inbox); }
  void ShowNewEmail() { ActivateTab(Tab::NewEmail); }
  void ShowCDKey() { ActivateTab(Tab::Cdkey); }
  // Stores the tab without running ActivateTab, so the call by itself redraws nothing.
  void SetTab(Tab tab) { _currentTab = tab; }
  // The tab with which the window opens for the first time.
  void SetInitialTab(Tab tab) { _initialTab = tab; }

  void CollectAllEmails();
  void DeleteReadEmails();
  void ClaimInbox(InboxMessage& message);
  void AcceptButtonPressed(UniqueId clanId);
  void DeclineButtonPressed(UniqueId clanId);
  void LegionButtonPressed(UniqueId clanId);

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  // Leaves a mark instead of refreshing on the spot, so several expiries in a row add up to one
  // mark.
  void OnMailExpired() override { _due = true; }
  void ActivateTab(Tab tab);
  void Refresh();
  void AskForMails();
  void ShowEmptyState();
  void AnswerInvitation(UniqueId clanId, bool accept);

  // The order matters: _currentTab copies _initialTab during construction, so _initialTab has to
  // be declared first. A later SetInitialTab does not touch _currentTab.
  Tab _initialTab = Tab::NewEmail, _currentTab = _initialTab;
  ui::BoundList<std::shared_ptr<InboxMessageServerData>> _inbox;
  ui::BoundList<PlayerClanSummary> _invites;

  std::vector<TabParts> _tabs;
  Ref<ListView> _inboxList, _inviteList;
  Template<InboxMessage> _inboxMessageItem;
  Template<ClanInviteItem> _clanInviteItem;
  Ref<CDkeyEmailPanel> _cdKeyExchange;
  Ref<SceneObject> _bulkActions;
  Ref<Button> _collectAllButton, _deleteReadButton;
  FIELDS_AND(MailPage, _tabs, _inboxList, _inviteList, _inboxMessageItem, _clanInviteItem,
             _cdKeyExchange, _bulkActions, _collectAllButton, _deleteReadButton)
};

namespace Screens {
inline const ui::ScreenKey MailboxScreen{
    "MailboxScreen", ui::Windows<MailboxWindow>(), {.title = "mail.title", .fullScreen = true}};
}
