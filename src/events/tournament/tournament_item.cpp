/*
 * Fills one cell of the tournament list from its definition and the player's record. `Setup` has
 * to run first, since it stores the definition and the lock that the other methods read; it then
 * fills in the reward, the status and, for a locked tournament, the requirements. A tap goes out
 * as `EventItemSelected`, and the list answers with `SetSelected`, which marks the cell and can
 * open the requirements.
 */
#include "events/tournament/tournament_item.h"

#include "core/text/amount_texts.h"
#include "data/competitions/tournament_data.h"
#include "data/competitions/tournament_rules.h"
#include "data/progress/medal_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/tournament/tournament_prizes.h"
#include "events/tournament/tournament_standing.h"
#include "ui/garage_audio.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TournamentItem);

void TournamentItem::Wire(Wiring& w) {
  w.Control("Select", &TournamentItem::TournamentSelected);
  w.Control("CloseRequirements", &TournamentItem::RequirementClose);
  w.StartsHidden(_selected, _requirementPanel, _tutorialObject, _statusBg, _freeLabel);
}

void TournamentItem::Setup(const Def<::TournamentData>& tournament) {
  _tournamentData = tournament;
  _isLocked = Tournaments::IsLocked(*tournament);
  _title->SetText(_tournamentTitleKey.GetLocalized(tournament->Tier()));
  _cardText->SetText(std::to_string(tournament->Tier()));
  _thumb->SetSprite(tournament->Thumbnail());
  // Set on each call, so that a medal won since the last refresh brings the colours back.
  _thumb->SetMaterial(_isLocked || !Tournaments::HasMedalOf(tournament) ? ui::Theme::Grey()
                                                                        : Asset<Material>());
  // A refresh also closes requirements that were open. `SetSelected` opens them again.
  _requirementPanel->SetActive(false);
  ShowReward();
  ShowStatus();
  if (_isLocked) ShowRequirements();
}

void TournamentItem::ShowReward() {
  const HandlerResponses::TournamentReward& reward = _tournamentData->Reward();
  _integralReward->SetText(Utils::MinifyLong(reward.score));
  _cardsReward->SetText(std::to_string(reward.nCards));
  const auto extra = TournamentPrizes::ExtraOf(reward);
  // A negative `baseScore` hides the third reward even if `ExtraOf` has found one.
  _thirdRewardContent->SetActive(extra && reward.baseScore >= 0);
  if (!extra) return;
  _thirdRewardImage->SetSprite(extra->icon);
  _thirdRewardText->SetText(Utils::MinifyLong(extra->count));
}

void TournamentItem::ShowStatus() {
  const auto* record = Tournaments::RecordOf(IdOf(_tournamentData));
  // A lock hides both states, and a run in progress goes before an end that still waits to be
  // acknowledged.
  const bool runs = !_isLocked && record && record->isInTournament;
  const bool waits = !_isLocked && record && !runs && record->pendingAcknowledgeEnd;
  _lockedBg->SetActive(_isLocked);
  _statusBg->SetActive(runs || waits);
  // `waits` is tested first because it implies a record; without it, a null `record` would be read
  // here.
  const bool won = waits && TournamentRules::PrizeFor(*_tournamentData, record->currentWins);
  _status->SetText((runs ? _inProgressKey : won ? _rewardKey : _endedKey).GetLocalized());
  _freeLabel->SetActive(!_isLocked && !runs && !waits &&
                        Tournaments::EntryPriceOf(*_tournamentData) == 0);
}

void TournamentItem::ShowRequirements() {
  Show(_tournamentRequirementTank,
       _tournamentRequirementTankTierkey.GetLocalized(_tournamentData->Tier()),
       Tournaments::HasAnyTankOfTier(_tournamentData->Tier()));
  // The medal line appears only if another tournament is required and that one has a medal.
  // Otherwise the tank is the whole requirement.
  const Def<::TournamentData>& required = _tournamentData->RequiredTournament();
  _tournamentRequirementMedal.panel->SetActive(required && required->Medal());
  if (required && required->Medal())
    Show(_tournamentRequirementMedal, required->Medal()->Title(),
         Tournaments::HasMedalOf(required));
}

void TournamentItem::Show(const Requirement& requirement, std::string text, bool isMet) {
  requirement.text->SetText(std::move(text));
  requirement.text->SetColor(isMet ? ui::Theme::kGreen : ui::Theme::kRed);
  requirement.checkMark->SetActive(isMet);
}

void TournamentItem::TournamentSelected() {
  ui::Sounds().PlayBottomBarButtons();
  EventItemSelected.Raise(*this);
}

void TournamentItem::SetSelected(bool selected) {
  _selected->SetActive(selected);
  _contentRectTransform->SetLocalScale(selected ? Vector3(1.015f, 1.02f, 1) : Vector3(1));
  // Works as a switch: the first tap on a locked cell opens its requirements, a second tap on the
  // same cell finds them open and closes them. Losing the selection closes them too.
  _requirementPanel->SetActive(_isLocked && selected && !_requirementPanel->ActiveSelf());
}

void TournamentItem::RequirementClose() {
  _requirementPanel->SetActive(false);
  ui::Sounds().PlayBackWithoutAnimation();
}
