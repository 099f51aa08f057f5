#include "commerce/offers/pack_offer_prompt.h"

#include "engine/base/pending.h"

namespace App {

using engine::Pending;

bool HasOfferPoppedUp(const Def<PackItemData>& pack) {
  Pending("the pack offers");
  return {};
}

void SetOfferPoppedUp(const Def<PackItemData>& pack) { Pending("the pack offers"); }

void CheckShouldReshowOffer() { Pending("the pack offers"); }

GameScreen::Window* PackOfferPopupFor(const Def<PackItemData>& pack) {
  Pending("the pack offers");
  return {};
}

GameScreen::Window* FirstIapBonusWindow() {
  Pending("the pack offers");
  return {};
}

bool IsFirstPayWindowShowing() {
  Pending("the pack offers");
  return {};
}

void ShowConjoinedChristmasBox() { Pending("the pack offers"); }

}  // namespace App
