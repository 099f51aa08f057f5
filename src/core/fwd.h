// Included by every header above the engine, directly or through another.
#pragma once

#include <memory>

#include "engine/fwd.h"

// The engine's words are the game's vocabulary: `Ref`, `Event`, `Routine`, `Vector3`.
using namespace engine;

class UniqueId;

namespace Framework {
template <class T = void>
class Task;
template <class T = void>
using TaskPtr = std::shared_ptr<Task<T>>;
}  // namespace Framework

using Framework::TaskPtr;
