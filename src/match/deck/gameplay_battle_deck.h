#pragma once

#include <span>

#include "core/types/unique_id.h"
#include "match/hud/hud_panel.h"
#include "platform/localization/localization_key.h"

class PowerUpCardButton;
class TankController;

// The player's cards, behind the button that opens and closes them.
class GameplayBattleDeck final : public HudPanel {
 public:
  // A card was pressed, by its slot.
  Event<int> CardPressed;

  // Shows the deck of the tank's own battle profile.
  void Setup(TankController& tank);
  // The fourth slot is there if any tank's commanders open it, and locked unless this one's do.
  void LockFourthSlot(const TankController& tank);
  // Null if the deck has no such slot: the number may come from the server.
  PowerUpCardButton* ButtonOf(int slot) const;
  std::span<const Ref<PowerUpCardButton>> Buttons() const { return _powerUpCardButtons; }
  // The first button that holds this card while the card isn't running; else null.
  PowerUpCardButton* GetCardIndexData(UniqueId cardId) const;

  bool Opened() const { return _opened; }
  void SetOpened(bool open);
  void PressedBattleDeckButton() { SetOpened(!_opened); }
  // The first is called when the tank dies, and the second when it respawns.
  void CloseDeckAndDeactivateButton();
  void ActivateButton();
  // Only the first call does anything.
  void AutoOpen(float secondsToClose);

  // Points a beginner whose tank is getting low to a card that would help; each is named once.
  void SuggestCard();
  bool RunningPowerUpCardTip() const { return IsInvoking("HideTips"); }
  // Shows the arrow only at this slot; -1 hides all arrows.
  void UpdatePowerUpCardTips(int slot);

  // Fades the cards in after a moment.
  Routine CardItemAnim();

 private:
  struct Hint {
    UniqueId card;
    LocalizationKey text;
    bool shown = false;
  };

  void Defaults() override { _powerUpCardButtons.resize(4); }
  void Wire(Wiring& w) override;
  Routine OpenForAWhile(float seconds);

  std::vector<Ref<PowerUpCardButton>> _powerUpCardButtons;
  Ref<CanvasGroup> _items;
  Ref<Button> _openButton;
  Ref<Image> _openedCardsButtonImage, _closedCardsButtonImage;

  Ref<TankController> _controller;
  bool _opened = false, _autoOpen = false, _openedForHint = false;
  Hint _hints[2] = {{"05dde4a7-25a3-14e2-6825-9e8bc9fa27b4"_id, "hud.deck.hint.first"},
                    {"d59b3c5d-7faf-a469-392b-1dc14d0b36f9"_id, "hud.deck.hint.second"}};
  FIELDS(_powerUpCardButtons, _items, _openButton, _openedCardsButtonImage, _closedCardsButtonImage)
};
