#pragma once

#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/canvas/text/text.h"
#include "metagame/records/parties/friendly_party.h"
#include "ui/widget.h"

// An open squad of the clan, with a button that joins it, or that leads to it if it is the
// player's. Whoever cannot join reads why.
class BattleMessage final : public ui::Cell {
 public:
  using PartyPtr = std::shared_ptr<FriendlyBattleParty::Party>;

  static constexpr float kHeight = 72;

  void SetUp(const PartyPtr& party);
  const PartyPtr& PartyInfo() const { return _partyInfo; }
  void JoinPartyClicked();
  void Refresh();
  // The arrow that opens the list of squads.
  void SetStatusArrowImage(bool shown);
  void FlipArrow(bool open);

  // The player has joined it here.
  Event<> _joinedParty;
  Event<> ArrowTapped;

 private:
  void Defaults() override;
  void Wire(ui::Wiring& w) override;
  void Join();

  PartyPtr _partyInfo;

  Ref<Text> _name, _mode, _whyNot;
  Ref<Image> _flag, _rank;
  std::vector<Ref<Image>> _membersInParty;
  std::vector<Ref<SceneObject>> _membersJoinText;
  Ref<Button> _button, _ownButton, _dropdownBlock;
  Ref<SceneObject> _loading;
  Ref<Image> _dropdownArrow;
  FIELDS_AND(ui::Cell, _name, _mode, _whyNot, _flag, _rank, _membersInParty, _membersJoinText,
             _button, _ownButton, _dropdownBlock, _loading, _dropdownArrow)
};

// The clan's squads in the chat. As a strip above a room it shows one until it is opened: the
// player's own, or the newest.
class BattleInvitesPanel final : public ui::Widget {
 public:
  void ActivateDropdown();
  void SetOpen(bool open);

 private:
  void OnCreated() override;
  void OnEnabled() override { Rebuild(); }
  void Rebuild();
  void OpenJoined();

  bool _listsAll = false;  // Not a strip, but the page of the squads.
  bool _dropdownActive = false;
  std::vector<Ref<BattleMessage>> _battleItems;

  Ref<SceneObject> _messagesPanel, _messageHeader;
  Template<BattleMessage> _messageItem;
  FIELDS(_listsAll, _messagesPanel, _messageHeader, _messageItem)
};
