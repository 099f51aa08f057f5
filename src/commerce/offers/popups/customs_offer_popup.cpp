/*
 * Fills the offer window for a pack of patterns and decals. `Setup` wraps the pack and its end
 * time in a store offer, from which `ShowDetails` takes the title and the bought state.
 */
#include "commerce/offers/popups/customs_offer_popup.h"

#include "commerce/offers/personal/full_level_tank_controller.h"
#include "data/customs/tank_customs_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(CustomsOfferPopup);

void CustomsOfferPopup::Setup(const Def<PackItemData>& pack, DateTime endTime) {
  // The pack must not be null, since its id is read here.
  Setup({.kind = StoreOffer::Kind::KillTask, .id = pack->UniqueId(), .pack = pack, .end = endTime});
}

// The title is that of the first pattern, or else of the first decal.
void CustomsOfferPopup::ShowDetails() {
  const LocalAnnex goods = Offer().Goods();
  const auto& first = goods.patterns.empty() ? goods.decals : goods.patterns;
  if (!first.empty()) _titleText->SetText(first.front()->Title());
  _ribbon->Show("10x");
  const bool bought = FullLevelTankController::HasOrder(*Offer().pack.As<PackItemData>());
  _purchasedMark->SetActive(bought);
  // A pack that already has an order shows the mark in place of the sale.
  ShowSale(!bought);
}
