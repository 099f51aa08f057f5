// The two records that tell where assets live. They are made with the bundles; the client reads
// them.
#pragma once

#include "core/fwd.h"
#include "engine/storage/resources.h"

namespace AssetSystem {

struct AssetInfo {
  std::string
      _name;  // To load it by. For a scene in a bundle, a path that ends in the scene's name.
  std::string _guid;
  std::vector<int> _fileIds;  // By sub-asset index; 0 is the main object.
  FIELDS(_name, _guid, _fileIds)
};

// The catalogue: every bundle of one content build.
struct AssetsData : Resource {
  struct AssetBundleInfo {
    using AssetInfo = AssetSystem::AssetInfo;

    // With a variant, "tanks.hd" has the base name "tanks" and the variant "hd".
    std::string BaseName() const;
    std::string VariantName() const;
    std::string BuiltName() const;
    // On the host, among the packaged files and in the cache.
    std::string FileName() const;

    std::string _name, _hash;
    uint32_t _crc = 0;
    int64_t _size = 0;
    bool _hasVariant = false, _isScene = false;
    std::vector<int> _dependenciesIndexes;  // All of them, as positions in the same catalogue.
    std::vector<AssetInfo> _assets;
    FIELDS(_name, _hash, _crc, _size, _hasVariant, _isScene, _dependenciesIndexes, _assets)
  };

  static constexpr std::string_view DefaultName = "AssetsData";
  static constexpr std::array kExtensions{".json"};
  // Refuses a file name that could leave its folder, an absurd size, and a dependency that is not
  // there.
  static Expected<std::shared_ptr<AssetsData>> Decode(std::string_view bytes,
                                                      std::string_view file);

  std::string _internalHash;
  std::vector<AssetBundleInfo> _assetBundlesInfos;
  FIELDS(_internalHash, _assetBundlesInfos)
};

// What ships inside the application. An asset whose guid is its path needs no entry.
struct BuildAssetsData : Resource {
  using AssetInfo = AssetSystem::AssetInfo;
  struct AssetBundleInfo {
    std::string _name, _hash;
    FIELDS(_name, _hash)
  };

  static constexpr std::string_view DefaultName = "BuildAssetsData";
  static constexpr std::array kExtensions{".json"};
  static Expected<std::shared_ptr<BuildAssetsData>> Decode(std::string_view bytes,
                                                           std::string_view file);
  // Null when the build has none.
  static std::shared_ptr<BuildAssetsData> LoadFromResources();

  bool IsStreamingAssetBundle(std::string_view name, std::string_view hash) const;

  std::vector<AssetBundleInfo>
      _streamingAssetBundles;  // Their files lie in "AssetBundles" of the assets folder.
  std::vector<AssetInfo> _assets;
  FIELDS(_streamingAssetBundles, _assets)
};

}  // namespace AssetSystem
