/*
 * Runs a chest opening as one replaceable routine. `Play` loads the crate and places it on the
 * stand, `OpenCrate` waits for its animation, `Reveal` waits for the rewards and gives them to the
 * popup, and `FinishChest` goes on to the next chest or closes the view. An opening requested
 * while the view is closed is stored and starts in `Show`. Rewards come in separately through
 * `ShowRewards`, so they may arrive before or during the animation. Starting another routine
 * through `Run` stops the current one.
 */
#include "garage/chests/opening/chest_opening_view.h"

#include "app/managers.h"
#include "app/overlays.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sound/sound.h"
#include "app/sound/sound_switches.h"
#include "core/assets/asset_manager.h"
#include "data/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/chests/crate_data.h"
#include "engine/canvas/graphics/raw_image.h"
#include "engine/canvas/text/text.h"
#include "engine/graphics/camera.h"
#include "engine/storage/object_template.h"
#include "engine/time/clock.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/chests/chest_contents.h"
#include "garage/chests/opening/chest_opener.h"
#include "garage/chests/opening/chest_opening_bg_view.h"
#include "garage/chests/opening/chest_stand.h"
#include "garage/rewards/cells/card_grid.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "tutorial/tutorial_controller.h"
#include "ui/garage_audio.h"
#include "ui/kit/price_button.h"
#include "ui/kit/reward_tile.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChestOpeningView);

namespace {

constexpr float kCrateDelay = 0.5f, kSlotSeconds = 2, kQuietMusic = 0.2f, kMusicStep = 0.1f;

// An unknown chest borrows the look of the first in the catalogue. The result is null only if the
// catalogue has no chests, and `ShowChestView` then shows no crate.
Def<ChestData> KnownOrFirst(const Def<ChestData>& chest) {
  const auto& chests = Catalogue::Current().chests;
  return chest || chests.empty() ? chest : chests[0];
}

}  // namespace

void ChestOpeningView::Wire(Wiring& w) {
  w.On(_background->SkipTapped, &ChestOpeningView::SkipAnim);
  w.Click(_skipAnimationButton, [this] { SkipAnimation(); });
  w.Click(_confirmButton, &ChestOpeningView::OnBackgroundClick);
  w.StartsHidden(_background, _cameraGo, _chestTitle, _chestCount, _loadingBlock, _prizesPanel,
                 _specialPanel);
}

void ChestOpeningView::OnCreated() {
  Window::OnCreated();
  App::ServerSyncDone().Bind(this, &ChestOpeningView::EnableBacks);
}

bool ChestOpeningView::IsOpen() const {
  const GameScreen::ScreenManager* screens = App::ScreenManager();
  return screens && std::ranges::any_of(screens->Screens(), [this](const auto& screen) {
           return screen && screen->Holds(this);
         });
}

// A chest that waits for the popup to close counts as being opened, so that further chests queue
// up behind it instead of replacing it.
bool ChestOpeningView::IsOpening() const {
  return (IsOpen() && _running.IsRunning()) || _appendsLater;
}

ChestOpener* ChestOpeningView::Crate() const { return _chestOpener.Get(); }
ChestOpeningBGView& ChestOpeningView::Background() const { return *_background; }

void ChestOpeningView::Show() {
  Window::Show();
  _skip = false;
  _allowEscape = true;
  App::FadeMusicVolumeTo(kQuietMusic, kMusicStep);
  EventOpenView.Raise();
  // `Run` starts nothing while the view is inactive, so a stored opening has to wait until here.
  // The exchange empties the store, so that showing the view again does not repeat it.
  if (_waitingOpening) Run(Play(*std::exchange(_waitingOpening, std::nullopt)));
}

// The state is dropped here and not when the view has faded, because the next opening may have been
// prepared by then.
void ChestOpeningView::Dismiss() {
  if (!ActiveInHierarchy() || Dismissing()) return;
  _rewardsReceived.reset();
  _multipleChestRewardsList.clear();
  _hasCouponsId = {};
  // While the popup is revealing, its items are still on show and must stay.
  if (const auto popup = ui::Find<ObtainItemPopupView>(); popup && !popup->IsRevealing())
    popup->ClearObtainDatas();
  PauseHall(false);
  Window::Dismiss();
}

void ChestOpeningView::OnDisabled() {
  Window::OnDisabled();
  PauseHall(false);
  DisableChest();
  HidePrizes();
  _background->Dismiss();
  _loadingBlock->SetActive(false);
  if (!App::ScreenManager()) return;
  App::FadeMusicVolumeTo(1, kMusicStep);
  EventCloseView.Raise();
}

// The camera is remembered at the first pause, so the one switched on again is the one that was
// switched off, even if `Camera::Main()` has changed since. A second pause keeps it, and resuming
// without a pause does nothing.
void ChestOpeningView::PauseHall(bool paused) {
  if (paused && !_pausedCamera) _pausedCamera = Camera::Main();
  if (_pausedCamera) _pausedCamera->SetEnabled(!paused);
  if (!paused) _pausedCamera = nullptr;
}

void ChestOpeningView::EnableChest() {
  if (!App::ScreenManager()) return;
  ChestStand::SetActive(true);
  _cameraGo->SetTexture(ChestStand::Picture());
  _cameraGo->SetActive(true);
}

void ChestOpeningView::DisableChest() {
  RemoveCrate();
  // The stand is shared, so it is switched off only if this view was showing its picture. The test
  // has to come before the picture is hidden.
  if (_cameraGo->Object().ActiveSelf()) ChestStand::SetActive(false);
  _cameraGo->SetActive(false);
  _chestTitle->SetActive(false);
  _chestCount->SetActive(false);
}

void ChestOpeningView::ShowChestView(const Def<ChestData>& slotData, bool appendWindow,
                                     bool skillAll) {
  if (slotData) {
    // A chest without crate data gets an empty template id. With `skillAll` the id is not used,
    // because `Play` returns before it loads anything.
    const Def<CrateData>& crate = slotData->CrateData();
    return Begin({crate ? crate->Template() : AssetSystem::ObjectTemplateId(), slotData->Title(),
                  ColorOfChest(slotData), skillAll},
                 appendWindow);
  }
  if (!skillAll) _background->Show();
  if (appendWindow && !IsOpen()) Append();
}

// An open view switches to the new opening at once. Otherwise the opening replaces any stored one,
// and with `appendWindow` false it is up to the caller to bring the view up.
void ChestOpeningView::Begin(Opening opening, bool appendWindow) {
  if (IsOpen()) return Run(Play(std::move(opening)));
  _waitingOpening = std::move(opening);
  if (appendWindow) Append();
}

// Rewards that are already on show are closed first. The view would cover them, and wait for them
// without end.
void ChestOpeningView::Append() {
  const auto popup = ui::Find<ObtainItemPopupView>();
  if (!popup || !popup->IsRevealing()) return App::ScreenManager()->AppendWindow(this);
  // One callback is enough however many chests are requested meanwhile. It checks the flag again,
  // because `Failed` may have withdrawn the request, and `IsOpen`, because the view may have been
  // opened in another way.
  if (std::exchange(_appendsLater, true)) return;
  popup->SetupCloseCallback([self = Ref(this)] {
    if (self && std::exchange(self->_appendsLater, false) && !self->IsOpen()) self->Append();
  });
}

// The routine stopped here can be the caller itself, since `FinishChest` gets here through
// `ShowNextChest`. Nothing that matters should follow such a call.
void ChestOpeningView::Run(Routine routine) {
  _running.Stop();
  if (ActiveInHierarchy()) _running = Start(std::move(routine));
}

void ChestOpeningView::ShowRewards(ChestRewards rewards, int techTreePoints) {
  rewards.techTreePoints = techTreePoints;
  _rewardsReceived = std::move(rewards);
}

void ChestOpeningView::ShowChestOpeningWithChestData(ChestRewards rewards,
                                                     const Def<ChestData>& chestData,
                                                     bool appendWindow) {
  if (IsOpening()) return ShowMultipleChestsView({std::move(rewards)});
  ShowRewards(std::move(rewards), 0);
  ShowChestView(KnownOrFirst(chestData), appendWindow, true);
}

void ChestOpeningView::ShowMultipleChestsView(std::vector<ChestRewards> chestRewardsList) {
  if (chestRewardsList.empty()) return;
  if (IsOpening()) {
    // The chest on show counts as the first of the list.
    if (_multipleChestRewardsList.empty()) SetMultipleChests({ChestRewards()});
    // With one chest on show and two added, the list has three entries and `_multipleIndex` is 1.
    // The empty entry at index 0 is therefore passed over, and entries 1 and 2 follow.
    std::ranges::move(chestRewardsList, std::back_inserter(_multipleChestRewardsList));
    return ShowCount();
  }
  SetMultipleChests(std::move(chestRewardsList));
  ShowListed(0, true);
}

void ChestOpeningView::SetMultipleChests(std::vector<ChestRewards> chestRewardsList) {
  _multipleChestRewardsList = std::move(chestRewardsList);
  // This is both the index of the next chest and the number, counted from one, of the chest on
  // show.
  _multipleIndex = 1;
  ShowCount();
}

void ChestOpeningView::ShowListed(size_t index, bool appendWindow) {
  const ChestRewards& rewards = _multipleChestRewardsList[index];
  ShowRewards(rewards, 0);
  ShowChestView(KnownOrFirst(Catalogue::Current().chests.Get(rewards.chestId)), appendWindow);
}

void ChestOpeningView::ShowCount() {
  _chestCount->SetText(_countKey.GetLocalized(_multipleIndex, _multipleChestRewardsList.size()));
  _chestCount->SetActive(_multipleChestRewardsList.size() > 1 && _chestTitle->ActiveInHierarchy());
}

void ChestOpeningView::ShowNextChest() {
  _rewardsReceived.reset();
  _allowEscape = true;
  // The call goes through a copy, so the callback may clear or replace `EventOpenNextChest` while
  // it runs. It comes after the reset, so rewards that it supplies are kept.
  if (const auto next = EventOpenNextChest) next();
  // In a list of three, the first call shows entry 1 and leaves the index at 2, which is the
  // number that `ShowCount` then displays.
  if (_multipleIndex < _multipleChestRewardsList.size()) ShowListed(_multipleIndex++, false);
}

Routine ChestOpeningView::Play(Opening opening) {
  _skip = _skipflop = false;
  HidePrizes();
  if (opening.skipAll) {
    DisableChest();
    co_await NextFrame{};
    co_await Reveal(false);
    co_return;
  }
  RemoveCrate();
  EnableChest();
  _background->Show();
  _background->SetLight(opening.light);
  _chestTitle->SetText(opening.title);
  _chestTitle->SetActive(true);
  ShowCount();

  // The load is requested before the delay and awaited after it, so the two can overlap.
  const auto bundles = AssetSystem::AssetManager::LoadBundlesTask({opening.crate});
  co_await Seconds{kCrateDelay};
  co_await bundles;
  const auto model = bundles->Exception() ? nullptr : bundles->LoadAsset(opening.crate);
  if (!model) {
    Log::Error("GetChestTask IsFaulted");
    // Without a model the rewards are still laid out in the view, so the player sees them.
    co_await AnimateCards();
    co_return;
  }
  PauseHall(true);
  PlaceCrate(*model);
  co_await OpenCrate();
}

// The crate must be placed before `OpenCrate` runs, because that routine uses `_chestOpener`
// without a check.
void ChestOpeningView::SpawnChest(const ObjectTemplate& model) {
  _skipflop = false;
  EnableChest();
  PlaceCrate(model);
  Run(OpenCrate());
}

void ChestOpeningView::PlaceCrate(const ObjectTemplate& model) {
  RemoveCrate();
  SceneObject& crate = Instantiate(model.Root(), &ChestStand::Object());
  ChestStand::Light(crate);
  _chestOpener = &crate.GetOrAddComponent<ChestOpener>();
  _chestOpener->Burst.Bind(_background.Get(), &ChestOpeningBGView::Flash);
}

void ChestOpeningView::RemoveCrate() {
  if (const auto crate = std::exchange(_chestOpener, nullptr)) crate->Object().Destroy();
}

Routine ChestOpeningView::OpenCrate() {
  const RoutineHandle opening = _chestOpener->StartOpening(App::AudioEnabled());
  // A skip ends only this wait. The crate's own routine goes on behind the cards.
  co_await WaitWhile([&] { return opening.IsRunning() && !_skipflop; });
  co_await Reveal(true);
}

Routine ChestOpeningView::Reveal(bool turnCards) {
  const auto popup = ui::Get<ObtainItemPopupView>();
  _background->ShowSkipButton(false);
  // The popup may still be presenting earlier rewards, and the new ones must not mix with them.
  co_await WaitWhile([&] { return popup->IsRevealing(); });
  // Some callers fill the popup themselves, and give the view no rewards.
  const auto arrived = [&] { return _rewardsReceived || popup->ObtainData.ItemCount() > 0; };
  // There is no time limit: the loop runs until rewards arrive or the routine is stopped, as
  // `Failed` does. The loading sign appears at once after a crate, but only after two seconds
  // without one.
  for (float waited = 0; !arrived(); waited += Time::DeltaTime()) {
    // Without a crate on the stand, one may be opening in its slot.
    _loadingBlock->SetActive(turnCards || waited > kSlotSeconds);
    co_await NextFrame{};
  }
  _loadingBlock->SetActive(false);

  if (_rewardsReceived) ObtainItemPopupView::SetRewardDisplay(*_rewardsReceived, popup->ObtainData);
  Tracked listener;
  popup->QueuedPageShown.Bind(&listener, [this] {
    if (const auto next = EventOpenNextChest) next();
  });
  // The title and the count would be visible behind the popup's ribbon.
  _chestTitle->SetActive(false);
  _chestCount->SetActive(false);
  // The flag is read only now, so a skip made during the waits above counts too.
  popup->FinishAdd(turnCards, !turnCards || _skipflop);
  co_await WaitWhile([&] { return popup->IsRevealing(); });
  co_await FinishChest();
}

Routine ChestOpeningView::FinishChest() {
  const auto hasNext = [this] { return _multipleIndex < _multipleChestRewardsList.size(); };
  // An opening that starts during this wait replaces the routine, and so keeps the view open.
  co_await WaitUntil([&] { return hasNext() || App::ScreenManager()->CanDismiss(); });
  // The list is tested again after the wait, because `ShowMultipleChestsView` may have added
  // chests in the meantime.
  hasNext() ? ShowNextChest() : CloseView();
}

void ChestOpeningView::ShowPassportRewards() {
  _skip = true;
  Run(AnimateCards());
}

void ChestOpeningView::SkipAnim() { _skipflop = ActiveInHierarchy(); }

// With nothing running, or while the loading sign is up, the key acts as a normal back. During the
// crate it skips the animation, and once the prize panel is up it lays out the cards. If that has
// been done already, the key is ignored.
void ChestOpeningView::OnBackKey() {
  const bool waitsForServer = _loadingBlock->ActiveSelf();
  if (!_running.IsRunning() || waitsForServer) return Back();
  if (!_prizesPanel->ActiveSelf()) return SkipAnim();
  if (!_skip) SkipAnimation();
}

void ChestOpeningView::SkipAnimation() {
  ShowPassportRewards();
  ui::Sounds().PlayBattleButtonSound();
}

void ChestOpeningView::OnBackgroundClick() {
  // Hidden first, so that a second tap cannot restart `FinishChest` while it waits to close the
  // view.
  _confirmButton->SetActive(false);
  if (!IsOpen()) return;
  Run(FinishChest());
  if (auto* tutorial = App::Find<TutorialController>())
    tutorial->OnScreenShown(*App::ScreenManager()->Top());
}

void ChestOpeningView::Failed(bool showMessage) {
  // Clearing `_appendsLater` disarms the callback that `Append` left with the popup, which would
  // otherwise open the view after the failure.
  _allowEscape = _appendsLater = false;
  _waitingOpening.reset();
  _rewardsReceived.reset();
  _running.Stop();
  CloseView();
  if (showMessage) App::ShowErrorMessage(_errorKey.GetLocalized());
}

void ChestOpeningView::CloseView() {
  if (IsOpen()) App::ScreenManager()->Close(this);
}
