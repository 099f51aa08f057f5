#pragma once

#include "app/managers.h"
#include "core/definitions/def.h"
#include "data/fwd.h"

struct MetagameRoomInfo;

// Leads from the menus into a room:
//   1. the metagame server takes up the search, and then pushes the room's address
//   2. the battle session connects, and once the room has accepted it, changes the scene
class StartBattleController final : public Component {
 public:
  // The garage's battle button: one of a new player's first battles, or else the mode selection.
  void NextBattle();
  // The same, but it leads to the level selection.
  void Battle();
  void OpenLevelSelect();
  void StartTutorial();
  // Without a play the server picks the map. Ignored while a search runs.
  void FindMatch(const Def<ModeData>& mode, const Def<PlayData>& play = nullptr);
  bool IsSearching() const { return _searching; }
  void StartBattle(const MetagameRoomInfo& room);

 private:
  void OnCreated() override;
  static void Play(const MetagameRoomInfo& hostInfo);
  void ConnectToServerResult(bool success, int16_t code);
  void AskForCaptcha(const Def<ModeData>& mode, const Def<PlayData>& play);
  void OnBattleFailure();
  void OnError();

  bool _searching = false;
};
