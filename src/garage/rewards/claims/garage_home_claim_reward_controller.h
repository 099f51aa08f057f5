#pragma once

#include "app/managers.h"
#include "data/fwd.h"
#include "metagame/records/common/chest_rewards.h"

class PackItem;

// Claims and shows the steps of the victory gift and of the kill task, and shows the contents of a
// bought rank offer. It does one of these at a time, and lives with the garage.
class GarageHomeClaimRewardController final : public Component {
 public:
  using ChestContents = std::vector<HandlerResponses::ChestRewards>;

  // While this is true, no other claim starts and no queued popup is presented.
  bool ReceivingNoviceReward() const { return _receivingNoviceReward; }

  // Claims the first step that has been reached, or all of them.
  void TryClaimNoviceReward(bool claimAll);
  void TryClaimKillReward();
  // With `newTank` it also presents the pack's tank.
  void DeliverPackItemDataRewards(const PackItem& pack, bool newTank);

  // Puts rewards that have been booked into the reveal popup, but does not open it.
  static void ShowRewards(const std::optional<LocalAnnex>& rewards,
                          const ChestContents& chestRewards);
  // The index in `App::EventContent()`, or -1.
  static int FindEventContentIndex(UniqueId eid);

 private:
  struct Receiving;

  Routine ClaimNoviceRewardTask(int id);
  Routine ClaimAllNoviceRewardTask();
  Routine ClaimAllKillRewardTask();
  // Opens the reveal popup, and presents the tank, if there is one, when the popup has closed.
  Routine Reveal(Def<TankData> tank);
  Routine EndDelivery();

  bool _receivingNoviceReward = false;
};
