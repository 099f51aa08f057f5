/*
 * Offers the clan invitation only to a player without a clan whose level lies in the set range,
 * both ends included.
 */
#include "data/clans/clan_recruit_data.h"

#include "core/definitions/definition_class.h"
#include "core/server_clock.h"
#include "data/definition_host.h"
#include "data/progress/player_level_data.h"

REGISTER_DEFINITION(ClanRecruitData);

bool ClanRecruitData::IsEnable() const {
  const DefinitionHost& host = DefinitionHost::Current();
  const Def<PlayerLevelData> level = host.PlayerLevel();
  // The wait must have passed completely: with 3 days, the exact moment 3 days after the creation
  // date is still too early.
  if (!level || host.Clan() ||
      ServerClock::Now() <= host.CreatedAtDate().AddDays(DaysSinceInstall()))
    return false;
  return MinLevelUnlocked() <= level->Level() && level->Level() <= MaxLevelUnlocked();
}
