/*
 * Hashes asset ids, reads and writes their stored form, and derives scene names from paths.
 */
#include "core/assets/asset_id.h"

#include "engine/fields/mapping.h"

namespace AssetSystem {
namespace {

struct StoredId {
  int _fileId = 0;
  std::optional<std::string> _guid;
  FIELDS(_fileId, _guid)
};

}  // namespace

// Empty ids hash to 0 whatever their file id, as there may be no guid to read.
size_t AssetId::GetHashCode() const {
  return IsEmpty() ? 0 : std::hash<std::string>()(*_guid) ^ _fileId;
}

std::string AssetId::ToString() const {
  return fmt::format("AssetSystem.AssetId [Guid={}, FileId={}]", _guid.value_or(""), _fileId);
}

void AssetId::ReadJson(const Json& json, Reading& reading) {
  StoredId stored;
  // A text alone leaves the file id at 0.
  if (json.IsString())
    stored._guid = json.AsString();
  else
    reading.Read(stored, json);
  _fileId = stored._fileId;
  _guid = std::move(stored._guid);
}

Json AssetId::ToJson() const { return WriteJson(StoredId{_fileId, _guid}); }

std::string SceneAssetId::GetSceneNameFromFullPath(std::string_view path) {
  constexpr std::string_view kFolder = "Assets/";
  if (path.starts_with(kFolder)) path.remove_prefix(kFolder.size());
  // Without a dot rfind gives npos, so substr keeps the whole path: "Maps/Desert" stays as it is.
  return std::string(path.substr(0, path.rfind('.')));
}

}  // namespace AssetSystem
