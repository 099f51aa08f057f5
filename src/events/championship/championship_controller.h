#pragma once

#include "app/managers.h"
#include "engine/json/json.h"
#include "events/championship/championship_manager.h"

// Lives with the garage. It keeps the player's entries fresh, and brings the popups of the
// championship and the bounty war.
class ChampionshipController final : public Component {
 public:
  // The section "Championships" of the remote configuration.
  struct Config {
    bool AutoShowSubscription = true;
    FIELDS(AutoShowSubscription)
  };
  static Config GetConfig();

  // The player's final place, with the prize that he can collect.
  static void OpenFinalRanking(ChampionshipManager::Kind kind);

  void OnGarageHomeShown();
  void JoinChampionship();
  void LeaveChampionship();
  // Whether the player's final results can be seen.
  bool EndChampionship() const { return HasEnded(Kind::Championship); }
  bool EndBountyWar() const { return HasEnded(Kind::BountyWar); }

 private:
  using Kind = ChampionshipManager::Kind;

  void OnCreated() override;
  void OnStart() override;
  void OnDestroyed() override;
  Routine FollowList();
  void AwaitNextStage();
  void RefreshedChampionship();
  void RefreshedRanking();
  void RefreshEntry();
  void ChampionshipUpdated(const Json& message);
  void WebPayUpdated();
  void ShowFinalRoundPopupFirstTime(Kind kind);
  void ShowFinalRankingPopup();
  void ShowBountyWarFinalRankingPopup();
  bool HasEnded(Kind kind) const;

  bool _finalRankingShown = false, _bountyWarFinalRankingShown = false;
};
