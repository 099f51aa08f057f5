/*
 * Gathers the facts of a match from the session and sends them to analytics, once at the start and
 * once at the end. MatchFacts describes the match for both reports, so their events carry the same
 * ids. At the end SidesOf adds the number of players and RecordOf the local player's own figures.
 * General events go out for each match, others only for certain modes or for a championship. The
 * session and the standing are only read.
 */
#include "battle/session/match/match_analytics.h"

#include "battle/battle_host.h"
#include "battle/records/battle_profile.h"
#include "battle/session/match/match_standing.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/analytics/events/battle.h"
#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/events/competition.h"
#include "core/analytics/quality_timers.h"
#include "data/chests/chest_data.h"
#include "data/competitions/tournament_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/skill_data.h"
#include "data/modes/play_data.h"

using namespace Analytics;

namespace {

BattleRecord RecordOf(const TankNetwork::BattleProfile& card) {
  using enum MapItemType;
  const TankNetwork::BattleStats& stats = card.Stats();
  // The values are matched to the fields of BattleRecord by position, so a field inserted or moved
  // there must be moved here too.
  BattleRecord record{stats.score,
                      stats.kills,
                      stats.deaths,
                      stats.frontHits,
                      stats.backHits,
                      stats.sideHits,
                      stats.distanceDriven,
                      stats.GetCollected(SoftCurrencyItem),
                      stats.GetCollected(HardCurrencyItem),
                      stats.GetCollected(GasItem),
                      stats.GetCollected(ScoreItem)};
  // What isn't equipped leaves its field at the default.
  if (const auto decal = card.EquippedDecal()) record.decal = decal->UniqueId();
  if (const auto pattern = card.EquippedPattern()) record.pattern = pattern->UniqueId();
  if (const auto skill = card.EquippedTechSkill()) record.skill = skill->AssetName();

  // An id that the catalogue doesn't know is left out, so the list of names can be shorter than
  // the list of ids.
  const auto addCard = [](std::vector<std::string>& names, UniqueId id) {
    if (const auto data = TankNetworkManager::PowerUpCards().Get(id))
      names.push_back(data->AssetName());
  };
  // The used cards and the deck are kept apart: the first come from what was consumed, the second
  // from the cards held originally.
  for (const auto& used : stats.consumedCards) addCard(record.usedCards, used.cardId);
  for (const UniqueId id : stats.originalCards) addCard(record.deck, id);
  for (const auto& [id, rounds] : stats.consumedAmmo) {
    if (const auto ammo = TankNetworkManager::Ammo().Get(id))
      record.usedAmmo.push_back({ammo->AssetName(), rounds.shots});
  }
  return record;
}

// Players without a team count as team B.
BattleSides SidesOf(const TankNetworkManager& session, const MatchStanding& standing) {
  BattleSides sides{session.IsTeams()};
  for (const auto& score : standing.finalScores) {
    // A score whose tank the session can't find is not counted, so the sides may add up to fewer
    // than the final scores.
    if (const TankController* tank = session.TankControllerFromId(score.playerId))
      ++(tank->Team() == GameTeam::A ? sides.teamA : sides.teamB);
  }
  return sides;
}

void ReportTeamResult(GameMode mode, bool victory, bool draw) {
  // Victory is tested before the draw, so a match flagged as both is reported as won. Modes not
  // named below send nothing.
  const auto report = [&](const Silent& won, const Silent& drawn, const Silent& lost) {
    (victory ? won : draw ? drawn : lost)();
  };
  if (mode == GameMode::DeathMatch)
    report(MatchResultTeamsVictory, MatchResultTeamsDraw, MatchResultTeamsLost);
  if (mode == GameMode::Conquest)
    report(MatchResultConquestVictory, MatchResultConquestDraw, MatchResultConquestLost);
  if (mode == GameMode::CaptureTheFlag)
    report(MatchResultCTFVictory, MatchResultCTFDraw, MatchResultCTFLost);
}

void ReportKillTask() {
  const auto progress = BattleHost::Current().KillTaskProgress();
  if (!progress) return;
  const auto [kills, wanted] = *progress;
  Log::Debug("<color=#ff0000>currentProgress:{},targetKillFirst:{}</color>", kills, wanted);
  // Sent whenever the count is at or above the target, not only when this match has reached it.
  if (kills >= wanted) KillMissionFirstLogEvent();
}

}  // namespace

Match MatchFacts(const TankNetworkManager& session) {
  // Each source below may be missing. Its fields then keep their defaults and the event is sent
  // all the same.
  Match match{.partyMembers = session.PartyMembers};
  if (const auto& info = session.MatchInfo()) {
    match.playDataId = info->PlayDataId;
    match.battleId = info->BattleId;
  }
  if (const Def<PlayData>& play = session.PlayData()) {
    match.mapId = play->MapSceneId();
    match.modeId = play->ModeId();
    match.mode = play->Rules().Mode();
  }
  if (const auto tournament = session.Tournament()) match.tournament = tournament->AssetName();
  return match;
}

void ReportMatchStart(const TankNetworkManager& session) {
  const ConnectionPtr& server = session.ClientConnection();
  // Without a connection, as in an offline match, the round trip is given as 0.
  const BattleStart start{server ? server->RoundTripMilliseconds() : 0,
                          static_cast<int>(session.SpawnedOnClient().size()),
                          BattleHost::Current().ServerRegion()};
  const Match match = MatchFacts(session);
  GameQualityAnalytics::EndGameLoading();
  MatchStart(match, start);
  SendBattleStartThinkingLogEvent(match, start);
  if (session.ChampionshipEntry) MatchStartChampionship(match, start);
}

void MatchEndAnalytics(const TankNetworkManager& session, const MatchStanding& standing,
                       bool victory, int reward, const Def<ChestData>& gainedChest) {
  const Match match = MatchFacts(session);
  const BattleSides sides = SidesOf(session, standing);
  std::optional<BattleRecord> record;
  // Without a local tank the record stays empty. The events take it as optional and are sent
  // anyway.
  if (const TankController* own = session.LocalController()) record = RecordOf(*own->UserProfile());

  if (match.mode == GameMode::FreeForAll) {
    MatchResultFFA(match, record, reward);
    // Everybody found without team A is counted in teamB, so the sum is the number of players even
    // though the mode has no teams.
    SendFreeAllBattleFinishThinkingLogEvent(
        match, sides.teamA + sides.teamB, record, reward,
        gainedChest ? std::optional<Text>(gainedChest->AssetName()) : std::nullopt);
  }
  ReportTeamResult(match.mode, victory, standing.VictoryTeam() == GameTeam::None);
  MatchEnd(match, sides, session.ActiveJandaias());
  SendBattleFinishThinkingLogEvent(match, sides, record, victory);
  ReportKillTask();
  // The events below are for championship matches only, and come on top of the general ones.
  if (!session.ChampionshipEntry) return;
  MatchResultChampionship(match, record, reward);
  MatchEndChampionship(match, sides);
}
