/*
 * Reports tutorial steps to the server and keeps simple marks in the device's settings, where only
 * the presence of a key counts.
 */
#include "app/requests/tutorial_records.h"

#include "core/analytics/events/tutorial.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"

namespace App {
namespace {

// Ends the key with the player's GUID, so two players on one device keep separate marks: "intro"
// becomes "intro_" and the GUID.
std::string PlayersKey(std::string_view key) {
  return fmt::format("{}_{}", key, Env().PublicGUID());
}

// Only sends the analytics event, one second late; no tutorial state changes here.
Routine SkipTutorial() {
  co_await Seconds{1};
  Analytics::SkipTutorial();
}

}  // namespace

TaskPtr<bool> RecordTutorialStepDateResponse(TutorialType tutorial, int step) {
  const auto& tutorials = UserProfile().Tutorials();
  const auto steps = tutorials.find(EnumName(tutorial));
  if (steps != tutorials.end() && std::ranges::count(steps->second, step) > 0) return nullptr;
  return GetMetagameHandlerClient().RecordTutorialStepDate(tutorial, step);
}

bool IsEnableTutorial(std::string_view key) { return !Service<Settings>().HasKey(PlayersKey(key)); }

void RecordTutorialDate(std::string_view key) {
  if (IsEnableTutorial(key)) Service<Settings>().SetString(PlayersKey(key), PlayersKey(key));
}

void SkipTutorialClick() { GetInstance().Start(SkipTutorial()); }

}  // namespace App
