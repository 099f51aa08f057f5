#pragma once

#include <memory>
#include <vector>

#include "data/missions/mission_data.h"
#include "metagame/records/fwd.h"

// The daily missions of one day. Its day begins at midnight of the time zone that the server has
// fixed for it, so it ends at a midnight too, at whatever hour it was handed out.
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
  // The same moment by the server's clock.
  DateTime Expiry() const;

  const std::vector<ItemPtr>& Items() const { return _items; }
  ItemPtr Find(UniqueId missionId) const;
  void Add(ItemPtr item) { _items.push_back(std::move(item)); }
  void Replace(const ItemPtr& item);
  // The steps that are reached by finishing other missions, the lowest goal first.
  std::vector<ItemPtr> CompletionSteps() const;

  // Whether `held`, the set that this one is to replace, is the same. It also carries over what the
  // player has seen: `held` takes this set's offset, and each mission the higher `LastProgress`.
  bool TakeOver(MissionsSet& held) const;

  DateTime AssignDateAtZeroHour;  // In the day's own time zone.
  TimeSpan ServerTimeOffset;

 private:
  DateTime _givenDate;
  double _utcOffsetMinutes;
  std::vector<ItemPtr> _items;
};
