#pragma once

#include "data/bots/weighted_draw.h"
#include "data/interfaces.h"
#include "data/modes/game_rules.h"

// The table from which a bot's drone is drawn, by mode and tier.
class BotDroneDatas final : public DefinitionAsset, public IOverridable {
 public:
  struct DroneWeight {
    Def<DronePowerUpData> _drone;
    bool _isNoDrone = false;
    int _weight = 0;
    FIELDS(_drone, _isNoDrone, _weight)
  };

  struct TierDroneProbability {
    int AllWeight() const { return BotTables::AllWeight(probabilitys, &DroneWeight::_weight); }
    // Null if the draw gives no drone.
    std::shared_ptr<DroneItem> GetRandomDrone(Random& random) const;
    void Check(ContentCheck& check) const {
      BotTables::CheckWeights(check, "probabilitys", probabilitys, &DroneWeight::_weight);
    }

    int _tier = 0;
    bool _isDefault = false;
    std::vector<DroneWeight> probabilitys;
    FIELDS(_tier, _isDefault, probabilitys)
  };

  struct RandomDroneAreaDatas {
    const TierDroneProbability* GetDroneProbability(int tier) const {
      return BotTables::RowOfTier(_droneAreaData, tier);
    }
    void Check(ContentCheck& check) const;

    TankNetwork::GameMode _mode{};
    bool _isDefaultMode = false;
    std::vector<TierDroneProbability> _droneAreaData;
    FIELDS(_mode, _isDefaultMode, _droneAreaData)
  };

  // The area of that mode, else the default one, else null.
  const RandomDroneAreaDatas* GetRandomAreaDatas(TankNetwork::GameMode mode) const;
  void Check(ContentCheck& check) const override {
    check.Records("_randomDroneAreaDatas", _randomDroneAreaDatas);
  }

 private:
  std::vector<RandomDroneAreaDatas> _randomDroneAreaDatas;
  FIELDS(_randomDroneAreaDatas)
};
