#pragma once

#include <string>
#include <string_view>

#include "core/fwd.h"
#include "engine/json/json.h"
#include "engine/world/event.h"

// The seam to the platform's billing; a service. Methods are called by name, and the answers are
// texts whose fields are separated by ";" (android_billing_binding.h lists them). This default
// stands for a device without billing. `LocalBilling` replaces it beside the local server.
class BillingPlugin : public Tracked {
 public:
  virtual ~BillingPlugin() = default;

  // Returns the method's answer, or an empty text. A flag is "true" or "false".
  virtual std::string Call(std::string_view method, const Json::Array& arguments) { return {}; }

  // A callback: the handler's name and its text. It is never raised from inside `Call`.
  Event<const std::string&, const std::string&> Callback;
};
