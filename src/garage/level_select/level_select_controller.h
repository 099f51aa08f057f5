#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/time/date_time.h"
#include "garage/top_bar/top_bar_page.h"
#include "metagame/records/fwd.h"
#include "profile/fwd.h"
#include "ui/late.h"
#include "ui/screens/back_key.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class BattleMessage;
class ChampionshipBannedCards;
class ChampionshipBattlesBar;
class ChampionshipContent;
class ChampionshipEntryData;
class ChampionshipProgressBanner;
class ChampionshipRankingScrollerController;
class ChampionshipSubscriptionPopupWindow;
class DoubleBattleSwitch;
class EquipAmmoCardItem;
class EquipCardItem;
class LevelListWindow;
class ModeItem;
class SquadSlot;
class TankStatusInfo;
class TeamContent;
class TournamentButton;
class TournamentList;
class TournamentPanel;
struct ModeEntry;
struct PlayingMode;

// The last screen before a battle: the chosen mode, what the player takes along, and the battle
// button. Its `Mode` decides which panels are visible.
class LevelSelectController final : public GameScreen::Window,
                                    public ITopBarPage,
                                    public GameScreen::IBackKeyHandler {
 public:
  enum class Mode {
    None,
    Single,
    Squad,
    Tournament,
    SignUpChampionship,
    Championship,
    Team,
    BountyWar,
    IntegralWar,
    PveBattle,
  };
  using PlayingModePtr = std::shared_ptr<PlayingMode>;

  void Show() override;
  void Dismiss() override;

  // The modes and their panels (level_select_controller.cpp).
  Mode Current() const { return _current; }
  void SetCurrent(Mode mode);
  void Select(Mode mode);
  void Open() { Refresh(); }
  void Refresh();
  // The level list calls this when its selection has changed.
  void LevelSelect(PlayingModePtr playMode);
  void SetLegionModePanelActive(bool active);
  void ClickMaskActive(bool active) { _clickMask->SetActive(active); }

  ::LevelListWindow& LevelListWindow() const;
  PlayingModePtr SelectedPlayingMode() const;
  bool IsGameModesActive() const;
  bool IsTournamentsActive() const;
  UniqueId GetCurrentTournament() const;
  // The mode of the tournament that is shown; empty while none is.
  Def<ModeData> TournamentMode() const;
  TeamContent& TeamPanel() const;
  bool TeamPanelActive() const;
  ::ChampionshipContent& ChampionshipContent() const;
  TournamentList& tournamentList() const;

  // Each of these opens the level selection for one kind of battle (entries.cpp). If a party can't
  // take part, the player is first asked to leave it. Only `OpenSingle`, `OpenSquads`,
  // `GoToChampionship` and `GoToBountyWar` also show the screen.
  void OpenSingle(PlayingModePtr mode);
  // Opens the player's squad. Without one, lists the open squads of his clan.
  static void OpenSquads();
  void BattleSelected();
  void PartySelected();
  void TournamentSelected();
  void ChampionshipSelected();
  void GoToChampionship();
  void BountyWarChampionshipSelected();
  void GoToBountyWar();
  void IntegralWarSelected();
  void CommanderWarSelected(const HandlerResponses::Pve::Stage& stage);
  void TeamSelected();
  const HandlerResponses::Pve::Stage* StageData() const { return stageData.get(); }

  std::optional<std::string> TopBarTitle() override;
  std::optional<bool> HasRules() override;
  void ShowRules() override;
  bool HandleBack() override;
  void OnBackKey() override;

  // The battle buttons and their checks (battle_buttons.cpp).
  void StartBattle();
  void StartPartyBattle();
  void StartMemberPartyBattle();
  void StartTeamBattle();
  static void ShowDebtPopup();
  static void ShowOutOfEnergy();

  // The squad (squads.cpp).
  void CreateSquad();
  void InviteParty();
  void LeaveParty();
  // Asks first. A player who then leaves the squad leaves its page, too.
  void LeavePartyAndShowWarning();

  // Energy and further attempts (purchases.cpp).
  static void BuyEnergyPack(Def<PackItemData> pack);
  static void BuyFreeEnergyPack(Def<PackItemData> pack);
  static void BuyUnlimitedEnergyPack(Def<PackItemData> pack);
  void IntegralWarCountAdd() { OfferIntegralWarBattles("levelSelect.buyBattles"); }
  void CommanderWarCountAdd() { OfferCommanderWarAttempts("levelSelect.buyBattles"); }

  // What the player takes along (loadout.cpp).
  // Fills the troop's and the deck's slots, or lets go of them.
  void Refresh(bool active);
  void ShowHighlight(int slot);
  void ClosePowerUpsTips();
  void OpenPowerUpsTips();
  void TryOpenClaimSlotPopup();
  // A challenge or championship takes tanks of one tier only. 0 in all other modes.
  int TierOfCompetition() const;
  // The tip about a VIP ammunition that was taken off shows at the next opening.
  void SetNeedShowDisboardVipAmmoSlotTips(int slot) { _needShowDisboardVipAmmoSlotTips = slot; }
  void SetupBountyWarTankInfos();
  void RefreshBountyWarTankInfos();
  const std::vector<Ref<EquipCardItem>>& Equipcarditems() const { return _equipCardItems; }
  SceneObject& CardItemContent() const { return *_cardItemContent; }
  SceneObject& TutorialMask() const { return *_tutorialMask; }

  // The panels of competitions and events (event_panels.cpp).
  static bool NcludeLineLevel(int level);
  static bool ChampionshipRestrictedItemEquipped();
  // The number of the match that is played next, from 1. With all matches of the round played, it
  // stays at the last one.
  static int NextMatchNumber(const ChampionshipEntryData& entry, UniqueId player);
  // The same for a bounty war. There it is then the worst match, which a further one replaces.
  static int NextWarMatchNumber(const ChampionshipEntryData& entry, UniqueId player);
  // What the round's timer counts down, if anything, and whether the player can fight now.
  struct RoundClock {
    std::optional<TimeSpan> left;
    bool isPlayable = false;
  };
  static RoundClock ClockOf(const ChampionshipEntryData& entry);
  void OpenChampionshipResetRecordRuleTipWindow();

  // A competition's banner calls this when the player goes on to prepare for its battle.
  void ShowPreparation(bool shown);
  // Lets the button of a bounty war's store sparkle for a moment.
  void FlashStoreButton();
  // The player has gone from a competition's banner to its battle preparation.
  bool ChampionshipBattlePrepare = false, BountyWarChampionshipBattlePrepare = false;

 private:
  struct CompetitionParts {
    Ref<SceneObject> panel;
    Ref<Button> battleButton;
    Ref<Text> caption, round, time, timeTitle, stageTitle;
    FIELDS(panel, battleButton, caption, round, time, timeTitle, stageTitle)
  };

  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  void RegisterEvents(User::LocalProfile& profile);
  void RefreshIfShown();
  void SelectTab();
  void ShowPanels();
  void ShowEnergyCost();
  void OnHidden();
  bool IsPreparing() const;
  Routine LeaveTeamScreenTask();

  // entries.cpp
  bool LeavesPartyFirst(void (LevelSelectController::*entry)());
  void Enter(Mode mode);
  std::shared_ptr<ModeEntry> ShownEntry() const;

  // battle_buttons.cpp
  void RetryWith(void (LevelSelectController::*entry)());
  bool DeckIsRefused() const;
  void FindMatch(const PlayingModePtr& data);
  void FindPartyMatchNow();
  void FindTeamMatchNow(const Def<ModeData>& mode);
  Routine ReadyOnFriendlyBattleParty();
  bool PartyIsBusy() const { return _inviting || _leaving || _readying; }

  // squads.cpp
  void WireSquads(Wiring& w);
  void FollowInvitations();
  Routine UpdateSquads();
  bool FillPartyInfo();
  void ShowInvitations();
  void SetPartyItemStatus();
  void PartyItemSelectCallBack(ModeItem& item);
  void CurrentPartyModeChanged();
  void TakePartyMode();
  void TakeSquadMode();
  void FollowParty();
  void UpdateSquadBattleImage();
  void SendPartyMap();
  Routine UpdatePartyMap();
  Routine CreateFriendlyBattleParty();
  Routine LeaveFriendlyBattleParty();

  // purchases.cpp
  static void OfferIntegralWarBattles(const LocalizationKey& message);
  static void OfferCommanderWarAttempts(const LocalizationKey& message);

  // loadout.cpp
  void ApplyChampionshipRestrictions(bool state);
  void QuickEquipPressed(EquipCardItem& card);
  void QuickEquipAmmoPressed(EquipAmmoCardItem& ammo);
  void ShowQuickTankPopup();
  void OpenQuickDronePopup();
  void OpenQuickCommanderPopup();
  void OpenStore();
  void ShowExplanation(const std::string& topic);
  void ShowLocks();
  void SwitchActiceTank();
  void CheckDisboardVipAmmoSlotTips(int index);
  void HideVipAmmoTips();
  void RecordPowerUpsNum();

  // event_panels.cpp
  void SetupChampionshipBattleButton();
  void SetupBountyWarChampionshipBattleButton();
  void UpdateTimer();
  void TryBackCompetitionWindow();
  void RefreshIntegralWarData();
  void RefreshCommanderWarData();
  void CommanderInfo();

  Mode _current = Mode::None;
  PlayingModePtr _playMode;
  std::shared_ptr<HandlerResponses::Pve::Stage> stageData;
  // A request about the party is running.
  bool _inviting = false, _leaving = false, _readying = false;
  bool _canAutomaticallyJoin = true;
  UniqueId _followedParty;
  std::optional<int> _needShowDisboardVipAmmoSlotTips;

  // The panel of each mode.
  Ref<::LevelListWindow> _levelListWindow;
  ui::Late<TournamentPanel> _tournamentPanel;
  ui::Late<TournamentList> _tournamentList;
  ui::Late<::ChampionshipContent> _championshipContent;
  ui::Late<TeamContent> _teamPanel;
  // The choice of modes for a squad, and the card of the mode for a single player.
  Ref<SceneObject> _modePanel, _personalcombatFreeCombatPanel;
  Ref<SceneObject> _squadPanel, _commanderrigthPanel;
  ui::Late<ChampionshipSubscriptionPopupWindow> _signUpChampionshipPanel;
  // The first page of a competition, which shows the player's rank. `_preparation` holds the rest
  // of the window.
  Ref<SceneObject> _competitionPage, _preparation, _lightEffects;
  ui::Late<ChampionshipProgressBanner> _championshipBanner, _bountyWarBanner{"BountyWarBanner"};
  ui::Late<ChampionshipRankingScrollerController> _bountyWarRanking{"BountyWarRanking"};
  Ref<ChampionshipBattlesBar> _battlesBar;
  Ref<ChampionshipBannedCards> _bannedCards;
  CompetitionParts _championship, _bountyWar;
  Ref<SceneObject> _bountyWarBoubleTipPanel, _bountyWarBoubleButtonPanel;
  Ref<DoubleBattleSwitch> _doubleBattle;
  Ref<Text> commanderstage, commanderrank, commandertier, commanderTierButtonText;
  Ref<Button> _commanderTierTipButton, _commanderRankTipButton;

  // The squad.
  ui::BoundList<std::shared_ptr<FriendlyBattleParty::Party>> _invitations;
  Ref<SceneObject> _partyPanel, _blockedInvitePanel, _informationPanel, _noInformationPanel,
      _waitsForLeader;
  std::vector<ui::Late<SquadSlot>> _squadSlots;
  std::vector<Ref<ModeItem>> _squadItems;  // Team battle and conquest.
  Ref<ListView> _squadScroller;
  Template<BattleMessage> _squadCellView;
  Ref<Text> _squadTitle, _readyUpTip;

  // The loadout.
  std::vector<Ref<TankStatusInfo>> tankInfos;
  std::vector<Ref<EquipCardItem>> _equipCardItems;
  std::vector<Ref<EquipAmmoCardItem>> _equipAmmoCardItems;
  std::vector<Ref<SceneObject>> _equipVipAmmoTips;
  Ref<SceneObject> _cardItemContent, _lockedPowerUpsPanel, _lockedAmmoPanel, _lockedCustomsPanel,
      _lockedCommanderPanel, otherButtonContent;
  Ref<Text> _lockedPowerUps, _lockedCustoms, _lockedCommander, _shopText;
  Ref<Button> _tankButton, _decorateButton, _commanderObj;
  Ref<SceneObject> _storeButtonIcon, _bountywardStoreButtonIcon;

  // The battle buttons.
  Ref<Button> _singleBattleButton, _squadBattleButton, _readySquadButton, _createSquadButton,
      _leaveSquadBattleButton, _leaveAndGoBackButton;
  Ref<TournamentButton> _tournamentButton;
  // Where the buttons of the team's panel lie.
  Ref<SceneObject> _teamButtonRoom;
  Ref<SceneObject> _energyCostContent, _attemptsContent;
  Ref<Text> _energyCost, _attemptsText;
  Ref<SceneObject> _clickMask, _tutorialMask;

  FIELDS_AND(GameScreen::Window, _levelListWindow, _tournamentPanel, _teamPanel, _squadPanel,
             _signUpChampionshipPanel, _commanderrigthPanel, _championship, _bountyWar,
             _bountyWarBoubleButtonPanel, commanderstage, commanderrank, commandertier,
             _commanderTierTipButton, _commanderRankTipButton, tankInfos, _equipCardItems,
             _equipAmmoCardItems, _equipVipAmmoTips, _cardItemContent, _lockedPowerUpsPanel,
             _lockedAmmoPanel, _lockedCustomsPanel, _lockedCommanderPanel, otherButtonContent,
             _lockedPowerUps, _lockedCustoms, _lockedCommander, _commanderObj, _singleBattleButton,
             _tournamentButton, _squadBattleButton, _readySquadButton, _energyCostContent,
             _attemptsContent, _energyCost, _attemptsText, _clickMask, _tutorialMask,
             _tournamentList, _championshipContent, _modePanel, _personalcombatFreeCombatPanel,
             commanderTierButtonText, _tankButton, _decorateButton, _storeButtonIcon,
             _bountywardStoreButtonIcon, _createSquadButton, _leaveSquadBattleButton,
             _leaveAndGoBackButton, _bountyWarBoubleTipPanel, _shopText, _partyPanel,
             _blockedInvitePanel, _informationPanel, _noInformationPanel, _readyUpTip,
             _waitsForLeader, _squadSlots, _squadItems, _squadScroller, _squadCellView, _squadTitle,
             _teamButtonRoom, _competitionPage, _preparation, _lightEffects, _championshipBanner,
             _bountyWarBanner, _bountyWarRanking, _battlesBar, _bannedCards, _doubleBattle)
};

namespace Screens {
inline const ui::ScreenKey LevelSelection{"LevelSelection",
                                          ui::Windows<LevelSelectController>(),
                                          {.title = "levelSelect.title",
                                           .fullScreen = true,
                                           .opensFor = {GameScreen::MenusScreen::TournamentScreen,
                                                        GameScreen::MenusScreen::ChampionshipScreen,
                                                        GameScreen::MenusScreen::BountyWarScreen}}};
}
