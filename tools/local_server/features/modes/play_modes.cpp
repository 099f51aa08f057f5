// The modes that a player can choose: "playModes" of the user record. An event adds its own mode to
// the list while it runs.
#include "data/catalogue.h"
#include "data/modes/play_data.h"
#include "local_server/economy/ledger.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

struct PlayModesContent {
  static constexpr char kFile[] = "play_modes.json";
  std::vector<Def<ModeData>> modes;     // They are always open, on any of their maps.
  std::vector<Def<ModeData>> rotating;  // Each is played on one map, which changes by `rotation`.
  Schedule rotation;
  FIELDS(modes, rotating, rotation)
};

Json OnMapOfPeriod(const Def<ModeData>& mode, const Period& period) {
  const std::vector<Def<MapSceneData>> maps = mode->PossibleMaps();
  return Json::Object{{"modeId", IdOf(mode)},
                      {"mapId", IdOf(maps[period.Turn(maps.size())])},
                      {"isRotative", true},
                      {"startDate", period.start},
                      {"endDate", period.end}};
}

const OnUserAnswer kListPlayModes([](Ledger& ledger, Json& answer) {
  Json user = answer["user"];
  Json::Array modes;
  const PlayModesContent& content = ContentOf<PlayModesContent>();
  for (const Def<ModeData>& mode : content.modes)
    modes.push_back(Json::Object{{"modeId", IdOf(mode)}});
  for (const Def<ModeData>& mode : content.rotating)
    modes.push_back(OnMapOfPeriod(mode, content.rotation.Latest(ledger.now)));
  for (const Json& listed : user["playModes"].Items()) modes.push_back(listed);
  user.Set("playModes", std::move(modes));
  answer.Set("user", std::move(user));
});

}  // namespace
}  // namespace LocalServer
