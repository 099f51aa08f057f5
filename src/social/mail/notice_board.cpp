/*
 * Decides which notices count as new and when the notice board may open by itself. The lists come
 * from `NoticeDatas` at each call, and a daily gate, shared by the queueing and the check for
 * unseen notices, remembers the last opening.
 */
#include "social/mail/notice_board.h"

#include <algorithm>

#include "app/menus/gate.h"
#include "app/services.h"
#include "social/mail/announcement_controller.h"
#include "social/mail/inbox_message_controller.h"
#include "social/mail/mail.h"
#include "social/mail/window/notice_window.h"
#include "ui/screen_manager.h"

namespace App {
namespace {

bool IsNew(const NewEmailData& notice) {
  if (notice.InboxeData && InboxMessageController::IsInboxSeen(notice.EmailId())) return false;
  // A notice that has been read stays new while its reward is still to be collected.
  return notice.Status() == HandlerResponses::Email::EMAIL_UNREAD ||
         notice.Status() == HandlerResponses::Email::EMAIL_AVAILABLE_REWARD;
}

}  // namespace

GameScreen::Window* NoticeWindow() { return ui::Get<::NoticeWindow>().Get(); }

void QueueNoticeBoard(GameScreen::WindowPriority priority) {
  const Gate gate(kNoticeBoardGate);
  if (!gate.IsOpen()) return;
  // The gate closes in the callback, not at queueing, so the call alone doesn't use up the day.
  // The callback holds its own copy of the gate because it outlives this function.
  ScreenManager()->EnqueueWindow(NoticeWindow(), priority, [gate](auto&) {
    gate.CloseForToday();
    Get<AnnouncementController>().ShowUrgentNews();
  });
}

void ShowNews() { ui::Get<::NoticeWindow>()->ShowNews(); }

void SetUpNotices(const HandlerResponses::Email::UserEmails&) {
  ui::Get<::NoticeWindow>()->ChooseTab();
}

std::vector<NewEmailData> NoticesOfType(int type) {
  std::vector<NewEmailData> notices = NoticeDatas();
  std::erase_if(notices, [&](const NewEmailData& notice) {
    // Inbox messages have no type, so they stay in the result for either type.
    return notice.UserEmailData && notice.Type() != type;
  });
  return notices;
}

bool HasNewNotice(int type) { return std::ranges::any_of(NoticesOfType(type), IsNew); }

bool HasNewNotice() { return HasNewNotice(2) || HasNewNotice(3); }

bool HasUnseenNotice() {
  const DateTime endOfDay = Gate(kNoticeBoardGate).ClosedUntil().value_or(DateTime::Min());
  const auto isUnseen = [&](const NewEmailData& notice) {
    // If the gate is closed until 6 May, 00:00, a notice from 5 May, 10:00 passes, as a day later
    // is past that limit, but one from 4 May, 23:00 doesn't.
    return notice.UserEmailData && IsNew(notice) && notice.StartTime().AddDays(1) > endOfDay;
  };
  return std::ranges::any_of(NoticesOfType(2), isUnseen) ||
         std::ranges::any_of(NoticesOfType(3), isUnseen);
}

}  // namespace App
