#pragma once

#include "ui/widget.h"

class ChampionshipData;
class ChampionshipPrizesScrollerControler;
class ChampionshipRankingScrollerController;
namespace Game::Scripts::Util {
class TabController;
}

// The page of a championship that the player takes part in: its ranking, its prizes and its rules.
// It also starts the battles of the championship and of the bounty war.
class ChampionshipContent final : public ui::Widget {
 public:
  enum class ChampionshipContentPanel { Ranking, Prizes, Rules };

  void Setup();
  void SelectRanking() { SelectPanel(ChampionshipContentPanel::Ranking); }
  void SelectPrizes() { SelectPanel(ChampionshipContentPanel::Prizes); }
  void SelectRules() { SelectPanel(ChampionshipContentPanel::Rules); }

  // These check the player's equipment, and then search for a battle. If all matches have been
  // played, `true` first shows them and offers a retry, and `false` starts the retry at once.
  void StartChampionshipBattle(bool shouldShowBattleHistoryIfPlayedAllMatches);
  void StartBountyWarChampionshipBattle(bool shouldShowBattleHistoryIfPlayedAllMatches);
  // Skips the question whether the player is ready.
  void GoToBattleForBountyWar(bool shouldShowBattleHistoryIfPlayedAllMatches);
  void ShowQuickTankPopup(int tier);

  // These show the prizes of the selected championship.
  void OpenRewardDisplayPopup();
  void OpenBountyWarRewardDisplayPopup();

 private:
  void Wire(Wiring& w) override;
  void OnStart() override;
  void OnEnabled() override;
  void SelectPanel(ChampionshipContentPanel panel);
  void ShowPanel(const std::string& key);
  void SetupRules();
  void CombatReadinessTips(bool showHistory, const ChampionshipData& championship);

  ChampionshipContentPanel _currentPanel = ChampionshipContentPanel::Ranking;

  Ref<Game::Scripts::Util::TabController> _tabs;
  Ref<ChampionshipRankingScrollerController> _rankingHolder;
  Ref<ChampionshipPrizesScrollerControler> _prizesHolder;
  Ref<SceneObject> _rulesHolder, _battleRoyaleRulesHolder;
  Ref<Text> _rulesText, _battleRoyaleRulesText;
  LocalizationKey _unavailableTip = "championship.cardTooHigh";
  FIELDS(_tabs, _rankingHolder, _prizesHolder, _rulesHolder, _battleRoyaleRulesHolder, _rulesText,
         _battleRoyaleRulesText, _unavailableTip)
};
