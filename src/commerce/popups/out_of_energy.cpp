/*
 * Shows one of three groups, for unlimited, full or missing energy, and sends each button to its
 * way of getting more. ShowMain rebuilds the whole window from the profile, while ShowCounters
 * rewrites just the texts and the meter. OnFrame picks between them: it rebuilds when the profile
 * calls for another group than the visible one, and otherwise refreshes the counters. The video
 * offer also follows the ads manager's availability event, bound once in OnCreated.
 */
#include "commerce/popups/out_of_energy.h"

#include "app/catalogue.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/ads/ads_manager.h"
#include "commerce/first_pay/first_pay_window.h"
#include "commerce/offer_buttons/value_pack.h"
#include "commerce/offers/personal/first_purchase.h"
#include "commerce/offers/personal/unlimited_energy_controller.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/fule_item.h"
#include "commerce/rating/app_rater.h"
#include "commerce/store/store.h"
#include "core/analytics/events/tutorial.h"
#include "core/text/time_texts.h"
#include "data/packs/pack_item_data.h"
#include "data/rewards/ads_placement_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/text/text.h"
#include "garage/inventory/inventory_entries.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/top_bar/gas_refill.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "ui/garage_audio.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(OutOfEnergy);

namespace {

// Below this amount the countdown runs to the third point, from it on to the next one.
constexpr int kEnergyForABattle = 3;

// Depends on the rank alone and concerns the price of a refill. It is not the same as the
// profile's HasFreeEnergy, which stands for a running period of unlimited energy. Without a rank
// the refill is not free.
bool RefillIsFree() {
  const Def<RankData> rank = App::UserProfile().Rank();
  return rank && rank->FreeEnergy();
}

Def<Ads::PlacementData> EnergyAdPlacement() { return AdsManager::PlacementNamed("Energy"); }

// Find may give null, and then there is simply no offer, whereas ShowBuyUnlimitedEnergyPopup uses
// Get and relies on the controller being there. The button is therefore visible only while this
// returns true.
bool IsUnlimitedEnergyOnOffer() {
  const auto* offer = App::Find<UnlimitedEnergyController>();
  return offer && offer->IsActive();
}

}  // namespace

void OutOfEnergy::Wire(Wiring& w) {
  w.Click(_freeButton, &OutOfEnergy::BuyEnergyPack);
  w.Click(_paidButton, &OutOfEnergy::BuyEnergyPack);
  w.Click(_unlimited3HoursButton, &OutOfEnergy::BuyUnlimitedEnergy);
  w.Click(_videoButton, &OutOfEnergy::WatchAds);
  w.Click(_unlimitedEnergyItem->_button, &OutOfEnergy::ShowInventory);
  w.Click(_unlimitedEnergyOfferButton, &OutOfEnergy::ShowBuyUnlimitedEnergyPopup);
  w.Click(_getTip, &OutOfEnergy::ShowValuePackWindow);
  w.Click(_addEnenrgyGroove, &OutOfEnergy::GotoFirstPopup);
}

void OutOfEnergy::OnCreated() {
  Window::OnCreated();
  App::AdsManager().AvailabilityChanged.Bind(this, [this] { UpdateWatchAds(); });
}

void OutOfEnergy::Show() {
  Window::Show();
  UpdateRatingState();
  ShowMain();
  // The two buttons exclude each other: a player who has not paid and is within the first-pay
  // period sees the way to that offer, and everyone else sees the tip.
  const bool offered = !App::isPaying() && App::NewFirstPayIsInDurationHours();
  _getTip->SetActive(!offered);
  _addEnenrgyGroove->SetActive(offered);
}

// Activates the given group and turns the other two off in the same pass, so that two groups are
// never left visible together.
void OutOfEnergy::ShowGroup(const Ref<SceneObject>& group) {
  for (const auto& one : {_refillGroup, _fullGroup, _unlimitedGroup}) one->SetActive(one == group);
}

void OutOfEnergy::ShowMain() {
  const User::LocalProfile& player = App::UserProfile();
  // Unlimited energy is tested before a full tank, so a player who has both sees the unlimited
  // group. OnFrame tests in the same order; if the two differed, it would rebuild the window on
  // every frame.
  if (player.HasFreeEnergy()) {
    ShowUnlimitedGroup();
  } else if (player.IsEnergyFull()) {
    ShowFullGroup();
  } else {
    ShowRefillGroup();
    ShowWaysToRefill();
  }
  _freeSlot->SetActive(!player.Paying());
  _unlimitedEnergyOfferButton->SetActive(IsUnlimitedEnergyOnOffer());
  _unlimitedEnergyItem->SetCanClick(App::UserProfile().ConsumableInventory().CountByType(
                                        HandlerResponses::ConsumableType::UnlimitedEnergy) > 0);
  const Def<PackItemData> unlimited = UnlimitedPack();
  _unlimitedOffer->SetActive(unlimited && !player.HasFreeEnergy());
  if (unlimited)
    _unlimited3HoursButton->Show(App::PriceLookOf(PackItem(unlimited), Currency::Hard));
  // No real energy amount is -1, so the next ShowCounters finds a difference and writes every
  // label, even if the numbers are those of the last time.
  _shown = {-1, 0, 0, 0};
  ShowCounters();
}

void OutOfEnergy::ShowWaysToRefill() {
  const bool free = RefillIsFree();
  if (free) Analytics::MetagameTutorial23();
  const Def<PackItemData> refill = App::UserProfileData().FullEnergyPack();
  _refillDial->SetRefill(App::UserProfile().MaxEnergy());
  // The free and the paid button never show together. If the refill is not free and no pack is
  // defined, neither shows.
  _freeButton->SetActive(free);
  _freeButton->Show({});
  _paidButton->SetActive(!free && refill);
  if (refill) _paidButton->Show(App::PriceLookOf(PackItem(refill), Currency::Hard));
  _videoButton->SetInteractable(!free);
  UpdateWatchAds();
}

// Catches changes that happen while the window is open, such as the last point coming in or the
// unlimited period running out: the fitting group is then still inactive, which leads to a full
// rebuild.
void OutOfEnergy::OnFrame() {
  const User::LocalProfile& player = App::UserProfile();
  const Ref<SceneObject>& group = player.HasFreeEnergy()  ? _unlimitedGroup
                                  : player.IsEnergyFull() ? _fullGroup
                                                          : _refillGroup;
  group->ActiveSelf() ? ShowCounters() : ShowMain();
}

void OutOfEnergy::ShowCounters() {
  const User::LocalProfile& player = App::UserProfile();
  // With 1 point and _oneBar off, the wait is the time until 3 points. With 3 or more, or with
  // _oneBar on, it is the time to the next point. The label below is chosen by the same flag, so
  // text and time agree.
  const bool toNextPoint = _oneBar || player.Energy() >= kEnergyForABattle;
  const TimeSpan wait =
      toNextPoint ? player.TimeToNextEnergy() : player.GetTimeToRechargeEnergy(kEnergyForABattle);
  const TimeSpan unlimited = player.HasFreeEnergy() ? player.FreeEnergyTimeLeft() : TimeSpan();
  const decltype(_shown) now{player.Energy(), player.MaxEnergy(), wait.TotalSeconds(),
                             unlimited.TotalSeconds()};
  // Stores the new values and compares the old ones in one step. The times are held in seconds, so
  // a running countdown rewrites the texts about once a second instead of on each frame.
  if (std::exchange(_shown, now) == now) return;

  _waitLabel->SetText((toNextPoint ? _nextPointKey : _threePointsKey).GetLocalized());
  waitTime->SetText(Utils::FuelTimeSpanNotDay(wait));
  _textEnergy->SetText(
      fmt::format("<color=#f5bf41>{}</color>/{}", player.Energy(), player.MaxEnergy()));
  // The cast keeps the fraction, so 2 of 5 gives 0.4 and not 0. The lower bound of 1 avoids a
  // division by zero when the maximum is 0. Unlimited energy fills the meter whatever the amount.
  _meter->ShowShare(player.HasFreeEnergy()
                        ? 1.0f
                        : static_cast<float>(player.Energy()) / std::max(player.MaxEnergy(), 1),
                    "");
  _unlimitedEnergyWaitTime->SetText(Utils::FormatTimeSpanShorterTimeLeft(unlimited));
}

// The dial keeps its last values when the placement is missing or of another type, because the
// cast then gives null.
void OutOfEnergy::UpdateWatchAds() {
  _videoOffer->SetActive(App::AdsManager().CanShowVideo(EnergyAdPlacement()));
  if (const auto* video = dynamic_cast<const AdsPlacementData*>(EnergyAdPlacement().get()))
    _videoDial->SetRefill(video->EnergyReward().Energy(), video->EnergyReward().MaxOut());
}

void OutOfEnergy::UpdateRatingState() {
  if (!GarageLeftPanel::RatingUnlocked() || App::GetTutorialsDate(TutorialType::RatingStart, 1))
    return;
  // The step is recorded in the same call that asks for a rating, and a recorded date ends the
  // method early, so later openings of the window do not ask again.
  App::RecordTutorialStepDateResponse(TutorialType::RatingStart, 1);
  AppRater::UnlockOnePrompt();
  AppRater::AskForRating(0);
}

// Finds the pack by its asset name in the catalogue. The result is null when the catalogue has no
// such pack, and ShowMain then hides the offer.
Def<PackItemData> OutOfEnergy::UnlimitedPack() const {
  for (const Def<PackItemData>& pack : App::Packs()) {
    if (pack->AssetName() == unlimitedEnergy3Hours) return pack;
  }
  return nullptr;
}

void OutOfEnergy::WatchAds() { App::AdsManager().ShowVideo(EnergyAdPlacement()); }

void OutOfEnergy::BuyEnergyPack() {
  // Energy can fill up between the drawing of the button and the tap, and a refill would then add
  // nothing. Both the free and the paid button arrive here.
  if (App::UserProfile().IsEnergyFull()) return;
  ui::Sounds().PlayDiamondsBuySpendButton();
  LevelSelectController::BuyEnergyPack(App::UserProfileData().FullEnergyPack());
}

void OutOfEnergy::BuyUnlimitedEnergy() {
  // Ignores a tap that comes when a period of unlimited energy is already running.
  if (App::UserProfile().HasFreeEnergy()) return;
  ui::Sounds().PlayDiamondsBuySpendButton();
  const Def<PackItemData> pack = UnlimitedPack();
  // If the player lacks gems, this popup stays open below the alert.
  if (pack && App::Store().CanBuy(*pack->CreatePackItem(), Currency::Hard))
    App::ScreenManager()->Close(this);
  LevelSelectController::BuyUnlimitedEnergyPack(pack);
}

void OutOfEnergy::ShowBuyUnlimitedEnergyPopup() {
  App::ScreenManager()->Close(this);
  App::Get<UnlimitedEnergyController>().ShowWindow();
}

// Appends its window without closing this one, unlike GotoFirstPopup, which closes this popup
// before it changes the screen.
void OutOfEnergy::ShowValuePackWindow() {
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->AppendWindow(ui::Get<ValuePackWindow>());
}

void OutOfEnergy::ShowInventory() {
  ui::Sounds().PlayOpenStore();
  App::ShowInventoryScreen(InventoryTab::Energies);
}

void OutOfEnergy::GotoFirstPopup() {
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->Close(this);
  App::ScreenManager()->ShowScreen(Screens::FirstPay);
}
