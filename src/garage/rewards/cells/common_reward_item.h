#pragma once

#include "garage/rewards/items/reward_item_data.h"
#include "metagame/records/fwd.h"
#include "ui/widget.h"

class TimedGearData;
enum class UIAttrType;

// The cell of most reward lists and calendars: one entry of `PassportUtil::GetList` on a tile, with
// its title below. A tap opens its tip. Every part is optional. The class's own layout has the
// title, the amount, the icon and the marks "received", "selected" and "can collect"; for other
// parts, derive a class and give it a layout (see `DailyLoginCell`).
class CommonRewardItem : public ui::Widget {
 public:
  using Kind = PassportUtil::PassportRewardItemType;
  // A reward whose definition is looked up by its id.
  struct RewardById {
    Kind kind;
    UniqueId id;
    int amount = 0;
  };

  // `special` shows it as a group of ammunition. If `probabilityReward` has a range for the
  // reward's token, the amount is shown as a range.
  void Setup(const PassportUtil::RewardEntry& reward, bool special = false,
             const HandlerResponses::Email::Annex* probabilityReward = nullptr);
  void Setup(const RewardById& reward);
  // `isFuel` shows the badge of unlimited energy for the icon. With `isFuelFull` the amount is one
  // of energy, and reads "Full" if it fills the player's store.
  void Setup(std::string title, std::string amount, Asset<Sprite> icon, bool isFuel = false,
             bool isFuelFull = false);
  void ShowTip();

  static double GetPatternDecalHours(const TimedGearData& gear);
  static double GetDroneHours(const TimedGearData& gear) { return GetPatternDecalHours(gear); }
  static double GetTrailHours(const TimedGearData& gear) { return GetPatternDecalHours(gear); }
  // The attribute that the pattern or decal improves.
  static UIAttrType GetCustomsType(const TankCustomsData& custom);

  // The states of a day or step (common_reward_states.cpp). `isShow` marks it as received.
  void SetUpDaysAndReceiveText(Color dayColor, bool isShow, bool isSelect, bool isTipsAnim = false);
  void SetDayText(std::string text);
  void SetUpCanCollectFx(bool canShow);
  // Marks a day that the player has missed, and can still make up for.
  void SetUpFillCheckState(bool canShow);
  void SetVip1Day(bool show);
  // Hides the badges of all kinds.
  void ResetDailyLogion();
  // Fades the reward's picture, or restores it.
  void Decolorization(bool faded);
  static void ImageDecolorization(SceneObject& badge, bool faded);
  // A negative progress hides the slider.
  void SetupProgresSlider(bool isAnim, float progres);
  void GetVictoryGift(bool isShow, bool isWinsAnimShow);
  // Shows the object shortly after the reveal popup has closed.
  void WaitingCloseSelect(SceneObject& object);
  void ShowChapterAlphaIconAnim();

  bool isOpenNumberCrosssign = true;  // Whether amounts start with an "x".

 protected:
  void Wire(Wiring& w) override;

 private:
  struct Face {
    std::string title, amount;
    Asset<Sprite> icon;
  };

  Face Resolve(const PassportUtil::RewardEntry& reward,
               const HandlerResponses::Email::Annex* probabilityReward);
  std::string AmountOf(const PassportUtil::RewardEntry& reward,
                       const HandlerResponses::Email::Annex* probabilityReward) const;
  void ShowBadge(const Asset<Sprite>& icon);
  void ShowTankParts();
  std::string TipLine() const;
  std::vector<SceneObject*> Badges() const;
  void ShowMasks(bool show);

  Routine WaiClose(Ref<SceneObject> object);
  Routine TipsAnim();
  Routine SliderAnim(float start, float end, float time);

  Optional<Text> _titleText, _amountText, _ArrmorText, _dayText, _tipsData, _tankPowerText;
  Optional<Image> _icon, _bg;
  Optional<SceneObject> _fuelIcon, _receive, _receiveMask, _select, _goldBorder, _VictoryGiftAlert;
  Optional<SceneObject> _FillCheckText, _alert, _bgEffs, _bgTopMask, _bgRewardMask;
  Optional<SceneObject> _CanCollectFx, _CanCollectAlert, _canCollectRewardBg, _canCollectDayText;
  Optional<SceneObject> _fx_effect, _bannerGo, _topShow, _trueObj, _circularEff;
  // The badges of the kinds.
  Optional<SceneObject> _VipIcon, _GlodIcon, _SoftIcon, _PatternsIcon, _AmmoIcon, _FuleIcon,
      _ScoreIcon, _DecalIcon, _ChestIcon, _TechTreePointsIcon, couponIcon, _energyIcon, _tankIcon,
      _powerUpCards;
  Optional<Slider> _slider;
  std::optional<Asset<Sprite>> _boxIcon;  // Replaces the picture of every chest.
  bool _isDailyLogin = false, _activeEffect = false;

  std::optional<Kind> current;
  Def<IdentifiedDefinition> currentData;
  FIELDS(_titleText, _amountText, _ArrmorText, _dayText, _tipsData, _tankPowerText, _icon, _bg,
         _fuelIcon, _receive, _receiveMask, _select, _goldBorder, _VictoryGiftAlert, _FillCheckText,
         _alert, _bgEffs, _bgTopMask, _bgRewardMask, _CanCollectFx, _CanCollectAlert,
         _canCollectRewardBg, _canCollectDayText, _fx_effect, _bannerGo, _topShow, _trueObj,
         _circularEff, _VipIcon, _GlodIcon, _SoftIcon, _PatternsIcon, _AmmoIcon, _FuleIcon,
         _ScoreIcon, _DecalIcon, _ChestIcon, _TechTreePointsIcon, couponIcon, _energyIcon,
         _tankIcon, _powerUpCards, _slider, _boxIcon, _isDailyLogin, _activeEffect,
         isOpenNumberCrosssign)
};
