/*
 * Runs the two windows of conjoined offers: the Activity one, dressed by the event's theme, and
 * the Common one, which leads to a tank. The shared base fills the box slots in Refresh and lets
 * the subclasses supply each box's look, the steps and the details. OnFrame moves `_progress`
 * towards the number of received boxes, one box at a time, and ShowProgress passes it to the bar
 * and the steps. Refresh has to run before the progress is used, because it sets `_boxCount`, by
 * which the progress is divided.
 */
#include "commerce/offers/conjoined/conjoined_offers_window.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/bubbles_item.h"
#include "commerce/offers/conjoined/box_popups.h"
#include "commerce/offers/date_time_recorder.h"
#include "commerce/offers/popups/model_preview.h"
#include "commerce/popups/buy_mode_ui_controller.h"
#include "core/text/amount_texts.h"
#include "core/text/format.h"
#include "data/chests/chest_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/remote_offer_data.h"
#include "data/store/iap_id.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "data/themes/conjoined_offer_box_tank_ui_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/world/component_class.h"
#include "garage/attributes/attributes_info_window.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/top_bar/top_bar.h"
#include "garage/upgrades/customs_store_window.h"
#include "metagame/records/store/special_offer.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ConjoinedOffersChristmasBoxWindow);
REGISTER_COMPONENT(ConjoinedOffersTankWindow);

namespace {

using HandlerResponses::ConjoinedType;

// The time in which the progress advances by one box.
constexpr float kSecondsPerBox = 0.667f, kPauseBeforeFreeBox = 1;

Def<TankData> TankInBox(const RemoteOfferData& box) {
  const auto factory = box.FirstFactory<TankFactoryData>();
  return factory ? factory->Info()._tankData : nullptr;
}

Asset<Sprite> ChestPictureOf(const RemoteOfferData& box) {
  const auto factory = box.FirstFactory<ChestFactoryData>();
  return factory && factory->ChestData() ? factory->ChestData()->Thumbnail()
                                         : "sprites/chests/gold";
}

// A box is called like its chest.
std::string TitleOfBox(const RemoteOfferData& box, int index, bool isFree) {
  const auto factory = box.FirstFactory<ChestFactoryData>();
  if (factory && factory->ChestData()) return factory->ChestData()->Title();
  // Without a chest the name is a general one with a Roman number counted from one, so index 0
  // gives I.
  return LocalizationKey(isFree ? "conjoined.freeBox" : "conjoined.box")
      .GetLocalized(Utils::IntToRoman(index + 1));
}

// Only then does a box have a line of its own.
bool HoldsCustoms(const RemoteOfferData& box) {
  const auto factory = box.FirstFactory<ChestFactoryData>();
  return factory && factory->ChestData() && !factory->ChestData()->FixedPatternDecals().empty();
}

void SetUpBubbles(const auto& bubbles, int boxes) {
  // Steps are numbered from 1, so that a progress of 2 fills the first two. Those beyond the
  // number of boxes are hidden but still numbered: with 3 boxes, the fourth is off.
  for (int i = 0; i < std::ssize(bubbles); ++i) {
    bubbles[i]->SetActive(i < boxes);
    bubbles[i]->Setup(i + 1);
  }
}

}  // namespace

void ConjoinedOffersWindow::Defaults() { _payChristmasBoxItems.resize(3); }

void ConjoinedOffersWindow::Wire(Wiring& w) {
  w.Click(_rulesButton, [this] { OpemChristmasBoxRules(); });
}

void ConjoinedOffersWindow::OnCreated() {
  Window::OnCreated();
  // Refresh runs again whenever this event is raised, which is how a slot learns that its box has
  // been received while the window exists.
  App::RemoteOffersManager().BuyThreeFreeOne.Bind(this, &ConjoinedOffersWindow::Refresh);
}

void ConjoinedOffersWindow::Show() {
  Window::Show();
  if (_type == ConjoinedType::Activity) ui::Get<TopBar>()->IsFromCojoinView = false;
  DateTimeRecorder::SaveEveryday(App::RemoteOffersManager().FinishTimeStrForType(_type));
  App::ScreenManager()->DequeueScreen(_type == ConjoinedType::Activity ? Screens::ConjoinedBoxes
                                                                       : Screens::ConjoinedTank);
  Refresh();
  // Starts at the target, so that opening the window plays no advance for boxes received earlier.
  // Refresh comes first because ReceivedBoxes may return `_boxCount`.
  _progress = static_cast<float>(ReceivedBoxes());
  ShowProgress(_progress, false);
}

void ConjoinedOffersWindow::Dismiss() {
  Window::Dismiss();
  App::RemoteOffersManager().GetOfferGift();
}

void ConjoinedOffersWindow::Refresh() {
  const RemoteOffersManager& offers = App::RemoteOffersManager();
  const Record* record = offers.TryGetValueDate(_type);
  // Without a record the window keeps what it last showed.
  if (!record) return;
  const auto paid = offers.ConjoinedOffersBuyGiftListData(_type);
  const auto free = offers.ConjoinedOffersClaimGiftListData(_type);
  const auto fill = [&](ChristmasBoxItem& slot, const std::vector<Def<RemoteOfferData>>& boxes,
                        size_t index, bool isFree) {
    // A slot without a box is hidden and not set up, so with two paid boxes the third slot
    // disappears.
    slot.SetActive(index < boxes.size());
    if (index >= boxes.size()) return;
    const Def<RemoteOfferData>& box = boxes[index];
    slot.Setup(box, _type, isFree, LookOf(*record, *box, static_cast<int>(index), isFree));
  };
  for (size_t i = 0; i < _payChristmasBoxItems.size(); ++i)
    fill(*_payChristmasBoxItems[i], paid, i, false);
  fill(*_freeChristmasBoxItem, free, 0, true);

  // At least 1, because ShowProgress divides by it. Three paid boxes and a free one give 4.
  _boxCount = std::max<float>(1, static_cast<float>(paid.size() + free.size()));
  SetUpSteps(static_cast<int>(_boxCount));
  // The switch between ways to pay is of use if at least one paid box has a price in points;
  // otherwise it is hidden.
  const bool forPoints = std::ranges::any_of(paid, [](const Def<RemoteOfferData>& box) {
    return box->BaseStoreInfo().PointCurrency().HasValue();
  });
  if (_buyModeUiController->Object().ActiveSelf() != forPoints)
    _buyModeUiController->SetActive(forPoints);
  _titleText->SetText(record->Title());
  _timeText->CountTo(record->finishDate);
  ShowDetails(*record);
}

// The free box counts as received as soon as the player can claim it.
int ConjoinedOffersWindow::ReceivedBoxes() const {
  const RemoteOffersManager& offers = App::RemoteOffersManager();
  const int received = static_cast<int>(offers.ConjoinedOfferDataPackIdsData(_type).size());
  // With three of four boxes received and the free one unlocked, this gives 4 rather than 3, so
  // the bar fills up before the free box is claimed.
  return offers.TryGetValueDate(_type) && !offers.ConjoinedOfferFreeIsLocked(_type)
             ? static_cast<int>(_boxCount)
             : received;
}

void ConjoinedOffersWindow::ShowProgress(float value, bool advances) {
  // The bar takes a share, so a progress of 1.5 out of 4 boxes becomes 0.375.
  _progres->ShowShare(value / _boxCount);
  ShowSteps(value, advances);
}

void ConjoinedOffersChristmasBoxWindow::Defaults() {
  ConjoinedOffersWindow::Defaults();
  _bubbleGroup.resize(4);
}

void ConjoinedOffersChristmasBoxWindow::SetUpSteps(int boxes) { SetUpBubbles(_bubbleGroup, boxes); }

void ConjoinedOffersChristmasBoxWindow::ShowSteps(float progress, bool) {
  for (const auto& bubble : _bubbleGroup) {
    bubble->UpdateProgres(progress >= bubble->ProgresValue());
    // Exact equality, so no step is highlighted while the progress is between two whole numbers.
    bubble->SetHighlighted(progress == bubble->ProgresValue());
  }
}

void ConjoinedOffersChristmasBoxWindow::DressTrack(const ConjoinedOfferBoxTankUIData& theme) {
  if (auto* colors = _progres->Object().GetComponentInChildren<GradientEffect>())
    colors->SetColors(theme._progressLeftColor, theme._progressRightColor);
  for (const auto& bubble : _bubbleGroup)
    bubble->SetLook(theme._progressEffectEmptySprite, theme._progressEffectFullSprite);
}

// When the player returns from the display of a box's contents, the box is ticked off, and then the
// progress advances. After a short pause, the free box is opened.
void ConjoinedOffersWindow::OnFrame() {
  // Nothing moves while another window is on top, and the pause does not run down either. The
  // advance therefore waits until the player can see it.
  if (!App::ScreenManager()->IsOnTop(this)) return;
  // An offer that has stopped running closes the window, after the listeners have been told.
  if (!App::RemoteOffersManager().ConjoinedOfferRunningData(_type)) {
    ConjoinedOffersEndRefresh.Raise();
    return App::ScreenManager()->Close(this);
  }
  for (const auto& box : _payChristmasBoxItems)
    if (box->Seal()) _pause = kSecondsPerBox;
  // Drops below zero while idle. That does not shorten a later pause, because a new one is
  // assigned and not added.
  _pause -= Time::DeltaTime();
  const auto target = static_cast<float>(ReceivedBoxes());
  if (_progress == target || _pause > 0) return;
  const float step = Time::DeltaTime() / kSecondsPerBox;
  // The next stop is the next whole number, but not beyond the target: from 1.4 with a target of 3
  // it is 2. If the target is lower than the progress, it is the target itself, and the next line
  // jumps there without a glide.
  const float next = _progress < target ? std::min(std::floor(_progress) + 1, target) : target;
  // The minimum makes the progress land exactly on the whole number. The equality tests here and
  // in the steps rely on that; an overshoot such as 2.01 would highlight and grow nothing.
  _progress = _progress < next ? std::min(_progress + step, next) : next;
  // On reaching the last step but one, for instance 3 of 4, the bar rests before it goes on to the
  // free box.
  if (_progress == next && next + 1 == _boxCount) _pause = kPauseBeforeFreeBox;
  ShowProgress(_progress, true);
}

ChristmasBoxItem::Look ConjoinedOffersChristmasBoxWindow::LookOf(const Record& record,
                                                                 const RemoteOfferData& box,
                                                                 int index, bool isFree) const {
  const auto theme = App::BuyThreeGetOneFree(record.theme);
  const std::string title = TitleOfBox(box, index, isFree);
  // Without a theme there is a title alone, with no description and no picture.
  if (!theme) return {title};
  const LocalizationKey& line = isFree ? theme->claimChestTipKey : theme->buyChestTipKey;
  const std::string description = line.GetLocalized(record.Title());
  return {.title = title,
          .description = HoldsCustoms(box) ? description : "",
          .contentTitle = ToUpper(isFree ? description : title),
          .picture = isFree ? theme->_claimChestSprite : theme->BuyChestSprite(index)};
}

void ConjoinedOffersChristmasBoxWindow::ShowDetails(const Record& record) {
  if (const auto theme = App::BuyThreeGetOneFree(record.theme)) {
    _describeText->SetText(theme->describeKey.GetLocalized(record.Title()));
    _backgroundSprite->SetSprite(theme->_backgroundSprite);
    _progressArrow->SetSprite(theme->_progressArrow);
    DressTrack(*theme);
  }
  float worth = 0;
  for (const auto& box :
       App::RemoteOffersManager().ConjoinedOffersBuyGiftListData(ConjoinedType::Activity)) {
    // Boxes without a store product add nothing to the sum, and the free box is not in this list.
    if (const auto& product = box->BaseStoreInfo().IapId())
      worth += static_cast<float>(product->ExpectedPriceDollars());
  }
  // Adding a half before truncating rounds to the nearest whole dollar: three boxes at 4.99 make
  // 14.97, then 15.47, and 15 is shown.
  _sumValueText->SetText(_sumValueKey.GetLocalized(TruncateToInt(worth + 0.5f)));
}

void ConjoinedOffersChristmasBoxWindow::OpemChristmasBoxRules() {
  const auto tip = ui::Get<ConjoinedOffersTankTipPop>();
  tip->SetUp(false, nullptr);
  App::ScreenManager()->AppendNewWindow(tip);
}

void ConjoinedOffersTankWindow::Wire(Wiring& w) {
  // The base connects the rules button, which would do nothing without this call.
  ConjoinedOffersWindow::Wire(w);
  w.Click(_lookButton, &ConjoinedOffersTankWindow::JumpToTargetTankScreen);
}

void ConjoinedOffersTankWindow::Show() {
  ConjoinedOffersWindow::Show();
  // The base call must come first: its Refresh reaches ShowDetails, which sets the tank that is
  // previewed here.
  if (_currentRewardTank) _preview->ShowTank(FirstOrCreate(_currentRewardTank));
}

void ConjoinedOffersTankWindow::Dismiss() {
  ConjoinedOffersWindow::Dismiss();
  _preview->Hide();
}

ChristmasBoxItem::Look ConjoinedOffersTankWindow::LookOf(const Record&, const RemoteOfferData& box,
                                                         int index, bool isFree) const {
  const Def<TankData> tank = TankInBox(box);
  return {.title = TitleOfBox(box, index, isFree),
          .description = tank                ? tank->Title()
                         : HoldsCustoms(box) ? LocalizationKey("conjoined.paints").GetLocalized()
                                             : "",
          .picture = tank ? tank->Thumbnail() : ChestPictureOf(box)};
}

void ConjoinedOffersTankWindow::ShowDetails(const Record&) {
  const auto free =
      App::RemoteOffersManager().ConjoinedOffersClaimGiftListData(ConjoinedType::Common);
  // The reward is the tank in the first free box. It is reset to null if there is none, which also
  // stops the preview and the jump to the tank.
  _currentRewardTank = free.empty() ? nullptr : TankInBox(*free.front());
  if (!_currentRewardTank) return;
  const TankData& tank = *_currentRewardTank;
  const auto item = FirstOrCreate(_currentRewardTank);
  _tankName->SetText(tank.Title());
  _tierText->SetText(Utils::IntToRoman(tank.Tier()));
  _powerText->SetText(Format("{0:N0}", UIAttributes::MaxTankPower(tank.Mass(), *item)));
  _describeText->SetText(LocalizationKey("conjoined.tankPitch").GetLocalized(tank.Title()));
  _attributesWindow->SetupTank(item, true);
}

void ConjoinedOffersTankWindow::Defaults() {
  ConjoinedOffersWindow::Defaults();
  _bubbleGroup.resize(4);
}

void ConjoinedOffersTankWindow::SetUpSteps(int boxes) {
  SetUpBubbles(_bubbleGroup, boxes);
  // The progress has been full since the free box could be taken.
  const auto received =
      App::RemoteOffersManager().ConjoinedOfferDataPackIdsData(ConjoinedType::Common);
  // UpdateProgres holds back the fourth step until four boxes are received, so it is filled here
  // once the received ones reach the number of boxes. The test for Full keeps later refreshes from
  // growing it again.
  if (std::ssize(received) >= boxes && !_bubbleGroup.back()->Full())
    _bubbleGroup.back()->SetLastProgress(true);
}

void ConjoinedOffersTankWindow::ShowSteps(float progress, bool advances) {
  for (const auto& bubble : _bubbleGroup)
    bubble->UpdateProgres(progress >= bubble->ProgresValue(), advances, progress);
}

void ConjoinedOffersTankWindow::JumpToTargetTankScreen() {
  if (!_currentRewardTank) return;
  // A tank the player already has opens in the customs store; any other opens in the preview list,
  // which is told the tank before its screen is shown.
  if (App::UserProfile().HasTank(_currentRewardTank))
    return ui::Get<CustomsStoreWindow>()->Inter(_currentRewardTank);
  ui::Get<TankPreviewListWindow>()->TakeAdvise(_currentRewardTank);
  App::ScreenManager()->ShowScreen(Screens::TankPreview);
}

void ConjoinedOffersTankWindow::BoxPaid(Currency currency) {
  // Ends the wait of an earlier purchase, so that two boxes bought in a row leave one routine that
  // may close the window.
  Stop("Reward");
  // Purchases paid through the store or in points do not close the window, nor does one that
  // completes while it is inactive.
  if (Active() && currency != Currency::Iap && currency != Currency::PointCurrency)
    Start("Reward", CloseAfterReward());
}

Routine ConjoinedOffersTankWindow::CloseAfterReward() {
  // The reward display may not have opened yet, so its appearance is awaited first. Without this,
  // the second wait could end at once and the window would close too early.
  co_await WaitWhile([] { return !ObtainItemPopupView::IsOnScreen(); });
  co_await WaitWhile([] { return ObtainItemPopupView::IsOnScreen(); });
  co_await Seconds{1};
  // It stays for a player who is already looking into the next box.
  if (App::ScreenManager()->IsOnTop(this)) App::ScreenManager()->Close(this);
}

void ConjoinedOffersTankWindow::OpemChristmasBoxRules() {
  const auto tip = ui::Get<ConjoinedOffersTankTipPop>();
  // The tank may be null here; SetUp then puts an empty name into the text.
  tip->SetUp(true, _currentRewardTank);
  App::ScreenManager()->AppendNewWindow(tip);
}
