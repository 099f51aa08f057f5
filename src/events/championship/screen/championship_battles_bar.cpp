/*
 * Rebuilds the row of match marks and the texts beside it from the player's signed entry. It runs
 * when the widget is enabled and when the manager reports a refreshed entry, and the marks of the
 * last run are destroyed first.
 */
#include "events/championship/screen/championship_battles_bar.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/championship/championship_data.h"

REGISTER_COMPONENT(ChampionshipBattlesBar);

void ChampionshipBattlesBar::OnStart() {
  App::ChampionshipManager().ChampionshipEntryRefreshed.Bind(this,
                                                             &ChampionshipBattlesBar::Refresh);
}

void ChampionshipBattlesBar::ClearBattlesBar() {
  // The list is emptied before the marks are destroyed, so it does not keep references to dead
  // objects.
  for (const auto& mark : std::exchange(_battleObjects, {}))
    if (mark) mark->DestroyNow();
}

void ChampionshipBattlesBar::Refresh() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto entry = championships.SignedEntry(ChampionshipManager::Kind::Championship);
  // Leaves the bar as it was, because the old marks are cleared only after this check.
  if (!entry || !championships.HasActiveChampionship()) return;
  const int played = static_cast<int>(championships.PlayerScores().size());
  const int total = entry->round.numberOfMatches;
  ClearBattlesBar();
  for (int match = 0; match < total; ++match) {
    // With 3 scores in a round of 5 matches, marks 0 to 2 are fought and marks 3 and 4 are still
    // to fight.
    Image& mark = Instantiate(match < played ? *_battleFought : *_battleToFight, _battleBar.Get());
    mark.SetActive(true);
    _battleObjects.emplace_back(&mark.Object());
  }
  const bool isFirst = entry->round.type == ChampionshipRoundType::Round1;
  _roundText->SetText(
      LocalizationKey(isFirst ? "competition.qualifier" : "competition.finals").GetLocalized());
  _battlesText->SetText(LocalizationKey("championship.battles").GetLocalized(played, total));
  _days->SetText(
      fmt::format("{}/{}", entry->championship->CurrentDay(), entry->championship->TotalDays()));
}
