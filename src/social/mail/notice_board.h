// The board that shows the game's notices.
#pragma once

#include "ui/fwd.h"

namespace HandlerResponses::Email {
struct UserEmails;
}

namespace App {

// Whether the board exists. Nothing fetches notices while this is false.
bool IsNoticeBoardAvailable();
GameScreen::Window* NoticeWindow();
void SetUpNotices(const HandlerResponses::Email::UserEmails& notices);
bool HasNewNotice();
bool HasUnreadNotice();

}  // namespace App
