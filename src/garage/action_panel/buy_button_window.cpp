/*
 * Fills the action panel for the selected item and decides which buttons, prices, locks and times
 * are visible. Both setup methods start with `Reset`, then store what later steps read, such as
 * the order, the locking rank and the expiry, and pass one state to `SetState`. That method
 * switches the state objects and their texts. `ShowTankTier` and `ShowDurations` must follow it,
 * as the first overrides its objects and the second reads the state it recorded. Handlers bound to
 * the profile start short pauses and drop an order that the profile no longer contains.
 */
#include "garage/action_panel/buy_button_window.h"

#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/cards/discount_tag.h"
#include "commerce/store/store.h"
#include "core/text/amount_texts.h"
#include "core/text/time_texts.h"
#include "data/clans/social_card_item_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/progress/rank_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/animation/animator.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/action_panel/clan_help_buttons.h"
#include "garage/action_panel/offer_choice.h"
#include "garage/action_panel/vip_durations.h"
#include "garage/attributes/accessory_weapon_info_window.h"
#include "garage/attributes/attributes_info_window.h"
#include "garage/collection/tank_shreds.h"
#include "garage/customs/decorate_window.h"
#include "garage/garage_controllers.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/upgrades/use_part_item_popups.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/theme.h"
#include "ui/widgets/motion/feedback.h"

REGISTER_COMPONENT(BuyButtonWindow);

namespace {

// Added to `Time::Real()` when an upgrade or a new custom arrives, which gives the moment when the
// pause ends.
constexpr double kUpgradePause = 0.5, kCustomsPause = 1;

std::string TextOf(const char* key, FormatArguments arguments = {}) {
  return FormatWith(LocalizationKey(key).GetLocalized(), arguments);
}

// How long the piece lasts without VIP, or zero if becoming a VIP would not prolong it. A trail
// that has been bought is never prolonged.
TimeSpan ProlongableLifeOf(const TimedGearItem& gear) {
  // A piece bought on day 0 that would expire on day 7 without VIP has a life of 7 days, however
  // much of it has passed. Zero later makes `ShowDurations` leave out the comparison with VIP.
  const bool isTrail = dynamic_cast<const TankTrailItem*>(&gear);
  return gear.AffectedByVIP() && !isTrail ? gear.ExpireTimeNoVip() - gear.BoughtTime()
                                          : TimeSpan::Zero();
}

// Whether the state stands for something that the player can do. The other states are locks, which
// cover the panel without replacing the action below them.
bool IsAction(BuyRegionStates state) {
  // This depends on the order of the enumerators: everything from `Buy` to `Remove` counts,
  // including `Locked`. A new action has to be placed before `Remove`, or be named here as
  // `FunctionLocked` is. `None` is 999 and so never counts.
  return state <= BuyRegionStates::Remove || state == BuyRegionStates::FunctionLocked;
}

}  // namespace

AttributesInfoWindow& BuyButtonWindow::Attributes() const { return *_attributes; }
AccessoryWeaponInfoWindow& BuyButtonWindow::WeaponAttributes() const { return *_weaponAttributes; }

void BuyButtonWindow::Wire(Wiring& w) {
  w.Click(_buyButton, &BuyButtonWindow::BuyItem);
  w.Click(_buyReplaceButton, &BuyButtonWindow::Replace);
  w.Click(_equipButton, &BuyButtonWindow::EquipItem);
  w.Click(_replaceButton, &BuyButtonWindow::Replace);
  w.Click(_removeButton, &BuyButtonWindow::UnequipClick);
  // `ClaimOrder` is overloaded, so its bare address would be ambiguous. The lambda picks the
  // version without arguments.
  w.Click(_claimForHC, [this] { ClaimOrder(); });
  w.Click(_claimButton, [this] { ClaimOrder(); });
  w.Click(_lockedButton, &BuyButtonWindow::ShowUnlocking);
  w.Click(_activityButton, &BuyButtonWindow::ActityCustomsGoto);
  w.Click(_vipButton, &BuyButtonWindow::OpenVipStore);
  w.Click(_gotoPremiumButton, &BuyButtonWindow::ShowPremiumPopup);
  w.Click(_tierButton, &BuyButtonWindow::OpenGarage);
  w.Click(_clanButton, &BuyButtonWindow::GotoJoinClan);
  w.Click(_techSkillButton, &BuyButtonWindow::OpenTechTree);
  w.Click(partItemButtonGo, &BuyButtonWindow::OpenPartItemPop);
  // These objects are outside the table in `SetState`, so no change of state would hide them at
  // the start.
  w.StartsHidden(_accessoryWeaponSkillInfoGo, _techSkillButton, _droneSkillPop, _weaponAttributes,
                 _clanCardPremiunPanel, _vipExclusiveContent, _gotoPremiumButton,
                 _premiumComparison, _equipTankTierState);
  // `SetState` shows one of these.
  w.StartsHidden(_buyState, _equipState, _equippedState, _claimForHCState, _claimState,
                 _maxedUpgrade, _lockedState, _buyReplaceState, _replaceState, _removeState,
                 _activityLockedState, _vipLockedState, _functionLocked,
                 _accessoryWeaponUnlockInfoGo, _clanCardUnlockPanel, partItemButtonGo);
}

void BuyButtonWindow::OnCreated() {
  Window::OnCreated();
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // After an upgrade, the buttons pause for a moment. Otherwise a quick second tap would buy the
    // next level before the player has seen it.
    profile.PartsUpgrade.Bind(this,
                              [this] { _lastUpgradePartsTime = Time::Real() + kUpgradePause; });
    // Other kinds of items also arrive through this event. The cast lets only customs start the
    // pause.
    profile.Inventory().Added.Bind(this, [this](const std::shared_ptr<InventoryItem>& item) {
      if (dynamic_cast<const TankCustomsItem*>(item.get()))
        _lastBuyCustomsTime = Time::Real() + kCustomsPause;
    });
    profile.TankSkillNodeChanged.Bind(this, &BuyButtonWindow::ShowTechSkill);
    // An order of the replaced profile can't be claimed any more.
    if (_order && !profile.Orders().Contains(_order)) Reset(nullptr, _currentVending);
    // The tank held so far may belong to the replaced profile, so it is fetched anew by its data.
    if (_tankData) TankSkillData(FirstOrCreate(_tankData->Data()));
  });
}

void BuyButtonWindow::OnDisabled() {
  Window::OnDisabled();
  // Otherwise the popup would still be open when the panel is enabled again.
  _droneSkillPop->SetActive(false);
}

// The decoration page may be missing or inactive, and its own state is touched only while it is
// active. The panel's details and actions return in either case, even if the free view had hidden
// them.
void BuyButtonWindow::Show() {
  Window::Show();
  const auto page = ui::Find<DecorateWindow>();
  const bool decorates = page && page->Active();
  if (decorates) page->SetShowHideState(true);
  DecorateShowBuyView(decorates, true);
}

// Only the kind of sale is cleared. The order, rank and expiry keep their values until the next
// `Reset`.
void BuyButtonWindow::Dismiss() {
  Window::Dismiss();
  _currentVending = BuyRegionVeding::None;
}

// The two parts are hidden only if the decoration page is open and `isShow` is false. Outside that
// page `isShow` has no effect.
void BuyButtonWindow::DecorateShowBuyView(bool isDecorateView, bool isShow) {
  _details->SetActive(!isDecorateView || isShow);
  _actions->SetActive(!isDecorateView || isShow);
}

void BuyButtonWindow::ContentActive(bool state) { _content->SetActive(state); }

// Changes only whether the button reacts. `Setup` decides whether it is visible.
void BuyButtonWindow::SetGotoPremiumStoreActive(bool state) {
  _gotoPremiumButton->SetInteractable(state);
}

// Changes what the getters return, but switches no object and leaves `_shownState` alone, so the
// panel looks as before.
void BuyButtonWindow::CopyState(const BuyButtonWindow& other) {
  _order = other._order;
  _currentState = other._currentState;
  _currentVending = other._currentVending;
  _currentLockedRank = other._currentLockedRank;
  _expires = other._expires;
}

// Runs before each setup, so that a setup which returns early leaves no order, card or expiry of
// the previous item. `_currentState` and `_shownState` are kept, since only `SetState` replaces
// them.
void BuyButtonWindow::Reset(BuyablePtr selected, BuyRegionVeding vending) {
  _currentVending = vending;
  _tankUnlockingInfo = std::move(selected);
  _currentLockedRank = nullptr;
  _order = nullptr;
  _clanCard = nullptr;
  _expires = {};
  _shownSeconds = -1;
  _clanCardPremiunPanel->SetActive(false);
  _vipExclusiveContent->SetActive(false);
  // `ShowDurations` never hides the comparison when it returns early, so it has to be hidden here.
  _premiumComparison->SetActive(false);
}

void BuyButtonWindow::Setup(BuyablePtr selected, BuyablePtr equipped, BuyRegionVeding vending) {
  // Passes a copy of the pointer, because `selected` is still needed below.
  Reset(selected, vending);
  const OfferFacts facts = FactsOf(selected, equipped, vending);
  // Must be set before `SetState`, which hands the order to the clan help buttons.
  _order = OpenOrderOf(selected);
  const auto* gear = dynamic_cast<const TimedGearItem*>(selected.get());
  const auto* titled = dynamic_cast<const ITitled*>(selected.get());
  _customsTitleText->SetActive(vending != BuyRegionVeding::Upgrade);
  _customsTitleText->SetText(titled ? titled->Title() : std::string());
  // The rank is stored only while something locks the item, so `LockedRank` stays null otherwise.
  // `ShowStateTexts` reads it, which is why this comes before `SetState`.
  if (facts.rankLocked || facts.requirementsMissing) {
    if (const auto* lock = dynamic_cast<const IRankUnlockable*>(selected.get()))
      _currentLockedRank = lock->UnlockedRank();
  }
  // For gear that isn't owned the expiry stays unset, and `ShowDurations` then compares how long a
  // new piece would last.
  if (gear && facts.owned)
    _expires = {gear->ExpireTime(), gear->ExpireTimeNoVip(), ProlongableLifeOf(*gear)};
  const auto* tank = dynamic_cast<const TankItem*>(selected.get());
  _gotoPremiumButton->SetActive(tank && !facts.owned && !facts.hasVip &&
                                tank->Data()->RequiresPremium());
  // Has to be settled before `ShowDurations`, which shows no times while this notice is active.
  _vipExclusiveContent->SetActive(facts.vipOnly && !facts.featureLocked && !facts.rankLocked);

  ShowPrice();
  // If no state is chosen, the objects and the recorded state stay as they were.
  if (const std::optional<BuyRegionStates> state = ChooseOffer(facts)) SetState(*state);
  // Comes after `SetState`, which hides the tier notice and would bring back the objects that
  // `ShowTankTier` hides.
  const auto* custom = dynamic_cast<const TankCustomsItem*>(selected.get());
  if (custom && !App::UserProfile().CanEquipCustom(custom)) ShowTankTier();
  ShowDurations();
  SetActivityCustomsTipButtonText();

  // The two popups are updated only if they exist, so that they offer cards for the same item as
  // the panel.
  if (const auto cards = ui::Find<UsePartUpgradeItemPopup>())
    cards->Setup(selected, equipped, vending);
  if (const auto cards = ui::Find<UsePartSpeedupItemPopup>())
    cards->Setup(selected, equipped, vending);
  SetAttributeTitle();
}

void BuyButtonWindow::SetupClanCardAttribute(std::shared_ptr<SocialCardItem> selected) {
  // A card isn't an `IBuyable` selection here, so the selected item becomes null and the card is
  // kept in `_clanCard` instead.
  Reset(nullptr, BuyRegionVeding::ClanCard);
  _clanCard = std::move(selected);
  _customsTitleText->SetText(_clanCard ? _clanCard->Data()->Title() : std::string());
  // Both early returns leave the card's panel hidden, as `Reset` has just done.
  if (!_clanCard) return SetState(BuyRegionStates::None);
  if (!_clanCard->IsUnlock()) return SetState(BuyRegionStates::ClanCardUnlock);

  const bool bought = _clanCard->IsOwner();
  _clanCardPremiunPanel->SetActive(true);
  _clanCardLimitPeopleText->SetText(
      fmt::format("{}/{}", _clanCard->BuyPeople, _clanCard->Data()->BuyerLimit()));
  // An owner sees the time left on the card, and anyone else the duration it would have if bought
  // now.
  if (bought)
    UpdateClanCardExpiredTime(_clanCard->ExpireTime());
  else
    UpdateClanCardExpiredTime(_clanCard->Data()->DurationFromNow());
  // A negative slot means that the card is not in use. With index 1 selected, slot -1 offers to
  // equip it, slot 1 to remove it, and slot 0 to replace.
  const int slot = _clanCard->Slot;
  SetState(!bought                                         ? BuyRegionStates::ActivityLocked
           : slot < 0                                      ? BuyRegionStates::Equip
           : slot == App::GarageControllers()->SelectIndex ? BuyRegionStates::Remove
                                                           : BuyRegionStates::Replace);
  SetActivityCustomsTipButtonText();
}

void BuyButtonWindow::SetState(BuyRegionStates state) {
  using enum BuyRegionStates;
  // A state may light more than one object: `BuyAndReplace` shows the buy and the replace object,
  // and `BuyAndRemove` the buy and the remove object. `None` matches no row and so hides them all.
  const std::pair<const Ref<SceneObject>&, bool> objects[] = {
      {_buyState, state == Buy || state == BuyAndReplace || state == BuyAndRemove},
      {_equipState, state == Equip},
      {_equippedState, state == Equipped},
      {_claimForHCState, state == WaitingDelivery},
      {_claimState, state == Claim},
      {_maxedUpgrade, state == MaxedUpgrade},
      {_lockedState, state == Locked},
      {_buyReplaceState, state == BuyAndReplace},
      {_replaceState, state == BuyRegionStates::Replace},
      {_removeState, state == Remove || state == BuyAndRemove},
      {_activityLockedState, state == ActivityLocked},
      {_vipLockedState, state == VIPLocked},
      {_functionLocked, state == FunctionLocked},
      {_accessoryWeaponUnlockInfoGo, state == AccessoryWeaponLock},
      {_clanCardUnlockPanel, state == ClanCardUnlock}};
  for (const auto& [object, shown] : objects) object->SetActive(shown);
  _equipTankTierState->SetActive(false);
  // The two fields differ for locks. If `VIPLocked` follows `Buy`, `_shownState` becomes
  // `VIPLocked` while `State` still answers `Buy`.
  _shownState = state;
  if (IsAction(state)) _currentState = state;

  const bool sellsUpgrade = _currentVending == BuyRegionVeding::Upgrade;
  // Part items are offered only for upgrades: to buy one, or to shorten a running delivery. The
  // two labels below share this button, and at most one of them is active.
  partItemButtonGo->SetActive(sellsUpgrade && (state == Buy || state == WaitingDelivery));
  partItemTextForUpgarde->SetActive(state == Buy);
  partItemTextForSpeedup->SetActive(state == WaitingDelivery);
  // A null order hides the clan help, so it can't outlast the delivery state.
  _clanHelp->Show(state == WaitingDelivery ? _order : nullptr);
  if (state == AccessoryWeaponLock) ShowWeaponUnlocking();
  ShowStateTexts(state);
  StepDelivery();
}

void BuyButtonWindow::ShowStateTexts(BuyRegionStates state) {
  _equipText->SetText(TextOf("upgrades.equip"));
  _equippedText->SetText(TextOf("upgrades.inTroop"));
  const User::LocalProfile& profile = App::UserProfile();
  // Every kind of sale other than a trail takes the drone's unlock level.
  if (state == BuyRegionStates::FunctionLocked) {
    _functionLockedText->SetText(
        TextOf("upgrades.featureLocked",
               {_currentVending == BuyRegionVeding::Trail ? profile.TrailUnlockdLevel()
                                                          : profile.DroneUnlockdLevel()}));
  }
  const auto* tank = dynamic_cast<const TankItem*>(_tankUnlockingInfo.get());
  const bool exclusive = tank && !tank->Data()->ActivityRequirements().empty();
  const bool hasRank = tank && profile.IsRankUnlocked(tank);
  // Medals matter only once the rank is reached, so a tank lacking both is explained by its rank.
  const bool lacksMedals =
      hasRank && !profile.HasMedalRequirements(tank->Data()->MedalsRequirements());
  // The first reason that applies wins: an activity, medals, VIP once rank and medals are met,
  // then the rank, then a general text. An item that isn't a tank can reach only the last two.
  _lockedText->SetText(exclusive     ? TextOf("upgrades.exclusive")
                       : lacksMedals ? TextOf("tankList.medalsMissing")
                       : hasRank     ? TextOf("vip.reason.tanks")
                       : _currentLockedRank
                           ? TextOf("upgrades.needsRank", {_currentLockedRank->Title()})
                           : TextOf("upgrades.locked"));
  _lockedButtonText->SetText(TextOf(exclusive ? "upgrades.howToGet" : "upgrades.conditions"));
}

// The button shows what will be charged: with the chosen card, the offers and VIP.
void BuyButtonWindow::ShowPrice() {
  // Without an item the previous price stays on the button, so the state has to hide it.
  if (!_tankUnlockingInfo) return;
  const auto* upgrade = dynamic_cast<const BuyablePartUpgrade*>(_tankUnlockingInfo.get());
  // The caption counts one above `Level()`: an upgrade whose level is 4 is offered as level 5.
  ui::PriceLook look = App::PriceLookOf(*_tankUnlockingInfo);
  look.caption =
      upgrade ? TextOf("upgrades.toLevel", {upgrade->Level() + 1}) : TextOf("upgrades.buy");
  _buyButton->Show(look);

  const BuyableInfo info = App::Store().GetBuyableInfo(*_tankUnlockingInfo);
  const CurrencyValue shreds = info.TankShredCurrency();
  // A price in tank shreds gets no discount tag, which null stands for.
  _discountTag->SetUp(shreds.HasValue() ? nullptr : info.Discount().get());
  // Green means that the player's shreds cover the price, and red that they don't.
  const bool hasEnough = App::UserProfile().TankShredCurrency() >= shreds.Value();
  const Currency currency = info.Currency();
  _shredPrice->SetUp(info, currency == Currency::TankShred || currency == Currency::HardTankShred,
                     (hasEnough ? ui::Theme::kGreen : ui::Theme::kRed).ToHex(), true);
}

void BuyButtonWindow::ShowDurations() {
  const auto* gear = dynamic_cast<const TimedGearItem*>(_tankUnlockingInfo.get());
  const User::LocalProfile& profile = App::UserProfile();
  // Reads `_shownState` and not `_currentState`, since the question is what is on the screen now.
  if (!gear || _shownState == BuyRegionStates::FunctionLocked) return;
  if (_vipExclusiveContent->ActiveSelf() || gear->Duration() <= TimeSpan::Zero()) return;
  // The piece isn't owned, so there is no date to count down to. The full durations with and
  // without VIP are compared instead.
  if (!_expires.IsSet()) {
    return _premiumComparison->Show(profile.GetExpirableDurationNoVip(*gear),
                                    profile.GetExpirableDurationWithVip(*gear), profile.HasVip());
  }
  // Clamped at zero, so that a date that has passed doesn't give a negative time.
  const TimeSpan left = std::max(_expires.withVip - App::ServerTime(), TimeSpan::Zero());
  const TimeSpan leftNoVip = std::max(_expires.withoutVip - App::ServerTime(), TimeSpan::Zero());
  // Dates up to a second apart count as equal, so such a small difference is not shown as a gain
  // from VIP.
  const bool lasts = left - leftNoVip > TimeSpan::FromSeconds(1);
  // One time is enough in two cases: the longer date already applies though the player has no VIP,
  // or the dates are equal and VIP would not prolong the piece.
  if (lasts ? !profile.HasVip() : _expires.life <= TimeSpan::Zero())
    return _premiumComparison->ShowOne(left);
  // VIP prolongs the whole life of the piece, and not only the time that is left.
  const TimeSpan bonus = _expires.life * (UserLocalProfileData::CustomBonusTime() - 1);
  _premiumComparison->Show(leftNoVip, lasts ? left : left + bonus, profile.HasVip());
}

// Shows that the selected custom is made for tanks of another tier.
void BuyButtonWindow::ShowTankTier() {
  // The remove object isn't in this list, so a piece that is offered for removal keeps its button.
  for (const Ref<SceneObject>& state :
       {_buyState, _equipState, _equippedState, _claimForHCState, _claimState, _maxedUpgrade,
        _lockedState, _functionLocked, _buyReplaceState, _replaceState}) {
    state->SetActive(false);
  }
  _equipTankTierState->SetActive(true);
  const auto* gear = dynamic_cast<const TimedGearItem*>(_tankUnlockingInfo.get());
  _equipTankTierText->SetText(TextOf("upgrades.otherTier", {gear->RequiredTier()}));
}

// Shows how far the other parts must be upgraded before the accessory weapon unlocks.
void BuyButtonWindow::ShowWeaponUnlocking() {
  const std::shared_ptr<TankItem>& tank = App::UserProfile().EquippedTank();
  if (!tank) return;
  // At least 2, which also keeps the division below away from zero.
  const int required = std::max(tank->AccessoryWeaponUnlockLevelInfo().Turret(), 2);
  // The least upgraded part decides, counted from one and capped at the requirement. If 5 is
  // required and the parts stand at 3, 6 and 4, the result is 4, shown as "4/5" with the bar at
  // 0.8.
  int reached = required;
  for (const TankPartName part : kMainTankParts)
    reached = std::min(reached, tank->PartsUpgrades()[part] + 1);
  _accessoryWeaponUnlockConditionText->SetText(TextOf("upgrades.weaponLocked", {required}));
  _accessoryWeaponUnlockSliderText->SetText(fmt::format("{}/{}", reached, required));
  _accessoryWeaponUnlockSlider->SetFillAmount(static_cast<float>(reached) /
                                              static_cast<float>(required));
}

void BuyButtonWindow::UpdateClanCardExpiredTime(DateTime expireTime) {
  // A date that has passed leaves the text as it is.
  if (expireTime > App::ServerTime()) UpdateClanCardExpiredTime(expireTime - App::ServerTime());
}

void BuyButtonWindow::UpdateClanCardExpiredTime(TimeSpan span) {
  _clanCardDurationText->SetText(Utils::FormatTimeSpanShorter(span));
}
