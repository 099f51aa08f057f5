/*
 * Keeps the client's copy of the campaign configuration and of the chosen commander's progress,
 * and answers the menus from both. The feed delivers a configuration to TakeConfig, which then
 * asks for the progress of CommanderId; TakeInfo stores that answer and rebuilds AllData, on which
 * the tier marks rest. Until a commander is chosen, RefreshInfo requests nothing. Purchases and
 * claims go to the server first and change pveInfo only after a successful answer. What the player
 * has seen lives in Settings, under keys made from the player and the event or stage.
 */
#include "events/pve/commander_replica_manager.h"

#include "app/clock.h"
#include "app/session.h"
#include "data/catalogue.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/mode_data.h"
#include "data/progress/player_level_data.h"
#include "data/rewards/annexes.h"
#include "data/tokens/commander_data.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/storage/settings.h"
#include "garage/modes/mode_rule_popup.h"
#include "garage/rewards/claims/missed_rewards.h"
#include "garage/rewards/claims/reward_display.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"

LIVES_WITH_APPLICATION(CommanderReplicaManager);

using HandlerResponses::Pve::PveConfig, HandlerResponses::Pve::PveEvent,
    HandlerResponses::Pve::PveInfo, HandlerResponses::Pve::Replica;

namespace {

// The values that the device stores for the last stage of a tier: the player has reached the next
// tier, or has also seen the animation for that.
constexpr char kReached[] = "1", kSeen[] = "2";

Def<ModeData> CampaignModeData() {
  for (const Def<ModeData>& mode : Catalogue::Current().modes) {
    if (mode->GameMode() == TankNetwork::GameMode::PVEBattle) return mode;
  }
  return {};
}

// When the next campaign begins or ends, or the day's attempts are renewed.
DateTime NextChange(const std::shared_ptr<PveConfig>& config) {
  // The next server midnight is the upper limit, and an event can only bring it forward. At 15:00,
  // an active event that ends at 20:00 gives 20:00, while one that ends in three days leaves
  // midnight. Dates already past are skipped, so an ended event cannot produce an expiry that lies
  // behind the clock.
  DateTime next = App::ServerTime().Date().AddDays(1);
  for (const PveEvent& event : config->events) {
    const DateTime date = event.isActive() ? event.endDate : event.startDate;
    if (date > App::ServerTime()) next = std::min(next, date);
  }
  return next;
}

// The fragment is the token in which the first entry of the star list is priced. A commander
// without stars, without a token cost or with an unknown token gets an empty picture.
Asset<Sprite> FragmentPictureOf(const CommanderData& commander) {
  if (commander.StarList().empty()) return {};
  const auto cost = commander.StarList()[0].BaseStoreInfo().TokenCost();
  const Def<TokenData> fragment =
      cost ? Catalogue::Current().tankTokenDatas.Get(cost->id) : Def<TokenData>();
  return fragment ? fragment->Thumbnail() : Asset<Sprite>();
}

}  // namespace

// ---- The periods.

const PveEvent* CommanderReplicaManager::GetPveEvent(UniqueId commanderId) const {
  // The result points into Config, so don't keep it across TakeConfig, which replaces that object.
  if (!Config) return nullptr;
  const auto found = std::ranges::find(Config->events, commanderId, &PveEvent::commanderId);
  return found == Config->events.end() ? nullptr : &*found;
}

const PveEvent* CommanderReplicaManager::GetActivePveEvent() const {
  if (!Config) return nullptr;
  const PveEvent* next = nullptr;
  for (const PveEvent& event : Config->events) {
    if (event.isActive()) return &event;
    // Among the events still to come, the one with the earliest start wins. Ended events match
    // neither test, so they are never returned.
    if (event.startDate > App::ServerTime() && (!next || event.startDate < next->startDate))
      next = &event;
  }
  return next;
}

// The end date is part of the key, so when the same commander's campaign returns with another end
// date it counts as new again.
std::string CommanderReplicaManager::SeenKey(UniqueId commanderId) const {
  const PveEvent* event = GetPveEvent(commanderId);
  return fmt::format("{}_{}_{}", App::Env().PublicGUID(), commanderId,
                     event ? event->endDate.ToString() : "");
}

CommanderModeState CommanderReplicaManager::GetCommanderModeState(UniqueId commanderId) const {
  const PveEvent* event = GetPveEvent(commanderId);
  if (!event) return CommanderModeState::NotOpen;
  // Close covers an event that has not begun as well as one that is over; NotOpen means that the
  // configuration has no event for this commander.
  if (!event->isActive()) return CommanderModeState::Close;
  return Service<Settings>().HasKey(SeenKey(commanderId)) ? CommanderModeState::Active
                                                          : CommanderModeState::New;
}

void CommanderReplicaManager::SaveStateNew(UniqueId commanderId) {
  if (GetPveEvent(commanderId)) Service<Settings>().SetString(SeenKey(commanderId), "1");
}

std::vector<CommanderModeWindowItem> CommanderReplicaManager::CommanderUIConfig() const {
  constexpr const char* kSceneries[] = {"saltpan", "millbrook", "frostdock", "dusk"};
  std::vector<CommanderModeWindowItem> items;
  for (const Def<CommanderData>& commander : User::Profile::Data().CommanderDatas()) {
    if (!commander->Enable()) continue;
    // The index counts the items added so far, not the commanders visited, so a disabled commander
    // uses up no scenery. The fifth item has index 4 % 4 = 0 and starts again with the first
    // picture.
    const char* scenery = kSceneries[items.size() % std::size(kSceneries)];
    items.push_back(
        {commander, fmt::format("sprites/scenery/{}", scenery), FragmentPictureOf(*commander)});
  }
  return items;
}

// Between two events this shows the commander of the upcoming one, because GetActivePveEvent falls
// back to it.
Asset<Sprite> CommanderReplicaManager::ActiveEventPicture() const {
  const PveEvent* event = GetActivePveEvent();
  const Def<CommanderData> commander =
      event ? User::Profile::Data().CommanderDatas().Get(event->commanderId) : nullptr;
  return commander ? commander->Thumbnail() : Asset<Sprite>();
}

Asset<Sprite> CommanderReplicaManager::ActiveEventFragment() const {
  const PveEvent* event = GetActivePveEvent();
  const Def<CommanderData> commander =
      event ? User::Profile::Data().CommanderDatas().Get(event->commanderId) : nullptr;
  return commander ? FragmentPictureOf(*commander) : Asset<Sprite>();
}

int CommanderReplicaManager::LimitLevel() const {
  const Def<ModeData> mode = CampaignModeData();
  // Without a mode or an unlock level the result is 0, which sets no limit.
  return mode && mode->UnlockedLevel() ? mode->UnlockedLevel()->Level() : 0;
}

// The campaigns forbid these cards, because they would make every stage too easy.
bool CommanderReplicaManager::IsLimit(UniqueId cardId) const {
  return std::ranges::any_of(std::array{"Airstrike", "Gunship"}, [cardId](const char* name) {
    const auto card = Catalogue::Current().Find<PowerUpCardData>(name);
    return card && IdOf(card) == cardId;
  });
}

void CommanderReplicaManager::OnClickRule() {
  ui::Sounds().PlayPopUpOpen();
  ModeRulePopup::Open(
      {"modes.drill.rule1", "modes.drill.rule2", "modes.drill.rule3", "modes.drill.rule4"},
      LocalizationKey("campaign.title").GetLocalized(), CampaignModeData());
}

// ---- The configuration and the progress.

const Replica* CommanderReplicaManager::ChosenCampaign() const {
  return Config ? Config->replicas.Find(CommanderId) : nullptr;
}

const Replica* CommanderReplicaManager::GetCommanderConfig(UniqueId commanderId) {
  const Replica* campaign = Config ? Config->replicas.Find(commanderId) : nullptr;
  // Only the choice changes here. pveInfo and AllData still describe the previous commander until
  // RefreshInfo has been called and answered.
  if (campaign) CommanderId = commanderId;
  return campaign;
}

void CommanderReplicaManager::ChooseStage(UniqueId stageId) {
  if (!Config) return;
  // The campaign is found through its stages, so a caller needs only the stage id. GetStage later
  // needs both ids to match.
  for (const auto& [commander, campaign] : Config->replicas) {
    if (campaign.stages.contains(stageId)) CommanderId = commander;
  }
  CommanderStageId = stageId;
}

const HandlerResponses::Pve::Stage* CommanderReplicaManager::GetStage(UniqueId commanderId,
                                                                      UniqueId stageId) const {
  const Replica* campaign = Config ? Config->replicas.Find(commanderId) : nullptr;
  return campaign ? campaign->stages.Find(stageId) : nullptr;
}

CommanderReplicaManager::CommanderReplicaManager()
    : _configFeed({.request = [] { return App::GetMetagameHandlerClient().GetPveConfigTask(); },
                   .expires = NextChange}) {}

void CommanderReplicaManager::OnCreated() {
  _configFeed.Changed.Bind(this, &CommanderReplicaManager::TakeConfig);
}

TaskPtr<> CommanderReplicaManager::RefreshMetadata() { return _configFeed.Refresh(); }

void CommanderReplicaManager::TakeConfig() {
  // Config is replaced before the events are raised, so that listeners read the new one. AllData
  // still reflects the previous configuration until the answer to RefreshInfo arrives.
  Config = _configFeed.Data();
  UpdateCommanderConfigAction.Raise();
  CommanderModeNewTip.Raise();
  RefreshInfo();
}

TaskPtr<> CommanderReplicaManager::RefreshInfo() {
  if (CommanderId.IsEmpty()) return nullptr;
  const auto request = App::GetMetagameHandlerClient().GetPveInfoTask(CommanderId);
  request->OnFinished(
      this, [this, asked = CommanderId](Framework::Task<std::shared_ptr<PveInfo>>& ended) {
        const auto answer = ended.ResultOr(nullptr);
        // The player may choose another commander while the request runs. The answer is then
        // dropped, as it would otherwise be stored as the progress of the wrong campaign. A failed
        // request keeps the old progress.
        if (!answer || asked != CommanderId) return;
        TakeInfo(*answer);
        CommanderReplicaUpadePveInfo.Raise();
        CommanderModeNewTip.Raise();
      });
  return request;
}

void CommanderReplicaManager::TakeInfo(const PveInfo& info) {
  pveInfo = info;
  const Replica* campaign = ChosenCampaign();
  AllData = campaign ? PveAllStageData(*campaign, info.info) : PveAllStageData();
  const auto* next = AllData.NextStage();
  // If the next stage is the first of tier 3, its key gets kReached and IsTierNew(3) becomes true.
  // The HasKey test keeps later refreshes from turning kSeen back into kReached. Tier 1 is left
  // out, since it is never marked as new.
  if (next && next->stage == 1 && next->tier > 1 &&
      !Service<Settings>().HasKey(StageKey(next->stageId)))
    Service<Settings>().SetString(StageKey(next->stageId), kReached);
}

int CommanderReplicaManager::CostPrice() const {
  if (!Config) return 0;
  const HandlerResponses::Pve::BattleInfo& rules = Config->battleInfo;
  // Each purchase of the day multiplies the price by the factor. With a costHard of 50 and a
  // factor of 1.5, the first purchase costs 50 and the third 50 * 2.25 = 112.5, rounded down to
  // 112.
  return std::max(
      FloorToInt(rules.costHard * std::pow(rules.hardAdditionFactor, pveInfo.info.dailyBuyNum)), 0);
}

void CommanderReplicaManager::BuyTimes(int price) {
  // The flag is set last: an empty CommanderId returns before the exchange, otherwise the flag
  // would stay set with no answer to clear it.
  if (CommanderId.IsEmpty() || std::exchange(_buying, true)) return;
  App::GetMetagameHandlerClient()
      .BuyPveTimes(CommanderId)
      ->OnFinished(this, [this, price](Framework::Task<std::shared_ptr<TextMap<int>>>& ended) {
        _buying = false;
        const auto answer = ended.ResultOr(nullptr);
        if (!answer) return App::ResyncServer();  // Only the server knows whether it was paid.
        pveInfo.times = answer->ValueOr("times");
        // This raises the next CostPrice, so the amount deducted below is the price the caller
        // passed in, not a newly computed one.
        ++pveInfo.info.dailyBuyNum;
        User::LocalProfile& player = App::UserProfile();
        player.SetHardCurrency(player.HardCurrency() - price);
        CommanderReplicaBuyTimesEvent.Raise();
      });
}

bool CommanderReplicaManager::IsClaimTierReward(int tier) const {
  // The map is keyed by the tier number as text, so tier 3 is looked up as "3".
  return pveInfo.info.claimTierChests.ValueOr(std::to_string(tier));
}

void CommanderReplicaManager::ClaimTier(int tier) {
  if (CommanderId.IsEmpty() || IsClaimTierReward(tier) || std::exchange(_claiming, true)) return;
  const Replica* campaign = ChosenCampaign();
  // The reward is read now and copied into the callback, because the chosen campaign or Config can
  // change before the server answers.
  const auto reward = campaign ? campaign->tiersChest.ValueOr(std::to_string(tier))
                               : HandlerResponses::Email::Annex();
  App::GetMetagameHandlerClient()
      .ClaimTierChest(CommanderId, tier)
      ->OnFinished(this, [=, this](Framework::Task<std::shared_ptr<TextMap<bool>>>& ended) {
        _claiming = false;
        const auto answer = ended.ResultOr(nullptr);
        if (!answer) {
          App::ExpectMissedRewards();
          return App::ResyncServer();
        }
        // The claims are updated before the event, so listeners already see the chest as claimed.
        pveInfo.info.claimTierChests = *answer;
        CommanderReplicaClaimTierChestEvent.Raise();
        App::ClaimEmailAnnexRewards(Utils::ConvertLocalAnnex(reward), {}, true, "ClaimCdKeyReward");
      });
}

void CommanderReplicaManager::FinishTierBattleCheatUse(UniqueId commanderId, int tier, int star) {
  App::GetMetagameHandlerClient()
      .CompleteAllStagesPlease(commanderId.IsEmpty() ? CommanderId : commanderId, tier, star)
      ->OnFinished(this, [this](Framework::Task<std::shared_ptr<PveInfo>>& ended) {
        const auto answer = ended.ResultOr(nullptr);
        if (!answer) return;
        // The answer holds the whole progress, so it takes the same path as a normal refresh,
        // including the mark for a newly reached tier.
        TakeInfo(*answer);
        FinishTierBattleCheat.Raise();
      });
}

// ---- What the player has seen.

std::string CommanderReplicaManager::StageKey(UniqueId stageId) const {
  return fmt::format("{}_{}", App::UserProfile().PublicId(), stageId);
}

bool CommanderReplicaManager::hasSeeFinalReward(UniqueId stageId) const {
  // Either stored value counts here, as only the presence of the key matters; IsTierNew compares
  // the value itself.
  return Service<Settings>().HasKey(StageKey(stageId));
}

void CommanderReplicaManager::SaveSeeFinalReward(UniqueId stageId) {
  Service<Settings>().SetString(StageKey(stageId), kReached);
}

bool CommanderReplicaManager::IsTierNew(int tier) const {
  const auto* first = AllData.Find(tier, 1);
  return tier > 1 && first && Service<Settings>().GetString(StageKey(first->stageId)) == kReached;
}

void CommanderReplicaManager::MarkTierSeen(int tier) {
  // The test keeps kSeen from being written for a tier not yet reached, and also guarantees that
  // Find returns a stage to dereference.
  if (IsTierNew(tier))
    Service<Settings>().SetString(StageKey(AllData.Find(tier, 1)->stageId), kSeen);
}

namespace {

// The place is part of the key, so reading the mark on one button leaves it on the other.
std::string TipKey(CommanderReplicaManager::AlerState place, const PveEvent& event) {
  return fmt::format("{}_{}_{}_CommanderModeNewTip", App::Env().PublicGUID(), EnumName(place),
                     event.endDate.ToString());
}

}  // namespace

bool CommanderReplicaManager::StartNewCommanderBattle(AlerState place) const {
  // This can also be an upcoming event. A mark read before the start stays read during the event,
  // as the end date in its key is the same.
  const PveEvent* event = GetActivePveEvent();
  const Def<ModeData> mode = CampaignModeData();
  return event && mode && App::UserProfile().Level() >= LimitLevel() &&
         !Service<Settings>().HasKey(TipKey(place, *event));
}

void CommanderReplicaManager::ReadNewTip(AlerState place) {
  const PveEvent* event = GetActivePveEvent();
  // Below the required level nothing is stored, so the mark can still appear once the player
  // reaches it.
  if (!event || App::UserProfile().Level() < LimitLevel()) return;
  Service<Settings>().SetInt(TipKey(place, *event), 0);
  CommanderModeNewTip.Raise();
}
