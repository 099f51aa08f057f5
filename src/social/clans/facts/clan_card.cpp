/*
 * Fills the card that presents a clan, and the table with the score that each clan level needs.
 * `ClanCard::Show` combines the clan's record with the common rules in `ClanData` and sets each
 * part anew, so one card can show different clans in turn. `ClanLevelRules` creates its rows from
 * the same rules when it starts, and its close button only hides it.
 */
#include "social/clans/facts/clan_card.h"

#include "app/catalogue.h"
#include "core/text/format.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "data/progress/rank_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "social/clans/badges/clan_badge.h"
#include "ui/garage_audio.h"
#include "ui/kit/progress_track.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/texts/player_text.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanCard);
REGISTER_COMPONENT(ClanLevelRules);
using ClanLevelRulesRow = ClanLevelRules::Row;
REGISTER_COMPONENT(ClanLevelRulesRow);

namespace {

// There is room for three lines. If the text has more, the line breaks are replaced by spaces so
// that nothing is cut off.
std::string Compact(const std::string& description) {
  // Two line breaks make three lines and stay. With a third break, all of them become spaces.
  return std::ranges::count(description, '\n') > 2 ? Replace(description, "\n", " ") : description;
}

}  // namespace

void ClanCard::Show(const PlayerClan& clan) {
  const ClanData& rules = App::Clan();
  _badge->Setup(clan.badgeInfo.value_or(ClanBadgeInfo()));
  _name->SetText(clan.name);
  _score->SetText(Format("{0:N0}", clan.score));
  _description->SetText(clan.description.empty() ? _emptyDesKey.GetLocalized()
                                                 : Compact(clan.description));
  _type->SetText(LocalizedTextsCommon::Instance().ClanTypesKeys.Get(rules.GetType(clan.clanType)));
  _commander->SetText(clan.ownerName);
  _memberCount->SetText(Format("{0}/{1}", clan.membershipCount, rules.MaxMembers()));
  if (const Def<RankData> rank = App::Ranks().Get(clan.minimumRank)) {
    _minimumRank->SetText(rank->Title());
    _rankIcon->SetSprite(rank->Sprite());
  } else {
    _minimumRank->SetText("-");
  }
  // An unknown minimum rank has no sprite. The icon is hidden then, so the one of a clan shown
  // earlier doesn't remain beside the "-".
  _rankIcon->SetActive(bool(App::Ranks().Get(clan.minimumRank)));

  _levelIcon->SetSprite(rules.GetLevelIcon(clan.level));
  _levelText->SetText(Format("{0}", clan.level));
  const auto next = rules.GetNextClanLevel(clan.level);
  if (next) {
    // The bar compares the total score with the next level's full requirement, not with the
    // distance from the current level: 1500 of 2000 gives 0.75. `std::max` prevents a division by
    // zero if the requirement is 0.
    _levelSlider->ShowShare(
        static_cast<float>(clan.totalScore) / static_cast<float>(std::max(next->needScore, 1)),
        Format("{0:N0}/{1:N0}", clan.totalScore, next->needScore));
  } else {
    // No level follows, so the bar is full and the text has no target.
    _levelSlider->ShowShare(1, Format("{0:N0}", clan.totalScore));
  }
}

void ClanLevelRules::Wire(Wiring& w) {
  w.Click(_ruleCloseBtn, [this] {
    SetActive(false);
    ui::Sounds().PlayBackWithoutAnimation();
  });
}

void ClanLevelRules::OnStart() {
  // Rows are only added and never cleared, so a second run would list each level twice.
  for (const auto& level : App::Clan().ClanLevels())
    Instantiate(_levelRow, _levelParent.Get()).Setup(level.level, level.needScore);
}

void ClanLevelRules::Row::Setup(int level, int needScore) {
  // A copy of an inactive template row would otherwise stay hidden.
  SetActive(true);
  _icon->SetSprite(App::Clan().GetLevelIcon(level));
  _level->SetText(LocalizationKey("clans.level").GetLocalized(level));
  _score->SetText(Format("{0:N0}", needScore));
}
