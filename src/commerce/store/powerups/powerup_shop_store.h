#pragma once

#include "commerce/store/cards/discount_tag.h"
#include "commerce/store/powerups/powerup_rarity_label.h"
#include "commerce/store/window/store_item.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"

// One card of the power-up shop.
class PowerupStoreListItem final : public ui::Widget {
 public:
  void Setup(std::shared_ptr<PowerUpCardItem> item);
  void Buy();

 private:
  void Wire(Wiring& w) override;
  bool IsSoldOut() const;

  std::shared_ptr<PowerUpCardItem> _item;
  Ref<Image> _face, _picture;
  Ref<Text> _name, _boughtAmount;
  Ref<PowerupRarityLabel> _rarityLabel;
  Ref<ui::PriceButton> _price;
  Ref<SceneObject> _boughtPanel;
  Ref<DiscountTag> _discountTag;
  FIELDS(_face, _picture, _name, _boughtAmount, _rarityLabel, _price, _boughtPanel, _discountTag)
};

// The store's row of the power-up shop: the day's cards in lines of three, the rarest first.
class PowerupShopStore final : public StoreItem {
 public:
  void Setup() override;

 private:
  void OnCreated() override;

  std::vector<Ref<PowerupStoreListItem>> _cards;
  Template<PowerupStoreListItem> _listItemSmall;
  Ref<SceneObject> _content;
  Ref<ui::TimerChip> _remainingTime;
  FIELDS_AND(StoreItem, _listItemSmall, _content, _remainingTime)
};
