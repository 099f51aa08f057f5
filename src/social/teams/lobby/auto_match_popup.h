#pragma once

#include <functional>

#include "engine/time/date_time.h"
#include "metagame/records/parties/team_party.h"
#include "ui/screens/dismiss_guard.h"
#include "ui/window.h"

// The countdown before a team's battle. Nobody can leave it but by its button, which stops it for
// the whole team. It also goes when the team has gone, and when the battle does not come.
class AutoMatchPopup final : public GameScreen::Window {
 public:
  void Setup(const TeamBattleParty::AutoMatch& match, std::function<void()> finished);
  void Show() override;
  void Dismiss() override;
  void CancelMatch();
  void Close();

 private:
  static constexpr double kLongestWait = 10;

  void Wire(Wiring& w) override;
  void OnFrame() override;

  DateTime _endTime;
  std::function<void()> _startMatchAction;
  bool _finished = false;
  GameScreen::DismissGuard _guard;

  Ref<Text> _descriptionText;
  Ref<Button> _cancelButton;
  FIELDS_AND(GameScreen::Window, _descriptionText, _cancelButton)
};
