// What the windows of a player's profile are made of. Each part shows any player.
#pragma once

#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/world/event.h"
#include "platform/localization/localization_key.h"
#include "profile/fwd.h"
#include "ui/widget.h"

class ClanBadge;
class MedalItem;
class UserName;
namespace ui {
class Meter;
}

// Who he is: rank, name, country, level and global rank.
class ProfileFigure final : public ui::Widget {
 public:
  void Show(const User::Profile& profile);
  void ShowName(const User::Profile& profile, bool isVip, int vipLevel);
  void SetFlag(const Def<FlagData>& flagData);
  // The place in the world, or nothing from 1001 on.
  void ShowGlobalRank(const User::Profile& profile, bool plain);

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _rankBadge, _flag;
  Ref<Text> _rankName, _continent, _userLevel, _score, _globalRankText;
  Ref<UserName> _userName;
  Ref<SceneObject> _rankEffect, _vipShape, _globalRankRegion;
  Ref<ui::Meter> _levelSlider;
  LocalizationKey _levelKey = "profile.level", _maxLevelKey = "profile.maxLevel";
  LocalizationKey _globalRankKey = "profile.globalRank";
  FIELDS(_rankBadge, _flag, _rankName, _continent, _userLevel, _score, _globalRankText, _userName,
         _rankEffect, _vipShape, _globalRankRegion, _levelSlider, _levelKey, _maxLevelKey,
         _globalRankKey)
};

// The sums of all his battles.
class ProfileStatistics final : public ui::Widget {
 public:
  void Show(const User::BattleStats& stats);

 private:
  Ref<Text> _totalBattles, _totalWins, _kills, _deaths, _killsBattle, _killDeath, _accuracy,
      _distanceDriven;
  LocalizationKey _kmString = "profile.km";
  FIELDS(_totalBattles, _totalWins, _kills, _deaths, _killsBattle, _killDeath, _accuracy,
         _distanceDriven, _kmString)
};

// Five leagues, of which one may be the player's.
class LeaguesUI final : public ui::Widget {
 public:
  // Null for a group that is not the player's.
  void Show(const Def<LeagueData>& emblem, const LeagueData* own);

 private:
  Ref<Image> _displayLevel;
  Ref<SceneObject> _displayGroup, _overlay;
  FIELDS(_displayLevel, _displayGroup, _overlay)
};

class ProfileLeague final : public ui::Widget {
 public:
  static constexpr int kLeaguesOfAGroup = 5;

  // A player who has not played this week shows the first league without a score.
  void Show(const User::Profile& profile);

 private:
  void Defaults() override;

  Ref<Image> _currentLeagueSprite, _currentLeagueNumberSprite;
  Ref<Text> _leagueTitle, _leagueScore;
  std::vector<Ref<LeaguesUI>> _leaguesUI;
  FIELDS(_currentLeagueSprite, _currentLeagueNumberSprite, _leagueTitle, _leagueScore, _leaguesUI)
};

// The best medal of a kind of competition, or its shadow.
class ProfileBadge final : public ui::Widget {
 public:
  Event<> Tapped;

  // Null for none yet; `missing` is then shown as a shadow.
  void Show(const MedalData* medal, const MedalData* missing, std::string caption);
  void AllowTaps(bool allowed);

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _badge;
  Ref<SceneObject> _glow;
  Ref<Text> _caption;
  FIELDS(_badge, _glow, _caption)
};

class ProfileMedals final : public ui::Widget {
 public:
  // Taps on the badges of the player's own profile.
  Event<> ChallengeTapped, ChampionshipTapped;

  void Show(const User::Profile& profile);

 private:
  void Wire(Wiring& w) override;
  void ShowChallenge(const User::Profile& profile);
  void ShowChampionship(const User::Profile& profile);
  void ShowTournament(const User::Profile& profile);

  std::vector<Ref<MedalItem>> _medalList;

  Ref<ProfileBadge> _challenge, _championship, _tournament;
  Ref<SceneObject> _medalShelf, _medalsContent;
  Template<MedalItem> _medalTemplate;
  LocalizationKey _tierKey = "profile.medalTier", _noneKey = "profile.medalNone";
  FIELDS(_challenge, _championship, _tournament, _medalShelf, _medalsContent, _medalTemplate,
         _tierKey, _noneKey)
};

// The player's clan and his standing in it.
class ProfileClan final : public ui::Widget {
 public:
  Event<> Tapped;

  void Show(const User::Profile& profile, bool isOwn);
  void AllowTaps(bool allowed);

  // What the level in the clan is called; that of the first level for an unknown one.
  static std::string TitleOf(const User::Profile& profile);

 private:
  void Wire(Wiring& w) override;

  Ref<SceneObject> _clanPanel, _noClanPanel;
  Ref<ClanBadge> _clanBadge;
  Ref<Image> _clanLevelIcon;
  Ref<Text> _clanName, _clanWindowMembersCount, _clanWindowType, _levelInClan;
  FIELDS(_clanPanel, _noClanPanel, _clanBadge, _clanLevelIcon, _clanName, _clanWindowMembersCount,
         _clanWindowType, _levelInClan)
};
