/*
 * Checks what the player sees and does on the battle's maps and in its chat. Two plain tests work
 * out by numbers who is drawn and where a point lands. The others load a whole battle, put the
 * player at a known place with Stand, and then look at panels of the real hud. After a change they
 * step the world before they look, because the panels follow the battle as time passes.
 */
#include "battle/scene/map_info.h"
#include "battle/session/tank_spawn_point.h"
#include "data/gear/power_up_card_data.h"
#include "engine/canvas/graphics/graphic.h"
#include "engine/canvas/rect_transform.h"
#include "engine/graphics/camera.h"
#include "match/chat/chat_panel_window.h"
#include "match/feeds/text_feed.h"
#include "match/minimap/minimap_controller.h"
#include "match/minimap/power_up_placement.h"
#include "support/game/hud_test.h"
#include "ui/build.h"

namespace {

TEST(EnemySighting, WhoIsDrawnOnTheMap) {
  const std::optional<float> kHidden;
  // A UAV or a missing energy bar shows a tank anywhere; the other reasons count within radio
  // reach. There a shot fades out, so progress 0.75 leaves 1 - 0.75 = 0.25, unless a bar in view
  // or revenge keeps the alpha at 1.
  const std::pair<EnemySighting, std::optional<float>> cases[] = {
      {{}, kHidden},
      {{.uav = true}, 1},
      {{.hasEnergyBar = false}, 1},
      {{.barInView = true, .revengeTarget = true, .shotProgress = 0}, kHidden},
      {{.inRadioReach = true}, kHidden},
      {{.inRadioReach = true, .barInView = true, .shotProgress = 0.75f}, 1},
      {{.inRadioReach = true, .revengeTarget = true}, 1},
      {{.inRadioReach = true, .shotProgress = 0.75f}, 0.25f},
  };
  for (int row = 0; const auto& [sighting, alpha] : cases)
    EXPECT_EQ(sighting.Alpha(), alpha) << row++;
}

TEST(MapProjection, TurnsWithTheCameraAndPinsToTheRim) {
  const MapProjection east{
      .factor{2}, .player{20, 0}, .radius = 100, .centre{20, 0}, .zoom = 0.8f, .yaw = 90};
  // Times factor 2 the point is (40, 0), which is 20 from the centre. To a camera facing east that
  // is straight up, and zoom 0.8 makes it (0, 16).
  EXPECT_LT(glm::distance(east.Pin({20, 0, 0}), Vector2(0, 16)), 0.01f);
  // Far north is far left for this camera. The margin of 21 shortens the radius of 100 to 79
  // before the zoom.
  EXPECT_LT(glm::distance(east.Pin({10, 0, 500}, 21), Vector2(-79 * 0.8f, 0)), 0.01f);
  // The way back ends on the map's scale, at 40, not at the world's 20.
  EXPECT_LT(glm::distance(east.PointAt({0, 16}), Vector2(40, 0)), 0.01f);
}

class BattleMapsTest : public HudTest {
 public:
  // The player at a place, looking north over his tank.
  TankController& Stand(std::string_view play, Vector3 position) {
    TankController& player = Play(play);
    StopBots();
    player.ForceState({.position = position});
    player.TankVisual().InstantSync();
    // The battle's own camera gives way to one with a fixed place and angle, so the map is turned
    // the same way in each run.
    if (Camera* camera = Camera::Main()) camera->SetActive(false);
    SceneObject& eye = Add<Camera>().Object();
    eye.tag = "MainCamera";
    eye.SetPosition(position + Vector3(0, 6, -11));
    eye.LookAt(position + Vector3(0, 2, 8));
    StepFor(3);
    return player;
  }
  template <class T>
  T& Part() const {
    // A panel may still be closed when a test asks for it, so inactive objects are searched too.
    return *hud->Object().GetComponentInChildren<T>(Search::IncludeInactive);
  }
  bool Shows(const Component& panel, std::string_view part) const {
    return ui::FindPart(panel.Object(), part)->ActiveInHierarchy();
  }
};

TEST_F(BattleMapsTest, TheMinimapShowsTheAreaAndWhatTheDroneSeesUntilItIsJammed) {
  TankController& player = Stand("ConquestMillbrook", {0, 0, -17});
  auto& minimap = Part<MinimapController>();
  // It is drawn from above, so it has the shape of the ground.
  const MapInfo& map = *world.FindFirst<MapInfo>();
  EXPECT_EQ(map.MinimapImage().Get()->size, map.MapSize() * 2.f);
  const auto enemies = [&] {
    return minimap.Object().GetComponentsInChildren<RevengeContorl>().size();
  };
  Ally().ForceState({.position = {4, 0, 2}});
  Ally().TankVisual().InstantSync();
  SceneObject& mine = world.Create("Mine");
  mine.SetPosition({-20, 0, -20});
  hud->CreatePowerUpIcon(mine, "sprites/cards/mine", true);
  StepFor(0.5f);
  EXPECT_LT(enemies(), 4u);
  // With the UAV all four enemies are drawn, wherever they stand.
  player.SetUAV(1);
  minimap.RevengeId(Enemy().UserId());
  StepFor(1);
  EXPECT_EQ(enemies(), 4u);
  EXPECT_TRUE(Shows(minimap, "_conquestAreaImage") && Shows(minimap, "_revengeObject"));
  EXPECT_FALSE(Shows(minimap, "_flagA"));
  Picture("conquest");

  mine.DestroyNow();
  // The jammer hides the enemies although the UAV is still set, so they come back as soon as it
  // ends.
  player.SetEMP(1);
  Steps();
  EXPECT_TRUE(Shows(minimap, "_empAttackEffect"));
  EXPECT_EQ(enemies(), 0u);
  player.SetEMP(0);
  Steps();
  EXPECT_EQ(enemies(), 4u);
  EXPECT_TRUE(minimap.MinimapIcons().empty());
}

TEST_F(BattleMapsTest, FlagsHaveTheColoursOfThePlayersSide) {
  Stand("FlagsSaltpan", {-6, 0, -64});
  const auto colorOf = [&](std::string_view part) {
    return ui::FindPart(Part<MinimapController>().Object(), part)
        ->GetComponent<Graphic>()
        ->GetColor();
  };
  EXPECT_EQ(colorOf("_flagA"), MapColors::kOurs);
  EXPECT_EQ(colorOf("_flagB"), MapColors::kTheirs);
  Picture("flags");
}

TEST_F(BattleMapsTest, ACardIsPlacedAtAPointOrAtASpawnPoint) {
  Stand("ConquestFrostdock", {0, 0, -17});
  auto& placement = Part<PowerUpPlacement>();
  std::vector<Vector3> places;
  // The hud's own listener is taken off, so a confirmed place just lands in the list.
  placement.Confirmed.RemoveAll(hud.Get());
  placement.Confirmed.Bind(hud.Get(), [&](int, Vector3 place) { places.push_back(place); });

  placement.Show(1, *Get<PowerUpCardData>("Airstrike"));
  Steps();
  placement.PlacePowerUpPositio(placement.GetMinimapPos({50, 0, -20}));
  // This second point is not taken: the confirmed place below is still (50, 0, -20).
  placement.PlacePowerUpPositio(placement.GetMinimapPos({76.1f, 0, 0}));
  StepFor(0.5f);
  Picture("placement");
  // The airstrike bombs a circle of 12 metres.
  EXPECT_NEAR(
      ui::FindPart(placement.Object(), "_targetArea")->GetComponent<RectTransform>()->Width(),
      placement.GetMinimapPos({24, 0, 0}).x, 0.1f);
  ui.Tap(placement, "_confirmButton");
  ASSERT_EQ(places.size(), 1u);
  EXPECT_LT(glm::distance(places[0], Vector3(50, 0, -20)), 0.01f);

  placement.Show(1, *Get<PowerUpCardData>("Teleport"));
  // Without a chosen spawn point the button confirms nothing, and the list stays at one place.
  ui.Tap(placement, "_confirmButton");
  EXPECT_EQ(places.size(), 1u);
  ui.Tap(placement, "_spawnPointIcons[0]");
  Picture("placement_spawn");
  ui.Tap(placement, "_confirmButton");
  ASSERT_EQ(places.size(), 2u);
  EXPECT_LT(glm::distance(places[1], world.FindFirst<TankSpawnPoint>()->Object().Position()), 2);
  EXPECT_FALSE(placement.ActiveSelf());
}

TEST_F(BattleMapsTest, AMineStaysOnThePlacementMapWhileAnyScanShowsIt) {
  Stand("ConquestFrostdock", {0, 0, -17});
  auto& placement = Part<PowerUpPlacement>();
  placement.Show(1, *Get<PowerUpCardData>("Airstrike"));
  const std::vector<Ref<SceneObject>> mine{&world.Create("Mine")};
  const auto shown = [&] {
    Steps();
    return ui::FindPart(placement.Object(), "_landMineIcons[0]")->ActiveSelf();
  };
  // Two scans show the same mine. Each reset takes one of them back, so the icon goes with the
  // second reset, not with the first.
  for (int scan = 0; scan < 2; ++scan) hud->CreatePowerUpIconForLandMine(mine, {});
  EXPECT_TRUE(shown());
  hud->ResetCreatePowerUpIconForLandMine(mine);
  EXPECT_TRUE(shown());
  hud->ResetCreatePowerUpIconForLandMine(mine);
  EXPECT_FALSE(shown());
}

TEST_F(BattleMapsTest, APhraseReachesTheFeedAndThePanelClosesByItself) {
  Stand("PointsWarMillbrook", {0, 0, -17});
  hud->ChatButtonPressed();
  StepFor(0.3f);
  ui.Tap(Part<ChatPanelWindow>(), "_chatMessageItems[2]");
  const auto& feed = *ui::FindPart(hud->Object(), "_bountyWarChatFeed")->GetComponent<TextFeed>();
  EXPECT_TRUE(feed.Lines()[0]->ActiveInHierarchy());
  EXPECT_TRUE(feed.Lines()[0]->Text().contains("Nice shot!"));
  Picture("chat");
  // Sending a phrase leaves the panel open; it closes later without a tap.
  EXPECT_TRUE(hud->IsChatOpen());
  StepFor(5.3f);
  EXPECT_FALSE(hud->IsChatOpen());
}

}  // namespace
