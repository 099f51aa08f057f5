// The layers and tags of a battle's scene objects.
#pragma once

#include <string_view>

namespace Layers {

inline constexpr int Default = 0;  // Also the ground, which tanks never touch.
inline constexpr int IgnoreRaycast = 2;
inline constexpr int UI = 5;
inline constexpr int Tank = 8;
inline constexpr int IgnoreTank = 10;  // Wrecks: they collide with nothing.
inline constexpr int Trigger = 11;     // Items, areas and map events that a tank drives into.
inline constexpr int ShortWall = 19;   // Stops tanks, but no shots.
inline constexpr int Wall = 20;
inline constexpr int ExplodingTank = 21;

constexpr int Mask(auto... layers) { return ((1 << layers) | ...); }

inline constexpr int StopsTanks = Mask(Tank, ShortWall, Wall);
inline constexpr int StopsShots = ~Mask(IgnoreRaycast, UI, IgnoreTank, ShortWall, ExplodingTank);
inline constexpr int StopsCamera = ~Mask(IgnoreRaycast, UI, Tank, IgnoreTank, ExplodingTank);
inline constexpr int StopsLoot = Mask(Default, ShortWall, Wall);

}  // namespace Layers

namespace Tags {

inline constexpr std::string_view TankChassis = "GameplayTankChassis";
inline constexpr std::string_view ConquestController = "ConquestController";

}  // namespace Tags
