/*
 * Turns the results of loading asset bundles into events. A success is recorded only if the bundle
 * was downloaded, a failure in either case. Both go through ReportLoad, which adds the same
 * figures to the caller's parameters.
 */
#include "core/analytics/events/loading.h"

#include "core/assets/bundle_fetch.h"

namespace Analytics {
namespace {

void ReportLoad(Text event, Params parameters, const AssetSystem::LoadStats& stats) {
  parameters.Add({
      {"StatusCode", static_cast<int32_t>(stats.StatusCode)},
      {"Duration", TruncateToInt(stats.Duration.TotalMilliseconds())},
      {"DownloadedBytes", stats.DownloadedBytes},
      {"IsBackground", stats.IsBackground},
  });
  LogEvent(event, std::move(parameters));
}

}  // namespace

void OnAssetBundleLoaded(const std::string& name, const AssetSystem::LoadStats& loadStats) {
  if (loadStats.IsDownload) ReportLoad("AssetBundleDownloaded", {{"Name", name}}, loadStats);
}

void OnAssetBundleLoadError(const std::string& name, const AssetSystem::LoadStats& loadStats,
                            const Fault& exception) {
  // The event's name is the only sign of whether a download failed, since IsDownload is not among
  // the parameters.
  ReportLoad(loadStats.IsDownload ? "AssetBundleDownloadError" : "AssetBundleLoadError",
             {{"Name", name}, {"Error", exception.Message()}}, loadStats);
}

}  // namespace Analytics
