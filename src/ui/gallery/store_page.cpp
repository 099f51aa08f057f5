/*
 * Shows an offer above a shelf of six cards that all tabs share. GoodsOn lists the goods of a tab
 * and ShowShelf pours them into the cards, so a change of tab makes no new objects. Show fills
 * both the offer and the shelf each time the page opens, while a change of tab fills the shelf
 * alone. The buy buttons go straight to the reward popup.
 */
#include "ui/gallery/store_page.h"

#include "engine/world/component_class.h"
#include "ui/gallery/sample_data.h"
#include "ui/theme.h"
#include "ui/wiring.h"

namespace Gallery {
namespace {

// Each of the three lists must have at least as many items as there are cards, now six. A key
// other than "Chests" and "Gems" gets the last list.
std::vector<ui::ItemLook> GoodsOn(std::string_view tab) {
  using enum ui::Rarity;
  using enum Currency;
  using Price = ui::PriceLook;
  if (tab == "Chests") {
    return {{Words("starterChest"), "sprites/chests/starter", Common, "", Price{}},
            {Words("bronzeChest"), "sprites/chests/bronze", Uncommon, "", Price{Soft, 4'000}},
            {Words("silverChest"), "sprites/chests/silver", Rare, "", Price{PointCurrency, 900}},
            {Words("goldChest"), "sprites/chests/gold", Epic, "", Price{Hard, 240, 300}, 20},
            {Words("diamondChest"), "sprites/chests/diamond", Legendary, "", Price{Hard, 1'200}},
            {Words("vipChest"), "sprites/chests/vip", Mythic, "", Price{Hard, 900}, 0,
             Words("vipOnly")}};
  }
  if (tab == "Gems") {
    std::vector<ui::ItemLook> packs;
    // The amount doubles from pack to pack: the first has 100 gems for $0.99, the sixth 3,200 for
    // $31.99. The cast needs six rarities, numbered from 0.
    for (int i = 0; i < 6; ++i) {
      packs.push_back({Words("gems"), fmt::format("sprites/packs/gems{}", i + 1),
                       static_cast<ui::Rarity>(i), Format("{0:N0}", 100 << i),
                       Price{.money = fmt::format("${}.99", (1 << i) - 1)}});
    }
    return packs;
  }
  return {
      {Words("dailyGift"), "sprites/chests/starter", Uncommon, "", Price{}},
      {Words("shells"), "sprites/ammo/explosive", Rare, "×50", Price{Soft, 2'800, 4'000}, 30},
      {Words("goldChest"), "sprites/chests/gold", Legendary, "", Price{Hard, 300}},
      {Words("drone"), "sprites/drones/swift", Epic, "",
       Price{.currency = Hard, .amount = 950, .vip = true}},
      {Words("coins"), "sprites/packs/coins3", Common, "25,000",
       Price{.currency = Hard, .amount = 1'500, .affordable = false}},
      {Words("commander"), "sprites/commanders/nemi", Rare, "", {}, 0, Words("reachLevel", 12)}};
}

}  // namespace

REGISTER_COMPONENT(StorePage);

void StorePage::Defaults() {
  // ShowOffer fills these four by index, and the number of cards sets how many goods ShowShelf
  // reads.
  _offerGoods.resize(4);
  _cards.resize(6);
}

void StorePage::Wire(Wiring& w) {
  w.Click(_offerPrice, [] { Celebrate(); });
  for (const auto& card : _cards) w.Click(card->BuyButton(), [] { Celebrate(); });
  // The second string is the tab to show, and the first is not needed.
  w.On(_tabs->OnTabChanged, [this](const std::string&, const std::string& tab) { ShowShelf(tab); });
}

void StorePage::OnStart() { _tabs->RegisterCallbacks(); }

void StorePage::Show() {
  Window::Show();
  // 5 hours and 42 minutes, given as 342 minutes.
  _restock->Show(TimeSpan::FromMinutes(5 * 60 + 42));
  _tabs->SetNotificationState(true, "Chests");
  ShowOffer();
  // Opening the page need not change the tab, so the shelf is filled here for the tab that is
  // active already.
  ShowShelf(_tabs->ActiveTabKey());
}

void StorePage::ShowOffer() {
  using enum ui::Rarity;
  // Not worked out from the prices below: $7.99 is about 40% of $19.99, so the ribbon says 60.
  // Change the three together.
  _offerRibbon->ShowPercent(60);
  _offerTimer->Show(TimeSpan::FromHours(53));
  _offerPrice->Show({.money = "$7.99", .oldMoney = "$19.99"});
  _offerGoods[0]->Show({"sprites/packs/gems3", 1'200, Legendary});
  _offerGoods[1]->Show({"sprites/chests/platinum", 3, Epic});
  _offerGoods[2]->Show({"sprites/ammo/piercing", 200, Rare});
  _offerGoods[3]->Show({"sprites/packs/coins3", 150'000, Common});
}

void StorePage::ShowShelf(std::string_view tab) {
  const std::vector<ui::ItemLook> goods = GoodsOn(tab);
  for (size_t i = 0; i < _cards.size(); ++i) {
    // The index is not checked against the goods, so a shorter list would be read past its end.
    _cards[i]->Show(goods[i]);
    // An item without a price, like the commander, stops at the first test, so its empty price is
    // never read. A note also keeps the dot away.
    _cards[i]->Dot().Show(goods[i].price && goods[i].price->amount == 0 && goods[i].note.empty());
  }
}

}  // namespace Gallery
