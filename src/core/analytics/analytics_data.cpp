#include "core/analytics/analytics_data.h"

#include "engine/fields/mapping.h"
#include "engine/storage/resources.h"

namespace {

struct LoadedData {
  LoadedData() {
    const auto file = Service<Resources>().Load<TextResource>("modules/AnalyticsData");
    if (!file) return;
    const Expected<Json> json = Json::Parse(file->text);
    const Expected<> read = json ? ReadJson(data, *json) : std::unexpected(json.error());
    if (!read) Log::Error("Cannot read the analytics settings: {}", read.error());
  }

  AnalyticsData data;
};

}  // namespace

AnalyticsData& AnalyticsData::Data() { return Service<LoadedData>().data; }
