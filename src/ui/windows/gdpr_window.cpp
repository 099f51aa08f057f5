/*
 * Shows or hides itself by what the consent service answers, both when the service reports a
 * change and after the player accepts.
 */
#include "ui/windows/gdpr_window.h"

#include "engine/device/device.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"
#include "platform/consent/gdpr_helper.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GDPRWindow);

namespace GDPRHelper = ZRV::Modules::GDPRHelper;

void GDPRWindow::Wire(Wiring& w) {
  w.Control("ShowPrivacyPolicy", &GDPRWindow::ShowPrivacyPolicy);
  w.Control("Accept", &GDPRWindow::Accept);
}

void GDPRWindow::OnCreated() {
  GDPRHelper::OnShouldAskForConsentUpdatedAction().Bind(this, &GDPRWindow::UpdateState);
}

void GDPRWindow::UpdateState() { SetActive(GDPRHelper::ShouldAskForConsent()); }

void GDPRWindow::Accept() {
  GDPRHelper::GrantConsent();
  // Asks the service again instead of hiding directly.
  UpdateState();
}

void GDPRWindow::ShowPrivacyPolicy() {
  // The setting of the layout file wins; if both are empty, nothing opens.
  const std::string url = _privacyPolicyUrl.empty() ? policyAddress() : _privacyPolicyUrl;
  if (!url.empty()) Service<Device>().OpenUrl(url);
}
