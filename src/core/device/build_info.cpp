/*
 * Reads the text resource "BuildInfo" into a record when the manager is created, then swaps the
 * build number in the settings for the current one. A single table of properties drives both Parse
 * and ToString, so the two agree on keys and members. Data hands out a pointer into the instance,
 * or null as long as no text was parsed.
 */
#include "core/device/build_info.h"

#include "engine/base/strings.h"
#include "engine/storage/resources.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"

namespace ZRV::Core {
namespace {

constexpr std::string_view kHeading = "[BuildInfo]", kLastRunKey = "LastRunBuildNumber";

struct Property {
  std::string_view key;
  std::string BuildInfoData::*text;
  bool BuildInfoData::*flag;
};

// A row sets one of the two member pointers and leaves the other null; Parse and ToString choose
// by that. A new member needs a row here to be read and written.
constexpr Property kProperties[] = {
    {"AppVersion", &BuildInfoData::AppVersion},
    {"BuildNumber", &BuildInfoData::BuildNumber},
    {"BuildDate", &BuildInfoData::BuildDate},
    {"IsRetail", nullptr, &BuildInfoData::IsRetail},
    {"IsEngineDevelopment", nullptr, &BuildInfoData::IsEngineDevelopment},
    {"CompanyName", &BuildInfoData::CompanyName},
    {"ProductName", &BuildInfoData::ProductName},
    {"iPhoneBundleIdentifier", &BuildInfoData::iPhoneBundleIdentifier},
};

}  // namespace

Expected<BuildInfoData> BuildInfoData::Parse(std::string_view text) {
  if (text.substr(0, text.find_first_of("\r\n")) != kHeading) return Failure("Not a BuildInfo");
  BuildInfoData data;
  // The first colon splits a line: "BuildDate: 10:30" gives the key "BuildDate" and the value
  // "10:30". Lines without a colon, the heading among them, and lines with an unknown key are
  // skipped; of a repeated key the last one counts.
  for (const std::string_view line : Split(text, '\n')) {
    const size_t colon = line.find(':');
    const Property* property =
        std::ranges::find(kProperties, line.substr(0, colon), &Property::key);
    if (colon == line.npos || property == std::end(kProperties)) continue;
    const std::string_view value = Trim(line.substr(colon + 1));
    if (property->text) {
      data.*property->text = value;
    } else if (EqualsIgnoringCase(value, "True") || EqualsIgnoringCase(value, "False")) {
      data.*property->flag = EqualsIgnoringCase(value, "True");
    } else {
      // One bad flag, even an empty one, rejects the whole text.
      return Failure("{} is neither True nor False", property->key);
    }
  }
  return data;
}

std::string BuildInfoData::ToString() const {
  std::string lines = fmt::format("{}\n", kHeading);
  for (const auto& [key, text, flag] : kProperties) {
    lines += fmt::format("{}: {}\n", key, text ? this->*text : this->*flag ? "True" : "False");
  }
  return lines;
}

REGISTER_COMPONENT(BuildInfo);

const BuildInfoData* BuildInfo::Data() {
  const BuildInfo* info = Instance();
  return info && info->_data ? &*info->_data : nullptr;
}

void BuildInfo::OnCreated() {
  AutoCreateManager::OnCreated();
  const auto stored = Service<Resources>().Load<TextResource>("BuildInfo");
  // Without the resource the settings stay untouched, so the number of the last run is kept for a
  // later start.
  if (!stored) return;
  auto parsed = BuildInfoData::Parse(stored->text);
  if (!parsed) return Log::Error("Cannot read BuildInfo: {}", parsed.error());
  _data = std::move(*parsed);
  Log::Info("{}", Trim(_data->ToString()));

  Settings& settings = Service<Settings>();
  // The old number must be read before it is overwritten. With "41" stored and build "42" running,
  // LastRunBuildNumber gives "41" for this whole run; the next run of the same build finds "42".
  _lastRunBuildNumber = settings.GetString(kLastRunKey);
  Log::Info("Last run build number: {}", _lastRunBuildNumber);
  settings.SetString(kLastRunKey, _data->BuildNumber);
  settings.Save();
}

}  // namespace ZRV::Core
