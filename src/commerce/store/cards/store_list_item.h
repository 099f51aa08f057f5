#pragma once

#include "commerce/store/cards/discount_tag.h"
#include "data/packs/pack_item_data.h"
#include "data/store/order.h"
#include "engine/canvas/scrolling/list_view.h"
#include "metagame/records/game_data/activity.h"
#include "ui/kit/price_button.h"

// The card of one pack: its title, picture and price, and the purchase. A list uses a card for one
// pack after another, so whatever outlasts a tap keeps the pack and not the card.
class StoreListItem : public ui::Cell {
 public:
  using Promotion = HandlerResponses::Metagame::DoubleDisocuntType;

  virtual void Setup(std::shared_ptr<PackItem> item, const LocalizationKey& headerKey = {});
  // Shows the cheaper copy if one of the player's coupons applies to the pack.
  void SetupWithCoupon(std::shared_ptr<PackItem> item, const LocalizationKey& headerKey = {});
  const std::shared_ptr<PackItem>& Item() const { return _item; }
  // Shows an amount of coins or gems, with the promotion's bonus if `discount` is set.
  void SetDiscountIcon(bool discount, int count, bool isSoft, bool isUse = true);

  virtual void Buy();
  // Buys without the question that a free product has.
  void ConfirmFree();
  void ForceShowPurchaseSuccesfullAnimation(bool isIap);
  void OpenBuyVipWindow();
  void ShowItemInfor();

  // Raised after each purchase, also a failed one.
  Event<const OrderPtr&> PurchaseResult;
  // Runs when the display of a successful purchase has ended.
  std::function<void()> OnFinished;
  bool IsPlayingPurchaseAnimation = false, IsIapBuyable = false;

 protected:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;

  // Whether a promotion adds to this pack, and which share it adds.
  virtual bool HasDiscount() const { return false; }
  virtual float Discount() const { return 1; }
  virtual void ShowPrice();
  virtual void OnPriceTapped() { Buy(); }
  // `coefficient` multiplies the coins and gems that are shown as obtained.
  virtual void ShowPurchaseSuccesfullAnimation(const OrderPtr& order, float coefficient);
  // Shows the tick after `delay` seconds, for one second. Nothing stops it but the card's end.
  void ShowSuccess(float delay, std::function<void()> ended = {});
  // The pack at its full price: the original of a coupon's copy.
  const PackItem& ReferencePack() const;

  std::shared_ptr<PackItem> _item;
  Promotion doubleDisocuntType = Promotion::Null;
  float discountCoefficient = 1;

  Ref<Image> _face, _sellingSprite;
  Ref<Text> _title;
  Ref<ui::PriceButton> _price;
  Ref<DiscountTag> _discountTag;
  Ref<SceneObject> _purchaseSuccesfulObject;
  Optional<SceneObject> _effectGo, _amountGroup, _vipPointsPrizeGroup;
  Optional<Image> _amountIcon;
  Optional<Text> _amountText, _freeOneText, _vipPointsPrize, _tankShredAmountText, _headerText;
  Optional<Button> _tankShredGroup;
  // What a VIP would pay, for the other players.
  Optional<ui::PriceButton> _noVipDiscountButton;

 private:
  void OnFrame() override;
  void StartPurchase(bool asksForFree);
  void ShowVipPrice(ui::PriceLook& price, const BuyableInfo& info);
  void RefreshTankShredInfo();

  bool _showsPoints = false;
  FIELDS_AND(ui::Cell, _face, _sellingSprite, _title, _price, _discountTag,
             _purchaseSuccesfulObject, _effectGo, _amountGroup, _vipPointsPrizeGroup, _amountIcon,
             _amountText, _freeOneText, _vipPointsPrize, _tankShredAmountText, _headerText,
             _tankShredGroup, _noVipDiscountButton)
};

// Writes a section's heading, and hides it when there is no key.
void ShowStoreHeader(const Ref<Text>& header, const LocalizationKey& key);
