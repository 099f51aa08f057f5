#include "events/integral_war/integral_war_manager.h"

#include "engine/base/pending.h"

void IntegralWarManager::CopyTo(const HandlerResponses::UserPlayingMode& mode) {
  Pending("the points war");
}
