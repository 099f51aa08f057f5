/*
 * Opens the side bar and the options window as a player would, taps their controls, and checks the
 * effect on the running game, on the stored settings and on what the server receives. Some
 * settings act at once but are stored later, so the tests look at both sides separately. Windows
 * need time to move, and the driver therefore settles after each step that opens or closes one.
 */
#include "engine/storage/settings.h"

#include "app/menu_flags.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/shell/quality.h"
#include "app/sound/sound_switches.h"
#include "battle/hosting/region_ping.h"
#include "core/behaviours/render_switches.h"
#include "core/device/haptic_feedback.h"
#include "engine/audio/audio.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/events/event_system.h"
#include "engine/device/device.h"
#include "engine/graphics/shader_globals.h"
#include "engine/input/input.h"
#include "garage/settings/options_window.h"
#include "garage/settings/player_stored_data_window.h"
#include "garage/settings/select_windows.h"
#include "garage/side_bar/side_bar_window.h"
#include "platform/localization/localization_manager.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "telemetry/notifications/notification_manager.h"
#include "ui/screen_manager.h"

namespace {

using testing::Contains;
using testing::HasSubstr;

struct SettingsWindowTest : GarageTest {
  static constexpr char kTagRoute[] = "metagame.userHandler.setExtraTag";

  // Reaches the options through the side bar. The button is tapped twice on purpose: the second
  // tap must not open another window, which the count of 2 would reveal.
  OptionsWindow& Open() {
    App::ScreenManager()->ShowScreen(Screens::SideBar);
    ui.Settle();
    ui.Tap(ui::Get<SideBarWindow>(), "_settingsButton");
    ui.Tap(ui::Get<SideBarWindow>(), "_settingsButton");
    ui.Settle();
    EXPECT_EQ(App::ScreenManager()->Count(), 2);
    return *ui::Get<OptionsWindow>();
  }

  ui::Driver ui{world};
  Settings& stored = Service<Settings>();
};

TEST_F(SettingsWindowTest, TheSideBarShowsItsEntriesAndTheClock) {
  App::ScreenManager()->ShowScreen(Screens::SideBar);
  RunFor(1);
  const auto bar = ui::Get<SideBarWindow>();
  ui.Picture("side_bar");
  // Switches on the entries that this player would not have, so that the second picture holds them
  // all.
  for (SceneObject* entry : ui.Part(bar, "Entries").Children()) entry->SetActive(true);
  bar->MailBoxNotificationStatus(true);
  ui.Picture("side_bar_full");

  const std::string time = ui.TextOf(ui::Get<ShowServerTime>(), "_serverTime");
  // The clock shows seconds, so a little more than one second must change its text.
  RunFor(1.1);
  EXPECT_NE(ui.TextOf(ui::Get<ShowServerTime>(), "_serverTime"), time);
  ui.Tap(bar, "Outside");
  EXPECT_EQ(App::ScreenManager()->Count(), 1);
}

TEST_F(SettingsWindowTest, SwitchesTakeEffectAtOnceAndOpeningChangesNothing) {
  OptionsWindow& window = Open();
  ui.Picture("settings");
  // Setting the toggles to their stored values while the window opens must not be taken for taps,
  // which would send the tag to the server.
  EXPECT_TRUE(server->Received(kTagRoute).empty());

  // Music goes first, because its toggle can no longer be used once all sound is off, as the next
  // check shows.
  for (const char* toggle : {"_musicToggle", "_audioToggle", "_vibrationToggle", "_mentionToggle"})
    ui.Tap(window, toggle);
  EXPECT_FALSE(ui.Get<Toggle>(window, "_musicToggle").Interactable());
  EXPECT_FALSE(App::AudioEnabled() || App::PreAdAudioEnabled() || App::MusicEnabled());
  EXPECT_TRUE(Service<Audio>().listenerPaused);
  EXPECT_FALSE(Service<HapticFeedback>().vibrationEnabled());
  EXPECT_TRUE(App::Get<NotificationManager>().MentionOptOut());

  Toggle& vip = ui.Get<Toggle>(window, "_vipPublicToggle");
  // Only the first of the two taps is refused. The toggle then returns to on, and the second tap,
  // which is accepted, leaves it off.
  server->Next(kTagRoute, Mishap::Refuse);
  for (const bool shown : {true, false}) {
    ui.Tap(window, "_vipPublicToggle");
    // The toggle is locked while its request is under way, so its being usable again means that
    // the answer has come.
    ASSERT_TRUE(PlayUntil([&] { return vip.Interactable(); }));
    EXPECT_EQ(vip.IsOn(), shown);
  }
  // A new sync brings the server's record, so this checks what was stored there and not just the
  // state of the window. The toggle says public and the record says hidden, so off becomes true.
  Resync();
  EXPECT_TRUE(Profile().Extratag().isVipHide);

  window.OperationMode();
  ui.Tap(window, "_tankControllerModeToggles[1]");
  // A tap on the mode that is already chosen must not switch back. The key exists only while the
  // second mode is chosen, and choosing the first one removes it.
  ui.Tap(window, "_tankControllerModeToggles[1]");
  EXPECT_TRUE(stored.HasKey("NEW_MOVE_MODE"));
  ui.Picture("settings_controls");
  ui.Tap(window, "_tankControllerModeToggles[0]");
  EXPECT_FALSE(stored.HasKey("NEW_MOVE_MODE"));
}

TEST_F(SettingsWindowTest, TheQualityIsStoredLaterOrWhenTheWindowCloses) {
  OptionsWindow& window = Open();
  // Two choices in quick succession: the last one wins, and it takes effect within a frame, while
  // nothing has been stored yet.
  ui.Tap(window, "_qualityButtons[3]");
  ui.Tap(window, "_qualityButtons[0]");
  Frames();
  EXPECT_EQ(Service<QualityLevel>().CurrentLevelNumber(), 0);
  EXPECT_EQ(App::Quality().TargetFrameRate(), 30);
  EXPECT_LT(Service<ShaderGlobals>().maximumLod, ShaderGlobals::kLodOfShadows);
  EXPECT_FALSE(stored.HasKey(Quality::QualityOptionsStr));
  RunFor(5.1);
  // The default of -1 tells a stored 0 from a key that does not exist.
  EXPECT_EQ(stored.GetInt(Quality::QualityOptionsStr, -1), 0);

  ui.Tap(window, "_qualityButtons[1]");
  // Closing stores the choice without the wait of some five seconds.
  ui.PressBack();
  ui.Settle();
  EXPECT_EQ(stored.GetInt(Quality::QualityOptionsStr), 1);
}

TEST_F(SettingsWindowTest, AnotherLanguageLoadsTheGarageAnew) {
  // The reference becomes empty when its window is destroyed, which shows below that the garage
  // was really loaded anew.
  const Ref window = &Open();
  const auto list = ui::Get<LanguageSelectWindow>();
  const auto open = [&] {
    ui.Tap(window, "_languageButton");
    ui.Settle();
  };
  open();
  const auto rows = list->Object().GetComponentsInChildren<LanguageListItem>();
  ASSERT_EQ(rows.size(), 2u);
  EventSystem::Tap(rows[1]->Object());
  // Cancelling closes the list without changing the language, but the list keeps its chosen row.
  ui.Tap(list, "Cancel");
  ui.Settle();
  open();  // The row is still chosen.
  ui.Picture("settings_language");
  ui.Tap(list, "_confirmButton");
  Settle();
  EXPECT_FALSE(window);
  EXPECT_EQ(LocalizationManager::CurrentLanguage(), "ru");
  EXPECT_EQ(stored.GetString(OptionsWindow::LocalizationLanguageString), "ru");
  // The old window is gone, so the label is read from one that is opened in the new garage.
  EXPECT_EQ(ui.TextOf(Open(), "_language"), "Язык: Русский");
}

TEST_F(SettingsWindowTest, ThePrivateIdIsNeitherCopiedNorShown) {
  std::string opened;
  Service<Device>().UrlOpened.Bind(&stored, [&](const std::string& url) { opened = url; });
  OptionsWindow& window = Open();
  ui.Tap(window, "_discordButton");
  EXPECT_THAT(opened, testing::EndsWith("/links/discord.html"));
  ui.Tap(window, "_copyButton");
  EXPECT_EQ(Service<Input>().Clipboard(), Profile().PublicId().ToString());

  ui.Tap(window, "_storedDataButton");
  const auto data = ui::Get<PlayerStoredDataWindow>();
  // The window shows once its data have come, and its lines then need some more time.
  ASSERT_TRUE(PlayUntil([&] { return data->Active(); }));
  RunFor(4);
  EXPECT_THAT(data->Lines(), Contains(HasSubstr(Profile().PublicId().ToString())));
  // kPlayer is the id by which the server knows the player, and it must not appear in any line.
  // The public id must.
  EXPECT_THAT(data->Lines(), testing::Not(Contains(HasSubstr(kPlayer.ToString()))));
  ui.Picture("settings_stored_data");
}

TEST_F(SettingsWindowTest, APickedRegionIsCountedAndNamed) {
  OptionsWindow& window = Open();
  std::vector<App::RegionPtr> regions;
  for (const auto& [name, time] : {std::pair{"eu", 200}, {"us", 400}, {"asia", 401}}) {
    regions.push_back(std::make_shared<RegionPing>());
    regions.back()->Region = name;
    regions.back()->Time = time;
  }
  const auto list = ui::Get<RegionSelectWindow>();
  // Each pair is the row to pick and the count expected after it. The second region picked twice
  // gives 1 and then 2, and changing to the first starts again at 1.
  for (const auto [row, times] : {std::pair{1, 1}, {1, 2}, {0, 1}}) {
    list->FillRegions(regions);
    App::ScreenManager()->AppendWindow(list);
    ui.Settle();
    if (times == 2) ui.Picture("settings_regions");
    EventSystem::Tap(list->Object().GetComponentsInChildren<RegionItem>().at(row)->Object());
    ui.Settle();
    EXPECT_EQ(App::ServerRegion(), regions[row]);
    EXPECT_EQ(stored.GetInt(App::kUserSelectedRegionTimes), times);
  }
  // The last pick was row 0, the region eu, and the window below the list shows its full name.
  EXPECT_EQ(ui.TextOf(window, "_serverLabel"), "Server: Europe");
}

}  // namespace
