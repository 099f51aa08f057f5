/*
 * Moves the garage's camera by fingers, by calls and by opening pages, and checks where it stands
 * once some game time has run. The first three tests share a fixture that holds the main camera,
 * its scene object and the orbit control on it. A flight to a part or to a locked tank takes over
 * from the orbit, which must be enabled again at the place where it was left. The last test
 * measures in pixels how far the tank reaches out of the room a page leaves for it.
 */
#include "app/services.h"
#include "engine/canvas/canvas_group.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"
#include "garage/cameras/garage_camera.h"
#include "garage/cameras/garage_focus_manager.h"
#include "garage/cameras/tank_room.h"
#include "garage/cameras/unlock_camera.h"
#include "garage/cameras/upgrade_camera.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/home/garage_home.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/unlocks/get_new_tank_window.h"
#include "garage/upgrades/customs_store_window.h"
#include "support/engine/hand.h"
#include "support/game/game_test.h"
#include "support/ui/inspection.h"
#include "ui/screen_manager.h"

namespace {

struct GarageCamerasTest : GarageTest {
  GarageCamerasTest() { RunFor(3); }
  // Anything nearer than 0.05 counts as the same place, so small rounding at the end of a flight
  // does no harm.
  bool IsAt(Vector3 place) const { return glm::distance(eye.Position(), place) < 0.05f; }

  // The order of these three matters: each reference is made from the one above it. All are bound
  // before the constructor's body runs.
  Camera& lens = *Camera::Main();
  SceneObject& eye = lens.Object();
  GarageCamera& orbit = *eye.GetComponent<GarageCamera>();
};

TEST_F(GarageCamerasTest, OneFingerTurnsItWithinItsLimitsAndTwoZoom) {
  ui::Picture(world, "garage_start");
  EXPECT_NEAR(eye.EulerAngles().y, 240, 0.1f);
  Hand first{world, 0}, second{world, 1};
  // The upward part of the drag is long enough to reach the tilt limit, so the pitch must stop
  // exactly at YMaxLimit.
  first.Drag({640, 500}, {200, -450});
  RunFor(3);
  ui::Picture(world, "garage_turned");
  // Compared as a difference of angles because the yaw may pass 360: from 240 to 10 is a turn of
  // 130, not of -230.
  EXPECT_GT(DeltaAngle(240, eye.EulerAngles().y), 30);
  EXPECT_NEAR(eye.EulerAngles().x, orbit.YMaxLimit(), 0.1f);

  const float fov = lens.fieldOfView;
  const Vector3 place = eye.Position();
  first.Press({600, 300});  // Below the tank's name, which is a button.
  second.Press({700, 300});
  // The fingers go from 100 to 300 pixels apart. That must narrow the field of view and leave the
  // camera where it is.
  second.MoveBy({200, 0});
  EXPECT_LT(lens.fieldOfView, fov - 3);
  EXPECT_TRUE(IsAt(place));

  orbit.ResetGarageCameraPos();
  RunFor(3);
  EXPECT_TRUE(orbit.FovEqual(58));
  // The reset has a yaw of its own, 270, and does not go back to the 240 that the garage starts
  // with.
  EXPECT_NEAR(eye.EulerAngles().y, 270, 0.1f);
}

TEST_F(GarageCamerasTest, FliesToEveryPartAndBackToWhereTheGarageWasLeft) {
  GarageFocusManager& focus = *eye.GetComponent<GarageFocusManager>();
  UpgradeCamera& upgrades = *eye.GetComponent<UpgradeCamera>();
  const Vector3 left = eye.Position();
  focus.ChangeFocusToUpgrades();
  upgrades.FocusOnUpgrade();
  for (const TankPartName part : kTankParts) {
    const Vector3 before = eye.Position();
    upgrades.SetPartView(part);
    RunFor(0.7);
    // Each view is compared with the one before it, so two neighbouring parts that shared a view
    // would fail here.
    EXPECT_FALSE(IsAt(before)) << EnumName(part);
    ui::Picture(world, "garage_" + EnumName(part));
  }

  focus.ChangeFocusToSupplies();
  // Supplies are left again before any time has run, so the way back starts from a switch that has
  // only just begun. The orbit stays disabled until the flight ends, somewhere between 0.5 and 1.1
  // seconds.
  focus.ChangeFocusToGarage();
  RunFor(0.5);
  EXPECT_FALSE(orbit.Enabled());
  RunFor(0.6);
  EXPECT_TRUE(orbit.Enabled());
  EXPECT_TRUE(IsAt(left));
}

TEST_F(GarageCamerasTest, VisitsBothTanksToUnlockAndHandsTheCameraBack) {
  UnlockCamera& unlock = *eye.GetComponent<UnlockCamera>();
  const Vector3 left = eye.Position();
  const CanvasGroup& panel = *ui::Get<GarageLeftPanel>()->GetComponent<CanvasGroup>();
  int arrivals = 0;
  for (const char* side : {"Left", "Right"}) {
    unlock.GotoUnlockTank(side);
    // Bound again for the second side under the same owner, which must replace the first binding.
    // The three arrivals are left, right and the way back; if both bindings stayed, the count
    // would be 1 + 2 + 2 = 5.
    unlock.ArriveTarget.Bind(&unlock, [&] { ++arrivals; });
    RunFor(1);
    EXPECT_FALSE(IsAt(left));
    ui::Picture(world, fmt::format("garage_unlock_{}", side));
    EXPECT_EQ(panel.Alpha(), 0);
  }
  unlock.BackUnlockTank();
  RunFor(1);
  EXPECT_EQ(panel.Alpha(), 1);
  EXPECT_EQ(arrivals, 3);
  EXPECT_TRUE(orbit.Enabled());
  EXPECT_TRUE(IsAt(left));
}

// How far the tank reaches out of the room that the page leaves for it, in pixels.
float ExcessOfTank() {
  const Rect room = TankRoom::Current()->GetComponent<RectTransform>()->ScreenRect();
  float excess = 0;
  SceneObject* tank = App::GarageControllers()->GarageTankSelectController()->TankInstance();
  for (const MeshRenderer* part : tank->GetComponentsInChildren<MeshRenderer>()) {
    const Bounds box = part->WorldBounds();
    for (const Vector3& corner : {box.min, box.max}) {
      const Vector2 pixel = Camera::Main()->WorldToScreenPoint(corner);
      // The clamp gives the nearest point of the room, so a pixel inside adds nothing. With a room
      // from (100, 100) to (500, 400), a pixel at (530, 440) is clamped to (500, 400) and lies 50
      // pixels out.
      excess = std::max(excess, glm::length(pixel - glm::clamp(pixel, room.Min(), room.Max())));
    }
  }
  return excess;
}

TEST_F(VeteranTest, TheWholeTankIsSeenBesideThePanelsOfEachPage) {
  const std::pair<std::string_view, std::function<void()>> pages[] = {
      {"new tanks", [] { App::ScreenManager()->ShowScreen(Screens::TankPreview); }},
      {"a new tank",
       [] {
         ui::Get<GetNewTankWindow>()->Inter(App::UserProfile().EquippedTank()->Data(), false);
       }},
      {"tech tree",
       [] {
         using enum CustomsStoreWindow::SellingCustom;
         ui::Get<CustomsStoreWindow>()->GoToTab(TechTree,
                                                App::UserProfile().EquippedTank()->Data());
       }},
      {"crew", [] { ui::Get<CustomsStoreWindow>()->SetActiveSelling("Commander"); }}};
  for (const auto& [name, open] : pages) {
    open();
    // The page stays open while the screen changes from 16:9 to 4:3 and then to 7:3, so its room
    // and the camera have to follow each new size.
    for (const Vector2& size : {Vector2(1280, 720), Vector2(1280, 960), Vector2(1680, 720)}) {
      Service<Screen>().SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
      RunFor(4);
      EXPECT_LT(ExcessOfTank(), 5) << name << " at " << size.x << " x " << size.y;
    }
  }
  App::ScreenManager()->ShowScreen(Screens::GarageHome);
  RunFor(3);
  // With no page asking for room, the camera must also give up the shift it made for one.
  EXPECT_EQ(TankRoom::Current(), nullptr);
  EXPECT_EQ(App::GarageControllers()->GarageCamera()->Offset(), Vector3(0));
}

}  // namespace
