/*
 * Fetches shared objects from the service registry or from their own Instance(). The garage's
 * audio is asked for only while the garage controllers exist, and is null otherwise.
 */
#include "app/services.h"

#include "data/modes/playing_modes.h"
#include "garage/garage_controllers.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/texts/localized_texts_common.h"

namespace App {

CurrentPlayingModes& PlayingModes() { return Service<CurrentPlayingModes>(); }
LocalizedTextsCommon& CommonLocalizedTexts() { return LocalizedTextsCommon::Instance(); }

GameScreen::ScreenManager* ScreenManager() { return GameScreen::ScreenManager::Instance(); }
::GarageControllers* GarageControllers() { return ::GarageControllers::Instance(); }
::GarageAudio* GarageAudio() { return GarageControllers() ? ::GarageAudio::Instance() : nullptr; }

}  // namespace App
