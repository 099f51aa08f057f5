/*
 * Declares the window for joining or leaving a clan war. Public calls set the page up and take the
 * press, while the private ones switch between the registered and the not registered state and
 * fade the rank label.
 */
#pragma once

#include "platform/localization/localization_key.h"
#include "ui/window.h"

class ClanBadge;
class ClanWarChestDetails;

// Where the clan signs up for the next war, a page of the clan's page. Its leader and the deputies
// decide.
class ClanWarJoinPopUp final : public GameScreen::Window {
 public:
  void Show() override;
  void Setup();
  void PressedJoin();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void SetParticipationState(bool participate);
  void Participate(bool participates);
  void ShowInsufficientRankLabel();
  Routine FadeRankLabel();
  void Leave();

  // Handle for a running label animation. It is runtime state, so it is missing from FIELDS_AND,
  // which lists the references and keys.
  RoutineHandle _animatingRankLabel;

  Ref<ClanBadge> _clanBadge;
  Ref<Text> _clanName, _remainingTime, _leavePenalty, _insufficientRank, _joinText;
  Ref<Button> _joinButton;
  Ref<SceneObject> _registered, _notRegistered;
  Ref<ClanWarChestDetails> _bigChest, _smallChest;
  // These are localisation keys, not finished texts. The enabled key names joining and the
  // disabled one leaving.
  LocalizationKey _enabledJoinKey = "clanWar.join", _disabledJoinKey = "clanWar.leave",
                  _leavePenaltyKey = "clanWar.leavePenalty",
                  _leaveQuestionKey = "clanWar.leaveQuestion", _failedKey = "clanWar.joinFailed";
  FIELDS_AND(GameScreen::Window, _clanBadge, _clanName, _remainingTime, _leavePenalty,
             _insufficientRank, _joinText, _joinButton, _registered, _notRegistered, _bigChest,
             _smallChest, _enabledJoinKey, _disabledJoinKey, _leavePenaltyKey, _leaveQuestionKey,
             _failedKey)
};
