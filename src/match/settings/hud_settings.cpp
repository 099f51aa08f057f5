// The settings panel, spectating, the layers around the kill camera, and a lost connection.
#include "app/session.h"
#include "battle/audio/battle_audio.h"
#include "battle/session/tank_network_manager.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/controls/button.h"
#include "match/deck/skill_panel.h"
#include "match/hud/game_hud.h"
#include "match/scores/battle_player_info_panel.h"
#include "match/settings/game_error_popup.h"
#include "match/settings/setting_interface.h"
#include "match/settings/spectator_panel.h"

void GameHud::WatchConnection() {
  Session().ClientState().StatusChanged.Bind(this, &GameHud::ClientStatusChanged);
  // A player without a way back has not given the battle up. The menus tell him how it has ended.
  _errorPopup->QuitPressed.Bind(
      this, [this] { Session().ClientState().CanReconnect() ? LeaveGame() : Exit(); });
  _errorPopup->ReconnectPressed.Bind(this, &GameHud::ReconnectGame);
}

void GameHud::StartSettings() {
  _settingsButton->Clicked.Bind(this, [this] { ShowSettings(!IsSettingsShown()); });
  _settingInterface->ClosePressed.Bind(this, [this] { ShowSettings(false); });
  _settingInterface->GiveUpPressed.Bind(this, &GameHud::ShowGiveUp);
  _settingInterface->ModeChosen.Bind(this, [this] { Audio().PlayUiTabsJoinSound(); });
  CheckErrorPopup(ClientStatus::Connected, Session().ClientState().Status(), true);
}

void GameHud::SetupSettings(TankController& tank) { _settingInterface->Setup(tank); }

bool GameHud::IsSettingsShown() const { return _settingInterface->ActiveSelf(); }

// The panel lies over the deck, so the deck can stay as it is.
void GameHud::ShowSettings(bool show) {
  if (show == IsSettingsShown()) return;
  _settingInterface->SetActive(show);
  show ? Audio().PlayPopUpOpen() : Audio().PlayPopUpClose();
}

void GameHud::SpectateGame() {
  ShowSpectateWindow();
  _spectatorUI->Begin();
  _scoresButton->SetInteractable(true);
}

void GameHud::HideWatchTheWarUi() {
  _techContent->SetActive(false);
  ShowBattleControls(false);
  HideBattleStatus();
  ShowBattleDeck(false);
}

void GameHud::StopSpectating() {
  if (_spectatorUI) _spectatorUI->StopSpectating();
}

void GameHud::DisableCanvas() {
  HideGameTime();
  for (const Ref<Canvas>& layer : {_mainLayer, _inputLayer, _energyLayer}) layer->SetEnabled(false);
  StopSpectating();
  SetRevengeHUD(nullptr);
}

// Only what stands at the screen's edges is shown again, so that the last explosion can be seen.
// During the results everything stays hidden.
void GameHud::EnableCanvas() {
  for (const Ref<Canvas>& layer : {_mainLayer, _inputLayer, _energyLayer})
    layer->SetEnabled(_playing);
  HideGameTime();
  HideWatchTheWarUi();
  _battlePlayerInfoPanel->FinishedClosing();
  _spectatorUI->SetActive(false);
}

void GameHud::ClientStatusChanged(ClientStatus previous, ClientStatus current) {
  CheckErrorPopup(previous, current, _playing);
}

void GameHud::CheckErrorPopup(ClientStatus previous, ClientStatus current, bool canShowError) {
  if (current == ClientStatus::Connected) {
    _errorPopup->SetActive(false);
  } else if (previous == ClientStatus::Connected && canShowError) {
    _hasLostLine = true;
    _errorPopup->TellCostOfLeaving(CostOfLeaving());  // The player's tank is about to go.
    Stop("Line");
    Start("Line", WinBackLine());
  }
  _errorPopup->Setup(Session().ClientState());
}

// If the connection was only interrupted for a moment, it is back before the player has to read
// anything.
Routine GameHud::WinBackLine() {
  constexpr double kPatience = 1.5, kLeastPause = 2;
  const ClientState& state = Session().ClientState();
  const RealTime lostAt = Time::Real();
  RealTime nextTry = lostAt;
  while (true) {
    co_await NextFrame{};  // The session is still closing the old connection.
    if (!_playing || state.Status() == ClientStatus::Connected) co_return;
    const bool isKicked = App::IsValid() && App::UserKicked();
    const bool canReconnect = state.CanReconnect() && !isKicked;
    // The line was lost before the match was set up here, which a rejoin would not make good. If
    // the player may still return, the garage asks him.
    if (!isKicked && !_gameRules) co_return Exit();
    if (!canReconnect || Time::Real() - lostAt > kPatience) ShowErrorPopup();
    if (!canReconnect) co_return;
    if (state.Status() != ClientStatus::Disconnected || Time::Real() < nextTry) continue;
    nextTry = Time::Real() + kLeastPause;
    ReconnectGame();
  }
}

void GameHud::ShowErrorPopup() {
  if (_errorPopup->ActiveSelf()) return;
  Audio().PlayPopUpOpen();
  DestroyGiveUp();
  _errorPopup->SetActive(true);
}

void GameHud::ReconnectGame() { Session().Reconnect(); }
