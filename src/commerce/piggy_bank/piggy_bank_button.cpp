// The piggy bank's button in the garage's right panel.
#include "app/services.h"
#include "app/session.h"
#include "commerce/piggy_bank/piggy_bank_manager.h"
#include "commerce/piggy_bank/piggy_bank_window.h"
#include "engine/canvas/graphics/image.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "garage/right_panel/right_bar_button.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

namespace {

// The keys of the player's settings. Each of the two alerts holds 1 once the player has seen it.
constexpr char kBankSeen[] = "SeePiggyBank", kBankClicked[] = "ClickPiggyBank",
               kBankFirstShownAt[] = "PiggyBankAwakeFrequency",
               kBankCanOpenAlert[] = "PiggyBankCanOpenedAlert",
               kNewBankAlert[] = "NewPiggyBankAlert";
constexpr int kLastBattleForBankLight = 10;

// The player's id comes first, so that accounts sharing a device have separate marks.
std::string BankKey(std::string_view name) {
  return fmt::format("{}{}", App::UserProfile().PublicId().ToString(), name);
}

// Shakes from the moment the bank can be opened until the click on it is recorded.
bool PiggyBankShake() {
  const auto bank = App::PiggyBankManager().GetCurrentBankInfo();
  return bank && bank->CanOpen && !Service<Settings>().HasKey(BankKey(kBankClicked));
}

// The button shines for a player who has only just got the first bank.
bool ShowPiggyBankLightEffect() {
  Settings& settings = Service<Settings>();
  const int battles = App::UserProfile().Stats().Battles;
  // Recorded once, and only up to battle 10. If it was recorded at battle 4, the light shows at
  // battles 4 and 5, and at 6 the difference is 2. A player with 11 battles and no record gets 11
  // - (-1) = 12, so the light stays off.
  if (battles <= kLastBattleForBankLight && !settings.HasKey(BankKey(kBankFirstShownAt)))
    settings.SetInt(BankKey(kBankFirstShownAt), battles);
  return battles - settings.GetInt(BankKey(kBankFirstShownAt), -1) <= 1 &&
         !settings.HasKey(BankKey(kBankSeen)) && !PiggyBankShake();
}

// Whether the alert's condition `holds` and the player has not seen the alert yet. When the
// condition ends, the alert counts as unseen again.
bool IsUnseenBank(std::string_view alert, bool holds) {
  // Writing 0 makes the alert ready for the next bank: opening the window stores 1, and the value
  // returns to 0 once the condition no longer holds.
  if (!holds) Service<Settings>().SetInt(BankKey(alert), 0);
  return holds && Service<Settings>().GetInt(BankKey(alert)) == 0;
}

}  // namespace

// Shows the state of the bank on the button, and redraws it whenever the manager reports a change
// or the player comes back to the home screen. The marks in the settings decide which alerts and
// effects are still due, and `OpenPiggyBank` sets them.
class PiggyBankButton final : public RightBarButton {
  void Wire(Wiring& w) override { w.OwnClick(&PiggyBankButton::OpenPiggyBank); }
  void OnCreated() override {
    App::PiggyBankManager().Changed.Bind(this, &PiggyBankButton::Refresh);
  }
  void Refresh() override;
  void OnBackAtHome() override { Refresh(); }
  bool HasNews() override { return CanShow() && (_isNewBank || PiggyBankWindow::IsNew()); }
  void OpenPiggyBank();

  bool _canOpenAlert = false, _isNewBank = false;

  Ref<Image> _piggyBankIcon, _shakingIcon;
  Ref<SceneObject> _lightEffect, _alert;
  Ref<ui::TimerChip> _bankTimer;
  Ref<ui::Meter> _bankProgress;
  FIELDS_AND(RightBarButton, _piggyBankIcon, _shakingIcon, _lightEffect, _alert, _bankTimer,
             _bankProgress)
};

REGISTER_COMPONENT(PiggyBankButton);
RIGHT_BAR_BUTTON(PiggyBank, PiggyBankButton);

void PiggyBankButton::Refresh() {
  const auto bank = App::PiggyBankManager().GetCurrentBankInfo();
  // Handles a missing bank too. The return below then protects the later uses of `bank`.
  SetCanShow(bank && App::PiggyBankManager().CanShowBankAtGarage());
  if (!CanShow()) return;

  // A bank that is not full forgets the click, so the one that follows a sold or expired bank can
  // shake again. This has to come before `PiggyBankShake`, which reads the mark.
  if (!bank->IsFull) Service<Settings>().DeleteKey(BankKey(kBankClicked));
  const bool shakes = PiggyBankShake(), timed = bank->IsFull && bank->ExpiringDate;
  _piggyBankIcon->SetActive(!shakes);
  _shakingIcon->SetActive(shakes);
  _lightEffect->SetActive(ShowPiggyBankLightEffect());

  // Must be set before the alert is worked out, because `HasNews` reads it.
  _isNewBank = IsUnseenBank(kNewBankAlert, !bank->IsFull && !bank->CanOpen);
  _canOpenAlert = IsUnseenBank(kBankCanOpenAlert, bank->CanOpen);
  // A full bank keeps its alert even after the player has looked at it.
  _alert->SetActive(_canOpenAlert || bank->IsFull || HasNews());

  // The countdown takes the place of the progress bar only when the bank is full and has a date on
  // which it expires.
  _bankProgress->SetActive(!timed);
  _bankProgress->Show(bank->BankLoad, bank->MaxBankLoad);
  _bankTimer->SetActive(timed);
  if (timed) _bankTimer->CountTo(*bank->ExpiringDate);
}

void PiggyBankButton::OpenPiggyBank() {
  Settings& settings = Service<Settings>();
  // This mark and the click mark are only tested for presence here, so the text stored in them
  // does not matter.
  settings.SetString(BankKey(kBankSeen), kBankSeen);
  // Asked before the mark is written, since the answer is no afterwards.
  if (PiggyBankShake()) settings.SetString(BankKey(kBankClicked), kBankSeen);
  settings.SetInt(BankKey(kBankCanOpenAlert), 1);
  settings.SetInt(BankKey(kNewBankAlert), 1);
  // Comes after the marks, so that the alerts they silence disappear at once.
  Refresh();
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->ShowScreen(Screens::PiggyBank);
}
