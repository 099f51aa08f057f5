/*
 * Describes a mission of the clan grid and the item that shows how far it has come. The definition
 * keeps the fixed part, such as the type, the parameters and a target, and CreateItem makes an
 * item with a handle back to it. The item has counters of its own, filled from the server's state,
 * so its Target can differ from the definition's.
 */
#pragma once

#include "core/types/nullable.h"
#include "data/item.h"
#include "data/missions/described_mission.h"
#include "data/overridable.h"
#include "metagame/records/clans/clan_missions.h"

// Declared early because the definition names the item in its alias and factories before the class
// itself follows.
class Clan9PalaceMissionItem;

// One field of a clan's grid of nine missions.
class Clan9PalaceMissionData final : public DescribedMission {
 public:
  using Item = Clan9PalaceMissionItem;
  // Each kind has one name in ChangeStrToType; a new kind without an entry there cannot be set by
  // text.
  enum class MissionType {
    UseCard,
    GetScore,
    CostAmmo,
    Win,
    PartUpgrade,
    KillTank,
    CommanderUpgrade,
    Rank,
    FinishBattle
  };

  // From the server's lower-case names.
  static std::optional<MissionType> ChangeStrToType(std::string_view text);

  // Leaves Current and Target at 0, so the item cannot be collected until they are filled.
  std::shared_ptr<Clan9PalaceMissionItem> CreateItem();
  std::shared_ptr<Clan9PalaceMissionItem> CreateItem(
      const HandlerResponses::PalaceMissionState& missionData);

  // The type is written as engine::Sprite because the name of this method hides it inside the
  // class.
  const Asset<engine::Sprite>& Sprite() const { return _taskSprite; }
  MissionType Type() const { return _type; }
  void SetType(MissionType value) { _type.Override(value); }
  // An unknown text changes nothing.
  void SetMissionType(std::string_view text);
  int Target() const { return _target; }
  void SetTarget(int value) { _target.Override(value); }

  std::optional<int> IntParam() const { return _nParam.Get(); }
  // The value is wrapped by hand since the field holds a NullableInt; no value is passed on as an
  // empty optional.
  void SetIntParam(std::optional<int> value) {
    _nParam.Override(value ? std::optional<NullableInt>(*value) : std::nullopt);
  }
  const std::vector<int>& ListParam() const { return _listParams; }
  void SetListParam(std::optional<std::vector<int>> value) {
    _listParams.Override(std::move(value));
  }
  const std::vector<std::string>& ListParamStr() const { return _listParamsStr; }
  void SetListParamStr(std::optional<std::vector<std::string>> value) {
    _listParamsStr.Override(std::move(value));
  }
  const std::string& SParam() const { return _sParam; }
  void SetSParam(std::optional<std::string> value) { _sParam.Override(std::move(value)); }

 private:
  Asset<engine::Sprite> _taskSprite;
  Overridable<MissionType> _type;
  Overridable<int> _target;
  Overridable<NullableInt> _nParam;
  Overridable<std::vector<int>> _listParams;
  Overridable<std::vector<std::string>> _listParamsStr;
  Overridable<std::string> _sParam;
  FIELDS_AND(DescribedMission, _taskSprite, _type, _target, _nParam, _listParams, _listParamsStr,
             _sParam)
};

class Clan9PalaceMissionItem final : public DataItem, public MissionProgress, public IDescripted {
 public:
  explicit Clan9PalaceMissionItem(Def<Clan9PalaceMissionData> data) : DataItem(std::move(data)) {}

  Def<Clan9PalaceMissionData> Data() const { return DataAs<Clan9PalaceMissionData>(); }
  std::string Description() const override;
  // Without the check for 0, a fresh item with 0 of 0 would count as done.
  bool CanCollect() const override { return Target != 0 && !isCollet && Current >= Target; }
  bool Collected() const override { return isCollet; }
  bool ShowProgressBar() const override { return false; }

  // CreateItem copies only Current and Target from the server's state; Contribution and isCollet
  // keep these defaults there.
  int Current = 0, Target = 0, Contribution = 0;
  bool isCollet = false;
};
