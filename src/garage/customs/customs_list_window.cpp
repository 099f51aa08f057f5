#include "garage/customs/customs_list_window.h"

#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/timed_gear.h"
#include "data/store/discount_offer.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"
#include "garage/customs/decorate_window.h"
#include "garage/customs/wearing.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/inventory/inventory_notification.h"
#include "garage/rewards/cells/common_reward_item.h"
#include "platform/environment/app_environment.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/texts/effect_texts.h"
#include "ui/wiring.h"

namespace {

// The names of the kinds in the inventory's marks, indexed by `CustomsKind`.
constexpr std::array kSeenNames{"Pattern", "Decol", "Drone", "Trail", "ClanCard", "ClanCard"};

int Slot() { return App::UserProfile().EquippedTankIndex(); }

GarageTankSelectController& Tank() {
  return *App::GarageControllers()->GarageTankSelectController();
}

UniqueId PieceIdOf(const CustomPtr& custom) {
  const auto* piece = dynamic_cast<const TimedGearItem*>(custom.get());
  return piece ? piece->Id() : UniqueId();
}

// Finds the same piece in the new list. If it is missing, finds another piece of the same
// definition, because a custom that has just been bought gets a new piece.
CustomPtr FindAgain(const std::vector<CustomPtr>& customs, const CustomPtr& wanted) {
  if (!wanted) return nullptr;
  const UniqueId piece = PieceIdOf(wanted);
  const auto same = std::ranges::find_if(customs, [&](const CustomPtr& each) {
    return each == wanted || (!piece.IsEmpty() && PieceIdOf(each) == piece);
  });
  if (same != customs.end()) return *same;
  const auto alike = std::ranges::find(customs, wanted->UniqueId(), &DataItem::UniqueId);
  return alike == customs.end() ? nullptr : *alike;
}

}  // namespace

void CustomsListWindow::Wire(Wiring& w) { w.StartsHidden(_template); }

void CustomsListWindow::OnAssembled() {
  Window::OnAssembled();
  _customs.Bind(_scroller, _template, [this](CustomsListItem& cell, const CustomPtr& custom) {
    SetupCell(cell, custom);
  });
  // If the list snaps to its cells, dragging it also selects a custom.
  _scroller->Snapped.Bind(this,
                          [this](ListView&, int index) { Choose(_customs.Rows().at(index)); });
}

void CustomsListWindow::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // One purchase raises several of these events, the first of them before everything is booked.
    // So the list is rebuilt only once, in the next frame.
    const auto changed = [this] { RefreshSoon(); };
    for (Event<>* event : {&profile.PatternChanged, &profile.DecalChanged, &profile.DroneChanged,
                           &profile.TrailChanged, &profile.RankChanged, &profile.GradeChanged,
                           &profile.VipEndingDateChanged, &profile.Discounts().Changed})
      event->Bind(this, changed);
    profile.Inventory().Added.Bind(this, changed);
    profile.Inventory().Removed.Bind(this, changed);
    if (_kind == CustomsKind::Parrern)
      profile.PatternChanged.Bind(this, &CustomsListWindow::PlayPaintEffect);
    if (_kind == CustomsKind::Decals)
      profile.DecalChanged.Bind(this, &CustomsListWindow::PlayPaintEffect);
    _isStale = true;
  });
}

void CustomsListWindow::OnFrame() {
  if (_isStale && !Dismissing()) Refresh();
}

void CustomsListWindow::Show() {
  Window::Show();
  _customs.SetRowsFromStart(Customs());
  _isStale = false;
  _current = FindListed(std::exchange(_advised, UniqueId()));
  _current ? Choose(_current) : ResetEquippedItem();
  ScrollToCurrent();
  if (HasNewTip()) SaveNewTipKey();
}

void CustomsListWindow::Dismiss() {
  Window::Dismiss();
  if (!ActiveInHierarchy()) SetActive(false);  // The free view hides the whole page.
  if (!App::IsValid() || !App::GarageControllers()) return;
  Tank().SetPaintEffectState(false);
  _painted = nullptr;
  TryOn(Tank(), WornCustom(_kind, Slot()));
  MarkAllSeen();
}

void CustomsListWindow::Refresh() {
  _isStale = false;
  if (!ActiveInHierarchy()) return;
  std::vector<CustomPtr> customs = Customs();
  // If the player owns the same custom twice, the piece on this tank is selected. The other piece
  // is worn by another tank, and its card would offer to buy one more.
  const CustomPtr worn = WornCustom(_kind, Slot());
  const bool hasIt = worn && _current && worn->UniqueId() == _current->UniqueId();
  const CustomPtr again = FindAgain(customs, hasIt ? worn : _current);
  // A piece that has just been bought is missing from the list until the server has sent its id.
  // The list stays as it is until then.
  if (!again && _current && DescribeCustom(_current, Slot()).owned) return;
  _customs.SetRows(std::move(customs));
  const bool isAnother = again != _current;  // A bought custom moves in the list.
  again ? Choose(again) : ResetEquippedItem();
  if (isAnother) ScrollToCurrent();
}

void CustomsListWindow::ResetEquippedItem() {
  const CustomPtr worn = FindAgain(_customs.Rows(), WornCustom(_kind, Slot()));
  const CustomPtr first = _customs.Rows().empty() ? nullptr : _customs.Rows().front();
  Choose(worn ? worn : first);
}

void CustomsListWindow::SetupCell(CustomsListItem& cell, const CustomPtr& custom) {
  cell.Setup(custom, Slot());
  cell.SetSelected(custom == _current);
  cell.EventItemSelected.RemoveAll(this);
  cell.EventItemSelected.Bind(this, &CustomsListWindow::OnSelected);
  cell.ExpireAction.RemoveAll(this);
  cell.ExpireAction.Bind(this, [this] { _isStale = true; });
}

void CustomsListWindow::OnSelected(CustomsListItem& cell) {
  if (cell.Item() != _current) Choose(cell.Item());
}

// Moving on from a custom marks it as seen.
void CustomsListWindow::Choose(CustomPtr custom) {
  if (_current && custom && _current->UniqueId() != custom->UniqueId()) MarkSeen(*_current);
  _current = std::move(custom);
  _scroller->ReloadKeepingPosition();
  _customs.Rows().empty() ? _emptyPanel->ShowEmpty(_emptyKey, "paint") : _emptyPanel->Hide();
  AnnounceBonus();
  TryOn(Tank(), _current);
  TakeOffUntilPainted();
  const auto page = ui::Find<DecorateWindow>();
  if (!page) return;
  page->RefreshCustomsAlert();
  page->CheckDroneSkill();
}

// The attributes beside the tank tell the bonus of a pattern or decal in percent. The other kinds
// bring their own texts.
void CustomsListWindow::AnnounceBonus() const {
  const auto* custom = dynamic_cast<const TankCustomsItem*>(_current.get());
  App::IsAddAttribute() = custom != nullptr;
  if (!custom) return;
  App::AttrType() = CommonRewardItem::GetCustomsType(*custom->Data());
  App::AddAttributeStr() = Utils::CustomsEffectNum(*custom->Data());
}

// A curtain of light passes along the tank, and the new paint comes with its end.
void CustomsListWindow::PlayPaintEffect() {
  Stop("PlayPaintEffectTask");
  if (ActiveInHierarchy() && !Dismissing() && WornCustom(_kind, Slot()))
    Start("PlayPaintEffectTask", PlayPaintEffectTask());
}

Routine CustomsListWindow::PlayPaintEffectTask() {
  co_await NextFrame{};
  _painted = &Tank();
  TakeOffUntilPainted();
  _painted->PlayPaintEffect(_playPaintEffectSeconds, [self = Ref(this), tank = _painted] {
    if (self && tank) self->OnPainted(*tank);
  });
}

bool CustomsListWindow::WearsCurrent() const {
  const CustomPtr worn = WornCustom(_kind, Slot());
  return worn && _current && worn->UniqueId() == _current->UniqueId();
}

// The player may try another custom on while the light passes.
void CustomsListWindow::TakeOffUntilPainted() {
  if (_painted != &Tank() || !WearsCurrent()) return;
  _kind == CustomsKind::Decals ? _painted->SetNullDecal() : _painted->SetNullPattern();
}

void CustomsListWindow::OnPainted(GarageTankSelectController& tank) {
  const bool isOpen = _painted == &tank, isShown = &tank == &Tank();
  if (isOpen) _painted = nullptr;
  // Leaving the tab has already dressed the tank that was shown.
  if (!isShown || (isOpen && WearsCurrent())) TryOn(tank, WornCustom(_kind, tank.TankIndex()));
}

void CustomsListWindow::ScrollToCurrent() {
  const auto& rows = _customs.Rows();
  const auto place = std::ranges::find(rows, _current);
  if (place != rows.end())
    _scroller->JumpTo(static_cast<int>(place - rows.begin()),
                      {.scrollerOffset = 0.5f, .cellOffset = 0.5f});
}

void CustomsListWindow::SetCurSelect(UniqueId id) {
  if (ActiveInHierarchy()) Start("SelectLater", SelectLater(id));
}

Routine CustomsListWindow::SelectLater(UniqueId id) {
  co_await NextFrame{};
  if (Select(id)) co_return;
  if (const CustomPtr custom = CreateCustom(id)) Choose(custom);
}

CustomsListItem* CustomsListWindow::Select(UniqueId id) {
  const CustomPtr custom = FindListed(id);
  if (!custom) return nullptr;
  Choose(custom);
  ScrollToCurrent();
  const auto& rows = _customs.Rows();
  return static_cast<CustomsListItem*>(
      _scroller->CellAt(static_cast<int>(std::ranges::find(rows, custom) - rows.begin())));
}

CustomPtr CustomsListWindow::FindListed(UniqueId definition) const {
  const auto& rows = _customs.Rows();
  const auto found = std::ranges::find(rows, definition, &DataItem::UniqueId);
  return definition.IsEmpty() || found == rows.end() ? nullptr : *found;
}

bool CustomsListWindow::IsUnlocked() const {
  const User::LocalProfile& profile = App::UserProfile();
  return (_kind != CustomsKind::Drones || profile.UnlockedDrone()) &&
         (_kind != CustomsKind::Trail || profile.UnlockedTrail());
}

// A drone stays new until the player has unlocked drones.
void CustomsListWindow::MarkSeen(const DataItem& custom) const {
  if ((_kind != CustomsKind::Drones || IsUnlocked()) && IsNewToPlayer(custom))
    App::InventoryNotification().AddGameNewDecorate(kSeenNames.at(std::to_underlying(_kind)),
                                                    custom.UniqueId());
}

void CustomsListWindow::MarkAllSeen() const {
  for (const CustomPtr& custom : Customs()) MarkSeen(*custom);
  if (const auto page = ui::Find<DecorateWindow>()) page->RefreshCustomsAlert();
}

std::string CustomsListWindow::NewTipKey() const {
  return App::Env().PublicGUID() +
         (_kind == CustomsKind::Drones ? "_DroneNewTipKey" : "_TrailNewTipKey");
}

bool CustomsListWindow::HasNewTip() const {
  const bool opensLater = _kind == CustomsKind::Drones || _kind == CustomsKind::Trail;
  return opensLater && IsUnlocked() && !Service<Settings>().HasKey(NewTipKey());
}

void CustomsListWindow::SaveNewTipKey() const { Service<Settings>().SetInt(NewTipKey(), 0); }
