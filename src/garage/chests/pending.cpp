/*
 * Registers the components of chests, check-in, social follow and battle packs, and gives their
 * methods minimal bodies. The methods without a result only run the marker `P`, and their
 * arguments go unused. The queries answer as if there were nothing to show: null, false, zero or
 * an empty time span. The server sync is the exception, as it reports success.
 */
#include "app/managers.h"
#include "engine/base/pending.h"
#include "engine/world/component_class.h"
#include "events/check_in/check_in_popup.h"
#include "events/check_in/check_in_rewards_manager.h"
#include "events/social_follow/follow_fackbook_popup.h"
#include "garage/battle_pack/battle_pack_list_item.h"
#include "garage/battle_pack/battle_pack_manager.h"
#include "garage/chests/opening/chest_delivered_by_push_controller.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/chests/opening/show_multiple_chests_view_controller.h"
#include "garage/chests/slots/chest_rewards_pop_up.h"
#include "garage/chests/slots/supply_boxes_screen.h"

// One marker for all the bodies below, so that they name the same subject.
#define P Pending("the chests")
using HandlerResponses::ChestRewards;
// Adds nothing to the plain window; it gives the registration below a type of its own.
class CheckInRewardsWindow final : public GameScreen::Window {};

REGISTER_COMPONENT(ChestOpeningView);
REGISTER_COMPONENT(ChestRewardsPopUp);
REGISTER_COMPONENT(SupplyBoxesScreen);
REGISTER_COMPONENT(BattlePackListItem);
REGISTER_COMPONENT(CheckInPopup);
REGISTER_COMPONENT(CheckInRewardsWindow);
REGISTER_COMPONENT(FollowFackbookPopup);
// These three are tied to the garage, while the battle pack manager below is tied to the
// application.
LIVES_WITH_GARAGE(ShowMultipleChestsViewController);
LIVES_WITH_GARAGE(ChestDeliveredByPushController);
LIVES_WITH_GARAGE(CheckInRewardsManager);
LIVES_WITH_APPLICATION(BattlePackManager);

void ChestOpeningView::ShowChestView(const Def<ChestData>&, bool, bool) { P; }
void ChestOpeningView::ShowRewards(ChestRewards, int) { P; }
void ChestOpeningView::ShowChestOpeningWithChestData(ChestRewards, const Def<ChestData>&, bool) { P; }
// The list is taken by value and dropped, so no chest is queued here and `ShowNextChest` has
// nothing to go on.
void ChestOpeningView::ShowMultipleChestsView(std::vector<ChestRewards>) { P; }
void ChestOpeningView::SetMultipleChests(std::vector<ChestRewards>) { P; }
void ChestOpeningView::ShowNextChest() { P; }
void ChestOpeningView::ShowPassportRewards() { P; }
void ChestOpeningView::Failed(bool) { P; }
void ChestOpeningView::CloseView() { P; }
void ShowMultipleChestsViewController::ShowRewardsChestsOpening(std::vector<ChestRewards>, bool) { P; }
// Null means that there is no current chest, so a caller has to test the result before reading it.
const HandlerResponses::ChestDeliveredByPush* ChestDeliveredByPushController::CurrentChest() const { return nullptr; }
void ChestDeliveredByPushController::HandleChestReward(const Def<PackItemData>&, int) { P; }
void ChestDeliveredByPushController::StartChestOpeningAnimation(const Def<PackItemData>&, int, bool) { P; }
void ChestDeliveredByPushController::HandleChestReward(const Def<ChestData>&, const ChestRewards&) { P; }
void ChestDeliveredByPushController::StartChestOpeningAnimation(const Def<ChestData>&, bool) { P; }
void ChestRewardsPopUp::Init(const ChestStoreListItem&) { P; }
void SupplyBoxesScreen::ViewBox(int) { P; }
void SupplyBoxesScreen::Overview() { P; }
bool BattlePackListItem::IsActive() const { return false; }
void BattlePackListItem::Setup() { P; }
bool CheckInRewardsManager::IsValid() const { return false; }
bool FollowFackbookPopup::IsNew() { return false; }
// A pack reports itself as empty and with no time left, whatever it holds.
float BattlePackManager::BattlePack::FillPercentage() const { return 0; }
TimeSpan BattlePackManager::BattlePack::GetTimeToExpire() const { return {}; }
bool BattlePackManager::HasPack() const { return false; }
bool BattlePackManager::HasLoaded() const { return false; }
// The task is complete when it is returned, so a caller that awaits it goes on with true. That
// says nothing about a pack: `HasPack` and `HasLoaded` still answer false, and have to be asked
// separately.
TaskPtr<bool> BattlePackManager::BattlePackServerSync() {
  return Framework::CompletedTask(true);
}
