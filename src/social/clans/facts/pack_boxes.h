// The gift boxes that a member has bought for the whole clan. Each member may claim a box once.
#pragma once

#include "core/definitions/def.h"
#include "engine/canvas/scrolling/list_view.h"
#include "metagame/records/clans/clan_store.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class SocialMemberItemData;
namespace HandlerResponses {
struct ChestRewards;
}
namespace ui {
class TimerChip;
}

namespace PackBoxes {

using ClanPackBox = HandlerResponses::Clans::ClanPackBox;

enum class Status { Expired, NoneLeft, Received, Claimable };
Status StatusOf(const ClanPackBox& box);
// Those to claim come first, then those that the player has claimed, the empty and the expired
// ones; the newest first among equals.
std::vector<ClanPackBox> Sort(std::vector<ClanPackBox> boxes);
// Whether the player's clan has a box that he can still claim.
bool HasAlert();
// "Claimed", or why the box can't be claimed; empty for one that can.
std::string TextOf(Status status);
// Whether the player has done enough for the clan to claim the box. If not, it tells how much he
// needs.
bool CheckContribution(const Def<SocialMemberItemData>& data);
// Shows what a claim has brought (`ClanStoreManager::ClaimPackBoxFinished`).
void ShowClaimed(const std::vector<HandlerResponses::ChestRewards>* rewards, bool succeeded,
                 int state);

}  // namespace PackBoxes

// One box in the list of the clan's front page.
class SocialPackItemCell final : public ui::Cell {
 public:
  using ClanPackBox = HandlerResponses::Clans::ClanPackBox;

  // The box is too old to be listed.
  Event<> HideAction;
  Event<SocialPackItemCell&> ReceiveItemAction;

  void Setup(const ClanPackBox& box);
  const ClanPackBox& Pack() const { return _pack; }
  UniqueId PackId() const { return _pack.packBoxId; }
  void SetProcessing(bool processing);
  void ReceiveItem();
  // Whether the player has done enough for the clan to claim the box.
  bool HasEnergySelfScroe() const;

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void Tick();
  void ShowStatus();

  ClanPackBox _pack;
  Def<SocialMemberItemData> _data;
  bool _expired = false;

  Ref<Text> _title, _curText, _totalText;
  Ref<Image> _icon;
  Ref<ui::TimerChip> _time;
  Ref<Button> _receiveBtn;
  Ref<SceneObject> _received, _noneLeft, _expiredMark;
  LocalizationKey _commonTitleKey = "clans.box.from", _assistanceTitleKey = "clans.box.assistance",
                  _notEnoughKey = "clans.box.contribution";
  FIELDS_AND(ListCell, _title, _curText, _totalText, _icon, _time, _receiveBtn, _received,
             _noneLeft, _expiredMark, _commonTitleKey, _assistanceTitleKey, _notEnoughKey)
};
