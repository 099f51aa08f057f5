// The loading of assets. The application binds these to the events of the asset manager.
#pragma once

#include "core/analytics/event.h"
#include "engine/base/error.h"

namespace AssetSystem {
struct LoadStats;
}

namespace Analytics {

// Records downloads only.
void OnAssetBundleLoaded(const std::string& name, const AssetSystem::LoadStats& loadStats);
void OnAssetBundleLoadError(const std::string& name, const AssetSystem::LoadStats& loadStats,
                            const Fault& exception);

inline constexpr Silent OnAssetsDataLoaded, OnAssetsDataLoadError;

}  // namespace Analytics
