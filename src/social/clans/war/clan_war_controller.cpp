#include "social/clans/war/clan_war_controller.h"

#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/requests/clans.h"
#include "app/services.h"
#include "app/session.h"
#include "profile/local_profile.h"
#include "social/clans/clan_state.h"
#include "social/clans/war/war_facts.h"

LIVES_WITH_GARAGE(ClanWarController);

void ClanWarController::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanChanged.Bind(this, &ClanWarController::Refresh);
    Refresh();
  });
  App::ClanWarUpdated().Bind(this, &ClanWarController::OnClanWarUpdated);
  Start(WatchDates());
}

void ClanWarController::Refresh() {
  UpdateClanWar();
  CheckClanWarRewards();
}

void ClanWarController::UpdateClanWar() {
  _war.Stop();
  _war = Start(GetClanWar());
}

void ClanWarController::CheckClanWarRewards() {
  _rewards.Stop();
  _rewards = Start(CheckRewards());
}

void ClanWarController::UpdateContributions() {
  const auto& war = App::ClanWar();
  _score = {war->clanScore, war->opponentScore};
  Start(UpdateClanContributions(war->clanId));
  Start(UpdateClanContributions(war->opponentId));
}

// The end of a war brings the rewards, and a new score comes from the contributions of members.
void ClanWarController::OnClanWarUpdated() {
  const auto& war = App::ClanWar();
  if (!war) return;
  if (std::pair(war->clanScore, war->opponentScore) != _score) UpdateContributions();
  if (IsRunning(*war) || war->id == _ended) return;
  _ended = war->id;
  CheckClanWarRewards();
}

Routine ClanWarController::GetClanWar() {
  const UniqueId clan = App::UserProfile().ClanId();
  if (clan.IsEmpty()) {
    App::SetClanWar(nullptr);
    co_return;
  }
  const auto request = co_await App::GetCurrentClanWar(clan);
  if (request->IsFaulted()) co_return;
  _score = {-1, -1};  // The members may have changed, even if the score has not.
  App::SetClanWar(request->Result());
}

Routine ClanWarController::UpdateClanContributions(UniqueId clanId) {
  const auto answer = (co_await App::GetClanWarContributions(clanId))->ResultOr(nullptr);
  if (!answer) co_return;
  App::ClanWarContributionsMap all = App::ClanWarContributionsDict();
  all[clanId] = *answer;
  App::SetClanWarContributionsDict(std::move(all));
}

Routine ClanWarController::CheckRewards() {
  if (App::UserProfile().ClanId().IsEmpty()) {
    App::SetClanWarRewards(nullptr);
    co_return;
  }
  const auto request = co_await App::GetClanWarRewards();
  if (!request->IsFaulted()) App::SetClanWarRewards(request->Result());
}

// Normally a push announces the next war. If it was lost, the client reconnects to get the new
// dates. If they are still old, it tries again after longer and longer pauses.
Routine ClanWarController::WatchDates() {
  constexpr double kLook = 30, kFirstPause = 60;
  DateTime missed, nextTry;
  double pause = kFirstPause;
  for (;;) {
    co_await Seconds{kLook};
    const auto& dates = App::ClanWarDate();
    if (!dates || !dates->nextClanWarStartingDate || !App::UserProfile().HasClan()) continue;
    const DateTime start = *dates->nextClanWarStartingDate, now = App::ServerTime();
    if (start.AddSeconds(kLook) > now) continue;
    if (std::exchange(missed, start) != start) {
      pause = kFirstPause;
      nextTry = now;
    }
    if (now < nextTry) continue;
    nextTry = now.AddSeconds(pause);
    pause *= 2;
    App::ResyncServer();
  }
}
