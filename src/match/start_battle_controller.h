#pragma once

#include <memory>
#include <optional>

#include "app/managers.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "match/search/find_match_task.h"
#include "profile/fwd.h"

class IDownloadMapHandler;
namespace AssetSystem {
class BundlesLoadTask;
}

// Starts every battle that begins in the menus (see docs/finding_a_battle.md):
//   1. the metagame server accepts a search, and then pushes the address of a room
//   2. the waiting window reveals the map, which is downloaded if the device lacks it
//   3. the battle session connects, and changes the scene once the room has accepted it
// The bodies are in match/search/.
class StartBattleController final : public Component {
 public:
  static constexpr float Timeout = 10, BountyWarTimeout = 30;

  // The garage's battle button: one of a new player's first battles, his squad, or else the mode
  // selection.
  void NextBattle();
  // The same, but it leads to the level selection.
  void Battle();
  void OpenLevelSelect();
  // Starts the onboarding battle, unless the player has fought it.
  void StartTutorial();

  // Each search ends the one before it. Once a room has come, searches are ignored.
  void OnFindMatch(std::shared_ptr<PlayingMode> data);
  void OnSpectatorMode(std::shared_ptr<PlayingMode> data);
  // A single search without the tutorial's gate. Without a play the server picks the map.
  void FindMatch(const Def<ModeData>& mode, const Def<PlayData>& play = nullptr);
  void FindPartyMatchNow();
  void FindTeamMatchNow();
  void FindTournamentMatchNow(UniqueId tournamentId);
  void FindChampionshipMatchNow();
  void FindBountyWarMatchNow(UniqueId championshipId);

  // True from the start of a search until its room is joined, or until it has ended otherwise.
  bool IsSearching() const { return _stage != Stage::Idle; }
  // The team that the player has last fought in; null after he has gone on without it.
  const std::shared_ptr<TeamBattleParty::Party>& LastTeam() const { return _lastTeam; }
  void ForgetLastTeam() { _lastTeam.reset(); }
  // What a single search or one for a tournament looks for; else null.
  std::shared_ptr<PlayingMode> SearchedMode() const {
    return _findTask ? _findTask->playMode : nullptr;
  }
  // Ends the search and its download, and closes the waiting window.
  void CancelDownloadMap();
  // Both end the search, and show the server error window without its retry button.
  void OnError() { Fail(false); }
  void OnBattleFailure();
  // The player is on another device now, so this one fights no battle and enters none.
  void OnKicked();

  // The server's pushes.
  void StartBattle(const MetagameRoomInfo& room);
  void TeamStartBattle();
  void StartSyncBattle(const Json& push);
  // Joins the room at once.
  void Play(const MetagameRoomInfo& hostInfo);

 private:
  enum class Stage { Idle, Searching, Resyncing, Preparing, Joining };
  using Kind = FindMatchTask::Kind;
  static constexpr std::string_view kWatchdog = "Watchdog";

  void OnCreated() override;
  bool StartOnboarding();
  // False outside the menus, and once a room has come.
  bool IsFree() const;

  // search.cpp
  void StartFindTask(FindMatchTask task);
  Routine Search();
  void OnMismatch();
  void OnBotDetected();
  void CheckNeedRetry();
  void ArmWatchdog(float seconds);
  void EndSearch();
  void Abandon();
  void Fail(bool canRetry);
  void OnSilence();
  // Whether the player searches with his squad or team.
  bool IsOfGroup() const;
  // "Try again" for who has not reached the battle of his squad or team: he comes after the others,
  // as long as its room takes him.
  void FollowGroup(const FindMatchTask& group);

  // room.cpp
  bool GoesWithoutPlayer() const;
  void StayBehind();
  void StartGroupBattle(const MetagameRoomInfo& room, Kind kind);
  Routine PrepareBattle(MetagameRoomInfo info);
  Routine DownloadMap(Def<PlayData> data, Ref<IDownloadMapHandler> handler);
  void ReportMatchFound(const Def<PlayData>& play) const;
  Routine StartBattleInSeconds(int seconds, MetagameRoomInfo room);
  void ConnectToServerResult(bool success, int16_t errorCode);

  Stage _stage = Stage::Idle;
  // The search whose room is awaited. A team's member awaits one without having sent a request.
  std::optional<FindMatchTask> _findTask;
  std::shared_ptr<TeamBattleParty::Party> _lastTeam;
  bool _fightsInSquad = false;  // Also true after the battle, until the next one.
  std::shared_ptr<AssetSystem::BundlesLoadTask> _scenesDownloadTask;
};
