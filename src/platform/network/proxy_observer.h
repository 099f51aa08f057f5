#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

namespace HttpProxy {

// Passes the device's proxy to the HTTP client: at the start, and at each resume while its scene
// lasts. If the device has none, the client's setting is not changed.
class ProxyObserver final : public Component {
 public:
  static void Initialize();

 private:
  static void SetupProxy();
  void OnPause(bool paused) override;
};

}  // namespace HttpProxy
