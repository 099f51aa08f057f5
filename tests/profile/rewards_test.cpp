/*
 * Grants rewards from currency changes, chests, mail and videos, and checks the resulting amounts
 * against the starting 1000 soft and 50 hard currency. Entries that are empty or have no
 * definition are mixed with good ones to show that the rest still arrives. The chest tests fill
 * the player's slots through PutChest and then ask which slot is free, most urgent or new.
 */
#include "data/chests/user_chest_slots.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/packs/coupon_data.h"
#include "data/rewards/ads_placement_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/token_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/user/owned.h"
#include "support/profile/profile_test.h"

namespace {

using HandlerResponses::ChestRewards;

struct Rewards : ProfileTest {
  // An item the player doesn't hold has to come out as 0, since some tests look for just that.
  int Held(std::string_view name) { return inventory.GetAmount(inventory.Find(TestId(name))); }
  // Without hours the chest has no start time and is not being unlocked; with them the start lies
  // that far in the past.
  void PutChest(int slot, ChestType type, std::optional<double> startedHoursAgo = {}) {
    const auto start =
        startedHoursAgo.transform([](double hours) { return Now().AddHours(-hours); });
    slots.UpdateChestSlot(
        slot, std::make_shared<HeldChest>(TestId("Wood"), start, std::nullopt, std::nullopt, type));
  }

  UserChestSlots& slots = player.ChestSlots();
};

TEST_F(Rewards, CurrenciesMayFallIntoDebtButNeverWrap) {
  // 1000 - 1001 leaves -1, which counts as debt. 50 + INT_MAX stops at INT_MAX, and the other two
  // currencies end at 0 instead of going below it.
  player.ApplyChange(CurrencyChange(-1001, INT_MAX, 7, -5), "", false);
  EXPECT_EQ(std::tuple(player.SoftCurrency(), player.HardCurrency(), player.TankShredCurrency(),
                       player.PointCurrency()),
            std::tuple(-1, INT_MAX, 0, 0));
  EXPECT_TRUE(player.HasDebt());
}

TEST_F(Rewards, EachVipLevelPassedGrantsItsPack) {
  Listen(player.VipLevelChanged, "level");
  Listen(player.VipPointsChanged, "points");
  // The level is announced before the points, and its pack adds 200 to the soft currency.
  player.ApplyChange(VipPointsChange(250));
  EXPECT_EQ(Heard(), (Lines{"level", "points"}));
  EXPECT_EQ(player.SoftCurrency(), 1200);

  User::LocalProfile connected;
  connected.SetVipLevel(player.VipLevel());
  // Null leaves the level as it was, and setting a level directly on a new profile grants no pack.
  connected.SetVipLevel(nullptr);
  EXPECT_EQ(connected.VipLevel(), player.VipLevel());
  EXPECT_EQ(connected.SoftCurrency(), 0);
}

TEST_F(Rewards, AChestBringsOnlyCommandersTokens) {
  ChestRewards chest{.cards = {{TestId("Mine"), 2}, {TestId("Unknown"), 1}}, .softCurrency = 5};
  // AdaPiece arrives while Badge doesn't, although both are tokens with the same amount. Two
  // rewards make 2 x 2 cards, 2 x 3 pieces and 2 x 5 currency.
  chest.specialPrizes.tokens = {{TestId("AdaPiece"), 3}, {TestId("Badge"), 3}};
  player.Reward(chest, "Test");
  player.Reward(chest);
  EXPECT_EQ(std::tuple(Held("Mine"), Held("AdaPiece"), Held("Badge"), player.SoftCurrency()),
            std::tuple(4, 6, 0, 1010));
}

TEST_F(Rewards, AnEmptyEntryDoesNotCostTheRestOfALocalAnnex) {
  LocalAnnex annex;
  annex.vipPoints = 250;
  annex.localTechTreePoints = 3;
  // The zero amount here and the null tank below stand before good entries, so stopping at them
  // would lose what follows.
  annex.powerUpCards = {{Get<PowerUpCardData>("Mine"), 0}};
  annex.ammos = {{Get<AmmoData>("Blast"), 2}};
  annex.tanks = {Get<TankData>("Scout"), nullptr, Get<TankData>("Heavy")};
  annex.coupons = {Get<PackCouponData>("Tenth")};
  annex.tokens = {{Get<TokenData>("Badge"), 4}};
  Listen(player.TankPurchased, "tank");
  player.ApplyEmailAnnex(annex, std::vector<ChestRewards>{{.hardCurrency = 1}}, false, false,
                         "Test");

  // Two tanks are given but just one is announced.
  EXPECT_EQ(Heard(), Lines{"tank"});
  // By mail the Badge does count: its 4 become tank tokens. The hard currency goes from 50 to 51
  // through the chest.
  EXPECT_EQ(std::tuple(Held("Blast"), player.TankTokenCurrency(), player.HardCurrency(),
                       player.TotalTechPoints()),
            std::tuple(2, 4, 51, 3));
  EXPECT_EQ(player.VipLevel()->VipLevel(), 1);
  EXPECT_TRUE(player.DiscountCoupon());
  // The inventory is requested once for the whole annex, not once per gift.
  EXPECT_EQ(host->calls, Lines{"GetInventory"});
}

TEST_F(Rewards, AServerAnnexBringsVipDays) {
  HandlerResponses::Email::Annex annex;
  // This annex names gear by id, so a zero amount and, below, an id without a definition have to
  // be passed over.
  annex.ammos = {{TestId("Blast"), 0}, {TestId("Piercing"), 1}};
  annex.tanks = {TestId("Unknown")};
  annex.vipDays = 30;
  player.ApplyEmailAnnex(annex, {}, "");
  EXPECT_EQ(Held("Piercing"), 1);
  EXPECT_EQ(player.VipEndingDate(), Now().AddDays(30));
}

TEST_F(Rewards, AVideoPaysOnlyTheAmmunitionOnOffer) {
  // The first round offers nothing and the second offers Blast, so the 3 shells come from the
  // second alone. Piercing is never offered and stays at 0, while the hard currency ends 2 higher.
  for (const UniqueId offered : {UniqueId(), TestId("Blast")}) {
    host->adsAmmo = offered;
    player.ApplyAdsRewards(Get<AdsPlacementData>("Video"));
  }
  EXPECT_EQ(std::tuple(Held("Piercing"), Held("Blast"), player.HardCurrency()),
            std::tuple(0, 3, 52));
}

TEST_F(Rewards, BattleChestsFollowRiggingThenCyclesThenOrder) {
  for (const auto& [count, name] :
       {std::pair{0, "Wood"}, {1, "Iron"}, {5, "Silver"}, {10, "Gold"}, {15, "Wood"}})
    EXPECT_EQ(player.GetChest(count), Get<ChestData>(name)) << count;
  // With an empty order the reward reports failure instead of reading past the end of the list.
  player.Data().SetChestsOrder({});
  EXPECT_FALSE(player.RewardBattleChest().Succeeded());
}

TEST_F(Rewards, TheLastSlotIsForVipsAndALostChestDoesNotCount) {
  // Three chests fill what an ordinary player can use; the fourth slot opens with VIP time and
  // takes the next chest.
  for (int slot = 0; slot < 3; ++slot) PutChest(slot, ChestType::Common);
  EXPECT_FALSE(slots.HasEmptySlot());
  EXPECT_FALSE(player.RewardBattleChest().Succeeded());
  player.SetVipEndingDate(Now().AddDays(1));
  EXPECT_EQ(player.RewardBattleChest().Slot(), 3);
  // The failed attempt above is not counted, only the chest that found a slot.
  EXPECT_EQ(player.ChestsReceived(), 1);
}

TEST_F(Rewards, ThePlayerIsPointedToReadyThenUnlockingThenTheBestChest) {
  // With no chest at all the answer is -1, so callers must check before using it as an index.
  EXPECT_EQ(slots.GetIndexByHighestPriority(), -1);
  PutChest(0, ChestType::Rare);
  PutChest(1, ChestType::Diamond);
  EXPECT_EQ(slots.GetIndexByHighestPriority(), 1);
  // Started two hours ago, even a common chest goes before a diamond one that nobody has started.
  PutChest(2, ChestType::Common, 2);
  EXPECT_EQ(slots.GetIndexByHighestPriority(), 2);
  // Two hours of an eight-hour wait are over, which leaves 6 / 8.
  EXPECT_EQ(slots[2]->TimeLeftPercentage(), 0.75f);
  // Nine hours exceed the eight, so this chest is ready and comes before the one still unlocking.
  PutChest(3, ChestType::Common, 9);
  EXPECT_EQ(slots.GetIndexByHighestPriority(), 3);
  EXPECT_EQ(slots.GetChestIndexByType(ChestType::Rare), 0);
  EXPECT_THROW(slots.InitializeChestSlots({HandlerResponses::UserChestSlot{.rarity = "rare"}}),
               FormatError);
}

TEST_F(Rewards, AChestIsNewInASlotThatWasSeenEmpty) {
  PutChest(0, ChestType::Common);
  player.SetChestsNewIndex();
  // A chest already being unlocked is not new, even in a slot last seen empty. Each call to
  // SetChestsNewIndex also becomes the view that the next one compares with.
  PutChest(1, ChestType::Common, 1);
  player.SetChestsNewIndex();
  EXPECT_EQ(player.ChestsNewIndex(), -1);
  PutChest(2, ChestType::Common);
  player.SetChestsNewIndex();
  EXPECT_EQ(player.ChestsNewIndex(), 2);
}

TEST_F(Rewards, TheTutorialChestHoldsWhatTheTunablesSay) {
  ChestRewards shown;
  player.ChestOpened.Bind(this, [&](int, const ChestRewards& rewards) { shown = rewards; });
  player.TutorialChestOpenHandler(0);
  EXPECT_EQ(shown.cards, (IdMap<int>{{TestId("Mine"), 3}}));
  // The player is given the same three cards that the event showed, plus 40 soft currency on the
  // 1000 and 7 points for the equipped tank.
  EXPECT_EQ(std::tuple(Held("Mine"), player.SoftCurrency(), player.EquippedTankTechPoints()),
            std::tuple(3, 1040, 7));
}

}  // namespace
