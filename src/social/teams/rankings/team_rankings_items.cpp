/*
 * Fills the rows of the weekly ranking, either from a TeamRankingRow, from the local profile or as
 * an empty place. The base class writes the player, score and place, TeamRankingsItem adds the
 * rank and the reward tiles, and TeamRankingsTopItem spreads the first rows over its three places.
 * Setup and SetNull each set both content objects, so one cell can be refilled either way.
 */
#include "social/teams/rankings/team_rankings_items.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/catalogue.h"
#include "data/competitions/position_rewards.h"
#include "data/progress/flag_data.h"
#include "data/progress/rank_data.h"
#include "data/progress/vip_level_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/local_profile.h"
#include "social/teams/team_utils.h"
#include "ui/texts/player_text.h"
#include "ui/texts/user_name.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TeamRankingsItemBase);
REGISTER_COMPONENT(TeamRankingsItem);
REGISTER_COMPONENT(TeamRankingsTopPlace);
REGISTER_COMPONENT(TeamRankingsTopItem);

void TeamRankingsItemBase::Wire(Wiring& w) {
  w.Click(_button, [this] {
    // SetNull clears both, so a cell without a player has nothing to report.
    if (_onClick && _playerInfo) _onClick(_playerInfo->publicId);
  });
}

void TeamRankingsItemBase::Setup(const PlayerInfo& row, Click click) {
  const Catalogue& catalogue = Catalogue::Current();
  _playerInfo = row;
  // Has to be read before the next line moves the handler away.
  _button->SetActive(static_cast<bool>(click));
  _onClick = std::move(click);
  _rankContent->SetActive(true);
  _nullContent->SetActive(false);
  _flagImage->SetSprite(catalogue.flags.Get(row.countryFlagId, catalogue.flags[0])->Sprite());
  _totalScoreText->SetText(Format("{0:N0}", row.score));
  _userName->Setup(Utils::EscapeTags(row.nickname), row.vipInfo);
  const int badges = static_cast<int>(_topThreePositionObjs.size());
  // The first places show a badge instead of a number. With three badges, place 2 hides the text,
  // place 4 shows "4", and 0 or less shows "-".
  _positionText->SetActive(row.position > badges || row.position < 1);
  _positionText->SetText(row.position > 0 ? Format("{0:N0}", row.position) : "-");
  // The counter is raised before the comparison, so the first badge stands for place 1.
  for (int place = 0; const auto& badge : _topThreePositionObjs)
    badge->SetActive(row.position == ++place);
}

void TeamRankingsItemBase::SetupSelf(Click click) {
  const User::LocalProfile& player = App::UserProfile();
  const Def<VipLevelData> vip = player.VipLevel();
  // Setup is virtual, so in a TeamRankingsItem this call runs the derived version, rewards
  // included. Score and position are not given and keep the defaults of the row type.
  Setup({.publicId = player.PublicId(),
         .countryFlagId = IdOf(player.CountryFlag()),
         .rankId = IdOf(player.Rank()),
         .nickname = player.Nickname(),
         .isPlayer = true,
         .vipInfo = {player.HasVip() && !player.Extratag().isVipHide, vip ? vip->VipLevel() : 0}},
        std::move(click));
}

void TeamRankingsItemBase::SetNull() {
  _playerInfo.reset();
  _onClick = {};
  _button->SetActive(false);
  _rankContent->SetActive(false);
  _nullContent->SetActive(true);
}

void TeamRankingsItem::Setup(const PlayerInfo& row, Click click) {
  TeamRankingsItemBase::Setup(row, std::move(click));
  const auto& ranks = Catalogue::Current().ranks;
  _rankImage->SetSprite(ranks.Get(row.rankId, ranks[0])->Sprite());
  _selectedObj->SetActive(row.isPlayer);
  SetRewards(_position > 0 ? _position : row.position);
}

void TeamRankingsItem::SetupSelf(Click click) {
  TeamRankingsItemBase::SetupSelf(std::move(click));
  _selectedObj->SetActive(true);
  // The call to the base has already gone through Setup and SetRewards, which show the rewards and
  // hide this text. These lines undo that, so they have to come last.
  _parent->SetActive(false);
  _noRewardText->SetActive(true);
}

void TeamRankingsItem::SetNull() {
  TeamRankingsItemBase::SetNull();
  _selectedObj->SetActive(false);
  // A top place that nobody has taken still shows what it would bring.
  SetRewards(_position);
}

void TeamRankingsItem::SetRewards(int position) {
  _parent->SetActive(true);
  _noRewardText->SetActive(false);
  for (SceneObject* old : _parent->Children()) {
    // Tiles of the previous row go, but the template can be among the children and has to stay,
    // since the new tiles are made from it. Children that are not tiles are kept too.
    if (old->GetComponent<ui::RewardTile>() && old != &_template->Object()) old->Destroy();
  }
  const Def<TeamRewardData> reward = TeamUtils::GetTeamRewardData(position);
  if (!reward) return;
  for (const ui::RewardLook& look : Rewards::LooksOf(reward->Annex())) {
    ui::RewardTile& tile = Instantiate(_template, _parent.Get());
    tile.SetActive(true);
    tile.Show(look);
  }
}

void TeamRankingsTopItem::Setup(const std::vector<TeamRankingRow>& rows,
                                const TeamRankingsItem::Click& click) {
  for (size_t place = 0; const auto& item : _items) {
    // With two rows the third place is set to empty.
    place < rows.size() ? item->Setup(rows[place], click) : item->SetNull();
    ++place;
  }
}
