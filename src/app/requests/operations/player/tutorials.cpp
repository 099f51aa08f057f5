// What the player has seen of the tutorial: whole chapters as flags, and single steps by category.
#include "app/session.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"

namespace {

// Builds the request for each method that TUTORIAL_FLAG generates below. Any route but
// finishBattleTutorial stays Queued and gets no late step from here.
MetagameRequest FlagReport(std::string_view route) {
  MetagameRequest request{.route = std::string(route), .turn = Turn::Queued, .raises = true};
  // The one route that takes the id alone.
  if (route == "metagame.userHandler.finishBattleTutorial") {
    request.turn = Turn::QueuedFirst;
    // The token is not among the keys set here, so it can only be taken out of the body in the
    // late step. That step must return true, since false would keep the request from being sent.
    request.late = [](Json& body) {
      body.Remove("accessToken");
      return true;
    };
  }
  return request;
}

}  // namespace

// The list included below expands this macro for its entries, so a flag added there gets its
// method body here. This expansion takes only Report and route from an entry, and each Report must
// also be declared in MetagameHandlerClient.
#define TUTORIAL_FLAG(Name, key, Report, route) \
  TaskPtr<bool> MetagameHandlerClient::Report() { return CallOk(FlagReport(route)); }
#include "metagame/session/tutorial_flags.def"

TaskPtr<bool> MetagameHandlerClient::FinishTutorial() {
  return ReportChange("metagame.userHandler.finishTutorial", {});
}

TaskPtr<bool> MetagameHandlerClient::FinishChestsTutorial() {
  return CallOk({.route = "metagame.userHandler.finishChestsTutorial", .raises = true});
}

TaskPtr<bool> MetagameHandlerClient::UpdateLevelClanTutorialDone() {
  return ReportChange("metagame.userHandler.updateLevelClanTutorial", {});
}

TaskPtr<bool> MetagameHandlerClient::RecordTutorialStepDate(TutorialType tutorial, int step) {
  // Asked when the request's turn comes, not at the call, so a step that was recorded while the
  // request waited is not sent again. It captures by value because it runs after this method has
  // returned.
  const auto isNew = [=](Json&) {
    if (!App::IsTutorialStepRecorded(tutorial, step)) return true;
    Log::Info("ignoring request finishCategoryTutorials - category:{} - finishStep:{}",
              EnumName(tutorial), step);
    return false;
  };
  const TaskPtr<bool> request = CallOk({.route = "metagame.userHandler.finishCategoryTutorials",
                                        .keys = {{"category", tutorial}, {"finishStep", step}},
                                        .turn = Turn::Queued,
                                        .raises = true,
                                        .late = isNew},
                                       [=] { App::ListTutorialStep(tutorial, step); });
  // This needs the task, so it follows CallOk. It ties the step to the request under way, while
  // ListTutorialStep waits for the callback above.
  App::ExpectTutorialStep(tutorial, step, request);
  return request;
}

// Sends many steps of one category at once. Unlike RecordTutorialStepDate it neither checks
// whether a step is recorded nor lists the steps on the client.
TaskPtr<bool> MetagameHandlerClient::FinishAllTutorialStepDate(std::string_view category,
                                                               const std::vector<int>& steps) {
  return CallOk({.route = "metagame.userHandler.createUserPlease",
                 .keys = {{"category", category}, {"finishSteps", steps}},
                 .turn = Turn::Queued});
}

TaskPtr<bool> MetagameHandlerClient::ResetTutorialStep(std::string_view category) {
  return CallOk({.route = "metagame.userHandler.setCategoryTutorials",
                 .keys = {{"category", category}},
                 .turn = Turn::Queued,
                 .retries = 2},
                [name = std::string(category)] {
                  Log::Info("<color=#00ff00>category:{},ResetSuccess</color>", name);
                });
}
