/*
 * Fills one row of the chat from a stored ChatMessageInfo and turns clicks on it into events for
 * its owner. SetUp replaces the stored message and calls Init, which writes the texts, pictures
 * and buttons from it. Init also runs again whenever the profile reports a change of the clan, so
 * it must bear being repeated for the same message. The click handlers read the same stored
 * message and pass on its sender and text, or the item itself for an answer to an application.
 */
#include "social/chat/old_message_item.h"

#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "core/text/plain_texts.h"
#include "data/clans/player_clan_data.h"
#include "engine/base/strings.h"
#include "platform/localization/localization_manager.h"
#include "profile/local_profile.h"
#include "social/chat/sender_look.h"
#include "social/clans/badges/clan_badge.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(OldMessageItem);

namespace {

constexpr int kFirstGlowingRank = 18;
const Color kGlowingName(1, 1, 0.345f);

bool WritesMonthFirst() {
  const std::string& language = LocalizationManager::CurrentLanguage();
  return language == "en" || language == "zh-CN" || language == "zh-TW";
}

// True implies that PlayerClan() holds a clan, which Init relies on when it reads the level of a
// member.
bool IsInOwnClan(UniqueId player) {
  const auto& clans = App::UserProfile().PlayerClan();
  return clans && clans->Clan && clans->IsMember(player);
}

}  // namespace

void OldMessageItem::Wire(ui::Wiring& w) {
  w.OwnClick(&OldMessageItem::MessageClicked);
  w.Click(_dialogYesButton, &OldMessageItem::DialogYes);
  w.Click(_dialogNoButton, &OldMessageItem::DialogNo);
  w.Click(_reportButton, &OldMessageItem::ReportClicked);
  w.StartsHidden(_askToJoinPanel, _rankEffect);
}

void OldMessageItem::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // The sender may have joined or left the clan, which changes the answer buttons and the level
    // shown.
    profile.ClanUpdated.Bind(this, &OldMessageItem::Init);
  });
}

void OldMessageItem::SetUp(MessageInfo info) {
  _messageInfo = std::move(info);
  Init();
}

void OldMessageItem::Init() {
  const MessageInfo& info = _messageInfo;
  _name->SetRichText(false);
  // A name is written by a player, so line breaks are removed and markup is switched off.
  _name->SetText(Replace(info.playerName, "\n", ""));
  // Only the notices are our own texts; a player's is never read as markup.
  _message->SetRichText(info.type != ChatMessageType::Normal);
  _message->SetText(Utils::Truncate(Replace(info.message, "\n", ""), kLongestText));
  if (_date) {
    const DateTime sent = info.timestamp.ToLocal();
    // Both times are converted to the local zone before their dates are compared, so "today" is
    // the player's own day.
    const bool isToday = sent.Date() == App::ServerTime().ToLocal().Date();
    // A message of today shows its time, such as "14:05". One of 3 May shows "05/03" where the
    // month comes first and "03/05" elsewhere.
    _date->SetText(sent.Format(isToday ? "HH:mm" : WritesMonthFirst() ? "MM/dd" : "dd/MM"));
  }
  _flag->SetSprite(SenderLook::Flag(info.flagID));
  // An unknown rank has the number 0 and does not glow, although it shows the picture of the first
  // rank.
  const bool glows = SenderLook::RankNumber(info.rankID) >= kFirstGlowingRank;
  _rank->SetSprite(SenderLook::Rank(info.rankID));
  _name->SetColor(glows ? kGlowingName : Color::White());
  _rankEffect->SetActive(glows);

  const bool isMember = IsInOwnClan(info.requestorPublicID);
  _askToJoinPanel->SetActive(info.showDialog);
  // An applicant who is already a member cannot be answered again, even while the panel is still
  // shown.
  for (const auto& button : {_dialogYesButton, _dialogNoButton}) button->SetInteractable(!isMember);

  const bool showsClan = !info.hideClanInfo && info.legionName;
  _clanName->SetActive(showsClan);
  _clanBadge->SetActive(showsClan);
  if (showsClan) {
    _clanName->SetRichText(false);
    _clanName->SetText(*info.legionName);
    ClanBadge::ShowIn(*_clanBadge, info.clanBadgeInfo);
  }
  if (_inClanLevel) {
    // The level takes the place of the clan's name in rows that hide it, and is shown for members
    // of the player's own clan.
    _inClanLevel->SetActive(info.hideClanInfo && isMember);
    if (isMember) {
      const int level = App::UserProfile().PlayerClan()->GetPlayerLevel(info.requestorPublicID);
      _inClanLevel->SetText(LocalizedTextsCommon::Instance().ClanMembershipsKeys.Get(level));
    }
  }
  const bool isOwn = info.requestorPublicID == App::UserProfile().PublicId();
  if (isOwn) _titleBg->SetColor(_playerMessageColor);
  // Notices and the player's own messages cannot be reported.
  _reportButton->SetActive(info.type == ChatMessageType::Normal && !isOwn);
}

void OldMessageItem::MessageClicked() {
  // Passes on the stored text, not the one shortened for display.
  EventItemClicked.Raise(_messageInfo.requestorPublicID, _messageInfo.message);
}
void OldMessageItem::ReportClicked() {
  EventReportClicked.Raise(_messageInfo.requestorPublicID, _messageInfo.message);
}
void OldMessageItem::DialogYes() { EventYesClicked.Raise(*this); }
void OldMessageItem::DialogNo() { EventNoClicked.Raise(*this); }
