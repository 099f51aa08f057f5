// Functions that calculate what the screens of the clan war show.
#pragma once

#include "core/types/clan_badge_info.h"
#include "data/clans/clan_war_data.h"
#include "metagame/records/clans/clan_war.h"

// The score as all screens count it: with the bonus for synchronised victories.
struct ClanWarScore {
  explicit ClanWarScore(const HandlerResponses::Clans::ClanWarResult& war);

  bool Won() const { return own > other; }
  bool Lost() const { return own < other; }
  // The own clan's part of it, from 0 to 1.
  float Share() const;

  int64_t own = 0, other = 0;
};

ClanBadgeInfo OwnBadge(const HandlerResponses::Clans::ClanWarResult& war);
ClanBadgeInfo OpponentBadge(const HandlerResponses::Clans::ClanWarResult& war);
// The tier of chests that the clan has reached in this war; null if it has reached none. Medals won
// in this war only count for the next one.
const ClanWarData::ChestReward* ReachedTier(const HandlerResponses::Clans::ClanWarResult& war);
// Whether members can still score in this war.
bool IsRunning(const HandlerResponses::Clans::ClanWarResult& war);
// Whether the player has scored in this war, as far as the client knows. If not, his unclaimed
// chests belong to an earlier war.
bool BringsChests(const HandlerResponses::Clans::ClanWarResult& war);

namespace App {

// Whether the player's clan is in a war, or has been in one lately.
bool HasClanWar();
// The player's part in the clan's running war. Who has joined the clan since it began waits for the
// next one.
enum class ClanWarRole { None, Fights, Waits };
ClanWarRole RoleInClanWar();
// Whether chests from a war wait for the player.
bool HasClanWarRewards();
// Whether the clan can sign up for a war now. False if the player has no clan.
bool IsClanWarSignUp();

}  // namespace App
