#pragma once

#include <string_view>

#include "core/fwd.h"
#include "engine/math/color.h"

// How friend and foe are told apart in a battle.
namespace TeamsColor {

inline constexpr Color Allies{0.2f, 0.8f, 1, 1}, Enemys{1, 0.36f, 0, 1}, Normal{1, 1, 1, 1};
// For texts.
inline constexpr std::string_view AlliesHex = "47BBFF", EnemysHex = "F45050";

}  // namespace TeamsColor
