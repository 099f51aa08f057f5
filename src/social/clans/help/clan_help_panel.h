/*
 * Splits the view of clan help into a panel with the reward counter and buttons, a scroller with
 * the rows, and a cell for one row. Data goes down through UpdateData and Setup, and a click goes
 * up as an id through HelpClicked, then as a full request through OnHelpClickedCallback. Of the
 * three, just the panel asks the manager to send help.
 */
#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "metagame/records/common/badges.h"
#include "platform/localization/localization_key.h"
#include "social/clans/clan_help_manager.h"
#include "ui/widget.h"
#include "ui/widgets/scrolling/bound_list.h"

class UserName;
namespace ui {
class Meter;
}

// The order matters: the values index the table of icons and texts, so a new type needs an entry
// at the same place there.
enum class HelpIconTypes { TECH, UPGRADE, CHEST };

// One request for help.
class ClanHelpCellView final : public ui::Cell {
 public:
  Event<UniqueId> HelpClicked;

  void Setup(const ClanHelpRequestData& request, bool canHelp, bool hasHelped);
  void OnClick();

 private:
  void Wire(Wiring& w) override;
  void ShowRequester(const ClanHelpRequestData::RequesterData& requester);

  // The id of the request that Setup showed last, sent with HelpClicked.
  UniqueId _request;

  Ref<Image> _ownBackground, _playerFlag, _playerRank, _helpIcon;
  Ref<SceneObject> _rankEffect, _helpedIndicator;
  Ref<UserName> _playerName;
  Ref<Text> _helpDescriptionText, _timeDecreasedText;
  Ref<ui::Meter> _helpedSlider;
  Ref<Button> _helpButton;
  LocalizationKey _timeKey = "clanHelp.timeSaved", _iWasHelpedLocalization = "clanHelp.iWasHelped";
  FIELDS_AND(ListCell, _ownBackground, _playerFlag, _playerRank, _helpIcon, _rankEffect,
             _helpedIndicator, _playerName, _helpDescriptionText, _timeDecreasedText, _helpedSlider,
             _helpButton, _timeKey, _iWasHelpedLocalization)
};

// The list of the clan's requests.
class ClanHelpScroller final : public ui::Widget {
 public:
  // The panel sets this in its OnCreated. While it is empty, a click on a cell sends no help.
  std::function<void(const ClanHelpRequestData&)> OnHelpClickedCallback;

  void UpdateData();
  void ShowNoClanHelp(bool isEmpty);

 private:
  void OnCreated() override;
  void SendHelp(UniqueId request);

  // SendHelp also searches these rows for the full request behind a clicked id.
  ui::BoundList<ClanHelpRequestData> _data;

  Ref<ListView> _scroller;
  Template<ClanHelpCellView> _cell;
  Ref<SceneObject> _noClanHelp;
  FIELDS(_scroller, _cell, _noClanHelp)
};

// What the player has earned by helping today, and the requests.
class ClanHelpPanel final : public ui::Widget {
 public:
  void HelpAll();
  void OnInfoClicked();
  void SendHelp(const ClanHelpRequestData& helpData);
  void UpdateHelpCounter();
  void UpdateButtonStatus();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void Refresh();
  // The count starts anew at midnight of the server's clock.
  void SetResetTime();

  Ref<ClanHelpScroller> helpScroller;
  Ref<Text> rewardForHelpText, refreshTimeLimitText;
  Ref<ui::Meter> sliderBar;
  // UpdateButtonStatus shows just one of helpAllButton and helpNoneButton, depending on whether a
  // request can be helped.
  Ref<Button> helpAllButton, helpNoneButton, infoButton;
  Ref<SceneObject> rewardInfoObject, limitReachedInfoObject, lockPanel, header, body;
  LocalizationKey noHelpsAvailableErrorLocalization = "clanHelp.nobodyAsks";
  FIELDS(helpScroller, rewardForHelpText, refreshTimeLimitText, sliderBar, helpAllButton,
         helpNoneButton, infoButton, rewardInfoObject, limitReachedInfoObject, lockPanel, header,
         body, noHelpsAvailableErrorLocalization)
};
