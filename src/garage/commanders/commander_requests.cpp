// What the player spends on commanders outside the store, and the opening of the feature.
#include "app/catalogue.h"
#include "app/menus/claim.h"
#include "app/session.h"
#include "data/catalogue.h"
#include "data/item.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "garage/commanders/commander_manager.h"
#include "garage/rewards/claims/reward_display.h"
#include "metagame/records/user/extend_record.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

using HandlerResponses::Metagame::CommanderFragmentExchangeResult,
    HandlerResponses::Metagame::ExperienceCardDataResult,
    HandlerResponses::Metagame::ExperienceCardResult;

namespace {

// Sends a request, and calls `book` if the answer is valid. The result of the returned task tells
// whether it was. Returns null if an earlier request of this name is still running.
template <class Answer>
TaskPtr<bool> SendOnce(CommanderManager* owner, const char* name,
                       const std::function<TaskPtr<Answer>()>& request,
                       std::function<void(const Answer&)> book) {
  // The answer callback holds its own copy of this lock, so the name stays taken until the server
  // has answered, long after this function has returned.
  const auto lock = App::ClaimLock::Take(*owner, name, nullptr, false);
  if (!lock) return nullptr;
  const auto outcome = Framework::MakeTask<Framework::ActionTask<bool>>();
  request()->OnFinished(owner, [=](Framework::Task<Answer>& ended) {
    lock->Release();
    // A failed request becomes an empty answer here, so a lost answer and a null result take the
    // same path. Where the answer is a plain bool, as in UnLockCommander, a reply of false counts
    // as a failure too.
    const Answer answer = ended.ResultOr({});
    // Booking comes before the outcome completes, so whoever waits for the returned task already
    // finds the profile up to date.
    if (answer) book(answer);
    answer ? outcome->Complete(true) : lock->Fail([&] { outcome->Complete(false); });
    // After a lost answer only the server knows what was spent.
    if (!answer) App::ResyncServer();
  });
  return outcome;
}

// Takes the new total, not a difference. With 7 held, an amount of 10 adds 3, an amount of 5
// removes 2, and 7 changes nothing.
void SetAmount(const Def<TokenData>& token, int amount) {
  if (!token) return;
  User::LocalProfile& player = App::UserProfile();
  const auto item = DataItemExtensions::FirstOrCreate(player.Inventory().Items(), token);
  const int change = amount - player.Inventory().GetAmount(*item);
  if (change > 0) player.Inventory().Add(item, change);
  if (change < 0) player.Inventory().Remove(item, -change);
}

}  // namespace

TaskPtr<bool> CommanderManager::UseExperienceCardTask(UniqueId cardId) {
  return SendOnce<std::shared_ptr<ExperienceCardDataResult>>(
      this, "commander loan",
      [=] { return App::GetMetagameHandlerClient().UseExperienceCard(cardId); },
      [this](const auto& answer) { BookLoan(answer->response); });
}

// The answer's token count is the total that is left, so it is set and not subtracted. A loan of
// the same role replaces the earlier entry, and RoleChanged comes last, when both the cards and
// the loan are stored.
void CommanderManager::BookLoan(const ExperienceCardResult& loan) {
  SetAmount(Catalogue::Current().tankTokenDatas.Get(loan.tokenId), loan.tokenNum);
  _experienceRoles[loan.roleId] = {loan.roleId, loan.star, loan.level, loan.expiresAt};
  RoleChanged();
}

TaskPtr<bool> CommanderManager::CommanderFragmentExchangeTask(UniqueId fragmentId, int amount) {
  // Callers get null here just as they do while an exchange is running, so null means that nothing
  // was sent.
  if (amount < 1) return nullptr;
  return SendOnce<std::shared_ptr<CommanderFragmentExchangeResult>>(
      this, "fragment exchange",
      [=] { return App::GetMetagameHandlerClient().CommanderFragmentExchange(fragmentId, amount); },
      [=, this](const auto&) { BookExchange(fragmentId, amount); });
}

// Works out both totals from the player's own amounts, one for one. Converting 10 of 30 fragments
// leaves 20 and adds 10 common ones.
void CommanderManager::BookExchange(UniqueId fragmentId, int amount) {
  User::LocalProfile& player = App::UserProfile();
  const auto& tokens = Catalogue::Current().tankTokenDatas;
  const auto isCommon = [](const Def<TokenData>& token) {
    const auto fragment = token.As<CommanderFragmentData>();
    return fragment && fragment->RoleFragmentType() == FragmentType::CommanderCommonFragment;
  };
  const auto found = std::ranges::find_if(tokens, isCommon);
  const Def<TokenData> common = found == tokens.end() ? nullptr : Def<TokenData>(*found);
  if (common) {
    SetAmount(common, player.GetTokenDataAmount(IdOf(common)) + amount);
    player.UserCommanderFragmentChange();
  }
  if (const Def<TokenData> own = tokens.Get(fragmentId)) {
    // The floor keeps the total from going negative: 4 held and 10 converted gives 0, not -6.
    SetAmount(own, std::max(player.GetTokenDataAmount(fragmentId) - amount, 0));
    player.UserCommanderFragmentChange();
  }
  // Raised after both totals are booked, because the conversion popup reacts by closing and
  // showing the reward.
  ConvertSuccessAction.Raise(common.As<CommanderFragmentData>(), amount);
}

void CommanderManager::UnLockCommander() {
  const auto book = [this](const bool&) {
    User::LocalProfile& player = App::UserProfile();
    if (!player.ExtendRecordData()) player.SetExtendRecordData({});
    // The exchange sets the flag and hands back its old value, so the reward is claimed on the
    // change from false to true and not again when a later answer confirms it.
    if (!std::exchange(player.ExtendRecordData()->isUnLockCommander, true)) ClaimUnLockReward();
  };
  const auto request = [] { return App::GetMetagameHandlerClient().UnLockCommander(); };
  // A null task means that an earlier unlock is still running; that one raises
  // UnLockCommanderAction, and this call adds no second listener.
  if (const auto unlocking = SendOnce<bool>(this, "commanders", request, book))
    unlocking->OnFinished(this, [this](Framework::Task<bool>& ended) {
      const bool unlocked = ended.ResultOr(false);
      if (!unlocked) Log::Debug("<color=#ff0000>=====>isUnLockCommander_2:false</color>");
      UnLockCommanderAction.Raise(unlocked);
    });
}

void CommanderManager::ClaimUnLockReward() {
  App::ClaimEmailAnnexRewards(User::Profile::Data().CommanderUnlcokReward());
}
