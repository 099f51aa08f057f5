#include "app/requests/tournaments.h"

#include "profile/local_profile.h"

void App::UpdateTournaments() {
  GetTournaments(UserProfile().PublicId())->OnFinished(&GetInstance(), [](auto& request) {
    if (auto tournaments = request.ResultOr(nullptr))
      UserProfile().SetTournaments(std::move(tournaments));
  });
}
