/*
 * Turns collected rewards into cards, shows them page by page, and tells its callers when the
 * player is done. `FinishAdd` opens the popup or extends an open one, `CreateItemCard` picks the
 * page, and `TraverseDataCreate` builds its cards. The number of cards still turning, kept by
 * `SetPlayingAniNum`, decides which buttons show and, with `_playAni` and `_waitAnim`, whether
 * `Close` is allowed. `Close` moves on to the next page or ends the reveal; `EndFromOutside` ends
 * it when something else removes the popup. Both take the callbacks out through `EndReveal`, so
 * they run once.
 */
#include "garage/rewards/reveal/obtain_item_popup_view.h"

#include "app/overlays/app_overlays.h"
#include "app/overlays/processing.h"
#include "app/root/app_root.h"
#include "app/services.h"
#include "engine/canvas/layout/layout.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/graphics/camera_effects.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/garage_controllers.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ObtainItemPopupView);

namespace {

constexpr int kCardsInOneRow = 6;
// How long cards that do not turn take to rise into place.
constexpr float kAppearanceSeconds = 0.8f;
// For this long, a tap beside the button does not close the popup, so that the player can read the
// cards.
constexpr float kReadingSeconds = 0.8f;

void RunCloseCallbacks(const std::vector<std::function<void()>>& callbacks) {
  for (const auto& callback : callbacks) Guarded("Closing the reward popup", callback);
}

}  // namespace

bool ObtainItemPopupView::IsOnScreen() {
  const auto popup = ui::Find<ObtainItemPopupView>();
  return popup && popup->IsRevealing();
}

void ObtainItemPopupView::Defaults() {
  // One element for each layout. `_pageIndex` is used as an unchecked index of 0 or 1, so both
  // lists need two elements.
  _itemPage.resize(2);
  _itemCardContent.resize(2);
}

void ObtainItemPopupView::Wire(Wiring& w) {
  w.Click(_closeButton, &ObtainItemPopupView::Close);
  w.Click(_skipBtn, &ObtainItemPopupView::SkipShowAni);
  w.StartsHidden(_skipBtn, _pageText, _itemPage[1]);
}

// An empty `ObtainData` ends the call early, even if pages are queued. On an open popup, `playAni`
// and `skipAnim` are ignored and the settings of the first call stay in force.
bool ObtainItemPopupView::FinishAdd(bool playAni, bool skipAnim, bool popOrNot) {
  _hasShowEmailChest = false;
  if (!popOrNot) ObtainData.Clear();
  if (ObtainData.PendingCount() == 0) return false;
  // Tells whether the caller has queued pages since the last call, and stores the new size at
  // once. With 2 pages then and 3 now, 2 < 3 gives true.
  const bool pagesAdded =
      std::exchange(_pagesAtLastFinish, _obtainDatas.size()) < _obtainDatas.size();
  if (!_revealing) {
    _skipAnim = skipAnim;
    _playAni = playAni;
    // Cards that do not turn raise no `FlipEnded`, so this flag blocks closing until the
    // "Appearance" timer clears it.
    _waitAnim = !playAni;
    Present();
    CreateItemCard();
  } else if (_obtainDatas.empty()) {
    CreateItemCard();
  } else {
    // The open popup goes page by page, so the new rewards wait for their turn.
    ObtainItemData page;
    while (const auto entry = ObtainData.DealNext()) page.Add(*entry);
    // If the caller has queued pages of its own, the entries just drained served merely to open
    // the popup and are dropped.
    if (!pagesAdded) AddObtainItemData(std::move(page));
    // Counts the page added here too. Otherwise the next call would take it for one that the
    // caller had queued, and drop its own rewards.
    _pagesAtLastFinish = _obtainDatas.size();
    // The count of turning cards is unchanged; the call refreshes the buttons and the number of
    // pages left.
    SetPlayingAniNum(_playingAniNum);
  }
  return true;
}

void ObtainItemPopupView::Present() {
  GameScreen::ScreenManager* screens = App::ScreenManager();
  if (!screens || screens->Count() == 0) {
    Show();
  } else if (_screen && std::ranges::count(screens->Screens(), _screen) > 0) {
    screens->ShowScreen(_screen);  // The screen was about to close, and is now kept.
    Show();
  } else {
    _screen = screens->AppendNewWindow(this);
  }
  _revealing = true;
  AppRoot::Get().Overlays().processing->GiveWay();
  _effectsGo->SetActive(true);
  ui::Sounds().PlayRewardSound();
  StartBlur();
}

void ObtainItemPopupView::Show() {
  Window::Show();
  _closeButton->SetInteractable(true);
  // A timer from an earlier showing would clear `_waitAnim` too soon for the new cards.
  CancelInvoke("Appearance");
  Invoke("Appearance", kAppearanceSeconds, [this] { WaitAnimationCompleted(); });
}

// The screen manager blurs the main camera. This popup has to blur the chest's camera itself.
void ObtainItemPopupView::StartBlur() {
  const GarageControllers* garage = App::GarageControllers();
  if (!garage) return;
  Ref<BlurEffect> blur = garage->MainCamera().GetComponent<BlurEffect>();
  if (_playAni && garage->OpenChestCamera) {
    // Remembered so that `EndReveal` can switch the blur off again.
    blur = _boxCameraVague = &garage->OpenChestCamera->Object().GetOrAddComponent<BlurEffect>();
    blur->SetEnabled(true);
  }
  if (!blur) return;
  blur->blurSpread = 0;
  TweenFloat(*blur, 0, _fuzzyParameter.blurSpread, 0.25f,
             [blur](float spread) { blur->blurSpread = spread; });
}

void ObtainItemPopupView::CreateItemCard() {
  // Without a queue, the collection goes straight into the page on show, next to any cards that
  // are already there.
  if (_obtainDatas.empty()) return TraverseDataCreate(ObtainData, false);
  while (ObtainData.DealNext()) continue;
  // Pages without any card are skipped, except the last one.
  while (IsComplete() && cards.empty()) {
    // The index moves on before the cards are built, so the page being shown no longer counts as
    // left. With three pages queued, the first one announces two.
    TraverseDataCreate(_obtainDatas[_obtainDatasIndex++], false);
    QueuedPageShown.Raise();
  }
}

void ObtainItemPopupView::ChooseLayout(int cardCount) {
  // Six cards still fit into one row, and the seventh brings the second. If 5 cards are showing
  // and 3 arrive, the total of 8 switches the layout and the 5 are moved across.
  const int before = std::exchange(_pageIndex, cardCount > kCardsInOneRow ? 1 : 0);
  for (const Ref<ObtainCardRewardItem>& card : cards) {
    if (before == _pageIndex || card->Object().Parent() != _itemCardContent[before].Get()) continue;
    // The new layout must be active before the card moves into it. Otherwise the card's routines
    // would stop.
    _itemPage[_pageIndex]->SetActive(true);
    card->Object().SetParent(&GetObtainItemParent());
  }
  _itemPage[0]->SetActive(_pageIndex == 0);
  _itemPage[1]->SetActive(_pageIndex == 1);
}

void ObtainItemPopupView::TraverseDataCreate(ObtainItemData& data, bool locked) {
  // Taken before the loop, because dealing uses up the pending entries.
  const int count = data.PendingCount();
  // New cards restart the reading time, so a tap beside the button does not close the popup before
  // they have been seen.
  _isSeen = false;
  CancelInvoke("Seen");
  if (!locked) ChooseLayout(static_cast<int>(cards.size()) + count);
  for (int index = 0; index < count; ++index) {
    ObtainCardRewardItem& card = Instantiate(GetObtainItemTemplate(), &GetObtainItemParent());
    card.SetActive(true);
    // Has to come before `Setup`, which decides there whether to wait for a turn.
    if (!_playAni) card.ShowImmediate();
    cards.emplace_back(&card);
    if (card.IsPremium()) {
      // The card's content stays hidden until `RevealPremiumCards` reaches it.
      card.Object().Child(0).SetActive(false);
      cardAnimeGos.emplace_back(&card);
    }
    card.FlipEnded.Bind(this, &ObtainItemPopupView::OnCardFlipped);
    // The index starts at 0 for each batch, so cards joining an open page take their delays from
    // their own batch.
    card.Place(index, IsItemCountLess(), count);
    card.Setup(*data.DealNext(), FlipDelay(index, count), locked);
  }
  if (auto* list = _itemPage[_pageIndex]->GetComponent<ScrollView>()) {
    // The layout must include the new cards before the list is scrolled back to its start.
    RebuildNow(*this);
    list->SetNormalizedPosition(Axis::Horizontal, 0);
  }
  // Cards that do not turn are counted too, though nothing counts them down. `CanClose` and the
  // close button therefore also look at `_playAni`, and `ReadyToShowNext` sets the count back to
  // zero.
  SetPlayingAniNum(_playingAniNum + count);
  if (!_playAni) Invoke("Gleam", kAppearanceSeconds, [this] { LastAnimationComplete(); });
  Stop("Premium");
  if (!cardAnimeGos.empty()) Start("Premium", RevealPremiumCards());
}

// Two rows are filled column by column, and the upper row turns first.
float ObtainItemPopupView::FlipDelay(int index, int count) const {
  if (_skipAnim) return 0;
  // With 7 cards in two rows, indices 0, 2, 4 and 6 form the upper row and get steps 0 to 3. Index
  // 3 gets 3 / 2 + 1 * 4 = 5 steps, or 0.65 s at the default spacing.
  return _perDelayTime * (IsItemCountLess() ? index : index / 2 + index % 2 * ((count + 1) / 2));
}

Routine ObtainItemPopupView::RevealPremiumCards() {
  constexpr float kStep = 0.17f;
  co_await Seconds{kStep};
  // Goes by index and checks the size each time, because the list can grow or be cleared while the
  // routine waits.
  for (size_t i = 0; i < cardAnimeGos.size(); ++i) {
    const Ref<ObtainCardRewardItem> card = cardAnimeGos[i];
    if (!card) continue;
    card->Object().Child(0).SetActive(true);
    if (!card->ActiveInHierarchy()) continue;
    if (auto* animator = card->GetComponent<Animator>()) animator->SetEnabled(true);
    co_await Seconds{kStep};
  }
}

void ObtainItemPopupView::SetPlayingAniNum(int count) {
  _playingAniNum = count;
  // Also stays visible between pages while more are queued, but not once the player has skipped.
  _skipBtn->SetActive((count != 0 || IsComplete()) && !_skipAnim && _playAni);
  _closeButton->SetActive(count == 0 || !_playAni);
  // The sizes are unsigned, so the subtraction must not go below zero.
  const size_t left = _obtainDatas.size() - std::min(_obtainDatasIndex, _obtainDatas.size());
  ui::ShowOrHide(*_pageText, left ? LocalizationKey("prize.pagesLeft").GetLocalized(left) : "");
}

void ObtainItemPopupView::OnCardFlipped() {
  // Kept at zero or above, so that a late event from a removed card cannot make the count
  // negative.
  SetPlayingAniNum(std::max(_playingAniNum - 1, 0));
  if (_playingAniNum == 0) LastAnimationComplete();
}

void ObtainItemPopupView::CloseIfSeen() {
  if (_isSeen) Close();
}

void ObtainItemPopupView::OnBackKey() {
  const bool areTurning = _playAni && _playingAniNum > 0;
  areTurning ? SkipShowAni() : CloseIfSeen();
}

// The gleam passes over golden cards that have turned, unless there is just one card.
void ObtainItemPopupView::LastAnimationComplete() {
  for (const Ref<ObtainCardRewardItem>& card : cards) {
    if (card && _playAni && cards.size() > 1) card->ShowEffects();
  }
  // Starts the reading time afresh, so an earlier timer cannot end it early.
  CancelInvoke("Seen");
  Invoke("Seen", kReadingSeconds, [this] { _isSeen = true; });
}

void ObtainItemPopupView::SkipShowAni() {
  // Remains set for the pages that follow: their cards get no delay from `FlipDelay` and turn
  // together, and the skip button stays hidden. The next `FinishAdd` that opens the popup sets it
  // anew.
  _skipAnim = true;
  _skipBtn->SetActive(false);
  for (const Ref<ObtainCardRewardItem>& card : cards) {
    if (card) card->PlayAniImmediate();
  }
}

ObtainCardRewardItem* ObtainItemPopupView::GetObtainCardRewardItemAtItemType(ItemType type) const {
  for (const Ref<ObtainCardRewardItem>& card : cards) {
    if (card && card->CurrItemType() == type) return card.Get();
  }
  return nullptr;
}

void ObtainItemPopupView::SetupCloseCallback(std::function<void()> callback) {
  if (callback) _closeCallback.push_back(std::move(callback));
}

void ObtainItemPopupView::AddNotificationsCallback(std::function<void()> callback) {
  if (callback) _notificationsCallback.push_back(std::move(callback));
}

void ObtainItemPopupView::ClearObtainDatas() {
  _obtainDatas.clear();
  _obtainDatasIndex = _pagesAtLastFinish = 0;
}

void ObtainItemPopupView::ReadyToShowNext() {
  // The list is emptied before any card is destroyed, so nothing reached from the loop finds a
  // removed card in it.
  for (const Ref<ObtainCardRewardItem>& card : std::exchange(cards, {})) {
    if (!card) continue;
    card->SetActive(false);
    card->Object().Destroy();
  }
  cardAnimeGos.clear();
  SetPlayingAniNum(0);
}

void ObtainItemPopupView::Resets() {
  ObtainData.Clear();
  ClearObtainDatas();
  // The qualified name calls this class's version, even where a subclass overrides the method.
  // `Close` calls the override.
  ObtainItemPopupView::ReadyToShowNext();
  _closeCallback.clear();
  _notificationsCallback.clear();
  _waitAnim = false;
  _playAni = true;
  _effectsGo->SetActive(false);
}

void ObtainItemPopupView::Close() {
  if (!CanClose() || Dismissing()) return;
  if (IsComplete()) {
    ReadyToShowNext();
    CreateItemCard();
    // If the remaining pages held no cards, nothing is left to show and the popup closes after
    // all.
    if (!cards.empty()) {
      _waitAnim = !_playAni;
      return Invoke("Appearance", kAppearanceSeconds, [this] { WaitAnimationCompleted(); });
    }
  }
  // Must come before the popup is closed. It clears `_revealing`, so the `EndFromOutside` calls in
  // `Dismiss` and `OnDisabled` return at once and the callbacks do not run twice.
  const Callbacks callbacks = EndReveal();
  GameScreen::ScreenManager* screens = App::ScreenManager();
  screens ? screens->Close(this) : Dismiss();
  // Last, so that a callback may fill and open the popup again without its rewards being reset.
  RunCloseCallbacks(callbacks);
}

ObtainItemPopupView::Callbacks ObtainItemPopupView::EndReveal() {
  // Moved out before `Resets` clears both lists. The close callbacks come first, and the
  // notifications are appended behind them.
  Callbacks callbacks = std::move(_closeCallback);
  std::ranges::move(_notificationsCallback, std::back_inserter(callbacks));
  Resets();
  if (_boxCameraVague) _boxCameraVague->SetEnabled(false);
  _revealing = false;
  _hasShowEmailChest = true;
  return callbacks;
}

// The back key or another screen has taken the popup away. The stack of screens is changing at this
// moment, so the callbacks wait for the next frame.
void ObtainItemPopupView::EndFromOutside() {
  if (!_revealing) return;
  const Callbacks callbacks = EndReveal();
  GameScreen::ScreenManager* screens = App::ScreenManager();
  // Without an active screen manager there is nothing to carry the delayed call, so the callbacks
  // are dropped.
  if (!screens || !screens->IsActiveAndEnabled()) return;
  screens->Invoke("RewardsClosed", 0, [screens, callbacks, popup = Ref(this)] {
    // Within that frame the popup may have been destroyed or opened again. It is closed only if it
    // still exists, reveals nothing and is not active.
    if (popup && !popup->IsRevealing() && !popup->Active()) screens->Close(popup);
    RunCloseCallbacks(callbacks);
  });
}

void ObtainItemPopupView::Dismiss() {
  // The reveal ends before the window goes, so the `OnDisabled` that may follow finds nothing left
  // to end.
  EndFromOutside();
  Window::Dismiss();
}

void ObtainItemPopupView::OnDisabled() {
  // When the menus are left, the whole tree goes down and there is nobody to call back.
  if (!ActiveSelf()) EndFromOutside();
  Window::OnDisabled();
}
