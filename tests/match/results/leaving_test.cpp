/*
 * Plays battles from the start to the different ways out of them: the clock running down, the back
 * key and the give-up question. It also checks what is left behind, such as sounds, analytics
 * events, statistics and settings. `Begin` must come first in a test, since it enters the battle,
 * finds the HUD the other steps use and waits until play has started. `ExpectGarage` closes the
 * path by checking that neither the HUD nor a question outlives the battle.
 */
#include "app/scenes.h"
#include "app/sound/sound_switches.h"
#include "battle/modes/game_status.h"
#include "battle/records/battle_profile.h"
#include "core/analytics/services/recorder.h"
#include "engine/audio/audio_mixer.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/input/input.h"
#include "engine/storage/settings.h"
#include "events/championship/championship_data.h"
#include "match/feeds/accolades_manager.h"
#include "match/feeds/text_feed.h"
#include "match/hud/game_hud.h"
#include "match/results/mach_result_screen.h"
#include "match/scores/battle_status_player_info.h"
#include "match/scores/scores_window.h"
#include "profile/local_profile.h"
#include "support/engine/hand.h"
#include "support/engine/sound_recorder.h"
#include "support/game/battle_test.h"
#include "support/ui/inspection.h"
#include "support/ui/ui_driver.h"
#include "ui/popups/popup_builder.h"

namespace {

struct LeavingTest : BattleTest {
  // Tutorials are switched off before entering. The wait covers the mode's own waiting time plus
  // 1.5 seconds.
  void Begin(std::string_view play) {
    Profile().Tutorials()["skipTutorials"] = {};
    EnterBattle(play);
    hud = GameHud::Find();
    Wait(static_cast<float>(Session().GameRules()->WaitTimeSeconds()) + 1.5f);
  }
  void Wait(float seconds) {
    const GameTime end = Time::Now() + seconds;
    ASSERT_TRUE(PlayUntil([&] { return Time::Now() >= end; }));
  }
  // Gives the first living tank that isn't an ally, so there must be one. Dead tanks are skipped,
  // so calls after a kill move on to the next enemy.
  TankController& Enemy() {
    const auto& tanks = Session().SpawnedOnClient();
    return **std::ranges::find_if(tanks, [&](const auto& tank) {
      return tank.Get() != &Own() && !tank->IsAllyOf(Own()) && tank->IsAlive();
    });
  }
  PopUpBuilder* Question() { return world.FindFirst<PopUpBuilder>(); }
  // The two frames let a window open or close before the test looks for it.
  void PressBack() {
    ui.PressBack();
    Frames(2);
  }
  void ExpectGarage() {
    ASSERT_TRUE(PlayUntil([] { return App::State() == App::AppState::Menus; }));
    Settle();
    EXPECT_FALSE(hud);
    EXPECT_FALSE(Question());
  }

  // Empty until `Begin`, and false again once the HUD is gone, which `ExpectGarage` relies on.
  Ref<GameHud> hud;
  ui::Driver ui{world};
};

TEST_F(LeavingTest, AWholeMatchLeadsFromAKillOverTheVerdictIntoTheGarage) {
  Begin("FreeForAllSaltpan");
  const int battles = Profile().Stats().Battles;
  for (int kill = 0; kill < 3; ++kill)
    Enemy().InflictDamage(1'000'000, Own(), {}, false, false, true);
  Wait(1.5f);
  EXPECT_TRUE(ui.Get<TextFeed>(hud, "_killFeed").Lines()[2]->InUse());
  EXPECT_TRUE(ui.Get<AccoladesManager>(hud, "_accoladesManager").Showing());
  EXPECT_EQ(ui.TextOf(hud, "_killText"), "3");

  // The last kill comes too late for the clock's next list.
  Enemy().InflictDamage(1'000'000, Own(), {}, false, false, true);
  // Left open on purpose: the end of the match must close the question by itself.
  hud->ShowGiveUp();
  // Created after the fourth kill, so it hears only what the end of the match plays.
  const SoundRecorder sounds;
  RunClockOut(*this);
  Wait(1);
  EXPECT_FALSE(hud->Playing());
  EXPECT_FALSE(Question());
  EXPECT_TRUE(ui.Visible(hud, "_timeoutResultPanel"));
  Wait(3);
  MachResultScreen& results = hud->ResultWindow();
  EXPECT_EQ(ui.TextOf(results, "_finalMessage"), "NO. 1");
  // The HUD showed 3, but the results must also count the late kill.
  EXPECT_EQ(ui.TextOf(results.Players().front(), "_kills"), "4");
  ui::Picture(world, "whole_match");

  TapThroughResults(*this);
  ExpectGarage();
  // The calm music comes after the verdict, and plays on in the garage.
  std::vector<std::string> music = sounds.played;
  // Only these three names are kept. A "kill" is kept so that one sounding after the end would
  // break the expected order.
  std::erase_if(music, [](const std::string& name) {
    return name != "victory" && name != "menus" && name != "kill";
  });
  EXPECT_THAT(music, testing::ElementsAre("victory", "menus"));
  EXPECT_EQ(Profile().Stats().Battles, battles + 1);
}

TEST_F(LeavingTest, AnalyticsHearsOfAMatchsStartItsInterruptionAndItsEnd) {
  // Installed before the battle begins, or `battle_start` would be missed.
  const Analytics::Recorder& recorder = Analytics::Recorder::Install();
  Begin("FreeForAllSaltpan");
  // A pause stores the interruption in the settings, and resuming removes it. A key left behind
  // would mean that the match never continued.
  world.SetPaused(true);
  EXPECT_TRUE(Service<Settings>().GetString("MatchInterruptedEvent").contains("ApplicationPause"));
  world.SetPaused(false);
  EXPECT_FALSE(Service<Settings>().HasKey("MatchInterruptedEvent"));
  RunClockOut(*this);

  std::vector<std::string> events;
  for (const Analytics::Recorder::Entry& entry : recorder.Entries()) {
    if (entry.to == Analytics::Recorder::To::Events && entry.event.starts_with("battle_"))
      events.push_back(entry.event);
  }
  EXPECT_EQ(events,
            (std::vector<std::string>{"battle_start", "battle_FreeAllfinish", "battle_finish"}));
}

TEST_F(LeavingTest, TheBackKeyClosesWhatIsOpenAndElseAsksWhetherToLeave) {
  Begin("TeamBattleSaltpan");
  int withdrawals = 0;
  hud->PlayerWithdrewBattle.Bind(hud.Get(), [&] { ++withdrawals; });
  hud->ShowSettings(true);
  PressBack();
  // The first press only closes the settings and must not also raise the question.
  EXPECT_FALSE(ui.Visible(hud, "_settingInterface") || Question());
  PressBack();
  ASSERT_TRUE(Question());
  PressBack();
  EXPECT_FALSE(Question());

  PressBack();
  Wait(0.5f);
  ui::Picture(world, "give_up");
  ui.Tap(Question(), "_buttons[1]");
  ExpectGarage();
  // The question was opened twice and dismissed once. Only the confirmed leave may count as a
  // withdrawal.
  EXPECT_EQ(withdrawals, 1);
}

TEST_F(LeavingTest, TheQuestionTellsWhatLeavingCostsNow) {
  Begin("LastTankSaltpan");
  hud->ShowGiveUp();
  EXPECT_EQ(ui.TextOf(Question(), "_content"), LocalizationKey("leave.loseRewards").GetLocalized());
  Session().ChampionshipEntry = std::make_shared<ChampionshipEntryData>();
  hud->ShowGiveUp();
  EXPECT_EQ(ui.TextOf(Question(), "_content"),
            LocalizationKey("leave.championship").GetLocalized());
  // Cleared so that the next text depends on the state of the tank alone.
  Session().ChampionshipEntry = nullptr;
  // Without energy and without another life his match is over, so leaving no longer costs the
  // rewards.
  Own().SetEnergy(0);
  hud->ShowGiveUp();
  EXPECT_EQ(ui.TextOf(Question(), "_content"),
            LocalizationKey("leave.rewardsAfter").GetLocalized());
  Own().SetDontRespawn(false);  // He has another tank, and waits for it.
  hud->ShowGiveUp();
  EXPECT_EQ(ui.TextOf(Question(), "_content"), LocalizationKey("leave.loseRewards").GetLocalized());
}

TEST_F(LeavingTest, TheSettingsTakeEffectAtOnceAndCopyNoSecret) {
  Begin("TeamBattleSaltpan");
  ui.Tap(hud, "_settingsButton");
  Wait(0.3f);
  ui::Picture(world, "settings");
  ui.Tap(hud, "_audioToggle");
  EXPECT_FALSE(App::AudioEnabled() || App::PreAdAudioEnabled());
  EXPECT_EQ(AudioMixer::VolumeOf("audio/music"), 0);
  // With all sound off, the separate music switch can't be used.
  EXPECT_FALSE(ui.Get<Toggle>(hud, "_musicToggle").Interactable());

  ui.Tap(hud, "_tankControllerModeToggles[1]");
  // The second tap on the chosen mode must not switch it off, as one of the modes has to stay on.
  ui.Tap(hud, "_tankControllerModeToggles[1]");
  EXPECT_TRUE(Service<Settings>().HasKey("NEW_MOVE_MODE"));
  EXPECT_TRUE(ui.Get<Toggle>(hud, "_tankControllerModeToggles[1]").IsOn());
  ui.Tap(hud, "_tankControllerModeToggles[0]");
  // The first mode is stored as the absence of the key, not as a value.
  EXPECT_FALSE(Service<Settings>().HasKey("NEW_MOVE_MODE"));

  ui.Tap(hud, "_copyButton");
  EXPECT_EQ(Service<Input>().Clipboard(), Profile().PublicId().ToString());
}

}  // namespace
