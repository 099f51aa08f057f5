// Shared objects that are not managers of a feature; managers.h finds those.
#pragma once

#include "core/fwd.h"
#include "ui/fwd.h"

class CurrentPlayingModes;
class GarageControllers;

namespace App {

CurrentPlayingModes& PlayingModes();
LocalizedTextsCommon& CommonLocalizedTexts();

// These belong to the menus, and are null in every other scene.
GameScreen::ScreenManager* ScreenManager();
::GarageControllers* GarageControllers();
::GarageAudio* GarageAudio();

}  // namespace App
