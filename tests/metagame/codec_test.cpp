/*
 * Checks the layers that turn messages into bytes and back: packages with a type and a length,
 * messages with an id and a route inside them, and message bodies coded by schema. Most cases pair
 * a value with its exact bytes, so a change to the wire format fails here. Malformed input must
 * yield an error with a reason, or be ignored, and not a half-read message. The last test covers
 * the heartbeat, which takes the time as an argument and so needs no waiting.
 */
#include <gmock/gmock.h>

#include "engine/base/error.h"
#include "metagame/link/heart_beat_service.h"
#include "metagame/link/message_protocol.h"
#include "metagame/link/package.h"
#include "support/metagame/bytes.h"
#include "support/metagame/sample_schemas.h"

namespace MetagameLink::Client {
namespace {

using enum PackageType;
using testing::HasSubstr;

Json J(std::string_view text) { return Json::Parse(text).value(); }

template <class T>
std::string ErrorOf(const Expected<T>& result) {
  return result ? "no error" : result.error();
}

TEST(Packages, HaveATypeAndAThreeByteLength) {
  EXPECT_EQ(PackageProtocol::encode(PKG_HEARTBEAT), Bytes("03 00 00 00"));
  // The length is written with its highest byte first: 70,000 is 0x011170, hence 01 11 70. Three
  // bytes reach up to 2^24 - 1, so a body of 2^24 bytes is refused.
  EXPECT_EQ(PackageProtocol::encode(PKG_DATA, std::string(70'000, 'x')).substr(0, 5),
            Bytes("04 01 11 70 'x'"));
  EXPECT_THROW(PackageProtocol::encode(PKG_DATA, std::string(1 << 24, 'x')), RangeError);
}

TEST(Packages, AreAssembledWhereverReadsEnd) {
  const std::string stream = Bytes("03 00 00 00  04 00 00 03 'abc'  04 00 00 00  05 00");
  // Cuts the 17 bytes into reads of 1 up to 17 bytes, so that a read ends at each possible place,
  // within headers and bodies too. The last package is left unfinished at 05 00 and must be
  // completed by the bytes that follow.
  for (size_t step = 1; step <= stream.size(); ++step) {
    PackageAssembler assembler;
    std::vector<Package> packages;
    for (size_t at = 0; at < stream.size(); at += step)
      assembler.processBytes(stream.substr(at, step), packages);
    EXPECT_EQ(packages, (std::vector<Package>{{PKG_HEARTBEAT}, {PKG_DATA, "abc"}, {PKG_DATA}}));
    assembler.processBytes(Bytes("00 02 '{}'"), packages);
    EXPECT_EQ(packages.back(), (Package{PKG_KICK, "{}"}));
  }
}

TEST(Messages, AreWrittenByteForByte) {
  MessageProtocol protocol(J(R"({"coded": 258})"));
  // The id goes out in groups of seven bits, the lowest first, with the top bit set while more
  // follow: 300 becomes AC 02. An id of 0 marks a message without an answer, for which no id is
  // written. Known routes shrink to a two-byte code: 258 is 01 02.
  EXPECT_EQ(protocol.encode("a.b", 300, J(R"({"k":1})")), Bytes(R"(00 AC 02 03 'a.b' '{"k":1}')"));
  EXPECT_EQ(protocol.encode("hello", 0, J("{}")), Bytes("02 05 'hello' '{}'"));
  EXPECT_EQ(protocol.encode("coded", 5, J("{}")), Bytes("01 05 01 02 '{}'"));
  EXPECT_EQ(protocol.encode("coded", 0, J("{}")), Bytes("03 01 02 '{}'"));
  EXPECT_EQ(protocol.encode("", UINT32_MAX, J("{}")), Bytes("00 FF FF FF FF 0F 00 '{}'"));
  EXPECT_TRUE(protocol.encode(std::string(255, 'r'), 0, J("{}")));
  EXPECT_EQ(ErrorOf(protocol.encode(std::string(256, 'r'), 0, J("{}"))), "Route is too long!");
  // Id 300 was used by the first message of this test and has had no answer, so it may not be
  // given out again.
  EXPECT_THAT(ErrorOf(protocol.encode("a.b", 300, J("{}"))), HasSubstr("in use"));
  EXPECT_THAT(ErrorOf(protocol.encode("a.b", 6, Json::Object{{"k", std::string(1 << 24, 'x')}})),
              HasSubstr("too long"));
}

// An answer carries no route; it is found through the id of the request, here 300 for "asked". Ids
// that nobody waits for and unknown kinds are passed over as "nothing", while damaged input gives
// an error. The id may take five bytes, the last no greater than 0F, so that it fits into 32 bits.
TEST(Messages, AreReadOrRefusedWithAReason) {
  const std::pair<std::string_view, std::string_view> cases[] = {
      {R"(04 AC 02 '{"a":1}')", R"(asked 300 {"a":1})"},
      {"06 03 'x.y' '{}'", "x.y 0 {}"},
      {"07 01 02 '{}'", "coded 0 {}"},
      {"04 00 '{}'", "nothing"},
      {"04 07 '{}'", "nothing"},
      {"00 01 01 'r' '{}'", "nothing"},
      {"0E", "nothing"},
      {"", "nothing"},
      {"07 01 03 '{}'", "unknown route code 259"},
      {"07 01", "ends inside its route"},
      {"06 09 'x.y'", "ends inside its route"},
      {"04 AC", "no valid id"},
      {"04 FF FF FF FF 1F '{}'", "no valid id"},
      {"04 80 80 80 80 80 01 '{}'", "no valid id"},
      {"04 AC 02 '[1]'", "not a JSON object"},
      {"04 AC 02 '{'", "Invalid JSON"},
  };
  for (const auto& [bytes, expected] : cases) {
    // A fresh protocol for each case: where the input does not answer request 300, the id stays in
    // use, and encoding it again would be refused.
    MessageProtocol protocol(J(R"({"coded": 258})"));
    ASSERT_TRUE(protocol.encode("asked", 300, J("{}")));
    const auto read = protocol.decode(Bytes(bytes));
    const std::string outcome =
        !read    ? read.error()
        : !*read ? "nothing"
                 : fmt::format("{} {} {}", (*read)->route, (*read)->id, (*read)->data.ToString());
    EXPECT_THAT(outcome, HasSubstr(expected)) << bytes;
  }
}

class Schemas : public testing::Test {
 protected:
  const Json protos = J(kSampleSchemas);
  const Protobuf::Protobuf codec{protos, protos};
};

// Each field starts with its tag times eight plus its wire type: 08 is tag 1. Signed numbers
// alternate around zero, so -3 becomes 5. Lists of numbers have one key and a count of elements,
// as in 21 02 with two doubles; strings and messages repeat their key for each element.
TEST_F(Schemas, CodeEveryTypeBothWays) {
  const std::pair<std::string_view, std::string_view> cases[] = {
      {R"({"u": 300, "i": -3})", "08 AC 02  10 05"},
      {R"({"u": 0, "f": 1.5, "d": [1, -2]})",
       "08 00  1D 0000C03F  21 02 000000000000F03F 00000000000000C0"},
      {R"({"u": 0, "s": ["a", "bc"]})", "08 00  2A 01 'a'  2A 02 'bc'"},
      {R"({"u": 0, "m": [{"n": 1}, {"n": 2}], "t": {"t": {}}})",
       "08 00  32 02 0801  32 02 0802  3A 02 3A00"},
      {R"({"u": 0, "z": [2147483647, -2147483648]})", "08 00  40 02 FEFFFFFF0F FFFFFFFF0F"},
  };
  for (const auto& [json, bytes] : cases) {
    EXPECT_EQ(codec.encode("r", J(json)), Bytes(bytes)) << json;
    EXPECT_EQ(codec.decode("r", Bytes(bytes)).value_or(Json()), J(json)) << json;
  }
}

TEST_F(Schemas, RefuseWhatTheyCannotCode) {
  const std::pair<std::string_view, std::string_view> writes[] = {
      {"{}", "u is required"},
      {R"({"u": 0, "m": [{}]})", "m: n is required"},
      {R"({"u": -1})", "does not fit"},
      {R"({"u": "1"})", "expected a number"},
      {R"({"u": 0, "w": 1})", "no coding"}};
  for (const auto& [json, error] : writes)
    EXPECT_THAT(ErrorOf(codec.encode("r", J(json))), HasSubstr(error));

  std::string deep;
  // Wraps the message into itself 40 times. The length grows by two each time and ends at 78, so
  // it fits into a single byte.
  for (int i = 0; i < 40; ++i) deep = std::string{0x3A, static_cast<char>(deep.size())} + deep;
  const std::pair<std::string, std::string_view> reads[] = {
      {Bytes("50 00"), "no tag 10"},   {Bytes("1D 00 00"), "cut off"},
      {Bytes("2A 05 'a'"), "cut off"}, {Bytes("40 FFFFFFFF0F 01"), "cut off"},
      {Bytes("48 01"), "no coding"},   {deep, "too deeply"}};
  for (const auto& [bytes, error] : reads)
    EXPECT_THAT(ErrorOf(codec.decode("r", bytes)), HasSubstr(error));
}

// The schemas are given for incoming messages alone: the request is written as plain JSON, while
// the answer is read as 08 07, that is u = 7. The request must come first, as its id leads the
// answer to route "r".
TEST_F(Schemas, ApplyOnlyInTheirOwnDirection) {
  MessageProtocol protocol({}, protos, {});
  EXPECT_EQ(protocol.encode("r", 1, J(R"({"u":1})")), Bytes(R"(00 01 01 'r' '{"u":1}')"));
  EXPECT_EQ(protocol.decode(Bytes("04 01 08 07")).value()->data, J(R"({"u": 7})"));
}

TEST(Heartbeat, TimesOutAfterFourSilentIntervalsUnlessPaused) {
  using enum HeartBeatService::Verdict;
  auto at = [](int seconds) {
    return HeartBeatService::Clock::time_point(std::chrono::seconds(seconds));
  };
  HeartBeatService heartbeat(std::chrono::seconds(25), at(0));
  EXPECT_EQ(heartbeat.Tick(at(24)), Wait);
  for (int second : {25, 50, 75, 100}) EXPECT_EQ(heartbeat.Tick(at(second)), Beat);
  // The tick is made on a copy, so the original remains at 100 seconds and can be paused.
  EXPECT_EQ(auto(heartbeat).Tick(at(125)), TimedOut);

  heartbeat.Pause(true, at(110));
  EXPECT_EQ(heartbeat.Tick(at(9000)), Beat);
  // The silence is counted anew from the resumption at 9001: 100 seconds later it still beats, and
  // 125 seconds later it has timed out.
  heartbeat.Pause(false, at(9001));
  EXPECT_EQ(heartbeat.Tick(at(9101)), Beat);
  EXPECT_EQ(heartbeat.Tick(at(9126)), TimedOut);
}

}  // namespace
}  // namespace MetagameLink::Client
