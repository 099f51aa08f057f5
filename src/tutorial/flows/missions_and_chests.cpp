// Missions, the tutorial chest, and what came out of it.
#include "app/menus/claim.h"
#include "app/services.h"
#include "app/session.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/missions/main_mission_data.h"
#include "data/missions/new_mission_data.h"
#include "engine/canvas/controls/button.h"
#include "events/missions/window/mission_in_home_item.h"
#include "events/missions/window/missions_window.h"
#include "events/missions/window/new_mission_item.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/chests/slots/chest_slots_window.h"
#include "garage/rewards/items/item_type.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/top_bar/top_bar.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "tutorial/guidance/tutorial_overlay.h"
#include "tutorial/tutorial_controller.h"
#include "tutorial/tutorial_phase.h"
#include "tutorial/tutorial_step_enum.h"
#include "tutorial/windows/hostess_window.h"
#include "ui/build.h"
#include "ui/screen_manager.h"

namespace {

using HandlerResponses::ChestRewards;
using Mission = TutorialStepEnum::MissionTutorial;
// The steps of the tutorial chest. The profile records the last one when the chest is opened.
constexpr int kChestAnnounced = 1, kChestSeen = 2, kChestOpened = 4;

// The mission's reward as if it had come out of a chest.
ChestRewards AsChest(const MainMissionData& mission) {
  // Currencies and points are copied as they are, while cards, ammunition, customs and energy are
  // turned into ids, the form in which a chest from the server lists them.
  const LocalAnnex& reward = mission.Reward();
  ChestRewards chest{.softCurrency = reward.softCurrency,
                     .hardCurrency = reward.hardCurrency,
                     .techTreePoints = reward.techTreePoints,
                     .chestId = mission.GetChestDataId()};
  // The amount is assigned, not added: if a card were listed twice, with 3 and then 5, the chest
  // would show 5.
  for (const auto& entry : reward.powerUpCards) chest.cards[IdOf(entry.data)] = entry.amount;
  for (const auto& entry : reward.ammos)
    chest.specialPrizes.ammo.push_back({IdOf(entry.data), entry.amount});
  // Patterns and decals share one list in the chest, each with its duration in whole hours. The
  // fraction is dropped, so a day and a half plus thirty minutes, 36.5 hours, becomes 36, and
  // anything under an hour becomes 0.
  for (const auto* customs : {&reward.patterns, &reward.decals}) {
    for (const Def<TankCustomsData>& custom : *customs)
      chest.specialPrizes.patternDecal.push_back(
          {IdOf(custom), TruncateToInt(custom->Duration().TotalHours())});
  }
  for (const auto& energy : reward.unlimitedEnergies)
    chest.specialPrizes.unlimitedEnergy.push_back(IdOf(energy));
  return chest;
}

}  // namespace

// Gives up at once when another tutorial is running, instead of queueing behind it. The
// announcement and the hand on the button have separate records, so an interrupted player
// continues with the one still missing.
Routine TutorialController::TalkAboutDailyMissions() {
  if (isTutorialRunning() || GarageHomeTutorialRunning()) co_return;
  co_await HomeIsReady();
  co_await WaitWhile(
      [this] { return App::ScreenManager()->HasWindowSchedule() || _buildFattoryTutorialRunning; });
  if (!Done(Type::Missions, Mission::UnlockMissionTip_1)) {
    // The mask goes up before the announcement and comes down in its callback, so the two calls
    // belong together. A change that skips the callback would leave the mask over the garage.
    SetTutorialMaskPanel(true, kMask);
    co_await Announce(UnlockType::Task, [this] {
      Record(Type::Missions, Mission::UnlockMissionTip_1);
      SetTutorialMaskPanel(false, kMask);
    });
  }
  if (Done(Type::Missions, Mission::ClickMission_2)) co_return;
  co_await Seconds{kWindowDelay};
  co_await WaitUntil([this] { return CanPoint(GuideTip::_missionButtonHandTip); });
  Point(GuideTip::_missionButtonHandTip);
  // Recorded when the hand appears, not when the button is tapped, so the hint is not repeated for
  // a player who ignores it.
  Record(Type::Missions, Mission::ClickMission_2);
  ui::Get<AssistantController>()->Init(true);
}

// Leads first to a waiting reward, if there is one, and then to the row for upgrading a tank. Only
// the second part is recorded, so a player who leaves during the first starts again from the top.
Routine TutorialController::MissionsTutorialAtMissionScreen() {
  if (Done(Type::Missions, Mission::ViewMission)) co_return;
  co_await Seconds{kWindowDelay};
  // What waits to be collected comes before what is to be done.
  const SceneObject* reward = LookOf(GuideTip::_missionRewardHandTip).control.Find();
  // A control that exists but is hidden means there is nothing to collect.
  if (reward && reward->ActiveInHierarchy()) {
    co_await TapThrough(GuideTip::_missionRewardHandTip);
    co_await Seconds{kWindowDelay};
  }
  const Ref<NewMissionItem> row =
      ui::Get<MissionsWindow>()->GetMissionItem(NewMissionType::NEWUPGRADETANK);
  // Without such a row nothing is recorded, and the lesson stays open until a visit on which the
  // mission is listed.
  if (!row) co_return;
  // The record precedes the wait for the tap, so leaving the screen with the hand still showing
  // does not bring the lesson back.
  Record(Type::Missions, Mission::ViewMission);
  row->SetTutorial(true);
  co_await TapAway(ui::FindPart(row->Object(), "_handTip"), false);
}

// Takes itself off the button, so it answers one click. The flag is set even if the button can no
// longer be found.
void TutorialController::GarageHomeMissionClick() {
  if (SceneObject* missions = LookOf(GuideTip::_missionButtonHandTip).control.Find())
    missions->GetComponent<Button>()->Clicked.Remove(this,
                                                     &TutorialController::GarageHomeMissionClick);
  _tutorialTime = true;
}

// The claim outlasts this flow, so that leaving the garage meanwhile loses nothing. If the server
// does not pay, the dialogue and the claim come again at the next visit.
Routine TutorialController::ShowMainMissionsRewardTask() {
  using Answer = std::shared_ptr<HandlerResponses::MainMissionResult>;
  // The same id is used to ask about a running claim and to make a new one. Were they to differ, a
  // second visit could start the dialogue while the first claim was still under way.
  const std::string claim = "main mission";
  co_await WaitWhile([claim] { return App::IsClaiming(claim); });
  if (!_mainMissionData) co_return;
  co_await Say(TutorialPhase::MainMissionsReward, 0);
  // The member is read again because it may have changed during the dialogue. From here on the
  // callbacks work with their own copy, so clearing the member does not affect a claim already
  // made.
  const Def<MainMissionData> mission = _mainMissionData;
  if (!mission) co_return;
  App::Claim<Answer>(
      this, {.id = claim,
             .request =
                 [mission] {
                   return App::GetMetagameHandlerClient().ClaimMainMission(mission->UniqueId());
                 },
             .pay =
                 [mission](const Answer& answer) {
                   // Pays the mission's own reward together with the chests the server adds in its
                   // answer.
                   App::UserProfile().ApplyEmailAnnex(mission->Reward(),
                                                      answer->rewards.chestRewards, false, false,
                                                      "ClainMainMissionReward");
                 },
             .reveal =
                 [mission](const Answer& answer) {
                   // The mission's reward becomes the first chest and the server's chests follow
                   // it. With two from the server the list holds three, and index 0 is the
                   // mission.
                   std::vector<ChestRewards> chests{AsChest(*mission)};
                   std::ranges::copy(answer->rewards.chestRewards, std::back_inserter(chests));
                   const auto view = ui::Get<ChestOpeningView>();
                   view->ShowChestView(mission->GetChestData(), true, false);
                   // Must come before the next call, which moves the list away and leaves nothing
                   // to read at its front.
                   view->ShowRewards(chests.front(), 0);
                   view->SetMultipleChests(std::move(chests));
                 }});
}

// Runs after exactly one battle and while the chest is unopened. It announces the slots, points at
// the chest, then waits for it to be opened and clears up after itself. The steps are recorded as
// 1, 4, 2, so their numbers do not give their order.
Routine TutorialController::ChestTutorial() {
  if (Battles() != 1 || !HasTutorialChest() || Done(Type::TutorialChestRewars, kChestOpened))
    co_return;
  if (!Done(Type::TutorialChestRewars, kChestAnnounced)) {
    SetTutorialMaskPanel(true, kMask);
    // Puts the slots into their tutorial look; the callback of the announcement turns it off
    // again.
    ui::Get<ChestSlotsWindow>()->ChestTutorialSetSlotUI(true);
    co_await HomeIsReady();
    co_await Announce(UnlockType::Chest, [] {
      ui::Get<ChestSlotsWindow>()->ChestTutorialSetSlotUI(false);
      Record(Type::TutorialChestRewars, kChestAnnounced);
    });
  }
  if (Done(Type::TutorialChestRewars, kChestSeen)) co_return;
  // Set here as well because a player who already had the announcement skips the block above and
  // arrives without a mask.
  SetTutorialMaskPanel(true, kMask);
  co_await Seconds{kWindowDelay};
  LiftAndPoint(GuideTip::_supplyButtonTapToCheck);
  Point(GuideTip::_supplyButtonFlashAndHighlight);
  // The opening is recorded outside this flow. Until then the tips and the mask stay up, and
  // everything below undoes what was set above.
  co_await WaitUntil([] { return Done(Type::TutorialChestRewars, kChestOpened); });
  Unpoint(GuideTip::_supplyButtonTapToCheck);
  Unpoint(GuideTip::_supplyButtonFlashAndHighlight);
  SetTutorialMaskPanel(false, kMask);
  UnblockAllButtons();
  Record(Type::TutorialChestRewars, kChestSeen);
}

// The counterpart of ChestTutorial on the opening screen: it waits for the same record, and then
// gives the player the back button and a hint.
Routine TutorialController::ChestTutorialScreen() {
  co_await WaitUntil([] { return Done(Type::TutorialChestRewars, kChestOpened); });
  if (Battles() != 1) co_return;
  co_await NextFrame{};
  ui::Get<TopBar>()->ShowBackButton(true);
  Point(GuideTip::_ChestOpeningTutorial);
}

// Holds the screen under masks while the popup plays, then raises the currency cards, lifts the
// masks and lets the hostess explain. ResourcesTutorialReset is bound to the closing of the popup,
// early enough to run even if the player closes it before the talk.
Routine TutorialController::ResourcesTutorial() {
  if (!EnableResourcesTutorial()) co_return;
  SetVoluntaryTutorialMaskPanel(true, kMask);
  SetVoluntaryTutorialTopMaskPanel(true);
  App::UserProfile().SetTutorialChestOpening(false);
  co_await PhysicsStep{};
  const auto popup = ui::Get<ObtainItemPopupView>();
  popup->EventOnCloseTransitionFinished.Bind(this, &TutorialController::ResourcesTutorialReset);
  SetHostessWindowTop();
  // Either sign is enough: the popup is not animating, or none of its animations is still playing.
  co_await WaitUntil([popup] { return !popup->PlayAnim() || popup->PlayingAniNum() == 0; });
  co_await Seconds{2.1f};

  std::vector<Ref<ObtainCardRewardItem>> cards;
  // A currency that was not among the rewards has no card and is passed over. With soft currency
  // alone, one card is raised and later highlighted.
  for (const ItemType type : {ItemType::SoftCurrency, ItemType::HardCurrency}) {
    ObtainCardRewardItem* card = popup->GetObtainCardRewardItemAtItemType(type);
    if (!card) continue;
    cards.emplace_back(card);
    SetSingleObjectTop(card->Object(), 65);
  }
  SetVoluntaryTutorialMaskPanel(false, kMask);
  SetVoluntaryTutorialTopMaskPanel(false);
  // The hostess has no screen of her own here, so `Back` would close the popup below her.
  const auto hostess = ui::Get<HostessWindow>();
  hostess->Setup(TutorialPhase::Painting, 0);
  hostess->SetupCloseCallback([hostess] { hostess->Dismiss(); });
  hostess->Show();
  Record(Type::Resources, TutorialStepEnum::ResourcesStep::Dialog);
  for (const auto& card : cards)
    if (card) card->ShowHightEffect();
}

Routine TutorialController::AdsTutorial() {
  co_await HomeIsReady();
  co_await WaitUntil(
      [this] { return App::ScreenManager()->WindowsCount() < 1 && !GarageHomeTutorialRunning(); });
  // Checked after the waits, so a step recorded in the meantime still keeps the hand away.
  if (Done(Type::WatchAd, 2)) co_return;
  Point(GuideTip::_adsButtonHandTip);
  Record(Type::WatchAd, 2);
}
