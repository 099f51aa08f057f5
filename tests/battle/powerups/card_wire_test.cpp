/*
 * Pins down the bytes that each class of card sends and checks that damaged bytes do no lasting
 * harm. Both tests cast the rows of kGolden in turn and take the card's state through StateOf. The
 * first compares it as hex text with the row's layout. The second feeds it, cut short or altered,
 * to copies in the client's world, lets that world run, and finally looks for traces on the
 * client's tanks.
 */
#include <fmt/ranges.h>

#include "battle/powerups/in_game_power_up_card_controller.h"
#include "engine/math/random.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"
#include "support/battle/card_test.h"

namespace {

using Bytes = std::vector<uint8_t>;

// One for each class, as it is cast at (4.5, 0, 0). CARD is the card's id, CASTER the caster's, ID
// the spawn's number, all of 2 bytes but the first; TIMER is 0.
struct Golden {
  // Words other than the placeholders are literal hex, and the spaces are there for reading only.
  // An update left empty means that the card sends nothing after its initial state.
  const char *card, *initial, *update;
};
constexpr Golden kGolden[] = {
    {"Jammer", "CASTER CARD", "TIMER"},
    {"XRay", "CARD CASTER", "TIMER"},
    {"Cloak", "CARD CASTER", "TIMER"},
    {"Nitro", "ID CASTER CARD 0000003f 0000c040", "TIMER"},
    {"Overcharge", "CASTER CARD", "TIMER"},
    {"Mist", "CASTER CARD ID 28000000", "TIMER"},
    {"Blades", "CASTER CARD", "TIMER"},
    {"Magnet", "CASTER CARD", "TIMER"},
    {"SupplyDrop", "CASTER CARD", ""},
    {"Sentry", "00009041 0000c841 PLACE CARD CASTER", "9dff 00000000 TIMER"},
    {"Gunship", "00007041 0000f041 PLACE CASTER CARD", "ffff 00000000 TIMER"},
    {"Mine", "CASTER CARD", "00"},
    {"Airstrike", "00004041 CASTER CARD", ""},
    {"Vertigo", "00006041 CASTER CARD 1d27", ""},
    {"SelfDestruct", "00002041 CASTER CARD", ""},
    {"Repair", "CASTER CARD", ""},
    {"Overhaul", "CASTER CARD", ""},
    {"Seeker", "00007041 0000a040 000000000000000000004040 CARD CASTER",
     "9dff TIMER 000000000000000000004040 00000000000000000000803f 00"},
    {"Workshop", "PLACE CASTER 00002041 CARD", "TIMER"},
    {"Bastion", "PLACE CASTER 00002041 CARD", "00000000 TIMER"},
    {"Shield", "CASTER CARD ID", "TIMER"},
    {"RevengeShield", "CASTER CARD ID 9a99993e", "TIMER"},
    {"Pulse", "CASTER CARD", "TIMER"},
    {"Radar", "CASTER CARD", "TIMER"},
    {"Minesweeper", "CASTER CARD 00002042", "TIMER"},
    {"Barrage", "CASTER CARD", ""},
    {"Thorns", "CASTER CARD TIMER", ""},
    {"Teleport", "CASTER CARD", "PLACE"},
    {"TeamRepair", "CASTER CARD", ""},
    {"Magazine", "CASTER CARD ID 02000000", "00 02000000 02000000"},
};

std::string Hex(std::span<const uint8_t> bytes) {
  return fmt::format("{:02x}", fmt::join(bytes, ""));
}

Bytes StateOf(NetworkObject& object, bool initial) {
  NetworkWriter writer;
  object.Serialize(writer, initial);
  return {writer.Bytes().begin(), writer.Bytes().end()};
}

// False when it is refused.
bool Feed(NetworkObject& object, std::span<const uint8_t> state, bool initial) {
  NetworkReader reader(state);
  object.Deserialize(reader, initial);
  return !reader.Failed();
}

class CardWireTest : public CardTest {
 protected:
  // The row has to be an element of kGolden itself, not a copy, because its index gives the spawn
  // number. Nitro at index 3 becomes 0300, which holds as long as the rows are cast in order, from
  // the start, with one spawn each.
  std::string Spelled(std::string_view layout, const Golden& row) {
    const std::map<std::string, std::string> words{
        {"CARD", Hex(IdOf(Get<PowerUpCardData>(row.card)).ToWire())},
        {"CASTER", fmt::format("{:02x}00", decides.player->UserId())},
        {"ID", fmt::format("{:02x}00", &row - kGolden)},
        {"PLACE", "000090400000000000000000"},
        {"TIMER", "00000000"}};
    std::string spelled;
    std::istringstream in{std::string(layout)};
    for (std::string word; in >> word;) spelled += words.contains(word) ? words.at(word) : word;
    return spelled;
  }

  // In the current world, as a spawn makes it.
  static PowerUpControllerBase& Copy(std::string_view name) {
    const auto card = Catalogue::Current().Find<PowerUpCardData>(name);
    auto& copy = *Instantiate(card->ToSpawn().Get()->Root()).GetComponent<PowerUpControllerBase>();
    // Ties the fresh copy to its card without casting it; the caster and the rest come from the
    // state that is fed in afterwards.
    copy.Mirror(card);
    return copy;
  }
};

TEST_F(CardWireTest, GoldenBytes) {
  OpenServer();
  for (const Golden& row : kGolden) {
    PowerUpControllerBase& card = Play(row.card, nullptr, kAim);
    const std::string update = Spelled(row.update, row);
    // The initial state ends with the same bytes that an update consists of, so the table needs to
    // spell them once.
    EXPECT_EQ(Hex(StateOf(card, true)), Spelled(row.initial, row) + update) << row.card;
    EXPECT_EQ(Hex(StateOf(card, false)), update) << row.card;
  }
}

TEST_F(CardWireTest, TruncatedAndRandomStatesHarmNobody) {
  OpenRoom();
  // The fixed seed makes a failure repeat with the same bytes.
  Random random(7);
  for (const Golden& row : kGolden) {
    SCOPED_TRACE(row.card);
    PowerUpControllerBase& original = Play(row.card, nullptr, kAim);
    const Bytes initial = StateOf(original, true), update = StateOf(original, false);
    // From here to the end of the round, new copies belong to the client's world, while the
    // original stays with the server.
    const World::Scope onClient(*shows.world);

    // Every third length is tried. A state that stops early must be refused and leave a finished
    // card without a caster, not one that is half set up.
    for (size_t size = 0; size < initial.size(); size += 3) {
      PowerUpControllerBase& copy = Copy(row.card);
      EXPECT_FALSE(Feed(copy, std::span(initial).first(size), true));
      EXPECT_TRUE(copy.IsFinished() && !copy.Caster());
    }
    PowerUpControllerBase& whole = Copy(row.card);
    ASSERT_TRUE(Feed(whole, initial, true));
    // The filler differs from the real update, so a field taken over before the refusal would show
    // when the state is compared below.
    const Bytes noise(update.size(), 0x3f);
    for (size_t size = 0; size < update.size(); ++size)
      EXPECT_FALSE(Feed(whole, std::span(noise).first(size), false));
    EXPECT_EQ(StateOf(whole, true), initial);

    // Mostly true ones get past the search for the caster.
    for (int round = 0; round < 8; ++round) {
      Bytes spoilt = initial;
      // At most three bytes change, and the rest still names a real card and caster. The result of
      // Feed is ignored, as altered bytes may be accepted or refused.
      for (int i = 0; i < 3; ++i) spoilt[random.Bits() % spoilt.size()] = random.Bits() & 0xff;
      PowerUpControllerBase& copy = Copy(row.card);
      Feed(copy, spoilt, true);
      std::ranges::generate(spoilt, [&] { return random.Bits() & 0xff; });
      Feed(copy, spoilt, false);
    }
    // Six seconds in coarse steps let the copies act on what they have read. Then they are cleared
    // away, and the empty step lets the world finish that before the next row.
    for (int frame = 0; frame < 4; ++frame) shows.world->Step(1.5);
    InGamePowerUpCardController::Current().ClearAll();
    shows.world->Step(0);
  }

  for (const auto& tank : {shows.player, shows.ally, shows.enemy}) {
    EXPECT_TRUE(tank->FullEnergy());
    // The counts are summed, so one modifier left by any copy is enough to fail.
    EXPECT_EQ(tank->MovementModifier.Count() + tank->DodgeModifier.Count() +
                  tank->Hallucinogenic.Count() + tank->PowerUpAttributeModifiers.Count(),
              0);
    EXPECT_FALSE(tank->InCloak || tank->IsAntiRadar || tank->UAV() || tank->EMP());
  }
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

}  // namespace
