/*
 * Turns the catalogue's battle data into the battle part of the document that the client gets.
 * WriteBattle is the way in: it has WriteRules fill the tunables, then converts modes, maps,
 * ranks, levels, leagues, team tiers and bot areas one table at a time. The small functions before
 * it each turn one record into its counterpart, with references to other records replaced by their
 * ids. The catalogue is only read, and what is written goes into document.battle.
 */
#include "data/bots/bot_tier_data.h"
#include "data/competitions/position_rewards.h"
#include "data/modes/map_scene_data.h"
#include "data/modes/mode_data.h"
#include "data/progress/league_data.h"
#include "data/progress/player_level_data.h"
#include "data/progress/rank_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "local_server/game_data/sections.h"

namespace LocalServer {
namespace {

// The lowest level is as good as none, and the client reads it so.
UniqueId UnlockLevelOf(const Catalogue& catalogue, const ILevelUnlockable& unlockable) {
  return IdOf(catalogue.GetUnlockedLevelData(IdOf(unlockable.UnlockedLevel())));
}

// Filled by position, so the values must stand in the order in which Metagame::Mode declares its
// fields. Two neighbours of the same type could be swapped without an error from the compiler.
// LevelOf and LeagueOf depend on the order in the same way.
Metagame::Mode ModeOf(const Catalogue& catalogue, const ModeData& mode) {
  return {mode.HardCurrency(),       mode.EnergyCost(),        UnlockLevelOf(catalogue, mode),
          IdOf(mode.Tournament()),   mode.BattleTimeSeconds(), mode.WaitTimeSeconds(),
          IdsOf(mode.PossibleMaps())};
}

Metagame::Rank RankOf(const RankData& rank) {
  return {.name = rank.Name(),
          .scoreNeeded = Whole(rank.ScoreNeeded()),
          .hardCurrency = rank.HardCurrencyReward(),
          .softCurrency = rank.SoftCurrencyReward(),
          .fullEnergyReward = rank.FullFuel()};
}

Metagame::PlayerLevel LevelOf(const PlayerLevelData& level) {
  return {level.Name(), level.Level(), level.BattlesNeeded(), AnnexOf(level.Reward())};
}

Metagame::League LeagueOf(const LeagueData& league) {
  return {league.Name(),
          league.Level(),
          league.RewardWin(),
          league.RewardLose(),
          league.RewardDropSoft(),
          league.RewardDropHard(),
          league.RewardDropGas(),
          league.RewardDropScore(),
          league.TechPointsLose(),
          league.TechPointsWin(),
          league.MaxClanHelpRewardPerDay(),
          league.ClanHelpReward(),
          league.LevelScore()};
}

Metagame::Addition AdditionOf(const TankNumAddition& addition) {
  Metagame::Addition entry{.newTutorial = addition.newTutorial,
                           .tankModeIdFiler = IdsOf(addition.tankModeIdFiler)};
  // The number of tanks becomes a text key: a count of 3 with a multiplier of 1.5 is written as
  // "3" with 1.5.
  for (const auto& [count, multiplier] : addition.tankNum.datas)
    entry.tankNum[std::to_string(count)] = multiplier;
  return entry;
}

void WriteRules(const UserLocalProfileData& tunables, Metagame::Battle& battle) {
  // If the tunables hold no addition, transform leaves the field empty and AdditionOf is not
  // called.
  battle.addition = tunables.AdditionData().transform(AdditionOf);
  battle.rankFreeRevive = IdOf(tunables.RankFreeRevive());
  battle.rankDoubleScore = IdOf(tunables.RankDoubleScore());
  battle.getNewPalyerChestLetTotalBattles = tunables.GetNewPalyerChestLetTotalBattles();
  // Each price holds for a span of ranks, whose two ends are written as ids.
  battle.revengePrice = ConvertAll(tunables.RevengePrice(), [](const RevengeElement& price) {
    return Metagame::RevengeElement{price.UseCount(), IdOf(price._minRankData),
                                    IdOf(price._maxRankData), price.Price()};
  });
}

}  // namespace

void WriteBattle(const Catalogue& catalogue, Metagame::Document& document) {
  Metagame::Battle& battle = document.battle;
  WriteRules(*catalogue.userProfileData, battle);
  // ModeOf needs the catalogue besides the mode, so it is bound in front. std::cref passes it by
  // reference; without it bind_front would copy the whole catalogue.
  battle.gameModes = MapOf(catalogue.modes, std::bind_front(ModeOf, std::cref(catalogue)));
  battle.gameMaps = MapOf(catalogue.maps, [&](const MapSceneData& map) {
    return Metagame::Map{UnlockLevelOf(catalogue, map)};
  });
  battle.ranks = MapOf(catalogue.ranks, RankOf);
  battle.playerLevels = MapOf(catalogue.playerLevels, LevelOf);
  battle.leagues = MapOf(catalogue.leagues, LeagueOf);
  // Keyed by the tier's number as text. If two records had the same tier, the later would replace
  // the earlier.
  for (const Def<TeamTierData>& tier : catalogue.teamTierDatas)
    battle.teamTiers[std::to_string(tier->Tier())] = ConvertAll(tier->Rewards(), AnnexOf);
  battle.botTierRankArea = ConvertAll(catalogue.botTierData->RankAreaDatas(), [](const auto& area) {
    return Metagame::BotTierRankArea{IdOf(area._minRankData), IdOf(area._maxRankData),
                                     area._botTierDatas};
  });

  // These entries name only the fields that differ from the client's.
  for (const UniqueId id : IdsOf(catalogue.skills)) battle.skills[id] = {};
  for (const UniqueId id : IdsOf(catalogue.ammo)) battle.ammo[id] = {};
}

}  // namespace LocalServer
