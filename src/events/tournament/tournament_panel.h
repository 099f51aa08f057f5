/*
 * Declares the panel that shows one tournament at a time and carries out what its button offers.
 * The id, the definition and the state are set together by `Setup`, and the remaining methods work
 * from them. The state decides which parts are visible and what the button says. Others learn of a
 * begun run or a collected prize through `EventTournamentAction`, which carries the tournament's
 * id, so that the list can refresh the right cell.
 */
#pragma once

#include "engine/world/event.h"
#include "events/tournament/tournament_standing.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class DynamicTournamentProgress;
class TournamentButton;
class TournamentRewardPanel;
class TournamentTrack;

// The level selection's panel of one tournament: how the player's run stands, and what it can
// bring. Its button, which lies beside the troop, does what is next.
class TournamentPanel final : public ui::Widget {
 public:
  // After a run has begun, and after its prize has been collected.
  Event<UniqueId> EventTournamentAction;

  // ---- What it shows (tournament_panel.cpp).
  void Setup(UniqueId tournament);
  // Reads the state and the record again, so it is the call to make after either has changed.
  void Refresh() { Setup(_currentTournament); }
  // A refresh with the sound of going back.
  void RefreshButton();
  // Before the first `Setup`.
  void SetButton(const Ref<TournamentButton>& button) { _challengeButton = button; }
  // Only sets whether the button can be pressed. The next `Setup` overrides it, depending on
  // whether the player's runs are known.
  void UpdateBattleState(bool enabled);
  UniqueId GetCurrentTournament() const { return _currentTournament; }
  // The state as of the last `Setup`; it doesn't follow the profile by itself.
  TournamentState State() const { return _state; }
  // What its two prizes hold.
  void MinWins() { OpenPreview(false); }
  void MaxWins() { OpenPreview(true); }

  // ---- What it does (tournament_actions.cpp).
  void ButtonPressed();
  void ShowReward() { CollectRewards(); }
  void FindMatch();
  static void ShowRewards(const HandlerResponses::TournamentChestRewards& rewards);

 private:
  // One line of prizes: the wins it takes, and the coins and cards it brings.
  struct PrizeLine {
    Ref<SceneObject> panel;
    Ref<Text> wins, soft, cards;
    FIELDS(panel, wins, soft, cards)
  };

  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void ShowRun(int wins, int loses);
  void ShowLock();
  void ShowEntry();
  void ShowTip();
  void ShowPrizes(int wins);
  static void ShowPrize(const PrizeLine& line, int wins,
                        const HandlerResponses::TournamentReward& reward);
  void OpenPreview(bool full);

  void Enter();
  void SendEntry();
  void CheckAndFindMatch();
  void CollectRewards();
  Routine LateShowRewards(std::shared_ptr<HandlerResponses::TournamentChestRewards> rewards);

  UniqueId _currentTournament;
  // Null before the first `Setup` and after one with an unknown id.
  Def<TournamentData> _tournamentData;
  // Starts as `Locked`, so a first `Setup` with a waiting reward counts as a change and plays its
  // sound.
  TournamentState _state = TournamentState::Locked;
  Ref<TournamentButton> _challengeButton;

  Ref<Text> _tournamentTitle, _tournamentProgress, _MaxProgressText, _tournamentLoses,
      _nextResetLabel, _tipText;
  Ref<Slider> _progressSlider, _losesSlider;
  Ref<DynamicTournamentProgress> _wins, _loses;
  Ref<TournamentTrack> _track;
  Ref<Button> _GarageButton, _selectNoMedal;
  // The prize already secured and the one to play for. Before the first is secured, only
  // `_nextPrize` is shown.
  PrizeLine _currentPrize, _nextPrize;
  Ref<SceneObject> _lockContent;
  Ref<TournamentRewardPanel> _rewardPanel;
  LocalizationKey _tournamentLosesKey = "tournament.loses", _nextResetInKey = "tournament.freeIn",
                  _freeBattleKey = "tournament.tipFree", _unlockTankBattleK = "tournament.tipTanks",
                  _winsKey = "tournament.winsOf", _leavePartyKey = "tournament.leaveParty",
                  _unavailableTip = "levelSelect.cardTooHigh";
  FIELDS(_tournamentTitle, _tournamentProgress, _MaxProgressText, _tournamentLoses, _nextResetLabel,
         _tipText, _progressSlider, _losesSlider, _wins, _loses, _track, _GarageButton,
         _selectNoMedal, _currentPrize, _nextPrize, _lockContent, _rewardPanel, _tournamentLosesKey,
         _nextResetInKey, _freeBattleKey, _unlockTankBattleK, _winsKey, _leavePartyKey,
         _unavailableTip)
};
