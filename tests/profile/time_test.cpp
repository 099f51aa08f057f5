// What the clock does to a profile: energy, VIP, timed gear and coupons.

#include "data/chests/user_chest_slots.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/packs/coupon_data.h"
#include "data/packs/pack_item_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_item.h"
#include "profile/inventory/expired_inventory.h"
#include "profile/vip_prices.h"
#include "support/profile/profile_test.h"

namespace {

struct OverTime : ProfileTest {
  // Works on a private copy of the definition and gives each piece its own id, so two decals made
  // from the same name stay distinct.
  auto Decal(std::string_view name) {
    const auto decal = PrivateCopyOf(Get<TankDecalData>(name))->CreateDecalItem();
    decal->SetId(UniqueId::Generate());
    return decal;
  }
};

TEST_F(OverTime, EnergyRefillsByWholePeriods) {
  const TimeSpan period = TimeSpan::FromMinutes(10);
  // Energy is now below the full 10, which starts the countdown. Setting it again half a period
  // later must not restart that countdown.
  player.SetEnergy(9);
  Pass(period * 0.5);
  player.SetEnergy(2);
  EXPECT_EQ(player.TimeToNextEnergy(), period * 0.5);
  // Three units are missing: half a period for the first and a whole one for each of the other
  // two.
  EXPECT_EQ(player.GetTimeToRechargeEnergy(5), period * 2.5);

  // Refills fall due after 0.5, 1.5 and 2.5 periods, so 2 becomes 5 and half a period is left
  // over.
  Pass(period * 3);
  player.Update();
  EXPECT_EQ(player.Energy(), 5);
  EXPECT_EQ(player.TimeToNextEnergy(), period * 0.5);

  // After the clock jumps back, the wait is cut to one period instead of growing to a hundred.
  Pass(period * -100);
  player.Update();
  EXPECT_EQ(player.TimeToNextEnergy(), period);

  // A very long absence fills up to the limit and no further, and no refill is left waiting.
  Pass(period * 1000);
  player.Update();
  EXPECT_EQ(player.Energy(), 10);
  EXPECT_EQ(player.NextEnergyTime(), Now());
}

TEST_F(OverTime, PayersHoldMoreEnergy) {
  player.BecamePayingUser();
  EXPECT_EQ(player.Energy(), 15);
  player.SetPaying(false);
  // When paying ends, the update takes away what is above the ordinary limit, from 15 down to 10.
  player.Update();
  EXPECT_EQ(player.Energy(), 10);
}

TEST_F(OverTime, VipTimeExtendsAndANearEndIsAnnounced) {
  Listen(player.VipExpireChanged, "near");
  Listen(player.VipEndingDateChanged, "date");
  Listen(player.VipStatusChanged, "status");
  // The second 90 seconds are added to the first, for 180 in all. The player already has VIP
  // status then, so only the date changes.
  for (const Lines& heard : {Lines{"near", "date", "status"}, Lines{"date"}}) {
    player.ApplyChange(VipChange(TimeSpan::FromSeconds(90)));
    player.Update();
    EXPECT_EQ(Heard(), heard);
  }
  // VIP takes 35 percent off: 180 x 0.65 = 117.
  EXPECT_EQ(Utils::VipDisCountPrice(180), 117);
  // Both extensions have now run out. The status is heard before the date here, the reverse of the
  // start.
  Pass(TimeSpan::FromMinutes(3));
  player.Update();
  EXPECT_EQ(Heard(), (Lines{"status", "date"}));
  EXPECT_EQ(Utils::VipDisCountPrice(180), 180);
}

TEST_F(OverTime, VipHastensWaitsAndProlongsOnlyWhatItAffects) {
  const auto affected = Decal("Star"), plain = Decal("Skull");
  inventory.Add(affected);
  inventory.Add(plain);
  const auto order = Framework::MakeTask<StoreOrder>(Get<PackItemData>("Coins")->CreateItem(),
                                                     Now().AddHours(6), Now().AddHours(6), Now());
  player.Orders().Add(order);
  player.ChestSlots().UpdateChestSlot(
      1, std::make_shared<HeldChest>(TestId("Wood"), Now(), std::nullopt, std::nullopt,
                                     ChestType::Common));

  // The second time must change nothing more.
  for (const int days : {1, 2}) {
    player.SetVipEndingDate(Now().AddDays(days));
    // Star gains a day on its two while Skull keeps its two. The order's six hours and the chest's
    // eight are both halved.
    EXPECT_EQ(affected->ExpireTime(), Now().AddDays(3));
    EXPECT_EQ(plain->ExpireTime(), Now().AddDays(2));
    EXPECT_EQ(order->DeliverTime(), Now().AddHours(3));
    EXPECT_EQ(player.ChestSlots()[1]->DeliverTime(), Now().AddHours(4));
  }
}

TEST_F(OverTime, NewGearIsTimedUnlessTheServerDidIt) {
  player.SetVipEndingDate(Now().AddDays(1));
  const auto bought = Decal("Star"), sent = Decal("Star");
  // An expiry that comes with the piece is kept even under VIP; the bought one has none and gets
  // its time when it is added.
  sent->SetExpireTime(Now().AddHours(5));
  inventory.Add(bought);
  inventory.AddOrReplace(sent);
  EXPECT_EQ(bought->ExpireTime(), Now().AddDays(3));
  // The time without VIP is kept beside the extended one.
  EXPECT_EQ(bought->ExpireTimeNoVip(), Now().AddDays(2));
  EXPECT_EQ(sent->ExpireTime(), Now().AddHours(5));
  EXPECT_EQ(player.EquippedDecal(), sent);
}

TEST_F(OverTime, ExpiredGearIsAnnouncedBeforeItGoes) {
  inventory.Add(Decal("Star"));
  inventory.Add(Decal("Skull"));
  Listen(player.ItemExpired, "expired");
  Listen(inventory.Removed, "removed");
  // Drops the calls made while adding, so that those caused by the expiry can be counted alone.
  host->calls.clear();

  // At exactly two days the gear still holds; it goes one second later.
  Pass(TimeSpan::FromDays(2));
  player.Update();
  EXPECT_EQ(Heard(), Lines{});
  Pass(TimeSpan::FromSeconds(1));
  player.Update();
  // Both pieces are announced before either is removed, so a listener can still find them in the
  // inventory. One refresh then serves both.
  EXPECT_EQ(Heard(), (Lines{"expired", "expired", "removed", "removed"}));
  EXPECT_EQ(host->calls, Lines{"RefreshDecorateLists"});
  EXPECT_FALSE(player.EquippedDecal());
  const auto worn = player.Expiredinventory().GetEquippedItemExpired();
  // Skull was added last and so was the one worn; Star is not reported as equipped.
  ASSERT_EQ(worn.size(), 1);
  EXPECT_EQ(IdOf(worn[0].Data), TestId("Skull"));
}

TEST_F(OverTime, APieceIsTakenOffWhicheverTankWearsIt) {
  const auto decal = Decal("Star");
  inventory.Add(decal);
  // The decal sits on the first tank while the second is now in use, so looking at the equipped
  // tank alone would miss it.
  player.ChangeEquippedTankByIndex(1);
  EXPECT_EQ(player.UnequipDronesById(decal->Id()), -1);
  // The result is the index of the tank that wore the piece, and -1 above means that none did.
  EXPECT_EQ(player.UnequipCustomsById(decal->Id()), 0);
  EXPECT_FALSE(player.EquippedTanks()[0]->EquippedDecal());
  EXPECT_FALSE(player.EquippedDecals()[0]);
}

TEST_F(OverTime, VipAmmunitionGivesWayToOrdinaryAmmunitionOnly) {
  const auto ammo = [&](const char* name) { return Get<AmmoData>(name)->CreateItem(); };
  EXPECT_FALSE(player.EquippedAmmo(1, ammo("Golden")));
  player.SetEquippedAmmos({ammo("Golden"), ammo("Platinum"), ammo("Piercing")});
  Listen(player.DisboardVipAmmoAction, "replaced");
  // Nothing is replaced until the host says that a level is being chosen.
  player.Update();
  EXPECT_EQ(Heard(), Lines{});

  host->choosingLevel = true;
  // Several updates in a row raise the event only once, since the first already made the exchange.
  for (int frame = 0; frame < 5; ++frame) player.Update();
  EXPECT_EQ(Heard(), Lines{"replaced"});
  // Blast takes the place, although Platinum was at hand.
  EXPECT_EQ(player.EquippedAmmos()[0]->Name(), "Blast");
}

TEST_F(OverTime, RewardCouponsRunBackToBack) {
  const auto coupon = [&] { return Get<HcRewardCouponData>("Gems")->CreateItem(); };
  const auto first = coupon();
  first->SetExpireTime(Now().AddHours(2));
  player.SetHcRewardCoupon(first);
  player.PendingHcRewardCoupons().Enqueue(coupon());

  // The first coupon ended after two hours. The queued one counts its two hours from that end, not
  // from this update, so one hour is left.
  Pass(TimeSpan::FromHours(3));
  player.Update();
  EXPECT_EQ(player.HcRewardCoupon()->ExpireTime(), Now().AddHours(1));
  Pass(TimeSpan::FromHours(3));
  player.Update();
  // With the queue empty, the last coupon leaves nothing behind.
  EXPECT_FALSE(player.HcRewardCoupon());
}

}  // namespace
