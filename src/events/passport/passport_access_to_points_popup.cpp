/*
 * Lists the ways to earn points for one pass category and leads the player to the chosen one.
 * Setup has to set the category before Show, which picks the title and calls Init; Init then fills
 * the rows through one of three list methods, all of which go through AddRow. Rows are pooled, and
 * `_shown` counts those in use. A tap travels back as GoTapped to GoTo, which picks the
 * destination by category and type. Events from the managers run Init again while the popup is
 * visible.
 */
#include "events/passport/passport_access_to_points_popup.h"

#include "app/services.h"
#include "data/activity/activity.h"
#include "data/tokens/commander_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "events/integral_shop/integral_shop_window.h"
#include "events/missions/mission_entries.h"
#include "events/missions/missions_manager.h"
#include "events/passport/passport_manager.h"
#include "events/passport/passport_util.h"
#include "events/tower_of_fortune/tower_popups.h"
#include "garage/commanders/commander_manager.h"
#include "garage/home/garage_home.h"
#include "garage/modes/mode_select_window.h"
#include "garage/toasts/game_events_controller.h"
#include "match/start_battle_controller.h"
#include "metagame/records/events/missions.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(PassportPointsItem);
REGISTER_COMPONENT(PassportAccessToPointsPopup);

namespace {

using MissionType = PassportAccessToPointsPopup::MissionType;

// Several types share an icon, and a type without a case, such as battleMode, gets the swords.
std::string_view IconOf(MissionType type) {
  using enum MissionType;
  switch (type) {
    case kills:
      return "skull";
    case win:
    case battleModeWin:
      return "trophy";
    case perTower:
      return "dice";
    case powerupsUsed:
    case prop:
      return "cards";
    case integralWarKillTank:
      return "skull";
    case integralWarMVP:
      return "crown";
    case integralWarColletToken:
      return "star";
    case lottery:
      return "ticket";
    case hitsAtEnemyRear:
      return "target";
    case maxComboMultiplier:
      return "fire";
    case commanderUpgrade:
      return "commander";
    case login:
      return "mission";
    default:
      return "swords";
  }
}

// True as soon as one enabled commander still has a step ahead of it; disabled commanders don't
// count.
bool CanTrainCommander() {
  return std::ranges::any_of(User::Profile::Data().CommanderDatas(), [](const auto& commander) {
    return commander->Enable() &&
           App::CommanderManager().NextStepOf(commander).kind != NextCommanderStep::Complete;
  });
}

}  // namespace

void PassportPointsItem::Wire(Wiring& w) {
  // The open button and the lock raise the same event, so the listener has to work out what a tap
  // on a locked row means. The type is read at the time of the tap, which keeps a reused row
  // correct.
  for (const Ref<Button>& button : {_gotoBattleBtn, _lockBtn})
    w.Click(button, [this] { GoTapped.Raise(_type); });
  w.StartsHidden(_lockBtn);
}

void PassportPointsItem::Setup(MissionType type, std::string description, int currProgres,
                               int targetProgres) {
  _type = type;
  _icon->SetSprite(fmt::format("ui/icons/{}", IconOf(type)));
  _description->SetText(std::move(description));
  _progres->SetActive(targetProgres > 0);
  // Progress beyond the target is cut off, so 7 of 5 shows as 5 of 5. A target of 0 stands for a
  // way without a count: its meter is hidden and it can't become complete.
  _progres->Show(std::min(currProgres, targetProgres), targetProgres);
  const bool complete = targetProgres > 0 && currProgres >= targetProgres;
  _completedBtn->SetActive(complete);
  _gotoBattleBtn->SetActive(!complete);
  // Each Setup removes the lock, so SetLocked has to be called after it.
  _lockBtn->SetActive(false);
}

// Swaps the open button and the lock but leaves the completed mark alone. That suits the tower
// row, which has no target and so is never complete.
void PassportPointsItem::SetLocked(bool locked) {
  _gotoBattleBtn->SetActive(!locked);
  _lockBtn->SetActive(locked);
}

void PassportAccessToPointsPopup::OnCreated() {
  Window::OnCreated();
  if (auto* manager = App::Find<PassportManager>())
    manager->Changed.Bind(this, [this](int category) {
      // A hidden popup needs no refresh, because Show runs Init anyway.
      if (category == _category && ActiveInHierarchy()) Init();
    });
  // The war missions come from the shop and not from the pass, so they need a second event to stay
  // current.
  if (auto* shop = App::Find<IntegralShopManager>())
    shop->IntegralMissionRefreshed.Bind(this, [this] {
      if (_category == User::Activity::MilitaryMeritCategory_2 && ActiveInHierarchy()) Init();
    });
}

void PassportAccessToPointsPopup::Show() {
  Window::Show();
  constexpr const char* kTitles[] = {"pass.earn", "pass.earn.honour", "pass.earn.war"};
  _titleText->SetText(
      LocalizationKey(kTitles[std::clamp<int>(_category, 0, std::ssize(kTitles) - 1)])
          .GetLocalized());
  Init();
}

// Also called when the day has ended and the manager has fetched the new record.
void PassportAccessToPointsPopup::Init() {
  const auto* pass = PassportManager::RunningPass(_category);
  const User::MilitaryMeritData* season = PassportUtil::SeasonOf(pass);
  // The pass is dereferenced below, so this check relies on SeasonOf giving null when no pass is
  // running.
  if (!season) return App::ScreenManager()->Close(this);
  _shown = 0;
  // ListWarMissions replaces this countdown with the reset time of the shop's missions.
  _dailyResetTimeText->CountTo(pass->dailyResetTime);
  if (_category == User::Activity::MilitaryMeritCategory_2)
    ListWarMissions();
  else if (_category == User::Activity::MilitaryMeritCategory_1)
    ListMissions(*pass, season->config);
  else
    ListDailyLimits(*pass, season->config);
  // Rows left over from a longer list are hidden and kept for reuse: after six rows, a list of
  // four hides the last two.
  for (size_t i = _shown; i < _rows.size(); ++i) _rows[i]->SetActive(false);
}

void PassportAccessToPointsPopup::AddRow(MissionType type, std::string description, int current,
                                         int target) {
  // The pool grows only when all its rows are in use. The tap is bound here, once per row, and not
  // on each reuse, which would bind it again.
  if (_shown == _rows.size()) {
    _rows.emplace_back(&Instantiate(*_battleTemplate, _battleItemParent.Get()));
    _rows.back()->GoTapped.Bind(this, &PassportAccessToPointsPopup::GoTo);
  }
  _rows[_shown]->SetActive(true);
  _rows[_shown++]->Setup(type, std::move(description), current, target);
}

// Takes only kills and wins from the season's missions, with the daily limit as the target. The
// first category also gets rows for the daily missions and the tower, which have no count of their
// own.
void PassportAccessToPointsPopup::ListDailyLimits(const HandlerResponses::MilitaryMerit& pass,
                                                  const User::MilitaryMeritLocalConfig& season) {
  const auto text = [](const char* key, int score) {
    return LocalizationKey(key).GetLocalized(score);
  };
  for (const auto& mission : season.missions) {
    if (mission.Type() == MissionType::kills)
      AddRow(MissionType::kills, text("pass.points.kills", mission.rewardScore),
             pass.dailyLimit.kills, mission.dailyLimit);
    if (mission.Type() == MissionType::win)
      AddRow(MissionType::win, text("pass.points.win", mission.rewardScore), pass.dailyLimit.win,
             mission.dailyLimit);
  }
  if (_category != User::Activity::MilitaryMeritCategory_0) return;
  AddRow(MissionType::login, text("pass.points.missions", 0), 0, 0);
  if (season.rewardPerTower <= 0) return;
  AddRow(MissionType::perTower, text("pass.points.tower", season.rewardPerTower), 0, 0);
  // The tower row is the one just added, hence the index. Its lock follows the same popup lookup
  // that GoTo makes when the row is tapped.
  _rows[_shown - 1]->SetLocked(!App::TowerOfFortuneEntryPopup());
}

void PassportAccessToPointsPopup::ListMissions(const HandlerResponses::MilitaryMerit& pass,
                                               const User::MilitaryMeritLocalConfig& season) {
  const HandlerResponses::Metagame::DailyLimit& today = pass.dailyLimit;
  for (const auto& mission : season.missions) {
    using enum MissionType;
    const int target = mission.targetVal, score = mission.rewardScore;
    // The text gets the mission's own target and score, while the meter counts to `goal`, which
    // may differ from that target.
    const auto add = [&](const char* key, int current, int goal) {
      AddRow(mission.Type(), LocalizationKey(key).GetLocalized(target, score), current, goal);
    };
    switch (mission.Type()) {
      case battleMode:
        // Yes-or-no missions turn into 0 or 1 out of 1, so three such battles today still show 1
        // of 1.
        add("pass.points.battleMode", today.battleMode > 0, 1);
        break;
      case battleModeWin:
        add("pass.points.battleModeWin", today.battleModeWin > 0, 1);
        break;
      case maxComboMultiplier:
        add("pass.points.combo", today.maxComboMultiplier > 0, 1);
        break;
      case powerupsUsed:
        add("pass.points.powerups", today.powerupsUsedrecord, target);
        break;
      case hitsAtEnemyRear:
        add("pass.points.rear", today.hitsAtEnemyRearrecord, target);
        break;
      // An upgrade made today keeps the row in the list even if nothing is left to upgrade.
      case commanderUpgrade:
        // Upgrading commanders is listed only when they are unlocked, and while there is anything
        // to upgrade.
        if (!App::CommanderManager().isLocked() &&
            (today.commanderUpgraderecord > 0 || CanTrainCommander()))
          add("pass.points.commander", today.commanderUpgraderecord, target);
        break;
      // Types without a case here get no row.
      default:
        break;
    }
  }
}

void PassportAccessToPointsPopup::ListWarMissions() {
  const IntegralShopManager& shop = App::IntegralShopManager();
  // Closing adds no rows, and as `_shown` is still 0, Init then hides those of the previous list.
  if (!shop.Missions() || shop.Missions()->missions.empty())
    return App::ScreenManager()->Close(this);
  _dailyResetTimeText->CountTo(shop.MissionResetTime());
  // With `isClaim` set the target itself is passed as the progress, so a mission at 0 of 3 shows
  // as 3 of 3 and complete.
  for (const HandlerResponses::IntegralMission& mission : shop.Missions()->missions)
    AddRow(mission.TypeData(),
           LocalizationKey("pointsWar.mission." + mission.type).GetLocalized(mission.target),
           mission.isClaim ? mission.target : mission.currVal, mission.target);
}

void PassportAccessToPointsPopup::GoTo(MissionType type) {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  using enum MissionType;
  // The category is checked before the type, because the same type leads elsewhere here: a win
  // starts the next battle, while in the other passes it opens the mode selection.
  if (_category == User::Activity::MilitaryMeritCategory_2) {
    screens.Close(this);
    if (type == lottery) return ui::Get<IntegralShopWindow>()->SelectTabLotteryOnClick();
    ui::Sounds().PlayBottomBarButtons();
    App::Get<StartBattleController>().NextBattle();
    if (type != login) ui::Get<ModeSelectWindow>()->LaterShowIntegralWar();
    return;
  }
  switch (type) {
    case commanderUpgrade:
      return App::CommanderManager().ShowCommanderList();
    case perTower: {
      auto* popup = App::TowerOfFortuneEntryPopup();
      // A tap on the locked tower row ends here, with a message instead of a window.
      if (!popup) return App::TellThatTowerIsClosed();
      screens.ShowScreen(Screens::GarageHome);
      return screens.AppendWindow(popup);
    }
    case login:
      // Without any daily missions to show, the player gets a short message and stays in this
      // popup.
      if (!App::MissionsManager().DailyMissionEnabled() ||
          App::MissionsManager().AllNewMission().empty())
        return App::GameEventsController().PlainTextPrompt(
            LocalizationKey("pass.points.missionsLoading").GetLocalized());
      ui::Sounds().PlayPopUpOpen();
      return App::ShowMissionsScreen();
    default:
      ui::Sounds().PlayBottomBarButtons();
      screens.ShowScreen(Screens::SelectionMode);
  }
}
