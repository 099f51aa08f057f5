// A player's errands against the local server, with something going wrong at each request in turn.
#include "app/clock.h"
#include "app/requests/records/profile_builder.h"
#include "commerce/store/store.h"
#include "data/packs/pack_item_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "metagame/records/store/orders.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "support/game/game_test.h"
#include "support/game/holdings.h"
#include "support/game/veteran_record.h"

namespace {

using namespace HandlerResponses;

// Ties the entry that the constructor puts into the player's record to the request that uses it
// up.
constexpr UniqueId kEntry = "00000000-0000-4000-8000-00000000000e"_id;

// Holds a player and a list of errands that must run in order, because later ones build on earlier
// ones: EquipTank needs the bought tank, and FinishUpgradeEarly the order left by OrderUpgrade.
// Apart from UsePattern, each changes the local profile before the server has answered, so a
// request that fails leaves the two sides apart until they are brought together again.
class ErrandsTest : public AppTest {
 protected:
  // `run` changes the profile as the store would, and reports it.
  struct Errand {
    std::string route;
    // Must be false before the errand and true after it. It looks at the profile alone, so it also
    // tells whether a failed errand was undone.
    std::function<bool()> done;
    std::function<TaskPtr<>()> run;
  };

  // The record is changed before signing in, so the first profile already has it all: 100 points
  // to convert, a muzzle at level 1 whose next upgrade leads to 2, and a pattern to use that is
  // valid for nine more days.
  ErrandsTest() {
    EditPlayer([&](Json& record) {
      record.Member("tanks").MakeArray()[0].Set("techTreePoints", 100);
      record.Member("tanks").MakeArray()[0].Member("partsLevels").Set("muzzle", 1);
      record.Member("inventoryItems")
          .Add(Json::Object{{"id", kEntry},
                            {"itemId", IdOf(pattern)},
                            {"valid", true},
                            {"expiresAt", Time::Device().Utc().AddDays(9)}});
    });
    SignIn();
  }

  MetagameHandlerClient& Client() { return App::GetMetagameHandlerClient(); }
  // Takes the price from the local profile only; the server books its own. The ware must have a
  // price in soft currency.
  void Pay(const IBuyable& ware) {
    Profile().SetSoftCurrency(Profile().SoftCurrency() - ware.StoreInfo().SoftCurrency().Value());
  }
  int Muzzle() { return Profile().EquippedTank()->PartsUpgrades().Muzzle(); }
  int Shells() {
    return Profile().Inventory().GetAmount(
        Profile().Inventory().Find(shells->FirstFactory<AmmoFactoryData>()->Ammo()->UniqueId()));
  }

  TaskPtr<> BuyTank() {
    const auto item = tank->CreateItem();
    Pay(*item);
    Profile().Claim(*item);
    return Client().BuyTank(IdOf(tank), Currency::Soft);
  }
  TaskPtr<> EquipTank() {
    // Fills the second of three slots. The request carries the whole line-up, with the third slot
    // empty.
    Profile().EquippedTanks()[1] = Profile().Inventory().Find<TankItem>(IdOf(tank));
    const UniqueId first = Profile().EquippedTankId();
    return Client().EquipTank(first, 0, {first, IdOf(tank), {}});
  }
  TaskPtr<> BuyShells() {
    const auto pack = shells->CreateItem();
    Pay(*pack);
    Profile().Claim(*pack);
    return Client().BuyPack(IdOf(shells), Currency::Soft, {}, pack);
  }
  // The order comes with the next profile.
  TaskPtr<> OrderUpgrade() {
    const auto upgrade = Profile().EquippedTank()->GetBuyablePartUpgrade(TankPartName::Muzzle);
    Pay(*upgrade);
    const auto task =
        Client().BuyTankUpgrade(upgrade->PartUpgrade().UniqueId(), Currency::Soft, {});
    // Asked for whatever the outcome: a booked purchase brings its order, and a refused one brings
    // back the money that was taken locally.
    task->OnFinished([](auto&) { App::ResyncServer(); });
    return task;
  }
  TaskPtr<> FinishUpgradeEarly() {
    const OrderPtr order = Profile().Orders().Items().at(0);
    // The cost has to be read while the order still exists. It is set, not added up, so doing the
    // errand again after a failure does not count it twice in the final sum.
    hurryCost = App::Store().GetOrderClaimCost(*order).value();
    Profile().SetHardCurrency(Profile().HardCurrency() - hurryCost);
    Profile().Claim(*order->Buyable());
    Profile().Orders().Remove(order);
    return Client().ClaimOrder(order, App::UtcNow());
  }
  TaskPtr<> ConvertPoints() {
    // Of the tank's 100 points 40 become global ones, which leaves 60 and costs 4 hard currency.
    // The points are set to fixed values, so this fits only the record made in the constructor.
    Profile().EquippedTank()->SetTechPoints(60);
    Profile().SetTechPoints(40);
    Profile().SetHardCurrency(Profile().HardCurrency() - 4);
    return Client().ConvertTechPoints(Profile().EquippedTankId(), 40);
  }
  // As the inventory does, this takes out what has been used.
  TaskPtr<> UsePattern() {
    const auto task = Client().ConsumeInventoryItem(kEntry, IdOf(pattern));
    task->OnFinished(&Client(), [](Framework::Task<bool>& ended) {
      User::ConsumableInventory& held = App::UserProfile().ConsumableInventory();
      // A connect may have replaced the profile in the meantime, so the entry is looked up anew
      // and may be gone. It stays if the server has not agreed. Remove gets a copy, as the pointer
      // leads into the collection being changed.
      if (const auto* entry = held.Find(kEntry); entry && ended.ResultOr(false))
        held.Remove(User::ConsumableInventory::Item(*entry));
    });
    return task;
  }

  // Waits until the task has ended and the app is quiet again, so that both sides can be compared.
  void Finish(const TaskPtr<>& task, Mishap mishap) {
    // Only time brings the second try.
    if (mishap == Mishap::Withhold || mishap == Mishap::Break) RunFor(10.5);
    ASSERT_TRUE(PlayUntil([&] { return task->IsFinished(); }));
    task->Exception();
    Frames(2);
    Settle();
  }

  int hurryCost = 0;
  // These are set before the constructor's body runs, which already uses the pattern for the
  // record.
  Def<TankData> tank = Catalogue::Current().tanks[1];
  Def<TankPatternData> pattern = Catalogue::Current().tankPatterns[0];
  Def<PackItemData> shells =
      *std::ranges::find(Catalogue::Current().packs, "PiercingShells", &PackItemData::AssetName);
  // Three errands share the route buyItem, so requests are told apart by their count. The player
  // starts with 20 shells, which is why more than 20 means that the pack has arrived.
  const std::vector<Errand> errands{
      {"metagame.storeHandler.buyItem", [this] { return Profile().HasTank(tank); },
       [this] { return BuyTank(); }},
      {"metagame.userHandler.setActiveTank", [this] { return Profile().EquippedTankCount() == 2; },
       [this] { return EquipTank(); }},
      {"metagame.storeHandler.buyItem", [this] { return Shells() > 20; },
       [this] { return BuyShells(); }},
      {"metagame.storeHandler.buyItem", [this] { return Profile().Orders().Count() == 1; },
       [this] { return OrderUpgrade(); }},
      {"metagame.storeHandler.claimItem", [this] { return Muzzle() == 2; },
       [this] { return FinishUpgradeEarly(); }},
      {"metagame.storeHandler.convertTechPoints", [this] { return Profile().TechPoints() == 40; },
       [this] { return ConvertPoints(); }},
      {"metagame.storeHandler.consumeInventoryItem",
       [this] { return Profile().Inventory().Find(IdOf(pattern)) != nullptr; },
       [this] { return UsePattern(); }}};
};

class CutLineTest : public ErrandsTest, public testing::WithParamInterface<Mishap> {};

TEST_P(CutLineTest, NothingIsPaidTwiceOrLost) {
  const Mishap mishap = GetParam();
  const int soft = Profile().SoftCurrency(), hard = Profile().HardCurrency();
  for (const Errand& errand : errands) {
    SCOPED_TRACE(errand.route);
    ASSERT_FALSE(errand.done());
    // Counted before the errand, and the mishap is set before it too, as the request may leave as
    // soon as run is called. The third purchase, for example, must wait for more requests than the
    // first two have left.
    const size_t before = server->Received(errand.route).size();
    server->Next(errand.route, mishap);
    const TaskPtr<> task = errand.run();
    AwaitRequest(errand.route, before + 1);
    Finish(task, mishap);
    EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));

    // What the server has not booked, the player finds undone, and does again.
    ASSERT_EQ(errand.done(), mishap != Mishap::Lose && mishap != Mishap::Refuse);
    if (!errand.done()) Finish(errand.run(), Mishap::None);
    ASSERT_TRUE(errand.done());
  }

  // One more connect must change nothing: a difference would mean that the client had shown
  // something the server did not have.
  const auto beforeConnect = Holdings(Profile());
  Resync();
  EXPECT_EQ(Holdings(Profile()), beforeConnect);
  // What soft currency went on: the tank, the shells and the muzzle's level 2. Hard currency went
  // on hurrying the order and on the 4 for the points. A repeat that was booked twice would make
  // these sums too low.
  const BuyableInfo prices[] = {tank->BaseStoreInfo(), shells->BaseStoreInfo(),
                                Profile().EquippedTank()->Parts().Muzzle()[2].BaseStoreInfo()};
  int spent = 0;
  for (const BuyableInfo& price : prices) spent += price.SoftCurrency().Value();
  EXPECT_EQ(std::pair(Profile().SoftCurrency(), Profile().HardCurrency()),
            std::pair(soft - spent, hard - hurryCost - 4));
  EXPECT_EQ(Shells(), 20 + shells->FirstFactory<AmmoFactoryData>()->Amount());
  EXPECT_EQ(Profile().Inventory().Items<TankPatternItem>().size(), 1);
  EXPECT_TRUE(Profile().ConsumableInventory().Empty());
}

// Every mishap gets a fresh player and runs through all errands; None shows that they work
// undisturbed.
INSTANTIATE_TEST_SUITE_P(, CutLineTest,
                         testing::Values(Mishap::None, Mishap::Lose, Mishap::Drop, Mishap::Withhold,
                                         Mishap::Break, Mishap::Repeat, Mishap::Refuse),
                         [](const auto& info) { return std::string(EnumName(info.param)); });

// Two equal requests, the second sent after the first was answered, must both count: 40 + 40 = 80.
// A request that is merely sent again must not, which the Repeat case above covers.
TEST_F(ErrandsTest, TheSameRequestAfterItsAnswerIsANewOne) {
  for (int times = 0; times < 2; ++times)
    EXPECT_TRUE(Await(Client().ConvertTechPoints(Profile().EquippedTankId(), 40))->Result());
  EXPECT_EQ(server->Player(kPlayer)["techTreePoints"], Json(80));
}

TEST_F(ErrandsTest, AClaimWaitsForTheIdOfItsPurchase) {
  const auto upgrade = Profile().EquippedTank()->GetBuyablePartUpgrade(TankPartName::Muzzle);
  // This order has no id from the server yet, and no purchase is under way that could bring one,
  // so the claim ends with false.
  const OrderPtr order = Framework::MakeTask<StoreOrder>(upgrade, Currency::Soft);
  EXPECT_FALSE(Await(Client().ClaimOrder(order, App::UtcNow()))->Result());

  Pay(*upgrade);
  const auto bought =
      Client().BuyTankUpgrade(upgrade->PartUpgrade().UniqueId(), Currency::Soft, {});
  // The id arrives only with the answer to the purchase. The claim below is made before that and
  // must wait for it, so that it succeeds and the server raises the muzzle from 1 to 2.
  bought->OnFinished([&](auto&) { order->SetUniqueId(bought->Result()->orderId); });
  EXPECT_TRUE(Await(Client().ClaimOrder(order, App::UtcNow()))->Result());
  EXPECT_EQ(AwaitRequest("metagame.storeHandler.claimItem")["type"], Json("xspeed"));
  EXPECT_EQ(server->Player(kPlayer)["tanks"][size_t{0}]["partsLevels"]["muzzle"], Json(2));
}

}  // namespace
