#pragma once

#include <vector>

#include "engine/world/component.h"
#include "metagame/records/common/chest_rewards.h"

namespace GameScreen {
class UIScreen;
}

// Opens several chests one after another. It lives with the garage.
class ShowMultipleChestsViewController final : public Component {
 public:
  // With `closeScreen`, the screen that is on top now is closed after the last chest.
  void ShowRewardsChestsOpening(std::vector<HandlerResponses::ChestRewards> chestRewards,
                                bool closeScreen);

 private:
  Routine CloseAfterOpening(Ref<GameScreen::UIScreen> caller);
};
