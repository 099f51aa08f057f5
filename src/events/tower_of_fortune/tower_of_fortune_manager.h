#pragma once

#include "app/managers.h"
#include "core/assets/asset_id.h"
#include "core/tasks/task.h"
#include "events/tower_of_fortune/tower_of_fortune_data.h"
#include "metagame/records/events/tower_of_fortune.h"

// The tower of fortune: what the server tells of it, and the requests of a run. One request runs at
// a time, and others are dropped meanwhile. What an answer costs or pays is booked here, so it
// counts whatever becomes of the windows.
class TowerOfFortuneManager final : public Component {
 public:
  using TowerOfFortuneMetadata = HandlerResponses::TowerOfFortuneMetadata;

  // The first two are raised whenever the metadata has been fetched, or could not be fetched.
  Event<> TowerOfFortuneMetadataRefreshed, TowerOfFortuneMetadataFailedToRefresh;
  // Raised after `RefreshMetadata`, and when the tower has opened or closed. The garage then
  // creates the tower's windows again.
  Event<> WindowsOutdated;
  Event<> TowerOfFortuneStarted, TowerOfFortuneFailedToStart;
  Event<> TowerOfFortunePlayed, TowerOfFortuneFailedToPlay;
  Event<> TowerOfFortuneContinued, TowerOfFortuneFailedToContinue;
  Event<> TowerOfFortuneFinished, TowerOfFortuneFailedToFinish;

  // Fetches the metadata, and the event's own templates if the server names any.
  void RefreshMetadata();
  // Fetches only the metadata. Unless the tower has opened or closed, the windows stay as they are.
  void RefreshMetadataTemp();
  bool IsRefreshing() const { return _metadataTask && !_metadataTask->IsFinished(); }

  void StartTowerOfFortune();
  void PlayActiveTowerOfFortune();
  void ContinueActiveTowerOfFortune(bool paidWithAds, bool isFree);
  // Ends the run. If the player has just picked a bomb, this means that he gives up.
  void FinishActiveTowerOfFortune();

  // None until it has been fetched, and while the tower is closed to the player.
  const std::optional<TowerOfFortuneMetadata>& Metadata() const { return _metadata; }
  bool IsOpen() const { return _metadata && _metadata->FeatureEnabled(); }
  // The last run that the server has sent, also when it has ended.
  const std::optional<TowerOfFortuneData>& ActiveTowerOfFortune() const { return _towerOfFortune; }
  const TowerOfFortunePlayData& ActiveTowerOfFortunePlayData() const { return _playData; }
  // The hard currency that the last continue has cost.
  int ActiveTowerLastContinueCost() const { return _activeTowerLastContinueCost; }
  // The event's own windows by their names; usually there are none.
  const TextMap<AssetSystem::ObjectTemplateId>& TemplatesData() const { return _templatesData; }

 private:
  void OnCreated() override;

  // Sends a request unless one is running.
  template <class Record>
  void Run(std::function<TaskPtr<std::shared_ptr<Record>>()> send, Event<>& failed,
           std::function<void(const Record&)> answered);
  void OnStarted(const HandlerResponses::TowerOfFortune& record);
  void OnPlayed(const HandlerResponses::TowerOfFortunePlayResponse& record);
  void OnContinued(const HandlerResponses::TowerOfFortune& record, int cost, bool isFree);
  void OnFinished(const HandlerResponses::TowerOfFortune& record);
  // The server has paid the rewards of a run when it ended. This books them once.
  void BookRewards();

  Routine FollowDays();
  void Refresh(bool whole);
  Routine RefreshMetadataTask(bool whole);
  Routine LoadTemplates(HandlerResponses::AssetsData data);

  std::optional<TowerOfFortuneMetadata> _metadata;
  DateTime _metadataDay;  // On which it was asked for.
  std::optional<TowerOfFortuneData> _towerOfFortune;
  TowerOfFortunePlayData _playData;
  TextMap<AssetSystem::ObjectTemplateId> _templatesData;
  TaskPtr<> _metadataTask;
  bool _refreshAgain = false;  // `RefreshMetadata` was called during a request.
  int _activeTowerLastContinueCost = 0;
  UniqueId _paidRun;
};

namespace App {

inline ::TowerOfFortuneManager& TowerOfFortuneManager() { return Get<::TowerOfFortuneManager>(); }
void RefreshTowerOfFortuneMetadata();

}  // namespace App
