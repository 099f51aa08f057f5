// The requests of `ChestOpeningPopUp`: starting to unlock a chest, and opening it.
#include "app/menus/claim.h"
#include "app/requests/chests.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/store.h"
#include "core/analytics/events/commerce/chests.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/progression.h"
#include "core/analytics/events/tutorial.h"
#include "data/chests/chest_data.h"
#include "data/chests/user_chest_slots.h"
#include "data/missions/new_mission_data.h"
#include "events/missions/missions_manager.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/chests/slots/chest_opening_pop_up.h"
#include "garage/chests/slots/chests_controller.h"
#include "metagame/records/user/owned.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screens/keys.h"
#include "ui/widgets/motion/feedback.h"

namespace {

using RewardsPtr = std::shared_ptr<HandlerResponses::ChestRewards>;
using SlotPtr = std::shared_ptr<HandlerResponses::UserChestSlot>;

// All requests about chest slots share this name, so only one of them runs at a time.
constexpr char kSlotClaim[] = "chest slot";

// Brings the profile and the analytics up to date after a chest has been opened. A `price` means
// that the player paid to open it early; without one no currency is taken. With 100 hard currency
// and a price of 30, the change is logged as -30 and the balance is set to 70 before the rewards
// are added.
void BookOpenedChest(int slot, const Def<ChestData>& chest, int secondsLeft,
                     std::optional<int> price, const HandlerResponses::ChestRewards& rewards) {
  User::LocalProfile& player = App::UserProfile();
  if (price) {
    Analytics::ChangeCurrencyAnalytics(Currency::Hard, -*price, "UseHardOpenChest");
    player.SetHardCurrency(player.HardCurrency() - *price);
    Analytics::SendXspeedThinkingLogEvent("xspeedForChest", {}, {}, "hard", *price);
    Analytics::BuyOpenChest(chest, secondsLeft, *price, true);
  }
  player.Reward(rewards, price ? "OpenBattleGetChestReward" : "");
  // A null record marks the slot as empty.
  player.ChestSlots().UpdateChestSlot(slot, nullptr);
  Analytics::OpenChest(chest, secondsLeft, rewards);
  App::MissionsManager().UpDateNewMissionProgress(NewMissionType::NEWOPENCHEST, 0);
}

}  // namespace

// The name of the claim is shared, so this is also true while a request about another slot is
// running.
bool ChestOpeningPopUp::IsBusy() const { return App::IsClaiming(kSlotClaim); }

void ChestOpeningPopUp::StartOpeningChest() {
  if (!Held() || IsBusy()) return;
  // The tutorial chest is not unlocked over time: it goes straight to the claim.
  if (_isTutorial) return ClaimChest();
  ui::Sounds().PlaySideBarButtons();
  const int slot = _slotClicked;
  // Sets the pop-up up again from the slot, after success and after failure alike. If the chest
  // has been let go in the meantime, there is nothing to show.
  const auto showAgain = [this, slot] {
    if (_slotData) Init(slot, false, false);
  };
  _actionBlocker->SetActive(true);
  App::Claim<SlotPtr>(this, {.id = kSlotClaim,
                             .forbidDismiss = true,
                             .request = [slot] { return App::StartOpeningChest(slot); },
                             .pay =
                                 [slot, chest = _slotData](const SlotPtr& record) {
                                   App::UserProfile().ChestSlots().UpdateChestSlot(
                                       slot, std::make_shared<HeldChest>(*record));
                                   Analytics::StartedOpeningChest(chest);
                                 },
                             .reveal =
                                 [this, showAgain](const SlotPtr&) {
                                   showAgain();
                                   _flash->Flash();
                                 },
                             .failed =
                                 [showAgain] {
                                   showAgain();
                                   // The server may have started the unlocking although its answer
                                   // was lost.
                                   App::Get<ChestsController>().UpdateChestSlots();
                                 }});
}

void ChestOpeningPopUp::BuyChest() {
  if (!Held() || IsBusy()) return;
  ui::Sounds().PlayDiamondsBuySpendButton();
  // The tutorial chest costs nothing: the purchase is logged with price 0, and neither the balance
  // nor the store is asked.
  if (_isTutorial) {
    Analytics::BuyOpenChest(_slotData, TimeLeft().TotalSeconds(), 0, true);
    return OpenTutorialChest(TruncateToInt(TimeLeft().TotalSeconds()));
  }
  if (App::UserProfile().HardCurrency() < _priceValue)
    return App::ShowShortage(Currency::Hard, _priceValue, "ChestOpeningPopUp");
  // The question leaves time for things to change, so the slot and the price are fixed now. The
  // answer counts only if the pop-up still exists and still holds a chest in that slot.
  App::Store().ConfirmPurchase(
      LocalizationKey("purchase.openNow").GetLocalized(_slotData->Title()), _priceValue,
      Currency::Hard, [self = Ref(this), slot = _slotClicked, price = _priceValue] {
        if (!self || !self->Held() || self->_slotClicked != slot) return;
        // The chest may have finished unlocking while the player was being asked.
        self->OpenOnServer(self->_mode == Mode::Ready ? std::nullopt : std::optional(price));
      });
}

// Opens a chest without payment. The tutorial chest is opened locally, with no seconds left; any
// other goes through the server.
void ChestOpeningPopUp::ClaimChest() {
  if (!Held() || IsBusy()) return;
  ui::Sounds().PlaySideBarButtons();
  Analytics::TutorialPeriodClianChest();
  _isTutorial ? OpenTutorialChest(0) : OpenOnServer(std::nullopt);
}

void ChestOpeningPopUp::OpenTutorialChest(int secondsLeft) {
  // The chest is taken out of the pop-up before it closes, and the local copy is what the view
  // receives.
  const Def<ChestData> chest = std::exchange(_slotData, nullptr);
  Close();
  // The view is opened first, and only then are the profile's tutorial handler called and the slot
  // emptied.
  ui::Get<ChestOpeningView>()->ShowChestView(chest, true, true);
  App::UserProfile().TutorialChestOpenHandler(secondsLeft);
  App::UserProfile().ChestSlots().UpdateChestSlot(_slotClicked, nullptr);
}

// Without a `price` the chest is opened as already unlocked, with one it is opened early for that
// amount. Both ways share the booking, the reveal and the handling of a failure.
void ChestOpeningPopUp::OpenOnServer(std::optional<int> price) {
  // Asked again because another claim may have started while the purchase was being confirmed.
  if (IsBusy()) return;
  // The time left matters only for a paid opening, and is cut to whole seconds: 59.9 becomes 59.
  // It is read now, so the analytics get the time at the request, not at the answer.
  const int slot = _slotClicked, seconds = price ? TruncateToInt(TimeLeft().TotalSeconds()) : 0;
  // `close` clears `_slotData`, so the callbacks need this copy to name the chest afterwards.
  const Def<ChestData> chest = _slotData;
  const auto close = [this] {
    // The chest is let go before closing, so callbacks that test for it find nothing to act on.
    _slotData = nullptr;
    _actionBlocker->SetActive(false);
    Close();
  };
  _actionBlocker->SetActive(true);
  App::Claim<RewardsPtr>(
      this,
      {.id = kSlotClaim,
       .forbidDismiss = true,
       .request =
           [=] { return price ? App::OpenChestEarlier(slot, *price) : App::OpenChest(slot); },
       .pay = [=](const RewardsPtr& won) { BookOpenedChest(slot, chest, seconds, price, *won); },
       .reveal =
           [=](const RewardsPtr& won) {
             close();
             // The crate in the slot opens, and then the view gets the rewards.
             ui::Get<ChestOpeningView>()->ShowChestView(chest, true, true);
             App::UserProfile().ChestOpenedHandler(slot, *won);
           },
       .failed =
           [=] {
             close();
             ui::Get<ChestOpeningView>()->Failed(true);
             // Only a paid attempt is logged as a failed purchase. `BookOpenedChest` is not called
             // on this path, so the price is not taken from the local balance.
             if (price) Analytics::BuyOpenChest(chest, seconds, *price, false);
           }});
}
