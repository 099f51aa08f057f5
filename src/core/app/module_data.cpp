/*
 * Fills a module's settings record from the first JSON file that exists, trying the platform's own
 * file before the common one.
 */
#include "core/app/module_data.h"

#include "engine/device/device.h"
#include "engine/storage/resources.h"

namespace ZRV::Modules {
namespace {

std::string_view PlatformSuffix() {
  const Platform platform = Service<Device>().platform;
  return platform == Platform::Android ? "_Android" : platform == Platform::IOS ? "_iOS" : "";
}

Expected<> ReadText(const Type& type, void* data, std::string_view file, std::string_view text) {
  const Expected<Json> json = Json::Parse(text);
  if (!json) return Failure("{}: {}", file, json.error());
  // A key that the record's type does not know makes the read fail.
  Reading reading(Reading::UnknownKeys::Refuse);
  reading.Read(type, data, *json);
  return reading.Result(file, text);
}

}  // namespace

bool ModuleData::Read(std::string_view className, const Type& type, void* data) {
  // For a class Shop on Android this tries modules/Shop_Android.json, then modules/Shop.json. A
  // file that exists but cannot be read ends the search: the common file does not stand in for it.
  for (const std::string_view suffix : {PlatformSuffix(), std::string_view()}) {
    const std::string file = fmt::format("modules/{}{}.json", className, suffix);
    const std::optional<std::string> text = Service<Resources>().ReadBytes(file);
    if (!text) continue;
    const Expected<> read = ReadText(type, data, file, *text);
    if (!read) Log::Error("Cannot load the module settings {}", read.error());
    return read.has_value();
  }
  return false;
}

}  // namespace ZRV::Modules
