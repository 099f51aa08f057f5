/*
 * Plays a card's optional sound and effect at a point or on an object; the two are independent, so
 * a null result does not mean that nothing was heard.
 */
#include "battle/powerups/card_effect.h"

#include "engine/world/scene_object.h"

SceneObject* CardEffect::PlayAt(Vector3 position) const {
  if (!sound.empty()) Effects::Sound(sound, position);
  return effect ? Effects::Play(effect, position + offset, {scale, tint}) : nullptr;
}

SceneObject* CardEffect::AttachTo(SceneObject& parent) const {
  if (!sound.empty()) Effects::Sound(sound, parent.Position());
  SceneObject* attached = effect ? Effects::Attach(effect, parent, {scale, tint}) : nullptr;
  if (attached) attached->SetLocalPosition(offset);
  return attached;
}
