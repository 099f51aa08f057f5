/*
 * Gives the search for a points war battle its own random tip, and reports the start and end of a
 * map download before the base window handles them.
 */
#include "events/integral_war/integral_war_join_match_window.h"

#include "core/analytics/events/competition.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"
#include "platform/localization/localization_key.h"

REGISTER_COMPONENT(IntegralWarJoinMatchWindow);

std::string IntegralWarJoinMatchWindow::Tip() const {
  constexpr int kTips = 4;
  // The draw starts at 0 but the keys at 1, so a draw of 0 gives pointsWar.tip1.
  return LocalizationKey(fmt::format("pointsWar.tip{}", Random::Shared().Range(0, kTips) + 1))
      .GetLocalized();
}

void IntegralWarJoinMatchWindow::DownloadNeeded() {
  Analytics::SendBeginBountyWarDownloadMapThinkingLogEvent();
  EventJoinMatchWindow::DownloadNeeded();
}

void IntegralWarJoinMatchWindow::DownloadFinished() {
  Analytics::SendEndBountyWarDownloadMapThinkingLogEvent();
  EventJoinMatchWindow::DownloadFinished();
}
