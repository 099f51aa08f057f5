/*
 * Writes one template for each kind of pickup. Kinds() is the table of names, colours and models,
 * and AddItems walks through it: it writes the mesh, then wraps it in a node with the item
 * component, a trigger, a parachute and sparks. The path made from the file name links them, since
 * mesh, template and stable id all derive from it. A new pickup therefore needs just a new row in
 * the table.
 */
#include "content_generator/models/item_models.h"

#include "content_generator/models/model.h"
#include "engine/fields/mapping.h"

namespace ContentGenerator {
namespace {

using Array = Json::Array;
using Object = Json::Object;

constexpr int kTriggerLayer = 11;
constexpr Color kWhite = Rgb(0xF4F1E8), kDark = Rgb(0x3A4350), kGold = Rgb(0xF2B632);

// The component serves as the type of the item and as the name of its root node. The colour is
// that of the sparks; the model brings its own.
struct Kind {
  std::string file, component;
  Color color;
  Model model;
};

// With a sign that stands out of its four sides.
Model Crate(Color color, const Model& sign) {
  Model crate{Box({0, 0.8f, 0}, Vector3(1.6f), color).Bevel(0.12f)};
  // A stroke is 1.66 deep and the crate 1.6, so it stands out by 0.03 at front and back. Swapping
  // x and z in the copy gives the other two sides: position -0.36, 0.8, 0 with size 0.2, 0.9, 1.66
  // becomes 0, 0.8, -0.36 with 1.66, 0.9, 0.2. Rotation is not swapped, so strokes must be
  // unturned.
  for (Shape stroke : sign) {
    crate.push_back(stroke);
    std::swap(stroke.position.x, stroke.position.z);
    std::swap(stroke.size.x, stroke.size.z);
    crate.push_back(stroke);
  }
  return crate;
}

Piece Stroke(float x, float y, float width, float height) {
  return Box({x, 0.8f + y, 0}, {width, height, 1.66f}, kWhite);
}

// Two cones of equal width meet at 1.1 times the size: the upper one spans 1.1 to 1.9, the lower
// one, upside down, 0.1 to 1.1.
Model Gem(Color color, float size) {
  return {
      Cone({0, 1.5f * size, 0}, 1.3f * size, 0.8f * size, color).Sides(6),
      Cone({0, 0.6f * size, 0}, 1.3f * size, size, Darker(color, 0.2f)).Sides(6).Turn(0, 0, 180)};
}

std::vector<Kind> Kinds() {
  constexpr Color kGreen = Rgb(0x3FA85A), kRed = Rgb(0xD2453C), kOrange = Rgb(0xEE8A2B),
                  kBlue = Rgb(0x3F86D0), kIce = Rgb(0x6FD8F0),
                  kWarPoints = Rgb(0xE87920);  // The colour of their badge.
  return {
      {"fix_pack", "FixPackItem", kGreen,
       Crate(kGreen, {Stroke(0, 0, 1, 0.3f), Stroke(0, 0, 0.3f, 1)})},
      {"damage", "DamagePowerUpItem", kRed,
       Crate(kRed, {Stroke(0, 0.15f, 0.28f, 0.7f), Stroke(0, -0.42f, 0.28f, 0.2f)})},
      {"fire_rate", "FireRatePowerUpItem", kOrange,
       Crate(kOrange, {Stroke(-0.36f, 0, 0.2f, 0.9f), Stroke(0, 0, 0.2f, 0.9f),
                       Stroke(0.36f, 0, 0.2f, 0.9f)})},
      {"score", "ScorePackItem", kBlue,
       Crate(kBlue, {Stroke(-0.36f, -0.25f, 0.24f, 0.4f), Stroke(0, -0.1f, 0.24f, 0.7f),
                     Stroke(0.36f, 0.05f, 0.24f, 1)})},
      {"soft_currency",
       "SoftCurrencyItem",
       kGold,
       {Post({0, 0.2f, 0}, 1.4f, 0.26f, kGold).Row(4, {0.06f, 0.3f, 0})}},
      {"hard_currency", "HardCurrencyItem", kIce, Gem(kIce, 1)},
      {"gas",
       "GasPackItem",
       kRed,
       {Post({0, 0.8f, 0}, 1.2f, 1.6f, kRed),
        Post({0, 0.5f, 0}, 1.28f, 0.1f, kDark).Row(2, {0, 0.6f, 0})}},
      {"points", "NormalIntegralItem", kWarPoints, Gem(kWarPoints, 0.8f)},
      {"points_booster", "SpecialIntegralItem", kGold, Gem(kGold, 1.5f)},
  };
}

Model Parachute() {
  Model parachute{Cone({0, 5.6f, 0}, 5, 1.4f, kWhite).Sides(10)};
  // The cords start near the axis at a height of about 1.5, inside a crate's top, and end near x
  // or z = 2.4 at 4.9, under the rim of the canopy. The signs of the two turns differ because a
  // positive roll tips a post towards -x, but a positive pitch towards +z.
  for (const float side : {-1, 1}) {
    parachute.push_back(Post({1.2f * side, 3.2f, 0}, 0.05f, 4.1f, kDark).Turn(0, 0, -35 * side));
    parachute.push_back(Post({0, 3.2f, 1.2f * side}, 0.05f, 4.1f, kDark).Turn(35 * side, 0, 0));
  }
  return parachute;
}

Json Sparks(Color color, float speed, float rate) {
  return Object{{"type", "ParticleSystem"},
                {"additive", true},
                {"startColor", color},
                {"startSize", 0.35f},
                {"startSpeed", speed},
                {"rateOverTime", rate},
                {"shape", Object{{"kind", "Sphere"}, {"radius", 1.2f}}},
                {"acceleration", Triple({0, 3, 0})}};
}

}  // namespace

void AddItems(Output& output) {
  // Made once, outside the loop, so that the mesh is written a single time and all items share it.
  const Json parachute =
      Node("Parachute", {}, {AddMesh(output, "items/parachute_mesh", Parachute())});
  const Json trigger = Object{{"type", "SphereCollider"},
                              {"isTrigger", true},
                              {"center", Triple({0, 1, 0})},
                              {"radius", 1.5f}};
  for (const Kind& kind : Kinds()) {
    const std::string path = "items/" + kind.file;
    // Parachute and Highlight repeat the names of the child nodes below. Rename them together.
    const Json item = Object{{"type", kind.component},
                             {"_spawnerObject", "Parachute"},
                             {"_highlightEffect", "Highlight"},
                             {"_pickedUpFeedback", "effects/pick_up"},
                             {"_templateAssetId", StableId(path)}};
    Json root =
        Node(kind.component, {}, {item, trigger, AddMesh(output, path + "_mesh", kind.model)},
             {parachute, Node("Highlight", {0, 0.5f, 0}, {Sparks(kind.color, 0.3f, 10)})});
    // Node() has no parameter for the layer, so it is set before the template goes out.
    root.Set("layer", kTriggerLayer);
    output.Add(path, root);
  }
}

}  // namespace ContentGenerator
