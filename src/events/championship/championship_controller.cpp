/*
 * Keeps the player's championship data fresh and queues the popups that follow from it. OnCreated
 * subscribes to the manager and requests the list; its events then drive the timers and the popup
 * checks, which run again when the garage's home screen is shown. Entries are refreshed by a
 * repeating timer and by a single one aimed at the next stage. Repeated checks do not repeat
 * popups, because a stored setting or a flag in memory remembers what has been dealt with.
 */
#include "events/championship/championship_controller.h"

#include "app/clock.h"
#include "app/push_events.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "core/analytics/events/user_properties.h"
#include "engine/fields/mapping.h"
#include "engine/storage/settings.h"
#include "events/bounty_war/bounty_war_results.h"
#include "events/championship/championship_data.h"
#include "events/championship/popups/championship_final_ranking_popup.h"
#include "events/championship/popups/championship_round_popups.h"
#include "garage/home/garage_home.h"
#include "platform/remote_config/remote_config.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(ChampionshipController);

namespace {

using GameScreen::WindowPriority;

// All in seconds. The first paces the requests for the list and the entry, and the others delay
// queued popups.
constexpr float kEntryInterval = 45, kPopupDelay = 0.8f, kFinalRoundDelay = 1.5f;

// The part of a pushed message that ChampionshipUpdated reads. The optional field keeps a missing
// number apart from a zero.
struct LiveFigures {
  UniqueId championshipId;
  int costPool = 0;
  std::optional<int> signUpNumber;
  FIELDS(championshipId, costPool, signUpNumber)
};

constexpr ChampionshipManager::Kind kKinds[] = {ChampionshipManager::Kind::Championship,
                                                ChampionshipManager::Kind::BountyWar};

// The time until the next stage of any championship that the player has joined; nothing if all have
// ended. One second is added, because the client's clock may be slightly ahead of the server's.
std::optional<TimeSpan> TimeToNextStage() {
  std::optional<TimeSpan> next;
  for (const auto kind : kKinds) {
    const auto entry = App::ChampionshipManager().SignedEntry(kind);
    if (!entry) continue;
    for (const DateTime date :
         {entry->championship->round2.startDate, entry->round.endDate, entry->round.limitDate}) {
      const TimeSpan left = date.AddSeconds(1) - App::ServerTime();
      // Dates that have passed give no positive time and are skipped. At 12:00:00, with dates of
      // 11:50:00, 12:05:00 and 12:10:00, the result is 5 minutes and 1 second.
      if (left > TimeSpan::Zero() && (!next || left < *next)) next = left;
    }
  }
  return next;
}

}  // namespace

ChampionshipController::Config ChampionshipController::GetConfig() {
  return ZRV::Modules::RemoteConfig::Get<Config>("Championships");
}

void ChampionshipController::OnCreated() {
  ChampionshipManager& championships = App::ChampionshipManager();
  championships.ChampionshipsRefreshed.Bind(this, &ChampionshipController::RefreshedChampionship);
  championships.ChampionshipEntryRefreshed.Bind(this, &ChampionshipController::AwaitNextStage);
  championships.ChampionshipRankingRefreshed.Bind(this, &ChampionshipController::RefreshedRanking);
  App::ChampionshipUpdated().Bind(this, &ChampionshipController::ChampionshipUpdated);
  App::WebPayUpdated().Bind(this, [this] { WebPayUpdated(); });
  // Requested after the handlers are bound, so that the answer cannot arrive unheard.
  championships.RefreshChampionships();
  Start(FollowList());
}

// A client that has slept over midnight asks when it wakes up, and one whose request has failed
// asks again.
Routine ChampionshipController::FollowList() {
  for (;;) {
    co_await Seconds{1};
    // Checked every second, which costs no request while the list is current or the connection is
    // down.
    if (!App::ChampionshipManager().IsListOutdated() || !App::IsMetagameConnected()) continue;
    App::ChampionshipManager().RefreshChampionships();
    // Gives the request time to be answered. If the list is still outdated, the next attempt comes
    // about 46 seconds after this one: this wait and the second at the top of the loop.
    co_await Seconds{kEntryInterval};
  }
}

void ChampionshipController::OnStart() {
  App::ScreenManager()->ShowScreenEvent.Bind(this, [this] {
    // The event is raised for other screens too, and the checks belong to the home screen.
    if (App::ScreenManager()->IsActiveScreen(Screens::GarageHome)) OnGarageHomeShown();
  });
}

void ChampionshipController::OnDestroyed() { LeaveChampionship(); }

void ChampionshipController::OnGarageHomeShown() {
  RefreshedChampionship();
  RefreshedRanking();
}

// Refreshes as soon as the next stage begins, because an open page would otherwise wait for the
// next regular refresh.
void ChampionshipController::AwaitNextStage() {
  // Removes the old timer first, so that at most one is pending, and none if no stage is left. The
  // refresh it starts leads back here through ChampionshipEntryRefreshed, which sets the timer for
  // the stage after that.
  CancelInvoke("NextStage");
  if (const auto left = TimeToNextStage())
    Invoke("NextStage", static_cast<float>(left->TotalSeconds()),
           [] { App::ChampionshipManager().RefreshChampionshipEntry(); });
}

void ChampionshipController::RefreshedChampionship() {
  AwaitNextStage();
  RefreshEntry();
  ShowFinalRoundPopupFirstTime(Kind::Championship);
  ShowFinalRoundPopupFirstTime(Kind::BountyWar);
}

void ChampionshipController::RefreshedRanking() {
  ShowFinalRankingPopup();
  ShowBountyWarFinalRankingPopup();
}

void ChampionshipController::RefreshEntry() {
  ChampionshipManager& championships = App::ChampionshipManager();
  if (championships.HasActiveBountyWarChampionship()) JoinChampionship();
  // Must come before the early return: this stops the polling when no championship is active, and
  // otherwise keeps a second repeating timer from being added to the first.
  CancelInvoke("UpdateChampionshipEntry");
  if (!championships.HasActiveChampionship() && !championships.HasActiveBountyWarChampionship())
    return;
  // The repeating timer first fires after 45 seconds, so the entry is requested at once here.
  championships.RefreshChampionshipEntry();
  InvokeRepeating("UpdateChampionshipEntry", kEntryInterval, kEntryInterval,
                  [] { App::ChampionshipManager().RefreshChampionshipEntry(); });
}

void ChampionshipController::JoinChampionship() { App::ChampionshipManager().JoinChampionship(); }

void ChampionshipController::LeaveChampionship() {
  // On destruction the app may already be shutting down, so its validity is tested before the
  // connection is asked for.
  if (App::IsValid() && App::IsMetagameConnected()) App::ChampionshipManager().LeaveChampionship();
}

void ChampionshipController::ChampionshipUpdated(const Json& message) {
  const Json& action = message["action"];
  if (!action.IsObject()) return;
  // A message that cannot be read as figures is dropped, and the next regular refresh brings the
  // values instead.
  if (const auto figures = FromJson<LiveFigures>(action))
    App::ChampionshipManager().UpdateChampionshipById(
        {figures->championshipId, figures->costPool, figures->signUpNumber});
}

// The player has paid in the web's store for the first time.
void ChampionshipController::WebPayUpdated() {
  User::LocalProfile& player = App::UserProfile();
  // Keeps the dates of the first payment from being overwritten by later ones, and the analytics
  // event from being sent twice.
  if (player.Paying()) return;
  player.SetPaying(true);
  Analytics::SendTotalFirstPayTimeThinkingLogEvent();
  player.BecamePayingUser();
  player.SetFirstPackRechargeTime(App::ServerTime());
  player.SetFirstOrderTime(App::ServerTime());
  player.SetFirstPayTime(App::ServerTime());
  // Comes last, when the profile already counts the player as paying.
  App::RemoteOffersManager().RefreshOffers();
}

// Once for each player and championship. A popup that was queued but never shown comes again.
void ChampionshipController::ShowFinalRoundPopupFirstTime(Kind kind) {
  const auto entry = App::ChampionshipManager().SignedEntry(kind);
  if (!entry) return;
  // Both popups below share this key, so once either has been presented, neither comes again for
  // this player and championship.
  const std::string key = fmt::format("{}-{}-DisqualifyPopupAlreadyShown",
                                      App::UserProfile().PublicId(), entry->championship->id);
  if (Service<Settings>().HasKey(key)) return;
  // The key is copied into the callback, which runs after this method has returned.
  const auto presented = [key](auto&) {
    Service<Settings>().SetString(key, "true");
    Service<Settings>().Save();
  };
  const bool isWar = kind == Kind::BountyWar;
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  // Disqualification is tested first, so a disqualified player is not invited to the final round.
  // The other popup needs a second round that has not finished.
  if (entry->PlayerDisqualified()) {
    const Ref<ChampionshipDisqualifiedPopup> popup =
        isWar ? Ref(BountyWarDisqualifiedPopup.Get()) : ui::Get<ChampionshipDisqualifiedPopup>();
    popup->Setup(*entry);
    screens.EnqueueWindow(popup, WindowPriority::Low, presented, kPopupDelay);
  } else if (entry->round.type == ChampionshipRoundType::Round2 && !entry->round.Finished()) {
    const Ref<ChampionshipFinalRoundPopup> popup =
        isWar ? Ref(BountyWarFinalRoundPopup.Get()) : ui::Get<ChampionshipFinalRoundPopup>();
    popup->Setup(*entry);
    screens.EnqueueWindow(popup, WindowPriority::ChampionshipPromotion, presented,
                          kFinalRoundDelay);
  }
}

// The same window may still be queued. Without removing it, it would open again after the prize has
// been claimed.
void ChampionshipController::OpenFinalRanking(Kind kind) {
  // Both branches are converted to the base window's Ref, because a conditional expression needs
  // one common type.
  const Ref<GameScreen::Window> ranking =
      kind == Kind::BountyWar ? Ref<GameScreen::Window>(ui::Get<BountyWarFinalRankingWindow>())
                              : Ref<GameScreen::Window>(ui::Get<ChampionshipFinalRankingPopup>());
  App::ScreenManager()->DequeueWindow(ranking);
  App::ScreenManager()->AppendWindow(ranking);
}

bool ChampionshipController::HasEnded(Kind kind) const {
  const auto entry = App::ChampionshipManager().Entry(kind);
  // The results of round 1 do not count as an end, since round 2 still follows.
  return entry && entry->round.type == ChampionshipRoundType::Round2 &&
         entry->Phase() == ChampionshipPhase::Results;
}

void ChampionshipController::ShowFinalRankingPopup() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  // The ended championship, the unclaimed prizes and the cached ranking can become available at
  // different times. A call that comes too early changes nothing, and a later refresh tries again.
  if (_finalRankingShown || !EndChampionship() || !championships.PlayerHasPrizesToClaim() ||
      !championships.IsRankingDataCached())
    return;
  // Set when the popup is queued, not when it is presented, so that further refreshes do not queue
  // it again. It is kept in memory, so a new controller may show the popup once more while prizes
  // are unclaimed.
  _finalRankingShown = true;
  App::ScreenManager()->EnqueueWindow(ui::Get<ChampionshipFinalRankingPopup>(),
                                      WindowPriority::ChampionshipFinalRanking, {}, kPopupDelay);
}

void ChampionshipController::ShowBountyWarFinalRankingPopup() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  // The war has a flag of its own, so its ranking can be queued even if the championship's has
  // been, and the reverse.
  if (_bountyWarFinalRankingShown || !EndBountyWar() ||
      !championships.BountyWarPlayerHasPrizesToClaim() ||
      !championships.IsBountyWarRankingDataCached())
    return;
  _bountyWarFinalRankingShown = true;
  App::ScreenManager()->EnqueueWindow(ui::Get<BountyWarFinalRankingWindow>(),
                                      WindowPriority::ChampionshipFinalRanking, {}, kPopupDelay);
}
