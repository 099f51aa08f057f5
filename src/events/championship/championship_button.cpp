// The championship's button on the garage's right panel. It names the stage that runs.
#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/competition.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/championship/championship_controller.h"
#include "events/championship/championship_data.h"
#include "events/championship/popups/championship_final_ranking_popup.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_select_window.h"
#include "garage/right_panel/garage_right_panel.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"
#include "ui/wiring.h"

namespace {

// The server's first championship has a picture of its own.
constexpr UniqueId kOpeningChampionship = "439342fb-8d27-4dfa-8a79-9d116561faef"_id;
// Seconds for which one tip holds back the next.
constexpr float kTipPause = 30;

// The order matters, because the number of a stage becomes part of its localization key.
// FinalStage is 3 and so reads "championship.stage3"; a stage inserted before it would shift the
// texts of those that follow.
enum class ChampionshipStage {
  PreparationStage,
  PreliminaryStage,
  PreliminaryResultsProcessing,
  FinalStage,
  FinalResultProcessing,
  finalResultProcessingViewStage,
  None
};

}  // namespace

// Nothing is pushed to this button: Step reads the current championship state anew and derives
// visibility, picture, shine, red dot and title from it. Repeated calls are cheap, because the
// title, picture and shine are touched just when they change.
class ChampionshipButton final : public RightBarButton {
 public:
  void Refresh() override { Step(); }
  void Step() override;
  // Ends the pause early, so the tip may show again at the next step instead of waiting out the
  // rest of the 30 seconds.
  void OnPanelDismissed() override { CancelInvoke("TipHold"); }
  bool HasNews() override { return HasReward() && ChampionshipFinalRankingPopup::IsNew(); }
  bool HasReward() override { return ChampionshipFinalRankingPopup::HasFreeReward(); }

 private:
  void Wire(Wiring& w) override {
    w.OwnClick(&ChampionshipButton::OpenChampionshipSubscriptionPopup);
    w.StartsHidden(_championshipShine);
  }

  void UpdatePlayerChampionshipTimer(const ChampionshipEntryData& entry);
  void UpdateBaseChampionshipTimer(const ChampionshipData& championship);
  void SetChampionShipStageTitle(ChampionshipStage stage);
  void ChampionshipTip();
  void OpenChampionshipSubscriptionPopup();

  // The stage whose title is on display. None means that no title has been set yet, which
  // UpdatePlayerChampionshipTimer relies on.
  ChampionshipStage _stage = ChampionshipStage::None;
  // The championship whose picture was set last, kept so that the sprite is not set again at each
  // step.
  UniqueId _pictured;

  Ref<Text> _championshipStageText;
  Ref<SceneObject> _championshipShine;
  Ref<Image> _championshipBg;
  Ref<ui::RedDot> _championshipPassCheck;
  // Index 0 is for the opening championship and index 1 for any other, so the order must stay.
  std::vector<Asset<Sprite>> _championBgArray = {"sprites/championship/opening",
                                                 "sprites/championship/cup"};
  FIELDS_AND(RightBarButton, _championshipStageText, _championshipShine, _championshipBg,
             _championshipPassCheck, _championBgArray)
};

REGISTER_COMPONENT(ChampionshipButton);
RIGHT_BAR_BUTTON(Championship, ChampionshipButton);

// An entry that the player has signed up for wins over the base championship. The base one counts
// just for players who have unlocked championships, and with neither the button is hidden.
void ChampionshipButton::Step() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto base = championships.BaseChampionship();
  if (const auto entry = championships.SignedEntry(ChampionshipManager::Kind::Championship))
    UpdatePlayerChampionshipTimer(*entry);
  else if (base && App::UserProfile().UnlockedChampionship())
    UpdateBaseChampionshipTimer(*base);
  else
    SetCanShow(false);
}

// Between the rounds, the button keeps showing the last stage.
void ChampionshipButton::UpdatePlayerChampionshipTimer(const ChampionshipEntryData& entry) {
  using enum ChampionshipStage;
  using enum ChampionshipPhase;
  SetCanShow(true);
  _championshipPassCheck->Show(App::ChampionshipManager().PlayerHasPrizesToClaim());
  const ChampionshipPhase phase = entry.Phase();
  const bool isFirst = entry.round.type == ChampionshipRoundType::Round1;
  if (_championshipShine->ActiveSelf() != (phase == Running))
    _championshipShine->SetActive(phase == Running);
  // The same phase has two titles: a running Round1 gives PreliminaryStage, and a running later
  // round gives FinalStage.
  if (phase == Running) SetChampionShipStageTitle(isFirst ? PreliminaryStage : FinalStage);
  if (phase == Settling)
    SetChampionShipStageTitle(isFirst ? PreliminaryResultsProcessing : FinalResultProcessing);
  if (phase == Results || phase == Out) SetChampionShipStageTitle(finalResultProcessingViewStage);
  // Reached without a title when the phase is none of those above and no stage was shown before. A
  // player who has already seen a stage keeps that one.
  if (_stage == None) SetChampionShipStageTitle(PreparationStage);
}

void ChampionshipButton::UpdateBaseChampionshipTimer(const ChampionshipData& championship) {
  // The exchange stores the new id and returns the old one, so the sprite is set just when the
  // championship has changed.
  if (std::exchange(_pictured, championship.id) != championship.id)
    _championshipBg->SetSprite(_championBgArray[championship.id == kOpeningChampionship ? 0 : 1]);
  const bool active = championship.round1.Active(), started = championship.round1.Started();
  // Before round 1 and during it the button shows; once the round is over, a player who has not
  // signed up no longer sees it.
  SetCanShow(active || !started);
  if (_championshipShine->ActiveSelf() != active) _championshipShine->SetActive(active);
  // The button is hidden by now, so the red dot and title stay as they are and no tip is raised.
  if (started && !active) return;
  _championshipPassCheck->Show(true);
  SetChampionShipStageTitle(active ? ChampionshipStage::PreliminaryStage
                                   : ChampionshipStage::PreparationStage);
  ChampionshipTip();
}

void ChampionshipButton::SetChampionShipStageTitle(ChampionshipStage stage) {
  // Stores the stage and stops if it was already shown, which saves a lookup and a text change at
  // each step.
  if (std::exchange(_stage, stage) == stage) return;
  const int number = static_cast<int>(stage);
  _championshipStageText->SetText(
      stage == ChampionshipStage::None
          ? ""
          : LocalizationKey(fmt::format("championship.stage{}", number)).GetLocalized());
}

void ChampionshipButton::ChampionshipTip() {
  // The pending invocation is itself the timer. Its callback is empty, and its name alone marks
  // the 30 seconds in which further calls do nothing.
  if (IsInvoking("TipHold")) return;
  Invoke("TipHold", kTipPause, [] {});
  Panel().ActiveChamionShipTip(true);
}

void ChampionshipButton::OpenChampionshipSubscriptionPopup() {
  App::RefreshChampionshipTemp();
  ui::Sounds().PlayPopUpOpen();
  // Unclaimed prizes come first: the final ranking opens instead of the mode selection, and no
  // championship view is reported to analytics.
  if (App::ChampionshipManager().PlayerHasPrizesToClaim())
    return ChampionshipController::OpenFinalRanking(ChampionshipManager::Kind::Championship);
  const Ref<ModeSelectWindow> modes = ui::Get<ModeSelectWindow>();
  modes->SetSaveModeIndex(modes->GetModeItemData(ModeCardType::ChampionshipBattleRoyale));
  ui::Get<LevelSelectController>()->GoToChampionship();
  Analytics::OpenChampionshipsView();
}
