#pragma once

#include "match/search/event_join_match_window.h"

// The wait for a battle of the bounty war.
class BountyWarJoinMatchWindow final : public EventJoinMatchWindow {
 public:
  void Show() override;
  void DownloadNeeded() override;
  void DownloadFinished() override;

 private:
  std::string Tip() const override;

  Ref<Text> _titleText, _commanderName;
  Ref<Image> _commander;
  FIELDS_AND(EventJoinMatchWindow, _titleText, _commanderName, _commander)
};

// Asks a player who has equipped nothing from the war's store whether he wants to fight without it.
class BountyWarBattleTipPopup final : public GameScreen::Window {
 private:
  void Wire(Wiring& w) override;
  void GoToStore();
  void GoToBattle();
};
