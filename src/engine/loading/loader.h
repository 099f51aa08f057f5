#pragma once

#include <vector>

#include "engine/loading/async_operation.h"
#include "engine/world/world.h"

namespace engine {

// How much of a frame loading may take: each step up doubles the pieces of work done in one.
enum class LoadPriority { Low = 0, BelowNormal = 1, Normal = 2, High = 4 };

// An operation that the loader moves on.
class Load : public AsyncOperation {
  friend class Loader;
  // Does the next piece of work; false if it only had to wait. An error fails the load.
  virtual bool Advance() = 0;
};

// Moves all loads on at the beginning of each frame; a service. A load runs to its end even if
// nobody holds it, and never ends in the call that starts it.
class Loader : public Tracked {
 public:
  Loader() { World::Current().On(Phase::Begin).Bind(this, &Loader::Run); }

  LoadPriority backgroundPriority = LoadPriority::Normal;

  template <class T, class... Args>
  std::shared_ptr<T> Start(Args&&... args) {
    auto load = std::make_shared<T>(std::forward<Args>(args)...);
    _loads.push_back(load);
    return load;
  }

 private:
  void Run();

  std::vector<std::shared_ptr<Load>> _loads;
};

}  // namespace engine
