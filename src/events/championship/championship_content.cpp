/*
 * Switches between the three panels of a championship page and leads the player into its battles.
 * Tab changes, the public selectors and enabling the page all end in ShowPanel, which remembers
 * the panel and shows its holder. Both battle starts are chains of checks that return early with a
 * popup or another window, and the match search is their last step. After a server error, the
 * action left with the error window enters the chain again, so the checks are repeated on a retry.
 */
#include "events/championship/championship_content.h"

#include "app/menu_flags.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/date_time_recorder.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/alert_popup_window.h"
#include "commerce/store/store.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/mode_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/bounty_war/bounty_war_join_match_window.h"
#include "events/bounty_war/bounty_war_prizes.h"
#include "events/championship/championship_data.h"
#include "events/championship/championship_texts.h"
#include "events/championship/prizes/championship_prizes_list.h"
#include "events/championship/prizes/championship_reward_display_popup.h"
#include "events/championship/rankings/championship_battle_ranking_window.h"
#include "events/championship/rankings/championship_ranking_list.h"
#include "garage/quick_equip/quick_equip.h"
#include "garage/toasts/game_events_controller.h"
#include "match/search/download_map_handler.h"
#include "match/start_battle_controller.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/tabs/tab_controller.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChampionshipContent);

namespace {

// The position of each key must equal the value of its ChampionshipContentPanel, because
// SelectPanel and ShowPanel convert between the two by index. The strings are also the keys of the
// tabs.
constexpr std::string_view kPanelKeys[] = {"Ranking", "Prizes", "Rules"};
constexpr char kReadinessTip[] = "BountyWarHarRewardBattleTip_1";
constexpr int kReadinessPauseMinutes = 60;

// Null items are skipped, and a list with no items gives 0.
int HighestTier(const auto& items) {
  int highest = 0;
  for (const auto& item : items)
    if (item) highest = std::max(highest, item->Tier());
  return highest;
}

}  // namespace

void ChampionshipContent::Wire(Wiring& w) {
  w.On(_tabs->OnTabChanged, [this](const std::string&, const std::string& key) { ShowPanel(key); });
}

void ChampionshipContent::OnStart() {
  _tabs->RegisterCallbacks();
  // The rules are written again whenever the entry is refreshed, so a page that stays open does
  // not keep old text.
  App::ChampionshipManager().ChampionshipEntryRefreshed.Bind(this,
                                                             &ChampionshipContent::SetupRules);
}

void ChampionshipContent::OnEnabled() { Setup(); }

void ChampionshipContent::Setup() {
  SetupRules();
  // The panel outlives disabling, so the page reopens where the player left it.
  SelectPanel(_currentPanel);
}

void ChampionshipContent::SelectPanel(ChampionshipContentPanel panel) {
  const std::string key(kPanelKeys[static_cast<int>(panel)]);
  _tabs->ActivateTab(key);
  // Called directly as well, so that the panel is right even if activating the tab reports no
  // change. A second run does no harm, since it sets the same states again.
  ShowPanel(key);
}

void ChampionshipContent::ShowPanel(const std::string& key) {
  const auto found = std::ranges::find(kPanelKeys, key);
  // An unknown key leaves the current panel and the holders untouched.
  if (found == std::end(kPanelKeys)) return;
  using enum ChampionshipContentPanel;
  // The offset in the key list is the enum value: "Prizes" is found at 1, which is Prizes.
  _currentPanel = static_cast<ChampionshipContentPanel>(found - std::begin(kPanelKeys));
  const auto championship = App::ChampionshipManager().BaseChampionship();
  // Without a championship or a mode this is empty and equals no game mode, so both rules holders
  // stay hidden on the Rules panel.
  const auto mode = championship && championship->mode
                        ? std::optional(championship->mode->GameMode())
                        : std::nullopt;
  _rankingHolder->SetActive(_currentPanel == Ranking);
  _prizesHolder->SetActive(_currentPanel == Prizes);
  _rulesHolder->SetActive(_currentPanel == Rules && mode == TankNetwork::GameMode::FreeForAll);
  _battleRoyaleRulesHolder->SetActive(_currentPanel == Rules &&
                                      mode == TankNetwork::GameMode::LastManStanding);
}

void ChampionshipContent::SetupRules() {
  const auto championship = App::ChampionshipManager().BaseChampionship();
  // The previous text stays when there is nothing displayable to replace it.
  if (!championship || !championship->Displayable()) return;
  _rulesText->SetText(ChampionshipTexts::Rules(*championship, false));
  _battleRoyaleRulesText->SetText(ChampionshipTexts::Rules(*championship, true));
}

void ChampionshipContent::StartChampionshipBattle(bool shouldShowBattleHistoryIfPlayedAllMatches) {
  ui::Sounds().PlayBattleButtonSound();
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto championship = championships.PlayerChampionship();
  if (!championship) return;
  const User::LocalProfile& player = App::UserProfile();
  const auto& tanks = player.EquippedTanks();
  // Empty slots are ignored, but a single tank of another tier stops the start. With a
  // championship of tier 5 and tanks of tiers 5, 5 and 4, the player is offered tanks of tier 5.
  if (std::ranges::any_of(
          tanks, [&](const auto& tank) { return tank && tank->Tier() != championship->tier; }))
    return ShowQuickTankPopup(championship->tier);
  // The equipped tanks all have the championship's tier by now, so this finds cards above it: a
  // deck of tiers 3 and 6 with tanks of tier 5 is refused. With no tank equipped the right side is
  // 0, and any card of a higher tier is refused.
  if (HighestTier(player.BattleDeck()) > HighestTier(tanks))
    return App::GameEventsController().UnlockTankSlot(_unavailableTip.GetLocalized());
  if (shouldShowBattleHistoryIfPlayedAllMatches && championships.PlayerMatchesCompleted())
    return ChampionshipBattleRankingWindow::Open(player.PublicId(), true, false);

  if (App::OpenJoinMatchWindow() && championship->mode)
    IDownloadMapHandler::Open(championship->mode->GameMode());
  // The action runs later, when the page may be gone, hence the test of self. It ignores its
  // argument and passes true, so a retry with all matches played leads to the ranking first.
  Windows::ServerErrorWindow->SetOnStartChampionshipBattleAction([self = Ref(this)](bool) {
    if (self) self->StartChampionshipBattle(true);
  });
  App::Get<StartBattleController>().FindChampionshipMatchNow();
}

void ChampionshipContent::ShowQuickTankPopup(int tier) { QuickEquip::ShowTanksOfTier(tier); }

void ChampionshipContent::StartBountyWarChampionshipBattle(
    bool shouldShowBattleHistoryIfPlayedAllMatches) {
  ui::Sounds().PlayBattleButtonSound();
  const auto entry = App::ChampionshipManager().BountyWarChampionshipEntry();
  if (!entry) return;
  // With all matches played, the price and the readiness question are skipped, and the flag
  // decides between the ranking and a new search.
  if (App::ChampionshipManager().BountyWarPlayerMatchesCompleted())
    return GoToBattleForBountyWar(shouldShowBattleHistoryIfPlayedAllMatches);
  const int cost = entry->DoubleCost();
  // A balance equal to the cost is enough: 50 against a cost of 50 goes on to the confirmation.
  if (App::UserProfile().HardCurrency() < cost)
    return App::ShowShortage(Currency::Hard, cost, "BountyWarChampionshipBattle");
  // The rest of the chain waits for the player's confirmation. The callback takes its own copy of
  // the championship pointer, because the local entry is gone by then.
  App::Store().ConfirmPurchase(LocalizationKey("purchase.doubleBattle").GetLocalized(), cost,
                               Currency::Hard,
                               [self = Ref(this), show = shouldShowBattleHistoryIfPlayedAllMatches,
                                championship = entry->championship] {
                                 if (self) self->CombatReadinessTips(show, *championship);
                               });
}

// From time to time, asks a player who has equipped nothing from the war's store whether he wants
// to fight without it.
void ChampionshipContent::CombatReadinessTips(bool showHistory,
                                              const ChampionshipData& championship) {
  const auto info =
      championship.battleInfo.value_or(HandlerResponses::ChampionshipExtendBattleInfo());
  // One id that is not empty, in any of the five lists, counts as equipped. A list may hold empty
  // ids, so its size alone would not tell.
  const bool isEquipped = std::ranges::any_of(
      std::array{info.equipAmmo, info.equipCard, info.equipDecal, info.equipPattern,
                 info.equipDrone},
      [](const auto& ids) {
        return std::ranges::any_of(ids, [](UniqueId id) { return !id.IsEmpty(); });
      });
  if (isEquipped || !DateTimeRecorder::CanShowTime(kReadinessTip))
    return GoToBattleForBountyWar(showHistory);
  // The pause starts when the question is asked, whatever the answer. This call then ends without
  // a search, and until the pause is over the next start goes straight to battle.
  DateTimeRecorder::SaveTime(kReadinessTip, kReadinessPauseMinutes);
  App::ScreenManager()->AppendWindow(ui::Get<BountyWarBattleTipPopup>());
}

void ChampionshipContent::GoToBattleForBountyWar(bool shouldShowBattleHistoryIfPlayedAllMatches) {
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto entry = championships.BountyWarChampionshipEntry();
  if (!entry) return;
  // Tested here too, because this method is public and is also entered directly by the retry
  // below.
  if (shouldShowBattleHistoryIfPlayedAllMatches && championships.BountyWarPlayerMatchesCompleted())
    return ChampionshipBattleRankingWindow::Open(App::UserProfile().PublicId(), true, true);
  if (App::OpenJoinMatchWindow()) IDownloadMapHandler::Open(TankNetwork::GameMode::BountyWarMatch);
  // Unlike the ordinary championship, the retry passes on the choice it is given: true may show
  // the ranking again, false searches at once.
  Windows::ServerErrorWindow->SetOnStartChampionshipBattleAction([self = Ref(this)](bool show) {
    if (self) self->GoToBattleForBountyWar(show);
  });
  App::Get<StartBattleController>().FindBountyWarMatchNow(entry->Id);
}

void ChampionshipContent::OpenRewardDisplayPopup() {
  App::ScreenManager()->AppendWindow(ui::Get<ChampionshipRewardDisplayPopup>());
}

void ChampionshipContent::OpenBountyWarRewardDisplayPopup() {
  App::ScreenManager()->AppendWindow(ui::Get<BountyWarRewardDisplayPopup>());
}
