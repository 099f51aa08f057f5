// The one popup that shows what the player has just received. Book the rewards first, then:
//   auto popup = ui::Get<ObtainItemPopupView>();
//   popup->ObtainData.Add(CommonData(ItemType::HardCurrency, 50));   // Or `SetRewardDisplay`.
//   popup->SetupCloseCallback([] { ... });
//   popup->FinishAdd();
#pragma once

#include "engine/canvas/events/pointer_handlers.h"
#include "garage/rewards/reveal/obtain_card_reward_item.h"
#include "metagame/records/common/chest_rewards.h"
#include "ui/screens/back_key.h"
#include "ui/window.h"

namespace engine {
class BlurEffect;
}

class ObtainItemPopupView : public GameScreen::Window,
                            public IPressHandler,
                            public GameScreen::IBackKeyHandler {
 public:
  using ChestRewards = HandlerResponses::ChestRewards;

  // Whether the menus' popup is showing rewards. This never builds it.
  static bool IsOnScreen();

  // The popup's own collection. What is added and not shown stays for the next `FinishAdd`.
  ObtainItemData ObtainData;
  // Raised each time that the cards of a queued page have been dealt.
  Event<> QueuedPageShown;

  // Shows what has been added, and returns whether there was anything. Nothing opens while
  // `ObtainData` is empty. Queued pages are shown in place of `ObtainData`, which then only serves
  // to open the popup. On an open popup, the new rewards join those that it shows.
  // With `playAni` the cards start face down and turn; `skipAnim` turns them all at once. Without
  // `popOrNot` the collection is only emptied.
  bool FinishAdd(bool playAni = false, bool skipAnim = false, bool popOrNot = true);
  // Queues a page.
  void AddObtainItemData(ObtainItemData page) { _obtainDatas.push_back(std::move(page)); }
  void ClearObtainDatas();
  // The callbacks run once and in order, after the popup has been reset and has left the stack.
  // They may fill and open it again. To close a window below it, use `ScreenManager::Close`.
  void SetupCloseCallback(std::function<void()> callback);
  // These run after the close callbacks.
  void AddNotificationsCallback(std::function<void()> callback);

  // Shows the next page, or closes the popup. It is ignored while the cards are still arriving.
  void Close();
  bool CanClose() const { return _playingAniNum == 0 || !(_playAni || _waitAnim); }
  void SkipShowAni();
  void WaitAnimationCompleted() { _waitAnim = false; }
  void LastAnimationComplete();
  // Drops all rewards, pages, cards and callbacks.
  void Resets();

  void Show() override;
  void Dismiss() override;
  // Turns the cards that are still face down, and otherwise does what a tap does.
  void OnBackKey() override;

  // True from a `FinishAdd` that showed something until the popup closes.
  bool IsRevealing() const { return _revealing; }
  // True once the popup has closed, until the next `FinishAdd`.
  bool HasShowEmailChest() const { return _hasShowEmailChest; }
  bool PlayAnim() const { return _playAni; }
  // Whether the page has one row.
  bool IsItemCountLess() const { return _pageIndex == 0; }
  // Despite its name, true while queued pages remain.
  bool IsComplete() const { return _obtainDatasIndex < _obtainDatas.size(); }
  int PlayingAniNum() const { return _playingAniNum; }
  const std::vector<Ref<ObtainCardRewardItem>>& Cards() const { return cards; }
  // The page's first card of this type, or null.
  ObtainCardRewardItem* GetObtainCardRewardItemAtItemType(ItemType type) const;

  // The converters (reward_conversion.cpp). Ids without a definition are skipped. These four only
  // build what is shown: the first two add to a collection, the others queue a page for each
  // reward.
  static void SetRewardDisplay(const ChestRewards& rewards, ObtainItemData& data);
  static void SetRewardDisplay(const LocalAnnex& annex, ObtainItemData& data);
  void SetRewardDisplay(std::span<const ChestRewards> rewards);
  void SetRewardDisplay(std::span<const LocalAnnex> annexes);
  // Also presents the annex's first tank that the player does not own, so call it before booking.
  static ObtainItemData ChangeToObtainItemData(const LocalAnnex& annex);
  // A copy of the annex with the chests' contents in it. What an annex cannot hold goes into
  // `ObtainData`.
  LocalAnnex MergeChestRewardsToRewards(std::span<const ChestRewards> rewards,
                                        LocalAnnex annex = {});
  // Books the annex, the chests' contents and the random cards, and shows them all on one page.
  void AddEmailAnnexMergeRewards(LocalAnnex annex, std::span<const ChestRewards> chestRewards = {},
                                 const IdMap<HandlerResponses::ItemAmount>& randomCards = {},
                                 bool closeScreen = false, std::string_view reason = {});

 protected:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnDisabled() override;
  void OnPointerClick(const PointerEvent&) override { CloseIfSeen(); }

  // Removes the page's cards.
  virtual void ReadyToShowNext();
  virtual ObtainCardRewardItem& GetObtainItemTemplate() { return *_cardItem; }
  virtual SceneObject& GetObtainItemParent() { return *_itemCardContent[_pageIndex]; }
  // Deals the next queued page, or else what waits in `ObtainData`.
  void CreateItemCard();
  void TraverseDataCreate(ObtainItemData& data, bool locked);

  Template<ObtainCardRewardItem> _cardItem;
  // For one row of cards, and for two.
  std::vector<Ref<SceneObject>> _itemPage, _itemCardContent;
  Ref<SceneObject> _effectsGo;
  Ref<Button> _skipBtn, _closeButton;
  Ref<Text> _pageText;
  float _perDelayTime = 0.13f;  // The seconds between the turns of two cards.
  bool _playAni = true, _skipAnim = false, _waitAnim = false;

 private:
  using Callbacks = std::vector<std::function<void()>>;

  void Present();
  void ChooseLayout(int cardCount);
  float FlipDelay(int index, int count) const;
  void SetPlayingAniNum(int count);
  void OnCardFlipped();
  // Called for taps beside the button. Ignores them at first, so that a player who taps quickly
  // still sees what he has got.
  void CloseIfSeen();
  Routine RevealPremiumCards();
  void StartBlur();
  // Ends the reveal, and returns the callbacks that are due.
  Callbacks EndReveal();
  void EndFromOutside();

  std::vector<ObtainItemData> _obtainDatas;
  size_t _obtainDatasIndex = 0, _pagesAtLastFinish = 0;
  std::vector<Ref<ObtainCardRewardItem>> cards, cardAnimeGos;
  Callbacks _closeCallback, _notificationsCallback;
  Ref<GameScreen::UIScreen> _screen;
  Ref<BlurEffect> _boxCameraVague;
  int _pageIndex = 0, _playingAniNum = 0;
  bool _revealing = false, _isSeen = false, _hasShowEmailChest = false;
  FIELDS_AND(GameScreen::Window, _cardItem, _itemPage, _itemCardContent, _effectsGo, _skipBtn,
             _closeButton, _pageText, _perDelayTime)
};

namespace ObtainItemPopupViewUtils {

// The annex as the battle pass shows it. Its chests are counted only with
// `isAccumulationRewardPool`.
ObtainItemData GetObtainItemData(const LocalAnnex& annex, bool isAccumulationRewardPool);

}  // namespace ObtainItemPopupViewUtils
