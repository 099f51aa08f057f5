// The modes that a player can choose: "playModes" of the user record. An event adds its own mode to
// the list while it runs.
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "local_server/economy/ledger.h"
#include "local_server/world/content_file.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

struct PlayModesContent {
  static constexpr char kFile[] = "play_modes.json";
  std::vector<Def<ModeData>> modes;  // They are always open, on any of their maps.
  FIELDS(modes)
};

const OnUserAnswer kListPlayModes([](Ledger& ledger, Json& answer) {
  Json user = answer["user"];
  Json::Array modes;
  for (const Def<ModeData>& mode : ContentOf<PlayModesContent>().modes)
    modes.push_back(Json::Object{{"modeId", IdOf(mode)}});
  for (const Json& listed : user["playModes"].Items()) modes.push_back(listed);
  user.Set("playModes", std::move(modes));
  answer.Set("user", std::move(user));
});

}  // namespace
}  // namespace LocalServer
