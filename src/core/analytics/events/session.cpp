/*
 * Brings analytics up in stages: the recording, the module and the outside services at launch,
 * then the player's id and status, then the user after connecting. Some functions just forward to
 * the event service or AnalyticsEventX. The login events are read from the current player, and
 * without one nothing is logged.
 */
#include "core/analytics/events/session.h"

#include <algorithm>

#include "core/analytics/analytics_data.h"
#include "core/analytics/attribution.h"
#include "core/analytics/conversion_checks.h"
#include "core/analytics/crash_report.h"
#include "core/analytics/events/match.h"
#include "core/analytics/module.h"
#include "core/analytics/player.h"
#include "core/analytics/services/recorder.h"
#include "core/analytics/services/services.h"
#include "engine/storage/files.h"

namespace Analytics {
namespace {

void RecordTo(const std::string& file) {
  const Expected<> opened = Recorder::Install().WriteTo(Service<Folders>().data / file);
  // A failed open is only logged, and startup goes on without the recording.
  if (!opened) Log::Error("Analytics are not recorded: {}", opened.error());
}

}  // namespace

void Start() {
  const AnalyticsData& data = AnalyticsData::Data();
  // Opened before the module, whose initialization can already log AppUpdate.
  if (!data.RecordFile.empty()) RecordTo(data.RecordFile);
  ZRV::Modules::Analytics::Initialize();
  ZRV::Modules::AppsFlyerModule::AppsFlyer::Instance()->Init();
  CrashlyticsInit::Create();
  Service<EventService>().Start(data.TimeServer);
}

void StartSession() { AnalyticsEventX::StartSession(); }

void LogIn(UniqueId publicId) { Service<EventService>().LogIn(publicId.ToString()); }

void SendPlayerStatus() { LoginForGameToFirebase(); }

void Init(UniqueId userPublicId) {
  AnalyticsEventX::Init(userPublicId);
  CloseInterruptedMatch();
}

void LoginForGameToFirebase() {
  const std::optional<Player> player = CurrentPlayer();
  if (!player) return;
  const auto owns = [&](UniqueId tank) { return std::ranges::count(player->ownedTanks, tank) > 0; };
  // The checks are independent, so one player can log anything from none to all three events.
  if (player->hasVip) LogEvent("LoginForGameToFirebaseHasVip");
  if (owns("2a618d89-1fa2-240a-7a4b-e574a6cb2c57"_id)) LogEvent("LoginHaveKingTierToFirebase");
  if (owns("dcd28201-3219-c4c6-2b1f-11128e590042"_id)) LogEvent("LoginHavePantherDToFirebase");
}

}  // namespace Analytics
