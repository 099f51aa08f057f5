/*
 * Fills a notice with the old and new rank, the gems and the pictures of what the rank unlocks,
 * and only then shows it. The component itself stays in place; opening and closing switch its
 * content object.
 */
#include "social/ranks/promotion/rank_up_window.h"

#include "app/catalogue.h"
#include "data/progress/rank_data.h"
#include "engine/world/component_class.h"
#include "ui/kit/labels.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(RankUpWindow);

void RankUpWindow::Wire(Wiring& w) {
  w.Control("Done", &RankUpWindow::CloseWindow);
  w.StartsHidden(_content);
}

void RankUpWindow::Init(const Def<RankData>& rank) {
  Def<RankData> previous = App::Ranks().GetPrev(rank);
  // A rank with no predecessor uses the first rank as its old side, so the first rank appears on
  // both sides.
  if (!previous) previous = App::Ranks()[0];
  _oldRankName->SetText(previous->Title());
  _oldRankImage->SetSprite(previous->Sprite());
  _newRankName->SetText(rank->Title());
  _newRankImage->SetSprite(rank->Sprite());
  _hardCurrencyReward->SetText(fmt::format("x{}", rank->HardCurrencyReward()));

  std::vector<Asset<Sprite>> thumbnails;
  for (const IRankUnlockable* unlock : App::AllRankUnlockablesDatas()) {
    // Not every unlockable has a picture, so those without the interface or without an image are
    // left out.
    const auto* pictured = dynamic_cast<const IThumbnail*>(unlock);
    if (pictured && unlock->UnlockedRank() == rank && pictured->Thumbnail())
      thumbnails.push_back(pictured->Thumbnail());
  }
  _unlockPanel->SetActive(!thumbnails.empty());
  // The list is fitted to the slots: with six slots, eight pictures lose the last two, and two
  // pictures gain four empty entries, so that the loop visits every slot and no old picture is
  // left over.
  thumbnails.resize(_unlockThumbs.size());
  for (size_t i = 0; i < thumbnails.size(); ++i) ui::ShowOrHide(*_unlockThumbs[i], thumbnails[i]);
  _content->SetActive(true);
}

void RankUpWindow::CloseWindow() { _content->SetActive(false); }
