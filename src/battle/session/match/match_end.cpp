// The end of a match. A server sends each client the result; a client, and an offline match, then
//   1. finds out what the player has won, and credits it
//   2. tells missions and analytics
//   3. shows the results, and ends the battle
#include "battle/battle_host.h"
#include "battle/battle_random.h"
#include "battle/hud.h"
#include "battle/records/battle_profile.h"
#include "battle/records/match_end_info.h"
#include "battle/session/match/battle_rewards.h"
#include "battle/session/match/match_analytics.h"
#include "battle/session/server_logger.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/analytics/events/progression.h"
#include "core/analytics/events/tutorial.h"
#include "data/competitions/tournament_data.h"
#include "data/definition_host.h"
#include "data/missions/new_mission_data.h"
#include "engine/storage/settings.h"
#include "profile/local_profile.h"

using namespace TankNetwork;
using EarnedChest = BattleHud::EarnedChest;

namespace {

// The defaults stand for a match with nothing settled: EndMatchOnClient uses them when there is no
// card or no local profile, so the later steps see a defeat, no reward and no chest.
struct Outcome {
  bool victory = false;
  int reward = 0;
  Def<ChestData> gainedChest;
};

ChestPrize TutorialChest(User::LocalProfile& player) {
  Analytics::MetagameTutorial24();
  return player.RewardTutorialChest();
}

// The chest of an offline match depends on the profile alone, not on the result: the tutorial
// chest must be unrecorded and the battle count 0. In any other case `nullopt` goes on to the
// reward calculation.
std::optional<ChestPrize> OfflineChest(User::LocalProfile& player) {
  if (BattleHost::Current().TutorialChestRecorded() || player.Stats().Battles != 0)
    return std::nullopt;
  return TutorialChest(player);
}

// The tutorial's chest comes before all others, whatever the result.
std::optional<ChestPrize> OnlineChest(const TankNetworkManager& session, User::LocalProfile& player,
                                      bool earned) {
  // Reset first, so that each early return below leaves the HUD without a chest type.
  Hud().SetResultChestType(EarnedChest::Null);
  // This check stands before the tutorial's, so these three modes give no tutorial chest either.
  if (session.IsBountyWarMode() || session.IsIntegralWarMode() || session.IsPveMode())
    return std::nullopt;
  if (!BattleHost::Current().TutorialChestRecorded()) {
    // While the tutorial chest is outstanding, a profile with 0 to 2 battles gets nothing, even if
    // `earned` is true. From 3 on it gets the tutorial chest, even after a defeat.
    if (player.Stats().Battles < 3) return std::nullopt;
    Hud().SetResultChestType(EarnedChest::TutorialChest);
    return TutorialChest(player);
  }
  if (!earned || session.IsTeamMatchMode()) return std::nullopt;
  Hud().SetResultChestType(EarnedChest::OtherChest);
  return player.RewardBattleChest();
}

// Counts from 0 through the winners only, in the order of the final scores. If A wins and the list
// is A1, B1, A2, then A2 gets 1, since B1 is passed over. A listed player whose tank is not found
// takes up no place. Losers, and modes other than the team match, get -1.
int PlaceAmongWinners(const TankNetworkManager& session, const MatchStanding& standing,
                      int16_t playerId) {
  if (!session.IsTeamMatchMode()) return -1;
  int place = 0;
  for (const PlayerScore& score : standing.finalScores) {
    const TankController* tank = session.TankControllerFromId(score.playerId);
    if (!tank || tank->Team() != standing.VictoryTeam()) continue;
    if (score.playerId == playerId) return place;
    ++place;
  }
  return -1;
}

// Credits the player and changes `card` on the way. Offline, the order matters: the clamp comes
// before the report and the rewards, so that both work with the limited numbers.
Outcome Settle(TankNetworkManager& session, const MatchStanding& standing, BattleProfile& card) {
  User::LocalProfile& player = *User::LocalProfile::Current();
  const bool offline = session.OfflineMode();
  // Saved before the clamp, which sets the kills to 0.
  const int kills = card.Stats().kills;
  std::shared_ptr<MatchEndBattleHistoryInfo> report;
  if (offline) {
    TankNetworkManager::ClampOfflineBattleResult(card);
    // The report counts ranks from 1, so index 0 becomes 1.
    report = session.GenerateUserInfo(player.Id(), card, false,
                                      standing.IndexOf(card.PlayerId()) + 1, standing);
  }
  const auto prize =
      offline ? OfflineChest(player) : OnlineChest(session, player, standing.EarnsChest(card));
  const auto granted =
      BattleRewards(session, player, standing, card)
          .ApplyBattleRewardLocal(
              prize, offline ? -1 : PlaceAmongWinners(session, standing, card.PlayerId()));
  Hud().UpdateBattleScore3XStatus(granted.scoreMultiplier);
  // The report was filled while the kills were 0. Restoring them on the card afterwards does not
  // change it.
  if (offline) BattleHost::Current().OfflineMatchEnd(report);
  card.Stats().kills = kills;  // The results show even kills that don't count.
  // A prize that did not succeed is passed on as no chest, so neither the HUD nor analytics shows
  // one.
  return {standing.HasWon(card), granted.reward,
          prize && prize->Succeeded() ? prize->Chest() : nullptr};
}

void AdvanceMissions(const TankNetworkManager& session, const MatchStanding& standing,
                     const BattleProfile& card, bool victory) {
  using enum NewMissionType;
  BattleHost& host = BattleHost::Current();
  // Advances the mission for playing in any case, and the one for winning only after a victory. A
  // tournament of tier 2 that is won sends 0 for the first and 2 for the second.
  const auto advance = [&](NewMissionType played, NewMissionType won, int value = 0) {
    host.UpDateNewMissionProgress(played, 0);
    if (victory) host.UpDateNewMissionProgress(won, value);
  };
  const GameMode mode = session.GameRules()->Mode();
  const Def<TournamentData> tournament = session.Tournament();
  host.MatchEbded(
      {victory, mode, static_cast<bool>(tournament), session.PartyMembers > 0, card.Stats().score});
  // First place in a list of one does not count.
  if (standing.IndexOf(card.PlayerId()) == 0 && standing.finalScores.size() > 1)
    host.UpDateNewMissionProgress(NEWBATTLERANK, 0);
  if (card.Stats().backHits > 0)
    host.UpDateNewMissionProgress(NEWCRITICALHIT, card.Stats().backHits);

  // A tournament match counts as a challenge and not for its mode as well. A championship entry
  // advances neither kind, but still reaches the general missions below.
  if (tournament) {
    advance(NEWADDCHALLENGE, NEWCHALLENGEVICTORY, tournament->Tier());
  } else if (!session.ChampionshipEntry) {
    if (mode == GameMode::FreeForAll) advance(NEWADDPERSONA, NEWPERSONALVICTORY);
    if (mode == GameMode::DeathMatch) advance(NEWADDTEAM, NEWTEAMVICTORY);
    if (mode == GameMode::Conquest) advance(NEWADDSTRONGHOLD, NEWSTRONGHOLDVICTORY);
  }
  host.UpDateNewMissionProgress(NEWBATTLE, 0);
  if (victory && !session.IsBountyWarMode() && !session.IsIntegralWarMode())
    host.UpDateNewMissionProgress(NEWMODEVICTORY, 0);
}

// For a beginner the first three places count as a win.
void StoreLastResult(bool victory, int index) {
  const DefinitionHost& host = DefinitionHost::Current();
  // The key begins with the player's GUID, so profiles on one device keep separate results. An
  // index of -1 fails the range check and can't pass as a place among the first three.
  Service<Settings>().SetInt(host.PublicGUID() + "_LastBattleResult",
                             victory || (index >= 0 && index < 3 && host.NoviceActivityRunning()));
}

void ShowResults(const TankNetworkManager& session, const MatchStanding& standing, int index,
                 int randomSeed) {
  // Points into `standing`, and is null for a spectator or a player who is not listed.
  const PlayerScore* score = index < 0 ? nullptr : &standing.finalScores[index];
  Hud().UpdateScores(standing.finalScores);
  Hud().UpdateTeamsScore(standing.teamA, standing.teamB);
  Hud().ShowTimeOut();
  if (session.IsIntegralWarMode()) Hud().SetIntegralResultInfo(score);
  if (!session.IsPveMode()) return;
  if (score) Hud().SetCommanderPveResultInfo(*score, index + 1, randomSeed);
  Analytics::CommanderRelicaBattleEndAnalytics(session.CommanderStageId, index > 3 ? 3 : 3 - index);
}

void UpdateWarAid(const TankNetworkManager& session, const MatchStanding& standing,
                  const BattleProfile& card) {
  // A draw between teams is not a loss. Without teams, index 3, the fourth place, is the first
  // that counts as one.
  const bool lost = session.IsTeams()
                        ? standing.VictoryTeam() != GameTeam::None && !standing.HasWon(card)
                        : standing.IndexOf(card.PlayerId()) >= 3;
  if (lost) BattleHost::Current().TryTriggerWarAid();
}

}  // namespace

void TankNetworkManager::NotifyBattleFinished(bool isServer, Ranking scores) {
  const int teamA = _teamScores.ValueOr(GameTeam::A), teamB = _teamScores.ValueOr(GameTeam::B);
  // Drawn once, before the loop, so that all clients and the server's own standing share one seed.
  // It stays 0 outside PvE.
  const int randomSeed = isServer && IsPveMode() ? BattleRandom::Current().Range(10000, 20000) : 0;
  // First: with no player left, the session is reset at once.
  for (const ConnectionPtr& connection : Connections()) {
    const Client* client = GetClient(*connection);
    // A connection without a client still gets the scores, with empty stats of its own.
    const MatchResult result{teamA, teamB, client ? client->UserProfile->Stats() : BattleStats(),
                             NetworkMessageList(scores), randomSeed};
    connection->Send(TankNetworkEvents::ServerBattleFinished, result, Channel::kEvents);
  }
  NotifyTimeout(isServer, teamA, teamB, scores, randomSeed);
}

// Both sides come through here with the same numbers, and part after the match is marked as over.
void TankNetworkManager::NotifyTimeout(bool isServer, int teamA, int teamB, Ranking scores,
                                       int randomSeed) {
  MatchStanding standing(*GameRules(), teamA, teamB, scores);
  standing.randomSeed = randomSeed;
  _isMatchOver = true;
  if (!isServer) return EndMatchOnClient(standing, randomSeed);
  ServerLogger::Log("Match timeout");
  // Raised before the reset is started, so that listeners get the standing while the session still
  // exists.
  ServerMatchEnded.Raise(standing);
  ServerLogger::Log("Result list ok");
  ServerLogger::Log("Result sent, invoking session reset");
  Start(EnsureSessionReset());
}

void TankNetworkManager::EndMatchOnClient(const MatchStanding& standing, int randomSeed) {
  const TankController* own = LocalController();
  const int index = own ? standing.IndexOf(own->UserId()) : -1;
  // Null if there is no own tank or its player is not in the final scores. The card is kept apart
  // from the tank because it is needed after the tanks are destroyed.
  const ProfilePtr card = index >= 0 ? own->UserProfile() : nullptr;
  // Settling comes first, because missions, analytics and the stored result all take their values
  // from the outcome.
  const Outcome outcome =
      card && User::LocalProfile::Current() ? Settle(*this, standing, *card) : Outcome();
  Hud().SetResultHasChest(static_cast<bool>(outcome.gainedChest));

  if (card) AdvanceMissions(*this, standing, *card, outcome.victory);  // Spectators have none.
  StoreLastResult(outcome.victory, index);
  MatchEndAnalytics(*this, standing, outcome.victory, outcome.reward, outcome.gainedChest);
  ShowResults(*this, standing, index, randomSeed);

  // The client stops only after the results have been read from the session and handed to the HUD.
  StopClient();
  if (_offlineMode) {
    for (const Ref<TankController>& tank : _spawnedOnClient) {
      // A tank may be gone already, which leaves an empty reference in the list.
      if (!tank) continue;
      tank->SetEnabled(false);  // This frame may run more steps.
      tank->LeaveVisual();
      tank->Object().Destroy();
    }
    ClearSpawners();
  }
  if (card) UpdateWarAid(*this, standing, *card);
  BattleHost::Current().OffersAfterMatch(outcome.victory);
}
