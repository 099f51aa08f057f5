/*
 * Puts JSON templates, settings files, resource paths and time texts through the storage code and
 * compares what comes back. The template tests load a turret with a gun as its child, then copy
 * it, write it out again or spoil its text. The settings tests write under `home`, damage the file
 * and open it with a fresh Settings, so that values have to come from disk and not from memory.
 * What the code reports is counted in `log`.
 */
#include "engine/storage/files.h"
#include "engine/storage/object_template.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "engine/world/hook.h"
#include "engine/world/instantiate.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

using Storage = WorldTest;

struct Gun : Component {
  void Fire() { ++shots; }
  int shots = 0;
};
// Its fields cover a reference to a component within the same tree, a link that may lead out of
// it, a hook with stored calls and a plain number. sawItsGun stays outside FIELDS because
// OnCreated works it out: it is true only if the references were bound before that hook ran.
struct Turret : Component {
  void OnCreated() override { sawItsGun = !guns.empty() && guns[0]; }
  std::vector<Ref<Gun>> guns;
  Link<SceneObject> target;
  Hook<> trigger;
  float speed = 0;
  bool sawItsGun = false;
  FIELDS(guns, target, trigger, speed)
};
// The name given here is what a template's "operation" refers to.
REGISTER_COMPONENT(Gun).Operation("Fire", &Gun::Fire);
REGISTER_COMPONENT(Turret);

// Both "guns" and the trigger name the child by its path from the turret, so the copy test can
// tell which gun a copied reference reaches.
constexpr std::string_view kTurret = R"({"name": "Turret", "position": [1, 2, 3],
    "components": [{"type": "Turret", "speed": 2.5, "guns": ["Gun"],
                    "trigger": {"calls": [{"target": "Gun", "operation": "Fire"}]}}],
    "children": [{"name": "Gun", "components": [{"type": "Gun"}]}]})";

TEST_F(Storage, CopyPointsAtItsOwnPartsAndKeepsLinksOutwards) {
  Turret& original = *Load(kTurret).GetComponent<Turret>();
  original.target = &world.Create("Enemy");
  Turret& copy = Instantiate(original);
  // The stored call has to follow the copy to its own gun: one shot there, none on the original's.
  copy.trigger.Raise();
  EXPECT_TRUE(copy.sawItsGun);
  EXPECT_EQ(copy.speed, 2.5f);
  // The enemy lies outside the copied tree, so both turrets keep the same one.
  EXPECT_EQ(copy.target, original.target);
  EXPECT_EQ(copy.guns[0]->shots, 1);
  EXPECT_EQ(original.guns[0]->shots, 0);
}

TEST_F(Storage, TreeIsWrittenAsItIsRead) {
  const Json written = WriteObject(Load(kTurret));
  // The text is read and written a second time, so anything lost or altered on the way shows as a
  // difference.
  EXPECT_EQ(WriteObject(Load(written.ToPrettyString())), written);
  // The writer gives the object's path and the component's type, joined by a colon, where the
  // template said just "Gun".
  EXPECT_EQ(written["components"][0]["guns"][0].AsString(), "/Gun:Gun");
}

TEST_F(Storage, BrokenTemplateIsRefusedWithFileAndLine) {
  // The messages carry the path to the faulty value, down to the index in a list. "." means the
  // turret's own object, which exists but holds no Gun, so it fails differently from "Nowhere".
  const std::pair<const char*, const char*> cases[] = {
      {R"({"type": "Turret", "sped": 1})", "t.json:2: components[0].sped: unknown key"},
      {R"({"type": "Turret", "speed": "1"})", "t.json:2: components[0].speed: expected a number"},
      {R"({"type": "Turret", "guns": ["Nowhere"]})",
       "t.json:2: components[0].guns[0]: there is no object"},
      {R"({"type": "Turret", "guns": ["."]})", "has no registered Gun"},
      {R"({"type": "Tower"})", "\"Tower\" is no component class"},
      {R"({"type": "Turret",, })", "Invalid JSON in line 2"}};
  for (auto [component, message] : cases) {
    const auto loaded =
        ObjectTemplate::Decode(fmt::format("{{\"components\": [\n{}]}}", component), "t.json");
    ASSERT_FALSE(loaded) << component;
    EXPECT_THAT(loaded.error(), testing::HasSubstr(message));
  }
}

TEST_F(Storage, SettingsCutAnywhereLoseNothing) {
  const auto file = home / "settings.json";
  Settings& settings = Service<Settings>();
  settings.Open(file);
  settings.SetString("name", "Ünal \"the\" tank");
  settings.SetInt("battles", 7);
  settings.Save();
  Frames();
  const std::string whole = *ReadFile(file);
  // The file is left empty, cut in half, and robbed of its last two bytes.
  for (size_t length : {size_t{0}, whole.size() / 2, whole.size() - 2}) {
    ASSERT_TRUE(WriteFile(file, whole.substr(0, length)));
    Settings reopened;
    reopened.Open(file);
    EXPECT_EQ(reopened.GetString("name"), "Ünal \"the\" tank");
    EXPECT_EQ(reopened.GetInt("battles"), 7);
  }
  // One report for each of the three cuts.
  EXPECT_EQ(log.Count("is damaged"), 3);
  // Opening the last damaged file has also put its full text back.
  EXPECT_EQ(ReadFile(file), whole);
  EXPECT_EQ(std::filesystem::status(file).permissions() & std::filesystem::perms::others_read,
            std::filesystem::perms::none);
}

TEST_F(Storage, ATextCutInsideALetterCostsNoOtherSetting) {
  Settings& settings = Service<Settings>();
  settings.Open(home / "settings.json");
  // The two last bytes begin a three-byte UTF-8 letter whose third byte is missing. Reading gives
  // one U+FFFD for the pair, and the number beside it survives.
  settings.SetString("name", "Ü\xE5\x86");
  settings.SetInt("battles", 7);
  ASSERT_TRUE(settings.SaveNow());
  Settings reopened;
  reopened.Open(home / "settings.json");
  EXPECT_EQ(reopened.GetString("name"), "Ü\uFFFD");
  EXPECT_EQ(reopened.GetInt("battles"), 7);
}

TEST_F(Storage, DamagedSettingsAreReportedWithoutTheirKeys) {
  // The text breaks off inside a value, after a complete key, so a report that quoted the text
  // would show the key.
  ASSERT_TRUE(WriteFile(home / "settings.json", R"({"EventX_5ec2e7_Converted": tru)"));
  Service<Settings>().Open(home / "settings.json");
  EXPECT_EQ(log.Count("is damaged"), 1);
  EXPECT_EQ(log.Count("5ec2e7"), 0);
}

TEST_F(Storage, ResourcePathsStayInsideTheAssets) {
  EXPECT_FALSE(Service<Resources>().ReadBytes("../CMakeLists.txt"));
  EXPECT_FALSE(Service<Resources>().ReadBytes("/etc/hostname"));
}

TEST(DateTime, ReadsAndWritesTheServersForms) {
  // 14:30 at +02:00 is 12:30 UTC. A text without a zone counts as UTC, and .1250 loses its closing
  // zero. Midnight of year 1 at +14:00 would fall before the first moment there is, so it stops at
  // that moment. Seven fraction digits are kept in full.
  const std::pair<const char*, const char*> good[] = {
      {"2024-05-01T14:30:00+02:00", "2024-05-01T12:30:00Z"},
      {"2024-02-29T23:59:59.1250", "2024-02-29T23:59:59.125Z"},
      {"0001-01-01T00:00:00+14:00", "0001-01-01T00:00:00Z"},
      {"9999-12-31T23:59:59.9999999Z", "9999-12-31T23:59:59.9999999Z"}};
  for (auto [text, written] : good) EXPECT_EQ(DateTime::Parse(text).value().ToString(), written);
  // In order: nothing, no time of day, 29 February outside a leap year, hour 24, and eight
  // fraction digits.
  for (auto bad : {"", "2024-05-01", "2023-02-29T00:00:00Z", "2024-05-01T24:00:00Z",
                   "2024-05-01T12:30:00.12345678Z"}) {
    EXPECT_FALSE(DateTime::Parse(bad)) << bad;
  }
  EXPECT_EQ(DateTime(2026, 1, 5).DayOfWeek(), DayOfWeek::Monday);
  // A default DateTime is already the earliest one, and going back a day stays there.
  EXPECT_EQ(DateTime().AddDays(-1), DateTime::Min());
  // Unlike a DateTime, a TimeSpan writes its fraction with all seven digits.
  EXPECT_EQ(TimeSpan::Parse("-1.02:03:04.5").value().ToString(), "-1.02:03:04.5000000");
}

}  // namespace
}  // namespace engine
