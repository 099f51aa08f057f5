/*
 * Chooses which stage of the clan war to show and fills the widgets for it. Show picks the stage
 * from the rewards, the war, the sign-up and the clan's participation. The setup methods draw
 * either both clans with ShowWar or the own clan with ShowOwnClan, and hand a text and perhaps a
 * time to ShowState. When that countdown ends, Show picks again, as it does on the events bound in
 * OnCreated.
 */
#include "social/clans/war/clan_war_fighting.h"

#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "core/text/format.h"
#include "data/clans/clan_war_week.h"
#include "data/clans/player_clan_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/clans/badges/clan_badge.h"
#include "social/clans/clan_state.h"
#include "social/clans/war/clan_war_bar.h"
#include "social/clans/war/war_facts.h"
#include "ui/widgets/counters/countdown.h"

REGISTER_COMPONENT(ClanWarFighting);

void ClanWarFighting::OnCreated() {
  for (Event<>* changed :
       {&App::ClanWarUpdated(), &App::ClanWarRewardsUpdated(), &App::ClanWarParticipationUpdated()})
    changed->Bind(this, &ClanWarFighting::Show);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanUpdated.Bind(this, &ClanWarFighting::Show);
  });
}

void ClanWarFighting::Show() {
  if (!App::UserProfile().HasClan()) return;
  // Chests of the last war may wait while the next one runs.
  if (App::HasClanWarRewards() && !IsRunning(*App::ClanWar())) return ClanWarRewardsSetup();
  // Outside the sign-up a known war is drawn, even one that has ended. During the sign-up it gives
  // way to whether the clan takes part.
  if (!App::IsClanWarSignUp()) return App::HasClanWar() ? ClanWarSetup() : ClanWarNotStartSetup();
  App::ClanWarParticipation() ? ClanWarJoinSetup() : ClanWarNotJoinSetup();
}

void ClanWarFighting::ClanWarSetup() {
  if (!App::ClanWar()) return;
  const auto& war = *App::ClanWar();
  const ClanWarScore score(war);
  ShowWar();
  // A running war counts down to its end. A finished one shows its result without a time, and a
  // draw if it was neither won nor lost.
  if (IsRunning(war)) return ShowState(_runningKey, war.endDate);
  ShowState(score.Won() ? _victoryKey : score.Lost() ? _defeatKey : _drawKey, {});
}

void ClanWarFighting::ClanWarRewardsSetup() {
  ShowWar();
  const ClanWarScore score(*App::ClanWar());
  ShowState(score.Won() ? _victoryKey : score.Lost() ? _defeatKey : _drawKey, {});
}

void ClanWarFighting::ClanWarJoinSetup() {
  ShowOwnClan();
  // Counts down to the start of the war. While the dates are unknown, ShowState hides the time.
  ShowState(_joinedKey,
            App::ClanWarDate() ? App::ClanWarDate()->nextClanWarStartingDate : std::nullopt);
}

void ClanWarFighting::ClanWarNotJoinSetup() {
  ShowOwnClan();
  ShowState(_notJoinedKey,
            App::ClanWarDate() ? App::ClanWarDate()->nextClanWarStartingDate : std::nullopt);
}

void ClanWarFighting::ClanWarNotStartSetup() {
  ShowOwnClan();
  // The next sign-up is worked out from the server's time, so this stage does not depend on
  // ClanWarDate().
  ShowState(_notStartedKey, ClanWarWeek::At(App::ServerTime()).nextParticipation);
}

// Needs App::ClanWar() to be set. This method and ShowOwnClan share their widgets, so whatever one
// switches on or off, the other has to switch back.
void ClanWarFighting::ShowWar() {
  const auto& war = *App::ClanWar();
  const ClanWarScore score(war);
  _clanBadge->Setup(OwnBadge(war));
  _clanName->SetText(war.clanName);
  _clanScore->SetText(Format("{0:N0}", score.own));
  _opponentBadge->Setup(OpponentBadge(war));
  _opponentName->SetText(war.opponentName);
  _opponentScore->SetText(Format("{0:N0}", score.other));
  _clanScore->SetActive(true);
  _opponent->SetActive(true);
  _unknownOpponent->SetActive(false);
  _bar->SetActive(true);
  _bar->UpdateStatusBar(score.Share());
  _bar->ShowChests(war);
}

void ClanWarFighting::ShowOwnClan() {
  // The setup methods are public and can be called without Show, so the clan is tested here too
  // before it is dereferenced.
  if (!App::UserProfile().HasClan()) return;
  const PlayerClan& clan = *App::UserProfile().PlayerClan()->Clan;
  _clanBadge->Setup(clan.badgeInfo.value_or(ClanBadgeInfo()));
  _clanName->SetText(clan.name);
  _clanScore->SetActive(false);
  _opponent->SetActive(false);
  _unknownOpponent->SetActive(true);
  _bar->SetActive(false);
}

void ClanWarFighting::ShowState(const LocalizationKey& state, std::optional<DateTime> until) {
  _state->SetText(state.GetLocalized());
  // The date is tested first, so it is dereferenced only if there is one. Without a date, or if
  // StartCountdown returns false, the time is hidden.
  const bool runs =
      until && ui::StartCountdown(_clanWarTime, *until, {.ended = [this] { Show(); }});
  _clanWarTime->SetActive(runs);
}
