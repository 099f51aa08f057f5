/*
 * Maps the fault that FaultOf finds in a name to a message key; the caller supplies the one for
 * short names.
 */
#include "ui/texts/name_faults.h"

#include "core/text/player_texts.h"

LocalizationKey Utils::WhyNotNamed(std::string_view name, const LocalizationKey& tooShort) {
  switch (FaultOf(name)) {
    case NameFault::TooShort:
      return tooShort;
    case NameFault::TooLong:
      return "names.tooLong";
    case NameFault::Unseen:
      return "names.unseen";
    case NameFault::Crowded:
      return "names.crowded";
    default:
      return {};
  }
}
