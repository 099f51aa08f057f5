#pragma once

#include "ui/window.h"

class UserBattleHistorySummary;
namespace HandlerResponses {
struct PastBattle;
}
namespace ui {
class RewardTile;
}

// How a battle has ended, and what it has paid, for a player who was gone by then. The pay is in
// his profile already.
class UnseenBattlePopup final : public GameScreen::Window {
 public:
  // Shows it when the player rests at home, and then calls `seen`.
  static void Enqueue(HandlerResponses::PastBattle battle, std::function<void()> seen);

 private:
  void Defaults() override { _pay.resize(4); }
  void Wire(Wiring& w) override;
  void Setup(const HandlerResponses::PastBattle& battle);

  Ref<UserBattleHistorySummary> _battle;
  std::vector<Ref<ui::RewardTile>> _pay;
  Ref<Button> _okButton;
  FIELDS_AND(GameScreen::Window, _battle, _pay, _okButton)
};
