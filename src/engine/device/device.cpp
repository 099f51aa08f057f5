/*
 * Reads the machine, locale, time zone and proxy from the system and the environment into a
 * Device, and passes on links to be opened. ReadSystem fills the fields, partly through the
 * helpers above it.
 */
#include "engine/device/device.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <ctime>

#include "engine/base/strings.h"

namespace engine {
namespace {

// The first of the variables that is set.
std::string_view Environment(std::initializer_list<const char*> names) {
  for (const char* name : names) {
    if (const char* value = std::getenv(name); value && *value) return value;
  }
  return {};
}

std::string_view After(std::string_view text, std::string_view mark) {
  const size_t at = text.rfind(mark);
  return at == text.npos ? text : text.substr(at + mark.size());
}

// Like "pt_BR.UTF-8".
void TakeLocale(Device& device, std::string_view locale) {
  const auto parts = Split(locale.substr(0, locale.find_first_of(".@")), '_');
  // A plain "C" locale has no region, so language and region keep their earlier values.
  if (parts.size() != 2) return;
  device.language = parts[0];
  device.region = parts[1];
}

// Like "http://proxy:8080/".
void TakeProxy(Device& device, std::string_view url) {
  // The scheme goes first, as its colon and slashes would be taken for those of the port and path.
  // "user@proxy:8080/" leaves "proxy" and 8080.
  url = After(After(url, "://"), "@");
  url = url.substr(0, url.find('/'));
  const auto port = url.contains(':') ? ParseNumber<uint16_t>(After(url, ":")) : std::nullopt;
  device.proxyHost = port ? url.substr(0, url.rfind(':')) : url;
  device.proxyPort = port ? *port : -1;
}

std::string SystemTimeZone() {
  const time_t now = time(nullptr);
  tm local{};
  // The preset stays if there is no local time; otherwise five characters such as "+0530" replace
  // it.
  char offset[8] = "+0000";
  if (localtime_r(&now, &local)) strftime(offset, sizeof offset, "%z", &local);
  return offset;
}

}  // namespace

void Device::ReadSystem() {
  if (utsname system; uname(&system) == 0) {
    model = fmt::format("PC {}", system.machine);
    operatingSystem = fmt::format("{} {}", system.sysname, system.release);
  }
  // The shift to megabytes comes before the cast, as the bytes would overflow an int: 4194304
  // pages of 4096 bytes make 16384.
  memoryMegabytes = static_cast<int>(sysconf(_SC_PHYS_PAGES) * sysconf(_SC_PAGESIZE) >> 20);
  processorCount = static_cast<int>(sysconf(_SC_NPROCESSORS_ONLN));
  timeZone = SystemTimeZone();
  TakeLocale(*this, Environment({"LC_ALL", "LC_MESSAGES", "LANG"}));
  TakeProxy(*this, Environment({"http_proxy"}));
}

void Device::OpenUrl(const std::string& url) const {
  if (url.starts_with("https://") || url.starts_with("http://") || url.starts_with("mailto:"))
    return UrlOpened.Raise(url);
  Log::Warning("Only web and mail addresses are opened");
}

}  // namespace engine
