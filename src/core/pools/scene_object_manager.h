#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

namespace Framework {

// Makes and destroys scene objects for code that does not care whether they are pooled.
class ISceneObjectManager {
 public:
  virtual ~ISceneObjectManager() = default;

  virtual SceneObject& Instantiate(const SceneObject& source, Vector3 position,
                                   Quaternion rotation) = 0;
  // An object that is gone already is ignored.
  virtual void Destroy(const Ref<SceneObject>& object, float delay) = 0;
  virtual void DestroyImmediate(const Ref<SceneObject>& object) = 0;

  // Where the source stands.
  SceneObject& Instantiate(const SceneObject& source) {
    return Instantiate(source, source.Position(), source.Rotation());
  }
  // Answers with the copy's component of the same class.
  template <std::derived_from<Component> T, class... Where>
  T& Instantiate(const T& source, Where... where) {
    return *Instantiate(source.Object(), where...).template GetComponent<T>();
  }
};

// The engine's own way.
class DefaultSceneObjectManager : public ISceneObjectManager {
 public:
  using ISceneObjectManager::Instantiate;
  SceneObject& Instantiate(const SceneObject& source, Vector3 position,
                           Quaternion rotation) override;
  void Destroy(const Ref<SceneObject>& object, float delay) override;
  void DestroyImmediate(const Ref<SceneObject>& object) override;
};

namespace SceneObjectManager {
ISceneObjectManager& Default();
}

// Puts every copy below one parent.
class AutoParentObjectManager final : public DefaultSceneObjectManager {
 public:
  explicit AutoParentObjectManager(Ref<SceneObject> parent) : _parent(std::move(parent)) {}

  using ISceneObjectManager::Instantiate;
  SceneObject& Instantiate(const SceneObject& source, Vector3 position,
                           Quaternion rotation) override;

 private:
  Ref<SceneObject> _parent;
};

}  // namespace Framework

namespace ZRV::Core {
using Framework::ISceneObjectManager;
namespace SceneObjectManager = Framework::SceneObjectManager;
}  // namespace ZRV::Core
