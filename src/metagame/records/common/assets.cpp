/*
 * Formats asset ids and catalogues as text.
 */
#include "metagame/records/common/assets.h"

namespace HandlerResponses {

std::string AssetId::ToString() const {
  return fmt::format("[AssetId] guid: {}, fileId: {}", guid, fileId);
}

std::string AssetsData::ToString() const {
  std::string assets;
  for (const auto& [name, asset] : prefabsData) {
    // The text is empty just before the first asset, so two assets give two parts with one
    // separator between them.
    assets += fmt::format("{}{}={}", assets.empty() ? "" : ";", name, asset.ToString());
  }
  // Doubled braces print one literal brace, so the asset list ends up inside braces.
  return fmt::format("[AssetsData: bundleData.hash={}, bundleData.crc={}, prefabsData={{{}}}]",
                     bundleData.hash, bundleData.crc, assets);
}

}  // namespace HandlerResponses
