#pragma once

#include "garage/chests/opening/chest_opening_view.h"
#include "metagame/records/fwd.h"

// The opening view with the battle pack's own crate.
class BattlePackWindow final : public ChestOpeningView {
 public:
  // Has the manager pay and open the pack, and shows the opening. Nothing is shown if the manager
  // does not send the request.
  void OpenBattlePack();
  // Lays the rewards out in the view itself.
  void ShowRewards() { Run(AnimateCards()); }
  void SkipAnimation() override;

 private:
  void OnCreated() override;
  void OnOpened(const HandlerResponses::BattlePackRewards& reply);
};
