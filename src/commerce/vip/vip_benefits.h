// The pieces that all VIP windows share.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/time/date_time.h"
#include "ui/kit/reward_tile.h"
#include "ui/widget.h"

// "+25%" for 1.25. Halves go to the even number.
std::string VipBonusText(float multiplier);
// The chest of the level's daily box; none if it names no chest.
Def<ChestData> DailyChestOf(const VipLevelData& level);
// The first midnight after `date`, in the player's time zone.
DateTime EndOfLocalDay(DateTime date);
// Whether that midnight has passed. True for an unset date.
bool IsNewLocalDaySince(DateTime date);

// The four bonuses of a VIP level. When it is switched on, it shows those of the player's level.
class PremiumRewardsFill final : public ui::Widget {
 public:
  // From now on it shows this level.
  void Show(const Def<VipLevelData>& level);

 private:
  void OnEnabled() override;
  void Fill(const VipLevelData& level);

  Def<VipLevelData> _level;
  Ref<Text> _battleReward, _upgradeSpeed, _chestSpeed, _customTime;
  FIELDS(_battleReward, _upgradeSpeed, _chestSpeed, _customTime)
};

// What a level's daily box holds, as a row of tiles.
class VipBoxContents final : public ui::Widget {
 public:
  // With `inFull`, it also shows the range of the coins and the score.
  void Show(const VipLevelData& level, bool inFull);

 private:
  void Defaults() override { _tiles.resize(7); }

  std::vector<Ref<ui::RewardTile>> _tiles;
  FIELDS(_tiles)
};

// The buttons that lead to what members get: the daily box, the tanks and the drones.
class VipShortcuts final : public ui::Widget {
 public:
  static void SeeVipChestReward();
  static void GoToTankStoreWindow();
  // Selects the drone that is free for members.
  static void GoToDroneStoreWindow();
  // None if the content has no such drone.
  static Def<DronePowerUpData> VipFreeDrone();

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;

  Ref<Button> _box, _tanks, _drones;
  FIELDS(_box, _tanks, _drones)
};
