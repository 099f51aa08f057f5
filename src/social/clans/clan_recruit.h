// The clan that is suggested to a player who has none, and what joining it pays.
#pragma once

#include <optional>

#include "engine/world/event.h"
#include "metagame/records/clans/clan_lists.h"
#include "ui/fwd.h"

namespace App {

// The next opening of the menus may suggest a clan, once a day. The end of a battle sets this.
bool& UpdateRecruitClanInfo();
// None while no clan is suggested.
const std::optional<HandlerResponses::Clans::SuggestedClan>& RecruitClan();
Event<>& RecruitClansUpdated();
// The popup, filled with the suggested clan; null while none is suggested.
GameScreen::Window* ClanRecruitPopup();

// Whether joining a clan is rewarded now; players get that only once.
bool JoinClanHasReward();
// The number of coins in that reward; empty if the player can't get it any more.
std::optional<int> RecruitmentCoins();
// Books and shows the reward, which comes with an application or an accepted invitation. Nothing
// happens the second time.
void TakeRecruitmentReward();
// Accepts or declines a clan's invitation. Who accepts his first one gets the reward, too.
TaskPtr<bool> AnswerClanInvitation(UniqueId clanId, bool accept);
// Opens the page of the clan that the player has just joined, once he has seen the reward.
void OpenNewClan();

}  // namespace App
