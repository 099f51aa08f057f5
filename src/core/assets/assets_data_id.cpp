/*
 * Turns the record that names one catalogue into JSON and back, and builds the file name of that
 * catalogue's bundle from it. A failed read ends as an id without a hash, which compares equal to
 * `Invalid`.
 */
#include "core/assets/assets_data_id.h"

#include "engine/fields/mapping.h"
#include "engine/storage/files.h"
#include "engine/storage/resources.h"

namespace AssetSystem {

AssetsDataId AssetsDataId::LoadFromResources() {
  const auto stored = Service<Resources>().Load<TextResource>(DefaultName);
  return stored ? LoadFromJson(stored->text) : Invalid();
}

AssetsDataId AssetsDataId::LoadFromJson(std::string_view json) {
  const Expected<Json> parsed = Json::Parse(json);
  // A parse error moves into the same result as a mapping error, so one check logs both.
  const auto id = parsed ? FromJson<AssetsDataId>(*parsed) : std::unexpected(parsed.error());
  if (!id) Log::Error("Cannot read a catalogue id: {}", id.error());
  return id.value_or(Invalid());
}

Expected<> AssetsDataId::SaveToJson(const std::filesystem::path& path) const {
  return WriteFile(path, WriteJson(*this).ToString());
}

std::string AssetsDataId::AssetBundleFileName() const {
  // Hash "ab12" with CRC 7 gives "assetsdata_ab12_7".
  return fmt::format("{}_{}_{}", AssetBundleName, _hash.value_or(""), _crc);
}

std::string AssetsDataId::ToString() const {
  return fmt::format("AssetSystem.AssetsDataId [Hash={}, Crc={}]", _hash.value_or(""), _crc);
}

}  // namespace AssetSystem
