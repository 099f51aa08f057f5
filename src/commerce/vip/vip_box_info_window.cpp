/*
 * Lets the player page through the VIP levels and see the daily box of each, starting at the
 * player's own. Both arrows and Show go through ShowLevel, which keeps the level in _level for the
 * next step.
 */
#include "commerce/vip/vip_box_info_window.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "data/chests/chest_data.h"
#include "data/progress/vip_level_data.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/kit/labels.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(VipBoxInfoWindow);

void VipBoxInfoWindow::Wire(Wiring& w) {
  w.Click(_left, [this] { ShowLevel(App::VipLevels().GetPrev(_level)); });
  w.Click(_right, [this] { ShowLevel(App::VipLevels().GetNext(_level)); });
}

void VipBoxInfoWindow::Show() {
  Window::Show();
  ShowLevel(App::UserProfile().VipLevel());
}

void VipBoxInfoWindow::ShowLevel(const Def<VipLevelData>& level) {
  // A player without a level gets here with null; the window then keeps what it showed.
  if (!level) return;
  _level = level;
  const Def<ChestData> chest = DailyChestOf(*level);
  _levelText->SetText(level->Title());
  ui::ShowOrHide(*_box, chest ? chest->Thumbnail() : nullptr);
  _contents->Show(*level, true);
  // An arrow is visible just when there is a level on its side, so paging stops at both ends.
  _left->SetActive(static_cast<bool>(App::VipLevels().GetPrev(level)));
  _right->SetActive(static_cast<bool>(App::VipLevels().GetNext(level)));
}
