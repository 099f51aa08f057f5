// What the flows are made of: masks, lifted controls, hands, and things to wait for.
#include "app/menu_flags.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "core/app/screen_overlay.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tanks/ui_attributes.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/rect_transform.h"
#include "engine/input/input.h"
#include "events/tower_of_fortune/tower_right_bar_button.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/garage_controllers.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_select_window.h"
#include "garage/modes/mode_unlock_controller.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/troop/tank_status_bar.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "tutorial/guidance/tutorial_overlay.h"
#include "tutorial/tutorial_controller.h"
#include "tutorial/windows/hostess_window.h"
#include "tutorial/windows/unlock_function_effects.h"
#include "ui/build.h"
#include "ui/screen_manager.h"
#include "ui/texts/localized_texts_common.h"

namespace {

using Masks = TutorialOverlay::Mask;
// Both are black and differ in opacity alone. A clear mask still blocks, because it is shown like
// the dimmed one.
constexpr Color kDimmed{0, 0, 0, 0.1f}, kClear{0, 0, 0, 0};

// Without an overlay there is nothing to wait for, so that counts as open.
bool IsScreenOpen() {
  const auto* overlay = Framework::ScreenOverlay::Current();
  return !overlay || overlay->IsScreenOpen();
}

bool HasWindowOnTop() {
  // Decides between the window masks and the screen masks. The top screen may be missing, and its
  // entries count only if they call themselves windows.
  const GameScreen::UIScreen* top = App::ScreenManager()->Top();
  return top &&
         std::ranges::any_of(top->Windows(), [](const auto& window) { return window->IsWindow(); });
}

template <class Window>
bool IsUp() {
  // Uses Find, so that asking about a window doesn't create it.
  const auto window = ui::Find<Window>();
  return window && window->Active();
}

int PowerOf(TankItem& tank) { return UIAttributes::CurrentTankPower(tank.Mass(), tank); }

// Hides a hint at the end of its flow, however that ends.
class ShownHint {
 public:
  // The hint must not be null here. The destructor does check it, because the object may be gone
  // by the time the flow ends.
  explicit ShownHint(Ref<SceneObject> hint) : _hint(std::move(hint)) { _hint->SetActive(true); }
  ~ShownHint() {
    if (_hint) _hint->SetActive(false);
  }

 private:
  Ref<SceneObject> _hint;
};

// As if the tank wore neither a pattern nor a decal.
int PlainPowerOf(TankItem& tank) {
  // Takes the decal and the pattern off the real tank, measures, and puts both back. There must be
  // no wait or early return in between, or the player's tank would be left bare.
  const auto decal = tank.EquippedDecal();
  const auto pattern = tank.EquippedPattern();
  tank.SetEquippedDecal(nullptr);
  tank.SetEquippedPattern(nullptr);
  const int power = PowerOf(tank);
  tank.SetEquippedDecal(decal);
  tank.SetEquippedPattern(pattern);
  return power;
}

}  // namespace

// Builds the overlay if there is none yet. Code that merely asks or hides should use Find, as the
// functions below do.
TutorialOverlay& TutorialController::Overlay() const { return *ui::Get<TutorialOverlay>(); }

bool TutorialController::isTutorialRunning() const {
  // True during a dialogue or while one of the three masks named here is shown. AmmoTutorial waits
  // on this, so a mask that a flow leaves behind also holds back the announcements of new shells.
  const auto overlay = ui::Find<TutorialOverlay>();
  return IsUp<HostessWindow>() ||
         (overlay && (overlay->IsMaskShown(Masks::Window) || overlay->IsMaskShown(Masks::Screen) ||
                      overlay->IsMaskShown(Masks::VoluntaryScreen)));
}

bool TutorialController::IsLessonAtHome() const {
  const auto overlay = ui::Find<TutorialOverlay>();
  // The time limit covers the gap between an announcement and the hand that follows it, when
  // neither a mask nor a tip need be visible.
  return _buildFattoryTutorialRunning || Time::Real() < _announcedUntil ||
         (overlay && overlay->IsHomeTipShown());
}

bool TutorialController::GarageHomeTutorialRunning() const {
  const auto overlay = ui::Find<TutorialOverlay>();
  if (_buildFattoryTutorialRunning || (overlay && overlay->IsHomeTipShown())) return true;
  // The hand at the formation button belongs to the bottom bar, not to the overlay, so it has to
  // be looked up separately.
  const SceneObject* formation = GuideControl{"GarageBottonBar", "_formationHandleTipGo"}.Find();
  return formation && formation->ActiveInHierarchy();
}

// ---- Masks.

// Hiding a mask doesn't build the overlay, so a player without tutorials never gets one.
void TutorialController::SetTutorialMaskPanel(bool active, int level) {
  if (!active && !ui::Find<TutorialOverlay>()) return;
  // Which mask is used depends on what is on top at this moment. Each call sets both, one of them
  // to false, so calling again after a window has opened moves the mask to the right place, and
  // hiding works whichever was shown.
  const bool window = HasWindowOnTop();
  Overlay().SetMaskColor(kDimmed);
  Overlay().SetMask(Masks::Window, active && window, level);
  Overlay().SetMask(Masks::Screen, active && !window, level);
  WatchMask();
}

void TutorialController::SetTutorialMaskImage(bool active, int level) {
  // The order matters: SetTutorialMaskPanel sets the dimmed colour every time, so the clear one
  // has to come after it.
  SetTutorialMaskPanel(active, level);
  if (active) Overlay().SetMaskColor(kClear);
}

void TutorialController::SetVoluntaryTutorialMaskPanel(bool active, int level) {
  if (!active && !ui::Find<TutorialOverlay>()) return;
  // Chooses between window and screen like SetTutorialMaskPanel, but leaves the colour alone.
  // These two masks carry the buttons that MaskButtonScreenOrWindow hands out.
  const bool window = HasWindowOnTop();
  Overlay().SetMask(Masks::VoluntaryWindow, active && window, level);
  Overlay().SetMask(Masks::VoluntaryScreen, active && !window, level);
  WatchMask();
}

void TutorialController::SetVoluntaryTutorialTopMaskPanel(bool active) {
  // The Top mask isn't among those WatchMask looks at and won't fall by itself. Whoever shows it
  // has to hide it again.
  if (active || ui::Find<TutorialOverlay>()) Overlay().SetMask(Masks::Top, active);
}

Button* TutorialController::MaskButtonScreenOrWindow() const {
  // Chosen by what is on top at the time of the call. Ask for it after the mask is shown and
  // before another window opens, or the handler ends up on the button of the mask that isn't
  // visible.
  return &Overlay().MaskButton(HasWindowOnTop() ? Masks::VoluntaryWindow : Masks::VoluntaryScreen);
}

// Whatever goes wrong in a flow, the player is never shut out: a mask falls when for a while there
// has been nothing to press.
void TutorialController::WatchMask() {
  constexpr float kLongestBlock = 8;
  constexpr std::string_view kWatch = "WatchMask";
  // There is one timer at most. Every change of a mask starts the eight seconds afresh.
  CancelInvoke(kWatch);
  const auto blocks = [this] {
    const TutorialOverlay& overlay = Overlay();
    return overlay.IsMaskShown(Masks::Window) || overlay.IsMaskShown(Masks::Screen) ||
           overlay.IsMaskShown(Masks::VoluntaryWindow) ||
           overlay.IsMaskShown(Masks::VoluntaryScreen);
  };
  // With no blocking mask left the old timer is already cancelled, and no new one is needed.
  if (!blocks()) return;
  Invoke(std::string(kWatch), kLongestBlock, [this, kLongestBlock] {
    // Any of these means the player can still do something, so the watch is set again instead of
    // lifting the mask. A control lifted at 3 s and lowered at 10 s passes the check at 8 s; the
    // next check, at 16 s, takes the mask down.
    if (Overlay().IsAnythingLifted() || IsUp<HostessWindow>() || IsUp<UnlockFunctionEffects>() ||
        MaskButtonScreenOrWindow()->Clicked.HasHandlers())
      return WatchMask();
    Log::Warning("The tutorial has had nothing to press for {} s, so its mask falls",
                 kLongestBlock);
    // Both pairs are hidden, since either may be the one that blocks. Each call comes back to
    // WatchMask, and after the second there is nothing left to watch.
    SetTutorialMaskPanel(false, kMask);
    SetVoluntaryTutorialMaskPanel(false, kMask);
  });
}

// ---- Lifted controls and hands.

void TutorialController::SetSingleObjectTop(SceneObject& object, int sortingOrder) {
  Overlay().Lift(object, sortingOrder);
}

void TutorialController::SetObjectTop(const std::vector<Ref<SceneObject>>& objects) {
  // Null entries are skipped, so a list may contain controls that have already been destroyed.
  for (const Ref<SceneObject>& object : objects) {
    if (object) Overlay().Lift(*object);
  }
}

void TutorialController::CancelObjectsTop() {
  const auto overlay = ui::Find<TutorialOverlay>();
  if (!overlay) return;
  // Lowers everything that is lifted, including what another flow has raised. The effects around
  // the battle button go with it, while other tips stay until they are hidden by Unpoint.
  overlay->LowerAll();
  overlay->Hide(GuideTip::_GotoBattleTutorialEffects);
}

void TutorialController::Point(GuideTip tip) const { Overlay().Show(tip); }

void TutorialController::LiftAndPoint(GuideTip tip) const {
  // Only one thing is pointed at, so the frame around the battle button is hidden.
  Unpoint(GuideTip::_nextButtonFlashAndHighlight);
  // A control that can't be found isn't lifted, but the tip is still shown. If a mask is up as
  // well, the player may have nothing to press until WatchMask steps in.
  if (SceneObject* control = LookOf(tip).control.Find()) Overlay().Lift(*control);
  Point(tip);
}

void TutorialController::Unpoint(GuideTip tip) const {
  if (const auto overlay = ui::Find<TutorialOverlay>()) overlay->Hide(tip);
}

void TutorialController::DeactivateHighlights() {
  // Clears hints, not masks: the overlay loses its tips, the tower button its light and the mode
  // window its marked mode. Of the masks, just the Upgrades one is hidden, in UnblockAllButtons.
  if (const auto overlay = ui::Find<TutorialOverlay>()) overlay->HideTips();
  if (_towerOfFortuneRightBarButton) _towerOfFortuneRightBarButton->ShowLightEffect(false);
  if (const auto modes = ui::Find<ModeSelectWindow>()) modes->ModeTypeIndex.reset();
  UnblockAllButtons();
}

// The masks block by lying on top, so no button was ever switched off. What the flows have bound to
// the menus' own buttons goes by itself: such a press opens a screen, and must still be recorded.
void TutorialController::UnblockAllButtons() {
  // The function returns a reference to the flag, so this assignment changes the shared value. It
  // happens even if no overlay exists.
  App::isUnlockTechButton() = true;
  const auto overlay = ui::Find<TutorialOverlay>();
  if (!overlay) return;
  // Once these handlers are gone, WatchMask no longer counts the voluntary mask as something to
  // press, and such a mask can fall.
  for (const Masks mask : {Masks::VoluntaryWindow, Masks::VoluntaryScreen})
    overlay->MaskButton(mask).Clicked.Clear();
  overlay->SetMask(Masks::Upgrades, false);
}

void TutorialController::UpdateUpgradesFinishedState(bool state) {
  // The mask is the opposite of the state: true hides it, false shows it. Hiding is skipped when
  // there is no overlay, and showing builds one.
  if (!state || ui::Find<TutorialOverlay>()) Overlay().SetMask(Masks::Upgrades, !state);
  App::isUnlockTechButton() = state;
}

void TutorialController::SetupTowerOfFortuneButton(TowerOfFortuneRightBarButton& button) {
  _towerOfFortuneRightBarButton = &button;
  ui::Get<UnlockFunctionEffects>()->UpdateTransformTypeValue(UnlockType::TowerOfFortune,
                                                             &button.Object());
}

// ---- The hostess.

void TutorialController::ShowHostessWindow(TutorialPhase phase, float timeExpand) {
  // The content is set before the screen is appended. If the hostess is already on screen she just
  // gets the new phase, because the same screen must not be appended twice.
  ui::Get<HostessWindow>()->Setup(phase, timeExpand);
  if (!Screens::TutorialHostess->IsActive())
    App::ScreenManager()->AppendScreen(Screens::TutorialHostess);
}

void TutorialController::SetHostessWindowCallBack(std::function<void()> callback) {
  ui::Get<HostessWindow>()->SetupCloseCallback(std::move(callback));
}

void TutorialController::SetHostessWindowTop() {
  // Puts the overlay back first. Otherwise a second call in a row would store the popup's parent
  // as the original one, and the way back would be lost.
  ResetHostessWindowParent();
  SceneObject& overlay = Overlay().Object();
  _overlayParent = overlay.Parent();
  _hostessWindowSiblingIndex = overlay.SiblingIndex();
  // It is the whole overlay that moves, next to the reward popup and behind all its siblings in
  // order, so that it is drawn above them. The scale is set again because the new parent may have
  // another one.
  overlay.SetParent(ui::Get<ObtainItemPopupView>()->Object().Parent());
  overlay.SetAsLastSibling();
  overlay.SetLocalScale(Vector3(1));
}

void TutorialController::ResetHostessWindowParent() {
  // A stored parent means that the overlay has been moved. Without one there is nothing to undo,
  // so this may be called at any time and more than once.
  if (!_overlayParent) return;
  SceneObject& overlay = Overlay().Object();
  overlay.SetParent(_overlayParent.Get());
  overlay.SetSiblingIndex(_hostessWindowSiblingIndex);
  overlay.SetLocalScale(Vector3(1));
  _overlayParent = nullptr;
}

void TutorialController::ResourcesTutorialReset(GameScreen::Window& window) {
  // Unbinds itself first, so that it runs once for each time it is bound, then brings the overlay
  // home and dismisses the hostess.
  window.EventOnCloseTransitionFinished.Remove(this, &TutorialController::ResourcesTutorialReset);
  ResetHostessWindowParent();
  if (const auto hostess = ui::Find<HostessWindow>()) hostess->Dismiss();
}

Routine TutorialController::WaitHostessWindow() { co_await WaitWhile(IsUp<HostessWindow>); }

Routine TutorialController::Say(TutorialPhase phase, float delay) {
  // A hostess window that is still closing would swallow the next dialogue.
  co_await WaitHostessWindow();
  // The delay is handed on as the window's timeExpand. The routine returns when the dialogue has
  // closed, so callers can go straight on with the next step.
  ShowHostessWindow(phase, delay);
  co_await WaitHostessWindow();
}

// ---- Things to wait for.

bool TutorialController::IsHomeOpen() {
  const auto bar = ui::Find<GarageBottonBar>();
  // A bar that is still sliding in or out doesn't count, since a hand placed then would point at a
  // moving button.
  return bar && bar->Active() && !bar->Appearing() && !bar->Dismissing();
}

bool TutorialController::CanPoint(GuideTip tip) const {
  // The control must exist and be visible, and no other tip may be up at home. This keeps two
  // hands from pointing at once.
  const SceneObject* control = LookOf(tip).control.Find();
  return control && control->ActiveInHierarchy() && !Overlay().IsHomeTipShown();
}

Routine TutorialController::ScreenOpen() { co_await WaitUntil(IsScreenOpen); }

Routine TutorialController::HomeIsReady() { co_await WaitUntil(&TutorialController::IsHomeOpen); }

Routine TutorialController::GarageSettled() {
  // Both have to hold at the same moment: no window waiting its turn, and no second tank to be
  // equipped first.
  co_await WaitUntil(
      [this] { return !App::ScreenManager()->HasWindowSchedule() && !HasEquipTankStep1(); });
}

Routine TutorialController::DisableInput(float delay) {
  SetVoluntaryTutorialMaskPanel(true, kMask);
  for (float left = delay; left > 0 && !isTutorialRunning() && !GarageHomeTutorialRunning();) {
    left -= Time::DeltaTime();
    co_await PhysicsStep{};
  }
  SetVoluntaryTutorialMaskPanel(false, kMask);
}

Routine TutorialController::DisableInputByGarageHomeOpenFinished() {
  // Blocks presses until the bottom bar has stopped moving. If that takes longer than the watch
  // allows, WatchMask takes the mask down sooner.
  SetVoluntaryTutorialMaskPanel(true, kMask);
  co_await HomeIsReady();
  SetVoluntaryTutorialMaskPanel(false, kMask);
}

Routine TutorialController::PopupDisableInput() {
  constexpr int kLastBattle = 7;
  // Any step of the conquest tutorial on record, or more than seven battles, marks a player who no
  // longer needs this.
  if (Done(Type::Conquest, 1) || Done(Type::Conquest, 2) || Done(Type::Conquest, 3) ||
      Battles() > kLastBattle || isTutorialRunning())
    co_return;
  co_await WaitUntil([] { return App::ScreenManager()->HasWindowSchedule(); });
  // Asked again because a tutorial may have begun while the routine waited for the window
  // schedule.
  if (isTutorialRunning()) co_return;
  Log::Info("------ PopupDisableInput start ------");
  co_await DisableInput(2);
  Log::Info("------ PopupDisableInput end ------");
}

Routine TutorialController::CheckIntervalPromptTask(float delay, float duration,
                                                    std::function<void()> enableCallback,
                                                    std::function<void()> disableCallback) {
  // Runs until it is stopped, with the pause before the first hint. If it is stopped while the
  // hint is visible, the disabling callback isn't called from here, which is why Restart does that
  // itself.
  while (true) {
    co_await Seconds{delay};
    if (enableCallback) enableCallback();
    co_await Seconds{duration};
    if (disableCallback) disableCallback();
  }
}

void TutorialController::Restart(float delay, float duration, std::function<void()> enableCallback,
                                 std::function<void()> disableCallback) {
  // The callback is called after the stop, whether or not the hint was visible, so it must do no
  // harm when there is nothing to hide.
  if (_checkIntervalPromptTask.IsRunning()) {
    _checkIntervalPromptTask.Stop();
    if (disableCallback) disableCallback();
  }
  _checkIntervalPromptTask =
      Start(CheckIntervalPromptTask(delay, duration, std::move(enableCallback), disableCallback));
}

Routine TutorialController::CheckInputTask(std::function<void()> clickCallback) {
  // Called once without a tap, so that the countdown also begins for a player who never touches
  // the screen.
  clickCallback();
  co_await EndOfFrame{};
  while (true) {
    co_await PhysicsStep{};
    // Runs in every physics step while a finger is down, not once for each tap. A countdown
    // restarted here is therefore measured from the moment the finger is lifted.
    if (!Service<Input>().Touches().empty()) clickCallback();  // The mouse is a finger too.
  }
}

// The hint comes after ten seconds without a tap, and stays for four.
Routine TutorialController::IdleHint(GuideTip tip, bool onlyAtQuietHome) {
  // Whether home is quiet is asked when the hint is due, not when the countdown starts. If a
  // lesson is running then, this round is left out and the next one tries again.
  const auto show = [this, tip, onlyAtQuietHome] {
    if (!onlyAtQuietHome || !GarageHomeTutorialRunning()) Point(tip);
  };
  // After a last touch at 3 s the hint comes at 13 s, goes at 17 s and, without another touch,
  // returns at 27 s. The routine doesn't end by itself, so it has to be the last thing a flow
  // awaits.
  co_await CheckInputTask(
      [this, tip, show] { Restart(10, 4, show, [this, tip] { Unpoint(tip); }); });
}

// Waits for the next tap, which still does what it was meant for, since there is no mask.
Routine TutorialController::NextTap() {
  co_await NextFrame{};  // Skip the tap that has ended the last hint.
  // Only a touch that begins now counts. A finger that has been resting on the screen doesn't end
  // the hint.
  co_await WaitUntil([] {
    return std::ranges::count(Service<Input>().Touches(), TouchPhase::Began, &Touch::phase) > 0;
  });
}

Routine TutorialController::TapThrough(GuideTip tip, Ref<SceneObject> at) {
  Overlay().Show(tip, at.Get());
  co_await NextTap();
  Unpoint(tip);
}

Routine TutorialController::TapAway(Ref<SceneObject> hint, bool lift) {
  // Keeps the hint visible for as long as this routine lives. It is hidden again even if the flow
  // is stopped before the tap comes.
  const ShownHint shown(hint);
  if (lift) Overlay().Lift(*hint);
  co_await NextTap();
  CancelObjectsTop();
}

// ---- Announcements.

Routine TutorialController::UnlockWindowAnim(UnlockType unlockType, std::function<void()> action,
                                             bool isPopup,
                                             std::function<void(GameScreen::Window&)> closeAction) {
  // Held until the routine ends, so a second announcement waits for the first one instead of
  // covering it.
  const auto turn = co_await _announcements.GetWaitTask();
  const std::string key(EnumName(unlockType));
  if (!App::IsEnableTutorial(key)) {
    // The action runs even when there is nothing to announce. Callers rely on it to record their
    // steps, as AmmoTutorial does.
    if (action) action();
    co_return;
  }
  co_await ScreenOpen();
  const auto window = ui::Get<UnlockFunctionEffects>();
  window->Setup(unlockType, std::move(action));
  // Bound for one closing only, since the same window serves all announcements.
  if (closeAction) window->EventOnCloseTransitionFinished.BindOnce(this, std::move(closeAction));
  if (isPopup) {
    // A popup has to wait its turn in the queue, so its date is recorded when it appears. If the
    // game is closed before that, the announcement is still due.
    App::ScreenManager()->EnqueueWindow(
        window, GameScreen::WindowPriority::High,
        [key](GameScreen::UIScreen&) { App::RecordTutorialDate(key); });
  } else {
    App::RecordTutorialDate(key);
    Unpoint(GuideTip::_freeGashaponHandTip);  // It would show behind the announcement.
    App::ScreenManager()->AppendWindow(window);
  }
  constexpr float kHandDelay = 1.2f;
  // Starts counting before the wait below and runs 1.2 s beyond it, so IsLessonAtHome stays true
  // until the hand of the next step has had time to appear.
  _announcedUntil = Time::Real() + UnlockFunctionEffects::AnimTime + kHandDelay;
  co_await Seconds{UnlockFunctionEffects::AnimTime};
}

Routine TutorialController::Announce(UnlockType feature, std::function<void()> action) {
  co_await UnlockWindowAnim(feature,
                            [this, action = std::move(action)] {
                              // The battle count is saved before the feature's own action runs.
                              // From here until the next battle CounterDiffers is false, and no
                              // other feature starts its tutorial.
                              SaveUnlockFunctionAnimValue();
                              action();
                            },
                            false, {});
}

void TutorialController::UnlockSelectionMode(ModeCardType type, std::function<void()> complete) {
  constexpr float kReadingSeconds = 2.33f, kMoveSeconds = 0.33f;
  const auto modes = ui::Get<ModeSelectWindow>();
  const std::vector<ModeItem*> cards = modes->Cards();
  // All cards lose their selection first, so that after the presentation the new mode is the only
  // one selected here.
  for (ModeItem* card : cards) card->SetSelected(false);
  const auto found = std::ranges::find_if(cards, [&](const ModeItem* card) {
    // A card may have no data, so that is checked before its type is read.
    return card->ItemData() && card->ItemData()->ModeType == type;
  });
  if (found == cards.end()) return;
  const auto presentation = ui::Get<ModeUnlockController>();
  App::ScreenManager()->AppendWindow(presentation);
  presentation->Init(**found, cards);
  modes->SetScrollerCanvasGroupAlpha(1);
  presentation->PlayUnlockMode(
      kReadingSeconds, kMoveSeconds, [presentation] { presentation->PlayCrads(kMoveSeconds); },
      [card = Ref(*found), complete = std::move(complete)] {
        if (complete) complete();
        // Runs at the end of the presentation, when the card may already be gone, hence the check.
        // The caller's callback comes first and the selection after it.
        if (card) card->SetSelected(true);
      });
}

// ---- The tank's power.

TankStatusBar* TutorialController::ChosenStatusBar() {
  // Gives null when there is no bottom bar or garage, or when the selected place holds no equipped
  // tank. The functions below rely on this before they use the equipped tank, so they should go
  // through here.
  const auto bar = ui::Find<GarageBottonBar>();
  const auto* garage = App::GarageControllers();
  return bar && garage && App::UserProfile().IsEquippedTankByIndex(garage->SelectIndex)
             ? &bar->GetTankStatusBar(garage->SelectIndex)
             : nullptr;
}

void TutorialController::UpdatePowerUpText(bool state) {
  TankStatusBar* bar = ChosenStatusBar();
  if (!bar) return;
  bar->SetPowerUpPanelState(state);
  // Starts with the power the tank would have without pattern and decal. PlayPowerUpText puts up
  // the real one later, and the difference is what the lesson shows. When the panel is closed the
  // text isn't touched.
  if (state) bar->SetPowerUpText(PlainPowerOf(*App::UserProfile().EquippedTank()), false);
}

void TutorialController::PlayPowerUpText() {
  if (TankStatusBar* bar = ChosenStatusBar())
    bar->SetPowerUpText(PowerOf(*App::UserProfile().EquippedTank()), true);
}

void TutorialController::PowerUpTextFadeOut() {
  if (TankStatusBar* bar = ChosenStatusBar()) bar->FadeOut();
}

void TutorialController::AddAttributesStr(float old, float now, UIAttrType attrType,
                                          std::string& text) {
  // Differences below 0.0001 are taken for rounding noise of the floats and get no entry.
  if (std::abs(now - old) < 1e-4f) return;
  // The amount is formatted without its sign, which is put in front below. A fire speed going from
  // 1.25 to 1.5 gives "+0.25", and a movement from 3 to 2.5 gives "-0.5".
  const float amount = std::abs(now - old);
  const std::string number = attrType == UIAttrType::Movement    ? Format("{0:F1}", amount)
                             : attrType == UIAttrType::FireSpeed ? Format("{0:F2}", amount)
                                                                 : Format("{0}", amount);
  const std::string change = (now > old ? "+" : "-") + number;
  const std::string name = LocalizedTextsCommon::Instance().AttrKeysLower.Get(attrType);
  // The first change goes into the localized sentence, and each further one is added on a line of
  // its own. An empty text is thus the sign that nothing has been written yet, so the caller must
  // start with one.
  text += text.empty() ? LocalizationKey("guide.upgradeTip").GetLocalized(name, change)
                       : fmt::format("\r\n{} {}", name, change);
}

void TutorialController::ShowUpgradeAttributesTips(const BuyablePartUpgrade* upgrade) {
  const auto tank = App::UserProfile().EquippedTank();
  // Accepts null, as BuyPart may have a row without a buyable upgrade. Nothing is shown then.
  if (!upgrade || !tank) return;
  const auto old = UIAttributes::FromTankAttributes(tank->Mass(), tank->CurrentAttributes());
  // Computes what the attributes would be with the upgrade, for the same mass, without buying it.
  // The difference between the two sets is what the tip lists.
  const auto now = UIAttributes::FromTankAttributes(
      tank->Mass(), tank->GetAttributesForPartUpgrade(upgrade->PartName(), upgrade->Level()));
  std::string text;
  for (const UIAttrType type :
       {UIAttrType::Armor, UIAttrType::Attack, UIAttrType::Movement, UIAttrType::FireSpeed})
    AddAttributesStr(old.GetAttributeValue(type), now.GetAttributeValue(type), type, text);
  // If none of the four attributes changes, no tip appears.
  if (!text.empty()) ui::Get<CustomsStoreWindow>()->ShowAttributesTips(text);
}
