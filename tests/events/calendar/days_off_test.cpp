// The events have days off, and on each day the player is told just what the server lets him do.
#include <gmock/gmock.h>

#include "app/clock.h"
#include "core/types/convert_all.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "events/passport/passport_access_to_points_popup.h"
#include "events/tower_of_fortune/tower_popups.h"
#include "garage/home/garage_home.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_select_window.h"
#include "local_server/features/points_war/content.h"
#include "local_server/routes.h"
#include "metagame/session/metagame_handler_client.h"
#include "social/mail/notice_board.h"
#include "support/game/claims_test.h"
#include "ui/messages/notifications_controller.h"

namespace {

using testing::Contains, testing::HasSubstr, testing::Value;

// The events repeat after this time.
constexpr int kWeeks = 4;

// WouldAnswer is the base of the Lets helpers: they send the server a chain of requests and turn
// its last code into a yes or no. The test then compares these with what the cards, the notice
// board and the pass show, so the expected values come from the server and no table of days is
// kept here.
struct DaysOffTest : ClaimsTest {
  // What the server would answer to these requests, each made of the last one's answer. Nothing of
  // it is stored. The bodies are made on the server's thread.
  using Step = std::pair<std::string, std::function<Json(const Json& last)>>;
  // A step's body is a function because it can need the answer before it, such as an id. The first
  // one gets an empty Json. Each route must be known to the server, as the result of Find is
  // dereferenced at once.
  Json WouldAnswer(const std::vector<Step>& steps) {
    Json answer;
    server->Transact([&](LocalServer::Transaction& now) {
      LocalServer::Request request;
      LocalServer::Caller caller{.player = kPlayer};
      LocalServer::Call call(now.host, now.now, request, caller);
      for (const auto& [route, body] : steps) {
        request = {.route = "metagame." + route, .body = body(answer)};
        answer = LocalServer::Run(*LocalServer::Routes::Find(request.route), call);
        // Leaving at the first refusal keeps that refusal as the answer, and spares later steps
        // from building a body out of an error.
        if (answer["code"].AsInt() != 200) return;
      }
    });
    return answer;
  }
  bool Lets(const std::vector<Step>& steps) { return WouldAnswer(steps)["code"].AsInt() == 200; }

  // Whether he can sign up for a competition in this mode, and fight in it at once.
  bool LetsCompete(std::string_view modeName) {
    const UniqueId mode = IdOf(Catalogue::Current().Find<ModeData>(modeName));
    const std::string family = "championshipHandler.";
    // Picks the first active championship of the wanted mode out of the list that the step before
    // has fetched.
    const auto inMode = [&](const Json& active) {
      for (const Json& each : active["championships"].Items())
        if (LocalServer::IdIn(each["modeId"]) == mode)
          return Json(Json::Object{{"championshipId", each["id"]}});
      // With no championship in this mode the sign-up goes out without an id, and it is the
      // server's answer to that which decides.
      return Json(Json::Object{});
    };
    return Lets({{family + "getActiveChampionships", [](auto&) { return Json(Json::Object{}); }},
                 {family + "signUp", inMode},
                 {family + "getRoomServer", [](const Json& entry) {
                    // The id comes from the entry that the sign-up has answered with, so the room
                    // is asked for the competition just joined.
                    return Json(Json::Object{{"championshipId", entry["id"]}});
                  }}});
  }
  // The team's tier and mode both follow the tank he has equipped, so the request is consistent
  // whatever tank that is. The catalogue must hold a team mode of that tier.
  bool LetsFoundTeam() {
    const int tier = Profile().EquippedTank()->Tier();
    const auto& modes = Catalogue::Current().modes;
    const auto mode = std::ranges::find_if(modes, [tier](const Def<ModeData>& each) {
      return each->GameMode() == TankNetwork::GameMode::TeamMatch && each->Tier() == tier;
    });
    const Json team = Json::Object{{"modeId", IdOf(*mode)}, {"tier", tier}, {"name", "Day Shift"}};
    return Lets({{"teamHandler.createTeam", [&](auto&) { return team; }}});
  }
  bool LetsClimb() {
    return Lets({{"towerOfFortuneHandler.start", [](auto&) { return Json(Json::Object{}); }}});
  }
  // Asks the war's schedule directly at the server's present time, not through a request. The flag
  // is a local filled inside the transaction.
  bool PointsWarRuns() {
    bool runs = false;
    server->Transact([&](LocalServer::Transaction& now) {
      const auto& war = LocalServer::ContentOf<LocalServer::PointsWarContent>();
      runs = war.schedule.Running(now.now).has_value();
    });
    return runs;
  }

  // What is written on the mode's card while it is closed.
  std::string LockOf(ModeItem& card, ModeCardType type) {
    // One card is set up again for each type, so what it shows belongs to the last Setup.
    card.Setup(ui::Get<ModeSelectWindow>()->GetModeItemData(type));
    // An open mode gives an empty string even if the hidden label still holds an old text.
    return ui.Visible(card, "_lockContent") ? ui.TextOf(card, "_lockTips") : "";
  }
  bool BoardAnnounces(const std::string& title) {
    // The notices are fetched anew first, or the count would be made over those of the day before.
    Await(App::GetMetagameHandlerClient().GetNoticeEmails());
    return std::ranges::count(App::NoticesOfType(2), title, &App::NewEmailData::Title) > 0;
  }
  static std::vector<std::string> Toasts() {
    return ConvertAll(ui::Get<NotificationsController>()->Notifications(),
                      &NotificationsController::Notification::message);
  }
  // Looks for the tower among the pass's ways to earn points, and taps its button.
  void ExpectTowerInPass(bool isOpen) {
    const auto ways = ui::Get<PassportAccessToPointsPopup>();
    Stack().AppendWindow(ways);
    ASSERT_TRUE(Shows(ways));
    const auto rows = ways->Object().GetComponentsInChildren<PassportPointsItem>();
    const auto tower = std::ranges::find(rows, PassportPointsItem::MissionType::perTower,
                                         &PassportPointsItem::Type);
    ASSERT_NE(tower, rows.end());
    EXPECT_EQ(ui.Visible(*tower, "_lockBtn"), !isOpen);
    // A locked row is tapped on its lock, an open one on its battle button. The first must explain
    // itself, the second must lead to the tower.
    ui.Tap(*tower, isOpen ? "_gotoBattleBtn" : "_lockBtn");
    if (isOpen) {
      EXPECT_TRUE(Shows(App::TowerOfFortuneEntryPopup()));
    } else {
      const auto tells = Contains(HasSubstr("open two days a week"));
      EXPECT_TRUE(PlayUntil([&] { return Value(Toasts(), tells); }, 2))
          << testing::PrintToString(Toasts());
    }
    // Back to the home screen, so that the next day starts from the same place and not from the
    // popup opened here.
    Stack().ShowScreen(Screens::GarageHome);
    ui.Settle();
  }
};

// The parameter is the week within the cycle, from 0 to 3.
struct Weeks : DaysOffTest, testing::WithParamInterface<int> {};

TEST_P(Weeks, CardsPassAndNoticesTellOnEachDayWhatTheServerLetsThePlayerDo) {
  // A cycle of 28 days, shifted by whole weeks and 0.65 of a day, which is 15 hours 36 minutes.
  // Week 2, for example, starts 14.65 days into the cycle. Next finds the coming start, so the
  // test does not depend on the date on which it is run.
  const LocalServer::Schedule weeks{.every = LocalServer::Days(7 * kWeeks),
                                    .offset = LocalServer::Days(7 * GetParam() + 0.65)};
  PassTime(weeks.Next(Time::Device().Utc()).start - Time::Device().Utc());
  // From here on the days off count. This comes before Enter, so that the client's first data
  // already follows the calendar.
  server->Transact([](auto&) { Service<LocalServer::Pauses>().areSkipped = false; });
  Enter();
  // Some competitions ban cards that he has in his deck.
  EditPlayer([](Json& user) { user.Set("battleDeck", Json()); });
  ModeItem& card = ui.Build<ModeItem>();
  int daysOfTower = 0;
  for (int day = 1; day <= 7; ++day) {
    SCOPED_TRACE(fmt::format("Day {}", 7 * GetParam() + day));
    // The client still holds yesterday's data after PassTime. It must fetch the new day's and have
    // no request under way before the cards are read.
    Resync();
    ASSERT_TRUE(PlayUntil([] { return !AwaitsServer(); }));
    using enum ModeCardType;
    const std::pair<ModeCardType, bool> modes[] = {
        {Championship, LetsCompete("ChampionshipFreeForAll")},
        {ChampionshipBattleRoyale, LetsCompete("ChampionshipLastTank")},
        {BountyWar, LetsCompete("BountyWar")},
        {TeamMacth, LetsFoundTeam()},
        {IntegralWar, PointsWarRuns()}};
    // For an open mode LockOf must give the empty string, for a closed one the caption.
    for (const auto& [type, isOpen] : modes)
      EXPECT_EQ(LockOf(card, type), isOpen ? "" : "Coming soon") << EnumName(type);
    EXPECT_EQ(BoardAnnounces("The points war is on"), PointsWarRuns());
    // The points that he has won outlast the pause between two wars.
    EXPECT_GT(App::IntegralShopManager().TokenExpireDate(), App::ServerTime().AddDays(1));
    ExpectTowerInPass(LetsClimb());
    // Asking again is harmless, since WouldAnswer stores nothing. The bool adds 1 on an open day
    // and 0 on a closed one.
    daysOfTower += LetsClimb();
    PassTime(TimeSpan::FromDays(1));
  }
  // Two in whichever seven days are taken, which is also what the message on the locked button
  // promises.
  EXPECT_EQ(daysOfTower, 2);
}

// Range leaves out its end, so the weeks 0, 1, 2 and 3 run as separate tests and cover days 1 to
// 28.
INSTANTIATE_TEST_SUITE_P(DaysOff, Weeks, testing::Range(0, kWeeks));

}  // namespace
