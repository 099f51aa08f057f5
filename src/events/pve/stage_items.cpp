/*
 * Draws a campaign's tier buttons, stage points and tier chest from the player's progress, and
 * raises events when they are tapped. A stage's SetUp stores its final look. For a replay, the
 * InitLine methods put back an earlier look and the two animators return to the stored one, so
 * SetUp has to run before them. The chest derives its state from the stars and the claim record,
 * and is drawn again when a claim is announced.
 */
#include "events/pve/stage_items.h"

#include "app/overlays.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/world/component_class.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/commanders/cells/stars.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CommanderTrailTierBtnItem);
REGISTER_COMPONENT(CommanderTrailStageItem);
REGISTER_COMPONENT(CommanderTrailStageChestItem);

namespace {

// The stretch is timed as eight pieces, so at 0.25 seconds a piece it takes 2 seconds to fill.
constexpr int kLinePieces = 8;

void Toast(const char* key) { App::ShowMessage(LocalizationKey(key).GetLocalized()); }

// True only between earning the last needed star and claiming, so the alert on the tier's button
// goes away once the chest is taken.
bool HasChest(const PveAllStageData& campaign, int tier) {
  return campaign.Stars(tier) >= PveAllStageData::kStarsOfTier &&
         !App::CommanderReplicaManager().IsClaimTierReward(tier);
}

}  // namespace

// ---- A tier.

void CommanderTrailTierBtnItem::Wire(Wiring& w) {
  w.OwnClick([this] {
    // A locked tier answers with a message and never raises Opened, so listeners only get tiers
    // that were open at the last SetUp.
    if (_state == BtnState::Lock) return Toast("campaign.tierLocked");
    ui::Sounds().PlayBottomBarButtons();
    Opened.Raise(int{_tier});
  });
}

void CommanderTrailTierBtnItem::SetUp(int tier, const PveAllStageData& campaign) {
  _tier = tier;
  const bool locked = campaign.IsTierLocked(tier);
  // Keeps an existing selection through a refresh while the tier is open. A tier that was locked
  // or not yet set up becomes UnSelect, and a tier that is locked now loses its selection.
  if (locked || _state != BtnState::Select) _state = locked ? BtnState::Lock : BtnState::UnSelect;
  _selectObj->SetActive(_state == BtnState::Select);
  _unlockObj->SetActive(locked);
  _title->SetText(LocalizationKey("campaign.tier").GetLocalized(tier));
  // The total follows the tier's real number of stages: 7 stars in a tier of 5 stages reads
  // "7/15".
  _starNum->SetText(fmt::format("{}/{}", campaign.Stars(tier), 3 * campaign.StageCount(tier)));
  _alert->Show(HasChest(campaign, tier) || App::CommanderReplicaManager().IsTierNew(tier));
}

void CommanderTrailTierBtnItem::SetSelected(bool selected) {
  // Selection can't overwrite Lock; only SetUp takes a tier out of that state.
  if (_state == BtnState::Lock) return;
  _state = selected ? BtnState::Select : BtnState::UnSelect;
  _selectObj->SetActive(selected);
}

// ---- A stage.

void CommanderTrailStageItem::Wire(Wiring& w) {
  w.OwnClick([this] {
    ui::Sounds().PlaySelectTank();
    Chosen.Raise(*this);
  });
}

void CommanderTrailStageItem::SetUp(const PveAllStageData::StageData& stage,
                                    const PveAllStageData& campaign) {
  using enum PveAllStageData::StageState;
  _stage = stage;
  const auto state = campaign.StateOf(stage);
  const int stars = stage.currentStar.value_or(0);
  const bool isOpen = state == Enable || state == FullStar;
  _title->SetText(fmt::format("{}-{}", stage.tier, stage.stage));
  _stars->SetupStarInfo(stars, 3);
  _isOpen = isOpen;
  // The path from the last stage leads to the chest. It is lit only when the player has all stars
  // of the tier.
  _leadsOn = stars > 0 && (stage.stage < PveAllStageData::kStagesOfTier ||
                           campaign.Stars(stage.tier) >= PveAllStageData::kStarsOfTier);
  ShowLooks(isOpen);
  // A fill still running from an earlier replay would go on changing the amount that is set next.
  KillTweens(*_hightLine);
  _hightLine->SetFillAmount(_leadsOn ? 1 : 0);
}

void CommanderTrailStageItem::ShowLooks(bool isOpen) {
  const bool isWon = _stage.currentStar.value_or(0) > 0;
  // A win is tested first, so a won stage is gold whatever its state. Without a win, an open stage
  // is green and a closed one steel.
  _point->SetColor(isWon ? ui::Theme::kGold : isOpen ? ui::Theme::kGreen : ui::Theme::kSteel);
  lockBattle->SetActive(!isOpen);
  notBattle->SetActive(isOpen && !isWon);
}

void CommanderTrailStageItem::SetSelected(bool selected) {
  _selected = selected;
  selectGo->SetActive(selected);
}

// Changes only what is seen. _selected and _leadsOn keep their values, and PreviousAnimator needs
// them to end in the right look.
void CommanderTrailStageItem::InitLinePrevious() {
  _hightLine->SetFillAmount(0);
  selectGo->SetActive(true);
}

// Hides the open look without touching _isOpen, which StartNextAnimator reads to bring it back.
void CommanderTrailStageItem::InitLineNext() {
  ShowLooks(false);
  selectGo->SetActive(false);
}

Routine CommanderTrailStageItem::PreviousAnimator(float pieceSeconds) {
  const float seconds = kLinePieces * pieceSeconds;
  _stars->StampLastStar();
  if (_leadsOn) TweenFill(*_hightLine, 1, seconds);
  // The wait is the same when _leadsOn is false and nothing fills, so whoever awaits this routine
  // gets a steady rhythm.
  co_await Seconds{seconds};
  selectGo->SetActive(_selected);
}

Routine CommanderTrailStageItem::StartNextAnimator(float selectSeconds) {
  selectGo->SetActive(true);
  co_await Seconds{selectSeconds};
  // The player may have selected another stage meanwhile.
  selectGo->SetActive(_selected);
  // The stored flag decides, so a stage that is really locked still looks locked after the
  // animation.
  ShowLooks(_isOpen);
  ui::Animate(_point->Object(), "stamp");
}

// ---- The chest.

void CommanderTrailStageChestItem::Wire(Wiring& w) {
  // Chosen is raised before the claim is tried, so a tap selects the chest even when it can't be
  // taken yet.
  w.OwnClick([this] {
    Chosen.Raise();
    ReceiveChest();
  });
}

void CommanderTrailStageChestItem::OnCreated() {
  // The claim's result arrives through this event, and Refresh then moves the chest to Received.
  App::CommanderReplicaManager().CommanderReplicaClaimTierChestEvent.Bind(
      this, &CommanderTrailStageChestItem::Refresh);
}

void CommanderTrailStageChestItem::Setup(int tier) {
  _tier = tier;
  _rewardContent->SetupChest(tier);
  Refresh();
}

// The claim record is tested before the stars, because a claimed chest still has all its stars and
// would otherwise look ready again.
void CommanderTrailStageChestItem::Refresh() {
  using enum PveChestState;
  const CommanderReplicaManager& campaigns = App::CommanderReplicaManager();
  const int stars = campaigns.AllData.Stars(_tier);
  _stars->SetText(fmt::format("{}/{}", stars, PveAllStageData::kStarsOfTier));
  ControllState(campaigns.IsClaimTierReward(_tier)       ? Received
                : stars >= PveAllStageData::kStarsOfTier ? CanReceive
                                                         : NotReceive);
}

// A state forced from outside also steers taps, since ReceiveChest reads currState. It lasts until
// the next Refresh works the state out again.
void CommanderTrailStageChestItem::ControllState(PveChestState state) {
  using enum PveChestState;
  currState = state;
  _chest->SetSprite(currState == Received ? "sprites/chests/gold_open" : "sprites/chests/gold");
  _note->SetText(LocalizationKey(currState == Received     ? "campaign.chestTaken"
                                 : currState == CanReceive ? "campaign.chestReady"
                                                           : "campaign.chest")
                     .GetLocalized());
  _shine->SetActive(currState == CanReceive);
  _receivedChestGo->SetActive(currState == Received);
  _rewardContent->SetActive(currState != Received);
}

void CommanderTrailStageChestItem::SetSelect(bool selected) { _select->SetActive(selected); }

// Does nothing for a chest already received. A claim doesn't change currState here; that waits for
// the claim event.
void CommanderTrailStageChestItem::ReceiveChest() {
  if (currState == PveChestState::NotReceive) Toast("campaign.chestNeeds");
  if (currState == PveChestState::CanReceive) App::CommanderReplicaManager().ClaimTier(_tier);
}
