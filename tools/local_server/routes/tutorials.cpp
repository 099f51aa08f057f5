// The tutorial: steps by category, and a flag for each chapter.
#include "data/catalogue.h"
#include "data/progress/player_level_data.h"
#include "local_server/routes.h"

namespace LocalServer {
namespace {

Json::Array& StepsOf(Call& call) {
  return call.Player().Member("tutorials").Member(call.body["category"].AsString()).MakeArray();
}

void Finish(Json::Array& steps, const Json& step) {
  if (std::ranges::find(steps, step) == steps.end()) steps.push_back(step);
}

Json FinishStep(Call& call) {
  Finish(StepsOf(call), call.body["finishStep"]);
  return {};
}

Json FinishSteps(Call& call) {
  for (const Json& step : call.body["finishSteps"].Items()) Finish(StepsOf(call), step);
  return {};
}

Json ResetSteps(Call& call) {
  StepsOf(call).clear();
  return {};
}

// The request names no level: it is the one that the player has now.
Json FinishClanTutorial(Call& call) {
  const Def<PlayerLevelData> level = Catalogue::Current().playerLevels.Get(
      UniqueId::ParseOrEmpty(call.Player()["levelId"].AsString()));
  call.Player().Set("lastLevelClanTutorialFinished", level ? level->Level() : 0);
  return {};
}

Handler SetFlag(std::string_view key) {
  return [key](Call& call) {
    call.Player().Set(key, true);
    return Json();
  };
}

constexpr std::string_view NameOf(std::string_view route) {
  return route.substr(route.rfind('.') + 1);
}

const Routes kTutorialRoutes("metagame.userHandler",
                             {
                                 {"finishCategoryTutorials", FinishStep},
                                 {"createUserPlease", FinishSteps},
                                 {"setCategoryTutorials", ResetSteps},
                                 {"updateLevelClanTutorial", FinishClanTutorial},
                                 {"finishTutorial", SetFlag("finishedTutorial")},
                                 {"finishChestsTutorial", SetFlag("finishedChestsTutorial")},
#define TUTORIAL_FLAG(Name, key, Report, route) {NameOf(route), SetFlag(#key)},
#include "metagame/session/tutorial_flags.def"
                             });

}  // namespace
}  // namespace LocalServer
