/*
 * Fills three strips of the top bar: the clan's war, the sign-up for the next one and the rewards
 * that wait. Each has a static Enabled that asks the session, binds its Setup to the events that
 * can change it, and opens its panel of the TopBar at a click. Setup returns early while its strip
 * is not enabled, so the old content stays until there is something new to show. The war strip
 * also updates itself when its countdown ends.
 */
#include "social/clans/war/strips/war_strips.h"

#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "core/text/format.h"
#include "data/clans/player_clan_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/top_bar/top_bar.h"
#include "profile/local_profile.h"
#include "social/clans/badges/clan_badge.h"
#include "social/clans/clan_state.h"
#include "social/clans/war/clan_war_bar.h"
#include "social/clans/war/war_facts.h"
#include "ui/screens/keys.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanWarTopBarController);
REGISTER_COMPONENT(ClanWarJoinTopBarController);
REGISTER_COMPONENT(ClanWarRewardsTopBarController);

bool ClanWarTopBarController::Enabled() { return App::HasClanWar(); }
bool ClanWarJoinTopBarController::Enabled() { return App::IsClanWarSignUp(); }
bool ClanWarRewardsTopBarController::Enabled() { return App::HasClanWarRewards(); }

// The clan's share of the score for the bar, or 0 without a war.
float ClanWarTopBarController::GetWarPercentageResult() {
  return App::HasClanWar() ? ClanWarScore(*App::ClanWar()).Share() : 0;
}

void ClanWarTopBarController::Wire(Wiring& w) {
  w.OwnClick([] { ui::Get<TopBar>()->ShowClanWarPanel(); });
}

void ClanWarTopBarController::OnCreated() {
  App::ClanWarUpdated().Bind(this, &ClanWarTopBarController::Setup);
}

void ClanWarTopBarController::UpdateStatusBar(float greenPercent) {
  _bar->UpdateStatusBar(greenPercent);
}

void ClanWarTopBarController::Setup() {
  // The war is dereferenced below, so this check has to stay first.
  if (!Enabled()) return;
  const auto& war = *App::ClanWar();
  const ClanWarScore score(war);
  _ownName->SetText(war.clanName);
  _opponentName->SetText(war.opponentName);
  _clanScore->SetText(Format("{0:N0}", score.own));
  _opponentScore->SetText(Format("{0:N0}", score.other));
  // The scores are filled in even when the layout hides them.
  _clanScore->SetActive(_showScores);
  _opponentScore->SetActive(_showScores);
  _clanMedals->SetText(Format("{0:N0}", war.clanMedals));
  _opponentMedals->SetText(Format("{0:N0}", war.opponentMedals));
  _ownBadge->Setup(OwnBadge(war));
  _opponentBadge->Setup(OpponentBadge(war));
  // At equal scores neither side has lost or won, so both marks of the leader are shown.
  _clanLeads->SetActive(!score.Lost());
  _opponentLeads->SetActive(!score.Won());
  UpdateStatusBar(GetWarPercentageResult());
  _bar->ShowChests(war);
  ShowTimeOrResult();
}

// Kept apart from Setup because the countdown calls it again at its end, to replace the time with
// the result without filling in the rest.
void ClanWarTopBarController::ShowTimeOrResult() {
  // The war may be gone by the time the countdown calls back, so it is checked again here.
  if (!Enabled()) return;
  const auto& war = *App::ClanWar();
  const ClanWarScore score(war);
  // The end date is read only for a running war. The three results need a war that is over, so
  // they never show beside the time.
  const bool runs = IsRunning(war);
  if (runs)
    ui::StartCountdown(_remainingTime, *war.endDate, {.ended = [this] { ShowTimeOrResult(); }});
  _warEnding->SetActive(runs);
  _victory->SetActive(!runs && score.Won());
  _defeat->SetActive(!runs && score.Lost());
  _draw->SetActive(!runs && score.own == score.other);
}

void ClanWarJoinTopBarController::Wire(Wiring& w) {
  w.OwnClick([] { ui::Get<TopBar>()->ShowJoinClanWarPanel(); });
}

void ClanWarJoinTopBarController::OnCreated() {
  // The strip depends on the war, on the sign-up and on the clan itself. The first two are events
  // of the session, while the third belongs to the profile and is bound through FollowProfile.
  for (Event<>* changed : {&App::ClanWarUpdated(), &App::ClanWarParticipationUpdated()})
    changed->Bind(this, &ClanWarJoinTopBarController::Setup);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanUpdated.Bind(this, &ClanWarJoinTopBarController::Setup);
  });
}

void ClanWarJoinTopBarController::Setup() {
  if (!Enabled()) return;
  const auto& war = App::ClanWar();
  // A war without a clan name counts as no last war, and its result stays hidden.
  const bool hasLastWar = war && !war->clanName.empty();
  _lastWar->SetActive(hasLastWar);
  if (hasLastWar) {
    const ClanWarScore score(*war);
    _victory->SetActive(score.Won());
    _defeat->SetActive(score.Lost());
    _draw->SetActive(score.own == score.other);
  }
  const PlayerClan& clan = *App::UserProfile().PlayerClan()->Clan;
  _ownBadge->Setup(clan.badgeInfo.value_or(ClanBadgeInfo()));
  _ownName->SetText(clan.name);
  const bool takesPart = App::ClanWarParticipation();
  const auto& start = App::ClanWarDate()->nextClanWarStartingDate;
  // The strip is hidden when the countdown has ended, until the server sends the new war.
  const bool runs =
      start && ui::StartCountdown(_startingTime, *start, {.ended = [this] { SetActive(false); }});
  // Without a starting date no countdown is started, and the icon stays hidden. It also needs a
  // clan that takes part; otherwise the note about not having joined is shown.
  _startingTimeIcon->SetActive(runs && takesPart);
  _notJoined->SetActive(!takesPart);
}

void ClanWarRewardsTopBarController::Wire(Wiring& w) {
  w.OwnClick([] { ui::Get<TopBar>()->ShowClanWarResults(); });
}

void ClanWarRewardsTopBarController::OnCreated() {
  App::ClanWarRewardsUpdated().Bind(this, &ClanWarRewardsTopBarController::Setup);
}

void ClanWarRewardsTopBarController::Setup() {
  if (!Enabled()) return;
  // The next war may be on already, and then its score tells nothing of the last one.
  const auto& war = *App::ClanWar();
  // A draw counts as won here, since this strip has no panel for it, unlike the two above.
  const bool won = !IsRunning(war) && !ClanWarScore(war).Lost();
  _victory->SetActive(won);
  _defeat->SetActive(!won);
}
