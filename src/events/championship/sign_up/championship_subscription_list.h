#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "events/championship/championship_data.h"
#include "ui/widget.h"

class ChampionshipSubscriptionCellView;

// The championships of all tiers side by side. The player can join the one in the middle. If all of
// them fit on the screen, he can join the one that he has tapped last.
class ChampionshipSubscriptionScrollerController final : public ui::Widget, public IListSource {
 public:
  using ChampionshipPtr = std::shared_ptr<ChampionshipData>;
  // If fewer minutes than this are left for the sign-up, the question shows a countdown.
  static constexpr int MINUTES_TO_ALERT = 30;

  void Reload();
  void UpdateSelection();
  void SwipeLeft();
  void SwipeRight();

  void SignUpOnChampionship(const ChampionshipPtr& championship);
  void DoSignUp(const ChampionshipPtr& championship);
  void NpHasTankOfTierTip(int tier);
  void PlayerSignedUpInChampionship(UniqueId championshipId);

  int GetNumberOfCells(ListView& list) override;
  float GetCellViewSize(ListView&, int) override { return static_cast<float>(_cellSize); }
  ListCell* GetCellView(ListView& list, int dataIndex, int cellIndex) override;

 private:
  void Wire(Wiring& w) override;
  void OnStart() override;
  void OnEnabled() override;
  // Whether all championships stand side by side, and none has to be scrolled into the middle.
  bool AllFit();
  float WidthOf(int cells) const;
  void ShowPaddings();
  Routine ShowHighestTier();
  void JumpToHighestTier();
  void JumpToCell(int index, bool immediately = false);
  int GetSelectedCellIndex();
  void ReportEntry(const ChampionshipData& championship, bool success, const char* reason,
                   UniqueId bracket = {}) const;

  std::map<int, Ref<ChampionshipSubscriptionCellView>> _championshipCells;
  int _chosen = 0;

  Ref<ListView> _scroller;
  Ref<Button> _leftButton, _rightButton;
  Template<ChampionshipSubscriptionCellView> _cell;
  LocalizationKey _noTankOfTierTitleKey = "championship.noTank",
                  _noTankOfTierContentKey = "championship.noTank.text",
                  _noTankOfTierButtonKey = "championship.noTank.store";
  LocalizationKey _checkJoinTitleKey = "championship.join",
                  _checkJoinContentKey = "championship.join.text",
                  _checkJoinForGemsKey = "championship.join.gems";
  int _cellSize = 380;
  bool _dynamicPadding = true;
  FIELDS(_scroller, _leftButton, _rightButton, _cell, _noTankOfTierTitleKey,
         _noTankOfTierContentKey, _noTankOfTierButtonKey, _checkJoinTitleKey, _checkJoinContentKey,
         _checkJoinForGemsKey, _cellSize, _dynamicPadding)
};
