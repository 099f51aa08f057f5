// The tech tree, a troop of several tanks, and the stand that has to be built for the second one.
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tech_tree.h"
#include "engine/canvas/controls/button.h"
#include "events/event_state.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/cameras/unlock_camera.h"
#include "garage/garage_controllers.h"
#include "garage/rewards/claims/garage_home_claim_reward_controller.h"
#include "garage/tech_tree/tech_tree_utils.h"
#include "garage/tech_tree/tech_tree_window.h"
#include "garage/troop/tank_slot_build_factory_manager.h"
#include "profile/local_profile.h"
#include "tutorial/guidance/tutorial_overlay.h"
#include "tutorial/tutorial_controller.h"
#include "tutorial/tutorial_phase.h"
#include "tutorial/tutorial_step_enum.h"
#include "ui/build.h"
#include "ui/screen_manager.h"

namespace {

using Tech = TutorialStepEnum::TechTreeStep;
using Equip = TutorialStepEnum::EquipTankStep;
// Both lists are indexed by slot, so slot 0 takes the first tip and slot 2 the third. Their order
// must follow that of the slots.
constexpr std::array kPlayTips{GuideTip::_troopLetPlayAtGarageOne,
                               GuideTip::_troopLetPlayAtGarageTwo,
                               GuideTip::_troopLetPlayAtGarageThree};
constexpr std::array kSlotTips{GuideTip::_troopEditorSlotHandTipOne,
                               GuideTip::_troopEditorSlotHandTipTwo,
                               GuideTip::_troopEditorSlotHandTipThree};

// The button is a part inside the slot, not on the control itself. The result is null if the slot,
// the part or the component is missing.
Button* ButtonOfSlot(GuideTip tip) {
  SceneObject* slot = LookOf(tip).control.Find();
  SceneObject* button = slot ? ui::FindPart(*slot, "button") : nullptr;
  return button ? button->GetComponent<Button>() : nullptr;
}

UnlockCamera* FindUnlockCamera() {
  const auto* garage = App::GarageControllers();
  return garage ? garage->MainCamera().GetComponent<UnlockCamera>() : nullptr;
}

}  // namespace

Routine TutorialController::TechTreeTutorialAtGarage() {
  co_await HomeIsReady();
  // The start condition is not evaluated until the novice rewards have been loaded.
  co_await WaitUntil([] { return App::NoviceRewardContent() != nullptr; });
  if (!CanStartTechTreeTutorial()) co_return;
  co_await GarageSettled();
  co_await Announce(UnlockType::Tech, [] { Record(Type::TechTree, Tech::UnlockFunction); });
}

// Two taps are taught, first the tech points and then the purchase. Each step is recorded before
// its tap is awaited, so leaving the page does not repeat it.
Routine TutorialController::ResearchTechTutorial() {
  co_await WaitUntil([] {
    const auto page = ui::Find<TechTreeWindow>();
    return page && page->Active() && !page->Appearing();
  });
  if (!Done(Type::TechTree, Tech::ClickTechPoints)) {
    Record(Type::TechTree, Tech::ClickTechPoints);
    co_await TapThrough(GuideTip::_techTreeAtTechStoreStep1HandTip);
  }
  if (Done(Type::TechTree, Tech::ClickBuyTech)) co_return;
  // A node still to be gained has to be selected before the hand points at the purchase.
  TechTreeWindowSelectNode();
  Record(Type::TechTree, Tech::ClickBuyTech);
  co_await TapThrough(GuideTip::_techTreeAtTechStoreStep2HandTip);
}

void TutorialController::TechTreeWindowSelectNode() {
  const auto page = ui::Get<TechTreeWindow>();
  const auto& tank = page->SelectTank();
  if (!tank) return;
  using TechTreeUtils::NodeState;
  // Takes the first node in the tree's order that has a skill and is neither done nor equipped. If
  // the first is done, the second has no skill and the third is open, the third is selected. When
  // nothing is left, the selection stays as it was.
  for (const TechTreeNode* node : tank->Data()->TechTreeInfo().AllNodes()) {
    if (!node->Skill()) continue;
    const auto state = TechTreeUtils::GetState(tank, *node);
    if (state != NodeState::Done && state != NodeState::Equipped) return page->SelectNode(*node);
  }
}

Routine TutorialController::TankTroopTutorialAtGarage() {
  if (!HasEquipTankStep1()) co_return;
  SetTutorialMaskPanel(true, kMask);
  co_await HomeIsReady();
  const auto& tanks = App::UserProfile().EquippedTanks();
  // Stops at the shorter of the two lists: with two places in the troop, slots 0 and 1 are looked
  // at and the third tip is unused.
  for (int slot = 0; slot < std::ssize(kPlayTips) && slot < std::ssize(tanks); ++slot) {
    // Skips slots that hold a tank and slots that are not unlocked, so the hand goes to the first
    // place that can really be filled.
    if (tanks[slot] ||
        TankSlotBuildFactoryManager::GetTankSlotStatus(slot) != TankSlotStatus::Unlocked)
      continue;
    LiftAndPoint(kPlayTips[slot]);
    if (Button* button = ButtonOfSlot(kPlayTips[slot]))
      button->Clicked.Bind(this, &TutorialController::OpenTroopEditor);
    // The flow ends with the mask still up and the hand above it. The line after the loop takes
    // the mask down when no slot was suitable.
    co_return;
  }
  SetTutorialMaskPanel(false, kMask);
}

void TutorialController::OpenTroopEditor() {
  // The handler is not told which slot was tapped, so it is removed from all three.
  for (const GuideTip tip : kPlayTips) {
    if (Button* button = ButtonOfSlot(tip))
      button->Clicked.Remove(this, &TutorialController::OpenTroopEditor);
  }
  Record(Type::EquipTank, Equip::OpenTroopWindow);
}

Routine TutorialController::TankTroopScreenTutorial() {
  // A negative index means that no slot can take a tank. The hint is then skipped, and the flow
  // goes on to the one for saving.
  if (const int slot = GetCanEquipSlotIndex(); HasEquipTankStep2() && slot >= 0) {
    for (const GuideTip tip : kSlotTips) Unpoint(tip);
    Point(kSlotTips.at(slot));
    Record(Type::EquipTank, Equip::Equip);
  }
  if (Done(Type::EquipTank, Equip::Save)) co_return;
  // Saving makes sense only with a second tank in the troop, so the hand waits until the count
  // reaches 2.
  co_await WaitUntil([] { return App::UserProfile().EquippedTankCount() > 1; });
  for (const GuideTip tip : kSlotTips) Unpoint(tip);
  Point(GuideTip::_troopEditorsSaveHandTip);
  Record(Type::EquipTank, Equip::Save);
}

Routine TutorialController::FormationTipTutorial() {
  co_await HomeIsReady();
  co_await Seconds{kWindowDelay};
  if (Done(Type::Formation, TutorialStepEnum::FormationStep::Formation)) co_return;
  ui::Get<GarageBottonBar>()->SetFormation(true);
  // One hand at a time: this one gives way, and comes again at the next visit.
  co_await WaitUntil([] {
    // The overlay may not exist yet, which counts as no tip being shown.
    const auto overlay = ui::Find<TutorialOverlay>();
    return overlay && overlay->IsHomeTipShown();
  });
  ui::Get<GarageBottonBar>()->SetFormation(false);
}

// Leads the player to the stand for the second tank, slot 1, by camera, dialogue and hand. If the
// slot cannot be unlocked, it only brings back a camera that an earlier run sent there. The flags
// on the controller outlast the routine, so a repeated run picks up where the last one stopped.
Routine TutorialController::BuildFactoryAtGarage() {
  co_await HomeIsReady();
  // Equipping a tank, a change to the slot and a novice reward being received all go first. Having
  // no claim controller counts as receiving nothing.
  co_await WaitUntil([this] {
    const auto* claims = App::Find<GarageHomeClaimRewardController>();
    return !App::ScreenManager()->HasWindowSchedule() && !HasEquipTankStep1() &&
           !TankSlotBuildFactoryManager::IsChanging(1) &&
           !(claims && claims->ReceivingNoviceReward());
  });
  UnlockCamera* camera = FindUnlockCamera();
  if (!camera) co_return;
  if (!CanUnlockSlot(1)) {
    // The flag says that the camera stands at the slot. If it does not, there is nothing to bring
    // back.
    if (!changeCamera) co_return;
    co_await Seconds{0.8f};
    camera = FindUnlockCamera();
    camera->BackUnlockTank();
    // The flags are cleared on arrival, not at the start of the way back. Flows that wait for the
    // building lesson, such as VictoryGiftTutorialAtGarage, are thus held until the camera is
    // home.
    camera->ArriveTarget.BindOnce(this,
                                  [this] { _buildFattoryTutorialRunning = changeCamera = false; });
    co_return;
  }

  SetTutorialMaskPanel(true, kMask);
  // Once the dialogue has been reached, later runs skip the camera and the talk and go straight to
  // the hand.
  if (!_buildFactoryStep1) {
    _buildFattoryTutorialRunning = true;
    if (!changeCamera) {
      co_await Seconds{kWindowDelay};
      // Looked up again after the pause, during which the garage may have changed.
      camera = FindUnlockCamera();
      camera->GotoUnlockTank("Left");
      camera->ArriveTarget.BindOnce(this, [this] { changeCamera = true; });
    }
    // Passes at once if the camera was already there; otherwise the handler above sets the flag on
    // arrival.
    co_await WaitUntil([this] { return changeCamera; });
    co_await Seconds{kWindowDelay};
    _buildFactoryStep1 = true;
    co_await Say(TutorialPhase::BuildFactory, 0);
  }
  _buildFactoryStep2 = true;
  co_await Seconds{kWindowDelay};
  // The camera's tour has hidden the slots.
  ui::Get<GarageBottonBar>()->ShowTankStateUI(true);
  LiftAndPoint(GuideTip::_buildFactoryHandTip);
}

Routine TutorialController::BuildFactoryAtUnlockTankSlotPupup() {
  SetTutorialMaskPanel(true, kMask);
  co_await Seconds{kWindowDelay};
  // With both flags cleared, a player who turns back without building gets the dialogue again on
  // the next run of BuildFactoryAtGarage.
  _buildFactoryStep1 = _buildFactoryStep2 = false;
  LiftAndPoint(GuideTip::_buildFactoryConfirmHandTip);
}
