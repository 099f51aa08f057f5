#include "social/profiles/link_account_found_window.h"

#include "app/requests/rankings.h"
#include "app/session.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "metagame/records/user/user_profile.h"
#include "profile/local_profile.h"
#include "profile/records/player_card.h"

REGISTER_COMPONENT(LinkAccountProfile);
REGISTER_COMPONENT(LinkAccountFoundWindow);

void LinkAccountProfile::Setup(const User::Profile& userProfile) {
  const Def<RankData>& rank = userProfile.Rank();
  _userName->SetText(userProfile.Nickname());
  _userLevel->SetText("");
  _rankName->SetText(rank ? rank->Title() : "");
  if (rank) _rankBadge->SetSprite(rank->Sprite());
}

void LinkAccountFoundWindow::Setup(UniqueId serverId) {
  for (const auto& card : {_server, _local}) card->SetActive(false);
  App::GetPublicUserProfile(serverId)->OnFinished(this, [this](const auto& ended) {
    const auto record = ended.ResultOr(nullptr);
    if (!record) return;
    _server->Setup(*HandlerResponses::Create(*record));
    _local->Setup(App::UserProfile());
    for (const auto& card : {_server, _local}) card->SetActive(true);
  });
}
