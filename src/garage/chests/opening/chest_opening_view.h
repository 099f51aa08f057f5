// The full-screen view in which chests are opened. See docs/chests.md.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/fwd.h"
#include "metagame/records/common/chest_rewards.h"
#include "ui/window.h"

// Shows a crate opening on the garage's chest stand, and then hands the rewards to the reveal popup.
// It only shows: the caller has asked the server and paid the player. It closes itself after the
// last reveal.
class ChestOpeningView : public GameScreen::Window {
 public:
  using ChestRewards = HandlerResponses::ChestRewards;

  Event<> EventOpenView, EventCloseView;
  // Called before each further chest or page. Whoever sets it also clears it.
  std::function<void()> EventOpenNextChest;

  // Starts an opening. With `skillAll` there is no crate, and the cards appear face up. The rewards
  // may be given before or after this call.
  void ShowChestView(const Def<ChestData>& slotData, bool appendWindow = true,
                     bool skillAll = false);
  // `techTreePoints` replaces the record's own.
  void ShowRewards(ChestRewards rewards, int techTreePoints);
  // Both of the above, without a crate.
  void ShowChestOpeningWithChestData(ChestRewards rewards, const Def<ChestData>& chestData,
                                     bool appendWindow = true);
  // Opens each chest in turn, with the crate of its `chestId`.
  void ShowMultipleChestsView(std::vector<ChestRewards> chestRewardsList);
  // The same for a list whose first chest the caller shows itself.
  void SetMultipleChests(std::vector<ChestRewards> chestRewardsList);
  void ShowNextChest();
  // Lays the rewards out in the view itself, without a crate and without the reveal popup.
  void ShowPassportRewards();

  // Closes the view after a failed request.
  void Failed(bool showMessage);
  void CloseView();
};
