// The purchases in the respawn window.
#include "app/session.h"
#include "battle/session/match/respawn_price.h"
#include "battle/session/tank_network_manager.h"
#include "core/text/amount_texts.h"
#include "data/packs/pack_item_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "match/hud/game_hud.h"
#include "match/respawn/select_tank_item.h"
#include "match/respawn/select_tank_window.h"
#include "profile/local_profile.h"

namespace {

int HardPriceOf(const PackItemData& pack) { return pack.BaseStoreInfo().GetCost(Currency::Hard); }

}  // namespace

bool SelectTankWindow::RankFree() {
  return IsInstantRespawnFree(App::UserProfile().Rank(), Session().IsBountyWarMode());
}

// The price is worked out even if the respawn is free, because the free label names it. With a
// price of 20 and a free rank, _cost is 0 while the label still gets 20.
void SelectTankWindow::ComputeTankReSpwanCost() {
  const auto usable = std::ranges::count_if(_tankItemLists, &SelectTankItem::IsUsable);
  const int price = InstantRespawnPrice(GameHud::Find()->RespwanCount, static_cast<int>(usable));
  const bool free = RankFree();
  _cost = free ? 0 : price;
  _respawnPaid->SetActive(!free);
  _respawnCost->SetText(std::to_string(price));
  _freerespawnCost->SetActive(free);
  _freerespawnCost->SetText(_freeKey.GetLocalized(price));
}

void SelectTankWindow::UpdateRespawnInfo() {
  // The button needs both: no respawn requested yet, and no answer pending for a tank that is
  // being bought back.
  const bool open = canClickRespwanButton && !_currentResetCDItem;
  const bool packApplies = open && _resetCDPack && !RankFree() && !Session().OfflineMode();
  _respawnButton->SetInteractable(open);
  _resetCDLoading->SetActive(static_cast<bool>(_currentResetCDItem));
  for (const auto& item : _tankItemLists) {
    const bool offered = packApplies && item->CurrentRoundCount() > 0 && IsDestroyed(*item);
    // The offer names the sum, as a reset is followed at once by an instant respawn: a pack for 50
    // and a respawn for 20 show 70.
    item->OfferReset(offered ? std::optional(HardPriceOf(*_resetCDPack) + _cost) : std::nullopt);
  }
}

void SelectTankWindow::UpdateHardCurrency() {
  _playerHardCurrency->SetText(Utils::MinifyLong(App::UserProfile().HardCurrency()));
}

void SelectTankWindow::TryInstantRespawn() {
  GameHud& hud = *GameHud::Find();
  // The call to the HUD stands last because it sends the request and spends the currency; the
  // cheaper conditions must have passed first.
  if (!_currentSelected || _currentResetCDItem || !canClickRespwanButton ||
      !hud.TryInstantRespawn())
    return;
  // Raised only after the request went out, since the count feeds the next price.
  ++hud.RespwanCount;
  canClickRespwanButton = false;
  UpdateRespawnInfo();
}

void SelectTankWindow::OnPackPurchaseRequest(SelectTankItem& resting) {
  GameHud& hud = *GameHud::Find();
  if (!_resetCDPack || _currentResetCDItem) return;
  // Compares with the sum, not with the pack alone. With 60 in hand, a pack for 50 and a respawn
  // for 20, the popup appears although the pack itself could be paid.
  if (App::UserProfile().HardCurrency() < HardPriceOf(*_resetCDPack) + _cost)
    return hud.CurrencyAlertPopup();
  // Marks the wait only if the request was sent; until it is cleared, respawning and further
  // resets are blocked.
  if (hud.TryPurchasePack(_resetCDPack)) _currentResetCDItem = &resting;
  UpdateRespawnInfo();
}

// If the answer comes after the respawn, the tank that was bought back is still available from now
// on.
void SelectTankWindow::OnPackPurchaseConfirmation() {
  const Ref<SelectTankItem> bought = std::exchange(_currentResetCDItem, nullptr);
  if (!bought) return;
  bought->SetRound(0);
  // The window is closed or a respawn is already under way, so the tank is only made available and
  // nothing else is started.
  if (!ActiveSelf() || !canClickRespwanButton) return;
  canClickRespwanButton = false;
  // The respawn is left to TryExecuteCommand; until then the button stays locked, so the player
  // cannot ask for a second one.
  _respawnWithNextBody = true;
  ItemSelected(*bought);
  UpdateRespawnInfo();
}

// Also runs on changes of the connection status, when there may be no purchase to cancel.
void SelectTankWindow::OnPackPurchaseFail() {
  _currentResetCDItem = nullptr;
  UpdateRespawnInfo();
}

// Carries out what was put off, the start tank before the respawn. Each flag is cleared as it is
// read, so a command runs once.
void SelectTankWindow::TryExecuteCommand() {
  hasExecuteFirstCommand = true;
  if (std::exchange(_startTankWithNextBody, false)) SetStartTank();
  if (!std::exchange(_respawnWithNextBody, false)) return;
  // The button opens again only if the request failed.
  canClickRespwanButton = !GameHud::Find()->TryInstantRespawn();
  UpdateRespawnInfo();
}
