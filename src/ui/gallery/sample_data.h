// What the gallery's windows use in place of the game's data.
#pragma once

#include "platform/localization/localization_key.h"
#include "ui/fwd.h"

namespace Gallery {

// The text "gallery.NAME".
template <class... Args>
std::string Words(std::string_view name, const Args&... arguments) {
  return LocalizationKey(fmt::format("gallery.{}", name)).GetLocalized(arguments...);
}

// Opens the reward popup, which is what every purchase and claim of the gallery ends in.
void Celebrate();

}  // namespace Gallery
