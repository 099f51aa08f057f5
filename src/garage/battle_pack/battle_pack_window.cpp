/*
 * Joins the opening view to the battle pack manager: the view begins first, the manager then sends
 * the request, and its events bring the rewards or the failure back. Both handlers ignore events
 * that arrive while the view is closed.
 */
#include "garage/battle_pack/battle_pack_window.h"

#include "engine/world/component_class.h"
#include "garage/battle_pack/battle_pack_manager.h"
#include "metagame/records/store/battle_pack_rewards.h"
#include "ui/garage_audio.h"
#include "ui/kit/rarity.h"

REGISTER_COMPONENT(BattlePackWindow);

void BattlePackWindow::OnCreated() {
  ChestOpeningView::OnCreated();
  App::BattlePackManager().BattlePackOpened.Bind(this, &BattlePackWindow::OnOpened);
  App::BattlePackManager().BattlePackFailed.Bind(this, [this] {
    if (IsOpen()) Failed(true);
  });
}

void BattlePackWindow::OpenBattlePack() {
  if (IsOpen()) return;
  // The window comes first, because a request without a connection fails at once.
  Begin({AssetSystem::ObjectTemplateId("chests/battle_pack"),
         LocalizationKey("battlePack.title").GetLocalized(), ui::ColorOf(ui::Rarity::Legendary)},
        true);
  // False means that no event will follow, so the view has to be told of the failure here or it
  // would go on waiting.
  if (!App::BattlePackManager().OpenBattlePack()) Failed(false);
}

void BattlePackWindow::OnOpened(const HandlerResponses::BattlePackRewards& reply) {
  if (IsOpen())
    ChestOpeningView::ShowRewards(reply.chestRewards, reply.chestRewards.techTreePoints);
}

void BattlePackWindow::SkipAnimation() {
  if (!ActiveInHierarchy()) return;
  // Without a crate there is no animation to cut short, so the rewards are shown directly.
  Crate() ? SkipAnim() : ShowPassportRewards();
  ui::Sounds().PlayBattleButtonSound();
}
