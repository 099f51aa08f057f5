/*
 * Draws one custom as a card, from the `CustomStanding` that `Setup` takes for the given slot.
 * `Setup` stores the item and its standing first, and `ShowTime` and `ShowPrice` then read only
 * these. Taps and run-out countdowns leave the card as events, and the list that owns the card
 * decides what follows.
 */
#include "garage/customs/customs_list_item.h"

#include "app/clock.h"
#include "commerce/orders/purchase.h"
#include "core/text/amount_texts.h"
#include "core/text/time_texts.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/skill_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/garage_audio.h"
#include "ui/theme.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/widgets/pictures/currency_thumbs.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CustomsListItem);

namespace {

// In whole units, so that a custom never promises more than it lasts: 90 minutes read "1h", and a
// week reads "168h".
std::string Lasts(TimeSpan left) {
  // 59 minutes are less than one hour and read "59m"; less than a minute reads "0m".
  return left.TotalHours() >= 1 ? fmt::format("{}h", TruncateToInt(left.TotalHours()))
                                : fmt::format("{}m", TruncateToInt(left.TotalMinutes()));
}

}  // namespace

void CustomsListItem::Wire(Wiring& w) { w.OwnClick(&CustomsListItem::OnSelected); }

void CustomsListItem::OnSelected() {
  ui::Sounds().PlaySelectUpgrade();
  EventItemSelected.Raise(*this);
}

// The list calls this again on a card that already showed something, so every part is set or
// hidden on each call, and nothing of the previous custom stays visible.
void CustomsListItem::Setup(CustomPtr item, int slot) {
  _item = std::move(item);
  _standing = DescribeCustom(_item, slot);
  _face->SetColor(ui::ColorOf(_standing.rarity));
  _thumbnail->SetSprite(_standing.picture);
  _customName->SetText(_standing.title);
  _attributeLabel->SetText(_standing.effect);

  const auto* drone = dynamic_cast<const DroneItem*>(_item.get());
  // Null for anything but a drone, and for a drone without a skill; the icon is then hidden.
  const Def<SkillData> skill = drone ? drone->Data()->DroneSkill() : nullptr;
  _skillIcon->SetActive(static_cast<bool>(skill));
  if (skill) _skillIcon->SetSprite(skill->Thumbnail());

  _lockedObj->SetActive(_standing.IsLocked());
  _premium->SetActive(_standing.forVip);
  _equippedImage->SetActive(_standing.here || _standing.elsewhere);
  _equippedImage->SetSprite(ui::Theme::Icon(_standing.here ? "check" : "tank"));
  _equippedImage->SetColor(_standing.here ? _currentColor : _otherColor);
  ShowTime();
  ShowPrice();

  // The ribbon has room for one message, and "new" goes before the discount. The alert below also
  // gives way to it, so a new custom does not carry two marks.
  if (_standing.isNew)
    _ribbon->Show(LocalizationKey("customs.new").GetLocalized());
  else
    _ribbon->ShowPercent(_standing.discountPercent);
  _alert->Show(_standing.isIdle && !_standing.isNew);
}

void CustomsListItem::ShowTime() {
  const auto* custom = dynamic_cast<const TankCustomsItem*>(_item.get());
  const auto ended = [this] { ExpireAction.Raise(); };
  _timeObj->SetActive(!_standing.IsLocked() && !_standing.vipFree);
  // An owned piece counts down to its end. Otherwise the countdown is stopped before the text is
  // set, or one left from the previous custom could overwrite it.
  if (_standing.end.IsSet()) {
    ui::StartCountdown(_remainingTime, _standing.end, {.format = Lasts, .ended = ended});
  } else {
    ui::StopCountdown(_remainingTime);
    _remainingTime->SetText(Lasts(_standing.duration));
  }

  // `custom` is null for items of other classes, which therefore show no limited offer.
  const bool isLimited = custom && !_standing.owned && custom->IsLimitedTimeOffer() &&
                         custom->RemainingTime() > TimeSpan::Zero();
  _limitedTimeOfferPanel->SetActive(isLimited);
  // The countdown takes a moment, not a span: 3 hours left at 12:00 server time means an end at
  // 15:00.
  if (isLimited)
    ui::StartCountdown(_remainingTimeLabel, App::ServerTime() + custom->RemainingTime(),
                       {.ended = ended});
  else
    ui::StopCountdown(_remainingTimeLabel);
}

// For a custom that an event gives away, the card only says so; the action panel names the event.
void CustomsListItem::ShowPrice() {
  const auto& price = _standing.price;
  _priceObj->SetActive(price.has_value());
  // Must come before the return below, because a custom with a source has no price.
  _sourceLabel->SetActive(!_standing.owned && _standing.source != ActityCustomsType::Null);
  if (!price) return;
  _priceLabel->SetText(Utils::MinifyLong(price->amount));
  _currencyLabel->SetSprite(CurrencyThumbs().GetSprite(price->currency));
}

// Deselecting restores a scale of exactly 1, so repeated calls don't add up.
void CustomsListItem::SetSelected(bool selected) {
  _selectObj->SetActive(selected);
  Object().SetLocalScale(Vector3(selected ? _selcetScale : 1));
}
