/*
 * Fills one row of a team's results from a player's battle record, mostly through the display
 * methods inherited from PlayerRow. The row itself adds the box for winners and the background
 * colour.
 */
#include "match/results/settlement_player_item.h"

#include "battle/session/tank_network_manager.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/texts/user_name.h"

REGISTER_COMPONENT(SettlementPlayerItem);

void SettlementPlayerItem::Setup(const BattlePlayerInfo::ThisPlayerInfo& thisPlayerInfo,
                                 bool isWin) {
  constexpr int kHighRank = 18;
  SetVipinfor(thisPlayerInfo.isVip, thisPlayerInfo.viplevel);
  _boxObj->SetActive(isWin);
  _userName->Setup(thisPlayerInfo.playerName, thisPlayerInfo.isVip);
  ShowClan(thisPlayerInfo.clanName);
  ShowInsignia(thisPlayerInfo.flag, thisPlayerInfo.rank);
  ShowNumbers(thisPlayerInfo.score, thisPlayerInfo.kill, thisPlayerInfo.death);
  // The score is hidden in sessions that do not count it, though ShowNumbers has been given it.
  _score->SetActive(Session().CountsScores());
  ShowHighRank(kHighRank);
  _backgroundImage->SetColor(thisPlayerInfo.localPlayer ? _localColor : _mainColor);
}
