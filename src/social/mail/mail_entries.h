// The ways from the side bar and the settings into the mailbox and the community's popups.
#pragma once

#include "ui/fwd.h"

namespace App {

constexpr bool IsMailboxAvailable() { return true; }
// Shows the mailbox on its tab of mails.
void ShowMailbox();
GameScreen::Window* ArchiveRelatedPopup();

}  // namespace App
