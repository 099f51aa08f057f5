/*
 * Covers the clan features: store prices, social cards, palace missions and rewards, recruiting,
 * roster levels and badges. The fixture installs one small catalogue, and the tests then change
 * the host player, the clan or the server's replies and ask the definitions again. Prices, card
 * effects and reward states are worked out from that current state, so one definition gives
 * different answers as a test goes on.
 */
#include "core/server_clock.h"
#include "data/chests/chest_data.h"
#include "data/clans/clan_badge_data.h"
#include "data/clans/clan_data.h"
#include "data/clans/clan_recruit_data.h"
#include "data/clans/palace_data.h"
#include "data/clans/palace_mission_data.h"
#include "data/clans/palace_reward_data.h"
#include "data/clans/player_clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/clans/social_goods.h"
#include "data/tanks/tank_item.h"
#include "support/data/definitions_test.h"

namespace {

// Holds the clan that the host is made to join, and a catalogue with one or two definitions of the
// kinds the tests need. Until Join is called the host is not tied to this clan, which some tests
// rely on.
class Clans : public DefinitionsTest {
 public:
  // Opens a store that ends in one day and points the host at the fixture's own clan. A further
  // call replaces the store, so a test can step through scores.
  void Join(int storeScore) {
    clan.store = {.score = storeScore, .expire = ServerClock::Now().AddDays(1)};
    host.clan = &clan;
  }

  PlayerClan clan;
  Catalogue& catalogue = InstallDefinitions({
      {"ClanData", R"([{"name": "Rules", "allClanMission": ["Win", "Kill"],
        "_store": {"discounts": [{"score": 500, "value": 0.8}, {"score": 100, "value": 0.9}]}}])"},
      {"ClanRecruitData",
       R"([{"name": "Recruit", "_maxLevelUnlocked": 5, "_daysSinceInstall": 3}])"},
      {"PlayerLevelData", R"([{"name": "Two", "_level": 2}])"},
      {"SocialCardItemData", R"([{"name": "Banner", "_price": 99, "_buyerLimit": 10,
        "_attributesChange": {"_baseDamage": {"_scale": 1.05}}}])"},
      {"SocialLimitItemData",
       R"([{"name": "Shells", "_price": 10, "_tankTierPriceMultiplier": 2}])"},
      {"Clan9PalaceMissionData", R"([{"name": "Win"}, {"name": "Kill"}])"},
      {"Clan9PalaceRewardData", R"([{"name": "Row"}])"},
      {"Clan9PalaceData", R"([{"name": "Grid", "_shareIcon": "plain"}])"},
      {"ChestData", R"([{"name": "Gold", "_thumbnail": "gold"}])"},
      {"ClanBadgeData", R"([{"name": "Blank"}, {"name": "Star"}])"},
      {"TankData", R"([{"name": "T1", "_baseAttributes": {"_baseDamage": 100}}])"},
  });
};

TEST_F(Clans, TheStoresScoreLowersPrices) {
  const auto card = Get<SocialCardItemData>("Banner");
  EXPECT_EQ(card->HardCurrency().Value(), 99);
  // The highest threshold reached applies, itself included, so 499 still gets 0.9. Prices round
  // up: 99 * 0.9 is 89.1 and becomes 90, 99 * 0.8 is 79.2 and becomes 80.
  for (const auto& [score, price] : {std::pair(99, 99), {100, 90}, {499, 90}, {500, 80}}) {
    Join(score);
    EXPECT_EQ(card->HardCurrency().Value(), price) << score;
  }
  host.maxTankTier = 5;
  // The score of 500 from the loop still holds: 10 * 2 * tier 5 is 100, and 0.8 of it is 80.
  EXPECT_EQ(Get<SocialLimitItemData>("Shells")->HardCurrency().Value(), 80);
}

TEST_F(Clans, ACardGrowsWithItsBuyersAndEndsWithTheStore) {
  const auto card = Get<SocialCardItemData>("Banner");
  // Each buyer adds the 0.05 above one: three make 1.15. Twelve are cut to the limit of 10, which
  // gives 0.5.
  EXPECT_NEAR(card->CreateItem(0, 3)->CurrentAttribute.BaseDamage().Scale(), 1.15, 1e-5);
  EXPECT_NEAR(card->CreateItem(0, 12)->AddAttributeValue(UIAttrType::Attack), 0.5, 1e-5);

  Join(0);
  const SocialCardItemData::ClanUserCard held{.expire = ServerClock::Now().AddDays(7), .slot = 1};
  // The card would last 7 days but the store closes in 1, and the earlier end counts. The same
  // limit cuts the 3-day duration below to 1.
  EXPECT_EQ(card->CreateItem(&held, nullptr)->ExpireTime(), clan.store->expire);
  EXPECT_EQ(card->CreateItem(&held, nullptr)->Slot, 1);
  card->SetDuration(TimeSpan::FromDays(3));
  EXPECT_EQ(card->DurationFromNow(), TimeSpan::FromDays(1));
  clan.store->expire = ServerClock::Now();
  // Once the store has ended, the held card no longer occupies its slot.
  EXPECT_EQ(card->CreateItem(&held, nullptr)->Slot, SocialCardItem::kNoSlot);
}

TEST_F(Clans, ACardShowsItsGainBeforeItIsBoughtAndGivesItUntilItExpires) {
  const auto tank = Get<TankData>("T1")->CreateItem();
  const auto card = Get<SocialCardItemData>("Banner")->CreateItem(SocialCardItem::kNoSlot, 10);
  // Ten buyers give 100 * 1.5, about 150. The preview needs neither a slot nor ownership.
  EXPECT_GT(tank->GetAttributesForClanCard(card.get()).BaseDamage(), 140);
  tank->SetEquippedClanCard(card);
  // Equipping is not enough: without CardInfo the card gives nothing.
  EXPECT_EQ(tank->BaseDamage(), 100);

  card->CardInfo.emplace();
  card->SetExpireTime(ServerClock::Now().AddDays(1));
  EXPECT_GT(tank->BaseDamage(), 140);
  // An expiry equal to the present already counts as expired.
  card->SetExpireTime(ServerClock::Now());
  EXPECT_EQ(tank->BaseDamage(), 100);
}

TEST_F(Clans, AGroupRewardOpensOnceAllItsMissionsAreDone) {
  using enum Clan9PalaceRewardData::RewardState;
  const auto row = Get<Clan9PalaceRewardData>("Row");
  // "Unknown" names no mission and must not hold the reward back; it opens once the other two are
  // done.
  row->SetTargetMissions({TestId("Win"), TestId("Unknown"), TestId("Kill")});

  HandlerResponses::ClanMissions9Palace grid{
      .mission = {{.id = TestId("Win"), .target = 2, .currVal = 2}}};
  // Kill is not in the server's reply yet, which counts as not done.
  EXPECT_EQ(row->CreateItem(grid)->State, Lock);
  grid.mission.push_back({.id = TestId("Kill"), .target = 5, .currVal = 4});
  EXPECT_EQ(row->CreateItem(grid)->State, Lock);
  grid.mission[1].currVal = 5;
  // A claim by somebody else leaves the reward open to the host. Under the host's own id the same
  // entry marks it as collected.
  grid.contributions.playerInfos.push_back(
      {.uid = TestId("Other"), .claimGroupIds = {TestId("Row")}});
  EXPECT_EQ(row->CreateItem(grid)->State, CanCollet);
  grid.contributions.playerInfos[0].uid = host.UserId();
  EXPECT_EQ(row->CreateItem(grid)->State, HasCollet);

  // A mission without a target must not pass for finished at 0 of 0, nor divide by its target.
  const auto withoutTarget = Get<Clan9PalaceMissionData>("Win")->CreateItem({});
  EXPECT_FALSE(withoutTarget->CanCollect());
  EXPECT_EQ(withoutTarget->Progress(), 0);
}

TEST_F(Clans, TheShareIconFollowsAChestAtTheHeadOfTheReward) {
  const auto grid = Get<Clan9PalaceData>("Grid");
  LocalAnnex reward;
  grid->SetShardReward({.reward = reward});
  reward.chests = {Get<ChestData>("Gold")};
  reward.energy = 1;
  // Energy comes ahead of the chest, so the icon stays as defined and an error is logged. Hard
  // currency comes after it, so the chest's thumbnail is used further down.
  grid->SetShardReward({.reward = reward});
  EXPECT_EQ(grid->ShareIcon().Path(), "plain");
  EXPECT_EQ(log.Errors().size(), 1u);

  reward.energy = 0;
  reward.hardCurrency = 5;
  grid->SetShardReward({.reward = reward});
  EXPECT_EQ(grid->ShareIcon().Path(), "gold");
}

TEST_F(Clans, RecruitsOnlyOlderPlayersWithoutAClan) {
  const auto& recruit = catalogue.clanRecruitData;
  EXPECT_FALSE(recruit->IsEnable());
  // Level 2 is within the limit of 5. An account created three days ago, exactly
  // _daysSinceInstall, is refused below.
  host.level = Get<PlayerLevelData>("Two");
  EXPECT_TRUE(recruit->IsEnable());
  host.createdAt = ServerClock::Now().AddDays(-3);
  EXPECT_FALSE(recruit->IsEnable());
  // The creation date is reset so that membership alone causes the last refusal.
  host.createdAt = {};
  Join(0);
  EXPECT_FALSE(recruit->IsEnable());
}

TEST_F(Clans, TheOwnerOutranksTheRoster) {
  PlayerClanData data{.Clan = std::make_shared<PlayerClan>()};
  data.Clan->ownerPublicID = TestId("Owner");
  for (const auto& [name, level] : {std::pair("Owner", 2), {"Vice", 3}}) {
    auto& member = data.Clan->members.emplace_back();
    member.publicId = TestId(name);
    member.level = level;
  }
  // The roster says 2, but matching ownerPublicID gives the owner 5.
  EXPECT_EQ(data.GetPlayerLevel(TestId("Owner")), 5);
  EXPECT_EQ(data.GetPlayerLevel(TestId("Vice")), 3);
  EXPECT_FALSE(data.IsMember(TestId("Stranger")));
}

TEST_F(Clans, TheDefaultBadgeFollowsFromTheId) {
  // The badge is derived from the id alone, so a change in the derivation would alter the look of
  // clans that rely on it.
  const ClanBadgeInfo badge = DefaultClanBadge("ffff0005-0000-0000-0000-002900000000"_id);
  EXPECT_EQ(badge, (ClanBadgeInfo{TestId("Star"), TestId("Star"), TestId("Star"), "ff0000",
                                  "ffffff", "cccccc"}));
}

}  // namespace
