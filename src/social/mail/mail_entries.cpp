#include "social/mail/mail_entries.h"

#include "engine/base/pending.h"

bool App::IsMailboxAvailable() {
  Pending("the mail");
  return false;
}

void App::ShowMailbox() { Pending("the mail"); }

GameScreen::Window* App::ArchiveRelatedPopup() {
  Pending("the mail");
  return nullptr;
}
