#pragma once

#include <vector>

#include "core/types/unique_id.h"
#include "ui/widget.h"

class TournamentItem;
class TournamentPanel;

// The level selection's row of tournaments, one for each tier. The chosen one is shown in the
// panel.
class TournamentList final : public ui::Widget {
 public:
  void RefreshItems();
  void ShowMedal() { RefreshItems(); }
  // Before the items exist, this waits for them.
  void JumpToBtnIndex(int index);
  // Chooses the lowest tournament whose medal is still to be won.
  void SetSelectTournament();
  void Select(TournamentItem& item);
  // Whether the player has won this tournament's medal.
  static bool HasMedel(const TournamentItem& item);
  const std::vector<Ref<TournamentItem>>& tournamentItemList() const { return _items; }

 private:
  void OnEnabled() override;
  void OnStart() override;
  void TournamentAction(UniqueId tournament);
  TournamentItem* ItemOf(UniqueId tournament) const;
  TournamentItem* FirstChoice() const;

  std::vector<Ref<TournamentItem>> _items;
  Ref<TournamentItem> _currentSelectedItem;
  int waitStarJumpIndex = -1;

  Template<TournamentItem> _itemTemplate;
  Ref<SceneObject> _content;
  Link<TournamentPanel> _tournamentPanel;
  Ref<ScrollView> _scroll;
  FIELDS(_scroll, _content, _itemTemplate, _tournamentPanel)
};
