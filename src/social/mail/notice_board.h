// The board that shows the game's notices.
#pragma once

#include <string_view>
#include <vector>

#include "social/mail/new_email_data.h"
#include "ui/fwd.h"
#include "ui/screens/window_priority.h"

namespace App {

// The board opens by itself once a day at most, be it for new notices or for its news.
constexpr std::string_view kNoticeBoardGate = "NoticePopup";
// Whether there is an unread notice that arrived after the last day on which the board opened by
// itself. Older notices count as seen, and messages of the inbox don't open it.
bool HasUnseenNotice();

constexpr bool IsNoticeBoardAvailable() { return true; }
GameScreen::Window* NoticeWindow();
// Has the board open by itself, unless it has done so today.
void QueueNoticeBoard(GameScreen::WindowPriority priority);
// Opens the tab with the news.
void ShowNews();
void SetUpNotices(const HandlerResponses::Email::UserEmails& notices);

// The notices of type 2 (events) or 3 (service), the newest first, and then the messages of the
// inbox.
std::vector<NewEmailData> NoticesOfType(int type);
bool HasNewNotice(int type);
bool HasNewNotice();

}  // namespace App
