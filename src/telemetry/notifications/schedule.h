#pragma once

#include <initializer_list>
#include <string>

#include "engine/time/date_time.h"
#include "platform/localization/localization_key.h"
#include "telemetry/notifications/notifications.h"

// Collects the notices of one schedule. Each block of it is one method, and adds only what its
// feature calls for at the moment.
class NoticeSchedule {
 public:
  using Notices = std::vector<ZRV::Modules::GameNotification>;

  Notices Build();

 private:
  // The text of one of these keys, drawn anew for each notice.
  using Keys = std::initializer_list<const char*>;

  void Add(std::string message, DateTime at, std::string id);
  void AddAny(Keys keys, DateTime at, std::string id);
  // The notice also shows the game's name, and a picture beside the text.
  void AddWithLook(std::string message, DateTime at, std::string id, const char* icon);

  void AddDeliveries();
  void AddEnergy();
  void AddLeague();
  void AddDailyMissions();
  void AddClanMission();
  void AddPackOffers();
  void AddRemoteOffer();
  void AddChests();
  void AddCoupon();
  void AddPiggyBank();
  void AddChampionship();
  void AddTeamWar();
  void AddSpecialOffers();

  DateTime _now;  // The device's clock.
  Notices _notices;
};
