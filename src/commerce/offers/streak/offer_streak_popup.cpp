/*
 * Shows a series of offers as a row of cards above one detail area, which holds either a single
 * offer or the final prize. `Setup` stores the streak and `RefreshPopup` redraws everything from
 * it; it has to run before `Show`, which scrolls to the current card. `SetupOfferUI` and
 * `SetupFinalPrizeUI` write to the same widgets, so each must also hide what the other may have
 * left visible. `OnFrame` watches the clock, the running purchase and the point mode, and a
 * refresh of the remote offers brings the next state back into `Setup`.
 */
#include "commerce/offers/streak/offer_streak_popup.h"

#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/menus/claim.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/streak/streak_sales.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/buy_mode_ui_controller.h"
#include "commerce/purchase_analytics.h"
#include "commerce/store/offers/store_offers.h"
#include "data/packs/remote_offer_data.h"
#include "engine/world/component_class.h"
#include "garage/rewards/cells/tiles_with_tips.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(OfferStreakOfferCard);
REGISTER_COMPONENT(OfferStreakPopup);

namespace {

using StreakPlace = OfferStreakData::Place;
using PrizePtr = std::shared_ptr<HandlerResponses::OfferStreakFinalPrize>;

}  // namespace

void OfferStreakOfferCard::Wire(Wiring& w) {
  w.OwnClick([this] { Tapped.Raise(); });
}

// At most one of the four marks is active, since each is compared with the same place. An upcoming
// offer has no mark of its own and shows just its number and icon.
void OfferStreakOfferCard::Setup(int number, OfferStreakData::Place place, Asset<Sprite> typeIcon) {
  numberText->SetText(std::to_string(number));
  ui::ShowOrHide(*offerTypeIcon, std::move(typeIcon));
  boughtImage->SetActive(place == StreakPlace::Bought);
  notBoughtImage->SetActive(place == StreakPlace::Missed);
  hiddenOfferPanel->SetActive(place == StreakPlace::Hidden);
  currentMark->SetActive(place == StreakPlace::Current);
}

// The cover is the reverse of the selection: it darkens the cards that are not chosen.
void OfferStreakOfferCard::SetSelected(bool selected) { fadeOutCover->SetActive(!selected); }

// Four tiles serve both the goods of an offer and the final prize. The prize page fills them from
// the front, so with two looks the last two tiles are switched off.
void OfferStreakPopup::Defaults() { _goods.resize(4); }

void OfferStreakPopup::Wire(Wiring& w) {
  w.Click(_finalPrize->AsButton(), &OfferStreakPopup::FinalPrizeChestClicked);
  w.Click(priceButton, &OfferStreakPopup::BuyButtonClick);
  w.Click(finalPrizeCollectButton, &OfferStreakPopup::CollectFinalPrizeButtonClick);
  w.Click(cantBuyButton, &OfferStreakPopup::CantBuyPressed);
  // The inner lambda keeps only the pointer to the key, so pass string literals, which outlive the
  // popup. The text is looked up at the click and not when the buttons are wired.
  const auto tell = [](const char* key) {
    return
        [key] { App::GameEventsController().PlainTextPrompt(LocalizationKey(key).GetLocalized()); };
  };
  w.Click(finalPrizeCollectAllButton, tell("streak.buyAll"));
  w.Click(finalPrizeClaimedAllButton, tell("streak.collected"));
  w.StartsHidden(cantBuyText);
}

void OfferStreakPopup::OnCreated() {
  Window::OnCreated();
  // A refresh may bring a new object for the same series, so the match goes by `eventId` and not
  // by pointer. A series that is no longer in the list leaves the popup on the data it has.
  App::RemoteOffersManager().OffersRefreshed.Bind(this, [this] {
    if (!_currentStreakEvent) return;
    const auto& streaks = App::RemoteOffersManager().ActiveOfferStreakEvents();
    for (const auto& streak : streaks)
      if (streak->eventId == _currentStreakEvent->eventId) Setup(streak);
  });
}

// An empty sequence is refused here because the later steps look up the current offer and its
// place by index.
void OfferStreakPopup::Setup(std::shared_ptr<OfferStreakData> streak) {
  if (!streak || streak->offersSequence.empty())
    return Log::Warning("[OfferStreak][OfferStreakPopup] The given OfferStreak data was missing.");
  _currentStreakEvent = std::move(streak);
  RefreshPopup();
}

void OfferStreakPopup::RefreshPopup() {
  // Fresh data has arrived, so `OnFrame` may ask the server again when the next offer ends.
  _refreshing = false;
  if (!_currentStreakEvent) return;
  const OfferStreakData& streak = *_currentStreakEvent;
  _eventTitle->SetText(LocalizationKey(streak.name).GetLocalized());
  ShowCards();
  progressBar->Show(streak.BoughtCount(), streak.totalOffers);
  const auto prizes = App::LooksOfStreakPrize(streak.rewards);
  if (!prizes.empty()) {
    ui::RewardLook prize = prizes.front();
    // The collected flag is tested first, because a collected prize also belongs to a series that
    // was bought in full; the other order would show it as ready again.
    prize.state = streak.collectedFinalPrize ? ui::RewardState::Claimed
                  : streak.boughtAllOffers   ? ui::RewardState::Ready
                                             : ui::RewardState::Plain;
    _finalPrize->Show(prize);
  }
  // A redraw returns the detail area to the current offer or to the prize, even if the player was
  // looking at another card.
  streak.boughtAllOffers ? SetupFinalPrizeUI() : SetupOfferUI(streak.CurrentOfferId);
}

// Cards are added when needed and then reused, never removed. After a series of seven, one of five
// keeps seven cards and switches the last two off.
void OfferStreakPopup::ShowCards() {
  const OfferStreakData& streak = *_currentStreakEvent;
  const std::vector<StreakPlace> places = streak.Places();
  while (_cards.size() < places.size()) {
    const int place = static_cast<int>(_cards.size());
    OfferStreakOfferCard& card = Instantiate(_card, _cardContent.Get());
    card.Object().name = fmt::format("_cards[{}]", place);
    // The index is captured by value and stays right when the card is reused, since a card never
    // changes its position in `_cards`.
    card.Tapped.Bind(this, [this, place] { CardClicked(place); });
    _cards.push_back(&card);
  }
  for (size_t i = 0; i < _cards.size(); ++i) {
    _cards[i]->SetActive(i < places.size());
    if (i >= places.size()) continue;
    // A hidden place gets an empty offer without reading `offersSequence[i]`, because the places
    // can run on past the offers that are revealed so far.
    const StoreOffer offer = places[i] == StreakPlace::Hidden
                                 ? StoreOffer()
                                 : StreakOfferOf(streak, streak.offersSequence[i]);
    _cards[i]->Setup(static_cast<int>(i) + 1, places[i],
                     offer.pack ? offer.Picture() : Asset<Sprite>());
  }
}

// A long series does not fit beside its prize.
void OfferStreakPopup::ScrollToCurrent() {
  // Turns the index of the current card into a position from 0 to 1: the third of five cards gives
  // 2 / 4 = 0.5. With a single card the divisor is raised to 1 to avoid a division by zero. If no
  // place is current, `find` gives the end, 5 / 4 is clamped to 1, and the view rests at the far
  // end beside the prize.
  const std::vector<StreakPlace> places = _currentStreakEvent->Places();
  const auto current = std::ranges::find(places, StreakPlace::Current) - places.begin();
  const auto last = std::max<ptrdiff_t>(std::ssize(places) - 1, 1);
  _cardView->SetNormalizedPosition(Axis::Horizontal,
                                   Clamp01(static_cast<float>(current) / static_cast<float>(last)));
}

// A card whose offer has not been revealed has nothing to show.
void OfferStreakPopup::CardClicked(int place) {
  if (!_currentStreakEvent || place >= std::ssize(_currentStreakEvent->offersSequence)) return;
  SetupOfferUI(_currentStreakEvent->offersSequence[place]);
}

void OfferStreakPopup::FinalPrizeChestClicked() {
  if (_currentStreakEvent) SetupFinalPrizeUI();
}

// Needs a streak to be set. The price button is shown by this rule, and `BuyButtonClick` tests it
// again because the streak may have changed since the last redraw.
bool OfferStreakPopup::CanBuy(UniqueId offer) const {
  const OfferStreakData& streak = *_currentStreakEvent;
  return offer == streak.CurrentOfferId && !streak.IsBought(offer) && !streak.boughtAllOffers;
}

// Needs a streak and an id from its sequence: the index found here selects the card, numbers the
// title and reads the standing from `Places()`.
void OfferStreakPopup::SetupOfferUI(UniqueId id) {
  const OfferStreakData& streak = *_currentStreakEvent;
  _shownOffer = id;
  const auto place = static_cast<int>(std::ranges::find(streak.offersSequence, id) -
                                      streak.offersSequence.begin());
  for (int i = 0; i < std::ssize(_cards); ++i) _cards[i]->SetSelected(i == place);
  const StoreOffer offer = StreakOfferOf(streak, id);
  if (!offer.pack) return;
  const auto remote = offer.pack.As<RemoteOfferData>();
  const bool onSale = CanBuy(id), bought = streak.IsBought(id);
  // Indexes start at 0 and titles at 1, so index 2 in a series of seven passes 3 and 7.
  _offerTitle->SetText(LocalizationKey("streak.offer").GetLocalized(place + 1, streak.totalOffers));
  offerImage->SetSprite(offer.Picture());
  _ribbon->Show(remote->BonusValue() > 1
                    ? LocalizationKey("store.timesValue").GetLocalized(remote->BonusValue())
                    : "");
  Rewards::ShowWithTips(_goods, offer.Goods());
  ui::ShowOrHide(*_noteText, bought ? LocalizationKey("streak.bought").GetLocalized() : "");
  // In a timed series, the next offer comes when the newest one ends, bought or not.
  const bool counts = onSale || (streak.isTimedOffersStreak && id == streak.CurrentOfferId);
  timeRemainingText->SetActive(counts);
  if (counts) timeRemainingText->CountTo(offer.end);
  // The switch between ways to pay makes sense only where the offer can be bought now and also
  // sells for points.
  const bool switches = onSale && offer.SellsForPoints();
  // `SetActive` is called only on a real change, so a redraw caused by the switch itself leaves it
  // alone.
  if (_buyModeUiController->Object().ActiveSelf() != switches)
    _buyModeUiController->SetActive(switches);
  // Remembers the mode in which the price below is drawn; `OnFrame` compares it with the live mode
  // and redraws when they differ.
  _showsPoints = App::PointModeActive();
  priceButton->SetActive(onSale);
  priceButton->Show(App::PriceLookOf(*offer.pack->CreateItem(), offer.PayCurrency()));
  using enum StreakPlace;
  const StreakPlace standing = streak.Places()[place];
  // Ends a hint that still runs from the card shown before, so that it does not appear under this
  // one.
  HideCantBuyText();
  // Bought and missed offers get neither this button nor the price; only an upcoming one can be
  // asked about.
  cantBuyButton->SetActive(standing == Upcoming);
  for (const auto& button :
       {finalPrizeCollectButton, finalPrizeCollectAllButton, finalPrizeClaimedAllButton})
    button->SetActive(false);
}

// The button stays locked for the two seconds in which the hint is visible, and `HideCantBuyText`
// undoes both. Cancelling first leaves one timer at a time, so an older one cannot cut the hint
// short.
void OfferStreakPopup::CantBuyPressed() {
  constexpr float kShownSeconds = 2;
  cantBuyButton->SetInteractable(false);
  cantBuyText->SetActive(true);
  CancelInvoke("CantBuyText");
  Invoke("CantBuyText", kShownSeconds, [this] { HideCantBuyText(); });
}

// Runs from the timer and from each change of the detail area. It has to unlock the button as
// well, since cancelling the timer would otherwise leave it locked.
void OfferStreakPopup::HideCantBuyText() {
  CancelInvoke("CantBuyText");
  cantBuyText->SetActive(false);
  cantBuyButton->SetInteractable(true);
}

void OfferStreakPopup::SetupFinalPrizeUI() {
  const OfferStreakData& streak = *_currentStreakEvent;
  // The empty id tells `OnFrame` that no price is on show, so a change of the point mode does not
  // replace the prize with an offer.
  _shownOffer = {};
  for (const auto& card : _cards) card->SetSelected(false);
  const auto prizes = App::LooksOfStreakPrize(streak.rewards);
  _offerTitle->SetText(LocalizationKey("streak.finalPrize").GetLocalized());
  _ribbon->Show("");
  // A prize without looks falls back to a fixed picture, because `front()` on an empty list is
  // undefined.
  offerImage->SetSprite(prizes.empty() ? "sprites/boxes/supplies1" : prizes.front().picture);
  for (size_t i = 0; i < _goods.size(); ++i) {
    _goods[i]->SetActive(i < prizes.size());
    if (i < prizes.size()) _goods[i]->Show(prizes[i]);
  }
  // Exactly one of the three prize buttons is shown. With five of seven offers bought it is the
  // one that asks to buy all; with all bought, the collect button; once collected, the one that
  // says so.
  const bool ready = streak.boughtAllOffers && !streak.collectedFinalPrize;
  ui::ShowOrHide(*_noteText, ready ? LocalizationKey("streak.ready").GetLocalized() : "");
  timeRemainingText->SetActive(false);
  _buyModeUiController->SetActive(false);
  priceButton->SetActive(false);
  HideCantBuyText();
  cantBuyButton->SetActive(false);
  finalPrizeCollectButton->SetActive(ready);
  finalPrizeCollectAllButton->SetActive(!ready && !streak.collectedFinalPrize);
  finalPrizeClaimedAllButton->SetActive(streak.collectedFinalPrize);
}

void OfferStreakPopup::Show() {
  Window::Show();
  if (!_currentStreakEvent) return;
  ScrollToCurrent();
  // Opening the popup counts as seeing the current offer. An id that is not among the known offers
  // is passed over.
  const auto& known = App::RemoteOffersManager().StreakEventOffers();
  if (const auto found = known.find(_currentStreakEvent->CurrentOfferId); found != known.end())
    App::RemoteOffersManager().NotifySawRemoteOffer(*found->second->CreateRemoteOfferItem());
}

// The order matters: the price button is locked and the point mode followed even during a
// purchase, but closing and refreshing wait until the purchase is over.
void OfferStreakPopup::OnFrame() {
  if (!_currentStreakEvent) return;
  const StoreOffer offer = StreakOfferOf(*_currentStreakEvent, _currentStreakEvent->CurrentOfferId);
  const bool buying = offer.pack && App::IsBuying(*offer.pack->CreateItem());
  priceButton->SetInteractable(!buying);
  if (_showsPoints != App::PointModeActive() && _shownOffer != UniqueId())
    SetupOfferUI(_shownOffer);
  if (buying) return;
  if (App::ServerTime() >= _currentStreakEvent->endDate) App::ScreenManager()->Close(this);
  // The flag limits an ended offer to one request instead of one in each frame, until
  // `RefreshPopup` clears it.
  if (_refreshing || !offer.HasEnded()) return;
  // The answer contains the next offer, or shows that the series has ended.
  _refreshing = true;
  App::RemoteOffersManager().RefreshOffers();
}

// Buys the current offer, which is also the one on show whenever the price button is visible. The
// result is not used here; the popup redraws when `OffersRefreshed` brings the series again.
void OfferStreakPopup::BuyButtonClick() {
  if (!_currentStreakEvent || !CanBuy(_currentStreakEvent->CurrentOfferId)) return;
  const StoreOffer offer = StreakOfferOf(*_currentStreakEvent, _currentStreakEvent->CurrentOfferId);
  if (offer.pack) offer.Accept([](bool) {});
}

void OfferStreakPopup::OnFinish() { App::ScreenManager()->Close(this); }

void OfferStreakPopup::CollectFinalPrizeButtonClick() {
  if (!_currentStreakEvent) return;
  // The claim's steps share this copy, so they keep working on the same series even if a refresh
  // replaces `_currentStreakEvent` meanwhile.
  const auto streak = _currentStreakEvent;
  App::Claim<PrizePtr>(
      this, {.id = fmt::format("streak prize {}", streak->eventId),
             .button = finalPrizeCollectButton,
             .request =
                 [streak] {
                   return App::GetMetagameHandlerClient().CollectOfferStreakFinalPrize(*streak);
                 },
             .pay =
                 [streak](const PrizePtr& prize) {
                   // Set before the refresh is requested and before the reveal, whose redraw reads
                   // it. This step does not capture the popup, so the booking does not depend on
                   // it.
                   streak->collectedFinalPrize = true;
                   App::BookStreakPrize(*prize);
                   Analytics::OfferStreakFinalPrizeOpened(streak->eventId,
                                                          Analytics::StreakPrizeOf(*prize));
                   App::RemoteOffersManager().RefreshOffers();
                 },
             .reveal =
                 [this](const PrizePtr& prize) {
                   RefreshPopup();
                   HandlerResponses::Metagame::Pack amounts;
                   amounts.hard = prize->hard;
                   amounts.soft = prize->soft;
                   amounts.techPoints = prize->globalTech;
                   // The reward window can outlast this popup, so its callback holds a `Ref` and
                   // tests it before closing.
                   ui::Get<ObtainItemPopupView>()->SetupCloseCallback([popup = Ref(this)] {
                     if (popup) popup->OnFinish();
                   });
                   App::SetPackRewardDisplay(amounts, App::ChestRewardsCumulative(prize->chests));
                 },
             .failed =
                 [this] {
                   App::ScreenManager()->Close(this);
                   App::ResyncServer();  // The server may have paid.
                 }});
}
