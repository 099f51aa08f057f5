/*
 * Buys the kill task's pack through the shared offer purchase. Once the order counts as paid, it
 * records the pack, shows the contents, refreshes the garage bar and hands the pack to the report.
 * The report sends nothing unless a novice activity runs and the current task's rules name this
 * very pack.
 */
#include "commerce/offers/personal/kill_task_pack.h"

#include "app/session.h"
#include "app/shared/small_reports.h"
#include "commerce/offers/offer_records.h"
#include "core/analytics/events/missions.h"
#include "data/activity/activity.h"
#include "data/activity/kill_task.h"
#include "data/packs/pack_item_data.h"
#include "engine/base/enum_names.h"
#include "events/event_state.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/rewards/claims/reward_display.h"
#include "metagame/session/metagame_handler_client.h"

void App::BuyKillTaskPack(const Def<PackItemData>& pack, Currency currency, OfferResult finished) {
  BuyOfferedPack(pack->CreatePackItem(), currency, [=](const OrderPtr& order) {
    if (WasPaid(order)) {
      AddOfferPacksExiendRecord(EnumName(pack->Category()), pack->UniqueId());
      DeliverRewardsDisplay(*pack->CreatePackItem());
      if (const auto bar = ui::Find<GarageBottonBar>()) bar->RefreshInventory();
      ReportKillTaskPack(*pack);
    }
    // Runs for an unpaid order too, so the caller also hears of a failure.
    if (finished) finished(order);
  });
}

bool App::KillTaskSells() {
  const auto* event = KillTaskData();
  return event && KillTask::RulesOf(event->eid) && Activity().NoviceActivityRunning();
}

void App::ReportKillTaskPack(const PackItemData& pack) {
  // `KillTaskSells` stands first because it proves that the task data and its rules exist, which
  // the second half dereferences.
  if (!KillTaskSells() || KillTask::RulesOf(KillTaskData()->eid)->packId != pack.UniqueId()) return;
  KillTaskAnalytics(true);
  GetMetagameHandlerClient().GetEvents();
  Analytics::SendKillMissionBuyPackThinkingLogEvent(pack.UniqueId());
}
