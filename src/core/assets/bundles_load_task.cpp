/*
 * Turns the asset ids of a claim into loads of assets and scenes. Each load goes through
 * `ReadyPath` first, which gives nothing while the bundle is not loaded, so the callers get null
 * or do nothing instead of waiting. The bundle loads made by `Prepare` and the scene tasks hold a
 * shared pointer to the claim, which keeps it alive for as long as they exist.
 */
#include "core/assets/bundles_load_task.h"

#include "core/assets/asset_manager.h"

namespace AssetSystem {
namespace {

// Differs from its base only in holding the claim, so the claim lives at least as long as the
// scene task.
class ClaimingSceneLoadTask final : public Framework::SceneLoadTask {
 public:
  ClaimingSceneLoadTask(BundlesLoadTaskPtr owner, std::string name, LoadSceneMode mode)
      : SceneLoadTask(std::move(name), mode), _owner(std::move(owner)) {}

 private:
  BundlesLoadTaskPtr _owner;
};

// None unless the asset can be loaded right now.
std::optional<AssetPath> ReadyPath(const AssetId& id) {
  AssetManager* manager = AssetManager::Instance();
  const AssetPath* path = manager ? manager->GetAssetPath(id) : nullptr;
  // A path without a bundle state does not depend on a bundle and is ready at once.
  if (!path || (path->AssetBundleState && !path->AssetBundleState->IsLoaded())) return std::nullopt;
  return *path;
}

std::string SceneName(const AssetPath& path) {
  // In a bundle, "levels/Harbor.unity" becomes "Harbor".
  return path.AssetBundleState ? std::filesystem::path(path.AssetName).stem().string()
                               : path.AssetName;
}

// Each asset counts, and after a template each of its direct children.
ResourcePtr GetSubAssetByFileIdIndex(const std::vector<ResourcePtr>& assets, int index) {
  // For a template with two children followed by a sprite, index 0 is the template, 1 and 2 are
  // its children and 3 is the sprite. Tracing 3: the template takes it to 2, its children to 0,
  // and the sprite matches.
  for (const ResourcePtr& asset : assets) {
    // The decrement happens after the comparison, so below this line `index` already counts from
    // the first child.
    if (index-- == 0) return asset;
    const auto tree = AssetCast<ObjectTemplate>(asset);
    if (!tree) continue;
    if (index < tree->Root().ChildCount())
      return std::make_shared<ObjectTemplate>(tree, tree->Root().Child(index));
    index -= tree->Root().ChildCount();
  }
  // The index lies beyond the last part.
  return nullptr;
}

// Positions count assets of all kinds, but one file can serve as several: a picture is a sprite
// too.
ResourcePtr LoadSubAsset(AssetBundle& bundle, const std::string& name, int index,
                         const ResourceKind& kind) {
  // The position only serves to learn the part's name; the part is then loaded again by that name
  // in the wanted kind. For "ui/icons.png" and a part named "coin", the second load asks for
  // "ui/coin". Templates skip that step and are returned as found.
  ResourcePtr part = GetSubAssetByFileIdIndex(bundle.LoadAssetWithSubAssets(name), index);
  if (!part || AssetCast<ObjectTemplate>(part)) return part;
  return bundle.LoadAsset(std::filesystem::path(name).replace_filename(part->name).string(), kind);
}

}  // namespace

std::string BundlesLoadTask::ToString() const {
  std::vector<std::string> ids, bundles;
  for (const AssetId& id : _assetIds) ids.push_back(id.ToString());
  for (const auto& state : _bundles) bundles.push_back(state->Name());
  return fmt::format("AssetSystem.AssetManager.BundlesLoadTask [AssetIds=[{}], Bundles=[{}]]",
                     fmt::join(ids, ", "), fmt::join(bundles, ", "));
}

std::function<ResourcePtr()> BundlesLoadTask::Prepare(const AssetId& id, const ResourceKind& kind) {
  const std::optional<AssetPath> path = ReadyPath(id);
  if (!path) return nullptr;
  if (!path->AssetBundleState) {
    if (path->FileIdIndex > 0) Throw(NotSupportedError("Resources doesn't support sub assets"));
    return [name = path->AssetName, &kind] { return kind.load(name); };
  }
  // The call never reads `claim`; capturing it keeps this task alive until the call is destroyed.
  // `kind` is captured by reference, so it must outlive the call.
  return [claim = Shared(), bundle = path->AssetBundleState->bundle, name = path->AssetName,
          index = path->FileIdIndex, &kind] {
    return index == 0 ? bundle->LoadAsset(name, kind) : LoadSubAsset(*bundle, name, index, kind);
  };
}

void BundlesLoadTask::LoadScene(const SceneAssetId& id, LoadSceneMode mode) {
  // A scene that is not ready is skipped silently, and nothing here holds the claim while the
  // scene loads.
  if (const auto path = ReadyPath(id)) Service<Scenes>().Load(SceneName(*path), mode);
}

std::shared_ptr<Framework::SceneLoadTask> BundlesLoadTask::LoadSceneTask(const SceneAssetId& id,
                                                                         LoadSceneMode mode) {
  const auto path = ReadyPath(id);
  return path ? Framework::MakeTask<ClaimingSceneLoadTask>(Shared(), SceneName(*path), mode)
              : nullptr;
}

}  // namespace AssetSystem
