/*
 * Shows at most one clan war strip below a parent and asks the strips' own classes whether they
 * are enabled. Strips are built on demand, then hidden and reused.
 */
#include "social/clans/clan_war_strips.h"

#include "engine/canvas/rect_transform.h"
#include "social/clans/war/strips/war_strips.h"
#include "ui/build.h"

namespace App {
namespace {

template <class Strip>
void Show(SceneObject& parent, bool shown) {
  // Hidden strips must be found too, or each return to a strip would build another copy.
  Ref<Strip> strip = parent.GetComponentInChildren<Strip>(Search::IncludeInactive);
  if (!strip && shown) {
    strip = &ui::Build<Strip>(&parent);
    RectOf(*strip).Stretch();
  }
  if (!strip) return;
  strip->SetActive(shown);
  if (shown) strip->Setup();
}

}  // namespace

bool IsClanWarStripEnabled(ClanWarStrip strip) {
  switch (strip) {
    case ClanWarStrip::Rewards:
      return ClanWarRewardsTopBarController::Enabled();
    case ClanWarStrip::Join:
      return ClanWarJoinTopBarController::Enabled();
    case ClanWarStrip::War:
      return ClanWarTopBarController::Enabled();
  }
  return false;
}

void ShowClanWarStrip(SceneObject& parent, std::optional<ClanWarStrip> strip) {
  // An empty `strip` equals none of the three values, so all are hidden.
  Show<ClanWarRewardsTopBarController>(parent, strip == ClanWarStrip::Rewards);
  Show<ClanWarJoinTopBarController>(parent, strip == ClanWarStrip::Join);
  Show<ClanWarTopBarController>(parent, strip == ClanWarStrip::War);
}

}  // namespace App
