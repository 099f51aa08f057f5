// The section "activity": sales and rewards that run for a time.
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

// The dates are texts, unlike the DateTime fields of DoubleActivity, so the two cannot be compared
// without parsing. AccRechargeActivity and ConjoinedOffer derive from this record to get them.
struct ActivityData {
  std::string startDate, endDate;
  FIELDS(startDate, endDate)
};

// Hard, Soft, Ammo and Chest match the four groups of fields in DoubleActivity. TankShred has no
// group there; Activity::tankShred holds dates for it.
enum class DoubleDisocuntType { Null, Hard, Soft, Ammo, Chest, TankShred };

// Four sales side by side, with separate levels, dates and conditions, so one may run while
// another does not. The soft and hard groups also have a discount of their own; the chest and ammo
// groups do not.
struct DoubleActivity {
  using DoubleDisocuntType = Metagame::DoubleDisocuntType;

  int softLevel = 0, discount = 0, softDiscount = 0;
  DateTime softStartDate, softEndDate;
  int16_t softOpenCondition = 0;
  int hardDiscount = 0, hardLevel = 0;
  DateTime hardStartDate, hardEndDate;
  int16_t hardOpenCondition = 0;
  int chestLevel = 0;
  DateTime chestStartDate, chestEndDate;
  int16_t chestOpenCondition = 0;
  int ammoLevel = 0;
  DateTime ammoStartDate, ammoEndDate;
  int16_t ammoOpenCondition = 0;
  FIELDS(softLevel, discount, softDiscount, softStartDate, softEndDate, softOpenCondition,
         hardDiscount, hardLevel, hardStartDate, hardEndDate, hardOpenCondition, chestLevel,
         chestStartDate, chestEndDate, chestOpenCondition, ammoLevel, ammoStartDate, ammoEndDate,
         ammoOpenCondition)
};

struct AccRechargeActivityCondition {
  int min = 0, max = 0;
  std::string contents;
  FIELDS(min, max, contents)
};

struct AccRechargeActivityContent {
  float target = 0;
  Email::Annex rewards;
  FIELDS(target, rewards)
};

// FIELDS_AND brings in the start and end from ActivityData. The four content lists share one type
// and differ by name alone, so mixing them up would still compile.
struct AccRechargeActivity : ActivityData {
  std::vector<AccRechargeActivityCondition> conditions;
  std::vector<AccRechargeActivityContent> content1, content2, content3, content4;
  FIELDS_AND(ActivityData, conditions, content1, content2, content3, content4)
};

// The periods are lengths in hours, and the record does not say when they begin; that moment has
// to come from elsewhere.
struct NewFirstPay {
  int needBattles = 0, durationHours = 0, claimHours = 0;
  UniqueId buyPackId;
  std::vector<Email::Annex> rewards;
  FIELDS(needBattles, durationHours, claimHours, buyPackId, rewards)
};

// The id is 16 bits wide, like the entries of NovicePeriod::rewardCollected, so a change of width
// has to be made in both.
struct NoviceActivityReward {
  uint16_t id = 0;
  int totalWins = 0, totalKills = 0;
  Email::Annex reward;
  FIELDS(id, totalWins, totalKills, reward)
};

struct NoviceActivityContent {
  using Reward = NoviceActivityReward;

  std::vector<NoviceActivityReward> conditions;
  FIELDS(conditions)
};

// Both lists hold ids, not the packs themselves, so the contents have to be looked up.
struct ConjoinedOffer : ActivityData {
  UniqueId unlockLevel;
  std::string classify;
  std::vector<UniqueId> buyPacks, claimPacks;
  FIELDS_AND(ActivityData, unlockLevel, classify, buyPacks, claimPacks)
};

// A missing duration is not the same as 0 hours, and a missing dependentId means that the pack
// names no other.
struct OfferPack {
  std::string classify;
  UniqueId itemId;
  std::optional<int> durationHour;
  std::optional<UniqueId> dependentId;
  FIELDS(classify, itemId, durationHour, dependentId)
};

// The optional parts tell an activity that is absent from one that holds default values;
// firstRechargeBonus and offerPacks can show absence by being empty alone. Test a part before
// reading it.
struct Activity {
  std::optional<DoubleActivity> doubleActivity;
  std::optional<AccRechargeActivity> accRechargeActivity;
  std::vector<Email::Annex> firstRechargeBonus;
  std::optional<NewFirstPay> newFirstRechargeBonus;
  std::optional<NoviceActivityContent> noviceActivity;
  std::optional<ConjoinedOffer> conjoinedOffer;
  std::vector<OfferPack> offerPacks;
  std::optional<ActivityData> tankShred;
  FIELDS(doubleActivity, accRechargeActivity, firstRechargeBonus, newFirstRechargeBonus,
         noviceActivity, conjoinedOffer, offerPacks, tankShred)
};

using TankShredHasActiveTime = ActivityData;

}  // namespace HandlerResponses::Metagame
