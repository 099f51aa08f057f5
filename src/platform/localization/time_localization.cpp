/*
 * Formats dates with a translated pattern and fills the shared time units with translated words.
 */
#include "platform/localization/time_localization.h"

#include "core/text/time_texts.h"
#include "engine/world/world.h"

void Utils::SetupTimeLocalization(const LocalizationKey& day, const LocalizationKey& hour,
                                  const LocalizationKey& minute, const LocalizationKey& second) {
  // The words are looked up here once, so a later change of language does not reach them by
  // itself.
  Service<TimeUnits>() = {day.GetLocalized(), hour.GetLocalized(), minute.GetLocalized(),
                          second.GetLocalized()};
}

std::string Utils::DayText(DateTime moment) {
  return moment.ToLocal().Format(LocalizationKey("time.dayPattern").GetLocalized());
}

std::string Utils::DayAndTimeText(DateTime moment) {
  return DayText(moment) + " " + moment.ToLocal().Format("HH:mm");
}
