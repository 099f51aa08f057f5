#pragma once

#include "app/managers.h"

// The tower of fortune.
class TowerOfFortuneManager final : public Component {};

namespace App {

inline ::TowerOfFortuneManager& TowerOfFortuneManager() { return Get<::TowerOfFortuneManager>(); }
void RefreshTowerOfFortuneMetadata();

}  // namespace App
