/*
 * Declares the menu window that displays and sells the piggy bank, and the screen key that opens
 * it. The window listens to the manager's events and turns the bank's data into a State, from
 * which all its panels and texts are set. Its private methods expect to run after Show has reset
 * the state.
 */
#pragma once

#include "app/menus/first_visit.h"
#include "commerce/piggy_bank/piggy_bank_manager.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class BuyModeUiController;

// Shows what the piggy bank holds, and sells it.
class PiggyBankWindow final : public GameScreen::Window, public App::FirstVisit<PiggyBankWindow> {
 public:
  static constexpr char kSeenKey[] = "PiggyBankWindowNotNew";

  // FindCurrentState chooses the state from the bank's flags and load. Opened is different: only
  // Bought sets it, after a purchase, and it keeps bank updates off the screen until
  // CloseAfterOpening ends.
  enum class State {
    NotSynced,
    NewBank,
    CantOpenYet,
    CanOpen,
    DepositMade,
    FullLoad,
    Opened,
    Info
  };

  void Show() override;
  void Dismiss() override;

  void Buy();
  void OpenInfo();
  void CloseInfo();
  State CurrentState() const { return _state; }

 private:
  void Wire(Wiring& w) override;
  void Defaults() override;
  void OnCreated() override;

  void OnBankChanged();
  void FindCurrentState();
  void SetState(State state);
  void UpdateUI();
  void ShowProgress();
  void SetProgressAnim(bool play);
  void InitCurrencyMode();
  void Bought();
  Routine CloseAfterOpening();

  State _state = State::NotSynced;
  // What the window shows. It stays while an opened bank is shown.
  std::optional<PiggyBank::BankInfo> _syncedBankInfo;

  // _panelNotSynced and _panelBankLoad take turns, as do _Treasuryclosed and _Treasuryopen.
  Ref<SceneObject> _panelNotSynced, _panelBankLoad, _panelInfo, _Treasuryclosed, _Treasuryopen,
      _effect;
  Ref<Text> _headline, _story, _currentProgressText, _targetProgressText;
  Ref<Image> _progress;
  Ref<RectTransform> _openMark;  // Stands on the bar where the bank can be opened from.
  Ref<ui::TimerChip> _offerEndsInTime;
  Ref<ui::PriceButton> _buyButton;
  Ref<Button> _buttonInfo, _understoodButton;
  Ref<BuyModeUiController> _buyModeUiController;
  // In order: maximum load, load needed to open, battle deposit, upgrade deposit and hours to
  // expiry.
  std::vector<Ref<Text>> _infos;
  FIELDS_AND(GameScreen::Window, _panelNotSynced, _panelBankLoad, _panelInfo, _Treasuryclosed,
             _Treasuryopen, _effect, _headline, _story, _currentProgressText, _targetProgressText,
             _progress, _openMark, _offerEndsInTime, _buyButton, _buttonInfo, _understoodButton,
             _buyModeUiController, _infos)
};

namespace Screens {
inline const ui::ScreenKey PiggyBank{
    "PiggyBank",
    ui::Windows<PiggyBankWindow>(),
    {.appended = true, .opensFor = {GameScreen::MenusScreen::PiggyBank}}};
}
