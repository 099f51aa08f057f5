/*
 * Trades one tank's tokens for shards, a chosen number at a time. Setup must come first, since the
 * counting and the exchange read the token it stores. Every change of the number runs through
 * SetCount, which clamps it and redraws the amount, the cost and the gain together. Exchange sends
 * that number, and ShowGain takes the answer, closes the popup and reveals the shards.
 */
#include "garage/inventory/use/exchange_token_popup.h"

#include <algorithm>

#include "app/requests/exchanges.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/teams/team_hours.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ExchangeTokenPopup);

void ExchangeTokenPopup::Wire(Wiring& w) {
  w.Control("Later", &ExchangeTokenPopup::Back);
  w.Control("Minus", &ExchangeTokenPopup::Reduce);
  w.Control("Plus", &ExchangeTokenPopup::Plus);
  w.Control("Max", &ExchangeTokenPopup::SetMax);
  w.Click(_exchangeButton, &ExchangeTokenPopup::Exchange);
}

void ExchangeTokenPopup::Setup(const Def<TankTokenData>& token) {
  _data = token;
  _item->SetUp(HeldItem::Of(token));
  _titleText->SetText(token->Title());
  _descriptionText->SetText(token->Description());
  SetCount(1);
}

// The highest number that the player can pay for and that the server allows in one exchange.
int ExchangeTokenPopup::Most() const {
  // A server limit of 0 or less counts as no limit. With 250 tokens at a rate of 20, CurrentMax
  // gives 12, and a limit of 10 makes it 10. The result is at least 1, even with no tokens,
  // because std::clamp in SetCount needs an upper bound that is not below 1.
  const int allowed = App::MaxExchangeTokenNum();
  return std::max(1, allowed > 0 ? std::min(allowed, CurrentMax()) : CurrentMax());
}

void ExchangeTokenPopup::SetCount(int count) {
  const int most = Most();
  _currentExchangeCount = std::clamp(count, 1, most);
  _amountText->SetText(Format("{0}/{1}", _currentExchangeCount, most));
  _costText->SetText("x" + Utils::FormatNumber(_data->ConversionRates() * _currentExchangeCount));
  _gainText->SetText("x" + Utils::FormatNumber(_currentExchangeCount));
}

int ExchangeTokenPopup::CurrentMax() const {
  const int rate = _data->ConversionRates();
  return rate > 0 ? App::UserProfile().GetTokenDataAmount(IdOf(_data)) / rate : 0;
}

void ExchangeTokenPopup::Exchange() {
  const int64_t needed = int64_t{_data->ConversionRates()} * _currentExchangeCount;
  // This can fail although the count is clamped, since a count of 1 stays selectable when the
  // tokens don't pay for it.
  if (App::UserProfile().GetTokenDataAmount(IdOf(_data)) < needed)
    return App::GameEventsController().PlainTextPrompt(_errorTipsKey.GetLocalized());
  // Stays off until ShowGain runs, so that a second click can't send the exchange again.
  _exchangeButton->SetInteractable(false);
  App::ExchangeToken(_data, _currentExchangeCount, [self = Ref(this)](int shards) {
    if (self) self->ShowGain(shards);
  });
}

void ExchangeTokenPopup::ShowGain(int shards) {
  _exchangeButton->SetInteractable(true);
  App::ScreenManager()->Close(this);
  if (shards <= 0) return;
  const auto popup = ui::Get<ObtainItemPopupView>();
  popup->ObtainData.Clear();
  popup->ObtainData.Add(TankShredData(ItemType::TankShredCurrency, shards));
  popup->FinishAdd();
}
