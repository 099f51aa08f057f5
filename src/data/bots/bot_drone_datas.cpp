/*
 * Chooses a bot's drone in steps: the mode selects an area, the tier selects a row in it, and a
 * weighted draw over that row gives the drone or none.
 */
#include "data/bots/bot_drone_datas.h"

#include "core/definitions/definition_class.h"
#include "data/gear/drone_data.h"

REGISTER_DEFINITION(BotDroneDatas);

std::shared_ptr<DroneItem> BotDroneDatas::TierDroneProbability::GetRandomDrone(
    Random& random) const {
  const DroneWeight* entry = BotTables::Draw(probabilitys, &DroneWeight::_weight, random);
  // Null has three causes here: no weight to draw from, an entry that stands for no drone, or an
  // entry without a _drone.
  return entry && !entry->_isNoDrone && entry->_drone ? entry->_drone->CreateItem() : nullptr;
}

void BotDroneDatas::RandomDroneAreaDatas::Check(ContentCheck& check) const {
  check.Required("_droneAreaData", !_droneAreaData.empty());
  check.Records("_droneAreaData", _droneAreaData);
}

const BotDroneDatas::RandomDroneAreaDatas* BotDroneDatas::GetRandomAreaDatas(
    TankNetwork::GameMode mode) const {
  const auto* own = BotTables::FirstWhere(_randomDroneAreaDatas,
                                          [mode](const auto& area) { return area._mode == mode; });
  return own ? own
             : BotTables::FirstWhere(_randomDroneAreaDatas, &RandomDroneAreaDatas::_isDefaultMode);
}
