/*
 * Holds the shipped tanks, shells, cards and bot tables to limits of balance, so that a change of
 * numbers which upsets the game fails here. Most checks compare tanks in pairs, first as bought
 * and in some cases also fully upgraded, through two simple measures: hits and seconds to kill.
 * The limits are choices of design, and a deliberate change of balance may have to move them.
 */
#include "data/bots/bot_tier_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/card_kinds.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "support/data/shipped_content_test.h"

namespace {

using testing::AllOf;
using testing::Ge;
using testing::Le;

class ShippedBalanceTest : public ShippedContentTest {
 public:
  // Visits ordered pairs, a tank with itself included, so a check sees two different tanks both
  // ways round. A check may therefore test one direction only and return early for pairs it does
  // not concern.
  void ForEachPair(auto&& check) {
    for (const Def<TankData>& first : catalogue.tanks) {
      for (const Def<TankData>& second : catalogue.tanks) {
        SCOPED_TRACE(first->Name() + " and " + second->Name());
        check(*first->CreateItem(), *second->CreateItem());
      }
    }
  }
};

int BasePower(const TankItem& tank) { return UIAttributes::BaseTankPower(tank.Mass(), tank); }
int MaxPower(const TankItem& tank) {
  return UIAttributes::TankPower(tank.Mass(), tank.MaxedAttributes());
}

// Into the side.
float HitsToKill(const TankAttributes& attacker, const TankAttributes& target) {
  // A part of a hit costs a whole shot: 1000 energy against 300 damage is 3.33, so 4 hits. The 1.f
  // keeps the division from being done in integers.
  return std::ceil(1.f * target.TotalEnergy() / attacker.BaseDamage());
}
float SecondsToKill(const TankAttributes& attacker, const TankAttributes& target) {
  // The first shot falls at once, so 4 hits take 3 pauses: at 6 rounds a minute, 30 seconds.
  return (HitsToKill(attacker, target) - 1) * 60 / attacker.RoundsPerMinute();
}

TEST_F(ShippedBalanceTest, TiersRiseInPowerPriceAndRank) {
  ForEachPair([](const TankItem& lower, const TankItem& higher) {
    if (lower.Tier() >= higher.Tier()) return;
    EXPECT_LT(BasePower(lower), BasePower(higher));
    EXPECT_LT(MaxPower(lower), MaxPower(higher));
    EXPECT_LT(lower.UnlockedRank()->ScoreNeeded(), higher.UnlockedRank()->ScoreNeeded());
    // A higher tank without a coin price is skipped. An empty optional is less than any value, so
    // a lower one without a price passes.
    if (const std::optional<int> price = higher.BaseStoreInfo()._softCurrencyCost)
      EXPECT_LT(lower.BaseStoreInfo()._softCurrencyCost, price);
  });
}

TEST_F(ShippedBalanceTest, ADuelWithinATierIsShortAndOpen) {
  ForEachPair([](const TankItem& first, const TankItem& second) {
    if (first.Tier() != second.Tier()) return;
    // Like meets like: both tanks as bought, then both fully upgraded.
    for (const auto& [mine, theirs] : {std::pair(first.BaseAttributes(), second.BaseAttributes()),
                                       {first.MaxedAttributes(), second.MaxedAttributes()}}) {
      EXPECT_THAT(HitsToKill(mine, theirs), AllOf(Ge(4), Le(10)));
      // One upper limit is enough, because the swapped pair checks the opposite ratio.
      EXPECT_LE(SecondsToKill(mine, theirs) / SecondsToKill(theirs, mine), 1.45f);
    }
  });
}

TEST_F(ShippedBalanceTest, UpgradesAreWorthMostOfATier) {
  for (const Def<TankData>& data : catalogue.tanks) {
    const auto tank = data->CreateItem();
    EXPECT_THAT(1.f * MaxPower(*tank) / BasePower(*tank), AllOf(Ge(1.3f), Le(1.5f)))
        << data->Name();
  }
}

TEST_F(ShippedBalanceTest, MostBotsDriveWhatAPlayerOfTheRankCanBuyForCoins) {
  for (const auto& band : catalogue.botTierData->RankAreaDatas()) {
    // True if some tank of the tier is unlocked at the band's lowest rank, needs no medals and has
    // a price in coins.
    const auto sells = [&](int tier) {
      return std::ranges::any_of(catalogue.tanks, [&](const Def<TankData>& tank) {
        return tank->Tier() == tier && *tank->UnlockedRank() <= *band._minRankData &&
               tank->MedalsRequirements().empty() &&
               tank->CreateItem()->BaseStoreInfo()._softCurrencyCost;
      });
    };
    // Just an entry with more than half of the band's weight is checked: 3 of 5 is, as 6 > 5, but
    // 2 of 4 is not.
    for (const auto& entry : band._botTierDatas)
      if (2 * entry.weight > band.allWeight())
        EXPECT_TRUE(sells(entry.tier)) << band._minRankData->AssetName();
  }
}

TEST_F(ShippedBalanceTest, NoShellKillsATankOfTheTierBelowAtOnce) {
  ForEachPair([&](const TankItem& attacker, const TankItem& target) {
    // Attackers up to one tier above the target are tested, those of its own tier or below
    // included.
    if (attacker.Tier() > target.Tier() + 1) return;
    for (const Def<AmmoData>& shell : catalogue.ammo) {
      // A shell's changes depend on distance, so it is tried at close range and at 60.
      for (const float distance : {0, 60}) {
        const TankAttributes shot = attacker.BaseAttributes() * shell->CalculateChanges(distance);
        EXPECT_GE(HitsToKill(shot, target.BaseAttributes()), 2) << shell->Name();
      }
    }
  });
}

TEST_F(ShippedBalanceTest, EveryCardDoesSomethingAndEndsBeforeItCanBePlayedAgain) {
  for (const Def<PowerUpCardData>& card : catalogue.powerUpCards) {
    SCOPED_TRACE(card->Name());
    const float time = card->GetTime(ScaleBias::One);
    // The effect must be over before the card is ready, or it could overlap itself.
    EXPECT_LT(time, card->CoolingTime());
    if (const auto attack = card.As<AttackCardData>()) {
      // The self-destruction kills outright, and a barrage reaches everywhere.
      if (card->Name() != "SelfDestruct")
        EXPECT_THAT(attack->DamageMultiplier() + attack->DamageIncrease(), AllOf(Ge(0.05f), Le(3)));
      if (card->Name() != "Barrage") EXPECT_GT(attack->AreaRadius(), attack->ActiveRadius());
    } else {
      // As gives null for another kind of card, hence the guards below. A card must last, be
      // placed somewhere, add shells or heal; otherwise playing it would do nothing.
      const auto defence = card.As<DefenseCardData>();
      const auto support = card.As<SupportCardData>();
      EXPECT_TRUE(time > 0 || card->RequiresSpawnPosition() ||
                  (support && support->ShellIncrease() > 0) ||
                  (defence && defence->HealthRecoverFraction() > 0));
    }
  }
}

}  // namespace
