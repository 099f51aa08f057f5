/*
 * Passes a mix of addresses to Device::OpenUrl and records those that UrlOpened reports: http,
 * https and mailto come through, in the order given.
 */
#include "engine/device/device.h"

#include "support/engine/world_test.h"

namespace engine {
namespace {

TEST_F(WorldTest, OnlyWebAndMailAddressesAreOpened) {
  const Device& device = Service<Device>();
  std::vector<std::string> opened;
  Component& listener = Add();
  Service<Device>().UrlOpened.Bind(&listener,
                                   [&](const std::string& url) { opened.push_back(url); });
  // A leading space is enough to have an address refused, as are a bare path and an empty string.
  for (const char* url : {"https://example.com/a", "http://example.com", "mailto:a@example.com",
                          "file:///etc/passwd", "javascript:alert(1)", "/bin/sh", " https://x", ""})
    device.OpenUrl(url);
  EXPECT_THAT(opened, testing::ElementsAre("https://example.com/a", "http://example.com",
                                           "mailto:a@example.com"));
}

}  // namespace
}  // namespace engine
