/*
 * Fills the rows of the war's member list and the rows for bonus points. A member row starts
 * unfilled; Setup copies the entry and sets _wasSetUp, which OnStart and ShowProfile then consult.
 * A row never set up thus becomes the heading and ignores clicks.
 */
#include "social/clans/war/clan_war_member_cell.h"

#include "app/session.h"
#include "core/text/format.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/chat/sender_look.h"
#include "social/clans/badges/clan_badge.h"
#include "ui/texts/player_text.h"
#include "ui/texts/user_name.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanWarMemberCell);
REGISTER_COMPONENT(ClanWarBonusKillCell);

namespace {

// Ranks from this number up show the rank effect and, without VIP, the shining name colour: 16
// stays white, 17 shines.
constexpr int kFirstShiningRank = 17;
const Color kShiningName(1, 1, 0.34509805f);

}  // namespace

void ClanWarMemberCell::Wire(Wiring& w) { w.OwnClick(&ClanWarMemberCell::ShowProfile); }

// A row that nobody has filled is the list's heading.
void ClanWarMemberCell::OnStart() {
  // Setup may run before OnStart; without this check the headings would overwrite a filled row.
  if (_wasSetUp) return;
  _name->Setup(_playersKey.GetLocalized(), false);
  _clanName->SetText(_clanKey.GetLocalized());
  _score->SetText(_killsKey.GetLocalized());
  _place->SetText("");
  for (const auto& part : {_self, _rankEffect, _lowContribution, _timeout}) part->SetActive(false);
  for (const auto& picture : {_rank, _clanBadge}) picture->SetColor(Color::Clear());
  _waitingForNextWar->SetActive(false);
}

void ClanWarMemberCell::Setup(const ClanWarMemberEntry& memberEntry, int index) {
  _entry = memberEntry;
  _wasSetUp = true;
  const auto& member = _entry.member;
  _name->Setup(Utils::EscapeTags(member.name), member.vipInfo);
  const int rank = SenderLook::RankNumber(member.rankId);
  _rank->SetSprite(SenderLook::Rank(member.rankId));
  _rankEffect->SetActive(rank >= kFirstShiningRank);
  // A VIP's colour is left as _name->Setup made it. White is set explicitly so that a refilled row
  // does not keep the shining colour.
  if (!member.vipInfo.isVip)
    _name->SetNameColor(rank >= kFirstShiningRank ? kShiningName : Color::White());
  _self->SetActive(member.publicId == App::UserProfile().PublicId());
  _place->SetText(fmt::to_string(index));
  _clanName->SetText(_entry.clanName);
  ClanBadge::ShowIn(*_clanBadge, _entry.clanBadge);
  _score->SetText(Format("{0:N0}", member.contribution));
  // Score and waiting label exclude each other. A contribution of 0 shows "0" and the low mark;
  // with a timeout as well, only the waiting label and the timeout mark appear.
  _score->SetActive(!member.timeout);
  _waitingForNextWar->SetActive(member.timeout);
  _timeout->SetActive(member.timeout);
  _lowContribution->SetActive(member.contribution < 1 && !member.timeout);
}

void ClanWarMemberCell::ShowProfile() {
  if (_wasSetUp) EventItemClicked.Raise(_entry.member.publicId);
}

void ClanWarBonusKillCell::Setup(int64_t score, const std::string& clanName) {
  _score->SetText(Format("{0:N0}", score));
  _clanName->SetText(clanName);
}
