/*
 * Gathers the sections of the game data into one Document, which owns them by value. The section
 * types come from the included headers, and FIELDS ties the members to the data by name. Some
 * sections are optional, so that a missing one can be told from an empty one. For the others that
 * difference shows in `lacking`, as far as the reader's table of required members covers them. The
 * functions that fill a Document and write it out again are in document.cpp.
 */
#pragma once

#include "metagame/records/game_data/activity.h"
#include "metagame/records/game_data/battle.h"
#include "metagame/records/game_data/chests.h"
#include "metagame/records/game_data/clan.h"
#include "metagame/records/game_data/commander.h"
#include "metagame/records/game_data/events.h"
#include "metagame/records/game_data/game.h"
#include "metagame/records/game_data/military_merit.h"
#include "metagame/records/game_data/missions.h"
#include "metagame/records/game_data/power_ups.h"
#include "metagame/records/game_data/store.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

// The game data that the server publishes; it is laid over the definitions after a connect.
struct Document {
  GameInfo game;
  DailyMissions dailyMissions;
  ClanMissions clanMissions;
  // Neither optional nor in the table of required members, so an absent section looks the same as
  // an empty one. The same goes for battlePacks.
  IdMap<MainMission> mainMissions;
  std::optional<NewMissions> newMissions;
  Battle battle;
  InitialUser initialUser;
  Store store;
  std::optional<Clan> clan;
  std::optional<std::vector<MilitaryMerit>> militaryMerit;
  std::optional<PowerUpCards> powerUpCards;
  Chests chests;
  std::optional<ClanRecruit> clanRecruit;
  std::optional<ClanWar> clanWars;
  std::optional<PowerupShopStats> powerupShop;
  std::vector<BattlePack> battlePacks;
  std::optional<PraiseReview> praiseReview;
  std::optional<FackbookReward> concernFbReward;
  // Optional in type and yet in the table of required members: when it is absent, the read
  // succeeds but "activity" is noted in `lacking`.
  std::optional<Activity> activity;
  std::optional<DailyCheckinReward> newCheckInRewards;
  std::optional<CheckInRewards> checkInRewards;
  IdMap<OfferData> events;
  std::optional<CommanderInfo> commander;

  // The paths of the members that every document must have, and this one had not when it was read.
  std::vector<std::string> lacking;

  // `lacking` is left out on purpose of the mapping, as it describes the reading and is no part of
  // the data.
  FIELDS(game, dailyMissions, clanMissions, mainMissions, newMissions, battle, initialUser, store,
         clan, militaryMerit, powerUpCards, chests, clanRecruit, clanWars, powerupShop, battlePacks,
         praiseReview, concernFbReward, activity, newCheckInRewards, checkInRewards, events,
         commander)
};

}  // namespace HandlerResponses::Metagame

extern template const Type& engine::TypeOf<HandlerResponses::Metagame::Document>();
