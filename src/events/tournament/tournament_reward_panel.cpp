/*
 * Shows how a finished run went and what it brought. `Setup` sets all parts on each call, so the
 * panel can be used again for another tournament.
 */
#include "events/tournament/tournament_reward_panel.h"

#include "data/competitions/tournament_rules.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/tournament/tournament_prizes.h"

REGISTER_COMPONENT(TournamentRewardPanel);

void TournamentRewardPanel::Setup(const TournamentData& tournament, int wins, int loses) {
  const int winsNeeded = tournament.WinsNeeded(), maxLoses = tournament.MaxLoses();
  _progressSliderRewardPanel->SetRange(0, winsNeeded);
  _progressSliderRewardPanel->SetValue(wins);
  _losesSliderRewardPanel->SetRange(0, maxLoses);
  _losesSliderRewardPanel->SetValue(loses);
  _winsRewardPanel->Init(winsNeeded, {tournament.MinWins(), winsNeeded});
  _losesRewardPanel->Init(maxLoses, {maxLoses});
  _tournamentProgressRewardPanel->SetText(_tournamentProgressKey.GetLocalized(wins, winsNeeded));
  _tournamentLosesRewardPanel->SetText(_tournamentLosesKey.GetLocalized(loses, maxLoses));

  // Only the full number of wins counts as won. The prize is decided separately below, so a run
  // can show the losing picture and still bring a reward.
  const bool won = wins >= winsNeeded;
  _winText->SetActive(won);
  _loseText->SetActive(!won);
  _winImage->SetActive(won);
  _loseImage->SetActive(!won);
  _medalImage->SetSprite(tournament.Thumbnail());
  _youWonText->SetText(_youWonKey.GetLocalized(wins));

  // Null means no prize for this number of wins. The views then keep their old contents, but their
  // container is hidden.
  const auto* prize = TournamentRules::PrizeFor(tournament, wins);
  _hasRewardsContainer->SetActive(prize);
  _noRewards->SetActive(!prize);
  if (prize)
    TournamentPrizes::Show(TournamentPrizes::List(*prize, nullptr, tournament.Tier(), true), _views,
                           *_rewardInfoItem, *_rewardInfoItemContent);
}
