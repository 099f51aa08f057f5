/*
 * Answers with region, language and time zone from a copy of the Device's values that the
 * singleton holds.
 */
#include "core/device/region.h"

#include "engine/device/device.h"
#include "engine/world/component_class.h"

namespace ZRV {

REGISTER_COMPONENT(Region);

void Region::UpdateInfo() {
  if (Region* region = Instance()) region->_info = Ask();
}

Region::Info Region::Ask() {
  const Device& device = Service<Device>();
  return {device.region, device.language, device.timeZone};
}

Region::Info Region::Current() {
  const Region* region = Instance();
  // Without an instance the device is asked directly.
  return region ? region->_info : Ask();
}

}  // namespace ZRV
