/*
 * Shows one championship in a scrolling row of sign-up cells. Setup fills in price, prizes and
 * day, and resets _signable so that the next frame chooses between the join button and the one
 * that tells when sign-up opens. UpdateCell scales the cell by its distance from the scroll
 * position, while Select and Deselect set the two fixed looks. A valid press on the join button is
 * passed on through JoinNowButtonClicked, so the sign-up itself is left to the listener.
 */
#include "events/championship/sign_up/championship_subscription_cell.h"

#include "app/overlays.h"
#include "core/utils/prices.h"
#include "data/modes/mode_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/championship/championship_content.h"
#include "events/championship/popups/championship_tip_popup.h"
#include "events/championship/prizes/championship_prize_items.h"
#include "events/championship/prizes/championship_reward_display_popup.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChampionshipSubscriptionCellView);

namespace {

constexpr float kSelectedSize = 1.05f;

// A type that belongs to no group is returned as it is, and TilesOf relies on that to tell single
// items from grouped ones.
ItemType TileOf(ItemType type) {
  using enum ItemType;
  if (type == Ammo) return AmmoGroup;
  return type == NormalProps || type == RareProps || type == EpicProps ? Props : type;
}

// One tile holds the cards of all rarities, and one the shells of all kinds.
std::vector<RewardItemData> TilesOf(const ChampionshipRewardData& prize) {
  std::vector<RewardItemData> tiles;
  // Only neighbors are merged, so the items of a group must follow each other in the prize list.
  // For example, 5 NormalProps followed by 3 RareProps become one Props tile with 8, but an item
  // of another type between them would leave two tiles.
  for (const RewardItemData& item : PrizeItems(prize)) {
    const ItemType type = TileOf(item.Type());
    if (type == item.Type())
      tiles.push_back(item);
    else if (tiles.empty() || tiles.back().Type() != type)
      tiles.push_back({{}, type, item.MinCount()});
    else
      tiles.back() = {{}, type, tiles.back().MinCount() + item.MinCount()};
  }
  return tiles;
}

}  // namespace

void ChampionshipSubscriptionCellView::Wire(Wiring& w) {
  w.Click(_joinNowButton, &ChampionshipSubscriptionCellView::OnJoinNowButtonClicked);
  w.Click(_startsInButton, &ChampionshipSubscriptionCellView::OnStartsInButtonClicked);
  w.Click(_cellButton, &ChampionshipSubscriptionCellView::OnClick);
  w.Control("Rules", &ChampionshipSubscriptionCellView::OpenRulesTab);
  w.Control("Prizes", &ChampionshipSubscriptionCellView::OpenReward);
  w.StartsHidden(_startsInButton);
}

void ChampionshipSubscriptionCellView::Setup(std::shared_ptr<ChampionshipData> info, int cellIndex,
                                             float cellSize, float scrollPosition,
                                             float cellSpacing) {
  _championship = std::move(info);
  _cellIndex = cellIndex;
  _cellSize = cellSize;
  // The scroll position at which this cell is in place. With a size of 300 and a spacing of 20,
  // the cell with index 2 has its origin at 640.
  _cellOrigin = (cellSize + cellSpacing) * static_cast<float>(cellIndex);
  // An unset value equals neither true nor false, so OnFrame calls ShowButtons for the new
  // championship even if its state matches the old one.
  _signable.reset();
  const ChampionshipData& shown = *_championship;
  if (shown.mode) _flagBadge->SetSprite(shown.mode->Thumbnail());
  _titleTier->SetText(LocalizationKey("championship.tier").GetLocalized(shown.tier));
  ui::PriceLook price{.currency = shown.EntryCurrency(),
                      .amount = shown.EntryCost(),
                      .oldAmount = shown.entryCost,
                      .secondary = true,
                      .quoted = true};
  _startsInButton->Show(price);
  // Both buttons share one price. The caption and the plain look are set only after the other
  // button has been shown, as they are meant for the join button.
  price.caption = LocalizationKey("championship.join").GetLocalized();
  price.secondary = price.quoted = false;
  _joinNowButton->Show(price);
  _discount->ShowPercent(Utils::DiscountPercent(shown.EntryDiscount()));

  const ChampionshipRewardData& first = shown.GetPrizes(1);
  const std::vector<RewardItemData> items = TilesOf(first);
  for (size_t tile = 0; tile < _prizes.size(); ++tile) {
    // Spare tiles are hidden, and prizes beyond the last tile are left out.
    _prizes[tile]->SetActive(tile < items.size());
    if (tile < items.size()) _prizes[tile]->Show(Rewards::LookOf(items[tile]));
  }
  _customPrize->SetText(PrizeEffects(first));
  const int days = shown.TotalDays();
  // A championship without a length in days is shown as day 1 of 1.
  _dayText->SetText(LocalizationKey("championship.day")
                        .GetLocalized(days < 1 ? 1 : shown.CurrentDay(), std::max(days, 1)));
  UpdateCell(scrollPosition);
}

// All championships have the same dates, so the first one decides.
void ChampionshipSubscriptionCellView::OnFrame() {
  const auto base = App::ChampionshipManager().BaseChampionship();
  if (!base || !base->Displayable() || !_championship) return;
  // The buttons are touched only when the state flips, so the countdown is not restarted on each
  // frame.
  if (_signable != base->Signable()) ShowButtons(base->Signable());
}

// Needs a base championship, which OnFrame has checked before the call.
void ChampionshipSubscriptionCellView::ShowButtons(bool signable) {
  _signable = signable;
  _joinNowButton->SetActive(signable);
  _startsInButton->SetActive(!signable);
  _playerCount->SetText(LocalizationKey("championship.players")
                            .GetLocalized(signable ? _championship->playerCount : 0));
  const ChampionshipRoundData& first = App::ChampionshipManager().BaseChampionship()->round1;
  if (first.Finished()) {
    // A countdown from an earlier call may still own this text and would write over the message.
    ui::StopCountdown(_startsInButtonText);
    _startsInButtonText->SetText(LocalizationKey("championship.signUpEnded").GetLocalized());
    return;
  }
  ui::StartCountdown(_startsInButtonText, first.startDate, {.format = [](TimeSpan left) {
                       return LocalizationKey("championship.opensIn")
                           .GetLocalized(Utils::SpecifiedTimeFormat(left));
                     }});
}

// The scale falls in a line from 1 at the origin to _minSize one cell size away. With a size of
// 300 and a _minSize of 0.8, a distance of 150 gives 0.9. At a distance of 60 the result is 0.96,
// which snaps to 1. From 300 on, the cell is deselected.
void ChampionshipSubscriptionCellView::UpdateCell(float scrollPosition) {
  const float distance = std::abs(scrollPosition - _cellOrigin);
  if (distance >= _cellSize) return Deselect();
  const float size = distance < 1 ? 1 : 1 - distance * (1 - _minSize) / _cellSize;
  Object().SetLocalScale(Vector3(size >= 0.95f ? 1 : size));
}

// The join button works and the button of the whole cell is gone; Deselect swaps the two. The
// larger scale lasts until UpdateCell or Deselect sets another.
void ChampionshipSubscriptionCellView::Select() {
  _deselected->SetActive(true);
  Object().SetLocalScale(Vector3(kSelectedSize));
  _joinNowButton->SetInteractable(true);
  _cellButton->SetActive(false);
}

void ChampionshipSubscriptionCellView::Deselect() {
  _deselected->SetActive(false);
  Object().SetLocalScale(Vector3(_minSize));
  _joinNowButton->SetInteractable(false);
  _cellButton->SetActive(true);
}

void ChampionshipSubscriptionCellView::OnJoinNowButtonClicked() {
  // The button's look follows the base championship, so the cell's own championship is asked again
  // at the press.
  if (!_championship || !_championship->Signable()) return;
  ui::Sounds().PlayBackWithoutAnimation();
  JoinNowButtonClicked.Raise(_championship);
}

void ChampionshipSubscriptionCellView::OnStartsInButtonClicked() {
  App::ShowMessage(_waitToJoinText.GetLocalized());
}

void ChampionshipSubscriptionCellView::OpenRulesTab() {
  ui::Get<ChampionshipRulesWindow>()->OpenWindow();
}

void ChampionshipSubscriptionCellView::OpenReward() {
  if (!_championship) return;
  // The popup gets this cell's championship before the page opens it, so that it does not show the
  // prizes of another one.
  ui::Get<ChampionshipRewardDisplayPopup>()->Setup(_championship);
  ui::Get<LevelSelectController>()->ChampionshipContent().OpenRewardDisplayPopup();
}
