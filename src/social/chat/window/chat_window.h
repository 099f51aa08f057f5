#pragma once

#include "social/chat/messages_controller.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class BattleInvitesPanel;
class ChatClanMemberStatus;
class ClanWarChatPanel;
class MessageItem;
class TeamRecruitMessageItem;

namespace ui {
class ListStatus;
class RedDot;
}  // namespace ui
namespace ZRV::Modules::Mentions {
class ZRVMentionsInputField;
}

// Tells for how long the server has banned the player from the chat.
class ChatBanBlockPanel final : public ui::Widget {
 public:
  void UpdateRemaningTime(TimeSpan left);

 private:
  Ref<Text> _bannedEndTimeText;
  LocalizationKey _termBan = "chat.banned", _foreverBan = "chat.bannedForever";
  FIELDS(_bannedEndTimeText, _termBan, _foreverBan)
};

// The rules of the chat, above the first messages that a player ever sees here.
class ChatTermsCell final : public ui::Cell {
 public:
  static constexpr float kHeight = 250;

  Event<> Accepted;

 private:
  void Wire(ui::Wiring& w) override;

  Ref<Button> _acceptButton;
  FIELDS_AND(ui::Cell, _acceptButton)
};

// A day between the messages.
class ChatDateLine final : public ui::Cell {
 public:
  static constexpr float kHeight = 36;

  void Setup(DateTime day);

 private:
  Ref<Text> _date;
  FIELDS_AND(ui::Cell, _date)
};

// The chat of the garage. `MessagesController` has the rooms that it shows, but for the clan war's,
// which `ClanWarChat` has.
class ChatWindow final : public GameScreen::Window {
 public:
  void Show() override;
  void Dismiss() override;

  // The tabs.
  void SetGlobalActive() { OpenTab(ChatState::GLOBAL); }
  void SetRegionActive() { OpenTab(ChatState::LOCAL); }
  void SetClanActive() { OpenTab(ChatState::CLAN); }
  void SetFriendlyBattleActive() { OpenTab(ChatState::FRIENDLY_BATTLE); }
  void SetClanWarActive() { OpenTab(ChatState::CLAN_WAR); }
  // Switches between the world's room and the room of the player's language.
  void ToggleRegionWorldChat();

  void SendMessage();
  void ScrollToBottomLinear();
  void ScrollToTop();
  void UpdateScroller();  // Fills the visible rows anew.
  void AcceptTermsOfService();
  void OpenProfileWindow(UniqueId publicId, const std::string& text);
  void OpenReportWindow(UniqueId publicId, const std::string& text);
  // Accepts an application to the clan.
  void AcceptApplication(MessageItem& application);
  void DeclineApplication(MessageItem& application);

  // These open other screens (navigation.cpp).
  void ShowLevelSelectionScreen();
  void CreateSquad();
  void ShowLegionModeSelectPopup();
  void ShowSocialScreen();
  void OpenRulePopup();
  void CloseRulePopup();
  void OpenFacebookPlatform();
  void OpenDiscordPlatform();
  // If the points shop is open below the chat, its effects show again.
  void CheckIntegralShopWindowEffect();

 private:
  struct Row {
    enum Kind { Terms, Day, Messages, Notice, Team } kind;
    MessagesController::MessageGroup group;
    DateTime day;
  };

  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  void OpenTab(ChatState::Type tab);
  void ShowTab(ChatState::Type tab);
  void BindRows();
  std::vector<Row> RowsOf(const MessagesController::Room& room) const;
  void Reload(bool toEnd);
  void OnScroll();
  void EndFirstInteraction();
  void ShowPanels();
  void ShowBadges();
  void UpdateBan();
  void OnShowLegionModeSelectPopup();
  void SuggestNames();

  struct TabParts {
    Ref<Button> button;
    Ref<SceneObject> on;
    Ref<ui::RedDot> unread;
    FIELDS(button, on, unread)
  };
  struct Suggestion {
    Ref<Button> button;
    Ref<Text> name;
    FIELDS(button, name)
  };

  ui::BoundList<Row> _rows;
  bool _firstInteraction = false, _autoScroll = true;
  bool _listDue = false, _panelsDue = false, _wasConnected = false;
  float _listHeight = 0;

  std::vector<TabParts> _tabs;  // World, regional, clan, squads, clan war.
  std::vector<Suggestion> _suggestions;
  Ref<ListView> _list;
  Template<MessageItem> _messageItem;
  Template<ChatClanMemberStatus> _clanWarsMessage;
  Template<TeamRecruitMessageItem> _teamRecruitItem;
  Template<ChatTermsCell> _termsOfService;
  Template<ChatDateLine> _dateLine;
  Ref<ui::ListStatus> _status;
  Ref<SceneObject> _reconnectingPanel, _chatLockedPanel, _noClanPanel, _createPartyPanel,
      _loadingProfilePanel, _inputFieldPanel, _chatRulesOfService, _suggestionsPanel;
  Ref<Text> _reconnectingText, _lockedText, _noClanText;
  Ref<ChatBanBlockPanel> _bannedPanel;
  // The strip above the clan's room; and what the tab of the squads shows.
  Ref<BattleInvitesPanel> _squadsPanel, _allSquads;
  Ref<SceneObject> _squadsRoom, _noSquadsPanel, _ownSquadPanel;
  Ref<ClanWarChatPanel> _clanWarPanel;
  Ref<Button> _unreadMessagesButton, _sendButton, _regionButton, _rulesButton, _createSquadButton,
      _firstSquadButton, _ownSquadButton, _joinClanButton, _closeRulesButton, _facebookButton,
      _discordButton;
  Ref<Text> _unreadMessages, _regionLabel;
  Ref<ZRV::Modules::Mentions::ZRVMentionsInputField> _inputField;
  FIELDS_AND(GameScreen::Window, _tabs, _suggestions, _suggestionsPanel, _list, _messageItem,
             _clanWarsMessage, _teamRecruitItem, _termsOfService, _dateLine, _status,
             _reconnectingPanel, _chatLockedPanel, _noClanPanel, _createPartyPanel,
             _loadingProfilePanel, _inputFieldPanel, _chatRulesOfService, _reconnectingText,
             _lockedText, _noClanText, _bannedPanel, _squadsPanel, _allSquads, _squadsRoom,
             _noSquadsPanel, _ownSquadPanel, _clanWarPanel, _unreadMessagesButton, _sendButton,
             _regionButton, _rulesButton, _createSquadButton, _firstSquadButton, _ownSquadButton,
             _joinClanButton, _closeRulesButton, _facebookButton, _discordButton, _unreadMessages,
             _regionLabel, _inputField)
};
