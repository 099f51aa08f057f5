/*
 * Runs a board with three tabs: two show notices picked by the type numbers 2 and 3, the third
 * shows announcements. Refresh rebuilds the view from the app's stored data and _currentTab.
 * Changes to the mails only set _due, which OnFrame turns into a Refresh, while switching tabs
 * refreshes at once. RefreshNoticeTask asks the server again, after a sync, on a retry, or when
 * the board opens without known notices.
 */
#include "social/mail/window/notice_window.h"

#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/localization/time_localization.h"
#include "social/mail/announcement_controller.h"
#include "social/mail/inbox_message_controller.h"
#include "social/mail/mail.h"
#include "social/mail/notice_board.h"
#include "social/mail/window/announcement_item.h"
#include "social/mail/window/email_message_panel.h"
#include "ui/garage_audio.h"
#include "ui/kit/list_status.h"
#include "ui/kit/marks.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(NoticeWindow);

// One entry for each value of Tab, because the tab's number is used as the index into _tabs.
void NoticeWindow::Defaults() { _tabs.resize(3); }

void NoticeWindow::Wire(Wiring& w) {
  // The handlers capture i by value, since they run long after the loop has ended.
  for (int i = 0; i < std::ssize(_tabs); ++i)
    w.Click(_tabs[i].button, [this, i] { ActivateTab(static_cast<Tab>(i)); });
  w.On(_status->RetryTapped, &NoticeWindow::RefreshNoticeTask);
}

void NoticeWindow::OnCreated() {
  MailPage::OnCreated();
  _news.Bind(_newsList, _announcementItem, &AnnouncementItem::Setup);
  _news.sizeOf = [this](const Announcement& news) { return _announcementItem->HeightFor(news); };
  App::UpdateEmailNotificationAction().Bind(this, [this] { _due = true; });
  App::UpdateDeletedEmails().Bind(this, [this] { _due = true; });
  // A sync is ignored while the board is hidden; Show sends the request itself if the notices are
  // still unknown by then.
  App::ServerSyncDone().Bind(this, [this] {
    if (ActiveInHierarchy()) RefreshNoticeTask();
  });
}

void NoticeWindow::RefreshNoticeTask() { Await(App::GetMetagameHandlerClient().GetNoticeEmails()); }

// New event notices win over new service notices. For example, with old events and one new service
// notice the board opens on NewEmail; with nothing new it opens on _initialTab if there are
// events, otherwise on NewEmail.
void NoticeWindow::ChooseTab() {
  _due = true;
  if (ActiveInHierarchy()) return;  // Must not disturb the player's reading.
  const bool newEvent = App::HasNewNotice(2), newService = App::HasNewNotice(3);
  const bool hasEvents = !App::NoticesOfType(2).empty();
  _currentTab = newEvent     ? Tab::Invites
                : newService ? Tab::NewEmail
                : hasEvents  ? _initialTab
                             : Tab::NewEmail;
}

void NoticeWindow::Show() {
  Window::Show();
  _sevrerTime->SetText(Utils::DayText(App::ServerTime()));
  ActivateTab(_currentTab);
  // Notices that are already known are not requested again, and without a connection no request is
  // sent.
  if (!App::KnowsNotices() && App::IsMetagameConnected()) RefreshNoticeTask();
  App::Get<InboxMessageController>().CheckForNewInboxes();
}

void NoticeWindow::ActivateTab(Tab tab) {
  ui::Sounds().PlayTabsAndJoinButtons();
  _currentTab = tab;
  // Each tab opens its first notice, though the messages of the inbox are in both.
  _currentSelected = {};
  _mails.SetRows({});
  Refresh();
}

void NoticeWindow::OnFrame() {
  // The mark is cleared before Refresh runs, so one set during the refresh is kept for the next
  // frame.
  if (std::exchange(_due, false)) Refresh();
}

void NoticeWindow::Refresh() {
  for (int i = 0; i < std::ssize(_tabs); ++i)
    _tabs[i].on->SetActive(static_cast<Tab>(i) == _currentTab);
  _tabs[0].alert->Show(App::HasNewNotice(2));
  _tabs[1].alert->Show(App::HasNewNotice(3));
  const std::vector<Announcement> news = App::Get<AnnouncementController>().GetAnnouncements();
  _tabs[2].button->SetActive(!news.empty());
  if (news.empty() && _currentTab == Tab::News) _currentTab = Tab::Invites;

  const bool showsNews = _currentTab == Tab::News;
  _newsList->SetActive(showsNews);
  if (showsNews) {
    // The news replaces the mail contents, so the panel of the opened mail has to go before the
    // rows are set.
    _emailContentsPanel->SetActive(false);
    _news.SetRows(news);
    return _status->Hide();
  }
  std::vector<App::NewEmailData> notices = App::NoticesOfType(_currentTab == Tab::Invites ? 2 : 3);
  // The messages of the inbox wait for the notices, which stand above them.
  if (!App::KnowsNotices() && !_failed) notices.clear();
  // Has to be read before the next line, which moves the notices away.
  const bool isEmpty = notices.empty();
  ShowMails(std::move(notices), false);
  if (isEmpty)
    ShowEmpty(App::KnowsNotices(), "notice.none", "bell");
  else
    _status->Hide();
}
