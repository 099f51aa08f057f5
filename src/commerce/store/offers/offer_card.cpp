#include "commerce/store/offers/offer_card.h"

#include "app/menu_flags.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/store.h"
#include "data/packs/change_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_data.h"
#include "data/tanks/tank_item.h"
#include "engine/base/pending.h"
#include "engine/world/component_class.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/kit/labels.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(OfferCard);

void OfferCard::Wire(Wiring& w) { w.Click(_price, &OfferCard::Accept); }

void OfferCard::Setup(StoreOffer offer) {
  _offer = std::move(offer);
  const auto item = _offer.pack->CreateItem();
  const auto tank = item->FirstClaimable<TankItem>();
  const auto own = _offer.pack.As<PackItemData>();
  const std::string title =
      own ? item->OriginalTitleWithParams({tank ? tank->Data()->Title() : ""}) : item->Title();
  _title->SetText(title.empty() ? LocalizationKey("store.specialOffer").GetLocalized() : title);
  _picture->SetSprite(tank  ? tank->Data()->Thumbnail()
                      : own ? own->Sprite()
                            : Asset<Sprite>("sprites/packs/gold4"));
  ui::ShowOrHide(*_limit, _offer.MaxPurchasesStr());
  _ribbon->Show(_offer.bonusPercent > 1 ? fmt::format("+{}%", _offer.bonusPercent) : "");
  _timer->SetActive(false);
  if (_offer.end.IsSet())
    _timer->CountTo(_offer.end, {.ended = [this] { Ended.Raise(_offer.id); }});
  ShowGoods(*item);
  ShowPrice();
  _offer.SetViewed();
}

void OfferCard::ShowGoods(BuyablePackItem& item) {
  LocalAnnex goods;
  if (const auto money = item.FirstClaimable<CurrencyItem>()) {
    goods.softCurrency = money->SoftCurrency();
    goods.hardCurrency = money->HardCurrency();
  }
  if (const auto points = item.FirstClaimable<VipPointsItem>())
    goods.vipPoints = points->VipPoints();
  const std::vector<ui::RewardLook> looks = Rewards::LooksOf(goods);
  for (size_t i = 0; i < _goods.size(); ++i) {
    _goods[i]->SetActive(i < looks.size());
    if (i < looks.size()) _goods[i]->Show(looks[i]);
  }
}

Currency OfferCard::PayCurrency(const IBuyable& item) const {
  if (!_offer.HasPointMode()) return App::Store().GetBestCurrencyForBuyable(item);
  return _offer.kind == StoreOffer::Kind::Tank ? App::Store().CurrencyPayType(item)
                                               : App::Store().CurrencyPayTypeCanHasHard(item);
}

void OfferCard::ShowPrice() {
  _showsPoints = App::PointModeActive();
  const auto item = _offer.pack->CreateItem();
  _price->Show(App::PriceLookOf(*item, PayCurrency(*item)));
}

void OfferCard::OnFrame() {
  if (_offer.pack && _showsPoints != App::PointModeActive()) ShowPrice();
}

void OfferCard::Accept() {
  if (!_offer.pack) return;
  // Each kind's controller also shows the pack's chest, and books what the order leaves out.
  Pending("the special offers");
  const auto item = _offer.pack->CreateItem();
  const auto paid = [this, offer = _offer](const OrderPtr&) {
    if (offer.kind != StoreOffer::Kind::Special || offer.RemainingUses() < 1)
      Ended.Raise(offer.id);
    else if (offer.id == _offer.id)
      Setup(offer);
  };
  App::Purchase(
      this, {.item = item, .currency = PayCurrency(*item), .source = "OfferCard", .paid = paid});
}
