/*
 * Plays cards one after another in a single offline world and expects each to bring up at least
 * one renderer that was not drawing before the cast. A picture is saved at the same moment. Since
 * the world is shared, each round ends by finishing the card, healing the tanks and letting some
 * time pass, so that the next one starts from a quiet scene.
 */
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/stage.h"
#include "support/battle/card_test.h"
#include "support/engine/photographer.h"

namespace {

using CardPicturesTest = CardTest;

TEST_F(CardPicturesTest, EachCardAddsSomethingToSee) {
  OpenOffline();
  Service<Screen>().SetSize(640, 400);
  for (Camera* other : world.FindAll<Camera>()) other->SetEnabled(false);
  SceneObject& eye = Add<Camera>().Object();
  eye.SetPosition({2, 10, -21});
  eye.LookAt({2, 3.5f, 4});
  Photographer photographer{world};
  // The renderers that have something to draw.
  const auto drawn = [&] {
    std::vector<Ref<Renderer>> showing;
    for (Renderer* renderer : Service<Stage>().renderers) {
      // Being registered with the stage is not enough: a renderer without indices for this camera
      // adds nothing to see.
      const auto mesh = renderer->GeometryFor(*eye.GetComponent<Camera>()).mesh;
      if (mesh && !mesh->Indices().empty()) showing.push_back(renderer);
    }
    return showing;
  };

  // The seconds run from the cast to the picture. A card with two phases has two rows and is cast
  // anew for each, such as Airstrike at 2.9 and at 3.45.
  const std::pair<const char*, float> moments[] = {
      {"Repair", 0.6f},   {"Overhaul", 4},        {"TeamRepair", 0.6f},  {"RevengeShield", 1.2f},
      {"Thorns", 1},      {"Overcharge", 2},      {"Mist", 2},           {"Magazine", 0.2f},
      {"Jammer", 0.2f},   {"Cloak", 0.4f},        {"XRay", 0.3f},        {"Pulse", 0.2f},
      {"Magnet", 1},      {"SupplyDrop", 2},      {"Blades", 0.5f},      {"WarZone", 1},
      {"AmmoDepot", 1},   {"Workshop", 1},        {"Bastion", 1.5f},     {"Mine", 0.5f},
      {"Sentry", 2.6f},   {"Sentry", 5.05f},      {"Gunship", 3.8f},     {"Seeker", 0.3f},
      {"Barrage", 0.7f},  {"Airstrike", 2.9f},    {"Airstrike", 3.45f},  {"Vertigo", 3.8f},
      {"Teleport", 0.7f}, {"SelfDestruct", 2.1f}, {"SelfDestruct", 4.3f}};
  for (const auto& [name, seconds] : moments) {
    const bool aside = std::ranges::count(
        std::array<std::string_view, 5>{"Mine", "Sentry", "Seeker", "Teleport", "Gunship"}, name);
    SCOPED_TRACE(name);
    // Taken afresh for each row, so that what an earlier card left behind is not credited to this
    // one.
    const std::vector<Ref<Renderer>> before = drawn();
    const Ref card = &Play(name, nullptr, aside ? std::optional(Vector3(1, 0, -7)) : std::nullopt);
    Run(seconds);
    EXPECT_TRUE(std::ranges::any_of(
        drawn(), [&](const Ref<Renderer>& now) { return !std::ranges::count(before, now); }));
    photographer.Save(fmt::format("card_{}_{}", name, seconds));
    // A short card may have ended by itself during the run, which leaves the Ref empty.
    if (card) card->Finish();
    for (TankController* tank : Tanks()) tank->FullRecover();
    Run(3.1f);
  }
  // A missing model or picture would have drawn a stand-in, with a warning.
  EXPECT_THAT(log.Lines(Log::Level::Warning), testing::IsEmpty());
}

}  // namespace
