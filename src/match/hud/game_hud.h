// The battle's head-up display: the one door through which session, tanks and modes reach the
// screen. It knows the rules and the player's tank; what is drawn belongs to its panels. Its life:
//   1. `ui::Build<GameHud>()` once the map stands; it is then `BattleHud::Current()`
//   2. `SetGameRules`, then the clock's ticks, at first without a tank
//   3. the player's tank calls `Setup`, the session `SetLocalPlayer`
//   4. `ShowTimeOut` or `LeaveGame` ends the playing
// Each section names the file that holds its bodies. See docs/hud.md.
#pragma once

#include "battle/hud.h"
#include "battle/session/client/client_state.h"
#include "engine/base/ordered_map.h"
#include "engine/storage/asset.h"
#include "match/hud/fwd.h"
#include "match/results/fwd.h"
#include "ui/screens/menus_screen.h"
#include "ui/widget.h"

class GameHud final : public ui::Widget, public BattleHud {
 public:
  // Null outside a battle.
  static GameHud* Find() { return dynamic_cast<GameHud*>(&Hud()); }

  // ---- What all panels ask (game_hud.cpp).
  // Null until `SetGameRules`.
  const TankNetwork::GameRulesInfo* Rules() const { return _gameRules.get(); }
  bool IsMode(GameMode mode) const;
  bool HaveTeam() const;
  // False once the match has timed out or the player has left.
  bool Playing() const { return _playing; }
  // Both are null while the player has no tank in the battle.
  TankController* LocalPlayer() const;
  TankController* LocalPlayerTank() const;
  PlayerId LocalPlayerId() const { return _localPlayerId; }
  GameTeam LocalPlayerTeam() const { return _localPlayerTeam; }
  // Seconds played.
  int CurrentTime() const;
  int AlliesScore() const { return _alliesScore; }
  int EnemiesScore() const { return _enemiesScore; }
  Canvas& EndMatchLayer() const;
  BattleAudio& Audio() const;
  // Empty until the server has answered.
  std::shared_ptr<LeaguePlayer> LocalLeaguePlayer;

  // Raised when the player leaves before the end of the match.
  Event<> PlayerWithdrewBattle;
  Event<> StopCameraAnime;

  void SetGameRules(const TankNetwork::GameRulesInfo& rules) override;
  void Setup(TankController& tank, SceneObject& aim) override;
  void SetLocalPlayer(TankController& tank) override;
  void SetCommanderInfos(
      std::span<const HandlerResponses::Metagame::CommanderRoleResult> commanders) override;
  void SetLocalPlayerInputStatus(bool enabled);
  // The same for a scene's data, which gives `true` or `false` as a text.
  void ReadInputStatus(std::string enabled) { SetLocalPlayerInputStatus(enabled == "true"); }
  void Hide();
  void StopBattleCameraAnime() { StopCameraAnime.Raise(); }

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnStart() override;
  void OnFrame() override;
  void OnDestroyed() override;
  Routine FetchLeaguePlayer();
  void SetUpBloom();

  // From the back to the front. A disabled layer draws nothing, while its objects run on.
  Ref<Canvas> _energyLayer, _inputLayer, _mainLayer, _waitingPanelLayer, _endMatchLayer;
  // The body of the HUD in the main layer, hidden while the match waits to begin.
  Ref<SceneObject> _hudPanel;
  Ref<BattleAudio> _battleAudio;

  std::shared_ptr<const TankNetwork::GameRulesInfo> _gameRules;
  Ref<TankController> _localPlayer;
  PlayerId _localPlayerId = -1;
  GameTeam _localPlayerTeam = GameTeam::A;
  bool _playing = true, _started = false;
  // The player's count of battles when this one began.
  int battles = 0;

  // ---- Clock, waiting panel and the state of the match (hud_clock.cpp, hud_modes.cpp).
 public:
  void ShowGameTime() override;
  void ShowGameTimeOnly();
  void HideGameTime();
  // Counts down from the match's and the waiting seconds together.
  void UpdateGameTime(int secondsLeft) override;
  void UpdateTeamsScore(int teamA, int teamB) override;
  void SetPing(int milliseconds) override;
  void OnLoadingBarCompleted();

  void SetUpWaitingPanel(const Def<ModeData>& mode) override;
  void SetUpWaitingPanel(const TournamentData& tournament) override;
  void SetUpWaitingPanel(const ChampionshipData& championship);
  void SetUpWaitingPanel(const HandlerResponses::Clans::ClanWarResult* war);
  void SetUpBountyWarWaitingPanel(const ChampionshipData* championship);
  void SetupBountyWarDoubleBattleInfo(bool isDouble) override;
  // These are in hud_occasion.cpp.
  void WaitForChampionship(const ChampionshipEntryData& entry) override;
  void WaitForBountyWar(const ChampionshipEntryData& entry) override;
  void WaitForClanWar() override;
  std::string ClanBattleTitle() const override;
  void SetModeTitle(std::string_view title) override { modeTitle = title; }
  std::string modeTitle;  // Empty offline. The HUD then shows the mode's own name.

  // The parameters are: the team of the tank that has taken a flag, the team of the flag that is
  // dropped, and that of the flag that is back at its base.
  void FlagStolen(GameTeam team) override;
  void FlagDropped(GameTeam team) override;
  void FlagReturned(GameTeam team, bool captured) override;
  void RecoverFlagTipState(bool show) override;

  void ShowIntegralState(PlayerId player, bool carrying, bool isLocal) override;
  void SetIntegralState(Vector3 position, bool active) override;
  void AddIntegral(int points) override;
  void ReduceIntegral(int points) override;
  void ShowIntegralCountDown(float seconds, bool isNormal) override;
  void SetIntegralPanel(bool show);

 private:
  void ShowWaitingPhase(int secondsToStart);
  void ShowRunningPhase();
  void ReportHistory(int secondsLeft);
  Routine AwaitLoadingBar();
  void ShowModePanels();

  Ref<GameTimePanel> _gameTimePanel;
  Ref<WaitingPanel> _waitingOnPlayersPanel;
  Ref<ModeStatusPanel> _modeStatus;
  Ref<IntegralPanel> _integralPanel;
  Ref<NetworkStatusPanel> _networkPanel;
  Ref<SceneObject> _bountyWarDoubleBattlePanel;
  int _currentMatchTime = 0, _lastHistoryTimeSent = 0, _alliesScore = 0, _enemiesScore = 0;
  bool _playedEndSong = false, _selectTankPanelInitializedCompleted = false;

  // ---- Sight, guns and ammunition (hud_guns.cpp).
 public:
  void ShowSightAim() override;
  void HideSightAim() override;
  void ResetAim() override;
  void UpdateRaycastHit(const RaycastHit* hit) override;
  SceneObject* AimingAt() const;
  GunControls& Guns() const;
  void HitMe(float degrees) override;
  void SetHoldActive(bool holding) override;
  void FireSoundEffect() override;

  void UpdateReload(float percent, int shellsBefore, int shells, int maxShells,
                    bool canFire) override;
  void SetSecondaryReload(bool active);
  void UpdateCharge(float charge, bool canFire) override;
  void ChargeClose();
  void UpdateScope(bool active, int level, int maxLevel) override;
  bool ScopeEnable() const;
  void HideTankIcon();

  void UpdateSubWeaponReload(float percent, int shells, bool unlocked, bool hasMagazine,
                             float delay, int maxShells, bool locked) override;
  // The remaining share of the reload time.
  float RemainingLoadingTimeOfMachineGun() const;
  void OnUpdateSubWeaponInfo(TankController& tank) override;
  void RefreshSubWeaponAmmoAmout();
  void LoadGunTip() override;

  void ShowShotButton();
  void HideShotButton() override;
  void ShowScopeButton();
  void HideScopeButton() override;
  void HideSubWeapon();
  // Hides everything but the controls for driving.
  void ShowControlsOnly();
  // Closes the drawer of the ammunition.
  void HideAmmoSelector() override;
  void UpdateAmmo();
  // Stick, fire, scope, sub-weapon, ammunition, sight and health together, as far as the player and
  // his tank have them: off for a death, on for the next life.
  void ShowBattleControls(bool show);

 private:
  void SetupGuns(TankController& tank, SceneObject& aim);
  void UpdateSelectedAmmo(const Def<AmmoData>& ammo);
  void OnAmmoDrawerMoved(bool open);

  Ref<SightAim> _sightAim;
  // Marks the middle of the screen.
  Ref<Image> _sightAimFixed;
  Ref<ScopeView> _scopeView;
  Ref<HitMarker> _hitMarker;
  Ref<GunControls> _gunControls;
  Ref<AmmoSelector> _ammoSelector;
  // Holds the stick.
  Ref<SceneObject> _joystick;
  // Tells a beginner how to aim.
  Ref<SceneObject> _aimHint;
  // With this skill, the reload display has a ring of its own for the second shell.
  Def<SkillData> _skillDataForDilatation;

  // ---- Energy bars (hud_energy_bars.cpp). A call for a player who has no bar does nothing.
 public:
  const OrderedMap<PlayerId, Ref<EnergyBar>>& EnergyBars() const { return _energyBars; }
  EnergyBar* EnergyBarOf(PlayerId player) const;

  void CreateEnergyBar(TankController& tank) override;
  void RemoveEnergyBar(PlayerId player) override;
  void ShowEnergyBar(PlayerId player) override;
  void HideEnergyBar(PlayerId player) override;
  void HideAllEnergyBars();
  void UpdateEnergyBar(PlayerId player, int energy, int maxEnergy, int integral,
                       int secondEnergy) override;
  void OnUpdateEnergyBar(TankController& tank) override;
  void SetTeam(PlayerId player, bool isEnemy) override;
  void SetTeam(PlayerId player, GameTeam team) override;
  void SetUserBarSkill(PlayerId player, const Def<SkillData>& skill);
  void ResetAttributeGain(PlayerId player, const TankItem& tank) override;
  void SetEnergyAwaysVisible(PlayerId player);
  void SetEneryBarsObserver(SceneObject* observer);
  void SetEnergyBarOffset(PlayerId player, Vector3 offset) override;
  void SetAllEnergyBarOffset(Vector3 offset) override;
  void SetEnergyBarsRevengeIcon(PlayerId player) override;
  void PlayCritical(PlayerId player) override;
  void PlayMissAttack(PlayerId player) override;
  void DisplayMissed(PlayerId player) override;
  void PlaySelfExplosionCountDown(PlayerId player, float seconds, bool isSelf) override;
  void SetBlind(const Def<AmmoData>& ammo, float seconds) override;
  void UnSetBlind() override;

 private:
  void AddEnergyBar(TankController& tank, int energy);
  void ArrangeEnergyBars();

  Template<EnergyBar> _energyBar;
  Ref<LocalLifeBar> _localLifeBar;
  OrderedMap<PlayerId, Ref<EnergyBar>> _energyBars;
  std::vector<EnergyBar*> _nearestBars;  // Reused by `ArrangeEnergyBars`.

  // ---- Tips for beginners (tips/hud_tips.cpp).
 public:
  void HideAllTutorials() override;
  void AmmosTip(const Def<AmmoData>& ammo, int number, bool isFire) override;
  // How many battles of a mode this device has seen to their end; -1 if it has begun none.
  static int FinishedBattles(GameMode mode);

 private:
  void ScheduleTips();
  void ShowTipIn(float seconds, BattleTip tip, SceneObject* control = nullptr);
  void ShowClockTips(int secondsLeft);
  // In the battles that teach ammunition. The player stays where he is until the tip has gone.
  void InitAmmoTutorial();
  Routine StartAmmosTutorial();
  void SetUpAmmoTutorial(const AmmoData& ammo);
  void LocalPlayerTankEnergyChanged(TankController& tank);
  static void TotalModeBattles(GameMode mode);
  // Tells a new player what his tank's skill does. It starts once in a battle.
  void StartTechTutorial();
  void ClearTechTutorial();
  Routine InitTechTutorial();

  Ref<BattleTips> _battleTips;
  std::optional<RoutineHandle> _techRoutine;
  bool _tipsScheduled = false, _showCommonAmmoTips = false;

  // ---- Leaving (results/hud_leaving.cpp).
 public:
  using ClientStatus = ClientState::StatusType;

  void HandleEscapeButton();
  // Closes the status panel, the give-up popup and the settings panel.
  void ClosePopup();
  void ShowEscapeGiveUp() { PrepareGiveUpPopUp("Escape"); }
  void ShowGiveUp() { PrepareGiveUpPopUp("GiveUpButton"); }
  void GiveUp();
  void LeaveGame();
  // Leaves for the screen of the menus that suits this battle.
  void Exit();
  // Only the first call counts.
  void GoToMenus(GameScreen::MenusScreen screen);
  void ExitToPremiumStore();
  void ExitToSubscriptionStore();
  void ExitToPiggyBankPopUp();
  void GoToUpgradeWindow();
  void GoToCommanderPVEPanel();
  // Tells the player that he has too few gems.
  void CurrencyAlertPopup();

 private:
  void OnPause(bool paused) override;
  void OnFocus(bool focused) override;
  void ClientStatusAnalytics(ClientStatus previous, ClientStatus current);
  LocalizationKey CostOfLeaving() const;
  void PrepareGiveUpPopUp(std::string source);
  bool IsGiveUpShown() const;
  void DestroyGiveUp();
  Routine LeaveFor(GameScreen::MenusScreen screen);

  Ref<EscapeHandler> _escapeHandler;
  Ref<PopUpBuilder> _giveUp;
  std::string _giveUpSource;
  bool _leaving = false, _hasLostLine = false;

  // ---- Results (results/hud_results.cpp).
 public:
  MachResultScreen& ResultWindow() const;

  void SetScoreWindowLoot(int soft, int hard, int score, int gas) override;
  void SetResultChestType(EarnedChest chest) override;
  void SetResultHasChest(bool hasChest) override;
  void SetEndGameReward(const EndGameReward& reward) override;
  void UpdateBattleScore3XStatus(float scoreMultiplier) override;
  void ShowTournamentFeedback(UniqueId tournamentId, bool prizeWon) override;
  void ShowTimeOut() override;
  void SetIntegralResultInfo(const TankNetwork::PlayerScore* score) override;
  void SetCommanderPveResultInfo(const TankNetwork::PlayerScore& score, int place,
                                 int randomSeed) override;
  void GameOverNoDisplay(bool show);
  // Calm music follows it, until the player is back in the menus.
  void PlayVerdict(bool celebrates);
  void ShowRewardWindow();
  void ShowBattleResultWindow();
  void ShowTutorialRewardWindow();
  void ShowBattleTutorialWindow();
  void LogEventOffline();

 private:
  void WatchForResults();
  void ShowTimeoutScreen();
  void TellResultsBountyWarRound(std::string_view titleAndRound);
  void TellResultsDoubleBattle(bool isDouble);

  Ref<Image> _blurBg;
  Ref<ResultPanel> _timeoutResultPanel;
  Ref<MachResultScreen> _timeoutScreen;
  Ref<BattleResultsWindow> _battleRewardWindow;
  Ref<TournamentFeedBack> _tournamentFeedback;
  // The tournament to which this battle belongs, and whether it was won.
  std::optional<std::pair<UniqueId, bool>> _tournamentResult;

  // ---- Scoreboard and feeds (scores/hud_scores.cpp).
 public:
  ::ScoresWindow& ScoresWindow() const;

  void UpdateScores(std::span<const TankNetwork::PlayerScore> ranking) override;
  void ToggleBattleStatus();
  void ShowBattleStatus();
  void HideBattleStatus();
  void ScoresRefresh(bool open);
  void ToggleNewBattleStatus();
  void SetScorePanelSize(bool isShowBigger);

  void BattleLogKilled(TankController& killer, TankController& victim,
                       TankController* assistant) override;
  void BattleLogJoinedLeft(TankController& tank, bool joined) override;
  void ShowKillFeed();
  void HideKillFeed();
  void ShowAccolade(KillAccolades accolade, int score = 0, std::string_view message = {},
                    int kills = 0) override;
  void ShowAccoladeRoutine(KillAccolades accolade, int score, std::string_view message,
                           int delayTime) override;
  void DisableAccolade();
  void EnableAccolade();
  void PlayPickUpItemSound() override;

 private:
  void PrepareStatusPanel();
  void InitScoreboards();
  void SetupScoreboard(TankController& tank);
  void ShowTeamsOnScoreboard();
  void SetOpenBountyWarWinningDisplay(bool open);
  void AddKillFeedLine(std::string line);

  Ref<::ScoresWindow> _scoresWindow;
  Ref<BattlePlayerInfoPanel> _battlePlayerInfoPanel;
  // An invisible button over the player's place and counters, which opens the scores.
  Ref<Button> _scoresButton;
  Ref<TextFeed> _killFeed;
  Ref<AccoladesManager> _accoladesManager;

  // ---- Settings and spectating (settings/hud_settings.cpp).
 public:
  void ShowSettings(bool show);
  void SpectateGame() override;
  void HideWatchTheWarUi();
  // These hide and show the HUD around the kill camera. The controls stay hidden.
  void DisableCanvas() override;
  void EnableCanvas() override;
  void ReconnectGame();

 private:
  void WatchConnection();
  void StartSettings();
  void SetupSettings(TankController& tank);
  bool IsSettingsShown() const;
  void StopSpectating();
  void ClientStatusChanged(ClientStatus previous, ClientStatus current);
  void CheckErrorPopup(ClientStatus previous, ClientStatus current, bool canShowError);
  Routine WinBackLine();
  void ShowErrorPopup();

  Ref<Button> _settingsButton;
  Ref<SettingInterface> _settingInterface;
  Ref<SpectatorPanel> _spectatorUI;
  Ref<GameErrorPopup> _errorPopup;

  // ---- Respawn and revenge (respawn/hud_respawn.cpp, hud_revenge.cpp).
 public:
  // True while the respawn window is open.
  bool IsRespwan() const { return _isRespwan; }
  void LocalPlayerInitTank() override;
  void ShowRespawnWindow(float seconds) override;
  void UpdateRespawnCountDown(float secondsLeft) override;
  void HideRespawnWindow() override;
  // Clears the screen for a player who will not respawn.
  void ShowSpectateWindow();
  // Shows or hides the scores above the respawn window.
  void ActiveOrClose();

  // Whether the player drives a tank of this definition.
  bool CurrentSelectionTank(UniqueId tankId) const;
  void SwitchTank(int index);
  // Asks the room for the tank in the slot that the profile names as equipped.
  void TryChangeEquippedTank();
  // Resets the displays of the last tank's skills.
  void ShowChosenTank();

  // Both return whether a request was sent. A respawn is paid at once, a pack when the room has
  // answered.
  bool TryInstantRespawn();
  bool TryPurchasePack(const Def<PackItemData>& pack);
  void OnPackPurchaseConfirmation(const Def<PackItemData>& pack) override;
  void OnPackPurchaseFail(const Def<PackItemData>& pack) override;
  // How many instant respawns the player has bought in this battle.
  int RespwanCount = 0;

  void SetRevengeHUD(TankController* killer) override;
  int GetRevengeCost() const;
  void TryRevenge();
  void OnRevengePurchaseConfirmation(int cost) override;
  void OnRevengePurchaseFail() override;

 private:
  void SetupTankSwitching(TankController& tank);
  // Opens the choice among the player's tanks while the match waits to begin, and closes it at the
  // start.
  void ShowStartTankChoice(bool show);
  bool IsTankSwitchingShown() const;
  bool IsRevengeTracking() const;
  // Takes the controls away, or gives them back.
  void InitRespawn(bool isRespawn);
  void ShowRespawnScores(bool show);

  Ref<SelectTankWindow> _selectTankWindow;
  Ref<RevengeHUD> _revengeHUD;
  Ref<SceneObject> tankTipGo;
  bool _isRespwan = false, _respawnScoresShown = false;
  bool _hasPaidForLife = false;  // The next life is paid already.

  // ---- Deck and active power-ups (deck/hud_deck.cpp). Slot numbers may come from the server, so
  // they are checked.
 public:
  GameplayBattleDeck& BattleDeck() const;
  void ActivateCardPowerUpWithPosition(int slot, Vector3 position);
  void ConfirmPowerUpActivation(int slot, bool activated, float seconds) override;
  void PowerUpCardEnergyBar(PlayerId caster, UniqueId cardId, SceneObject* powerUp) override;
  void UpdateCardConnlingTime(std::span<const std::pair<int, float>> cooldowns) override;
  void SetUpPowerUpCard4thActive(TankController& tank) override;
  void StopUseWarCard(bool barred) override;
  void DeactivatePowerUpButton() override;
  void CheckPowerUpCardTips(int damage) override;

  void StartPowerUpPanel(const Def<PowerUpData>& boost, float seconds) override;
  void FinishPowerUpPanel(const Def<PowerUpData>& boost) override;
  void SetDroneSkillInfo(UIAttrType type, float percentage) override;
  void ResetDroneSkillInfo(UIAttrType type) override;
  void SetDroneSkillAdditionText(int percent) override;
  void ResetDroneSkillAdditionText() override;
  void UpdateDroneSkillCD(float secondsLeft, float full) override;
  void ResetDroneSkillCD() override;
  void UpdateDroneSkillDuration(float secondsLeft, float full) override;
  void HallucinogenicExplosiveActive() override;

 private:
  void ActivateCardPowerUp(int slot);
  void ShowBattleDeck(bool show);
  void SetupDeck(TankController& tank);
  // Does nothing while the deck is hidden.
  void AutoOpenDeck(float secondsToClose);
  void ShowEquippedSkills();
  void InitCommanderIcons(const CommanderRoles& commanders);
  void PausePowerUpIcons(bool paused);
  void ShowAmmoSkillIcon(const Def<AmmoData>& ammo, float seconds);

  Ref<GameplayBattleDeck> _battleDeck;
  Ref<PowerUpPanel> _powerUpPanel;
  Ref<SkillPanel> _techContent;
  Ref<SceneObject> _hallucinogenicExplosiveTip;
  int hallucinogenicTime = 0;

  // ---- Quick chat (chat/hud_chat.cpp).
 public:
  void SetupChat(InGameChatController& chat) override;
  void ChatButtonPressed();
  bool IsChatOpen() const;

 private:
  // For a HUD that is built after the battle's scenes.
  void FindChat();
  void SendMessage(InGameChatMessageType type);
  void NewInGameMessage(const TankNetwork::ChatMessage& message);
  // Called in every frame: counts the cool-down, which `GameTimePanel::ShowChatCoolDown` shows.
  void StepChatCoolDown();
  void ShowBountyWarChatFeed();

  Ref<ChatPanelWindow> _chatPanelWindow;
  Ref<TextFeed> _chatFeed, _bountyWarChatFeed;
  Ref<InGameChatController> _inGameChat;
  float _timeToNextMsg = 0;

  // ---- Minimap and placement map (minimap/hud_maps.cpp).
 public:
  void CreatePowerUpIcon(SceneObject& target, const Asset<Sprite>& sprite, bool friendly) override;
  void CreatePowerUpIconForLandMine(std::span<const Ref<SceneObject>> mines,
                                    const Asset<Sprite>& sprite) override;
  void ResetCreatePowerUpIconForLandMine(std::span<const Ref<SceneObject>> mines) override;

 private:
  // -1 for nobody.
  void MarkRevengeOnMinimap(PlayerId player);
  void MarkIntegralOnMinimap(Vector3 position);

  Ref<MinimapController> _mapRevenge;
  Ref<PowerUpPlacement> _powerUpPlacement;

  // clang-format off
  FIELDS(
      // Leaving and results.
      _escapeHandler, _blurBg, _timeoutResultPanel, _timeoutScreen, _battleRewardWindow,
      _tournamentFeedback,

      // Scoreboard and feeds.
      _scoresWindow, _battlePlayerInfoPanel, _scoresButton, _killFeed, _accoladesManager,

      // Settings and spectating.
      _settingsButton, _settingInterface, _spectatorUI, _errorPopup,

      // Respawn and revenge.
      _selectTankWindow, _revengeHUD, tankTipGo,

      // Deck and active power-ups.
      _battleDeck, _powerUpPanel, _techContent, _hallucinogenicExplosiveTip,

      // Chat and minimap.
      _chatPanelWindow, _chatFeed, _bountyWarChatFeed, _mapRevenge, _powerUpPlacement,

      // Layers, clock, guns and energy bars.
      _energyLayer, _inputLayer, _mainLayer, _waitingPanelLayer, _endMatchLayer, _hudPanel,
      _gameTimePanel, _waitingOnPlayersPanel, _modeStatus, _integralPanel, _networkPanel,
      _bountyWarDoubleBattlePanel, _sightAim, _sightAimFixed, _scopeView, _hitMarker, _gunControls,
      _ammoSelector, _joystick, _aimHint, _skillDataForDilatation, _energyBar, _localLifeBar,
      _battleTips)
  // clang-format on
};
