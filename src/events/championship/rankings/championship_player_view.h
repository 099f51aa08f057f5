#pragma once

#include "metagame/records/competition/rankings.h"
#include "ui/widget.h"

class UserName;

// A player as every championship's list and card shows him: his place, flag, rank, name and clan.
class ChampionshipPlayerView final : public ui::Widget {
 public:
  // A missing card leaves dashes. The place 0 or `kUnranked` shows a dash.
  void Setup(const HandlerResponses::PlayerInfoInRank* info, int place);
  void ShowPlace(int place);

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _rankIcon, _countryFlag, _rank;
  Ref<SceneObject> _rankEffect;
  Ref<Text> _playerPlacement, _clanName;
  Ref<UserName> _name;
  int _firstGlowingRank = 18;  // In the rows of a list.
  FIELDS(_rankIcon, _countryFlag, _rank, _rankEffect, _playerPlacement, _clanName, _name,
         _firstGlowingRank)
};
