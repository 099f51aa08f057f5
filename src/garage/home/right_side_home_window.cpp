/*
 * Keeps the chest button, the expiry chips and the video button in step with the profile, the ads
 * manager and the server's clock. OnCreated binds the update methods to the events, and each of
 * them reads the current state again and sets its controls from it, so they can be repeated in any
 * order. Running countdowns lead back to the same controls when they end. Clicks are routed in
 * Wire.
 */
#include "garage/home/right_side_home_window.h"

#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/ads/ads_manager.h"
#include "data/chests/user_chest_slots.h"
#include "data/customs/tank_customs_data.h"
#include "data/rewards/ads_placement_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/cameras/unlock_camera.h"
#include "garage/chests/slots/supply_boxes_screen.h"
#include "garage/customs/decorate_window.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "tutorial/tutorial_type.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(RightSideHomeWindow);

namespace {

// The decoration screen is requested first, then its window is told which tab to select.
void OpenDecorations(CustomsKind kind) {
  ui::Sounds().PlayBottomBarButtons();
  App::ScreenManager()->ShowScreen(Screens::DecorateScreen);
  ui::Get<DecorateWindow>()->SelectTab(kind);
}

void OpenChests() {
  ui::Sounds().PlayTabsAndJoinButtons();
  ui::Get<SupplyBoxesScreen>()->Overview();
}

// Shows a chip until its time has run out. An unset date hides it.
void ShowUntil(DateTime end, Button& chip, ui::TimerChip& time) {
  // Compared with the server's time, not the device's clock. An end equal to the current time
  // already hides the chip.
  const bool lasts = end > App::ServerTime();
  chip.SetActive(lasts);
  // The callback holds a reference to the chip, so the chip must outlive the countdown.
  if (lasts) time.CountTo(end, {.ended = [&chip] { chip.SetActive(false); }});
}

Def<Ads::PlacementData> HomeAdPlacement() { return AdsManager::PlacementNamed("HomeGold"); }

}  // namespace

void RightSideHomeWindow::Wire(Wiring& w) {
  w.Click(_chestsButton, OpenChests);
  // The expiry chips are buttons too: each opens the decoration tab of its own kind.
  w.Click(_patternExpiration, [] { OpenDecorations(CustomsKind::Parrern); });
  w.Click(_decalExpiration, [] { OpenDecorations(CustomsKind::Decals); });
  w.Click(_watchAdsOnlyButton, &RightSideHomeWindow::WatchAds);
}

void RightSideHomeWindow::OnCreated() {
  Window::OnCreated();
  // Without a session there is no profile to follow, so nothing is bound.
  if (!App::IsValid()) return;
  UnlockCamera::CloseMeanwhile(*this);
  App::AdsManager().AvailabilityChanged.Bind(this, &RightSideHomeWindow::UpdateWatchAds);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // A change of tank can change both the pattern and the decal, so it shares the handler of the
    // other two events.
    for (Event<>* changed :
         {&profile.PatternChanged, &profile.DecalChanged, &profile.EquippedTankChanged})
      changed->Bind(this, &RightSideHomeWindow::UpdateCustomsInfo);
    profile.ChestSlots().EventChestsUpdated.Bind(this, &RightSideHomeWindow::UpdateChests);
    // The events report later changes only, so the first state is filled in by hand.
    UpdateCustomsInfo();
    UpdateChests();
  });
}

void RightSideHomeWindow::OnEnabled() {
  Window::OnEnabled();
  UpdateWatchAds();
  // UpdateWatchAds tests the session itself, but UpdateChests reads the profile at once and needs
  // this test.
  if (App::IsValid()) UpdateChests();
}

void RightSideHomeWindow::UpdateWatchAds() {
  if (!App::IsValid()) return;
  const auto placement = HomeAdPlacement().As<AdsPlacementData>();
  _watchAdsOnlyButton->SetActive(App::AdsManager().CanShowVideo(placement));
  // Without a placement of the expected type the old text stays; with a reward of 5 it reads "+5".
  if (placement)
    _videoReward->SetText(fmt::format("+{}", placement->CurrencyReward().HardCurrency()));
}

void RightSideHomeWindow::WatchAds() {
  ui::Sounds().PlayPopUpOpen();
  App::AdsManager().ShowVideo(HomeAdPlacement());
}

void RightSideHomeWindow::UpdateCustomsInfo() {
  const auto show = [](const TankCustomsItem* worn, Image& picture, Button& chip,
                       ui::TimerChip& time) {
    // Nothing worn gives an unset date, which hides the chip. The picture then keeps its last
    // sprite, unseen.
    ShowUntil(worn ? worn->ExpireTime() : DateTime(), chip, time);
    if (worn) picture.SetSprite(worn->Thumb());
  };
  const User::LocalProfile& player = App::UserProfile();
  show(player.EquippedPattern().get(), *_pattern, *_patternExpiration, *_patternExpirationText);
  show(player.EquippedDecal().get(), *_decal, *_decalExpiration, *_decalExpirationText);
}

void RightSideHomeWindow::UpdateChests() {
  constexpr int kBattlesBefore = 3, kLastStep = 4;
  const User::LocalProfile& player = App::UserProfile();
  // Three battles still hide the button; the fourth shows it.
  _chestsButton->SetActive(player.Stats().Battles > kBattlesBefore);
  _chestsButtonHighlight->SetActive(
      !App::GetTutorialsDate(TutorialType::TutorialChestRewars, kLastStep));

  const auto started = player.ChestSlots().GetDeliveringChest();
  // A started chest either still waits for its time or is ready. Together with the two cases
  // without a started chest, this makes exactly one of the four texts visible: with two chests and
  // none started, for example, only _unlock shows.
  const bool waits = started && started->Delivering();
  const bool ready = started && !waits;
  const bool holdsChests = player.ChestSlots().CountOccupied() > 0;
  _chestTimeRemaining->SetActive(waits);
  // When the time is up, the whole state is worked out again, which moves a finished chest from
  // waiting to ready.
  if (waits)
    ui::StartCountdown(_chestTimeRemaining, started->DeliverTime(),
                       {.ended = [this] { UpdateChests(); }});
  for (const auto& part : {_chestAlert, _rotateLerp}) part->SetActive(ready);
  _readyToOpen->SetActive(ready);
  _unlock->SetActive(!started && holdsChests);
  _empty->SetActive(!started && !holdsChests);
}
