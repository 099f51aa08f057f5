/*
 * Ranks the clan's members by their contribution to the store. The page's willShow hands the
 * member list to the window's Setup, which joins each member with his score from the clan's store,
 * sorts the rows and gives them to the bound list. The list then calls the cell's Setup with a
 * rank taken from the row's position. The scores are read once, so a later change shows only after
 * another Setup.
 */
#include "social/clans/store/social_store_ranking_window.h"

#include "app/session.h"
#include "data/clans/player_clan_data.h"
#include "data/progress/flag_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "social/clans/page/clan_pages.h"
#include "ui/kit/labels.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/texts/player_text.h"
#include "ui/texts/user_name.h"
#include "ui/theme.h"

REGISTER_COMPONENT(SocialStoreRankingCell);
REGISTER_COMPONENT(SocialStoreRankingWindow);

namespace {

const ClanPage kRankingPage({.tab = SocialTab::StoreRanking,
                             .window = [] { return ui::Get<SocialStoreRankingWindow>(); },
                             .willShow =
                                 [] {
                                   // Without a member list the window keeps the rows it had.
                                   if (const auto* members =
                                           ui::Get<SocialWindow>()->ClanMemeberInfos())
                                     ui::Get<SocialStoreRankingWindow>()->Setup(*members);
                                 }});

constexpr const char* kMedals[] = {"gold", "silver", "bronze"};
constexpr const char* kMembershipColors[] = {"text", "lime", "sky", "orange", "red"};

// A member without an entry in the store counts as 0, and so does everyone while the store has not
// been loaded.
int ScoreOfMember(UniqueId publicId) {
  const auto* store = App::ClanStoreManager().ClanStore();
  if (!store) return 0;
  for (const auto& member : store->playerInfos)
    if (member.publicId == publicId) return member.score;
  return 0;
}

}  // namespace

void SocialStoreRankingCell::Setup(int rank, const Item& item) {
  const PlayerLeaderboardInfo& member = item.MemeberInfo;
  const int level = member.levelInClan;
  _membershipText->SetText(LocalizedTextsCommon::Instance().ClanMembershipsKeys.Get(level));
  // Levels count from 1: level 1 takes "text" and level 5 takes "red". For a level outside the
  // table the text keeps its colour instead of reading past the end.
  if (level >= 1 && level <= std::ssize(kMembershipColors))
    _membershipText->SetColor(*ui::Theme::ColorNamed(kMembershipColors[level - 1]));
  _rankText->SetText(std::to_string(rank));
  _medal->SetActive(rank <= std::ssize(kMedals));
  // Rank 2 takes kMedals[1], which is silver. From rank 4 on the medal is hidden and the table
  // must not be read.
  if (rank <= std::ssize(kMedals)) _medal->SetColor(*ui::Theme::ColorNamed(kMedals[rank - 1]));
  _contributionText->SetText(Format("{0:N0}", item.Score));
  _player->SetActive(member.isPlayer);
  // Players choose their names, so tags in them are escaped and show as plain text.
  _name->Setup(Utils::EscapeTags(member.name.value_or("")),
               member.vipinfor.value_or(HandlerResponses::VipInfo()));
  ui::ShowOrHide(*_flag, member.flag ? member.flag->Sprite() : nullptr);
}

void SocialStoreRankingWindow::OnCreated() {
  Window::OnCreated();
  _items.Bind(_scroller, _cell, [](SocialStoreRankingCell& cell, const Item& item, int index) {
    cell.Setup(index + 1, item);
  });
}

void SocialStoreRankingWindow::Setup(const std::vector<PlayerLeaderboardInfo>& members) {
  std::vector<Item> items;
  if (App::UserProfile().HasClan())
    for (const PlayerLeaderboardInfo& member : members)
      items.push_back({member, ScoreOfMember(member.publicId)});
  // Higher scores come first, then higher levels: (50, level 2), (50, level 4), (80, level 1)
  // become 80, 50 with level 4, 50 with level 2. Members equal in both keep the order in which
  // they came.
  std::ranges::stable_sort(items, std::greater(), [](const Item& item) {
    return std::pair(item.Score, item.MemeberInfo.levelInClan);
  });
  ActiveInHierarchy() ? _items.SetRows(std::move(items))
                      : _items.SetRowsFromStart(std::move(items));
}
