// The lobby of a clan war's synchronised battle: who of both clans has come. The opponents stay
// unknown until the battle is about to start. The player takes part for as long as the screen is in
// the stack, so he may choose his cards meanwhile.
#pragma once

#include "core/types/unique_id.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class ClanBadge;
class EquipCardItem;

class SyncBattlePlayerCell final : public ui::Widget {
 public:
  // The empty id stands for a free place.
  void Setup(UniqueId playerId, UniqueId clanId, bool hideIdentity);
  void Reveal();

 private:
  std::string _playerName = "???";
  bool _empty = true;

  Ref<SceneObject> _notSet, _set;
  Ref<Text> _name;
  Ref<Image> _badge;
  FIELDS(_notSet, _set, _name, _badge)
};

class SyncBattleLobbyClan final : public ui::Widget {
 public:
  void Setup(UniqueId clanId);
  void RevealPlayers();

 private:
  void Defaults() override { _players.resize(4); }

  Ref<ClanBadge> _badge;
  Ref<Text> _name;
  std::vector<Ref<SyncBattlePlayerCell>> _players;
  FIELDS(_badge, _name, _players)
};

class SyncBattleLobbyWindow final : public GameScreen::Window {
 public:
  void Show() override;
  void UpdateUI();
  void SyncBattleStart(int remainingSeconds);
  void QuickEquiPressed(EquipCardItem& card);

 private:
  void Defaults() override { _equipCardItems.resize(4); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void Join();
  void LeaveIfClosed();
  Routine ForbidLeaving();

  bool _takesPart = false, _starts = false;

  Ref<SyncBattleLobbyClan> _myClan, _opponentClan;
  std::vector<Ref<EquipCardItem>> _equipCardItems;
  Ref<Text> _statusLabel, _bonus;
  Ref<Button> _leaveLobbyButton;
  LocalizationKey _waitingForPlayersKey = "syncBattle.waiting",
                  _battleStartsInKey = "syncBattle.startsIn", _refusedKey = "syncBattle.refused",
                  _bonusKey = "syncBattle.victoryBrings";
  FIELDS_AND(GameScreen::Window, _myClan, _opponentClan, _equipCardItems, _statusLabel, _bonus,
             _leaveLobbyButton, _waitingForPlayersKey, _battleStartsInKey, _refusedKey, _bonusKey)
};

namespace Screens {
inline const ui::ScreenKey SyncBattleLobby{"SyncBattleLobby",
                                           ui::Windows<SyncBattleLobbyWindow>(),
                                           {.title = "syncBattle.title", .fullScreen = true}};
}
