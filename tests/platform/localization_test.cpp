/*
 * Follows texts from JSON files on disk to formatted output. UseTexts writes the files under the
 * test's home folder and points the assets folder there; keys then look up a language, fall back
 * to others and fill in arguments. Further cases cover keys built from a server's texts, the
 * choice of language, settings per platform and the shipped texts.
 */
#include "core/text/time_texts.h"
#include "engine/device/device.h"
#include "engine/storage/files.h"
#include "engine/storage/resources.h"
#include "engine/storage/settings.h"
#include "platform/localization/localization_data.h"
#include "platform/localization/localization_manager.h"
#include "platform/localization/text_table.h"
#include "platform/localization/time_localization.h"
#include "support/engine/world_test.h"

namespace {

using testing::ElementsAre;
using ZRV::Modules::LanguageValuePair;
using ZRV::Modules::LocalizationModule::LocalizationData;

struct Localization : WorldTest {
  void UseTexts(std::initializer_list<std::pair<const char*, const char*>> files) {
    LocalizationData::Data().Languages = {{"en"}, {"fr"}, {"ar", true}};
    Service<Folders>().assets = home / "assets";
    // A failed ASSERT leaves this helper, not the test that called it.
    for (const auto& [file, text] : files)
      ASSERT_TRUE(WriteFile(home / "assets/texts" / file, text));
  }
};

TEST_F(Localization, LooksUpWithFallbacks) {
  // The doubled backslash survives JSON parsing as a backslash and an n, which the lookup turns
  // into a line break.
  UseTexts({{"en/a.json", R"({"hello": "Hello\\n{0}", "empty": "Full", "bold": "<b>{0}</b> < 2"})"},
            {"en/b.json", R"({"broken": "{1} of {0}"})"},
            {"fr/a.json", R"({"hello": "Salut {0:N0}", "empty": "", "french": "Oui"})"}});
  // There are no de texts, so hello comes from en; french exists in fr alone and is found from en
  // too. An entry that is present but empty counts as found and hides en's Full. With one
  // argument, {1} has nothing to take and broken comes back unformatted. For ar the tags go, but a
  // lone < stays.
  const struct {
    LocalizationKey key;
    const char *language, *text;
  } cases[] = {{"hello", "fr", "Salut 1,200"},
               {"hello", "de", "Hello\n1200"},
               {"hello", "../en", "Hello\n1200"},
               {"empty", "fr", ""},
               {"french", "en", "Oui"},
               {"broken", "en", "{1} of {0}"},
               {"bold", "en", "<b>1200</b> < 2"},
               {"bold", "ar", "1200 < 2"},
               {"unknown", "en", "<MISSING LOCALIZATION>"},
               {{}, "en", "<MISSING LOCALIZATION>"}};
  for (const auto& [key, language, text] : cases)
    EXPECT_EQ(key.GetLocalizedWithLanguage(language, 1200), text);
  EXPECT_EQ(LocalizationKey("broken").GetLocalized(std::vector<std::string>{"a", "b"}), "b of a");
  EXPECT_EQ(LocalizationKey("hello").GetLocalized(LocalizationKey("empty")), "Hello\nFull");
  // The digit after the Arabic word becomes an Arabic-Indic one, the digit before it stays.
  EXPECT_EQ(LocalizationKey::ParseRTL("1 <i>دبابة</i> 2"), "1 دبابة ٢");
}

TEST_F(Localization, ReportsFaultyFilesAndKeepsTheRest) {
  // Three faults give three errors: one is defined twice, two holds a number, and c.json does not
  // parse. The first definition wins.
  UseTexts({{"en/a.json", R"({"one": "First"})"},
            {"en/b.json", R"({"one": "Second", "two": 2})"},
            {"en/c.json", "{"}});
  EXPECT_EQ(LocalizationKey("one").GetLocalized(), "First");
  EXPECT_EQ(log.Errors().size(), 3);
}

TEST_F(Localization, BuildsKeysFromAServersTexts) {
  UseTexts({});
  using Pair = LanguageValuePair;
  // The result follows the order of Languages, not of the input, and fr, which the server left
  // out, takes the text of en.
  EXPECT_THAT(LocalizationKey::Create("news", {{"ar", "A"}, {"en", "E"}}).Translations(),
              ElementsAre(Pair{"en", "E"}, Pair{"fr", "E"}, Pair{"ar", "A"}));
  EXPECT_EQ(LocalizationKey::Create("", {{"fr", "F"}}).GetLocalized(), "F");
  EXPECT_EQ(LocalizationKey::Create("", {{"de", "D"}}).GetLocalized(), "D");
  EXPECT_FALSE(LocalizationKey::Create("news", {}));
}

TEST_F(Localization, DetectsTheLanguageOnceAndAnnouncesChanges) {
  Service<Device>().language = "ru";
  EXPECT_EQ(LocalizationManager::CurrentLanguage(), "ru");
  Utils::SetupTimeLocalization("time.day", "time.hour", "time.minute", "time.second");
  EXPECT_EQ(Utils::FormatTimeSpan(TimeSpan::FromDays(2)), "2д 0ч");

  int changes = 0;
  LocalizationManager::LanguageChanged().Bind(&Add(), [&] { ++changes; });
  // ru was already detected and the second en changes nothing, so one change is counted. Detection
  // afterwards leaves the stored choice alone.
  for (const char* language : {"ru", "en", "en"})
    LocalizationManager::SetPreferredLanguage(language);
  LocalizationManager::AutoDetectLanguage();
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(Service<Settings>().GetString("Localization.SelectedLanguage"), "en");
}

TEST_F(Localization, ThePlatformsSettingsComeFirst) {
  Service<Resources>().AddFile("modules/LocalizationData_Android.json", R"({"AppId": "phone"})");
  EXPECT_EQ(LocalizationData::Load<LocalizationData>()->AppId, "");
  Service<Device>().platform = Platform::Android;
  EXPECT_EQ(LocalizationManager::AppId(), "phone");
}

TEST_F(Localization, TheShippedTextsAreSound) {
  for (const auto& language : LocalizationData::Data().Languages)
    EXPECT_TRUE(Service<TextTable>().Find(language.languageKey, "time.day"));
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

}  // namespace
