// What the application lays over every scene.
#pragma once

#include <string_view>

#include "core/fwd.h"

namespace App {

SceneObject& OverlayCanvas();

void ShowMessage(std::string_view text);
void ShowWarningMessage(std::string_view text);
void ShowErrorMessage(std::string_view text);

// Shows "please wait". The screen disappears a second after the last call.
void ShowLoadingScreen(std::string_view text);
void HideLoadingScreen(std::string_view text);
// The same for windows, with a screen of its own that disappears at once.
void ShowUILoadingScreen(std::string_view text);
void HideUILoadingScreen();

// The step of the connect that is under way, from 1 to 3; else 0.
int Connecting();
// Keeps the connecting screen out of sight, until the connect ends or fails.
void SetConnectSilent(bool silent);

// Which panel tells why the player is not signed in.
bool ConnectionError();
bool ForceUpdate();
bool Maintenance();
bool Banned();

}  // namespace App
