/*
 * Turns notices from the clan's log into localized lines and works out the percentages that clan
 * cards show. ClanLogLine finds a text key by the notice's type and passes it to TextOf, which
 * fills in the fields that this type uses; an empty text at either stage leaves the whole line
 * empty. The card figures start from the attribute changes in the card's definition, and
 * ClanCardEffect puts the attribute's name before the result of ClanCardShare.
 */
#include "social/clans/facts/clan_log.h"

#include "app/catalogue.h"
#include "data/clans/clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/clans/social_goods.h"
#include "data/packs/pack_item_data.h"
#include "engine/base/strings.h"
#include "ui/texts/effect_texts.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/texts/player_text.h"

namespace {

using HandlerResponses::Clans::ClanLogNotice;

const LocalizationKey kAssistanceLog = "clans.assistanceLog";

// An assistance pack is a present from the game, and nobody has bought it.
bool IsAssistance(const std::string& packId) {
  // The notice carries the id as text, so ids are compared as strings. An id that the store
  // doesn't list counts as an ordinary pack.
  for (const Def<SocialPackItemData>& pack : App::Clan().Store().packs) {
    if (pack->BuyPack() && pack->BuyPack()->UniqueId().ToString() == packId)
      return pack->ClanPackType() == ClanPackType::ASSISTANCE;
  }
  return false;
}

// The type decides how targetValue is read: as a pack's id, as a level put in unchanged, or as a
// number for a role or a count of buyers. Text that is no number counts as 0.
std::string TextOf(const ClanLogNotice& notice, const LocalizationKey& key) {
  const auto& memberships = LocalizedTextsCommon::Instance().ClanMembershipsKeys;
  const std::string trigger = Utils::EscapeTags(notice.triggerName),
                    target = Utils::EscapeTags(notice.targetName);
  const int value = ParseNumber<int>(notice.targetValue).value_or(0);
  const auto is = [&](auto... types) { return ((notice.type == types) || ...); };

  if (is("jionClan", "leaveClan", "buyClanPack"))
    return IsAssistance(notice.targetValue) ? kAssistanceLog.GetLocalized()
                                            : key.GetLocalized(trigger);
  if (is("foundClan")) return key.GetLocalized(trigger);
  if (is("kickMember", "warVictory", "warDefeat", "warDraw")) return key.GetLocalized(target);
  if (is("constructionLevelUp")) return key.GetLocalized(notice.targetValue);
  if (is("missionRefreshed", "allMissionFinished")) return key.GetLocalized();
  if (is("promote", "demote")) return key.GetLocalized(trigger, target, memberships.Get(value));
  if (is("warParticipation")) return key.GetLocalized(trigger, memberships.Get(value));
  // The card stays null for a type not handled above and for a card that the store no longer
  // lists. Both give an empty text, so ClanLogLine shows nothing, not even the time.
  const Def<SocialCardItemData> card = is("buyClanCard") ? ClanCardOf(notice) : nullptr;
  return card ? key.GetLocalized(trigger, card->Title(), ClanCardEffect(*card, value)) : "";
}

// Effects are multipliers, so 0.91 and 1.09 both give 0.09: the size of the change without its
// direction.
double DistanceFromOne(float scale) { return std::abs(1 - static_cast<double>(scale)); }

}  // namespace

std::string ClanLogLine(const ClanLogNotice& notice) {
  const LocalizationKey key = LocalizedTextsCommon::Instance().ClanLogKeys.Get(notice.type);
  const std::string text = key ? TextOf(notice, key) : "";
  return text.empty() ? text
                      : notice.createTime.ToLocal().Format("yyyy/MM/dd HH:mm:ss") + "    " + text;
}

Def<SocialCardItemData> ClanCardOf(const ClanLogNotice& notice) {
  for (const Def<SocialCardItemData>& card : App::Clan().Store().cards)
    if (card->UniqueId().ToString() == notice.targetName) return card;
  return nullptr;
}

std::string ClanCardEffect(const SocialCardItemData& card, int buyers) {
  const auto base = Utils::AttributesChangeEffectValues(card.BaseAttributesChange());
  // A card with only a change per buyer gets no text here, though ClanCardShare would still count
  // that change.
  if (base.empty()) return {};
  return LocalizedTextsCommon::Instance().AttrKeys.Get(base[0].kind) + " " +
         ClanCardShare(card, buyers);
}

std::string ClanCardShare(const SocialCardItemData& card, int buyers) {
  const auto base = Utils::AttributesChangeEffectValues(card.BaseAttributesChange());
  const auto step = Utils::AttributesChangeEffectValues(card.AttributesChange());
  // Only the first effect of each list counts. A base of 0.95 and a step of 0.98 with 2 buyers
  // give 0.05 + 0.02 * 2 = 0.09, shown as "9%".
  const double share = (base.empty() ? 0 : DistanceFromOne(base[0].value)) +
                       (step.empty() ? 0 : DistanceFromOne(step[0].value) * buyers);
  return fmt::format("{}%", RoundToInt(share * 100));
}

std::string ClanCardStep(const SocialCardItemData& card) {
  const auto step = Utils::AttributesChangeEffectValues(card.AttributesChange());
  // Keeps one decimal where ClanCardShare rounds to a whole percent: a step of 0.985 shows as
  // "1.5%".
  return Format("{0:0.#}%", step.empty() ? 0 : DistanceFromOne(step[0].value) * 100);
}
