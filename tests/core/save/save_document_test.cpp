/*
 * Pins down the binary save format and its behaviour on damaged, foreign or enciphered data.
 * Documents go from a value tree to raw bytes, and from there into a file with a checksum and an
 * optional cipher; loading takes the same way back and turns to a backup if the main file fails.
 * Raw parsing throws FormatError, whereas Load on a path reports failure by an empty result.
 */
#include "core/save/save_document.h"

#include "core/crypto/encodings.h"
#include "core/save/save_stream.h"
#include "core/save/save_utils.h"
#include "engine/storage/files.h"
#include "support/engine/world_test.h"

namespace {

using namespace Framework;
using namespace std::literals;

struct SaveDocumentTest : WorldTest {
  // Gives -1 when nothing could be loaded, so tests must use other version numbers.
  int Load(SaveDocument::Key key = {}) {
    const auto document = SaveDocument::Load(path, key);
    return document ? document->Version : -1;
  }
  const std::filesystem::path path = home / "game";
};

TEST_F(SaveDocumentTest, HasAFixedRawForm) {
  SaveObject inner;
  inner.Set("a", true);
  inner.Set("gone", {});
  SaveDocument document{.Version = 7};
  document.Root.Set("a", SaveArray{inner, SaveValue(), "é", 1});
  const std::string raw = document.ToRawBytes();

  // The bytes are the version, the entry count and then the entries, with numbers in little-endian
  // order. The array counts 3 items, not 4, because the empty value is left out, as is "gone". The
  // inner key "a" was already written once, so it appears as the reference "$0".
  EXPECT_EQ(Crypto::ToHex(raw),
            "07000000"
            "01000000"
            "0161"
            "0203000000"
            "0101000000"
            "022430"
            "0501"
            "0302c3a9"
            "04000000000000f03f");
  EXPECT_EQ(SaveDocument::FromRawBytes(raw).ToRawBytes(), raw);
  EXPECT_TRUE(SaveObject::FromBase64String(inner.ToBase64String()).value()["a"].AsBool());
  for (size_t cut = 1; cut < raw.size(); ++cut)
    EXPECT_THROW(SaveDocument::FromRawBytes(raw.substr(0, cut)), FormatError);
}

TEST_F(SaveDocumentTest, RefusesCraftedBodies) {
  const std::string start = "\0\0\0\0\1\0\0\0"s;
  std::string deep = start + "\1k";
  // Each step opens another array with one item, so a reader that recursed without a limit would
  // exhaust the stack.
  for (int i = 0; i < 100'000; ++i) deep += "\2\1\0\0\0"sv;
  // The first body refers to a key that was never written, and the second claims a key length far
  // beyond its data.
  for (const std::string& raw : {start + "\2$5\5\1", start + "\xff\xff\xff\xff\x7f", deep}) {
    EXPECT_THROW(SaveDocument::FromRawBytes(raw), FormatError);
  }
}

TEST_F(SaveDocumentTest, UsesThePublishedCipherAndChecksum) {
  std::string text = "Plaintext";
  SaveStream::Rc4("Key").ProcessInPlace(text);
  EXPECT_EQ(Crypto::ToHex(text), "bbf316e8d940af0ad3");
  EXPECT_EQ(SaveStream::GetCrc("123456789"), 0xcbf43926);
}

TEST_F(SaveDocumentTest, NeedsItsKeyOnlyWhenEnciphered) {
  ASSERT_TRUE(SaveDocument{1}.Save(path, "right key"));
  EXPECT_EQ(Load("right key"), 1);
  EXPECT_EQ(Load("wrong key"), -1);
  EXPECT_EQ(Load(), -1);
  ASSERT_TRUE(SaveDocument{2}.Save(path));
  EXPECT_EQ(Load("any key"), 2);
}

TEST_F(SaveDocumentTest, FallsBackOnTheBackup) {
  EXPECT_EQ(Load(), -1);
  EXPECT_EQ(log.Count("Error reading savegame: "), 1);
  // The second save leaves version 1 as the backup that the later checks rely on.
  ASSERT_TRUE(SaveDocument{1}.Save(path) && SaveDocument{2}.Save(path));

  SaveDocument reserved{3};
  // A key of this form would be read back as a reference to an earlier key, so saving refuses it.
  reserved.Root.Set("$0", 1);
  EXPECT_FALSE(reserved.Save(path));
  EXPECT_FALSE(SaveDocument{4}.Save(path, "abc"));
  // Neither refused save may have touched the files.
  EXPECT_EQ(Load(), 2);

  std::string flipped = SaveDocument{2}.SaveToBinary({});
  // Nine bytes precede the body, so this changes its first byte and the checksum no longer fits.
  flipped[9] ^= 1;
  // The last has a right checksum over a body that ends early.
  for (const std::string& damaged : {flipped, "FSD1"s, "FSD1\0\0\0\0\0"s}) {
    ASSERT_TRUE(WriteFile(home / "game.bin", damaged));
    EXPECT_EQ(Load(), 1);
  }
  std::filesystem::remove(home / "game.bin");
  EXPECT_EQ(Load(), 1);
}

TEST_F(SaveDocumentTest, KeepsCommonValues) {
  using namespace SaveUtils;
  const DateTime date = DateTime(2026, 3, 1, 18, 30, 5).AddSeconds(0.25);
  // A negative span of more than a day with a fraction: minus 1 day, 3:46:40.5.
  const TimeSpan span = TimeSpan::FromSeconds(-100'000.5);
  EXPECT_EQ(LoadDateTime(SaveDateTime(date), {}), date);
  // A value that isn't a date gives the default back.
  EXPECT_EQ(LoadDateTime(true, date), date);
  EXPECT_THROW(SaveDateTime(date.ToLocal()), ArgumentError);
  EXPECT_EQ(LoadTimeSpan(SaveTimeSpan(span)), span);
  EXPECT_EQ(LoadEnum<DayOfWeek>(SaveEnum(DayOfWeek::Friday)), DayOfWeek::Friday);
  EXPECT_EQ(LoadVector3(SaveVector3({1, 2, 3})), Vector3(1, 2, 3));
  EXPECT_THROW(LoadVector3(SaveArray{1, 2}), RangeError);
}

TEST(SaveStreamTest, SeeksAndCutsItsBuffer) {
  std::stringbuf buffer;
  SaveStream stream(buffer);
  stream.Write("abcdef");
  // Writing left the position at 6, so going back 4 leads to 2, and "X" replaces the "c". Cut to 4
  // bytes, the buffer holds "abXd".
  EXPECT_EQ(stream.Seek(-4, std::ios::cur), 2);
  stream.Write("X");
  EXPECT_EQ(stream.Length(), 6);
  EXPECT_EQ(stream.Position(), 3);
  stream.SetLength(4);
  stream.SetPosition(1);
  // The checksum runs from the current position, and the read below shows that it leaves the
  // position where it was.
  EXPECT_EQ(SaveStream::GetCrc(buffer), SaveStream::GetCrc("bXd"));
  EXPECT_EQ(stream.Read(3), "bXd");
  EXPECT_THROW(stream.SetPosition(-1), RangeError);
}

}  // namespace
