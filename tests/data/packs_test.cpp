/*
 * Checks what packs, coupons, piggy banks, remote offers and VIP levels grant and what they cost.
 * A pack definition lists factories, and creating an item turns them into the claimables it holds;
 * the tests then change the definitions to see which parts of the item follow. Coupons pair an
 * original pack with a cheaper one, and some rewards also depend on flags and levels set on the
 * host. The fixture's JSON supplies the amounts that the tests expect.
 */
#include "data/chests/chest_data.h"
#include "data/packs/change_factories.h"
#include "data/packs/coupon_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/piggy_bank_data.h"
#include "data/packs/remote_offer_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "support/data/definitions_test.h"

namespace {

class Packs : public DefinitionsTest {
 public:
  Def<PackItemData> Pack(std::string_view name) { return Get<PackItemData>(name); }

  Catalogue& catalogue = InstallDefinitions({
      {"PackItemData", R"json([
        {"name": "Gems", "_claimablesFactories": [
          {"type": "CurrencyFactoryData", "_title": "gems", "_hardCurrency": 500},
          {"type": "CurrencyFactoryData", "_hardCurrency": 7},
          {"type": "VipPointsFactoryData", "_vipPointsChange": {"_vipPoints": 50}},
          {"type": "VipFactoryData", "_title": "vip", "_vipChange": {"_duration": "1.12:00:00"}}]},
        {"name": "GemsCheaper", "_storeInfo": {"_hardCurrencyCost": 3}, "_claimablesFactories": [
          {"type": "VipPointsFactoryData", "_vipPointsChange": {"_vipPoints": 20}}]},
        {"name": "Shreds", "_tankShredHasActiveTime": true, "_claimablesFactories": [
          {"type": "CurrencyFactoryData", "_tankShredCurrency": 9}]},
        {"name": "ShredsCheaper", "_originalPack": "Shreds"},
        {"name": "VipGift", "_claimablesFactories": [
          {"type": "HcRewardCouponFactoryData", "_rewardCouponData": "Fifty"},
          {"type": "ChestFactoryData", "_chestData": "First"}, {"type": "TokenFactoryData"}]},
        {"name": "Piggy", "type": "PackDynamicItemData", "_dynamicClaimablesFactories": [
          {"type": "PiggyBankFactoryData"}]}])json"},
      {"PackCouponData", R"([{"name": "Coupon", "_getIt": "get_it"}])"},
      {"HcRewardCouponData", R"([{"name": "Fifty", "_hcReward": 50, "_expirationHours": 24}])"},
      {"ChestData", R"([{"name": "Plain"}, {"name": "First", "_tutorial": true}])"},
      {"VipLevelData", R"([
        {"name": "Gold", "_vipPointsNeeded": 300, "_battleRewardMultiplier": 2},
        {"name": "Bronze", "_vipPointsNeeded": 10}, {"name": "Silver", "_vipPointsNeeded": 100}])"},
      {"PiggyBankData",
       R"([{"name": "Bank", "_periodsBanks": [{"_maxCapacity": 5}, {"_maxCapacity": 8}]}])"},
      {"catalogue", R"({"iapDiscountCashCoupons": []})"},
  });
};

TEST_F(Packs, AnItemKeepsItsContentsButReadsTheirAmountsAnew) {
  SetTexts({"gems({0}, {1})", "vip({0})"});
  const auto gems = Pack("Gems")->CreatePackItem();
  // There are two currency factories, 500 and 7, and the first one gives the reward; they are not
  // added up.
  EXPECT_EQ(gems->HardCurrencyReward(), 500);
  // The authored duration is a day and a half, which counts as 1 whole day.
  EXPECT_EQ(gems->VipDays(), 1);
  EXPECT_EQ(gems->TechPointsReward(), 0);
  // Factories without a title add no line, so four of them give two lines.
  EXPECT_EQ(gems->Title(), "gems(0, 500)\nvip(1)");

  // The amount must be changed before the list is emptied, because FirstFactory searches that
  // list.
  Pack("Gems")->FirstFactory<CurrencyFactoryData>()->SetHardCurrency(600);
  Pack("Gems")->SetClaimablesFactories(std::vector<Def<ClaimableFactoryData>>());
  EXPECT_EQ(gems->HardCurrencyReward(), 600);
  EXPECT_EQ(gems->Title(), "gems(0, 600)\nvip(1)");
  // The existing item keeps its claimables, but one created now finds no factories and is empty.
  EXPECT_TRUE(Pack("Gems")->CreateItem()->Claimables().empty());
}

TEST_F(Packs, ACouponSellsTheOriginalContentsWithTheCheaperPacksPriceAndPoints) {
  const Def<PackCouponData> data = Get<PackCouponData>("Coupon");
  // The pairs go from the original pack to the cheaper one. Gone has no definition, so the coupon
  // cannot sell Shreds.
  data->SetCouponerizingMap(std::vector<PackCouponData::UUID>{
      {TestId("Gems"), TestId("GemsCheaper")}, {TestId("Shreds"), TestId("Gone")}});
  const auto coupon = data->CreateItem();

  const auto cheaper =
      std::dynamic_pointer_cast<PackDiscountItem>(coupon->Couponfy(*Pack("Gems")->CreateItem()));
  ASSERT_TRUE(cheaper);
  EXPECT_TRUE(cheaper->Couponified());
  // The price of 3 and the 20 points come from the cheaper pack, the 500 from the original. The
  // points replace the original's 50 instead of joining them, so there are still 4 claimables.
  EXPECT_EQ(cheaper->StoreInfo().HardCurrency().Value(), 3);
  EXPECT_EQ(cheaper->HardCurrencyReward(), 500);
  EXPECT_EQ(cheaper->VipPointsReward(), 20);
  EXPECT_EQ(cheaper->Claimables().size(), 4u);

  // Three ways to get no discount: a pack the coupon does not list, one whose cheaper pack does
  // not exist, and an item that is not a pack.
  EXPECT_FALSE(coupon->Couponfy(*Pack("VipGift")->CreateItem()));
  EXPECT_FALSE(coupon->Couponfy(*Pack("Shreds")->CreateItem()));
  EXPECT_FALSE(coupon->Couponfy(*Get<ChestData>("Plain")->CreateItem()));

  // Once the coupon is among the cash coupons, a discount item made from the same two packs is not
  // marked as couponified.
  catalogue.iapDiscountCashCoupons.Add(data);
  EXPECT_FALSE(
      Pack("GemsCheaper")->CreateDiscountItem(Pack("Gems")->CreatePackItem())->Couponified());
}

TEST_F(Packs, TimedShredsCountWhileTheirShopRuns) {
  // ShredsCheaper has no contents or time flag of its own, so both the 9 and its dependence on the
  // shop come from Shreds.
  for (const char* name : {"Shreds", "ShredsCheaper"}) {
    host.shredShop = true;
    EXPECT_EQ(Pack(name)->CreatePackItem()->TankShredCurrencyReward(), 9) << name;
    host.shredShop = false;
    EXPECT_EQ(Pack(name)->CreatePackItem()->TankShredCurrencyReward(), 0) << name;
  }
  // The loop leaves the shop closed, so the discounted item must give 0 as well.
  const auto byCoupon = Pack("ShredsCheaper")->CreateDiscountItem(Pack("Shreds")->CreatePackItem());
  EXPECT_EQ(byCoupon->TankShredCurrencyReward(), 0);
}

TEST_F(Packs, ThePiggyBankGrantsWhatWasInjected) {
  const auto piggy = Get<PackDynamicItemData>("Piggy");
  // This kind of pack needs a change to be injected: the plain way of creating it is not
  // supported, and an empty list is refused.
  EXPECT_THROW(piggy->CreateItem(), NotSupportedError);
  EXPECT_THROW(piggy->CreateDynamicItem({}), ArgumentError);

  const auto load = [&](std::shared_ptr<IProfileChange> change) {
    return piggy->CreateDynamicItem({change})->FirstClaimable<ICurrencyChange>()->HardCurrency();
  };
  EXPECT_EQ(load(std::make_shared<CurrencyChange>(0, 120)), 120);
  // A change without currency leaves the amount from the previous load in place, so these two
  // lines depend on their order.
  EXPECT_EQ(load(std::make_shared<EnergyChange>()), 120);

  EXPECT_EQ(catalogue.piggyBankData->MaxCapacity(1), 8);
  // Periods count from 0, so 1 is the second bank, and an index past the last gives a capacity of
  // 0.
  EXPECT_EQ(catalogue.piggyBankData->MaxCapacity(2), 0);
}

TEST_F(Packs, ChestsAndFactoriesWithoutADefinitionGrantNothing) {
  const ClaimableList contents = Pack("VipGift")->CreateItem()->Claimables();
  // Of the three factories just the coupon yields something: the chest factory adds nothing
  // although its chest exists, and the token factory names no token.
  ASSERT_EQ(contents.size(), 1u);
  EXPECT_EQ(dynamic_cast<HcRewardCouponItem&>(*contents[0]).Reward().HardCurrency(), 50);
  // The tutorial chest is found by its flag, not by its place, as Plain is listed first.
  EXPECT_EQ(catalogue.TutorialChestData(), Get<ChestData>("First"));
}

TEST_F(Packs, ARemoteOfferLivesAsLongAsItsItem) {
  // Declared outside the block so that it outlives the local pointers to the offer and its
  // factory. What is read afterwards must be kept alive by the item.
  std::shared_ptr<RemoteOfferItem> item;
  {
    const auto offer = MakeDefinition<RemoteOfferData>();
    const auto energy = MakeDefinition<EnergyFactoryData>();
    energy->SetEnergyChange(EnergyChange(false, 5));
    offer->Initialize({.id = TestId("offer"), .maxUses = 2},
                      {.buttonDisplayName = "Buy", .buttonBgColor = "mud"});
    offer->SetClaimablesFactories(std::vector<Def<ClaimableFactoryData>>{energy});
    item = offer->CreateRemoteOfferItem();
  }
  EXPECT_EQ(item->Name(), "RemoteOffer");
  EXPECT_EQ(item->PurchaseId(), TestId("offer"));
  EXPECT_EQ(item->FirstClaimable<IEnergyChange>()->Energy(), 5);
  EXPECT_EQ(item->Data()->TitleForButton(), "Buy");
  EXPECT_EQ(item->Data()->ButtonBgColor(), Color::Rgb(0x616650));
  EXPECT_FALSE(item->ButtonTemplate());
}

TEST_F(Packs, VipLevelsGoByPointsAndGiveTheirBenefits) {
  const auto& levels = catalogue.vipLevels;
  const auto gold = Get<VipLevelData>("Gold"), silver = Get<VipLevelData>("Silver");
  EXPECT_FALSE(levels.GetByVipPoints(9));
  // The levels are ordered by points, although Gold is authored first: Bronze 10, Silver 100, Gold
  // 300. A threshold counts as reached at exactly its value, so 100 is Silver and 9 is no level.
  EXPECT_EQ(levels.GetByVipPoints(100), silver);
  EXPECT_EQ(levels.GetNext(silver), gold);
  EXPECT_FALSE(levels.GetNext(gold));
  EXPECT_FALSE(levels.GetPrev(levels[0]));

  gold->SetPackReward(TestId("VipGift"));
  EXPECT_EQ(gold->GetCouponBenefit().type, VipLevelData::CouponReward::HardCurrencyReward);
  // The text comes from the coupon inside the reward pack, whose reward is 50.
  EXPECT_EQ(gold->GetCouponBenefit().text, "50");

  EXPECT_EQ(UserLocalProfileData::BattleRewardMultiplier(), 1);
  host.vipLevel = gold;
  EXPECT_EQ(UserLocalProfileData::BattleRewardMultiplier(), 2);
  // A PvE battle sets the multiplier back to 1 even while the Gold level is active.
  host.pveBattle = true;
  EXPECT_EQ(UserLocalProfileData::BattleRewardMultiplier(), 1);
}

}  // namespace
