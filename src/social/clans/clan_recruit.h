// The clan that is suggested to a player who has none.
#pragma once

#include "engine/world/event.h"
#include "ui/fwd.h"

namespace App {

Event<>& RecruitClansUpdated();
// The popup, filled with the suggested clan; null while none is suggested.
GameScreen::Window* ClanRecruitPopup();

}  // namespace App
