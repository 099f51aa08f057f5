/*
 * Reads back pixels of the drawn canvas to check that changes reach the screen, and counts
 * rebuilds to check that unchanged parts are left alone. Tests place coloured squares, alter them
 * and photograph the result, so what is compared is the finished picture and not the state of the
 * components. Pictures drawn from shapes are covered too, including drawing in the background,
 * borders, broken input and missing files.
 */
#include <future>

#include "engine/base/enum_names.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/canvas/graphics/drawn_sprite.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/canvas/graphics/vector_art.h"
#include "engine/canvas/mask.h"
#include "engine/canvas/tweens.h"
#include "support/engine/canvas_test.h"

namespace engine {
namespace {

class CanvasPainting : public CanvasTest {
 public:
  Image& Square(uint32_t rgb, Rect area = {0, 0, 100, 100}) {
    Image& image = Put<Image>(area);
    image.SetColor(Color::Rgb(rgb));
    return image;
  }
  // Takes a new photograph on each call, so it sees changes made just before. The point is counted
  // from the lower left and by default is the middle of a default square.
  Color32 Pixel(int x = 50, int y = 50) { return photographer.Take().GetPixel(x, y); }
};

// Leaves the mesh as it is and counts how often it is asked to modify it, which happens once per
// build.
struct CountsBuilds : MeshEffect {
  void ModifyMesh(CanvasMesh& mesh) override { ++builds; }
  int builds = 0;
};

TEST_F(CanvasPainting, EveryKindOfChangeShows) {
  Image &red = Square(0xFF0000), &green = Square(0x00FF00);
  EXPECT_THAT(Pixel(), LooksLike(0x00FF00));
  red.Object().SetAsLastSibling();
  EXPECT_THAT(Pixel(), LooksLike(0xFF0000));
  // A canvas of its own with a higher order beats the sibling order that has just put red in
  // front.
  green.Object().AddComponent<Canvas>().SetSortingOrder(1);
  EXPECT_THAT(Pixel(), LooksLike(0x00FF00));
  // Half green over opaque red mixes to 0x808000. With red switched off, half green over black
  // remains.
  green.Object().AddComponent<CanvasGroup>().SetAlpha(0.5f);
  EXPECT_THAT(Pixel(), LooksLike(0x808000));
  red.SetEnabled(false);
  EXPECT_THAT(Pixel(), LooksLike(0x008000));
  // Midway between white and black the gradient halves the green again, from 0x80 to 0x40.
  green.Object().AddComponent<GradientEffect>().SetColors(Color::White(), Color::Black());
  EXPECT_THAT(Pixel(), LooksLike(0x004000));
  green.Object().DestroyNow();
  EXPECT_THAT(Pixel(), LooksLike(0));
  red.SetEnabled(true);
  canvas.SetEnabled(false);
  EXPECT_THAT(Pixel(), LooksLike(0));
}

TEST_F(CanvasPainting, AMaskClipsWhatIsBelowIt) {
  Mask& mask = Put<Mask>({0, 0, 40, 100});
  Square(0xFF0000).Object().SetParent(&mask.Object());
  EXPECT_THAT(Pixel(39), LooksLike(0xFF0000));
  EXPECT_THAT(Pixel(41), LooksLike(0));
  // Only the mask changes here, yet the child it clips must be drawn anew.
  mask.Rectangle().SetWidth(60);
  EXPECT_THAT(Pixel(41), LooksLike(0xFF0000));
}

TEST_F(CanvasPainting, NothingIsBuiltAgainThatHasNotChanged) {
  Image &still = Square(0xFF0000), &busy = Square(0x00FF00);
  const CountsBuilds& counter = still.Object().AddComponent<CountsBuilds>();
  // The comma runs the frames first and then reads the layer's revision, so pending changes are
  // included.
  auto revision = [this] {
    return Frames(), Service<DrawList>().VisibleLayers().at(0)->Revision();
  };
  const uint32_t first = revision();
  // Setting the colour it already has must not count as a change.
  still.SetColor(still.GetColor());
  EXPECT_EQ(revision(), first);
  busy.SetAlpha(0.5f);
  // Moving a part changes the layer but not the part's own mesh, so the counter stays at 1
  // although both squares were altered.
  still.Rectangle().SetAnchoredX(7);
  EXPECT_NE(revision(), first);
  EXPECT_EQ(counter.builds, 1);
}

TEST_F(CanvasPainting, ANewPictureKeepsTheOldScreenAndNotTheFrame) {
  Image& image = Square(0xFF0000);
  EXPECT_THAT(Pixel(), LooksLike(0xFF0000));
  Service<PictureDrawing>().inBackground = true;
  std::promise<void> allowed;
  // The drawing blocks until the promise is kept, which holds the picture back for as long as the
  // test wants. A future can be fetched from a promise only once, so this function must run only
  // once.
  const auto picture = std::make_shared<DrawnSprite>(Vector2(8), [&] {
    allowed.get_future().wait();
    auto texture = std::make_shared<Texture>(8, 8);
    texture->Fill(Color32(0, 0, 255, 255));
    return texture;
  });
  image.SetSprite(Asset<Sprite>(picture));
  // The new colour is held back together with the sprite. Until the picture is ready the square
  // stays red, not white.
  image.SetColor(Color::White());
  EXPECT_THAT(Pixel(), LooksLike(0xFF0000));
  EXPECT_THAT(Pixel(), LooksLike(0xFF0000));
  // The drawing must be released before a frame is told to complete it, or that frame would wait
  // for something that cannot finish.
  allowed.set_value();
  Service<PictureDrawing>().completesNextFrame = true;
  EXPECT_THAT(Pixel(), LooksLike(0x0000FF));
}

TEST_F(CanvasPainting, ATweenStartsFromWhatItFindsAfterItsDelay) {
  Image& image = Square(0xFF0000);
  TweenAlpha(image, 1, 1, {.delay = 0.5f, .ease = Ease::Linear});
  // Set after the tween was made but before its delay is over, so it starts from 0. After one
  // second the tween is 0.5 seconds in, which gives half red.
  image.SetAlpha(0);
  RunFor(1);
  EXPECT_THAT(Pixel(), LooksLike(0x800000, 10));
  image.Object().DestroyNow();
  // The tween had half a second left when its target was destroyed, so it has to end quietly here.
  RunFor(1);
}

TEST_F(CanvasPainting, FillsCoverTheirShare) {
  using enum Image::Fill;
  // The quarters clockwise from the upper right.
  const struct {
    // Turns start at the top: 0.7 is 252 degrees, past the middle of the third quarter at 225 but
    // short of the fourth at 315. An amount of 9 counts as full.
    Image::Fill direction;
    float amount;
    std::string_view lit;
  } cases[] = {{Rightward, 0.5f, "..##"},        {Leftward, 0.5f, "##.."},
               {Upward, 0.5f, ".##."},           {Downward, 0.5f, "#..#"},
               {Clockwise, 0.25f, "#..."},       {Clockwise, 0.7f, "###."},
               {CounterClockwise, 0.2f, "...#"}, {Clockwise, 9, "####"}};
  Image& image = Square(0xFFFFFF);
  for (const auto& c : cases) {
    image.SetFillDirection(c.direction);
    image.SetFillAmount(c.amount);
    const Texture picture = photographer.Take();
    std::string lit;
    for (auto [x, y] : {std::pair(75, 75), {75, 25}, {25, 25}, {25, 75}})
      lit += picture.GetPixel(x, y).r ? '#' : '.';
    EXPECT_EQ(lit, c.lit) << EnumName(c.direction);
  }
}

TEST_F(CanvasPainting, ShapesAreDrawnUprightAndKeepTheirBorder) {
  // The border of 10 keeps its size while the middle stretches. Shapes count y from the top, so
  // the red strip is at the upper edge.
  Service<Resources>().AddFile("frame.json", R"({"size": [30, 30], "border": 10, "shapes": [
      {"box": [0, 0, 30, 30], "radius": 10, "fill": "#0000FF"},
      {"box": [10, 0, 10, 5], "fill": "#FF0000"},
      {"circle": [25, 15, 4], "erase": true}]})");
  Square(0xFFFFFF, {0, 0, 200, 100}).SetSprite("frame");
  EXPECT_THAT(Pixel(100, 97), LooksLike(0xFF0000));
  EXPECT_THAT(Pixel(100, 92), LooksLike(0x0000FF));
  EXPECT_THAT(Pixel(5, 5), LooksLike(0x0000FF));
  // This point is about 12.7 from the corner's centre at (10, 10) and so outside its radius of 10,
  // while (5, 5) is inside.
  EXPECT_THAT(Pixel(1, 1), LooksLike(0));
  // Five pixels from the right edge matches x 25 in the drawing, and half the height matches y 15,
  // the middle of the erased circle.
  EXPECT_THAT(Pixel(195, 50), LooksLike(0));
}

TEST_F(CanvasPainting, BrokenShapesAreRefusedWithTheirPlace) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"circle": [1, 2]})", "icon.json:2: shapes[0].circle"},
      {R"({"box": [0, 0, 1, 1], "colour": "#FFFFFF"})", "icon.json:2: shapes[0].colour"},
      {R"({"fill": "#FFFFFF"})", "exactly one"},
      {R"({"polygon": [[0, 0], [1, 1]]})", "3 points"}};
  for (const auto& [shape, message] : cases) {
    const auto art = VectorArt::Parse(fmt::format("{{\"shapes\": [\n{}]}}", shape), "icon.json");
    ASSERT_FALSE(art) << shape;
    EXPECT_THAT(art.error(), testing::HasSubstr(message));
  }
}

TEST_F(CanvasPainting, AMissingSpriteShowsAStandInAndIsLoggedOnce) {
  // Two images ask for the same missing sprite, and the log may mention it only once.
  for (int i = 0; i < 2; ++i) Square(0xFFFFFF).SetSprite("icons/none");
  EXPECT_THAT(Pixel(), testing::Not(LooksLike(0)));
  EXPECT_EQ(log.Count("icons/none"), 1);
}

}  // namespace
}  // namespace engine
