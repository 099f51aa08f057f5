// What the screens of the clan war ask of its record.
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
// Which chests the war brings; null below the first tier. The medals that it has brought count for
// the next one.
const ClanWarData::ChestReward* ReachedTier(const HandlerResponses::Clans::ClanWarResult& war);
// Members still score in it.
bool IsRunning(const HandlerResponses::Clans::ClanWarResult& war);
// The player has scored in it, as far as the game knows. Otherwise the chests that wait for him are
// those of an earlier war.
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
// The clan can sign up now, and the player has one.
bool IsClanWarSignUp();

}  // namespace App
