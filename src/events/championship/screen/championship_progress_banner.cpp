/*
 * Shows one entry, of a championship or of a bounty war as _modeType says, and drives its main
 * button. Refresh fetches the entry and rebuilds the scorecards and the rank, while OnFrame keeps
 * the button, the stage texts and the prize offer up to date. The frame work starts only when an
 * entry is there and the level select page shows the same mode. The stage and the caption shown
 * last are remembered, so that texts are written only on a change. A press on the button goes
 * through GoOn, which picks its target by the same checks as the caption.
 */
#include "events/championship/screen/championship_progress_banner.h"

#include <numeric>

#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/mode_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/bounty_war/bounty_war_registration_window.h"
#include "events/bounty_war/bounty_war_results.h"
#include "events/bounty_war/double_battle_switch.h"
#include "events/bounty_war/jackpot_item.h"
#include "events/championship/championship_content.h"
#include "events/championship/championship_controller.h"
#include "events/championship/rankings/championship_battle_ranking_window.h"
#include "events/championship/rankings/championship_scorecard_cell.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChampionshipProgressBanner);

namespace {

constexpr std::string_view BOUNTYWARITEMTIP = "BOUNTYWARITEMTIP_2";
constexpr Color kMedalColors[] = {ui::Theme::kGold, Color::Rgb(0xC4D0DC), Color::Rgb(0xC9742F)};

// Empty slots are skipped, and a list without items gives 0.
int HighestTierOf(const auto& items) {
  int highest = 0;
  for (const auto& item : items)
    if (item) highest = std::max(highest, item->Tier());
  return highest;
}

}  // namespace

void ChampionshipProgressBanner::Wire(Wiring& w) {
  w.Click(_championshipBattleButton, &ChampionshipProgressBanner::GoOn);
  w.Control("DoubleBattleHelp", &ChampionshipProgressBanner::OpenDoubleBattleTipPopup);
  w.Control("RewardPoolHelp", &ChampionshipProgressBanner::OpenRewardPoolTipPopup);
  w.Control("Prizes", &ChampionshipProgressBanner::OpenPrizes);
}

void ChampionshipProgressBanner::OnStart() {
  App::ChampionshipManager().ChampionshipEntryRefreshed.Bind(this,
                                                             &ChampionshipProgressBanner::Refresh);
  _doubleBattle->SetActive(IsBountyWar());
  Refresh();
}

void ChampionshipProgressBanner::OnEnabled() {
  // Enabling counts as a new visit, so the final ranking may open by itself once more.
  _hasOfferedPrize = false;
  Refresh();
  ShowBottomItemsPanel(false);
}

// Highlights the button of the war's store, the first time that the player gets here.
void ChampionshipProgressBanner::PointOutStore() {
  Settings& settings = Service<Settings>();
  // The key contains the player's id, so each account on a device gets the hint once.
  const std::string key = App::Env().PublicGUID() + std::string(BOUNTYWARITEMTIP);
  // A missing key reads as -1. The 1 stored below makes this return on later visits.
  if (settings.GetInt(key, -1) >= 0) return;
  settings.SetInt(key, 1);
  ui::Get<LevelSelectController>()->FlashStoreButton();
}

void ChampionshipProgressBanner::ShowBottomItemsPanel(bool active) {
  if (const auto levels = ui::Find<LevelSelectController>()) levels->ShowPreparation(active);
}

void ChampionshipProgressBanner::Refresh() {
  _entry = App::ChampionshipManager().Entry(ShownKind());
  // _entry is now null, and OnFrame checks for that before it calls the methods that read it.
  if (!_entry) return;
  _championshipName->SetText(_entry->championship->Name());
  if (_entry->championship->mode)
    _championshipBadge->SetSprite(_entry->championship->mode->Thumbnail());
  if (IsBountyWar()) _jackpotItem->Setup(_entry->championship->costPool);
  // Forgetting the stage makes the next UpdateTimer write its texts again, even if the new entry
  // is in the same phase as the old one.
  _shownStage.reset();
  RefreshPlayerInfo();
}

// The player's place; 0 if he is not in the ranking.
int ChampionshipProgressBanner::Place() const {
  const int place = IsBountyWar() ? App::ChampionshipManager().BountyWarLocalPlayerRanking()
                                  : _entry->GetPlayerPosition(App::UserProfile().PublicId());
  return place == ChampionshipManager::kUnranked ? 0 : place;
}

void ChampionshipProgressBanner::RefreshPlayerInfo() {
  const UniqueId player = App::UserProfile().PublicId();
  const int place = Place();
  const bool highlight = _entry->HasHighlight(place);
  const std::vector<int> values =
      (IsBountyWar() ? _entry->playerMatchesKills : _entry->playerMatches).ValueOr(player);
  const std::vector<bool> doubles = _entry->playerMatchesDoubles.ValueOr(player);
  const int matches = _entry->round.numberOfMatches;
  // WorstMatch gives an index from 0, negative if there is none, while the cells count from 1.
  // Index 2 therefore selects match 3, and -1 selects nothing.
  const int worst = _entry->WorstMatch(player);
  const int selected = worst >= 0 ? worst + 1 : -1;

  // The cells are built anew each time, since the number of matches may differ between entries.
  // The list is emptied before its cells are destroyed.
  for (const auto& cell : std::exchange(_scorecardCells, {})) cell->Object().DestroyNow();
  for (int match = 0; match < matches; ++match) {
    ChampionshipScorecardCell& cell = Instantiate(_cellTemplate, _cellContainer.Get());
    cell.SetActive(true);
    _scorecardCells.emplace_back(&cell);
    cell.ChangeMatch(false, highlight);
    // With 3 values in a round of 5, matches 1 to 3 show their scores, match 4 is marked as the
    // next one and match 5 is plain. The list of doubles may be shorter than the scores, so its
    // length is checked before it is read.
    if (match < std::ssize(values))
      cell.Setup(match + 1, values[match], false, highlight, selected,
                 IsBountyWar() && match < std::ssize(doubles) && doubles[match]);
    else
      cell.Deactivate(match + 1, match == std::ssize(values));
  }
  _skillText->SetText(std::to_string(std::accumulate(values.begin(), values.end(), 0)));
  _rankText->SetText(place > 0 ? std::to_string(place) : "–");
  // Place 0 means unranked and gets no medal. Places 1 to 3 use colors 0 to 2 of the table.
  const bool hasMedal = place >= 1 && place <= std::ssize(kMedalColors);
  _rankBg->SetActive(hasMedal);
  if (hasMedal) _rankBg->SetColor(kMedalColors[place - 1]);
  _rankText->SetColor(hasMedal ? ui::Theme::kInk : Color::White());
}

void ChampionshipProgressBanner::OnFrame() {
  const auto levels = ui::Find<LevelSelectController>();
  // The level select page can show another mode while this banner still gets frames. Without the
  // check, the banner could open a ranking or close the page on behalf of a mode that is not in
  // view.
  if (!levels || levels->Current() != _modeType || !_entry) return;
  SetupChampionshipBattleButton();
  UpdateTimer();
  OfferPrize();
}

// Opens the final ranking by itself once for each visit, because the page has nothing more to offer
// when the results are final.
void ChampionshipProgressBanner::OfferPrize() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  if (_hasOfferedPrize || !championships.HasPrizesToClaim(ShownKind()) ||
      !championships.IsRankingCached(ShownKind()) ||
      !App::ScreenManager()->IsOnTop(ui::Find<LevelSelectController>()))
    return;
  // Set before the ranking opens, so that the following frames do not open it again.
  _hasOfferedPrize = true;
  ChampionshipController::OpenFinalRanking(ShownKind());
}

bool ChampionshipProgressBanner::PlayerIsQualified() const {
  const ChampionshipManager& championships = App::ChampionshipManager();
  const int bound = championships.PlayerRound(ShownKind()) == ChampionshipRoundType::Round1
                        ? championships.CurrentNumberOfQualified(ShownKind())
                        : 0;
  // The bound itself still counts: with 20 qualified, place 20 is in and place 21 is out.
  return Place() <= bound;
}

// Picks the ends of the localization keys and the moment to count down to. UpdateTimer puts the
// label after "championship.state." and the words after "championship.time.".
ChampionshipProgressBanner::Stage ChampionshipProgressBanner::StageOf(
    const ChampionshipEntryData& entry) const {
  using enum ChampionshipPhase;
  const ChampionshipData& championship = *entry.championship;
  const ChampionshipRoundData& round = entry.round;
  const bool isFirst = round.type == ChampionshipRoundType::Round1;
  const DateTime secondStart = championship.round2.startDate;
  switch (entry.Phase()) {
    case Out:
      return {"notPromotion", "", {}};
    case Through:
      return {"canPromotion", "startsIn", secondStart};
    case Before:
      // Before the first round the clock runs to the start of that round, and before the second
      // one to the start of round two.
      return isFirst ? Stage{"cantPromotion", "startsIn", round.startDate}
                     : Stage{"inProcessing", "startsIn", secondStart};
    case Running:
      if (!isFirst) return {"intRound2", "endsIn", round.endDate};
      return {PlayerIsQualified() ? "canPromotion" : "cantPromotion", "endsIn", round.endDate};
    case Settling:
      // After the first round the wait ends when round two starts. After the second it ends at the
      // round's limit date.
      return {"inProcessing", "gap", isFirst ? secondStart : round.limitDate};
    case Results:
      // Results leaves the switch for the return below, where an unset date makes UpdateTimer hide
      // the clock.
      break;
  }
  return {"checkResults", "finished",
          championship.Displayable() ? championship.removalDate : DateTime()};
}

// The texts are written only when the stage changes; the clock keeps itself.
void ChampionshipProgressBanner::UpdateTimer() {
  if (_entry->round.type == ChampionshipRoundType::None) return;
  const std::pair stage(_entry->round.type, _entry->Phase());
  // A championship that has been removed has nothing more to show.
  if (stage.second == ChampionshipPhase::Results && !_entry->Displayable()) {
    // The page is closed only while it is on top, so a window above it is not disturbed. The check
    // is repeated on each frame until then.
    if (const auto levels = ui::Find<LevelSelectController>();
        levels && App::ScreenManager()->IsOnTop(levels))
      App::ScreenManager()->Close(levels);
  }
  // The player's place can cross the bound while the phase stays the same, so the standing is
  // compared along with the stage.
  const bool qualifies = PlayerIsQualified();
  if (_shownStage == stage && _wasQualifying == qualifies) return;
  _shownStage = stage;
  _wasQualifying = qualifies;
  const Stage shown = StageOf(*_entry);
  _stateLabel->SetText(
      LocalizationKey(fmt::format("championship.state.{}", shown.label)).GetLocalized());
  _endingTimeContent->SetActive(shown.end.IsSet());
  if (shown.end.IsSet()) {
    _timeWords->SetText(
        LocalizationKey(fmt::format("championship.time.{}", shown.words)).GetLocalized());
    // The countdown needs one start for each stage. After that it updates _endingTime without help
    // from OnFrame.
    ui::StartCountdown(_endingTime, shown.end);
  }
  const bool isFirst = _entry->round.type == ChampionshipRoundType::Round1;
  _title->SetText(
      LocalizationKey(isFirst ? "competition.qualifier" : "competition.finals").GetLocalized());
}

bool ChampionshipProgressBanner::InSettlementInProgress(const ChampionshipEntryData& entry) {
  return entry.round.type != ChampionshipRoundType::None &&
         entry.Phase() == ChampionshipPhase::Settling;
}

bool ChampionshipProgressBanner::InResultSee(const ChampionshipEntryData& entry) {
  return entry.round.type == ChampionshipRoundType::Round2 &&
         entry.Phase() == ChampionshipPhase::Results;
}

// Compares the best card with the best tank. A deck with a tier 5 card and tanks up to tier 4
// gives true; equal tiers give false.
bool ChampionshipProgressBanner::EquippedUnavailableProps() {
  const User::LocalProfile& player = App::UserProfile();
  return HighestTierOf(player.BattleDeck()) > HighestTierOf(player.EquippedTanks());
}

// Runs on every frame. While the round is active the button is enabled and only its caption
// varies. Otherwise the order of the branches decides: prizes first, then the next war, and both
// keep the button enabled. The remaining cases only explain why it is disabled.
void ChampionshipProgressBanner::SetupChampionshipBattleButton() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  if (!championships.SignedEntry(ShownKind())) return;
  std::string_view caption = "levelSelect.battle";
  bool enabled = _entry->round.Active();
  if (enabled) {
    // A championship asks for a tank of exactly its own tier, and no tank at all counts as a wrong
    // tier. Bounty wars skip the checks of tier, deck and restricted cards.
    const auto& tank = App::UserProfile().EquippedTank();
    const bool hasTier = tank && tank->Tier() == _entry->championship->tier;
    if (!IsBountyWar() && hasTier && LevelSelectController::ChampionshipRestrictedItemEquipped()) {
      // The next page has the deck, so the button leads there all the same.
      caption = "levelSelect.restrictedCard";
    } else if ((IsBountyWar() || (hasTier && !EquippedUnavailableProps())) &&
               championships.MatchesCompleted(ShownKind())) {
      caption = "levelSelect.tryAgain";
    }
  } else if (championships.HasPrizesToClaim(ShownKind())) {
    caption = IsBountyWar() ? "bountyWar.results" : "championship.results";
    enabled = true;
  } else if (CanGoToNextWar()) {
    caption = "bountyWar.next";
    enabled = true;
  } else if (InSettlementInProgress(*_entry)) {
    caption = "championship.button.settling";
  } else if (InResultSee(*_entry)) {
    caption = "championship.button.over";
  } else if (_entry->PlayerDisqualified()) {
    caption = "championship.button.out";
  }
  _championshipBattleButton->SetInteractable(enabled);
  // The state of the button is set on each frame, but the text is looked up and written only when
  // the caption key changes.
  if (_shownCaption == caption) return;
  _shownCaption = caption;
  _battleButtonText->SetText(LocalizationKey(_shownCaption).GetLocalized());
}

bool ChampionshipProgressBanner::CanGoToNextWar() const {
  const ChampionshipManager& championships = App::ChampionshipManager();
  return IsBountyWar() && championships.BountyWarResultDisplay() && championships.NextBountyWar();
}

// The button leads on from every stage: to the battle, to the prize, or to the next war.
void ChampionshipProgressBanner::GoOn() {
  // Prizes come before the next war, as in SetupChampionshipBattleButton. If the two orders
  // differed, the button would do something other than its caption says.
  if (App::ChampionshipManager().HasPrizesToClaim(ShownKind()))
    ChampionshipController::OpenFinalRanking(ShownKind());
  else if (CanGoToNextWar())
    BountyWarRegistrationWindow::OpenNext(*ui::Get<LevelSelectController>());
  else
    GoToBattlePanel();
}

void ChampionshipProgressBanner::GoToBattlePanel() {
  // Nothing is prepared while the banner is hidden, for this method can also be called from
  // outside.
  if (!ActiveInHierarchy()) return;
  const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();
  if (IsBountyWar()) {
    // The flag for the mode is set before the preparation panel is shown below. Only a bounty war
    // also sets up its tank infos.
    levels->BountyWarChampionshipBattlePrepare = true;
    levels->SetupBountyWarTankInfos();
  } else {
    levels->ChampionshipBattlePrepare = true;
  }
  levels->TryOpenClaimSlotPopup();
  ShowBottomItemsPanel(true);
  // Comes last, so the store button flashes when the preparation panel has already been asked for.
  if (IsBountyWar()) PointOutStore();
}

void ChampionshipProgressBanner::OpenDoubleBattleTipPopup() { BountyWar::ExplainDoubleBattle(); }

void ChampionshipProgressBanner::OpenRewardPoolTipPopup() { BountyWar::ExplainPool(); }

void ChampionshipProgressBanner::OpenPrizes() {
  // Both kinds open their prizes on the same page object and differ only in the popup.
  ChampionshipContent& page = ui::Get<LevelSelectController>()->ChampionshipContent();
  IsBountyWar() ? page.OpenBountyWarRewardDisplayPopup() : page.OpenRewardDisplayPopup();
}
