/*
 * Drives the player's own profile page, its name and flag editor, its battle history and the rules
 * behind clan buttons. The fixture opens windows through App, taps their parts by name and lets
 * game time run so that the screens can follow. Made-up battles go either straight to the row
 * ordering and the scoreboard, or into the server's ledger, from where they come back as rows of
 * the page. An edit travels from the editor to the server and returns as a changed Profile(), so
 * the tests compare window, profile and received requests.
 */
#include "app/requests/accounts.h"
#include "app/services.h"
#include "core/text/number_format.h"
#include "data/catalogue.h"
#include "data/changes.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "data/modes/play_data.h"
#include "data/progress/flag_data.h"
#include "data/progress/medal_data.h"
#include "engine/fields/mapping.h"
#include "garage/upgrades/customs_store_window.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/economy/ledger.h"
#include "social/profiles/clan_rights.h"
#include "social/profiles/edit_name_tutorial_window.h"
#include "social/profiles/flag_select_window.h"
#include "social/profiles/local_user_profile_window.h"
#include "social/profiles/medal_views.h"
#include "social/profiles/profile_entries.h"
#include "support/game/game_test.h"
#include "support/game/pay_sheet.h"
#include "support/ui/ui_driver.h"
#include "ui/popups/popup_builder.h"
#include "ui/screen_manager.h"
#include "ui/tabs/tab_controller.h"

namespace {

using HandlerResponses::PastPlayerResult;

struct ProfilePage : VeteranTest {
  Ref<LocalUserProfileWindow> Open() {
    App::ShowOwnProfile();
    RunFor(1);
    return ui::Get<LocalUserProfileWindow>();
  }
  // Goes through the page's own button, so each call opens the page first. A second call in one
  // test gives an editor that starts afresh, with the changes left on the profile at that time.
  Ref<EditNameTutorialWindow> OpenEditor() {
    const auto page = Open();
    ui.Tap(page, "_editButton");
    RunFor(0.5);
    return ui::Get<EditNameTutorialWindow>();
  }
  bool IsOpen(const AnyRef& window) { return App::ScreenManager()->IsOnTop(window); }

  // A battle of two teams, or of everybody alone, with these players' teams.
  static UserBattleInfo Battle(std::string_view mode, std::vector<int> teams, UniqueId owner) {
    UserBattleInfo info;
    // The loop doesn't stop at a match, so the last play of that mode in the catalogue is taken. A
    // mode that no play has leaves PlayData as it was made.
    for (const Def<PlayData>& play : Catalogue::Current().playDatas) {
      if (play->Mode()->AssetName() == mode) info.PlayData = play;
    }
    // The position in teams is the rank: place 1 is the owner with 840 points, 11 kills and 1
    // death, and place 12 has 180 points and no kills. A thirteenth place would have negative
    // kills. The first two lines go to playersResults and the rest to botsResults, so whoever
    // orders the players has to merge both lists.
    for (int place = 1; const int team : teams) {
      PastPlayerResult line{place == 1 ? owner : UniqueId::Generate(),
                            {.battlefieldRank = place,
                             .battleHistoryScore = 900 - 60 * place,
                             .kills = 12 - place,
                             .deaths = place,
                             .team = team,
                             .nickname = fmt::format("Player {}", place)}};
      (place > 2 ? info.MatchResult.botsResults : info.MatchResult.playersResults).push_back(line);
      ++place;
    }
    return info;
  }

  void TapTab(ui::Driver::Owner window, std::string_view key) {
    ui.Get<TabController>(window, "_tabs").FindTab(key)->OnTabClick();
  }

  // The member shares its name with the namespace. ui.Tap means this driver, while ui::Get still
  // finds the namespace, because a lookup before :: ignores variables.
  ui::Driver ui{world};
};

TEST_F(ProfilePage, ShowsTheFiguresTheMedalsAndTheBattles) {
  // Added before the page is opened, so that the medal is there when the page is built.
  Profile().Medals().push_back(Catalogue::Current().Find<MedalData>("WeekGold"));
  const auto page = Open();
  ui.Picture("profile_own");
  TapTab(page, "Achievement");
  RunFor(0.5);
  ui.Picture("profile_medals");
  TapTab(page, "Battles");
  RunFor(1);
  ui.Picture("profile_no_battles");
  ui.Present<MedalRewardWindow>("medal_reward", [](MedalRewardWindow& window) {
    window.Setup(*Catalogue::Current().medals[0]);
  });
}

TEST_F(ProfilePage, ATapOnATankOpensItsUpgrades) {
  // The second tank, matching tankLists[1] below. A tap that led to the first tank whatever was
  // touched would fail the last check.
  const auto tank = Profile().EquippedTanks().at(1);
  ASSERT_TRUE(tank);
  ui.Tap(Open(), "tankLists[1]/_tankItemButton");
  RunFor(1);
  EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::CustomsStore));
  EXPECT_EQ(Profile().EquippedTank(), tank);
}

TEST_F(ProfilePage, ATapOnAVipsNameTellsWhatTheCrownMeans) {
  Profile().ApplyVipChange(VipChange(TimeSpan::FromDays(3)));
  ui.Tap(Open(), "_figure/_userName");
  // The popup has to exist right after the tap. The half second that follows is only for the
  // picture.
  ASSERT_TRUE(world.FindFirst<PopUpBuilder>());
  RunFor(0.5);
  ui.Picture("profile_vip");
}

TEST_F(ProfilePage, TheScoreboardListsTheOwnersTeamFirstAndFillsUp) {
  Open();
  const UniqueId own = Profile().PublicId();
  // Writes each line as one letter: O for the owner, a for an ally, e for an enemy and - for a
  // filler. The owner is tested before the ally, so his line reads O even if it is marked as both.
  const auto rows = [&](const UserBattleInfo& info, int most) {
    std::string text;
    for (const auto& line : OrderPlayers(info, own, most))
      text += line.isEmptyResult ? "-" : line.isHistoryOwner ? "O" : line.isAlly ? "a" : "e";
    return text;
  };
  // Everybody has team 4, yet nobody is an ally when all fight alone. Five lines are filled up to
  // eight with three empty ones at the end.
  EXPECT_EQ(rows(Battle("FreeForAll", {4, 4, 4, 4, 4}, own), 8), "Oeeee---");
  // The owner's team 1 also holds places 3 and 6, which gives three lines and one filler for its
  // half of eight. The four of team 0 fill the other half, so the gap is in the middle and not at
  // the end.
  EXPECT_EQ(rows(Battle("TeamBattle", {1, 0, 1, 0, 0, 1, 0}, own), 8), "Oaa-eeee");
  // The first line belongs to some other id here, so the owner isn't found. The result is then
  // empty, without even the fillers.
  EXPECT_EQ(rows(Battle("TeamBattle", {1, 0}, UniqueId::Generate()), 8), "");

  UserBattleInfo team = Battle("TeamBattle", {1, 0, 1, 0, 0, 1, 0}, own);
  // The keys are the team numbers as text, so the owner's team 1 has the 18.
  team.MatchResult.teamsScores = {{"0", 12}, {"1", 18}};
  ui.Present<UserBattleHistoryScoreboard>("battle_scoreboard",
                                          [&](auto& window) { window.Setup(team); });
  const auto board = ui::Get<UserBattleHistoryScoreboard>();
  // The parentheses matter: this is twelve players of team 4, where braces would make a list of
  // the two numbers 12 and 4.
  board->Setup(Battle("BountyWar", std::vector(12, 4), own));
  App::ScreenManager()->AppendWindow(board);
  RunFor(1);
  ui.Picture("battle_scoreboard_war");
}

// What the server keeps of a battle comes back as a row, and leads to everybody's lines.
TEST_F(ProfilePage, ABattleEntersTheHistory) {
  const UserBattleInfo battle = Battle("TeamBattle", {1, 0, 1, 0, 0, 1, 0}, Profile().PublicId());
  const UserBattleInfo alone = Battle("FreeForAll", {4, 4, 4, 4, 4}, Profile().PublicId());
  server->Transact([&](LocalServer::Transaction& t) {
    for (const auto& [info, scores] :
         {std::pair(battle, TextMap<int>{{"0", 12}, {"1", 18}}), {alone, TextMap<int>()}}) {
      // A copy, because the battles are const and the team scores are added only here. The battle
      // without teams gets an empty map.
      HandlerResponses::PastMatchResult result = info.MatchResult;
      result.teamsScores = scores;
      // The whole result is stored as JSON text beside the outcome, which is what the scoreboard
      // is later filled from. Each battle needs an id of its own to count as a separate one.
      LocalServer::Settle(t.LedgerOf(kPlayer),
                          {.userId = kPlayer,
                           .playId = IdOf(info.PlayData),
                           .result = Json::Object{{"results", Json::Object{{"win", true}}}},
                           .battleId = UniqueId::Generate(),
                           .scoreboard = WriteJson(result)});
    }
  });
  const auto page = Open();
  TapTab(page, "Battles");
  // Waits for the rows instead of a fixed time. Exactly two are expected, one for each settled
  // battle, so a veteran has to start without any history.
  ASSERT_TRUE(PlayUntil(
      [&] { return ui.Get<ListView>(page, "_userBattlesScroller").ActiveCells().size() == 2; }, 5));
  RunFor(0.5);
  ui.Picture("profile_battles");
  ListView& list = ui.Get<ListView>(page, "_userBattlesScroller");
  // The cast is unchecked and relies on this list holding only summary rows. ItemClicked is called
  // directly in place of a tap.
  static_cast<UserBattleHistorySummary*>(list.ActiveCells().back())->ItemClicked();
  RunFor(1);
  EXPECT_TRUE(IsOpen(ui::Get<UserBattleHistoryScoreboard>()));
  ui.Picture("profile_scoreboard");
}

// A rename is sent once, and one that is refused says why and costs nothing.
TEST_F(ProfilePage, ANameIsChangedOnceAndATakenOneIsRefused) {
  constexpr char kRoute[] = "metagame.userHandler.setUserNickname";
  const auto editor = OpenEditor();
  ui.Picture("rename");
  std::set<std::string> reasons;
  // Two of these look harmless in print: one hides a zero-width space between its words, the other
  // stacks three accents on one letter. The escape takes exactly four hex digits, so the F of Fox
  // isn't swallowed by it.
  for (const char* refused :
       {"", "ab", "Rookie", "Rookie48213", "Iron\u200BFox", "Iro\u0301\u0302\u0303n"}) {
    ui.Type(editor, "_inputField", refused);
    ui.Tap(editor, "_okButton");
    EXPECT_NE(ui.TextOf(editor, "_messageWarning"), "") << refused;
    reasons.insert(ui.TextOf(editor, "_messageWarning"));
  }
  // Six names but four different texts, so some of them share a reason. A single catch-all message
  // would fail here.
  EXPECT_EQ(reasons.size(), 4);
  ui.Type(editor, "_inputField", "Pebble");
  ui.Tap(editor, "_okButton");
  // The first OK on an acceptable name only shows the advice. Nothing has reached the server yet,
  // neither for this name nor for the six before it.
  EXPECT_TRUE(ui.Visible(editor, "_adviceBalloon"));
  ui.Picture("rename_last");
  EXPECT_TRUE(server->Received(kRoute).empty());
  ui.Tap(editor, "_okButton");
  // The second of these taps comes while the request is still out. It must not send another, which
  // is why one request is counted below.
  ui.Tap(editor, "_okButton");
  ASSERT_TRUE(PlayUntil([&] { return ui.TextOf(editor, "_messageWarning") != ""; }, 5));
  EXPECT_EQ(server->Received(kRoute).size(), 1);
  Settle();  // The profile is loaded anew, and the window stays.
  EXPECT_NE(ui.TextOf(editor, "_messageWarning"), "");
  ui.Picture("rename_taken");
  EXPECT_EQ(Profile().AvaiableNicknameChanges(), 1);

  // The outer spaces are cut off and the inner one is kept. One tap is enough now, since this
  // editor has already shown its advice.
  ui.Type(editor, "_inputField", "  Iron Fox ");
  ui.Tap(editor, "_okButton");
  ASSERT_TRUE(PlayUntil([&] { return !IsOpen(editor); }, 5));
  EXPECT_EQ(Profile().Nickname(), "Iron Fox");
  EXPECT_EQ(server->Player(kPlayer)["name"], Json("Iron Fox"));

  // The one change was spent on the last name, so this editor offers to buy another in place of
  // the OK button.
  const auto again = OpenEditor();
  ui.Type(again, "_inputField", "Iron Wolf");
  EXPECT_FALSE(ui.Visible(again, "_okButton"));
  ui.Picture("rename_buy");
  const int gems = Profile().HardCurrency();
  ui.Tap(again, "_buyButton");
  AnswerPaySheet(*this);
  ASSERT_TRUE(PlayUntil([&] { return Profile().AvaiableNicknameChanges() == 1; }, 10));
  // The change is paid for on the pay sheet and not with gems, so their number has to stay.
  EXPECT_EQ(Profile().HardCurrency(), gems);
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(again, "_okButton"); }, 5));
  ui.Picture("rename_bought");
}

TEST_F(ProfilePage, ANameWhoseAnswerWasLostIsNotCalledTaken) {
  const auto editor = OpenEditor();
  ui.Type(editor, "_inputField", "Iron Fox");
  ui.Tap(editor, "_okButton");
  // Set only after the first OK, which sends nothing, so that it hits the request of the second
  // one. The name must still arrive in the profile, and finding it in use by the player himself
  // must not show as a refusal.
  server->Next("metagame.userHandler.setUserNickname", LocalServer::Mishap::Drop);
  ui.Tap(editor, "_okButton");
  ASSERT_TRUE(PlayUntil([&] { return Profile().Nickname() == "Iron Fox"; }));
  EXPECT_EQ(ui.TextOf(editor, "_messageWarning"), "");
}

TEST_F(ProfilePage, AFlagIsChosenByContinentAndKeptByOk) {
  const auto editor = OpenEditor();
  ui.Tap(editor, "_flagButton");
  RunFor(0.5);
  const auto flags = ui::Get<FlagSelectWindow>();
  ui.Picture("flags");
  const Def<FlagData> flag = Catalogue::Current().Find<FlagData>("Corvane");
  flags->SelectFlag(flag);
  ui.Tap(flags, "_confirmButton");
  RunFor(0.5);
  // Confirming only hands the choice back to the editor, and the profile changes with the editor's
  // OK. This also needs a veteran who doesn't have this flag from the start.
  EXPECT_NE(Profile().CountryFlag(), flag);
  ui.Tap(editor, "_okButton");
  RunFor(0.5);
  EXPECT_EQ(Profile().CountryFlag(), flag);
  EXPECT_FALSE(IsOpen(editor));
}

// Who may do what: the viewer's level against that of a member, of a stranger and of the owner.
TEST_F(ProfilePage, OnlyThoseWithTheRightSeeTheClansButtons) {
  const UniqueId viewerId = "11111111-0000-4000-8000-000000000001"_id,
                 targetId = "11111111-0000-4000-8000-000000000002"_id, clanId = kPlayer;
  enum class Target { Member, Owner, OtherClan, NoClan, Invited };
  // Builds both profiles and the viewer's clan anew for each call. Level 5 makes the viewer the
  // owner, unless the target is to be the owner. Otherwise the clan belongs to kPlayer, who is
  // neither of the two.
  const auto rights = [&](int viewerLevel, Target target, int targetLevel = 1) {
    const auto clan = std::make_shared<PlayerClan>();
    clan->publicId = clanId;
    clan->ownerPublicID = target == Target::Owner ? targetId
                          : viewerLevel == 5      ? viewerId
                                                  : kPlayer;
    const auto addMember = [&](UniqueId id, int level) {
      PlayerClanMember& member = clan->members.emplace_back();
      member.publicId = id;
      member.level = level;
    };
    addMember(viewerId, viewerLevel);
    if (target == Target::Member) addMember(targetId, targetLevel);
    if (target == Target::Invited) clan->pendingInvites.push_back({.publicId = targetId});
    User::Profile viewer(viewerId), other(targetId);
    viewer.SetPlayerClan(std::make_shared<PlayerClanData>(PlayerClanData{.Clan = clan}));
    // The highest level, so that a demand on the player's level can't be what withholds a right.
    other.SetPlayerLevel(Catalogue::Current().playerLevels.Items().back());
    if (target == Target::OtherClan) {
      const auto theirs = std::make_shared<PlayerClan>();
      theirs->publicId = targetId;
      other.SetPlayerClan(std::make_shared<PlayerClanData>(PlayerClanData{.Clan = theirs}));
    } else if (target == Target::Member || target == Target::Owner) {
      other.SetPlayerClan(viewer.PlayerClan());
    }
    return ClanRights::Of(viewer, other);
  };
  EXPECT_EQ(rights(5, Target::Member, 3),
            (ClanRights{.kick = true, .promote = true, .demote = true}));
  // A member of level 4 can't rise further, because level 5 goes with owning the clan here. At
  // level 3 both directions are open.
  EXPECT_EQ(rights(5, Target::Member, 4), (ClanRights{.kick = true, .demote = true}));
  EXPECT_FALSE(rights(1, Target::Member, 1).kick);
  EXPECT_EQ(rights(4, Target::Owner), ClanRights());
  EXPECT_EQ(rights(5, Target::OtherClan), (ClanRights{.viewClan = true}));
  EXPECT_EQ(rights(5, Target::NoClan), (ClanRights{.invite = true}));
  // Like NoClan but with an invitation pending, so inviting again is not offered.
  EXPECT_EQ(rights(5, Target::Invited), ClanRights());
}

}  // namespace
