/*
 * Checks how rewards look in cells, tiles, banners and tips. Each view is filled with one entry of
 * each kind, and Shown turns what it displays into a string, so that two views can be compared
 * without looking at a picture. Besides the looks, the tests check the wording of amounts, the
 * scaling of the card grid, and the place and closing of the tip.
 */
#include <gmock/gmock.h>

#include <typeindex>

#include "app/services.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/layout/grid_layout.h"
#include "garage/rewards/cells/card_grid.h"
#include "garage/rewards/cells/common_reward_item.h"
#include "garage/rewards/cells/reward_item_base.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/cells/special_card_item.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/rewards/reveal/currency_rewarded_view.h"
#include "garage/rewards/sample_rewards.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

using PassKind = PassportUtil::PassportRewardItemType;

struct RewardViewsTest : GarageTest {
  // All that the view shows: its visible texts, and its visible pictures with their colours.
  static std::string Shown(const Component& view) {
    std::string shown;
    for (const Text* text : view.Object().GetComponentsInChildren<Text>())
      shown += text->GetText() + "|";
    // A sprite goes in as its address, so these strings can be compared only within one run.
    for (const Image* image : view.Object().GetComponentsInChildren<Image>())
      shown += fmt::format("{} {}|", fmt::ptr(image->GetSprite().Get().get()),
                           image->GetColor().ToHex());
    return shown;
  }

  // One for each class of definition, and one for each plain amount.
  static std::vector<PassportUtil::RewardEntry> EntryOfEachKind() {
    std::set<std::pair<PassKind, std::type_index>> seen;
    auto entries = Rewards::EntriesOf(EveryReward());
    // The test for erasing also records what it has seen: the first entry of a kind and class is
    // kept and later ones go. A plain amount has no item and is filed under void.
    std::erase_if(entries, [&](const PassportUtil::RewardEntry& entry) {
      const IdentifiedDefinition* item = entry.item.get();
      return !seen.emplace(entry.kind, item ? typeid(*item) : typeid(void)).second;
    });
    return entries;
  }

  // A grid over the whole screen.
  SceneObject& Sheet(Vector2 cell) {
    // Views built as children of this sheet are placed by its grid, so one picture shows them all
    // side by side.
    Image& sheet = AddPart<Image>(ui.Root(), "Sheet");
    sheet.SetColor(Color::Rgb(0x18222C));
    sheet.Object().AddComponent<Canvas>().SetSortingOrder(50);
    RectOf(sheet).Stretch();
    GridLayout& grid = sheet.Object().AddComponent<GridLayout>();
    grid.SetCellSize(cell);
    grid.SetChildAlignment(Alignment::MiddleCenter);
    return sheet.Object();
  }

  // Each reward must look the same on a new view as on one that has shown all the earlier ones.
  template <class View>
  void ExpectEveryKind(const char* picture, Vector2 cell, auto show) {
    SceneObject& sheet = Sheet(cell);
    // This view is filled again and again and keeps whatever a Setup fails to reset, such as an
    // icon or a colour. Comparing it with a fresh one brings that to light.
    View& used = ui.Build<View>();
    std::set<std::string> looks;
    const auto entries = EntryOfEachKind();
    for (const PassportUtil::RewardEntry& entry : entries) {
      View& fresh = ui::Build<View>(&sheet);
      show(fresh, entry);
      show(used, entry);
      EXPECT_EQ(Shown(used), Shown(fresh)) << picture << " " << EnumName(entry.kind);
      looks.insert(Shown(fresh));
    }
    EXPECT_GE(looks.size(), entries.size() - 1) << picture;  // Both coupons have one picture.
    // The reused view goes before the picture is taken, and the frames let the grid place the
    // cells.
    ui.Destroy(used);
    Frames();
    ui.Picture(picture);
    sheet.DestroyNow();
  }

  ui::Driver ui{world};
};

TEST_F(RewardViewsTest, EveryKindShowsInEveryCellWhateverItShowedBefore) {
  const auto asItem = [](auto& cell, const auto& entry) { cell.Setup(Rewards::ItemOf(entry)); };
  ExpectEveryKind<CommonRewardItem>("reward_cells_common", {124, 146},
                                    [](auto& cell, const auto& entry) { cell.Setup(entry); });
  ExpectEveryKind<RewardItemBase>("reward_cells_base", {127, 170}, asItem);
  ExpectEveryKind<RewardItemBaseForSevenDays>("reward_cells_pack", {124, 156}, asItem);
  ExpectEveryKind<ui::RewardTile>(
      "reward_cells_tiles", {110, 110},
      [](auto& tile, const auto& entry) { tile.Show(Rewards::LookOf(entry)); });
  ui.Present<PowerUpCardRewardItem>("reward_power_up_card", [](PowerUpCardRewardItem& card) {
    card.SetUp(Catalogue::Current().powerUpCards[20], 12);
  });
  ui.Present<CurrencyRewardedView>("reward_banner", [](CurrencyRewardedView& view) {
    view.Start(view.StartAnimation(CurrencyRewardedType::VipPointsPoints, 1250));
  });
}

TEST_F(RewardViewsTest, AmountsTakeTheFormOfTheirKind) {
  auto& base = ui.Build<RewardItemBase>();
  auto& pack = ui.Build<RewardItemBaseForSevenDays>();
  // Each row gives a reward and its text in the two views. The base cell shortens only the lower
  // end of a coin range, 100K-300,000, while the pack writes out both. A single gem amount is
  // coloured, and small numbers stay as they are.
  const std::tuple<RewardItemData, std::string, std::string> ranges[] = {
      {{nullptr, ItemType::SoftCurrency, 100'000, 300'000}, "100K-300,000", "100,000-300,000"},
      {{nullptr, ItemType::HardCurrency, 50},
       "<color=#f5bf41>50</color>",
       "<color=#f5bf41>50</color>"},
      {{nullptr, ItemType::Fuel_Point, 3, 5}, "3-5", "3-5"}};
  for (const auto& [reward, inBase, inPack] : ranges) {
    base.Setup(reward);
    pack.Setup(reward);
    EXPECT_EQ(ui.TextOf(base, "_descriptionTwoText"), inBase);
    EXPECT_EQ(ui.TextOf(pack, "_descriptionOneText"), inPack);
  }

  auto& common = ui.Build<CommonRewardItem>();
  const Def<TokenData> token = Catalogue::Current().tankTokenDatas[0];
  HandlerResponses::Email::Annex chances;
  // The token has a fixed amount of 2 and a random part from 1 to 3, so the cell must show 2 + 1
  // to 2 + 3, that is 3-5.
  chances.tokens = {{IdOf(token), 2, 1, 3}};
  // Energy is written as an addition, but an amount equal to the player's maximum reads Full.
  const std::pair<PassportUtil::RewardEntry, std::string> amounts[] = {
      {{nullptr, PassKind::SoftCurrency, 300'000}, "x300K"},
      {{nullptr, PassKind::Energy, 3}, "Energy+3"},
      {{nullptr, PassKind::Energy, Profile().MaxEnergy()}, "Full"},
      {{token, PassKind::TankToken, 2}, "3-5"}};
  for (const auto& [reward, amount] : amounts) {
    common.Setup(reward, false, &chances);
    EXPECT_EQ(ui.TextOf(common, "_amountText"), amount);
  }

  auto& grid = ui.Build<CardGrid>();
  RectOf(grid).SetFixedSize({600, 300});
  grid.AdaptGrid(3);
  EXPECT_EQ(grid.Scale(), 1);
  grid.AdaptGrid(10);
  // Ten cards must still fit with two rows: two cards of 200 and a gap of 12 make 412, so in a
  // height of 300 the scale has to be below about 0.73.
  EXPECT_LT(grid.Scale() * (2 * 200 + 12), 300);
  RectOf(grid).SetFixedSize({600, 0});
  grid.AdaptGrid(10);  // No count of columns fits, and the search still ends.
}

TEST_F(RewardViewsTest, TheTipTellsEachKindAndStaysOnTheScreen) {
  SceneObject& sheet = Sheet({124, 146});
  std::vector<Ref<CommonRewardItem>> cells;
  const auto entries = EntryOfEachKind();
  for (const auto& entry : entries)
    cells.emplace_back(&ui::Build<CommonRewardItem>(&sheet))->Setup(entry);
  Frames();
  const auto tip = RewardItemTipsPopup::Get();
  const Rect screen = RectOf(ui.Root()).ScreenRect();
  std::set<std::string> looks;
  for (size_t i = 0; i < entries.size(); ++i) {
    SCOPED_TRACE(Rewards::TitleOf(Rewards::ItemOf(entries[i])));
    // The cell's rectangle tells the tip where to stand; the checks below keep it on the screen
    // and off the middle of that cell.
    tip->ShowItem(Rewards::ItemOf(entries[i]), &RectOf(cells[i]));
    ui.Settle();
    const Rect box = RectOf(ui.Part(tip, "_rectBg")).ScreenRect();
    // Two opposite corners, the centre minus and plus half the size, are enough to prove that the
    // whole box is on the screen.
    EXPECT_TRUE(screen.Contains(box.Center() - box.Size() / 2.f) &&
                screen.Contains(box.Center() + box.Size() / 2.f));
    EXPECT_FALSE(box.Contains(RectOf(cells[i]).ScreenRect().Center()));
    // Neither an unfilled placeholder nor a raw text key may be left in the tip.
    EXPECT_THAT(Shown(*tip), testing::Not(testing::AnyOf(testing::HasSubstr("{0}"),
                                                         testing::ContainsRegex("prize\\.[a-z]"))));
    looks.insert(Shown(*tip));
    if (entries[i].kind == PassKind::Patterns) ui.Picture("reward_tip");
  }
  // No two kinds may share a tip, so a kind that fell back to another's text or picture would be
  // noticed here.
  EXPECT_EQ(looks.size(), entries.size());

  Profile().SetSoftCurrency(1'234'567);
  tip->ShowItem(ItemType::SoftCurrency, nullptr);
  // The amount is cut to whole thousands, not rounded: 1,234,567 gives 1,234K, where rounding
  // would give 1,235K. The tip also has to manage without a cell to stand by.
  EXPECT_THAT(ui.TextOf(tip, "_owner"), testing::HasSubstr("1,234K"));
  const int screens = App::ScreenManager()->Count();
  // The tip must use up the back key itself, so that the screens below do not react to it as well.
  ui.PressBack();
  ui.Settle();
  EXPECT_FALSE(tip->Active());
  EXPECT_EQ(App::ScreenManager()->Count(), screens) << "The key also asked whether to quit";
  // Pass score and tanks have no tip, so these calls must leave it closed.
  tip->ShowItem(nullptr, MissionRewardKind::PassScore, nullptr);
  tip->ShowItem(EveryReward().tanks[0], PassKind::Tanks, 1, nullptr);
  EXPECT_FALSE(tip->Active());
}

}  // namespace
