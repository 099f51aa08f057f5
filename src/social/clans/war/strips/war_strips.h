// The three strips below the garage's top bar, of which it shows one at the most (see
// clan_war_strips.h). Each leads to what it tells of.
#pragma once

#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class ClanBadge;
class ClanWarBar;

// The running war, or the result of the last one.
class ClanWarTopBarController final : public ui::Widget {
 public:
  static bool Enabled();
  // The own clan's share of the score; 0 without a war.
  static float GetWarPercentageResult();

  void Setup();
  void UpdateStatusBar(float greenPercent);

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override { Setup(); }
  void ShowTimeOrResult();

  Ref<Text> _ownName, _opponentName, _clanScore, _opponentScore, _clanMedals, _opponentMedals,
      _remainingTime;
  Ref<SceneObject> _clanLeads, _opponentLeads, _warEnding, _victory, _defeat, _draw;
  Ref<ClanBadge> _ownBadge, _opponentBadge;
  Ref<ClanWarBar> _bar;
  bool _showScores = true;
  FIELDS(_ownName, _opponentName, _clanScore, _opponentScore, _clanMedals, _opponentMedals,
         _remainingTime, _clanLeads, _opponentLeads, _warEnding, _victory, _defeat, _draw,
         _ownBadge, _opponentBadge, _bar, _showScores)
};

// The time until the next war, for which the clan can sign up, and how the last one has ended.
class ClanWarJoinTopBarController final : public ui::Widget {
 public:
  static bool Enabled();

  void Setup();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override { Setup(); }

  Ref<ClanBadge> _ownBadge;
  Ref<Text> _ownName, _startingTime;
  Ref<SceneObject> _startingTimeIcon, _notJoined, _lastWar, _victory, _defeat, _draw;
  FIELDS(_ownBadge, _ownName, _startingTime, _startingTimeIcon, _notJoined, _lastWar, _victory,
         _defeat, _draw)
};

// Chests from the war wait for the player.
class ClanWarRewardsTopBarController final : public ui::Widget {
 public:
  static bool Enabled();

  void Setup();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override { Setup(); }

  Ref<SceneObject> _victory, _defeat;
  FIELDS(_victory, _defeat)
};
