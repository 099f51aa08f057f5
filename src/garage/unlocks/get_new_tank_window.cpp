/*
 * Presents a tank that the player has just received, with its figures, its skills and a close view
 * in the garage. `Inter` opens the screen and stores the tank, and `SelectTank` fills the widgets,
 * takes the camera and starts the entrance animation. `Show` and `SetTankData` both lead there, so
 * it has to bear being run twice for one opening. `Dismiss` unbinds the garage's events and gives
 * the camera back as it was found.
 */
#include "garage/unlocks/get_new_tank_window.h"

#include "app/catalogue.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "core/text/format.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/animation/curve.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/cameras/garage_camera.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/upgrades/customs_store_window.h"
#include "garage/upgrades/store_warnings_controller.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(NewTankSkillCell);
REGISTER_COMPONENT(GetNewTankWindow);

namespace {

constexpr float kListDelay = 0.9f, kListSpeed = 700, kSubWeaponSeconds = 0.3f;

// Armour, damage, rate of fire and speed with all upgrades.
std::array<float, 4> MaxedFigures(const TankItem& tank) {
  // The speed is the one at which the drive balances the friction, force / (friction * mass),
  // times a constant factor. `ShowAttributes` reads the four figures by their position, so the
  // order matters.
  const TankAttributes maxed = tank.MaxedAttributes();
  return {static_cast<float>(maxed.TotalEnergy()), static_cast<float>(maxed.BaseDamage()),
          maxed.RoundsPerMinute(),
          maxed.Force() * TankData::SpeedToMovement / (maxed.ForwardFriction() * tank.Mass())};
}

// The bars are full at the best figures of all tanks.
std::array<float, 4> BestFigures() {
  // Starting at 1 keeps the divisor of the bars above zero, even with an empty catalogue.
  std::array<float, 4> best{1, 1, 1, 1};
  // Keeps the larger value at each position, so the four best figures may come from four different
  // tanks.
  for (const Def<TankData>& tank : Catalogue::Current().tanks)
    std::ranges::transform(best, MaxedFigures(*tank->CreateItem()), best.begin(), std::ranges::max);
  return best;
}

}  // namespace

void GetNewTankWindow::Wire(Wiring& w) {
  w.Click(_openCustomsButton, &GetNewTankWindow::BuyTank);
  w.Control("Continue", &GetNewTankWindow::Back);
}

void GetNewTankWindow::OnCreated() {
  Window::OnCreated();
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // Until a tank has been selected there is nothing to renew.
    if (!_selected) return;
    // The item held so far was looked up under the earlier profile, so it is fetched again by its
    // data.
    _selected = FirstOrCreate(_tankData);
    // The tank is missing from the new profile, because the server has not booked the purchase.
    if (Active() && !profile.HasTank(_tankData)) Back();
  });
}

void GetNewTankWindow::Inter(const Def<TankData>& tank, bool isFirstPay) {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  // After a first payment the screen waits in the queue, and the tank is set only when its turn
  // comes. In the other case it opens at once.
  if (isFirstPay) {
    return screens.EnqueueScreen(Screens::GetNewTank, GameScreen::WindowPriority::High,
                                 [this, tank](auto&) { SetTankData(tank); });
  }
  screens.ShowScreen(Screens::GetNewTank);
  SetTankData(tank);
}

void GetNewTankWindow::SetTankData(const Def<TankData>& tank) {
  _tankData = tank;
  // The tank is stored in either case. If the window is not active yet, `Show` selects it later.
  if (ActiveInHierarchy()) SelectTank();
}

void GetNewTankWindow::Show() {
  Window::Show();
  if (!App::GarageControllers()) return;
  // Both events are bound only while the window is shown; `Dismiss` removes the same two.
  GarageTankSelectController::TankLoadCompletedAction().Bind(
      this, &GetNewTankWindow::SetCurrentShowTankInfo);
  GarageTankSelectController::BuyTankFinishedAction().Bind(
      this, &GetNewTankWindow::UpdateTankPrtternAndDecal);
  SetCurrentShowTankInfo();
  if (const auto bar = ui::Find<GarageBottonBar>()) bar->HideLockTankEffect();
  SelectTank();
}

void GetNewTankWindow::Dismiss() {
  Window::Dismiss();
  GarageTankSelectController::TankLoadCompletedAction().Remove(
      this, &GetNewTankWindow::SetCurrentShowTankInfo);
  GarageTankSelectController::BuyTankFinishedAction().Remove(
      this, &GetNewTankWindow::UpdateTankPrtternAndDecal);
  // Emptying `_camera` makes a second call skip this block, and lets `TakeCamera` take the camera
  // again at the next opening.
  if (const Ref<GarageCamera> camera = std::exchange(_camera, nullptr)) {
    camera->Orbitable::SetVisualOffset(_initialPosOffset);
    camera->ReturnToFirstView();
  }
}

void GetNewTankWindow::SetCurrentShowTankInfo() {
  // Runs again after each completed load, so that only the controller at the equipped tank's index
  // stays shown.
  App::Get<GarageTankSelectControllerList>().ShowOnly(App::UserProfile().EquippedTankIndex());
  UpdateTankPrtternAndDecal();
}

void GetNewTankWindow::UpdateTankPrtternAndDecal() {
  GarageTankSelectController& selector = *App::GarageControllers()->GarageTankSelectController();
  // The tank is presented bare. This is repeated after a selection, a load and a purchase.
  selector.ClearCustoms();
  selector.ClearDrones();
  selector.ClearClanCard();
}

void GetNewTankWindow::SelectTank() {
  // `Show` can come before `SetTankData`, and then there is no tank yet.
  if (!_tankData) return;
  _selected = FirstOrCreate(_tankData);
  App::GarageControllers()->GarageTankSelectController()->SelectTank(_selected);
  UpdateTankPrtternAndDecal();
  TakeCamera();

  _hasVip->SetActive(_tankData->RequiresPremium());
  _title->SetText(_selected->Title());
  _tier->SetText(_localizedTier.GetLocalized(Utils::IntToRoman(_selected->Tier())));
  _power->SetText(Utils::MinifyLong(UIAttributes::MaxTankPower(_selected->Mass(), *_selected)));
  _tankType->SetText(_tankData->TypeDescription());
  ShowAttributes();
  ShowSkills();
  // The entrance of an earlier call may still be running, and two routines would move the same
  // list.
  _entrance.Stop();
  _entrance = Start(SkillListAnim());
}

void GetNewTankWindow::TakeCamera() {
  // A second call must not get past here: it would save this window's own offset as the initial
  // one, and `Dismiss` would then restore the wrong view.
  if (_camera) return;
  _camera = App::GarageControllers()->GarageCamera();
  _initialPosOffset = _camera->VisualOffset();
  _camera->CloseupShot(_cameraPos.x, _cameraPos.y, _cameraPos.z);
  _camera->Orbitable::SetVisualOffset(_getNewTankPosOffset);
}

void GetNewTankWindow::ShowAttributes() {
  const auto figures = MaxedFigures(*_selected), best = BestFigures();
  _armorTank->SetText(Format("{0:N0}", figures[0]));
  _damageTank->SetText(Format("{0:N0}", figures[1]));
  _rateOfFireTank->SetText(Format("{0:F2}", figures[2]));
  _speedTank->SetText(Format("{0:F1}", figures[3]));
  // In the order of `MaxedFigures`, because bar, figure and best value share an index.
  const std::array bars{_armorSlider, _damageSlider, _rateOfFireSlider, _speedSlider};
  // Armour of 3000 against a best of 4000 fills the bar to 0.75.
  for (size_t i = 0; i < bars.size(); ++i) bars[i]->SetFillAmount(figures[i] / best[i]);
}

void GetNewTankWindow::ShowSkills() {
  // The cells of the previous tank go at once, so they never stand beside the new ones.
  for (const auto& cell : std::exchange(_techCellList, {})) cell->Object().DestroyNow();
  for (const TechTreeNode* node : _selected->TechTreeInfo().AllNodes()) {
    // The tree also has nodes without a skill, which get no cell.
    if (!node->Skill()) continue;
    NewTankSkillCell& cell = Instantiate(*_cell, _content.Get());
    cell.SetActive(true);
    cell.icon->SetSprite(node->Type()->Thumbnail());
    cell.skillName->SetText(node->Type()->Title());
    _techCellList.push_back(&cell);
  }
}

// The skills slide in, then comes the sub-weapon, and last the button.
Routine GetNewTankWindow::SkillListAnim() {
  // The player must not drag the list while the routine sets its position in each frame.
  _scrollRect->SetEnabled(false);
  _content->SetActive(false);
  _subWeaponPanel->SetActive(false);
  _openCustomsButton->SetActive(false);
  co_await Seconds{kListDelay};

  _content->SetActive(true);
  _scrollRect->SetNormalizedPosition(Axis::Horizontal, 0);  // This also lays the cells out.
  RectTransform& list = RectOf(*_content);
  // Longer lists take more time at the same speed: a width of 1400 at 700 per second takes 2
  // seconds. With a width of 0 the loop below is skipped.
  const float width = list.Width(), y = list.AnchoredPosition().y, duration = width / kListSpeed;
  // Begins one full width to the left of the resting position and ends at 0.
  const Curve slide = Curve::EaseInOut(0, -width, duration, 0);
  for (float time = 0; time < duration; time += Time::DeltaTime()) {
    list.SetAnchoredPosition({slide.Evaluate(time), y});
    co_await NextFrame{};
  }
  // The loop's last step falls short of the full duration, so the exact end position is set here.
  list.SetAnchoredPosition({0, y});
  _scrollRect->SetEnabled(true);

  if (_tankData->AccessoryWeaponType() != AccessoryWeapon::Null) {
    _subWeaponNameText->SetText(_selected->Parts()[TankPartName::AccessoryWeapon].Title());
    _subWeaponIcon->SetSprite(_tankData->AccessoryWeaponThumbnail());
    _subWeaponPanel->SetActive(true);
    // The pause belongs to the sub-weapon; without one the button follows the list directly.
    co_await Seconds{kSubWeaponSeconds};
  }
  // The button stays hidden if the customs store cannot be opened.
  _openCustomsButton->SetActive(CustomsStoreWindow::IsAvailable());
}

// Buys nothing: it leads from the new tank to the customs store, and closes this window and the
// preview list on the way.
void GetNewTankWindow::BuyTank() {
  if (!_selected) return;
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  // The preview screen may never have been built, and then there is no window to close.
  if (Screens::TankPreview.IsBuilt()) screens.Close(ui::Find<TankPreviewListWindow>());
  ui::Get<CustomsStoreWindow>()->Inter(_tankData);
  screens.Close(this);
  ui::Sounds().PlayBottomBarButtons();
  App::Get<StoreWarningsController>().OnScreenShown();
}
