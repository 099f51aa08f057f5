// Rules that several windows ask before they show something.
#pragma once

#include <string>
#include <string_view>

#include "core/fwd.h"

// The kinds of day gates. Those of the two tips also reset the tip's check box.
enum class NextPopupLimit { ChampionshipTipPop, AnnouncementTipPop, Other, BountyWar };

namespace App {

// Whether the `Gate` of this name is open.
bool IsEnable(std::string_view key, NextPopupLimit popupType);
// Closes that gate until the server's midnight, `day` days from today.
void SetDayDate(std::string_view key, int day);
// The keys of the settings that hold the two tips' "not again today" check boxes.
std::string ChampionshtipTipSaveKey();
std::string BountyWarTipSaveKey();

// Whether following the game's page would still be rewarded.
bool CanShowFaceBookButton();
// The menus show their red dots from the second battle on.
bool CanShowNotications();

// Whether the store has an offer that the player has not seen. `RegisterOffersSeen` stores the
// offers up to the first new one as seen, and raises `OffersSeen`. So the mark for new offers comes
// back until the player has been to the store once for each.
bool CheckNewOffers();
void RegisterOffersSeen();
// Whether a promotion of coins or gems is running that the player has not looked at.
bool CheckSoftHardNotifition();

}  // namespace App
