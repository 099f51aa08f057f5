/*
 * Shows the running round of the kill task and offers its pack once all steps are collected. Each
 * Refresh builds the steps from the event's rules, counts progress from the event's starting
 * values, and passes both to the base class, which draws the tiles. What each bar showed is kept
 * in the settings, so the next refresh moves it on from there. Tapping the pack or leaving the
 * window runs TryShowPopup, which opens an offer only for a finished round.
 */
#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "app/shared/small_reports.h"
#include "commerce/offers/popups/customs_offer_popup.h"
#include "commerce/offers/popups/full_level_tank_popup.h"
#include "data/activity/kill_task.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/rewards/annexes.h"
#include "data/tanks/tank_data.h"
#include "engine/storage/settings.h"
#include "events/event_state.h"
#include "events/victory_gift/step_gift_window.h"
#include "garage/modes/mode_select_window.h"
#include "garage/rewards/claims/garage_home_claim_reward_controller.h"
#include "garage/troop/troop_screens.h"
#include "platform/environment/app_environment.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(KillTaskWindow);

namespace {

using HandlerResponses::Metagame::OfferItemType;

constexpr const char* kRoundTitles[] = {"killTask.round1", "killTask.round2", "killTask.round3"};

// What the bar of one step last showed.
struct UEJsonData {
  // The record is stored as JSON, one for each step. Progress is a share from 0 to 1 of the way
  // between the previous step's target and this one's.
  UniqueId eventId;
  int id = 0;
  float startProgres = 0, endProgres = 0;
  bool receive = false, isGift = false;
  FIELDS(eventId, id, startProgres, endProgres, receive, isGift)
};

std::string ShownKey(UniqueId round) {
  // The suffix keeps this key apart from the one that the right panel's button builds from the
  // same two ids to remember that a round has opened.
  return fmt::format("{}_{}_UEDATA", App::Env().PublicGUID(), round.ToString());
}

// Returns what was shown of each step, and stores what is shown from now on.
std::vector<int> UpdateShown(UniqueId round, const std::vector<VictoryGiftItem::Step>& steps,
                             int done) {
  Settings& settings = Service<Settings>();
  const std::string key = ShownKey(round);
  // Settings that can't be parsed count as an empty list, so the bars then start from the
  // beginning of their steps.
  const Json stored = Json::Parse(settings.GetString(key, "[]")).value_or(Json());
  auto records = FromJson<std::vector<UEJsonData>>(stored).value_or(std::vector<UEJsonData>());
  std::vector<int> shown;
  for (const VictoryGiftItem::Step& step : steps) {
    auto record = std::ranges::find(records, step.id, &UEJsonData::id);
    if (record == records.end()) record = records.insert(record, {.eventId = round, .id = step.id});
    // At least 1, because the share below is divided by it and two steps may have the same target.
    const auto way = static_cast<float>(std::max(step.target - step.from, 1));
    // For a step from 10 to 20 with a stored share of 0.2, the bar last showed 10 + 0.2 * 10 = 12.
    // If 15 are done now, 0.5 is stored for the next time. This must be read before endProgres is
    // overwritten.
    shown.push_back(step.from + RoundToInt(record->endProgres * way));
    record->startProgres = record->endProgres;
    record->endProgres = Clamp01(static_cast<float>(done - step.from) / way);
    record->receive = !step.collected && done >= step.target;
  }
  settings.SetString(key, WriteJson(records).ToString());
  return shown;
}

// Null without an event, and also for an event without rules. A result that isn't null therefore
// proves that KillTaskData() may be dereferenced, and the methods below rely on it.
const KillTask::Rules* RunningRules() {
  const KillTask::Event* event = App::KillTaskData();
  return event ? KillTask::RulesOf(event->eid) : nullptr;
}

}  // namespace

LocalizationKey KillTaskWindow::TitleOf(int round) {
  // Rounds past the last title keep it: round 5 is clamped to index 2.
  return kRoundTitles[std::clamp<int>(round, 0, std::size(kRoundTitles) - 1)];
}

void KillTaskWindow::Wire(Wiring& w) {
  StepGiftWindow::Wire(w);
  // The pack's tile raises one of these two events, depending on whether it has a tank. With a
  // tank, the offer takes precedence, and the tank's page opens only while there is nothing to
  // offer.
  w.On(_packItem->ClaimTapped, [](int) { TryShowPopup(); });
  w.On(_packItem->TankTapped, [this](const Def<TankData>& tank) {
    if (!TryShowPopup()) GotoTank(tank);
  });
  w.Click(_gotoTankGarageButton, &KillTaskWindow::ShowTankGarageScreen);
}

void KillTaskWindow::OnCreated() {
  StepGiftWindow::OnCreated();
  // A connect clears the events for a moment. Afterwards the task may be gone.
  App::EventContentUpdated().Bind(this, [this] {
    // Refresh merely returns when the rules are gone, so this handler is what closes a window that
    // has lost its task.
    if (ActiveInHierarchy() && !Dismissing() && App::EventContent() && !RunningRules())
      App::ScreenManager()->Close(this);
  });
}

// Opens the mode selection with team battles selected. In the first round of the task, a hand
// points at them.
void KillTaskWindow::ShowModeSeletScreen() {
  const KillTask::Event* event = App::KillTaskData();
  const auto modes = ui::Get<ModeSelectWindow>();
  if (event && App::GetRound(event->eid) == 0) modes->SetKillTaskBattle(true);
  modes->SetSaveModeIndex(modes->GetModeItemData(ModeCardType::TeamDeathmacth_Individual));
  ui::Sounds().PlayBottomBarButtons();
  App::ScreenManager()->Close(this);
  App::ScreenManager()->ShowScreen(Screens::SelectionMode);
}

void KillTaskWindow::ShowTankGarageScreen() {
  ui::Sounds().PlayBottomBarButtons();
  App::ScreenManager()->Close(this);
  App::ShowTankStore();
}

void KillTaskWindow::Show() {
  StepGiftWindow::Show();
  Entered();
  // The base class has already refreshed by now, which does nothing without rules. Analytics is
  // told only of a window that stays open.
  if (!RunningRules()) return App::ScreenManager()->Close(this);
  App::KillTaskAnalytics(false);
}

void KillTaskWindow::Dismiss() {
  StepGiftWindow::Dismiss();
  // The popup needs both the session and the screen manager, and either may be gone when the
  // window is dismissed.
  if (App::IsValid() && App::ScreenManager()) TryShowPopup();
}

void KillTaskWindow::Refresh() {
  const KillTask::Event* event = App::KillTaskData();
  const KillTask::Rules* rules = RunningRules();
  if (!rules) return;
  const bool countsWins = rules->enableType == OfferItemType::totalWins;
  Steps steps;
  for (const KillTask::Step& condition : rules->conditions) {
    // Targets are running totals, so each step starts where the one before ends: targets of 5, 10
    // and 20 give bars of 0 to 5, 5 to 10 and 10 to 20.
    steps.push_back({.id = condition.id,
                     .from = steps.empty() ? 0 : steps.back().target,
                     .target = countsWins ? condition.totalWins : condition.totalKills,
                     .reward = Utils::ConvertLocalAnnex(condition.reward),
                     .collected = KillTask::IsCollected(*event, condition)});
  }
  const auto& stats = App::UserProfile().Stats();
  // The statistics cover the player's whole history. With 130 wins now and 120 at the start of the
  // event, 10 count.
  const int done =
      countsWins ? stats.Wins - event->info.initWin : stats.Kills - event->info.initKill;
  ShowSteps(steps, done, UpdateShown(event->eid, steps, done),
            countsWins ? "killTask.wins" : "killTask.killGoal",
            countsWins ? "killTask.wins" : "killTask.kills");
  _titleText->SetText(TitleOf(App::GetRound(event->eid)).GetLocalized());
  _descriptionText->SetText(
      LocalizationKey(countsWins ? "killTask.aboutWins" : "killTask.aboutKills").GetLocalized());
  _gotoTankGarageButton->SetActive(App::GetRound(event->eid) == 0);
  // Has to follow ShowSteps, which turns the battle button on again whenever no reward waits.
  if (std::ranges::all_of(steps, &VictoryGiftItem::Step::collected)) HideBattleButton();
  CountTo(event->info.endDate);
  ShowPack();
}

// Dereferences event and rules unchecked, so it may only be called after Refresh has found the
// rules.
void KillTaskWindow::ShowPack() {
  const KillTask::Event& event = *App::KillTaskData();
  const KillTask::Rules& rules = *RunningRules();
  const Def<PackItemData> pack = App::Packs().Get(rules.packId);
  _packItem->SetActive(pack != nullptr);
  // ShowSteps may just have added new tiles under the same parent, so the pack is moved to the end
  // again.
  _packItem->Object().SetSiblingIndex(_stepParent->ChildCount() - 1);
  const bool open = std::ranges::all_of(rules.conditions, [&](const KillTask::Step& step) {
    return KillTask::IsCollected(event, step);
  });
  const auto factory = pack ? pack->FirstFactory<TankFactoryData>() : nullptr;
  const Def<TankData> tank = factory ? factory->Info()._tankData : nullptr;
  // The offer stays a secret until its popup opens. Only a tank is shown ahead.
  _packItem->SetupPack(LocalizationKey("killTask.mystery").GetLocalized(),
                       tank ? tank->Thumbnail() : "sprites/packs/bundle3", open, tank);
}

// The claim takes no step, so tapping one tile and pressing the collect button start the same
// thing.
void KillTaskWindow::Claim(bool) {
  App::Get<GarageHomeClaimRewardController>().TryClaimKillReward();
}

bool KillTaskWindow::HasNewTip(UniqueId round) {
  return App::GetRound(round) == 0 && !FullLevelTankPopup::Showed();
}

// Gives false without opening anything if no rules run, the catalogue lacks the pack, or a step is
// still uncollected. A pack with a tank opens the full-level tank popup, any other the customs
// offer.
bool KillTaskWindow::TryShowPopup() {
  const KillTask::Event* event = App::KillTaskData();
  const KillTask::Rules* rules = RunningRules();
  if (!rules || !App::Packs().Get(rules->packId)) return false;
  for (const KillTask::Step& step : rules->conditions)
    if (!KillTask::IsCollected(*event, step)) return false;
  const Def<PackItemData> pack = App::Packs().Get(rules->packId);
  if (pack->FirstFactory<TankFactoryData>()) {
    const auto popup = ui::Get<FullLevelTankPopup>();
    popup->Setup(pack, event->info.endDate);
    App::ScreenManager()->AppendNewWindow(popup);
    // Only the tank popup is recorded as shown, and HasNewTip reads that record.
    FullLevelTankPopup::SaveShowed();
  } else {
    const auto popup = ui::Get<CustomsOfferPopup>();
    popup->Setup(pack, event->info.endDate);
    App::ScreenManager()->AppendNewWindow(popup);
  }
  return true;
}
