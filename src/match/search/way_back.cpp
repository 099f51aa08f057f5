/*
 * Brings a player back to an online battle he has dropped out of, or tells him how it ended. Two
 * events start the same routine, which waits until he is at home in the menus, asks the server's
 * battle history and then, if that knows nothing yet, calls the battle's room. A kept place leads
 * to a question, a result to a popup that is handed Forget. The reconnect record is the shared
 * state: it names the battle and the room, and the routine ends once it holds no unseen battle.
 */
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
#include "engine/netplay/enet_link.h"
#include "match/results/unseen_battle_popup.h"
#include "metagame/records/competition/battle_history.h"
#include "profile/local_profile.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"

LIVES_WITH_APPLICATION(WayBack);

namespace {

using TankNetwork::KeptPlace;

// Counts only failed history requests. Rounds that got a history and called the room are not
// limited by it.
constexpr int kMostTries = 3;
constexpr double kPauseBetweenCalls = 10;

BattleReconnectManager& Record() { return App::Get<BattleReconnectManager>(); }

bool InMenus() { return App::State() == App::AppState::Menus && !App::ChangingScene(); }
bool IsAtHome() { return InMenus() && App::IsMetagameConnected() && !App::Connecting(); }

PopUpBuilder& Ask() {
  PopUpBuilder& question =
      PopUp::Build().WithNoYes(LocalizationKey("wayBack.title"),
                               LocalizationKey("wayBack.question"), [] { Session().TakePlace(); });
  question.WithAllowBackgroundClick(false).Show();
  return question;
}

// Splits at the last colon, so that a host containing colons stays whole: "host:7777" gives "host"
// and 7777. A port that is no number becomes 0.
void CallRoom(const std::string& address, const KeptPlace& place) {
  const size_t colon = address.rfind(':');
  Session().AskForPlace(address.substr(0, colon),
                        ParseNumber<int>(address.substr(colon + 1)).value_or(0), place);
}

// A call that has only failed tells nothing.
bool HasRoomSaidNo() {
  constexpr int kAnswers[] = {TankNetworkManager::ErrorInvalidToken,
                              TankNetworkManager::ErrorMatchNotReady,
                              TankNetworkManager::ErrorReconnectionTimeout, LinkError::kRefused};
  return std::ranges::count(kAnswers, Session().ClientState().Error.code) > 0;
}

void Forget() {
  Record().OnPlayerWithdraw();
  Record().ForgetUnseenBattle();
}

}  // namespace

void WayBack::OnCreated() {
  Record().BattleReconnectEvent.Bind(this, &WayBack::Begin);
  App::ServerSyncDone().Bind(this, &WayBack::Begin);
}

void WayBack::Begin() {
  // Both events may come while a battle is being followed; a second routine would ask the player
  // twice.
  if (!_following.IsRunning()) _following = Start(Follow());
}

// The server is asked first, and again after the room has said no: it may have booked the result
// meanwhile.
Routine WayBack::Follow() {
  TankNetworkManager& session = Session();
  // Lives outside the loop, so that a room's refusal is remembered while the history is asked once
  // more.
  bool isOver = false;
  for (int tries = 0; tries < kMostTries;) {
    co_await WaitUntil(IsAtHome);
    if (!Record().UnseenBattle()) co_return;
    const auto answer = co_await App::GetUserBattleHistory(App::UserProfile().PublicId());
    const auto history = answer->ResultOr(nullptr);
    // Read again, because the record may have changed while the request was under way.
    const auto battle = Record().UnseenBattle();
    if (!battle) co_return;
    if (!history) ++tries;
    if (!history || !IsAtHome()) continue;

    const auto& known = history->battleHistories;
    const auto found =
        std::ranges::find(known, battle->battleId, &HandlerResponses::PastBattle::battleId);
    if (found != known.end()) co_return UnseenBattlePopup::Enqueue(*found, Forget);
    const auto& entry = history->returnedEntry;
    if (entry && entry->battleId == battle->battleId)
      co_return LostBattlePopup::Enqueue(entry, Forget);

    // Added to the old value, not assigned: a room's no still counts before the time has run out.
    isOver |= App::ServerTime() > battle->endsBy;
    const std::string room = Record().RoomOfLastBattle();
    if (room.empty()) co_return isOver ? Forget() : void();  // The player has given the battle up.
    if (isOver) {
      // A returned entry that names no battle is taken for this one's only if the player never
      // drove in it.
      const bool isEntryBack = entry && entry->battleId.IsEmpty() && !battle->hasDriven;
      co_return LostBattlePopup::Enqueue(isEntryBack ? entry : std::nullopt, Forget);
    }

    CallRoom(room, *battle);
    co_await WaitWhile([&] { return session.IsAskingForPlace(); });
    if (session.HoldsPlace()) {
      const Ref<PopUpBuilder> question = &Ask();
      // Ends when the question is gone or the place is no longer held. The checks below tell apart
      // a no, a yes, and a place lost while he was thinking.
      co_await WaitWhile([&] { return question && session.HoldsPlace(); });
      if (session.HoldsPlace()) {  // The player stays here.
        session.StopClient();
        co_return Record().OnPlayerWithdraw();
      }
      if (session.ClientConnection()) co_return;  // The player returns.
      if (question) question->Hide();
    } else if (!(isOver = HasRoomSaidNo())) {
      // Only an unclear failure waits here; after a refusal the loop goes straight back to the
      // history.
      co_await Seconds{kPauseBetweenCalls};
    }
  }
}
