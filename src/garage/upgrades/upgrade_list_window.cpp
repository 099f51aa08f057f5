/*
 * Runs the screen on which the player steps through tanks and picks a part to upgrade. `_tankList`
 * holds the tanks in display order, `_currentTankIndex` the place in it and `_tank` the item
 * shown; `SetCurrentTank` brings them into line and passes the tank on to the garage. It ends in
 * `RefreshList`, which redraws the rows and the gain badge and is also bound to the events for
 * discounts, upgrades and loaded tanks. Clicks on rows end in `UpgradeSelected`, which moves the
 * camera and hands the part's next upgrade to the tank selector.
 */
#include "garage/upgrades/upgrade_list_window.h"

#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "core/analytics/events/progression.h"
#include "data/catalogue.h"
#include "data/missions/activity_data.h"
#include "data/store/discount_offer.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tanks/ui_attributes.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/attributes/attribute_gain_level_item.h"
#include "garage/attributes/tank_upgrade_attribute_gain_popup.h"
#include "garage/cameras/garage_focus_manager.h"
#include "garage/cameras/upgrade_camera.h"
#include "garage/destinations.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tech_tree/tech_tree_utils.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "tutorial/tutorial_type.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/texts/effect_texts.h"
#include "ui/theme.h"

REGISTER_COMPONENT(UpgradeListWindow);

namespace {

// Needs the garage controllers to exist, which is why `Show` and `Dismiss` return early without
// them.
GarageTankSelectController& Selector() {
  return *App::GarageControllers()->GarageTankSelectController();
}

bool InTroop(const User::LocalProfile& profile, const Def<TankData>& tank) {
  // Slots of the troop can be empty, hence the null test. Ids are compared because one side is an
  // item and the other a definition.
  return std::ranges::any_of(profile.EquippedTanks(), [&](const auto& each) {
    return each && each->UniqueId() == tank->UniqueId();
  });
}

}  // namespace

// The equipped tank comes first, then the rest of the troop in slot order, then the other owned
// tanks by tier. With B equipped, a troop of A, B, C, and D of tier 5 and E of tier 2 outside it,
// the result is B, A, C, E, D.
std::vector<Def<TankData>> TanksToUpgrade(const User::LocalProfile& profile) {
  std::vector<Def<TankData>> others, tanks;
  for (const Def<TankData>& tank : Catalogue::Current().tanks)
    if (profile.HasTank(tank) && !InTroop(profile, tank)) others.push_back(tank);
  // The sort is stable, so tanks of the same tier keep the catalogue's order.
  std::ranges::stable_sort(others, {}, [](const Def<TankData>& tank) { return tank->Tier(); });

  const auto& equipped = profile.EquippedTank();
  if (equipped) tanks.push_back(equipped->Data());
  for (const std::shared_ptr<TankItem>& tank : profile.EquippedTanks())
    if (tank && (!equipped || tank->UniqueId() != equipped->UniqueId()))
      tanks.push_back(tank->Data());
  // `others` leaves out just the troop, so the equipped tank is tested again here lest it appear
  // twice.
  for (const Def<TankData>& tank : others)
    if (!equipped || tank->UniqueId() != equipped->UniqueId()) tanks.push_back(tank);
  return tanks;
}

// One row for each part; `OnCreated` pairs rows and parts by their index.
void UpgradeListWindow::Defaults() { _listItems.resize(kTankParts.size()); }

void UpgradeListWindow::Wire(Wiring& w) {
  w.Click(_leftButtonGo, &UpgradeListWindow::Reduce);
  w.Click(_rightButtonGo, &UpgradeListWindow::Plus);
  w.Click(_infoButton, &UpgradeListWindow::ShowTankInfoPopup);
  w.Click(_techButton, &UpgradeListWindow::OpenTechTree);
  if (_attributeGainLevelItem)
    w.Click(_attributeGainLevelItem->button, &UpgradeListWindow::OpenUpgradeAttributeGainPopup);
  w.StartsHidden(_lockedGo, inTroopGo, _techReminderViaUpgrades, _vipIconGo);
}

void UpgradeListWindow::OnCreated() {
  Window::OnCreated();
  // The smaller size is the limit, so neither list is read past its end. The row needs its part
  // before anything refreshes it, because all its lookups go by that part.
  for (size_t i = 0; i < std::min(_listItems.size(), kTankParts.size()); ++i) {
    _listItems[i]->SetType(kTankParts[i]);
    _listItems[i]->EventItemSelected.Bind(this, &UpgradeListWindow::UpgradeSelectedOnClick);
  }
  _attributeGainLevelItem->Celebrated.Bind(this,
                                           &UpgradeListWindow::UpgradeAttributeGainPlayCompleted);
  App::SpecialRemoteOfferManager().DiscountsOfferRefreshed.Bind(this,
                                                                &UpgradeListWindow::RefreshList);
  GarageTankSelectController::TankLoadCompletedAction().Bind(this, &UpgradeListWindow::RefreshList);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.Discounts().Changed.Bind(this, &UpgradeListWindow::RefreshList);
    profile.PartsUpgrade.Bind(this, &UpgradeListWindow::RefreshList);
    // If the window is closed or has no tank yet, `Load` does this work when it is shown.
    if (!_tank || !Active()) return;
    // The new profile has its own item for the shown tank, perhaps at another place of the list.
    BuildTankList();
    // Looks the tank up by id in the new list, and through `SetCurrentTank` replaces `_tank` with
    // the item of the new profile.
    TrySelectTank();
  });
}

// ---- Showing.

void UpgradeListWindow::Show() {
  Window::Show();
  if (!App::GarageControllers()) return;
  if (App::GetTutorialsDate(TutorialType::UpgradeTank, 4)) App::UserProfile().RefreshReminders();
  auto& camera = App::GarageControllers()->MainCamera();
  camera.GetComponent<GarageFocusManager>()->ChangeFocusToUpgrades();
  camera.GetComponent<UpgradeCamera>()->FocusOnUpgrade();
  Load();
}

void UpgradeListWindow::InitWindow(GameScreen::Window&) { Start(LoadWindow()); }

// Waits one frame, so that loading does not run inside `InitWindow` itself.
Routine UpgradeListWindow::LoadWindow() {
  co_await NextFrame{};
  Load();
}

void UpgradeListWindow::Load() {
  // Must be set first: while it is false, `UpgradeSelected` highlights a row but moves no camera
  // and selects no upgrade.
  TabEnabled = true;
  // A list that is already there is kept, and with it a target tank placed at its front.
  if (_tankList.empty()) BuildTankList();
  if (!_tank && !_tankList.empty()) _tank = FirstOrCreate(_tankList[0]);
  TrySelectTank();
  // Comes after `TrySelectTank`, whose refresh fills the rows' buyable upgrades that are compared
  // here.
  ChooseFirstRow();
  if (UpgradeItemList* row = GetUpgradeItem(_currentUpgrade)) UpgradeSelectedOnClick(*row);
}

void UpgradeListWindow::Dismiss() {
  // Read before the base class dismisses the window, since the cleanup below is meant for a window
  // that was really showing.
  const bool wasActive = Active();
  Window::Dismiss();
  TabEnabled = false;
  if (!wasActive || !App::GarageControllers()) return;
  // Without this record, a celebration that ends later saves nothing, so the step can be
  // celebrated the next time.
  _playingData.reset();
  _targetTankData = nullptr;
  _showAttributeComparison = true;
  Selector().HideAllHightlightPart();
  App::GarageControllers()->GarageFocusManager()->ChangeFocusToGarage();
}

// ---- The tanks.

void UpgradeListWindow::BuildTankList() {
  _tankList = TanksToUpgrade(App::UserProfile());
  if (!_targetTankData) return;
  // Removed before it is inserted, so an owned target does not appear twice. A target that the
  // player does not own enters the list here.
  std::erase(_tankList, _targetTankData);
  _tankList.insert(_tankList.begin(), _targetTankData);
}

void UpgradeListWindow::SetTargetTank(const Def<TankData>& targetTank) {
  const std::shared_ptr<TankItem> item = FirstOrCreate(targetTank);
  ui::Get<CustomsStoreWindow>()->NewPower =
      static_cast<float>(UIAttributes::CurrentTankPower(item->Mass(), *item));
  // `BuildTankList` puts the target at the front, so index 0 is the right one. The target must be
  // set before the list is built.
  _currentTankIndex = 0;
  _targetTankData = targetTank;
  BuildTankList();
  SetCurrentTank();
}

void UpgradeListWindow::InitCurrentTank() {
  BuildTankList();
  ShowTankInfo();
}

void UpgradeListWindow::TrySelectTank() {
  if (!_tank) return;
  const auto found = std::ranges::find(_tankList, _tank->UniqueId(), &TankData::UniqueId);
  // A tank that is no longer in the list gives way to the first one.
  _currentTankIndex = found == _tankList.end() ? 0 : static_cast<int>(found - _tankList.begin());
  SetCurrentTank();
}

// Forgets the tank and the list, so that the next `Load` builds both again.
void UpgradeListWindow::ResetIndex() {
  _tank = nullptr;
  _tankList.clear();
  _currentTankIndex = 0;
}

void UpgradeListWindow::SetCurrentTank() {
  if (_tankList.empty()) return;
  // Lets `Plus` and `Reduce` step without a test: with 3 tanks, index 3 becomes 2 and -1 becomes
  // 0. The empty list has to return earlier, as `std::clamp` needs a lower bound that is not above
  // the upper one.
  _currentTankIndex = std::clamp(_currentTankIndex, 0, static_cast<int>(_tankList.size()) - 1);
  _tank = FirstOrCreate(_tankList[_currentTankIndex]);
  const bool owned = App::UserProfile().HasTank(_tank->Data());
  FollowTankSlot();
  SetLockList(!owned);
  _showAttributeComparison = owned;
  Selector().SelectTank(_tank);
  // A tank that the player does not own is displayed but not equipped.
  if (owned) Selector().CustomEquipTank();
  InitInfos();
  ShowTankInfo();
  // Comes last, because the rows of an owned tank read the profile's equipped tank and not
  // `_tank`; the steps above have to settle it first.
  RefreshList();
}

// A tank of the troop is shown by its own slot. Any other borrows the slot through which the player
// came.
void UpgradeListWindow::FollowTankSlot() {
  User::LocalProfile& profile = App::UserProfile();
  const auto& troop = profile.EquippedTanks();
  const auto found = std::ranges::find_if(
      troop, [&](const auto& tank) { return tank && tank->UniqueId() == _tank->UniqueId(); });
  // With a troop of A, B, C, tank B takes slot 1; a tank from outside takes the slot stored in
  // `CustomsStoreWindow`.
  const int slot = found != troop.end() ? static_cast<int>(found - troop.begin())
                                        : ui::Get<CustomsStoreWindow>()->EnterTankIndex();
  // A negative slot means that there is none to borrow, and the profile stays as it is. Skipping
  // the current slot avoids a needless change of the equipped tank.
  if (slot >= 0 && slot != profile.EquippedTankIndex()) profile.ChangeEquippedTankByIndex(slot);
  App::Get<GarageTankSelectControllerList>().ShowOnly(profile.EquippedTankIndex());
}

void UpgradeListWindow::ShowTankInfo() {
  // `at` throws for an index outside the list, so the list must be built and not empty before this
  // is called.
  const TankData& tank = *_tankList.at(_currentTankIndex);
  ui::Get<CustomsStoreWindow>()->TankItemData(_tankList[_currentTankIndex]);
  ui::ShowOrHide(*_tankTypeSprite, SetTankTypeSprite(tank));
  ui::Get<CustomsStoreWindow>()->TankPower();
  _tankName->SetText(tank.Title());
  _tankName->SetColor(tank.RequiresPremium() ? ui::Theme::kGold : Color::White());
  _vipIconGo->SetActive(tank.RequiresPremium());
  inTroopGo->SetActive(InTroop(App::UserProfile(), _tankList[_currentTankIndex]));
  const auto& activities = tank.ActivityRequirements();
  // The two icons exclude each other: a tank with activity requirements shows the icon of the
  // first one, any other shows its tier.
  ui::ShowOrHide(*_activityIcon, activities.empty() ? Asset<Sprite>() : activities[0]->Sprite());
  ui::ShowOrHide(*_tierIcon, activities.empty() ? tank.TierThumbnail() : Asset<Sprite>());
}

void UpgradeListWindow::ShowPower(int power) { _powerText->SetText(std::to_string(power)); }

Asset<Sprite> UpgradeListWindow::SetTankTypeSprite(const TankData& tank) {
  return TankTypeIcon(tank);
}

void UpgradeListWindow::InitInfos() {
  _leftButtonGo->SetActive(_currentTankIndex > 0);
  // Hidden on the last tank: with 3 tanks and index 2, 3 < 3 is false. The signed size keeps the
  // comparison with an `int` sound.
  _rightButtonGo->SetActive(_currentTankIndex + 1 < std::ssize(_tankList));
}

void UpgradeListWindow::Plus() {
  ++_currentTankIndex;
  OnTankStepped();
}

void UpgradeListWindow::Reduce() {
  --_currentTankIndex;
  OnTankStepped();
}

// `Plus` and `Reduce` may leave the index one step outside the list; `SetCurrentTank` must run
// before anything here reads `_tank`.
void UpgradeListWindow::OnTankStepped() {
  ui::Sounds().PlaySelectTank();
  SetCurrentTank();
  if (ActiveInHierarchy())
    if (UpgradeItemList* row = GetUpgradeItem(_currentUpgrade)) UpgradeSelectedOnClick(*row);
  ui::Get<BuyButtonWindow>()->SetAttributeTitle();
  Selector().SetTankGarageCameraPos(*_tank->Data());
}

// The lock overlay itself is the record of whether the tank is owned; `SetCurrentTank` keeps it
// current.
bool UpgradeListWindow::CurrentTankNotLocked() const { return !_lockedGo->ActiveSelf(); }
void UpgradeListWindow::SetLockList(bool show) { _lockedGo->SetActive(show); }

// ---- The rows.

UpgradeItemList* UpgradeListWindow::GetUpgradeItem(int index) const {
  // Null for an index outside the rows, so callers must test the result.
  return index >= 0 && index < std::ssize(_listItems) ? _listItems[index].Get() : nullptr;
}

void UpgradeListWindow::TakeAdvise(const Advice& advised) {
  // Advice of another kind leaves the earlier suggestion in place.
  if (const auto* upgrade = std::get_if<std::shared_ptr<BuyablePartUpgrade>>(&advised))
    _advised = *upgrade;
}

// The suggested upgrade, or else the first part whose upgrade is under way.
void UpgradeListWindow::ChooseFirstRow() {
  // Walks from the last row to the first, so that the topmost open order wins: with orders in rows
  // 1 and 3, the choice is first 3 and then 1. The suggested upgrade ends the search at once. If
  // nothing fits, the current row stays.
  for (int row = std::ssize(_listItems) - 1; row >= 0; --row) {
    const std::shared_ptr<BuyablePartUpgrade>& next = _listItems[row]->BuyableUpgrade();
    // Compared by level, tank and part, as the row may hold a different object for the same
    // upgrade.
    if (next && _advised && next->Level() == _advised->Level() &&
        next->Tank()->UniqueId() == _advised->Tank()->UniqueId() &&
        next->PartName() == _advised->PartName()) {
      _currentUpgrade = row;
      return;
    }
    if (_listItems[row]->CheckDeliveredWarning()) _currentUpgrade = row;
  }
}

void UpgradeListWindow::UpgradeSelectedOnClick(UpgradeItemList& row) {
  partType = row.Type();
  UpgradeSelectedOnClickForInventory(row.Type());
}

void UpgradeListWindow::UpgradeSelectedOnClickForInventory(TankPartName part) {
  const auto row =
      std::ranges::find_if(_listItems, [&](const auto& r) { return r->Type() == part; });
  // A part without a row falls back to the first one.
  UpgradeSelected(row == _listItems.end() ? 0 : static_cast<int>(row - _listItems.begin()));
}

void UpgradeListWindow::UpgradeSelected(int current) {
  UpgradeItemList* row = GetUpgradeItem(current);
  if (!row) return;
  // Stored before the early return below, so the choice survives while the tab is off, and `Load`
  // can take it up again.
  _currentUpgrade = current;
  const bool owned = _tank && App::UserProfile().HasTank(_tank->Data());
  // Also clears the highlight of the other rows; for a tank that is not owned, no row is
  // highlighted.
  for (const Ref<UpgradeItemList>& each : _listItems) each->Selected(owned && each == row);
  if (Dismissing() || !TabEnabled || !owned) return;
  partType = row->Type();
  App::GarageControllers()->UpgradeCamera()->SetPartView(row->Type());
  // The upgrade is null at the highest level, so the part is passed along to say what was
  // selected.
  Selector().SelectUpgrade(row->BuyableUpgrade(), row->Type());
}

void UpgradeListWindow::RefreshList() {
  // The bound events also come while the window is closed; `Load` refreshes the rows when it
  // opens.
  if (!Active() || !_tank) return;
  const bool owned = App::UserProfile().HasTank(_tank->Data());
  for (const Ref<UpgradeItemList>& row : _listItems)
    owned ? row->RefreshItem() : row->RefreshItemLocked(_tank->Data());
  const std::shared_ptr<TankItem>& equipped = App::UserProfile().EquippedTank();
  const bool hasWeapon =
      equipped && equipped->Data()->AccessoryWeaponType() != AccessoryWeapon::Null;
  // The last row is treated as that of the second weapon. With 5 rows and row 4 chosen, a tank
  // without such a weapon sends the choice back to row 0.
  if (_currentUpgrade + 1 >= std::ssize(_listItems) && !hasWeapon) _currentUpgrade = 0;
  if (owned) UpgradeSelected(_currentUpgrade);
  _techReminderViaUpgrades->SetActive(owned && TechTreeUtils::TechReminderViaUpgrades(_tank));
  ShowAttributeGain();
}

void UpgradeListWindow::Refresh() {
  if (_tank) Selector().SelectTank(_tank);
}

// ---- The extra gains.

// The badge shows the highest step reached, or the first one. A step that has just been reached is
// celebrated once, starting from the one before it.
void UpgradeListWindow::ShowAttributeGain() {
  if (!_tank) return;
  const std::shared_ptr<TankItem>& tank = _tank;
  const AttributeGains& gains = tank->Data()->UpgradeAttributeGain();
  const auto& steps = gains.AttributeGainList();
  // A celebration that belongs to another tank is stopped and not saved as played.
  if (_playingData && _playingData->tank != tank->UniqueId()) {
    _attributeGainLevelItem->StopAnim();
    _playingData.reset();
  }
  _attributeGainLevelItem->SetActive(!steps.empty());
  // While an animation runs, the badge is left alone; its `Celebrated` event leads back here.
  if (steps.empty() || AttributeGainLevelItem::Playing()) return;
  const TankPartLevels& levels = tank->PartsUpgrades();
  // Ends as the index of the last unlocked step: with 3 steps of which 2 are unlocked, it is 1. It
  // stays 0 if none is unlocked, and the first step is then shown as locked.
  size_t current = 0;
  for (size_t i = 0; i < steps.size(); ++i)
    if (!AttributeGains::IsLocked(levels, steps[i])) current = i;
  if (App::UserProfile().HasTank(tank->Data()) && !AttributeGains::IsLocked(levels, steps[current]))
    Analytics::SendTriggerTankAdditionalAttributes(tank->UniqueId(), steps[current].NeedLevel());

  const bool celebrates = gains.NeedPlayEffectFirst(tank->UniqueId(), levels, steps[current]);
  // If step 2 has just been reached, the badge starts at step 1 and the animation leads on from
  // there. Step 0 has none before it, so it is set up as locked and plays the first animation
  // instead.
  const size_t shown = celebrates && current > 0 ? current - 1 : current;
  _attributeGainLevelItem->Setup(
      {.needLevel = steps[shown].NeedLevel(),
       .icon = steps[shown].Thumbnail(),
       .locked = AttributeGains::IsLocked(levels, steps[shown]) || (celebrates && current == 0),
       .maxLevel = shown + 1 == steps.size(),
       .showEffect = !celebrates && gains.NeedPlayEffect(tank->UniqueId(), levels, steps[shown])});
  _attributeGainLevelItem->SetUpgradeInfo(
      Utils::UpgradeGainEffectText(*tank->Data(), gains.GetCurrentAttributesChange(steps[shown])));
  // With the tab off nothing is recorded as played, so a later call can still celebrate the step.
  if (!celebrates || !TabEnabled) return;
  // Keeps the tank and the step for the end of the animation, when the window may already show
  // another tank.
  _playingData = {tank->UniqueId(), current};
  current == 0 ? _attributeGainLevelItem->PlayFirstAnim()
               : _attributeGainLevelItem->PlayNormalAnim();
}

void UpgradeListWindow::UpgradeAttributeGainPlayCompleted() {
  // Taking the record out first means that one celebration is saved at most once.
  const std::optional<PlayedGain> played = std::exchange(_playingData, std::nullopt);
  if (played && _tank && _tank->UniqueId() == played->tank) {
    const AttributeGains& gains = _tank->Data()->UpgradeAttributeGain();
    // Saved before `ShowAttributeGain` runs again, which would otherwise find the same step still
    // waiting for its celebration.
    gains.SavePlayEffect(played->tank, gains.AttributeGainList().at(played->step), true);
  }
  ShowAttributeGain();
}

void UpgradeListWindow::RefreshUpgradeAttributeGainEffectInfo() { ShowAttributeGain(); }

void UpgradeListWindow::OpenUpgradeAttributeGainPopup() {
  const Ref popup = ui::Get<TankUpgradeAttributeGainPopup>();
  popup->Setup(_tank);
  // Bound anew at each opening and for one closing, so that handlers do not pile up on the shared
  // popup.
  popup->EventOnCloseTransitionFinished.BindOnce(
      this, [this](GameScreen::Window&) { RefreshUpgradeAttributeGainEffectInfo(); });
  App::ScreenManager()->AppendNewWindow(popup);
}

// ---- Other pages.

void UpgradeListWindow::OpenTechTree() {
  // While tech is still locked, the button stays usable and explains itself with a prompt instead
  // of opening the page.
  if (!App::isUnlockTechButton()) {
    return App::GameEventsController().PlainTextPrompt(
        LocalizationKey("upgrades.techNotOpen").GetLocalized());
  }
  ui::Get<CustomsStoreWindow>()->IsTechButtonInter = true;
  Destinations::ShowTechTree(_tank);
}

void UpgradeListWindow::ShowTankInfoPopup() { Destinations::ShowTankInfo(_tank); }
