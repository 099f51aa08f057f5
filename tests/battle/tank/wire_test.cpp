/*
 * Pins the bytes that inputs and states of a tank take on the wire, and feeds damaged messages to
 * everything that reads them. RoundTrip writes a value, reads it back and returns the bytes as hex
 * for comparison with a fixed text. A change of field order or width therefore fails here, even if
 * writer and reader still agree with each other.
 */
#include <fmt/ranges.h>

#include "engine/math/random.h"
#include "support/battle/tank_test.h"

namespace {

constexpr UniqueId kId = "00112233-4455-6677-8899-aabbccddeeff"_id;
// The first three groups of the id are written with their bytes reversed, 00112233 as 33221100,
// and the last eight bytes in order.
constexpr std::string_view kIdBytes = "33221100554477668899aabbccddeeff";

template <class T>
std::string RoundTrip(const T& value) {
  NetworkWriter writer;
  writer(value);
  NetworkReader reader(writer.Bytes());
  EXPECT_TRUE(reader.Read<T>() == value);
  // A reader that stops early would shift whatever follows in the same message.
  EXPECT_EQ(reader.Remaining(), 0u);
  return fmt::format("{:02x}", fmt::join(writer.Bytes(), ""));
}

TEST(TankWire, GoldenInput) {
  UserInput input{258, {1, -2}, false, true, 0.5f, {}, true, 3};
  // The lowest byte goes first: 258 is 0x0102 and becomes 02010000. With fire off and no ammo set,
  // the id takes no bytes at all, while below it adds sixteen.
  EXPECT_EQ(RoundTrip(input),
            "02010000"
            "0000803f000000c0"
            "0001"
            "0000003f"
            "01"
            "0300");
  input.fire = true;
  input.ammoId = kId;
  EXPECT_EQ(RoundTrip(input),
            fmt::format("020100000000803f000000c001010000003f{}010300", kIdBytes));
}

TEST(TankWire, GoldenState) {
  // Two hex digits stand for each byte. Unlike in an input, the id takes its sixteen bytes even
  // when empty, and each of the two empty lists still writes a count of four.
  EXPECT_EQ(RoundTrip(UserState()).size(), 2 * 95u);
  // 40000 does not fit a signed 16-bit number, so it shows that the field is read back unsigned.
  const UserState state{7,    {1, 2, 3}, 4,     5,   6,          7,     8,
                        1000, 0.5f,      0.25f, 3,   2,          9,     10,
                        11,   12,        true,  kId, {{1, 2.f}}, 40000, {{"ab", {1, 2, 3}}}};
  EXPECT_EQ(RoundTrip(state), fmt::format("07000000"
                                          "0000803f0000004000004040"
                                          "000080400000a0400000c0400000e04000000041"
                                          "e8030000"
                                          "0000003f0000803e"
                                          "03000200"
                                          "000010410000204100003041"
                                          "0c00000001{}"
                                          "010000000100000000000040"
                                          "409c"
                                          "0100000002006162010000000200000003000000",
                                          kIdBytes));
}

using TankReaders = TankTest;

// Pure noise hardly gets past the first count, so most rounds damage a sound message.
TEST_F(TankReaders, SurviveDamagedAndRandomBytes) {
  TankController& original = range.AddTank({1, 0, 2}, 30, "Drum");
  original.SetSecondEnergy("shield", {1, 2, 3});
  NetworkWriter sound;
  original.Serialize(sound, true);

  Random random(9);
  int accepted = 0;
  for (int round = 0; round < 1500; ++round) {
    std::vector bytes(sound.Bytes().begin(), sound.Bytes().end());
    const int size = static_cast<int>(bytes.size());
    // One round in five leaves the bytes alone, three change one to three of them, and the last
    // overwrites nearly everything.
    for (int flips = round % 5 == 4 ? 2 * size : round % 5; flips > 0; --flips)
      bytes[random.Range(0, size)] = static_cast<uint8_t>(random.Bits());
    if (round % 7 == 6) bytes.resize(random.Range(0, size));

    TankController& copy = TankController::Create(*Get<TankData>("Drum"), {});
    // Each reader keeps its own position, so all four start at the first byte.
    NetworkReader initial(bytes), update(bytes), call(bytes), inputs(bytes);
    copy.Deserialize(initial, true);
    // A message that fails must not leave a profile behind.
    EXPECT_EQ(initial.Failed(), !copy.UserProfile());
    accepted += !initial.Failed();
    copy.Deserialize(update, false);
    copy.OnRemoteCall(1, call);
    // The same tank takes the inputs of all rounds, so one bad number would stay in it and show
    // below.
    original.ApplyInput(inputs.Read<UserInput>());
    ASSERT_TRUE(std::isfinite(glm::length(original.Position()) + original.Motion().turretRotation));
    copy.Object().DestroyNow();
  }
  // Only 257 rounds leave the message untouched, so passing 300 takes damaged ones that are still
  // accepted.
  EXPECT_GT(accepted, 300);
}

}  // namespace
