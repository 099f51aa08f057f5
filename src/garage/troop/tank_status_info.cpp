/*
 * Draws one troop slot as a card and turns its taps into popups and shops. TankStatusInfo::Show()
 * redraws the card from scratch: it picks a tank, a lent one before the player's own, switches the
 * panels, and goes on either to ShowTank() with its helpers or to the text of an empty slot. The
 * choice is not stored. Instead LentTank() is asked again wherever it matters, so a change of mode
 * takes effect with the next redraw or tap. Besides direct calls, SlotChanged and the details
 * popup's EquippedTechNodeChanged lead back to Show().
 */
#include "garage/troop/tank_status_info.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/window/store_window.h"
#include "core/text/amount_texts.h"
#include "core/text/time_texts.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tech_tree.h"
#include "data/tokens/commander_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/bounty_war/bounty_war_store_window.h"
#include "events/championship/championship_data.h"
#include "events/championship/championship_manager.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/quick_equip/quick_equip.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tech_tree/research/tank_details_popup.h"
#include "garage/tech_tree/tech_tree_utils.h"
#include "garage/troop/slot_facts.h"
#include "garage/troop/unlock_tank_slot_pop.h"
#include "metagame/records/events/pve.h"
#include "profile/local_profile.h"
#include "profile/profile_host.h"
#include "social/teams/team_utils.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/kit/rarity.h"
#include "ui/screen_manager.h"
#include "ui/texts/effect_texts.h"
#include "ui/theme.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LentGearItem);
REGISTER_COMPONENT(TankStatusInfo);

using HandlerResponses::BountyItemType;

namespace {

// The index ties this list to `_lentGear`: entry i of the layout shows this kind and opens its
// store tab, and Defaults() takes the number of places from here. Another order here gives the
// widgets of the layout other kinds.
constexpr std::array kLentGear{BountyItemType::Pattern, BountyItemType::Decal,
                               BountyItemType::Drone};

// Paint names its attribute, such as "ATK 10%". A drone has its own damage and adds none.
std::string ShortEffectOf(const Def<IdentifiedDefinition>& gear) {
  if (const auto custom = gear.As<TankCustomsData>())
    return Utils::CustomsEffectText(*custom, false, true, " ");
  const auto drone = gear.As<DronePowerUpData>();
  if (!drone) return {};
  return Utils::DroneEffectText(
      {drone->BaseAttributesChange().AttackIncrease(), UIAttrType::Attack});
}

}  // namespace

// The item only reports its tap. TankStatusInfo knows the kind by its index and picks the store
// tab.
void LentGearItem::Wire(Wiring& w) {
  w.OwnClick([this] { Tapped.Raise(); });
}

void LentGearItem::Show(const ChampionshipData& war, BountyItemType type, int slot) {
  const HandlerResponses::BountyStockItem* worn = war.InStock(war.InSlot(type, slot));
  const BountyWar::Piece piece = worn ? BountyWar::Describe(type, worn->id) : BountyWar::Piece();
  // The look hangs on the described piece, not on the stock entry, so a worn id for which
  // Describe() gives no data also shows as empty.
  const bool isWorn = static_cast<bool>(piece.data);
  _worn->SetActive(isWorn);
  _empty->SetActive(!isWorn);
  // A piece is spare if no slot of its type holds its uniqueId. With two decals in stock and one
  // worn on slot 0, an empty slot 1 gets the dot; once both are worn on other slots, it does not.
  _alert->Show(!isWorn && war.battleInfo &&
               std::ranges::any_of(war.battleInfo->stock, [&](const auto& item) {
                 return item.type == type && !std::ranges::count(war.Slots(type), item.uniqueId);
               }));
  if (!isWorn) return;
  _icon->SetSprite(piece.picture);
  _effectText->SetText(ShortEffectOf(piece.data));
  _timeText->SetActive(worn->expireTime.has_value());
  if (worn->expireTime)
    ui::StartCountdown(_timeText, *worn->expireTime,
                       {.format = Utils::FormatTimeSpanCountDownShort});
}

void TankStatusInfo::Defaults() {
  // ShowCommanders() clones the first place when it needs more, so this list must not start empty.
  _commanders.resize(3);
  _lentGear.resize(kLentGear.size());
}

void TankStatusInfo::Wire(Wiring& w) {
  w.Click(_button, [this] {
    // A lent tank is asked for first, so in a bounty war the tap leads to the store even if the
    // player has not unlocked this slot. In the popup, `isMain` is false, which keeps a locked
    // slot's button from leading to a battle.
    if (LentTank() ||
        TankSlotBuildFactoryManager::GetTankSlotStatus(slot) == TankSlotStatus::Unlocked)
      OpenQuickTankPopup();
    else
      UnlockTankSlotPop::Open(slot, false);
  });
  w.Click(_detailsButton, &TankStatusInfo::OpenTankDetailsPopup);
  w.Click(_ammoButton, &TankStatusInfo::OpenAmmoShop);
  for (size_t i = 0; i < _lentGear.size(); ++i) {
    if (!_lentGear[i]) continue;
    w.On(_lentGear[i]->Tapped, [this, i] {
      using enum BountyWarStoreWindow::StoreTab;
      // Patterns and decals share the Decorate tab; the drone has a tab of its own.
      BountyWarStoreWindow::Open(kLentGear[i] == BountyItemType::Drone ? Drone : Decorate, slot);
    });
  }
}

void TankStatusInfo::OnCreated() {
  // The event carries the index of the slot that changed, and `slot` is read when it arrives, so
  // it may be set after creation. A hidden card is not redrawn here, so whoever shows it again has
  // to call Show().
  App::TankSlotBuildFactoryManager().SlotChanged.Bind(this, [this](int changed) {
    if (changed == slot && ActiveInHierarchy()) Show();
  });
}

void TankStatusInfo::Show() {
  const User::LocalProfile& player = App::UserProfile();
  const std::shared_ptr<TankItem> lent = LentTank();
  const auto tank = lent                                 ? lent
                    : player.IsEquippedTankByIndex(slot) ? player.EquippedTanks()[slot]
                                                         : nullptr;
  _equipped->SetActive(tank != nullptr);
  _empty->SetActive(!tank);
  _detailsButton->SetActive(tank != nullptr);
  // A lent tank has the ammunition button in any case, while the player's own tank needs
  // UnlockedAmmo() as well.
  _ammoButton->SetActive(lent || (tank && player.UnlockedAmmo()));
  _lentPanel->SetActive(lent != nullptr);
  _lentRoom->SetActive(lent != nullptr);
  if (lent) ShowLentGear();
  // This has to come before the branch. ShowTank() does not touch `_buildTimeText`, so a countdown
  // left from the empty state would go on behind the tank.
  ui::StopCountdown(_buildTimeText);
  if (tank) return ShowTank(tank);
  // The callback is Show() itself, so the card chooses its whole state anew instead of patching
  // the empty look.
  ShowEmptySlot(slot, {_stateIcon, _emptyText, _progressText, _buildTimeText}, [this] { Show(); });
}

void TankStatusInfo::Dismiss() { ui::StopCountdown(_buildTimeText); }

void TankStatusInfo::ShowTank(const std::shared_ptr<TankItem>& tank) {
  const TankFacts facts = DescribeTank(tank);
  _face->SetColor(ui::ColorOf(facts.isPremium ? ui::Rarity::Legendary : ui::Rarity::Rare));
  _picture->SetSprite(facts.picture);
  _title->SetText(facts.title);
  _tier->SetText(Utils::IntToRoman(tank->Tier()));
  _power->SetText(Format("{0:N0}", facts.power));
  // Among lent tanks slot 0 has the mark; otherwise it follows the profile's equipped index.
  _first->SetActive(slot == (LentTank() ? 0 : App::UserProfile().EquippedTankIndex()));
  ShowTierTip(*tank);
  ShowTech(tank);
  ShowCommanders(*tank);
}

// The skill in use, or words that tell whether a researched one waits for being used.
void TankStatusInfo::ShowTech(const std::shared_ptr<TankItem>& tank) {
  const Def<SkillData> skill = tank->EquippedTechSkill();
  ui::ShowOrHide(*_techIcon, skill ? skill->Thumbnail() : Asset<Sprite>());
  _techText->SetActive(!skill);
  if (skill) return;
  // One researched node with a skill is enough for the text that a skill waits. Nodes without a
  // skill do not count, however far the tree is researched.
  const bool canEquip =
      std::ranges::any_of(tank->TechTreeInfo().AllNodes(), [&](const TechTreeNode* node) {
        return node->Skill() &&
               TechTreeUtils::GetState(tank, *node) == TechTreeUtils::NodeState::Done;
      });
  _techText->SetText((canEquip ? _techUnEquippedKey : _techLockedKey).GetLocalized());
}

void TankStatusInfo::ShowCommanders(const TankItem& tank) {
  // The empty list for a lent tank makes the loop below clear all places, so no commanders of the
  // player's own tank stay visible.
  const auto ids = LentTank() ? std::vector<UniqueId>()
                              : ProfileHost::Current().GetCurTankEquipCommanderIds(tank.UniqueId());
  // A tank can have any number of commanders.
  while (_commanders.size() < ids.size())
    _commanders.emplace_back(
        &Instantiate(_commanders.front(), _commanders.front()->Object().Parent()));
  // Runs over the places, not the ids, to clear what an earlier tank with more commanders left
  // behind. With 4 places and 2 ids, places 2 and 3 are passed an empty sprite.
  for (size_t i = 0; i < _commanders.size(); ++i) {
    const Def<CommanderData> commander =
        i < ids.size() ? App::UserProfileData().CommanderDatas().Get(ids[i]) : nullptr;
    ui::ShowOrHide(*_commanders[i], commander ? commander->Thumbnail() : Asset<Sprite>());
  }
}

// Call this only while LentTank() gives a tank, as Show() does. That implies a running war, which
// is dereferenced here without a test.
void TankStatusInfo::ShowLentGear() {
  const auto war = App::ChampionshipManager().PlayerBountyWarChampionship();
  for (size_t i = 0; i < _lentGear.size(); ++i) _lentGear[i]->Show(*war, kLentGear[i], slot);
}

// Each check looks at the current mode, so at most one of them decides. Without a level selection,
// or in a mode not named here, `isOther` stays false and the mark is hidden.
void TankStatusInfo::ShowTierTip(const TankItem& tank) {
  using Mode = LevelSelectController::Mode;
  const auto levels = ui::Find<LevelSelectController>();
  const bool inDrill = levels && levels->Current() == Mode::PveBattle;
  // The limit is compared for equality, not as a maximum: a limit of 5 marks a tank of tier 4 as
  // well as one of tier 6. A drill without stage data marks nothing.
  bool isOther =
      inDrill && levels->StageData() && levels->StageData()->tankTierLimit != tank.Tier();
  // Only tanks of the team's tier fight in its match.
  const auto& team = App::UserProfile().CurrentTeam();
  if (levels && levels->Current() == Mode::Team && team)
    isOther = TeamUtils::TierOf(*team) != tank.Tier();
  bool isBetweenRounds = false;
  if (levels && levels->Current() == Mode::Championship &&
      App::ChampionshipManager().IsPlayerSigned()) {
    // Between two rounds no tank can fight.
    const auto entry = App::ChampionshipManager().ChampionshipEntry();
    // A missing entry counts as a pause between rounds. The next line depends on this, since it
    // reads the entry only if `isBetweenRounds` is false.
    isBetweenRounds = !entry || !entry->round.Active();
    isOther = isBetweenRounds || entry->championship->tier != tank.Tier();
  }
  canUseToChampionshipTip->SetActive(isOther);
  // Gold goes with the drill's advice, red with the modes that refuse the tank.
  canUseToChampionshipTip->SetColor(inDrill ? ui::Theme::kGold : ui::Theme::kRed);
  _tierTip->SetText(
      LocalizationKey(isBetweenRounds ? "levelSelect.betweenRounds" : "levelSelect.wrongTier")
          .GetLocalized());
}

void TankStatusInfo::TryOpenClaimPopup() {
  // IsClaimDue() is false while the popup is on top or the slot is changing, which keeps repeated
  // calls from opening it again.
  if (UnlockTankSlotPop::IsClaimDue(slot)) UnlockTankSlotPop::Open(slot);
}

void TankStatusInfo::OpenQuickTankPopup() {
  if (LentTank()) return BountyWarStoreWindow::Open(BountyWarStoreWindow::StoreTab::Decorate, slot);
  const auto levels = ui::Find<LevelSelectController>();
  QuickEquip::ShowTankPopup(slot, QuickEquip::Tab::Tank, levels ? levels->TierOfCompetition() : 0);
}

void TankStatusInfo::OpenTankDetailsPopup() {
  const auto& tanks = App::UserProfile().EquippedTanks();
  std::shared_ptr<TankItem> tank = LentTank();
  // `slot` is a public field, so both ends are checked before it is used as an index. An empty
  // slot passes the check but yields null, and then no popup opens.
  if (!tank && slot >= 0 && slot < std::ssize(tanks)) tank = tanks[slot];
  if (!tank) return;
  // A skill changed inside the popup has to reach the card behind it, so the event leads to a full
  // redraw.
  ui::Get<TankDetailsPopup>()->EquippedTechNodeChanged.Bind(this, &TankStatusInfo::Show);
  ui::Get<TankDetailsPopup>()->TakeAdvise(tank);
  App::ScreenManager()->AppendWindow(ui::Get<TankDetailsPopup>());
}

void TankStatusInfo::OpenAmmoShop() {
  ui::Sounds().PlayOpenStore();
  if (LentTank()) return BountyWarStoreWindow::Open(BountyWarStoreWindow::StoreTab::Ammo);
  const Ref store = ui::Get<StoreWindow>();
  _subWeaponAmmoData ? store->ShowAmmo(*_subWeaponAmmoData) : store->ShowAmmo();
  App::ScreenManager()->ShowScreen(Screens::Store);
}

void TankStatusInfo::RefreshBountyWarInfos() {
  if (ActiveInHierarchy()) Show();
}

// A bounty war lends its own tanks.
std::shared_ptr<TankItem> TankStatusInfo::LentTank() const {
  const auto levels = ui::Find<LevelSelectController>();
  // The mode decides, not the existence of a war: a player who is in one still sees their own
  // tanks in the other modes. A slot past the end also gives null, such as slot 2 with two lent
  // tanks, and Show() then turns to the player's own tank.
  if (!levels || levels->Current() != LevelSelectController::Mode::BountyWar) return nullptr;
  const auto war = App::ChampionshipManager().PlayerBountyWarChampionship();
  return war && slot < std::ssize(war->ActivateTanks()) ? war->ActivateTanks()[slot] : nullptr;
}
