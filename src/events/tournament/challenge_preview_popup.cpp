/*
 * Fills the preview of one of a tournament's prizes. The flag for the full prize picks the number
 * of wins, the text and the rewards together, so they always describe the same prize.
 */
#include "events/tournament/challenge_preview_popup.h"

#include "data/competitions/tournament_data.h"
#include "data/progress/medal_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/tournament/tournament_prizes.h"
#include "events/tournament/tournament_standing.h"

REGISTER_COMPONENT(ChallengePreviewPopup);

void ChallengePreviewPopup::Setup(const Def<TournamentData>& tournament, bool full) {
  const int wins = full ? tournament->WinsNeeded() : tournament->MinWins();
  _previewTitleText->SetText(_currentWinKey.GetLocalized(wins));
  _previewContentText->SetText(
      full ? _maxPreviewContentKey.GetLocalized(wins)
           : _minPreviewContentKey.GetLocalized(wins, tournament->WinsNeeded()));
  TournamentPrizes::Show(
      TournamentPrizes::List(full ? tournament->Reward() : tournament->MinReward(),
                             full ? &tournament->MinReward() : nullptr, tournament->Tier(), false),
      _views, *_rewardPreviewItem, *_rewardPreviewItemContent);
  const Def<MedalData>& medal = tournament->Medal();
  // Set before the early return, so a panel left visible by an earlier tournament is hidden when
  // this one has no medal.
  _medalPrizePanel->SetActive(full && medal);
  if (!medal) return;
  _medalImg->SetSprite(medal->Sprite());
  _medalTitle->SetText(medal->Title());
  // Set on every call with a medal, because the window may have shown another tournament's mask
  // before.
  _receiveMask->SetActive(Tournaments::HasMedalOf(tournament));
}
