#pragma once

#include "match/hud/hud_panel.h"
#include "platform/localization/localization_key.h"

// The match's clock with its last seconds, and the buttons for the scoreboard and the chat.
class GameTimePanel final : public HudPanel {
 public:
  Event<> ScorePressed, ChatPressed;

  void Show(bool withButtons);
  void ShowTime(int seconds);
  // Called for each of the last seconds.
  void ShowAlert(int seconds);
  // `share` is the part of the waiting time that is left. At 0 the player may use the chat again.
  void ShowChatCoolDown(float share);
  const Text& Clock() const { return *_gameTime; }
  Button& ScoreButton() const;
  Button& ChatButton() const;

 private:
  void Wire(Wiring& w) override;

  Ref<Text> _gameTime, _gameTimeAlert, _gameTimeAlertLabel;
  Ref<Animator> _gameTimeAnimator;
  Ref<Button> _gameTimeScoreButton, _gameTimeChatButton;
  Ref<Image> _blockChatButton;
  FIELDS(_gameTime, _gameTimeAlert, _gameTimeAlertLabel, _gameTimeAnimator, _gameTimeScoreButton,
         _gameTimeChatButton, _blockChatButton)
};

// How long the server takes to answer.
class NetworkStatusPanel final : public HudPanel {
 public:
  void SetPing(int milliseconds);

 private:
  void OnCreated() override;

  Ref<Text> _pingText;
  Ref<Image> _networkStatus;
  LocalizationKey _msString = "hud.ms";
  int _shown = -1;
  FIELDS(_pingText, _networkStatus, _msString)
};
