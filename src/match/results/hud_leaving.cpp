#include "engine/base/pending.h"
#include "match/hud/game_hud.h"

void GameHud::ClosePopup() { Pending("leaving the battle"); }
void GameHud::WatchForResults() { Pending("leaving the battle"); }
void GameHud::DestroyGiveUp() { Pending("leaving the battle"); }
void GameHud::TellResultsBountyWarRound(std::string_view titleAndRound) {
  Pending("leaving the battle");
}
void GameHud::TellResultsDoubleBattle(bool isDouble) { Pending("leaving the battle"); }
