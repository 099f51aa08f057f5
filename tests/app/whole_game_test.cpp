// The first days of a player, from an empty home folder, by nothing but taps on what he sees.
#include <set>

#include "engine/base/strings.h"
#include "engine/storage/settings.h"
#include "support/game/newcomer/gunner.h"
#include "support/game/newcomer/newcomer.h"
#include "support/ui/inspection.h"

namespace {

using testing::IsSupersetOf;

// "03:12" and "18/20" change with the time; "Destroy tanks: 3" and "1 / 3" do not.
bool IsClock(const std::string& text) {
  // The loop leaves out the first and last character, so both neighbours exist; i + 1 < size also
  // holds for an empty text. In "03:12" the colon stands between 3 and 1, which counts. In "1 / 3"
  // spaces surround the slash, and in "tanks: 3" a letter comes before the colon.
  for (size_t i = 1; i + 1 < text.size(); ++i) {
    const auto isDigit = [&](size_t at) { return text[at] >= '0' && text[at] <= '9'; };
    if ((text[i] == ':' || text[i] == '/') && isDigit(i - 1) && isDigit(i + 1)) return true;
  }
  return false;
}

struct WholeGameTest : AppWithRoomsTest {
  WholeGameTest() {
    // The switches are set before the game starts, as the start is to run with them.
    chat = tutorials = publishesGameData = true;
    StartGame();
  }
  void StartGame() {
    // The test calls StartGame a second time to restart. Home is the same both times, so the
    // settings are read from the file that the first run left.
    StartAgain();
    Service<Settings>().Open(home / "settings.json").value();
  }

  // The first lesson tells him what to do.
  void Learn() {
    ASSERT_TRUE(PlayWithRooms([] { return Newcomer::Reads("drive to the light"); }));
    Gunner gunner(world);
    for (int look = 0; !Newcomer::Reads("Well fought!"); ++look) {
      // Each look is followed by 0.3 seconds of play, so 400 looks are about two minutes. The
      // message shows what was on the screen when the lesson got stuck.
      ASSERT_LT(look, 400) << "It has no end: " << testing::PrintToString(Newcomer::Read());
      if (Newcomer::Reads("drive to the light")) gunner.Drive();
      if (Newcomer::Reads("aim at him")) gunner.LetGo();
      // The prompts to fire also need aim, so in each look Aim comes before Fire.
      const bool fires = Newcomer::Reads("aim and fire") || Newcomer::Reads("Fire again");
      if (Newcomer::Reads("aim at him") || fires) gunner.Aim();
      if (fires) gunner.Fire();
      PlayFor(0.3);
    }
  }
  void BuyThings() {
    player.Press("Store");
    player.Press("100", "Repair Kit");
    player.Press("100");
    player.GoHome();
    player.Press("Store");
    player.Press("Gems");
    player.Press("$0.99", "Handful of gems");
    ui::Picture(world, "life_payment");
    player.Press("Pay");
    player.GoHome();
  }
  void OpenAChest() {
    player.PressIcon("_chests/_chests[0]");
    player.Press("Start unlocking");
    player.PressIcon("_closeButton");
    // The chest is given three hours to unlock; without them "Open" would not be there to press.
    PassTime(TimeSpan::FromHours(3));
    player.GoHome();
    player.PressIcon("_chests/_chests[0]");
    player.Press("Open");
    player.PlayUntil("see what was in it", [] { return Newcomer::Reads("You got"); });
    player.GoHome();
  }
  void OpenClanChat() {
    player.PressIcon("_chatButton");
    player.Press("Clan");
    EXPECT_TRUE(AwaitPeer([] { return !Newcomer::Reads("Connecting"); }));
  }

  // What the pages tell him about his money and his things, except what is new to him.
  std::multiset<std::string> LookAround(std::string_view when) {
    // A multiset, because the same text can stand on a page several times and losing one of them
    // has to show.
    std::multiset<std::string> facts;
    for (const std::string page : {"Upgrade", "Inventory"}) {
      player.Press(page);
      if (page == "Inventory") player.Press("Cards");
      player.Wait(1.5);
      ui::Picture(world, fmt::format("life_{}_{}", page, when));
      // Clocks are left out because they differ between two looks anyway, and the "NEW" mark
      // because it depends on what he has already seen.
      for (const std::string& text : Newcomer::Read()) {
        if (!IsClock(text) && ToUpper(text) != "NEW") facts.insert(text);
      }
      player.GoHome();
    }
    return facts;
  }

  Newcomer player{*this};
};

TEST_F(WholeGameTest, ANewPlayerFindsEverythingAgainAfterARestart) {
  // An ASSERT inside Learn leaves only Learn. This macro ends the test as well, so that a lesson
  // that failed is not followed by a long row of further failures.
  ASSERT_NO_FATAL_FAILURE(Learn());
  player.Press("To the garage");
  // To a battle, a chest, two upgrades, three cards, and a battle against others.
  player.PlayUntil("follow the lessons", [&] { return Profile().Stats().Battles == 2; });
  player.GoHome();
  ui::Picture(world, "life_home");

  player.PressIcon("_nameplateButton");
  player.Press("Name and flag");
  player.Type("_inputField", "Marlo");
  player.Press("Save");
  player.Press("Save");
  player.GoHome();
  BuyThings();

  while (Profile().Stats().Battles < 6) player.PlayBattle();
  OpenAChest();
  player.Press("Missions");
  player.PlayUntil("collect a reward", [] { return Newcomer::Reads("You got"); });
  player.GoHome();

  player.Press("Clan");
  player.Press("Find a clan");
  player.Press("Accept");  // The first in the list has invited him.
  player.PlayUntil("join a clan", [&] { return Newcomer::Reads("Marlo joined the clan"); });
  ui::Picture(world, "life_clan");
  player.GoHome();

  // Taken after the last purchase, battle and reward, so that nothing up to the second look
  // changes what he owns. Only the chat and the restart lie between the two.
  const std::multiset<std::string> before = LookAround("before");
  const std::string line = "Hello, I am new here!";
  OpenClanChat();
  player.Type("_inputField", line);
  player.Press("Send");
  // The text is looked for with a space behind it, which the line as typed does not have, so the
  // typed line alone does not pass for the message in the chat.
  EXPECT_TRUE(AwaitPeer([&] { return Newcomer::Reads(line + " "); }));
  ui::Picture(world, "life_chat");

  StartGame();
  player.PlayUntil("get in again", [&] { return Newcomer::Reads("BATTLE"); });
  player.GoHome();
  // The name was typed before the restart and has to come back from what was stored.
  EXPECT_THAT(Newcomer::Read(), IsSupersetOf({"Marlo", "Night Ferry"}));
  OpenClanChat();
  EXPECT_TRUE(AwaitPeer([&] { return Newcomer::Reads(line + " "); }));
  player.GoHome();
  std::vector<std::string> differences;
  // This algorithm needs sorted ranges, which a multiset gives. It also compares how often a text
  // occurs: three times before and twice after leaves one difference.
  std::ranges::set_symmetric_difference(LookAround("after"), before,
                                        std::back_inserter(differences));
  EXPECT_THAT(differences, testing::IsEmpty());
  player.Press("Missions");
  player.Wait(1.5);
  EXPECT_TRUE(Newcomer::Reads("1 / 5")) << "One of the day's missions is done";
  EXPECT_FALSE(Newcomer::Reads("Collect")) << "It has been collected before";
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

}  // namespace
