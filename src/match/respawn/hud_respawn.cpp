// Between two lives: the respawn window, and what the player buys in a battle.
#include "app/session.h"
#include "battle/audio/battle_audio.h"
#include "battle/battle_host.h"
#include "battle/records/tank_rests.h"
#include "battle/session/match/respawn_price.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "commerce/purchase_analytics.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/match.h"
#include "data/modes/mode_data.h"
#include "data/modes/play_data.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/drawn_sprite.h"
#include "engine/storage/settings.h"
#include "match/deck/gameplay_battle_deck.h"
#include "match/deck/skill_panel.h"
#include "match/feeds/text_feed.h"
#include "match/hud/game_hud.h"
#include "match/hud/tips/battle_tips.h"
#include "match/minimap/power_up_placement.h"
#include "match/respawn/revenge_hud.h"
#include "match/respawn/score_screen_ammo_selector.h"
#include "match/respawn/select_tank_window.h"
#include "match/scores/battle_player_info_panel.h"
#include "match/scores/score_window_bottom_panel_controller.h"
#include "match/scores/scores_window.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"

namespace {

// The same price serves the check before a purchase and the deduction after it, so what was
// affordable is also what is taken.
int PriceOf(const PackItemData& pack) { return pack.BaseStoreInfo().GetCost(Currency::Hard); }

// The event needs an item made from the pack, so callers must have a pack in hand; it is sent for
// refused purchases as well as for successful ones.
void ReportPurchase(PackItemData& pack, bool successful) {
  Analytics::ItemPurchased(*pack.CreatePackItem(), Currency::Hard, successful);
}

}  // namespace

void GameHud::SetupTankSwitching(TankController& tank) {
  _selectTankWindow->Setup(tank);
  Service<TankNetwork::TankRestNews>().Arrived.Bind(_revengeHUD.Get(), &RevengeHUD::FollowRoom);
  // When the connection is lost, the answers that the HUD waits for are lost too.
  Event<ClientState::StatusType, ClientState::StatusType>& status =
      Session().ClientState().StatusChanged;
  // Neither handler takes the statuses, so every change raised here ends the wait, whichever way
  // the connection went.
  status.Bind(_selectTankWindow.Get(), &SelectTankWindow::OnPackPurchaseFail);
  status.Bind(_revengeHUD.Get(), &RevengeHUD::OnRefused);
}

void GameHud::LocalPlayerInitTank() { _selectTankWindow->LocalPlayerInitTank(); }

void GameHud::ShowStartTankChoice(bool show) {
  // During a respawn the window belongs to the respawn, so this call leaves it alone. A request to
  // hide a window that is not open also stops here, otherwise it would switch the joystick on as a
  // side effect.
  if (_isRespwan || Session().SpectatorMode || (!show && !IsTankSwitchingShown())) return;
  show ? _selectTankWindow->Show(0) : _selectTankWindow->Hide();
  _joystick->SetActive(!show);
}

bool GameHud::IsTankSwitchingShown() const { return _selectTankWindow->ActiveSelf(); }

void GameHud::ShowRespawnWindow(float seconds) {
  const TankController* tank = LocalPlayerTank();
  // This runs with a delay, so the match may be over by now.
  if (!_playing) return;
  // HideRespawnWindow reads this flag to tell a real respawn from a first life, and
  // ShowStartTankChoice does nothing while it is set.
  _isRespwan = true;
  _scoresButton->SetInteractable(false);
  HideBattleStatus();
  ShowRespawnScores(true);
  _killFeed->SetShortened(true);
  _scoresWindow->Refresh();
  // Stores which tank was lost, or an empty text if there is no local tank, before the window is
  // opened.
  Service<Settings>().SetString(SelectTankWindow::CURRENT_DEAD_TANK_ID,
                                tank ? tank->Tank()->UniqueId().ToString() : "");
  _selectTankWindow->Show(seconds);
  // Must follow Show: InitRespawn switches the joystick off only if it finds the tank window
  // already active.
  InitRespawn(true);
  _powerUpPlacement->Hide();
  _battleDeck->UpdatePowerUpCardTips(-1);
  _revengeHUD->RespwanHide();
  SetScorePanelSize(false);
}

void GameHud::UpdateRespawnCountDown(float secondsLeft) {
  _selectTankWindow->UpdateCountDown(secondsLeft);
}

// This is also called for a tank's first life. While the match waits to begin, the choice of the
// tank must stay open.
void GameHud::HideRespawnWindow() {
  // Reads and clears the flag in one step, so a second call finds no respawn to close.
  const bool wasOpen = std::exchange(_isRespwan, false);
  // On a first life in a running match neither condition holds and the window stays as it is. Once
  // the match is no longer being played it is closed, and the next line skips everything else.
  if (wasOpen || !_playing) _selectTankWindow->Hide();
  if (!_playing) return;
  // The mark that TryInstantRespawn set belongs to the life that begins here, so it is dropped.
  _hasPaidForLife = false;
  Audio().PlayRespawn();
  // The camera jumps to the new tank.
  if (wasOpen) Service<PictureDrawing>().completesNextFrame = true;
  HideBattleStatus();
  // After a respawn the battle controls always come back. On a first life this happens only if
  // step 1 of the rewards tutorial has been recorded.
  if (wasOpen || App::GetTutorialsDate(TutorialType::TutorialRewards, 1)) InitRespawn(false);
  _battleDeck->ActivateButton();
  _battlePlayerInfoPanel->FinishedClosing();
  _scoresButton->SetInteractable(true);
  // Slides the offer in only if a killer is set and the revenge on him is not bought yet.
  _revengeHUD->RespwanShow();
  SetScorePanelSize(true);
}

void GameHud::ShowSpectateWindow() {
  _scoresButton->SetInteractable(false);
  _powerUpPlacement->SetActive(false);
  if (_battleDeck->Opened()) _battleDeck->SetOpened(false);
  _battlePlayerInfoPanel->WatchTheWar();
}

// Switches between the two layouts: true when the player has died, false when a life begins.
void GameHud::InitRespawn(bool isRespawn) {
  const User::LocalProfile& player = App::UserProfile();
  ShowBattleControls(!isRespawn);
  tankTipGo->SetActive(isRespawn);
  _battleTips->SetActive(!isRespawn);  // The scores take that place.
  // Comes after ShowBattleControls, so that an open choice of tanks still keeps the joystick off
  // when the other controls return.
  if (IsTankSwitchingShown()) _joystick->SetActive(false);
  // With an offline item limit the deck is shown in both layouts. Otherwise it needs a living
  // player, unlocked power-ups and an online match.
  ShowBattleDeck(BattleHost::Current().OfflineItemLimit() ||
                 (!isRespawn && player.UnlockedPowerUps() && !Session().OfflineMode()));
  _techContent->SetActive(!isRespawn && player.Stats().Battles > 0);
}

// The flag remembers the state for ActiveOrClose, which flips it; changing the panel without it
// would make the next toggle go the wrong way.
void GameHud::ShowRespawnScores(bool show) {
  _respawnScoresShown = show;
  _battlePlayerInfoPanel->ShowPanel(show);
  _selectTankWindow->SetActiveScoreIcon(show);
}

void GameHud::ActiveOrClose() {
  Audio().PlayPopUpOpen();
  ShowRespawnScores(!_respawnScoresShown);
}

// Without a local tank no id matches.
bool GameHud::CurrentSelectionTank(UniqueId tankId) const {
  const TankController* tank = LocalPlayerTank();
  return tank && tank->Tank()->UniqueId() == tankId;
}

void GameHud::SwitchTank(int index) {
  // Indices outside the list are dropped before anything is sent: with 5 tanks, 0 to 4 pass, while
  // -1 and 5 do not.
  if (index >= 0 && index < std::ssize(App::UserProfile().EquippedTanks()))
    Session().SendServerChangeEquippedTank(index);
}

// Sends the index of the tank that is equipped now, and nothing if there is none.
void GameHud::TryChangeEquippedTank() {
  const User::LocalProfile& player = App::UserProfile();
  if (player.EquippedTank()) SwitchTank(player.EquippedTankIndex());
}

void GameHud::ShowChosenTank() {
  ChargeClose();
  SetSecondaryReload(false);
  ShowEquippedSkills();
}

// Returns true once the request has been sent. The balance is lowered at once and does not wait
// for an answer: with a cost of 30 and a balance of 100 it becomes 70. If the sending fails,
// nothing is deducted.
bool GameHud::TryInstantRespawn() {
  User::LocalProfile& player = App::UserProfile();
  const bool free =
      Session().OfflineMode() || IsInstantRespawnFree(player.Rank(), Session().IsBountyWarMode());
  const int cost = free ? 0 : _selectTankWindow->Cost(), balance = player.HardCurrency();
  if (cost > 0 && balance < cost) return CurrencyAlertPopup(), false;
  if (!Session().SendServerInstantRespawn(cost)) return false;

  player.SetHardCurrency(balance - cost);
  // A free respawn does not count as paid.
  _hasPaidForLife = cost > 0;
  Analytics::InstantRespawn(cost);
  Analytics::SendItemChangeThinkingLogEvent("", "", "reborn_hard", cost, balance, balance - cost,
                                            "reborn_hard", "unKnow");
  Analytics::BattleInitantRespawnThinkingLogEvent(cost, IdOf(Session().PlayData()->Mode()));
  _scoresWindow->BottomPanel().SetRespawnButtonInteractableState(false);
  ChargeClose();
  Invoke("ChargeClose", 0.5f, [this] { ChargeClose(); });
  return true;
}

// Only asks for the pack. False means too little currency or a request that was not sent; the
// price is deducted later, in OnPackPurchaseConfirmation.
bool GameHud::TryPurchasePack(const Def<PackItemData>& pack) {
  return App::UserProfile().HardCurrency() >= PriceOf(*pack) &&
         Session().SendServerPurchasePack(*pack);
}

void GameHud::OnPackPurchaseConfirmation(const Def<PackItemData>& pack) {
  User::LocalProfile& player = App::UserProfile();
  // Deducted before the refreshes below, so that they meet the new balance.
  player.SetHardCurrency(player.HardCurrency() - PriceOf(*pack));
  _scoresWindow->Refresh();
  if (pack->Category() == PackCategory::ResetCD) _selectTankWindow->OnPackPurchaseConfirmation();
  // Both strips are told, since the purchase may have begun in either of them; each looks up the
  // pack among its own offers.
  if (pack->Category() == PackCategory::Ammo) {
    _scoresWindow->BottomPanel().AmmoSale().OnPackPurchaseConfirmation(pack);
    _selectTankWindow->AmmoSale().OnPackPurchaseConfirmation(pack);
    UpdateAmmo();
  }
  ReportPurchase(*pack, true);
}

// `pack` is null if the room has named one that this client does not know.
void GameHud::OnPackPurchaseFail(const Def<PackItemData>& pack) {
  _scoresWindow->Refresh();
  // An unknown pack may have been the reset that the window waits for, so its wait ends too. The
  // ammunition strips need no call for it, because each request there has its own time-out.
  if (!pack || pack->Category() == PackCategory::ResetCD) _selectTankWindow->OnPackPurchaseFail();
  if (!pack) return;
  if (pack->Category() == PackCategory::Ammo) {
    _scoresWindow->BottomPanel().AmmoSale().OnPackPurchaseFail(pack);
    _selectTankWindow->AmmoSale().OnPackPurchaseFail(pack);
    UpdateAmmo();
  }
  ReportPurchase(*pack, false);
}
