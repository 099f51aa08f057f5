// What the store asks before the player spends much.
#include "app/menus/gate.h"
#include "app/services.h"
#include "commerce/orders/goods_name.h"
#include "commerce/store/store.h"
#include "engine/base/enum_names.h"
#include "ui/popups/popup.h"
#include "ui/texts/localized_texts_common.h"

namespace {

// A question appears from the cost `from` on. With `canBeSilenced`, its popup also has a toggle by
// which the player can turn the question off.
struct Threshold {
  Currency currency;
  int from;
  bool canBeSilenced = false;
};

// The smallest possible number, so every cost reaches it, even 0.
constexpr int kAlways = std::numeric_limits<int>::min();
// With hard currency, 99 is spent without a question and 100 asks. A currency that isn't in the
// table has no threshold, so `ShouldDisplayPurchasePopUp` is false for it.
constexpr Threshold kThresholds[] = {
    {Currency::Soft, 100'000, true}, {Currency::Hard, 100, true},
    {Currency::TechPoints, 1000},    {Currency::GlobalTechPoints, 1000},
    {Currency::TankShred, kAlways},  {Currency::PointCurrency, kAlways}};

const Threshold* ThresholdOf(Currency currency) {
  const auto found = std::ranges::find(kThresholds, currency, &Threshold::currency);
  return found == std::end(kThresholds) ? nullptr : found;
}

// The check and `ShowTip` both get their gate here, so they use the same name for a currency. Each
// currency has its own gate.
App::Gate QuestionGate(Currency currency) {
  return App::Gate("ComfirmPurchaseTipPopShow" + EnumName(currency));
}

std::string GroupedAmount(int amount) { return Format("{0:N0}", amount); }

// `price` is shown on the OK button.
void AskToSpend(const std::string& question, std::vector<PopupDataElement> price, Currency currency,
                Store::Action confirm) {
  const Threshold* threshold = ThresholdOf(currency);
  const bool hasToggle = threshold && threshold->canBeSilenced;
  // The toggle and the OK button have separate callbacks that outlive this function, so they share
  // the flag on the heap.
  const auto silence = std::make_shared<bool>(false);
  // The toggle takes effect only with OK. A player who sets it and then closes the popup is asked
  // again next time.
  const auto agree = [confirm = std::move(confirm), hasToggle, silence, currency] {
    confirm();
    if (hasToggle) Store::ShowTip(currency)(*silence);
  };
  const LocalizedTextsCommon& texts = App::CommonLocalizedTexts();
  PopUpBuilder& popup = PopUp::Build().WithConfirmation(
      texts.PurchaseConfirmationTitle, question,
      PopUpButtonData{.action = agree, .elements = std::move(price)});
  if (hasToggle) popup.WithToggle({[silence](bool on) { *silence = on; }});
  popup.Show();
}

}  // namespace

// Tests the threshold before the gate. For currencies that can't be silenced the gate is not
// looked at, so a closed one has no effect on them.
bool Store::ShouldDisplayPurchasePopUp(int cost, Currency currency) {
  const Threshold* threshold = ThresholdOf(currency);
  return threshold && cost >= threshold->from &&
         (!threshold->canBeSilenced || QuestionGate(currency).IsOpen());
}

bool Store::ShouldDisplayPurchaseConfirmationPopUp(const IBuyable& item) const {
  const Currency currency = GetBestCurrencyForBuyable(item);
  // An item without a price is tested with the amount of an empty `Due`. Shreds and points ask
  // even then, because their threshold admits every cost.
  return ShouldDisplayPurchasePopUp(GetDue(item, currency).value_or(Due()).amount, currency);
}

bool Store::ShouldDisplayClaimConfirmationPopUp(const StoreOrder& order) const {
  // Finishing a delivery early is charged in hard currency, so that currency's threshold and gate
  // apply. An order without a claim cost counts as 0 and brings no question.
  return ShouldDisplayPurchasePopUp(GetOrderClaimCost(order).value_or(0), Currency::Hard);
}

void Store::ConfirmPurchase(const IBuyable& item, Action confirm, Currency currency, int count) {
  if (currency == Currency::Unknown) currency = GetBestCurrencyForBuyable(item);
  // Must come before the general path: the combined currency has no threshold, so the overload
  // with one amount would confirm it without asking.
  if (currency == Currency::HardTankShred)
    return ConfirmPurchaseHardTankShred(item, std::move(confirm), count);
  ConfirmPurchase(QuestionFor(App::NameOfGoods(item, count)),
                  GetDue(item, currency, count).value_or(Due()).amount, currency,
                  std::move(confirm));
}

void Store::ConfirmPurchase(const std::string& question, int cost, Currency currency,
                            Action confirm) {
  // Below the threshold, or when silenced, `confirm` runs at once, before this call returns.
  // Callers can't rely on a popup being open afterwards.
  if (!ShouldDisplayPurchasePopUp(cost, currency)) return confirm();
  AskToSpend(question, {GroupedAmount(cost), PopUpImgElement{currency}}, currency,
             std::move(confirm));
}

// Skips the threshold but respects the gate: 5 hard currency brings a question here and none in
// `ConfirmPurchase`. Silencing one of them for a currency silences the other too.
void Store::ConfirmAnyAmount(const std::string& question, int cost, Currency currency,
                             Action confirm) {
  if (!QuestionGate(currency).IsOpen()) return confirm();
  AskToSpend(question, {GroupedAmount(cost), PopUpImgElement{currency}}, currency,
             std::move(confirm));
}

std::string Store::QuestionFor(const std::string& name) {
  return LocalizationKey("purchase.questionFor").GetLocalized(name);
}

// Shows both parts of the price on the button and asks for any amount. There is no toggle, because
// the table has no entry for this currency.
void Store::ConfirmPurchaseHardTankShred(const IBuyable& item, Action confirm, int count) {
  const Due due = GetDue(item, Currency::HardTankShred, count).value_or(Due());
  AskToSpend(QuestionFor(App::NameOfGoods(item, count)),
             {GroupedAmount(due.amount), PopUpImgElement{Currency::TankShred},
              GroupedAmount(due.hard), PopUpImgElement{Currency::Hard}},
             Currency::HardTankShred, std::move(confirm));
}

void Store::ConfirmClaim(const OrderPtr& order, Action confirm) {
  // The cost at this moment decides whether to ask. It is not tested again while the popup is
  // open.
  if (!ShouldDisplayClaimConfirmationPopUp(*order)) return confirm();
  // The label gets a function in place of a text, so the cost can be read anew as the delivery
  // time runs down. Capturing the order keeps it alive for that.
  const PopUpLabel livePrice(
      [order] { return GroupedAmount(App::Store().GetOrderClaimCost(*order).value_or(0)); });
  AskToSpend(
      LocalizationKey("purchase.finishNow").GetLocalized(App::NameOfGoods(*order->Buyable())),
      {livePrice, PopUpImgElement{Currency::Hard}}, Currency::Hard, std::move(confirm));
}

// The returned function closes the gate for today when it gets true. False opens the gate, so OK
// without the toggle also ends an earlier silence.
std::function<void(bool)> Store::ShowTip(Currency currency) {
  return [currency](bool silence) {
    const App::Gate gate = QuestionGate(currency);
    silence ? gate.CloseForToday() : gate.Open();
  };
}
