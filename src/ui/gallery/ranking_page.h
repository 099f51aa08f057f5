#pragma once

#include "ui/kit/marks.h"
#include "ui/kit/progress_track.h"
#include "ui/kit/ranking.h"
#include "ui/window.h"

namespace Gallery {

// The model of a ranking: a podium, the season's rewards, and a list of 10,000 rows with the
// player's own pinned below it.
class RankingPage final : public GameScreen::Window, public IListSource {
 public:
  int GetNumberOfCells(ListView&) override { return 10'000; }
  float GetCellViewSize(ListView&, int) override { return ui::PlayerRow::kHeight; }
  ListCell* GetCellView(ListView& list, int dataIndex, int cellIndex) override;

 private:
  void Wire(Wiring& w) override;
  void OnStart() override;
  void Claim(int index);

  std::vector<ui::Milestone> _milestones;

  Ref<ui::TimerChip> _seasonEnd;
  Ref<ui::Podium> _podium;
  Ref<ui::ProgressTrack> _track;
  Ref<ListView> _list;
  Template<ui::PlayerRow> _row;
  Ref<ui::PlayerRow> _ownRow;
  FIELDS_AND(GameScreen::Window, _seasonEnd, _podium, _track, _list, _row, _ownRow)
};

}  // namespace Gallery
