#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/managers.h"
#include "data/fwd.h"

class AttributesInfoWindow;
class BuyablePartUpgrade;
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
  explicit GarageTankSelectController(int tankIndex) : _tankIndex(tankIndex) {}

  // All slots share these events. The first is raised when a tank's model has been created, the
  // second when a tank that was bought in the garage has been paid.
  static Event<>& TankLoadCompletedAction();
  static Event<>& BuyTankFinishedAction();

  int TankIndex() const { return _tankIndex; }
  // Null while the slot is empty or its model is loading.
  SceneObject* TankInstance() const;
  // The tank that is shown; the player need not own it.
  std::shared_ptr<TankItem> SelectedTank() const;
  std::shared_ptr<BuyablePartUpgrade> SelectedUpgrade() const;
  // The pattern or decal that was previewed last.
  std::shared_ptr<TankCustomsItem> SelectedCustom() const;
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
  void UpdateBuyRegion();
  // Has the open list of patterns or decals mark its equipped item again.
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
  int _tankIndex;
};

// The tank selectors of the troop, one for each slot.
class GarageTankSelectControllerList final : public Component {
 public:
  // An index outside the troop is an error.
  GarageTankSelectController* GetGarageTankSelectControllerForIndex(int index) const;
  const std::vector<Ref<GarageTankSelectController>>& All() const { return _garageControllerList; }

 private:
  void OnCreated() override;

  std::vector<Ref<GarageTankSelectController>> _garageControllerList;
};
