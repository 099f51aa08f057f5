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

const Routes kRoutes("metagame.userHandler", {
                                                 {"finishCategoryTutorials", FinishStep},
                                                 {"createUserPlease", FinishSteps},
                                                 {"setCategoryTutorials", ResetSteps},
                                             });

}  // namespace
}  // namespace LocalServer
