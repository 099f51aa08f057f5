/*
 * Shows one tournament in detail: the run so far, the prizes within reach and what the button
 * offers next. `Setup` is the centre: it reads the definition, the state and the record, hides the
 * parts that depend on the state, and then lets `ShowLock`, `ShowEntry` or `ShowPrizes` turn on
 * those that fit. `Refresh` repeats this for the same tournament, and the end of the countdown
 * uses it too. The button is set from outside and may be absent, so it is tested before each use.
 */
#include "events/tournament/tournament_panel.h"

#include "app/services.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "core/text/time_texts.h"
#include "data/catalogue.h"
#include "data/competitions/tournament_data.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/tournament/challenge_preview_popup.h"
#include "events/tournament/tournament_button.h"
#include "events/tournament/tournament_list.h"
#include "events/tournament/tournament_reward_panel.h"
#include "events/tournament/tournament_track.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/troop/troop_screens.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TournamentPanel);

void TournamentPanel::Wire(Wiring& w) {
  w.Control("MinPrize", &TournamentPanel::MinWins);
  w.Control("MaxPrize", &TournamentPanel::MaxWins);
  w.Click(_GarageButton, [] { App::ShowTankStore(); });
  // The list is looked up at the click, not when the panel is wired.
  w.Click(_selectNoMedal,
          [] { ui::Get<LevelSelectController>()->tournamentList().SetSelectTournament(); });
  w.StartsHidden(_rewardPanel, _GarageButton, _selectNoMedal);
}

void TournamentPanel::OnEnabled() { ShowTip(); }

void TournamentPanel::ShowTip() {
  // The tip depends on this fixed tier, not on the tournament that is shown.
  constexpr int kTierOfTip = 2;
  _tipText->SetText(
      (Tournaments::HasAnyTankOfTier(kTierOfTip) ? _freeBattleKey : _unlockTankBattleK)
          .GetLocalized());
}

// `Setup` shows it again if the reward is still to be collected.
void TournamentPanel::OnDisabled() { _rewardPanel->SetActive(false); }

void TournamentPanel::RefreshButton() {
  Refresh();
  ui::Sounds().PlayBackWithoutAnimation();
}

void TournamentPanel::UpdateBattleState(bool enabled) {
  if (_challengeButton) _challengeButton->SetInteractable(enabled);
}

void TournamentPanel::Setup(UniqueId tournament) {
  using enum TournamentState;
  _currentTournament = tournament;
  _tournamentData = Catalogue::Current().tournaments.Get(tournament);
  // For an id that the catalogue doesn't know, the panel keeps its former look, but
  // `_currentTournament` has already changed.
  if (!_tournamentData) return;
  // The former state is kept to tell a run that has just ended from a mere refresh; see the sound
  // below.
  const TournamentState before = std::exchange(_state, Tournaments::StateOf(*_tournamentData));
  const auto* record = Tournaments::RecordOf(tournament);
  // In the two excluded states there may be no record, so wins and losses count as 0. In the other
  // states the record is read without a test, so `StateOf` must give them only if one exists.
  const bool isRunning = _state != Locked && _state != CanEnter;
  const int wins = isRunning ? record->currentWins : 0;
  const int loses = isRunning ? record->currentLoses : 0;

  _tournamentTitle->SetText(_tournamentData->Title());
  ShowRun(wins, loses);
  // The label is shared by all tournaments. A countdown left from the one shown before would go on
  // writing its time here.
  ui::StopCountdown(_nextResetLabel);
  for (SceneObject* part :
       {&_GarageButton->Object(), &_selectNoMedal->Object(), &_nextResetLabel->Object(),
        _currentPrize.panel.Get(), _nextPrize.panel.Get()})
    part->SetActive(false);
  if (_challengeButton) _challengeButton->SetActive(_state != Locked);
  // After a connect, the player's runs are unknown for a moment. The button is disabled so that he
  // can't enter a second time.
  UpdateBattleState(App::UserProfile().Tournaments() != nullptr);
  if (_state == Locked) ShowLock();
  if (_state == CanEnter) ShowEntry();
  ShowTip();
  if (_state == InTournament && _challengeButton) _challengeButton->ShowBattle();
  if (_state == RequiredTankNeeded && _challengeButton)
    _challengeButton->ShowGarage(_tournamentData->Tier());
  if (_state == InTournament || _state == RequiredTankNeeded) ShowPrizes(wins);
  // Has to follow `ShowPrizes`, as it fills the place of the prizes when neither line is shown:
  // when locked, before entry and while a reward waits.
  _lockContent->SetActive(!_currentPrize.panel->ActiveSelf() && !_nextPrize.panel->ActiveSelf());

  _rewardPanel->SetActive(_state == RewardCollect);
  if (_state != RewardCollect) return;
  // Only on the change into this state, so that repeated refreshes stay silent.
  if (before != RewardCollect) ui::Sounds().PlayChestOpeningSimpleCard();
  _rewardPanel->Setup(*_tournamentData, wins, loses);
  if (_challengeButton) _challengeButton->ShowCollect(wins >= _tournamentData->MinWins());
}

void TournamentPanel::ShowRun(int wins, int loses) {
  const int winsNeeded = _tournamentData->WinsNeeded(), maxLoses = _tournamentData->MaxLoses();
  _track->Show(wins, loses, winsNeeded, maxLoses);
  _progressSlider->SetRange(0, winsNeeded);
  _progressSlider->SetValue(wins);
  _losesSlider->SetRange(0, maxLoses);
  _losesSlider->SetValue(loses);
  // Marks the ticks that bring a prize: the smallest number of wins with a reward, and the full
  // number. The losses have one mark, at the loss that ends the run.
  _wins->Init(winsNeeded, {_tournamentData->MinWins(), winsNeeded});
  _loses->Init(maxLoses, {maxLoses});
  _tournamentProgress->SetText(std::to_string(wins));
  _MaxProgressText->SetText(fmt::format("/{}", winsNeeded));
  _tournamentLoses->SetText(_tournamentLosesKey.GetLocalized(loses, maxLoses));
}

void TournamentPanel::ShowLock() {
  const bool hasTank = Tournaments::HasAnyTankOfTier(_tournamentData->Tier());
  // The tank comes first: while it is missing, the button leads to the store. Once the player has
  // one, the other button leads to a medal still to be won.
  _selectNoMedal->SetActive(hasTank);
  _GarageButton->SetActive(!hasTank);
}

void TournamentPanel::ShowEntry() {
  const int price = Tournaments::EntryPriceOf(*_tournamentData);
  if (_challengeButton) _challengeButton->ShowEntry(price);
  // A free entry has nothing to wait for, so the countdown stays hidden.
  if (price == 0) return;
  _nextResetLabel->SetActive(true);
  const auto* record = Tournaments::RecordOf(_currentTournament);
  // Counts to the last free entry plus the waiting time: played at 10:00 with a wait of 8 hours,
  // it ends at 18:00. `Refresh` then asks for the price again.
  ui::StartCountdown(_nextResetLabel,
                     *record->lastFreeTournamentPlayedDate + _tournamentData->FreeWaitTime(),
                     {.format =
                          [this](TimeSpan left) {
                            return _nextResetInKey.GetLocalized(Utils::FormatTimeSpanShorter(left));
                          },
                      .ended = [this] { Refresh(); }});
}

void TournamentPanel::ShowPrizes(int wins) {
  // With prizes at 4 and 8 wins, a run with 3 wins shows only the prize for 4 as the next one.
  // With 5 wins, the prize for 4 is the current one and the prize for 8 the next.
  const bool secured = wins >= _tournamentData->MinWins();
  if (secured) {
    ShowPrize(_currentPrize, _tournamentData->MinWins(), _tournamentData->MinReward());
    ShowPrize(_nextPrize, _tournamentData->WinsNeeded(), _tournamentData->Reward());
  } else {
    ShowPrize(_nextPrize, _tournamentData->MinWins(), _tournamentData->MinReward());
  }
}

void TournamentPanel::ShowPrize(const PrizeLine& line, int wins,
                                const HandlerResponses::TournamentReward& reward) {
  line.panel->SetActive(true);
  line.wins->SetText(std::to_string(wins));
  line.soft->SetText(Utils::MinifyLong(reward.softCurrency));
  line.cards->SetText(std::to_string(reward.nCards));
}

void TournamentPanel::OpenPreview(bool full) {
  // Tested before the sound, so that a tap without a tournament does nothing at all.
  if (!_tournamentData) return;
  ui::Sounds().PlayPopUpOpen();
  const auto popup = ui::Get<ChallengePreviewPopup>();
  popup->Setup(_tournamentData, full);
  App::ScreenManager()->AppendWindow(popup);
}
