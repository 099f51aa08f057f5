/*
 * Prints an item as its name and its dynamic type: typeid of *this names the derived class, not
 * DataItem.
 */
#include "data/item.h"

std::string DataItem::ToString() const {
  return fmt::format("{} ({})", Name(), TypeName(typeid(*this)));
}
