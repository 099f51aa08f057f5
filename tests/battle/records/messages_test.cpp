/*
 * Pins the binary form of the battle messages and checks that reading them holds up against
 * damaged input. Messages are written to bytes, compared with fixed hex text, read back, and then
 * read again cut short or overwritten at random. Profiles travel as references into the catalogue,
 * so the fixture installs the shipped content and signs in a player before a test builds one. The
 * remaining tests cover the stock a profile keeps during a battle, the tank made for a bounty war,
 * and the JSON of a result.
 */
#include "battle/records/messages.h"

#include "battle/records/battle_profile.h"
#include "battle/records/join_messages.h"
#include "battle/records/match_end_info.h"
#include "battle/records/profile_factory.h"
#include "battle/tank/user_state.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/game_rules.h"
#include "data/tanks/tank_item.h"
#include "engine/json/json.h"
#include "engine/math/random.h"
#include "support/data/shipped_content_test.h"
#include "support/profile/profile_test.h"

namespace TankNetwork {
namespace {

using Bytes = std::vector<uint8_t>;

constexpr UniqueId kFirst = "00112233-4455-6677-8899-aabbccddeeff"_id;
constexpr UniqueId kSecond = "00000001-0000-0000-0000-000000000002"_id;
// The first three groups of an id are written with their bytes reversed, the last eight bytes in
// order: 00112233-4455-6677 becomes 33221100 5544 7766.
const std::string kFirstHex = "33221100554477668899aabbccddeeff";
const std::string kSecondHex = "01000000000000000000000000000002";
const std::string kNoId(32, '0');

Bytes BytesOf(const auto& message) {
  NetworkWriter writer;
  writer.Write(message);
  return {writer.Bytes().begin(), writer.Bytes().end()};
}

std::string Hex(const auto& message) {
  std::string text;
  for (const uint8_t byte : BytesOf(message)) text += fmt::format("{:02x}", byte);
  return text;
}

// Besides reading without an error, the reader must use up the whole body. Bytes left over would
// mean that writer and reader disagree about the layout, and whatever follows in a stream would be
// misread.
template <class T>
T RoundTrip(const T& message) {
  const Bytes bytes = BytesOf(message);
  NetworkReader reader(bytes);
  T read = reader.Read<T>();
  EXPECT_EQ(reader.Error(), "");
  EXPECT_EQ(reader.Remaining(), 0u);
  return read;
}

class MessagesTest : public WorldTest {
 protected:
  // The profile refers to the signed-in player instead of copying him, so later changes to player
  // show up in it; several tests depend on that. The deck names the same card in slots 0 and 3,
  // with more in stock than a battle counts.
  BattleProfile Card() {
    player.Ammo()[special] = 5;
    player.SetBattleDeck({card, nullptr, nullptr, card});
    player.Cards()[card] = 150;
    return BattleProfile(3, User::LocalProfile::Current(), GameTeam::B);
  }

  // Every shortened body is refused; any other is read without harm.
  template <class T>
  void Torture(const T& message) {
    SCOPED_TRACE(TypeName<T>());
    const Bytes whole = BytesOf(message);
    RoundTrip(message);
    // Tries each proper prefix, down to the empty body. This holds as long as no message ends in a
    // part that may be left out.
    for (size_t size = 0; size < whole.size(); ++size) {
      NetworkReader reader(std::span(whole).first(size));
      reader.Read<T>();
      ASSERT_TRUE(reader.Failed()) << size;
    }
    for (int round = 0; round < 200; ++round) {
      Bytes bytes = whole;
      // Every fourth round overwrites the body three times its length, which leaves hardly a byte
      // as it was. The others change at most two bytes, so that most of the structure survives and
      // a single length or flag is wrong. A message must have at least one byte, since its size is
      // the divisor below.
      const int changes = round % 4 ? 2 : static_cast<int>(bytes.size()) * 3;
      for (int i = 0; i < changes; ++i)
        bytes[random.Bits() % bytes.size()] = static_cast<uint8_t>(random.Bits());
      // The result does not matter, as random bytes may well form a valid message; what counts is
      // that reading comes to an end without harm.
      NetworkReader(bytes).Read<T>();
    }
  }

  Catalogue& catalogue = InstallShippedContent();
  User::LocalProfile& player = *SignInTestPlayer();
  // Members are set up in the order they are declared, so the catalogue must stay above the two
  // that search it. It has to hold at least one shell that is not standard, or the end iterator is
  // dereferenced.
  Def<AmmoData> special =
      *std::ranges::find_if(catalogue.ammo, [](const auto& ammo) { return !ammo->Standard(); });
  Def<PowerUpCardData> card = catalogue.powerUpCards[0];
  // The fixed seed makes a failure repeatable. One sequence runs through all messages of a test,
  // so adding a message changes the bytes tried on those after it.
  Random random{1};
};

TEST_F(MessagesTest, GoldenBytes) {
  UserInput input{.tick = 258,
                  .direction = {1, -2},
                  .turretAngle = 0.5f,
                  .ammoId = kFirst,
                  .newMoveMode = true,
                  .scopeLevel = 2};
  // Numbers go out with the low byte first: tick 258 is 0x0102 and becomes 02 01 00 00.
  EXPECT_EQ(Hex(input), "020100000000803f000000c000000000003f010200");
  // The ammo id is sent along with a shot alone. Without fire its sixteen bytes are left out, and
  // the reader finds an empty id.
  EXPECT_EQ(RoundTrip(input).ammoId, UniqueId::Empty);
  input.fire = true;
  EXPECT_EQ(Hex(input), "020100000000803f000000c001000000003f" + kFirstHex + "010200");

  const WorldEvent event{
      WorldEvent::Type::FiredMissed, 1, -1, {1, 0, 0}, {0, 0, 2}, 3, 300, true, kFirst, kSecond, 9};
  // The slot of -1 becomes ffff in two bytes, and 300, which is 0x012c, becomes 2c010000 in four.
  const std::string eventHex =
      "0a000100ffff0000803f0000000000000000000000000000000000000040"
      "03002c01000001" +
      kFirstHex + kSecondHex + "09000000";
  EXPECT_EQ(Hex(event), eventHex);
  // A kill is the whole event followed by its own fields, so the common part must keep its layout
  // for both.
  EXPECT_EQ(Hex(KillEvent{event, 4, 27, true, false, 2, 110, true}),
            eventHex + "04001b0000000100020000006e00000001");

  RejoinMessage rejoin{
      {.userPublicId = kFirst, .tanks = {kSecond}, .allEquipCommanders = {{kSecond, {kFirst}}}},
      kSecond,
      "ab"};
  // Lists start with a count of four bytes and strings with a length of two, as in 0200 6162 for
  // "ab". Ids that are not set still take sixteen zero bytes.
  EXPECT_EQ(Hex(rejoin), kFirstHex + kNoId + "01000000" + kSecondHex + kNoId + kNoId + "01000000" +
                             kSecondHex + "01000000" + kFirstHex + kSecondHex + "02006162");

  NetworkResponseMessage<ConnectionResponse> answer{.ErrorCode = 3};
  // The leading flag tells whether data follows. Here it is 00, and the error code 3 comes next in
  // two bytes.
  EXPECT_EQ(Hex(answer), "000300");
  answer = {ConnectionResponse{MatchInfo(kFirst), ""}};
  answer.Data->matchInfo->BattleId = kSecond;
  EXPECT_EQ(Hex(answer), "0101" + kFirstHex + kSecondHex + "00000000");

  BattleStats stats;
  stats.kills = 2;
  stats.AddCard(kFirst, 1);
  stats.AddHit(kSecond, 2);
  stats.AddCollected(MapItemType::GasItem);
  EXPECT_EQ(Hex(stats), std::string(32, '0') + "02000000" + std::string(66, '0') + "00000000" +
                            "01000000" + kFirstHex + "01000000" + "01000000" + kSecondHex +
                            "0000000000000040010000000000000000000000" + "01000000060001000000");
  EXPECT_EQ(Hex(PlayerScore{1, 2, 3, 4, 5, 6, true}),
            "0100020000000300000004000000050000000600000001");
  // Pins the size of a state whose lists are empty, so a field added or widened by accident is
  // noticed.
  EXPECT_EQ(BytesOf(UserState()).size(), 95u);
}

TEST_F(MessagesTest, ABatchKeepsItsFirstTwentyAndStaysInStep) {
  std::vector<UserMessage> many;
  for (int16_t id = 0; id < 23; ++id) many.push_back({id});
  // The number behind the list serves as a marker. The reader has to consume the three surplus
  // messages too, logging each, or 77 would be read from the middle of one.
  const Bytes bytes = BytesOf(std::pair(many, int32_t{77}));
  NetworkReader reader(bytes);
  const auto batch = reader.Read<NetworkMessageList<UserMessage>>();

  EXPECT_EQ(batch.Count(), 20);
  EXPECT_EQ(batch[19].userId, 19);
  EXPECT_EQ(log.Count("MAX BUFFER REACHED"), 3);
  EXPECT_EQ(reader.Read<int32_t>(), 77);
}

TEST_F(MessagesTest, EveryReaderSurvivesTruncatedAndRandomBodies) {
  // The fold calls Torture for one argument after another, each with its own type.
  const auto each = [this](const auto&... messages) { (Torture(messages), ...); };
  // One input with a shot and one without, so that the layouts with and without an ammo id are
  // both tried.
  const std::vector inputs{UserInput{.fire = true}, UserInput{}};
  const std::vector events(3, WorldEvent{});
  const std::vector scores(2, PlayerScore{});
  const BattleProfile profile = Card();
  each(
      RejoinMessage{
          {.tanks = {kFirst}, .allEquipCommanders = {{kFirst, {kSecond}}}}, kFirst, "token"},
      NetworkResponseMessage<ConnectionResponse>{ConnectionResponse{MatchInfo(kFirst), "token"}},
      NetworkMessageList<UserInput>(inputs), NetworkMessageList<WorldEvent>(events), KillEvent{},
      UserState{.cardCoolingTimeItems = {{1, 2.f}}, .everySecondEnergy = {{"shield", {1, 2, 3}}}},
      MatchResult{1, 2, profile.Stats(), NetworkMessageList<PlayerScore>(scores)}, profile,
      PowerUpEvent{}, PowerUpCardEvent{}, PowerUpActivationResponse{}, PackPurchase{},
      PackPurchaseResponse{}, RevengeRequest{}, RevengeResponse{}, UserMessage{},
      ChangeEquippedTankEvent{}, UpdateSpecialIntegralEvent{}, IntegralLootEvent{}, ChatMessage{},
      NetworkRespwanCostMessage{}, NetworkChangeEquippedTankMessage{}, NetworkUniqueIdMessage{},
      NetworkStringMessage{"text"});
}

TEST_F(MessagesTest, ACardIsRebuiltFromTheReceiversCatalogue) {
  player.ChangeEquippedTankByIndex(1);
  player.EquippedTank()->PartsUpgrades().Set(TankPartName::Engine, 2);
  const BattleProfile sent = Card();
  const BattleProfile got = RoundTrip(sent);

  // Equal bytes cover all that is sent; the checks below make sure that the tank, its upgrades and
  // the deck were really rebuilt and not just carried along.
  EXPECT_EQ(Hex(got), Hex(sent));
  EXPECT_EQ(got.Team(), GameTeam::B);
  EXPECT_EQ(got.EquippedTank()->Data(), player.EquippedTank()->Data());
  EXPECT_EQ(got.EquippedTank()->PartsUpgrades().Engine(), 2);
  EXPECT_EQ(got.Profile().EquippedTanks().at(2), nullptr);
  EXPECT_EQ(got.GetAmmoAmount(special), 5);
  EXPECT_EQ(got.BattleDeck(), sent.BattleDeck());

  // Place 2 exists but is empty, and neither -1 nor 3 leads to a tank. Since the profile refers to
  // the player, writing it again picks up the bad index.
  for (const int index : {-1, 2, 3}) {
    player.SetEquippedTankIndex(index);
    const Bytes bytes = BytesOf(sent);
    NetworkReader reader(bytes);
    reader.Read<BattleProfile>();
    EXPECT_TRUE(reader.Failed()) << index;
  }
}

TEST_F(MessagesTest, ABountyWarTankIsACopyWithTheChosenSkill) {
  const auto type = *std::ranges::find_if(catalogue.techTreeNodes,
                                          [](const auto& node) { return bool(node->Skill()); });
  ProfileFactory factory = ProfileFactory::Of(player);
  factory.EnableBountyWarTechNodes = true;
  // Only the equipped tank receives the node. Its data must be a separate object, so that the
  // skill does not end up in the catalogue entry shared with others, while its energy stays the
  // same.
  factory.BountyWarEquippedTechNodes = {IdOf(type)};
  const auto profile = factory.Create();

  EXPECT_EQ(profile->EquippedTechSkill(), type->Skill());
  EXPECT_EQ(profile->EquippedTanks()[1]->EquippedTechNode(), nullptr);
  EXPECT_NE(profile->EquippedTank()->Data(), player.EquippedTank()->Data());
  EXPECT_EQ(profile->EquippedTank()->TotalEnergy(), player.EquippedTank()->TotalEnergy());
}

TEST_F(MessagesTest, TheStockOfABattle) {
  BattleProfile profile = Card();
  EXPECT_FALSE(profile.ConsumeAmmo(catalogue.StandardAmmo()));
  // Adding this to the 5 in stock would overflow a plain 32-bit sum. The amount has to stop at the
  // limit of the shell.
  EXPECT_TRUE(profile.AddAmmo(special, INT32_MAX, true));
  EXPECT_EQ(profile.GetAmmoAmount(special), special->Limit());
  EXPECT_TRUE(profile.AddAmmo(special, -100000, false));
  EXPECT_FALSE(profile.ConsumeAmmo(special));

  profile.Stats().AddCard(IdOf(card), 0);
  profile.Stats().AddCard(IdOf(card), 0);
  // The stock of 150 counts as 99, and the two uses noted above are taken off.
  EXPECT_EQ(profile.GetCardAmount(card), 97);
  // Slots -1 and 4 lie outside the deck and 1 is empty. Slot 3 is refused although Card() put the
  // same card there.
  for (const int slot : {-1, 1, 3, 4}) EXPECT_FALSE(profile.ConsumeCard(slot)) << slot;
  // Stock and uses now both stand at two: slot 0 still hands out its card, but is empty
  // afterwards.
  player.Cards()[card] = 2;
  EXPECT_EQ(profile.ConsumeCard(0), card);
  EXPECT_FALSE(profile.BattleDeck()[0]);
}

TEST_F(MessagesTest, AResultWritesSomeFlagsAsNumbers) {
  MatchEndUserInfo info;
  info.Victory = info.FFABattlePlayed = true;
  const Json json = info.CreatePlayerJson();

  EXPECT_EQ(json["results"]["win"].ToString(), "true");
  // Both flags are true in the info, but this one is written as a number, and a reader of the JSON
  // must be ready for either form.
  EXPECT_EQ(json["results"]["ffaBattlePlayed"].ToString(), "1");
  EXPECT_FALSE(json["results"].Contains("tournamentId"));
  EXPECT_EQ(json["results"].Members().size(), 37u);
}

TEST(GameRulesWire, IsTheModeAndTheTwoTimes) {
  NetworkWriter writer;
  writer(GameRulesInfo(GameMode::Conquest, 300, 7));
  // The mode takes two bytes and each time four, low byte first: 300 is 1 * 256 + 44, hence 44, 1,
  // 0, 0.
  EXPECT_THAT(writer.Bytes(), testing::ElementsAre(2, 0, 44, 1, 0, 0, 7, 0, 0, 0));
  NetworkReader reader(writer.Bytes());
  EXPECT_EQ(reader.Read<GameRulesInfo>().WaitTimeSeconds(), 7);
}

}  // namespace
}  // namespace TankNetwork
