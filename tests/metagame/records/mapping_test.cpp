/*
 * Takes whole user records and game data from JSON into records and back, and checks what becomes
 * of flaws on the way. The two readers differ: ReadUserProfile skips a member it can't use, keeps
 * the rest and returns a line per skipped value, while ReadGameData fails with the path of the
 * flaw, apart from events of an unknown type, which it leaves out. Results are mostly compared as
 * written JSON, so a test covers reader and writer together.
 */
#include "metagame/records/mapping.h"

#include <gtest/gtest.h>

#include "metagame/records/game_data/document.h"
#include "metagame/records/user/user_profile.h"
#include "support/metagame/full_user_record.h"

namespace HandlerResponses {
namespace {

Json Parsed(std::string_view text) { return Json::Parse(text).value(); }

TEST(UserRecord, FullRecordIsWrittenAsItWasRead) {
  const Json sent = Parsed(kFullUserRecord);
  UserProfile user;
  EXPECT_EQ(ReadUserProfile(user, sent).value(), std::vector<std::string>());

  const Json written = WriteUserProfile(user);
  // The loop below visits just the members that were sent, so this count is what catches a member
  // written in addition to them.
  EXPECT_EQ(written.Members().size(), 147u);
  for (const auto& [key, value] : sent.Members()) {
    EXPECT_TRUE(written[key] == value) << key << ": " << written[key].ToString();
  }
}

TEST(UserRecord, AnyOneMemberMayBeMissingNullOrMistyped) {
  const Json sent = Parsed(kFullUserRecord);
  const Json empty = WriteUserProfile({});
  for (const auto& [key, value] : sent.Members()) {
    SCOPED_TRACE(key);
    Json missing = sent, null = sent, mistyped = sent, expected = sent;
    missing.Remove(key);
    null.Set(key, nullptr);
    // An array is replaced by an object and anything else by the array [1], so the new value has
    // the wrong type for whatever the member held.
    mistyped.Set(key, value.IsArray() ? Json(Json::Object{}) : Json(Json::Array{1}));
    // In all three cases the member should end up as an empty profile writes it, with its
    // neighbours untouched.
    expected.Set(key, empty[key]);

    for (const Json* record : {&missing, &null, &mistyped}) {
      UserProfile user;
      const auto skipped = ReadUserProfile(user, *record).value();
      EXPECT_TRUE(WriteUserProfile(user) == expected);
      // A missing or null member falls back silently; the mistyped one is told, in exactly one
      // line that starts with its key.
      ASSERT_EQ(skipped.size(), record == &mistyped ? 1u : 0u);
      for (const std::string& line : skipped) EXPECT_TRUE(line.starts_with(key + ": ")) << line;
    }
  }
}

TEST(UserRecord, TellsWhatItSkippedAndKeepsTheRest) {
  UserProfile user;
  // The currency is above 2147483647, the largest 32-bit int, so it is skipped and stays 0. Name
  // differs from name in case and fromTheFuture is unknown; neither is reported.
  const auto skipped = ReadUserProfile(user, Parsed(R"({
      "name": "Ada", "Name": "other case", "fromTheFuture": {"a": 1}, "softCurrency": 3000000000,
      "battleDeck": [null, "DE64FBE1-8DF5-2455-FBAF-9B5CF0547B9A"], "chestSlots": [null, {"rarity": "Rare"}],
      "inventoryItems": [{"type": "Hovercraft", "durationHours": 36}], "createdAt": "yesterday"})"));

  std::vector<std::string> paths;
  for (const std::string& line : skipped.value()) paths.push_back(line.substr(0, line.find(':')));
  EXPECT_EQ(paths,
            (std::vector<std::string>{"softCurrency", "inventoryItems[0].type", "createdAt"}));
  EXPECT_EQ(user.name, "Ada");
  EXPECT_EQ(user.softCurrency, 0);
  // A null in the deck keeps its slot as an empty optional, so later cards don't move up. Ids
  // compare equal whatever the case of their letters in the text.
  EXPECT_EQ(user.battleDeck.value(), (std::vector<std::optional<UniqueId>>{
                                         std::nullopt, "de64fbe1-8df5-2455-fbaf-9b5cf0547b9a"_id}));
  EXPECT_FALSE(user.chestSlots.at(0));
  EXPECT_EQ(user.chestSlots.at(1)->rarity, "Rare");
  // A flaw inside a list item costs that one field: type falls back to None while durationHours is
  // still read.
  EXPECT_EQ(user.inventoryItems.at(0).type, ConsumableType::None);
  EXPECT_EQ(user.inventoryItems.at(0).durationHours, 36);

  // Null in place of the whole record is a failure, not a list of skipped members.
  EXPECT_FALSE(ReadUserProfile(user, nullptr));
}

TEST(GameData, KeepsOrderDefaultsAndRawOverrides) {
  Metagame::Document document;
  ASSERT_TRUE(ReadGameData(document, Parsed(R"({
      "battle": {"teamTiers": {"2": [], "1": [{"softCurrency": 5}]},
                 "ammo": {"00000000-0000-0000-0000-000000000001": {"min": 4}}},
      "store": {"chest": {"00000000-0000-0000-0000-000000000002": {"specialPrizes": {"fixedAmmos": [{"max": 3}]}}}},
      "activity": {"conjoinedOffer": {"startDate": "soon", "classify": "a"}}})")));

  // Tier 2 stands before tier 1 in the text and must stay first; a sorted map would put 1 in
  // front.
  EXPECT_EQ(document.battle.teamTiers.begin()->first, "2");
  EXPECT_EQ(document.activity->conjoinedOffer->startDate, "soon");
  EXPECT_FALSE(document.clan);

  Metagame::ChestRewardChance chance =
      document.store.chest.begin()->second.specialPrizes->fixedAmmos->at(0);
  EXPECT_EQ(chance.min, 1);
  // The override fails on min, and max must not have become 9 by then: it is still 3 below. The
  // next override names min alone, so min goes from its default 1 to 4.
  EXPECT_FALSE(JsonOverride(Parsed(R"({"max": 9, "min": "many"})")).Overwrite(chance));
  EXPECT_TRUE(document.battle.ammo.begin()->second.Overwrite(chance));
  EXPECT_EQ(chance.min, 4);
  EXPECT_EQ(chance.max, 3);

  Metagame::Document again;
  ASSERT_TRUE(ReadGameData(again, WriteGameData(document)));
  EXPECT_TRUE(WriteGameData(again) == WriteGameData(document));
}

TEST(GameData, LeavesOutUnknownEventsAndRefusesOtherFlaws) {
  Metagame::Document document;
  ASSERT_TRUE(ReadGameData(document, Parsed(R"({"events": {
      "00000000-0000-0000-0000-000000000001": {"type": "treasureHunt", "winAndKill": 7},
      "00000000-0000-0000-0000-000000000002": {"type": "winAndKill"}}})")));
  // The treasureHunt event is dropped without failing the read, so one of the two remains.
  ASSERT_EQ(document.events.size(), 1u);
  EXPECT_TRUE(document.events.contains("00000000-0000-0000-0000-000000000002"_id));

  const auto refused =
      ReadGameData(document, Parsed(R"({"game": {"maxEnergy": {"normalPlayer": "ten"}}})"));
  ASSERT_FALSE(refused);
  EXPECT_TRUE(refused.error().starts_with("game.maxEnergy.normalPlayer: ")) << refused.error();
}

}  // namespace
}  // namespace HandlerResponses
