/*
 * Shows one place of the team, either a member with his tanks and power or the invitation to fill
 * it, and turns taps into calls to the lobby controller, popups or EventItemClicked. Setup keeps a
 * copy of the member in _data, and the click handlers and IsLocalPlayer work from that copy. The
 * power shown is built from the member's own tanks, upgrades and looks, counting just those of the
 * team's tier.
 */
#include "social/teams/lobby/team_members_item.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/progress/flag_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_utils.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/quick_equip/quick_equip.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/troop/tank_slot_build_factory_manager.h"
#include "profile/local_profile.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "social/teams/team_recruit_popup.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TeamMembersItem);

namespace {

using Member = TeamMembersItem::Member;

// The member's lists may be shorter than the number of slots. Index 3 in a list of two gives a
// default T, which for an optional is an empty one, and not a read past the end.
template <class T>
T EntryAt(const std::vector<T>& list, size_t index) {
  return index < list.size() ? list[index] : T();
}

// The member's own tank, with its upgrades and looks.
std::shared_ptr<TankItem> TankOf(const Member& member, const Def<TankData>& data, size_t slot) {
  const Catalogue& catalogue = Catalogue::Current();
  // The item starts from the tank's definition, and what the member has put on it is applied over
  // that. Decals and patterns are found by slot; an empty slot looks up the empty id, and when
  // nothing is found the item keeps its own look.
  const std::shared_ptr<TankItem> tank = data->CreateItem();
  if (const auto decal =
          catalogue.tankDecals.Get(EntryAt(member.equippedDecals, slot).value_or(UniqueId::Empty)))
    tank->SetEquippedDecal(decal->CreateDecalItem());
  if (const auto pattern = catalogue.tankPatterns.Get(
          EntryAt(member.equippedPatterns, slot).value_or(UniqueId::Empty)))
    tank->SetEquippedPattern(pattern->CreatePatternItem());
  // Upgrades are matched by tank id and not by slot. A member without an entry for this tank
  // leaves the item at its starting levels.
  const auto info = std::ranges::find(member.equippedTanksInfo, IdOf(data),
                                      &TeamBattleParty::PartyTankParts::tankId);
  if (info == member.equippedTanksInfo.end()) return tank;
  const TeamBattleParty::PartyParts& levels = info->partsLevels;
  // A part never drops below the level the item already has: a received 0 for a part that starts
  // at 1 leaves it at 1, while a received 4 raises it to 4.
  for (const auto& [part, level] : {std::pair(TankPartName::Track, levels.track),
                                    std::pair(TankPartName::Engine, levels.engine),
                                    std::pair(TankPartName::Muzzle, levels.muzzle),
                                    std::pair(TankPartName::Turret, levels.turret),
                                    std::pair(TankPartName::Chassis, levels.chassis)})
    tank->PartsUpgrades().Set(part, std::max(level, tank->PartsUpgrades()[part]));
  return tank;
}

}  // namespace

void TeamMembersItem::TankInfo::Setup(const Def<TankData>& data) {
  tank->SetActive(static_cast<bool>(data));
  notTank->SetActive(!data);
  if (!data) return;
  _tankTumb->SetSprite(data->Thumbnail());
  _tierText->SetText(Utils::IntToRoman(data->Tier()));
  _tierIcon->SetColor(Utils::ConvertTierColor(data->Tier()));
}

// The index in this vector is the slot number, on which both Wire and ShowTanks rely.
void TeamMembersItem::Defaults() { _tankInfos.resize(User::Profile::EquippedTanksCount); }

void TeamMembersItem::Wire(Wiring& w) {
  w.Click(_itemClickButton, [this] {
    // PublicId is read at the time of the tap, since Setup can put another member into the same
    // item after the wiring is done.
    if (!PublicId.IsEmpty()) EventItemClicked.Raise(PublicId);
  });
  w.Click(_inviteButton, &TeamMembersItem::ShowTeamRecruitPopup);
  w.Click(_kickObj, &TeamMembersItem::Kick);
  w.Click(_prepareTipImage, &TeamMembersItem::ShowPrepareTipMessage);
  for (int slot = 0; const TankInfo& info : _tankInfos) {
    // The slot is captured by value, because the counter moves on and is gone by the time of a
    // tap.
    w.Click(info.button, [this, slot] { OpenQuickTankPopup(slot); });
    ++slot;
  }
}

bool TeamMembersItem::IsLocalPlayer() const {
  return _data && _data->publicId == App::UserProfile().PublicId();
}

void TeamMembersItem::Setup(const Member* member, int tier) {
  // This has to come first, as IsLocalPlayer compares _data and is called several times below.
  _data = member ? std::optional(*member) : std::nullopt;
  _inviteContent->SetActive(!member);
  _membersContent->SetActive(member != nullptr);
  PublicId = member && !IsLocalPlayer() ? member->publicId : UniqueId();
  // On a free place the button stays active too, but its handler does nothing while PublicId is
  // empty.
  _itemClickButton->SetActive(!IsLocalPlayer());
  _localPlayerBorder->SetActive(IsLocalPlayer());
  if (!member) return;
  const Catalogue& catalogue = Catalogue::Current();
  _leaderObj->SetActive(member->leader);
  // The leader gets neither of the two marks, whatever his ready flag says.
  _readyObj->SetActive(member->ready && !member->leader);
  _notReadyObj->SetActive(!member->ready && !member->leader);
  _kickObj->SetActive(!member->leader && App::UserProfile().IsTeamLeader());
  _prepareTipImage->SetActive(!IsLocalPlayer() && !member->leader && !member->ready);
  // A rank id that the catalogue does not know falls back to its first rank; the flag below does
  // the same.
  const Def<RankData> rank = catalogue.ranks.Get(member->rankId, catalogue.ranks[0]);
  _rankIcon->SetSprite(rank->Sprite());
  _rankText->SetText(rank->Title());
  _flag->SetSprite(catalogue.flags.Get(member->countryFlagId, catalogue.flags[0])->Sprite());
  _nickNameText->SetText(member->name);
  _powerText->SetText(Format("{0:N0}", ShowTanks(*member, tier)));
}

// Shows the member's tanks, and returns the power of those that have the team's tier.
int TeamMembersItem::ShowTanks(const Member& member, int tier) {
  int power = 0;
  for (size_t slot = 0; TankInfo & info : _tankInfos) {
    const UniqueId id = EntryAt(member.equippedTanks, slot).value_or(UniqueId::Empty);
    const Def<TankData> data = Catalogue::Current().tanks.Get(id);
    info.Setup(data);
    info.notUse->SetActive(data && data->Tier() != tier);
    info.button->SetActive(IsLocalPlayer());
    // With a team tier of 5 and tanks of tiers 5, 5 and 4, the first two are summed and the third
    // is only marked by notUse.
    if (data && data->Tier() == tier) power += CurrentTankPower(*TankOf(member, data, slot));
    ++slot;
  }
  return power;
}

void TeamMembersItem::Kick() {
  if (!_data) return;
  // The id is captured instead of this, so the answer still concerns the member who was asked
  // about if the item has been refilled meanwhile. The team is read when the player confirms, and
  // nothing is sent if he has none by then.
  const auto kick = [id = _data->uid] {
    if (const auto& team = App::UserProfile().CurrentTeam())
      App::Get<TeamLobbyController>().KickTeam(team->teamId, id);
  };
  PopUp::Build()
      .WithNoYes(LocalizationKey("team.kickTitle"), LocalizationKey("team.kickQuestion"), kick)
      .Destructive()
      .Show();
}

void TeamMembersItem::ShowPrepareTipMessage() {
  // The pending "Remind" call doubles as the cooldown: until it fires after kRemindPause seconds,
  // further taps are dropped.
  if (!_data || IsInvoking("Remind")) return;
  App::Get<TeamLobbyController>().ShowPrepareTipMessage(_data->name);
  _prepareTipImage->SetInteractable(false);
  Invoke("Remind", kRemindPause, [this] { _prepareTipImage->SetInteractable(true); });
}

void TeamMembersItem::ShowTeamRecruitPopup() {
  App::ScreenManager()->AppendWindow(ui::Get<TeamRecruitPopup>());
}

void TeamMembersItem::OpenQuickTankPopup(int slotIndex) {
  // A true IsLocalPlayer also means that _data holds a member, so it can be read below without
  // another check.
  if (!IsLocalPlayer()) return;
  // The leader may change tanks at any time, others only while they are not ready. A ready member
  // is told why not, but only on an unlocked slot; on other slots the tap has no effect.
  if (_data->leader || !_data->ready)
    return QuickEquip::ShowTankPopup(slotIndex, QuickEquip::Tab::Tank);
  if (TankSlotBuildFactoryManager::GetTankSlotStatus(slotIndex) == TankSlotStatus::Unlocked)
    App::GameEventsController().PlainTextPrompt(
        LocalizationKey("team.readyCannotChange").GetLocalized());
}
