#pragma once

#include "events/championship/prizes/championship_prizes_cell.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

// One tab of the prizes: the places of an interval.
class ChampionshipTab final : public ui::Widget {
 public:
  struct RankingTntervalData {
    int Min() const { return _min; }
    int Max() const { return _max; }
    std::string ToString() const { return fmt::format("{}-{}", _min, _max); }

    int _min = 1, _max = 10;
    FIELDS(_min, _max)
  };

  Event<ChampionshipTab&> Tapped;

  const RankingTntervalData& Data() const { return _rankingTnterval; }
  void SetData(int min, int max) { _rankingTnterval = {min, max}; }
  void InitTextInfos();
  void SetSelected(bool selected);

 private:
  void Wire(Wiring& w) override;

  RankingTntervalData _rankingTnterval;
  std::vector<Ref<Text>> _texts;
  Ref<SceneObject> _on;
  FIELDS(_rankingTnterval, _texts, _on)

  void Defaults() override { _texts.resize(1); }
};

// The prizes of a championship, by place. If no championship is set, shows the one that the player
// has joined, scrolled to his place.
class ChampionshipRewardDisplayPopup final : public GameScreen::Window {
 public:
  // Sets the championship to show, until the window is closed.
  void Setup(std::shared_ptr<ChampionshipData> info) { _championshipData = std::move(info); }
  void Show() override;
  void Dismiss() override;
  void OnSelectTab(ChampionshipTab& tab);

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void RefreshData();
  void RefreshLocalPlayerPrizeInfo();
  void ScrollingScrolled();
  std::shared_ptr<ChampionshipData> Shown() const;
  // The player's place in the final; 0 elsewhere, and for another championship.
  int OwnPlace() const;

  std::shared_ptr<ChampionshipData> _championshipData;
  Ref<ChampionshipTab> _currentTab;
  ui::BoundList<int> _ranks;

  std::vector<Ref<ChampionshipTab>> _tabs;
  Ref<ListView> _scroller;
  Template<ChampionshipPrizesCell> _prizeCell;
  Ref<ChampionshipPrizesCell> _localPlayerPrizeCell;
  FIELDS_AND(GameScreen::Window, _tabs, _scroller, _prizeCell, _localPlayerPrizeCell)
};
