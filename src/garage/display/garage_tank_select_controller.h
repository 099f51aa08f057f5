#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/managers.h"
#include "battle/layers.h"
#include "data/fwd.h"
#include "data/store/order.h"
#include "garage/action_panel/buy_region.h"

class AttributesInfoWindow;
class BuyablePartUpgrade;
class PaintEffect;
class PartHightlightController;
class StageModel;
class TankVisualCustoms;
enum class TankPartName;
namespace GameScreen {
class UIScreen;
}
namespace HandlerResponses {
enum class ClanItemType;
}

// Shows the tank of one troop slot in the hall, previews customs on it, and buys or equips what is
// shown. `GarageControllers::GarageTankSelectController()` gives the one of the selected slot.
class GarageTankSelectController final : public Component {
 public:
  // The layers of what can hide a thing in the hall: the tanks.
  static constexpr int kBlocksSight = Layers::Mask(Layers::IgnoreRaycast);

  explicit GarageTankSelectController(int tankIndex) : _tankIndex(tankIndex) {}

  // All slots share these two events. The first is raised when a tank's model has been created, and
  // the second when a tank that was bought in the garage has been paid for.
  static Event<>& TankLoadCompletedAction();
  static Event<>& BuyTankFinishedAction();

  int TankIndex() const { return _tankIndex; }
  // Null while the slot is empty or its model is being fetched.
  SceneObject* TankInstance() const;
  SceneObject* DroneInstance() const;
  // The tank that is shown; the player need not own it.
  const std::shared_ptr<TankItem>& SelectedTank() const { return _selected; }
  const std::shared_ptr<BuyablePartUpgrade>& SelectedUpgrade() const { return _buyableUpgrade; }
  // The pattern or decal that was previewed last.
  const std::shared_ptr<TankCustomsItem>& SelectedCustom() const { return _selectedCustoms; }
  // The panel that shows the attributes of the tank and of its upgrades.
  AttributesInfoWindow* AttributesWindow() const;

  // Shows the slot's equipped tank and drone. `RemoveTank` first clears what is on sale.
  void SpawnCurrent();
  void RemoveTank();

  // Each previews its item and offers it in the action panel.
  void SelectTank(std::shared_ptr<TankItem> tank);
  void SelectDrone(std::shared_ptr<DroneItem> drone);
  void SelectTrail(std::shared_ptr<TankTrailItem> trail);
  void SelectDecal(std::shared_ptr<TankCustomsItem> decal);
  void SelectPattern(std::shared_ptr<TankCustomsItem> pattern);
  void SelectClanCard(std::shared_ptr<SocialCardItem> data, HandlerResponses::ClanItemType type);
  void SelectUpgrade(std::shared_ptr<BuyablePartUpgrade> upgrade, TankPartName partName);
  // Fills the action panel and the attribute panels anew.
  void UpdateBuyRegion();
  // Has the open list of customs try its selected item on again.
  void UpdateVendingType();

  // These take things off the model only; the profile does not change.
  void ClearCustoms();
  void SetNullPattern();
  void SetNullDecal();
  void ClearDrones();
  void ClearClanCard();

  // These equip what is shown.
  void EquipTank();
  void CustomEquipTank();
  void EquipPattern();
  void EquipDecal();
  void EquipDrone();
  void EquipTrail();

  // These buy what is shown, the first five after asking the player.
  void BuyTank();
  void BuyCustoms();
  void BuyUpgrade();
  void BuyDrone();
  void BuyTrail();
  void BuyTankWithoutConfirmation();
  void BuyCustomsWithoutConfirmation();
  void BuyUpgradeWithoutConfimation();

  // Parks the tank and its drone out of sight, unless `index` is this slot; then it shows them.
  void HideTank(int index);
  void ShowTank();
  void ShowDrone();
  void FadeOutTank();
  void FadeInTank();
  void SetTankVisualState(bool visible);

  void HideAllHightlightPart();
  void PlayUpgradeAnim(float duration);
  void PlayPaintEffect(float seconds, std::function<void()> complete);
  void SetPaintEffectState(bool state);

  // Moves the orbit camera to the limits of this tank, or to the given ones.
  void SetTankGarageCameraPos(const TankData& tank);
  void SetTankGarageCameraPos(float minDistance, float maxDistance, float minYDist, float maxYDist,
                              Vector3 posOffset);

  // Gives up the download of a previewed tank when its screen is hidden.
  void CancelDownload(GameScreen::UIScreen& screen);

 private:
  friend class GarageTankSelectControllerList;

  void OnCreated() override;

  void OnDisabled() override { HoldFadeIn(false); }

  bool IsEquippedSlot() const;
  // Keeps a change of scene from fading in, since the garage is not shown without its tank.
  void HoldFadeIn(bool hold);
  // The slot's place in the hall now. The equipped tank stands in the middle.
  Vector3 SpawnPoint() const;
  void PutAt(Vector3 place);
  void OnTankLoaded(SceneObject* model);
  TankVisualCustoms* Customs() const;
  PartHightlightController* Highlights() const;
  PaintEffect* PaintLight();
  // Puts on what the tank wears; nothing for a tank that the player does not own.
  void Dress();
  void ApplyPattern(std::shared_ptr<TankPatternItem> pattern, float seconds = 0);
  void ApplyDecal(std::shared_ptr<TankDecalItem> decal);
  void ApplyTrail(std::shared_ptr<TankTrailItem> trail);
  void ShowDroneModel(std::shared_ptr<DroneItem> drone);
  void OnCustomChanged(BuyRegionVeding kind);
  // `UpdateBuyRegion` for another kind of goods.
  void Sell(BuyRegionVeding kind);
  Routine FadeOut();

  // What the action panel can show (buy_offers.cpp).
  bool CanRefreshBuyRegion() const;
  void ChooseAttributePanel();
  void OfferTank();
  void OfferCustom();
  void OfferUpgrade();
  void OfferDrone();
  void OfferTrail();
  void OfferClanCard();

  // Purchases (garage_purchases.cpp).
  void Buy(std::shared_ptr<IBuyable> item, std::string source, bool ask,
           std::function<void()> paid);
  void BuyTankAs(bool ask);
  void BuyCustomsAs(bool ask);
  void OnOrderFinished(const OrderPtr& order);

  int _tankIndex;
  Ref<StageModel> _tank, _drone;
  Ref<PaintEffect> _paintLight;
  BuyRegionVeding _vendingType = BuyRegionVeding::None;
  std::shared_ptr<TankItem> _selected;
  std::shared_ptr<TankCustomsItem> _selectedCustoms;
  std::shared_ptr<DroneItem> _selectedDrone;
  std::shared_ptr<TankTrailItem> _selectedTrail;
  std::shared_ptr<SocialCardItem> _selectedClanCardFlag, _selectedClanCard;
  std::shared_ptr<BuyablePartUpgrade> _buyableUpgrade;
  bool _parked = false, _fadingOutTank = false, _holdsFadeIn = false;
  RoutineHandle _fade;
};

// The tank selectors of the troop, one for each slot.
class GarageTankSelectControllerList final : public Component {
 public:
  // An index outside the troop is an error.
  GarageTankSelectController* GetGarageTankSelectControllerForIndex(int index) const;
  const std::vector<Ref<GarageTankSelectController>>& All() const { return _garageControllerList; }

  // Leaves only this slot's tank in the hall, and selects the slot.
  void ShowOnly(int slot);
  // Brings the parked tanks back, and selects the equipped slot.
  void ShowAll();
  // Every slot shows its own tank again.
  void SpawnAll();

  // The screen that the player is on, whatever popups lie over it; null before the first.
  static GameScreen::UIScreen* ScreenUnderPopups();
  // True while a page shows one tank alone: the upgrades, the preview, a new tank or the
  // decoration. The hall gets its troop back by itself when the player leaves such a page.
  static bool IsHallTaken();

 private:
  void OnCreated() override;
  void OnFrame() override;
  void OnTroopChanged();

  std::vector<Ref<GarageTankSelectController>> _garageControllerList;
  bool _wasTaken = false;
};
