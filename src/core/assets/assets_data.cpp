/*
 * Decodes the catalogue and the build record from JSON and derives bundle file names from their
 * entries. AssetsData::Decode also checks what the manager later relies on without checking:
 * unique names, sizes in range and dependency indexes that exist.
 */
#include "core/assets/assets_data.h"

#include "engine/fields/mapping.h"
#include "engine/storage/files.h"

namespace AssetSystem {
namespace {

// 4 GiB. The shift needs the 64-bit type, as a 32-bit int cannot hold the result.
constexpr int64_t kLargestBundle = int64_t{1} << 32;

template <class T>
Expected<std::shared_ptr<T>> DecodeRecord(std::string_view bytes) {
  const Expected<Json> json = Json::Parse(bytes);
  if (!json) return std::unexpected(json.error());
  auto record = std::make_shared<T>();
  if (const Expected<> read = ReadJson(*record, *json); !read) return std::unexpected(read.error());
  return record;
}

}  // namespace

// The last dot parts the variant: "ui.menu.hd" gives "ui.menu" and "hd". Without a variant, dots
// belong to the name.
std::string AssetsData::AssetBundleInfo::BaseName() const {
  return _hasVariant ? _name.substr(0, _name.rfind('.')) : _name;
}

std::string AssetsData::AssetBundleInfo::VariantName() const {
  return _hasVariant ? _name.substr(_name.rfind('.') + 1) : "";
}

std::string AssetsData::AssetBundleInfo::BuiltName() const {
  return _hasVariant ? BaseName() + '.' + VariantName() : _name;
}

// With hash ab12 and crc 7, "ui.hd" becomes "ui_ab12_7.hd", so two versions of a bundle get
// different file names.
std::string AssetsData::AssetBundleInfo::FileName() const {
  return fmt::format("{}_{}_{}{}{}", BaseName(), _hash, _crc, _hasVariant ? "." : "",
                     VariantName());
}

Expected<std::shared_ptr<AssetsData>> AssetsData::Decode(std::string_view bytes, std::string_view) {
  auto catalogue = DecodeRecord<AssetsData>(bytes);
  if (!catalogue) return catalogue;
  const auto& bundles = (*catalogue)->_assetBundlesInfos;
  // The views point into the catalogue's own strings, which stay unchanged here.
  std::set<std::string_view> names;
  for (const AssetBundleInfo& bundle : bundles) {
    if (!IsPlainFileName(bundle.FileName()))
      return Failure("\"{}\" is no file name", bundle.FileName());
    // Merge finds states by name, so a second entry would be taken for a new version of the first.
    if (!names.insert(bundle._name).second) return Failure("{} is listed twice", bundle._name);
    if (bundle._size < 0 || bundle._size > kLargestBundle)
      return Failure("{} has the size {}", bundle._name, bundle._size);
    for (const int index : bundle._dependenciesIndexes) {
      // Merge uses the index unchecked; with three bundles, 0 to 2 are valid.
      if (index < 0 || index >= std::ssize(bundles))
        return Failure("{} depends on bundle {}, which is not there", bundle._name, index);
    }
  }
  return catalogue;
}

Expected<std::shared_ptr<BuildAssetsData>> BuildAssetsData::Decode(std::string_view bytes,
                                                                   std::string_view) {
  return DecodeRecord<BuildAssetsData>(bytes);
}

std::shared_ptr<BuildAssetsData> BuildAssetsData::LoadFromResources() {
  return Service<Resources>().Load<BuildAssetsData>(DefaultName);
}

bool BuildAssetsData::IsStreamingAssetBundle(std::string_view name, std::string_view hash) const {
  // The hash must match too: a newer version of a packaged bundle does not count as streaming.
  return std::ranges::any_of(_streamingAssetBundles, [&](const AssetBundleInfo& bundle) {
    return bundle._name == name && bundle._hash == hash;
  });
}

}  // namespace AssetSystem
