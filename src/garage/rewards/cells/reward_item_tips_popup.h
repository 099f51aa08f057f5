#pragma once

#include "engine/canvas/events/pointer_handlers.h"
#include "garage/rewards/items/reward_item_data.h"
#include "ui/window.h"

// The tip that opens beside a tapped reward. It is not on the stack of screens, and lies over all
// of them. Any tap, the back key or a change of screen closes it.
//   RewardItemTipsPopup::Get()->ShowItem(Rewards::ItemOf(entry), &RectOf(tile));
// In every call, `target` is the tapped cell and may be null, `differ` is the gap between cell and
// tip, and `canvas` is added to the tip's sorting order.
class RewardItemTipsPopup final : public GameScreen::Window, public IPressHandler {
 public:
  // The menus' tip. In any other scene this builds one on a canvas of its own.
  static Ref<RewardItemTipsPopup> Get();
  // Closes the tip, and tells whether it was open.
  static bool CloseIfOpen();

  // A chest's definition gives the chest's tip, whatever the type.
  void ShowItem(const RewardItemData& data, RectTransform* target, float differ = 0, int canvas = 0,
                float minRectX = 0);
  // With the tip's centre at `position`, counted from the centre of the screen.
  void ShowItem(const RewardItemData& data, Vector2 position, float differ, int canvas);
  // These two show nothing for a kind that has no item type, other than a chest.
  void ShowItem(const Def<IdentifiedDefinition>& data, MissionRewardKind type,
                RectTransform* target, float differ = 0, int canvas = 0);
  void ShowItem(const Def<IdentifiedDefinition>& data, PassportUtil::PassportRewardItemType type,
                int count, RectTransform* target, float differ = 0, int canvas = 0);
  void ShowItem(ItemType type, RectTransform* target, float differ = 0, int canvas = 0);
  // Shows nothing unless the definition is a chest.
  void ShowChestItem(const Def<IdentifiedDefinition>& data, RectTransform* target, float differ = 0,
                     int canvas = 0);

  // The tip of something that is no reward.
  void ShowText(std::string name, std::string description, std::string note, Asset<Sprite> icon,
                RectTransform* target);

  void Setup(std::string name, std::string description, std::string duration, Asset<Sprite> icon,
             bool fuelInfinite = false, bool isProps = false, bool allowNewLine = true);
  // Shows how many of the item the player has. The line is hidden for kinds that are not counted.
  void ShowItemNumber(ItemType type, const Def<IdentifiedDefinition>& data);

  void Back() override { Dismiss(); }

 private:
  void Wire(Wiring& w) override;
  void OnPointerDown(const PointerEvent&) override { Dismiss(); }

  // reward_tip_texts.cpp
  void Fill(const RewardItemData& data);

  void Present(const RewardItemData& data, RectTransform* target, float differ, int canvas);
  void UpdatePerfectX(float minRectX);
  void SetPerfectPos(const RectTransform& target, float differ);

  Ref<RectTransform> _rectBg;
  Ref<Image> _face, _itemImg, _itemPropsImg;
  Ref<SceneObject> _fuelInfiniteObj, _ownerObj;
  Ref<Text> _name, _descriptionText, _durationText, _owner;
  // Replaces the game's texts and icons of some kinds.
  std::vector<RewardItemTipsTypeData> _rewardItemTypeDatas;
  float _maxDifferX = 12;  // The margin to the edges of the screen.
  // Into how many lines each text may break before the tip grows wider.
  int _prefectTitleHor = 1, _prefectDescriptHor = 2, _prefectDurationHor = 2;
  float rectSizeMinX = 0;
  FIELDS_AND(GameScreen::Window, _rectBg, _face, _itemImg, _itemPropsImg, _fuelInfiniteObj,
             _ownerObj, _name, _descriptionText, _durationText, _owner, _rewardItemTypeDatas,
             _maxDifferX, _prefectTitleHor, _prefectDescriptHor, _prefectDurationHor)
};
