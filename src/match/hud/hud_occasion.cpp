// Shows the event for which the match counts, such as a championship, while the player enters the
// room.
#include "events/championship/championship_data.h"
#include "match/hud/game_hud.h"
#include "platform/localization/localization_key.h"
#include "social/clans/clan_state.h"

void GameHud::WaitForChampionship(const ChampionshipEntryData& entry) {
  SetUpWaitingPanel(*entry.championship);
}

void GameHud::WaitForBountyWar(const ChampionshipEntryData& entry) {
  SetUpBountyWarWaitingPanel(entry.championship.get());
}

void GameHud::WaitForClanWar() { SetUpWaitingPanel(App::ClanWar().get()); }

std::string GameHud::ClanBattleTitle() const {
  return LocalizationKey("hud.clanBattle").GetLocalized();
}
