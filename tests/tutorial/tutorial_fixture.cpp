/*
 * Plays the tutorial by pressing whatever the screen asks for. Follow waits up to 0.7 seconds for
 * its goal, makes one press and starts again, until the goal is reached or the real time is used
 * up. The order of the checks in PressWhatIsAsked decides what wins when several things are up:
 * the hostess comes before rewards, and those before guide tips.
 */
#include "tests/tutorial/tutorial_fixture.h"

#include "engine/canvas/controls/button.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/modes/mode_unlock_controller.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "tutorial/windows/hostess_window.h"
#include "tutorial/windows/unlock_function_effects.h"

namespace {

template <class Window>
bool IsUp() {
  const auto window = ui::Find<Window>();
  return window && window->Active();
}

}  // namespace

bool TutorialTest::Follow(const std::function<bool()>& done, double seconds) {
  const RealTime end = world.clock.Real() + seconds;
  while (!done() && world.clock.Real() < end) {
    (void)PlayUntil(done, 0.7);
    if (!done()) PressWhatIsAsked();
  }
  return done();
}

void TutorialTest::PressWhatIsAsked() {
  if (App::State() != App::AppState::Menus || ui.WindowsMove()) return;
  const auto press = [&](SceneObject& object, std::string name) {
    // Repeated taps on the same thing are noted once, so the trail does not depend on how many
    // were needed.
    if (trail.empty() || trail.back() != name) trail.push_back(std::move(name));
    hand.Tap(object);
  };
  if (IsUp<HostessWindow>()) {
    const auto hostess = ui::Get<HostessWindow>();
    const char* button = ui.Visible(hostess, "_okButton") ? "_okButton" : "_nextMessageButton";
    return press(ui.Part(hostess, button), "hostess");
  }
  // Nothing is pressed while these are up; the next round looks again.
  if (IsUp<UnlockFunctionEffects>() || IsUp<ModeUnlockController>()) return;
  if (ObtainItemPopupView::IsOnScreen()) return ui::Get<ObtainItemPopupView>()->Close();
  if (IsUp<ChestOpeningView>()) return;
  for (const GuideTipLook& look : GuideTipLooks()) {
    SceneObject* control = look.control.Find();
    // A tip that is only a frame, is not shown or has no control in the scene is passed over.
    if (look.kind == GuideTipKind::Frame || !Points(look.tip) || !control) continue;
    return press(*control, std::string(EnumName(look.tip)));
  }
  if (SceneObject* lifted = ui::Get<TutorialOverlay>()->LiftedObject())
    return press(*lifted, lifted->name);
  if (Tutorial().isTutorialRunning()) {
    trail.emplace_back("anywhere");
    return hand.Tap(Spot(640, 300));
  }
  // Nothing is asked for, so whatever has opened by itself is left.
  if (App::ScreenManager()->Count() > 1 && App::ScreenManager()->Top()->IsAppended())
    App::ScreenManager()->Back();
}
