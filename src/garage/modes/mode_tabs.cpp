// The tabs over the row of modes, their markers, and the jumps to them.
#include "app/requests/tutorial_records.h"
#include "app/session.h"
#include "data/catalogue.h"
#include "data/competitions/tournament_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/storage/settings.h"
#include "events/championship/championship_data.h"
#include "events/integral_war/integral_war_manager.h"
#include "events/pve/commander_replica_manager.h"
#include "events/tournament/tournament_standing.h"
#include "garage/modes/mode_select_window.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "ui/garage_audio.h"

namespace {

constexpr float kTabJumpSeconds = 0.5f, kHandTipDelay = 0.6f;

std::string CommanderSeenKey() {
  return App::Env().PublicGUID() + "_CommnaderMode_ModeSelectWindow_New";
}

// A player who is not signed up is judged by the championship's first round, one who is signed up
// by his own entry. Either pointer may be null, which counts as not active.
bool ChampionshipIsActive(bool isSigned, const ChampionshipData* championship,
                          const ChampionshipEntryData* entry) {
  if (!isSigned) {
    return championship && App::UserProfile().UnlockedChampionship() &&
           championship->round1.Active();
  }
  if (!entry || !entry->Displayable() || !entry->round.Active()) return false;
  // An active second round always counts. The first counts only while the player is neither
  // qualified nor disqualified.
  return entry->round.type == ChampionshipRoundType::Round2 ||
         (entry->round.type == ChampionshipRoundType::Round1 && !entry->PlayerDisqualified() &&
          !entry->PlayerQualified());
}

}  // namespace

// The result is an index into `_cards`, which is also the list's data index: for cards of the tabs
// Random, Random, Legion, the start of Legion is 2.
std::optional<int> ModeSelectWindow::StartOf(ModeTab tab) const {
  const auto first = std::ranges::find(_cards, tab, &ModeEntry::WindowSelectType);
  return first == _cards.end() ? std::nullopt : std::optional<int>(first - _cards.begin());
}

void ModeSelectWindow::ActiveTopPanel(ModeTab shown) {
  for (int index = 0; const Tab& tab : _tabs) {
    const ModeTab type{index++};
    tab.button->SetActive(StartOf(type).has_value());
    tab.on->SetActive(type == shown);
  }
}

void ModeSelectWindow::ShowMode(ModeTab tab) {
  // Going to this tab counts as having seen the commander mode, also when an automatic jump does
  // it. The mark itself stays lit until `ShowMarkers` runs at the next opening.
  if (tab == ModeTab::Legion) SetCommanderNewStr();
  JunpToDataIndex(tab);
  ui::Sounds().PlayTabsAndJoinButtons();
}

void ModeSelectWindow::JunpToDataIndex(ModeTab tab) {
  const std::optional<int> start = StartOf(tab);
  // The start is tested first, so a tab without cards does not set the flag, which no finished
  // jump would then clear. A request made during a jump is dropped, not queued.
  if (!start || std::exchange(_scrollMoving, true)) return;
  ActiveTopPanel(tab);
  _scroller->JumpTo(*start,
                    {.ease = Ease::InOutSine, .time = kTabJumpSeconds, .done = [self = Ref(this)] {
                       // The window may be gone when the jump ends, so the reference is tested
                       // before the flag is cleared.
                       if (self) self->_scrollMoving = false;
                     }});
}

// At the row's end the last tab is lit, even if its first card cannot reach the left edge.
void ModeSelectWindow::ScrollerScrolled() {
  // During a jump the target tab is already lit. Following the scroll as well would light every
  // tab that the row passes.
  if (_scrollMoving || _cards.empty() || _scroller->ScrollSize() <= 0) return;
  const bool atEnd = _scroller->NormalizedPosition() >= 0.99f;
  // With a position of 500, a left padding of 20 and a spacing of 10, a tab counts as reached if
  // its first card starts at 531 or before. The extra 1 absorbs rounding.
  const float reached = _scroller->Position() + _scroller->padding.left + _scroller->spacing + 1;
  // The search goes from the last tab to the first, so the furthest one that has been reached
  // wins. At the row's end that is the last tab with cards.
  for (int index = std::ssize(_tabs) - 1; index >= 0; --index) {
    const std::optional<int> start = StartOf(ModeTab{index});
    if (start && (atEnd || _scroller->PositionOf(*start) <= reached))
      return ActiveTopPanel(ModeTab{index});
  }
}

void ModeSelectWindow::ShowMarkers() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  // A mode without an entry counts as not running, so the callers need no test of their own.
  const auto runs = [this](ModeCardType type) {
    const ModeEntryPtr entry = GetModeItemData(type);
    return entry && entry->UnlockMode() && !entry->IsOutOfSeason();
  };
  const bool commanderIsNew = GetModeItemData(ModeCardType::PVEBattle)->UnlockMode() &&
                              !Service<Settings>().HasKey(CommanderSeenKey());
  const bool eventRuns = runs(ModeCardType::TeamMacth) || runs(ModeCardType::IntegralWar) ||
                         runs(ModeCardType::PVEBattle) ||
                         ChampionshipIsActive(championships.IsBountyWarPlayerSigned(),
                                              championships.BountyWarChampionship().get(),
                                              championships.BountyWarChampionshipEntry().get());
  const auto mark = [this](ModeTab type, bool running, bool news) {
    const Tab& tab = _tabs[static_cast<int>(type)];
    tab.running->SetActive(running);
    tab.news->SetActive(news);
  };
  mark(ModeTab::Random, false, false);
  // The two marks of this tab exclude each other: as long as the commander mode is new, the news
  // mark hides the one for running events.
  mark(ModeTab::Legion, eventRuns && !commanderIsNew, commanderIsNew);
  mark(ModeTab::Challenge, false,
       Tournaments::PrizeWaits() || GetModeItemData(ModeCardType::Challenge)->HasNewTips());
  mark(ModeTab::Championship,
       ChampionshipIsActive(championships.IsPlayerSigned(), championships.BaseChampionship().get(),
                            championships.ChampionshipEntry().get()),
       false);
  mark(ModeTab::Pvp, false, false);
}

void ModeSelectWindow::SetCommanderNewStr() {
  // Nothing is stored while the mode is locked, so visits before the unlocking do not use up its
  // mark.
  if (GetModeItemData(ModeCardType::PVEBattle)->UnlockMode())
    Service<Settings>().SetString(CommanderSeenKey(), "new");
}

// A player who has not signed up is shown the bounty war once, before its first round ends and only
// if it is unlocked for him.
void ModeSelectWindow::CheckBountyWarPlayerSigned() {
  // A player who has signed up skips all these checks and is taken to the tab whenever this is
  // called.
  if (!App::ChampionshipManager().IsBountyWarPlayerSigned()) {
    const auto war = App::ChampionshipManager().BountyWarChampionship();
    if (!war || !GetModeItemData(ModeCardType::BountyWar)->UnlockMode()) return;
    const std::string key = "CheckHadJumpToLegion" + App::Env().PublicGUID();
    const std::string date = war->round1.startDate.Format("yy-MM-dd");
    // The start date of the war is stored, not a plain flag, so a later war with another date is
    // shown again.
    if (Service<Settings>().GetString(key) == date) return;
    // Started but not active means that the first round is over. A round still to come passes. The
    // date is stored only after this test, when the jump is certain.
    if (war->round1.Started() && !war->round1.Active()) return;
    Service<Settings>().SetString(key, date);
  }
  Start(LaterShowLegionMode());
}

Routine ModeSelectWindow::JumpFromBattleView(ModeTab tab) {
  // `Show` has only just given the list its source, so the jump waits for the row to be laid out
  // before it looks for a position.
  co_await NextFrame{};
  co_await EndOfFrame{};
  JunpToDataIndex(tab);
}

Routine ModeSelectWindow::LaterShowLegionMode() {
  // The jump needs cards in place, and the first visible index is negative until there are some.
  co_await WaitUntil([this] { return _scroller->FirstVisible() >= 0; });
  ShowLegionMode();
}

void ModeSelectWindow::LaterShowIntegralWar() {
  selectModeType = ModeCardType::IntegralWar;
  // If the window is not active, only the type is stored and no jump is started.
  if (ActiveInHierarchy()) Start(LaterShowLegionMode());
}

void ModeSelectWindow::LaterShowBountyWar() {
  selectModeType = ModeCardType::BountyWar;
  if (ActiveInHierarchy()) Start(LaterShowLegionMode());
}

void ModeSelectWindow::ShowChallengeModeToSelect() {
  const ModeEntryPtr entry = GetModeItemData(selectModeType);
  if (!entry || !ActiveInHierarchy()) return;
  _currentSelectedData = entry;
  // The reload sets up the cards again, which is what moves the highlight to the new entry. This
  // choice is not written to the settings.
  _scroller->ReloadKeepingPosition();
  Start(JumpToTabOf(entry));
  ui::Sounds().PlayTabsAndJoinButtons();
}

Routine ModeSelectWindow::JumpToTabOf(ModeEntryPtr entry) {
  // The wait is as long as a tab jump, so one that is already under way can end. Otherwise
  // `JunpToDataIndex` would drop this one.
  co_await Seconds{kTabJumpSeconds};
  JunpToDataIndex(entry->WindowSelectType);
}

void ModeSelectWindow::SetKillTaskBattle(bool fromKillTask) {
  if (!fromKillTask || App::GetTutorialsDate(TutorialType::VictoryGift, 4)) return;
  // A second call restarts the delay instead of adding another hand.
  CancelInvoke("KillTaskHand");
  Invoke("KillTaskHand", kHandTipDelay, [this] {
    // The flag is set before the reload, because `GetCellView` reads it to show the hand. The step
    // is recorded only now, so a request that never got this far does not count.
    _showKillTaskHandTip = true;
    App::RecordTutorialStepDateResponse(TutorialType::VictoryGift, 4);
    _scroller->ReloadKeepingPosition();
  });
}
