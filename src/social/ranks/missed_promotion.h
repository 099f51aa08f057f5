// Who is cut off before a battle ends is promoted by the server alone. The garage then celebrates
// the new rank and level, once the profile that holds them has come.
#pragma once

// At a battle's start.
void RememberRankBeforeBattle();
// The battle's results tell of the promotion.
void ForgetRankBeforeBattle();
