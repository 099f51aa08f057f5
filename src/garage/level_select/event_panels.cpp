// The panels of the championship, the bounty war, the points war and the commanders' campaigns.
#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/time_texts.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "events/championship/championship_data.h"
#include "events/championship/screen/championship_banned_cards.h"
#include "events/integral_war/integral_war_manager.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_rule_popup.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"

namespace {

void ShowAttempts(Text& label, int left, int perPeriod) {
  label.SetText(fmt::format("{}/{}", left, perPeriod));
  // Red marks that none are left: 0/5 is red, 1/5 is white.
  label.SetColor(left < 1 ? ui::Theme::kRed : Color::White());
}

void ShowRequirement(Text& label, std::string text, bool isMet) {
  label.SetText(std::move(text));
  label.SetColor(isMet ? ui::Theme::kGreen : ui::Theme::kRed);
}

}  // namespace

// True when an equipped tank has a tier other than the given one. With tier 5, tanks of 5, 5 and 4
// give true. Empty slots are passed over, so no tanks at all give false.
bool LevelSelectController::NcludeLineLevel(int level) {
  return std::ranges::any_of(App::UserProfile().EquippedTanks(),
                             [level](const auto& tank) { return tank && tank->Tier() != level; });
}

bool LevelSelectController::ChampionshipRestrictedItemEquipped() {
  return std::ranges::any_of(App::UserProfile().BattleDeck(), [](const auto& card) {
    return card && IsBannedInChampionship(IdOf(card));
  });
}

int LevelSelectController::NextMatchNumber(const ChampionshipEntryData& entry, UniqueId player) {
  const std::vector<int>* played = entry.GetPlayerMatches(player);
  // The match after those already played, held at the last one. In a round of 3 matches, none
  // played gives 1, two give 3, and three still give 3. A player without a list counts as having
  // played none.
  return std::min(static_cast<int>(played ? played->size() : 0) + 1, entry.round.numberOfMatches);
}

int LevelSelectController::NextWarMatchNumber(const ChampionshipEntryData& entry, UniqueId player) {
  // The index from WorstMatch counts from 0, so 1 shows as match 2. With a negative index the
  // number follows the matches played, as in a championship.
  const int worst = entry.WorstMatch(player);
  return worst >= 0 ? worst + 1 : NextMatchNumber(entry, player);
}

void LevelSelectController::SetupChampionshipBattleButton() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto entry = championships.ChampionshipEntry();
  if (!entry || !championships.IsPlayerSigned()) return;
  _championship.round->SetText(
      std::to_string(NextMatchNumber(*entry, App::UserProfile().PublicId())));
  const int tier = entry->championship->tier;
  bool enabled = entry->round.Active();
  // The first reason that applies decides. Tanks of another tier keep the button usable, with a
  // caption and a style of their own. A restricted card turns it off. Completed matches only
  // change the caption. Outside an active round none of these is looked at, and the button is off.
  const bool leadsToTanks = enabled && NcludeLineLevel(tier);
  LocalizationKey caption = "levelSelect.battle";
  if (leadsToTanks) {
    caption = "levelSelect.equipTier";
  } else if (enabled && ChampionshipRestrictedItemEquipped()) {
    caption = "levelSelect.restrictedCard";
    enabled = false;
  } else if (enabled && championships.PlayerMatchesCompleted()) {
    caption = "levelSelect.tryAgain";
  }
  _championship.caption->SetText(caption.GetLocalized(tier));
  _championship.battleButton->SetInteractable(enabled);
  using enum ui::Theme::ButtonStyle;
  ui::Theme::Apply(*_championship.battleButton, leadsToTanks ? Secondary : Gold);
  _championship.caption->SetColor(leadsToTanks ? ui::Theme::kText : ui::Theme::kInk);
}

void LevelSelectController::SetupBountyWarChampionshipBattleButton() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto entry = championships.BountyWarChampionshipEntry();
  if (!entry || !championships.IsBountyWarPlayerSigned()) return;
  _bountyWar.round->SetText(
      std::to_string(NextWarMatchNumber(*entry, App::UserProfile().PublicId())));
  // No tier or card is tested here: an active round alone makes the button usable, and completed
  // matches only change the caption.
  const bool again = entry->round.Active() && championships.BountyWarPlayerMatchesCompleted();
  _bountyWar.caption->SetText(
      LocalizationKey(again ? "levelSelect.tryAgain" : "levelSelect.battle").GetLocalized());
  _bountyWar.battleButton->SetInteractable(entry->round.Active());
}

LevelSelectController::RoundClock LevelSelectController::ClockOf(
    const ChampionshipEntryData& entry) {
  using enum ChampionshipPhase;
  const ChampionshipRoundData& round = entry.round;
  // Each type other than Round2 counts as the first round.
  const bool isFirst = round.type != ChampionshipRoundType::Round2;
  const TimeSpan toSecondRound = entry.championship->round2.TimeToStart();
  // Only Running is playable. Through and the settling of the first round both count down to the
  // second round, while the settling of the second counts to its close. A phase without a case has
  // no time, and UpdateTimer then shows an empty text.
  switch (entry.Phase()) {
    case Through:
      return {toSecondRound};
    case Before:
      return {isFirst ? round.TimeToStart() : toSecondRound};
    case Running:
      return {round.TimeToFinish(), true};
    case Settling:
      return {isFirst ? toSecondRound : round.TimeToClose()};
    default:
      return {};
  }
}

void LevelSelectController::UpdateTimer() {
  const bool isWar = _current == Mode::BountyWar;
  const auto entry = isWar ? App::ChampionshipManager().BountyWarChampionshipEntry()
                           : App::ChampionshipManager().ChampionshipEntry();
  if (!entry || entry->round.type == ChampionshipRoundType::None) return;
  const CompetitionParts& parts = isWar ? _bountyWar : _championship;
  const RoundClock clock = ClockOf(*entry);
  parts.time->SetText(clock.left ? Utils::FormatTimeSpanShorter(*clock.left) : "");
  // Three headings are possible: the end of a playable round, the gap while one settles, and the
  // start in the other phases, Through included.
  parts.timeTitle->SetText(LocalizationKey(clock.isPlayable ? "championship.time.endsIn"
                                           : entry->Phase() == ChampionshipPhase::Settling
                                               ? "championship.time.gap"
                                               : "championship.time.startsIn")
                               .GetLocalized());
  const LocalizationKey title = isWar ? "competition.bountyWar" : "competition.championship";
  const LocalizationKey round = entry->round.type == ChampionshipRoundType::Round1
                                    ? "competition.qualifier"
                                    : "competition.finals";
  // The name of the round is localized first and then set into the title.
  parts.stageTitle->SetText(title.GetLocalized(round.GetLocalized()));
  if (!clock.isPlayable) TryBackCompetitionWindow();
}

void LevelSelectController::TryBackCompetitionWindow() {
  // The order of the tests matters. The flag is cleared only while the bounty war is on top, and
  // since exchange returns the old value, the refresh happens once, however often UpdateTimer
  // comes here.
  if (_current == Mode::BountyWar && App::ScreenManager()->IsOnTop(this) &&
      std::exchange(BountyWarChampionshipBattlePrepare, false))
    Refresh();
}

void LevelSelectController::OpenChampionshipResetRecordRuleTipWindow() {
  const auto championship = App::ChampionshipManager().PlayerChampionship();
  if (!championship) return;
  ModeRulePopup::Open(
      {"championship.retry.rule1", "championship.retry.rule2", "championship.retry.rule3"},
      championship->Name(), championship->mode);
}

void LevelSelectController::RefreshIntegralWarData() {
  if (_current != Mode::IntegralWar) return;
  const IntegralWarManager& war = App::IntegralWarManager();
  if (!war.IntegralWarUserData()) return _attemptsText->SetText("");  // Not received yet.
  ShowAttempts(*_attemptsText, war.BattleNum(), war.integralWarConfig.freeBattleNum);
}

void LevelSelectController::RefreshCommanderWarData() {
  const CommanderReplicaManager& campaigns = App::CommanderReplicaManager();
  // The label is shared with the points war, so the mode is tested before anything is written to
  // it.
  if (_current == Mode::PveBattle && campaigns.Config)
    ShowAttempts(*_attemptsText, campaigns.pveInfo.times, campaigns.Config->battleInfo.resetTime);
}

void LevelSelectController::CommanderInfo() {
  if (!stageData || _current != Mode::PveBattle) return;
  // Tier 3 and stage 2 read as 3-2.
  commanderstage->SetText(fmt::format("{}-{}", stageData->tier, stageData->stage));
  const Def<RankData> rank = App::Ranks().Get(stageData->rankLimit);
  // Ranks are compared by their place in the list, so the player needs the named rank or a later
  // one.
  const bool hasRank =
      rank && App::Ranks().IndexOf(App::UserProfile().Rank()) >= App::Ranks().IndexOf(rank);
  if (rank) ShowRequirement(*commanderrank, rank->Title(), hasRank);
  const int tier = stageData->tankTierLimit;
  // One tank of another tier is enough to fail the requirement, which turns the text red and
  // brings out the tip button with its caption.
  const bool hasOtherTier = NcludeLineLevel(tier);
  ShowRequirement(*commandertier, LocalizationKey("levelSelect.tanksOfTier").GetLocalized(tier),
                  !hasOtherTier);
  _commanderTierTipButton->SetActive(hasOtherTier);
  commanderTierButtonText->SetText(LocalizationKey("levelSelect.adviseTier").GetLocalized(tier));
  commanderTierButtonText->SetActive(hasOtherTier);
  _commanderRankTipButton->SetActive(!hasRank);
}
