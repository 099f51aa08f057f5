// The board that shows the game's notices.
#pragma once

#include <vector>

#include "social/mail/new_email_data.h"
#include "ui/fwd.h"

namespace App {

constexpr bool IsNoticeBoardAvailable() { return true; }
GameScreen::Window* NoticeWindow();
// Turns the board to its news.
void ShowNews();
void SetUpNotices(const HandlerResponses::Email::UserEmails& notices);

// Of the type 2, for events, or 3, for the service; the newest first.
std::vector<NewEmailData> NoticesOfType(int type);
bool HasNewNotice(int type);
bool HasNewNotice();
inline bool HasUnreadNotice() { return HasNewNotice(); }

}  // namespace App
