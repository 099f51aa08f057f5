/*
 * Fills and times the right bar's offer buttons, whose values come in through setters that write
 * straight to the labels. The rank and tier buttons work out their end from a start moment plus
 * the item's running time, and the base class then hides them in the first frame past it. A
 * special offer derives its discount from its pack, and its stock from the quantity, time and
 * purchase fields. Those fields must be filled before the expiration date is set, because that
 * call draws the stock at once. The streak button stays visible after its end and asks for new
 * offers instead.
 */
#include "commerce/offer_buttons/offer_buttons.h"

#include <limits>

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/session.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/user_offers_manager.h"
#include "core/text/amount_texts.h"
#include "data/chests/chest_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/rank_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "metagame/records/store/user_offers.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(RightBarRankOfferButton);
REGISTER_COMPONENT(RightBarTierOfferButton);
REGISTER_COMPONENT(SpecialOfferButton);
REGISTER_COMPONENT(DynamicOfferButton);
REGISTER_COMPONENT(OfferStreakButton);
REGISTER_COMPONENT(SelectionDot);

namespace {

constexpr double kSecondsBetweenStreakRefreshes = 5;

void WriteIfPresent(const Ref<Text>& label, std::string text) {
  if (label) label->SetText(std::move(text));
}

// Without a key the bare number is shown, so 3 becomes "3".
std::string NumberThrough(const LocalizationKey& key, int number) {
  return key ? key.GetLocalized(number) : std::to_string(number);
}

// The fifth character of a pack's name tells its tier; it is -1 without such a digit.
int TierOfPack(std::string_view name) {
  // The length is tested first, so that a shorter name is never indexed. Only one character is
  // read: "pack3_big" gives 3.
  return name.size() > 4 && name[4] >= '0' && name[4] <= '9' ? name[4] - '0' : -1;
}

}  // namespace

void RightBarOfferButton::Wire(Wiring& w) { w.Needs<Button>(); }

void RightBarOfferButton::SetExpirationDate(DateTime date) {
  _expirationDate = date;
  ui::StartCountdown(_timer, date);
}

void RightBarOfferButton::UpdateTimer() {
  // A date equal to the server's time already counts as over. The button is only hidden here; it
  // takes another `SetUpInfo` to show it again.
  if (CanShow() && _expirationDate <= App::ServerTime()) SetCanShow(false);
}

void RightBarRankOfferButton::SetUpInfo(const PackItem* item) {
  if (!item) {
    SetExpirationDate({});
    return SetCanShow(false);
  }
  // An item that names no rank is shown with the rank for a score of 0. The item's title is a
  // pattern into which the rank's title is put.
  const Def<RankData> rank =
      item->UnlockedRank() ? item->UnlockedRank() : App::Ranks().GetByScore(0);
  _title->SetText(ToUpper(Format(item->OriginalTitle(), rank->Title())));
  _image->SetSprite(rank->Sprite());
  // The offer runs from the moment of the last rank change, which is kept in the settings as text.
  // With a change at 10:00 and a running time of 24 hours, it ends at 10:00 on the next day. If
  // the text can't be parsed, the button is hidden.
  const auto reached = DateTime::Parse(Service<Settings>().GetString("kLastRankChange"));
  if (reached) SetExpirationDate(*reached + item->ExpirationTime());
  SetCanShow(reached.has_value());
}

void RightBarTierOfferButton::SetUpInfo(const PackItem* item) {
  const auto* offer = item ? App::UserOffersManager().GetOfferByPackId(item->UniqueId()) : nullptr;
  SetExpirationDate(offer && offer->startsAt ? *offer->startsAt + item->ExpirationTime()
                                             : DateTime());
  // Without an offer the button is hidden, and the title and image keep what they showed before.
  SetCanShow(offer != nullptr);
  if (!offer) return;
  const Def<PackItemData> pack = item->Data();
  _title->SetText(
      item->OriginalTitleWithParams({Utils::IntToRoman(TierOfPack(pack->AssetName()))}));
  if (const auto chests = pack->FirstFactory<ChestFactoryData>(); chests && chests->ChestData())
    _image->SetSprite(chests->ChestData()->Thumbnail());
}

void SpecialOfferButton::Wire(Wiring& w) { w.Needs<Button>(); }

void SpecialOfferButton::SetTitle(std::string title) {
  WriteIfPresent(_titleText, std::move(title));
}

void SpecialOfferButton::SetDisplayName(std::string name) {
  WriteIfPresent(_displayNameText, std::move(name));
}

void SpecialOfferButton::SetRemainingUses(int uses) {
  _remainingUses = uses;
  WriteIfPresent(_remainingUsesText, NumberThrough(_remainingUsesKey, uses));
}

void SpecialOfferButton::SetPack(Pack pack) {
  _pack = std::move(pack);
  const std::string discount = SpecialOfferUtils::GetDiscountForPack(_pack);
  WriteIfPresent(_discountText,
                 _discountKey ? _discountKey.GetLocalized(discount) : discount + "% OFF");
}

void SpecialOfferButton::SetExpirationDate(DateTime date) {
  _expirationDate = date;
  // Drawn once here, so that the stock is right before the first tick, and also in a layout
  // without a countdown.
  ShowQuantity();
  if (_remainingTimeText)
    ui::StartCountdown(_remainingTimeText, date, {.ticked = [this](TimeSpan) { ShowQuantity(); }});
}

void SpecialOfferButton::ShowQuantity() {
  if (_quantity && TotalQuantity > 0 && TotalTime > TimeSpan())
    WriteIfPresent(_quantityText, NumberThrough(_quantityKey, GetAvailableAmount()));
}

int SpecialOfferButton::GetAvailableAmount() const {
  if (!_quantity || TotalQuantity < 1) return std::numeric_limits<int>::max();
  // What the player has bought is the purchase limit minus the uses left. With a stock of 100,
  // half of the time gone and the default curve, 52.5 is rounded up to 53; with a limit of 3 and 1
  // use left, 2 are taken off and 51 remain.
  return _quantity->GetAvailable(TotalQuantity, App::ServerTime() - StartDate, TotalTime,
                                 MaxPurchases - _remainingUses);
}

void DynamicOfferButton::Setup() {
  // Gems win over coins if the pack has both. With neither, the icon stays as it is.
  if (GetPack().hard.value_or(0) > 0)
    _buttonIcon->SetSprite(_hardCurrencyWallet);
  else if (GetPack().soft.value_or(0) > 0)
    _buttonIcon->SetSprite(_softCurrencySafe);
  SetDisplayName(_limitedTimeOfferKey.GetLocalized());
}

void OfferStreakButton::Wire(Wiring& w) { w.Needs<Button>(); }

void OfferStreakButton::SetExpirationDate(DateTime date) {
  _expirationDate = date;
  ui::StartCountdown(_remainingTimeText, date);
}

// There is a pause between requests, because the answer may not contain a new date.
void OfferStreakButton::OnFrame() {
  // Without a date nothing is ever requested.
  if (!_expirationDate.IsSet() || App::ServerTime() < _expirationDate) return;
  if (Time::Real() < _nextRefresh) return;
  // Expiry is judged by the server's clock, but the pause by real time: a request at second 100
  // allows the next one at 105.
  _nextRefresh = Time::Real() + kSecondsBetweenStreakRefreshes;
  App::RemoteOffersManager().RefreshOffers();
}

void SelectionDot::SetIsSelected(bool selected) {
  // The state is kept even without an image, so `IsSelected` still answers correctly; the scale is
  // then left alone too.
  _isSelected = selected;
  if (!_dotImage) return;
  _dotImage->SetColor(selected ? _selectedTint : _unselectedTint);
  Object().SetLocalScale(Vector3(selected ? _selectedScale : _unselectedScale));
}
