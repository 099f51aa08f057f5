#pragma once

#include <map>
#include <optional>
#include <vector>

#include "data/clans/player_clan_data.h"
#include "engine/canvas/scrolling/list_view.h"
#include "platform/localization/localization_key.h"
#include "social/ranks/player_leaderboard_info.h"
#include "ui/screens/back_key.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class ClanCard;
class ClanLevelRules;
class PlayerLeaderboardItem;
class SocialMessagePanel;
class SocialPackItemCell;
class SocialStoreWindow;
struct ClanPageOptions;
namespace HandlerResponses {
struct ChestRewards;
}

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

// The clan's page. A player without a clan is offered to join or to create one. The front page and
// the members are its own; all other tabs are declared with `ClanPage` (page/clan_pages.h).
class SocialWindow final : public GameScreen::Window, public GameScreen::IBackKeyHandler {
 public:
  using ClanPackBox = HandlerResponses::Clans::ClanPackBox;
  using ChestRewardList = std::vector<HandlerResponses::ChestRewards>;

  static bool IsAvailable() { return true; }
  // The tab in which this one is a page; none for a tab of the top row.
  static std::optional<SocialTab> ParentOf(SocialTab tab);
  // True when anything in the clan waits for the player.
  static bool HasAlert();
  static bool HasHelpRequests();

  void Show() override;
  void Dismiss() override;
  void OnBackKey() override;

  // Shows the clan as it is known, and asks the server for fresh data.
  void ShowClan();
  bool ClanRefreshing() const { return _clanRefreshing; }
  SocialStoreWindow* StoreWindow() const;
  // The rows of the member list; null until the clan has been shown.
  const std::vector<PlayerLeaderboardInfo>* ClanMemeberInfos() const;
  // These redraw the members, the log, the shared gift packs and the red dots.
  void SetUpClanMembersLists();
  void ReloadLogs();
  void ReloadPacks();
  void RefreshAlert();

  SocialTab CurrTab() const { return _currTab; }
  void SetCurrTab(SocialTab tab) { _currTab = tab; }
  void SetActiveTab(SocialTab tab);
  // Each switches to its tab with a sound.
  void ShowFrontPage() { OpenTab(SocialTab::FrontPage); }
  void ShowFrontPageRanking() { OpenTab(SocialTab::FrontPageRanking); }
  void ShowFrontPageEdit() { OpenTab(SocialTab::FrontPageEdit); }
  void ShowMembers() { OpenTab(SocialTab::Members); }
  void ShowLegionSearch() { OpenTab(SocialTab::LegionSearch); }
  void ShowConstruction() { OpenTab(SocialTab::Construction); }
  void ShowStoreRecord() { OpenTab(SocialTab::StoreRecord); }
  void ShowStoreRanking() { OpenTab(SocialTab::StoreRanking); }
  void ShowCampaign() { OpenTab(SocialTab::Campaign); }
  void ShowCampaignSupremacy() { OpenTab(SocialTab::CampaignSupremacy); }
  void ShowCampaignParticipation() { OpenTab(SocialTab::CampaignParticipation); }
  void ShowCampaignDetails() { OpenTab(SocialTab::CampaignDetails); }
  void ShowCampaignArchives() { OpenTab(SocialTab::CampaignArchives); }
  void ShowAccelerate() { OpenTab(SocialTab::Accelerate); }
  // The same, but before the store or the missions have started they only say "coming soon".
  void ShowStore();
  void ShowMission();
  // Searches for this clan.
  void ShowLegionSearch(UniqueId clanId);
  // Goes from an inner page back to its tab. False when none is open, so the screen may be left.
  bool SocialCheckBack();

  // Points at the missions' tab for five seconds.
  void ActiveMissionHandPanel(bool show);
  void HideMissionHandPanel() { ActiveMissionHandPanel(false); }
  void OpenSocialDescription();
  // The popup that explains the clan's levels, and its button.
  void OpenRulePopup();
  void CloseRulePopup();
  Button* RuleBtn() const { return _ruleBtn.Get(); }
  // Says "coming soon".
  void ShowCloseTip();
  void CreateLegion();
  void OpenLegionSearchPopup();
  void OpenClanRankingListScreen();
  void OpenClanWarScreen();

  // Asks the player before he leaves the clan.
  void LeaveClan();
  void KickPlayer(UniqueId publicId);
  void PromotePlayer(UniqueId publicId);
  void DemotePlayer(UniqueId publicId);
  void InvitePlayer(UniqueId publicId);
  void OpenProfileWindow(UniqueId publicId);

  // The tutorial sets this when it opens the page.
  bool FromTutorial = false;

 private:
  struct TabButton {
    Ref<Button> button;
    Ref<SceneObject> on, alert;
    FIELDS(button, on, alert)
  };

  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;
  void OnFrame() override;

  // False for a clan that is still being loaded.
  bool KnowsClan() const;
  void OpenTab(SocialTab tab);
  void SwitchPage(const ClanPageOptions* page);
  void OnClanUpdated();
  void ShowClanWindow();
  void ShowOwnClan(const std::shared_ptr<PlayerClan>& clan);
  void ShowNoClan();

  // The front page (page/front_page.cpp).
  void OnFrontPageCreated();
  void InitLogsCells();
  void ReceiveItem(SocialPackItemCell& cell);
  void OnClaimPackBoxFinished(UniqueId kind, const ChestRewardList* rewards, bool succeeded,
                              int state);

  // The members (page/members_page.cpp).
  void OnMembersCreated();
  void ConfirmLeaveClan();
  Routine LeaveClanTask();
  void Manage(UniqueId publicId, std::function<TaskPtr<bool>(UniqueId clan, UniqueId player)> ask);

  SocialTab _currTab = SocialTab::FrontPage;
  const ClanPageOptions* _currPage = nullptr;
  Ref<GameScreen::Window> _subWindow;
  std::shared_ptr<PlayerClan> _clan;
  std::optional<std::vector<PlayerLeaderboardInfo>> _memberInfos;
  bool _clanRefreshing = false, _awaitsClan = false, _leaving = false;
  std::vector<Ref<Text>> _logs;
  std::map<UniqueId, Ref<SocialPackItemCell>> _processingItems;
  ui::BoundList<ClanPackBox> _packs;
  ui::BoundList<PlayerLeaderboardInfo> _members;

  std::vector<TabButton> _tabs;
  Ref<SceneObject> _tabRow, _clanPanel, _noClanPanel, _frontPagePanel, _membersPanel, _pages;
  Ref<SceneObject> _missionHand, _loading;
  Ref<ClanLevelRules> _rulePopup;

  Ref<ClanCard> _card;
  Ref<Button> _editBtn, _rankingBtn, _ruleBtn;
  Ref<SceneObject> _logParent, _noPacks, _giftAlert;
  Template<Text> _logLine;
  Ref<ListView> _packList;
  Template<SocialPackItemCell> _packCell;
  Ref<SocialMessagePanel> _messagePanel;

  Ref<ListView> _memberList;
  Template<PlayerLeaderboardItem> _memberCell;
  Ref<Button> _searchBtn, _leaveBtn;

  Ref<Button> _joinBtn, _createBtn;
  Ref<SceneObject> _joinLocked, _createLocked, _joinTips;
  Ref<Text> _joinLevel, _createLevel, _joinTipsText;

  LocalizationKey _leaveTitleKey = "clans.leave", _leaveMessageKey = "clans.leaveQuestion",
                  _levelToCreateClanString = "clans.levelToCreate",
                  _levelToJoinClanString = "clans.levelToJoin",
                  _comingSoonTipKey = "clans.comingSoon", _coomingSoonKey = "clans.comingSoon",
                  _joinTipsKey = "clans.joinReward";
  FIELDS_AND(GameScreen::Window, _tabs, _tabRow, _clanPanel, _noClanPanel, _frontPagePanel,
             _membersPanel, _pages, _missionHand, _loading, _rulePopup, _card, _editBtn,
             _rankingBtn, _ruleBtn, _logParent, _noPacks, _giftAlert, _logLine, _packList,
             _packCell, _messagePanel, _memberList, _memberCell, _searchBtn, _leaveBtn, _joinBtn,
             _createBtn, _joinLocked, _createLocked, _joinTips, _joinLevel, _createLevel,
             _joinTipsText, _leaveTitleKey, _leaveMessageKey, _levelToCreateClanString,
             _levelToJoinClanString, _comingSoonTipKey, _coomingSoonKey, _joinTipsKey)
};

namespace Screens {
inline const ui::ScreenKey Social{
    "Social",
    ui::Windows<SocialWindow>(),
    {.title = "clans.title", .hasRuleIcon = true, .fullScreen = true}};
}
