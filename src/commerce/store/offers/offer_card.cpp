#include "commerce/store/offers/offer_card.h"

#include "app/menu_flags.h"
#include "commerce/orders/purchase.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "data/tanks/tank_data.h"
#include "data/tanks/tank_item.h"
#include "engine/world/component_class.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/kit/labels.h"
#include "ui/wiring.h"

namespace {

Asset<Sprite> OfferPictureOf(const Def<BuyablePackData>& pack, const Def<TankData>& tank) {
  if (tank) return tank->Thumbnail();
  const auto remote = pack.As<RemoteOfferData>();
  if (!remote) return pack.As<PackItemData>()->Sprite();
  return remote->Pack().soft > 0   ? "sprites/packs/silver4"
         : remote->Pack().hard > 0 ? "sprites/packs/gold4"
                                   : "ui/icons/gift";
}

}  // namespace

REGISTER_COMPONENT(OfferCard);

void OfferCard::Wire(Wiring& w) { w.Click(_price, &OfferCard::Accept); }

void OfferCard::Setup(StoreOffer offer) {
  _offer = std::move(offer);
  const auto tankItem = _offer.pack->CreateItem()->FirstClaimable<TankItem>();
  const Def<TankData> tank = tankItem ? tankItem->Data() : nullptr;
  _title->SetText(_offer.Title());
  _picture->SetSprite(OfferPictureOf(_offer.pack, tank));
  ui::ShowOrHide(*_techText, tank && _offer.kind == StoreOffer::Kind::FullLevel
                                 ? LocalizationKey("store.allTech").GetLocalized(tank->Title())
                                 : "");
  _vipTankMark->SetActive(tank && tank->RequiresPremium());
  ui::ShowOrHide(*_limit, _offer.MaxPurchasesStr());
  _ribbon->Show(_offer.bonusPercent > 1 ? fmt::format("+{}%", _offer.bonusPercent) : "");
  _timer->SetActive(false);
  if (_offer.end.IsSet()) _timer->CountTo(_offer.end);
  ShowGoods();
  ShowPrice();
  _offer.SetViewed();
}

void OfferCard::ShowGoods() {
  const std::vector<ui::RewardLook> looks = Rewards::LooksOf(_offer.Goods());
  for (size_t i = 0; i < _goods.size(); ++i) {
    _goods[i]->SetActive(i < looks.size());
    if (i < looks.size()) _goods[i]->Show(looks[i]);
  }
}

void OfferCard::ShowPrice() {
  _showsPoints = App::PointModeActive();
  _price->Show(_offer.PriceLook());
  _price->SetInteractable(!_offer.IsTaken());
}

// The end is reported here and never by `Setup`, which runs while the list places its rows.
void OfferCard::OnFrame() {
  if (!_offer.pack) return;
  if (_offer.HasEnded()) return Ended.Raise(std::exchange(_offer, {}).id);
  if (_showsPoints != App::PointModeActive()) ShowPrice();
}

void OfferCard::Accept() {
  if (!_offer.pack) return;
  // By the time the offer is paid, the list may use this card for another one.
  _offer.Accept([card = Ref(this), offer = _offer](bool usedUp) {
    if (!card) return;
    if (usedUp)
      card->Ended.Raise(offer.id);
    else if (offer.id == card->_offer.id)
      card->Setup(offer);
  });
}
