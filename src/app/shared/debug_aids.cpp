/*
 * Puts debug output behind switches: text is logged only while a flag is set, and the error
 * overlay is switched only if it exists.
 */
#include "app/shared/debug_aids.h"

#include "app/menu_flags.h"
#include "app/overlays/app_overlays.h"
#include "app/overlays/find_log_error_active_controller.h"
#include "app/root/app_root.h"

void App::DebugLog(std::string_view content) {
  if (isShowDebugLog()) Log::Info("{}", content);
}

void App::LogErrorOnOff(bool active) {
  if (const auto& errorLog = AppRoot::Get().Overlays().errorLog) errorLog->OnOff(active);
}
