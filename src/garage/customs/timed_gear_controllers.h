// The drones and the trails that the decorate page lists: what the player holds, and what he can
// buy or win now.
#pragma once

#include <memory>
#include <vector>

#include "app/managers.h"
#include "data/fwd.h"
#include "garage/customs/customs_sources.h"

class TimedGearItem;

class TimedGearController : public Component {
 public:
  using ItemPtr = std::shared_ptr<TimedGearItem>;

  // Raised when the list has been rebuilt because an event or offer has begun, changed or ended.
  Event<> RefreshAction;

  // In the order in which they are shown.
  const std::vector<ItemPtr>& Items() const { return _items; }
  void RefreshDatas();

  // The event or offer that gives the item away, or `Null`. `TryGetType` also returns `Null` for an
  // item that the player owns.
  ActityCustomsType GetActityType(UniqueId id) const;
  ActityCustomsType TryGetType(UniqueId id) const;
  // Whether the player holds a piece that no tank wears.
  bool HasNotEquipped() const;

 protected:
  explicit TimedGearController(CustomsKind kind) : _kind(kind) {}

  // Everything that is shipped, as new items.
  virtual std::vector<ItemPtr> CreateAll() const = 0;
  virtual void Sort(std::vector<ItemPtr>& items) const = 0;

 private:
  void OnCreated() override;
  void OnSourcesChanged();
  Routine RefreshAt(DateTime end);

  CustomsKind _kind;
  std::vector<ItemPtr> _items;
  std::vector<CustomsSource> _sources;
  RoutineHandle _refresh;
};

class TrailDataController final : public TimedGearController {
 public:
  TrailDataController() : TimedGearController(CustomsKind::Trail) {}

  bool IsActivityTrail(UniqueId id) const { return GetActityType(id) != ActityCustomsType::Null; }
  bool HasTrailNotEquipped() const { return HasNotEquipped(); }

 private:
  std::vector<ItemPtr> CreateAll() const override;
  void Sort(std::vector<ItemPtr>& items) const override;
};

class DroneDataController final : public TimedGearController {
 public:
  DroneDataController() : TimedGearController(CustomsKind::Drones) {}

  bool IsMissionDrone(UniqueId id) const {
    return GetActityType(id) == ActityCustomsType::ClanMission;
  }
  bool IsActivityDrone(UniqueId id) const {
    return GetActityType(id) != ActityCustomsType::Null && !IsMissionDrone(id);
  }
  bool HasDroneNotEquipped() const { return HasNotEquipped(); }
  bool IsPriorityDrone(UniqueId id) const;

 private:
  std::vector<ItemPtr> CreateAll() const override;
  void Sort(std::vector<ItemPtr>& items) const override;

  // These are listed right after the drones with a skill.
  std::vector<Def<DronePowerUpData>> _priorityData;
  FIELDS(_priorityData)
};
