/*
 * Turns the consent library's numbers and texts into statuses and flags. Initialize binds two
 * handlers that raise the events kept in State; the other questions and the grant go straight to
 * the library.
 */
#include "platform/consent/gdpr_helper.h"

#include "engine/base/strings.h"
#include "engine/world/world.h"

namespace ZRV::Modules::GDPRHelper {
namespace {

struct State : Tracked {
  bool initialized = false;
  Event<GDPRConsentStatus> consentResolved;
  Event<bool> shouldAskUpdated;
};

ConsentLibrary& Library() { return Service<ConsentLibrary>(); }

// 3 gives ConsentNotGranted; 4 or -1 lies outside the enumeration and gives ConsentUnknown.
GDPRConsentStatus StatusOf(int number) {
  const bool known =
      number >= 0 && number <= std::to_underlying(GDPRConsentStatus::ConsentNotGranted);
  return known ? static_cast<GDPRConsentStatus>(number) : GDPRConsentStatus::ConsentUnknown;
}

}  // namespace

void Initialize() {
  State& state = Service<State>();
  // A second call must not bind again, or each answer would be raised twice.
  if (std::exchange(state.initialized, true)) return;
  // Both handlers are bound before Init, so that an answer given during Init is heard.
  Library().OnConsentResolved.Bind(&state, [&state](std::string_view text) {
    state.consentResolved.Raise(StatusOf(ParseNumber<int>(Trim(text)).value_or(0)));
  });
  Library().OnShouldAskForConsentUpdated.Bind(&state, [&state](std::string_view text) {
    state.shouldAskUpdated.Raise(EqualsIgnoringCase(Trim(text), "true"));
  });
  Library().Init();
}

bool Initialized() { return Service<State>().initialized; }

bool ShouldAskForConsent() { return Library().shouldAskForConsent(); }
void GrantConsent() { Library().grantConsent(); }
bool UserIsInGDPRCountry() { return Library().userIsInGDPRCountry(); }
GDPRConsentStatus GetCurrentConsentStatus() {
  return StatusOf(Library().getCurrentConsentStatus());
}

Event<GDPRConsentStatus>& OnConsentResolvedAction() { return Service<State>().consentResolved; }
Event<bool>& OnShouldAskForConsentUpdatedAction() { return Service<State>().shouldAskUpdated; }

}  // namespace ZRV::Modules::GDPRHelper
