/*
 * Spreads a player's cards over four buttons, slides them in and out together, and points to a
 * card that would help. Presses leave as slot numbers, for the owner to act on. A mark remembers
 * whether a hint opened the deck, so that removing the tips closes it again only in that case.
 */
#include "match/deck/gameplay_battle_deck.h"

#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/analytics/events/tutorial.h"
#include "data/gear/power_up_card_data.h"
#include "data/tokens/commander_modifier.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "match/deck/power_up_card_button.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GameplayBattleDeck);

namespace {

constexpr int kFourth = 3;
constexpr float kTipSeconds = 5, kFadeSeconds = 0.4f;

}  // namespace

void GameplayBattleDeck::Wire(Wiring& w) {
  w.Click(_openButton, &GameplayBattleDeck::PressedBattleDeckButton);
  w.StartsHidden(_openedCardsButtonImage);
  for (const Ref<PowerUpCardButton>& button : _powerUpCardButtons)
    w.On(button->EventActivated,
         [this](PowerUpCardButton& pressed) { CardPressed.Raise(pressed.Slot()); });
}

void GameplayBattleDeck::Setup(TankController& tank) {
  _controller = &tank;
  TankNetwork::BattleProfile& profile = *tank.UserProfile();
  // Comes before Unlock4thSlot is read below, so that the slot count can reflect its outcome.
  if (const auto& commanders = profile.Profile().CommanderModifier())
    commanders->CheckUnlock4thSlot();
  const auto& deck = profile.BattleDeck();
  // A deck of five cards fills four slots if the fourth is unlocked, else three. With two cards,
  // the remaining buttons get null and stay empty.
  const int slots = std::min<int>(std::ssize(deck), profile.Unlock4thSlot() ? 4 : 3);
  for (int slot = 0; slot <= kFourth; ++slot)
    ButtonOf(slot)->Init(slot, slot < slots ? deck[slot] : nullptr, tank);
  ButtonOf(kFourth)->SetActive(profile.Unlock4thSlot() && !Session().IsBountyWarMode());
  LockFourthSlot(tank);
}

void GameplayBattleDeck::LockFourthSlot(const TankController& tank) {
  ButtonOf(kFourth)->SetLocked(!tank.UserProfile()->SingleUnlock4thSlot());
}

PowerUpCardButton* GameplayBattleDeck::ButtonOf(int slot) const {
  return slot >= 0 && slot < std::ssize(_powerUpCardButtons) ? _powerUpCardButtons[slot].Get()
                                                             : nullptr;
}

PowerUpCardButton* GameplayBattleDeck::GetCardIndexData(UniqueId cardId) const {
  for (const Ref<PowerUpCardButton>& button : _powerUpCardButtons) {
    // Empty is tested first because the id is read from the card. If two slots hold the same card
    // and the first is running, the second is found.
    if (!button->Empty() && !button->Activated() && IdOf(button->CardData()) == cardId)
      return button.Get();
  }
  return nullptr;
}

void GameplayBattleDeck::SetOpened(bool open) {
  _opened = open;
  // Every opening or closing clears the hint mark, so SuggestCard sets it after calling this.
  _openedForHint = false;
  for (const Ref<PowerUpCardButton>& button : _powerUpCardButtons)
    open ? button->Show() : button->Dismiss();
  _openedCardsButtonImage->SetActive(open);
  _closedCardsButtonImage->SetActive(!open);
}

void GameplayBattleDeck::CloseDeckAndDeactivateButton() {
  _openButton->SetInteractable(false);
  SetOpened(false);
}

void GameplayBattleDeck::ActivateButton() { _openButton->SetInteractable(true); }

void GameplayBattleDeck::AutoOpen(float secondsToClose) {
  if (!std::exchange(_autoOpen, true)) Start(OpenForAWhile(secondsToClose));
}

Routine GameplayBattleDeck::OpenForAWhile(float seconds) {
  co_await Seconds{0.5f};
  // Checked after the wait, because the tank may have come or gone in the meantime.
  if (!_controller || !_controller->UserProfile()->Profile().HasBattleDeck()) co_return;
  if (!_opened) Analytics::MetagameTutorial25();
  SetOpened(true);
  co_await Seconds{seconds};
  SetOpened(false);
}

void GameplayBattleDeck::SuggestCard() {
  for (Hint& hint : _hints) {
    PowerUpCardButton* button = GetCardIndexData(hint.card);
    if (!button) continue;
    Log::Debug("道具:index:{},{}", button->Slot(), button->InCoonling());
    // A matching card that is cooling ends the search; the next hint isn't tried.
    if (button->InCoonling()) return;
    // Has to be read before SetOpened, which clears the mark. A deck that the player opened stays
    // open when the tips go.
    const bool forHint = !_opened || _openedForHint;
    SetOpened(true);
    _openedForHint = forHint;
    UpdatePowerUpCardTips(button->Slot());
    // The text and its timer come only the first time; later the arrow alone is shown.
    if (std::exchange(hint.shown, true)) return;
    button->ShowTip(true, hint.text.GetLocalized());
    return Invoke("HideTips", kTipSeconds, [button] { button->ShowTip(false); });
  }
}

void GameplayBattleDeck::UpdatePowerUpCardTips(int slot) {
  // A timer left from an earlier tip would hide the new one too soon.
  CancelInvoke("HideTips");
  // For -1, ButtonOf gives null, which equals no button, so all arrows disappear.
  for (const Ref<PowerUpCardButton>& button : _powerUpCardButtons)
    button->ShowTip(button.Get() == ButtonOf(slot));
  // The open deck covers a good part of the field.
  if (slot < 0 && _openedForHint) SetOpened(false);
}

Routine GameplayBattleDeck::CardItemAnim() {
  _items->SetAlpha(0);
  co_await Seconds{kFadeSeconds};
  while (_items->Alpha() < 1) {
    // A frame of 0.1 seconds adds 0.25, so the fade takes four such frames after the wait.
    _items->SetAlpha(_items->Alpha() + Time::DeltaTime() / kFadeSeconds);
    co_await NextFrame{};
  }
}
