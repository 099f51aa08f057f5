// A scene is a named set of top objects. It is described below a holder that is never active: by a
// function that code has registered, by the stored tree "scenes/NAME.json" (of a loaded bundle,
// else of the assets folder), or by both, the file laid over what the function built. Activation:
//   1. in single mode the loaded scenes go, each with `Unloaded`
//   2. the holder is filled, and its children become top objects, all at once: `OnCreated` of one
//      finds the others
//   3. `Loaded` is raised, before any `OnStart`
#pragma once

#include <map>

#include "engine/json/json.h"
#include "engine/loading/async_operation.h"
#include "engine/world/world.h"

namespace engine {

enum class LoadSceneMode { Single, Additive };

struct Scene {
  int handle = 0;  // As in `SceneObject::Scene`.
  std::string name;
};

// A service.
class Scenes {
 public:
  // Adds children to `holder`.
  using Build = std::function<void(SceneObject& holder)>;
  // It always exists, and holds nothing.
  static constexpr std::string_view kEmptyScene = "EmptyScene";

  Scenes();

  // The order of registration gives the build index, from 0. A stored scene needs no function.
  void Register(std::string name, Build build = nullptr);
  bool Has(std::string_view name) const;
  // Empty for an index that no scene has.
  std::string NameAt(int buildIndex) const;

  // A scene that is missing or no JSON fails the operation; that is logged, and nothing is
  // unloaded.
  std::shared_ptr<AsyncOperation> LoadAsync(std::string name,
                                            LoadSceneMode mode = LoadSceneMode::Single);
  // At the beginning of the next frame.
  void Load(std::string name, LoadSceneMode mode = LoadSceneMode::Single);
  // At once; false if it is not loaded.
  bool Unload(std::string_view name);

  const std::vector<Scene>& LoadedScenes() const { return _loaded; }
  bool IsLoaded(std::string_view name) const;
  // The one that new objects join. The scene that a world starts with has no name.
  Scene Active() const;
  bool SetActive(std::string_view name);

  Event<const Scene&, LoadSceneMode> Loaded;
  Event<const Scene&> Unloaded;

 private:
  class SceneLoad;
  struct Description {
    Build build;
    std::optional<Json> stored;
  };
  struct Registered {
    std::string name;
    Build build;
  };

  Expected<Description> Describe(std::string_view name) const;
  void Activate(std::string name, const Description& description, LoadSceneMode mode);
  void Remove(Scene scene);

  World& _world = World::Current();
  std::vector<Registered> _registered;
  std::vector<Scene> _loaded;
  int _lastHandle = _world.activeScene;
};

}  // namespace engine
