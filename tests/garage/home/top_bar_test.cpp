/*
 * Checks the bar along the top of the menus: its title, buttons, currencies, energy gauge and
 * player card. The tests enter the home, then move through screens or edit the profile and look at
 * what the bar shows. A small page defined here answers the bar's questions with values that a
 * test can set or count. Animated parts are checked after enough time has been stepped for them to
 * come to rest.
 */
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menu_flags.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/popups/out_of_energy.h"
#include "commerce/store/window/store_window.h"
#include "commerce/vip/vip_notices.h"
#include "data/modes/mode_data.h"
#include "data/progress/league_data.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "events/pve/commander_mode_select_window.h"
#include "garage/home/home_fixture.h"
#include "garage/side_bar/side_bar_window.h"
#include "garage/top_bar/gas_bar.h"
#include "garage/top_bar/player_card.h"
#include "social/ranks/player_rank_up_window.h"
#include "ui/popups/popup.h"
#include "ui/windows/description_popup.h"

// A page with rules, a currency and a back step of its own.
class BarTestPage final : public GameScreen::Window, public ITopBarPage {
 public:
  std::optional<std::string> TopBarTitle() override { return "Wheel"; }
  void ShowRules() override { ++rules; }
  // Answers true once and false from then on, because exchange returns the old value and stores
  // false. So the first back press stays on this page and the next one may leave it.
  bool HandleBack() override { return std::exchange(innerPageOpen, false); }
  TopButton TopBarCurrency() override { return currency; }

  int rules = 0;
  bool innerPageOpen = true;
  TopButton currency = TopButton::Turntable;
};
REGISTER_COMPONENT(BarTestPage);
const ui::ScreenKey kBarTestScreen{"BarTest", ui::Windows<BarTestPage>(), {.hasRuleIcon = true}};

namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::MatchesRegex;

// Keeps the order of the given names, so that callers can compare the whole list. A part that
// shows up unexpectedly then fails the test just as a missing one does.
std::vector<std::string> ShownOf(Home& home, std::initializer_list<const char*> parts) {
  std::vector<std::string> shown;
  for (const char* part : parts) {
    if (home.ui.Visible(Home::Top(), part)) shown.push_back(part);
  }
  return shown;
}

TEST_F(Home, TheTopBarFollowsTheScreens) {
  Enter();
  const auto shown = [&] {
    ui.Settle();
    return ShownOf(*this, {"_backButton", "_sideBarButton", "_nameContents", "_backTitleContents",
                           "_ruleContent", "_bottomPanelLine"});
  };
  EXPECT_THAT(shown(), ElementsAre("_sideBarButton", "_nameContents"));
  ui.Tap(Top(), "_hardCurrencyButton");
  EXPECT_THAT(shown(), ElementsAre("_backButton", "_backTitleContents", "_bottomPanelLine"));
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::Store));
  const std::string title = ui.TextOf(Top(), "_backTitleText");

  // Two layers lie over the store here. The first back press takes the question away and the
  // second the popup, which leaves the store bare for the next question.
  Stack().AppendWindow(ui::Get<DescriptionPopup>());
  PopUp::Build().WithNoYes("Question", "Sure?", [] {}).Show();
  ui.PressBack();
  EXPECT_THAT(shown(), ElementsAre("_sideBarButton", "_backTitleContents", "_bottomPanelLine"));
  ui.PressBack();

  PopUp::Build().WithNoYes("Question", "Sure?", [] {}).Show();
  EXPECT_THAT(shown(), ElementsAre("_backTitleContents"));
  EXPECT_EQ(ui.TextOf(Top(), "_backTitleText"), title);
  ui.PressBack();
  EXPECT_THAT(shown(), ElementsAre("_backButton", "_backTitleContents", "_bottomPanelLine"));

  Stack().ShowScreen(kBarTestScreen);
  EXPECT_THAT(shown(), testing::Contains("_ruleContent"));
  EXPECT_EQ(ui.TextOf(Top(), "_backTitleText"), "Wheel");
  ui.Tap(Top(), "_ruleContent");
  EXPECT_EQ(ui::Get<BarTestPage>()->rules, 1);
  ui.Tap(Top(), "_backButton");
  EXPECT_TRUE(Stack().IsActiveScreen(kBarTestScreen));

  struct Case {
    TopButton page;
    bool inPoints;
    std::vector<std::string> shown;
  };
  // Point mode swaps the tickets for points, leaves the medal button alone and adds points beside
  // the shop's own currency. Null and Point come down to the gas button in the modes tried here.
  for (const Case& each : std::vector<Case>{
           {TopButton::Turntable, false, {"_raffleTicketsObj"}},
           {TopButton::Turntable, true, {"_pointButtonObj"}},
           {TopButton::CommanderMedal, true, {"_commanderMedalButton"}},
           {TopButton::IntegralShop, false, {"_integralPointButton"}},
           {TopButton::IntegralShop, true, {"_pointButtonObj", "_integralPointButton"}},
           {TopButton::Null, true, {"_gasButtonObj"}},
           {TopButton::Point, false, {"_gasButtonObj"}}}) {
    ui::Get<BarTestPage>()->currency = each.page;
    App::PointModeActive() = each.inPoints;
    Top()->SetRaffleTicketsContent();
    EXPECT_THAT(ShownOf(*this, {"_gasButtonObj", "_raffleTicketsObj", "_pointButtonObj",
                                "_integralPointButton", "_commanderMedalButton"}),
                ElementsAreArray(each.shown));
  }

  // The inner step is used up, so the first press leaves the test page for the store and the
  // second leaves the store for the home.
  for (int step = 0; step < 2; ++step) {
    ui.Tap(Top(), "_backButton");
    ui.Settle();
  }
  EXPECT_THAT(shown(), ElementsAre("_sideBarButton", "_nameContents"));
  ui.Tap(Top(), "_sideBarButton");
  ui.Settle();
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::SideBar));
  ui.PressBack();
  EXPECT_THAT(shown(), ElementsAre("_sideBarButton", "_nameContents"));
}

TEST_F(Home, TheMenuOpensWhileGemsFlyIntoThePiggyBank) {
  Enter();
  App::ScreenManager()->AppendWindow(Windows::GoldPointAnimPopup);
  ui.Settle();
  ui.Tap(Top(), "_sideBarButton");
  Wait(3);
  EXPECT_TRUE(Stack().IsOnTop(ui::Get<SideBarWindow>()));
}

// The offers are asked for when the page of upgrades opens, and the player may be quick to leave.
TEST_F(Home, ADiscountThatComesLateLeavesTheNextTitleItsRoom) {
  PassTime(TimeSpan::FromDays(1));  // To the sale of upgrades.
  Enter();
  ui.Tap(Bottom(), "_upgradeButton");
  Wait(1);
  EXPECT_TRUE(ui.Visible(Top(), "_activityPopup"));
  ui.Picture("upgrades_on_sale");
  Stack().ShowScreen(Screens::CommanderModeSelectScreen);
  // Plays the late answer: the event is raised after the upgrades page has been left, and the
  // popup must stay hidden on the new screen.
  App::SpecialRemoteOfferManager().DiscountsOfferRefreshed.Raise();
  Wait(1);
  EXPECT_FALSE(ui.Visible(Top(), "_activityPopup"));
  ui.Picture("drill_title");
}

TEST_F(Home, TheEnergyBarComesToRestAfterEveryChange) {
  Enter();
  GasBar& bar = Top()->GasBar();
  const int maximum = Profile().MaxEnergy();
  for (const double frame : {0.1, 1.0 / 60}) {
    // Large jumps and single steps are both tried. The last value, 7, is what the checks after the
    // loops count on.
    for (const int energy : {0, maximum, 1, maximum - 1, 0, 7}) {
      Profile().SetEnergy(energy);
      // Allows 0.05 seconds for each unit of a full bar and 0.3 more; a maximum of 20 would give
      // 1.3 seconds. A full sweep must be over by then at either frame length.
      for (double time = 0; time < 0.05 * maximum + 0.3; time += frame) world.Step(frame);
      // The factor 1.f keeps this from being an integer division, which would give 0 for 7 out of
      // 20.
      EXPECT_FLOAT_EQ(ui.Get<Image>(bar, "_fill").FillAmount(), 1.f * energy / maximum);
      EXPECT_EQ(ui.TextOf(bar, "_textEnergy"), fmt::format("{}/{}", energy, maximum));
      EXPECT_EQ(ui.Visible(bar, "_outOfEnergyPanel"), energy < maximum);
    }
  }
  EXPECT_THAT(ui.TextOf(bar, "_timeForNextEnergy"), MatchesRegex("[0-9][0-9]:[0-5][0-9]"));
  ui.Picture("home_recharging");
  ui.Tap(Top(), "_gasButtonObj");
  ui.Picture("energy_dial");
  EXPECT_FLOAT_EQ(ui.Get<Image>(ui::Get<OutOfEnergy>(), "_refillDial/_current").FillAmount(),
                  7.f / maximum);
  ui.PressBack();
  ui.Settle();

  const Def<ModeData> mode = Catalogue::Current().Find<ModeData>("FreeForAll");
  // The bar shows the energy as if the mode had been paid for: 7 less a cost of 5, say, would be 2
  // / maximum. ResetEnergy then returns it to the 7.
  bar.FakeEnergyChanged(mode);
  EXPECT_FLOAT_EQ(bar.Energy(), (7.f - mode->EnergyCost()) / maximum);
  bar.ResetEnergy();
  EXPECT_FLOAT_EQ(bar.Energy(), 7.f / maximum);

  Profile().SetFreeEnergyEndingDate(App::ServerTime().AddDays(1));
  Wait(0.1);
  EXPECT_TRUE(ui.Visible(bar, "_unlimitedPanel"));
  EXPECT_FALSE(ui.Visible(bar, "_textEnergy"));
  ui.Picture("home_unlimited_energy");
}

TEST_F(Home, TheCardMarksANearRankAndPlaysARankUp) {
  Enter();
  const int64_t from = Profile().Rank()->ScoreNeeded(), to = Profile().NextRank()->ScoreNeeded();
  // Nine tenths of the way to the next rank is not yet near; one point more is. From 1000 to 2000
  // that means 1900 without the mark and 1901 with it. The division rounds down, so the first
  // score does not pass the border for uneven spans either.
  for (const auto [more, marked] : {std::pair(0, false), {1, true}}) {
    User::BattleStats stats = Profile().Stats();
    stats.Score = static_cast<int>(from + (to - from) * 9 / 10) + more;
    Profile().SetStats(stats);
    EXPECT_EQ(ui.Visible(Top(), "_rankUpGradeImage"), marked);
  }
  ui.Picture("home_rank_soon");

  // The menus come back from a battle that has raised the rank.
  App::LastScore() = static_cast<int>(from - 1);
  App::SetTriggerRankUpgradePrompt(true);
  PlayerCard& card = ui.Build<PlayerCard>();
  card.Follow();
  EXPECT_EQ(ui.TextOf(card, "_rankUpObj"), Profile().PreviousRank()->Title());
  card.StartRankSliderAnim();
  Wait(0.7);
  EXPECT_EQ(ui.TextOf(card, "_rankUpObj"), Profile().Rank()->Title());
  EXPECT_TRUE(ui.Visible(card, "_rankUpEffects"));
  Wait(0.5);
  EXPECT_TRUE(ui.Visible(card, "_rankObj"));
}

TEST_F(Home, TheCardMarksANearLeague) {
  Enter();
  const int next = App::Leagues()[1]->LevelScore();
  // Half way is far and one point short is near, while reaching the score exactly takes the mark
  // away again.
  for (const auto [score, marked] : {std::pair(next / 2, false), {next - 1, true}, {next, false}}) {
    EditPlayer([&](Json& player) { player.Set("leagueScore", std::to_string(score)); });
    PlayerCard& card = ui.Build<PlayerCard>();
    card.Follow();
    Wait(0.3);
    EXPECT_EQ(ui.Visible(card, "_leagueIconCheckPass"), marked) << score;
  }
}

// The rank is reached inside the store, which must still be the active screen two seconds later.
// The celebration has to come within five seconds of the step back.
TEST_F(Home, ANewRankIsCelebratedOnceThePlayerIsHome) {
  Enter();
  ui.Tap(Top(), "_storeButton");
  User::BattleStats stats = Profile().Stats();
  stats.Score = static_cast<int>(Profile().NextRank()->ScoreNeeded());
  Profile().SetStats(stats);
  Wait(2);
  ASSERT_TRUE(Stack().IsActiveScreen(Screens::Store));
  ui.Tap(Top(), "_backButton");
  ASSERT_TRUE(PlayUntil([] { return Stack().IsOnTop(ui::Find<PlayerRankUpWindow>()); }, 5));
  EXPECT_EQ(ui.TextOf(Top(), "_rankTitle"), Profile().Rank()->Title());
}

}  // namespace
