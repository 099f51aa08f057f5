// The rules by which the server's JSON becomes records.
#include <gmock/gmock.h>

#include "engine/json/json_view.h"
#include "metagame/records/common/json_override.h"
#include "metagame/records/record.h"

namespace {

enum class Rarity { Common, Rare };

struct Base {
  int inherited = 0;
  FIELDS(inherited)
};

// Several defaults differ from the empty value of their type, which tells a null that was read
// from a field left alone. Count starts at 48 and null makes it 0; likewise flag turns false, text
// and list become empty, and maybe loses its 1.
struct Sample : Base {
  int count = 48;
  int16_t small = 0;
  uint32_t wide = 0;
  int64_t large = 0;
  float ratio = 0;
  bool flag = true;
  std::string text = "default";
  Rarity rarity{};
  UniqueId id = UniqueId::NamespaceDNS;
  DateTime date;
  std::optional<int> maybe = 1;
  std::vector<int> list{1};
  std::vector<std::optional<UniqueId>> deck;
  TextMap<std::vector<bool>> marks;
  IdMap<std::vector<std::vector<int>>> byId;
  std::shared_ptr<Base> shared;
  JsonOverride raw;
  FIELDS_AND(Base, count, small, wide, large, ratio, flag, text, rarity, id, date, maybe, list,
             deck, marks, byId, shared, raw)
};

// Reads the same type straight from a JsonView instead of a Json tree. The callback's result
// decides whether the sample is handed out, so a half-filled one is not returned after an error.
Expected<Sample> FromView(std::string_view text) {
  Sample sample;
  const Expected<> read = JsonView::Parse(text, [&](JsonView root) {
    Reading reading;
    reading.Read(TypeOf<Sample>(), &sample, root);
    return reading.Result();
  });
  return read ? Expected<Sample>(sample) : std::unexpected(read.error());
}

// These are macros because the cases paste them between other string literals, which the language
// joins for literals but not for constants. The quotes are part of the text.
#define ID "\"0a1b2c3d-0000-4000-8000-00000000000f\""
#define ID_IN_CAPITALS "\"0A1B2C3D-0000-4000-8000-00000000000F\""
#define NO_ID "\"00000000-0000-0000-0000-000000000000\""

// Many numbers sit just past a limit: 2147483648 for int, 32768 for int16_t, 9223372036854775808
// for int64_t, and 1e39 for float. Whole fields round halves to the even neighbour, so 2.5 gives 2
// and 3.5 gives 4. 9007199254740993 is 2^53 + 1, which a double can't hold, so large must not pass
// through one. An unreadable id becomes the zero id, whereas an unreadable date is an error; a
// date may carry seven digits of fraction but not eight.
TEST(MappingRules, ReadsAndWritesEachKindOfField) {
  // A field, what is read into it, and what is then written for it; "!" begins the path of an
  // error.
  const std::array<std::string_view, 3> cases[] = {
      {"inherited", "3", "3"},
      {"count", "2.5", "2"},
      {"count", "3.5", "4"},
      {"count", "1e2", "100"},
      {"count", "null", "0"},
      {"count", "2147483648", "!count"},
      {"count", "1e300", "!count"},
      {"count", R"("1")", "!count"},
      {"small", "32768", "!small"},
      {"wide", "4294967295", "4294967295"},
      {"wide", "-1", "!wide"},
      {"large", "9007199254740993", "9007199254740993"},
      {"large", "9223372036854775808", "!large"},
      {"ratio", "0.1", "0.1"},
      {"ratio", "1e39", "!ratio"},
      {"flag", "null", "false"},
      {"flag", "1", "!flag"},
      {"text", "null", R"("")"},
      {"text", "5", "!text"},
      {"text", R"("\u00e9\n\"")", R"("é\n\"")"},
      {"rarity", R"("Rare")", R"("Rare")"},
      {"rarity", "1", R"("Rare")"},
      {"rarity", R"("rare")", "!rarity"},
      {"id", ID_IN_CAPITALS, ID},
      {"id", R"("no id")", NO_ID},
      {"id", R"("")", NO_ID},
      {"id", "null", NO_ID},
      {"date", R"("2024-05-01T14:30:00+02:00")", R"("2024-05-01T12:30:00Z")"},
      {"date", R"("2024-05-01T12:30:00")", R"("2024-05-01T12:30:00Z")"},
      {"date", R"("2024-05-01T12:30:00.1234567Z")", R"("2024-05-01T12:30:00.1234567Z")"},
      {"date", R"("2024-05-01T12:30:00.12345678Z")", "!date"},
      {"date", R"("2024-05-01")", "!date"},
      {"date", R"("2024-02-30T12:30:00Z")", "!date"},
      {"date", "null", R"("0001-01-01T00:00:00Z")"},
      {"maybe", "null", "null"},
      {"maybe", "0", "0"},
      {"list", "null", "[]"},
      {"list", "[2,3]", "[2,3]"},
      {"list", "{}", "!list"},
      {"deck", "[null," ID_IN_CAPITALS "]", "[null," ID "]"},
      {"marks", R"({"z":[true],"a":[false,true]})", R"({"z":[true],"a":[false,true]})"},
      {"byId", "{" ID_IN_CAPITALS ":[[1],[]]}", "{" ID ":[[1],[]]}"},
      {"byId", R"({"k":[[1,true]]})", "!byId.k[0][1]"},
      {"shared", "{}", R"({"inherited":0})"},
      {"shared", "null", "null"},
      {"shared", "[]", "!shared"},
      {"raw", R"({"b":{"c":[1]},"a":2})", R"({"b":{"c":[1]},"a":2})"},
  };
  for (const auto& [field, given, expected] : cases) {
    const std::string text = fmt::format(R"({{"{}": {}}})", field, given);
    // Each case runs through both the tree and the view, and the two must agree on values and on
    // error paths.
    for (const Expected<Sample>& read :
         {FromJson<Sample>(Json::Parse(text).value()), FromView(text)}) {
      // A success is judged by what is written back, a failure by the path before the first colon.
      // In byId.k[0][1] the path leads through the key k to the second element of the first inner
      // list.
      const std::string outcome = read ? WriteJson(*read)[field].ToString()
                                       : "!" + read.error().substr(0, read.error().find(':'));
      EXPECT_EQ(outcome, expected) << text;
    }
  }
}

TEST(MappingRules, OnlyExactKeysCount) {
  // Count is not count, so the default 48 stays, and an unknown member is passed over with all it
  // contains.
  const auto read = FromJson<Sample>(Json::Parse(R"({"Count": 1, "unknown": [{}]})").value());
  EXPECT_EQ(WriteJson(read.value()), WriteJson(Sample()));
}

TEST(MappingRules, AnOverrideChangesOnlyWhatItNames) {
  Sample target{.count = 5, .list = {7, 8}};
  // Count keeps the 5 it had rather than going back to its default 48. A list that is named is
  // replaced as a whole: 7 and 8 give way to 9.
  ASSERT_TRUE(JsonOverride(Json::Parse(R"({"ratio": 2, "list": [9]})").value()).Overwrite(target));
  EXPECT_EQ(WriteJson(target), WriteJson(Sample{.count = 5, .ratio = 2, .list = {9}}));
  EXPECT_EQ(JsonOverride().ToString(), "{}");
}

}  // namespace
