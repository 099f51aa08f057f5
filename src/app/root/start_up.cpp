// From the first frame to the first connect, or to the first battle on a new device.
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/offline.h"
#include "app/root/app_root.h"
#include "app/root/connect_loop.h"
#include "app/session.h"
#include "app/sound/sound.h"
#include "core/analytics/events/connection.h"
#include "core/analytics/events/loading.h"
#include "core/analytics/events/tutorial.h"
#include "core/analytics/quality_timers.h"
#include "core/assets/asset_manager.h"
#include "data/chests/crate_data.h"
#include "data/modes/play_data.h"
#include "data/progress/flag_data.h"
#include "data/tanks/tank_data.h"
#include "data/tanks/tank_item.h"
#include "engine/device/device.h"
#include "engine/loading/scenes.h"
#include "engine/storage/settings.h"
#include "metagame/game_data/local_config.h"
#include "profile/local_profile.h"

namespace {

using AssetSystem::AssetManager;
using AssetSystem::AssetsDataId;

void ReportAssetLoads(Component& owner) {
  AssetManager::AssetsDataLoaded().Bind(&owner, Analytics::OnAssetsDataLoaded);
  AssetManager::AssetsDataLoadError().Bind(&owner, Analytics::OnAssetsDataLoadError);
  AssetManager::AssetBundleLoaded().Bind(&Analytics::OnAssetBundleLoaded);
  AssetManager::AssetBundleDownloadError().Bind(&Analytics::OnAssetBundleLoadError);
}

// Neither a missing id nor a failed load stops the start-up. Both are only logged, and StartUp
// goes on to its next step.
Routine LoadAssetsData() {
  const AssetsDataId id = AssetsDataId::LoadFromResources();
  if (id == AssetsDataId::Invalid()) co_return Log::Warning("No assets data id set");
  const TaskPtr<> load = co_await AssetManager::LoadAssetsDataTask(id);
  if (load->Exception()) Log::Warning("AssetData switch failed :{}", load->Exception().ToString());
}

// Fills the queue while background downloads are switched off. They are allowed later, by StartUp
// after the connect or when the menus have loaded, and GoToBattle switches them off again.
void QueueBackgroundDownloads() {
  const Catalogue& catalogue = Catalogue::Current();
  AssetManager::SetAllowBackgroundDownloads(false);
  for (const auto& crate : catalogue.crates)
    AssetManager::QueueBackgroundDownload(crate->AssetsToDownload());
  for (const auto& tank : catalogue.tanks)
    AssetManager::QueueBackgroundDownload(tank->AssetsToDownload());
  for (const auto& play : catalogue.playDatas)
    AssetManager::QueueBackgroundDownload({play->SceneToDownload()});
}

// Runs without end and looks every five seconds, but reports only changes. The empty optional
// differs from any value, so the first pass always reports. Readings of A, A, B lead to two
// reports, A at once and B after about ten seconds.
Routine CheckInternetReachability() {
  for (std::optional<Reachability> reported;; co_await Seconds{5}) {
    const Reachability present = Service<Device>().reachability;
    if (std::exchange(reported, present) != present)
      Analytics::SetInternetReachability(static_cast<int>(present));
  }
}

}  // namespace

// The asset events are bound before the first load so that its outcome is reported too. The last
// step never finishes, so nothing placed after it would run.
Routine AppRoot::StartUp() {
  GameQualityAnalytics::Initialize();
  ReportAssetLoads(*this);
  co_await LoadAssetsData();
  QueueBackgroundDownloads();
  // A change that is already running has set the state to its coming scene, and the active scene's
  // name would overwrite that with the old one.
  if (!ChangingScene()) state = App::GetAppStateForSceneName(Service<Scenes>().Active().name);
  Analytics::SendDeviceActiviateThinkingLogEvent(App::ServerTime());
  App::PlayMenusMusic();

  // Only a device without a stored id, with neither of the other two conditions set, goes to the
  // offline lesson. All others connect first.
  if (App::UserGUID() != UniqueId::Empty || App::SkipsFirstBattle() || App::IsFirstLessonKept()) {
    co_await _connection->Connect();
    // The state is read after the wait, since the player may have entered a battle meanwhile.
    AssetManager::SetAllowBackgroundDownloads(state != App::AppState::Battle);
  } else {
    GameQualityAnalytics::EndStartupLoading();
    GameQualityAnalytics::StartGameLoading();
    // Started but not awaited, so that the reachability check below begins while the lesson is
    // still being prepared.
    Start(StartOfflineTutorial());
    Analytics::StartLoadOfflineTutorialScene();
  }
  co_await CheckInternetReachability();
}

Routine AppRoot::StartOfflineTutorial() {
  const auto& server = Service<LocalConfig::OwnServer>();
  const RoutineHandle config = Start(LocalConfig::Fetch(server.url));
  co_await Seconds{2};
  // The fetch always gets two seconds, and up to five more if the server chooses the lesson, about
  // seven in all. With a limit of 0 the loop is never entered. A fetch that is still running after
  // that doesn't hold up the battle.
  const float longestWait = server.choosesLesson ? 5 : 0;
  for (float wait = 0; config.IsRunning() && wait < longestWait; wait += Time::DeltaTime())
    co_await NextFrame{};

  const auto rookie = std::make_shared<User::LocalProfile>();
  SetProfile(rookie);
  rookie->SetNickname("Rookie");
  rookie->SetCountryFlag(App::Flags()[0]);
  rookie->SetLeague(App::Leagues()[0]);
  // A new player owns no tanks yet. This one only stands in the scene of the first connection.
  rookie->SetEquippedTanks({nullptr, nullptr, nullptr});
  // Takes the tank of the lowest tier, and the first in the catalogue among equals. The catalogue
  // must hold at least one tank, since the minimum of an empty range is undefined.
  rookie->SetEquippedTank(
      std::ranges::min(Catalogue::Current().tanks.Items(), {}, &TankData::Tier)->CreateItem());
  App::GoToOnboardingBattle();
  Service<Settings>().SetString("kLastRankChange", App::ServerTime().ToString());
  Service<Settings>().Save();
}
