#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/gate.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/activity/activity.h"
#include "events/event_state.h"
#include "events/missions/victory_gift.h"
#include "events/victory_gift/step_gift_window.h"
#include "garage/rewards/claims/garage_home_claim_reward_controller.h"
#include "match/start_battle_controller.h"
#include "metagame/records/events/timed_events.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(VictoryGiftWindow);

namespace {

std::string VictoryKey(std::string_view name) {
  return App::UserProfile().PublicId().ToString() + std::string(name);
}

}  // namespace

// While it is open, amounts are written out in full.
void VictoryGiftWindow::OnCreated() {
  StepGiftWindow::OnCreated();
  Service<Utils::AmountDisplay>().isVictoryGiftActive = VictoryGift::IsWindowOpen;
}

// The first time, the gifts appear one by one.
void VictoryGiftWindow::Show() {
  constexpr float kPause = 0.15f;
  StepGiftWindow::Show();
  if (App::Gate("FirstShowVictoryGift").PassOnce()) {
    for (float delay = 0; const Ref<VictoryGiftItem>& item : _items) item->Reveal(delay += kPause);
  } else {
    Shock();
  }
}

void VictoryGiftWindow::Dismiss() {
  StepGiftWindow::Dismiss();
  if (!ClaimsWhenClosed() || !App::IsValid() || !App::ScreenManager() || App::ChangingScene())
    return;
  // After the end, the server takes no more claims.
  const auto& content = App::NoviceRewardContent();
  if (content && App::ServerTime() < content->palyer_novice.endDate) Claim(true);
}

void VictoryGiftWindow::ShowModeSeletScreen() {
  ui::Sounds().PlayBottomBarButtons();
  App::ScreenManager()->Close(this);
  App::Get<StartBattleController>().NextBattle();
}

void VictoryGiftWindow::Shock() {
  if (HasReward()) ui::Animate(*_stepParent, "shake");
}

void VictoryGiftWindow::Refresh() {
  const auto& content = App::NoviceRewardContent();
  if (!content) return;  // Refreshed again after the connect.
  Entered();
  const HandlerResponses::NovicePeriod& period = content->palyer_novice;
  Steps steps;
  for (const auto& condition : App::Activity()._noviceActivity.conditions) {
    steps.push_back({.id = condition.id,
                     .from = steps.empty() ? 0 : steps.back().target,
                     .target = condition.totalKills,
                     .reward = condition.reward,
                     .collected = std::ranges::count(period.rewardCollected, condition.id) > 0});
  }
  const auto& stats = App::UserProfile().Stats();
  ShowSteps(steps, stats.Kills - period.initKill, VictoryKey("VictoryGiftShownKills"),
            "killTask.killGoal", "victoryGift.kills");
  _winsText->SetText(
      LocalizationKey("killTask.wins").GetLocalized(std::max(stats.Wins - period.initWin, 0)));
  CountTo(period.endDate);
}

void VictoryGiftWindow::Claim(bool all) {
  App::Get<GarageHomeClaimRewardController>().TryClaimNoviceReward(all);
}
