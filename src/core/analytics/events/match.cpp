/*
 * Describes a match as one set of parameters, and reports the errors around finding and playing
 * one. MatchEvent builds that set for two uses: MatchDisconnected sends it at once, while
 * MatchInterrupted stores it in the settings as JSON. The stored text stays until
 * ClearMatchInterrupted removes it, or until CloseInterruptedMatch checks and removes it in a
 * later run. The stored match is never sent from here.
 */
#include "core/analytics/events/match.h"

#include "core/analytics/conversion_checks.h"
#include "core/analytics/player_facts.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"

namespace Analytics {
namespace {
// There is one key for all matches, so a new interruption replaces the stored one. With a changed
// key, CloseInterruptedMatch would no longer find what an earlier run has stored.
constexpr Text kMatchInterruptedKey = "MatchInterruptedEvent";
}

Text GameModeToString(TankNetwork::GameMode mode) {
  using enum TankNetwork::GameMode;
  switch (mode) {
    case FreeForAll:
      return "FFA";
    case DeathMatch:
      return "Team";
    case Conquest:
      return "Conquest";
    case CaptureTheFlag:
      return "CTF";
    case LastManStanding:
      return "LastMan";
    case HardcoreDeathMatch:
      return "HardcoreTeam";
    default:
      // A mode without a case of its own ends here, and this exact text is what BattleMode then
      // carries.
      return "unknow";
  }
}

void AddMatchInfoParams(Params& eventParams, const Match& match) {
  eventParams.Add({{"Map", match.playDataId},
                   {"BattleId", match.battleId},
                   {"MapId", match.mapId},
                   {"ModeId", match.modeId}});
}

Params MatchEvent(const Match& match, const MatchMoment& moment) {
  Params parameters{{"Source", moment.source}, {"BattleMode", GameModeToString(match.mode)}};
  AddMatchInfoParams(parameters, match);
  // A match outside a tournament says "none", so the key Challenge is present in either case.
  parameters.Add({{"MatchTime", moment.gameTime},
                  {"PartyMembers", match.partyMembers},
                  {"Challenge", match.tournament.value_or("none")},
                  {"Playing", moment.playing}});
  parameters.Add(PlayerProfileInfo(PlayerOrBlank()));
  // Without a local tank the key is left out, which keeps that case apart from a tank that is not
  // spectating (false).
  if (moment.spectating) parameters.Set("Spectating", *moment.spectating);
  return parameters;
}

void FindMatchError(int partyMembers, std::optional<Text> tournament) {
  ThinkingLogEvent("FindMatchError", {{"PartyMembers", partyMembers},
                                      {"Challenge", tournament.value_or("none")},
                                      {"countryCode", CountryCode()}});
}

void StartMatchError(int errorCode) {
  ThinkingLogEvent("StartMatchError",
                   {{"Error", std::to_string(errorCode)}, {"countryCode", CountryCode()}});
}

void ReconnectionMatchError(int errorCode) {
  ThinkingLogEvent("ReconnectionMatchError", {{"Error", std::to_string(errorCode)}});
}

void MatchDisconnected(Text errorType, int errorCode, const Match& match,
                       const MatchMoment& moment) {
  Params parameters = MatchEvent(match, moment);
  // The code stays a number here, whereas StartMatchError and ReconnectionMatchError send theirs
  // as text.
  parameters.Add({{"ClientError", errorType}, {"ClientErrorCode", errorCode}});
  ThinkingLogEvent("MatchDisconnected", std::move(parameters));
}

void MatchInterrupted(const Match& match, const MatchMoment& moment) {
  Service<Settings>().SetString(kMatchInterruptedKey,
                                MatchEvent(match, moment).ToJson().ToString());
  // Saved at once, because a paused application can be ended by the system without another chance
  // to write.
  Service<Settings>().Save();
}

void ClearMatchInterrupted() {
  Service<Settings>().DeleteKey(kMatchInterruptedKey);
  Service<Settings>().Save();
}

void CloseInterruptedMatch() {
  const std::string stored = Service<Settings>().GetString(kMatchInterruptedKey);
  // Empty text means that there is nothing to check. Text that does not parse becomes a default
  // Json, so one test reports both broken text and valid JSON of another kind, such as [1].
  if (!stored.empty() && !Json::Parse(stored).value_or(Json()).IsObject()) {
    Log::Error("Failed to parse MatchInterrupted event parameters to send ({})", stored);
  }
  // Cleared even if the check has failed; otherwise the same bad text would be reported again in
  // each later run.
  ClearMatchInterrupted();
}

void InstantRespawn(int cost) { AnalyticsEventX::InstantRespawn(); }

void BattleStatsChanged() { AnalyticsEventX::ScoreChanged(); }

}  // namespace Analytics
