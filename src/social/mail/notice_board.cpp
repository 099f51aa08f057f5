#include "social/mail/notice_board.h"

#include "engine/base/pending.h"

namespace App {

using engine::Pending;

bool IsNoticeBoardAvailable() {
  Pending("the notice board");
  return {};
}

GameScreen::Window* NoticeWindow() {
  Pending("the notice board");
  return {};
}

void SetUpNotices(const HandlerResponses::Email::UserEmails& notices) {
  Pending("the notice board");
}

bool HasNewNotice() {
  Pending("the notice board");
  return {};
}

bool HasUnreadNotice() {
  Pending("the notice board");
  return {};
}

}  // namespace App
