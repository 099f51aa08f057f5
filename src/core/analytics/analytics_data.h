#pragma once

#include <string>
#include <vector>

#include "core/app/module_data.h"

namespace ZRV::Modules::AnalyticsModule {

// The settings of analytics: assets/modules/AnalyticsData.json.
struct AnalyticsData : ModuleData {
  struct AnalyticsLogger {
    std::string Logger;  // The class name, with its namespace.
    bool Enable = false;
    FIELDS(Logger, Enable)
  };

  static AnalyticsData& Data();

  // The key of the native library.
  std::string AndroidKey;
  std::string AttributionKey;
  // What the event service sets its clock by; empty for none.
  std::string TimeServer;
  std::vector<AnalyticsLogger> AvailableAnalyticsLoggers;
  // Accounts whose purchases are no revenue.
  std::vector<std::string> TestPlayers;
  // When set, all that is sent is appended to this file; a relative path starts in the data folder.
  std::string RecordFile;

  FIELDS(AndroidKey, AttributionKey, TimeServer, AvailableAnalyticsLoggers, TestPlayers, RecordFile)
};

}  // namespace ZRV::Modules::AnalyticsModule

using ZRV::Modules::AnalyticsModule::AnalyticsData;
