#pragma once

#include "commerce/store/offers/store_offers.h"
#include "engine/canvas/scrolling/list_view.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/kit/reward_tile.h"

class DynamicOfferPrizeItem;

// The store's card of an offer of any kind.
class OfferCard final : public ui::Cell {
 public:
  void Setup(StoreOffer offer);

  // With the offer's id, when it has expired or has been bought for the last time.
  Event<UniqueId> Ended;

 private:
  void Defaults() override { _goods.resize(8); }
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void ShowGoods();
  void ShowStock();
  void ShowPrice();
  void Accept();

  StoreOffer _offer;
  bool _showsPoints = false;
  Ref<Text> _title, _limit, _stock, _techText;
  Ref<SceneObject> _vipTankMark;
  Ref<Image> _picture;
  Ref<ui::TimerChip> _timer;
  Ref<ui::DiscountRibbon> _ribbon;
  std::vector<Ref<ui::RewardTile>> _goods;
  Ref<DynamicOfferPrizeItem> _painting;  // The pattern and the decal of a full-level tank.
  Ref<ui::PriceButton> _price;
  FIELDS_AND(ui::Cell, _title, _limit, _stock, _techText, _vipTankMark, _picture, _timer, _ribbon,
             _goods, _painting, _price)
};
