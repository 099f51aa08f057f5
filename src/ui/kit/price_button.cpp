/*
 * Draws a price and keeps its look in step with what the player can pay. PriceButton::Show fills
 * the labels and icons, stores the price in `_look` and calls ShowFace, which picks the sprite and
 * the colours. OnFrame compares Covered with the stored result and calls ShowFace again only when
 * it changes, so a button follows the balance without being shown anew. CurrencyPill shows an
 * amount and replays its icon's motion when the text changes.
 */
#include "ui/kit/price_button.h"

#include "core/text/amount_texts.h"
#include "engine/canvas/events/deliberate.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/world/component_class.h"
#include "platform/localization/localization_key.h"
#include "ui/kit/labels.h"
#include "ui/theme.h"
#include "ui/widgets/motion/keyframes.h"
#include "ui/widgets/widget_host.h"

namespace ui {

REGISTER_COMPONENT(PriceButton);
REGISTER_COMPONENT(CurrencyPill);

namespace {

// See `Deliberate::cost`.
int CostOf(const PriceLook& price) {
  // A quoted price counts as 0, real money as 3, hard currency or its tank shreds as 2, any other
  // amount as 1 and a free item as 0.
  if (price.quoted) return 0;
  if (!price.money.empty()) return 3;
  const auto isGems = [](Currency currency, int64_t amount) {
    return amount > 0 && (currency == Currency::Hard || currency == Currency::HardTankShred);
  };
  // An icon of its own means that the first amount is not taken as the named currency, so it
  // cannot count as gems.
  if ((!price.icon && isGems(price.currency, price.amount)) ||
      isGems(price.secondCurrency, price.secondAmount))
    return 2;
  return price.amount > 0 || price.secondAmount > 0 ? 1 : 0;
}

}  // namespace

void PriceButton::Show(const PriceLook& price) {
  Deliberate& deliberate = Object().GetOrAddComponent<Deliberate>();
  // This compares with the cost of the previous price, so it has to come before the new cost is
  // stored.
  if (CostOf(price) > deliberate.cost) deliberate.Renew();
  deliberate.cost = CostOf(price);
  const bool isMoney = !price.money.empty();
  const bool hasAmount = !isMoney && price.amount > 0;
  const bool hasSecond = !isMoney && price.secondAmount > 0;
  const bool isCheaper = !isMoney && price.oldAmount > price.amount;

  ShowOrHide(*_caption, price.caption);
  ShowOrHide(*_oldAmount, isCheaper ? Utils::MinifyLong(price.oldAmount) : price.oldMoney);
  // The icon also stays when an offer has become free: an old amount of 500 and a new one of 0
  // show the icon, the old 500 and the word for free.
  ShowOrHide(*_icon, !hasAmount && !isCheaper ? Asset<Sprite>()
                     : price.icon             ? price.icon
                                              : Theme::Icon(price.currency));
  // With only a second amount, `money` is empty, so this label hides instead of saying that the
  // item is free.
  ShowOrHide(*_amount, hasAmount              ? Utils::MinifyLong(price.amount)
                       : isMoney || hasSecond ? price.money
                                              : LocalizationKey("kit.free").GetLocalized());
  ShowOrHide(*_secondIcon, hasSecond ? Theme::Icon(price.secondCurrency) : Asset<Sprite>());
  ShowOrHide(*_secondAmount, hasSecond ? Utils::MinifyLong(price.secondAmount) : "");
  _crown->SetActive(price.vip);
  // ShowFace and Covered read the stored price, so it is set before they run.
  _look = price;
  ShowFace();
}

void PriceButton::OnFrame() {
  if (Covered() != _covered) ShowFace();
}

std::pair<bool, bool> PriceButton::Covered() const {
  if (_look.quoted || !_look.money.empty()) return {true, true};
  const WidgetHost& host = Service<WidgetHost>();
  // The host is not asked about a first amount with its own icon; for that, the caller's
  // `affordable` decides.
  return {_look.icon || host.CanPay(_look.currency, _look.amount),
          host.CanPay(_look.secondCurrency, _look.secondAmount)};
}

void PriceButton::ShowFace() {
  _covered = Covered();
  const auto [coversFirst, coversSecond] = _covered;
  const bool affordable = _look.affordable && coversFirst && coversSecond;
  const bool isGold = affordable && !_look.vip && !_look.money.empty();
  // The first match wins: a price out of reach or a secondary button takes the plain face even
  // when it is also vip.
  GetComponent<Image>()->SetSprite(!affordable || _look.secondary ? "ui/buttons/secondary"
                                   : _look.vip                    ? "ui/buttons/vip"
                                   : isGold                       ? "ui/buttons/gold"
                                                                  : "ui/buttons/primary");
  const Color lettering = isGold ? Theme::kInk : Color::White();
  const std::pair<Text*, bool> labels[] = {
      {_caption.Get(), !_look.affordable && _look.failsCaption},
      {_oldAmount.Get(), false},
      {_amount.Get(), !coversFirst || (!_look.affordable && !_look.failsCaption)},
      {_secondAmount.Get(), !coversSecond}};
  for (const auto& [label, lacks] : labels) {
    label->SetColor(lacks ? *Theme::ColorNamed("coral") : lettering);
    if (auto* shadow = label->GetComponent<Shadow>()) shadow->SetEnabled(!isGold);
  }
}

void CurrencyPill::Show(Currency currency, int64_t amount) {
  Show(Theme::Icon(currency), Utils::MinifyLong(amount));
}

void CurrencyPill::Show(Asset<Sprite> icon, std::string amount) {
  _icon->SetSprite(std::move(icon));
  // Amounts that shorten to the same text do not set the icon moving.
  if (amount == _amount->GetText()) return;
  _amount->SetText(std::move(amount));
  if (auto* jump = _icon->GetComponent<Keyframes>()) jump->Replay();
}

Ref<Button> CurrencyPill::WithPlus() {
  _plus->SetActive(true);
  return &Object().GetOrAddComponent<Button>();
}

}  // namespace ui
