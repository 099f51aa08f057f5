/*
 * Checks ids from text to wire: parsing, generating, byte order, comparison and hashing, followed
 * by a counter that hands out wrapping numbers.
 */
#include "core/types/unique_id.h"

#include "core/types/atomic_id.h"
#include "engine/netplay/wire.h"
#include "support/engine/world_test.h"

namespace {

TEST(UniqueId, ParsesTheFormsThatServersSend) {
  for (auto text :
       {"6ba7b810-9dad-11d1-80b4-00c04fd430c8", "{6BA7B810-9DAD-11D1-80B4-00C04FD430C8}",
        "6ba7b8109dad11d180b400c04fd430c8", "6ba7b810-9dad-11d1-80b4-00c04fd430c8 and more"}) {
    EXPECT_EQ(UniqueId::Parse(text).ToString(), "6ba7b810-9dad-11d1-80b4-00c04fd430c8") << text;
  }
  // One digit short gives a different message with dashes than without; ParseOrEmpty turns each of
  // these into the empty id.
  const std::pair<const char*, const char*> bad[] = {
      {"", "Unrecognized format"},
      {"6ba7b8109dad11d180b400c04fd430c", "Unrecognized format"},
      {"6ba7b810-9dad-11d1-80b4-00c04fd430c", "Not a hex character"},
      {"id:6ba7b810-9dad-11d1-80b4-00c04fd430c8", "Not a hex character"}};
  for (auto [text, message] : bad) {
    EXPECT_THAT([&] { UniqueId::Parse(text); },
                testing::ThrowsMessage<FormatError>(testing::StrEq(message)));
    EXPECT_TRUE(UniqueId::ParseOrEmpty(text).IsEmpty());
  }
}

TEST(UniqueId, GeneratorsFollowTheRfc) {
  // The same namespace and name give the same id, so it can be written down here; the 5 that
  // begins its third group is the version.
  EXPECT_EQ(UniqueId::GenerateName(UniqueId::Empty, "abc"),
            "b01d8779-68c6-576d-bef4-26488c9c9223"_id);
  EXPECT_EQ(UniqueId::Generate().Version(), 4u);
  const UniqueId first = UniqueId::GenerateSequential(), second = UniqueId::GenerateSequential();
  EXPECT_EQ(UniqueId::SequentialComparer::Compare(first, second), -1);
  EXPECT_THROW(UniqueId::SequentialComparer::Compare(first, UniqueId::Generate()), FormatError);
}

TEST(UniqueId, WireFormOrderAndHash) {
  // The first three groups go out with their lowest byte first, so 6ba7b810 becomes 10 b8 a7 6b;
  // the last eight bytes keep their order.
  const UniqueId::Bytes wire{0x10, 0xb8, 0xa7, 0x6b, 0xad, 0x9d, 0xd1, 0x11,
                             0x80, 0xb4, 0x00, 0xc0, 0x4f, 0xd4, 0x30, 0xc8};
  NetworkWriter writer;
  writer.Write(UniqueId::NamespaceDNS);
  EXPECT_TRUE(std::ranges::equal(writer.Bytes(), wire));
  EXPECT_EQ(NetworkReader(wire).Read<UniqueId>(), UniqueId::NamespaceDNS);
  // The first group compares as unsigned; as a signed number 80000000 would be the smaller.
  EXPECT_EQ("80000000-0000-0000-0000-000000000000"_id.CompareTo(
                "7fffffff-0000-0000-0000-000000000000"_id),
            1);
  // These ids differ in the second group and still share a hash, so an equal hash doesn't mean an
  // equal id.
  EXPECT_EQ("00000001-1111-8000-0000-000000000000"_id.GetHashCode(),
            "00000001-2222-8000-0000-000000000000"_id.GetHashCode());
}

TEST(AtomicId, WrapsAfterItsMaximum) {
  AtomicId ids(0, 100);
  // The maximum itself is handed out, so 101 numbers pass before 0 returns.
  for (int expected = 0; expected <= 100; ++expected) ASSERT_EQ(ids.Next(), expected);
  EXPECT_EQ(ids.Next(), 0);
}

}  // namespace
