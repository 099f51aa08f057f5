/*
 * Turns the server's event records into the local data that `Activity` and the screens work with.
 * Ids of packs, levels and ranks are looked up in the current catalogue during the conversion, so
 * the catalogue has to be filled first. Rewards go through `ConvertLocalAnnex`, and lists through
 * `ConvertAll`. Most conversions only build a new value, but the one for offer packs also changes
 * the pack it refers to.
 */
#include "data/activity/feature_records.h"

#include "core/types/convert_all.h"
#include "core/types/time_records.h"
#include "data/catalogue.h"
#include "data/rewards/annexes.h"
#include "engine/base/enum_names.h"
#include "metagame/records/game_data/game.h"

namespace User {
namespace {

namespace Server = HandlerResponses::Metagame;
using Utils::ConvertLocalAnnex;

// A named function, so that it can serve both for single ids and as the converter for lists of
// them.
Def<PackItemData> PackOf(UniqueId id) { return Catalogue::Current().packs.Get(id); }

}  // namespace

// A date that cannot be read becomes a default `DateTime` instead of failing the whole offer.
// `Activity::ConjoinedOfferLocked` later tests whether `UnlockLevel` was found.
ConjoinedOfferLocalData ConjoinedOfferLocalData::Of(const Server::ConjoinedOffer& record) {
  return {.StartDate = Utils::ParseOfferDate(record.startDate).value_or(DateTime()),
          .EndDate = Utils::ParseOfferDate(record.endDate).value_or(DateTime()),
          .Category = record.classify,
          .UnlockLevel = Catalogue::Current().playerLevels.Get(record.unlockLevel),
          .BuyPacks = ConvertAll(record.buyPacks, PackOf),
          .ClaimPacks = ConvertAll(record.claimPacks, PackOf)};
}

OfferPackLocalData OfferPackLocalData::Of(const Server::OfferPack& record) {
  // Kept as an optional, because an unknown name is treated in two ways: the offer falls back to
  // `HardCurrency`, while the pack keeps the category it had.
  const std::optional<PackCategory> category = ParseEnum<PackCategory>(record.classify);
  const OfferPackLocalData offer{
      .Category = category.value_or(PackCategory::HardCurrency),
      .Pack = PackOf(record.itemId),
      .DependentPack = Catalogue::Current().packs.Get(record.dependentId),
      .Duration = TimeSpan::FromHours(record.durationHour.value_or(0))};
  // These two write to the pack itself, not just to the offer, so the effect outlasts the returned
  // value. Both are skipped when the pack was not found.
  if (offer.Pack) offer.Pack->SetRelation(offer.DependentPack);
  if (offer.Pack && category) offer.Pack->SetCategory(*category);
  return offer;
}

// Splits a flat record: the settings go into `config`, the steps into `contents`, and `round`
// stays beside them. The two pack ids are replaced by the packs they name.
MilitaryMeritData MilitaryMeritData::Of(const Server::MilitaryMerit& record) {
  return {.round = record.round,
          .config = {.enabled = record.enabled,
                     .eventId = record.eventId,
                     .category = record.category,
                     .rankUnlocked = record.rankUnlocked,
                     .dailyLimits = record.dailyLimits,
                     .rewardPerBattle = record.rewardPerBattle,
                     .rewardPerKill = record.rewardPerKill,
                     .rewardPerTower = record.rewardPerTower,
                     .convertLimitDays = record.convertLimitDays,
                     .convertRate = record.convertRate,
                     .seniorPack = PackOf(record.seniorPackId),
                     .luxuryPack = PackOf(record.luxuryPackId),
                     .luxuryAddLevel = record.luxuryAddLevel,
                     .battleProgress = record.battleProgress,
                     .hasRaffleTicket = record.hasRaffleTicket,
                     .missions = record.mission},
          .contents = ConvertAll(record.contents, [](const auto& step) {
            // Normal and extra rewards are converted alike but stay in separate lists.
            return MilitaryMeritContent{step.target, ConvertLocalAnnex(step.rewards),
                                        ConvertLocalAnnex(step.extraRewards)};
          })};
}

NewFirstPay NewFirstPay::Of(const Server::NewFirstPay& record) {
  // Filled by position, so the order must match the struct's members; swapped neighbours of
  // compatible types could compile unnoticed.
  return {record.needBattles, record.durationHours, record.claimHours, PackOf(record.buyPackId),
          ConvertAll(record.rewards, ConvertLocalAnnex)};
}

NoviceActivityData NoviceActivityData::Of(const Server::NoviceActivityContent& record) {
  return {ConvertAll(record.conditions, [](const auto& step) {
    // Both totals are needed: `Activity` decides by `totalKills` whether a step is ready, and by
    // `totalWins` which step is the last reward.
    return Reward{step.id, step.totalWins, step.totalKills, ConvertLocalAnnex(step.reward)};
  })};
}

BuildFactoryData BuildFactoryData::Of(const Server::BuildFactory& record) {
  return {ConvertAll(record.equipTanks, [](const auto& slot) {
    // Also filled by position. The rank is stored as the catalogue's entry, not as the number from
    // the record.
    return BuildSolt{slot.soltIndex,
                     slot.minute,
                     Catalogue::Current().ranks.Get(slot.rank),
                     slot.battleTotal,
                     slot.unlockHardCurrency,
                     ConvertLocalAnnex(slot.reward)};
  })};
}

// Matches the exact key and returns null for an unknown one, so callers must test the result. The
// pointer leads into this object and lives no longer than it.
AccRechargeActivity::Contents* AccRechargeActivity::operator[](std::string_view key) {
  if (key == "content1") return &content1;
  if (key == "content2") return &content2;
  if (key == "content3") return &content3;
  return key == "content4" ? &content4 : nullptr;
}

void AccRechargeActivity::SetContent(
    std::string_view key, const std::vector<Server::AccRechargeActivityContent>& records) {
  Contents* contents = (*this)[key];
  // An unknown key is ignored and changes nothing. A known one has its contents replaced, not
  // extended, so an empty list of records clears them.
  if (!contents) return;
  *contents = ConvertAll(records, [](const auto& step) {
    return AccRechargeActivityContent{.target = step.target,
                                      .rewards = ConvertLocalAnnex(step.rewards)};
  });
}

}  // namespace User
