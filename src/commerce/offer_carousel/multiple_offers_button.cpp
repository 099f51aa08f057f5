/*
 * Runs the carousel of offers in the right bar. Changes to the offers, and the expiry of a cell,
 * only mark the button as stale; the next step collects the offers again and hands them to the
 * list, which fills its cells through `Setup`. While several offers are present, a timer moves on
 * to the next one, and scrolling or selecting starts that timer over. The selected index ties
 * together the list, the dots and the tip, so changes to it should go through `Select`.
 */
#include "commerce/offer_carousel/multiple_offers_button.h"

#include "app/clock.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "core/types/convert_all.h"
#include "data/store/discount_offer.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/kit/rarity.h"
#include "ui/theme.h"
#include "ui/widgets/scrolling/scroll_hint.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SingleOfferCellView);
REGISTER_COMPONENT(MultipleOffersButton);
RIGHT_BAR_BUTTON(Offers, MultipleOffersButton);

namespace {

ui::Rarity RarityOfKind(ButtomPriority kind) {
  using enum ButtomPriority;
  switch (kind) {
    case Discount:
    case DiscountOffers:
      return ui::Rarity::Uncommon;
    case SoftDouble:
    case HardDouble:
    case AmmoDouble:
    case ChestDouble:
      return ui::Rarity::Legendary;
    case TankOffer:
    case FullLevelTank:
    case ConjoinedOffersTank:
      return ui::Rarity::Mythic;
    default:
      return ui::Rarity::Epic;
  }
}

}  // namespace

void SingleOfferCellView::Wire(Wiring& w) {
  w.OwnClick([this] {
    if (!_offer.open) return;
    ui::Sounds().PlayBottomBarButtons();
    // Calls a copy, because the action may change the offers and thereby replace `_offer`.
    std::function<void()>(_offer.open)();
  });
}

void SingleOfferCellView::Setup(const OfferCellData& offer, float autoChangeSeconds) {
  _offer = offer;
  // A cell can be set up again for another offer, so the icon cycle starts from the beginning.
  _icon = 0;
  _shownFor = 0;
  // The icons share the time that the offer stays in view: 6 seconds and 3 icons give 2 seconds
  // each. The lower bound of 1 avoids dividing by zero when there are no icons.
  _swapSeconds = autoChangeSeconds / static_cast<float>(std::max<size_t>(offer.icons.size(), 1));
  // The offer's own color wins; the rarity of its kind is the fallback.
  _face->SetColor(offer.color.value_or(ui::ColorOf(RarityOfKind(offer.priority))));
  _title->SetText(offer.title);
  _note->SetText(offer.note);
  _noteTag->SetActive(!offer.note.empty());
  // The note and the "new" tag are never shown together; the note goes first.
  _newTag->SetActive(offer.isNew && offer.note.empty());
  _vipMark->SetActive(offer.requiresVip);
  // The stock of a limited offer takes the tier's place.
  ui::ShowOrHide(*_tier,
                 offer.tier > 0 && offer.offerAmount < 2 ? Utils::IntToRoman(offer.tier) : "");
  _timeLeft->SetActive(offer.end.IsSet());
  if (offer.end.IsSet())
    _timeLeft->CountTo(offer.end, {.ticked = [this](TimeSpan) { ShowStock(); },
                                   .ended =
                                       [this] {
                                         // The offer's own handler runs before the event that
                                         // marks the carousel as stale.
                                         if (_offer.expired) _offer.expired();
                                         offerExpired.Raise(_offer.id);
                                       }});
  ShowStock();
  ShowIcon();
}

void SingleOfferCellView::ShowStock() {
  // A stock is shown only from 2 pieces on and for an offer with a positive length. `left` is
  // called only in that case.
  const bool isLimited = _offer.offerAmount > 1 && _offer.end > _offer.start;
  const auto left = [this] {
    return SpecialOfferQuantity().GetAvailable(_offer.offerAmount, App::ServerTime() - _offer.start,
                                               _offer.end - _offer.start,
                                               _offer.maxUses - _offer.remainingUses);
  };
  ui::ShowOrHide(*_stock,
                 isLimited ? LocalizationKey("offerButton.left").GetLocalized(left()) : "");
}

void SingleOfferCellView::ShowIcon() {
  _iconImage->SetActive(!_offer.icons.empty());
  if (!_offer.icons.empty()) _iconImage->SetSprite(_offer.icons[_icon]);
  // This undoes the fade. An offer with a single icon depends on it, because `OnFrame` returns
  // early there and would leave the icon transparent.
  _iconImage->SetColor(Color::White());
}

void SingleOfferCellView::OnFrame() {
  constexpr float kFadeSeconds = 0.16f;
  if (_offer.icons.size() < 2) return;
  _shownFor += Time::DeltaTime();
  const float left = _swapSeconds - _shownFor;
  if (left <= 0) {
    _icon = (_icon + 1) % _offer.icons.size();
    _shownFor = 0;
    ShowIcon();
  }
  // The icon fades in and out by its distance to the nearer end of its turn: 0.08 seconds after
  // the start, or before the end, its alpha is 0.5. In the frame of the swap it is 0, so the new
  // icon doesn't flash.
  const float alpha = Clamp01(std::min(_shownFor, std::max(left, 0.0f)) / kFadeSeconds);
  _iconImage->SetColor(Color::White().WithAlpha(left <= 0 ? 0 : alpha));
}

void MultipleOffersButton::OnAssembled() {
  RightBarButton::OnAssembled();
  _offers.Bind(_list, _cell, [this](SingleOfferCellView& cell, const OfferCellData& offer) {
    // This event may be raised while the list is placing its rows. The offers are therefore
    // collected again one frame later.
    cell.offerExpired.RemoveAll(this);
    cell.offerExpired.Bind(this, [this] { _stale = true; });
    cell.Setup(offer, _autoChangeOfferSeconds);
  });
  // The list needs no scroll hint, because dots show the position.
  if (auto* hint = _list->GetComponent<ui::ScrollHint>()) hint->Destroy();
  // After a scroll by hand, the offer stays for a full period before the carousel moves on.
  _list->ScrollingChanged.Bind(this, [this] { _sinceChange = 0; });
  // The list has already come to rest on the offer, so it is only selected and not scrolled to
  // again.
  _list->Snapped.Bind(this, [this](ListView&, int offer) { Select(offer); });
}

void MultipleOffersButton::OnCreated() {
  // Several changes within one frame lead to a single refresh.
  OfferCells::FollowAll({this, [this] { _stale = true; }});
}

void MultipleOffersButton::Refresh() {
  // Cleared first, so that a change announced during the refresh isn't lost but handled in the
  // next step.
  _stale = false;
  std::vector<OfferCellData> offers = OfferCells::All();
  const auto ids = [](const std::vector<OfferCellData>& all) {
    return ConvertAll(all, [](const OfferCellData& offer) { return offer.id; });
  };
  // Compared before the offers are moved into the list. The same ids in the same order keep the
  // position and the dots; any other result starts again from the first offer.
  const bool same = ids(offers) == ids(OffersData());
  _list->loop = offers.size() > 1;
  if (same) {
    _offers.SetRows(std::move(offers));
  } else {
    _offers.SetRowsFromStart(std::move(offers));
    _selected = 0;
    ShowDots();
  }
  SetCanShow(!OffersData().empty());
}

void MultipleOffersButton::Step() {
  if (_stale) Refresh();
  // The timer stands still while the list scrolls, and a single offer has nowhere to go.
  if (OffersData().size() < 2 || _list->IsScrolling()) return;
  _sinceChange += Time::DeltaTime();
  if (_sinceChange >= _autoChangeOfferSeconds) GoToNextOffer();
}

void MultipleOffersButton::GoTo(int offer) {
  const int count = static_cast<int>(OffersData().size());
  if (count == 0 || !ActiveInHierarchy()) return;
  // Wraps in both directions: with 3 offers, 3 becomes 0 and -1 becomes 2. The added `count` is
  // needed because `%` keeps the minus sign.
  Select((offer % count + count) % count);
  _list->JumpTo(_selected, {.useSpacing = false, .ease = Ease::Linear, .time = 0.25f});
}

void MultipleOffersButton::Select(int offer) {
  _sinceChange = 0;
  _selected = offer;
  // Dots are matched to offers by their order among the children.
  int place = 0;
  for (SelectionDot* dot : _dots->GetComponentsInChildren<SelectionDot>())
    dot->SetIsSelected(place++ == _selected);
  ShowTip();
}

void MultipleOffersButton::ShowTip() {
  // `ShowDots` selects 0 even when there are no offers, so the index must be checked before it is
  // used.
  if (_selected >= std::ssize(OffersData())) return;
  const OfferCellData& offer = OffersData()[_selected];
  // The percentage is known only if this offer is the player's active discount and is a simple
  // one: a value of 0.25 gives "-25%". Ammo doubling has a fixed text, and the rest get the
  // general tip.
  const auto own = App::UserProfile().Discounts().ActiveOffer();
  const auto* alert = own && own->UniqueId == offer.id ? own->Interstitial() : nullptr;
  const auto* discount =
      alert ? dynamic_cast<const SimpleDiscount*>(alert->discount.get()) : nullptr;
  _tipsText->SetText(offer.priority == ButtomPriority::AmmoDouble ? "100%"
                     : discount ? Format("-{0}%", 100 * discount->Value())
                                : _tipsKey.GetLocalized());
}

void MultipleOffersButton::ShowDots() {
  // The old dots must be gone at once. With a delayed removal, `Select` below would still count
  // them and mark one of them instead of a new one.
  for (SelectionDot* dot : _dots->GetComponentsInChildren<SelectionDot>())
    dot->Object().DestroyNow();
  _dots->SetActive(OffersData().size() > 1);
  for (size_t i = 0; i < OffersData().size(); ++i) Instantiate(_dot, _dots.Get()).SetActive(true);
  Select(0);
}
