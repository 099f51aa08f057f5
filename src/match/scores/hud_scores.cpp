#include "engine/base/pending.h"
#include "match/hud/game_hud.h"

void GameHud::UpdateScores(std::span<const TankNetwork::PlayerScore> ranking) {
  Pending("the scoreboard");
}
void GameHud::ToggleBattleStatus() { Pending("the scoreboard"); }
void GameHud::ShowBattleStatus() { Pending("the scoreboard"); }
void GameHud::HideBattleStatus() { Pending("the scoreboard"); }
void GameHud::ScoresRefresh(bool open) { Pending("the scoreboard"); }
void GameHud::ToggleNewBattleStatus() { Pending("the scoreboard"); }
void GameHud::SetScorePanelSize(bool isShowBigger) { Pending("the scoreboard"); }
void GameHud::DisableAccolade() { Pending("the scoreboard"); }
void GameHud::EnableAccolade() { Pending("the scoreboard"); }
void GameHud::PrepareStatusPanel() { Pending("the scoreboard"); }
void GameHud::InitScoreboards() { Pending("the scoreboard"); }
void GameHud::SetupScoreboard(TankController& tank) { Pending("the scoreboard"); }
void GameHud::ShowTeamsOnScoreboard() { Pending("the scoreboard"); }
void GameHud::SetOpenBountyWarWinningDisplay(bool open) { Pending("the scoreboard"); }
