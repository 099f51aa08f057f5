/*
 * Keeps a list of mails and the open mail beside it in step while the list changes. ShowMails
 * picks the mail to open, replaces the rows and passes the mail to Open, which fills the panel,
 * moves the highlight and marks it read. _currentSelected carries the choice from one refresh to
 * the next, and _due asks the derived window to redraw.
 */
#include "social/mail/window/mail_page.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "profile/local_profile.h"
#include "social/clans/clan_recruit.h"
#include "social/mail/mail.h"
#include "social/mail/window/email_list_item.h"
#include "social/mail/window/email_message_panel.h"
#include "ui/kit/list_status.h"
#include "ui/screen_manager.h"

void MailPage::OnCreated() {
  Window::OnCreated();
  _mails.Bind(
      _mailList, _emailListItem, [this](EmailListItem& cell, const App::NewEmailData& mail) {
        cell._isEmail = _keepsTime;
        cell.Setup(mail, _currentSelected);
        // A cell can be filled again for another mail, and would otherwise keep its earlier
        // handlers as well.
        cell.SelectedAction.RemoveAll(this);
        cell.SelectedAction.Bind(
            this, [this](EmailListItem& item) { Open(App::NewEmailData(item.UserEmail())); });
        cell.ExpireAction.RemoveAll(this);
        cell.ExpireAction.Bind(this, [this] { OnMailExpired(); });
      });
  _mails.sizeOf = [](const App::NewEmailData&) { return EmailListItem::kHeight; };
  _mails.idOf = &App::NewEmailData::EmailId;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    _ownClan = profile.ClanId();
    profile.ClanChanged.Bind(this, &MailPage::PlayerClanChanged);
  });
}

void MailPage::Await(const TaskPtr<std::shared_ptr<HandlerResponses::Email::UserEmails>>& mails) {
  using Answer = std::shared_ptr<HandlerResponses::Email::UserEmails>;
  _failed = false;
  _due = true;
  mails->OnFinished(this, [this](Framework::Task<Answer>& ended) {
    // A null answer counts as failed, which ShowEmpty turns into the failure notice as long as the
    // mails aren't known.
    _failed = !ended.ResultOr(nullptr);
    _due = true;
  });
}

void MailPage::ShowEmpty(bool known, const LocalizationKey& none, std::string_view icon) {
  if (known)
    _status->ShowEmpty(none, icon);
  else
    _failed ? _status->ShowFailed() : _status->ShowWaiting();
}

void MailPage::PlayerClanChanged() {
  const UniqueId clan = App::UserProfile().ClanId();
  // From no clan to a clan is a join, and so is a change of clan. The same clan again, or leaving
  // one, is not.
  const bool hasJoined = !clan.IsEmpty() && clan != _ownClan;
  // Stored even while the page is hidden, so that a join made elsewhere doesn't open the clan's
  // page later.
  _ownClan = clan;
  if (!ActiveInHierarchy() || !hasJoined) return;
  App::ScreenManager()->Close(this);
  App::OpenNewClan();
}

void MailPage::ShowMails(std::vector<App::NewEmailData> mails, bool keepsTime) {
  _keepsTime = keepsTime;
  _emailContentsPanel->SetActive(!mails.empty());
  // Chosen before SetRows, because ChooseOpen needs the old rows to find the neighbours.
  const App::NewEmailData shown = ChooseOpen(mails);
  _mails.SetRows(std::move(mails));
  if (shown.HasEmail()) Open(shown);
}

App::NewEmailData MailPage::ChooseOpen(const std::vector<App::NewEmailData>& mails) const {
  const auto& rows = _mails.Rows();
  const auto find = [](const auto& list, UniqueId id) {
    return std::ranges::find(list, id, &App::NewEmailData::EmailId);
  };
  // With rows A, B, C, D and B open, a new list A, C, D opens C. If only A is left, the search
  // forward finds nothing and the one backward finds A.
  const auto open = find(rows, _currentSelected);
  auto shown = find(mails, _currentSelected);
  for (auto row = open; shown == mails.end() && row != rows.end(); ++row)
    shown = find(mails, row->EmailId());
  for (auto row = open; shown == mails.end() && row != rows.begin();)
    shown = find(mails, (--row)->EmailId());
  if (shown == mails.end()) shown = mails.begin();
  return mails.empty() ? App::NewEmailData() : *shown;
}

void MailPage::Open(const App::NewEmailData& mail) {
  _currentSelected = mail.EmailId();
  _emailMessagePanel->Setup(mail);
  // Covers the cells now in use. The others learn the selection from _currentSelected when they
  // are filled.
  for (ListCell* cell : _mailList->ActiveCells()) {
    auto& item = static_cast<EmailListItem&>(*cell);
    item.SetSelected(item.UserEmail().EmailId() == _currentSelected);
  }
  EmailListItem::MarkRead(mail);
}
