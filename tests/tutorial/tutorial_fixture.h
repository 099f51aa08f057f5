#pragma once

#include "app/services.h"
#include "garage/home/garage_home.h"
#include "support/engine/hand.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "tutorial/guidance/tutorial_overlay.h"
#include "tutorial/tutorial_controller.h"
#include "tutorial/tutorial_steps.h"
#include "ui/screen_manager.h"

// A player who has not skipped the tutorial.
class TutorialTest : public AppTest {
 public:
  // Signs in as a player with so many battles, and with these recorded steps.
  void Begin(int battles, const Json::Object& steps = {}) {
    Prepare({.battles = battles, .playsTutorials = true});
    EditPlayer([&](Json& record) {
      for (const auto& [type, done] : steps) record.Member("tutorials").Set(type, done);
    });
    SignIn();
  }

  TutorialController& Tutorial() { return App::Get<TutorialController>(); }
  static bool Points(GuideTip tip) {
    const auto overlay = ui::Find<TutorialOverlay>();
    return overlay && overlay->IsShown(tip);
  }
  static SceneObject& ControlOf(GuideTip tip) { return *Ref(LookOf(tip).control.Find()); }
  bool IsRecorded(TutorialType type, int step) { return App::GetTutorialsDate(type, step); }

  // Plays on as a player who only presses what the tutorial asks for, until `done`. Rewards are
  // looked at and closed. `trail` tells what was pressed.
  [[nodiscard]] bool Follow(const std::function<bool()>& done, double seconds = 90);

  ui::Driver ui{world};
  Hand hand{world};
  std::vector<std::string> trail;

 private:
  void PressWhatIsAsked();
};
