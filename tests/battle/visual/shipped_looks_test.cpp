// To look at all of it: BRAKMOR_PICTURES=pictures ./test battle 'LooksTest*'
#include "battle/effects/effect_behaviours.h"
#include "data/clans/social_card_item_data.h"
#include "engine/audio/audio_clip.h"
#include "engine/navigation/nav_mesh.h"
#include "engine/storage/files.h"
#include "support/battle/looks_test.h"

namespace {

using testing::IsEmpty;

// Gives paths without their extension, such as effects/name, for the files directly in the folder.
// Subfolders are not entered.
std::vector<std::string> AssetsIn(const std::string& folder) {
  std::vector<std::string> paths;
  for (const auto& file : std::filesystem::directory_iterator(Folders().assets / folder)) {
    if (file.is_regular_file()) paths.push_back(folder + '/' + file.path().stem().string());
  }
  // The order of a directory listing is unspecified, and sorting keeps pictures and failures in
  // the same order on every machine.
  std::ranges::sort(paths);
  return paths;
}

TEST_F(LooksTest, EveryTankFitsTheLanesAndWearsItsCustoms) {
  Begin();
  // Hides the player's tank, which would otherwise stand in the picture of each model.
  Own().TankVisual().Active(false);
  Look({7.5f, 4.5f, -8}, {0, 1.4f, 0}, 36);
  const auto patterns = AssetsIn("sprites/patterns");
  const std::array wear{"Woodland", "Dunes", "Blizzard", "Pixels", "Stripes", "Lava"};
  for (size_t index = 0; const Def<TankData>& tank : catalogue.tanks) {
    SCOPED_TRACE(tank->Name());
    TankBody& body = Model(tank->Name());
    const Vector3 size = body.GetComponent<BoxCollider>()->size;
    // Half the width plus a margin of 0.4 has to fit the radius for which the lanes were built.
    EXPECT_LE(size.x / 2 + 0.4f, NavSurface().agentRadius);
    EXPECT_GT(body.Object().Find("Turret/Muzzle")->Position().z, size.z / 2);
    EXPECT_EQ(body.Customs().Patterns().size(), patterns.size());
    // Every second tank is dressed, the others stay plain. The index has already moved on inside
    // the block: the second tank sees 2, wears Dunes and a Skull, and the fourth sees 4, wears
    // Blizzard and a Star.
    if (index++ % 2) {
      body.ApplyPattern(Get<TankPatternData>(wear[index / 2 % wear.size()])->CreatePatternItem());
      EXPECT_EQ(body.Customs().BaseBodyMaterial()->GetFloat("_PatternLerp"), 1);
      body.ApplyDecal(Get<TankDecalData>(index % 4 ? "Skull" : "Star")->CreateDecalItem());
      body.ApplyClanFlag(Get<SocialCardItemData>("Banner"));
      body.ApplyClanDec(Get<SocialCardItemData>("Colours")->Template());
    }
    Frames(10);
    photographer.Save("tank_" + tank->Name());
    // Gone at once, as the next model takes the same place.
    body.Object().DestroyNow();
  }
  EXPECT_THAT(log.Lines(Log::Level::Warning), IsEmpty());
}

TEST_F(LooksTest, EveryModeIsDrawn) {
  Begin();
  TankBody &outlined = Model("Anvil", {-7, 0, 0}), &hidden = Model("Anvil", {7, 0, 0});
  // Takes a new picture on each call and reads the pixel just above the turret's origin.
  const auto pixelOf = [&](const TankBody& body) {
    const Vector3 at = camera.WorldToScreenPoint(body.Turret()->Position() + 0.4f * kUp);
    return photographer.Take().GetPixel(RoundToInt(at.x), RoundToInt(at.y));
  };
  SceneObject& wall = Load(R"({"position": [5, 2, -5], "scale": [3, 5, 1], "components": [
      {"type": "MeshRenderer", "_mesh": "effects/meshes/ball"}]})");
  // Three quarters of the way from the camera to the turret, so the wall covers the tank and the
  // colour checked below has to come through it.
  wall.SetPosition(Lerp(camera.Object().Position(), hidden.Turret()->Position(), 0.75f));
  outlined.ApplyOutline(true);
  hidden.ApplyXRay(true);
  BodyOf(Own()).ApplyCloak(false);
  RunFor(0.5);
  EXPECT_THAT(pixelOf(hidden), LooksLike(0xF2452F));
  photographer.Save("modes_0");
  RunFor(0.6);
  photographer.Save("modes_1");
  EXPECT_THAT(log.Lines(Log::Level::Warning), IsEmpty());
}

TEST_F(LooksTest, EveryEffectShellAndTrailShows) {
  Begin();
  TankBody& body = BodyOf(Own());
  Look({15, 7, -12}, {0, 2, -3});
  for (const std::string& path : AssetsIn("effects")) {
    // A Ref, because some effects destroy themselves. Those are photographed after 0.25 s, before
    // they are over.
    const Ref<SceneObject> effect = Effects::Attach(path, body.Object());
    ASSERT_TRUE(effect) << path;
    RunFor(effect->GetComponent<AutoDestroySelf>() ? 0.25 : 1);
    photographer.Save("effect_" + path.substr(path.find('/') + 1));
    effect->DestroyNow();
  }
  for (const Def<AmmoData>& ammo : catalogue.ammo) {
    if (ammo->WeaponType() != AccessoryWeapon::Null) continue;
    EXPECT_TRUE(body.LoadShootEffect(ammo) && body.LoadHitEffect(ammo)) << ammo->AssetName();
    // The hit comes six frames before the shot, so that one picture can show both.
    body.Hit(ammo, {0, 1.2f, 7}, -kForward, false);
    Frames(6);
    body.Shoot(ammo, {0, 1.2f, 40}, -kForward);
    Frames(4);
    photographer.Save("ammo_" + ammo->AssetName());
    // Lets both effects fade before the next ammo is photographed.
    RunFor(2);
  }
  for (const char* trail : {"Dust", "Frost", "Embers"}) {
    // Every trail starts from the same place, since the run before has carried the tank away.
    Own().Respawn({0, 0, -9}, {});
    Frames(6);
    body.ApplyTrail(Get<TankTrailData>(trail)->CreateItem());
    EXPECT_GT(body.Object().Find("LeftTrail")->ChildCount(), 0);
    Own().MoveDirection({0, 1});
    RunFor(1.4);
    photographer.Save(fmt::format("trail_{}", trail));
  }
  EXPECT_THAT(log.Lines(Log::Level::Warning), IsEmpty());
}

TEST_F(LooksTest, EverySoundCanBeHeard) {
  for (const std::string& path : AssetsIn("audio/battle")) {
    // These two lie among the sounds but are not clips.
    if (path.ends_with("/mixer") || path.ends_with("/sources")) continue;
    const auto clip = Asset<AudioClip>(path).Get();
    ASSERT_TRUE(clip) << path;
    // The highest sample must be neither close to silence nor far beyond full scale, which is 1.
    EXPECT_THAT(std::ranges::max(clip->samples),
                testing::AllOf(testing::Gt(0.03f), testing::Lt(1.3f)))
        << path;
  }
}

}  // namespace
