#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "engine/math/color.h"
#include "metagame/records/clans/clan_war.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class UserName;

// A player of either clan, with what he has scored in the war.
struct ClanWarMemberEntry {
  HandlerResponses::Clans::ClanWarContribution member;
  ClanBadgeInfo clanBadge;
  std::string clanName;
};

class ClanWarMemberCell final : public ui::Cell {
 public:
  static constexpr float kHeight = 64;

  // With the player's public id.
  Event<UniqueId> EventItemClicked;

  // `index` is the player's place, from 1.
  void Setup(const ClanWarMemberEntry& memberEntry, int index);
  void ShowProfile();

 private:
  void Wire(Wiring& w) override;
  void OnStart() override;

  ClanWarMemberEntry _entry;
  bool _wasSetUp = false;

  Ref<UserName> _name;
  Ref<Text> _score, _place, _clanName, _waitingForNextWar;
  Ref<SceneObject> _lowContribution, _timeout, _self, _rankEffect;
  Ref<Image> _clanBadge, _rank;
  LocalizationKey _playersKey = "clanWar.players", _clanKey = "clanWar.clan",
                  _killsKey = "clanWar.killsHeading";
  FIELDS_AND(ListCell, _name, _score, _place, _clanName, _waitingForNextWar, _lowContribution,
             _timeout, _self, _rankEffect, _clanBadge, _rank, _playersKey, _clanKey, _killsKey)
};

// What a clan's synchronised victories have added to its score.
class ClanWarBonusKillCell final : public ui::Cell {
 public:
  void Setup(int64_t score, const std::string& clanName);

 private:
  Ref<Text> _score, _clanName;
  FIELDS_AND(ListCell, _score, _clanName)
};
