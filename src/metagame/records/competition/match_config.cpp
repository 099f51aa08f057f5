/*
 * Supplies the preset settings of an offline match and formats settings as text.
 */
#include "metagame/records/competition/match_config.h"

namespace TankNetwork {

MatchConfig MatchConfig::Offline() {
  // Designated initializers must follow the declaration order in the header. Members not named
  // here keep their defaults, so botsDisabled is false, botsSkillChance is 0, botsTier is 0 for
  // any tier and the id lists are empty.
  return {.botsUpgradesExpMax = 2.5f,
          .botsUpgradesExpMin = 5.5f,
          .botsDecalChance = 0.1f,
          .botsPatternChance = 0.1f,
          .enhancedBotsChance = 0.1f,
          .botsNpcNameChance = 0.2f,
          .botsMaxSpawnInterval = 5,
          .botsAmmoChance = 0.2f,
          .botsAmmoMaxAmount = 5};
}

std::string MatchConfig::ConnectionConfig::ToString() const {
  return fmt::format("ConnectionConfig [DisconnectionTimeout: {}]", disconnectionTimeout);
}

std::string MatchConfig::ToString() const {
  // The placeholders are filled by position, so a new one needs its argument at the same place in
  // the list below. The optional connection does not appear in the text.
  return fmt::format(
      "MatchConfig [botsDisabled={}, botsUpgradesExpMax={}, botsUpgradesExpMin={}, "
      "botsSkillChance={}, "
      "botsDecalChance={}, botsPatternChance={}, enhancedBotsChance={}, botsNpcNameChance={}, "
      "botsMaxSpawnInterval={}, reconnectionEnabled={}, reconnectionTimeout={} botsAmmoChance={}, "
      "botsAmmoMaxAmount={},isChampionship={}, isChallenge={} botsTier={}, botsPatternList=[{}], "
      "botsDecalList=[{}, onlyChaffeeBots={}],shouldEquipDecal={}, shouldEquippattern={}, "
      "botsPowerUpCardsList={}",
      botsDisabled, botsUpgradesExpMax, botsUpgradesExpMin, botsSkillChance, botsDecalChance,
      botsPatternChance, enhancedBotsChance, botsNpcNameChance, botsMaxSpawnInterval,
      reconnectionEnabled, reconnectionTimeout, botsAmmoChance, botsAmmoMaxAmount, isChampionship,
      isChallenge, botsTier, botsPatternList, botsDecalList, onlyChaffeeBots, shouldEquipDecal,
      shouldEquipPattern, botsPowerUpCardsList);
}

}  // namespace TankNetwork
