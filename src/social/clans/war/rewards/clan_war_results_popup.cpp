/*
 * Shows how the war ended and hands over the chests won in it. ShowClanWarResultsScreen opens the
 * screen only if rewards wait. Show then fills in the scores and the chests and starts AnimateBar,
 * which fills the bar, reveals the chests on the way and offers the claim button last.
 * ClaimRewards sends the request, books the answer's chests in the profile and passes the same
 * chests to the opening view.
 */
#include "social/clans/war/rewards/clan_war_results_popup.h"

#include "app/catalogue.h"
#include "app/managers.h"
#include "app/menus/claim.h"
#include "app/requests/chests.h"
#include "app/requests/clans.h"
#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/clans.h"
#include "core/text/format.h"
#include "data/chests/chest_data.h"
#include "data/clans/clan_war_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/chests/opening/show_multiple_chests_view_controller.h"
#include "profile/local_profile.h"
#include "social/clans/clan_state.h"
#include "social/clans/clan_war_strips.h"
#include "social/clans/war/clan_war_bar.h"
#include "social/clans/war/rewards/clan_war_chest_details.h"
#include "social/clans/war/war_facts.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanWarResultsPopUp);

void App::ShowClanWarResultsScreen() {
  if (HasClanWarRewards()) ScreenManager()->ShowScreen(Screens::ClanWarResultsScreen);
}

void ClanWarResultsPopUp::Wire(Wiring& w) {
  w.Click(_claimButton, &ClanWarResultsPopUp::ClaimRewards);
}

void ClanWarResultsPopUp::Show() {
  Window::Show();
  if (!App::ClanWar()) return;
  const auto& war = *App::ClanWar();
  const ClanWarScore score(war);
  // Chests that wait during a running war, or beside a war that brings none, belong to an earlier
  // one, so the scores of this war must not pass for their result.
  const bool isNextWar = IsRunning(war) || !BringsChests(war);
  // Only a loss is told apart here, so a draw is shown as a victory.
  _victory->SetActive(!isNextWar && !score.Lost());
  _defeat->SetActive(!isNextWar && score.Lost());
  _over->SetActive(isNextWar);
  for (const Ref<SceneObject>& part : _result) part->SetActive(!isNextWar);
  _clanScore->SetText(Format("{0:N0}", score.own));
  _opponentScore->SetText(Format("{0:N0}", score.other));
  // The sign is always written: 12 becomes "+12" and 0 becomes "+0".
  _medals->SetText(fmt::format("{:+}", war.clanDeltaMedals));
  const auto* tier = ReachedTier(war);
  const auto& rewards = App::ClanWarRewards();
  // The layout limits what is shown: five chests in a layout with three places give 3, and missing
  // rewards give 0.
  const int won = rewards ? static_cast<int>(std::min(rewards->chests.size(), _chests.size())) : 0;
  for (int i = 0; i < won; ++i)
    _chests[i]->Setup(App::Chests().Get(rewards->chests[i]), tier ? tier->level : 0);
  _statusBar->ShowChests(war);
  // The chests have to be set up by now, because the routine only switches them on and off.
  Start(AnimateBar(score.Share(), won));
}

Routine ClanWarResultsPopUp::AnimateBar(float target, int chests) {
  constexpr float kSeconds = 1.5f, kPause = 0.2f;
  for (const auto& chest : _chests) chest->SetActive(false);
  _claimButton->SetActive(false);
  _statusBar->UpdateStatusBar(0);
  for (float elapsed = 0; elapsed < kSeconds; elapsed += Time::DeltaTime()) {
    // The bar starts and ends slowly: after a quarter of the time it has 0.0625 * 2.5, about 16%
    // of the target, and after half of the time 50%.
    const float t = elapsed / kSeconds, share = target * t * t * (3 - 2 * t);
    _statusBar->UpdateStatusBar(share);
    // A chest appears when the bar passes its mark. The index is checked first, since there may be
    // more chests than marks; those without a mark appear in the first frame.
    for (int i = 0; i < chests; ++i)
      if (i >= std::ssize(ClanWarBar::kChestShares) || share > ClanWarBar::kChestShares[i])
        _chests[i]->SetActive(true);
    co_await NextFrame{};
  }
  // The last frame of the loop falls short of the full time, so the exact target is set here. Won
  // chests whose marks lie beyond the target also appear only now.
  _statusBar->UpdateStatusBar(target);
  for (int i = 0; i < chests; ++i) _chests[i]->SetActive(true);
  co_await Seconds{kPause};
  _claimButton->SetActive(true);
}

void ClanWarResultsPopUp::ClaimRewards() {
  using Answer = std::shared_ptr<HandlerResponses::Clans::ClanWarRewards>;
  App::Claim<Answer>(this,
                     {.id = "clan war rewards",
                      .button = _claimButton,
                      .request = [] { return App::ClaimClanWarRewards(); },
                      .pay =
                          [](const Answer& answer) {
                            Analytics::ClaimClanWarRewards();
                            // The chests are booked from the server's answer and not from the list
                            // that Show has displayed.
                            for (const auto& chest : answer->rewards)
                              App::UserProfile().Reward(chest, "ClaimClanWarResultsReward");
                            // Patterns and decals from the chests are in the server's inventory.
                            if (!answer->rewards.empty()) App::GetInventory();
                            // The claimed rewards are dropped from the session, and Show counts
                            // missing rewards as no chests.
                            App::SetClanWarRewards(nullptr);
                          },
                      .reveal =
                          [this](const Answer& answer) {
                            // The button goes away before the chests open, so the same rewards
                            // cannot be claimed again from here.
                            _claimButton->SetActive(false);
                            if (answer->rewards.empty()) return Back();
                            App::Get<ShowMultipleChestsViewController>().ShowRewardsChestsOpening(
                                answer->rewards, true);
                          }});
}
