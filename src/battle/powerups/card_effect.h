#pragma once

#include "battle/effects/effects.h"
#include "engine/fields/fields.h"

// A card template's choice of an effect and a sound; either may be left out.
struct CardEffect {
  // Null if the card has no effect.
  SceneObject* PlayAt(Vector3 position) const;
  SceneObject* AttachTo(SceneObject& parent) const;

  Asset<ObjectTemplate> effect;
  float scale = 1;
  std::optional<Color> tint;
  Vector3 offset{0};
  // A name for `Effects::Sound`.
  std::string sound;
  FIELDS(effect, scale, tint, offset, sound)
};
