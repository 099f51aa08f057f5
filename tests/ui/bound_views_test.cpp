/*
 * Tests a countdown that writes into a label and a list that shows bound rows through its cells.
 * Each test builds its view under the UI root, hands it data, lets time or frames pass and reads
 * back texts, positions and cells.
 */
#include "core/server_clock.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "support/ui/ui_test.h"
#include "ui/widget.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/widgets/scrolling/bound_list.h"

namespace {

using BoundViewsTest = UiTest;

TEST_F(BoundViewsTest, ACountdownWritesEachSecondAndEndsOnce) {
  const Ref<Text> label = &ui.Root().AddChild("Label").AddComponent<Text>();
  const DateTime end = ServerClock::Now().AddSeconds(2.5);
  std::vector<int> written;
  int ends = 0;
  ui::CountdownOptions options{.ticked = [&](TimeSpan left) { written.push_back(left.Seconds()); }};
  options.ended = [&] {
    ++ends;
    // The end has already passed, so a new start from within `ended` is refused. If it called
    // `ended` again, this would never stop.
    EXPECT_FALSE(ui::StartCountdown(label, end, options));
  };
  EXPECT_TRUE(ui::StartCountdown(label, end, options));
  // Seconds are rounded up: 2.5 left reads as 3, and the label changes to 2 after half a second.
  EXPECT_EQ(label->GetText(), "00:00:03");
  RunFor(2.4);
  EXPECT_EQ(written, (std::vector{3, 2, 1}));
  EXPECT_EQ(ends, 0);
  RunFor(1);
  EXPECT_EQ(ends, 1);

  ui::StartCountdown(label, end.AddSeconds(2), {.ended = [&] { ++ends; }});
  // About 1.1 seconds are left here, so the end falls while the label is hidden. It must have been
  // told once by the time the label is back.
  label->SetActive(false);
  RunFor(3);
  label->SetActive(true);
  Frames(2);
  EXPECT_EQ(ends, 2);

  ui::StartCountdown(label, end.AddSeconds(5), {.ended = [&] { ++ends; }});
  ui::StopCountdown(label);
  RunFor(3);
  EXPECT_EQ(ends, 2);
}

struct NumberCell : ListCell {
  void Setup(int row) { shown = row; }
  int shown = 0;
};
REGISTER_COMPONENT(NumberCell);

TEST_F(BoundViewsTest, ABoundListShowsItsRowsInTheirKindsOfCell) {
  const Ref<ListView> list = &ui.Root().AddChild("List").AddComponent<ListView>();
  RectOf(list).SetSize(Axis::Vertical, 200);
  const auto original = [&](float height) {
    const Ref cell = &ui.Root().AddChild("Cell", false).AddComponent<NumberCell>();
    RectOf(cell).SetSize(Axis::Vertical, height);
    return cell;
  };
  const auto shown = [&](int index) {
    return static_cast<NumberCell*>(list->CellAt(index))->shown;
  };
  auto numbers = std::make_unique<ui::BoundList<int>>();
  numbers->Bind(list, original(50), &NumberCell::Setup);
  numbers->BindWhere([](int row) { return row < 0; }, original(20),
                     [](NumberCell& cell, int, int index) { cell.shown = 100 + index; });
  std::vector rows(50, 7);
  rows[1] = -1;
  numbers->SetRows(rows);
  Frames(2);
  // Row 0 is 50 high and row 1, being negative, uses the cell of 20, so row 2 starts at 70.
  EXPECT_EQ(list->PositionOf(2), 70);
  EXPECT_EQ(shown(1), 101);

  list->SetPosition(500);
  numbers->SetRows(std::vector(50, 8));
  Frames(2);
  // With all rows 50 high, row 10 starts at 500 and is in view only if SetRows has kept the
  // position.
  EXPECT_EQ(shown(10), 8);
  numbers->SetRowsFromStart({9});
  Frames(2);
  EXPECT_EQ(shown(0), 9);

  numbers.reset();
  // The list outlives its binding. A reload must find no rows and not reach into the destroyed
  // object.
  list->ReloadData();
  Frames(2);
  EXPECT_EQ(list->NumberOfCells(), 0);
}

TEST_F(BoundViewsTest, RowsInViewStayInPlaceWhileOthersComeAndGoAboveThem) {
  const Ref<ListView> list = &ui.Root().AddChild("List").AddComponent<ListView>();
  RectOf(list).SetSize(Axis::Vertical, 200);
  const Ref cell = &ui.Root().AddChild("Cell", false).AddComponent<ListCell>();
  RectOf(cell).SetSize(Axis::Vertical, 50);
  ui::BoundList<UniqueId> ids;
  ids.Bind(list, cell, [](ListCell&, UniqueId) {});
  // The ids let the list recognise a row again after SetRows, wherever it has moved.
  ids.idOf = [](UniqueId id) { return id; };
  std::vector<UniqueId> rows;
  const auto add = [&](int count) {
    for (int i = 0; i < count; ++i) rows.insert(rows.begin(), UniqueId::Generate());
    ids.SetRows(rows);
    Frames(2);
  };
  add(50);
  add(1);
  EXPECT_EQ(list->Position(), 0);  // Whoever is at the start sees what is new.

  list->SetPosition(510);
  add(3);
  // Three new rows of 50 above the view push it from 510 to 660.
  EXPECT_EQ(list->Position(), 660);
  rows.erase(rows.begin() + 9, rows.begin() + 14);  // Also the first one in view.
  ids.SetRows(rows);
  // Row 14 was at 700, 40 below the top of the view. With five rows gone it starts at 450, so the
  // position becomes 450 - 40 = 410.
  EXPECT_EQ(list->Position(), 410);
}

}  // namespace
