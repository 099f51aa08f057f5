#pragma once

#include "events/tower_of_fortune/tower_of_fortune_data.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "ui/screens/keys.h"

// Presents what a climb to the top has brought: first each thing by itself, then the cards, the
// rarest first.
class TowerOfFortuneRewardsView final : public ChestOpeningView {
 public:
  void ShowView(const TowerOfFortuneRewardsData& rewards);
  bool ViewClosed() const { return !IsOpen(); }

  void Show() override;
};

namespace Windows {
inline const ui::Key<TowerOfFortuneRewardsView> TowerRewards{"TowerRewards"};
}
