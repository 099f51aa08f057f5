// The search for a match, and what happens during one.
#pragma once

#include <optional>

#include "core/analytics/event.h"
#include "core/types/game_mode.h"
#include "core/types/unique_id.h"

namespace Analytics {

struct Match {
  UniqueId playDataId, battleId;
  UniqueId mapId, modeId;  // Of the play; empty when it is unknown.
  TankNetwork::GameMode mode{};
  int partyMembers = 0;
  std::optional<std::string> tournament;  // Its asset name.
};

// How a match stood when something befell it.
struct MatchMoment {
  std::string source;
  bool playing = false;
  int gameTime = 0;                // In seconds.
  std::optional<bool> spectating;  // None without a local tank.
};

Text GameModeToString(TankNetwork::GameMode mode);
void AddMatchInfoParams(Params& eventParams, const Match& match);
Params MatchEvent(const Match& match, const MatchMoment& moment);

inline constexpr ServiceEvent<int> FindPartyMatch{"FindPartyMatch"};
inline constexpr ServiceEvent<> FindMatchRetry{"FindMatchRetry"};
void FindMatchError(int partyMembers, std::optional<Text> tournament = {});
void StartMatchError(int errorCode);
void ReconnectionMatchError(int errorCode);
inline constexpr ServiceEvent<UniqueId, UniqueId> SendDownloadMapFailedThinkingLogEvent{
    "download_map_failed", {"download_map_failed_modeId", "download_map_failed_mapId"}};

// `errorType` is the name of the client's last error: "Unknown", "Disconnection" or "Error".
void MatchDisconnected(Text errorType, int errorCode, const Match& match,
                       const MatchMoment& moment);
inline constexpr ServiceEvent<> MatchReconnected{"MatchReconnected"};

// Stores the match when the application is paused in it, until `ClearMatchInterrupted`.
void MatchInterrupted(const Match& match, const MatchMoment& moment);
void ClearMatchInterrupted();
// Checks and clears what an earlier run has left stored. No event comes of it.
void CloseInterruptedMatch();

inline constexpr ServiceEvent<int> SendClickedRevengeThinkingLogEvent{
    "ClickedRevenge", {"ClickedRevenge_hardcostnum"}, "点击复仇按钮:costHard:{0}"};
inline constexpr ServiceEvent<> SendSuccessRevengeThinkingLogEvent{"SuccessRevenge"};
void InstantRespawn(int cost);
inline constexpr ServiceEvent<int, UniqueId> BattleInitantRespawnThinkingLogEvent{
    "reborn", {"goldnum", "modeid"}, "reborn,goldnum:{0},modeid:{1}"};
void BattleStatsChanged();

inline constexpr Silent FindSingleMatch, MatchFound, MatchStart, StartMatch, MatchHistory, MatchEnd,
    LeaveGame, MatchKill, MatchDeath, MatchGivenUp, CreateParty, StartedPartyBattle,
    TankCapturedFlag, TankStolenFlag, TankRecoveredFlag, SendUserUsePowerUpCardForBattle;
inline constexpr Silent MatchResultTeam, MatchResultTeamsVictory, MatchResultTeamsLost,
    MatchResultTeamsDraw, MatchResultConquestVictory, MatchResultConquestLost,
    MatchResultConquestDraw, MatchResultCTFVictory, MatchResultCTFLost, MatchResultCTFDraw,
    MatchResultFFA;

}  // namespace Analytics
