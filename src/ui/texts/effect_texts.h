// Short texts that tell what an item does to a tank, such as "armor 10%". For an item that changes
// nothing, a text is empty and a number is 0.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/fwd.h"
#include "data/tanks/ui_attributes.h"

class TimedGearData;

namespace Utils {

struct EffectValue {
  float value = 1;  // The scale of the attribute.
  UIAttrType kind = UIAttrType::no;
};

// The attributes whose scale is not 1, the damage first.
std::vector<EffectValue> AttributesChangeEffectValues(const TankAttributesChange& change);
std::vector<EffectValue> DroneEffectValues(const DronePowerUpData& drone);

// These name the first attribute that the item changes.
std::string CustomsEffectText(const TankCustomsData& custom, bool uppercase = false,
                              bool shortName = false, std::string_view midString = " ");
int CustomsEffectNum(const TankCustomsData& custom);
std::string TrailEffectText(const TankTrailData& trail, bool uppercase = true,
                            bool shortName = false);
// The same for any pattern, decal or trail. A drone tells how much more it hits for.
std::string GearEffectText(const TimedGearData& gear, bool shortName = false);
std::string ClanCardEffectText(const SocialCardItem& card);

// The total, then the card's own share and that of its buyers, if any: "15%(10%+5%)".
std::string ClanCardEffectText(EffectValue effect, const SocialCardItem& card);
// The distance of the scale from 1 in percent, as "10%" and as a number.
std::string DroneEffectText(EffectValue effect);
int DroneEffectVlaue(EffectValue effect);
// "Armor+10%" for an upgrade that scales an attribute, and "Armor+25" for one that adds to it.
std::string UpgradeGainEffectText(const TankData& tank, const TankAttributesChange& change);

}  // namespace Utils
