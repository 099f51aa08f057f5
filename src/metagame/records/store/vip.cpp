#include "metagame/records/store/vip.h"

namespace HandlerResponses {

std::string VipLoginPoints::ToString() const {
  return fmt::format(
      "[VipLoginPoints] OldVipPoints: {}, NewVipPoints: {}, LastLoginDate: {}, LastVipLoginDate: "
      "{}",
      oldVipPoints, newVipPoints, lastLoginDate.ToString(), lastVipLoginDate.ToString());
}

}  // namespace HandlerResponses
