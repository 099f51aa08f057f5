/*
 * Fills the two popups that tell the player how a round went for him, and takes a finalist on to
 * the final. Each Setup writes the rank and reports the round to analytics, except for a bounty
 * war. Setup has to come before GoToFinals, which relies on the flag stored there.
 */
#include "events/championship/popups/championship_round_popups.h"

#include "core/analytics/events/competition.h"
#include "data/modes/mode_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/level_select/level_select_controller.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChampionshipFinalRoundPopup);
REGISTER_COMPONENT(ChampionshipDisqualifiedPopup);

namespace {

void ReportRound(const ChampionshipEntryData& entry) {
  if (!entry.championship->IsBountyWar()) Analytics::ChampionshipRoundResult(entry.rank);
}

}  // namespace

void ChampionshipFinalRoundPopup::Wire(Wiring& w) {
  w.Control("ToFinals", &ChampionshipFinalRoundPopup::GoToFinals);
}

void ChampionshipFinalRoundPopup::Setup(const ChampionshipEntryData& data) {
  _isBountyWar = data.championship->IsBountyWar();
  _championshipName->SetText(data.championship->Name());
  // A championship may have no mode, and then the badge keeps the picture it had.
  if (data.championship->mode) _championshipBadge->SetSprite(data.championship->mode->Thumbnail());
  _rankText->SetText(std::to_string(data.rank));
  // The decoration is switched separately from the popup: on here and off in OnDisabled, so that
  // it doesn't stay behind when the popup goes.
  _canvasDecoration->SetActive(true);
  ReportRound(data);
}

void ChampionshipFinalRoundPopup::GoToFinals() {
  App::ScreenManager()->Close(this);
  const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();
  _isBountyWar ? levels->GoToBountyWar() : levels->GoToChampionship();
}

void ChampionshipFinalRoundPopup::OnDisabled() {
  Window::OnDisabled();
  _canvasDecoration->SetActive(false);
}

void ChampionshipDisqualifiedPopup::Wire(Wiring& w) {
  w.Control("Continue", &ChampionshipDisqualifiedPopup::Back);
}

void ChampionshipDisqualifiedPopup::Setup(const ChampionshipEntryData& data) {
  _championshipRank->SetText(std::to_string(data.rank));
  ReportRound(data);
}
