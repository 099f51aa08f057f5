#pragma once

#include <string>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/math/color.h"
#include "engine/storage/asset.h"
#include "ui/widget.h"

class UserName;

// What all lines of scoreboards and results share: place, insignia, name and numbers. A row keeps
// what it shows until it is filled again. Its first child is all that shows of it.
class PlayerRow : public ui::Widget {
 public:
  Text& RankText() const;
  Text& ScoreText() const;
  ::UserName& UserName() const;
  // The numbers that it shows; 0 for a dash.
  int Kills() const;
  int Deaths() const;

  void SetVipinfor(bool isVip, int vipLevel);
  void SetBountyDoubleKillsIcon(bool isShow);
  void SetTextColor(Color color);
  // Shows dashes: the row belongs to no player.
  virtual void SetEmpty();

  // In the results the rows come and go one by one.
  void WaitForEntrance() { Object().Child(0).SetActive(false); }
  void Enter();
  void Leave();

 protected:
  static constexpr std::string_view kEmptySign = "-";

  void Wire(Wiring& w) override;
  void ShowInsignia(const Def<FlagData>& flag, const Def<RankData>& rank);
  void ShowNumbers(int score, int kills, int deaths);
  // Shows the clan after the player's name. If there is little room, the clan's name is shortened.
  void ShowClan(std::string text);
  void ShowSideBar(Color color);
  // From rank `from` on, the name is golden and the icon glows. Returns false below that rank.
  bool ShowHighRank(int from);
  // Gold, silver and bronze for the places 1 to 3; any other is plain.
  void ShowPlaceColors(int rank);
  // Shows the bounty war's backgrounds; false for a place that has none.
  bool ShowTop3(int rank, bool isLocalPlayer, bool isRevenge);

  // The number of the rank that is shown, from 1.
  int _rankNumber = 0;
  Ref<Text> _rank, _clanName, _score, _kills, _deaths, _vipLevel;
  Ref<::UserName> _userName;
  Ref<Image> _backgroundImage, _top3Bg, _teamSideBar, _flag, _rankImage, _rankEffect, _revenge;
  Ref<Image> _integralIcon, _bountyDoubleIcon;
  Ref<SceneObject> _vipContent;

 private:
  FIELDS(_rank, _clanName, _score, _kills, _deaths, _vipLevel, _userName, _backgroundImage, _top3Bg,
         _teamSideBar, _flag, _rankImage, _rankEffect, _revenge, _integralIcon, _bountyDoubleIcon,
         _vipContent, _rankNumber)
};
