#pragma once

#include "core/definitions/def.h"
#include "core/types/game_mode.h"
#include "data/fwd.h"
#include "ui/screens/dismiss_guard.h"
#include "ui/window.h"

// The base of the windows in which the player waits for a battle. While one is shown, no screen can
// be left by the back button or the back key.
class IDownloadMapHandler : public GameScreen::Window {
 public:
  // The waiting window that is open now, or null.
  static IDownloadMapHandler* Current();
  // Lays the mode's waiting window over the top screen, unless one is open.
  static void Open(TankNetwork::GameMode mode);
  static void CloseCurrent();

  void Show() override;

  // Presents the battle that has been found. The room is joined when this routine has ended.
  virtual Routine Reveal(Def<PlayData> play) = 0;
  // Whether a single battle is searched again after its map had to be downloaded.
  virtual bool Rematch() const { return false; }
  virtual void DownloadNeeded() = 0;
  virtual void DownloadFinished() = 0;
  // In bytes.
  virtual void UpdateProgress(int64_t downloaded, int64_t toDownload) = 0;

 private:
  GameScreen::DismissGuard _guard;
};
