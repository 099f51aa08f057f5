/*
 * Shows one tier of the chosen campaign as a path of stages with a chest at its end, next to a
 * panel about whatever is selected. Show clears the tier and notes the stage of a battle just
 * fought, Refresh picks the tier, and OpenTier draws the tier buttons and the path, selects a
 * stage or the chest, scrolls there and starts the progress animation. The replica manager holds
 * the campaign data and the chosen ids, so its events lead back to Refresh. The panel starts the
 * battle by handing its stage to the level selection.
 */
#include "events/pve/commander_mode_stage_select_window.h"

#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "data/modes/playing_modes.h"
#include "data/progress/rank_data.h"
#include "data/rewards/annexes.h"
#include "data/tokens/commander_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/scope_exit.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/pve/commander_mode_select_window.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/level_select/level_list_window.h"
#include "garage/level_select/level_select_controller.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "ui/kit/animate.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CommanderModeStageInfoPanel);
REGISTER_COMPONENT(CommanderModeStageSelectWindow);

namespace {

CommanderReplicaManager& Campaigns() { return App::CommanderReplicaManager(); }

// The mode given to the list of campaigns wins; otherwise the first PVE battle mode is used. Null
// if there is neither.
std::shared_ptr<PlayingMode> CampaignMode() {
  if (const auto& chosen = ui::Get<CommanderModeSelectWindow>()->CurrentModeData()) return chosen;
  for (const auto& mode : App::PlayingModes().PlayingModes()) {
    if (mode->ModeData->GameMode() == TankNetwork::GameMode::PVEBattle) return mode;
  }
  return nullptr;
}

}  // namespace

// ---- The panel of what is selected.

void CommanderModeStageInfoPanel::Wire(Wiring& w) {
  w.Click(_startButton, &CommanderModeStageInfoPanel::StartBattle);
}

void CommanderModeStageInfoPanel::SetCurrentSelectStage(const PveAllStageData::StageData& stage,
                                                        const PveAllStageData& campaign) {
  using enum PveAllStageData::StageState;
  // Fades in only when the stage changes, so refreshing the same stage does not replay the effect.
  if (_stage.stageId != stage.stageId) ui::Animate(Object(), "fadeIn");
  _stage = stage;
  // After the battle, Show looks up this id to find the stage the player has returned from.
  Campaigns().CommanderStageId = stage.stageId;
  _stageText->SetText(LocalizationKey("campaign.stage").GetLocalized(stage.tier, stage.stage));
  const Def<RankData> rank = Catalogue::Current().ranks.Get(stage.rankLimit);
  // A stage whose rank is not in the catalogue shows no advice.
  ui::ShowOrHide(
      *_requirement,
      rank ? LocalizationKey("campaign.advice").GetLocalized(stage.tankTierLimit, rank->Title())
           : "");
  _rewardTitle->SetText(LocalizationKey("campaign.fullStars").GetLocalized());
  exclusiveReward->Setup(Utils::ConvertLocalAnnex(stage.fullStarRewards));
  // The panel shows the base reward for exactly 3 stars, and hides that block if the stage has
  // none.
  const auto best =
      std::ranges::find(stage.baseRewards, 3, &HandlerResponses::Pve::BaseRewards::starNum);
  _baseRewardContent->SetActive(best != stage.baseRewards.end());
  if (best != stage.baseRewards.end()) baseReward->SetupRandom(best->reward.tokens);

  const auto state = campaign.StateOf(stage);
  // Indexed by StageState, so the entries must keep the order of its enumerators: Enable,
  // LockLastStage, LockLastTier, FullStar.
  const char* hints[] = {"", "campaign.finishStage", "campaign.finishTier", "campaign.complete"};
  const char* hint = hints[static_cast<int>(state)];
  // A stage with all its stars is complete and has no start button, just like a locked one.
  _startButton->SetActive(state == Enable);
  ui::ShowOrHide(*_hint, *hint ? LocalizationKey(hint).GetLocalized() : "");
}

void CommanderModeStageInfoPanel::ShowChest(int tier) {
  // An empty stage id stands for the chest, so the fade plays only when the panel changes over
  // from a stage.
  if (!_stage.stageId.IsEmpty()) ui::Animate(Object(), "fadeIn");
  // Also makes StartBattle return early while the chest is selected.
  _stage = {};
  _stageText->SetText(LocalizationKey("campaign.chestOf").GetLocalized(tier));
  ui::ShowOrHide(*_requirement, "");
  _rewardTitle->SetText(LocalizationKey("campaign.inside").GetLocalized());
  exclusiveReward->SetupChest(tier);
  _baseRewardContent->SetActive(false);
  _startButton->SetActive(false);
  _hint->SetActive(true);
  // A claimed chest is tested first, because its tier still has all its stars and would otherwise
  // invite another tap.
  const char* hint = Campaigns().IsClaimTierReward(tier) ? "campaign.chestTaken"
                     : Campaigns().AllData.Stars(tier) >= PveAllStageData::kStarsOfTier
                         ? "campaign.chestTap"
                         : "campaign.chestNeeds";
  _hint->SetText(LocalizationKey(hint).GetLocalized());
}

void CommanderModeStageInfoPanel::StartBattle() {
  if (_stage.stageId.IsEmpty()) return;
  const auto levels = ui::Get<LevelSelectController>();
  // Without a campaign mode the level list keeps its selection, and the stage is still passed on.
  if (const auto mode = CampaignMode()) levels->LevelListWindow().OpenSetSelected(mode);
  levels->CommanderWarSelected(_stage);
  App::ScreenManager()->ShowScreen(Screens::LevelSelection);
}

// ---- The page.

void CommanderModeStageSelectWindow::Wire(Wiring& w) {
  for (const auto& stage : _allStage) {
    if (stage)
      w.On(stage->Chosen, [this](CommanderTrailStageItem& chosen) {
        SelectStage(PveAllStageData::StageData(chosen.StageData()));
      });
  }
  w.On(_fullStarBox->Chosen, &CommanderModeStageSelectWindow::SelectChest);
  w.StartsHidden(_clickMask);
}

void CommanderModeStageSelectWindow::OnCreated() {
  Window::OnCreated();
  const auto refresh = [this] {
    // Updates on a hidden page can be ignored, because Show refreshes everything.
    if (Active()) Refresh();
  };
  Campaigns().CommanderReplicaUpadePveInfo.Bind(this, refresh);
  Campaigns().FinishTierBattleCheat.Bind(this, refresh);
  Campaigns().CommanderReplicaClaimTierChestEvent.Bind(this, [this] {
    if (!Active()) return;
    // Only the buttons and the selection change here. Going through OpenTier would scroll the path
    // and start the progress animation again.
    ShowTiers();
    SelectChest();
  });
}

void CommanderModeStageSelectWindow::ShowRules() { Campaigns().OnClickRule(); }

void CommanderModeStageSelectWindow::Show() {
  Window::Show();
  // 0 means that no tier has been picked yet, so Refresh chooses one.
  _tier = 0;
  _fromBattle.reset();
  // The flag is used up here, so only the first showing after a battle starts from its stage.
  if (std::exchange(Campaigns().isBattleBack, false)) {
    const auto* stage = Campaigns().GetStage(Campaigns().CommanderId, Campaigns().CommanderStageId);
    if (stage) _fromBattle = *stage;
  }
  Refresh();
}

void CommanderModeStageSelectWindow::OnDisabled() {
  Window::OnDisabled();
  // Saved on leaving and not when the tier opens, because StartPlayAnimator still has to find the
  // final reward unseen.
  const UniqueId end = std::exchange(_seenEnd, {});
  if (!end.IsEmpty() && !World::Current().IsQuitting()) Campaigns().SaveSeeFinalReward(end);
  _fromBattle.reset();
}

void CommanderModeStageSelectWindow::Refresh() {
  const PveAllStageData& campaign = Campaigns().AllData;
  _path->SetActive(!campaign.IsEmpty());
  _info->SetActive(!campaign.IsEmpty());
  // Past this point the campaign has stages, so NextStage is not null, which TierToOpen relies on.
  if (campaign.IsEmpty()) return;
  for (const CommanderModeWindowItem& item : Campaigns().CommanderUIConfig()) {
    if (IdOf(item.commanderData) != Campaigns().CommanderId) continue;
    _commander->SetSprite(item.commanderData->Thumbnail());
    _scenery->SetSprite(item.bg);
    _name->SetText(item.commanderData->Title());
  }
  // A campaign that ends closes its page.
  const auto* event = Campaigns().GetPveEvent(Campaigns().CommanderId);
  // Without an active event the target is the present server time, so no time is left to count.
  _activeTime->CountTo(event && event->isActive() ? event->endDate : App::ServerTime(),
                       {.ended = [this] { App::ScreenManager()->Close(this); }});
  // An update while the page is open keeps the tier that the player is looking at.
  OpenTier(_tier > 0 ? _tier : TierToOpen());
}

const PveAllStageData::StageData* CommanderModeStageSelectWindow::UnseenEnd() {
  const PveAllStageData& campaign = Campaigns().AllData;
  const auto* reached = campaign.CurrentStage();
  // The furthest stage must be the tenth of its tier, with 30 stars in that tier. Once the player
  // has a star in the next tier, the furthest stage lies there and the old tier is no longer news.
  const bool isNews = reached && reached->stage == PveAllStageData::kStagesOfTier &&
                      campaign.Stars(reached->tier) >= PveAllStageData::kStarsOfTier &&
                      !Campaigns().hasSeeFinalReward(reached->stageId);
  return isNews ? reached : nullptr;
}

// If the player has completed a tier without seeing its last animation, that tier is opened again.
int CommanderModeStageSelectWindow::TierToOpen() const {
  if (_fromBattle) return _fromBattle->tier;
  const auto* end = UnseenEnd();
  return end ? end->tier : Campaigns().AllData.NextStage()->tier;
}

void CommanderModeStageSelectWindow::ShowTiers() {
  const PveAllStageData& campaign = Campaigns().AllData;
  // Buttons are added when needed and kept. After a campaign of 5 tiers, one of 3 reuses the first
  // three and hides the other two.
  while (std::ssize(_tiers) < campaign.TierCount()) {
    CommanderTrailTierBtnItem& button = Instantiate(_tierButton, _tierButton->Object().Parent());
    button.Opened.Bind(this, [this](int tier) {
      // Moving to another tier forgets the battle, so coming back later opens the tier by its
      // progress. Tapping the open tier keeps it.
      if (tier != _tier) _fromBattle.reset();
      OpenTier(tier);
    });
    _tiers.emplace_back(&button);
  }
  for (int i = 0; i < std::ssize(_tiers); ++i) {
    _tiers[i]->SetActive(i < campaign.TierCount());
    _tiers[i]->SetUp(i + 1, campaign);
    _tiers[i]->SetSelected(i + 1 == _tier);
  }
}

void CommanderModeStageSelectWindow::OpenTier(int tier) {
  // Must come first, since ShowTiers, ShowPath, SelectChest and StartPlayAnimator all read _tier.
  _tier = Campaigns().CurrentTier = tier;
  Campaigns().MarkTierSeen(tier);
  ShowTiers();
  ShowPath();
  const PveAllStageData& campaign = Campaigns().AllData;
  const auto opening = campaign.Open(tier, _fromBattle ? &*_fromBattle : nullptr);
  const auto* stage = campaign.Find(tier, opening.stage);
  opening.IsChest() || !stage ? SelectChest() : SelectStage(PveAllStageData::StageData(*stage));
  ScrollTo(opening.anchor);
  // Only remembered here; OnDisabled saves it.
  if (const auto* end = UnseenEnd(); end && end->tier == tier) _seenEnd = end->stageId;
  StartPlayAnimator();
}

void CommanderModeStageSelectWindow::ShowPath() {
  const PveAllStageData& campaign = Campaigns().AllData;
  for (int i = 0; i < std::ssize(_allStage); ++i) {
    // Slot i holds stage i + 1, and slots beyond the stages of the tier are hidden.
    const auto* stage = campaign.Find(_tier, i + 1);
    _allStage[i]->SetActive(stage != nullptr);
    if (stage) _allStage[i]->SetUp(*stage, campaign);
  }
  _fullStarBox->Setup(_tier);
}

void CommanderModeStageSelectWindow::ScrollTo(int anchor) {
  // Maps anchors 0 to 9 onto 0 to 1, so anchor 3 gives 3 / 9, about 0.33.
  _path->SetNormalizedPosition(Axis::Horizontal,
                               static_cast<float>(anchor) / (PveAllStageData::kStagesOfTier - 1));
}

void CommanderModeStageSelectWindow::SelectStage(const PveAllStageData::StageData& stage) {
  // Stages and chest form one choice, so selecting here also clears the chest, and SelectChest
  // clears the stages.
  for (const auto& item : _allStage) item->SetSelected(item->StageData().stageId == stage.stageId);
  _fullStarBox->SetSelect(false);
  _info->SetCurrentSelectStage(stage, Campaigns().AllData);
}

void CommanderModeStageSelectWindow::SelectChest() {
  for (const auto& item : _allStage) item->SetSelected(false);
  _fullStarBox->SetSelect(true);
  _info->ShowChest(_tier);
}

// Replays the player's last progress, once for each stage. What he had played before the program
// started counts as seen.
void CommanderModeStageSelectWindow::StartPlayAnimator() {
  // Comes before the early returns, so an animation from the tier shown before cannot run on over
  // this one.
  Stop("Progress");
  const auto* reached = Campaigns().AllData.CurrentStage();
  const auto* event = Campaigns().GetPveEvent(Campaigns().CommanderId);
  // Only the tier with the furthest stage has progress to replay, and only if that stage has been
  // won.
  if (!reached || !event || reached->tier != _tier || reached->currentStar.value_or(0) == 0) return;
  // The start date is part of the key, so a new run of the event begins without a mark.
  const std::string mark =
      fmt::format("{}_{}_stageUe", App::Env().PublicGUID(), event->startDate.ToString());
  std::vector<UniqueId>& seen = Campaigns().StageAnimatorIds;
  // An empty list with a stored mark means that animations were played in an earlier session. All
  // stages with progress are then taken as seen, except the one just fought. With progress on
  // stages 1 to 4 and a return from stage 4, the first three are added and stage 4 still plays.
  if (seen.empty() && Service<Settings>().HasKey(mark)) {
    for (const auto& [id, stars] : Campaigns().pveInfo.info.stages) {
      if (!_fromBattle || id != _fromBattle->stageId) seen.push_back(id);
    }
  }
  if (std::ranges::count(seen, reached->stageId) == 0) {
    seen.push_back(reached->stageId);
    Service<Settings>().SetInt(mark, 1);
  } else if (!canRepeat) {
    return;
  }
  // The tenth stage has no following slot to light up, so its path leads to the chest instead, and
  // only until the final reward has been seen.
  if (reached->stage < PveAllStageData::kStagesOfTier)
    Start("Progress", SetAddProgressAnimator(reached->stage));
  else if (!Campaigns().hasSeeFinalReward(reached->stageId))
    Start("Progress", SetAddProgressAnimatorSeeFinlBox(reached->stage));
}

Routine CommanderModeStageSelectWindow::SetAddProgressAnimator(int stage) {
  // The stage counts from 1 and the slots from 0: for stage 4 these are slots 3 and 4, which hold
  // stages 4 and 5. The caller keeps the number below 10, so the second slot is within the path.
  const auto &previous = _allStage[stage - 1], &next = _allStage[stage];
  // Both ends are put into their starting look before the wait, so the finished state does not
  // show first.
  previous->InitLinePrevious();
  next->InitLineNext();
  co_await Seconds{lineWaitChangeTime};
  co_await previous->PreviousAnimator(lineHightSpeed);
  co_await next->StartNextAnimator(nextStageSelectTime);
}

// Plays the animation of the path to the chest. Taps are blocked meanwhile.
Routine CommanderModeStageSelectWindow::SetAddProgressAnimatorSeeFinlBox(int stage) {
  _clickMask->SetActive(true);
  // Lifts the mask however the routine ends, also when Stop cuts it short during a wait; otherwise
  // the page would stay blocked. The mask itself may be gone by then, hence the test.
  const ScopeExit unmask([mask = _clickMask] {
    if (mask) mask->SetActive(false);
  });
  // The chest is held in this state while the line runs towards it, and the later Setup gives it
  // its real one.
  _fullStarBox->ControllState(CommanderTrailStageChestItem::PveChestState::NotReceive);
  _allStage[stage - 1]->InitLinePrevious();
  co_await Seconds{lineWaitChangeTime};
  co_await _allStage[stage - 1]->PreviousAnimator(lineHightSpeed);
  co_await Seconds{animatorInitTimeSeeBox};
  _fullStarBox->Setup(_tier);  // The player may have opened it elsewhere.
  // Moves the selection to the chest only after the line has arrived, which also updates the
  // panel.
  SelectChest();
  ui::Animate(_fullStarBox->Object(), "bump");
}
