#pragma once

#include "commerce/offers/popups/pack_offer_window.h"

class PackItem;

// Sells a pack with a tank that the server offers for the player's military rank.
class MilitaryRankOfferPopUpWindow final : public PackOfferWindow {
 public:
  using PackOfferWindow::Setup;
  void Setup(const PackItem& pack);
  // `callback` runs when the popup opens.
  void Queue(std::function<void()> callback, float delay);

 private:
  void OnCreated() override;
};
