#pragma once

#include <string>

struct IBuyable;

namespace App {

// What a question calls these goods, such as "Gold chest ×3" or "Gun, LV. 6". Never empty.
std::string NameOfGoods(const IBuyable& item, int count = 1);

}  // namespace App
