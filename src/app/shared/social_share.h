#pragma once

#include <functional>
#include <string>

#include "app/managers.h"

// The device's share sheet; a service. A computer has none, so by itself this puts a text into the
// clipboard, and tells the player so, or where a file lies.
class ShareSheet {
 public:
  virtual ~ShareSheet() = default;
  virtual void ShareText(const std::string& text, const std::string& url);
  virtual void ShareFile(const std::string& path);
};

// Takes pictures of the screen; a service. By itself it takes none.
class ScreenshotManager {
 public:
  virtual ~ScreenshotManager() = default;
  virtual void Capture() {}
  // With the path of the picture's file; empty if it could not be stored.
  Event<const std::string&> CaptureFinished;
};

// Shares an invitation to the game, or a picture of the garage.
class SocialShare final : public Component {
 public:
  void TakeScreenshot();
  // Once the window that asked for it has gone.
  void TakeScreenshotSoon();
  void ShareUrl();

 private:
  void OnStart() override;
  void ShareScreenshot(const std::string& path);
};

// Opens the device's page with the settings of this application. Devices like this one have none.
namespace OpenSettingsBinding {
inline void OpenSettings() {}
}  // namespace OpenSettingsBinding

// The link through which the device has opened the game. Devices like this one read none; what the
// link service delivers is `CrashlyticsInit::GetDeepLink`.
namespace ProcessDeepLink {
inline std::string GetUrlString() { return ""; }
}  // namespace ProcessDeepLink

// Asks for the right to use the camera. Devices like this one need none, so it is always given.
class CameraAuthorization final : public Component {
 public:
  Event<> Authorized, Rejected;

  void CheckPermission() { CallAuthorizedCallback(); }
  void CallAuthorizedCallback() { Authorized.Raise(); }
  void CallRejectedCallback() { Rejected.Raise(); }
};
