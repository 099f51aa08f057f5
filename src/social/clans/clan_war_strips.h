// The strips in the top bar that tell of the clan war.
#pragma once

#include <optional>

#include "core/fwd.h"

enum class ClanWarStrip { Rewards, Join, War };

namespace App {

// Whether the strip has something to tell.
bool IsClanWarStripEnabled(ClanWarStrip strip);
// Shows only this strip below `parent`, or none. A strip is built at its first use.
void ShowClanWarStrip(SceneObject& parent, std::optional<ClanWarStrip> strip);
void ShowClanWarResultsScreen();

}  // namespace App
