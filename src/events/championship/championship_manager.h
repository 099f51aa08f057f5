#pragma once

#include "app/managers.h"

// The championships and the bounty war.
class ChampionshipManager final : public Component {
 public:
  void RefreshChampionships();
};

namespace App {

inline ::ChampionshipManager& ChampionshipManager() { return Get<::ChampionshipManager>(); }
void RefreshChampionship();
inline void RefreshChampionshipTemp() { RefreshChampionship(); }

}  // namespace App
