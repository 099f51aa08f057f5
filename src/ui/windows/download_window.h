#pragma once

#include "ui/window.h"

// Shown while the bundle of a tank or a drone is fetched.
class DownloadWindow final : public GameScreen::Window {
 public:
  enum class DownloadType { Tank, Drone };

  // The window stays in the state `Appearing`, and never raises that it has opened.
  void Show() override;
  void SetType(DownloadType type);
  // In bytes.
  void UpdateProgress(int64_t downloaded, int64_t toDownload);
  // Whether the window blocks everything behind it.
  void DownloadRequired(bool required);

 private:
  void Wire(Wiring& w) override;

  Ref<Text> _downloadStatus;
  Ref<Slider> _progressBar;
  Ref<Text> _tankLoadTitleGo, _droneLoadTitleGo;
  FIELDS_AND(GameScreen::Window, _downloadStatus, _progressBar, _tankLoadTitleGo, _droneLoadTitleGo)
};
