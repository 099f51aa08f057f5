#pragma once

#include <functional>
#include <optional>
#include <string>

#include "core/fwd.h"

// Stands in for the three sign-in services while the game plays with the local server. A sheet that
// says so asks for a name, which becomes the identity, and the local server takes it on trust.
namespace LocalSignIn {

enum class Network { Facebook, GooglePlay, Apple };

// Gives the current world these services. Call it before the first connect.
void Install();

}  // namespace LocalSignIn
