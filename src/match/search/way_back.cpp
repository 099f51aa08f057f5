#include "match/search/way_back.h"

#include "app/clock.h"
#include "app/overlays.h"
#include "app/requests/rankings.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "app/shell/battle_reconnect_manager.h"
#include "battle/session/tank_network_manager.h"
#include "engine/base/strings.h"
#include "garage/toasts/game_events_controller.h"
#include "match/results/unseen_battle_popup.h"
#include "metagame/records/competition/battle_history.h"
#include "profile/local_profile.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"

LIVES_WITH_APPLICATION(WayBack);

namespace {

BattleReconnectManager& Record() { return App::Get<BattleReconnectManager>(); }

constexpr int kMostTries = 3;

bool InMenus() { return App::State() == App::AppState::Menus && !App::ChangingScene(); }
bool IsAtHome() { return InMenus() && App::IsMetagameConnected() && !App::Connecting(); }

PopUpBuilder& Ask() {
  PopUpBuilder& question =
      PopUp::Build().WithNoYes(LocalizationKey("wayBack.title"),
                               LocalizationKey("wayBack.question"), [] { Session().TakePlace(); });
  question.WithAllowBackgroundClick(false).Show();
  return question;
}

}  // namespace

void WayBack::OnCreated() {
  Record().BattleReconnectEvent.Bind(this, [this](const std::string& address) {
    Stop(_telling);
    Stop(_offering);
    _offering = Start(Offer(address));
  });
  App::ServerSyncDone().Bind(this, &WayBack::OnSynced);
}

void WayBack::OnSynced() {
  if (_offering.IsRunning()) return;  // `Offer` tells the result itself.
  Stop(_telling);
  _telling = Start(TellResult(false));
}

Routine WayBack::Offer(std::string address) {
  co_await TellResult(false);
  const auto place = Record().UnseenBattle();
  if (!place || !InMenus()) co_return;

  const size_t colon = address.rfind(':');
  TankNetworkManager& session = Session();
  session.AskForPlace(address.substr(0, colon),
                      ParseNumber<int>(address.substr(colon + 1)).value_or(0), *place);
  co_await WaitWhile([&] { return session.IsAskingForPlace(); });
  if (session.HoldsPlace()) {
    const Ref<PopUpBuilder> question = &Ask();
    co_await WaitWhile([&] { return question && session.HoldsPlace(); });
    if (session.HoldsPlace()) {  // The player stays here.
      session.StopClient();
      co_return Record().OnPlayerWithdraw();
    }
    if (session.ClientConnection()) co_return;  // The player returns.
    if (question) question->Hide();
  }
  if (!InMenus()) co_return;
  Record().OnPlayerWithdraw();
  co_await TellResult(true);
}

Routine WayBack::TellResult(bool isOver) {
  std::shared_ptr<HandlerResponses::UserBattleHistory> history;
  // After the battle's end the client reconnects, which may interrupt this request. So it is tried
  // several times.
  for (int tries = 0; !history && tries < kMostTries; ++tries) {
    co_await WaitUntil(IsAtHome);
    if (!Record().UnseenBattle()) co_return;
    const auto answer = co_await App::GetUserBattleHistory(App::UserProfile().PublicId());
    history = answer->ResultOr(nullptr);
  }
  const auto battle = Record().UnseenBattle();
  if (!history || !battle || !InMenus()) co_return;
  const auto& known = history->battleHistories;
  const auto found =
      std::ranges::find(known, battle->battleId, &HandlerResponses::PastBattle::battleId);
  if (found != known.end()) {
    UnseenBattlePopup::Enqueue(*found, [] { Record().ForgetUnseenBattle(); });
  } else if (isOver || App::ServerTime() > battle->endsBy) {
    Record().ForgetUnseenBattle();
    if (isOver)
      App::GameEventsController().PlainTextPrompt(
          LocalizationKey("wayBack.endedWithout").GetLocalized());
  }
}
