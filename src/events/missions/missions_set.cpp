/*
 * Turns the server's record of one day's missions into items for display, and works out when that
 * day ends. `Unwrap` checks the record, builds an item from each mission's definition and state,
 * and collects them in a set. `AssignDateAtZeroHour` is kept in the set's own time zone, so the
 * methods that compare it with UTC shift one side by the offset first. When a newer set arrives,
 * `TakeOver` compares it with the held one and carries the earlier progress over.
 */
#include "events/missions/missions_set.h"

#include <algorithm>

#include "core/device/app_date_time.h"
#include "data/catalogue.h"
#include "metagame/records/events/missions.h"

namespace {

constexpr TimeSpan kOneDay = TimeSpan::FromDays(1);

std::shared_ptr<MissionItem> ItemOf(const Def<MissionData>& data,
                                    const HandlerResponses::DailyMissionState& state) {
  const auto item = data->CreateItem();
  const int target = state.targetValue;
  const float progress =
      target <= 0 ? 1 : std::min(1.0f, static_cast<float>(state.progress) / target);
  const bool oneTime = data->ProgressionType() == MissionData::Progression::OneTime;
  const int done = progress >= 1 ? 1 : 0;
  // A one-time mission is either open or done: 2 of 3 is shown as 0 of 1, and 3 of 3 as 1 of 1.
  item->SetProgress(oneTime ? static_cast<float>(done) : progress);
  item->CurrentAttribute = oneTime ? done : std::min(state.progress, target);
  item->GoalAttribute = oneTime ? 1 : target;
  item->RewardCollected = state.rewardCollected;
  return item;
}

}  // namespace

// The offset is added before the hour is cut off. Monday 23:30 with an offset of 120 minutes is
// Tuesday 01:30, so the day starts on Tuesday at 00:00.
MissionsSet::MissionsSet(DateTime givenDate, double utcOffsetMinutes)
    : AssignDateAtZeroHour(givenDate.AddMinutes(utcOffsetMinutes).Date()),
      _givenDate(givenDate),
      _utcOffsetMinutes(utcOffsetMinutes) {}

bool MissionsSet::IsValid(const HandlerResponses::DailyMissions& record) {
  return record.lastUpdate.IsSet() && record.missions;
}

std::shared_ptr<MissionsSet> MissionsSet::Unwrap(const HandlerResponses::DailyMissions& record) {
  if (!IsValid(record)) return nullptr;
  const auto set = std::make_shared<MissionsSet>(record.lastUpdate, record.utcOffset);
  set->ServerTimeOffset = record.serverTimeOffset;
  for (const auto& [key, state] : *record.missions) {
    if (const auto data = Catalogue::Current().missions.Get(state.missionId))
      set->Add(ItemOf(data, state));
  }
  return set;
}

TimeSpan MissionsSet::TimeSinceDailyMissionStart() const {
  return ServerTimeOffset +
         (ZRV::AppDateTime::UtcNow().AddMinutes(_utcOffsetMinutes) - AssignDateAtZeroHour);
}

TimeSpan MissionsSet::TimeRemainingToExpire() const {
  // Negative once the day is over; nothing clamps it here.
  return kOneDay - TimeSinceDailyMissionStart();
}

DateTime MissionsSet::Expiry() const {
  // With an offset of 120 minutes, a day that starts on Tuesday at 00:00 ends on Wednesday at
  // 00:00 local time, which is Tuesday 22:00 in UTC.
  return (AssignDateAtZeroHour + kOneDay).AddMinutes(-_utcOffsetMinutes);
}

MissionsSet::ItemPtr MissionsSet::Find(UniqueId missionId) const {
  const auto found = std::ranges::find(_items, missionId, &MissionItem::UniqueId);
  return found == _items.end() ? nullptr : *found;
}

void MissionsSet::Replace(const ItemPtr& item) {
  for (ItemPtr& held : _items) {
    if (held->UniqueId() == item->UniqueId()) held = item;
  }
}

std::vector<MissionsSet::ItemPtr> MissionsSet::CompletionSteps() const {
  std::vector<ItemPtr> steps;
  std::ranges::copy_if(_items, std::back_inserter(steps), [](const ItemPtr& item) {
    return item->Data()->AssetName().contains("completeMission");
  });
  std::ranges::stable_sort(steps, {}, [](const ItemPtr& step) { return step->GoalAttribute; });
  return steps;
}

bool MissionsSet::TakeOver(MissionsSet& held) const {
  if (held.GivenDate() != GivenDate()) return false;
  held.ServerTimeOffset = ServerTimeOffset;
  // The loop visits only the new items, so a mission that exists only in `held` shows up through
  // the sizes.
  bool same = held._items.size() == _items.size();
  for (const ItemPtr& item : _items) {
    const ItemPtr before = held.Find(item->UniqueId());
    // Runs for each known mission even after a difference was found, because the new set needs the
    // earlier progress when it replaces the old one.
    if (before) MissionItem::UpdateLastProgress(*item, *before);
    same = same && before && item->Equals(*before);
  }
  return same;
}
