#pragma once

#include <memory>
#include <vector>

#include "data/missions/mission_data.h"
#include "metagame/records/fwd.h"

// The daily missions of one day. The day begins and ends at midnight, in the time zone that the
// server has stored for the set, regardless of the hour at which the missions were assigned.
class MissionsSet {
 public:
  using ItemPtr = std::shared_ptr<MissionItem>;

  MissionsSet(DateTime givenDate, double utcOffsetMinutes);
  // Null for a record without a date or without its missions. Missions without a definition are
  // left out.
  static std::shared_ptr<MissionsSet> Unwrap(const HandlerResponses::DailyMissions& record);
  static bool IsValid(const HandlerResponses::DailyMissions& record);

  DateTime GivenDate() const { return _givenDate; }
  TimeSpan TimeSinceDailyMissionStart() const;
  TimeSpan TimeRemainingToExpire() const;
  // The expiry in the server's time.
  DateTime Expiry() const;

  const std::vector<ItemPtr>& Items() const { return _items; }
  ItemPtr Find(UniqueId missionId) const;
  void Add(ItemPtr item) { _items.push_back(std::move(item)); }
  void Replace(const ItemPtr& item);
  // The steps that are reached by finishing other missions, the lowest goal first.
  std::vector<ItemPtr> CompletionSteps() const;

  // Whether `held`, which this set would replace, is the same set. In that case, `held` gets the
  // time offset of this set. For each mission, the higher `LastProgress` is kept.
  bool TakeOver(MissionsSet& held) const;

  DateTime AssignDateAtZeroHour;  // In the time zone of the set.
  TimeSpan ServerTimeOffset;

 private:
  DateTime _givenDate;
  double _utcOffsetMinutes;
  std::vector<ItemPtr> _items;
};
