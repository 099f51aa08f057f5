// The bounty war's button on the garage's right panel. It names the stage that runs.
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/date_time_recorder.h"
#include "core/text/format.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/bounty_war/bounty_war_registration_window.h"
#include "events/championship/championship_controller.h"
#include "garage/right_panel/garage_right_panel.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"
#include "ui/wiring.h"

namespace {

// The key under which DateTimeRecorder is asked whether the pool tip may show, and told when it
// has.
constexpr char kRewardTip[] = "BountyWarHarRewardTip_5";
// Seconds that must pass before the panel is asked to show its own tip again.
constexpr float kTipPause = 30;
// The stage number that SetStage receives while round 1 runs.
constexpr int kQualifier = 1;

}  // namespace

class BountyWarButton final : public RightBarButton {
 public:
  void Refresh() override {
    // Kept in a field because Step uses it for the dot of a player who has not signed up. It must
    // be set before Step runs, and it stays as it is until the next Refresh.
    _isNew = HasNews();
    Step();
  }
  void Step() override;
  void OnPanelDismissed() override {
    // With the pause cancelled, BountyWarTip shows the panel's tip at the next step in place of
    // waiting out the rest of the 30 seconds.
    CancelInvoke("TipHold");
    BountyWarHarRewardTipClose();
  }
  void OnBackAtHome() override { Refresh(); }
  bool HasNews() override { return BountyWarRegistrationWindow::IsNew(); }
  bool HasReward() override { return BountyWarRegistrationWindow::HasFreeReward(); }

 private:
  void Wire(Wiring& w) override {
    w.OwnClick(&BountyWarButton::OpenBountyWarRegistrationWindow);
    w.StartsHidden(_bountyWarHarRewardTip);
  }

  void UpdatePlayerBountyWarTimer(const ChampionshipEntryData& entry);
  void UpdateBaseBountyWarTimer(const ChampionshipData& war);
  void SetStage(int stage);
  void BountyWarHarRewardTip(int stage);
  void BountyWarHarRewardTipClose() { _bountyWarHarRewardTip->SetActive(false); }
  void BountyWarTip();
  void OpenBountyWarRegistrationWindow();

  // -1 means that no stage was set yet. The first SetStage therefore always writes the text.
  int _stage = -1;
  bool _isNew = false;

  Ref<Text> _bountyWarChampionshipStageText, _poolText;
  Ref<SceneObject> _bountyWarHarRewardTip;
  Ref<ui::RedDot> _prizeDot;
  int _tipIntervalMinute = 30;
  float _tipContinuedlSecond = 5;
  FIELDS_AND(RightBarButton, _bountyWarChampionshipStageText, _poolText, _bountyWarHarRewardTip,
             _prizeDot, _tipIntervalMinute, _tipContinuedlSecond)
};

REGISTER_COMPONENT(BountyWarButton);
RIGHT_BAR_BUTTON(BountyWar, BountyWarButton);

void BountyWarButton::Step() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto war = championships.BountyWarChampionship();
  // The order matters: an entry of the player's own goes ahead of the general state of the war,
  // and only the general state asks for the unlocked championship.
  if (!ChampionshipManager::IsBountyWarAvailable())
    SetCanShow(false);
  else if (const auto entry = championships.SignedEntry(ChampionshipManager::Kind::BountyWar))
    UpdatePlayerBountyWarTimer(*entry);
  else if (war && App::UserProfile().UnlockedChampionship())
    UpdateBaseBountyWarTimer(*war);
  else
    SetCanShow(false);
}

// Uses the same stages as the championship's button. Between the rounds, the button keeps showing
// the last stage.
void BountyWarButton::UpdatePlayerBountyWarTimer(const ChampionshipEntryData& entry) {
  using enum ChampionshipPhase;
  SetCanShow(true);
  _prizeDot->Show(App::ChampionshipManager().BountyWarPlayerHasPrizesToClaim());
  const ChampionshipPhase phase = entry.Phase();
  const bool isFirst = entry.round.type == ChampionshipRoundType::Round1;
  if (phase == Running) SetStage(isFirst ? 1 : 3);
  if (phase == Settling) SetStage(isFirst ? 2 : 4);
  if (phase == Results || phase == Out) SetStage(5);
  // Reached with no stage when the button first appears between phases. An entry of round 1 then
  // reads as stage 2, a later one as stage 3.
  if (_stage < 0) SetStage(isFirst ? 2 : 3);
}

void BountyWarButton::UpdateBaseBountyWarTimer(const ChampionshipData& war) {
  const bool active = war.round1.Active();
  // Without an entry, the button is of use before and during round 1, so it hides once that round
  // is over.
  SetCanShow(active || !war.round1.Started());
  if (!CanShow()) return;
  _prizeDot->Show(_isNew);
  SetStage(active ? 1 : 0);
  BountyWarTip();
}

void BountyWarButton::SetStage(int stage) {
  // Called even if the stage is unchanged, since the tip depends on time as well. The text is
  // looked up only on a change.
  BountyWarHarRewardTip(stage);
  if (std::exchange(_stage, stage) != stage)
    _bountyWarChampionshipStageText->SetText(
        LocalizationKey(fmt::format("championship.stage{}", stage)).GetLocalized());
}

// Now and then the button tells of the pool, while the qualifier can still be joined.
void BountyWarButton::BountyWarHarRewardTip(int stage) {
  if (stage != kQualifier) return BountyWarHarRewardTipClose();
  // A tip that is already open must not be started again, and "TipRest" holds back the checks
  // below for a second.
  if (_bountyWarHarRewardTip->ActiveSelf() || IsInvoking("TipRest")) return;
  Invoke("TipRest", 1, [] {});  // The date need not be read in every frame.
  if (!DateTimeRecorder::CanShowTime(kRewardTip)) return;
  const auto war = App::ChampionshipManager().BountyWarChampionship();
  // Checked before SaveTime, so that a war without a pool does not use up the interval.
  if (!war || war->costPool <= 0) return;
  DateTimeRecorder::SaveTime(kRewardTip, _tipIntervalMinute);
  _poolText->SetText(Format("{0:N0}", war->costPool));
  _bountyWarHarRewardTip->SetActive(true);
  // Closes the tip after its time. A change to another stage closes it sooner, through the first
  // line of this method.
  Invoke("TipClose", _tipContinuedlSecond, [this] { BountyWarHarRewardTipClose(); });
}

void BountyWarButton::BountyWarTip() {
  // "TipHold" does nothing when it fires. While it is pending, it blocks this method, which would
  // otherwise ask the panel at each step.
  if (IsInvoking("TipHold")) return;
  Invoke("TipHold", kTipPause, [] {});
  Panel().ActiveBountyWarTip(true);
}

void BountyWarButton::OpenBountyWarRegistrationWindow() {
  ui::Sounds().PlayPopUpOpen();
  // Unclaimed prizes come first: the click then leads to the final ranking, and the registration
  // window stays closed.
  if (App::ChampionshipManager().BountyWarPlayerHasPrizesToClaim())
    return ChampionshipController::OpenFinalRanking(ChampionshipManager::Kind::BountyWar);
  BountyWarRegistrationWindow::Open();
}
