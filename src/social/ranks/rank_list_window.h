#pragma once

#include "core/definitions/def.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class RankCard;
class RankIcon;
class RanksProgressBar;

// The ladder of military ranks, as a row of cards. At most one card has its reward panel open.
class RankListWindow final : public GameScreen::Window {
 public:
  void Show() override;
  // Has the next showing open this rank's card, in place of the player's own.
  void JumpData(Def<RankData> rank) { _jumpData = std::move(rank); }
  bool InitCompleted() const { return _initCompleted; }
  // The card of the player's rank, or null while it is out of view.
  RankCard* GetCurrentRank() const;

  void RankCardClick(RankCard& card);
  void RankIconClick(RankIcon& icon);

 private:
  void Wire(Wiring& w) override;
  void OnAssembled() override;
  void OnCreated() override;
  Routine Refresh();
  void InitJumpInfo();
  int IndexOf(const Def<RankData>& rank) const;
  float GetScrollPositionFactor(int index) const;

  ui::BoundList<Def<RankData>> _rankDatas;
  Def<RankData> _jumpData;
  UniqueId _currentSelectedId;
  int _jumpIndex = 0;
  bool _initCompleted = false;

  Ref<ListView> _scroller;
  Template<RankCard> _cellView;
  Ref<RanksProgressBar> _ladder;
  Ref<SceneObject> LoadPanel;
  FIELDS_AND(GameScreen::Window, _scroller, _cellView, _ladder, LoadPanel)
};

namespace Screens {
inline const ui::ScreenKey RankWindow{
    "RankWindow", ui::Windows<RankListWindow>(), {.title = "ranks.title", .fullScreen = true}};
}
