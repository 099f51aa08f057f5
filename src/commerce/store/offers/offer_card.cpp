/*
 * Shows one store offer of any kind and reports when it is over. Setup stores its own copy of the
 * offer and draws it, after which OnFrame keeps the stock and the price current and watches for
 * the end. A tap goes to the offer's Accept, whose callback either raises `Ended` or draws the
 * card again. An offer without a pack marks an empty card, which ignores frames and taps.
 */
#include "commerce/store/offers/offer_card.h"

#include "app/menu_flags.h"
#include "commerce/offers/popups/dynamic_offer_prize_item.h"
#include "commerce/orders/purchase.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_data.h"
#include "engine/base/strings.h"
#include "engine/world/component_class.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/kit/labels.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(OfferCard);

void OfferCard::Wire(Wiring& w) { w.Click(_price, &OfferCard::Accept); }

void OfferCard::Setup(StoreOffer offer) {
  _offer = std::move(offer);
  const Def<TankData> tank = _offer.Tank();
  _title->SetText(ToUpper(_offer.Title()));
  _picture->SetSprite(_offer.Picture());
  ui::ShowOrHide(*_techText, tank && _offer.kind == StoreOffer::Kind::FullLevel
                                 ? LocalizationKey("store.allTech").GetLocalized(tank->Title())
                                 : "");
  _vipTankMark->SetActive(tank && tank->RequiresPremium());
  ui::ShowOrHide(*_limit, _offer.MaxPurchasesStr());
  _ribbon->Show(_offer.Badge());
  // Cards are reused, so the timer of an earlier offer must go when the new one has no end.
  _timer->SetActive(false);
  if (_offer.end.IsSet()) _timer->CountTo(_offer.end);
  ShowGoods();
  ShowStock();
  ShowPrice();
  _offer.SetViewed();
}

void OfferCard::ShowGoods() {
  LocalAnnex goods = _offer.Goods();
  const auto painting =
      _offer.kind == StoreOffer::Kind::FullLevel ? PaintingIn(goods) : std::nullopt;
  _painting->SetActive(painting.has_value());
  // The painting already shows the first pattern and the first decal, so both leave the list and
  // do not appear again as tiles. PaintingIn must therefore give a value only if both lists have
  // an entry.
  if (painting) {
    _painting->SetupPainting(*painting);
    goods.patterns.erase(goods.patterns.begin());
    goods.decals.erase(goods.decals.begin());
  }
  const std::vector<ui::RewardLook> looks = Rewards::LooksOf(goods);
  // With eight tiles and three looks, the last five tiles are hidden. Looks beyond the last tile
  // are not shown.
  for (size_t i = 0; i < _goods.size(); ++i) {
    _goods[i]->SetActive(i < looks.size());
    if (i < looks.size()) _goods[i]->Show(looks[i]);
  }
}

void OfferCard::ShowStock() {
  const std::optional<int> left = _offer.StockLeft();
  ui::ShowOrHide(*_stock, left ? LocalizationKey("offers.stock").GetLocalized(*left) : "");
}

void OfferCard::ShowPrice() {
  // Remembers the mode that the price was drawn in, so OnFrame redraws it only after a switch.
  _showsPoints = App::PointModeActive();
  _price->Show(_offer.PriceLook());
  _price->SetInteractable(!_offer.IsTaken());
}

// The end is reported here and never by `Setup`, which runs while the list places its rows.
void OfferCard::OnFrame() {
  if (!_offer.pack) return;
  // The card is emptied before the event is raised, so the end is reported once and a handler may
  // set the card up anew.
  if (_offer.HasEnded()) return Ended.Raise(std::exchange(_offer, {}).id);
  if (_showsPoints != App::PointModeActive()) ShowPrice();
  ShowStock();
}

void OfferCard::Accept() {
  if (!_offer.pack) return;
  // By the time the offer is paid, the list may use this card for another one.
  _offer.Accept([card = Ref(this), offer = _offer](bool usedUp) {
    // The card may have been destroyed while the payment was running.
    if (!card) return;
    if (usedUp)
      card->Ended.Raise(offer.id);
    else if (offer.id == card->_offer.id)
      card->Setup(offer);
  });
}
