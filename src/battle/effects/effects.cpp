/*
 * Effects are copies of stored templates, and callers get a pointer to the copy's root. Play
 * leaves the copy in the world with its end already arranged, while Attach hangs it on a parent
 * and leaves the end to Release. Both pass the copy through Dress, which applies the caller's
 * scale and tint.
 */
#include "battle/effects/effects.h"

#include "battle/audio/voices.h"
#include "battle/effects/effect_behaviours.h"
#include "engine/graphics/particle_system.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"

namespace Effects {
namespace {

// Longer than any particle of the shipped effects lives.
constexpr float kFadeOut = 3;

SceneObject* Dress(SceneObject& effect, const Look& look) {
  effect.SetLocalScale(effect.LocalScale() * look.scale);
  if (!look.tint) return &effect;
  // Inactive children are tinted too, or a part switched on later would show in its untinted
  // colour.
  for (Renderer* renderer : effect.GetComponentsInChildren<Renderer>(Search::IncludeInactive)) {
    Material& material = renderer->OwnMaterial();
    material.SetColor(material.GetColor() * *look.tint);
  }
  return &effect;
}

}  // namespace

SceneObject* Play(const Asset<ObjectTemplate>& effect, Vector3 position, Look look) {
  const auto stored = effect.Get();
  if (!stored) return nullptr;
  SceneObject& shown = Instantiate(stored->Root(), position, {});
  // A template that carries AutoDestroySelf sets its own lifetime, so the general limit is left
  // out for it.
  if (!shown.GetComponent<AutoDestroySelf>()) shown.Destroy(kFadeOut);
  return Dress(shown, look);
}

SceneObject* Attach(const Asset<ObjectTemplate>& effect, SceneObject& parent, Look look) {
  const auto stored = effect.Get();
  return stored ? Dress(Instantiate(stored->Root(), &parent), look) : nullptr;
}

// Meshes and sounds stop at once, but particles already in the air get kFadeOut seconds before the
// object goes.
void Release(SceneObject* effect) {
  if (!effect) return;
  constexpr Search kAll = Search::IncludeInactive;
  for (ParticleSystem* system : effect->GetComponentsInChildren<ParticleSystem>(kAll)) {
    // Otherwise a system that is enabled again during the fade would start anew.
    system->playOnEnable = false;
    system->Stop(ParticleSystem::Children::Not);
  }
  for (MeshRenderer* mesh : effect->GetComponentsInChildren<MeshRenderer>(kAll))
    mesh->SetEnabled(false);
  for (AudioSource* sound : effect->GetComponentsInChildren<AudioSource>(kAll))
    sound->SetEnabled(false);
  effect->Destroy(kFadeOut);
}

void Stretch(SceneObject& effect, Vector3 from, Vector3 to) {
  effect.SetPosition(from);
  effect.LookAt(to);
  // Only z is replaced, so the width set by Dress survives: points 12 apart give a z scale of 12.
  // The lower limit keeps the scale from reaching zero.
  effect.SetLocalScale({Vector2(effect.LocalScale()), std::max(glm::distance(from, to), 0.01f)});
}

void Sound(std::string_view name, Vector3 position, float volume) {
  const Framework::AudioClipInfo clip(fmt::format("audio/battle/{}", name), volume,
                                      "audio/battle/mixer:Effects");
  Service<Voices>().Play(clip, position);
}

}  // namespace Effects
