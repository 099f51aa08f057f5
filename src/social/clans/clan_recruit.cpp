#include "social/clans/clan_recruit.h"

#include "app/per_world.h"
#include "engine/base/pending.h"

Event<>& App::RecruitClansUpdated() { return PerWorld<RecruitClansUpdated>(); }

GameScreen::Window* App::ClanRecruitPopup() {
  Pending("the clan war");
  return nullptr;
}
