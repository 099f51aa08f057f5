/*
 * Checks the display names of goods. It signs in a veteran, collects one item from each catalogue
 * entry it walks through, with one upgrade for every tank part that has levels, and asks
 * App::NameOfGoods for a name with a count of two. Exact texts for a few known goods follow.
 */
#include "commerce/orders/goods_name.h"

#include "data/chests/chest_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tokens/commander_item.h"
#include "support/game/buyer_test.h"

namespace {

using GoodsNameTest = BuyerTest;

// A question before a purchase never reads "Do you want to buy “”?".
TEST_F(GoodsNameTest, EverythingThatIsSoldHasAName) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  std::vector<std::shared_ptr<IBuyable>> goods;
  for (const auto& pack : App::Packs())
    if (!pack.As<PackDynamicItemData>()) goods.push_back(pack->CreatePackItem());
  for (const auto& chest : Catalogue::Current().chests) goods.push_back(chest->CreateItem());
  for (const auto& card : Catalogue::Current().powerUpCards) goods.push_back(card->CreateItem());
  for (const auto& data : Catalogue::Current().tanks) {
    const auto tank = data->CreateItem();
    goods.push_back(tank);
    for (const TankPartName part : kTankParts)
      if (tank->Parts()[part].Count() > 0)
        goods.push_back(std::make_shared<BuyablePartUpgrade>(tank, part, 1));
  }
  for (const auto& each : goods) {
    const IBuyable& item = *each;
    const std::string name = App::NameOfGoods(item, 2);
    // A leading colon means that the words before an amount are missing, and a brace means that a
    // placeholder was left unfilled.
    EXPECT_FALSE(Trim(name).empty() || name.starts_with(':') || name.contains('{'))
        << TypeName(typeid(item)) << ": " << name;
  }

  EXPECT_EQ(App::NameOfGoods(*NewPack("Coins11000")), "Pouch of coins: 11,000");
  // Amounts are multiplied into the name, here three packs of 20, while a chest keeps its name and
  // gets the count behind it.
  EXPECT_EQ(App::NameOfGoods(*NewPack("PiercingShells"), 3), "Piercing: 60");
  EXPECT_EQ(App::NameOfGoods(*NewPack("DiamondChest"), 2), "Diamond chest ×2");
  const auto tank = Profile().EquippedTank();
  EXPECT_EQ(App::NameOfGoods(BuyablePartUpgrade(tank, TankPartName::Muzzle, 6)), "Gun, LV. 6");
}

}  // namespace
