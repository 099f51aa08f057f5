/*
 * Works out each side's score after its bonus for synchronised wins. Both sides go through the
 * same two helpers, so they cannot come to differ in rounding.
 */
#include "metagame/records/clans/clan_war.h"

namespace HandlerResponses::Clans {

namespace {

// Wide enough for any two numbers that the server may send.
using Wide = __int128;

float Bonus(int64_t wins, int winBonus) {
  // Dividing as float keeps the fraction: 3 wins at 5 percent give 15 / 100 + 1 = 1.15.
  return static_cast<float>(Wide{wins} * winBonus) / 100 + 1;
}

int64_t Raised(int score, float bonus) {
  return RoundToInt<int64_t>(bonus * static_cast<float>(score));
}

}  // namespace

int64_t ClanWarResult::ClanBattleCount() const {
  // Widening first avoids signed overflow in the sum, which would be undefined.
  return static_cast<int64_t>(Wide{clanSyncBattleWins} + opponentSyncBattleWins);
}

float ClanWarResult::ClanSyncWarBonus(int winBonus) const {
  return Bonus(clanSyncBattleWins, winBonus);
}

int64_t ClanWarResult::ClanModifiedScore(int winBonus) const {
  return Raised(clanScore, ClanSyncWarBonus(winBonus));
}

float ClanWarResult::OpponentSyncWarBonus(int winBonus) const {
  return Bonus(opponentSyncBattleWins, winBonus);
}

int64_t ClanWarResult::OpponentModifiedScore(int winBonus) const {
  return Raised(opponentScore, OpponentSyncWarBonus(winBonus));
}

}  // namespace HandlerResponses::Clans
