#pragma once

#include <vector>

#include "data/tanks/tank_part_levels.h"

// `TankData::UpgradeAttributeGainCollection`: the extra changes that a tank gets once all five main
// parts have come far enough.
class AttributeGains {
 public:
  struct AttributeGain {
    // Counts from 1, as the screens show levels.
    int NeedLevel() const { return _needLevel; }
    const Asset<Sprite>& Thumbnail() const { return _thumbnail; }
    // The whole change if this is the highest step that was reached, and not only the difference to
    // the step before.
    const TankAttributesChange& AttributesChange() const { return _attributesChange; }

    int _needLevel = 0;
    Asset<Sprite> _thumbnail;
    TankAttributesChange _attributesChange;
    FIELDS(_needLevel, _thumbnail, _attributesChange)
  };

  static constexpr std::string_view PlayEffectKey = "UpgradeAttributeGainUE";

  const std::vector<AttributeGain>& AttributeGainList() const { return _attributeGainList; }

  // The change of the highest step that was reached.
  TankAttributesChange GetAttributesChange(const TankPartLevels& levels) const;
  // What a step adds to the one below it.
  TankAttributesChange GetCurrentAttributesChange(const AttributeGain& step) const;
  // How many of the five parts are far enough.
  static int GetCurrentProgres(const TankPartLevels& levels, const AttributeGain& step);
  static bool IsLocked(const TankPartLevels& levels, const AttributeGain& step) {
    return GetCurrentProgres(levels, step) < std::ssize(kMainTankParts);
  }

  // When a step is reached, two effects are shown, each once for this player on this device. `step`
  // must be an element of the list itself, and not a copy.
  bool NeedPlayEffectFirst(UniqueId tankId, const TankPartLevels& levels,
                           const AttributeGain& step) const {
    return !IsLocked(levels, step) && IsUnplayed(tankId, step, true);
  }
  bool NeedPlayEffect(UniqueId tankId, const TankPartLevels& levels,
                      const AttributeGain& step) const {
    return !IsLocked(levels, step) && IsUnplayed(tankId, step, false);
  }
  // Marks the effect as shown, also for all earlier steps.
  void SavePlayEffect(UniqueId tankId, const AttributeGain& step, bool first) const;

 private:
  const AttributeGain* Highest(auto accepts) const;
  int PositionOf(const AttributeGain& step) const;
  bool IsUnplayed(UniqueId tankId, const AttributeGain& step, bool first) const;

  std::vector<AttributeGain> _attributeGainList;
  FIELDS(_attributeGainList)
};
