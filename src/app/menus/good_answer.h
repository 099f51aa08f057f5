#pragma once

#include <functional>

#include "core/tasks/task.h"

namespace App {

// Whether a finished request has brought something to act on. Requests tell of a failure by a
// fault, or by a result that is false, null or an empty optional. `accepts` may refuse further
// results.
template <class T>
bool IsGoodAnswer(const Framework::Task<T>& request, const std::function<bool(const T&)>& accepts) {
  if (request.Exception()) return false;
  const T& answer = request.Result();
  if constexpr (std::is_same_v<T, bool> || requires { *answer; }) {
    if (!answer) return false;
  }
  return !accepts || accepts(answer);
}

}  // namespace App
