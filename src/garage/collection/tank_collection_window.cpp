/*
 * Drives the collection window, whose one scroll list shows either the garage or the whole
 * collection. A tab, a tier button or a change in the profile rebuilds `_datas`; `Load` then sets
 * the columns and loads the list, which gets its sizes and cells through `GetCellSize` and
 * `GetScrollRectItemEx`. `_isGarage`, `_currentTier` and `_datas` must therefore agree before
 * `Load` runs. `Show` makes the window the list's delegate and widens or narrows the camera's
 * distance, and `Dismiss` takes both back.
 */
#include "garage/collection/tank_collection_window.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "core/text/amount_texts.h"
#include "core/utils/scene_objects.h"
#include "data/catalogue.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/layout/layout.h"
#include "engine/world/component_class.h"
#include "garage/cameras/garage_camera.h"
#include "garage/collection/tank_collection_cells.h"
#include "garage/garage_controllers.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tank_list/tank_filters.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankCollectionWindow);

void TankCollectionWindow::Wire(Wiring& w) {
  // Only the toggle that goes on acts; otherwise the one switched off by the group would load its
  // list too.
  w.Changed(_tabToggles[0], [this](bool on) {
    if (on) TabChanged(true);
  });
  w.Changed(_tabToggles[1], [this](bool on) {
    if (on) TabChanged(false);
  });
  // The value is ignored: a tap on the button while it is on switches it off, and `MarkTier` puts
  // it back.
  w.Changed(_allTiersToggle, [this](bool) {
    OnSortChanged(0);
    MarkTier();
  });
}

void TankCollectionWindow::OnCreated() {
  Window::OnCreated();
  _titleTemplate->Identifier = "title";
  _itemTemplate->Identifier = "tank";
  auto& tabs = Object().GetOrAddComponent<ToggleGroup>();
  for (const auto& toggle : _tabToggles) toggle->SetGroup(&tabs);
  auto& tiers = _tierItemParent->GetOrAddComponent<ToggleGroup>();
  // No tier button is on while all tiers or the collection are shown, so the group must allow
  // that.
  tiers.allowSwitchOff = true;
  for (int tier = 1; tier <= MaxTier(); ++tier) {
    auto& button = Utils::InstantiateListItem(*_baseTierSelectItem, *_tierItemParent);
    // A tap on the chosen tier arrives as off and only restores the mark.
    button.SetUp(_tierTextKey.GetLocalized(Utils::IntToRoman(tier)),
                 [this, tier](bool on) { on ? OnSortChanged(tier) : MarkTier(); });
    button.SelfToggle().SetGroup(&tiers);
    allSelectTierBtns.emplace_back(&button);
  }
  EventOnOpenTransitionFinished.Bind(this, [this] { _scrollRectEx->LoadData(); });
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.TankPurchased.Bind(this, &TankCollectionWindow::ListAnew);
    profile.RankChanged.Bind(this, &TankCollectionWindow::ListAnew);
    profile.Discounts().Changed.Bind(this, &TankCollectionWindow::ListAnew);
    ListAnew();
  });
  App::SpecialRemoteOfferManager().DiscountsOfferRefreshed.Bind(this,
                                                                &TankCollectionWindow::ListAnew);
}

void TankCollectionWindow::ListAnew() {
  // A hidden window can skip this, because `Show` builds the garage list anew.
  if (ActiveInHierarchy()) _isGarage ? InitTankGarage() : InitTankCollection();
}

void TankCollectionWindow::Show() {
  Window::Show();
  // The delegate is set before the tab, since loading the list needs it for the rows.
  _scrollRectEx->Delegate = this;
  SelectTab(true);
  if (const auto filter = ui::Find<TankFilterPop>()) filter->ResetFilter();
  if (App::GarageControllers()) {
    constexpr float kDistance = 13;
    GarageCamera& camera = *App::GarageControllers()->GarageCamera();
    camera.InitTroopCameraTransform();
    // A second `Show` without a `Dismiss` keeps the first distance; otherwise 13 would be stored
    // as the one to return to.
    if (!_distanceBefore) _distanceBefore = camera.MaxDistance();
    camera.SetMaxDistance(kDistance);
  }
  if (const auto upgrades = ui::Find<CustomsStoreWindow>()) upgrades->isClickTechButton = false;
  ShowNewAddTankAlert();
}

void TankCollectionWindow::Dismiss() {
  Window::Dismiss();
  // The stored distance is emptied even without controllers, so the next `Show` records a fresh
  // one.
  if (const auto distance = std::exchange(_distanceBefore, std::nullopt);
      distance && App::GarageControllers())
    App::GarageControllers()->GarageCamera()->SetMaxDistance(*distance);
  _scrollRectEx->Delegate = nullptr;
  if (const auto filter = ui::Find<TankFilterPop>()) filter->ResetFilter();
  SaveLockedLocalTankData();
  ReadAccessoryWeaponRedPoint(0, true);
}

int TankCollectionWindow::MaxTier() { return MaxTankTier(); }

TankCollectionTierBtnItem* TankCollectionWindow::TierButton(int tier) const {
  // Tiers count from 1 and the vector from 0: tier 3 is element 2. The null past the last tier
  // also ends the loop in `MarkTier`.
  return tier >= 1 && tier <= std::ssize(allSelectTierBtns) ? allSelectTierBtns[tier - 1].Get()
                                                            : nullptr;
}

void TankCollectionWindow::SelectTab(bool garage) {
  // Both are set silently, so that `TabChanged` doesn't load the list a second time.
  _tabToggles[garage ? 1 : 0]->SetIsOnSilently(false);
  _tabToggles[garage ? 0 : 1]->SetIsOnSilently(true);
  _isGarage = garage;
  garage ? InitTankGarage() : InitTankCollection();
}

void TankCollectionWindow::TabChanged(bool garage) {
  if (Dismissing()) return;
  _isGarage = garage;
  _scrollRectEx->GoToStart();
  garage ? InitTankGarage() : InitTankCollection();
  ui::Sounds().PlayTabsAndJoinButtons();
}

void TankCollectionWindow::ComputeAlerts() {
  tankAlertData.clear();
  ActiveNewAccessoryWeaponAlert();
  UnlockNewTankAlert();
  UpgradeDiscountAlert();
}

// A wide screen has room for more of them.
int TankCollectionWindow::ColumnsOf(const Grid& grid) const {
  // Each card is counted with one gap, and the width gets one gap more, since the last card needs
  // none. With cards of 200, gaps of 10 and room for 1040, 1050 / 210 gives 5 columns; without the
  // extra gap it would be 4. The grid's own `columns` is the least.
  const float card = (&grid == &_garageGrid ? _itemSize : _collectionItemSize).x + grid.spacing.x;
  const float width = RectOf(_scrollRectEx).Size().x - grid.padding.Total().x + grid.spacing.x;
  return std::max(grid.columns, FloorToInt(width / card));
}

void TankCollectionWindow::Load(const Grid& grid) {
  MarkTier();
  _scrollRectEx->_padding = grid.padding;
  _scrollRectEx->_spacing = grid.spacing;
  // The layout must be up to date before `ColumnsOf` measures the list's width.
  RebuildNow(*this);
  _columns = ColumnsOf(grid);
  _scrollRectEx->SetCount(_columns);
  _scrollRectEx->LoadData();
}

// The number of columns follows the size of the game's window, which may change at any time.
void TankCollectionWindow::OnFrame() {
  const Grid& grid = _isGarage ? _garageGrid : _collectionGrid;
  if (_scrollRectEx->isRuning() && ColumnsOf(grid) != _columns) Load(grid);
}

void TankCollectionWindow::InitTankGarage() {
  ComputeAlerts();
  _datas.clear();
  AddRows(_datas, TanksOfGarage(_currentTier), {}, CollectionRow::Type::Garage, false);
  Load(_garageGrid);
}

void TankCollectionWindow::InitTankCollection() {
  ComputeAlerts();
  _datas.clear();
  for (int tier = 1; tier <= MaxTier(); ++tier) {
    CollectionTanks tanks;
    for (const Def<TankData>& tank : Catalogue::Current().tanks)
      if (tank->Tier() == tier) tanks.push_back(tank);
    AddRows(_datas, tanks, _tierText.GetLocalized(Utils::IntToRoman(tier)),
            CollectionRow::Type::Collection, false);
  }
  Load(_collectionGrid);
}

// Sets all buttons, because a tap on the selected one would otherwise switch it off. The collection
// shows every tier, so no button is marked there.
void TankCollectionWindow::MarkTier() {
  _allTiersToggle->SetIsOnSilently(_isGarage && _currentTier == 0);
  for (int tier = 1; auto* button = TierButton(tier); ++tier)
    button->SelfToggle().SetIsOnSilently(_isGarage && tier == _currentTier);
}

void TankCollectionWindow::OnSortChanged(int tier) {
  // From the collection, the tier that the garage has kept leads back to it, too.
  if (tier == _currentTier && _isGarage) return;
  // A negative tier comes from `RefreshGarageTank` and means a reload of the same list, which
  // keeps the scroll position.
  const bool isRefresh = _currentTier < 0;
  _currentTier = tier;
  if (!isRefresh) _scrollRectEx->GoToStart();
  ReadAccessoryWeaponRedPoint(tier, false);
  ui::Sounds().PlayBattleButtonSound();
  // Choosing a tier always shows the garage's list. The marks are not computed again.
  _isGarage = true;
  _tabToggles[1]->SetIsOnSilently(false);
  _tabToggles[0]->SetIsOnSilently(true);
  const CollectionTanks tanks = TanksOfGarage(tier);
  _datas.clear();
  AddRows(_datas, tanks, {}, CollectionRow::Type::Garage, true);
  Load(_garageGrid);
  OnFilterTierComplete.Raise(tanks);
}

void TankCollectionWindow::RefreshGarageTank() {
  // `exchange` hands over the old tier and leaves -1 behind. With tier 3, the call compares 3 with
  // -1 and so gets past its early return.
  if (_isGarage) OnSortChanged(std::exchange(_currentTier, -1));
}

void TankCollectionWindow::PointAt(const TankData& tank) {
  // A tank of another tier would be missing from the garage's list, so all tiers are listed first.
  if (_currentTier != tank.Tier()) {
    _currentTier = 0;
    SelectTab(true);
  }
  // The search compares addresses, so `tank` must be the catalogue's own object and not a copy.
  // Headings hold null and never match.
  const auto row = std::ranges::find(_datas, &tank,
                                     [](const CollectionRow& each) { return each.TankData.get(); });
  if (row == _datas.end()) return;
  // Set before loading, because garage cards compare their tank with it as they are filled.
  _lastSelectedTankId = tank.UniqueId();
  _scrollRectEx->LoadData();
  _scrollRectEx->GoTo(static_cast<int>(row - _datas.begin()));
}

std::vector<TankCollectionItem*> TankCollectionWindow::Cards() const {
  std::vector<TankCollectionItem*> cards;
  // Only the list's active cells are looked at, so tanks scrolled out of view may be missing.
  // Headings fail the cast and are left out.
  for (const auto& item : _scrollRectEx->ActiveItems)
    if (auto* card = dynamic_cast<TankCollectionItem*>(item.Get())) cards.push_back(card);
  return cards;
}

Vector2 TankCollectionWindow::GetCellSize(int index, bool& isTitle) {
  const CollectionRow& row = _datas.at(index);
  isTitle = !row.TankData;
  if (isTitle) return _titleSize;
  return row.DataType == CollectionRow::Type::Collection ? _collectionItemSize : _itemSize;
}

ScrollRectItemEx* TankCollectionWindow::GetScrollRectItemEx(ScrollRectEx& list, int index) {
  if (index >= std::ssize(_datas)) return nullptr;
  const CollectionRow& row = _datas[index];
  if (!row.TankData) {
    // The cast is unchecked, so `_titleTemplate` must be a `TankCollectionMenuItem`, just as
    // `_itemTemplate` must be a `TankCollectionItem`.
    auto& title = static_cast<TankCollectionMenuItem&>(list.GetScrollRectItemEx(*_titleTemplate));
    title.Setup(row.Title, row.ShowFilter);
    return &title;
  }
  auto& card = static_cast<TankCollectionItem&>(list.GetScrollRectItemEx(*_itemTemplate));
  // The callback and the tank must both be in place before `SetSelectState`, which passes the
  // tank's id to the callback if it is the selected one.
  card.SelectedAction = [this](UniqueId tank) { TankCollectionItemSelected(tank); };
  card.Setup(FirstOrCreate(row.TankData), row.DataType);
  // Collection rows take no part in the selection, so filling them doesn't report a selected tank.
  if (row.DataType != CollectionRow::Type::Collection)
    card.SetSelectState(row.TankData->UniqueId() == _lastSelectedTankId);
  return &card;
}
