#pragma once

#include <vector>

#include "ui/screens/keys.h"
#include "ui/window.h"

class SocialStoreWindow;
struct PlayerLeaderboardInfo;

// The tabs of the clan's page. One whose name continues that of another is a page inside it, and
// so is `LegionSearch` inside `Members`.
enum class SocialTab {
  FrontPage,
  FrontPageRanking,
  FrontPageEdit,
  Members,
  LegionSearch,
  Construction,
  Store,
  StoreRecord,
  StoreRanking,
  Campaign,
  CampaignSupremacy,
  CampaignParticipation,
  CampaignDetails,
  CampaignArchives,
  Mission,
  Accelerate
};

// The clan's page. A player without a clan is offered to join or to create one.
class SocialWindow final : public GameScreen::Window {
 public:
  // Whether the page can be opened. Every entry to it stays hidden while this is false.
  static bool IsAvailable();
  // True when anything in the clan waits for the player.
  static bool HasAlert();
  static bool HasHelpRequests();

  // Shows the clan as it is known, and asks the server for fresh data.
  void ShowClan();
  bool ClanRefreshing() const;
  SocialStoreWindow* StoreWindow() const;
  // The rows of the member list; null until the clan has been shown.
  const std::vector<PlayerLeaderboardInfo>* ClanMemeberInfos() const;
  // These redraw the members, the log, the shared gift packs and the store's red dots.
  void SetUpClanMembersLists();
  void ReloadLogs();
  void ReloadPacks();
  void RefreshStoreAlert();

  SocialTab CurrTab() const;
  void SetActiveTab(SocialTab tab);
  // Each switches to its tab with a sound.
  void ShowFrontPage();
  void ShowFrontPageRanking();
  void ShowFrontPageEdit();
  void ShowMembers();
  void ShowLegionSearch();
  void ShowConstruction();
  void ShowStoreRecord();
  void ShowStoreRanking();
  void ShowCampaign();
  void ShowCampaignSupremacy();
  void ShowCampaignParticipation();
  void ShowCampaignDetails();
  void ShowCampaignArchives();
  void ShowAccelerate();
  // The same, but before the store or the missions have started they only say "coming soon".
  void ShowStore();
  void ShowMission();
  // Searches for this clan.
  void ShowLegionSearch(UniqueId clanId);
  // Goes from an inner page back to its tab. False when none is open, so the screen may be left.
  bool SocialCheckBack();

  // Points at the missions' tab for five seconds.
  void ActiveMissionHandPanel(bool show);
  void OpenSocialDescription();
  // The popup that explains the clan's levels, and its button.
  void OpenRulePopup();
  void CloseRulePopup();
  Button* RuleBtn() const;
  // Says "coming soon".
  void ShowCloseTip();
  void CreateLegion();
  void OpenLegionSearchPopup();
  void OpenClanRankingListScreen();
  void OpenClanWarScreen();

  void LeaveClan();
  void KickPlayer(UniqueId publicId);
  void PromotePlayer(UniqueId publicId);
  void DemotePlayer(UniqueId publicId);
  void InvitePlayer(UniqueId publicId);
  void OpenProfileWindow(UniqueId publicId);

  // The tutorial sets this when it opens the page.
  bool FromTutorial = false;
};

namespace Screens {
inline const ui::ScreenKey Social{"Social", ui::Windows<SocialWindow>()};
}
