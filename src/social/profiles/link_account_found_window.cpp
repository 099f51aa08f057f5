/*
 * Fetches the public profile of an account and sets it beside the local one. Setup() stores the id
 * and the callback and starts the request, which can be repeated from the retry button. Either
 * button closes the window, but just the load button runs the callback.
 */
#include "social/profiles/link_account_found_window.h"

#include "app/requests/rankings.h"
#include "app/services.h"
#include "app/session.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "metagame/records/user/user_profile.h"
#include "profile/local_profile.h"
#include "profile/records/player_card.h"
#include "ui/garage_audio.h"
#include "ui/kit/list_status.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LinkAccountProfile);
REGISTER_COMPONENT(LinkAccountFoundWindow);

void LinkAccountProfile::Setup(const User::Profile& userProfile) {
  const Def<RankData>& rank = userProfile.Rank();
  _userName->SetText(userProfile.Nickname());
  _userLevel->SetText("");
  _rankName->SetText(rank ? rank->Title() : "");
  if (rank) _rankBadge->SetSprite(rank->Sprite());
}

void LinkAccountFoundWindow::Wire(Wiring& w) {
  w.Click(_loadButton, &LinkAccountFoundWindow::LoadServerAccount);
  w.Click(_keepButton, &LinkAccountFoundWindow::KeepLocalAccount);
  w.On(_status->RetryTapped, &LinkAccountFoundWindow::Request);
}

void LinkAccountFoundWindow::Setup(UniqueId serverId, std::function<void()> load) {
  _serverId = serverId;
  _load = std::move(load);
  Request();
}

void LinkAccountFoundWindow::Request() {
  _cards->SetActive(false);
  _status->ShowWaiting();
  // The id is copied into the handler. If Setup() is called for B while the answer for A is under
  // way, A's answer no longer matches and is dropped, so it can't fill the card meant for B.
  App::GetPublicUserProfile(_serverId)->OnFinished(
      this, [this, asked = _serverId](const auto& ended) {
        if (asked != _serverId) return;
        const auto record = ended.ResultOr(nullptr);
        // A failed request and an empty answer both end here, with the cards still hidden.
        if (!record) return _status->ShowFailed();
        _status->Hide();
        _server->Setup(*HandlerResponses::Create(*record));
        _local->Setup(App::UserProfile());
        _cards->SetActive(true);
      });
}

void LinkAccountFoundWindow::LoadServerAccount() {
  App::ScreenManager()->Close(this);
  // Called after the window has been told to close, so a window opened by the callback comes
  // later. An empty callback is allowed.
  if (_load) _load();
}

void LinkAccountFoundWindow::KeepLocalAccount() {
  ui::Sounds().PlaySideBarButtons();
  App::ScreenManager()->Close(this);
}
