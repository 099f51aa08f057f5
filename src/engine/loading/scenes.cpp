/*
 * Loads scenes in two stages, driven by the loader: `Describe` gathers a registered build
 * function, a stored file or both, and `Activate` makes the objects from them under a temporary
 * holder. Each load gets a new handle, listed in `_loaded` with its name. The handle ties root
 * objects to their scene, so `Remove` can find them, and the world's `activeScene` holds one of
 * these handles as well.
 */
#include "engine/loading/scenes.h"

#include "engine/fields/mapping.h"
#include "engine/loading/loader.h"
#include "engine/storage/object_template.h"

namespace engine {
namespace {

constexpr float kReadyToActivate = 0.9f;

std::string FileOf(std::string_view scene) { return fmt::format("scenes/{}.json", scene); }

std::optional<std::string> ReadStored(std::string_view scene) {
  const Resources& resources = Service<Resources>();
  auto bundled = resources.ReadMounted(FileOf(scene));
  // The second source is read only when no mounted file is there.
  return bundled ? bundled : resources.ReadBytes(FileOf(scene));
}

}  // namespace

class Scenes::SceneLoad final : public engine::Load {
 public:
  SceneLoad(std::string name, LoadSceneMode mode, bool inOneStep)
      : _name(std::move(name)), _mode(mode), _inOneStep(inOneStep) {}

 private:
  bool Advance() override {
    if (!_description) {
      Prepare();
      // A failed `Prepare` has already completed the load, so there is nothing to activate.
      // Otherwise a load in one step goes straight on, and an asynchronous one waits for its next
      // turn at a progress of 0.9.
      if (IsDone() || !_inOneStep) return true;
    }
    // Answers false so that a held load does not use up the frame's budget.
    if (!allowSceneActivation) return false;
    Service<Scenes>().Activate(_name, *_description, _mode);
    Complete();
    return true;
  }

  void Prepare() {
    auto description = Service<Scenes>().Describe(_name);
    if (!description) {
      Log::Error("{}", description.error());
      return Complete(description.error());
    }
    _description = std::move(*description);
    SetProgress(kReadyToActivate);
  }

  std::string _name;
  LoadSceneMode _mode;
  bool _inOneStep;
  std::optional<Description> _description;
};

// The scene that the world starts with is listed under an empty name, so a `Single` load removes
// it like any other.
Scenes::Scenes() : _loaded{{World::Current().activeScene, ""}} {}

void Scenes::Register(std::string name, Build build) {
  const auto known = std::ranges::find(_registered, name, &Registered::name);
  // A known name keeps its place, so its build index stays the same.
  if (known != _registered.end())
    known->build = std::move(build);
  else
    _registered.push_back({std::move(name), std::move(build)});
}

bool Scenes::Has(std::string_view name) const {
  // The file is read in full just to see whether it exists, so the cheaper checks come first.
  return name == kEmptyScene || std::ranges::count(_registered, name, &Registered::name) ||
         ReadStored(name);
}

std::string Scenes::NameAt(int buildIndex) const {
  return buildIndex >= 0 && buildIndex < std::ssize(_registered) ? _registered[buildIndex].name
                                                                 : "";
}

std::shared_ptr<AsyncOperation> Scenes::LoadAsync(std::string name, LoadSceneMode mode) {
  return _world.Service<Loader>().Start<SceneLoad>(std::move(name), mode, false);
}

void Scenes::Load(std::string name, LoadSceneMode mode) {
  // Nothing is loaded within this call. The priority puts the load at the front when the loader
  // next runs, and both stages then happen in one step.
  _world.Service<Loader>().Start<SceneLoad>(std::move(name), mode, true)->priority = INT32_MAX;
}

bool Scenes::Unload(std::string_view name) {
  const auto scene = std::ranges::find(_loaded, name, &Scene::name);
  if (scene == _loaded.end()) return false;
  Remove(*scene);
  return true;
}

bool Scenes::IsLoaded(std::string_view name) const {
  return std::ranges::count(_loaded, name, &Scene::name);
}

Scene Scenes::Active() const {
  const auto scene = std::ranges::find(_loaded, _world.activeScene, &Scene::handle);
  // While a `Single` load removes the old scenes, the new handle is active but not yet listed, so
  // a handler of `Unloaded` gets a scene without its name here.
  return scene == _loaded.end() ? Scene{_world.activeScene} : *scene;
}

bool Scenes::SetActive(std::string_view name) {
  const auto scene = std::ranges::find(_loaded, name, &Scene::name);
  if (scene != _loaded.end()) _world.activeScene = scene->handle;
  return scene != _loaded.end();
}

// A file that does not parse fails the load even if a build function is registered. The empty
// scene needs neither source and gives an empty description.
Expected<Scenes::Description> Scenes::Describe(std::string_view name) const {
  Description description;
  const auto registered = std::ranges::find(_registered, name, &Registered::name);
  if (registered != _registered.end()) description.build = registered->build;
  if (const auto text = ReadStored(name)) {
    auto stored = Json::Parse(*text);
    if (!stored) return Failure("Cannot load {}: {}", FileOf(name), stored.error());
    description.stored = std::move(*stored);
  } else if (registered == _registered.end() && name != kEmptyScene) {
    return Failure("There is no scene \"{}\"", name);
  }
  return description;
}

void Scenes::Activate(std::string name, const Description& description, LoadSceneMode mode) {
  const Scene scene{++_lastHandle, std::move(name)};
  // Must come before the removals. Were an old scene still active, `Remove` would list a new empty
  // scene after taking the last one, and the loop below would never end.
  const int activeBefore = std::exchange(_world.activeScene, scene.handle);
  if (mode == LoadSceneMode::Single) {
    while (!_loaded.empty()) Remove(_loaded.back());
  }
  _loaded.push_back(scene);

  SceneObject& holder = _world.Create(scene.name, false);
  if (description.build) Guarded(scene.name, [&] { description.build(holder); });
  std::vector<Problem> problems;
  // Comes after the build function, so the stored data is read into what that has made. Problems
  // are logged and do not stop the scene.
  if (description.stored) ReadObject(holder, *description.stored, problems);
  for (const Problem& problem : problems)
    Log::Error("{}: {}: {}", FileOf(scene.name), problem.path, problem.message);
  Assemble(holder);

  // The new scene was active only while its objects were made: if 1 was active and 2 is added, 2
  // is active up to here and then 1 again.
  if (mode == LoadSceneMode::Additive) _world.activeScene = activeBefore;
  // The children must leave the holder first, or they would be destroyed with it.
  holder.ReleaseChildren();
  holder.DestroyNow();
  Loaded.RaiseGuarded("A loaded scene", scene, mode);
}

// Takes the scene by value, because callers pass an element of `_loaded`, which the erasing below
// moves or destroys.
void Scenes::Remove(Scene scene) {
  std::erase_if(_loaded, [&](const Scene& loaded) { return loaded.handle == scene.handle; });
  if (_world.activeScene == scene.handle) {
    // Keeps a listed scene for the world to have active, even after the last one goes.
    if (_loaded.empty()) _loaded.push_back({++_lastHandle, ""});
    _world.activeScene = _loaded.front().handle;
  }
  for (SceneObject* root : _world.Roots()) {
    // Compares handles, not names, so a second scene loaded under the same name keeps its objects.
    if (root->Scene() == scene.handle) root->DestroyNow();
  }
  Unloaded.RaiseGuarded("An unloaded scene", scene);
}

}  // namespace engine
