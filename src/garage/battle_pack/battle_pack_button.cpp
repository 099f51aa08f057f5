// The battle pack's button in the garage's right panel.
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/window/store_window.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "garage/battle_pack/battle_pack_manager.h"
#include "garage/home/garage_home.h"
#include "garage/right_panel/garage_right_panel.h"
#include "garage/right_panel/right_bar_button.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/kit/marks.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

namespace {

// The keys of the player's settings. Each of the two alerts holds 1 once the player has seen it.
constexpr char kSeen[] = "SeeBattlePack", kClicked[] = "ClickBattlePack",
               kFirstShownAt[] = "BattlePackAwakeFrequency",
               kCanOpenAlert[] = "MainMenuBattlePackCanOpenedAlert",
               kNewAlert[] = "MainMenuNewBattlePackAlert";
constexpr int kLastBattleForLight = 6;
constexpr float kGainDelay = 2, kGainSeconds = 2.5f;

// Puts the player's public id before the name, so that accounts on one device keep separate
// settings.
std::string PackKey(std::string_view name) {
  return fmt::format("{}{}", App::UserProfile().PublicId().ToString(), name);
}

const BattlePackManager::BattlePack* ShownPack() { return App::BattlePackManager().CurrentPack(); }

// True for a full pack that can be opened until the player presses the button. Refresh deletes the
// key when the pack is not full, so the next full pack shakes again.
bool BattlePackShake() {
  const auto* pack = ShownPack();
  return pack && pack->CanBeOpened() && pack->IsFull() &&
         !Service<Settings>().HasKey(PackKey(kClicked));
}

// The button shines for a player who has only just got his first pack.
bool ShowLightEffect() {
  Settings& settings = Service<Settings>();
  const int battles = App::UserProfile().Stats().Battles;
  // Asking also records: the first call within the first six battles stores the current battle
  // count, and later calls leave it alone.
  if (battles <= kLastBattleForLight && !settings.HasKey(PackKey(kFirstShownAt)))
    settings.SetInt(PackKey(kFirstShownAt), battles);
  // A pack first shown at 3 battles shines at 3 and 4, but not at 5. Without a stored count the
  // default of -1 makes the difference battles + 1, at least 8 for a player past the limit, so
  // veterans get no light.
  return battles - settings.GetInt(PackKey(kFirstShownAt), -1) <= 1 &&
         !settings.HasKey(PackKey(kSeen)) && !BattlePackShake();
}

// Whether the alert's condition `holds` and the player has not seen the alert yet. When the
// condition ends, the alert counts as unseen again.
bool IsUnseen(std::string_view alert, bool holds) {
  if (!holds) Service<Settings>().SetInt(PackKey(alert), 0);
  return holds && Service<Settings>().GetInt(PackKey(alert)) == 0;
}

}  // namespace

// Refresh redraws the button from the current pack whenever the manager reports a change, while
// Step watches in between for a pack that is no longer loaded. What the player has already seen
// lives in the settings, not in this object.
class BattlePackButton final : public RightBarButton {
  void Wire(Wiring& w) override { w.OwnClick(&BattlePackButton::OpenStoreAtChests); }
  void OnCreated() override;
  void Refresh() override;
  void Step() override;
  void OnBackAtHome() override { ShowAlert(); }
  // The pack is sold in the store, so it has news until the player has entered the store.
  bool HasNews() override { return CanShow() && StoreWindow::IsNew(); }
  void ShowAlert();
  void OpenStoreAtChests();
  Routine AnimateBattlePack();

  int _battlePackDefaultPriority = 0;
  // Kept from the last Refresh, because ShowAlert also runs on the return to the home screen
  // without one.
  bool _canOpenAlert = false;
  RoutineHandle _animateBattlePackRoutine;

  Ref<Image> _battlePackIcon, _shakingIcon;
  Ref<SceneObject> _battlePackLightEffect, _alert;
  Ref<ui::TimerChip> _packTimer;
  Ref<ui::Meter> _packProgress;
  Ref<Text> _gain;
  FIELDS_AND(RightBarButton, _battlePackIcon, _shakingIcon, _battlePackLightEffect, _alert,
             _packTimer, _packProgress, _gain)
};

REGISTER_COMPONENT(BattlePackButton);
RIGHT_BAR_BUTTON(BattlePack, BattlePackButton);

void BattlePackButton::OnCreated() {
  // Must be read before the first Refresh, which may overwrite the priority with INT32_MAX.
  _battlePackDefaultPriority = Priority();
  App::BattlePackManager().BattlePackSynced.Bind(this, &BattlePackButton::Refresh);
  App::BattlePackManager().BattlePackReloaded.Bind(this, &BattlePackButton::Refresh);
}

// The server replaces an expired pack when it is asked.
void BattlePackButton::Step() {
  if (!CanShow() || App::BattlePackManager().HasLoaded()) return;
  // Hiding the button first makes the next Step return early, so the server is asked once and not
  // on each step.
  SetCanShow(false);
  if (App::BattlePackManager().HasPack()) App::BattlePackManager().BattlePackServerSync();
}

void BattlePackButton::Refresh() {
  const auto* pack = ShownPack();
  SetCanShow(pack != nullptr);
  // Only a full pack gets the priority the button was created with.
  SetPriority(pack && pack->IsFull() ? _battlePackDefaultPriority : INT32_MAX);
  if (!pack) return;

  const bool full = pack->IsFull(), shakes = BattlePackShake();
  if (!full) Service<Settings>().DeleteKey(PackKey(kClicked));
  _battlePackIcon->SetActive(!shakes);
  _shakingIcon->SetActive(shakes);
  _battlePackLightEffect->SetActive(ShowLightEffect());

  // Called for its side effect: it sets the stored alert back to 0 once the pack is full or can be
  // opened.
  IsUnseen(kNewAlert, !full && !pack->CanBeOpened());
  // Has to come before ShowAlert and the store's update, as both use the new value.
  _canOpenAlert = IsUnseen(kCanOpenAlert, !full && pack->CanBeOpened());
  ShowAlert();
  if (const auto store = ui::Find<StoreWindow>()) store->UpdateBattlePack(_canOpenAlert);

  _packProgress->SetActive(!full);
  // Truncated, not rounded, so 0.996 reads 99% and the text does not claim 100% early.
  _packProgress->ShowShare(pack->FillPercentage(),
                           Format("{0}%", TruncateToInt(pack->FillPercentage() * 100)));
  _packTimer->SetActive(full);
  // FullAt is read only for a full pack. The pack expires the given number of seconds after that
  // moment.
  if (full)
    _packTimer->CountTo(*pack->FullAt + TimeSpan::FromSeconds(pack->Metadata->ExpirationTime()));

  // The routine runs on the panel, so it is stopped through its handle. If it was still waiting,
  // PointsDiff is untouched and a new routine starts below; if the gain was already on screen, it
  // is cut short.
  _animateBattlePackRoutine.Stop();
  _gain->SetActive(false);
  if (App::BattlePackManager().PointsDiff != 0 && Panel().ActiveInHierarchy())
    _animateBattlePackRoutine = Panel().Start(AnimateBattlePack());
}

void BattlePackButton::ShowAlert() {
  const auto* pack = ShownPack();
  // A full pack keeps its alert even after a visit to the store, unlike the alert for a pack that
  // can be opened.
  _alert->SetActive(_canOpenAlert || (pack && pack->IsFull()) || HasNews());
}

// Shows the points of the last battle, or that the pack had no room for them.
Routine BattlePackButton::AnimateBattlePack() {
  co_await Seconds{kGainDelay};
  co_await WaitUntil([] { return App::ScreenManager()->IsActiveScreen(Screens::GarageHome); });
  // Taken and cleared only after both waits, so a Refresh during them loses nothing and a gain is
  // not announced twice. A negative value shows the "full" text and adds the retreating sound at
  // the end.
  const int points = std::exchange(App::BattlePackManager().PointsDiff, 0);
  points > 0 ? ui::Sounds().PlayBattlePackFillingSound() : ui::Sounds().PlayBattlePackFullSound();
  _gain->SetText(points > 0 ? Format("+{0}", points)
                            : LocalizationKey("battlePack.full").GetLocalized());
  _gain->SetActive(true);
  co_await Seconds{kGainSeconds};
  _gain->SetActive(false);
  if (points < 0) ui::Sounds().PlayBattlePackRetreatingSound();
}

void BattlePackButton::OpenStoreAtChests() {
  ui::Sounds().PlayPopUpOpen();
  Settings& settings = Service<Settings>();
  settings.SetString(PackKey(kSeen), kSeen);
  // Only the presence of these two keys is tested here, not their text. The click is stored just
  // for a shaking pack, so pressing the button earlier does not use up the shake.
  if (BattlePackShake()) settings.SetString(PackKey(kClicked), kSeen);
  settings.SetInt(PackKey(kCanOpenAlert), 1);
  settings.SetInt(PackKey(kNewAlert), 1);
  // Comes after the settings so that the shake, light and alert are redrawn as seen. It also sets
  // an alert back to 0 if its condition does not hold now, which leaves it ready for next time.
  Refresh();
  ui::Get<StoreWindow>()->ShowChests();
  App::ScreenManager()->ShowScreen(Screens::Store);
}
