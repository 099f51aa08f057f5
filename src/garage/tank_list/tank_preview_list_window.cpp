/*
 * Runs the page on which the player looks through tanks he lacks and buys them. Show collects the
 * tanks, BuildCells puts them into pooled cells, and Select makes one cell current, fills the
 * details and sends the tank to the hall. Taps, the step buttons, filter results and price
 * refreshes all go through Select, so `_lastSelected` is the state that the details, the tech tree
 * and the purchase rely on. The hall is only borrowed: the equipped tank is remembered when a tank
 * has loaded, and Dismiss puts it back. A purchase leads on to the customs store.
 */
#include "garage/tank_list/tank_preview_list_window.h"

#include "app/menus/follow_profile.h"
#include "app/menus/gate.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/activity_popup.h"
#include "commerce/offers/popups/full_level_tank_popup.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "core/utils/scene_objects.h"
#include "data/catalogue.h"
#include "data/missions/activity_data.h"
#include "data/tanks/tank_item.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/cameras/garage_camera.h"
#include "garage/destinations.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/tank_list/scroll_to_cell.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tank_list/tank_filters.h"
#include "garage/tank_list/tank_info_popup.h"
#include "garage/tank_list/tank_item_list.h"
#include "garage/top_bar/top_bar.h"
#include "garage/upgrades/customs_store_window.h"
#include "garage/upgrades/store_warnings_controller.h"
#include "metagame/records/store/special_offer.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/list_status.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankPreviewListWindow);

namespace {

constexpr float kSelectedScale = 1.05f, kScrollDelay = 0.5f, kPremiumDelay = 2;
constexpr std::string_view kPremiumGate = "ShowPremiumPopup_49", kPremiumOffer = "PremiumOffer",
                           kScroll = "SetupContentPosWaitTime";

// The object may be destroyed while the routine waits for a frame, so the Ref is tested on every
// pass and once more before the exact target is set.
Routine ScaleTo(Ref<SceneObject> object, Vector3 target) {
  for (float left = 1; object && left > 0; co_await NextFrame{}) {
    left -= Time::DeltaTime();
    object->SetLocalScale(Lerp(object->LocalScale(), target, Clamp01(left)));
  }
  if (object) object->SetLocalScale(target);
}

}  // namespace

void TankPreviewListWindowUtil::DoScale(Component& component, Vector3 target) {
  // A routine that is still running would go on writing its own target to the same object.
  component.Stop("Scale");
  if (component.ActiveInHierarchy())
    component.Start("Scale", ScaleTo(&component.Object(), target));
  else
    component.Object().SetLocalScale(target);
}

void TankPreviewListWindow::Wire(Wiring& w) {
  w.Click(_plusObject, &TankPreviewListWindow::Plus);
  w.Click(_reduceObject, &TankPreviewListWindow::Reduce);
  w.Control("Filter", &TankPreviewListWindow::OnFilter);
  w.Control("TechTree", &TankPreviewListWindow::OpenTechTree);
  w.Control("Info", &TankPreviewListWindow::ShowTankInfoPopup);
  w.StartsHidden(_loadingIndicator);
}

void TankPreviewListWindow::OnCreated() {
  Window::OnCreated();
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.TankPurchased.Bind(this, &TankPreviewListWindow::OnTankPurchased);
    profile.FirstOrderTimeChanged.Bind(this, &TankPreviewListWindow::RefreshPrices);
    profile.FirstPayTimeChanged.Bind(this, &TankPreviewListWindow::RefreshPrices);
    profile.Discounts().Changed.Bind(this, &TankPreviewListWindow::RefreshPrices);
    // The remembered tank is the old profile's.
    if (_tank) _tank = profile.EquippedTank();
    if (ActiveInHierarchy()) RefreshPrices();
  });
  Event<>& sales = App::SpecialRemoteOfferManager().DiscountsOfferRefreshed;
  sales.Bind(this, &TankPreviewListWindow::ShowDiscountInfo);
  sales.Bind(this, &TankPreviewListWindow::RefreshPrices);
}

void TankPreviewListWindow::OnEnabled() {
  // The page can be enabled while there is no garage, and then there is no camera to move.
  if (!App::GarageControllers()) return;
  if (auto* camera = App::GarageControllers()->GarageCamera())
    ChangeCameraPos(*camera, _tankPreviewCameraPos);
}

void TankPreviewListWindow::ChangeCameraPos(GarageCamera& camera, Vector3 pose) {
  camera.CloseupShot(pose.x, pose.y, pose.z);
}

// Ownership is checked afresh on each call, so a bought tank drops out the next time. The order is
// the catalogue's.
TankPreviewListWindow::Tanks TankPreviewListWindow::TanksNotOwned() {
  Tanks tanks;
  for (const Def<TankData>& tank : Catalogue::Current().tanks)
    if (!App::UserProfile().HasTank(tank)) tanks.push_back(tank);
  return tanks;
}

void TankPreviewListWindow::Show() {
  Window::Show();
  CanRefreshState = true;
  _loadingIndicator->SetActive(false);
  // The takeover of the hall waits for a tank to finish loading and runs again after each later
  // load. Dismiss has to remove this binding.
  GarageTankSelectController::TankLoadCompletedAction().Bind(
      this, &TankPreviewListWindow::SetCurrentShowTankInfo);

  // The position must be read before BuildCells, which clears the selection.
  const int last = SelectedIndex();
  Tanks tanks = TanksNotOwned();
  // The list contains only tanks that the player does not own, but a gift may be one that he owns.
  if (_targetTankData && App::UserProfile().HasTank(_targetTankData))
    tanks.insert(tanks.begin(), _targetTankData);
  BuildCells(tanks);
  if (App::GarageControllers())
    App::GarageControllers()->SelectIndex = App::UserProfile().EquippedTankIndex();
  // A named tank wins over the old position. If no cell has it, nothing is selected and the
  // details stay hidden, as BuildCells left them.
  if (_targetTankData) {
    const auto target = std::ranges::find_if(_tankItems, [this](const auto& cell) {
      return cell->Tank()->UniqueId() == _targetTankData->UniqueId();
    });
    if (target != _tankItems.end()) Select(**target);
  } else if (!_tankItems.empty()) {
    // The old position is fitted to the new list: with 4 cells, 5 becomes 3, and -1, for no
    // selection, becomes 0.
    Select(*_tankItems[Clamp(last, 0, static_cast<int>(std::ssize(_tankItems)) - 1)]);
  }
  ui::Get<BuyButtonWindow>()->SetTitle();
  ui::Get<BuyButtonWindow>()->ShowSpecialEffect(false);
  if (const auto bar = ui::Find<TopBar>()) bar->ShowClanWarContent(false);
  // The list is complete again, so the popup must not keep choices from an earlier filter.
  if (const auto filter = ui::Find<TankFilterPop>()) filter->ResetFilter();
  ShowDiscountInfo();
}

void TankPreviewListWindow::Dismiss() {
  Window::Dismiss();
  GarageTankSelectController::TankLoadCompletedAction().Remove(
      this, &TankPreviewListWindow::SetCurrentShowTankInfo);
  // The named tank counts for one showing. Without a new TakeAdvise, the next Show goes back to
  // the old position.
  _targetTankData = nullptr;
  CancelInvoke(kScroll);
  // Only the scale is undone. `_lastSelected` stays set, because the next Show takes the position
  // from it.
  if (_lastSelected) _lastSelected->Object().SetLocalScale(Vector3(1));
  // An empty list leaves the panel's content hidden, so it is switched on again here.
  ui::Get<BuyButtonWindow>()->ContentActive(true);
  if (App::GarageControllers()) SetCurrentDismissTankInfo();
  if (const auto bar = ui::Find<TopBar>()) {
    bar->ActivityPopup().SetActiveWindow(false);
    bar->ShowClanWarContent(true);
  }
  if (const auto filter = ui::Find<TankFilterPop>()) filter->ResetFilter();
}

// The cells are used again in the order of the list.
void TankPreviewListWindow::BuildCells(const Tanks& tanks) {
  // This must come before the cells are handed out again, or the enlarged scale would pass to
  // whichever tank the old cell shows next.
  Deselect();
  _tankItems.clear();
  // The pool only grows, and each cell is bound once, when it is made, so using it again adds no
  // second handler. With 10 pooled cells and 4 tanks, cells 0 to 3 are filled and 4 to 9 hidden.
  while (_tankItemPool.size() < tanks.size()) {
    auto& cell = Utils::InstantiateListItem(*_tankItem, *_content);
    cell.EventItemSelected.Bind(this, &TankPreviewListWindow::Select);
    _tankItemPool.emplace_back(&cell);
  }
  for (size_t i = 0; i < _tankItemPool.size(); ++i) {
    _tankItemPool[i]->SetActive(i < tanks.size());
    if (i >= tanks.size()) continue;
    _tankItemPool[i]->Setup(tanks[i]->CreateItem());
    _tankItemPool[i]->Selected(false);
    _tankItems.push_back(_tankItemPool[i]);
  }
  // An empty list has two causes with different messages: the player owns every tank, or the
  // filter matched none of those he lacks.
  if (!tanks.empty())
    _noTanks->Hide();
  else if (TanksNotOwned().empty())
    _noTanks->ShowEmpty("tankPreview.allOwned", "trophy");
  else
    _noTanks->ShowEmpty("tankList.none", "tank");
  // No cell is selected at this point. The caller has to call Select to bring the details back.
  ShowDetails(false);
}

void TankPreviewListWindow::ShowDetails(bool shown) {
  _details->SetActive(shown);
  // Each step button shows only if there is a neighbour on its side: at index 0 of 3, plus is
  // visible and reduce is not.
  _plusObject->SetActive(shown && SelectedIndex() + 1 < std::ssize(_tankItems));
  _reduceObject->SetActive(shown && SelectedIndex() > 0);
  ui::Get<BuyButtonWindow>()->ContentActive(shown);
}

std::shared_ptr<TankItem> TankPreviewListWindow::SelectedTank() const {
  return _lastSelected ? _lastSelected->Tank() : nullptr;
}

int TankPreviewListWindow::SelectedIndex() const {
  // The result is -1 both without a selection and for a selected cell that is no longer in the
  // list.
  const auto found = std::ranges::find(_tankItems, _lastSelected);
  return _lastSelected && found != _tankItems.end() ? static_cast<int>(found - _tankItems.begin())
                                                    : -1;
}

void TankPreviewListWindow::Deselect() {
  if (!_lastSelected) return;
  TankPreviewListWindowUtil::DoScale(*_lastSelected, Vector3(1));
  _lastSelected->Selected(false);
  _lastSelected = nullptr;
}

// `_lastSelected` has to be set before SetupChangeState and CheckPremiumPopup, which read the tank
// from it. Selecting the current cell again is allowed and repeats all the steps.
void TankPreviewListWindow::Select(TankItemList& cell) {
  Deselect();
  _lastSelected = &cell;
  TankPreviewListWindowUtil::DoScale(cell, Vector3(kSelectedScale));
  cell.Selected(true);
  SetupChangeState();
  CanRefreshState = true;
  // Dropping the earlier timer makes several quick selections end in one scroll. The callback
  // reads `_lastSelected` when it fires, so it goes to the latest cell, and it does nothing if the
  // page has closed.
  CancelInvoke(kScroll);
  Invoke(kScroll, kScrollDelay, [this] {
    if (_lastSelected && ActiveInHierarchy()) ScrollToCell(*_scrollRect, RectOf(*_lastSelected));
  });
  CheckPremiumPopup();
}

void TankPreviewListWindow::Step(int direction) {
  const int index = SelectedIndex(), next = index + direction;
  // Steps past either end are ignored, and so are steps without a selection, where the index is
  // -1.
  if (index >= 0 && next >= 0 && next < std::ssize(_tankItems)) Select(*_tankItems[next]);
}

void TankPreviewListWindow::SetupChangeState() {
  const std::shared_ptr<TankItem> tank = SelectedTank();
  if (!tank) return;
  const TankFacts facts = DescribeTank(tank);
  ShowDetails(true);
  _tankTypeIcon->SetSprite(facts.typeIcon);
  _typeText->SetText(facts.type);
  _tankName->SetText(ToUpper(facts.title));
  _tankName->SetColor(facts.isPremium ? _tankNamePremiumColor : _tankNameColor);
  _premiumImage->SetActive(facts.isPremium);
  _powerText->SetText(Format("{0:N0}", facts.power));
  // The popup is filled at every selection, which is why ShowTankInfoPopup only has to append it.
  ui::Get<TankInfoPopup>()->SetUp(tank->Data());
  SetupActivityRequirements(*tank->Data());
  if (App::GarageControllers())
    App::GarageControllers()->GarageTankSelectController()->SelectTank(tank);
}

void TankPreviewListWindow::SetupActivityRequirements(const TankData& tank) {
  const auto& activities = tank.ActivityRequirements();
  // The activity icon and the tier badge exclude each other, and activities come first. A tank
  // with neither an activity nor a tier picture shows none. Of several activities, only the first
  // gives the picture.
  _activityIcon->SetActive(!activities.empty());
  _tierBadge->SetActive(activities.empty() && tank.TierThumbnail());
  if (!activities.empty())
    _activityIcon->SetSprite(activities.front()->Sprite());
  else if (tank.TierThumbnail())
    _tierIcon->SetSprite(tank.TierThumbnail());
}

// This is asked before the delay, after it and again just before the offer opens, since the
// selection, the membership or an open offer can change in between.
bool TankPreviewListWindow::WantsPremium() const {
  const std::shared_ptr<TankItem> tank = SelectedTank();
  const auto offer = ui::Find<SubscriptionOfferPopUp>();
  const User::LocalProfile& player = App::UserProfile();
  return tank && tank->Data()->RequiresPremium() && !player.HasVip() &&
         !player.HasTank(tank->Data()) && !(offer && offer->Active());
}

void TankPreviewListWindow::CheckPremiumPopup() {
  // Each selection starts the two seconds anew, so the offer comes only when the player stays on a
  // tank.
  Stop(kPremiumOffer);
  if (FullLevelTankPopup::TakeKeepsPremiumOfferAway()) return;
  if (ActiveInHierarchy() && WantsPremium() && App::Gate(kPremiumGate).IsOpen())
    Start(kPremiumOffer, ShowPremiumPopUpRoutine());
}

Routine TankPreviewListWindow::ShowPremiumPopUpRoutine() {
  co_await Seconds{kPremiumDelay};
  if (!WantsPremium()) co_return;
  // The gate closes only when the offer is really due, so a countdown that was cut short does not
  // use it up. ShowPremiumPopup itself ignores the gate.
  App::Gate(kPremiumGate).CloseForToday();
  ShowPremiumPopup();
}

void TankPreviewListWindow::ShowPremiumPopup() {
  // Other code can call this directly, so the conditions are tested here too.
  if (Dismissing() || !WantsPremium()) return;
  App::ScreenManager()->ShowScreen(Screens::PremiumScreen);
  ui::Get<SubscriptionOfferPopUp>()->Init(SubscriptionOfferPopUp::PopUpType::Tanks, "TanksScreen");
}

void TankPreviewListWindow::SetCurrentShowTankInfo() {
  const User::LocalProfile& profile = App::UserProfile();
  // The controllers must exist here, and in SetCurrentDismissTankInfo once a tank is remembered.
  // Dismiss checks for them before it calls that one.
  GarageControllers& garage = *App::GarageControllers();
  _index = profile.EquippedTankIndex();
  _tank = profile.EquippedTank();
  if (auto* slots = garage.GetComponent<GarageTankSelectControllerList>()) slots->ShowOnly(_index);
  garage.SelectIndex = _index;
}

void TankPreviewListWindow::SetCurrentDismissTankInfo() {
  // Taking the tank out of `_tank` makes a second call harmless, as is a call when no takeover has
  // happened.
  const std::shared_ptr<TankItem> tank = std::exchange(_tank, nullptr);
  if (!tank) return;
  User::LocalProfile& profile = App::UserProfile();
  GarageControllers& garage = *App::GarageControllers();
  // If another tank was equipped during the preview, the remembered one is equipped again.
  if (profile.EquippedTank()->UniqueId() != tank->UniqueId()) profile.SetEquippedTank(tank);
  if (const auto* slots = garage.GetComponent<GarageTankSelectControllerList>())
    for (const auto& selector : slots->All()) selector->ShowTank();
  garage.SelectIndex = _index;
}

void TankPreviewListWindow::OnTankPurchased() {
  // The event names no tank, so the selected one is taken as the one bought.
  if (const std::shared_ptr<TankItem> tank = SelectedTank(); tank && ActiveInHierarchy())
    Start(ShowCustomsStoreScreen(tank->Data()));
}

// The tank is passed by value, so the routine keeps its own copy while it waits, even if the
// selection changes.
Routine TankPreviewListWindow::ShowCustomsStoreScreen(Def<TankData> tank) {
  _loadingIndicator->SetActive(true);
  // The page may only be popped once the screen manager allows it; the loading indicator covers
  // the wait.
  co_await WaitUntil{[] { return App::ScreenManager()->CanDismissInternal(); }};
  CanRefreshState = true;
  _loadingIndicator->SetActive(false);
  // The page leaves the stack first, so the store does not open on top of it.
  App::ScreenManager()->Pop(Screens::TankPreview);
  ui::Get<CustomsStoreWindow>()->Inter(tank);
  ui::Sounds().PlayBottomBarButtons();
  App::Get<StoreWarningsController>().OnScreenShown();
}

void TankPreviewListWindow::RefreshPrices() {
  if (!ActiveInHierarchy()) return;
  // Select clears `_lastSelected` before setting it again, so a copy of the Ref is passed. As a
  // full selection, this also restarts the scroll timer and the premium countdown.
  if (_lastSelected) Select(*Ref(_lastSelected));
  // Cells are redrawn in place and none is removed: a tank that has become owned keeps its cell
  // until the list is built again.
  for (const auto& cell : _tankItems) cell->Refresh();
}

void TankPreviewListWindow::ShowDiscountInfo() {
  const auto bar = ui::Find<TopBar>();
  const auto offer =
      App::SpecialRemoteOfferManager().TryGetValue(HandlerResponses::SpecialOfferType::TANK);
  if (bar && offer) bar->ActivityPopup().ShowOver(*this, *offer);
}

void TankPreviewListWindow::OnFilter() {
  const Ref filter = ui::Get<TankFilterPop>();
  // A popup closed without a result leaves its binding behind. Removing it first keeps the result
  // from being handled twice.
  filter->OnFilterComplete.RemoveAll(this);
  filter->OnFilterComplete.Bind(this, &TankPreviewListWindow::OnFilterComplete);
  filter->TakeAdvise(0, 0);
  // The popup gets all the tanks not owned, not those now listed, so a new filter replaces the
  // previous one instead of narrowing it further.
  filter->TakeAdvise(TanksNotOwned());
  App::ScreenManager()->AppendWindow(filter);
}

void TankPreviewListWindow::OnFilterComplete(const Tanks& tanks) {
  ui::Get<TankFilterPop>()->OnFilterComplete.RemoveAll(this);
  BuildCells(tanks);
  // If the filter matched nothing, there is no cell to select, and the message from BuildCells
  // stays.
  if (!_tankItems.empty()) Select(*_tankItems.front());
}

void TankPreviewListWindow::OpenTechTree() {
  if (const std::shared_ptr<TankItem> tank = SelectedTank()) Destinations::ShowTechTree(tank);
}

void TankPreviewListWindow::ShowTankInfoPopup() {
  if (SelectedTank()) App::ScreenManager()->AppendWindow(ui::Get<TankInfoPopup>());
}
