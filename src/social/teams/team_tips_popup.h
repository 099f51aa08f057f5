#pragma once

#include "ui/window.h"

// Tells a player who is kept out of the lobby how long that still lasts.
class TeamTipsPopup final : public GameScreen::Window {
 public:
  void SetupLobbyLobbyBlackList();

 private:
  Ref<Text> _timeText;
  FIELDS_AND(GameScreen::Window, _timeText)
};

// How team battles work, and when they are open today.
class TeamBattleExplainTipPopup final : public GameScreen::Window {
 public:
  void Show() override;

 private:
  Ref<Text> _inProgressTimeText;
  LocalizationKey _inProgressTimeKey1 = "modes.onePeriod", _inProgressTimeKey2 = "modes.twoPeriods";
  FIELDS_AND(GameScreen::Window, _inProgressTimeText, _inProgressTimeKey1, _inProgressTimeKey2)
};

// Tells that team battles have opened, and leads there.
class TeamBattleTipPopup final : public GameScreen::Window {
 public:
  // The setting that holds the start of the period that the player has been told of.
  static std::string ShownKey(UniqueId publicId) { return publicId.ToString() + "TeamPopup"; }

  void Show() override;
  void GoToButton();

 private:
  void Wire(Wiring& w) override;

  Ref<Text> _titleText, _inProgressTimeText;
  LocalizationKey _titleKey1 = "team.tipTitle", _titleKey2 = "modes.teamMatch",
                  _inProgressTimeKey1 = "modes.onePeriod", _inProgressTimeKey2 = "modes.twoPeriods";
  FIELDS_AND(GameScreen::Window, _titleText, _inProgressTimeText, _titleKey1, _titleKey2,
             _inProgressTimeKey1, _inProgressTimeKey2)
};
