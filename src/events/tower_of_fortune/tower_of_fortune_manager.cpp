/*
 * Keeps the client's picture of the tower in step with the server. Metadata is fetched by one
 * routine at a time, which also loads the event's templates when the windows have to be built
 * anew. The four requests of a run share one path: the answer replaces the stored run, its costs
 * or rewards are booked, and the event is raised last, so listeners find the new state in place. A
 * run may end by a play or by a request to finish, and both ways lead to the same booking of
 * rewards.
 */
#include "events/tower_of_fortune/tower_of_fortune_manager.h"

#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/menus/claim.h"
#include "app/menus/follow_profile.h"
#include "app/scenes.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/commerce/tower.h"
#include "core/assets/asset_manager.h"
#include "core/tasks/routine_task.h"
#include "data/missions/main_mission_data.h"
#include "engine/base/log.h"
#include "events/missions/missions_manager.h"
#include "events/passport/passport_util.h"
#include "events/tower_of_fortune/tower_rewards.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(TowerOfFortuneManager);
REFRESH_AFTER_SYNC(TowerOfFortune, App::RefreshTowerOfFortuneMetadata);

namespace {

// Logs only if there is an exception; a request that merely brought no record stays silent.
void WarnOf(const Framework::Task<>& request) {
  if (const Fault& fault = request.Exception())
    Log::Warning("A request of the tower of fortune has failed: {}", fault.Message());
}

// The client's idea of the server's time may be a little ahead.
DateTime Today() { return App::ServerTime().AddSeconds(-10).Date(); }

// The balance stops at zero if the client's count was behind: with 30 gems and a cost of 50 it
// becomes 0, while analytics still gets -50.
void TakeGems(int cost, std::string_view reason) {
  Analytics::ChangeCurrencyAnalytics(Currency::Hard, -cost, reason);
  User::LocalProfile& profile = App::UserProfile();
  profile.SetHardCurrency(std::max(profile.HardCurrency() - cost, 0));
}

}  // namespace

void App::RefreshTowerOfFortuneMetadata() {
  Log::Info("Refreshing tower of fortune metadata");
  TowerOfFortuneManager().RefreshMetadata();
}

// If ending a run has failed, the server may still have ended it, which gives points for the battle
// pass.
void TowerOfFortuneManager::OnCreated() {
  TowerOfFortuneFailedToFinish.Bind(this, PassportUtil::UpadteMilitaryMeritByTowerOfFortune);
  // Who becomes a VIP has more free climbs at once.
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.VipStatusChanged.Bind(this, [this](bool isVip) {
      if (isVip && _metadata) RefreshMetadataTemp();
    });
  });
  Start(FollowDays());
}

// A new day brings free climbs, and the home tells of them. It may begin during a battle. A climb
// goes on over midnight, and its window fetches the metadata when the prizes have been presented.
Routine TowerOfFortuneManager::FollowDays() {
  for (;;) {
    co_await Seconds{1};
    // Without metadata nothing is asked, so after a failed fetch this loop rests until something
    // else has brought the metadata back.
    if (_metadata && !_metadata->isThereSomeTofActive && _metadataDay != Today() &&
        App::State() == App::AppState::Menus && App::IsMetagameConnected())
      RefreshMetadataTemp();
  }
}

// ---- The metadata ----

void TowerOfFortuneManager::RefreshMetadata() { Refresh(true); }
void TowerOfFortuneManager::RefreshMetadataTemp() { Refresh(false); }

// During a request, a whole refresh is remembered and a light one is dropped, since an answer is
// on its way anyway. However many whole refreshes are asked for meanwhile, one more follows.
void TowerOfFortuneManager::Refresh(bool whole) {
  if (IsRefreshing()) {
    _refreshAgain |= whole;
    return;
  }
  _metadataTask = Framework::StartTask(*this, RefreshMetadataTask(whole));
  _metadataTask->OnFinished(this, [this](const auto&) {
    // The flag is cleared before the new refresh starts; otherwise each refresh would set off
    // another.
    if (std::exchange(_refreshAgain, false)) Refresh(true);
  });
}

Routine TowerOfFortuneManager::RefreshMetadataTask(bool whole) {
  // Noted before the request is sent. If the day changes while the answer is under way, the
  // metadata counts for the old day and `FollowDays` asks again.
  _metadataDay = Today();
  const auto request = co_await App::GetMetagameHandlerClient().GetTowerOfFortuneMetadata();
  const auto record = request->ResultOr(nullptr);
  if (!record) {
    WarnOf(*request);
    // Old metadata is not kept after a failure, so `IsOpen` is false until a later fetch succeeds.
    _metadata.reset();
    TowerOfFortuneMetadataFailedToRefresh.Raise();
    co_return;
  }
  // The garage has the tower's windows only while it is open.
  whole |= record->FeatureEnabled() != IsOpen();
  if (whole && record->assetsData) co_await LoadTemplates(*record->assetsData);
  // Stored only now, because the comparison with `IsOpen` above needs the old metadata. The
  // templates are loaded before the events are raised, so whoever rebuilds the windows finds both
  // in place.
  _metadata = *record;
  if (whole) WindowsOutdated.Raise();
  TowerOfFortuneMetadataRefreshed.Raise();
}

// A failure leaves the templates as they were.
Routine TowerOfFortuneManager::LoadTemplates(HandlerResponses::AssetsData data) {
  constexpr int kTries = 5;
  using AssetSystem::AssetManager;
  // Waits a second after each failed try. When all five have failed, the routine still ends
  // normally, and the caller goes on to store the metadata.
  for (int attempt = 1; attempt <= kTries; ++attempt) {
    const auto load = co_await AssetManager::LoadAssetsDataTask(
        AssetSystem::AssetsDataId(data.bundleData.hash, data.bundleData.crc));
    if (const Fault& fault = load->Exception()) {
      Log::Warning("Try #{}: failed to download tower of fortune assetsdata: {}", attempt,
                   fault.Message());
      co_await Seconds{1};
      continue;
    }
    Log::Info("The tower's assetsdata downloaded successfully on try #{}", attempt);
    // Emptied only after a successful download, so that names from an earlier event do not linger
    // among the new ones.
    _templatesData = {};
    for (const auto& [name, asset] : data.prefabsData) {
      const AssetSystem::ObjectTemplateId id(asset.guid, asset.fileId);
      _templatesData[name] = id;
      AssetManager::QueueBackgroundDownload({id});
    }
    co_return;
  }
}

// ---- The run ----

template <class Record>
void TowerOfFortuneManager::Run(std::function<Reply<Record>()> send, Event<>& failed,
                                std::function<void(const Record&)> answered) {
  using Answer = std::shared_ptr<Record>;
  // All requests of a run use the same id, which is what keeps them from running side by side.
  // `failed` is held by reference and must outlive the request; the callers pass events that are
  // members of this manager.
  App::Claim<Answer>(this, {.id = "tower of fortune",
                            .request = send,
                            .pay = [answered](const Answer& record) { answered(*record); },
                            .failed = [&failed] { failed.Raise(); }});
}

void TowerOfFortuneManager::StartTowerOfFortune() {
  Run<HandlerResponses::TowerOfFortune>(
      [] { return App::GetMetagameHandlerClient().StartTowerOfFortune(); },
      TowerOfFortuneFailedToStart, [this](const auto& record) { OnStarted(record); });
}

void TowerOfFortuneManager::PlayActiveTowerOfFortune() {
  // There is no run before the first answer. Once set, it is replaced but never emptied, so the
  // request may still read it when it is sent.
  if (!_towerOfFortune) return;
  Run<HandlerResponses::TowerOfFortunePlayResponse>(
      [this] { return App::GetMetagameHandlerClient().PlayTowerOfFortune(*_towerOfFortune); },
      TowerOfFortuneFailedToPlay, [this](const auto& record) { OnPlayed(record); });
}

void TowerOfFortuneManager::ContinueActiveTowerOfFortune(bool paidWithAds, bool isFree) {
  if (!_towerOfFortune) return;
  // Worked out before the request, because the answer replaces the run and with it `ContinueCost`.
  const int cost = paidWithAds || isFree ? 0 : _towerOfFortune->ContinueCost;
  Run<HandlerResponses::TowerOfFortune>(
      [this, paidWithAds] {
        return App::GetMetagameHandlerClient().ContinueTowerOfFortune(*_towerOfFortune,
                                                                      paidWithAds);
      },
      TowerOfFortuneFailedToContinue,
      [=, this](const auto& record) { OnContinued(record, cost, isFree); });
}

void TowerOfFortuneManager::FinishActiveTowerOfFortune() {
  if (!_towerOfFortune) return;
  Run<HandlerResponses::TowerOfFortune>(
      [this] { return App::GetMetagameHandlerClient().FinishTowerOfFortune(*_towerOfFortune); },
      TowerOfFortuneFailedToFinish, [this](const auto& record) { OnFinished(record); });
}

void TowerOfFortuneManager::OnStarted(const HandlerResponses::TowerOfFortune& record) {
  // A start also resumes a run that was cut short, and that has been paid for already. This must
  // be read before the flag is set below, or no entry would ever be charged while there is
  // metadata.
  const bool isNew = !_metadata || !_metadata->isThereSomeTofActive;
  _towerOfFortune = TowerOfFortuneData::Of(record);
  Analytics::EnteredTowerOfFortune(record.id, record.entryCost, record.entryCost == 0);
  if (isNew) TakeGems(record.entryCost, "BuyEnterTowerOfFortuneChange");
  // Also keeps `FollowDays` from fetching during the climb.
  if (_metadata) _metadata->isThereSomeTofActive = true;
  Analytics::BegainMineClearance();
  TowerOfFortuneStarted.Raise();
}

void TowerOfFortuneManager::OnPlayed(const HandlerResponses::TowerOfFortunePlayResponse& record) {
  // Checked before anything is stored, so a bad answer leaves the last run and play untouched, and
  // `ChosenCard` below cannot throw.
  if (record.chosenCardIndex < 0 || record.chosenCardIndex >= std::ssize(record.drawnCards))
    return TowerOfFortuneFailedToPlay.Raise();
  _playData = TowerOfFortunePlayData::Of(record);
  _towerOfFortune = _playData.TowerOfFortune;
  const TowerOfFortuneState state = _towerOfFortune->State;
  std::vector<std::string> cards;
  for (const TowerOfFortuneCardData& card : _playData.DrawnCards) cards.push_back(card.ToString());
  Analytics::TowerCardClick(_towerOfFortune->Id, state == TowerOfFortuneState::Playing ? 1 : 2,
                            _playData.ChosenCard().ToString(), cards);
  if (state == TowerOfFortuneState::Playing)
    Analytics::NewTowerLevel(_towerOfFortune->Id, _towerOfFortune->Floor);
  // A play can end the run by itself, without a request to finish, so the rewards are booked here
  // too.
  if (state == TowerOfFortuneState::Finished) {
    BookRewards();
    App::MissionsManager().UpdateMainMissionProgress(MainMissionType::DRAW, 1);
    PassportUtil::UpadteMilitaryMeritByTowerOfFortune();
  }
  TowerOfFortunePlayed.Raise();
}

void TowerOfFortuneManager::OnContinued(const HandlerResponses::TowerOfFortune& record, int cost,
                                        bool isFree) {
  _towerOfFortune = TowerOfFortuneData::Of(record);
  _activeTowerLastContinueCost = cost;
  Analytics::TowerContinue(record.id, record.floor, cost, record.continuesUsed);
  // A continue by video or for free comes here with a cost of 0, which leaves the balance as it
  // is.
  TakeGems(cost, "BuyOnTowerOfFortuneContinueChange");
  // Counted down only after the server's answer, so a failed request does not use up a free
  // continue.
  if (isFree) --App::TowerRefreshBombTimes();
  TowerOfFortuneContinued.Raise();
}

void TowerOfFortuneManager::OnFinished(const HandlerResponses::TowerOfFortune& record) {
  _towerOfFortune = TowerOfFortuneData::Of(record);
  // A player who gives up gets no rewards.
  if (record.gaveUp)
    Analytics::LostTowerOfFortune(record.id, record.floor);
  else
    BookRewards();
  PassportUtil::UpadteMilitaryMeritByTowerOfFortune();
  TowerOfFortuneFinished.Raise();
}

void TowerOfFortuneManager::BookRewards() {
  // `exchange` stores this run's id and returns the one before. If A was booked last, the first
  // call for B returns A and goes on; a second call returns B and stops.
  if (std::exchange(_paidRun, _towerOfFortune->Id) == _towerOfFortune->Id) return;
  // After the top floor the run stands one higher: in a tower of 10 floors, 11 is reported as 10.
  const int floor =
      _metadata ? std::min(_towerOfFortune->Floor, _metadata->numOfFloors) : _towerOfFortune->Floor;
  Analytics::WonTowerOfFortune(_towerOfFortune->Id, floor, _towerOfFortune->Rewards.ToString());
  App::BookTowerRewards(_towerOfFortune->Rewards);
}
