#pragma once

#include <functional>
#include <optional>
#include <string>

#include "core/fwd.h"

namespace engine {
class Image;
class Mesh;
class ObjectTemplate;
class Resource;
class Sprite;
class Texture;
}  // namespace engine

namespace AssetSystem {

// Names an asset wherever it lives: in a bundle of the catalogue, or in the build. For content in
// the assets folder the guid is simply the resource's path or the scene's name.
//
// Stored as {"_fileId": 0, "_guid": "..."}; a text alone is the guid.
class AssetId {
 public:
  AssetId() = default;
  explicit AssetId(std::string guid, int fileId = 0) : _fileId(fileId), _guid(std::move(guid)) {}

  const std::optional<std::string>& Guid() const { return _guid; }
  int FileId() const { return _fileId; }
  bool IsEmpty() const { return !_guid || _guid->empty(); }

  // The kind of a typed id takes no part in these.
  bool operator==(const AssetId&) const = default;
  size_t GetHashCode() const;
  std::string ToString() const;

  void ReadJson(const Json& json, Reading& reading);
  Json ToJson() const;

 private:
  int _fileId = 0;
  std::optional<std::string> _guid;
};

// An id that also tells what to expect: a kind of resource, or a component on a template.
template <class T>
class AssetIdOf : public AssetId {
 public:
  using AssetId::AssetId;
};

using ObjectTemplateId = AssetIdOf<ObjectTemplate>;
using DefinitionAssetId = AssetIdOf<Resource>;
using TextureId = AssetIdOf<Texture>;
using Texture2DId = AssetIdOf<Texture>;
using SpriteId = AssetIdOf<Sprite>;
using ImageId = AssetIdOf<Image>;
using MeshId = AssetIdOf<Mesh>;

class SceneAssetId : public AssetId {
 public:
  using AssetId::AssetId;

  // "Assets/Maps/Desert.scene" gives "Maps/Desert".
  static std::string GetSceneNameFromFullPath(std::string_view path);
};

}  // namespace AssetSystem

template <std::derived_from<AssetSystem::AssetId> Id>
struct std::hash<Id> {
  size_t operator()(const Id& id) const { return id.GetHashCode(); }
};
