/*
 * Each component here carries its authored fields into the engine: floats into a material, a
 * switch into renderers, groups into static batching, and the quality level into an object's
 * active state. `SetLevelNumber` feeds the last of these through the `LevelChanged` event.
 */
#include "core/behaviours/render_switches.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(ShaderDataController);
REGISTER_COMPONENT(RendererToggle);
REGISTER_COMPONENT(RuntimeBatching);
REGISTER_COMPONENT(ActivateByQuality);

void ShaderDataController::OnEnabled() {
  const auto material = materials.material.Get();
  for (const auto& [name, value] : materials.materialKVs) {
    if (material && !name.empty()) material->SetFloat(name, value);
  }
}

void RendererToggle::SetState(bool active) {
  for (const auto& renderer : _renderers) {
    if (renderer) renderer->SetEnabled(active);
  }
}

void RuntimeBatching::OnStart() {
  for (const auto& parent : groupParents) {
    if (parent) CombineStatic(*parent);
  }
}

void QualityLevel::SetLevelNumber(int level) {
  // The new number is stored before the event goes out, so handlers already read it.
  if (std::exchange(_level, level) != level) LevelChanged.Raise();
}

void ActivateByQuality::OnStart() {
  Service<QualityLevel>().LevelChanged.Bind(this, &ActivateByQuality::Apply);
  // The event tells of later changes only, so the present level is applied here.
  Apply();
}

void ActivateByQuality::Apply() {
  SetActive(std::ranges::count(_levelsToActivate, Service<QualityLevel>().CurrentLevelNumber()) >
            0);
}
