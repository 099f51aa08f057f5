#pragma once

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "metagame/records/common/annex.h"
#include "social/mail/new_email_data.h"
#include "ui/kit/reward_tile.h"

// One reward in words: its picture, its name, and how many there are or how long it lasts.
class EmailRewardItem final : public ui::Widget {
 public:
  void Setup(std::string name, int amount, Asset<Sprite> icon);
  void Setup(std::string name, int amount, Asset<Sprite> icon, TimeSpan time);
  void Clear() { SetActive(false); }

 private:
  Ref<Text> _nameText, _amountText;
  Ref<Image> _itemIcon;
  Optional<Text> _time;
  FIELDS(_nameText, _amountText, _itemIcon, _time)
};

// The mail that is open: what it says, where it leads, and what it brings.
class EmailMessagePanel final : public ui::Widget {
 public:
  void Setup(const App::NewEmailData& mail);
  const App::NewEmailData& UserEmail() const { return _userEmail; }
  void ReceiveReward();
  void DeleteEmail();
  void OpenUrl();

  // Raised when a message of the inbox has been claimed: the first if others are left, the second
  // if it was the last one.
  Event<> UpdateTabAction, ChangedTabAction;

 private:
  void Wire(ui::Wiring& w) override;
  void OnCreated() override;
  void UpdateStatus();
  void ShowRewards();
  void AddRow(std::string name, int amount, Asset<Sprite> icon);
  void ClaimMail();
  void ClaimInboxMessage(Ref<Button> button);
  std::string Link() const;

  App::NewEmailData _userEmail;
  std::vector<Ref<EmailRewardItem>> _items;

  Ref<Text> _titleText, _messageText, _emailTimeText, _openLinkButtonTitle;
  Ref<Button> _openLinkButton, _receiveRewardButton, _deleteButton;
  Ref<SceneObject> _receivedButton, _rewardItemContent, _emailRewardParent;
  Template<EmailRewardItem> _emailRewardItemTemplate;
  FIELDS(_titleText, _messageText, _emailTimeText, _openLinkButtonTitle, _openLinkButton,
         _receiveRewardButton, _deleteButton, _receivedButton, _rewardItemContent,
         _emailRewardParent, _emailRewardItemTemplate)
};

namespace App {

// Opens a link that the server has sent, if it leads to a web page.
void OpenMailLink(const std::string& url);
// Whether the mail brings nothing but energy while the player's is full, so it had better wait.
bool WaitsForRoom(const NewEmailData& mail);

}  // namespace App
