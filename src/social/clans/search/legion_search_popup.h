#pragma once

#include "metagame/records/clans/clan.h"
#include "platform/localization/localization_key.h"
#include "social/clans/search/clan_item.h"
#include "social/ranks/player_leaderboard_info.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class ClanCard;
class ClanLevelRules;
class PlayerLeaderboardItem;
struct PlayerClan;
namespace ui {
class ListStatus;
}

// Where a player looks for a clan: suggested clans, a search by name, and all about the one that is
// selected, with the button to join it. To open it on a certain clan:
//   ui::Get<LegionSearchPopup>()->SearchLegion(clanId);
//   App::ScreenManager()->ShowScreen(Screens::LegionSearchScreen);
class LegionSearchPopup final : public GameScreen::Window {
 public:
  enum class MembersPanelStatus { Close, Open };

  // The next showing opens on this clan.
  void SearchLegion(UniqueId clanId);
  void Show() override;
  void Dismiss() override;

  void SearchInputFieldValueChanged(const std::string& text);
  void SearchLegion();
  void ShowLegionMembers();
  void UpdateRightPanel(bool showMemberPanel);
  void JoinLegion();
  void OpenRulePopup();
  void CloseRulePopup();
  void ReportClan();
  void ShowLegionInfo(UniqueId clanId);
  // Shows the clan again after an answer. Does nothing if the player has closed the window or begun
  // a new search.
  void ShowAgain();
  void ShowClanWarBattles(UniqueId clanId);
  void OpenProfileWindow(UniqueId publicId);

  // Both are for analytics: who has opened the window, and whether the list holds suggestions.
  bool FromTutorial = false, SuggestedClans = false;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void ClanChanged();
  void OnClanUpdated();
  void ShowSuggestedClans();
  void ShowClans(std::vector<ClanInfo> clans);
  void SelectFirst();
  Routine LoadSuggestions();
  void Retry();
  Routine Search(std::string term);
  Routine LoadClan(UniqueId clanId);
  void ShowClan(const std::shared_ptr<PlayerClan>& clan);
  void ShowWaysIn(const PlayerClan& clan);
  std::string WhyClosed(const PlayerClan& clan) const;
  void Apply();
  void OnApplied(const PlayerClan& clan, bool recruit);
  void TakeBackInvitation(PlayerClan& clan);
  void AnswerInvitation(bool accept);
  void SetPanelStatus(MembersPanelStatus status);
  Routine MoveMembersPanel(bool open);

  std::optional<std::vector<ClanInfo>> _suggestedClanInfos;
  ui::BoundList<ClanInfo> _clans;
  ui::BoundList<PlayerLeaderboardInfo> _members;
  UniqueId _currentLegionId;
  std::shared_ptr<PlayerClan> _clan;
  bool _isSearching = false, _designatedLegion = false, _membersPanelMoveing = false,
       _comesBack = false;
  // Whether the player already had a clan when he opened the window. In that case he can only look
  // at other clans.
  bool _cameAsMember = true;
  MembersPanelStatus _membersPanelStatus = MembersPanelStatus::Close;
  RoutineHandle _getLegionTask, _listTask;

  Ref<InputField> _searchInput;
  Ref<Button> _searchBtn, _joinBtn, _acceptBtn, _declineBtn, _membersBtn, _reportBtn, _ruleBtn;
  Ref<SceneObject> _searchTip, _noLegionFound, _legionInfoPanel, _legionInfoLoading,
      _legionInfoBottomPanel, _membersPanel, _clanContent, _gamejoin, _joinResponsePendingMessage;
  Ref<ui::ListStatus> _searching;
  Ref<Text> _reason;
  Ref<ListView> _clanList, _memberList;
  Template<ClanItem> _clanCell;
  Template<PlayerLeaderboardItem> _memberCell;
  Ref<ClanCard> _card;
  Ref<ClanLevelRules> _rulePopup;
  float _moveMembersPanelAnimTime = 0.25f;
  LocalizationKey _closedKey = "clans.join.closed", _needLvlKey = "clans.join.level",
                  _needRankKey = "clans.join.rank", _fullKey = "clans.join.full",
                  _waitTimeKey = "clans.join.wait", _showMembersKey = "clans.showMembers",
                  _showClanKey = "clans.description";
  FIELDS_AND(GameScreen::Window, _searchInput, _searchBtn, _joinBtn, _acceptBtn, _declineBtn,
             _membersBtn, _reportBtn, _ruleBtn, _searchTip, _noLegionFound, _legionInfoPanel,
             _legionInfoLoading, _legionInfoBottomPanel, _membersPanel, _clanContent, _gamejoin,
             _joinResponsePendingMessage, _searching, _reason, _clanList, _memberList, _clanCell,
             _memberCell, _card, _rulePopup, _moveMembersPanelAnimTime, _closedKey, _needLvlKey,
             _needRankKey, _fullKey, _waitTimeKey, _showMembersKey, _showClanKey)
};

// The same window as a page of the clan's members.
inline const ui::Key<LegionSearchPopup> ClanPageSearch{"ClanPageSearch"};

namespace Screens {
inline const ui::ScreenKey LegionSearchScreen{"LegionSearchScreen",
                                              ui::Windows<LegionSearchPopup>(),
                                              {.title = "clans.find", .fullScreen = true}};
}
