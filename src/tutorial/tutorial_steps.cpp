/*
 * Answers whether a tutorial step is done, from two sources: the lists of step numbers in the
 * profile, and the requests that are still reporting a step.
 */
#include "tutorial/tutorial_steps.h"

#include "app/per_world.h"
#include "app/session.h"
#include "profile/local_profile.h"
#include "tutorial/finished_lessons.h"

namespace {

struct ExpectedStep {
  TutorialType type;
  int step;
  TaskPtr<bool> request;
};

std::vector<ExpectedStep>& ExpectedSteps() { return App::PerWorld<ExpectedSteps>(); }

}  // namespace

bool App::GetTutorialsDate(TutorialType key, int step) {
  return IsTutorialStepRecorded(key, step) ||
         std::ranges::any_of(ExpectedSteps(), [&](const ExpectedStep& expected) {
           // Once the request has ended, whatever its result, only the profile counts. A
           // successful step must therefore be listed by then, or it looks undone again.
           return expected.type == key && expected.step == step && !expected.request->IsFinished();
         });
}

bool App::IsTutorialStepRecorded(TutorialType key, int step) {
  const auto& tutorials = UserProfile().Tutorials();
  const auto steps = tutorials.find(EnumName(key));
  // The presence of this key is enough; its list isn't read.
  return tutorials.contains("skipTutorials") ||
         (steps != tutorials.end() && std::ranges::count(steps->second, step) > 0);
}

void App::ListTutorialStep(TutorialType key, int step) {
  std::vector<int>& steps = UserProfile().Tutorials()[std::string(EnumName(key))];
  // A step already listed stops here, so `FinishLessons` runs only when something new was added.
  if (std::ranges::count(steps, step) > 0) return;
  steps.push_back(step);
  FinishLessons();
}

void App::ExpectTutorialStep(TutorialType key, int step, TaskPtr<bool> request) {
  std::erase_if(ExpectedSteps(),
                [](const ExpectedStep& expected) { return expected.request->IsFinished(); });
  ExpectedSteps().push_back({key, step, std::move(request)});
}
