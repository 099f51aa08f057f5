#pragma once

#include "app/managers.h"
#include "core/definitions/def.h"
#include "data/fwd.h"

// Would offer a small pack for the player's military rank to those who have never paid, each pack
// once. No rank has such a pack at present, so it only looks.
class SmallRankOffersController final : public Component {
 public:
  static constexpr bool unlocked = false;

  void Show();
  // The pack of the player's rank; none.
  static Def<PackItemData> GetPackItemData() { return nullptr; }
  static bool CanPopup(const Def<PackItemData>& pack);

 private:
  void OnCreated() override;
};
