#pragma once

#include <string_view>

#include "core/fwd.h"
#include "engine/world/event.h"

namespace ZRV::Modules {

enum class GDPRConsentStatus {
  ConsentUnknown,
  ConsentNotApplicable,
  ConsentGranted,
  ConsentNotGranted
};

// The device's library for consent to data processing; a seam. Where there is none, nobody is
// asked.
class ConsentLibrary {
 public:
  virtual ~ConsentLibrary() = default;

  virtual void Init() {}
  virtual bool shouldAskForConsent() { return false; }
  virtual void grantConsent() {}
  virtual bool userIsInGDPRCountry() { return false; }
  virtual int getCurrentConsentStatus() { return 0; }

  // The library calls back with texts: the number of a status, and "true" or "false".
  Event<std::string_view> OnConsentResolved, OnShouldAskForConsentUpdated;
};

// Whether the player must be asked for consent, and what the answer was.
namespace GDPRHelper {

// Only the first call counts.
void Initialize();
bool Initialized();

bool ShouldAskForConsent();
void GrantConsent();
bool UserIsInGDPRCountry();
GDPRConsentStatus GetCurrentConsentStatus();

// A text of the library that makes no sense arrives as unknown, or false.
Event<GDPRConsentStatus>& OnConsentResolvedAction();
Event<bool>& OnShouldAskForConsentUpdatedAction();

}  // namespace GDPRHelper
}  // namespace ZRV::Modules
