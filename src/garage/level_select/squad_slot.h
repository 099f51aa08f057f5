#pragma once

#include <memory>

#include "metagame/records/parties/friendly_party.h"
#include "ui/widget.h"

class TankItem;

// One place in the player's squad: the member with his troop, or the wait for one.
class SquadSlot final : public ui::Widget {
 public:
  using Member = FriendlyBattleParty::Party::Member;
  struct TankInfo {
    void SetUp(const std::shared_ptr<TankItem>& item);

    Ref<Image> _tankTumb, _bgSelected;
    Ref<SceneObject> tank, notTank;
    Ref<Button> button;
    FIELDS(_tankTumb, _bgSelected, tank, notTank, button)
  };

  // Null for a free place.
  void SetUp(const Member* member);
  bool IsLocalPlayer() const;
  void OpenQuickTankPopup(int slotIndex);

 private:
  void Defaults() override { _tanks.resize(3); }
  void Wire(Wiring& w) override;

  std::optional<Member> _member;

  Ref<Text> _title, _statusText;
  Ref<Image> _color, _ourline, _rank;
  Ref<SceneObject> _leader, _readyGo;
  std::vector<TankInfo> _tanks;
  FIELDS(_title, _statusText, _color, _ourline, _rank, _leader, _readyGo, _tanks)
};
