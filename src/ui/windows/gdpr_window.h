#pragma once

#include <functional>

#include "ui/widget.h"

// Asks for consent to data processing, for as long as the consent service wants it asked.
class GDPRWindow final : public ui::Widget {
 public:
  void UpdateState();
  void Accept();
  void ShowPrivacyPolicy();

  // Where the policy is, unless the layout file names another page.
  std::function<std::string()> policyAddress = [] { return ""; };

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;

  std::string _privacyPolicyUrl;  // A setting of the layout file.
  FIELDS(_privacyPolicyUrl)
};
