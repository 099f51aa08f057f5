// The three kinds of rows and buttons of the collection.
#pragma once

#include <functional>
#include <memory>

#include "core/types/unique_id.h"
#include "data/store/order.h"
#include "engine/canvas/controls/toggle.h"
#include "garage/collection/collection_rows.h"
#include "ui/widgets/scrolling/scroll_rect_ex.h"

class ArmyPowerItem;
class DiscountTag;
class HardTankShareBuyItem;

// A tank with its price, or with its state in the player's garage.
class TankCollectionItem final : public ScrollRectItemEx {
 public:
  using Type = CollectionRow::Type;
  // The mark that the card shows: of several, the strongest.
  enum class CurrentAlertState { None, TankState, New, AccessoryWeapon };
  // The upgrade news behind `CurrentAlertState::TankState`. It is kept up to date even while a
  // stronger mark hides it.
  enum class TankState { None, CanUpgrade, CanClaim, InUpgrading };

  // Called by a tap and by `SetSelectState(true)`. It may be empty, and then the selection is not
  // reported.
  std::function<void(UniqueId)> SelectedAction;

  // Must come before a tap or a selection, which read the tank. `tank` must not be null.
  void Setup(std::shared_ptr<TankItem> tank, Type type);
  // Resets the scale to 1 in both cases. Only true needs a tank, whose id goes to
  // `SelectedAction`.
  void SetSelectState(bool isSelect);
  // Opens the tank's upgrades, or its preview.
  void OnClick();

  const std::shared_ptr<TankItem>& Tank() const { return _tank; }
  const Ref<SceneObject>& BuyTankTutorialObject() const { return _BuyTankTutorial; }
  CurrentAlertState AlertState() const { return currentAlertState; }
  TankState State() const { return currentState; }
  // Whether the card shows a price below the usual one.
  bool activeDiscountPrice() const;

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;

  void InitTankInfo();
  void ShowPrice(Type type);
  void ShowConditions(Type type);
  // Selects the tank's troop slot, or slot 0 if it has none, and then opens the next window.
  void SlectTankPos();
  int EquippedTankNum() const;

  // cell_marks.cpp
  void RefreshAlertActive();
  // Sets `currentState` and `inUpgradingOrder`. It can only raise the alert, so the alert must
  // have been reset beforehand.
  void UpgradesArrivedNew();
  void SetCurrentAlertState(CurrentAlertState state);
  // Rewrites the remaining time once a second until the order is no longer pending, then has the
  // marks refreshed.
  Routine UpdateInUpgradingTime();

  std::shared_ptr<TankItem> _tank;
  // Taken from the profile in `Setup` and not followed afterwards, so a purchase needs a new
  // `Setup`.
  bool _isLocked = false;
  // Change it through `SetCurrentAlertState`, which keeps the strongest mark; a direct assignment
  // could lower it.
  CurrentAlertState currentAlertState = CurrentAlertState::None;
  TankState currentState = TankState::None;
  // The order that the countdown follows, or null. The routine reads it anew at each step, so it
  // must change only together with a restart of the routine.
  OrderPtr inUpgradingOrder;
  // Kept so that each refresh can stop the running countdown before it may start another.
  RoutineHandle _routine;

  Ref<SceneObject> _garageContent, _arrmyPowerContent;
  Ref<ArmyPowerItem> _arrmyPowerItem;
  Ref<Text> _tankName, _tankTier, _powerValue, _localNotObtainedText;
  Ref<Image> _tankIcon, _bg, _topBg, _unlockedRank;
  // A card may lack these, so they are tested before use.
  Optional<Image> _mainBg, _eightTierBg;
  Ref<SceneObject> _premiumObject, _notUnlockedMask, _notUnlockedInfo, _canBuyInfo, _troop;
  Ref<Image> _buyTypeImage;
  Ref<Text> _buyNumber, _discountPrice;
  Ref<HardTankShareBuyItem> _hardTankShardItem;
  Optional<DiscountTag> _discountTag;
  Optional<SceneObject> _BuyTankTutorial;
  Ref<SceneObject> _canUpgradeAlert, _canClaimAlert, _inUpgradingContent, _new9LineTank,
      newAccessoryWeaponRedPoint, unlockedNewTanksAlert;
  Ref<Text> _inUpgradingText;
  LocalizationKey _conditionsNotMetKey = "tankList.medalsMissing";
  FIELDS_AND(ScrollRectItemEx, _garageContent, _arrmyPowerContent, _arrmyPowerItem, _tankName,
             _tankTier, _powerValue, _localNotObtainedText, _tankIcon, _bg, _topBg, _unlockedRank,
             _mainBg, _eightTierBg, _premiumObject, _notUnlockedMask, _notUnlockedInfo, _canBuyInfo,
             _troop, _buyTypeImage, _buyNumber, _discountPrice, _hardTankShardItem, _discountTag,
             _BuyTankTutorial, _canUpgradeAlert, _canClaimAlert, _inUpgradingContent, _new9LineTank,
             newAccessoryWeaponRedPoint, unlockedNewTanksAlert, _inUpgradingText,
             _conditionsNotMetKey)
};

// The button of one tier, with one mark at a time.
class TankCollectionTierBtnItem final : public ScrollRectItemEx {
 public:
  // `toggled` receives the toggle's new value, off as well as on.
  void SetUp(const std::string& label, std::function<void(bool)> toggled);
  // Call it before `ShowDisCountObj`, which looks at this mark. Showing it hides the discount and
  // the unlock mark.
  void ShowIsNewAddTank(bool shown);
  // Ignored while the tier has a new tank.
  void ShowDisCountObj(bool shown, const std::string& text);
  void ShowNewUnlockTank(bool shown);
  void ShowNewWeapon(bool shown);

  // The object's visibility is itself the state, so there is no flag to keep in step with it.
  bool ExsitNewAddTank() const { return _newAddAlert->ActiveSelf(); }
  bool IsShowNewUnlock() const { return _objUnlock->ActiveSelf(); }
  Toggle& SelfToggle() const { return *_selfToggle; }

 private:
  void Wire(Wiring& w) override;

  Ref<Toggle> _selfToggle;
  Ref<Text> _tierText, _tierSelectText, _disCountText;
  Ref<SceneObject> _objUnlock, _disCountObj, _newAddAlert, _newWeaponAlert;
  FIELDS_AND(ScrollRectItemEx, _selfToggle, _tierText, _tierSelectText, _disCountText, _objUnlock,
             _disCountObj, _newAddAlert, _newWeaponAlert)
};

// The heading of a section.
class TankCollectionMenuItem final : public ScrollRectItemEx {
 public:
  // Sets the title and the button at every call, so nothing remains from an earlier heading.
  void Setup(const std::string& title, bool showFilterButton);

 private:
  Ref<Text> _titleText;
  Ref<SceneObject> OnFilterButton;
  FIELDS_AND(ScrollRectItemEx, _titleText, OnFilterButton)
};
