/*
 * Draws the piggy bank in the menus and takes the player through its purchase. Each change in the
 * manager leads to FindCurrentState, which copies the bank into _syncedBankInfo, derives a state
 * from it and redraws through SetState and UpdateUI. Drawing reads that copy, not the manager, so
 * a sold bank can stay in view after the manager has dropped it. A purchase sets the Opened state,
 * which holds back further updates until a timed routine moves on to the next bank or closes the
 * window.
 */
#include "commerce/piggy_bank/piggy_bank_window.h"

#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/overlays.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/piggy_bank/piggy_bank_garage_sync.h"
#include "commerce/popups/buy_mode_ui_controller.h"
#include "commerce/store/store.h"
#include "data/packs/pack_item_data.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/tweens.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(PiggyBankWindow);

namespace {

// Must match both the numbers array in UpdateUI and the size given to _infos in Defaults, because
// UpdateUI indexes the two together.
constexpr int kInfoLines = 5;
constexpr float kFillSeconds = 0.667f, kSecondsOpened = 3;

// A bank without a maximum gives 0 instead of a division by zero. A load of 300 out of 1200 gives
// 0.25.
float ShareOf(int part, const PiggyBank::BankInfo& bank) {
  return bank.MaxBankLoad > 0 ? static_cast<float>(part) / bank.MaxBankLoad : 0;
}

}  // namespace

void PiggyBankWindow::Wire(Wiring& w) {
  w.Click(_buyButton, &PiggyBankWindow::Buy);
  w.Click(_buttonInfo, &PiggyBankWindow::OpenInfo);
  w.Click(_understoodButton, &PiggyBankWindow::CloseInfo);
  w.On(_buyModeUiController->IsPointModeAciton, &PiggyBankWindow::UpdateUI);
  w.StartsHidden(_panelInfo, _Treasuryopen);
}

void PiggyBankWindow::Defaults() { _infos.resize(kInfoLines); }

// The handlers stay bound while the window is hidden, so both check ActiveInHierarchy before they
// touch the view.
void PiggyBankWindow::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::PiggyBankManager().Changed.Bind(this, &PiggyBankWindow::OnBankChanged);
  App::PiggyBankManager().BoughtBankEvent.Bind(this, &PiggyBankWindow::Bought);
}

// Draws at once from the bank the manager already has; a later sync result arrives through
// Changed. The animation must come last, because UpdateUI sets the bar to its final fill. Taking
// the flag with exchange makes it play once per request.
void PiggyBankWindow::Show() {
  Window::Show();
  Entered();
  _state = State::NotSynced;
  App::Get<PiggyBankGarageSync>().Sync(false);
  FindCurrentState();
  InitCurrencyMode();
  SetProgressAnim(std::exchange(App::ShowPiggybankAnim(), false));
}

void PiggyBankWindow::Dismiss() {
  Window::Dismiss();
  _panelInfo->SetActive(false);
}

// An opened bank stays in view until the player has seen it.
void PiggyBankWindow::OnBankChanged() {
  if (ActiveInHierarchy() && _state != State::Opened) FindCurrentState();
}

// The order of the tests matters: a full bank is reported as full even if it can also be opened. A
// load of 300 with neither flag set gives CantOpenYet, and a load of 0 gives NewBank.
void PiggyBankWindow::FindCurrentState() {
  const auto bank = App::PiggyBankManager().GetCurrentBankInfo();
  // The old copy in _syncedBankInfo is left alone; the NotSynced state is enough for UpdateUI to
  // hide it.
  if (!bank) return SetState(State::NotSynced);
  _syncedBankInfo = bank;
  // With a maximum of 3 banks, the window closes once 3 have been used, since there is nothing
  // left to sell.
  if (bank->ExpiredBanksCount >= bank->MaxBanksCount) return App::ScreenManager()->Close(this);
  SetState(bank->IsFull         ? State::FullLoad
           : bank->CanOpen      ? State::CanOpen
           : bank->BankLoad > 0 ? State::CantOpenYet
                                : State::NewBank);
}

void PiggyBankWindow::SetState(State state) {
  // The info panel closes only when the state really changes, so a mere refresh doesn't shut it
  // while the player is reading.
  if (std::exchange(_state, state) != state) _panelInfo->SetActive(false);
  UpdateUI();
}

void PiggyBankWindow::UpdateUI() {
  // Both conditions are needed: the state can be NotSynced while an older copy exists, and the
  // code below dereferences the copy.
  const bool synced = _state != State::NotSynced && _syncedBankInfo;
  _panelNotSynced->SetActive(!synced);
  _panelBankLoad->SetActive(synced);
  if (!synced) return;

  const PiggyBank::BankInfo& bank = *_syncedBankInfo;
  const bool opened = _state == State::Opened, full = _state == State::FullLoad;
  const bool openable = full || _state == State::CanOpen;
  _Treasuryclosed->SetActive(!opened);
  _Treasuryopen->SetActive(opened);
  _effect->SetActive(bank.BankLoad != 0);
  _headline->SetText(LocalizationKey(opened     ? "piggyBank.opened"
                                     : full     ? "piggyBank.full"
                                     : openable ? "piggyBank.ready"
                                                : "piggyBank.saving")
                         .GetLocalized());
  // The first number is the load once the bank can be opened or has been, and before that the load
  // it must reach. The second is the maximum.
  _story->SetText(
      LocalizationKey(opened     ? "piggyBank.openedText"
                      : full     ? "piggyBank.fullText"
                      : openable ? "piggyBank.readyText"
                                 : "piggyBank.savingText")
          .GetLocalized(opened || openable ? bank.BankLoad : bank.MinLoadToOpen, bank.MaxBankLoad));

  _buyButton->SetActive(!opened);
  // There is no pack between a purchase and the next sync; the button then keeps its last look.
  if (const auto pack = App::PiggyBankManager().CreatePack()) {
    ui::PriceLook price = App::PriceLookOf(*pack);
    // Affordable here means that the bank may be opened, whatever the player owns.
    price.affordable = openable;
    _buyButton->Show(price);
  }
  _offerEndsInTime->SetActive(full && bank.ExpiringDate);
  if (full && bank.ExpiringDate) _offerEndsInTime->CountTo(*bank.ExpiringDate);
  ShowProgress();

  // The order is the order of the labels in _infos; changing one means changing the other.
  const int numbers[kInfoLines] = {bank.MaxBankLoad, bank.MinLoadToOpen, bank.BattleDeposit,
                                   bank.UpgradeDeposit, bank.ExpirationHours};
  for (int i = 0; i < kInfoLines; ++i) _infos[i]->SetText(Format("{0:N0}", numbers[i]));
}

// Needs a bank in _syncedBankInfo, which UpdateUI has checked before the call.
void PiggyBankWindow::ShowProgress() {
  const PiggyBank::BankInfo& bank = *_syncedBankInfo;
  _currentProgressText->SetText(Format("{0:N0}", bank.BankLoad));
  _currentProgressText->SetColor(bank.BankLoad < bank.MinLoadToOpen ? ui::Theme::kText
                                                                    : ui::Theme::kGold);
  _targetProgressText->SetText(Format("/ {0:N0}", bank.MaxBankLoad));
  _progress->SetFillAmount(ShareOf(bank.BankLoad, bank));
  // With 500 needed out of 2000, the mark stands at 0.25 of the bar. Equal anchors pin it to that
  // one point.
  const float mark = ShareOf(bank.MinLoadToOpen, bank);
  _openMark->SetAnchors({mark, 0.5f}, {mark, 0.5f});
}

// After a deposit, the bar fills up from zero.
void PiggyBankWindow::SetProgressAnim(bool play) {
  if (!play || !_syncedBankInfo) return;
  _progress->SetFillAmount(0);
  // Aims at the same share that ShowProgress has set, so the bar ends where it stood before the
  // animation.
  TweenFill(*_progress, ShareOf(_syncedBankInfo->BankLoad, *_syncedBankInfo), kFillSeconds);
}

// The switch to points appears only for a pack that has a point price and no hard currency price.
void PiggyBankWindow::InitCurrencyMode() {
  const auto pack = App::PiggyBankManager().CreatePack();
  const BuyableInfo price = pack ? pack->BaseStoreInfo() : BuyableInfo();
  _buyModeUiController->SetActive(price.PointCurrency().HasValue() &&
                                  !price.HardCurrency().HasValue());
}

void PiggyBankWindow::Buy() {
  const auto pack = App::PiggyBankManager().CreatePack();
  // Without a bank there is nothing to buy, so the window goes back to waiting and asks for a
  // sync.
  if (!pack) return SetState(State::NotSynced), App::Get<PiggyBankGarageSync>().Sync(true);
  const auto bank = App::PiggyBankManager().GetCurrentBankInfo();
  // A pack exists only with a bank, so the bank can be read here unchecked. With 350 saved of the
  // 500 needed, the message names 150.
  if (!bank->CanOpen) {
    return App::ShowMessage(
        LocalizationKey("piggyBank.notYet").GetLocalized(bank->MinLoadToOpen - bank->BankLoad));
  }
  ui::Sounds().PlayDiamondsBuySpendButton();
  App::Purchase(this, {.item = pack,
                       .ask = Ask::Points,
                       .source = "PiggyBank",
                       .explains =
                           [](const StoreOrder& order) {
                             // The server's bank has other contents. It is fetched again below.
                             return ErrorOf(order) == OrderError::AckMismatch;
                           },
                       .failed =
                           [this](const OrderPtr& order) {
                             // Other failures leave the bank on screen as it was; only a mismatch
                             // means that the shown contents are out of date.
                             if (ErrorOf(*order) != OrderError::AckMismatch) return;
                             SetState(State::NotSynced);
                             App::Get<PiggyBankGarageSync>().Sync(true);
                           }});
}

// The manager raises Changed after this event. The state must be Opened by then, or OnBankChanged
// would replace the opened bank at once.
void PiggyBankWindow::Bought() {
  if (!ActiveInHierarchy() || !_syncedBankInfo) return;
  ui::Sounds().PlayPiggyReward();
  SetState(State::Opened);
  Start("CloseAfterOpening", CloseAfterOpening());
}

// Shows the next bank. After the last one, closes the window.
Routine PiggyBankWindow::CloseAfterOpening() {
  co_await Seconds{kSecondsOpened};
  // The copy dates from before the purchase, so its count lacks the bank just opened. With a
  // maximum of 3 and a count of 2, this was the last one.
  const bool wasLast = _syncedBankInfo->ExpiredBanksCount >= _syncedBankInfo->MaxBanksCount - 1;
  if (wasLast) co_return App::ScreenManager()->Close(this);
  FindCurrentState();
}

// Leaves _state alone, so closing the panel needs no return to an earlier state.
void PiggyBankWindow::OpenInfo() {
  ui::Sounds().PlayPopUpOpen();
  _panelInfo->SetActive(true);
}

void PiggyBankWindow::CloseInfo() {
  ui::Sounds().PlayBackButton();
  _panelInfo->SetActive(false);
}
