/*
 * The windows that ask before a held item is used: one for gear that goes on the tank, one for
 * energy, tokens and the like. Setup fills a window from the item, and the yes button calls the
 * subclass's ConsumeItem, which may first show a lock, a question or a second page. Both windows
 * copy the item and close before they use it. A window also closes when its item leaves the
 * consumable inventory. The rows of WornCustom show what the tank wears now and which piece would
 * be replaced.
 */
#include "garage/inventory/use/consumption_window.h"

#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "core/text/time_texts.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/currency_tokens.h"
#include "data/tokens/token_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/inventory/use/part_cards.h"
#include "garage/inventory/use/uses.h"
#include "garage/rewards/cells/reward_effects.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/texts/effect_texts.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(WornCustom);
REGISTER_COMPONENT(ConsumeCustomItemPopup);
REGISTER_COMPONENT(ConsumeEnergyItemPopup);

namespace {

using HeldType = HandlerResponses::ConsumableType;

std::shared_ptr<TimedGearItem> WornOf(HeldType type) {
  const User::LocalProfile& profile = App::UserProfile();
  switch (type) {
    case HeldType::Pattern:
      return profile.EquippedPattern();
    case HeldType::Decal:
      return profile.EquippedDecal();
    case HeldType::Drone:
      return profile.EquippedDrone();
    default:
      // Every type not named above ends here, so callers must pass a type of gear.
      return profile.EquippedTrail();
  }
}

bool NeedsVip(const HeldItem& item) {
  const auto drone = item.data.As<DronePowerUpData>();
  // A drone's own flag decides, and a trail never needs VIP. The general rule is asked just for
  // the rest.
  return drone ? drone->VIPFree()
               : item.type != HeldType::TankTrail && Rewards::IsForVip(item.data);
}

// The cards of these tell their name by themselves.
bool HasGeneralTitle(HeldType type) {
  static constexpr HeldType kTypes[] = {HeldType::UnlimitedEnergy, HeldType::Token,
                                        HeldType::RaffleTickets, HeldType::PointCurrency,
                                        HeldType::IntegralWar};
  return std::ranges::count(kTypes, type) > 0;
}

void Toast(std::string text) { App::GameEventsController().PlainTextPrompt(std::move(text)); }

// Whether the player's level is too low for this kind. In that case a toast says so.
bool IsLocked(HeldType type) {
  const User::LocalProfile& profile = App::UserProfile();
  if (type == HeldType::Drone && !profile.UnlockedDrone()) {
    Toast(LocalizationKey("inventory.dronesLocked").GetLocalized(profile.DroneUnlockdLevel()));
    return true;
  }
  if (type == HeldType::TankTrail && !profile.UnlockedTrail()) {
    Toast(LocalizationKey("inventory.trailsLocked").GetLocalized(profile.TrailUnlockdLevel()));
    return true;
  }
  return false;
}

}  // namespace

void ConsumptionWindow::Wire(Wiring& w) {
  w.Click(_yesButton, &ConsumptionWindow::ConsumeItem);
  w.Control("Later", &ConsumptionWindow::Back);
}

void ConsumptionWindow::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ConsumableInventory().Removed.Bind(this, &ConsumptionWindow::CloseIfGone);
  });
}

// Subclasses call this before their own steps, since those read `_inventoryItem` and may replace
// the title set here.
void ConsumptionWindow::Setup(HeldItem item) {
  _inventoryItem = std::move(item);
  _card->SetUp(_inventoryItem);
  _titleText->SetText(_inventoryItem.Title());
  _descriptionText->SetText(DescriptionOf(_inventoryItem));
}

void ConsumptionWindow::CloseIfGone(const HandlerResponses::UserInventoryItem& removed) {
  // The entry's id is compared, not the item's, so using up one of several equal items doesn't
  // close a window that shows another. A hidden window stays as it is.
  if (ActiveInHierarchy() && _inventoryItem.IsEntry() && removed.id == _inventoryItem.entry.id)
    App::ScreenManager()->Close(this);
}

void WornCustom::Show(const std::shared_ptr<TimedGearItem>& item, HeldType type, bool replaced) {
  const std::string kind = LocalizationKey(type == HeldType::Pattern ? "inventory.worn.pattern"
                                           : type == HeldType::Decal ? "inventory.worn.decal"
                                           : type == HeldType::Drone ? "inventory.worn.drone"
                                                                     : "inventory.worn.trail")
                               .GetLocalized();
  // The effect is shown so that the player doesn't replace a stronger item by mistake. The word
  // "Drone" is part of `kind` already.
  const auto* drone = dynamic_cast<const DroneItem*>(item.get());
  // The cast of a null item gives null as well, so an empty place passes both tests and gets no
  // effect; its line is then the kind alone.
  const std::string effect =
      drone  ? "+" + Utils::DroneEffectText({drone->BaseAttributesChange().AttackIncrease()})
      : item ? Utils::GearEffectText(*item->Data(), true)
             : "";
  _kind->SetText(effect.empty() ? kind : fmt::format("{} · {}", kind, effect));
  _tile->SetActive(item != nullptr);
  if (item)
    _tile->Show({.picture = item->Thumb(),
                 .rarity = Rewards::RarityOf({item->Definition(), ItemType::Painting, 1})});
  _title->SetText(item ? item->Title() : LocalizationKey("inventory.worn.none").GetLocalized());
  // With nothing worn there is nothing to replace, so the mark stays off even if the caller asks
  // for it.
  _replaced->SetActive(replaced && item);
  // The drone of the VIP club has a date too, many years ahead.
  const bool runsOut = item && item->ExpireTime().IsSet() &&
                       item->ExpireTime() - App::ServerTime() < HeldCard::kForever;
  _timeLeft->SetActive(runsOut);
  // The row is used again for other items. A countdown left from a former one would go on and, at
  // its end, clear the row.
  if (!runsOut) return ui::StopCountdown(_timeText);
  // When the time is up, the row draws itself as empty. The type and the mark are captured by
  // value, so it keeps its kind.
  ui::StartCountdown(_timeText, item->ExpireTime(),
                     {.format = Utils::FormatTimeSpanShorterFixedSize,
                      .ended = [this, type, replaced] { Show(nullptr, type, replaced); }});
}

void ConsumeCustomItemPopup::Wire(Wiring& w) {
  ConsumptionWindow::Wire(w);
  w.Click(_openVipButton, &ConsumeCustomItemPopup::ShowVipStore);
  w.StartsHidden(_openVipButton, _vipTips);
}

void ConsumeCustomItemPopup::OnCreated() {
  ConsumptionWindow::OnCreated();
  if (!App::IsValid()) return;
  // The base class follows the removal of the item; this adds the VIP status, so that the buttons
  // change while the window is open.
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.VipStatusChanged.Bind(this, [this](bool) { UpdateVipCustomItemStatus(); });
  });
}

void ConsumeCustomItemPopup::Setup(HeldItem item) {
  // Comes first, because the tank's name and the worn pieces below are read from the profile, and
  // must be those of the tank that will get the gear.
  App::UseFirstTank();
  ConsumptionWindow::Setup(std::move(item));
  const User::LocalProfile& profile = App::UserProfile();
  const HeldType type = _inventoryItem.type;
  const auto custom = _inventoryItem.data.As<TankCustomsData>();
  const auto trail = _inventoryItem.data.As<TankTrailData>();
  const std::string effect = custom  ? Utils::CustomsEffectText(*custom, true, false, " ")
                             : trail ? Utils::TrailEffectText(*trail)
                                     : Rewards::EffectOfGear(_inventoryItem.data);
  _titleText->SetText(ToUpper(_inventoryItem.Title()));
  _effect->SetActive(!effect.empty());
  _effectText->SetText(effect);
  _tankText->SetText(profile.EquippedTank() ? profile.EquippedTank()->Title() : "");
  const bool isPaint = type == HeldType::Pattern || type == HeldType::Decal;
  // The first row shows the pattern for any paint, otherwise the item's own kind. For a decal,
  // this row is shown without the mark and the second one has it; for a pattern it is the other
  // way round. A drone or a trail uses the first row alone.
  _worn[0]->Show(WornOf(isPaint ? HeldType::Pattern : type), isPaint ? HeldType::Pattern : type,
                 type != HeldType::Decal);
  _worn[1]->SetActive(isPaint);
  if (isPaint) _worn[1]->Show(WornOf(HeldType::Decal), HeldType::Decal, type == HeldType::Decal);
  ShowTimeLeft();
  UpdateVipCustomItemStatus();
}

// The card of an event's item shows only the date of its end.
void ConsumeCustomItemPopup::ShowTimeLeft() {
  const DateTime end = _inventoryItem.entry.expiresAt;
  // A date `kForever` or more ahead counts as no end, as in the rows of worn gear.
  const bool ends = end.IsSet() && end - App::ServerTime() < HeldCard::kForever;
  _expiresIn->SetActive(ends);
  if (!ends) return ui::StopCountdown(_expiresInText);
  ui::StartCountdown(_expiresInText, end, {.format = Utils::FormatTimeSpan});
}

void ConsumeCustomItemPopup::UpdateVipCustomItemStatus() {
  if (const auto gear = _inventoryItem.Gear())
    _durationText->SetText(
        Utils::FormatTimeSpanShortestTimeLeft(TimeSpan::FromHours(Rewards::HoursOf(*gear))));
  // Just one of the VIP button and the yes button is active. Setup and each change of the VIP
  // status decide this again.
  const bool blocked = NeedsVip(_inventoryItem) && !App::UserProfile().HasVip();
  _openVipButton->SetActive(blocked);
  _vipTips->SetActive(blocked);
  _yesButton->SetActive(!blocked);
}

void ConsumeCustomItemPopup::ShowVipStore() {
  ui::Sounds().PlayOpenStore();
  // This window isn't closed here, so a change of the VIP status can still give it back its yes
  // button.
  App::ScreenManager()->AppendScreen(Screens::PremiumScreen);
}

void ConsumeCustomItemPopup::ConsumeItem() {
  // A copy, because `use` may run after a question, when the window could already hold another
  // item.
  const HeldItem item = _inventoryItem;
  // The toast has told the reason, and the window stays open.
  if (IsLocked(item.type)) return;
  // The window may be gone when this runs, hence the Ref and its test. The request is sent in any
  // case, and its callback captures the title alone. The event is raised without waiting for the
  // server's answer.
  const auto use = [self = Ref(this), item] {
    App::ConsumeItemTask(item.entry, [title = item.Title()](bool used) {
      Toast(LocalizationKey(used ? "inventory.worn.done" : "inventory.useFailed")
                .GetLocalized(title));
    });
    if (self) self->EquipNowClicked.Raise(item);
  };
  App::ScreenManager()->Close(this);
  const auto worn = WornOf(item.type);
  // The question concerns a piece of the same kind: a new pattern asks about the worn pattern, not
  // about the decal.
  if (!worn) return use();
  PopUp::Build()
      .WithNoYes(item.Title(),
                 LocalizationKey("inventory.replaceQuestion").GetLocalized(worn->Title()), use)
      .Show();
}

void ConsumeEnergyItemPopup::Wire(Wiring& w) {
  ConsumptionWindow::Wire(w);
  w.Click(_againButton, &ConsumeEnergyItemPopup::ConsumeItemAgain);
  w.Click(_jumpButton, &ConsumeEnergyItemPopup::PartItemDiscountJump);
  w.StartsHidden(_useEnergyAgain, _againButton);
}

// Switches between the two pages of the window: the normal one with the yes button, and the
// question whether to use more energy while some is still running.
void ConsumeEnergyItemPopup::ShowAgain(bool again) {
  _useEnergyAgain->SetActive(again);
  _againButton->SetActive(again);
  _useEnergyEquip->SetActive(!again);
  _yesButton->SetActive(!again);
}

void ConsumeEnergyItemPopup::Setup(HeldItem item) {
  ConsumptionWindow::Setup(std::move(item));
  if (HasGeneralTitle(_inventoryItem.type))
    _titleText->SetText(LocalizationKey("inventory.useTitle").GetLocalized());
  _yesText->SetText(UseTextOf(_inventoryItem));
  _jumpButton->SetActive(_inventoryItem.type == HeldType::PartUpgradeDiscountCard);
  const auto token = _inventoryItem.data.As<TokenData>();
  const RewardItemTipsTypeData record =
      RewardItemBaseUtil::RecordOf(_inventoryItem.AsReward().Type());
  // Nobody has said where a new currency comes from.
  _channelText->SetText(token && IsCurrency(*token) ? "" : record.DurationKey().GetLocalized());
  // The window is used again, so it may still be on the second page from the former item.
  ShowAgain(false);
}

void ConsumeEnergyItemPopup::ConsumeItem() {
  const User::LocalProfile& profile = App::UserProfile();
  // Free energy that is still running leads to the second page, with the time left. Its button
  // calls ConsumeItemAgain directly, so this test isn't met twice.
  if (_inventoryItem.type == HeldType::UnlimitedEnergy && profile.HasFreeEnergy()) {
    _againContentTitleText->SetText(
        LocalizationKey("inventory.energyAgain").GetLocalized(ToUpper(_inventoryItem.Title())));
    _energyLeft->CountTo(profile.FreeEnergyEndingDate());
    return ShowAgain(true);
  }
  ConsumeItemAgain();
}

void ConsumeEnergyItemPopup::ConsumeItemAgain() {
  // Copied before the window closes, since the event and the use come after that.
  const HeldItem item = _inventoryItem;
  App::ScreenManager()->Close(this);
  EquipNowClicked.Raise(item);
  UseHeldItem(item);
}

void ConsumeEnergyItemPopup::PartItemDiscountJump() {
  // Setup hides the button for other types; this keeps the jump to discount cards even if the
  // button is pressed for another item.
  if (_inventoryItem.type != HeldType::PartUpgradeDiscountCard) return;
  App::ScreenManager()->Close(this);
  ShowPart(PlaceForDiscount());
}

void ConsumeEnergyItemPopup::Dismiss() {
  Window::Dismiss();
  // A window that is dismissed on the second page opens on the first one next time.
  ShowAgain(false);
}
