// Clans and their news, the lucky wheel, and the tower of fortune.
#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/tutorial.h"
#include "core/server_clock.h"
#include "data/clans/palace_mission_data.h"
#include "data/clans/palace_reward_data.h"
#include "data/clans/player_clan_data.h"
#include "data/clans/social_goods.h"
#include "engine/storage/settings.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/missions/missions_manager.h"
#include "events/tower_of_fortune/tower_entry_popup.h"
#include "events/tower_of_fortune/tower_of_fortune_controller.h"
#include "events/tower_of_fortune/tower_of_fortune_manager.h"
#include "events/tower_of_fortune/tower_right_bar_button.h"
#include "garage/home/garage_home.h"
#include "metagame/records/clans/clan_missions.h"
#include "metagame/records/clans/clan_war.h"
#include "profile/local_profile.h"
#include "social/clans/clan_state.h"
#include "social/clans/search/legion_search_popup.h"
#include "social/clans/social_window.h"
#include "tutorial/guidance/tutorial_overlay.h"
#include "tutorial/tutorial_controller.h"
#include "tutorial/tutorial_step_enum.h"
#include "ui/screen_manager.h"

namespace {

using Tower = TutorialStepEnum::TowerOfFortunePlayStep;
using Wheel = TutorialStepEnum::GashaponStep;

// Which of the wheel's tips this run of the program has shown.
struct WheelTips {
  // Kept apart, so the first lucky tip of a run still comes at once after a free one was shown.
  bool free = false, lucky = false;
};

// Marks this news as told to the player on this device. True if it was not told before.
bool Tell(const std::string& key) {
  // The presence of the key is the mark, and its value says nothing. Since asking also marks,
  // callers test their other conditions first and call this last.
  Settings& settings = Service<Settings>();
  if (settings.HasKey(key)) return false;
  settings.SetInt(key, 0);
  return true;
}

// Two steps: the pack whose BuyPack has the bought id, then a box of the clan with that pack's
// MemberPack that has not expired. An unknown id gives false.
bool IsOpenPack(const PlayerClan& clan, const std::string& boughtPack) {
  const auto& packs = App::SocialPackItemDatas();
  const auto pack = std::ranges::find_if(packs, [&](const auto& definition) {
    return IdOf(definition->BuyPack()).ToString() == boughtPack;
  });
  return pack != packs.end() && std::ranges::any_of(clan.packBoxs, [&](const auto& box) {
           return box.packBoxId == IdOf((*pack)->MemberPack()) && box.expire > ServerClock::Now();
         });
}

// Looks at the last reward of the current list alone. Without a mission result or with an empty
// list there is nothing to collect, and back() is not reached.
bool IsFinalRewardReady() {
  const auto& missions = App::MissionsManager();
  const auto* result = missions.ClanMissionResult();
  const auto rewards = missions.GetCurrentMissionReward();
  return result && !rewards.empty() &&
         rewards.back()->CreateItem(*result)->State ==
             Clan9PalaceRewardData::RewardState::CanCollet;
}

// Goes through all notices even after the first hit. Each one that is due gets its mark in the
// same pass, so it can't bring the hand back next time.
bool HasNoticeNews(const PlayerClan& clan, bool isWar) {
  const std::string player = App::UserProfile().Id().ToString();
  bool news = false;
  for (const auto& notice : clan.notices) {
    std::string type = notice.type;
    // Upper case goes into the key only; the comparisons below use the type as it came. The
    // parameter is an unsigned char because toupper is undefined for negative values.
    std::ranges::transform(type, type.begin(), [](unsigned char c) { return std::toupper(c); });
    // For player 12, a "warDraw" notice gives SOCIALTIPATGARAGE_12_WARDRAW_ and its creation time.
    // The time keeps two notices of the same type apart.
    const std::string key =
        fmt::format("SOCIALTIPATGARAGE_{}_{}_{}", player, type, notice.createTime.ToString());
    // Purchases have a key of their own, with the pack's id at the end, and count only while a box
    // of that pack is open.
    if (notice.type == "buyClanPack") {
      if (IsOpenPack(clan, notice.targetValue) && Tell(key + "_" + notice.targetValue)) news = true;
      continue;
    }
    // A notice that is not due stays unmarked and may become news later. "allMissionFinished", for
    // one, waits until the final reward can be collected.
    const bool isDue = notice.type == "constructionLevelUp" || notice.type == "missionRefreshed" ||
                       (notice.type == "allMissionFinished" && IsFinalRewardReady()) ||
                       (notice.type == "warParticipation" && App::ClanWarParticipation()) ||
                       (isWar && (notice.type == "warDraw" || notice.type == "warDefeat" ||
                                  notice.type == "warVictory"));
    if (isDue && Tell(key)) news = true;
  }
  return news;
}

// Joins the current missions with the player's clan result by id. As with the notices, the loop
// doesn't stop at the first hit, so all finished missions are marked together.
bool HasMissionNews(const PlayerClan& clan) {
  const auto* result = App::MissionsManager().ClanMissionResult();
  if (!result) return false;
  bool news = false;
  for (const auto& mission : App::MissionsManager().GetCurrentClanMissions()) {
    const auto state = std::ranges::find(result->mission, IdOf(mission),
                                         &HandlerResponses::PalaceMissionState::id);
    // A mission without a state is logged and passed over, and the others still count.
    if (state == result->mission.end()) {
      Log::Error("SocialMissionConfigError");
      continue;
    }
    const auto item = mission->CreateItem(*state);
    // Progress is compared first, so an unfinished mission is not marked as told. The key holds
    // the clan and the time of the result's last update, so a mission finished under a later
    // update is news again.
    if (item->Current >= item->Target &&
        Tell(fmt::format("SOCIALTIPATGARAGE_MISSIONFINISHED_{}_{}_{}_{}",
                         App::UserProfile().Id().ToString(), clan.publicId.ToString(),
                         IdOf(mission).ToString(), result->lastUpdate.ToString())))
      news = true;
  }
  return news;
}

// During the lucky hours the wheel has no free spin.
bool OffersFreeSpin(const HandlerResponses::GashaponMetadata& wheel) {
  return wheel.isFreeCost && !wheel.isLuck;
}

// The last minutes of the lucky hours have a text of their own.
bool EndsSoon(const HandlerResponses::GashaponMetadata& wheel) {
  // With a start at 12:00 and 2 active hours the end is 14:00, and this turns true at 13:50. It
  // stays true after the end, so callers check isLuck as well. Without a start time, the full
  // duration counts from now.
  const DateTime start = wheel.gashapon.luckTurnTime.value_or(ServerClock::Now());
  const DateTime end = start + TimeSpan::FromHours(wheel.gashaponConfig.luck.activeDurationHours);
  return end - ServerClock::Now() <= TimeSpan::FromMinutes(10);
}

}  // namespace

// Covers steps 1 and 2 of the lesson: the announcement, then the hand in the garage. Step 3
// belongs to LegionTutorialAtSocial, which waits for these two.
Routine TutorialController::LegionTutorialAtGarage() {
  co_await GarageSettled();
  // Clans open before this lesson is due, and a member doesn't need it.
  if (App::UserProfile().HasClan()) {
    // Fills in the steps that are missing, so that the lesson counts as complete for a member.
    for (const int step : {1, 2, 3}) {
      if (!Done(Type::Legion, step)) Record(Type::Legion, step);
    }
    co_return;
  }
  if (!Done(Type::Legion, 1)) {
    co_await DisableInputByGarageHomeOpenFinished();
    co_await Announce(UnlockType::legion, [] { Record(Type::Legion, 1); });
    Analytics::MetagameTutorial26();
    co_await NextFrame{};
  }
  // Step 1 is recorded by the callback given to Announce, so the flow waits for the record itself
  // before it points to anything.
  co_await WaitUntil([] { return Done(Type::Legion, 1); });
  co_await Seconds{0.8f};
  if (Done(Type::Legion, 2) || Done(Type::Legion, 3)) co_return;
  Point(GuideTip::_legionTutorialStep1);
  Analytics::MetagameTutorial27();
  Record(Type::Legion, 2);
}

Routine TutorialController::LegionTutorialAtSocial() {
  // The window may be open before the garage part is through. Waiting for both records keeps the
  // steps in order.
  co_await WaitUntil([] {
    return !App::ScreenManager()->HasWindowSchedule() && Done(Type::Legion, 1) &&
           Done(Type::Legion, 2);
  });
  co_await Seconds{0.6f};
  Point(GuideTip::_legionTutorialStep2);
  ui::Get<SocialWindow>()->FromTutorial = true;
  ui::Get<LegionSearchPopup>()->FromTutorial = true;
  Analytics::MetagameTutorial28();
  Record(Type::Legion, 3);
}

Routine TutorialController::RefreshSocialTipsAtGarage() {
  co_await Seconds{15};
  // HasClanNews marks what it finds as told. It must not be asked before the home screen is open
  // and free of windows, or the news would be used up while nobody could see the hand.
  co_await WaitUntil([] { return IsHomeOpen() && !App::ScreenManager()->HasWindowSchedule(); });
  if (HasClanNews()) {
    Point(GuideTip::_socialTipsAtGarageHandTip);
    co_await Seconds{5};
  }
  // Runs with or without news, so a hand left by an earlier run goes too.
  Unpoint(GuideTip::_socialTipsAtGarageHandTip);
}

// Gathers notices, the clan war and missions into one answer. Asking has an effect: whatever is
// found is marked, and the same news gives false the next time.
bool TutorialController::HasClanNews() {
  const auto& data = App::UserProfile().PlayerClan();
  if (!App::UserProfile().HasClan() || !data || !data->Clan) return false;
  const auto& war = App::ClanWar();
  // A war counts only with an end date, which is also part of its key. A war with another end date
  // is therefore news again.
  const bool isWar = war && war->endDate;
  bool news = HasNoticeNews(*data->Clan, isWar);
  if (isWar && Tell(fmt::format("SOCIALTIPATGARAGE_{}_CLANWAR_{}",
                                App::UserProfile().Id().ToString(), war->endDate->ToString())))
    news = true;
  // The missions stand on the left on purpose. With news first, the short circuit would skip them,
  // and they would stay unmarked and bring the hand back later.
  return HasMissionNews(*data->Clan) || news;
}

// Chooses among three tips on the same hand: the free spin, the lucky hours, and their last
// minutes. The free spin ends the flow in its own branch. Otherwise the lucky tip repeats until
// the hours are nearly over, and the ending tip takes its place.
Routine TutorialController::GashaponTutorialAtGarage() {
  constexpr GuideTip kTip = GuideTip::_freeGashaponHandTip;
  constexpr float kTipsDelay = 15, kDuration = 3, kInterval = 30;
  constexpr auto kIsLucky = &HandlerResponses::GashaponMetadata::isLuck;
  const GashaponManager& wheel = App::GashaponManager();
  if (!wheel.IsEnable()) co_return;
  const auto isQuiet = [this] {
    return IsHomeOpen() && !App::ScreenManager()->HasWindowSchedule() &&
           !GarageHomeTutorialRunning();
  };
  // Shows a tip again and again for as long as it is true.
  const auto show = [this, &wheel](std::string text, auto isTrue) {
    // The inner function outlives the call that made it, so text and condition are copied into it.
    // It reads the metadata anew each time, and a repeat shows nothing once its condition no
    // longer holds or the player has left the garage.
    return [this, &wheel, text, isTrue] {
      if (GarageHomeTutorialRunning() ||
          !App::ScreenManager()->IsActiveScreen(Screens::GarageHome) || !wheel.Metadata() ||
          !std::invoke(isTrue, *wheel.Metadata()))
        return;
      Point(kTip);
      Overlay().SetText(kTip, text);
    };
  };
  const auto hide = [this] { Unpoint(kTip); };

  // Without a free spin, or with this step on record, the flow goes on to the lucky hours.
  if (!Done(Type::Gashapon, Wheel::Icon)) {
    co_await WaitUntil(isQuiet);
    if (wheel.Metadata() && OffersFreeSpin(*wheel.Metadata())) {
      const auto showFree = show(LocalizationKey("guide.freeSpin").GetLocalized(), OffersFreeSpin);
      co_await FirstWheelTip(Service<WheelTips>().free, kTipsDelay);
      showFree();
      co_await Seconds{kDuration};
      hide();
      // From here on the repeats belong to this task, and the lucky tips below are not reached in
      // this run.
      co_return co_await CheckIntervalPromptTask(kInterval, kDuration, showFree, hide);
    }
  }
  if (Done(Type::Gashapon, Wheel::LuckyIcon)) co_return;
  co_await WaitUntil(isQuiet);
  // Asked again after the wait, which may have outlasted the lucky hours.
  if (!wheel.Metadata() || !wheel.Metadata()->isLuck) co_return;
  // If the end is already near, this block is skipped, and the ending tip comes without the first
  // tip's delay.
  if (!EndsSoon(*wheel.Metadata())) {
    const auto showLucky = show(LocalizationKey("guide.luckyHours").GetLocalized(), kIsLucky);
    co_await FirstWheelTip(Service<WheelTips>().lucky, kTipsDelay);
    showLucky();
    co_await Seconds{kDuration};
    hide();
    // Each round waits 30 seconds and shows the tip for 3. The end is looked at once a round, so
    // the change of text may come up to 33 seconds after the ten-minute mark.
    for (bool ending = false; !ending;) {
      co_await Seconds{kInterval};
      // The hours may have ended during the pause, or the metadata may be gone. Then the ending
      // tip is left out too.
      if (!wheel.Metadata() || !wheel.Metadata()->isLuck) co_return;
      ending = EndsSoon(*wheel.Metadata());
      if (ending) break;
      showLucky();
      co_await Seconds{kDuration};
      hide();
    }
  }
  // The multiplier is put into the text here, once, and the repeats keep it.
  const auto showEnding =
      show(LocalizationKey("guide.luckyEnding").GetLocalized(wheel.LuckRewardMultiple()), kIsLucky);
  showEnding();
  co_await Seconds{kDuration};
  hide();
  co_await CheckIntervalPromptTask(kInterval, kDuration, showEnding, hide);
}

// The first tip after the program's start comes at once, any later one after a while.
Routine TutorialController::FirstWheelTip(bool& wasShown, float delay) {
  // exchange sets the mark before any waiting, and returns the old value. The first call therefore
  // returns at once, and a later one goes through the delay.
  if (!std::exchange(wasShown, true)) co_return;
  co_await Seconds{delay};
  // A lesson may have begun during the delay, and the tip must not come in the middle of it.
  co_await WaitWhile([this] { return GarageHomeTutorialRunning(); });
}

// Announces the tower if that is still due, then puts the hand on its button.
// StartTowerOfFortunePlay goes on in the popup.
Routine TutorialController::StartTowerOfFortunePlayTutorial() {
  co_await GarageSettled();
  // After the battle that opens the tower, the garage fetches the tower's data again.
  co_await WaitWhile([] { return App::TowerOfFortuneManager().IsRefreshing(); });
  if (!HasTowerOfFortuneTutorial()) co_return;
  // The button is a pointer that may still be null, and the hand also waits for the camera to
  // finish its change.
  co_await WaitUntil([this] { return _towerOfFortuneRightBarButton && !changeCamera; });
  if (!Done(Type::TowerOfFortunePlay, Tower::UnlockFunction) && EnableTowerOffortuneTutorial()) {
    co_await DisableInput(0.8f);
    co_await Announce(UnlockType::TowerOfFortune,
                      [] { Record(Type::TowerOfFortunePlay, Tower::UnlockFunction); });
  }
  if (Done(Type::TowerOfFortunePlay, Tower::Icon)) co_return;
  // The announcement takes time, so the button is checked again before it is dereferenced below.
  // If the tower was not announced above, the flow stays here until the unlock is on record.
  co_await WaitUntil([this] {
    return _towerOfFortuneRightBarButton && Done(Type::TowerOfFortunePlay, Tower::UnlockFunction);
  });
  Overlay().Show(GuideTip::_towerOfFortuneIconHandTip, &_towerOfFortuneRightBarButton->Object());
  _towerOfFortuneRightBarButton->ShowLightEffect(true);
  Record(Type::TowerOfFortunePlay, Tower::Icon);
}

Routine TutorialController::StartTowerOfFortunePlay() {
  if (!HasTowerOfFortuneTutorial()) co_return;
  co_await DisableInput(0.6f);
  // Fetched after the pause, in which the popup may have been closed. Without it the flow ends and
  // the step stays open.
  const auto* popup = App::Get<TowerOfFortuneController>().Entrypopupwindow();
  if (!popup) co_return;
  Record(Type::TowerOfFortunePlay, Tower::Play);
  Overlay().Show(GuideTip::_towerOfFortunePlayHandTip, &popup->FreePlayButton()->Object());
}
