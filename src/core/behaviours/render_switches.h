// Components that set up how a scene is drawn.
#pragma once

#include "core/fwd.h"
#include "engine/graphics/renderer.h"

// Sets floats of a material whenever it is enabled.
class ShaderDataController final : public Component {
  struct MaterialKV {
    std::string name;
    float value = 0;
    FIELDS(name, value)
  };
  struct Materials {
    Asset<Material> material;
    std::vector<MaterialKV> materialKVs;
    FIELDS(material, materialKVs)
  };

  void OnEnabled() override;

  Materials materials;
  FIELDS(materials)
};

class RendererToggle final : public Component {
 public:
  void SetState(bool active);

 private:
  std::vector<Link<Renderer>> _renderers;
  FIELDS(_renderers)
};

// Merges the meshes below each of the objects in the first frame.
class RuntimeBatching final : public Component {
  void OnStart() override;

  std::vector<Link<SceneObject>> groupParents;
  FIELDS(groupParents)
};

// The device's quality level as scenes see it; a service that the application keeps up to date.
class QualityLevel {
 public:
  int CurrentLevelNumber() const { return _level; }
  void SetLevelNumber(int level);

  Event<> LevelChanged;

 private:
  int _level = 2;
};

// Keeps its object active on the listed quality levels only.
class ActivateByQuality final : public Component {
  void OnStart() override;
  void Apply();

  std::vector<int> _levelsToActivate;
  FIELDS(_levelsToActivate)
};
