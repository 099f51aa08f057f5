/*
 * Runs the celebration of a new rank, a new level or both, with the popup doing the display.
 * `Setup` must come before `Show`, which reads what it has stored. Notifications are locked from
 * `Show` until the window is disabled, and only a finished rank celebration updates the last score
 * and the prompts.
 */
#include "social/ranks/player_rank_up_window.h"

#include "app/menu_flags.h"
#include "app/services.h"
#include "app/session.h"
#include "data/progress/rank_data.h"
#include "engine/world/component_class.h"
#include "garage/top_bar/top_bar.h"
#include "profile/local_profile.h"
#include "social/ranks/promotion/major_rankup_popup.h"
#include "social/ranks/promotion/rank_up_popup_rewards_controller.h"
#include "ui/garage_audio.h"
#include "ui/messages/notifications_controller.h"
#include "ui/screen_manager.h"
#include "ui/screens/keys.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(PlayerRankUpWindow);

void PlayerRankUpWindow::Wire(Wiring& w) {
  w.On(_majorRankUpPopup->Closed, [this] {
    // After a rank with a level still to come, the window stays open for the second celebration.
    if (!_majorRankUpPopup->LaterLevelUp) App::ScreenManager()->Close(this);
  });
}

void PlayerRankUpWindow::Setup(bool rank, bool level) {
  _levelOnly = !rank;
  _majorRankUpPopup->LaterLevelUp = rank && level;
}

void PlayerRankUpWindow::Show() {
  Window::Show();
  ui::Get<NotificationsController>()->SetLocked(true);  // Toasts would cover the button.
  // The flag is used up here, so a later `Show` without `Setup` celebrates a rank. A level alone
  // leaves `_celebrated` unset and skips the clean-up in `OnDisabled`.
  if (std::exchange(_levelOnly, false)) return _majorRankUpPopup->InitLevelUp();
  _celebrated = true;
  _majorRankUpPopup->Init();
  const Def<RankData> rank = App::UserProfile().Rank();
  if (rank && rank->IsMajorRank()) ui::Sounds().PlayChestOpeningSpecialCardAnimation();
}

void PlayerRankUpWindow::OnDisabled() {
  Window::OnDisabled();
  if (const auto toasts = ui::Find<NotificationsController>()) toasts->SetLocked(false);
  // If the whole garage is being closed, the window itself is still active, and the celebration is
  // not finished.
  if (ActiveSelf() || !std::exchange(_celebrated, false)) return;
  // Reached once per rank celebration, since the test above clears the flag. While the window is
  // still active the flag isn't touched, so the work remains to be done.
  if (const Ref<TopBar> bar = ui::Find<TopBar>()) bar->StartRankSliderAnim();
  App::LastScore() = App::UserProfile().Stats().Score;
  App::SetTriggerRankUpgradePrompt(false);
  RankUpPopupRewardsController::ForgetFirstRanks();
}
