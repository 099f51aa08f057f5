// The veteran, and some others, see every screen of the game by taps. With BRAKMOR_PICTURES they
// bring home a picture of everything that they have seen.
#include "support/game/sightseer/sightseer.h"

#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/modes/play_data.h"
#include "local_server/economy/battle_pay.h"
#include "ui/screens/keys.h"

namespace {

struct Sight {
  std::string screen;
  std::vector<std::string> road;  // See `Sightseer::SeeScreen`.
  double daysLater = 0;           // He waits so long before he sets out.
};

// Somebody who goes where the veteran's first walk does not lead. Every event comes round within 28
// days; the tests begin at noon on a Monday, which is the eighth of them.
struct Visit {
  std::string name;
  LocalServer::ReadyPlayer player;
  double daysOn = 0;
  std::vector<Sight> sights;
  void (*before)(AppTest&) = nullptr;  // What he has lived through.

  friend void PrintTo(const Visit& visit, std::ostream* out) { *out << visit.name; }
};

// In his clan's war, so that he is rewarded at its end.
void DestroyTanks(AppTest& test) {
  test.server->Transact([](LocalServer::Transaction& transaction) {
    const Def<PlayData> play = Catalogue::Current().playDatas[0];
    const Json results = Json::Object{{"kills", 25}};
    LocalServer::EndBattle(transaction.LedgerOf(AppTest::kPlayer), {*play->Mode(), results, play});
  });
}

// It fits none of his tanks.
void WinPatternOfTierOne(AppTest& test) {
  test.EditPlayer([](Json& player) {
    player.Member("patterns")
        .MakeArray()
        .push_back(
            Json::Object{{"id", UniqueId::Generate()},
                         {"patternId", IdOf(Catalogue::Current().Find<TankPatternData>("Tiger"))},
                         {"expiresAt", Time::Device().Utc().AddDays(9)},
                         {"requiredTier", 1}});
  });
}

const Visit kVisits[] = {
    {.name = "Feast",
     .player = LocalServer::ReadyPlayer::Veteran(),
     .daysOn = 25,
     .sights = {{"XmasEvent", {}, 1},
                {"PiggyBank", {"PiggyBankButton"}},
                {"CumulativeRechargeScreen", {"CumulativeRechargeButton"}},
                {"GashaponScreen", {"GashaponButton"}},
                {"ConjoinedBoxes", {"3+1"}}}},
    {.name = "Fair",
     .player = LocalServer::ReadyPlayer::Veteran(),
     .daysOn = 5,
     .sights = {{"ConjoinedTank", {"3+1"}},
                {"TankList", {"_decorateButton", "Tiger", "_tierButton"}},
                {"MailboxScreen", {"_sideBarButton", "_mailboxButton"}},
                {"TeamLobbyScreen", {"_battleButton", "Team Match"}},
                {"CommanderModeSelectScreen", {"_battleButton", "Commander Drill"}},
                {"CommanderModeStageSelectScreen",
                 {"_battleButton", "Commander Drill", "CommanderModeSelectWindow/"}}},
     .before = WinPatternOfTierOne},
    {.name = "Clan",
     .player = LocalServer::ReadyPlayer::Veteran(),
     .daysOn = 1,
     .sights = {{"ClanWar", {"_socialButton", "_tabs[1].button", "WarPlan"}},
                {"SyncBattleLobby", {"_socialButton", "_tabs[4].button", "_lobbyButton"}},
                {"ClanRankingList", {"_socialButton", "_tabs[1].button", "Rankings"}},
                {"ClanWarResultsScreen", {"_socialButton", "_tabs[4].button", "_collectButton"}, 2},
                {"CreateLegionScreen",
                 {"_socialButton", "_tabs[1].button", "_leaveBtn", "_buttons[1]", "_createBtn"}}},
     .before = DestroyTanks},
    {.name = "BountyWar",
     .player = LocalServer::ReadyPlayer::Veteran(),
     .sights = {{"BountyWarStoreScreen",
                 {"BountyWarButton", "_joinNowButton", "_buttons[1]", "_championshipBattleButton",
                  "Store"}},
                {"BountyWarInventoryScreen",
                 {"BountyWarButton", "_gotoBattleButton", "_championshipBattleButton", "Store",
                  "Stock"}},
                {"BountyWarFinalResultDisplayScreen", {"BountyWarButton"}, 2.1}}},
    {.name = "Newcomer",
     .player = {.battles = 4},
     .sights = {{"VictoryGift", {"VictoryGiftButton"}}}},
    {.name = "Buyer",
     .player = {.battles = 8},
     .sights = {{"FirstPay", {"FirstPayButton"}},
                {"TankPreview", {"_tankStoreButton", "MUDLARK"}},
                {"GetNewTank", {"_tankStoreButton", "MUDLARK", "_buyButton"}}}},
    {.name = "Pupil", .player = {.playsTutorials = true}, .sights = {{"TutorialHostess", {}}}},
};

// Nobody walks to it: it stands for the instant in which a group enters its battle. See SearchTest.
constexpr std::string_view kOpenedByServer[] = {"JoinMatchScreen"};

// The gallery's, and one of another test.
constexpr std::string_view kNotInTheGame[] = {"HomeScreen",    "StoreScreen",   "TreeScreen",
                                              "RankingScreen", "SamplesScreen", "BarTest"};

struct SightseerTest : AppWithRoomsTest {};
struct SightseerVisit : SightseerTest, testing::WithParamInterface<Visit> {};

TEST_F(SightseerTest, TheVeteranGetsAroundByTaps) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  Sightseer veteran(*this, "veteran");
  veteran.SeeEverything();
  std::set<std::string> seen = veteran.SeenScreens();
  for (const Visit& visit : kVisits)
    for (const Sight& sight : visit.sights) seen.insert(sight.screen);
  seen.insert(std::begin(kOpenedByServer), std::end(kOpenedByServer));
  seen.insert(std::begin(kNotInTheGame), std::end(kNotInTheGame));
  for (const ui::ScreenKey* screen : ui::ScreenKey::All())
    EXPECT_TRUE(seen.contains(screen->Name())) << screen->Name();
  EXPECT_GT(veteran.SeenWindows().size(), 90u);
}

TEST_P(SightseerVisit, LeadsToItsScreens) {
  const Visit& visit = GetParam();
  PassTime(TimeSpan::FromDays(visit.daysOn));
  Prepare(visit.player);
  if (visit.before) visit.before(*this);
  SignIn();
  Sightseer visitor(*this, visit.name);
  for (const Sight& sight : visit.sights) {
    if (sight.daysLater > 0) {
      PassTime(TimeSpan::FromDays(sight.daysLater));
      Resync();
    }
    visitor.SeeScreen(sight.screen, sight.road);
  }
}

INSTANTIATE_TEST_SUITE_P(All, SightseerVisit, testing::ValuesIn(kVisits),
                         [](const auto& info) { return info.param.name; });

}  // namespace
