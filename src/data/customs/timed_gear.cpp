#include "data/customs/timed_gear.h"

#include "data/content_check.h"
#include "data/definition_host.h"

bool TimedGearData::Bought() const {
  return std::ranges::any_of(DefinitionHost::Current().Items(),
                             [this](const auto& item) { return item->Definition().get() == this; });
}

void TimedGearData::CopyGearTo(TimedGearData& target) const {
  target.name = name;
  target.SetUniqueId(UniqueId());
  target._title = _title;
  target._thumbnailPath = _thumbnailPath;
  target.SetUnlockedRank(UnlockedRank());
  target.SetBaseStoreInfo(BaseStoreInfo());
  target.SetAttributesChange(AttributesChange());
  target.SetDuration(Duration());
  target.SetAvailableInChests(AvailableInChests());
  target.SetAffectedByVIP(AffectedByVIP());
  target.SetRarity(Rarity());
  target.SetIsNew(IsNew());
}

void TimedGearData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Required("_title", _title);
  check.Above("_duration", Duration().TotalSeconds(), 0);
  check.Record("_storeInfo", BaseStoreInfo());
}

std::string TimedGearItem::ToString() const {
  return fmt::format("{} [ExpireTime={}]", InventoryItem::ToString(), _expireTime.ToString());
}
