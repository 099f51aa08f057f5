/*
 * Runs the tanks in the garage hall: one controller per troop slot loads, places, dresses and
 * fades its tank, and a list creates the controllers and decides when they show the troop. Profile
 * changes reach the list, which has every slot spawn its equipped tank through SelectTank; the
 * finished model then passes through OnTankLoaded, which places it, dresses it and puts it on
 * offer. While a page uses the hall for one tank, the others are parked far away. The list checks
 * each frame whether that page has been left, and then restores the troop.
 */
#include "garage/display/garage_tank_select_controller.h"

#include "app/menus/follow_profile.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "battle/visual/tank_visual_customs.h"
#include "commerce/store/store.h"
#include "core/assets/asset_manager.h"
#include "core/behaviours/render_switches.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/base/error.h"
#include "engine/physics/collider.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/attributes/attributes_info_window.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/cameras/garage_camera.h"
#include "garage/collection/tank_collection_window.h"
#include "garage/customs/decorate_window.h"
#include "garage/display/part_highlights.h"
#include "garage/display/stage_model.h"
#include "garage/garage_controllers.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/troop_editor/tank_list_window.h"
#include "garage/unlocks/get_new_tank_window.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(GarageTankSelectControllerList);

namespace {

constexpr int kTroopSlots = User::Profile::EquippedTanksCount;
// For the tanks of the troop that are not equipped, in the order of their slots.
constexpr Vector3 kSidePlaces[kTroopSlots - 1] = {{-5, 0, -9.2f}, {-10.4f, 0, 0.5f}};
// Parking moves the whole slot here and keeps its models, so bringing a tank back needs no new
// load.
constexpr Vector3 kParkingPlace{0, -10, -100};
// Seconds between the call of FadeOutTank and the start of the cloak. FadeInTank can still cancel
// without any visible change during this time.
constexpr float kFadeDelay = 0.5f;

struct TankSelectEvents {
  Event<> loadCompleted, buyFinished;
};

// The middle of a tank and its own status hide the status of another slot right behind it. The
// tank's own collider keeps the camera away.
void BlockSight(SceneObject& slot) {
  // The box stands on the floor: its centre is at half its height, 3.6 / 2 = 1.8, so it reaches
  // from 0 to 3.6. Its layer is the one in `kBlocksSight`.
  constexpr Vector3 kSize{3, 3.6f, 3};
  SceneObject& cover = slot.AddChild("Cover");
  cover.layer = Layers::IgnoreRaycast;
  BoxCollider& box = cover.AddComponent<BoxCollider>();
  box.size = kSize;
  box.center = kUp * kSize.y / 2.f;
  box.Reshape();
}

// A screen that has not been built cannot be the one that the player is on, so its key is not
// compared.
bool IsUnderPopups(const ui::AnyKey& key) {
  return key.IsBuilt() && key == GarageTankSelectControllerList::ScreenUnderPopups();
}

}  // namespace

// ---- The troop.

void GarageTankSelectControllerList::OnCreated() {
  for (int slot = 0; slot < kTroopSlots; ++slot) {
    SceneObject& holder = Object().AddChild(fmt::format("TroopSlot{}", slot));
    _garageControllerList.push_back(&holder.AddComponent<GarageTankSelectController>(slot));
  }
  // Runs for each profile that is followed, so the slots are bound to the present one.
  // OnTroopChanged is called directly at the end because the events only tell of later changes.
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.EquippedTankChanged.Bind(this, &GarageTankSelectControllerList::OnTroopChanged);
    for (const Ref<GarageTankSelectController>& slot : _garageControllerList) {
      // Makes a handler that remembers its slot and the kind of goods, since these profile events
      // do not say which kind has changed.
      const auto changed = [slot = slot.Get()](BuyRegionVeding kind) {
        return [slot, kind] { slot->OnCustomChanged(kind); };
      };
      profile.DecalChanged.Bind(slot.Get(), changed(BuyRegionVeding::Decal));
      profile.PatternChanged.Bind(slot.Get(), changed(BuyRegionVeding::Pattern));
      profile.DroneChanged.Bind(slot.Get(), changed(BuyRegionVeding::Drone));
      profile.Inventory().Added.Bind(slot.Get(), &GarageTankSelectController::UpdateBuyRegion);
      profile.Inventory().Removed.Bind(slot.Get(), &GarageTankSelectController::UpdateBuyRegion);
    }
    OnTroopChanged();
  });
  // The clan's flags and crests arrive later than the tanks that wear them.
  App::ClanStoreManager().UserCardsRefreshed.Bind(this, [this] {
    // On a page that has the hall to itself, a respawn would replace the previewed tank with the
    // slot's own one.
    if (!IsHallTaken() && !IsUnderPopups(Screens::TankList)) SpawnAll();
  });
}

void GarageTankSelectControllerList::OnFrame() {
  // The collection page only turns the camera. The home view must still be restored after it.
  const bool taken = IsHallTaken() || IsUnderPopups(Screens::TankStore);
  // Goes on only in the one frame in which the hall becomes free: `_wasTaken` was true and `taken`
  // is false. In every other case it returns, but the exchange has still stored the new state.
  if (!std::exchange(_wasTaken, taken) || taken) return;
  // ShowAll comes first because it ends the parking. SpawnCurrent leaves a parked slot where it
  // is.
  ShowAll();
  SpawnAll();
  App::GarageControllers()->GarageCamera()->ReturnToFirstView();
}

bool GarageTankSelectControllerList::IsHallTaken() {
  return IsUnderPopups(Screens::CustomsStore) || IsUnderPopups(Screens::TankPreview) ||
         IsUnderPopups(Screens::GetNewTank) || IsUnderPopups(Screens::DecorateScreen);
}

// Popups count as appended screens and are skipped; the first other one in the manager's list is
// taken. Null also when there is no screen manager.
GameScreen::UIScreen* GarageTankSelectControllerList::ScreenUnderPopups() {
  const GameScreen::ScreenManager* screens = App::ScreenManager();
  if (!screens) return nullptr;
  for (const Ref<GameScreen::UIScreen>& screen : screens->Screens())
    if (screen && !screen->IsAppended()) return screen.Get();
  return nullptr;
}

void GarageTankSelectControllerList::OnTroopChanged() {
  // The decoration page shows the tanks of the troop, so it is updated as well. Other pages that
  // use the hall keep their tanks, but may need the new profile's items for them.
  if (!IsHallTaken() || IsUnderPopups(Screens::DecorateScreen)) {
    // Set before the spawn, so that whatever reads the selected slot meanwhile finds the newly
    // equipped one.
    App::GarageControllers()->SelectIndex = App::UserProfile().EquippedTankIndex();
    return SpawnAll();
  }
  // Only the item is exchanged, for the one that belongs to the same tank data. The model stays,
  // and so does the page's preview.
  for (const Ref<GarageTankSelectController>& slot : _garageControllerList)
    if (slot->_selected) slot->_selected = FirstOrCreate(slot->_selected->Data());
}

void GarageTankSelectControllerList::SpawnAll() {
  for (const Ref<GarageTankSelectController>& slot : _garageControllerList) slot->SpawnCurrent();
}

void GarageTankSelectControllerList::ShowOnly(int slot) {
  for (const Ref<GarageTankSelectController>& each : _garageControllerList) each->HideTank(slot);
  App::GarageControllers()->SelectIndex = slot;
}

void GarageTankSelectControllerList::ShowAll() {
  // Each slot gets its own index, which HideTank takes as the order to show itself. ShowOnly
  // passes one index to all, so all but that slot are parked.
  for (const Ref<GarageTankSelectController>& slot : _garageControllerList)
    slot->HideTank(slot->TankIndex());
  App::GarageControllers()->SelectIndex = App::UserProfile().EquippedTankIndex();
}

GarageTankSelectController* GarageTankSelectControllerList::GetGarageTankSelectControllerForIndex(
    int index) const {
  if (index < 0 || index >= std::ssize(_garageControllerList)) {
    throw Error(fmt::format("The troop has no slot {}", index));
  }
  return _garageControllerList[index].Get();
}

// ---- One slot.

Event<>& GarageTankSelectController::TankLoadCompletedAction() {
  return Service<TankSelectEvents>().loadCompleted;
}

Event<>& GarageTankSelectController::BuyTankFinishedAction() {
  return Service<TankSelectEvents>().buyFinished;
}

void GarageTankSelectController::OnCreated() {
  _tank = &Object().AddChild("Tank").AddComponent<StageModel>();
  _drone = &Object().AddChild("Drone").AddComponent<StageModel>();
  BlockSight(Object());
  // Every slot hears of every order; OnOrderFinished sorts out which slot answers.
  App::Store().OrderFinished.Bind(this, &GarageTankSelectController::OnOrderFinished);
}

SceneObject* GarageTankSelectController::TankInstance() const { return _tank->Model(); }
SceneObject* GarageTankSelectController::DroneInstance() const { return _drone->Model(); }

void GarageTankSelectController::HoldFadeIn(bool hold) {
  // Only a real change is passed on, so repeated calls with the same value count once. Thus
  // OnTankLoaded, OnDisabled and CancelDownload may all release without knowing whether anything
  // was held.
  if (std::exchange(_holdsFadeIn, hold) == hold) return;
  // OnDisabled also comes here while the game shuts down, when the application may already be
  // gone.
  if (App::IsValid() && !World::Current().IsQuitting()) App::SetExtraLoading(hold);
}

bool GarageTankSelectController::IsEquippedSlot() const {
  return _tankIndex == App::UserProfile().EquippedTankIndex();
}

Vector3 GarageTankSelectController::SpawnPoint() const {
  // A page that has taken the hall shows its tank in the middle, whichever slot it belongs to.
  if (IsEquippedSlot() || GarageTankSelectControllerList::IsHallTaken()) return Vector3(0);
  const User::LocalProfile& profile = App::UserProfile();
  // The empty places come last.
  const auto rank = [&](int slot) { return std::pair(!profile.IsEquippedTankByIndex(slot), slot); };
  int place = 0;
  for (int slot = 0; slot < kTroopSlots; ++slot)
    place += slot != profile.EquippedTankIndex() && rank(slot) < rank(_tankIndex);
  // If the equipped index lies outside the troop, no slot is left out of the count and the last
  // one would reach past the array. The limit keeps it on the last side place.
  return kSidePlaces[std::min(place, kTroopSlots - 2)];
}

void GarageTankSelectController::SpawnCurrent() {
  const User::LocalProfile& profile = App::UserProfile();
  const auto& tanks = profile.EquippedTanks();
  if (_tankIndex < std::ssize(tanks)) {
    const std::shared_ptr<TankItem> tank = tanks[_tankIndex];
    if (const auto bar = ui::Find<GarageBottonBar>()) bar->ShowTankTroopInfo(_tankIndex, tank);
    if (tank) {
      SelectTank(tank);
    } else {
      // An emptied slot drops its model and lets the scene fade in, because no OnTankLoaded will
      // come to release the hold.
      _tank->Clear();
      _selected = nullptr;
      HoldFadeIn(false);
    }
  }
  const auto& drones = profile.EquippedDrones();
  // A slot without a tank shows no drone, even if the profile still lists one for it.
  const auto drone = _selected && _tankIndex < std::ssize(drones) ? drones[_tankIndex] : nullptr;
  ShowDroneModel(drone);
  // A parked slot may load its tank, but stays out of sight until HideTank or ShowTank brings it
  // back.
  if (!_parked) ShowTank();
}

void GarageTankSelectController::RemoveTank() {
  _vendingType = BuyRegionVeding::None;
  SpawnCurrent();
}

// There are three cases. The same item is only dressed again, a new item for the same tank keeps
// the model, and any other tank is loaded. The selection changes at once in all of them, before
// any model arrives.
void GarageTankSelectController::SelectTank(std::shared_ptr<TankItem> tank) {
  if (!tank) return;
  const auto panel = ui::Find<BuyButtonWindow>();
  if (panel) panel->TankSkillData(tank);
  const std::shared_ptr<TankItem> shown = std::exchange(_selected, tank);
  if (shown == tank) {
    if (!TankInstance()) return;  // The model is still loading.
    // Selecting the shown tank again ends all previews on it and returns it to what it wears.
    Dress();
    HideAllHightlightPart();
    // The offer is renewed only for an open panel, as this path also runs on each respawn.
    if (panel && panel->Active() && !panel->Dismissing()) Sell(BuyRegionVeding::Tank);
    return;
  }
  // Every connect brings new items for the tanks that are shown already.
  if (shown && shown->Data() == tank->Data() && TankInstance()) return OnTankLoaded(TankInstance());

  const auto bar = ui::Find<GarageBottonBar>();
  if (bar) bar->ShowTankTroopInfo(_tankIndex, tank);
  // Only the equipped slot holds the fade and moves the camera; the side tanks may appear later.
  // The hold comes before Load, since OnTankLoaded is what releases it.
  if (IsEquippedSlot()) {
    HoldFadeIn(true);
    SetTankGarageCameraPos(*tank->Data());
  }
  const std::shared_ptr<TankItem>& equipped = App::UserProfile().EquippedTank();
  _tank->Load({.name = fmt::format("the tank {}", tank->Name()),
               .assets = tank->Data()->AssetsToDownload(),
               .model = tank->GarageTemplate(),
               .type = DownloadWindow::DownloadType::Tank,
               .required = equipped && equipped->UniqueId() == tank->UniqueId()},
              [this](SceneObject* model) { OnTankLoaded(model); });
}

// Reached from a finished load and also from SelectTank, when new items arrive for a model that
// already stands there. A null model means that the load failed.
void GarageTankSelectController::OnTankLoaded(SceneObject* model) {
  // Released on failure too; otherwise the scene would stay hidden.
  HoldFadeIn(false);
  if (!model) {
    _selected = nullptr;  // Allows the next selection to load the tank again.
    return;
  }
  if (!_parked) ShowTank();
  Dress();
  HideAllHightlightPart();
  Sell(BuyRegionVeding::Tank);
  // Raised last, so listeners find the tank placed, dressed and on offer.
  TankLoadCompletedAction().Raise();
}

void GarageTankSelectController::HideTank(int index) {
  _parked = index != _tankIndex;
  _parked ? PutAt(kParkingPlace) : ShowTank();
}

void GarageTankSelectController::ShowTank() {
  _parked = false;
  // The place is worked out anew each time, since it depends on the equipped slot, on which slots
  // are filled and on the open page.
  PutAt(SpawnPoint());
  ShowDrone();
}

void GarageTankSelectController::PutAt(Vector3 place) {
  // SpawnAll often asks for the place where the slot already stands. Returning early leaves the
  // trails undisturbed then; only a real move restarts them.
  if (Object().LocalPosition() == place) return;
  Object().SetLocalPosition(place);
  _tank->RestartTrails();
}

void GarageTankSelectController::ShowDrone() {
  // The offset belongs to the tank, so this must run after a change of tank as well as after a
  // drone has loaded.
  if (_selected) _drone->Object().SetLocalPosition(_selected->GarageDroneOffset());
}

void GarageTankSelectController::FadeOutTank() {
  // A fade that is still running is stopped first, so two routines never work on the same tank.
  _fade.Stop();
  _fadingOutTank = true;
  _fade = Start(FadeOut());
}

// Waits, cloaks the tank, lets the cloak finish, and then deactivates the model. With a transition
// of 1 second, the tank is gone 1.5 seconds after FadeOutTank. `_fadingOutTank` is tested again
// after each wait, because FadeInTank clears it to call the fade off.
Routine GarageTankSelectController::FadeOut() {
  co_await Seconds{kFadeDelay};
  TankVisualCustoms* customs = Customs();
  if (customs && _fadingOutTank) customs->ApplyCloak(true);
  if (customs && customs->CloakSettings())
    co_await Seconds{customs->CloakSettings()->_transitionTime};
  if (_fadingOutTank && TankInstance()) TankInstance()->SetActive(false);
  _fadingOutTank = false;
}

void GarageTankSelectController::FadeInTank() {
  _fadingOutTank = false;
  _fade.Stop();
  // The model is made active before the cloak is taken off, whether or not the fade got as far as
  // deactivating it.
  if (TankInstance()) TankInstance()->SetActive(true);
  if (TankVisualCustoms* customs = Customs()) customs->RemoveCloak();
}

// Switches the renderers alone, so the model stays active and its components keep running. Parts
// that are inactive now are included, so they have the right state when they appear. The drone is
// not affected.
void GarageTankSelectController::SetTankVisualState(bool visible) {
  if (!TankInstance()) return;
  for (Renderer* renderer :
       TankInstance()->GetComponentsInChildren<Renderer>(Search::IncludeInactive)) {
    renderer->SetEnabled(visible);
  }
}

PartHightlightController* GarageTankSelectController::Highlights() const {
  SceneObject* model = TankInstance();
  return model ? model->GetComponentInChildren<PartHightlightController>() : nullptr;
}

void GarageTankSelectController::HideAllHightlightPart() {
  if (auto* highlights = Highlights()) highlights->HideAll();
}

// The upgrade is stored before Sell, which offers it. The highlight has no end of its own and
// lasts until HideAllHightlightPart, which SelectTank and OnTankLoaded call.
void GarageTankSelectController::SelectUpgrade(std::shared_ptr<BuyablePartUpgrade> upgrade,
                                               TankPartName partName) {
  _buyableUpgrade = std::move(upgrade);
  Sell(BuyRegionVeding::Upgrade);
  if (auto* highlights = Highlights())
    highlights->HightlightPart(partName, PartHightlightController::kForever);
}

void GarageTankSelectController::PlayUpgradeAnim(float duration) {
  // Animates the upgrade that SelectUpgrade stored last.
  AttributesWindow()->SetupUpgradeAnim(_buyableUpgrade, duration);
}

// The light is created on first use, as a child of the slot, and kept for later calls. If its
// template cannot be loaded, the result is null and the next call tries again.
PaintEffect* GarageTankSelectController::PaintLight() {
  if (!_paintLight) {
    const auto light = Service<Resources>().Load<ObjectTemplate>("garage/paint_light");
    if (light) _paintLight = Instantiate(light->Root(), &Object()).GetComponent<PaintEffect>();
  }
  return _paintLight.Get();
}

void GarageTankSelectController::PlayPaintEffect(float seconds, std::function<void()> complete) {
  PaintEffect* light = PaintLight();
  if (!light) return;
  // The handler is set before the animation starts. The caller's function runs while the projector
  // is still on, and the projector goes off after it.
  light->OnComplete([this, complete = std::move(complete)] {
    if (complete) complete();
    SetPaintEffectState(false);
  });
  light->SetTargetProjectorState(true);
  light->PlayAnim(seconds);
}

void GarageTankSelectController::SetPaintEffectState(bool state) {
  if (PaintEffect* light = PaintLight()) light->SetTargetProjectorState(state);
}

void GarageTankSelectController::SetTankGarageCameraPos(const TankData& tank) {
  // Tanks can be selected while the garage controllers do not exist, so the camera is only moved
  // if they do.
  if (auto* garage = App::GarageControllers())
    garage->GarageCamera()->SetTankGarageCameraPos(tank.GarageCamera());
}

void GarageTankSelectController::SetTankGarageCameraPos(float minDistance, float maxDistance,
                                                        float minYDist, float maxYDist,
                                                        Vector3 posOffset) {
  App::GarageControllers()->GarageCamera()->SetTankGarageCameraPos(
      {minDistance, maxDistance, minYDist, maxYDist, posOffset});
}

// Stops a preview's download only if the slot can fall back on its own tank: one must be equipped,
// it must not be the one that is loading, and its assets must be available. Popups do not count as
// leaving the page.
void GarageTankSelectController::CancelDownload(GameScreen::UIScreen& screen) {
  const auto& tanks = App::UserProfile().EquippedTanks();
  const auto equipped = _tankIndex < std::ssize(tanks) ? tanks[_tankIndex] : nullptr;
  if (!equipped) return Log::Debug("未装备坦克，请先装备坦克再升级");
  if (screen.IsAppended() || !_tank->IsLoading()) return;
  // Only the download of a previewed tank is cancelled. If the slot's own tank is loading, it must
  // replace the model that was shown before.
  if (_selected && _selected->Data() == equipped->Data()) return;
  if (!AssetSystem::AssetManager::AreAssetIdsAvailable({equipped->GarageTemplate()})) return;
  _tank->Cancel();
  // OnTankLoaded is what normally releases the hold, so a cancelled load has to do it here.
  // Clearing the selection lets the next SelectTank start a fresh load, even for the same tank.
  HoldFadeIn(false);
  _selected = nullptr;
}
