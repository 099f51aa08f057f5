#include "engine/base/pending.h"
#include "match/hud/game_hud.h"

void GameHud::ChatButtonPressed() { Pending("the battle's chat and minimap"); }
void GameHud::StepChatCoolDown() { Pending("the battle's chat and minimap"); }
void GameHud::ShowBountyWarChatFeed() { Pending("the battle's chat and minimap"); }
void GameHud::MarkRevengeOnMinimap(PlayerId player) { Pending("the battle's chat and minimap"); }
void GameHud::MarkIntegralOnMinimap(Vector3 position) { Pending("the battle's chat and minimap"); }
