// The only road to the server, for the first connect and for every recovery. One run:
//   1. attempt to sign in (sign_in.h), for as long as the server cannot be reached
//   2. show the panel of a refusal; or hand the new profile to the features, load the menus if the
//      game has just started, settle what happened offline, and raise `ServerSyncDone`
//   3. two frames later, take the connecting screen away
// While that screen has a step, no other run begins.
#pragma once

#include <optional>

#include "app/root/sign_in.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/world/component.h"
#include "metagame/session/connection_result.h"

class AppOverlays;
class MetagameHandlerClient;

class ConnectLoop final : public Component {
 public:
  ConnectLoop(MetagameHandlerClient& client, AppOverlays& overlays)
      : _client(client), _overlays(overlays) {}

  // The wait before the retry with this number, from 1: 1 to 5 seconds at first, at most 10 to 14.
  static float RetryDelay(int retry);

  // Starts a run, or returns the one that is under way.
  RoutineHandle Connect() { return Begin(0); }
  // Connects anew because somebody has asked for it.
  void Resync() { Reconnect(0); }
  // Connects anew because something went wrong. If that happens repeatedly, the pauses between the
  // runs grow.
  void OnServerDisconnected();
  // Connects anew for what a battle has paid after the player had left it. A run that is under way
  // may have been too early for that, and a search or a battle must not be disturbed, so this waits
  // for their end.
  void FetchResult(Def<PlayData> battle);
  // Whether a run is under way that has not raised `ServerSyncDone` yet.
  bool AwaitsSync() const { return _awaitsSync; }
  // A battle can go on without the server, so the screens of a running connect are hidden. The
  // menus connect again later.
  void GiveWayToBattle();

 private:
  using ConnectionState = App::ConnectionState;

  void OnCreated() override;
  void OnFrame() override;
  void OnServerDisconnectedEvent(DisconnectReason reason, const Json& data);
  void OnProfileUpdateFailed(const std::string& route);
  void KickPlayer(const Json& data);

  bool Reconnect(float delay);
  RoutineHandle Begin(float delay);
  Routine Run(float delay);
  RoutineOf<ConnectionState> ClientConnectTask(float delay);
  RoutineOf<ConnectionState> AttemptUntilAnswered();
  RoutineOf<ConnectionState> Attempt();
  void ShowOutcome(ConnectionState outcome);
  Routine SitOutBan();

  MetagameHandlerClient& _client;
  AppOverlays& _overlays;
  RoutineHandle _run;
  RealTime _lastRunEnd;
  int _recoveriesInARow = 0;
  bool _awaitsSync = false;
  // A battle whose result the profile may lack.
  std::optional<Def<PlayData>> _unfetched;
};
