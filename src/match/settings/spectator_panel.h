#pragma once

#include "battle/fwd.h"
#include "ui/widget.h"

class SpectatorController;

// For a player who is out of the match: shows whom he watches, and buttons to watch the others.
class SpectatorPanel final : public ui::Widget {
 public:
  void Begin();
  void StopSpectating();
  void MoveToNextSpectator();
  void MoveToPrevSpectator();

 private:
  void Wire(Wiring& w) override;
  void SpectatorUpdated(TankController& spectatedTank);

  Ref<SpectatorController> _spectatorController;
  Ref<Text> _spectatingNickname;
  FIELDS(_spectatingNickname)
};
