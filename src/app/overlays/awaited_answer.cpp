#include "app/overlays/awaited_answer.h"

#include "app/menus/claim.h"
#include "app/overlays.h"
#include "app/scenes.h"
#include "app/session.h"
#include "engine/world/component_class.h"
#include "metagame/session/metagame_handler_client.h"

REGISTER_COMPONENT(AwaitedAnswer);

namespace {

constexpr float kCheckSeconds = 0.25f;
constexpr double kPatientSeconds = 1.5;

bool AwaitsAnswer() {
  return App::IsValid() && App::State() == App::AppState::Menus && App::Connecting() == 0 &&
         App::GetMetagameHandlerClient().AwaitsServer();
}

}  // namespace

Routine AwaitedAnswer::Watch() {
  RealTime since = Time::Real();
  // After a long frame, the answer may be there already. So one check is not enough.
  int checks = 0;
  for (int ended = 0;; co_await RealSeconds{kCheckSeconds}) {
    const bool awaits = AwaitsAnswer();
    const int before = ended;
    if (awaits) ended = App::GetMetagameHandlerClient().TasksEnded();
    // Answers to other requests don't count for a player who waits for his own.
    if (!awaits || (ended != before && !App::IsClaimingAnything())) {
      since = Time::Real();
      checks = 0;
    }
    _sign->SetActive(++checks > 3 && Time::Real() - since > kPatientSeconds);
  }
}
