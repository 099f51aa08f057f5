/*
 * Fills draw layers with rectangles on a screen of 64 by 32, photographs the result and compares
 * single pixels. Cover adds a batch to a layer and returns it for further settings, and Pixel
 * takes a new picture at each call, so an expectation sees the layers as they are at that moment.
 * The destructor fails a test that has logged an error.
 */
#include "engine/graphics/draw_list.h"
#include "engine/graphics/screen.h"
#include "support/engine/photographer.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

class FlatDrawing : public WorldTest {
 public:
  FlatDrawing() { Service<Screen>().SetSize(64, 32); }
  ~FlatDrawing() override { EXPECT_THAT(log.Errors(), testing::IsEmpty()); }

  // Use the returned batch at once, since adding another to the same layer may move it.
  static DrawBatch& Cover(DrawLayer& layer, Color color, Rect area = {0, 0, 64, 32}) {
    DrawBatch& batch = layer.Edit().emplace_back();
    batch.AddRect(area, color);
    return batch;
  }
  Color32 Pixel(int x = 32, int y = 16) { return photographer.Take().GetPixel(x, y); }

  Photographer photographer{world};
  std::shared_ptr<DrawLayer> layer = Service<DrawList>().AddLayer();
};

TEST_F(FlatDrawing, LayersBlendInTheirOrderAndGoWithTheirHolder) {
  auto below = Service<DrawList>().AddLayer(-1);
  // The layer of order -1 is drawn first although it was added and filled last. Half of red over
  // blue gives 0x80 red and 0x7F blue.
  Cover(*layer, Color::Rgb(0xFF0000, 0.5f));
  Cover(*below, Color::Rgb(0x0000FF));
  EXPECT_THAT(Pixel(), LooksLike(0x80007F));
  EXPECT_EQ(Pixel().a, 255);

  // The pointer is what holds the layer, so letting go of it takes the blue away.
  below.reset();
  EXPECT_THAT(Pixel(), LooksLike(0x800000));
  Cover(*layer, Color::Rgb(0x00FF00));
  EXPECT_THAT(Pixel(), LooksLike(0x00FF00));
  layer->visible = false;
  EXPECT_THAT(Pixel(), LooksLike(0x000000));
}

TEST_F(FlatDrawing, ClipAndGreyApplyToTheirBatchAlone) {
  // Green turns into the grey of its brightness: 0.587 * 255 is 150, or 0x96.
  Cover(*layer, Color::Rgb(0x00FF00)).grey = true;
  Cover(*layer, Color::Rgb(0xFF0000)).clip = Rect{0, 0, 10, 5};
  Cover(*layer, Color::Rgb(0x0000FF), {60, 28, 4, 4});
  const Texture picture = photographer.Take();
  // The clip covers x from 0 to 9 and y from 0 to 4, so these three pixels lie just inside, right
  // of it and above it.
  EXPECT_THAT(picture.GetPixel(9, 4), LooksLike(0xFF0000));
  EXPECT_THAT(picture.GetPixel(10, 4), LooksLike(0x969696));
  EXPECT_THAT(picture.GetPixel(9, 5), LooksLike(0x969696));
  EXPECT_THAT(picture.GetPixel(63, 31), LooksLike(0x0000FF));
}

TEST_F(FlatDrawing, GlyphsAddedToATextureInUseAppear) {
  auto glyphs = std::make_shared<Texture>(3, 2, Texture::Format::Alpha);
  glyphs->filter = Texture::Filter::Nearest;
  glyphs->SetPixel(0, 0, Color::White());
  Cover(*layer, Color::Rgb(0xFFFF00)).texture = glyphs;
  EXPECT_THAT(Pixel(60, 30), LooksLike(0x000000));

  // The texture has been drawn once already, so these writes must reach the copy in use. Each
  // texel covers about 21 by 16 pixels: x = 32 falls in column 1 with alpha 64 (0x40), and x = 60,
  // y = 30 in column 2, row 1 with alpha 128 (0x80).
  glyphs->Write({2, 1, 1, 1}, std::array<uint8_t, 1>{128});
  glyphs->Write({1, 0, 1, 1}, std::array<uint8_t, 1>{64});
  EXPECT_THAT(Pixel(2, 2), LooksLike(0xFFFF00));
  EXPECT_THAT(Pixel(32, 2), LooksLike(0x404000));
  EXPECT_THAT(Pixel(60, 30), LooksLike(0x808000));
}

TEST_F(FlatDrawing, APictureShownMuchSmallerIsTheMeanOfItsPixels) {
  // About four columns fall on one screen pixel, so a single sample would hit black or white
  // instead of the mean. The odd sizes do not halve evenly on the way down to smaller levels.
  auto stripes = std::make_shared<Texture>(255, 129);
  stripes->filter = Texture::Filter::Mipmaps;
  for (int x = 0; x < stripes->Width(); ++x) {
    for (int y = 0; y < stripes->Height(); ++y)
      stripes->SetPixel(x, y, x % 2 ? Color::White() : Color::Black());
  }
  Cover(*layer, Color::White()).texture = stripes;
  for (int x : {1, 32, 62}) EXPECT_THAT(Pixel(x), LooksLike(0x808080));
}

TEST_F(FlatDrawing, FollowsTheSizeOfTheScreen) {
  // The rectangle lies outside the first screen and comes into sight only after the screen has
  // grown.
  Cover(*layer, Color::White(), {90, 90, 10, 10});
  EXPECT_EQ(photographer.Take().Size(), Vector2(64, 32));
  Service<Screen>().SetSize(100, 100);
  EXPECT_THAT(Pixel(95, 95), LooksLike(0xFFFFFF));
}

}  // namespace
}  // namespace engine
