#pragma once

#include <optional>
#include <string>

#include "engine/math/vectors.h"
#include "engine/world/scene_object.h"

// Where a tap would hit, and what it would press.
struct Target {
  Vector2 pixel{0};
  std::string name;
};

// A control at or below the object that a finger reaches.
std::optional<Target> Reach(SceneObject& object, std::string name);

// What the game asks a new player to press: what the tutorial points at, the hostess, a reward to
// be collected, or the answer to a question.
std::optional<Target> WhatIsAsked();
