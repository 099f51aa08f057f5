#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "metagame/records/clans/clan_rankings.h"
#include "ui/widget.h"

class UserName;

// A member in a ranking of the clan, with his score now, in the last periods and all in all.
class ClanRankingCell final : public ui::Cell {
 public:
  Event<UniqueId> EventItemClicked;

  // The places count from 1. `isButton` is false where a tap does nothing.
  void Setup(int rank, const HandlerResponses::ClanRankingEntry& entry, bool isButton = true);
  UniqueId PublicId() const { return _publicId; }
  void ItemClick();

 private:
  void Wire(Wiring& w) override;

  UniqueId _publicId;

  Ref<Text> _rank, _currentScore, _lastScore, _allTimeScore;
  Ref<Image> _flag, _bg, _medal, _rankImage;
  Ref<UserName> _playerName;
  Ref<SceneObject> _border, _rankEffect;
  FIELDS_AND(ListCell, _rank, _currentScore, _lastScore, _allTimeScore, _flag, _bg, _medal,
             _rankImage, _playerName, _border, _rankEffect)
};
