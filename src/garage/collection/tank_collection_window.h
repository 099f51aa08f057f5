#pragma once

#include <map>
#include <set>

#include "core/types/unique_id.h"
#include "garage/collection/collection_rows.h"
#include "metagame/records/fwd.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/scroll_rect_ex.h"
#include "ui/window.h"

class TankCollectionItem;
class TankCollectionMenuItem;
class TankCollectionTierBtnItem;

// The page of all tanks. Its garage tab sells them and leads to their upgrades, and its collection
// tab shows every tier with the skills of its tanks. The tier buttons narrow the garage.
class TankCollectionWindow final : public GameScreen::Window, public IScrollRectExDelegate {
 public:
  // The strongest mark on a tier's button. It hides the weaker ones.
  enum class CurrentAlertType { Null = 0, TankOffer = 50, NewTank = 100, AccessoryWeapon = 150 };

  // Raised with the tanks of the chosen tier.
  Event<const CollectionTanks&> OnFilterTierComplete;

  void Show() override;
  void Dismiss() override;

  // Shows the garage's tab, also when another page asks for it.
  void SelectGarage() { SelectTab(true); }
  void InitTankGarage();
  void InitTankCollection();
  // 0 shows all tiers. The page keeps the choice until the menus are left.
  void OnSortChanged(int tier);
  // Marks this tank and scrolls to it; the page shows all tiers if the chosen one hides it. Call it
  // when the page has come up.
  void PointAt(const TankData& tank);
  void RefreshGarageTank();
  bool IsTankGarage() const { return _isGarage; }
  static int MaxTier();

  void TankCollectionItemSelected(UniqueId tankId) { _lastSelectedTankId = tankId; }
  // The tanks that have become obtainable, and that the player has not seen yet.
  const CollectionTanks& UnlockedNewTanksList() const { return unlockedNewTanksList; }
  const CollectionRows& Rows() const { return _datas; }
  std::vector<TankCollectionItem*> Cards() const;

  // The marks on the tier buttons (tier_marks.cpp).
  void ActiveNewAccessoryWeaponAlert();
  void UnlockNewTankAlert();
  void UpgradeDiscountAlert();
  void ShowNewAddTankAlert();
  void SaveLockedLocalTankData();
  void ReadAccessoryWeaponRedPoint(int tier, bool all);

  int GetNumber() override { return static_cast<int>(_datas.size()); }
  Vector2 GetCellSize(int index, bool& isTitle) override;
  ScrollRectItemEx* GetScrollRectItemEx(ScrollRectEx& list, int index) override;

 private:
  struct Grid {
    int columns = 4;
    Padding padding;
    Vector2 spacing{16, 16};
    FIELDS(columns, padding, spacing)
  };

  void Defaults() override { _tabToggles.resize(2); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  void SelectTab(bool garage);
  void TabChanged(bool garage);
  void ListAnew();
  int ColumnsOf(const Grid& grid) const;
  void Load(const Grid& grid);
  void ComputeAlerts();
  void MarkTier();
  void SetAlert(int tier, CurrentAlertType type) { tankAlertData[tier] = type; }
  bool HasAlert(int tier) const { return tankAlertData.contains(tier); }
  TankCollectionTierBtnItem* TierButton(int tier) const;
  void SetUpgradeDiscountInfo(const HandlerResponses::SpecialRemoteOffer& offer,
                              const LocalizationKey& description);

  CollectionRows _datas;
  int _currentTier = 0, _columns = 0;
  bool _isGarage = true;
  std::optional<float> _distanceBefore;  // How far the garage's camera could go before.
  UniqueId _lastSelectedTankId;
  std::vector<Ref<TankCollectionTierBtnItem>> allSelectTierBtns;
  std::map<int, CurrentAlertType> tankAlertData;
  CollectionTanks unlockedNewTanksList;

  std::vector<Ref<Toggle>> _tabToggles;
  Ref<Toggle> _allTiersToggle;
  Ref<SceneObject> _tierItemParent;
  Template<TankCollectionTierBtnItem> _baseTierSelectItem;
  Ref<ScrollRectEx> _scrollRectEx;
  Template<TankCollectionMenuItem> _titleTemplate;
  Template<TankCollectionItem> _itemTemplate;
  Grid _garageGrid, _collectionGrid{.columns = 2};
  Vector2 _itemSize{292, 236}, _collectionItemSize{600, 236}, _titleSize{1208, 44};
  LocalizationKey _tierText = "tankList.tierHeading", _tierTextKey = "tankList.tier",
                  _tankDiscountKey = "tankList.sale",
                  _upgradeDiscountSoftKey = "tankList.upgradeSale",
                  _upgradeDiscountHardKey = "tankList.speedUpSale";
  FIELDS_AND(GameScreen::Window, _tabToggles, _allTiersToggle, _tierItemParent, _baseTierSelectItem,
             _scrollRectEx, _titleTemplate, _itemTemplate, _garageGrid, _collectionGrid, _itemSize,
             _collectionItemSize, _titleSize, _tierText, _tierTextKey, _tankDiscountKey,
             _upgradeDiscountSoftKey, _upgradeDiscountHardKey)
};

namespace Screens {
inline const ui::ScreenKey TankStore{"TankStore",
                                     ui::Windows<TankCollectionWindow>(),
                                     {.title = "tankList.title", .fullScreen = true}};
}
