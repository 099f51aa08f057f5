// The right panel's button for the kill task, or else for the new player's victory gift.
#include "app/catalogue.h"
#include "app/overlays.h"
#include "app/requests/tutorial_records.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "app/shared/small_reports.h"
#include "core/server_clock.h"
#include "data/activity/activity.h"
#include "data/activity/kill_task.h"
#include "data/packs/pack_item_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/storage/settings.h"
#include "events/event_state.h"
#include "events/missions/victory_gift.h"
#include "events/victory_gift/step_gift_window.h"
#include "garage/home/garage_home.h"
#include "garage/right_panel/right_bar_button.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"
#include "tutorial/tutorial_steps.h"
#include "ui/kit/marks.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"

namespace {

// Up to this many battles nothing is requested, so the first request can come after the third
// battle.
constexpr int kBattlesWithoutEvents = 2;
constexpr float kSecondsBeforeClaim = 2;
constexpr std::string_view kIntroduction = "NoviceRewardStep1Tutorial";

// The default target of 1 serves as the floor for the maximum that ProgressOf takes.
struct GiftProgress {
  int done = 0, target = 1;
};

// Progress of the whole round, not of one step: the target is the highest of all steps. Steps of
// 5, 10 and 20 with 130 wins now and 120 at the start give 10 of 20.
GiftProgress ProgressOf(const KillTask::Event& event, const KillTask::Rules& rules) {
  const bool wins = rules.enableType == HandlerResponses::Metagame::OfferItemType::totalWins;
  const auto& stats = App::UserProfile().Stats();
  GiftProgress progress{wins ? stats.Wins - event.info.initWin : stats.Kills - event.info.initKill};
  for (const KillTask::Step& step : rules.conditions)
    progress.target = std::max(progress.target, wins ? step.totalWins : step.totalKills);
  return progress;
}

}  // namespace

// The last step of the victory gift may still start the tutorial of the tech tree.
void VictoryGift::TryGetLatestNoviceReward() {
  if (App::UserProfile().Stats().Battles <= kBattlesWithoutEvents) return;
  // The events are fetched first, so that the check in the callback sees the current kill task.
  // The claim is left out only if there is a kill task and GetTutorialsDate also gives a result
  // for the tech tree.
  App::GetMetagameHandlerClient().GetEvents()->OnFinished([](const auto&) {
    if (!App::KillTaskData() || !App::GetTutorialsDate(TutorialType::TechTree, 1))
      App::GetMetagameHandlerClient().ClaimNoviceReward(-1);
  });
}

// Refresh decides which of the two gifts is shown, if any, and fills in the title, progress and
// pack. Step sends the requests, and the answers come back as content events that run Refresh
// again. A sync with the server lets Step ask anew.
class VictoryGiftButton final : public RightBarButton {
  void Wire(Wiring& w) override {
    w.OwnClick([this] {
      // Ends the introduction's glow before the window opens.
      FinishNoviceRewardStep1Tutorial();
      VictoryGift::Open();
    });
    w.StartsHidden(_victoryGiftClaimText);
  }
  void OnCreated() override {
    App::NoviceRewardContentUpdated().Bind(this, &VictoryGiftButton::Refresh);
    App::EventContentUpdated().Bind(this, &VictoryGiftButton::Refresh);
  }
  // The request waits until no scene is changing and no connect is running, because a connect would
  // interrupt it.
  void Step() override {
    // Time has run out. Hiding the button first makes this branch run once, not on each step,
    // until a Refresh shows the button again.
    if (CanShow() && _end <= ServerClock::Now()) {
      SetCanShow(false);
      VictoryGift::TryGetLatestNoviceReward();  // The server tells what comes next.
    }
    if (_hasAsked || App::ChangingScene() || !App::IsMetagameConnected() || App::Connecting() != 0)
      return;
    // Set before the request is sent, so that the following steps don't repeat it while the answer
    // is under way.
    _hasAsked = true;
    VictoryGift::TryGetLatestNoviceReward();
  }
  void OnServerSyncDone() override {
    // A screen still queued belongs to the state before the sync. Refresh can queue it again,
    // because OpenOnce doesn't record a round merely for having been queued.
    App::ScreenManager()->DequeueScreen(Screens::KillTask);
    _hasAsked = false;
  }
  void OnBackAtHome() override { Refresh(); }
  bool HasNews() override {
    return CanShow() &&
           (App::KillTaskData() ? KillTaskWindow::IsNew() : VictoryGiftWindow::IsNew());
  }
  bool HasReward() override { return CanShow() && App::Activity().HasVictoryGiftAlert(); }

  void Refresh() override {
    const KillTask::Event* event = App::KillTaskData();
    const KillTask::Rules* rules = event ? KillTask::RulesOf(event->eid) : nullptr;
    const auto& novice = App::NoviceRewardContent();
    // A kill task without rules hides the button even if the victory gift is there, as that gift
    // is shown only without any event. So whenever the button is visible and `rules` is null,
    // `novice` is set, and the branch below may dereference it.
    SetCanShow((rules || (!event && novice)) && App::Activity().NoviceActivityRunning());
    if (!CanShow()) return;
    if (rules) {
      const int round = App::GetRound(event->eid);
      _victoryGiftTitleText->SetText(KillTaskWindow::TitleOf(round).GetLocalized());
      const GiftProgress progress = ProgressOf(*event, *rules);
      ShowProgress(progress, event->info.endDate);
      // Comes after the title is set, because a completed round replaces that title with the
      // pack's.
      ShowPack(App::Packs().Get(rules->packId), progress);
      if (round >= 1) OpenOnce(event->eid);
    } else {
      // The last reward holds the highest goal. Without one, a target of 1 stands in.
      const auto* last = App::Activity().LastNoviceReward();
      _victoryGiftTitleText->SetText(LocalizationKey("victoryGift.title").GetLocalized());
      ShowProgress({App::UserProfile().Stats().Kills - novice->palyer_novice.initKill,
                    last ? last->totalKills : 1},
                   novice->palyer_novice.endDate);
      // Without a pack this only puts the gift icon back, which a finished kill task may have
      // replaced.
      ShowPack(nullptr, {});
    }
  }

  // The glow draws a new player here until the first tap.
  static bool IsIntroduced() {
    return !App::IsEnableTutorial(kIntroduction) ||
           !App::GetTutorialsDate(TutorialType::VictoryGift, 1);
  }
  void FinishNoviceRewardStep1Tutorial() {
    if (IsIntroduced()) return;
    App::RecordTutorialDate(kIntroduction);
    // The introduction no longer lights the button, so from here on only a waiting reward does.
    _light->SetActive(App::Activity().HasVictoryGiftAlert());
  }

  // When all rewards have been collected, the button shows the pack at the end of the round.
  void ShowPack(const Def<PackItemData>& pack, GiftProgress progress) {
    const bool complete =
        pack && progress.done >= progress.target && !App::Activity().HasVictoryGiftAlert();
    _victoryGiftIcon->SetSprite(complete ? pack->Sprite() : "ui/icons/gift");
    if (complete)
      _victoryGiftTitleText->SetText(LocalizationKey("killTask.mystery").GetLocalized());
  }

  void ShowProgress(GiftProgress progress, DateTime end) {
    // Clamped, so a count below 0 gives 0% and one beyond the target 100%. The percentage is cut
    // off, not rounded: 199 of 200 shows 99%.
    const float share = Clamp01(static_cast<float>(progress.done) /
                                static_cast<float>(std::max(progress.target, 1)));
    _victoryGiftProgress->ShowShare(share, Format("{0}%", TruncateToInt(share * 100)));
    _victoryGiftAlert->SetActive(App::Activity().HasVictoryGiftAlert() || HasNews());
    // Step compares this date with the server's clock to notice the end.
    _end = end;
    _victoryGiftTimerText->CountTo(end);
    // A claim text already on view stays there while a reward waits, so repeated refreshes don't
    // flip back to the bar. A reward that has just become ready shows the bar first, until
    // ShowClaimSoon switches over.
    ShowWhetherReady(App::Activity().HasVictoryGiftAlert() && _victoryGiftClaimText->ActiveSelf());
    ShowClaimSoon();
  }

  // The claim text takes the place of both the bar and the timer, so they are never active
  // together.
  void ShowWhetherReady(bool ready) {
    _victoryGiftProgress->SetActive(!ready);
    _victoryGiftTimerText->SetActive(!ready);
    _victoryGiftClaimText->SetActive(ready);
    _light->SetActive(ready || !IsIntroduced());
  }

  // The player first sees how far he has come, and then that a reward waits.
  void ShowClaimSoon() {
    // A new refresh restarts the delay. Otherwise the earlier call would still fire and cut the
    // look at the bar short.
    CancelInvoke("Claim");
    Invoke("Claim", kSecondsBeforeClaim, [this] {
      // Away from the home screen the switch is dropped, and OnBackAtHome starts the delay again
      // through Refresh.
      if (App::ScreenManager()->IsActiveScreen(Screens::GarageHome))
        ShowWhetherReady(App::Activity().HasVictoryGiftAlert());
    });
  }

  // Each round after the first opens once by itself.
  static void OpenOnce(UniqueId round) {
    const std::string key = fmt::format("{}_{}", App::Env().PublicGUID(), round.ToString());
    // Only the presence of the key counts. It is written by the callback handed over with the
    // screen, not at the time of queueing.
    if (Service<Settings>().HasKey(key)) return;
    App::ScreenManager()->EnqueueScreen(
        Screens::KillTask, GameScreen::WindowPriority::KillTask,
        [key](GameScreen::UIScreen&) { Service<Settings>().SetString(key, ""); });
  }

  bool _hasAsked = false;
  DateTime _end;

  Ref<Image> _victoryGiftIcon;
  Ref<Text> _victoryGiftTitleText, _victoryGiftClaimText;
  Ref<ui::TimerChip> _victoryGiftTimerText;
  Ref<ui::Meter> _victoryGiftProgress;
  Ref<SceneObject> _victoryGiftAlert, _light;
  FIELDS_AND(RightBarButton, _victoryGiftTitleText, _victoryGiftClaimText, _victoryGiftTimerText,
             _victoryGiftProgress, _victoryGiftAlert, _victoryGiftIcon, _light)
};

REGISTER_COMPONENT(VictoryGiftButton);
RIGHT_BAR_BUTTON(VictoryGift, VictoryGiftButton);
