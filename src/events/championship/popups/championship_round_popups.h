// What the player is told once about each championship: he is in the final, or he is out.
#pragma once

#include "events/championship/championship_data.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

// Call Setup each time before the popup is used, because the button's target depends on the entry
// passed there.
class ChampionshipFinalRoundPopup final : public GameScreen::Window {
 public:
  void Setup(const ChampionshipEntryData& data);

 private:
  void Wire(Wiring& w) override;
  void OnDisabled() override;
  void GoToFinals();

  // Copied from the entry in Setup, since the entry itself is not kept. It chooses between the
  // bounty war and the championship when the player goes to the final.
  bool _isBountyWar = false;

  Ref<Text> _championshipName, _rankText;
  Ref<Image> _championshipBadge;
  Ref<SceneObject> _canvasDecoration;
  FIELDS_AND(GameScreen::Window, _championshipName, _rankText, _championshipBadge,
             _canvasDecoration)
};

class ChampionshipDisqualifiedPopup final : public GameScreen::Window {
 public:
  void Setup(const ChampionshipEntryData& data);

 private:
  void Wire(Wiring& w) override;

  Ref<Text> _championshipRank;
  FIELDS_AND(GameScreen::Window, _championshipRank)
};

// Bounty wars reuse both classes under keys of their own, so their popups are fetched by key and
// not by type.
inline const ui::Key<ChampionshipFinalRoundPopup> BountyWarFinalRoundPopup{
    "BountyWarFinalRoundPopup"};
inline const ui::Key<ChampionshipDisqualifiedPopup> BountyWarDisqualifiedPopup{
    "BountyWarDisqualifiedPopup"};
