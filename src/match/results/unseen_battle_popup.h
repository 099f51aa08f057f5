#pragma once

#include "ui/window.h"

class UserBattleHistorySummary;
namespace HandlerResponses {
struct PastBattle;
struct ReturnedEntry;
}  // namespace HandlerResponses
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

// Tells a player who was gone that his battle has paid nothing.
class LostBattlePopup final : public GameScreen::Window {
 public:
  // The entry is set if the battle has ended without a result, so that the player has it back.
  static void Enqueue(std::optional<HandlerResponses::ReturnedEntry> entry,
                      std::function<void()> seen);

 private:
  void Defaults() override { _returned.resize(2); }
  void Wire(Wiring& w) override;
  void Setup(const std::optional<HandlerResponses::ReturnedEntry>& entry);

  Ref<Text> _story;
  Ref<SceneObject> _tiles;
  std::vector<Ref<ui::RewardTile>> _returned;
  Ref<Button> _okButton;
  FIELDS_AND(GameScreen::Window, _story, _tiles, _returned, _okButton)
};
