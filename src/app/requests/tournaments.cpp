/*
 * Fetches the tournaments by the player's public id, after each sync or on request, and hands them
 * to the profile.
 */
#include "app/requests/tournaments.h"

#include "app/sync/refresh.h"
#include "profile/local_profile.h"

REFRESH_AFTER_SYNC(Last, App::UpdateTournaments);

void App::UpdateTournaments() {
  GetTournaments(UserProfile().PublicId())->OnFinished(&GetInstance(), [](auto& request) {
    if (auto tournaments = request.ResultOr(nullptr))
      UserProfile().SetTournaments(std::move(tournaments));
  });
}
