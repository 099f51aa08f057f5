#include "battle/bots/ai_controller.h"
#include "battle/scene/map_event_trigger.h"
#include "battle/scene/scene_tank.h"
#include "battle/scenery/map_events.h"
#include "battle/scenery/mesh_animation.h"
#include "battle/scenery/moving_scenery.h"
#include "battle/scenery/scene_sounds.h"
#include "battle/scenery/water.h"
#include "core/behaviours/render_switches.h"
#include "engine/animation/animator.h"
#include "engine/audio/audio.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/cloth.h"
#include "engine/graphics/lighting.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/shader_globals.h"
#include "support/battle/shipped_match_test.h"
#include "support/engine/photographer.h"

namespace {

class SceneryTest : public ShippedMatchTest {
 public:
  int CountSounds(float seconds) {
    int played = 0;
    Service<Audio>().Played.Bind(&hud,
                                 [&](const AudioSource&, const AudioClip&, float) { ++played; });
    for (float time = 0; time < seconds; time += 0.25f) world.Step(0.25);
    Service<Audio>().Played.RemoveAll(&hud);
    return played;
  }
};

TEST_F(SceneryTest, ARoomRunsNone) {
  StartRoom("FreeForAllMillbrook");
  Steps(2);
  EXPECT_EQ(world.FindFirst<WaveWater>(), nullptr);
}

TEST_F(SceneryTest, ATankKnocksOverWhatItDrivesInto) {
  StartOffline("FreeForAllFrostdock");
  Photographer photographer(world);
  photographer.Take();
  Steps(2);

  const SceneObject& skittle = world.FindFirst<ApplyForceMapEvent>()->Object();
  const SceneObject& body = *skittle.Find("Body");
  session.LocalController()->ForceState({.position = skittle.Position()});
  StepFor(0.5f);
  EXPECT_FALSE(body.GetComponent<Rigidbody>()->isKinematic);
  EXPECT_TRUE(skittle.Find("Sound")->ActiveSelf());
}

TEST_F(SceneryTest, AFenceBreaksUnderATank) {
  StartOffline("FreeForAllMillbrook");
  Photographer photographer(world);
  photographer.Take();
  Steps(2);
  SceneObject& fence = *world.FindFirst<DestroySelfMapEvent>()->Object().Parent();
  const SceneObject& pales = *fence.Find("Broken/Pales");
  EXPECT_FALSE(pales.ActiveSelf());
  session.LocalController()->ForceState({.position = fence.Position()});
  StepFor(0.5f);
  EXPECT_EQ(fence.Find("Standing"), nullptr);
  EXPECT_TRUE(pales.ActiveSelf());
}

TEST_F(SceneryTest, TheCraneCarriesItsLoadToTheQuayAndBack) {
  StartRoom("FreeForAllFrostdock");
  Photographer photographer(world);
  photographer.Take();
  Steps(2);
  const SceneObject& load = world.FindFirst<MachineUpDownSound>()->Object();
  const auto hangsAfter = [&](float seconds) {
    for (float time = 0; time < seconds; time += 0.1f) world.Step(0.1);
    const Bounds bounds = load.GetComponent<MeshRenderer>()->WorldBounds();
    return std::pair(RoundToInt(bounds.Center().x), RoundToInt(bounds.min.y));
  };
  const std::pair onDeck(-99, 5), onQuay(-84, 0);
  EXPECT_EQ(hangsAfter(1), onDeck);
  EXPECT_GT(hangsAfter(9).second, 12);
  EXPECT_EQ(hangsAfter(12), onQuay);
  EXPECT_EQ(hangsAfter(25), onDeck);
  EXPECT_EQ(hangsAfter(25), onQuay);
}

class MapLifeTest : public SceneryTest, public testing::WithParamInterface<const char*> {
 public:
  SceneObject& Top(std::string_view name) {
    for (SceneObject* top : world.Roots()) {
      if (top->name == name) return *top;
    }
    throw KeyNotFoundError(fmt::format("The scene has no \"{}\"", name));
  }
};

TEST_P(MapLifeTest, RunsWithoutAWarning) {
  StartRoom(fmt::format("FreeForAll{}", GetParam()));
  Photographer photographer(world);
  photographer.Take();
  Camera::Main()->SetActive(false);
  SceneObject& eye = Add<Camera>().Object();
  for (int frame = 0; frame < 190; ++frame) world.Step(0.25);

  // Nothing of it may stop a shell, a tank or a bot on its way.
  for (const Collider* collider : Top("Life").GetComponentsInChildren<Collider>())
    EXPECT_TRUE(collider->isTrigger || !collider->Enabled()) << collider->Object().Path();

  eye.SetPosition({-38, 6, 6});
  eye.LookAt({-76, 5, 6});
  photographer.Save(GetParam());
  EXPECT_THAT(log.Lines(Log::Level::Warning), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(, MapLifeTest, testing::Values("Millbrook", "Saltpan", "Frostdock"));

TEST_F(SceneryTest, AStormDarkensTheSaltpanAndLeavesItAsItWas) {
  StartRoom("FreeForAllSaltpan");
  Photographer photographer(world);
  photographer.Take();
  const auto sunAfter = [&](float seconds) {
    for (float time = 0; time < seconds; time += 0.25f) world.Step(0.25);
    return world.FindFirst<Lighting>()->sunColor;
  };
  const Color clear = sunAfter(5);
  EXPECT_LT(sunAfter(35).r, clear.r);
  EXPECT_EQ(sunAfter(60), clear);
}

TEST_F(SceneryTest, ATriggerPushesByTheSpeedAndFiresOnce) {
  SceneObject& post =
      Load(R"({"components": [{"type": "MapEventTrigger", "_once": true, "_events": ["."]},
    {"type": "ApplyForceMapEvent", "_object": ".", "_force": [30, 0, 0], "_delay": 0.2},
    {"type": "Rigidbody", "isKinematic": true}]})");
  SceneObject& tank = world.Create("Tank");
  for (int entry = 0; entry < 2; ++entry)
    post.GetComponent<MapEventTrigger>()->RunEvent(tank, -0.5f);
  StepFor(0.1f);
  EXPECT_TRUE(post.GetComponent<Rigidbody>()->isKinematic);
  StepFor(0.2f);
  EXPECT_NEAR(post.GetComponent<Rigidbody>()->velocity.z, -4, 0.01);
}

TEST_F(SceneryTest, ARippleSpreadsAndDiesOutEvenInLongFrames) {
  auto& water =
      *Load(
           R"({"components": [{"type": "WaveWater", "waterLength": 9, "waterWidth": 7, "damping": 0.5}]})")
           .GetComponent<WaveWater>();
  Steps();
  water.MoveVertix(4, 3, 1);
  Steps();
  EXPECT_GT(water.HeightAt(4, 2), 0);
  EXPECT_EQ(water.HeightAt(3, 2), 0);
  for (int frame = 0; frame < 200; ++frame) world.Step(0.3);
  EXPECT_NEAR(water.HeightAt(4, 3), 0, 0.01);
}

TEST_F(SceneryTest, AmbienceCopesWithOneClipAndWithLongWaits) {
  SceneObject& birds =
      Load(R"({"components": [{"type": "AudioSource"}, {"type": "RandomAudioPlayer",
    "_audioClips": ["audio/maps/lark"], "_audioSource1": ".", "_audioSource2": "."}]})");
  EXPECT_GE(CountSounds(62), 4);
  birds.DestroyNow();
  Load(R"({"components": [{"type": "AudioSource"}, {"type": "BoatSounds",
    "_boatSounds": ["audio/maps/horn"], "_secondstoTriggerMin": 70, "_secondsToTriggerMax": 71}]})");
  EXPECT_EQ(CountSounds(150), 2);
}

TEST_F(SceneryTest, AFadedSoundKeepsItsVolumeForTheNextTime) {
  SceneObject& fan =
      Load(R"({"components": [{"type": "LateralSound", "_audioSource": ".", "FadeTime": 1},
    {"type": "AudioSource", "clip": "audio/maps/wind", "volume": 0.5, "playOnEnable": true}]})");
  const AudioSource& source = *fan.GetComponent<AudioSource>();
  fan.GetComponent<LateralSound>()->Stop();
  StepFor(0.5f);
  EXPECT_NEAR(source.volume, 0.25, 0.03);
  StepFor(0.7f);
  EXPECT_FALSE(source.IsPlaying());
  EXPECT_EQ(source.volume, 0.5f);
}

TEST_F(SceneryTest, AMeshAnimationStaysWithinItsKeys) {
  for (const char* mode : {"Once", "Loop", "PingPong"}) {
    for (const char* more : {"", R"(, "modes/pole_mesh")"}) {
      SceneObject& object = Load(fmt::format(
          R"({{"components": [{{"type": "MeshAnimation", "_mode": "{}", "_frames": ["modes/pole_mesh"{}]}}]}})",
          mode, more));
      for (const double seconds : {0.01, 0.3, 0.02, 0.3}) world.Step(seconds);
      object.GetComponent<MeshAnimation>()->PlayReverse();
      for (const double seconds : {0.01, 0.3, 0.02, 0.3}) world.Step(seconds);
      EXPECT_NEAR(object.GetComponent<MeshRenderer>()->WorldBounds().max.y, 7.4, 0.1) << mode;
    }
  }
}

TEST_F(SceneryTest, OneVariantIsKeptForTheQualityLevel) {
  for (const auto& [level, kept] : {std::pair(1, "B"), {5, "C"}}) {
    Service<QualityLevel>().SetLevelNumber(level);
    const SceneObject& tree =
        Load(R"({"components": [{"type": "LodChooser", "_lodLevels": ["A", "B", "C"]}],
      "children": [{"name": "A"}, {"name": "B"}, {"name": "C"}]})");
    Steps();
    ASSERT_EQ(tree.ChildCount(), 1);
    EXPECT_EQ(tree.Child(0).name, kept);
  }
}

TEST_F(SceneryTest, ASceneTankMayHaveADriver) {
  session.SetOfflineMode(true);
  TankController& tank = TankController::Create(*Get<TankData>("Anvil"), Vector3(0));
  tank.SetActive(false);
  ReadJson(tank.Object().AddComponent<SceneTank>(),
           *Json::Parse(R"({"_tankData": "Anvil", "_enableAI": true, "_dontRespawn": true})"));
  StartOffline("FreeForAllMillbrook");
  Steps(2);
  EXPECT_EQ(tank.GetComponent<AIController>()->Difficulty(), BotDifficulty::Easy);
  EXPECT_TRUE(tank.DontRespawn());
}

using SceneParts = WorldTest;

TEST_F(SceneParts, AnAnimationsEventsPlayParticlesByNumberAndByName) {
  auto& player = Add<ParticlePlayOnAnimation>();
  for (const char* name : {"Steam", "Sparks"}) {
    player.Particles.push_back(&player.Object().AddChild(name).AddComponent<ParticleSystem>());
  }
  Frames();
  const auto playingAfter = [&](double seconds) {
    for (const auto& particle : player.Particles) particle->Stop();
    RunFor(seconds);
    return std::pair(player.Particles[0]->IsEmitting(), player.Particles[1]->IsEmitting());
  };
  player.Object().AddComponent<Animator>().states = {
      {.name = "Default",
       .length = 1,
       .loop = true,
       .events = {{0, "PlayByID", "1"}, {0.5f, "PlayByName", "Steam"}}}};
  for (int pass = 0; pass < 2; ++pass) {
    EXPECT_EQ(playingAfter(0.2), std::pair(false, true));
    EXPECT_EQ(playingAfter(0.4), std::pair(true, false));
    EXPECT_EQ(playingAfter(0.3), std::pair(false, false));
    RunFor(0.05);
  }
}

TEST_F(SceneParts, AFloatingClothSinksMoreSlowly) {
  const auto sunk = [&](bool floats, double seconds) {
    SceneObject& flag = Add<Cloth>().Object();
    flag.SetRotation(Euler({90, 0, 0}));
    if (floats) flag.AddComponent<Example>();
    RunFor(seconds);
    return -flag.GetComponent<MeshRenderer>()->WorldBounds().min.y;
  };
  EXPECT_NEAR(sunk(true, 0.2) / sunk(false, 0.2), 0.5, 0.1);
  EXPECT_NEAR(sunk(true, 8), 1, 0.1);
}

TEST_F(SceneParts, BakedLightGoesWithItsScene) {
  SceneObject& probe =
      Load(R"({"components": [{"type": "PlanarProbe"}, {"type": "DirectionalShadowMap"}]})");
  Frames();
  EXPECT_EQ(Service<ShaderGlobals>().textures.size(), 2);
  probe.DestroyNow();
  EXPECT_TRUE(Service<ShaderGlobals>().textures.empty());
}

}  // namespace
