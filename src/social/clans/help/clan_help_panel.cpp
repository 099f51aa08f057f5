/*
 * Draws the clan's requests for help and the player's reward for helping, both from
 * ClanHelpManager. A click passes from the cell, which sends an id, to the scroller, which finds
 * the row for it, and on to the panel, which asks the manager to send the help. The manager's
 * events bring changes back: the scroller replaces its rows, and the panel updates its counter and
 * buttons.
 */
#include "social/clans/help/clan_help_panel.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/session.h"
#include "core/text/format.h"
#include "core/text/time_texts.h"
#include "data/progress/flag_data.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/clans/help/clan_help_perks_popup.h"
#include "social/ranks/rank_ladder.h"
#include "ui/garage_audio.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"
#include "ui/texts/player_text.h"
#include "ui/texts/user_name.h"
#include "ui/theme.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanHelpCellView);
REGISTER_COMPONENT(ClanHelpScroller);
REGISTER_COMPONENT(ClanHelpPanel);

namespace {

struct HelpLook {
  std::string_view icon;
  LocalizationKey description;
};

// An item type other than upgrade or chest counts as TECH.
HelpIconTypes HelpTypeOf(const ClanHelpRequestData& request) {
  return request.ItemType() == ClanHelpManager::ITEM_TYPE_UPGRADE ? HelpIconTypes::UPGRADE
         : request.ItemType() == ClanHelpManager::ITEM_TYPE_CHEST ? HelpIconTypes::CHEST
                                                                  : HelpIconTypes::TECH;
}

const HelpLook& LookOf(HelpIconTypes type) {
  // The entries stand in the order of HelpIconTypes, because the enum value is the index: UPGRADE
  // is 1 and gives the wrench.
  static const HelpLook kLooks[] = {
      {"tech", "clanHelp.tech"}, {"wrench", "clanHelp.upgrade"}, {"chest", "clanHelp.chest"}};
  return kLooks[std::to_underlying(type)];
}

}  // namespace

void ClanHelpCellView::Wire(Wiring& w) { w.Click(_helpButton, &ClanHelpCellView::OnClick); }

void ClanHelpCellView::OnClick() {
  ui::Sounds().PlayBattleButtonSound();
  HelpClicked.Raise(_request);
}

void ClanHelpCellView::Setup(const ClanHelpRequestData& request, bool canHelp, bool hasHelped) {
  const bool myCell = request.IsMyRequest();
  const HelpLook& look = LookOf(HelpTypeOf(request));
  _request = request.Id();
  _ownBackground->SetActive(myCell);
  _helpIcon->SetSprite(ui::Theme::Icon(look.icon));
  _helpDescriptionText->SetText(look.description.GetLocalized());
  _helpedSlider->Show(request.HelpsReceived(), request.HelpsMax());
  // The same saved time is worded differently on the player's own request.
  _timeDecreasedText->SetText(
      (myCell ? _iWasHelpedLocalization : _timeKey)
          .GetLocalized(Utils::FormatTimeSpanShorter(request.TimeReduced())));
  _helpButton->SetActive(canHelp);
  _helpedIndicator->SetActive(hasHelped);
  ShowRequester(request.RequesterInfo());
}

void ClanHelpCellView::ShowRequester(const ClanHelpRequestData::RequesterData& requester) {
  // Escaping makes tags in a player's name appear as text instead of changing the label.
  _playerName->Setup(Utils::EscapeTags(requester.name), requester.vipInfo);
  const Def<FlagData> flag = App::Flags().Get(requester.countryFlagId);
  // An unknown flag id falls back to the first flag, whereas an unknown rank hides the rank image.
  _playerFlag->SetSprite((flag ? flag : App::Flags()[0])->Sprite());
  const Def<RankData> rank = App::Ranks().Get(requester.rankId);
  _playerRank->SetActive(bool(rank));
  if (rank) _playerRank->SetSprite(rank->Sprite());
  _rankEffect->SetActive(RankLadder::Glows(rank));
  _playerName->SetNameColor(RankLadder::NameColor(rank));
}

void ClanHelpScroller::OnCreated() {
  _data.Bind(_scroller, _cell, [this](ClanHelpCellView& cell, const ClanHelpRequestData& request) {
    const ClanHelpManager& help = App::ClanHelpManager();
    cell.HelpClicked.Bind(this, &ClanHelpScroller::SendHelp);
    cell.Setup(request, help.CanHelpRequest(request.Id(), false),
               help.HasAlreadyHelped(request.Id()));
  });
  ClanHelpManager& help = App::ClanHelpManager();
  help.ClanHelpRemoved.Bind(this, &ClanHelpScroller::UpdateData);
  help.ClanHelpChanged.Bind(this, &ClanHelpScroller::UpdateData);
  help.ClanHelpsLoaded.Bind(this, &ClanHelpScroller::UpdateData);
  UpdateData();
}

void ClanHelpScroller::UpdateData() {
  std::vector<ClanHelpRequestData> requests = App::ClanHelpManager().VisibleClanHelps();
  // This is asked before the vector is moved into the rows.
  ShowNoClanHelp(requests.empty());
  _data.SetRows(std::move(requests));
}

void ClanHelpScroller::ShowNoClanHelp(bool isEmpty) { _noClanHelp->SetActive(isEmpty); }

void ClanHelpScroller::SendHelp(UniqueId request) {
  // The row may have gone since the cell was drawn; then the click is dropped.
  const auto found = std::ranges::find(_data.Rows(), request, &ClanHelpRequestData::Id);
  // The callback gets a copy, because sending help can lead to UpdateData, which replaces the rows
  // that the iterator points into.
  if (OnHelpClickedCallback && found != _data.Rows().end())
    OnHelpClickedCallback(ClanHelpRequestData(*found));
}

void ClanHelpPanel::Wire(Wiring& w) {
  w.Click(helpAllButton, &ClanHelpPanel::HelpAll);
  // Both buttons run HelpAll, which checks for requests again, so this one leads to the message
  // that nobody needs help.
  w.Click(helpNoneButton, &ClanHelpPanel::HelpAll);
  w.Click(infoButton, &ClanHelpPanel::OnInfoClicked);
}

void ClanHelpPanel::OnCreated() {
  helpScroller->OnHelpClickedCallback = [this](const ClanHelpRequestData& help) { SendHelp(help); };
  ClanHelpManager& help = App::ClanHelpManager();
  help.ClanHelpChanged.Bind(this, &ClanHelpPanel::Refresh);
  help.ClanHelpRemoved.Bind(this, &ClanHelpPanel::Refresh);
  help.ClanHelpsLoaded.Bind(this, &ClanHelpPanel::Refresh);
  SetResetTime();
}

void ClanHelpPanel::OnEnabled() {
  // Membership is read each time the panel is enabled. Without a clan the lock panel replaces the
  // header and the body.
  const bool hasClan = App::UserProfile().HasClan();
  lockPanel->SetActive(!hasClan);
  header->SetActive(hasClan);
  body->SetActive(hasClan);
  Refresh();
}

void ClanHelpPanel::Refresh() {
  UpdateHelpCounter();
  UpdateButtonStatus();
}

void ClanHelpPanel::SetResetTime() {
  // Adding a day and then cutting off the time gives the coming midnight: Monday 23:50 becomes
  // Tuesday 00:00, ten minutes away. When the count ends, it is set for the next midnight, and the
  // counter and buttons are read anew for the new day.
  ui::StartCountdown(refreshTimeLimitText, App::ServerTime().AddDays(1).Date(), {.ended = [this] {
                       SetResetTime();
                       Refresh();
                     }});
}

void ClanHelpPanel::UpdateHelpCounter() {
  const ClanHelpManager& help = App::ClanHelpManager();
  rewardForHelpText->SetText(Format("{0}", help.RewardPerHelp()));
  // The count is capped so that the bar does not pass its maximum: 12 rewards with a limit of 10
  // show as 10 of 10.
  sliderBar->Show(std::min(help.MaxRewardsPerDay(), help.CurrentHelpRewardsToday()),
                  help.MaxRewardsPerDay());
  rewardInfoObject->SetActive(!help.DidReachHelpDailyLimits());
  limitReachedInfoObject->SetActive(help.DidReachHelpDailyLimits());
}

void ClanHelpPanel::UpdateButtonStatus() {
  const bool canHelp = App::ClanHelpManager().HasHelpableRequestsAvailable();
  helpAllButton->SetActive(canHelp);
  helpNoneButton->SetActive(!canHelp);
}

void ClanHelpPanel::HelpAll() {
  if (App::ClanHelpManager().HasHelpableRequestsAvailable()) {
    ui::Sounds().PlayBattleButtonSound();
    return App::ClanHelpManager().HelpAllRequest();
  }
  App::GameEventsController().PlainTextPrompt(noHelpsAvailableErrorLocalization.GetLocalized());
}

void ClanHelpPanel::SendHelp(const ClanHelpRequestData& helpData) {
  App::ClanHelpManager().SendHelpToRequest(helpData.Id());
}

void ClanHelpPanel::OnInfoClicked() { App::ClanHelpManager().ShowHelpPerks(); }
