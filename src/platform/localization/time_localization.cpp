#include "platform/localization/time_localization.h"

#include "core/text/time_texts.h"
#include "engine/world/world.h"

void Utils::SetupTimeLocalization(const LocalizationKey& day, const LocalizationKey& hour,
                                  const LocalizationKey& minute, const LocalizationKey& second) {
  Service<TimeUnits>() = {day.GetLocalized(), hour.GetLocalized(), minute.GetLocalized(),
                          second.GetLocalized()};
}
