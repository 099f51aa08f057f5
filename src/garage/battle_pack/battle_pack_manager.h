#pragma once

#include <memory>
#include <optional>
#include <string>

#include "app/managers.h"
#include "core/tasks/task.h"
#include "data/chests/battle_pack_data.h"
#include "metagame/records/fwd.h"

namespace App {
class ClaimLock;
}

// The player's battle pack: it fills with the score of battles, and hard currency opens it once it
// is half full. The server keeps it; this is the client's copy.
class BattlePackManager final : public Component {
 public:
  static constexpr int NeedBattles = 5;

  // A pack without a definition is never offered, so these methods may rely on `Metadata`.
  struct BattlePack {
    int PointsToOpen() const { return Metadata->Points(); }
    int CostToOpen() const { return Metadata->Cost(); }
    int MinPointsToOpen() const { return PointsToOpen() / 2; }
    bool CanBeOpened() const { return Points >= MinPointsToOpen(); }
    bool IsFull() const { return FullAt.has_value(); }
    // From 0 to 1.
    float FillPercentage() const;
    // In whole seconds. It is zero while the pack is not full.
    TimeSpan GetTimeToExpire() const;
    void SetPoints(int points);

    std::string Id;
    int Level = 0;
    DateTime StartedAt;
    std::optional<DateTime> FullAt;
    int Points = 0;
    Def<BattlePackData> Metadata;
  };

  Event<> BattlePackReloaded, BattlePackSynced, BattlePackFailed;
  Event<const HandlerResponses::BattlePackRewards&> BattlePackOpened;
  // The points of the last battle, or -1 if the pack was full already. The garage resets it.
  int PointsDiff = 0;

  bool HasPack() const;
  // There is a pack, and it has not expired.
  bool HasLoaded() const;
  // Null unless `HasLoaded`.
  const BattlePack* CurrentPack() const { return HasLoaded() ? &*_pack : nullptr; }
  static Def<BattlePackData> GetPackByLevel(int level);

  // Fetches the pack. False if the server did not send one; the old pack then stays.
  TaskPtr<bool> BattlePackServerSync();
  // Pays and opens the pack. False if nothing was sent, and then no event follows.
  bool OpenBattlePack();

 private:
  void Keep(const HandlerResponses::BattlePack& record);
  RoutineOf<bool> BattlePackServerSyncTask();
  Routine OpenBattlePackTask(BattlePack pack, std::shared_ptr<App::ClaimLock> lock);
  void Book(const BattlePack& opened, const HandlerResponses::BattlePackRewards& reply);

  std::optional<BattlePack> _pack;
};

namespace App {

inline ::BattlePackManager& BattlePackManager() { return Get<::BattlePackManager>(); }

}  // namespace App
