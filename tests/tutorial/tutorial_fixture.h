#pragma once

#include "app/services.h"
#include "garage/home/garage_home.h"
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

  ui::Driver ui{world};
};
