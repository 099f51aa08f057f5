// Books and shows what a purchase, a mail or a claim has delivered. Outside the menus these
// functions still book, but show nothing. See docs/rewards.md.
#pragma once

#include <span>

#include "core/tasks/task.h"
#include "data/fwd.h"
#include "metagame/records/common/chest_rewards.h"

class DailyMissionReward;
class ObtainItemData;
class PackItem;
struct ObtainedItem;

namespace App {

// Bundles (annex_display.cpp). Both book the annex and the contents of its chests at once. The task
// ends when the banners have played and the popup or the first chest is opening.
TaskPtr<> ClaimEmailAnnexRewards(const HandlerResponses::Email::Annex& annex,
                                 std::vector<HandlerResponses::ChestRewards> chestRewards = {},
                                 std::string_view reason = {});
TaskPtr<> ClaimEmailAnnexRewards(const LocalAnnex& annex,
                                 std::vector<HandlerResponses::ChestRewards> chestRewards = {},
                                 bool closeScreen = false, std::string_view reason = {});
// The showing half of the above, for a window that has booked earlier and animated in between.
TaskPtr<> ShowAnnex(const LocalAnnex& annex,
                    std::vector<HandlerResponses::ChestRewards> chestRewards);
// The same for a small reward that was collected at a tap: amounts alone pop up as a badge at
// `place`, or in the middle of the screen if the player does not see that place. Everything else
// goes to the reveal popup.
void ShowCollected(const LocalAnnex& annex,
                   std::vector<HandlerResponses::ChestRewards> chestRewards,
                   const Ref<DailyMissionReward>& place);
// Shows what the profile has booked. With `leaveStore`, closing the popup also closes the store.
void ShowObtainedItems(std::span<const ObtainedItem> items, bool leaveStore);

// Packs and chests (pack_display.cpp).
// Shows an offer's pack together with `rewards`, and books nothing.
void SetPackRewardDisplay(const HandlerResponses::Metagame::Pack& pack,
                          HandlerResponses::ChestRewards rewards = {});
struct PackAmounts {
  // Replaces the cards of `data` with these amounts.
  void ShowIn(ObtainItemData& data) const;

  int hard = 0, soft = 0, tech = 0;
};
// The gems, coins and tech points that a pack holds.
PackAmounts AmountsOf(const PackItemData& pack);
// Shows a pack that has just been bought, and returns whether there is anything to show.
bool DeliverRewardsDisplay(const PackItem& pack);

// Has the profile announce each opened chest; with `refreshdata` it first books the contents. More
// than one chest also queues a page of the reveal popup for each.
void HandleChestReward(const Def<ChestData>& chest,
                       std::span<const HandlerResponses::ChestRewards> rewards, bool refreshdata);
void HandleChestReward(const Def<ChestData>& chest, const HandlerResponses::ChestRewards& rewards,
                       bool refreshdata);
void HandleChestError();
// The first record, with the others' coins, gems, tech points, cards, customs, unlimited energy and
// ammunition added to it.
HandlerResponses::ChestRewards ChestRewardsCumulative(
    std::span<const HandlerResponses::ChestRewards> rewards);

}  // namespace App
