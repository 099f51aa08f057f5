#pragma once

#include "metagame/records/fwd.h"
#include "ui/window.h"

namespace ui {
class RewardTile;
}

// What a place among the clan's three best has brought at the end of a round of clan missions.
class LegionMissionRankRewardPopup final : public GameScreen::Window {
 public:
  // Shows a reward that has been booked.
  void SetUpReward(const LocalAnnex& annex, int rank);

 private:
  void Defaults() override { rewardItems.resize(4); }
  void Wire(Wiring& w) override;

  Ref<Text> _title, _place;
  Ref<Image> _medal;
  std::vector<Ref<ui::RewardTile>> rewardItems;
  FIELDS_AND(GameScreen::Window, _title, _place, _medal, rewardItems)
};
