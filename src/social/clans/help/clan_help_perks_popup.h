#pragma once

#include "platform/localization/localization_key.h"
#include "ui/window.h"

class LeagueHelpItem;

// Tells what members of a clan earn by helping each other, in each league. A player without a clan
// is told besides that he needs one, and can go and find it from here.
class ClanHelpPerksPopup final : public GameScreen::Window {
 public:
  void Show() override;
  void ShowJoinClan();

 private:
  void Wire(Wiring& w) override;
  void OnStart() override;

  std::vector<Ref<LeagueHelpItem>> _leagues;

  Ref<Button> _joinClanButton;
  Ref<Image> _leagueIcon;
  Ref<Text> _leagueText, _perksText;
  Ref<SceneObject> _noClanPanel, _leagueParent;
  Template<LeagueHelpItem> _leagueRow;
  FIELDS_AND(GameScreen::Window, _joinClanButton, _leagueIcon, _leagueText, _perksText,
             _noClanPanel, _leagueParent, _leagueRow)
};

// Stands in the place of the button that asks for help, once the player has asked. It shows how
// many clan mates have helped.
class ButtonHelpRequested final : public ui::Widget {
 public:
  void SetSubtitle(int current, int max);

 private:
  Ref<Text> _subtitle;
  LocalizationKey _subtitleLocalization = "clanHelp.helps";
  FIELDS(_subtitle, _subtitleLocalization)
};
