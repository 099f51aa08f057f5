/*
 * Draws the store's free item and claims it, and holds the pointing hand that this row shares with
 * the video row. Setup reads the current item from FreeItemManager and shows it either as open or
 * as taken with a countdown. A tap is checked for an expired item and for room, and then becomes a
 * request with separate steps for booking, revealing and failure. The manager does the booking,
 * while the row shows the result as the contents of a chest.
 */
#include "commerce/store/free/free_list_item.h"

#include "app/catalogue.h"
#include "app/menus/claim.h"
#include "app/overlays.h"
#include "app/requests/chests.h"
#include "app/requests/rewards.h"
#include "commerce/store/free/free_item_contents.h"
#include "commerce/store/free_item_manager.h"
#include "commerce/store/window/store_window.h"
#include "core/text/amount_texts.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/missions/new_mission_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/log.h"
#include "engine/world/component_class.h"
#include "events/missions/missions_manager.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/rewards/items/obtain_item_data.h"
#include "garage/rewards/items/reward_looks.h"
#include "metagame/records/store/free_items.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/wiring.h"

namespace {

// ClaimItem starts the claim under this id and Setup asks for it by the same id, so both must use
// this constant.
constexpr char kFreeItemClaim[] = "store free item";

// Any type other than ammo, powerUp and hard is treated as soft currency. A subtype that the
// catalogue does not know leads to a reward without data, which Setup logs.
ObtainEntry FreeRewardOf(const HandlerResponses::StoreFreeItem& item) {
  const Catalogue& catalogue = Catalogue::Current();
  if (item.type == "ammo") return ObtainAmmoData(catalogue.ammo.Get(item.subtype), item.amount);
  if (item.type == "powerUp")
    return ObtainPowerUpCardData(catalogue.powerUpCards.Get(item.subtype), item.amount);
  return CommonData(item.type == "hard" ? ItemType::HardCurrency : ItemType::SoftCurrency,
                    item.amount);
}

}  // namespace

REGISTER_COMPONENT(FreeListItem);

void MissionHintItem::OnEnabled() {
  _missionHandPanel->SetActive(false);
  Start(ActiveMissionHandPanel());
}

Routine MissionHintItem::ActiveMissionHandPanel() {
  co_await Seconds(1);
  // The flag is looked up after the pause, so a request made within the first second of the row's
  // showing still counts.
  bool* asked = MissionTipFlag();
  // Reading the flag also clears it, so one request shows the hand once and not at each later
  // opening of the row.
  if (!asked || !std::exchange(*asked, false)) co_return;
  _missionHandPanel->SetActive(true);
  co_await Seconds(5);
  _missionHandPanel->SetActive(false);
}

void FreeListItem::Wire(Wiring& w) { w.Click(_buttonCanReceive, &FreeListItem::ClaimItem); }

bool* FreeListItem::MissionTipFlag() const {
  const auto store = ui::Find<StoreWindow>();
  return store ? &store->FreeChestMissionTipAcice : nullptr;
}

// The store sets its rows up again after each refresh of the item.
void FreeListItem::Setup() {
  const auto item = App::FreeItemManager().FreeItem();
  if (!item) return;
  const RewardItemData reward = FreeRewardOf(*item).AsItem();
  if (!reward.Data() && !item->subtype.IsEmpty())
    Log::Warning("[FreeListItem] Setup {} {} not exists.", item->type, item->subtype.ToString());
  _itemImage->SetSprite(item->type == "soft"   ? Asset<Sprite>("sprites/rewards/coins")
                        : item->type == "hard" ? Asset<Sprite>("sprites/rewards/gems")
                                               : Rewards::PictureOf(reward));
  _itemName->SetText(Rewards::TitleOf(reward));
  // Rewards with data are counted as pieces, so 20 shells read "x20", while a reward without data
  // shows the bare number.
  _amountText->SetText((reward.Data() ? "x" : "") + Utils::FormatNumber(item->amount));
  claimCountText->SetText(
      LocalizationKey("store.claimedToday")
          .GetLocalized(item->claimCount, App::UserProfileData().FreeItemCountPerDay()));

  _itemImage->SetColor(Color::White().WithAlpha(item->claimed ? 0.4f : 1));
  _rays->SetActive(!item->claimed);
  _redDot->Show(App::FreeItemManager().HasUnclaimedFreeItem());
  _buttonCanReceive->SetActive(!item->claimed);
  // Setup can run again while a claim is under way. The button then stays blocked instead of being
  // enabled for a second request.
  _buttonCanReceive->SetInteractable(!App::IsClaiming(kFreeItemClaim));
  _timeObj->SetActive(item->claimed);
  _refreshTime->CountTo(item->refreshedAt);
}

void FreeListItem::ShowBoxAni(const HandlerResponses::StoreFreeItem& item) {
  ui::Get<ChestOpeningView>()->ShowMultipleChestsView({ContentsOfFreeItem(item)});
}

void FreeListItem::ClaimItem() {
  const auto item = App::FreeItemManager().FreeItem();
  if (!item || item->claimed) return;
  // The server has already replaced this item, so a claim would pay the new one.
  if (App::FreeItemManager().HasExpired()) return App::FreeItemManager().Refresh();
  // Checked before the request, because once the server has granted the item, the whole amount is
  // booked without regard to the limit.
  if (!App::FreeItemManager().CanStore(*item))
    return App::ShowErrorMessage(LocalizationKey("store.noSpace").GetLocalized());

  ui::Sounds().PlayRewardSound();
  // Uses the captured item and not the row, so it needs no `this`. Claim comes before Refresh,
  // which may replace the current item.
  const auto pay = [item](bool) {
    App::MissionsManager().UpDateNewMissionProgress(NewMissionType::NEWFREECLAIMCHEST, 0);
    App::FreeItemManager().Claim(item);
    App::GetInventory();
    App::FreeItemManager().Refresh();
  };
  // Shows the item that was tapped. The manager may hold a different one by now, since `pay` asks
  // for a refresh.
  const auto reveal = [this, item](bool) {
    Setup();
    ShowBoxAni(*item);
  };
  // No valid answer does not prove that the server refused, so the manager is asked to compare its
  // state with the server's.
  const auto failed = [this] {
    App::ShowErrorMessage(LocalizationKey("store.claimFailed").GetLocalized());
    Setup();
    App::FreeItemManager().CheckFailedClaim();
  };
  App::Claim<bool>(this, {.id = kFreeItemClaim,
                          .button = _buttonCanReceive,
                          .request = [] { return App::ClaimStoreFreeItem(); },
                          .pay = pay,
                          .reveal = reveal,
                          .failed = failed});
}
