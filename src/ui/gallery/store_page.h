#pragma once

#include "ui/kit/item_card.h"
#include "ui/kit/reward_tile.h"
#include "ui/tabs/tab_controller.h"
#include "ui/window.h"

namespace Gallery {

// The model of a page with tabs: one large offer beside a grid of cards.
class StorePage final : public GameScreen::Window {
 public:
  void Show() override;

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnStart() override;
  void ShowOffer();
  void ShowShelf(std::string_view tab);

  Ref<TabController> _tabs;
  Ref<ui::TimerChip> _restock, _offerTimer;
  Ref<ui::DiscountRibbon> _offerRibbon;
  Ref<ui::PriceButton> _offerPrice;
  std::vector<Ref<ui::RewardTile>> _offerGoods;
  std::vector<Ref<ui::ItemCard>> _cards;
  FIELDS_AND(GameScreen::Window, _tabs, _restock, _offerTimer, _offerRibbon, _offerPrice,
             _offerGoods, _cards)
};

}  // namespace Gallery
