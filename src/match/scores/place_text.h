#pragma once

#include "platform/localization/localization_key.h"

// A player's place on a scoreboard, such as "No.1".
inline std::string PlaceText(int place) {
  return LocalizationKey("scores.place").GetLocalized(place);
}
