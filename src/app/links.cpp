#include "app/links.h"

#include "app/session.h"
#include "engine/device/device.h"
#include "engine/world/world.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"

namespace {

// Clients that share a local server are given only its address for requests. The server tells its
// web address when they connect.
std::string LocalServerUrl() {
  const std::string url =
      App::IsValid() ? App::GetMetagameHandlerClient().MetagameServerHttpUrl() : "";
  return url.starts_with("http://127.0.0.1:") ? url : "";
}

// "https://host:port", or empty.
std::string LinkOrigin() {
  std::string url = App::Env().MetagameRepositoryLocalizedHost().GetDefault();
  if (url.empty()) url = LocalServerUrl();
  const size_t host = url.find("://");
  return host == std::string::npos ? "" : url.substr(0, url.find('/', host + 3));
}

}  // namespace

bool App::HasLinks() { return !LinkOrigin().empty(); }

std::string App::PageAddress(std::string_view path) {
  return HasLinks() ? fmt::format("{}/{}", LinkOrigin(), path) : "";
}

std::string App::FullAddress(const std::string& address) {
  return address.starts_with('/') ? PageAddress(address.substr(1)) : address;
}

void App::OpenLink(std::string_view name) {
  if (HasLinks()) Service<Device>().OpenUrl(PageAddress(fmt::format("links/{}.html", name)));
}
