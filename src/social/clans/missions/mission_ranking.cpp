// The members by what they have done in the round. When the player's place changes, his row glides
// to the new one, and the rows that he passes change their numbers half-way.
#include "app/session.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/instantiate.h"
#include "events/missions/missions_manager.h"
#include "profile/local_profile.h"
#include "social/clans/missions/legion_mission_rank_item.h"
#include "social/clans/missions/legion_mission_window.h"

LegionMissionRankItem& LegionMissionWindow::GetOrCreateRankItem(UniqueId publicId) {
  // Rows are kept by public id across updates, because each remembers the place and score from
  // which the glide and the count start. A new id begins with an empty entry, which is filled
  // here.
  Ref<LegionMissionRankItem>& item = allRankItems[publicId];
  if (!item) item = &Instantiate(_baseRankItem, _rankParent.Get());
  return *item;
}

void LegionMissionWindow::UpdateRankView(const ClanMissions& data) {
  const auto* members = App::MissionsManager().ClanMemeberInfos();
  if (!members) return;
  // Stops a glide that is still running before its rows are filled again. Rows of people no longer
  // listed stay in the map, merely hidden.
  EndMove();
  for (const auto& [id, item] : allRankItems) item->SetActive(false);

  // Those who have done something come first, in the server's order.
  std::vector<std::pair<const PlayerLeaderboardInfo*, int>> ranked;
  for (const auto& entry : data.contributions.playerInfos) {
    const auto member =
        std::ranges::find(*members, entry.publicId, &PlayerLeaderboardInfo::publicId);
    // An entry whose player is not among the members is dropped. Members without an entry follow
    // below with a score of 0.
    if (member != members->end()) ranked.emplace_back(&*member, entry.score);
  }
  for (const PlayerLeaderboardInfo& member : *members) {
    if (std::ranges::count(data.contributions.playerInfos, member.publicId,
                           &HandlerResponses::PalaceContribution::publicId) == 0)
      ranked.emplace_back(&member, 0);
  }

  Ref<LegionMissionRankItem> own;
  int before = LegionMissionRankItem::kNoRank;
  for (int place = 0; const auto& [member, score] : ranked) {
    LegionMissionRankItem& row = GetOrCreateRankItem(member->publicId);
    if (member->isPlayer && score > 0) {
      own = &row;
      // Must be read before SetUp, which overwrites the row's place. A player with a score of 0
      // does not glide.
      before = row.CurrentRank();
    }
    row.SetActive(true);
    // The index counts from 0, and after the increment `place` is the rank from 1: the first row
    // gets index 0 and rank 1.
    row.Object().SetSiblingIndex(place++);
    const bool hasReward = score > 0 && App::MissionsManager().CanGetClanMissionRankReward(
                                            place, static_cast<int>(members->size()), score);
    UeProcessDealy |=
        row.SetUp(place, *member, score, hasReward, UeItemDealy ? UeDealy1 : 0, UeDealy2);
  }
  // A row that has just been created has no old place, so it appears without gliding.
  if (own && before != LegionMissionRankItem::kNoRank && before != own->CurrentRank())
    _moving = Start(MoveRankItemTask(own, before, own->CurrentRank()));
}

Routine LegionMissionWindow::MoveRankItemTask(Ref<LegionMissionRankItem> own, int from, int to) {
  const int step = from > to ? 1 : -1;
  std::vector<Ref<LegionMissionRankItem>> passed;
  for (const auto& [id, item] : allRankItems) {
    const int place = item->CurrentRank();
    // When the player climbs from 5 to 3, step is 1 and the rows now at 4 and 5 were passed; for
    // now they show 3 and 4 again. Hidden rows are skipped, since their places are out of date.
    const bool isPassed = step > 0 ? place > to && place <= from : place < to && place >= from;
    if (item == own || !item->ActiveSelf() || !isPassed) continue;
    passed.push_back(item);
    item->ShowPlace(place - step);
  }
  const float height = RectOf(own).Size().y;
  const auto place = [&](float share) {  // 0: the old order.
    // In that example the player's row starts two heights from its new place and the passed rows
    // one height the other way, which restores the old picture.
    own->SetOffset(static_cast<float>(to - from) * height * (1 - share));
    for (const auto& item : passed)
      item->SetOffset(static_cast<float>(step) * height * (1 - share));
  };
  own->ShowPlace(from);
  place(0);
  // The glide waits for the flash and then for the counting number: 1 + 0.25 seconds with the
  // default values.
  co_await Seconds{(UeItemDealy ? UeDealy1 : 0) + (UeProcessDealy ? UeDealy2 : 0)};
  bool renumbered = false;
  for (float time = 0; time < UeDealy3; time += Time::UnscaledDeltaTime()) {
    const float share = time / UeDealy3;
    // The movement slows towards its end: after half the time the rows have gone 0.5 * 1.5 = 0.75
    // of the way, and that is when the numbers change.
    place(share * (2 - share));
    if (share >= 0.5f && !std::exchange(renumbered, true)) {
      own->ShowPlace(own->CurrentRank());
      for (const auto& item : passed) item->ShowPlace(item->CurrentRank());
    }
    co_await NextFrame{};
  }
  // Also sets the final numbers if a long frame skipped the change above. It stops this very
  // routine, so it has to come last.
  EndMove();
}

void LegionMissionWindow::EndMove() {
  _moving.Stop();
  for (const auto& [id, item] : allRankItems) {
    if (!item) continue;
    item->SetOffset(0);
    // A row that has never been set up has no place to show.
    if (item->CurrentRank() != LegionMissionRankItem::kNoRank) item->ShowPlace(item->CurrentRank());
  }
}
