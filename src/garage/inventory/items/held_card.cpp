/*
 * Draws one held thing as a card and keeps its dots, lock and countdown up to date. SetUp stores
 * the item, Draw fills the card from it, and UpdateNotification then asks the stored marks which
 * dot to show. A click clears the mark before it tells the listeners. When the time runs out, the
 * card hides itself and raises Expired, which a popup can use to close.
 */
#include "garage/inventory/items/held_card.h"

#include <algorithm>

#include "app/clock.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "core/text/time_texts.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/packs/coupon_data.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "garage/rewards/items/reward_looks.h"
#include "platform/localization/time_localization.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/kit/rarity.h"
#include "ui/texts/effect_texts.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(HeldCard);
REGISTER_COMPONENT(PointCurrencyInventoryCard);
REGISTER_COMPONENT(TankShredInventoryCard);

namespace {

constexpr TimeSpan kWarning = TimeSpan::FromDays(1);
// Time left below the first of these is written in another colour; the chip itself colours the last
// hour.
constexpr TimeSpan kSoon = TimeSpan::FromHours(72), kLastHour = TimeSpan::FromHours(1);
constexpr float kPointedOutSeconds = 3;

// Without an end date the card runs no countdown. War points take theirs from the shop of their
// event, as they are no inventory entry.
std::optional<DateTime> EndOf(const HeldItem& item) {
  if (item.IsEntry()) return item.entry.expiresAt;
  if (item.type == HeldItem::Type::IntegralWar) return App::IntegralShopManager().TokenExpireDate();
  return std::nullopt;
}

// "(24h) x3", "x3" or "(24h)"; the hours of a trail have no brackets. An amount of 1 is written
// only for tickets, war points and currencies. What tanks are bought with is never shortened.
std::string AmountText(const HeldItem& item) {
  const ItemType type = item.AsReward().Type();
  if (type == ItemType::TankShredCurrency || type == ItemType::TankToken)
    return fmt::format("x{}", item.amount);
  // A trail of 24 hours held three times gives "24h x3", and other gear of 24 hours held once
  // gives "(24h)". An amount of 0 is written too, since only 1 is left out.
  const double hours = item.Hours();
  const char* format = item.type == HeldItem::Type::TankTrail ? "{0}h" : "({0}h)";
  std::string text = hours > 0 ? Format(format, hours) : "";
  const bool isCounted =
      !item.data || item.data.As<RaffleTicketsData>() || item.data.As<IntegralTokenData>();
  if (item.amount != 1 || isCounted)
    text += (text.empty() ? "x" : " x") + Utils::FormatNumber(item.amount);
  return text;
}

std::string TitleOf(const HeldItem& item) {
  // A cash coupon is known by what it takes off.
  if (const auto coupon = item.data.As<PackCouponData>(); coupon && !coupon->Discount().empty())
    return LocalizationKey("inventory.couponTitle").GetLocalized(coupon->Discount());
  return item.Title();
}

// What gear adds to its tank, and the tier that a power-up card asks for.
std::string NoteOf(const HeldItem& item) {
  if (const auto card = item.data.As<PowerUpCardData>())
    return LocalizationKey("prize.tier").GetLocalized(card->Tier());
  const auto gear = item.data.As<TimedGearData>();
  return gear ? Utils::GearEffectText(*gear, true) : "";
}

std::string Colored(const std::string& text, Color color) {
  return fmt::format("<color=#{}>{}</color>", color.ToHex(), text);
}

// Exactly 72 hours and exactly 1 hour are still coloured here: 5 hours left is orange, 80 hours is
// plain.
std::string TimeLeftText(TimeSpan left) {
  const std::string text = Utils::FormatTimeSpanCountDown(left);
  return left > kSoon || left < kLastHour ? text : Colored(text, ui::Theme::kOrange);
}

}  // namespace

void HeldCard::Wire(Wiring& w) {
  w.OwnClick(&HeldCard::OnClick);
  w.StartsHidden(_alert, _expiredAlert, _vipTag, _highlight, _soonExpiredAni, _equippedPanel,
                 _darkPanel, _stars, _endPanel, _timeLeftText);
}

void HeldCard::SetUp(HeldItem item) {
  _item = std::move(item);
  Draw();
  UpdateNotification();
}

void HeldCard::SetUp(const std::shared_ptr<TokenItem>& token, int amount) {
  HeldItem item = HeldItem::Of(token->Data());
  item.amount = amount;
  SetUp(std::move(item));
}

// Only the amount is read again, and only for things with a definition. The dots stay as they
// were.
void HeldCard::RefreshCard() {
  const User::Inventory& inventory = App::UserProfile().Inventory();
  if (_item.data) _item.amount = inventory.GetAmount(inventory.Find(IdOf(_item.data)));
  Draw();
}

void HeldCard::Draw() {
  const RewardItemData reward = _item.AsReward();
  _face->SetColor(ui::ColorOf(Rewards::RarityOf(reward)));
  _icon->SetSprite(Rewards::PictureOf(reward));
  const std::string note = NoteOf(_item);
  _title->SetText(TitleOf(_item) + (note.empty() ? "" : "\n" + Colored(note, ui::Theme::kGold)));
  _amount->SetText(AmountText(_item));
  _vipTag->SetActive(Rewards::IsForVip(_item.data));
  const auto loan = _item.data.As<ExperienceCard>();
  _stars->SetActive(loan != nullptr);
  if (loan) _starList->SetText(std::to_string(loan->Star()));
  ShowLock();
  ShowEnd();
}

void HeldCard::ShowLock() {
  const User::LocalProfile& profile = App::UserProfile();
  std::string reason;
  const auto card = _item.data.As<PowerUpCardData>();
  if (card && card->Tier() > profile.MaxTankTier())
    reason = LocalizationKey("prize.tier").GetLocalized(card->Tier());
  int level = 1;
  // The call also fills in the level that the message names.
  if (const auto ammo = _item.data.As<AmmoData>(); ammo && !profile.AmmoUnlocked(ammo, &level))
    reason = LocalizationKey("ammoCard.locked").GetLocalized(level);
  _lockedPanel->Show(reason);
  _equippedPanel->SetActive(card && std::ranges::count(profile.BattleDeck(), card) > 0);
  // An empty stack is darkened only when no lock is shown, so the two never cover the card
  // together.
  _darkPanel->SetActive(_item.amount == 0 && reason.empty());
}

// The things of an event show the date of their end, all others the time that is left.
void HeldCard::ShowEnd() {
  const auto end = EndOf(_item);
  // An end that is unset, or as far away as kForever, counts as no end, and the countdown stops.
  const bool ends = end && end->IsSet() && *end - App::ServerTime() < kForever;
  _timeLeftText->SetActive(false);
  const bool isWarPoints = _item.type == HeldItem::Type::IntegralWar;
  const bool isDated = _item.IsActivityItem() || isWarPoints;
  _endPanel->SetActive(ends && isDated);
  if (!ends) return ui::StopCountdown(_endTime);
  const ui::CountdownOptions watch{.format = TimeLeftText, .ended = [this] { Expire(); }};
  if (!isDated) return _timeLeftText->CountTo(*end, watch);
  const std::string date = isWarPoints ? end->Format("yyyy/MM/dd") : Utils::DayText(*end);
  // The date stays the same at every tick; the countdown runs for the sake of its end, which calls
  // Expire. The lambda holds its own copy of the text because it outlives this method.
  ui::StartCountdown(_endTime, *end,
                     {.format = [date](TimeSpan) { return date; }, .ended = watch.ended});
  // An event that ends in 20 hours is red, one that ends in 30 hours has the usual colour.
  _endTime->SetColor(*end - App::ServerTime() < kWarning ? ui::Theme::kRed : ui::Theme::kText);
}

// Expired entries are moved before the event is raised, so listeners run after the inventory has
// been told.
void HeldCard::Expire() {
  if (_item.IsEntry()) Held::MoveExpired();
  SetActive(false);
  Expired.Raise();
}

// Ammo that is still locked shows no dot, although its mark stays stored and appears once the ammo
// is unlocked. The dot for new things takes precedence over the one for things that end within a
// day.
void HeldCard::UpdateNotification() {
  const auto mark = Held::MarkOf(_item);
  const auto ammo = _item.data.As<AmmoData>();
  const bool isNew = mark && (!ammo || App::UserProfile().AmmoUnlocked(ammo)) &&
                     App::InventoryNotification().TryGetValue(mark->tab, mark->id);
  _alert->SetActive(isNew);
  _expiredAlert->SetActive(
      !isNew && _item.IsEntry() &&
      App::UserProfile().ConsumableInventory().HasSoonExpirationTimeItem(_item.entry, kWarning));
}

void HeldCard::NotificationClear() {
  const auto mark = Held::MarkOf(_item);
  if (!mark) return;
  // A look at a thing that ends within a day also counts as having been told of its expiry. That
  // record uses the entry's own id, while the mark may be shared by equal items.
  if (_item.IsEntry() &&
      App::UserProfile().ConsumableInventory().HasSoonExpirationTimeItem(_item.entry, kWarning))
    App::InventoryNotification().AddExpired(mark->tab, {_item.entry.id});
  App::InventoryNotification().Remove(mark->tab, mark->id);
  UpdateNotification();
}

void HeldCard::OnClick() {
  // The mark goes first, so listeners already find it cleared.
  NotificationClear();
  ButtonClicked.Raise(_item);
}

void HeldCard::ShowSoonExpiredAni() { Start(PointOut()); }

Routine HeldCard::PointOut() {
  _soonExpiredAni->SetActive(true);
  co_await Seconds{kPointedOutSeconds};
  _soonExpiredAni->SetActive(false);
}

// If the card is disabled within the three seconds, the highlight must not still be there when it
// returns.
void HeldCard::OnDisabled() { _soonExpiredAni->SetActive(false); }
