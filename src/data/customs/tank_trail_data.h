#pragma once

#include "data/customs/timed_gear.h"

// An effect that a tank leaves behind it.
class TankTrailData final : public TimedGearData {
 public:
  using Item = TankTrailItem;

  std::shared_ptr<TankTrailItem> CreateItem();
  void CopyTo(TankTrailData& target) const;
  const Asset<ObjectTemplate>& Template() const { return _template; }

 private:
  Asset<ObjectTemplate> _template;
  FIELDS_AND(TimedGearData, _template)
};

class TankTrailItem final : public TimedGearItem {
 public:
  explicit TankTrailItem(Def<TankTrailData> data) : TimedGearItem(data) {}

  Def<TankTrailData> Data() const { return DataAs<TankTrailData>(); }
  const Asset<ObjectTemplate>& Template() const { return Data()->Template(); }
};
