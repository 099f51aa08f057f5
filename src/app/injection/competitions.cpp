/*
 * Writes the server's tournaments, rewards, medals, skip costs, VIP levels and league steps over
 * the definitions of the catalogue. Records with an id go through `Frame::Apply` with one of the
 * plain writers, which return nothing, so each definition found is also reported. Three kinds of
 * data take another path: skip costs replace one table, VIP levels are matched by position, and
 * league steps must first find a table for their league.
 */
#include "app/injection/sections.h"
#include "core/types/convert_all.h"
#include "data/competitions/position_rewards.h"
#include "data/competitions/tournament_data.h"
#include "data/progress/league_data.h"
#include "data/progress/medal_data.h"
#include "data/progress/vip_level_data.h"
#include "data/store/skip_delivery_data.h"

namespace Injection {
namespace {

// Shared by tournament and team rewards; it works for any entry that has these two positions.
void WritePositions(PositionRangeData& range, const auto& entry) {
  range.SetFromPosition(entry.fromPosition);
  range.SetToPosition(entry.toPosition);
}

void WriteTournamentReward(TournamentRewardData& reward, const Server::TournamentReward& entry) {
  WritePositions(reward, entry);
  // The entry has only the medal's id, so the definition is looked up here. The reward then refers
  // to the medal itself.
  reward.SetMedal(Catalogue::Current().medals.Get(entry.medal));
  reward.SetHCReward(entry.hardCurrency);
  reward.SetSCReward(entry.softCurrency);
  reward.SetScoreReward(entry.score);
  reward.SetChests(entry.chests);
}

void WriteTournament(TournamentData& tournament, const HandlerResponses::Tournament& entry) {
  tournament.SetTier(entry.tier);
  tournament.SetEntryPrice(entry.entryPrice);
  tournament.SetReward(entry.reward);
  tournament.SetMinReward(entry.minReward);
  tournament.SetWinsNeeded(entry.winsNeeded);
  tournament.SetMinWins(entry.minWins);
  tournament.SetMaxLoses(entry.maxLoses);
  // The required tournament is an id in the same list that is being written. Definitions are
  // changed in place, so it doesn't matter whether that tournament's own entry has had its turn
  // yet.
  tournament.SetRequiredTournament(Catalogue::Current().tournaments.Get(entry.requirement));
  tournament.SetMedal(Catalogue::Current().medals.Get(entry.medal));
  // The document counts in days: an interval of 2 becomes a span of 48 hours.
  tournament.SetFreeWaitTime(TimeSpan::FromDays(entry.freeEntryInterval));
}

void WriteChampionshipMedal(ChampionshipMedalData& medal,
                            const Server::MetagameChampionshipMedal& entry) {
  medal.SetName(entry.name);
  medal.SetTier(entry.tier);
  medal.SetResetByLeague(entry.resetByLeague);
}

void WriteTeamReward(TeamRewardData& reward, const Server::TeamReward& entry) {
  WritePositions(reward, entry);
  reward.SetAnnex(Local(entry.reward));
}

void WriteMedal(MedalData& medal, const HandlerResponses::Medal& entry) {
  medal.SetResetByLeague(entry.resetByLeague);
}

void WriteVipLevel(VipLevelData& level, const Server::VipLevelInfo& entry) {
  level.SetVipLevel(entry.vipLevel);
  level.SetVipPointsNeeded(entry.vipPointsNeeded);
  level.SetBattleRewardMultiplier(entry.battleRewardMultiplier);
  level.SetUpgradeSpeedMultiplier(entry.upgradeSpeedMultiplier);
  level.SetChestSpeedMultiplier(entry.chestSpeedMultiplier);
  level.SetCustomBonusTime(entry.customBonusTime);
  level.SetEnergyDiscountPerBattle(entry.energyDiscountPerBattle);
  level.SetPackReward(entry.packReward);
  level.SetDailyReward(entry.dailyReward);
  level.SetPassportRewardsMultiplier(entry.passportRewardsMultiplier);
  level.SetPurchaseVipDiscount(entry.purchaseVipDiscount);
}

// Gives the steps to a table and ties that table to the league. With one table tied to the first
// league and a second one free, the second league passes over the first table and takes the free
// one. From then on, that table is no longer open to other leagues.
void InjectStepsOf(Frame& frame, UniqueId id, const std::vector<Server::LeagueStepReward>& steps) {
  const Def<LeagueData> league = frame.catalogue.leagues.Get(id);
  if (!league) return WarnNotFound("LeagueData", id);

  // A table that names no league belongs to the first league that looks for one.
  const auto& tables = frame.catalogue.leagueStepRewards;
  // Takes the first match in the catalogue's order, so that order decides which free table a
  // league gets.
  const auto table = std::ranges::find_if(tables, [&](const auto& candidate) {
    return !candidate->LeagueData() || candidate->LeagueData() == league;
  });
  // Every table before the end is tied to another league, so there is none left to write to, and
  // these steps are skipped.
  if (table == tables.end()) return WarnNotFound("LeagueStepRewardData", id);
  (*table)->SetDatas(steps);
  (*table)->SetLeagueData(league);
  frame.Report(**table);
}

}  // namespace

void InjectCompetitions(Frame& frame, const Document& document) {
  const Server::GameInfo& game = document.game;
  const Catalogue& catalogue = frame.catalogue;
  frame.Apply(game.tournamentRewards, catalogue.tournamentRewards, "TournamentRewardData",
              WriteTournamentReward);
  frame.Apply(game.tournaments, catalogue.tournaments, "Tournament data", WriteTournament);
  frame.Apply(game.championshipMedals, catalogue.championshipMedals, "Championship Medal data",
              WriteChampionshipMedal);
  // Team rewards are the one kind here whose unknown ids are passed over without a warning.
  frame.Apply(game.teamRewards, catalogue.teamRewardDatas, kSilent, WriteTeamReward);
  frame.Apply(game.medals, catalogue.medals, "Medal data", WriteMedal);
}

void InjectSkipDeliveryCosts(Frame& frame, const Document& document) {
  SkipDeliveryData& table = *frame.catalogue.skipDeliveryData;
  // The whole cost table is replaced. The time becomes a span, while the cost stays a plain number
  // of seconds.
  table.SetSkipDeliveryCosts(ConvertAll(document.game.skipDeliveryCostTable, [](const auto& entry) {
    return SkipDeliveryCost{TimeSpan::FromSeconds(entry.time_sec), entry.cost_seconds};
  }));
  frame.Report(table);
}

// The levels have no ids, so they go by position.
void InjectVipLevels(Frame& frame, const Document& document) {
  const Server::VipInfo& info = document.game.vipInfo;
  const VipLevelDataCollection& levels = frame.catalogue.vipLevels;
  // Matching by position only works if both sides have the same number of levels. With 10 in the
  // client and 12 announced, no level is written at all, since a partial table would mix old and
  // new values.
  if (levels.Count() != info.numberOfLevels)
    return Log::Warning("Vip Levels are {} at metagame while only {} in the client",
                        info.numberOfLevels, levels.Count());

  for (size_t i = 0; i < levels.size(); ++i) {
    // The index is in range because `Check` in inject.cpp has refused documents with fewer VIP
    // records than `numberOfLevels`, and that number equals the client's count here. Surplus
    // records are ignored.
    WriteVipLevel(*levels[i], info.vipLevels[i]);
    frame.Report(*levels[i]);
  }
}

void InjectLeagueSteps(Frame& frame, const Document& document) {
  // The map's key is the league's id. A league that fails is skipped by itself, and the rest still
  // get their steps.
  for (const auto& [id, steps] : document.game.LeagueStepRewards) InjectStepsOf(frame, id, steps);
}

}  // namespace Injection
