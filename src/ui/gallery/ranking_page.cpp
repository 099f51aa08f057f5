/*
 * Fills a ranking with made-up players. RankedPlayer works out a row from its index alone, so the
 * podium, the pinned row and the list agree without any stored table. The list asks this page for
 * its cells as their source, and a tap on the track goes to Claim, which marks the milestone and
 * shows the track again.
 */
#include "ui/gallery/ranking_page.h"

#include "engine/world/component_class.h"
#include "ui/gallery/sample_data.h"
#include "ui/theme.h"
#include "ui/wiring.h"

namespace Gallery {
namespace {

// The index counts from 0, so the player's place reads 127.
constexpr int kOwnIndex = 126, kSeasonPoints = 620;

ui::PlayerLook RankedPlayer(int index) {
  static constexpr std::array kNames{"Iron Badger", "Стальной ёж", "Señor Oruga", "铁甲先锋",
                                     "Rusty",       "صقر الصحراء", "Eisenfuchs"};
  static constexpr std::array kClans{"Night Wolves", "Броня", "Los Toros", "", "Old Guard"};
  static constexpr std::array kFaces{"torvek", "ilsabet", "jorun", "nemi"};
  static constexpr std::array kFlags{"brevia", "redpine", "solmarina", "hoshira", "kailoa"};
  // The lists have 7, 5, 4 and 5 entries, so a whole set returns after 140 rows. The score falls
  // as the index grows: 49,215 for the first player, 6,741 for index 126. The added 20 keeps the
  // divisor above zero.
  return {.place = index + 1,
          .name = kNames[index % kNames.size()],
          .detail = kClans[index % kClans.size()],
          .picture = fmt::format("sprites/commanders/{}", kFaces[index % kFaces.size()]),
          .flag = fmt::format("sprites/flags/{}", kFlags[index % kFlags.size()]),
          .score = Format("{0:N0}", 984'310 / (index + 20)),
          .scoreIcon = ui::Theme::Icon("trophy"),
          .vip = index % 4 == 1,
          .isSelf = index == kOwnIndex};
}

}  // namespace

REGISTER_COMPONENT(RankingPage);

void RankingPage::Wire(Wiring& w) {
  w.On(_track->Tapped, &RankingPage::Claim);
  w.Click(_ownRow->AsButton(), [this] { _list->JumpTo(kOwnIndex, {.time = 0.8f}); });
}

void RankingPage::OnStart() {
  using enum ui::Rarity;
  _seasonEnd->Show(TimeSpan::FromHours(4 * 24 + 7));
  _podium->Show(std::array{RankedPlayer(0), RankedPlayer(1), RankedPlayer(2)});
  _ownRow->Show(RankedPlayer(kOwnIndex));
  _list->SetSource(this);
  // With 620 points, the first is already claimed, the second can be claimed, and the last two are
  // out of reach.
  _milestones = {{100, {"sprites/packs/coins2", 5'000, Common}, true},
                 {500, {"sprites/chests/silver", 1, Rare}},
                 {1'000, {"sprites/packs/gems2", 250, Epic}},
                 {2'500, {"sprites/chests/diamond", 1, Legendary}}};
  _track->Show(kSeasonPoints, _milestones);
}

ListCell* RankingPage::GetCellView(ListView& list, int dataIndex, int) {
  ui::PlayerRow* row = list.GetCell(_row);
  // Sets the row from its index, whichever player it showed before.
  row->Show(RankedPlayer(dataIndex));
  return row;
}

void RankingPage::Claim(int index) {
  ui::Milestone& milestone = _milestones[index];
  // The goal is tested first, so a milestone out of reach is never marked. The exchange marks one
  // that is reached and returns the old mark, so a second tap does nothing.
  if (milestone.goal > kSeasonPoints || std::exchange(milestone.claimed, true)) return;
  _track->Show(kSeasonPoints, _milestones);
  Celebrate();
}

}  // namespace Gallery
