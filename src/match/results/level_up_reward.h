#pragma once

#include "engine/world/hook.h"
#include "ui/widget.h"

class BattleResultsWindow;

// Tells the results window that the animation of a new rank, or of a chest, has ended. A tap
// ends it early.
class LevelUpReward final : public ui::Widget {
 public:
  void Finish();
  void PlaySound() { _soundEvent.Raise(); }

 private:
  void Wire(Wiring& w) override;

  Link<BattleResultsWindow> _battleResultsWindow;
  Hook<> _soundEvent;
  bool _rank = false, _chest = false;
  FIELDS(_battleResultsWindow, _soundEvent, _rank, _chest)
};
