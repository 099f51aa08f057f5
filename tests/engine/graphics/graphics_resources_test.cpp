/*
 * Checks meshes, materials and textures as data: built from shapes, decoded from text or PNG, or
 * loaded by path through Resources. Volume measures built meshes, while files added under a name
 * stand for stored ones. Bad input is expected to give an error or an exception, and a lost path a
 * usable replacement.
 */
#include "engine/base/enum_names.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/shapes.h"
#include "support/engine/photographer.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

using testing::HasSubstr;
using GraphicsResources = WorldTest;

// Positive only for a closed skin whose triangles all face outwards.
float Volume(const Mesh& mesh) {
  // Adds up the signed volumes of the tetrahedra between the origin and each triangle. A triangle
  // facing away from the origin counts as positive and one facing it as negative, so what lies
  // outside the solid cancels out.
  float volume = 0;
  for (size_t i = 0; i < mesh.Indices().size(); i += 3) {
    const auto corner = [&](int n) { return mesh.Vertices()[mesh.Indices()[i + n]].position; };
    volume += glm::dot(corner(0), glm::cross(corner(1), corner(2))) / 6;
  }
  return volume;
}

TEST_F(GraphicsResources, SolidsAreClosedFaceOutwardsAndFillTheirBox) {
  using enum Primitive;
  const std::pair<Shape, float> sharesOfTheBox[] = {{{Box}, 1},
                                                    {{.shape = Box, .bevel = 0.1f}, 0.99f},
                                                    {{.shape = Box, .taper = {0, 0}}, 1.f / 3},
                                                    {{Wedge}, 0.5f},
                                                    {{.shape = Cylinder, .sides = 64}, kPi / 4},
                                                    {{.shape = Cylinder, .sides = 4}, 0.5f},
                                                    {{.shape = Cone, .sides = 64}, kPi / 12},
                                                    {{.shape = Sphere, .sides = 64}, kPi / 6}};
  for (auto [shape, share] : sharesOfTheBox) {
    SCOPED_TRACE(EnumName(shape.shape));
    // Away from the origin a hole or a turned triangle changes the sum, which it might not do for
    // a shape centred there.
    shape.position = {5, 6, 7};
    shape.size = {2, 3, 4};
    const auto mesh = BuildMesh({shape});
    // The box holds 2 * 3 * 4 = 24, so the quotient is the share that the shape fills. With 64
    // sides the round ones come within 0.01 of the exact value.
    EXPECT_NEAR(Volume(*mesh) / 24, share, 0.01);
    EXPECT_LT(glm::distance(mesh->LocalBounds().min, Vector3(4, 4.5, 5)), 1e-3);
    for (const Vertex& vertex : mesh->Vertices()) {
      ASSERT_NEAR(glm::length(vertex.normal), 1, 1e-3);
      // No normal may point back towards the centre of the shape.
      ASSERT_GE(glm::dot(vertex.normal, vertex.position - shape.position), -1e-3);
    }
  }
}

TEST_F(GraphicsResources, AStoredMeshRepeatsAndMirrorsItsShapes) {
  Service<Resources>().AddFile("wheels.json", R"({"shapes": [
    {"position": [2, 0, 0], "color": "#FF0000", "count": 3, "step": [0, 0, 2], "mirror": true}]})");
  const auto mesh = Service<Resources>().Load<Mesh>("wheels");
  ASSERT_TRUE(mesh);
  // Three boxes at z = 0, 2 and 4, and their mirror images at x = -2, make 6 unit boxes. Mirrored
  // triangles need their winding reversed, or their volume would be subtracted. Sideways the boxes
  // reach from -2.5 to 2.5, hence the size of 5.
  EXPECT_NEAR(Volume(*mesh), 6, 1e-3);
  EXPECT_EQ(mesh->LocalBounds().Size(), Vector3(5, 1, 5));
  EXPECT_THAT(mesh->Vertices().back().color, LooksLike(0xFF0000));
}

TEST_F(GraphicsResources, MistakesInFilesAreNamedWithTheirLine) {
  EXPECT_THAT(Mesh::Decode("{\"shapes\": [\n{\"shape\": \"Torus\"}]}", "ring.json").error(),
              HasSubstr("ring.json:2"));
  EXPECT_THAT(Material::Decode("{\n\"colours\": {}}", "paint.json").error(),
              HasSubstr("paint.json:2"));
  // Three vertices allow the indices 0 to 2.
  EXPECT_THROW(Mesh().Set(std::vector<Vertex>(3), std::array<uint32_t, 3>{0, 1, 3}), RangeError);
}

TEST_F(GraphicsResources, APrivateMaterialLeavesTheSharedOneAlone) {
  Service<Resources>().AddFile("paint.json", R"({"shader": "Additive", "floats": {"_Charge": 2},
    "textures": {"_MainTex": {"scale": [4, 4]}}})");
  auto &first = Add<MeshRenderer>(), &second = Add<MeshRenderer>();
  first.SetMaterial("paint");
  second.SetMaterial("paint");
  // From here on the first renderer has a copy of its own, which keeps the texture scale of the
  // file.
  first.OwnMaterial().SetFloat("_Charge", 3);

  EXPECT_EQ(first.OwnMaterial().GetFloat("_Charge"), 3);
  EXPECT_EQ(first.OwnMaterial().GetTextureScale(), Vector2(4));
  EXPECT_EQ(second.SharedMaterial()->GetFloat("_Charge"), 2);
  // The file names no queue; it follows from the Additive shader.
  EXPECT_EQ(second.SharedMaterial()->RenderQueue(), Material::kTransparentQueue);
}

TEST_F(GraphicsResources, WhatIsMissingGetsAStandInAndOneLine) {
  auto& renderer = Add<MeshRenderer>();
  renderer.SetMesh("lost/mesh");
  renderer.SetMaterial("lost/material");
  renderer.OwnMaterial().SetTexture("_MainTex", "lost/picture");
  // Asking twice must not log twice.
  for (int i = 0; i < 2; ++i)
    EXPECT_TRUE(renderer.GetMesh() && renderer.SharedMaterial()->GetTexture());
  for (const char* path : {"lost/mesh", "lost/material", "lost/picture"})
    EXPECT_EQ(log.Count(path), 1) << path;
}

TEST_F(GraphicsResources, APictureSurvivesPngAndNoPartOfOneIsTaken) {
  Texture texture(3, 2);
  texture.SetPixel(2, 0, {10, 20, 30, 40});
  const std::string png = texture.EncodePng();
  EXPECT_TRUE(std::ranges::equal(Texture::Decode(png).value()->Bytes(), texture.Bytes()));
  // Cuts the file at each length up to the last 20 bytes. The final 12 bytes of a PNG are its end
  // mark and hold no pixels.
  for (size_t size = 0; size < png.size() - 20; ++size)
    EXPECT_FALSE(Texture::Decode(png.substr(0, size))) << size;
  EXPECT_THROW(texture.SetPixel(3, 0, {}), RangeError);
}

}  // namespace
}  // namespace engine
