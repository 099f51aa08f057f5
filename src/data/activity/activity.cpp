/*
 * Answers which events are on for the player and what can be collected, by the server's clock.
 * Promotions combine a time window and a level in `IsOn`, and packs add their own doubling flag.
 * The victory gift looks at the kill task and at the new player's period, whose progress comes
 * from the `DefinitionHost` while its steps come from `_noviceActivity`. The answers are worked
 * out anew on each call, so they follow the clock and any overwritten data.
 */
#include "data/activity/activity.h"

#include "core/definitions/definition_class.h"
#include "core/server_clock.h"
#include "core/types/time_records.h"
#include "data/activity/kill_task.h"
#include "data/definition_host.h"
#include "data/tunables/user_local_profile_data.h"
#include "metagame/records/events/timed_events.h"

namespace User {

REGISTER_DEFINITION(Activity);

namespace {

using HandlerResponses::NovicePeriod;
using HandlerResponses::Metagame::EventData;

// When a kill task starts, the server's clock may be this far ahead of ours.
constexpr TimeSpan kKillTaskLead = TimeSpan::FromMilliseconds(999);
// Taken off the start date, so the period counts as running up to a minute early.
constexpr TimeSpan kNoviceLead = TimeSpan::FromMinutes(1);

// False while the player's level is unknown, which keeps promotions off and an offer with a level
// requirement locked.
bool PlayerReaches(int level) {
  const Def<PlayerLevelData> reached = DefinitionHost::Current().PlayerLevel();
  return reached && reached->Level() >= level;
}

bool IsOn(DateTime start, DateTime end, int level) {
  return ServerClock::IsWithin(start, end) && PlayerReaches(level);
}

bool IsDoubled(UniqueId packId) {
  const Def<PackItemData> pack = Catalogue::Current().packs.Get(packId);
  return pack && pack->IsDoubleActivity();
}

// `promoted` is asked last, for packs of the category that have no `IapId`.
bool AnyPackForCurrency(PackCategory category, auto promoted) {
  return std::ranges::any_of(Catalogue::Current().packs, [&](const auto& pack) {
    return pack->Category() == category && !pack->BaseStoreInfo().IapId() &&
           promoted(pack->UniqueId());
  });
}

// Null if the player takes no part in the event for new players.
const NovicePeriod* Novice() {
  // The result points into the host's content, so fetch it anew rather than keep it.
  const auto* content = DefinitionHost::Current().NoviceRewardContent();
  return content && content->palyer_novice.status != -1 ? &content->palyer_novice : nullptr;
}

bool IsCollected(const auto& progress, int id) {
  return std::ranges::count(progress.rewardCollected, id) > 0;
}

}  // namespace

Activity& Activity::Current() {
  // A reference, so that a blank one made here is stored in the catalogue and later calls return
  // the same object.
  Def<Activity>& activity = Catalogue::Current().activity;
  if (!activity) activity = MakeDefinition<Activity>("Activity");
  return *activity;
}

int Activity::GetDoubleDiscount(DoubleDisocuntType type) const {
  switch (type) {
    case DoubleDisocuntType::Null:
      return 0;
    case DoubleDisocuntType::Hard:
      return DoubleDiscountHard();
    case DoubleDisocuntType::Soft:
      return DoubleDiscountSoft();
    // Types without a case of their own share the general discount.
    default:
      return DoubleDiscount();
  }
}

// An empty id skips the pack check, leaving only the time window and the level.
bool Activity::IsActiviteSoftPromotion(UniqueId packId) const {
  return IsOn(SoftPromotionStartDate(), SoftPromotionEndDate(), Double().softLevel) &&
         (packId.IsEmpty() || IsDoubled(packId));
}

bool Activity::IsActiviteHardPromotion(UniqueId packId) const {
  return IsOn(HardPromotionStartDate(), HardPromotionEndDate(), Double().hardLevel) &&
         (packId.IsEmpty() || IsDoubled(packId));
}

// There is no shortcut for an empty id here: the pack must be found and be marked as doubled.
bool Activity::IsActiviteChestPromotionFunc(UniqueId packId) const {
  return IsDoubled(packId) &&
         IsOn(ChestPromotionStartDate(), ChestPromotionEndDate(), Double().chestLevel);
}

bool Activity::IsActiviteAmmoPromotionFunc(UniqueId packId) const {
  return IsDoubled(packId) &&
         IsOn(AmmoPromotionStartDate(), AmmoPromotionEndDate(), Double().ammoLevel);
}

// Needs a doubled pack besides the running event: within the dates, but with no such chest pack,
// the answer is still false.
bool Activity::IsActiviteChestPromotion() const {
  return AnyPackForCurrency(PackCategory::ChestPack,
                            [this](UniqueId id) { return IsActiviteChestPromotionFunc(id); });
}

bool Activity::IsActiviteAmmoPromotion() const {
  return AnyPackForCurrency(PackCategory::Ammo,
                            [this](UniqueId id) { return IsActiviteAmmoPromotionFunc(id); });
}

std::vector<uint16_t> Activity::NoviceIds() const {
  std::vector<uint16_t> ids;
  for (const auto& step : _noviceActivity.conditions) ids.push_back(step.id);
  return ids;
}

bool Activity::NoviceActivityRunning() const {
  const EventData* task = DefinitionHost::Current().KillTaskData();
  // A task that starts at 12:00:00 counts from 11:59:59.001. Once it has ended, the new player's
  // period below can still make the answer true.
  if (task && ServerClock::IsWithin(task->info.startDate - kKillTaskLead, task->info.endDate))
    return true;
  const NovicePeriod* novice = Novice();
  // The period also ends early, as soon as all its steps are collected; with no steps at all it
  // does not run.
  return novice && ServerClock::IsWithin(novice->startDate - kNoviceLead, novice->endDate) &&
         std::ranges::any_of(_noviceActivity.conditions,
                             [&](const auto& step) { return !IsCollected(*novice, step.id); });
}

const NoviceActivityData::Reward* Activity::LastNoviceReward() const {
  // A kill task can be running while there are no steps, so the empty list needs its own check
  // before the maximum is dereferenced.
  if (_noviceActivity.conditions.empty() || !NoviceActivityRunning()) return nullptr;
  // Of steps with equal wins, the first one is returned. The pointer leads into `_noviceActivity`
  // and is lost when the steps are replaced.
  return &*std::ranges::max_element(_noviceActivity.conditions, {},
                                    &NoviceActivityData::Reward::totalWins);
}

bool Activity::NoviceRewardCollected(uint16_t id) const {
  return Novice() && IsCollected(*Novice(), id);
}

bool Activity::HasVictoryGiftAlert() const {
  // `TryGetVictoryGiftFristCanClaimId` looks at no dates, so a period that is over has to be ruled
  // out here.
  if (!NoviceActivityRunning()) return false;
  const EventData* task = DefinitionHost::Current().KillTaskData();
  return task ? KillTask::FirstReadyStep(*task) != nullptr
              : TryGetVictoryGiftFristCanClaimId() != -1;
}

int16_t Activity::TryGetVictoryGiftFristCanClaimId() const {
  const NovicePeriod* novice = Novice();
  if (!novice) return -1;
  // Only kills beyond `initKill` count: with 120 kills and an `initKill` of 100, a step of 20 is
  // ready and one of 25 is not. The wider type keeps the subtraction from overflowing.
  const int64_t kills = int64_t{DefinitionHost::Current().Kills()} - novice->initKill;
  // The first match in list order wins, which is the lowest step only if the list is sorted that
  // way.
  for (const auto& step : _noviceActivity.conditions) {
    if (kills >= step.totalKills && !IsCollected(*novice, step.id))
      return static_cast<int16_t>(step.id);
  }
  return -1;
}

// The dates are kept as text and parsed on each call; if either cannot be read, the shop is
// closed.
bool Activity::TankShredShopRunning() const {
  const auto start = Utils::ParseOfferDate(TankShredHasActiveTime.startDate);
  const auto end = Utils::ParseOfferDate(TankShredHasActiveTime.endDate);
  return start && end && ServerClock::IsWithin(*start, *end);
}

bool Activity::ConjoinedOfferLocked() const {
  if (!ConjoinedOfferLocalData) return true;
  const Def<PlayerLevelData>& needed = ConjoinedOfferLocalData->UnlockLevel;
  // An offer whose level was not found in the catalogue has no requirement and is open. With level
  // 5 needed, a player at 4 is locked out and one at 5 is not.
  return needed && !PlayerReaches(needed->Level());
}

}  // namespace User
