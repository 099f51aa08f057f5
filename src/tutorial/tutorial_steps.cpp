#include "tutorial/tutorial_steps.h"

#include "app/session.h"
#include "profile/local_profile.h"

bool App::GetTutorialsDate(TutorialType key, int step) {
  const auto& tutorials = UserProfile().Tutorials();
  const auto steps = tutorials.find(EnumName(key));
  return tutorials.contains("skipTutorials") ||
         (steps != tutorials.end() && std::ranges::count(steps->second, step) > 0);
}

void App::ListTutorialStep(TutorialType key, int step) {
  std::vector<int>& steps = UserProfile().Tutorials()[std::string(EnumName(key))];
  if (std::ranges::count(steps, step) == 0) steps.push_back(step);
}
