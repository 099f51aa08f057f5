/*
 * Runs the page on which the player dresses the tanks of the troop: it switches tabs and slots,
 * moves the camera, and keeps the badges, the tank's power and the drone's skill up to date.
 * `_activeTab` and `_currentIndex` are the state that ties the methods together, and a Null tab
 * means that the page is not open. Show() first settles the slot and then opens a tab, which fills
 * the list. Later changes come back through the profile's events, which refresh the list, the
 * badges and the power.
 */
#include "garage/customs/decorate_window.h"

#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/canvas/graphics/image.h"
#include "engine/graphics/screen.h"
#include "engine/world/component_class.h"
#include "garage/cameras/garage_camera.h"
#include "garage/customs/customs_tabs.h"
#include "garage/customs/pattern_decal_item_select_tank.h"
#include "garage/customs/timed_gear_controllers.h"
#include "garage/customs/wearing.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/inventory/inventory_notification.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/top_bar/top_bar.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(DecorateWindow);

namespace {

// Position i belongs to button i in `_tabs`. The close-ups are indexed by the value of the kind
// instead, so the two orders must not be mixed up.
constexpr std::array kKinds{CustomsKind::Parrern, CustomsKind::Decals,   CustomsKind::Drones,
                            CustomsKind::Trail,   CustomsKind::ClanCard, CustomsKind::ClanCardFlag};

// The slots from left to right: the first one stands in the middle.
constexpr std::array kSlotOrder{1, 0, 2};

// Tells whether the player owns a piece of this kind that no slot is wearing; SlotWearing() is
// then negative. Pieces with an empty id are left out.
bool OwnsIdle(CustomsKind kind) {
  const User::LocalProfile& profile = App::UserProfile();
  return std::ranges::any_of(profile.Inventory().Items<TimedGearItem>(), [&](const auto& piece) {
    return !piece->Id().IsEmpty() && KindOf(*piece) == kind && SlotWearing(profile, *piece) < 0;
  });
}

// The close-ups are made for 16:9. On a narrower screen, a wider view shows as much of the tank.
float FovHere(float fov) {
  constexpr float kMadeFor = 16.0f / 9;
  const Vector2 screen = Service<Screen>().Size();
  // On 1024x768 this is 1.33, and on 16:9 it is 1. Wider screens are held at 1, so they keep the
  // given view. The inner max avoids a division by zero.
  const float wider = std::max(1.0f, kMadeFor * screen.y / std::max(1.0f, screen.x));
  // The tangent of half the angle grows in step with the visible width, so that is what gets
  // scaled. At 1024x768, 38 degrees become about 49.3.
  return glm::degrees(2 * std::atan(wider * std::tan(glm::radians(fov) / 2)));
}

}  // namespace

void DecorateWindow::Defaults() {
  // The sizes come from the constants, because Wire() and the badge code use the same index for
  // the widgets and for `kKinds`.
  _tankList.resize(kSlotOrder.size());
  _tabs.resize(kKinds.size());
  // The tank stands beside the action panel, and above the list.
  constexpr Vector3 kAside{1.8f, -1.2f, 0};
  // `pos` is not a point in space: ChangeCameraPos() passes its z on as the field of view in
  // degrees. The list has one entry per kind, so the kinds' values must stay below its size.
  _closeUps.assign(kKinds.size(), {.pos = {251, 13, 38}, .offset = kAside});
  _closeUps[std::to_underlying(CustomsKind::Drones)].pos = {100, 16, 40};
  // The clan's signs stand on top of the turret.
  for (const CustomsKind kind : {CustomsKind::ClanCard, CustomsKind::ClanCardFlag})
    _closeUps[std::to_underlying(kind)].offset = {1.8f, -0.2f, 0};
}

void DecorateWindow::Wire(Wiring& w) {
  for (size_t i = 0; i < _tabs.size(); ++i) {
    // `i` is captured by value, as the handler runs long after the loop has ended.
    w.Click(_tabs[i].button, [this, i] {
      TabChangeAudio();
      SelectTab(kKinds[i]);
    });
  }
  // Widget i stands for troop slot i; `kSlotOrder` matters just for the arrows.
  for (size_t i = 0; i < _tankList.size(); ++i)
    w.Click(_tankList[i]->_button, [this, i] { ClickSlot(static_cast<int>(i)); });
  w.Click(_leftButton, &DecorateWindow::LeftClick);
  w.Click(_rightButton, &DecorateWindow::RightClick);
  w.Click(_eyeButton, &DecorateWindow::ClickToShowDecorateView);
  w.Click(_skillButton, &DecorateWindow::ShowSkillPop);
  w.StartsHidden(_attributesTipsPanel, _powerContent, _droneSkillContent, _eyeHideState);
}

void DecorateWindow::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // These three events share one handler, which updates the troop and the power.
    for (Event<>* worn : {&profile.PatternChanged, &profile.DecalChanged, &profile.DroneChanged})
      worn->Bind(this, &DecorateWindow::OnCustomsChanged);
    // The profile may change before the page has been shown. There is no tank to update then.
    if (_activeTab == CustomsKind::Null) return;
    // The slot is also stored in the profile, so it has to be applied again after a change of
    // profile.
    ShowTank(_currentIndex);
    RefreshList();
  });
  GarageTankSelectController::TankLoadCompletedAction().Bind(this, [this] {
    // A tank may finish loading while the page is hidden; the list is filled anyway when the page
    // opens.
    if (ActiveInHierarchy()) RefreshList();
  });
}

void DecorateWindow::Show() {
  if (const auto bar = ui::Find<TopBar>()) bar->ShowClanWarContent(false);
  Window::Show();
  // Brings the controls back if the page was last left in the free view.
  SetShowHideState(true);
  _camera = App::GarageControllers()->GarageCamera();
  // The tank that the player has in use, or else the first one of the troop.
  const User::LocalProfile& profile = App::UserProfile();
  _currentIndex = profile.EquippedTankIndex();
  // Tries the slots from 0 on until one has a tank. If the stored index is 2 and just slot 1 is
  // filled, `_currentIndex` goes 2, 0, 1. If none is filled, it ends on the last slot.
  for (int slot = 0;
       !profile.IsEquippedTankByIndex(_currentIndex) && slot < std::ssize(profile.EquippedTanks());
       ++slot) {
    _currentIndex = slot;
  }
  // No tab is active on a freshly opened page, so this shows the tank without touching a list.
  // SelectTab() then shows the first list.
  SlotSelected(_currentIndex);
  SelectTab(CustomsKind::Parrern);
}

void DecorateWindow::Dismiss() {
  const bool wasOpen = _activeTab != CustomsKind::Null;
  Window::Dismiss();
  // Without an active tab there is no list to close and no mark to save. During shutdown the
  // services used below may be gone.
  if (!wasOpen || !App::IsValid() || !App::GarageControllers()) return;
  ActiveWindow()->Dismiss();
  _activeTab = CustomsKind::Null;
  // When the page closes, the customs on these tabs count as seen, because the tabs' marks have
  // pointed them out. Clan cards stay new until the player opens their tab.
  for (const CustomsKind kind :
       {CustomsKind::Parrern, CustomsKind::Decals, CustomsKind::Drones, CustomsKind::Trail}) {
    ListOf(kind).MarkAllSeen();
    if (ListOf(kind).HasNewTip()) ListOf(kind).SaveNewTipKey();
  }
  App::IsAddAttribute() = false;
  if (const auto bar = ui::Find<TopBar>()) bar->ShowClanWarContent(true);
  if (!_camera) return;
  // Takes back the offset that TryCameraChangeFocus() set, before the camera returns to its first
  // view.
  _camera->SetPosOffsetBySelf(Vector3(0));
  _camera->ReturnToFirstView();
}

// In the free view, the key first brings the controls back; the next press leaves the page.
void DecorateWindow::OnBackKey() { _showHideState ? Back() : ClickToShowDecorateView(); }

void DecorateWindow::OnDisabled() {
  Window::OnDisabled();
  // SelectTab() skips Show() for the tab that is already active, so without this reset the list
  // would not be shown when the page opens again.
  _activeTab = CustomsKind::Null;
  // CountPower() hides this at its end, which it may not reach if the page is disabled during a
  // count.
  _powerContent->SetActive(false);
}

// ---- Tabs.

CustomsListWindow& DecorateWindow::ListOf(CustomsKind kind) const {
  switch (kind) {
    case CustomsKind::Decals:
      return *_decalsListWindow;
    case CustomsKind::Drones:
      return *_dronesListWindow;
    case CustomsKind::Trail:
      return *_trailsListWindow;
    case CustomsKind::ClanCard:
      return *_clanCardListWindow;
    case CustomsKind::ClanCardFlag:
      return *_clanCardListWindowFlag;
    // Null lands here too and gives the patterns list. Code that has to notice a closed page uses
    // ActiveWindow().
    default:
      return *_patternsListWindow;
  }
}

CustomsListWindow* DecorateWindow::ActiveWindow() const {
  return _activeTab == CustomsKind::Null ? nullptr : &ListOf(_activeTab);
}

void DecorateWindow::TabChangeAudio() { ui::Sounds().PlayTabsAndJoinButtons(); }

// Choosing the active tab again does not reopen its list, but still updates the camera, the badges
// and the skill.
void DecorateWindow::SelectTab(CustomsKind kind) {
  for (size_t i = 0; i < _tabs.size(); ++i) _tabs[i].on->SetActive(kKinds[i] == kind);
  if (kind != _activeTab) {
    // ActiveWindow() depends on `_activeTab`, so the old list must be dismissed before the new
    // kind is stored.
    if (CustomsListWindow* left = ActiveWindow()) {
      left->Dismiss();
      if (Windows::BuyDecorateWindow->ActiveInHierarchy())
        Windows::BuyDecorateWindow->RestartAnimator();
    }
    _activeTab = kind;
    ListOf(kind).Show();
  }
  // Comes after Show(), because the trails' camera position depends on what the new list has
  // selected.
  TryCameraChangeFocus();
  RefreshCustomsAlert();
  CheckDroneSkill();
}

void DecorateWindow::SetCurSelect(UniqueId id) {
  if (CustomsListWindow* list = ActiveWindow()) list->SetCurSelect(id);
}

// Marks the advised piece in its list without switching tabs. Anything that is not a decal goes to
// the patterns.
void DecorateWindow::TakeAdvise(const Def<TankCustomsData>& advised) {
  if (!advised) return;
  ListOf(advised.As<TankDecalData>() ? CustomsKind::Decals : CustomsKind::Parrern)
      .SetAdvised(advised->UniqueId());
}

void DecorateWindow::RefreshList() {
  if (!ActiveWindow()) return;
  ActiveWindow()->Refresh();
  RefreshCustomsAlert();
  // Follows the list's refresh, since on the drones tab the skill shown is that of the list's
  // current item.
  CheckDroneSkill();
}

void DecorateWindow::TryCameraChangeFocus() {
  if (!_camera || _activeTab == CustomsKind::Null) return;
  const CloseUp& closeUp = _closeUps.at(std::to_underlying(_activeTab));
  _camera->SetPosOffsetBySelf(closeUp.offset);
  // The trails have a camera position of their own, used while one is selected. Otherwise the
  // tab's usual close-up applies.
  const bool hasTrail = _activeTab == CustomsKind::Trail && ActiveWindow()->Current();
  ChangeCameraPos(hasTrail ? _trailsPagingBackCameraPos : closeUp.pos);
}

void DecorateWindow::ChangeCameraPos(Vector3 pos) {
  if (_camera) _camera->CloseupShot(pos.x, pos.y, FovHere(pos.z));
}

// ---- The troop's slots.

void DecorateWindow::ClickSlot(int index) {
  ui::Sounds().PlayBottomBarButtons();
  // An empty slot, or the -1 from NextSlot(), leads to the prompt below, and the current tank
  // stays.
  if (App::UserProfile().IsEquippedTankByIndex(index)) return SlotSelected(index);
  App::GameEventsController().PlainTextPrompt(_nullSlotTipKey.GetLocalized());
}

// -1 when no slot on that side has a tank. The arrow then tells so.
int DecorateWindow::NextSlot(int direction) const {
  const auto at = std::ranges::find(kSlotOrder, _currentIndex);
  // Walks along `kSlotOrder`, not along the slot numbers. From slot 1 to the right it tries slot 0
  // and then slot 2; from slot 2 to the left, slot 0 and then slot 1.
  for (int i = static_cast<int>(at - kSlotOrder.begin()) + direction;
       i >= 0 && i < std::ssize(kSlotOrder); i += direction) {
    if (App::UserProfile().IsEquippedTankByIndex(kSlotOrder[i])) return kSlotOrder[i];
  }
  return -1;
}

// The direction is -1 for left or 1 for right. With 0, NextSlot() would not move on from an empty
// slot and would loop forever.
void DecorateWindow::Step(int direction) { ClickSlot(NextSlot(direction)); }

void DecorateWindow::SlotSelected(int index) {
  // The tank is switched first, so that the worn piece and the list are read for the new slot.
  ShowTank(index);
  if (ActiveWindow()) ActiveWindow()->SelectWorn();
  RefreshList();
}

void DecorateWindow::ShowTank(int index) {
  _currentIndex = index;
  // Each arrow disappears at its end of the order: the left one at slot 1, the right one at slot
  // 2.
  _leftButton->SetActive(index != kSlotOrder.front());
  _rightButton->SetActive(index != kSlotOrder.back());
  App::UserProfile().ChangeEquippedTankByIndex(index);
  App::Get<GarageTankSelectControllerList>().ShowOnly(index);
  // Taken after the switch, because it reads the equipped tank. It also keeps a move from a tank
  // of 5,000 to one of 6,000 from being counted up as growth.
  _oldPower = GetCurrentTankPower();
  ShowTroop();
}

void DecorateWindow::ShowTroop() {
  for (int slot = 0; slot < std::ssize(_tankList); ++slot) {
    _tankList[slot]->SetUp(slot);
    _tankList[slot]->Select(slot == _currentIndex);
  }
}

int DecorateWindow::GetCurrentTankPower() const {
  const std::shared_ptr<TankItem>& tank = App::UserProfile().EquippedTank();
  return tank ? UIAttributes::CurrentTankPower(tank->Mass(), *tank) : 0;
}

// The tank's power counts up visibly when it grows, and otherwise just changes.
void DecorateWindow::OnCustomsChanged() {
  // `_oldPower` is left alone while the page is hidden; ShowTank() sets it afresh on opening.
  if (!ActiveInHierarchy()) return;
  ShowTroop();
  const int power = GetCurrentTankPower();
  // The new power is stored even when it fell. After 5,000, 4,800 and 4,900, the last change
  // counts up from 4,800.
  const int old = std::exchange(_oldPower, power);
  if (old >= power) return;
  _powerContent->SetActive(false);
  // Switching it off and on enables the panel anew even if an earlier count still shows it.
  _powerContent->SetActive(true);
  // An earlier count would otherwise go on writing to the same text and hide the panel too soon.
  Stop("CountPower");
  Start("CountPower", CountPower(old, power));
}

Routine DecorateWindow::CountPower(int from, int to) {
  constexpr float kLingerSeconds = 1.5f;
  _powerText->SetText(Format("{0:N0}", from));
  co_await Seconds{_powerDelay};
  // From 5,000 to 6,000, a quarter of the duration shows 5,250. A duration of zero skips the loop,
  // and with it the division.
  for (float time = 0; time < _powerDuration; time += Time::DeltaTime()) {
    _powerText->SetText(Format("{0:N0}", RoundToInt(Lerp(from, to, time / _powerDuration))));
    co_await NextFrame{};
  }
  // The last frame of the loop falls short of the end, so the exact value is set here.
  _powerText->SetText(Format("{0:N0}", to));
  co_await Seconds{kLingerSeconds};
  _powerContent->SetActive(false);
}

// ---- Badges.

bool DecorateWindow::HasPatternNotEquipped() { return OwnsIdle(CustomsKind::Parrern); }
bool DecorateWindow::HasDecalNotEquipped() { return OwnsIdle(CustomsKind::Decals); }

// Each kind asks whoever tracks its pieces. Patterns and decals have no controller here and are
// checked against the inventory.
bool DecorateWindow::HasNotEquipped(CustomsKind kind) const {
  const User::LocalProfile& profile = App::UserProfile();
  switch (kind) {
    case CustomsKind::Drones:
      return profile.UnlockedDrone() && App::Get<DroneDataController>().HasDroneNotEquipped();
    case CustomsKind::Trail:
      return App::Get<TrailDataController>().HasTrailNotEquipped();
    case CustomsKind::ClanCard:
    case CustomsKind::ClanCardFlag:
      return App::ClanStoreManager().AnyOwnerAndNoEquip(CardTypeOf(kind));
    default:
      return OwnsIdle(kind);
  }
}

bool DecorateWindow::HasNew(CustomsKind kind) const {
  const InventoryNotification& seen = App::InventoryNotification();
  switch (kind) {
    case CustomsKind::Parrern:
      return seen.HasGameNewPattern();
    case CustomsKind::Decals:
      return seen.HasGameNewDecol();
    case CustomsKind::Drones:
      // The unlock applies just to the new drones; a new tip shows the mark even while drones are
      // locked.
      return (seen.HasGameNewDrone() && App::UserProfile().UnlockedDrone()) ||
             ListOf(kind).HasNewTip();
    case CustomsKind::Trail:
      return seen.HasGameNewTrail() || ListOf(kind).HasNewTip();
    // Of the kinds in `kKinds`, the two for clan cards are left. A further kind would need its own
    // case, as CardTypeOf() is applied here.
    default:
      return seen.HasGameNewClanCard(CardTypeOf(kind));
  }
}

void DecorateWindow::RefreshCustomsAlert() {
  for (size_t i = 0; i < _tabs.size(); ++i) {
    const bool isNew = HasNew(kKinds[i]);
    _tabs[i].alertNew->SetActive(isNew);
    // The mark for new pieces takes precedence, so a tab does not show both at once.
    _tabs[i].alert->Show(!isNew && HasNotEquipped(kKinds[i]));
  }
}

// ---- The free view, the drone's skill and the tip.

void DecorateWindow::SetShowHideState(bool state) {
  if (_showHideState == state) return;
  // Stored before the view is updated, because CheckDroneSkill() reads it on the way.
  _showHideState = state;
  ShowAndHideDecorateView(state);
  _eyeShowState->SetActive(state);
  _eyeHideState->SetActive(!state);
}

void DecorateWindow::ClickToShowDecorateView() {
  ui::Sounds().PlayBackWithoutAnimation();
  SetShowHideState(!_showHideState);
}

void DecorateWindow::ShowAndHideDecorateView(bool isShow) {
  _controls->SetActive(isShow);
  Windows::BuyDecorateWindow->DecorateShowBuyView(true, isShow);
  CheckDroneSkill();
}

// On the drones tab, the selected drone goes before the worn one, so the skill follows what the
// player is trying on. On other tabs, or with nothing selected, it is the drone worn in the
// current slot, or null.
std::shared_ptr<DroneItem> DecorateWindow::ShownDrone() const {
  if (_activeTab == CustomsKind::Drones && ActiveWindow()->Current())
    return std::dynamic_pointer_cast<DroneItem>(ActiveWindow()->Current());
  return std::dynamic_pointer_cast<DroneItem>(WornCustom(CustomsKind::Drones, _currentIndex));
}

void DecorateWindow::CheckDroneSkill() { ShowDrone(ShownDrone().get()); }

void DecorateWindow::ShowDrone(const DroneItem* drone) {
  const Def<SkillData> skill = drone ? drone->Data()->DroneSkill() : nullptr;
  // The skill is hidden in the free view as well as when the drone has none.
  ShowSkillContent(skill && _showHideState);
  BuyButtonWindow& panel = *Windows::BuyDecorateWindow;
  // A pop-up that is already open follows the newly shown drone.
  if (panel.ShowsDroneSkillPop()) panel.ShowDroneSkillPop(drone ? drone->Data().get() : nullptr);
  // The old icon and title may stay, since the panel has just been hidden.
  if (!skill) return;
  _skillIcon->SetSprite(skill->Thumbnail());
  _skillTitle->SetText(skill->Title());
}

void DecorateWindow::ShowSkillContent(bool show) { _droneSkillContent->SetActive(show); }

void DecorateWindow::ShowSkillPop() {
  ui::Sounds().PlayPopUpOpen();
  BuyButtonWindow& panel = *Windows::BuyDecorateWindow;
  // The button works as a switch: while the pop-up is open, null is passed in place of the drone.
  const std::shared_ptr<DroneItem> drone = panel.ShowsDroneSkillPop() ? nullptr : ShownDrone();
  panel.ShowDroneSkillPop(drone ? drone->Data().get() : nullptr);
}

// The tip stays up until HideAttributesTips() is called; a further call replaces its text.
void DecorateWindow::ShowAttributesTips(std::string_view msg) {
  _attributesTipsPanel->SetActive(true);
  _attributesTipsText->SetText(std::string(msg));
}

void DecorateWindow::HideAttributesTips() { _attributesTipsPanel->SetActive(false); }
