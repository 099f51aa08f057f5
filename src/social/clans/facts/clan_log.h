#pragma once

#include <string>

#include "core/definitions/def.h"
#include "metagame/records/clans/clan.h"

class SocialCardItemData;

// One line of the clan's log: the time, and what has happened. Empty for an unknown kind of notice.
std::string ClanLogLine(const HandlerResponses::Clans::ClanLogNotice& notice);

// The card that a notice of type "buyClanCard" tells of; null if the store has it no more.
Def<SocialCardItemData> ClanCardOf(const HandlerResponses::Clans::ClanLogNotice& notice);

// "Armor 9%": what the clan's card does with so many buyers. Empty for a card without an effect.
std::string ClanCardEffect(const SocialCardItemData& card, int buyers);
// "9%": the same without the attribute, and what each buyer adds.
std::string ClanCardShare(const SocialCardItemData& card, int buyers);
std::string ClanCardStep(const SocialCardItemData& card);
