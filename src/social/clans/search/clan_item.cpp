/*
 * Draws a clan as a row for several lists whose layouts differ. SetUp stores the ClanInfo first,
 * because the helpers for rank, position and arrow, and later the taps, read it from _info. Most
 * parts are optional and are checked before use; the name and the container of the children are
 * required.
 */
#include "social/clans/search/clan_item.h"

#include "app/catalogue.h"
#include "core/text/format.h"
#include "data/clans/clan_badge_data.h"
#include "data/clans/clan_data.h"
#include "data/progress/rank_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "social/clans/badges/clan_badge.h"
#include "ui/garage_audio.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanItem);

namespace {

// A missing text clears the label, so nothing remains from the clan shown before.
void Write(const Optional<Text>& label, std::optional<std::string> text) {
  if (label) label->SetText(text.value_or(""));
}

void Show(const auto& part, bool shown) {
  if (part) part->SetActive(shown);
}

}  // namespace

void ClanItem::Wire(Wiring& w) {
  w.OwnClick(&ClanItem::ItemClicked);
  w.Click(_warBattlesBtn, &ClanItem::ClanWarBattlesClicked);
}

void ClanItem::SetUp(const ClanInfo& info) {
  _info = info;
  _children->SetActive(!info.isOffsetItem);
  if (_background) _background->SetEnabled(!info.isOffsetItem);
  // A spacer stops here with its children hidden, so whatever they last showed need not be reset.
  if (info.isOffsetItem) return;

  ShowMinimumRank();
  ShowPosition();
  ShowRankArrow();
  const ClanData& rules = App::Clan();
  _name->SetText(info.name.value_or(""));
  Write(_members, Format("{0}/{1}", info.members.value_or("0"), rules.MaxMembers()));
  Write(_type, LocalizedTextsCommon::Instance().ClanTypesKeys.Get(rules.GetType(info.clanType)));
  // The score arrives as text and is parsed to group its digits. A missing or unreadable one is
  // shown as 0.
  Write(_score, Format("{0:N0}", ParseNumber<int64_t>(info.score.value_or("")).value_or(0)));
  if (_clanIcon)
    _clanIcon->Setup(info.badgeInfo ? *info.badgeInfo : DefaultClanBadge(info.publicId));
  Show(_ownClan, info.isPlayer);
}

void ClanItem::ShowMinimumRank() {
  const Def<RankData> rank = App::Ranks().Get(_info.minimumRank);
  Show(_rankIcon, bool(rank));
  // Compared with the level number plus 1, so a LevelNumber() of 17 is the first to shine.
  constexpr int kFirstShiningRank = 18;
  Show(_rankEffect, rank && rank->LevelNumber() + 1 >= kFirstShiningRank);
  if (rank && _rankIcon) _rankIcon->SetSprite(rank->Sprite());
  Write(_minimumRank, rank ? rank->Title() : "");
}

void ClanItem::ShowPosition() {
  if (!_position) return;
  const int place = ParseNumber<int>(_info.position.value_or("")).value_or(0);
  // Only places with a colour get the medal image, 1 to 3 by default. Place 4, or a text that is
  // not a number, hides it, but the text itself is still written.
  const bool hasMedal = place >= 1 && place <= std::ssize(_positionColors);
  _position->SetText(_info.position.value_or(""));
  Show(_positionImage, hasMedal);
  if (hasMedal && _positionImage) _positionImage->SetColor(_positionColors[place - 1]);
}

void ClanItem::ShowRankArrow() {
  if (!_rankArrow) return;
  // A smaller number is a better place: from 5 to 3 the arrow points up, from 3 to 5 it is turned
  // by 180 degrees. An unknown previous place is negative and hides it.
  const bool moved = _info.previousRank >= 0 && _info.previousRank != _info.currentRank;
  const bool up = _info.currentRank < _info.previousRank;
  _rankArrow->SetActive(moved);
  _rankArrow->SetColor(up ? _winColor : _lossColor);
  _rankArrow->Object().SetLocalEulerAngles({0, 0, up ? 0.0f : 180.0f});
}

void ClanItem::SetSelected(bool selected) { Show(_selected, selected); }

void ClanItem::ItemClicked() {
  ui::Sounds().PlayPopUpOpen();
  EventItemClicked.Raise(_info.publicId);
  SetSelected(true);
}

void ClanItem::ClanWarBattlesClicked() { EventItemClanWarBattlesClicked.Raise(_info.publicId); }
