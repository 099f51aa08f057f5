#pragma once

#include "metagame/records/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class ClanWarSyncBattleBar;

// The synchronised battles of the running war: what a victory brings, how those so far have ended,
// and the way into the lobby of the next one.
class SyncBattleInvitation final : public ui::Widget {
 public:
  // False without a war in which the player fights. Then there is nothing to show.
  static bool HasBattles();
  // The members of the player's clan in the lobby of the next battle, in the order in which they
  // have joined.
  static std::vector<HandlerResponses::Clans::ClanWarContribution> MembersInLobby();
  static void OpenLobby();

  // True while the player can join a battle.
  bool Refresh();

 private:
  void Wire(Wiring& w) override;

  Ref<Text> _bonus, _waitingCount;
  Ref<ClanWarSyncBattleBar> _results;
  Ref<SceneObject> _waiting, _over;
  Ref<Button> _lobbyButton;
  LocalizationKey _bonusKey = "syncBattle.bonus";
  FIELDS(_bonus, _waitingCount, _results, _waiting, _over, _lobbyButton, _bonusKey)
};
