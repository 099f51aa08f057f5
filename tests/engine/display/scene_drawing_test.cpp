/*
 * Builds small scenes in front of one camera, photographs them and checks colours at points given
 * in world space. Put makes a renderer with a mesh and material of its own; At asks the camera for
 * the pixel of a point and takes a new picture, so changes between two calls show in the second.
 * Shapes are unlit unless a test asks otherwise, which keeps expected colours exact. An error in
 * the log fails the test in the destructor.
 */
#include "engine/graphics/camera_effects.h"
#include "engine/graphics/draw_list.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/shader_globals.h"
#include "engine/graphics/shapes.h"
#include "engine/graphics/stage.h"
#include "support/engine/photographer.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

// The camera stands at z = -10 and looks at the origin, before a black background.
class SceneDrawing : public WorldTest {
 public:
  SceneDrawing() {
    Service<Screen>().SetSize(160, 120);
    camera.Object().SetPosition({0, 0, -10});
    camera.clear = Camera::Clear::Color;
  }
  ~SceneDrawing() override { EXPECT_THAT(log.Errors(), testing::IsEmpty()); }

  // Place, size and colour come from the shape and are built into the mesh, not set on the object.
  MeshRenderer& Put(const Shape& shape, std::string shader = "Unlit") {
    auto& renderer = Add<MeshRenderer>();
    renderer.SetMesh(BuildMesh({shape}));
    renderer.OwnMaterial().SetShader(shader);
    return renderer;
  }
  // The point only selects a pixel. The colour is that of whatever is drawn there, which may stand
  // nearer or farther than the point.
  Color32 At(Vector3 point) {
    const Vector3 pixel = camera.WorldToScreenPoint(point);
    return photographer.Take().GetPixel(pixel.x, pixel.y);
  }

  static constexpr Color kRed = Color::Rgb(0xFF0000), kBlue = Color::Rgb(0x0000FF);
  Photographer photographer{world};
  Camera& camera = Add<Camera>();
};

TEST_F(SceneDrawing, ThingsShowWhereTheCameraSaysAndHideWhatIsBehind) {
  auto& near = Put({.position = {3, 2, 0}, .color = kRed});
  Put({.position = {0, 0, 5}, .size = {20, 20, 1}, .color = kBlue});
  EXPECT_THAT(At({3, 2, 0}), LooksLike(0xFF0000));
  // The mirrored point must show the wall, so a picture flipped from left to right would fail.
  EXPECT_THAT(At({-3, 2, 0}), LooksLike(0x0000FF));
  near.SetEnabled(false);
  EXPECT_THAT(At({3, 2, 0}), LooksLike(0x0000FF));
}

TEST_F(SceneDrawing, ShadersBlendAsTheirNamesSay) {
  Put({.position = {0, 0, 5}, .size = {4, 4, 1}, .color = kBlue});
  // The rotation turns the upper side of the plane towards -z, where the camera stands.
  auto& pane =
      Put({.shape = Primitive::Plane, .rotation = {-90, 0, 0}, .color = kRed.WithAlpha(0.5f)});
  // Unlit ignores the alpha of 0.5, Transparent mixes half of red with half of blue, and Additive
  // adds half of red to the full blue.
  for (auto [shader, rgb] :
       {std::pair{"Unlit", 0xFF0000}, {"Transparent", 0x80007F}, {"Additive", 0x8000FF}}) {
    pane.OwnMaterial().SetShader(shader);
    EXPECT_THAT(At({0, 0, 0}), LooksLike(rgb)) << shader;
  }
}

TEST_F(SceneDrawing, TheSunLightsTheSideThatFacesItAlsoInAMirror) {
  Add<Lighting>().sunAngles = {0, 90};
  auto& ball = Put({.shape = Primitive::Sphere, .size = Vector3(6)}, "Lit");
  // A scale of -1 reverses the winding of the triangles and mirrors the normals. The sun shines
  // along +x, so the left side must stay the brighter one all the same.
  for (float scale : {1, -1}) {
    ball.Object().SetLocalScale({scale, 1, 1});
    EXPECT_GT(At({-2, 0, -2}).r, At({2, 0, -2}).r + 60) << scale;
  }
}

TEST_F(SceneDrawing, OverlappingShadowsDarkenTheGroundOnce) {
  // The sun falls at 45 degrees towards +x, so a shadow lands as far to the right as its box is
  // high: from x = -2 and height 4 at x = 2.
  Add<Lighting>().sunAngles = {45, 90};
  // Slightly off the vertical, so that the view direction is not parallel to the up axis.
  camera.Object().SetPosition({0, 14, -1});
  camera.Object().LookAt({0, 0, 0});
  Put({.position = {0, -1, 0}, .size = {30, 2, 30}});
  Put({.position = {-2, 4, 0}, .size = {2, 1, 2}});
  const Color32 shadow = At({2, 0, 0});
  EXPECT_LT(shadow.r, 170);
  EXPECT_THAT(At({2, 0, 4}), LooksLike(0xFFFFFF));

  // From x = -4 and height 6 this shadow also lands at x = 2. The pixel must stay exactly as dark
  // as with one box.
  Put({.position = {-4, 6, 0}, .size = {2, 1, 2}});
  EXPECT_EQ(At({2, 0, 0}), shadow);
  // One level below that of the shadows they vanish, and the ground is plain white again.
  Service<ShaderGlobals>().maximumLod = ShaderGlobals::kLodOfShadows - 1;
  EXPECT_THAT(At({2, 0, 0}), LooksLike(0xFFFFFF));
}

TEST_F(SceneDrawing, FogFadesIntoTheHorizonUnderADeeperSky) {
  auto& lighting = Add<Lighting>();
  lighting.skyHorizon = Color::White();
  lighting.skyTop = kBlue;
  lighting.fogStart = 5;
  lighting.fogEnd = 15;
  camera.clear = Camera::Clear::Sky;
  // The front of the box is at z = 0, 10 from the camera. That is halfway from 5 to 15, so black
  // becomes half white.
  Put({.position = {0, 0, 0.5f}, .color = Color::Black()});
  EXPECT_THAT(At({0, 0, 0}), LooksLike(0x808080));
  // Below the horizon the sky keeps the horizon's colour, while high up little red is left of the
  // white.
  EXPECT_THAT(At({4, -1, 0}), LooksLike(0xFFFFFF));
  EXPECT_LT(At({0, 5, 0}).r, 60);
}

TEST_F(SceneDrawing, AChangedMeshAndAShiftedTextureShow) {
  auto stripes = std::make_shared<Texture>(2, 1);
  stripes->filter = Texture::Filter::Nearest;
  stripes->SetPixel(0, 0, kRed);
  stripes->SetPixel(1, 0, kBlue);
  auto& box = Put({.size = {4, 4, 1}});
  box.OwnMaterial().SetTexture("_MainTex", stripes);
  EXPECT_THAT(At({-1, 0, 0}), LooksLike(0xFF0000));
  // Half the width is one texel. The point at x = 1 moves from about 0.74 to 1.24 across the
  // texture, which wraps round to the red half.
  box.OwnMaterial().SetTextureOffset("_MainTex", {0.5f, 0});
  EXPECT_THAT(At({1, 0, 0}), LooksLike(0xFF0000));

  // The mesh is changed in place after it has been drawn, so the renderer must notice the new
  // content without a new SetMesh.
  box.GetMesh()->Clear();
  AddShape(*box.GetMesh(), {.position = {5, 0, 0}});
  EXPECT_THAT(At({1, 0, 0}), LooksLike(0x000000));
}

TEST_F(SceneDrawing, ALaterCameraDrawsItsLayersOverItsViewport) {
  Put({.size = {40, 40, 1}, .color = kBlue});
  // The red box stands behind the blue wall, so the first camera does not show it. The overlay
  // sees layer 5 alone and must not be held back by the depth the first camera left.
  Put({.position = {0, 0, 5}, .size = Vector3(3), .color = kRed}).Object().layer = 5;
  auto& overlay = camera.Object().AddChild("Overlay").AddComponent<Camera>();
  overlay.depth = 1;
  overlay.cullingMask = 1 << 5;
  overlay.clear = Camera::Clear::Keep;
  overlay.viewport = {0.5f, 0, 0.5f, 1};
  const Texture picture = photographer.Take();
  // The overlay fills the right half, so its centre is at x = 120. Away from the red box, Keep
  // leaves the blue of the first camera.
  EXPECT_THAT(picture.GetPixel(120, 60), LooksLike(0xFF0000));
  EXPECT_THAT(picture.GetPixel(120, 100), LooksLike(0x0000FF));
  EXPECT_THAT(picture.GetPixel(80, 60), LooksLike(0x0000FF));
}

TEST_F(SceneDrawing, ARenderTargetShowsInTheDrawListWithItsAlpha) {
  Put({.position = {0, 3, 0}, .size = Vector3(3), .color = kRed});
  // A transparent background lets the blue rectangle below show wherever the target holds nothing.
  camera.backgroundColor = Color::Clear();
  camera.targetTexture = Texture::CreateRenderTarget(32, 32);
  auto layer = Service<DrawList>().AddLayer();
  layer->Edit().emplace_back().AddRect({0, 0, 160, 120}, kBlue);
  layer->Edit()
      .emplace_back(DrawBatch{.texture = camera.targetTexture.Get()})
      .AddRect({0, 0, 100, 100}, {});
  const Texture picture = photographer.Take();
  // The box is above the middle of the view. Red at y = 76 and blue at 24 prove that the picture
  // is not upside down.
  EXPECT_THAT(picture.GetPixel(50, 76), LooksLike(0xFF0000));
  EXPECT_THAT(picture.GetPixel(50, 24), LooksLike(0x0000FF));
}

TEST_F(SceneDrawing, BlursSpreadAnEdgeOnlyWhileTheyAreEnabled) {
  Put({.position = {3, 0, 0}, .size = {4, 20, 0.01f}});
  // The box ends at x = 5, so this point is just outside it and gets light only from a blur. The
  // wide tolerance of 90 still rules out both black and white.
  const Vector3 beside(5.25f, 0, 0);
  const auto check = [&](Component& effect) {
    EXPECT_THAT(At(beside), LooksLike(0x808080, 90));
    // Switching the effect off also leaves a sharp picture for the next one.
    effect.SetEnabled(false);
    EXPECT_THAT(At(beside), LooksLike(0x000000));
  };
  check(camera.Object().AddComponent<BlurEffect>());
  check(camera.Object().AddComponent<RadialBlur>());
}

TEST_F(SceneDrawing, MotionBlurKeepsAShareOfTheFrameBefore) {
  auto& box = Put({});
  camera.Object().AddComponent<MotionBlur>().blurAmount = 0.5f;
  EXPECT_THAT(At({0, 0, 0}), LooksLike(0xFFFFFF));
  box.SetActive(false);
  // The new frame is black and the one before was white, so a share of 0.5 gives 0x80. Another
  // picture taken in between would lower it further.
  EXPECT_THAT(At({0, 0, 0}), LooksLike(0x808080));
}

TEST_F(SceneDrawing, OnlyWhatIsBrightBlooms) {
  Put({.position = {-3, 0, 0}, .size = Vector3(2)});
  Put({.position = {3, 0, 0}, .size = Vector3(2), .color = Color::Rgb(0x808080)});
  auto& bloom = camera.Object().AddComponent<BloomEffect>();
  // The boxes end at y = 1, so light at 1.4 is spill. The white box spills, the grey one does not
  // and keeps its own colour.
  EXPECT_GT(At({-3, 1.4f, 0}).r, 20);
  EXPECT_THAT(At({3, 1.4f, 0}), LooksLike(0x000000));
  EXPECT_THAT(At({3, 0, 0}), LooksLike(0x808080));
  bloom.SetEnabled(false);
  EXPECT_THAT(At({-3, 1.4f, 0}), LooksLike(0x000000));
}

TEST_F(SceneDrawing, BakedLightLiesOnLitSurfacesAndOnPaint) {
  const auto leftDark = std::make_shared<Texture>(2, 1), white = std::make_shared<Texture>(1, 1);
  // Only the right texel is set to white; the left one stays dark.
  leftDark->SetPixel(1, 0, Color32());
  white->Fill(Color32());
  for (const char* shader : {"Lit", "Paint"}) {
    SCOPED_TRACE(shader);
    // Resets the globals, so that the second shader does not start with the maps of the first.
    ShaderGlobals& globals = Service<ShaderGlobals>() = {};
    const MeshRenderer& wall = Put({.size = {8, 4, 1}}, shader);
    const Color32 plain = At({2, 0, 0});
    globals.textures["_directionalShadowMap"] = leftDark;
    EXPECT_LT(At({-2, 0, 0}).r, plain.r / 4);
    EXPECT_NEAR(At({2, 0, 0}).r, plain.r, 2);

    globals.textures["_planarGIMap"] = white;
    // Green is halved and red is kept, which shows that the planar light is multiplied by this
    // colour.
    globals.colors["_planarModulation"] = Color(1, 0.5f, 1);
    EXPECT_NEAR(At({2, 0, 0}).r, plain.r, 2);
    EXPECT_NEAR(At({2, 0, 0}).g, plain.g / 2, 4);

    // Moves the wall out of the area of both maps. There the surface must look exactly as it did
    // without them, not take on the colour at their edge.
    const Matrix4 elsewhere = Placement({-9, 0, 0}, Quaternion(1, 0, 0, 0), Vector3(1));
    globals.matrices = {{"_shadowCamera", elsewhere}, {"_planarCamera", elsewhere}};
    EXPECT_EQ(At({2, 0, 0}), plain);
    // Without the matrices the maps would apply again, so the next check rests on the detail level
    // alone.
    globals.matrices.clear();
    globals.maximumLod = ShaderGlobals::kLodOfFineLight - 1;
    EXPECT_EQ(At({2, 0, 0}), plain);
    // The wall of the next round stands in the same place and must not share it with this one.
    wall.Object().DestroyNow();
  }
}

TEST_F(SceneDrawing, ATextureShowsTheLargerPictureLoadedIntoIt) {
  const auto texture = std::make_shared<Texture>(1, 1);
  texture->Fill(Color32());
  Put({.size = Vector3(4)}).OwnMaterial().SetTexture("_MainTex", texture);
  EXPECT_THAT(At({0, 0, 0}), LooksLike(0xFFFFFF));
  Texture green(8, 8);
  green.Fill(Color::Rgb(0x00FF00));
  // The texture grows from 1 by 1 to 8 by 8 after it has been drawn, and the material still holds
  // the same object. The failed load that follows must leave the green picture in place.
  ASSERT_TRUE(texture->LoadImage(green.EncodePng()));
  EXPECT_FALSE(texture->LoadImage("no picture"));
  EXPECT_THAT(At({0, 0, 0}), LooksLike(0x00FF00));
}

}  // namespace
}  // namespace engine
