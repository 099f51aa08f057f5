/*
 * Fills the cells of the collection: tank cards, tier buttons and section headings. A card keeps
 * the tank given to `Setup` and draws its texts, price and conditions from it; the marks are
 * refreshed last, once the tank and `_isLocked` are known. A tap marks the news as seen, selects a
 * troop slot and opens the tank's upgrades or its preview. The tier buttons keep no state of their
 * own but the visibility of their marks.
 */
#include "garage/collection/tank_collection_cells.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/store/cards/discount_tag.h"
#include "data/missions/activity_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/collection/collection_marks.h"
#include "garage/collection/tank_collection_window.h"
#include "garage/collection/tank_shreds.h"
#include "garage/garage_controllers.h"
#include "garage/inventory/inventory_notification.h"
#include "garage/tank_list/army_power_item.h"
#include "garage/tank_list/new_tanks.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankCollectionItem);
REGISTER_COMPONENT(TankCollectionTierBtnItem);
REGISTER_COMPONENT(TankCollectionMenuItem);

void TankCollectionItem::Wire(Wiring& w) {
  w.OwnClick(&TankCollectionItem::OnClick);
  w.StartsHidden(_canUpgradeAlert, _canClaimAlert, _inUpgradingContent, _new9LineTank,
                 newAccessoryWeaponRedPoint, unlockedNewTanksAlert, _BuyTankTutorial);
}

void TankCollectionItem::Setup(std::shared_ptr<TankItem> tank, Type type) {
  _tank = std::move(tank);
  // Must be known before the marks are refreshed at the end. A tap also goes by this value and not
  // by the row's type, so it works the same in both lists.
  _isLocked = !App::UserProfile().HasTank(_tank->Data());
  const bool inCollection = type == Type::Collection;
  _garageContent->SetActive(!inCollection);
  _arrmyPowerContent->SetActive(inCollection);
  // A collection row has the type `Collection` even for an equipped tank, so the troop sign stays
  // hidden there.
  _troop->SetActive(type == Type::Unlock && EquippedTankNum() >= 0);
  _notUnlockedMask->SetActive(type == Type::NotObtained);
  InitTankInfo();
  ShowPrice(type);
  ShowConditions(type);
  if (inCollection) {
    _arrmyPowerItem->LockedContent()->SetActive(_isLocked);
    _arrmyPowerItem->Setup(_tank);
  }
  // An inactive card gets its marks from `OnEnabled`, since a countdown is started only on an
  // active one.
  if (ActiveInHierarchy()) RefreshAlertActive();
}

void TankCollectionItem::InitTankInfo() {
  const TankFacts facts = DescribeTank(_tank);
  _bg->SetColor(facts.tierColor);
  _topBg->SetColor(facts.topColor);
  if (_mainBg) _mainBg->SetColor(facts.bgColor);
  _premiumObject->SetActive(facts.isPremium);
  if (_eightTierBg) _eightTierBg->SetActive(facts.isHighTier);
  _tankIcon->SetSprite(facts.picture);
  _tankName->SetText(ToUpper(facts.title));
  _tankTier->SetText(facts.tier);
  _powerValue->SetText(Format("{0:N0}", facts.power));
}

bool TankCollectionItem::activeDiscountPrice() const {
  const BuyableInfo price = _tank->StoreInfo();
  // A price in tank shreds never counts as discounted, even if a discount is attached.
  return !price.TankShredCurrency().HasValue() && price.Discount();
}

void TankCollectionItem::ShowPrice(Type type) {
  const BuyableInfo price = _tank->StoreInfo();
  // A price in `HardTankShred` is shown by `_hardTankShardItem`, and `_canBuyInfo` gives way to
  // it.
  const bool forBoth = price.Currency() == Currency::HardTankShred;
  _hardTankShardItem->SetUp(price, type == Type::Lock && forBoth, {}, false);
  _canBuyInfo->SetActive(type == Type::Lock && !forBoth);

  const bool discounted = activeDiscountPrice();
  // Of several prices, shreds go before soft currency, and `Hard` is what remains if neither is
  // given.
  const Currency currency = price.TankShredCurrency().HasValue() ? Currency::TankShred
                            : price.SoftCurrency().HasValue()    ? Currency::Soft
                                                                 : Currency::Hard;
  const CurrencyValue amount = price.PriceIn(currency);
  _buyTypeImage->SetSprite(ui::Theme::Icon(currency));
  // With an original price of 1,000 cut to 800, this reads 800 and the second text 1,000. Without
  // a discount, this is the original value and the second text is hidden.
  _buyNumber->SetText(Format("{0:N0}", discounted ? amount.Value() : amount.OriginalValue()));
  _discountPrice->SetText(Format("{0:N0}", amount.OriginalValue()));
  _discountPrice->SetActive(discounted);
  if (!_discountTag) return;
  const std::shared_ptr<const IDiscount> discount = price.Discount();
  // The tag is set up on each pass, with null where no discount applies, because the card may have
  // shown another tank before.
  _discountTag->SetUp(type == Type::Lock && discounted ? discount.get() : nullptr);
}

// The last reason that applies is shown: the rank, an activity, or missing medals.
void TankCollectionItem::ShowConditions(Type type) {
  const Def<TankData> data = _tank->Data();
  const Def<RankData> rank = _tank->UnlockedRank();
  const User::LocalProfile& profile = App::UserProfile();
  _notUnlockedInfo->SetActive(type == Type::NotObtained);
  // This also undoes the hiding further down, which an earlier tank on the same card may have
  // caused.
  _unlockedRank->SetActive(rank != nullptr);
  if (rank) {
    _unlockedRank->SetSprite(rank->Sprite());
    _localNotObtainedText->SetText(rank->Title());
  }
  if (type != Type::NotObtained) return;
  // Only the first activity is named, even if there are several. Its title replaces the rank's,
  // whose picture is hidden to match.
  if (const auto& activities = data->ActivityRequirements(); !activities.empty()) {
    _unlockedRank->SetActive(false);
    _localNotObtainedText->SetText(activities.front()->Title());
  }
  // Missing medals are told only once the rank is unlocked; until then, the text set above stands.
  if (profile.IsRankUnlocked(&*data) && !profile.HasMedalRequirements(data->MedalsRequirements())) {
    _unlockedRank->SetActive(false);
    _localNotObtainedText->SetText(_conditionsNotMetKey.GetLocalized());
  }
}

// The troop slot that holds the tank, or -1.
int TankCollectionItem::EquippedTankNum() const {
  const auto& troop = App::UserProfile().EquippedTanks();
  // Empty troop slots are null and are passed over, but they still count in the index: in (null,
  // A, B), B is in slot 2.
  const auto found = std::ranges::find_if(
      troop, [&](const auto& item) { return item && item->UniqueId() == _tank->UniqueId(); });
  return found == troop.end() ? -1 : static_cast<int>(found - troop.begin());
}

void TankCollectionItem::OnClick() {
  // Marked only if the alert was visible. While a new weapon hides it, the tap clears the weapon's
  // mark alone, and the next refresh can bring up `New`.
  if (unlockedNewTanksAlert->ActiveSelf()) NewTanks::MarkSeen(*_tank->Data());
  MarkWeaponSeen(*_tank->Data(), WeaponMark::Card);
  if (SelectedAction) SelectedAction(_tank->UniqueId());
  // The id is copied before the next call opens another window, so saving it doesn't depend on the
  // card still holding this tank.
  const UniqueId id = _tank->UniqueId();
  SlectTankPos();
  App::InventoryNotification().SaveUidValue(id);
}

void TankCollectionItem::SlectTankPos() {
  // A tank outside the troop gets slot 0, as max(0, -1) is 0.
  const int slot = std::max(0, EquippedTankNum());
  User::LocalProfile& profile = App::UserProfile();
  if (profile.IsEquippedTankByIndex(slot)) profile.ChangeEquippedTankByIndex(slot);
  if (App::GarageControllers()) App::GarageControllers()->SelectIndex = slot;
  const Def<TankData> tank = _tank->Data();
  // An owned tank ends here with its upgrades; the lines below are for a locked one.
  if (!_isLocked) return ui::Get<CustomsStoreWindow>()->Inter(tank);
  ui::Sounds().PlayBottomBarButtons();
  ui::Get<TankPreviewListWindow>()->TakeAdvise(tank);
  App::ScreenManager()->ShowScreen(Screens::TankPreview);
}

void TankCollectionItem::SetSelectState(bool isSelect) {
  Object().SetLocalScale(Vector3(1));
  // This raises the same callback as a tap, but neither marks anything as seen nor opens a window.
  if (isSelect && SelectedAction) SelectedAction(_tank->UniqueId());
}

void TankCollectionTierBtnItem::Wire(Wiring& w) {
  w.StartsHidden(_objUnlock, _disCountObj, _newAddAlert, _newWeaponAlert);
}

void TankCollectionTierBtnItem::SetUp(const std::string& label, std::function<void(bool)> toggled) {
  _tierText->SetText(label);
  _tierSelectText->SetText(label);
  // The callback gets both on and off, which lets the window put the mark back when the chosen
  // tier is tapped again.
  _selfToggle->Changed.Bind(this, std::move(toggled));
}

void TankCollectionTierBtnItem::ShowIsNewAddTank(bool shown) {
  _newAddAlert->SetActive(shown);
  if (!shown) return;
  // A new tank outranks these two marks. Hiding its alert later doesn't bring them back; the
  // caller has to show them again.
  _disCountObj->SetActive(false);
  _objUnlock->SetActive(false);
}

void TankCollectionTierBtnItem::ShowDisCountObj(bool shown, const std::string& text) {
  // Only showing is refused. A call to hide still goes through and also replaces the text.
  if (shown && ExsitNewAddTank()) return;
  _disCountObj->SetActive(shown);
  _disCountText->SetText(text);
}

void TankCollectionTierBtnItem::ShowNewUnlockTank(bool shown) { _objUnlock->SetActive(shown); }
void TankCollectionTierBtnItem::ShowNewWeapon(bool shown) { _newWeaponAlert->SetActive(shown); }

void TankCollectionMenuItem::Setup(const std::string& title, bool showFilterButton) {
  _titleText->SetText(title);
  OnFilterButton->SetActive(showFilterButton);
}
