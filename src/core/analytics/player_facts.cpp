/*
 * Turns a copy of the player's facts into the parameter sets that events share. The functions read
 * only the Player they are given and ask no service for it, so one copy serves several calls
 * consistently.
 */
#include "core/analytics/player_facts.h"

#include "core/analytics/sinks.h"

namespace Analytics {

Params CommonProperties(const Player& player) {
  // Goes out under three keys: playerId, Pid and Gid.
  const std::string publicId = player.publicId.ToString();
  return {
      {"playerId", publicId},
      {"playerName", player.nickname},
      {"channel", ""},
      {"timezone", GetTimeZone()},
      {"tmp_vip_level", player.vipLevel},
      {"tmp_is_vip", player.hasVip},
      {"tmp_vip_point", player.vipPoints},
      {"tmp_pass", ""},
      {"tmp_military_rank", player.leagueLevel},
      {"tmp_military_rank_small_level", player.rankGrade},
      {"tmp_military_rank_big_level", player.rankBigLevel},
      {"tmp_battlefield_point", player.score},
      {"tmp_level", player.level},
      {"tmp_guild", ClanNameOrNone(player)},
      {"tmp_cash", player.softCurrency},
      {"tmp_gold", player.hardCurrency},
      {"tmp_tanShredCurrency", player.tankShredCurrency},
      {"tmp_tankTokenCurrency", player.tankTokenCurrency},
      {"Pid", publicId},
      {"Gid", publicId},
      {"tmp_equipTanks", player.equippedTankTitles},
      {"tmp_tanks", GetAllTanksTitle(player)},
      {"tmp_battlescounts", player.battles},
      {"tmp_paying_status", player.paying},
  };
}

void AddUserInfo(Params& eventParams, const Player& player) {
  // MaxTankTier is a fact of the player, yet it is left out too when no tank is equipped.
  if (!player.tank) return;
  const EquippedTank& tank = *player.tank;
  // Add overwrites, so these facts replace values that the event already has under the same keys.
  // The upgrade levels are joined in a fixed order: muzzle 3, turret 2, track 1, chassis 0 and
  // engine 4 give "3:2:1:0:4".
  eventParams.Add({
      {"tank", tank.name},
      {"pattern", tank.pattern},
      {"decal", tank.decal},
      {"skill", tank.skill},
      {"MaxTankTier", player.maxTankTier},
      {"CurrentTankTier", tank.tier},
      {"upgrades", fmt::format("{}:{}:{}:{}:{}", tank.muzzle, tank.turret, tank.track, tank.chassis,
                               tank.engine)},
  });
}

Params PlayerProfileInfo(const Player& player) {
  return {{"PlayerLeague", player.leagueId},
          {"PlayerLevel", player.level},
          {"RankingPoints", player.score}};
}

// The result may be a view into player.clanName, so it must not outlive the player that was passed
// in.
Text ClanNameOrNone(const Player& player) {
  return player.clanName.empty() ? Text("Player is not in a clan") : player.clanName;
}

std::vector<std::string> GetAllTanksTitle(const Player& player) {
  std::vector<std::string> ids;
  for (const UniqueId& id : player.ownedTanks) ids.push_back(id.ToString());
  return ids;
}

}  // namespace Analytics
