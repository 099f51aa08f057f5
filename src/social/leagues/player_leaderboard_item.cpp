/*
 * Fills one player's row, either from a ranking's record or from a clan member's contribution.
 * Both ways share the helpers for place, name, flag and membership, while only the first shows the
 * league, the store contribution and the tournament message. The row keeps the record it was
 * given, because the league display and the two click handlers read it later. Parts that a layout
 * may leave out are tested before they are touched.
 */
#include "social/leagues/player_leaderboard_item.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/format.h"
#include "data/progress/flag_data.h"
#include "data/progress/league_data.h"
#include "data/progress/rank_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/ranks/rank_ladder.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/texts/player_text.h"
#include "ui/texts/user_name.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(PlayerLeaderboardItem);

namespace {

// Indexed by the place less one, so place 1 takes the first colour. The number of entries also
// sets how many places have a medal.
constexpr Color kMedals[] = {ui::Theme::kGold, Color::Rgb(0xC4D0DC), Color::Rgb(0xC9742F)};
constexpr Color kMemberships[] = {Color::Rgb(0xFFFFFF), Color::Rgb(0x9CEBB0), Color::Rgb(0x72B0D0),
                                  Color::Rgb(0xF09D3E), Color::Rgb(0xFF8A75)};

// Scores arrive as text and are parsed only to be grouped by thousands. A text that is not a
// number is shown as 0.
std::string Grouped(std::string_view digits) {
  return Format("{0:N0}", ParseNumber<int64_t>(digits).value_or(0));
}

void ShowText(const Ref<Text>& label, std::string text) {
  if (label) ui::ShowOrHide(*label, std::move(text));
}

void ShowPicture(const Ref<Image>& image, const Asset<Sprite>& picture) {
  if (image) ui::ShowOrHide(*image, picture);
}

}  // namespace

void PlayerLeaderboardItem::Wire(Wiring& w) {
  w.OwnClick(&PlayerLeaderboardItem::ItemClicked);
  w.Click(_rankLeagueRewardIcon, &PlayerLeaderboardItem::RewardClicked);
  w.StartsHidden(_rankLeagueIcon, _rankLeagueRewardIcon, _canEdit, _tournamentMessage, _rankEffect,
                 _playerImage);
}

void PlayerLeaderboardItem::SetUp(const PlayerLeaderboardInfo& info,
                                  std::optional<int> storeScore) {
  // This has to come before `ShowLeague`, which reads the copy and not the argument.
  _info = info;
  _itemBg->SetActive(!info.isOffsetItem);
  _allChildren->SetActive(!info.isOffsetItem);
  // An offset item is only an empty space in the list. Its old contents may stay, since background
  // and children are off, and the next ordinary record switches them on again.
  if (info.isOffsetItem) return;
  // The number decides the medal and the text is what is shown, so a position that does not parse
  // still appears, but without a medal.
  ShowPlace(info.position ? ParseNumber<int>(*info.position) : std::nullopt,
            info.position.value_or(""));
  HandlerResponses::VipInfo vip = info.vipinfor.value_or(HandlerResponses::VipInfo());
  const User::LocalProfile& viewer = App::UserProfile();
  // Players can hide their own VIP status, and here that is applied to the viewer's own row. Only
  // the local copy changes; `_info` keeps what the record said.
  if (info.publicId == viewer.PublicId() && viewer.Extratag().isVipHide) vip.isVip = false;
  _name->SetActive(info.name.has_value());
  ShowName(info.name.value_or(""), vip, info.rank);
  ShowMembership(info.levelInClan);
  if (_canEdit) _canEdit->SetActive(info.canEdit);
  ShowText(_score, info.score ? Grouped(*info.score) : "");
  ShowFlag(info.flag);
  _playerImage->SetActive(info.isPlayer);
  if (_tournamentMessage) _tournamentMessage->SetActive(info.showTournamentMessage);
  ShowLeague();
  ShowText(_storeContributionText, storeScore ? Format("{0:N0}", *storeScore) : "");
}

void PlayerLeaderboardItem::SetUp(const HandlerResponses::Clans::MemberContribution& member) {
  // Only the id is known here, which is enough for `ItemClicked`. Everything else in the record
  // goes back to its defaults, so nothing of an earlier player remains in it.
  _info = {.publicId = member.user.publicId};
  _itemBg->SetActive(true);
  _allChildren->SetActive(true);
  // Contributions count positions from zero: position 0 is shown as place 1.
  const int place = member.position + 1;
  // Passing no place suppresses the medal, while the text still carries the number.
  ShowPlace(_useMemberPosition ? std::nullopt : std::optional(place), std::to_string(place));
  const auto& flags = App::Flags();
  const Def<FlagData> flag = flags.Get(member.user.countryFlagId);
  // An unknown flag is replaced by the first of the catalogue. If the catalogue is empty, the
  // empty flag is passed on, since there is no first entry to read.
  ShowFlag(flag || flags.Count() == 0 ? flag : flags[0]);
  ShowText(_score, Format("{0:N0}", member.contribution));
  ShowName(member.user.name, member.user.vipInfo, App::Ranks().Get(member.user.rankId));
  ShowMembership(member.levelInClan);
  _playerImage->SetActive(member.isPlayer);
}

// The places 1 to 3 have medals.
void PlayerLeaderboardItem::ShowPlace(std::optional<int> place, std::string text) {
  // The limits also protect the index below: place 3 reads the last entry, and place 0 or 4 never
  // reaches the table.
  const bool hasMedal = place && *place >= 1 && *place <= std::ssize(kMedals);
  _positionImage->SetActive(hasMedal);
  if (hasMedal) _positionImage->SetColor(kMedals[*place - 1]);
  // A player without a place has the server's "-1".
  _position->SetText(text == "-1" ? "–" : std::move(text));
  _position->SetColor(hasMedal ? ui::Theme::kInk : ui::Theme::kText);
}

void PlayerLeaderboardItem::ShowName(const std::string& name,
                                     const HandlerResponses::VipInfo& vipInfo,
                                     const Def<RankData>& rank) {
  // Names are chosen by players, so tags in them are escaped to keep them from acting as markup in
  // the label.
  _name->Setup(Utils::EscapeTags(name), vipInfo);
  _name->SetNameColor(RankLadder::NameColor(rank));
  ShowPicture(_rank, rank ? rank->Sprite() : Asset<Sprite>());
  if (_rankEffect) _rankEffect->SetActive(RankLadder::Glows(rank));
}

void PlayerLeaderboardItem::ShowFlag(const Def<FlagData>& flag) {
  ShowPicture(_flag, flag ? flag->Sprite() : Asset<Sprite>());
}

void PlayerLeaderboardItem::ShowMembership(int level) {
  if (!_levelInClan) return;
  _levelInClan->SetActive(level > 0);
  _levelInClan->SetText(App::CommonLocalizedTexts().ClanMembershipsKeys.Get(level));
  // Level 1 takes the first of the five colours and level 5 the last. At other levels the label
  // keeps the colour it has.
  if (level >= 1 && level <= std::ssize(kMemberships))
    _levelInClan->SetColor(kMemberships[level - 1]);
}

// Only a list of members tells the leagues. A player who has not played this week stands in the
// first one.
void PlayerLeaderboardItem::ShowLeague() {
  if (_info.leagueId.IsEmpty()) {
    ShowPicture(_leagueIcon, {});
    ShowPicture(_leagueNumberIcon, {});
    return ShowText(_leagueScore, "");
  }
  const auto& leagues = App::Leagues();
  if ((!_leagueIcon && !_leagueScore) || leagues.Count() == 0) return;
  // Underscores and colons both separate the parts, and the third part is the week: "a_b_37"
  // becomes "a:b:37" and gives 37. With fewer than three parts, or a third that is no number, the
  // record does not count as this week's.
  const std::string subLeague = Replace(_info.subLeague, "_", ":");
  const auto pieces = Split(subLeague, ':');
  const std::optional<int> week = pieces.size() < 3 ? std::nullopt : ParseNumber<int>(pieces[2]);
  const bool isThisWeek = week && *week == App::UserProfile().CurrentLeagueWeek();
  Def<LeagueData> league = isThisWeek ? leagues.Get(_info.leagueId) : nullptr;
  // This catches both a record of another week and a league id that the catalogue does not know.
  if (!league) league = leagues[0];
  ShowPicture(_leagueIcon, league->Sprite());
  ShowPicture(_leagueNumberIcon, league->NumberSprite());
  // The stored score belongs to the week of the record, so in any other week the player stands at
  // 0.
  ShowText(_leagueScore, isThisWeek ? Grouped(_info.leagueScore) : "0");
}

// Neither `SetUp` touches these two parts. A list that uses them has to call this whenever it
// gives the row another player.
void PlayerLeaderboardItem::SetRankLeagueInfo(const Asset<Sprite>& icon, bool hasReward) {
  ShowPicture(_rankLeagueIcon, icon);
  if (_rankLeagueRewardIcon) _rankLeagueRewardIcon->SetActive(hasReward);
}

void PlayerLeaderboardItem::ItemClicked() { EventItemClicked.Raise(_info.publicId); }

void PlayerLeaderboardItem::RewardClicked() {
  // Calling an empty `std::function` would throw. The sound plays in either case.
  if (EventRewardClicked) EventRewardClicked(_info);
  ui::Sounds().PlayPopUpOpen();
}
