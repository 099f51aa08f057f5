// The two stores of the points war. One sells for gems, money and points of the player's account,
// the other mostly for war points.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "ui/window.h"

class IntegralShopCardItem;
namespace ui {
class DiscountRibbon;
class PriceButton;
class RedDot;
class TimerChip;
}  // namespace ui

// One pack: what is in it, its price, and how often it can still be bought.
class IntegralShopStoreItem final : public ui::Widget {
 public:
  enum class IntegralStoreType { FreeCost, HardCost, IapCost, IntegralCost, HardAndIntegralCost };

  using Limit = IntegralShopManager::StoreLimitNum;

  // `limit` is the pack's record in the store that shows this item.
  void SetUp(const Def<PackItemData>& pack, const Limit& limit, std::string title);
  void SetBestStoreMarkt(bool isBest);
  const Def<PackItemData>& Pack() const { return _pack; }
  static IntegralStoreType GetIntegralStoreType(const PackItemData& pack);
  // Asks for what is missing, or buys.
  void BuyItem();
  // How often the pack can be bought; 0 without a limit.
  int GetStoreLimitCount() const;
  void UpdateLimitCount();

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;

  void ShowContents();
  void ShowPrice();
  // Whether anything but the price prevents the purchase. In that case a toast says so.
  bool IsHindered() const;

  Def<PackItemData> _pack;
  Limit _storeLimit;
  std::vector<Ref<IntegralShopCardItem>> _cards;

  Ref<Image> _face;
  Ref<Text> _title, _buycount;
  Ref<SceneObject> _shopItemParent, _soldOut;
  Template<IntegralShopCardItem> _baseCardItem;
  Ref<ui::PriceButton> _buyButton;
  Ref<ui::TimerChip> _todayTimeCount;
  Ref<ui::RedDot> _alert;
  Ref<ui::DiscountRibbon> _bestStoreItemMarkt;
  // The size of a tile, for a single reward and for several.
  float _sizeBigger = 112, _sizeNomarl = 66;
  FIELDS(_face, _title, _buycount, _shopItemParent, _soldOut, _baseCardItem, _buyButton,
         _todayTimeCount, _alert, _bestStoreItemMarkt, _sizeBigger, _sizeNomarl)
};

class IntegralShopStoreWindow : public GameScreen::Window {
 public:
  void Show() override;
  // Opens the shop on this tab.
  void JumpToShow();
  void ShowStoreView();
  // Shows the counts and the prices anew.
  void RefreshItems();
  const std::vector<Ref<IntegralShopStoreItem>>& Items() const { return _items; }

 protected:
  void OnCreated() override;
  virtual const HandlerResponses::IntegralStore* Store() const;
  // In the order of the list.
  virtual std::vector<Def<PackItemData>> Packs() const;
  virtual std::string TitleOf(const PackItemData& pack) const;

 private:
  std::vector<Ref<IntegralShopStoreItem>> _items;

  Ref<SceneObject> _shopParent;
  Template<IntegralShopStoreItem> _baseStoreItem;
  Ref<ui::TimerChip> _StoreEndTime;
  std::string _bestStoreId;
  FIELDS_AND(GameScreen::Window, _shopParent, _baseStoreItem, _StoreEndTime, _bestStoreId)
};

// What can be bought only a few times comes first, until it is sold out.
class IntegralShopTokenStoreWindow final : public IntegralShopStoreWindow {
 private:
  const HandlerResponses::IntegralStore* Store() const override;
  std::vector<Def<PackItemData>> Packs() const override;
  std::string TitleOf(const PackItemData& pack) const override;
};
