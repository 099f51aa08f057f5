/*
 * Writes player properties to the event service, each with a mode that says how the new value
 * meets the stored one. Set is for values that change, such as the snapshot, SetOnce for lasting
 * facts, such as the region, and Add for running totals. The callers decide when to write, since
 * nothing here keeps marks or state. The snapshot alone checks that there is a player, and it also
 * triggers the attribution events.
 */
#include "core/analytics/events/user_properties.h"

#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/player_facts.h"
#include "core/analytics/services/services.h"
#include "core/server_clock.h"
#include "engine/world/world.h"

namespace Analytics {
namespace {

using enum UserWrite;

constexpr int kMilestoneLevel = 5;

// Gathers the tank titles once and uses them under both the plain and the new_ key, so the two
// agree. The commander counts go out as text, 12 medals as "12".
Params Snapshot(const Player& player) {
  const CommanderTokens& tokens = player.commanderTokens;
  const std::vector<std::string> tanks = GetAllTanksTitle(player);
  return {
      {"current_vip_level", player.vipLevel},
      {"current_playerName", player.nickname},
      {"is_vip", player.hasVip},
      {"current_vip_point", player.vipPoints},
      {"current_pass", ""},
      {"current_mode", player.controlMode},
      {"current_military_rank", player.leagueLevel},
      {"current_military_rank_small_level", player.rankGrade},
      {"current_military_rank_big_level", player.rankBigLevel},
      {"current_battlefield_point", player.score},
      {"current_level", player.level},
      {"current_equip_tank", player.equippedTankTitles},
      {"new_current_equip_tank", player.equippedTankTitles},
      {"current_guild", 0},
      {"current_detail", Json::Array{}},
      {"current_medal", Json::Array{}},
      {"current_tank", tanks},
      {"new_current_tank", tanks},
      {"last_login_time", ServerClock::Now()},
      {"current_cash", player.softCurrency},
      {"current_gold", player.hardCurrency},
      {"current_tankShredCurreny", player.tankShredCurrency},
      {"current_currencyPoint", player.pointCurrency},
      {"current_tankTokenCurrency", player.tankTokenCurrency},
      {"current_gid", PublicIdText()},
      {"Clan", player.clanId},
      {"ClanName", ClanNameOrNone(player)},
      {"IsPayingUser", player.paying},
      {"LastVip_EndTime", player.vipEnd},
      {"MaxMedal", player.medals},
      {"NumberOfMatches", player.battles},
      {"Fuel", player.energy},
      {"TotalRechargeDollars", player.totalRechargeDollars},
      {"CommanderMedalAmmout", std::to_string(tokens.medals)},
      {"CommanderFragmentAmmoutForCommon", std::to_string(tokens.commonFragments)},
      {"CommanderFragmentAmmoutForSoyala", std::to_string(tokens.soyalaFragments)},
      {"CommanderFragmentAmmoutForAaron", std::to_string(tokens.aaronFragments)},
      {"CommanderFragmentAmmoutForAleah", std::to_string(tokens.aleahFragments)},
      {"is_debugUserParams", false},
  };
}

}  // namespace

// Without a player, neither the properties nor the attribution events go out. The level is
// compared for equality, so the milestone call is made at level 5, not at 4 or 6, and is repeated
// on each call while the level stays 5.
void SendUpdateUserSetThinkingLogEvent() {
  const std::optional<Player> player = CurrentPlayer();
  if (!player) return;
  WriteUser(Set, Snapshot(*player));
  SendPlayerInfoLogEventToKochava();
  if (player->level == kMilestoneLevel) SendLoginFor5LogEventToKochava();
}

void SendTotalLoginThinkingLogEvent() { WriteUser(Add, {{"total_login", 1}}); }

void SendCreateUserForUserThinkingLogEvent(Text region) {
  WriteUser(SetOnce, {{"region", region}});
}

void SendDeviceForUserThinkingLogEvent() {
  WriteUser(SetOnce, {{"device_id", Service<EventService>().DeviceId()}});
}

// The snapshot writes current_gid too, but with Set.
void SendUserGUIDForUserThinkingLogEvent() {
  WriteUser(SetOnce, {{"current_gid", PublicIdText()}});
}

void SendFirstLoginTimeSetOnceThinkingLogEvent() {
  WriteUser(SetOnce, {{"first_login_time", ServerClock::Now()}});
}

// Reads the same clock as last_pay_time; the mode makes the difference, SetOnce here and Set
// there.
void SendTotalFirstPayTimeThinkingLogEvent() {
  WriteUser(SetOnce, {{"first_pay_time", ServerClock::Now()}});
}

void SendTotalLastPayTimeThinkingLogEvent() {
  WriteUser(Set, {{"last_pay_time", ServerClock::Now()}});
}

// Takes the amount of one payment, not the total: 5 and then 3 add up to 8.
void SendTotalRevenueThinkingLogEvent(float revenue) {
  WriteUser(Add, {{"total_revenue", revenue}});
}

void SendUpdateUserSetOnceThinkingLogEvent() {
  WriteUser(SetOnce, {{"device_id", ""},
                      {"channel", false},
                      {"region", 0},
                      {"first_pay_time", PlayerOrBlank().firstOrderTime}});
}

// Adding 0 leaves both totals as they are.
void SendUpdateUserSetAddThinkingLogEvent() {
  WriteUser(Add, {{"total_play_time", 0}, {"total_login", 0}});
}

}  // namespace Analytics
