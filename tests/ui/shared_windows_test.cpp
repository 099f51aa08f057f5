/*
 * Builds dialogs, lists, tabs and text helpers with ui.Build and reads the outcome from their
 * named parts or from the events they raise. Small fakes supply what lies outside: RankItem and
 * FakeHostess fill in the templates, FakeHost counts trips to the menus, and a local consent
 * library remembers the answer. Such services are provided before the windows that use them are
 * built. Only the hostess test starts a ScreenManager; elsewhere the windows are worked through
 * their own methods.
 */
#include "core/paths/fly_path.h"
#include "data/clans/clan_data.h"
#include "data/tanks/ui_attributes.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/device/device.h"
#include "engine/world/component_class.h"
#include "platform/consent/gdpr_helper.h"
#include "platform/localization/localization_manager.h"
#include "platform/localization/text_table.h"
#include "support/engine/hand.h"
#include "support/ui/ui_test.h"
#include "ui/screen_hooks.h"
#include "ui/tabs/tab_controller.h"
#include "ui/texts/localized_text_size_manager.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/windows/connection_windows.h"
#include "ui/windows/description_popup.h"
#include "ui/windows/download_window.h"
#include "ui/windows/filter_popup.h"
#include "ui/windows/gdpr_window.h"
#include "ui/windows/hostess_popup.h"
#include "ui/windows/item_tip_popup.h"
#include "ui/windows/list_window.h"

namespace {

using SharedWindowsTest = UiTest;

// The list identifies ranks by UniqueId(), while number only gives them a readable name and order.
// The type is written ::UniqueId because the method of the same name hides it in here.
struct Rank {
  ::UniqueId UniqueId() const { return id; }
  ::UniqueId id;
  int number;
};

struct RankItem : ListItem<std::shared_ptr<Rank>> {
  void Configure(const std::shared_ptr<Rank>& rank) override {
    // The number in the name lets a test find one row, such as Rank39, among the forty.
    Object().name = fmt::format("Rank{}", rank->number);
    _level->SetText(std::to_string(rank->number));
    // Just one rank is selected, and the list goes to it when no other was asked for.
    _selected = rank->number == 20;
  }
  std::optional<UniqueId> RankId() const override { return _data->id; }

  Ref<Image> _rankIcon;
  Ref<Text> _level;
  FIELDS_AND(ListItemBase, _rankIcon, _level)
};

struct RankList : ListWindow<std::shared_ptr<Rank>, RankItem> {
  // Forty rows are more than the view holds, so the rows in view tell how far the list has
  // scrolled.
  RankList() {
    for (int number = 0; number < 40; ++number)
      ranks.Add(std::make_shared<Rank>(Rank{UniqueId::Generate(), number}));
  }
  const UniquelyIdentifiedList<std::shared_ptr<Rank>>& GetAll() const override { return ranks; }
  UniquelyIdentifiedList<std::shared_ptr<Rank>> ranks;
};

struct FakeHostess : GameScreen::Window {
  void Setup(int phase, float) { _message->SetText(std::to_string(phase)); }
  Ref<Text> _message;
  FIELDS_AND(GameScreen::Window, _message)
};
// Gives the template instance a plain name to register.
struct FakeHostessPopup : HostessPopupOf<FakeHostess> {};

REGISTER_COMPONENT(RankItem);
REGISTER_COMPONENT(RankList);
REGISTER_COMPONENT(FakeHostessPopup);

TEST_F(SharedWindowsTest, AListScrollsToTheAskedRankOnceThenToTheSelected) {
  auto& list = ui.Build<RankList>();
  // Both corners must lie inside the view, so a row that is cut off at the edge does not count.
  const auto inView = [&](std::string_view name) {
    const Rect view = RectOf(ui.Part(list, "_scrollRect")).ScreenRect(),
               item = RectOf(ui.Part(list, name)).ScreenRect();
    return view.Contains(item.Min()) && view.Contains(item.Max());
  };
  // The jump is asked for before the list is shown and is used up by the first showing. The later
  // Show() therefore goes to rank 20, the selected one.
  list.JumpData(list.ranks[39]->id, true);
  list.Show();
  // Showing twice before the rows are ready must not fill the list twice; the last check counts
  // forty rows, not eighty.
  list.Show();
  EXPECT_TRUE(ui.Visible(list, "LoadPanel"));
  ui.Settle();
  EXPECT_FALSE(ui.Visible(list, "LoadPanel"));
  EXPECT_TRUE(inView("Rank39"));
  list.Show();
  RunFor(0.1);
  EXPECT_TRUE(inView("Rank20") && !inView("Rank39"));
  EXPECT_EQ(list.Object().GetComponentsInChildren<RankItem>().size(), 40u);
}

TEST_F(SharedWindowsTest, TabsTellBeforeTheySwitchAndHiddenOnesStayOut) {
  auto& bar = ui.Build<TabController>();
  SceneObject &first = world.Create("First"), &second = world.Create("Second");
  bar.AddTab({.key = "A", .page = &first});
  bar.AddTab({.key = "B", .page = &second});
  // A becomes active before the listener is bound, so this change is not recorded.
  bar.ActivateTab("A");
  bar.RegisterCallbacks();
  std::string told;
  bar.OnTabChanged.Bind(&bar, [&](const std::string& from, const std::string& to) {
    // The plus means that the first page is still on when the event arrives, that is, before the
    // switch.
    told += from + to + (first.ActiveSelf() ? "+" : "-");
  });
  Frames();
  // Tapping the tab that is already active tells nothing, so three taps give a single "AB+".
  for (const char* key : {"A", "B", "B"}) Hand(world).Tap(ui.Part(bar, key));
  EXPECT_EQ(told, "AB+");
  EXPECT_TRUE(second.ActiveSelf() && !first.ActiveSelf());

  // A hidden tab can still become the active one, but its page stays off. B's page goes off as
  // well, so neither shows.
  bar.FindTab("A")->HideTab();
  bar.ActivateTab("A");
  EXPECT_EQ(bar.ActiveTabKey(), "A");
  EXPECT_FALSE(first.ActiveSelf() || second.ActiveSelf());
}

TEST_F(SharedWindowsTest, ADescriptionReusesItsLines) {
  for (const char* key : {"Rules", "One", "Only"}) Service<TextTable>().Set("en", key, key);
  auto& popup = ui.Build<DescriptionPopup>();
  // The first of several keys is the title and the rest are content. Two has no text in the table,
  // and the content still reads One.
  popup.SetDescriptionKeys({"Rules", "One", "Two"});
  popup.Show();
  EXPECT_EQ(ui.TextOf(popup, "_title"), "Rules");
  EXPECT_EQ(ui.TextOf(popup, "_content"), "One");
  // A single key has no title and becomes the content. The empty list after it changes nothing, so
  // Only stays.
  popup.SetDescriptionKeys({"Only"});
  popup.SetDescriptionKeys({});
  popup.Show();
  EXPECT_FALSE(ui.Visible(popup, "_title"));
  EXPECT_EQ(ui.TextOf(popup, "_content"), "Only");
  // A second Text here would mean that a line from the first description was left behind.
  EXPECT_EQ(ui.Part(popup, "_content").GetComponentsInChildren<Text>().size(), 1u);
}

TEST_F(SharedWindowsTest, TheFilterStartsOnAllTiersEachTime) {
  auto& filter = ui.Build<FilterPopup>();
  std::vector<int> chosen;
  filter.OnFilterComplete.Bind(&filter, [&](int tier) { chosen.push_back(tier); });
  filter.Show();
  // The index is the tier itself, which leaves 0 to mean all tiers.
  EXPECT_EQ(ui.TextOf(filter, "_tierToggles[3]"), "Tier III");
  ui.Tap(filter, "_tierToggles[3]");
  ui.Tap(filter, "OnFilterOK");
  // Showing the popup again forgets the 3, so OK without a choice reports 0.
  filter.Show();
  ui.Tap(filter, "OnFilterOK");
  EXPECT_THAT(chosen, testing::ElementsAre(3, 0));
}

TEST_F(SharedWindowsTest, ADownloadOfNothingIsComplete) {
  auto& window = ui.Build<DownloadWindow>();
  // With a total of zero there is no fraction to take, and the bar is full.
  window.UpdateProgress(5, 0);
  EXPECT_EQ(ui.Get<Slider>(window, "_progressBar").Value(), 1);
  // Cut to 32 bits, both sizes would become 0 and the bar would read full. Kept whole, they give a
  // quarter.
  window.UpdateProgress(1LL << 32, 1LL << 34);
  EXPECT_EQ(ui.Get<Slider>(window, "_progressBar").Value(), 0.25f);
}

TEST_F(SharedWindowsTest, ATipStandsOverItsItem) {
  auto& tip = ui.Build<ItemTipPopup>();
  RectTransform& item = AddPart(ui.Root(), "Item");
  item.Place(Alignment::LowerLeft, {300, 200}, {80, 80});
  tip.ShowTip(item.Object(), ItemTipPopup::ItemTip::TankToken);
  const Rect bubble = RectOf(ui.Part(tip, "popUp")).ScreenRect();
  // The item spans 300 to 380 across and 200 to 280 upwards. The middle of the bubble's lower edge
  // therefore stands at 340, over the item's centre, and 8 above its top.
  EXPECT_EQ(bubble.Min() + Vector2(bubble.Size().x / 2, 0), Vector2(340, 288));
}

TEST_F(SharedWindowsTest, TheHostessClosesOnceAndLate) {
  GameScreen::ScreenManager& screens = StartScreens();
  screens.AppendWindow(&ui.Build<FilterPopup>());
  auto& hostess = ui.Build<FakeHostessPopup>();
  hostess.ShowHostessPopup(HostessOrientation::Left, {0, 0}, 7);
  EXPECT_EQ(hostess._message->Object().LocalScale().x, -1);
  hostess.Back();
  RunFor(0.5);
  // The hostess is still on the stack half a second after the first Back(). The second must not
  // pass through to the filter, or one screen would be left instead of two.
  hostess.Back();
  EXPECT_EQ(screens.Count(), 3);
  RunFor(2);
  EXPECT_EQ(screens.Count(), 2);
}

struct FakeHost : ui::ConnectionHost {
  Event<>& ServerSyncDone() override { return synced; }
  // Reports success at once, so a window that asks for a resync need not wait.
  void ResyncServer() override { synced.Raise(); }
  void GoToMenus() override { ++trips; }
  std::string ShownId() const override { return "0123456789abcdef"; }

  Event<> synced;
  int trips = 0;
};

TEST_F(SharedWindowsTest, TheMenusWaitForBothServerAndCutscene) {
  const auto host = std::make_shared<FakeHost>();
  world.Provide<ui::ConnectionHost>(host);
  auto& node = world.Create("Node").AddComponent<PathNode>();
  ui.Build<ConnectionRequiredWindow>().SetCutscene({}, "", &node);
  const auto& error = ui.Build<ConnectionError>();
  // Time alone must not lead to the menus. Only after both the server and the node have reported
  // is there a trip, and just one.
  RunFor(5);
  EXPECT_EQ(host->trips, 0);
  host->synced.Raise();
  node.Arrive();
  RunFor(1);
  EXPECT_EQ(host->trips, 1);
  EXPECT_EQ(ui.TextOf(error, "_idValue"), "0123456789abcdef");
}

TEST_F(SharedWindowsTest, ConsentIsAskedUntilItIsGiven) {
  struct Library : ZRV::Modules::ConsentLibrary {
    bool shouldAskForConsent() override { return asks; }
    void grantConsent() override { asks = false; }
    bool asks = true;
  };
  world.Provide<ZRV::Modules::ConsentLibrary>(std::make_shared<Library>());
  // Comes after the library is provided, so that the helper has one to ask.
  ZRV::Modules::GDPRHelper::Initialize();
  auto& panel = ui.Build<GDPRWindow>();
  panel.UpdateState();
  EXPECT_TRUE(panel.ActiveSelf());
  std::string opened;
  Service<Device>().UrlOpened.Bind(&panel, [&](const std::string& url) { opened = url; });
  // The address is a function set after the window was built, and the tap still uses it.
  panel.policyAddress = [] { return "https://host/policy.html"; };
  ui.Tap(panel, "ShowPrivacyPolicy");
  EXPECT_EQ(opened, "https://host/policy.html");
  ui.Tap(panel, "Accept");
  EXPECT_FALSE(panel.ActiveSelf());
}

TEST_F(SharedWindowsTest, EachPassesTheInspection) {
  // The connection windows need a host, so it is provided before any window is presented.
  world.Provide<ui::ConnectionHost>(std::make_shared<FakeHost>());
  ui.Present<DescriptionPopup>("description", [](DescriptionPopup& popup) {
    popup.SetDescriptionKeys({"consent.title", "consent.question", "connection.advice"});
  });
  ui.Present<DownloadWindow>("download", [](DownloadWindow& window) {
    window.SetType(DownloadWindow::DownloadType::Drone);
    window.Show();
    window.UpdateProgress(3 << 20, 8 << 20);
  });
  ui.Present<FilterPopup>("filter");
  ui.Present<GDPRWindow>("consent");
  ui.Present<ConnectionError>("connection_error");
  ui.Present<ConnectionRequiredWindow>("connection_required");
  ui.Present<ItemTipPopup>("item_tip", [&](ItemTipPopup& tip) {
    tip.ShowTip(AddPart(ui.Root(), "Item").Object(), ItemTipPopup::ItemTip::TankToken);
  });
}

TEST_F(SharedWindowsTest, CommonTextsHaveTheirFallbacks) {
  const LocalizedTextsCommon& texts = LocalizedTextsCommon::Instance();
  EXPECT_EQ(texts.AttrKeys.Get(UIAttrType::Armor), "Armour");
  // An attribute with no text gives an empty string, and an unknown log key below gives a value
  // that tests as false; neither throws.
  EXPECT_EQ(texts.AttrKeys.Get(UIAttrType::Drone), "");
  EXPECT_EQ(texts.ClanMembershipsKeys.Get(77), "Recruit");
  EXPECT_EQ(texts.ClanTypesKeys.Get(ClanData::Type{.autoJoin = true}), "Closed");
  EXPECT_EQ(texts.ClanLogKeys.Get("promote").GetLocalized("Ann", "Bo", "Officer"),
            "Ann promoted Bo to Officer");
  EXPECT_FALSE(texts.ClanLogKeys.Get("nothing"));
}

TEST_F(SharedWindowsTest, TextSizesFollowTheLanguage) {
  auto& sizes = ui.Build<LocalizedTextSizeManager>();
  // The 0 leaves the minimum at minSize, while 30 replaces the maximum for this language alone.
  sizes.textSizes = {{"ru", 0, 30}};
  const Text& text = *sizes.GetComponent<Text>();
  Frames();
  EXPECT_EQ(text.BestFitMax(), sizes.maxSize);
  // The new sizes apply at once, with no frame in between.
  LocalizationManager::SetPreferredLanguage("ru");
  EXPECT_EQ(std::pair(text.BestFitMin(), text.BestFitMax()), std::pair(sizes.minSize, 30));
}

}  // namespace
