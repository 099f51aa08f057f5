#pragma once

#include "ui/tabs/tab_object.h"
#include "ui/window.h"

class ClanHelpPanel;
class LeagueHelpItem;

// The help between the clan's members, a tab of the clan's page: their requests, and behind the
// info button what each league pays for helping.
class LegionHelpWindow final : public GameScreen::Window {
 public:
  static constexpr std::string_view CLAN_HELP = "ClanHelp";

  void Show() override;
  static bool HasHelpRequests();

  void SetNotificationState(bool state, std::string_view key);
  // The tab of the requests, if it is active.
  TabObject* ClanTabIsActive() const;
  void TabClick(const std::string& key);
  void NoNewHelpRequests();
  void HasNewHelpRequests();
  void ClanUpdated();
  void UpdateLeagueInfo();

  void OpenHelpInfoPanel();
  void CloseHelpInfoPanel();
  bool isHelpPanel() const;

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;

  std::vector<Ref<LeagueHelpItem>> _cellList;

  Ref<ClanHelpPanel> _clanHelpPanel;
  Ref<SceneObject> _clanHelpInfoPanel, _cellParent;
  std::vector<Ref<TabObject>> _tabObjects;
  Ref<Text> _leagueText;
  Ref<Image> _leagueIcon;
  Template<LeagueHelpItem> _cellView;
  Ref<Button> _infoBtn, _closeInfoBtn;
  FIELDS_AND(GameScreen::Window, _clanHelpPanel, _clanHelpInfoPanel, _cellParent, _tabObjects,
             _leagueText, _leagueIcon, _cellView, _infoBtn, _closeInfoBtn)
};
