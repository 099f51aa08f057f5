/*
 * Converts the catalogue's tournaments, team rewards, medals, VIP levels and league step rewards
 * into the game part of the client's document. WriteCompetitions walks the tables one after
 * another and hands each record to a converter, either a function above it or a lambda on the
 * spot. Links between records, such as a tournament's medal or the tournament it requires, are
 * written as ids.
 */
#include "data/competitions/position_rewards.h"
#include "data/competitions/tournament_data.h"
#include "data/progress/league_data.h"
#include "data/progress/medal_data.h"
#include "data/progress/vip_level_data.h"
#include "local_server/game_data/sections.h"

namespace LocalServer {
namespace {

// The reward carries its own id because it goes into a list, as the team rewards do. The values
// are matched to the fields by position, so their order must follow the struct.
Metagame::TournamentReward TournamentRewardOf(const TournamentRewardData& reward) {
  return {reward.UniqueId(), reward.FromPosition(), reward.ToPosition(),  IdOf(reward.Medal()),
          reward.HCReward(), reward.SCReward(),     reward.ScoreReward(), reward.Chests()};
}

// The wait for a free entry is written in days here, whereas EnterTournament adds the catalogue's
// time span itself.
HandlerResponses::Tournament TournamentOf(const TournamentData& tournament) {
  return {.tier = tournament.Tier(),
          .entryPrice = tournament.EntryPrice(),
          .reward = tournament.Reward(),
          .minReward = tournament.MinReward(),
          .freeEntryInterval = tournament.FreeWaitTime().Days(),
          .winsNeeded = tournament.WinsNeeded(),
          .minWins = tournament.MinWins(),
          .maxLoses = tournament.MaxLoses(),
          .requirement = IdOf(tournament.RequiredTournament()),
          .medal = IdOf(tournament.Medal())};
}

// Also filled by position. Several neighbours are multipliers or discounts, where a swap would be
// easy to miss.
Metagame::VipLevelInfo VipLevelOf(const VipLevelData& level) {
  return {level.VipLevel(),
          level.VipPointsNeeded(),
          level.UpgradeSpeedMultiplier(),
          level.BattleRewardMultiplier(),
          level.CustomBonusTime(),
          level.ChestSpeedMultiplier(),
          level.PassportRewardsMultiplier(),
          level.PurchaseVipDiscount(),
          level.EnergyDiscountPerBattle(),
          level.PackReward(),
          level.DailyReward()};
}

}  // namespace

void WriteCompetitions(const Catalogue& catalogue, Metagame::Document& document) {
  Metagame::GameInfo& game = document.game;
  game.tournamentRewards = ListOf(catalogue.tournamentRewards, TournamentRewardOf);
  game.tournaments = MapOf(catalogue.tournaments, TournamentOf);
  game.teamRewards = ListOf(catalogue.teamRewardDatas, [](const TeamRewardData& reward) {
    return Metagame::TeamReward{reward.UniqueId(), reward.FromPosition(), reward.ToPosition(),
                                AnnexOf(reward.Annex())};
  });
  game.championshipMedals = MapOf(catalogue.championshipMedals, [](const ChampionshipMedalData&
                                                                       medal) {
    return Metagame::MetagameChampionshipMedal{medal.Name(), medal.Tier(), medal.ResetByLeague()};
  });
  game.medals = MapOf(catalogue.medals, [](const MedalData& medal) {
    return HandlerResponses::Medal{medal.ResetByLeague()};
  });
  // Taken from the same table as the list below, so the number and the length of the list agree.
  game.vipInfo.numberOfLevels = catalogue.vipLevels.Count();
  game.vipInfo.vipLevels = ListOf(catalogue.vipLevels, VipLevelOf);
  for (const Def<LeagueStepRewardData>& table : catalogue.leagueStepRewards) {
    // The league's id is the key, so a table that names no league cannot be filed and is left out.
    // Of two tables for one league, the later one stays.
    if (table->LeagueData()) game.LeagueStepRewards[IdOf(table->LeagueData())] = table->Datas();
  }
}

}  // namespace LocalServer
