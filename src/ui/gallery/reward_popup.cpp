/*
 * Fills two popups with fixed figures whenever they are shown. Show of the reward popup ends in
 * Reveal, which its "again" button also calls to replay the rewards. The tank offer sends its
 * buyer through a confirmation, whose callback appends the reward popup.
 */
#include "ui/gallery/reward_popup.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/gallery/sample_data.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/wiring.h"

namespace Gallery {

REGISTER_COMPONENT(RewardPopup);
REGISTER_COMPONENT(TankOffer);

void RewardPopup::Wire(Wiring& w) {
  // The button shows a price of 300, but a click only plays the reveal again.
  w.Click(_againButton, &RewardPopup::Reveal);
  w.Control("Collect", &RewardPopup::Back);
}

void RewardPopup::Show() {
  Window::Show();
  _source->SetText(Words("goldChest"));
  _againButton->Show({.currency = Currency::Hard, .amount = 300, .caption = Words("again")});
  Reveal();
}

void RewardPopup::Reveal() {
  using enum ui::Rarity;
  const ui::RewardLook rewards[] = {{"sprites/packs/coins3", 18'500, Common},
                                    {"sprites/ammo/incendiary", 40, Uncommon},
                                    {"sprites/tokens/skip3h", 2, Rare},
                                    {"sprites/drones/nightjar", 1, Epic},
                                    {"sprites/packs/gems4", 500, Legendary}};
  // The loop runs over the tiles, which Defaults sets to 5, so the array above needs at least as
  // many entries. The delays go from 0.3 for the first tile to 0.78 for the fifth.
  for (size_t i = 0; i < _tiles.size(); ++i) {
    _tiles[i]->Show(rewards[i]);
    _tiles[i]->Reveal(0.3f + 0.12f * i);
  }
  ui::Sounds().PlayRewardSound();
}

void TankOffer::Wire(Wiring& w) {
  w.Control("Later", &TankOffer::Back);
  // The same amount is shown on the button in Show, so change both together.
  w.Click(_buyButton, [] { PopUp::PurchaseConfirmationPop(1'250, [] { Celebrate(); }); });
}

void TankOffer::Show() {
  Window::Show();
  _tankIcon->SetSprite("sprites/tanks/monolith");
  _attack->SetText("640");
  _armor->SetText("910");
  _speed->SetText("380");
  _buyButton->Show({Currency::Hard, 1'250, 1'800});
}

}  // namespace Gallery
