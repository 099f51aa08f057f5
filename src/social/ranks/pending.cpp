/*
 * Registers two windows about ranks, and passes `Show` to the base window before calling
 * `Pending`.
 */
#include "engine/base/pending.h"

#include "engine/world/component_class.h"
#include "social/ranks/player_rank_up_window.h"
#include "social/ranks/rank_list_window.h"

REGISTER_COMPONENT(PlayerRankUpWindow);
REGISTER_COMPONENT(RankListWindow);

void PlayerRankUpWindow::Show() {
  Window::Show();
  Pending("the window of a new rank");
}
