/*
 * Times whole canvas frames, from the world's step to the visible layers of the draw list, for
 * three cases: a screen of tiles, a scrolling list and the first text. Each twin runs the same
 * code with other numbers, so the gap shows what unchanged tiles or a long list cost.
 */
#include <benchmark/benchmark.h>

#include "engine/canvas/canvas.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/layout/grid_layout.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/graphics/draw_list.h"
#include "engine/world/world.h"

namespace {

using namespace engine;

struct CanvasWorld {
  World world;
  SceneObject& root = world.Create("Canvas").AddComponent<Canvas>().Object();

  // Up to the finished draw list.
  void Frame() {
    world.Step(1.0 / 60);
    benchmark::DoNotOptimize(world.Service<DrawList>().VisibleLayers());
  }
};

// 250 tiles in a grid, each a picture and a label.
struct Tiles : CanvasWorld {
  std::vector<std::pair<Image*, Text*>> tiles;

  Tiles() {
    GridLayout& grid = AddPart<GridLayout>(root, "Grid");
    grid.Rectangle().Stretch();
    grid.SetCellSize({64, 52});
    for (int i = 0; i < 250; ++i) {
      Image& tile = AddPart<Image>(grid.Object(), "Tile");
      tiles.emplace_back(&tile, &AddPart<Text>(tile.Object(), "Amount"));
    }
    // Fills every tile and draws once, so the first timed frame finds a finished screen.
    Change(tiles.size());
    Frame();
  }

  void Change(int count) {
    const int frame = world.clock.FrameCount();
    for (int i = 0; i < count; ++i) {
      // The frame's parity switches the alpha between 1 and 0.5, and the text counts on with the
      // frame, so each call makes a real change: at frame 998, tile 5 shows 3.
      tiles[i].first->SetAlpha(frame % 2 ? 1 : 0.5f);
      tiles[i].second->SetText(std::to_string((frame + i) % 1000));
    }
  }
};

void RunTiles(benchmark::State& state, int changing) {
  Tiles screen;
  for (auto _ : state) {
    screen.Change(changing);
    screen.Frame();
  }
}
BENCHMARK_CAPTURE(RunTiles, , 0)->Name("IdleScreen");
// The twin changes all 250 tiles and so gives the price of a full update.
BENCHMARK_CAPTURE(RunTiles, , 250)->Name("IdleScreen/Bare");
BENCHMARK_CAPTURE(RunTiles, , 1)->Name("IdleScreen/OneChanging");

struct Rows : CanvasWorld, IListSource {
  int count;
  ListView& list = AddPart<ListView>(root, "List");
  Ref<ListCell> row = &AddPart<ListCell>(root, "Row");

  explicit Rows(int count) : count(count) {
    list.Rectangle().Stretch();
    // The benchmark scrolls on without end, and 100 rows of 48 would be used up after 50 frames of
    // 96.
    list.loop = true;
    list.SetSource(this);
    // The row is only the pattern that `GetCellView` hands to the list, so it is switched off
    // itself.
    row->SetActive(false);
    row->Object().AddComponent<Image>();
    AddPart<Text>(row->Object(), "Name").Rectangle().Stretch();
  }

  int GetNumberOfCells(ListView&) override { return count; }
  float GetCellViewSize(ListView&, int) override { return 48; }
  ListCell* GetCellView(ListView&, int index, int) override {
    ListCell* cell = list.GetCell(row);
    cell->Object().GetComponentInChildren<Text>()->SetText(
        fmt::format("<b>{}</b> Commander", index));
    return cell;
  }
};

// A frame that brings two new rows into view; the twin's list is short.
void ScrollRows(benchmark::State& state, int count) {
  Rows rows(count);
  for (auto _ : state) {
    // 96 is two rows of 48.
    rows.list.SetPosition(rows.list.Position() + 96);
    rows.Frame();
  }
}
BENCHMARK_CAPTURE(ScrollRows, , 10'000)->Name("LongList");
BENCHMARK_CAPTURE(ScrollRows, , 100)->Name("LongList/Bare");

// From nothing to the first frame of text: fonts are opened and glyphs drawn.
void FirstText(benchmark::State& state) {
  for (auto _ : state) {
    // A new world for each round, its construction included in the time, so no text object is left
    // from the round before.
    CanvasWorld screen;
    AddPart<Text>(screen.root, "Label").SetText("Heavy tank Тяжёлый танк 重型坦克 دبابة ثقيلة");
    screen.Frame();
  }
}
BENCHMARK(FirstText)->Unit(benchmark::kMillisecond);

}  // namespace
