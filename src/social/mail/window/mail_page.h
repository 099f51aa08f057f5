#pragma once

#include "social/mail/new_email_data.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class EmailListItem;
class EmailMessagePanel;

namespace ui {
class ListStatus;
class RedDot;
}  // namespace ui

// What the mailbox and the notice board share: a list of mails, and beside it the one that is open.
class MailPage : public GameScreen::Window {
 protected:
  struct TabParts {
    Ref<Button> button;
    Ref<SceneObject> on;
    Ref<ui::RedDot> alert;
    FIELDS(button, on, alert)
  };

  void OnCreated() override;

  // Opens the mail that was open. Once that is gone, its neighbour, or else the first.
  void ShowMails(std::vector<App::NewEmailData> mails, bool keepsTime);
  void Open(const App::NewEmailData& mail);
  App::NewEmailData ChooseOpen(const std::vector<App::NewEmailData>& mails) const;
  // The page's mails come with this request. Until they do, its status tells of the wait.
  void Await(const TaskPtr<std::shared_ptr<HandlerResponses::Email::UserEmails>>& mails);
  // For a page without mails; `known` tells whether the server has said so.
  void ShowEmpty(bool known, const LocalizationKey& none, std::string_view icon);
  virtual void OnMailExpired() {}
  // When the player has just joined a clan, opens the clan's page. The event is also raised after
  // each connect for a clan that the player already had.
  void PlayerClanChanged();

  ui::BoundList<App::NewEmailData> _mails;
  UniqueId _currentSelected, _ownClan;
  bool _keepsTime = false, _due = false, _failed = false;

  Ref<ListView> _mailList;
  Template<EmailListItem> _emailListItem;
  Ref<EmailMessagePanel> _emailMessagePanel;
  Ref<SceneObject> _emailContentsPanel;
  Ref<ui::ListStatus> _status;
  FIELDS_AND(GameScreen::Window, _mailList, _emailListItem, _emailMessagePanel, _emailContentsPanel,
             _status)
};
