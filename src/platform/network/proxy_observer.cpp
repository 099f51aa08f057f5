/*
 * Copies the device's proxy into the shared HTTP client's setting, once from Initialize and again
 * whenever the component is told that a pause has ended.
 */
#include "platform/network/proxy_observer.h"

#include "engine/device/device.h"
#include "engine/net/http.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

namespace HttpProxy {

REGISTER_COMPONENT(ProxyObserver);

void ProxyObserver::Initialize() {
  World::Current().Create(TypeName<ProxyObserver>()).AddComponent<ProxyObserver>();
  SetupProxy();
}

void ProxyObserver::SetupProxy() {
  const Device& device = Service<Device>();
  if (device.proxyHost.empty()) return;
  HttpProxyAddress proxy{device.proxyHost};
  // A port of -1 means none was given, and the address keeps its default port.
  if (device.proxyPort != -1) proxy.port = device.proxyPort;
  Service<Http>().proxy = std::move(proxy);
}

void ProxyObserver::OnPause(bool paused) {
  if (!paused) SetupProxy();
}

}  // namespace HttpProxy
