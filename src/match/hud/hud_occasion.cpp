// What the match counts for, as the session tells it on the way into a room.
#include "engine/base/pending.h"
#include "match/hud/game_hud.h"
#include "platform/localization/localization_key.h"
#include "social/clans/clan_state.h"

void GameHud::WaitForChampionship(const ChampionshipEntryData& entry) {
  Pending("the championships");
}

void GameHud::WaitForBountyWar(const ChampionshipEntryData& entry) {
  Pending("the championships");
  SetUpBountyWarWaitingPanel(nullptr);
}

void GameHud::WaitForClanWar() { SetUpWaitingPanel(App::ClanWar().get()); }

std::string GameHud::ClanBattleTitle() const {
  return LocalizationKey("hud.clanBattle").GetLocalized();
}
