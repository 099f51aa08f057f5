/*
 * Opens the mailbox screen, with its tab of mails chosen before the screen is shown, and hands out
 * the archive popup.
 */
#include "social/mail/mail_entries.h"

#include "app/services.h"
#include "social/mail/window/announcement_item.h"
#include "social/mail/window/mailbox_window.h"
#include "ui/screen_manager.h"

void App::ShowMailbox() {
  ui::Get<MailboxWindow>()->SetTab(MailboxWindow::Tab::NewEmail);
  ScreenManager()->ShowScreen(Screens::MailboxScreen);
}

GameScreen::Window* App::ArchiveRelatedPopup() { return ui::Get<::ArchiveRelatedPopup>().Get(); }
