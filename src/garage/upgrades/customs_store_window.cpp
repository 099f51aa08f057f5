/*
 * Switches between the tabs of one page by dismissing the windows of one and showing those of
 * another, and keeps badges, camera and power display in step. Windows are registered per tab
 * during static initialization, and a tab without windows gets no button. Tab changes go through
 * `SetActiveSelling`, which refuses locked tabs, records the choice in `_activeSelling`, and then
 * updates windows, badges and camera in that order. `Show` picks the tab from `CurrentSelling` and
 * `_tabToReturnTo`; `Dismiss` sets both for the next visit and puts the troop's real tank back.
 * Profile and order events bound in `OnCreated` redraw the badges.
 */
#include "garage/upgrades/customs_store_window.h"

#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/requests/chests.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/activity_popup.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/store/purchase_state.h"
#include "commerce/store/store.h"
#include "data/progress/player_level_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tanks/ui_attributes.h"
#include "data/tokens/commander_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/enum_names.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/cameras/garage_camera.h"
#include "garage/commanders/commander_manager.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/tech_tree/research/tank_tech_list_window.h"
#include "garage/tech_tree/tech_tree_utils.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/top_bar/top_bar.h"
#include "garage/troop/upgrade_news.h"
#include "garage/troop_editor/tank_troop_editor.h"
#include "garage/upgrades/customs_store_button.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "metagame/records/store/special_offer.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/screens/comes_back.h"

REGISTER_COMPONENT(CustomsStoreWindow);

namespace {

using SelectType = CustomsStoreWindow::SelectType;
constexpr SelectType kAllTabs[] = {SelectType::UpgradeParts, SelectType::TechTree,
                                   SelectType::Commander};
constexpr float kPowerSeconds = 1, kUpgradeSeconds = 3;

// The array is a local static because `TabWindows` objects in other .cpp files fill it during
// static initialization, whose order across files is not fixed. It is built on the first call,
// whichever file makes it.
std::vector<ui::ScreenWindow>& WindowsOf(SelectType tab) {
  static std::array<std::vector<ui::ScreenWindow>, std::size(kAllTabs)> windows;
  return windows.at(std::to_underlying(tab));
}

// The action panel must be shown before the list, which selects a part as soon as it opens.
const CustomsStoreWindow::TabWindows kPartsTab(SelectType::UpgradeParts,
                                               ui::Windows<BuyButtonWindow, UpgradeListWindow>());

// A window is named either by key or, without one, by class name. The cast to a reference throws
// if the object is not a `GameScreen::Window`, so only such windows may be registered for a tab.
GameScreen::Window& Resolve(const ui::ScreenWindow& window) {
  const AnyRef made = window.key ? AnyRef(*window.key) : AnyRef(&ui::GetByName(window.className));
  return dynamic_cast<GameScreen::Window&>(*made.Untyped());
}

void DismissTab(SelectType tab) {
  for (const ui::ScreenWindow& window : WindowsOf(tab)) {
    // Checks that the window exists before resolving it, so closing a tab leaves alone the windows
    // that were not opened yet.
    const bool built =
        window.key ? window.key->IsBuilt() : ui::FindByName(window.className) != nullptr;
    if (built && Resolve(window).Active()) Resolve(window).Dismiss();
  }
}

}  // namespace

CustomsStoreWindow::TabWindows::TabWindows(SelectType tab, std::vector<ui::ScreenWindow> windows) {
  // Appends, so several registrations for one tab add up. The order inside one registration is
  // kept, and `ChangeTabBtn` shows the windows in that order.
  std::ranges::move(windows, std::back_inserter(WindowsOf(tab)));
}

UpgradeListWindow& CustomsStoreWindow::UpgradeList() const { return *ui::Get<UpgradeListWindow>(); }

void CustomsStoreWindow::Wire(Wiring& w) {
  w.Click(_upgradeButton, [this] { SetActiveSelling("UpgradeParts"); });
  w.Click(_techTreeButton, [this] {
    // Set before the switch, so the tap is remembered even when the tab turns out to be locked.
    isClickTechButton = true;
    SetActiveSelling("TechTree");
  });
  w.Click(_commanderButton, [this] { SetActiveSelling("Commander"); });
  w.StartsHidden(_upEffects, _powerUpEffects, _attributesTipsPanel, _commanderUpIng);
}

void CustomsStoreWindow::OnCreated() {
  Window::OnCreated();
  App::SpecialRemoteOfferManager().DiscountsOfferRefreshed.Bind(
      this, &CustomsStoreWindow::SetDiscountInfo);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.PartsUpgrade.Bind(this, &CustomsStoreWindow::OnPartUpgraded);
    profile.TechPointsChanged.Bind(this, &CustomsStoreWindow::SkillAlert);
    profile.Orders().StateChanged.Bind(this, &CustomsStoreWindow::RefreshBadges);
    // The held item may belong to the inventory of an earlier profile, so it is looked up again by
    // its tank's id.
    if (_tankSkillItem) TankItemData(_tankSkillItem->Data());
    RefreshBadges();
  });
}

// The routines that would hide these effects stop when the page is hidden.
void CustomsStoreWindow::OnDisabled() {
  Window::OnDisabled();
  _upEffects->SetActive(false);
  _powerUpEffects->SetActive(false);
}

// ---- Entering and leaving.

void CustomsStoreWindow::Inter(const Def<TankData>& tank) {
  _collectionTank = tank;
  // Must precede `ShowScreen`, because `Show` reads it and would otherwise go on to the tab left
  // over from an earlier visit.
  _tabToReturnTo = SellingCustom::UpgradeParts;
  ui::Sounds().PlayBottomBarButtons();
  App::ScreenManager()->ShowScreen(Screens::CustomsStore);
  // Without a tank the page still opens, but the list and the camera keep their own choice.
  if (!tank) return;
  UpgradeList().SetTargetTank(tank);
  App::GarageControllers()->GarageTankSelectController()->SetTankGarageCameraPos(*tank);
}

void CustomsStoreWindow::GoToTab(SellingCustom selling, const Def<TankData>& tank) {
  // Set before `Inter`, so that a `Show` it leads to starts on this tab. The call after `Inter`
  // selects the tab even when the page was already open. A locked tab is refused there with a
  // message.
  CurrentSelling = selling;
  HasGoToTab = true;
  Inter(tank);
  SetActiveSelling(EnumName(selling));
}

void CustomsStoreWindow::Show() {
  Window::Show();
  App::TankPartsClaimClickCooling() = App::TankPartsUpdateClickCooling() = true;
  App::IsAddAttribute() = false;
  if (const auto bar = ui::Find<GarageBottonBar>()) bar->ShowTankStateUI(false);
  if (const auto bar = ui::Find<TopBar>()) bar->ShowClanWarContent(false);
  _techTreeButton->SetActive(!WindowsOf(SelectType::TechTree).empty());
  _commanderButton->SetActive(!WindowsOf(SelectType::Commander).empty());
  SetCurrentShowTankInfo();
  // Only fills a gap: a tank already named through `TankItemData` stays the subject of the tech
  // tree badges.
  if (!_tankSkillItem && App::UserProfile().EquippedTank())
    _tankSkillItem = App::UserProfile().EquippedTank();
  SetActiveSelling(EnumName(CurrentSelling));
  // Opens the tab of the parts first, because its list restores the tank that was shown before.
  if (_tabToReturnTo != SellingCustom::UpgradeParts) SetActiveSelling(EnumName(_tabToReturnTo));
  HideAttributesTips();
  // Needed even after the tab calls above, since `SetActiveSelling` returns before it reaches the
  // badges when a tab is locked or has no windows.
  RefreshBadges();
  // Shows the offer that is known now. If the refresh requested next brings new ones,
  // `DiscountsOfferRefreshed` runs this again.
  SetDiscountInfo();
  App::SpecialRemoteOfferManager().TryRefreshUpgradeDiscountOffers();
}

void CustomsStoreWindow::Dismiss() {
  // Read before the base class hides the window, since the cleanup below must run only for a page
  // that was really showing.
  const bool wasActive = Active();
  Window::Dismiss();
  // Necessary even if the page was already hidden by a popup when the player left it.
  if (const auto bar = ui::Find<TopBar>()) {
    bar->ActivityPopup().SetActiveWindow(false);
    bar->ShowClanWarContent(true);
  }
  if (!wasActive || !App::GarageControllers()) return;
  for (const SelectType tab : kAllTabs) DismissTab(tab);
  RestoreTroop();
  const bool comesBack = ui::ComesBack(Screens::CustomsStore);
  // Takes `_activeSelling` before it is reset below. Leaving from the tech tree with a return
  // pending stores `TechTree`, so the next `Show` opens the parts and then the tech tree. Without
  // a return, the list's index and the requested tank are dropped as well.
  _tabToReturnTo = comesBack ? _activeSelling : SellingCustom::UpgradeParts;
  if (const auto list = ui::Find<UpgradeListWindow>(); list && !comesBack) {
    list->ResetIndex();
    _collectionTank = nullptr;
  }
  if (const auto bar = ui::Find<GarageBottonBar>()) bar->ShowTankStateUI(true);
  _activeSelling = CurrentSelling = SellingCustom::UpgradeParts;
  HasGoToTab = false;
  // The exchange clears the flag as it reads it, so one request leads to one fetch.
  if (std::exchange(IsRefreshInventory, false)) App::GetInventory();
}

// While the player looked at his other tanks on this page, the shown tank counted as equipped. This
// restores the one that really is.
void CustomsStoreWindow::RestoreTroop() {
  User::LocalProfile& profile = App::UserProfile();
  const auto& troop = profile.EquippedTanks();
  const int slot = profile.EquippedTankIndex();
  // An index outside the troop or an empty slot leaves the equipped tank as it is. `std::ssize`
  // keeps the comparison signed.
  if (slot < 0 || slot >= std::ssize(troop) || !troop[slot]) return;
  if (profile.EquippedTank() != troop[slot]) profile.SetCustomEquippedTank(troop[slot]);
  TankTroopEditor::SetInitializationTankEquipped();
}

// ---- The tabs.

void CustomsStoreWindow::SetActiveSelling(std::string_view item) {
  // Names that match no `SellingCustom` are ignored. The lock checks come before anything is
  // changed, so a refused tab leaves the current one open.
  const std::optional<SellingCustom> selling = engine::ParseEnum<SellingCustom>(item);
  if (!selling) return;
  const bool isTech = *selling == SellingCustom::TechTree;
  const bool isCommander = *selling == SellingCustom::Commander;
  if (isTech && !App::isUnlockTechButton()) {
    return App::GameEventsController().UnlockTankSlot(
        LocalizationKey("upgrades.techNotOpen").GetLocalized());
  }
  if (isCommander && App::CommanderManager().isLocked()) {
    return App::GameEventsController().PlainTextPrompt(
        LocalizationKey("upgrades.crewLocked")
            .GetLocalized(User::Profile::Data().CommanderLevelUnlocked()->Level()));
  }
  _activeSelling = *selling;
  const SelectType tab = isTech        ? SelectType::TechTree
                         : isCommander ? SelectType::Commander
                                       : SelectType::UpgradeParts;
  // These choices are recorded in `_activeSelling` but open nothing: the visible tab, its badges
  // and the camera stay as they were.
  if (*selling == SellingCustom::Decals || *selling == SellingCustom::Patterns ||
      WindowsOf(tab).empty()) {
    return;
  }
  ui::Sounds().PlayTabsAndJoinButtons();
  // The highlight belongs to the part selected in the list, so it must not stay on the tank under
  // another tab.
  if (tab != SelectType::UpgradeParts)
    App::GarageControllers()->GarageTankSelectController()->HideAllHightlightPart();
  ChangeTabBtn(tab);
  SetSelectTypeItem(tab);
  FocusCamera();
}

// Closes the windows of the other tabs before opening those of `type`, so two tabs do not lie over
// the page together.
void CustomsStoreWindow::ChangeTabBtn(SelectType type) {
  const std::pair<SelectType, const Ref<CustomsStoreButton>&> buttons[] = {
      {SelectType::UpgradeParts, _upgradeButton},
      {SelectType::TechTree, _techTreeButton},
      {SelectType::Commander, _commanderButton}};
  for (const auto& [tab, button] : buttons) {
    if (tab != type) DismissTab(tab);
    tab == type ? button->Select() : button->Deselect();
  }
  // Windows already open are left alone, so tapping the current tab does not restart them. One
  // that is still closing is shown again, or it would vanish after the switch.
  for (const ui::ScreenWindow& window : WindowsOf(type))
    if (!Resolve(window).Active() || Resolve(window).Dismissing()) Resolve(window).Show();
}

void CustomsStoreWindow::SetSelectTypeItem(SelectType type) {
  selectType = type;
  RefreshBadges();
}

void CustomsStoreWindow::SelectUpgradeList() { SetActiveSelling("UpgradeParts"); }

void CustomsStoreWindow::ShowTechTreeInfoPop(GameScreen::Window&, float) {
  ui::Get<BuyButtonWindow>()->Dismiss();
}

void CustomsStoreWindow::InitTechTreeInfo() {
  // Only an open list is filled again; the badges are redrawn either way.
  if (const auto list = ui::Find<TankTechListWindow>(); list && list->Active()) list->SetUp();
  SkillAlert();
}

// The other two tabs show the tank as the home does.
void CustomsStoreWindow::FocusCamera() {
  if (_activeSelling == SellingCustom::TechTree || _activeSelling == SellingCustom::Commander)
    return;
  GarageCamera* camera = App::GarageControllers()->GarageCamera();
  const Vector3 pose =
      _activeSelling == SellingCustom::UpgradeParts ? _partsPagingCameraPos : _defaultCameraPos;
  // The vector carries angles, not a position: for the parts it passes a yaw of 218, a pitch of
  // 15.7 and a field of view of 58.
  if (camera && camera->Enabled()) camera->CloseupShot(pose.x, pose.y, pose.z);
}

// ---- The tank.

int CustomsStoreWindow::CurrentTankIndex() const { return UpgradeList().CurrentTankIndex(); }

bool CustomsStoreWindow::CurrentTankUnlock() const {
  // A page opened without a particular tank counts as showing an owned one.
  return !_collectionTank || App::UserProfile().HasTank(_collectionTank);
}

int CustomsStoreWindow::EnterTankIndex() const {
  if (!_collectionTank) return -1;
  const auto& troop = App::UserProfile().EquippedTanks();
  // Empty slots are skipped in the comparison but still counted, so the result is a true slot
  // number: with a tank, an empty slot and the wanted tank, it is 2.
  const auto found = std::ranges::find_if(troop, [&](const auto& tank) {
    return tank && tank->UniqueId() == _collectionTank->UniqueId();
  });
  return found == troop.end() ? -1 : static_cast<int>(found - troop.begin());
}

void CustomsStoreWindow::SetCurrentShowTankInfo() {
  App::Get<GarageTankSelectControllerList>().ShowOnly(App::UserProfile().EquippedTankIndex());
}

void CustomsStoreWindow::TankItemData(const Def<TankData>& tankData) {
  // `tankData` must not be null. If the lookup finds no item, the next `Show` falls back to the
  // equipped tank.
  _tankSkillItem = App::UserProfile().Inventory().Find<TankItem>(tankData->UniqueId());
  SkillAlert();
}

// ---- The badges.

int CustomsStoreWindow::CheckTankState(const TankItem& tank) {
  int delivered = 0, running = 0;
  for (const OrderPtr& order : App::UserProfile().Orders()) {
    // The cast gives null for orders of anything but a part upgrade, which are passed over.
    const auto* upgrade = dynamic_cast<const BuyablePartUpgrade*>(order->Buyable().get());
    if (!upgrade || upgrade->Tank()->UniqueId() != tank.UniqueId()) continue;
    delivered += order->State() == OrderState::Delivered;
    running += order->State() == OrderState::PendingDelivery;
  }
  // A finished upgrade outranks a running one, and both outrank one that can be bought: one
  // delivered and two pending orders give 1. Affordability is looked at only when neither kind of
  // order exists.
  if (delivered > 0) return 1;
  if (running > 0) return 2;
  const auto owned = App::UserProfile().Inventory().Find<TankItem>(tank.UniqueId());
  return UpgradeNews::Of(owned).partAffordable ? 3 : 0;
}

// While the commanders are locked the answer is false without asking for any states, so none of
// their badges light up.
static bool HasCommanderIn(std::initializer_list<CommanderCardState> states) {
  const ::CommanderManager& commanders = App::CommanderManager();
  return !commanders.isLocked() &&
         std::ranges::any_of(User::Profile::Data().CommanderDatas(), [&](const auto& commander) {
           return std::ranges::count(states, commanders.GetCommanderState(IdOf(commander))) > 0;
         });
}

bool CustomsStoreWindow::isCommanderCanActive() {
  return HasCommanderIn({CommanderCardState::CanActivation, CommanderCardState::CanClaim});
}
bool CustomsStoreWindow::isCommanderCanUp() {
  return HasCommanderIn({CommanderCardState::CanUpLevel, CommanderCardState::CanUpStar});
}
bool CustomsStoreWindow::isCommanderInUpIng() {
  return HasCommanderIn({CommanderCardState::PendingDelivery});
}

// The tab badges call the player to a tab he is not on, so these checks are false while their own
// tab is selected.
bool CustomsStoreWindow::isTechTreeAlert() const {
  return selectType != SelectType::TechTree && TechTreeUtils::TechTreeCanUpgrades(_tankSkillItem);
}

bool CustomsStoreWindow::isTechTreeInProgressAlert() const {
  return selectType != SelectType::TechTree && TechTreeUtils::TechTreeInProgress(_tankSkillItem);
}
bool CustomsStoreWindow::isTechTreeClaimAlert() const {
  return selectType != SelectType::TechTree && TechTreeUtils::TechTreeCanClaim(_tankSkillItem);
}

// Without an equipped tank this is 0, which matches none of the three checks below.
static int EquippedTankState() {
  const std::shared_ptr<TankItem>& tank = App::UserProfile().EquippedTank();
  return tank ? CustomsStoreWindow::CheckTankState(*tank) : 0;
}

bool CustomsStoreWindow::isTankUpgradeAlert() const {
  return selectType != SelectType::UpgradeParts && EquippedTankState() == 3;
}
bool CustomsStoreWindow::isTankInProgressAlert() const {
  return selectType != SelectType::UpgradeParts && EquippedTankState() == 2;
}
bool CustomsStoreWindow::isTankClaimAlert() const {
  return selectType != SelectType::UpgradeParts && EquippedTankState() == 1;
}

void CustomsStoreWindow::RefreshBadges() {
  // Events may arrive while the page is hidden. Skipping them loses nothing, because `Show`
  // redraws the badges.
  if (!ActiveInHierarchy()) return;
  ShowTankUpgradeAlert();
  SkillAlert();
  SetCommanderAlert();
}

// `CheckTankState` returns a single number, so at most one of these three is lit.
void CustomsStoreWindow::ShowTankUpgradeAlert() {
  tankUpgradeAlert->SetActive(isTankUpgradeAlert());
  tankInProgressAlert->SetActive(isTankInProgressAlert());
  tankClaimAlert->SetActive(isTankClaimAlert());
}

// Unlike the parts, the tech tree can be in several of these states at once, so the order is
// settled here: a claim hides progress, and either hides the hint that something can be upgraded.
void CustomsStoreWindow::SkillAlert() {
  const bool claims = isTechTreeClaimAlert(), runs = isTechTreeInProgressAlert();
  _techTreeClaimAlert->SetActive(claims);
  _techTreeInProgressAlert->SetActive(runs && !claims);
  _techTreeAlert->SetActive(isTechTreeAlert() && !runs && !claims);
}

void CustomsStoreWindow::SetCommanderAlert() {
  const bool canActivate = isCommanderCanActive();
  _commanderActive->SetActive(canActivate);
  _commanderCanUp->SetActive(!canActivate && isCommanderCanUp());
}

void CustomsStoreWindow::SetDiscountInfo() {
  using enum HandlerResponses::SpecialOfferType;
  const ::SpecialRemoteOfferManager& offers = App::SpecialRemoteOfferManager();
  const auto bar = ui::Find<TopBar>();
  // An `UPGRADE` offer is preferred, and `UPGRADECLAIM` is used only in its absence. With neither,
  // the popup is not touched.
  auto offer = offers.TryGetValue(UPGRADE);
  if (!offer) offer = offers.TryGetValue(UPGRADECLAIM);
  if (bar && offer) bar->ActivityPopup().ShowOver(*this, *offer);
}

// ---- The power.

void CustomsStoreWindow::OnPartUpgraded() {
  if (!ActiveInHierarchy()) return;
  // Without this, the routine of an earlier upgrade would hide the effect too soon: after a second
  // upgrade 2 seconds later, it would last 1 second instead of 3.
  _upgradeEffect.Stop();
  _upgradeEffect = Start(ShowFor(_upEffects, kUpgradeSeconds));
  TankPower();
}

Routine CustomsStoreWindow::ShowFor(Ref<SceneObject> effect, float seconds) {
  // Switching off and on restarts an effect that is already showing. `effect` is taken by value
  // because the routine outlives the call.
  effect->SetActive(false);
  effect->SetActive(true);
  co_await Seconds{seconds};
  effect->SetActive(false);
}

void CustomsStoreWindow::TankPower() {
  const std::shared_ptr<TankItem>& tank = UpgradeList().ShownTank();
  if (!ActiveInHierarchy() || !tank) return;
  const int power = UIAttributes::CurrentTankPower(tank->Mass(), *tank);
  // Starts from the number on display, not from the tank's former power, so a count that was cut
  // short goes on from where it stood.
  const int shown = static_cast<int>(NewPower);
  UpgradeList().ShowPower(shown);
  // Stopped even when the numbers already match, or an older count would carry on towards an
  // outdated power.
  _powerCount.Stop();
  if (power == shown) return;
  _powerCount = Start(CountPower(shown, power));
  // The effect marks a gain only. Going from 1200 to 1000 counts down without it.
  if (shown < power) Start(ShowFor(_powerUpEffects, kPowerSeconds));
}

Routine CustomsStoreWindow::CountPower(int from, int to) {
  // The first pass shows `from`, and half a second in, a count from 100 to 300 shows 200. After
  // `kPowerSeconds` the clamp holds the fraction at 1, so the exact comparison needs `Lerp` to
  // return `to` itself there.
  for (float time = 0; NewPower != static_cast<float>(to); time += Time::DeltaTime()) {
    NewPower =
        Lerp(static_cast<float>(from), static_cast<float>(to), Clamp01(time / kPowerSeconds));
    UpgradeList().ShowPower(static_cast<int>(NewPower));
    co_await NextFrame{};
  }
}

void CustomsStoreWindow::ShowAttributesTips(std::string_view msg) {
  _attributesTipsPanel->SetActive(true);
  _attributesTipsText->SetText(std::string(msg));
}

void CustomsStoreWindow::HideAttributesTips() { _attributesTipsPanel->SetActive(false); }
