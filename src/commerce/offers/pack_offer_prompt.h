// What the garage needs to announce a pack that the player has just unlocked.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/fwd.h"

namespace App {

// The statistics of the offers, which the device keeps.
bool HasOfferPoppedUp(const Def<PackItemData>& pack);
// Marks the pack as popped up, and counts the showing.
void SetOfferPoppedUp(const Def<PackItemData>& pack);
void CheckShouldReshowOffer();
// The popup of a pack offer, set up for this pack.
GameScreen::Window* PackOfferPopupFor(const Def<PackItemData>& pack);
// The window that promises a bonus for the first purchase. Null for a player who is not offered it.
GameScreen::Window* FirstIapBonusWindow();
bool IsFirstPayWindowShowing();
void ShowConjoinedChristmasBox();

}  // namespace App
