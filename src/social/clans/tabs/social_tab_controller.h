#pragma once

#include "ui/tabs/tab_controller.h"

namespace Game::Scripts::UI::Social {

// The row of tabs over what a clan's members share. It hides what the player's clan or the server
// does not have, and marks new requests for help and unclaimed gifts.
class SocialTabController final : public Util::TabController {
 public:
  static constexpr std::string_view CLAN_KEY = "Clan", CLAN_SEARCH_KEY = "ClanSearch",
                                    CLAN_HELP = "ClanHelp", CLAN_GIFT = "ClanGifts",
                                    CLAN_RANKINGS = "ClanRankings",
                                    CLAN_ClanWarsHistoryButton = "ClanWarsHistory";

  void RawActivateTab(std::string key) override;
  // The next opening begins with the tab that is open now, or else with the first one.
  void KeepTab(bool keep) { _nextTab = keep ? ActiveTabKey() : std::string(CLAN_KEY); }
  void UpdateTabs();
  void ShowHideTab(std::string_view key, bool shown);
  void ActivateClanGiftsTab(bool shown) { ShowHideTab(CLAN_GIFT, shown); }
  void ShowClanHelpNotification();
  void SetClanGiftTabNotification();
  void TabChanged();

 private:
  void OnStart() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void SetStartingScreen();
  void OnClanHelpUpdated();

  std::string _nextTab{CLAN_KEY};
  int _canPlayAudio = 0;
  bool _isFirst = true;
};

}  // namespace Game::Scripts::UI::Social

using Game::Scripts::UI::Social::SocialTabController;
