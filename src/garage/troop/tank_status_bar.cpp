/*
 * Fills a floating bar for one troop slot and moves it each frame to the screen position of that
 * slot's place in the hall. `Show` chooses between the tank's side and the state of the empty
 * slot, and `ShowNews` picks the upgrade mark. The tutorial's power panel takes precedence over
 * the tank's name and news, so its state has to be set before `Show` runs.
 */
#include "garage/troop/tank_status_bar.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "battle/layers.h"
#include "core/text/amount_texts.h"
#include "data/tanks/tank_item.h"
#include "engine/base/strings.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/graphics/camera.h"
#include "engine/physics/physics.h"
#include "engine/world/component_class.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/display/in_slot.h"
#include "garage/troop/slot_state_view.h"
#include "garage/troop/tank_slot_build_factory_manager.h"
#include "garage/troop/unlock_tank_slot_pop.h"
#include "garage/troop/upgrade_news.h"
#include "garage/upgrades/store_warnings_controller.h"
#include "profile/local_profile.h"
#include "ui/widgets/counters/counters.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankStatusBar);

void TankStatusBar::Wire(Wiring& w) {
  w.On(_state->Built, [this] { Built.Raise(); });
  w.StartsHidden(_alert, _powerUpPanel);
}

void TankStatusBar::OnCreated() {
  if (!App::IsValid()) return;
  const auto refresh = [this] {
    // A bar that is out of view skips the update, and `Show` reads the news afresh for a tank.
    if (ActiveInHierarchy()) ShowNews();
  };
  App::Get<StoreWarningsController>().UpgradeDelivered.Bind(this, refresh);
  App::Get<StoreWarningsController>().TechsArrived.Bind(this, refresh);
}

// A player who leaves the home also leaves the lesson that counts the tank's power up.
void TankStatusBar::OnDisabled() {
  if (_powerUpPanel) _powerUpPanel->SetActive(false);
}

void TankStatusBar::Show(bool inEditor) {
  const std::shared_ptr<TankItem> tank = InSlot(App::UserProfile().EquippedTanks(), TankIndex);
  _customizeCoutent->SetActive(tank && !_powerUpPanel->Object().ActiveSelf());
  const bool isUsable =
      TankSlotBuildFactoryManager::GetTankSlotStatus(TankIndex) == TankSlotStatus::Unlocked;
  // In the editor only an unlocked empty slot loses its panel; one that is locked or being built
  // keeps it.
  _lockPanel->SetActive(!tank && !(inEditor && isUsable));
  if (tank) {
    _name->SetText(ToUpper(tank->Title()));
    _tier->SetText(Utils::IntToRoman(tank->Tier()));
    ShowNews();
  } else {
    _state->Show(TankIndex);
    UnlockTankSlotPop::OfferClaim(TankIndex);
  }
  UpdateAlertState();
}

void TankStatusBar::ShowNews() {
  const User::LocalProfile& profile = App::UserProfile();
  const bool isTold = profile.Level() >= App::TankTipUnlockLevel();
  // Below the tip level a default `UpgradeNews` takes the place of the tank's own.
  const UpgradeNews news =
      isTold ? UpgradeNews::Of(InSlot(profile.EquippedTanks(), TankIndex)) : UpgradeNews();
  // At most one of the three marks is lit: an arrival comes before an affordable upgrade, and that
  // before a running one. If a tank has all three, only the arrival shows.
  _arrived->SetActive(news.arrived);
  _affordable->SetActive(!news.arrived && news.Affordable());
  _running->SetActive(news.running && !news.arrived && !news.Affordable());
}

void TankStatusBar::UpdateAlertState() {
  const auto statusOf = &TankSlotBuildFactoryManager::GetTankSlotStatus;
  // The alert needs slot 1 to be unlocked and slot 2 to be ready for building, and only the bar of
  // slot 2 shows it.
  _alert->SetActive(TankIndex == 2 && statusOf(1) == TankSlotStatus::Unlocked &&
                    statusOf(2) == TankSlotStatus::CanUnlock);
}

// Something that stands between the place and the camera hides the bar.
void TankStatusBar::OnLateFrame() {
  constexpr float kSight = 20;
  const Camera* camera = Camera::Main();
  if (!camera || !App::GarageControllers()) return _target->SetActive(false);
  // The place is looked up once and then kept, so `TankIndex` must be set before the first late
  // frame.
  if (!_followPoint) {
    auto& hall = App::Get<GarageTankSelectControllerList>();
    _followPoint = &hall.GetGarageTankSelectControllerForIndex(TankIndex)->Object();
  }
  const Vector3 place =
      _followPoint->Position() + (_lockPanel->ActiveSelf() ? _emptyOffset : _offset);
  const Vector3 way = camera->Object().Position() - place;
  const Vector3 screen = camera->WorldToScreenPoint(place);
  // A point behind the camera has no positive depth and is rejected before the ray is cast. The
  // ray runs from the place towards the camera and ends there or after 20 metres: with the camera
  // 12 metres away it is 12 long, so things behind the camera do not count.
  const bool isSeen =
      screen.z > 0 &&
      !Service<Physics>().Raycast(place, Normalized(way), std::min(kSight, glm::length(way)),
                                  GarageTankSelectController::kBlocksSight);
  _target->SetActive(isSeen);
  // The depth has served its purpose above and is dropped; only the screen's x and y place the
  // bar.
  if (isSeen) Object().SetPosition({Vector2(screen), 0});
}

void TankStatusBar::SetPowerUpPanelState(bool state) {
  // A fade still running would pull the alpha down again after it is reset to 1. `Show` comes last
  // because it reads whether the panel is active.
  KillTweens(*_powerUpPanel);
  _powerUpPanel->SetAlpha(1);
  _powerUpPanel->SetActive(state);
  Show();
}

void TankStatusBar::SetPowerUpText(int power, bool play) {
  _powerText->CountTo(power);
  // Without `play` the new number stands at once.
  if (!play) _powerText->FinishCounting();
}

void TankStatusBar::FadeOut() {
  constexpr float kFadeSeconds = 0.5f;
  // The panel stays active at alpha 0, so the name and news remain hidden until
  // `SetPowerUpPanelState(false)` brings them back.
  TweenAlpha(*_powerUpPanel, 0, kFadeSeconds);
}
