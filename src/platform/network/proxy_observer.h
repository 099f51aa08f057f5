#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

namespace HttpProxy {

// Hands the device's proxy to the HTTP client: at the start, and at each resume while its scene
// lasts. A device that names none leaves the client's as it is.
class ProxyObserver final : public Component {
 public:
  static void Initialize();

 private:
  static void SetupProxy();
  void OnPause(bool paused) override;
};

}  // namespace HttpProxy
