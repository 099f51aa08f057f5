// The membership as the store shows it.
#pragma once

#include "commerce/store/cards/store_list_item.h"
#include "commerce/store/window/store_item.h"
#include "commerce/vip/vip_benefits.h"
#include "ui/kit/marks.h"
#include "ui/window.h"

// The small print of a subscription, with the links to the legal pages.
class SubscriptionDetails final : public ui::Widget {
 public:
  void OpenPrivacyPolicy() const { OpenPage("/Privacy_Policy.html"); }
  void OpenTermsOfService() const { OpenPage("/Terms_of_Service.html"); }

 private:
  void Wire(Wiring& w) override;
  void OnStart() override { SetActive(_showDetailsForAll); }
  void OpenPage(std::string_view path) const;

  bool _showDetailsForAll = true;
  std::string _legalSite;  // Without one, the pages are those of the metagame server.
  FIELDS(_showDetailsForAll, _legalSite)
};

// Explains how a subscription is billed and ended.
class SubscriptionInfoPopup final : public GameScreen::Window {
 public:
  static void Open();

 private:
  Ref<SubscriptionDetails> _details;
  FIELDS_AND(GameScreen::Window, _details)
};

// The card of one plan.
class SubscriptionListItem final : public StoreListItem {
 public:
  void Setup(std::shared_ptr<PackItem> item, const LocalizationKey& headerKey = {}) override;

 private:
  void Wire(Wiring& w) override;
  void ShowPrice() override;

  Ref<Text> _vipDays, _priceNote;
  Ref<ui::DiscountRibbon> _ribbon;
  FIELDS_AND(StoreListItem, _vipDays, _priceNote, _ribbon)
};

// The row ahead of the plans, which tells what members get.
class SubscriptionFixedListItem final : public StoreItem {
 public:
  void Setup() override;

 private:
  Ref<Text> _levelText;
  Ref<PremiumRewardsFill> _benefits;
  Ref<VipShortcuts> _shortcuts;
  FIELDS_AND(StoreItem, _levelText, _benefits, _shortcuts)
};

// The shortest plan's card among the store's offers.
class SubscriptionOnOffers final : public StoreItem {
 public:
  // True for a player who has never been a member.
  static bool IsOffered();
  void Setup() override;

 private:
  Ref<SubscriptionListItem> _card;
  FIELDS_AND(StoreItem, _card)
};

// The plans on sale, the shortest first.
std::vector<Def<PackItemData>> SubscriptionPlans();
// Whether the player would start with the plan's free trial.
bool StartsWithFreeTrial(const PackItemData& plan);
// "$7.99/month"
std::string PlanPriceText(const PackItemData& plan);
// What it costs later, and how it ends. Empty while the store names no price.
std::string PlanTermsText(const PackItemData& plan, bool isTrial);
