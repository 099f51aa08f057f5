#pragma once

#include <string_view>

// A player as the server sends one, with every member set, and none to its empty value. Its ids
// name no definition.
inline constexpr std::string_view kFullUserRecord = R"json({
 "id": "9e3779b1-0000-4000-8000-000000000001", "name": "name 2",
 "countryFlagId": "daa66d13-0000-4000-8000-000000000003",
 "publicId": "78dde6c4-0000-4000-8000-000000000004",
 "rankId": "17156075-0000-4000-8000-000000000005",
 "levelId": "b54cda26-0000-4000-8000-000000000006",
 "leagueId": "538453d7-0000-4000-8000-000000000007",
 "previousLeague": "f1bbcd88-0000-4000-8000-000000000008", "isPrime": true,
 "championshipMedal": {"medalId": "cc623a9b-0000-4000-8000-00000000000b", "tier": 12},
 "globalRank": 14, "medals": ["e3779b10-0000-4000-8000-000000000010"],
 "availableNicknameChanges": 17, "subLeague": "subLeague 18",
 "previousSubLeague": "previousSubLeague 19", "leagueScore": "leagueScore 20",
 "nextLeagueReset": "2026-11-23T22:30:00Z", "isIdentifiedGifter": true,
 "extraTag": {"isVipHide": true}, "estimatedExpenseDollars": "estimatedExpenseDollars 27",
 "battleInfo": {
  "round": "round 29",
  "stock": [{
   "uniqueId": "c6ef3620-0000-4000-8000-000000000020",
   "id": "6526afd1-0000-4000-8000-000000000021", "num": 34, "limit": 35, "type": "Decal",
   "isEquip": true, "expireTime": "2026-04-12T15:30:00Z", "durationHours": 40}],
  "equipDrone": ["f519f70a-0000-4000-8000-00000000002a"],
  "equipPattern": ["3188ea6c-0000-4000-8000-00000000002c"],
  "equipDecal": ["6df7ddce-0000-4000-8000-00000000002e"],
  "equipAmmo": ["aa66d130-0000-4000-8000-000000000030"],
  "equipCard": ["e6d5c492-0000-4000-8000-000000000032"],
  "equipTech": ["2344b7f4-0000-4000-8000-000000000034"], "isDouble": true, "doubleNum": 54},
 "userCommanders": [{
  "roleId": "3a5a1869-0000-4000-8000-000000000039", "star": 58, "level": 59,
  "expiresAt": "2026-02-06T13:30:00Z"}],
 "createdAt": "2026-04-08T15:30:00Z", "serverTime": "2026-05-09T16:30:00Z",
 "lastLoginTimezoneOffset": 65, "activeTankId": "ca4d5fa2-0000-4000-8000-000000000042",
 "equippedTanks": ["06bc5304-0000-4000-8000-000000000044"],
 "equippedDecals": ["432b4666-0000-4000-8000-000000000046"],
 "equippedPatterns": ["7f9a39c8-0000-4000-8000-000000000048"],
 "equippedAmmos": ["bc092d2a-0000-4000-8000-00000000004a"],
 "equippedDrones": ["f878208c-0000-4000-8000-00000000004c"],
 "equippedTrails": ["34e713ee-0000-4000-8000-00000000004e"], "equippedTankIndex": 79,
 "activePatternId": "71560750-0000-4000-8000-000000000050",
 "activeDecalId": "0f8d8101-0000-4000-8000-000000000051",
 "activeDroneId": "adc4fab2-0000-4000-8000-000000000052",
 "activeTrailId": "4bfc7463-0000-4000-8000-000000000053",
 "powerUpCardSlot1": "ea33ee14-0000-4000-8000-000000000054",
 "powerUpCardSlot2": "886b67c5-0000-4000-8000-000000000055",
 "powerUpCardSlot3": "26a2e176-0000-4000-8000-000000000056",
 "battleDeck": ["6311d4d8-0000-4000-8000-000000000058", null], "totalBattles": 89, "totalWins": 90,
 "totalLoses": 91, "totalKills": 92, "totalDeaths": 93, "totalScore": 94, "shotsFired": 95,
 "shotsOnTarget": 96, "distanceDriven": 97, "facebookSync": true, "gamecenterSync": true,
 "googleplaySync": true, "bannedUntil": "2026-07-19T06:30:00Z",
 "bannedFromChatUntil": "2026-09-21T08:30:00Z",
 "clanWar": {
  "id": "82f8634a-0000-4000-8000-00000000006a", "clanId": "212fdcfb-0000-4000-8000-00000000006b",
  "opponentId": "bf6756ac-0000-4000-8000-00000000006c",
  "clanBadgeShape": "5d9ed05d-0000-4000-8000-00000000006d",
  "clanBadgeShapeColor": "clanBadgeShapeColor 110",
  "clanBadgeOverlay": "9a0dc3bf-0000-4000-8000-00000000006f",
  "clanBadgeOverlayColor": "clanBadgeOverlayColor 112",
  "clanBadgeSymbol": "d67cb721-0000-4000-8000-000000000071",
  "clanBadgeSymbolColor": "clanBadgeSymbolColor 114",
  "opponentBadgeShape": "12ebaa83-0000-4000-8000-000000000073",
  "opponentBadgeShapeColor": "opponentBadgeShapeColor 116",
  "opponentBadgeOverlay": "4f5a9de5-0000-4000-8000-000000000075",
  "opponentBadgeOverlayColor": "opponentBadgeOverlayColor 118",
  "opponentBadgeSymbol": "8bc99147-0000-4000-8000-000000000077",
  "opponentBadgeSymbolColor": "opponentBadgeSymbolColor 120", "clanScore": 121,
  "opponentScore": 122, "clanMedals": 5000000123, "clanDeltaMedals": 124,
  "opponentMedals": 5000000125, "opponentDeltaMedals": 126, "startDate": "2026-09-17T08:30:00Z",
  "endDate": "2026-11-19T10:30:00Z", "createdAt": "2026-12-20T11:30:00Z",
  "updatedAt": "2026-01-21T12:30:00Z", "clanName": "clanName 133",
  "opponentName": "opponentName 134", "valid": true, "clanSyncBattleWins": 5000000136,
  "opponentSyncBattleWins": 5000000137,
  "syncBattle": {
   "joinStates": [{"clanId": "248e067d-0000-4000-8000-00000000008d", "ready": true}],
   "lobby": {
    "players": [{
     "publicId": "d9dae0a3-0000-4000-8000-000000000093",
     "clanId": "78125a54-0000-4000-8000-000000000094"}]},
   "results": "results 149"},
  "chatId": "52b8c767-0000-4000-8000-000000000097"},
 "clanWarDate": {
  "isWarBattleDay": true, "isWarDefinitionDay": true,
  "nextClanWarStartingDate": "2026-01-17T12:30:00Z"},
 "clanCard": [{
  "id": "447494ef-0000-4000-8000-00000000009f", "buyerId": "e2ac0ea0-0000-4000-8000-0000000000a0",
  "clanId": "80e38851-0000-4000-8000-0000000000a1",
  "cardId": "1f1b0202-0000-4000-8000-0000000000a2", "buyerName": "buyerName 163",
  "expire": "2026-09-25T20:30:00Z", "slot": 166, "cardType": "cardType 167"}],
 "clanStore": {
  "id": "729f55d9-0000-4000-8000-0000000000a9", "clanId": "10d6cf8a-0000-4000-8000-0000000000aa",
  "score": 171,
  "cardInfos": [{
   "id": "89b4b64e-0000-4000-8000-0000000000ae", "uids": ["c623a9b0-0000-4000-8000-0000000000b0"]}],
  "itemInfos": [{
   "uid": "a0ca16c3-0000-4000-8000-0000000000b3", "itemId": "3f019074-0000-4000-8000-0000000000b4",
   "buyNum": 181}],
  "playerInfos": [{
   "publicId": "b7df7738-0000-4000-8000-0000000000b8", "score": 185, "chestIndexs": [187]}],
  "packInfos": [{
   "uid": "6d2c515e-0000-4000-8000-0000000000be", "packId": "0b63cb0f-0000-4000-8000-0000000000bf",
   "buyNum": 192}],
  "expire": "2026-02-26T01:30:00Z"},
 "clanId": "e60a3822-0000-4000-8000-0000000000c2", "clanName": "clanName 195", "clanLevel": 196,
 "clanIdContributingTo": "c0b0a535-0000-4000-8000-0000000000c5",
 "lastClanMissionContributionDate": "2026-07-03T06:30:00Z",
 "clans": {
  "approved": [{
   "clanId": "d7c605aa-0000-4000-8000-0000000000ca", "name": "name 203",
   "metadata": {
    "minimumRank": "b26c72bd-0000-4000-8000-0000000000cd", "score": 5000000206,
    "description": "description 207",
    "badgeInfo": {
     "Shape": "c981d332-0000-4000-8000-0000000000d2", "ShapeColor": "fa9b28",
     "Overlay": "67b94ce3-0000-4000-8000-0000000000d3", "OverlayColor": "fa9b28",
     "Symbol": "05f0c694-0000-4000-8000-0000000000d4", "SymbolColor": "fa9b28"},
    "level": 213, "totalScore": 5000000214},
   "membershipCount": 215, "level": 216}],
  "denied": [{
   "clanId": "59751a6b-0000-4000-8000-0000000000db", "name": "name 220",
   "metadata": {
    "minimumRank": "341b877e-0000-4000-8000-0000000000de", "score": 5000000223,
    "description": "description 224",
    "badgeInfo": {
     "Shape": "4b30e7f3-0000-4000-8000-0000000000e3", "ShapeColor": "fa9b28",
     "Overlay": "e96861a4-0000-4000-8000-0000000000e4", "OverlayColor": "fa9b28",
     "Symbol": "879fdb55-0000-4000-8000-0000000000e5", "SymbolColor": "fa9b28"},
    "level": 230, "totalScore": 5000000231},
   "membershipCount": 232, "level": 233}],
  "banned": [{
   "clanId": "db242f2c-0000-4000-8000-0000000000ec", "name": "name 237",
   "metadata": {
    "minimumRank": "b5ca9c3f-0000-4000-8000-0000000000ef", "score": 5000000240,
    "description": "description 241",
    "badgeInfo": {
     "Shape": "ccdffcb4-0000-4000-8000-0000000000f4", "ShapeColor": "fa9b28",
     "Overlay": "6b177665-0000-4000-8000-0000000000f5", "OverlayColor": "fa9b28",
     "Symbol": "094ef016-0000-4000-8000-0000000000f6", "SymbolColor": "fa9b28"},
    "level": 247, "totalScore": 5000000248},
   "membershipCount": 249, "level": 250}],
  "pendingApplications": [{
   "clanId": "5cd343ed-0000-4000-8000-0000000000fd", "name": "name 254",
   "metadata": {
    "minimumRank": "3779b100-0000-4000-8000-000000000100", "score": 5000000257,
    "description": "description 258",
    "badgeInfo": {
     "Shape": "4e8f1175-0000-4000-8000-000000000105", "ShapeColor": "fa9b28",
     "Overlay": "ecc68b26-0000-4000-8000-000000000106", "OverlayColor": "fa9b28",
     "Symbol": "8afe04d7-0000-4000-8000-000000000107", "SymbolColor": "fa9b28"},
    "level": 264, "totalScore": 5000000265},
   "membershipCount": 266, "level": 267}],
  "pendingInvites": [{
   "clanId": "de8258ae-0000-4000-8000-00000000010e", "name": "name 271",
   "metadata": {
    "minimumRank": "b928c5c1-0000-4000-8000-000000000111", "score": 5000000274,
    "description": "description 275",
    "badgeInfo": {
     "Shape": "d03e2636-0000-4000-8000-000000000116", "ShapeColor": "fa9b28",
     "Overlay": "6e759fe7-0000-4000-8000-000000000117", "OverlayColor": "fa9b28",
     "Symbol": "0cad1998-0000-4000-8000-000000000118", "SymbolColor": "fa9b28"},
    "level": 281, "totalScore": 5000000282},
   "membershipCount": 283, "level": 284}]},
 "vipPoints": 285, "vipEndingDate": "2026-12-08T23:30:00Z",
 "vipInitialDate": "2026-02-10T01:30:00Z", "lastLoginDate": "2026-04-12T03:30:00Z",
 "lastVipLoginDate": "2026-06-14T05:30:00Z", "lastVipChestClaimDate": "2026-08-16T07:30:00Z",
 "activeCouponId": "f024b4a8-0000-4000-8000-000000000128",
 "activeCouponExpiringDate": "2026-11-19T10:30:00Z",
 "pendingCouponsIds": ["69029b6c-0000-4000-8000-00000000012c"],
 "activeVipHcRewardId": "073a151d-0000-4000-8000-00000000012d",
 "activeVipHcRewardExpiringDate": "2026-04-24T15:30:00Z",
 "pendingVipHcRewardsIds": ["8017fbe1-0000-4000-8000-000000000131"],
 "tanks": [{
  "tankId": "5abe68f4-0000-4000-8000-000000000134",
  "partsLevels": {
   "track": 310, "engine": 311, "muzzle": 312, "turret": 313, "chassis": 314,
   "accessoryWeapon": 315},
  "techTreePoints": 316, "techSkill": "88e929de-0000-4000-8000-00000000013e",
  "techUpgrades": [{"upgradeId": "638f96f1-0000-4000-8000-000000000141"}]}],
 "decals": [{
  "id": "3e360404-0000-4000-8000-000000000144", "expiresAt": "2026-02-18T13:30:00Z",
  "expiresAtNoVip": "2026-04-20T15:30:00Z", "boughtTime": "2026-06-22T17:30:00Z",
  "requiredTier": 330, "decalId": "91ba57db-0000-4000-8000-00000000014b"}],
 "patterns": [{
  "id": "6c60c4ee-0000-4000-8000-00000000014e", "expiresAt": "2026-12-28T23:30:00Z",
  "expiresAtNoVip": "2026-02-02T01:30:00Z", "boughtTime": "2026-04-04T03:30:00Z",
  "requiredTier": 340, "patternId": "bfe518c5-0000-4000-8000-000000000155"}],
 "drones": [{
  "id": "9a8b85d8-0000-4000-8000-000000000158", "expiresAt": "2026-10-10T09:30:00Z",
  "expiresAtNoVip": "2026-12-12T11:30:00Z", "boughtTime": "2026-02-14T13:30:00Z",
  "requiredTier": 350, "droneId": "ee0fd9af-0000-4000-8000-00000000015f"}],
 "trails": [{
  "id": "c8b646c2-0000-4000-8000-000000000162", "expiresAt": "2026-08-20T19:30:00Z",
  "expiresAtNoVip": "2026-10-22T21:30:00Z", "boughtTime": "2026-12-24T23:30:00Z",
  "requiredTier": 360, "trailId": "1c3a9a99-0000-4000-8000-000000000169"}],
 "inventoryItems": [{
  "type": "Pattern", "id": "9518815d-0000-4000-8000-00000000016d",
  "itemId": "334ffb0e-0000-4000-8000-00000000016e", "expiresAt": "2026-08-04T07:30:00Z",
  "requiredTier": 368, "durationHours": 369, "valid": true, "rarity": "rarity 371"}],
 "expiredDecals": [{
  "id": "250bc896-0000-4000-8000-000000000176", "expiresAt": "2026-04-12T15:30:00Z",
  "expiresAtNoVip": "2026-06-14T17:30:00Z", "boughtTime": "2026-08-16T19:30:00Z",
  "requiredTier": 380, "decalId": "78901c6d-0000-4000-8000-00000000017d"}],
 "expiredPatterns": [{
  "id": "53368980-0000-4000-8000-000000000180", "expiresAt": "2026-02-22T01:30:00Z",
  "expiresAtNoVip": "2026-04-24T03:30:00Z", "boughtTime": "2026-06-26T05:30:00Z",
  "requiredTier": 390, "patternId": "a6badd57-0000-4000-8000-000000000187"}],
 "expiredDrones": [{
  "id": "81614a6a-0000-4000-8000-00000000018a", "expiresAt": "2026-12-04T11:30:00Z",
  "expiresAtNoVip": "2026-02-06T13:30:00Z", "boughtTime": "2026-04-08T15:30:00Z",
  "requiredTier": 400, "droneId": "d4e59e41-0000-4000-8000-000000000191"}],
 "expiredTrails": [{
  "id": "af8c0b54-0000-4000-8000-000000000194", "expiresAt": "2026-10-14T21:30:00Z",
  "expiresAtNoVip": "2026-12-16T23:30:00Z", "boughtTime": "2026-02-18T01:30:00Z",
  "requiredTier": 410, "trailId": "03105f2b-0000-4000-8000-00000000019b"}],
 "cardCollection": {"3f7f528d-0000-4000-8000-00000000019d": 414},
 "ammoCollection": {"1a25bfa0-0000-4000-8000-0000000001a0": 417},
 "tokenCollection": {"f4cc2cb3-0000-4000-8000-0000000001a3": 420},
 "chestSlots": [{
  "itemId": "6daa1377-0000-4000-8000-0000000001a7", "rarity": "rarity 424",
  "timeOpened": "2026-07-07T18:30:00Z", "deliverTime": "2026-09-09T20:30:00Z",
  "deliverTimeNoVip": "2026-11-11T22:30:00Z"}, null],
 "numberReceivedChests": 431, "softCurrency": 432, "hardCurrency": 433, "tankShredCurrency": 434,
 "pointCurrency": 435, "energy": 436, "techTreePoints": 437,
 "freeEnergyEndingDate": "2026-08-20T07:30:00Z", "nextEnergy": "2026-10-22T09:30:00Z",
 "finishedTutorial": true, "finishedCustomsTutorial": true, "finishedTanksTutorial": true,
 "finishedBattleTutorial": true, "finishedEditUserTutorial": true,
 "finishMilitaryMeritTutorial": true, "finishedPatternTutorial": true,
 "finishedTechUnLockTutorial": true, "finishedBattleFieldTutorial": true,
 "finishedBuyTankTutorial": true, "finishedGameModelTutorial": true,
 "finishedVipClubTutorial": true, "finishedTournamentTutorial": true,
 "finishedLegionTutorial": true, "finishedLeagueTutorial": true, "finishedTechTreeTutorial": true,
 "finishedInventoryTutorial": true, "finishedPowerUpsTutorial": true,
 "finishedChestsTutorial": true, "finishedBattlePackTutorial": true, "finishedAmmoTutorial": true,
 "finishedConsumeTutorial": true, "finishedDailyCheckInTutorial": true,
 "finishedNoviceTutorial": true, "lastLevelClanTutorialFinished": 467,
 "viewedPurchaseReward": true, "tutorials": {"first": [471]},
 "firstOrderTime": "2026-06-26T17:30:00Z", "paying": true,
 "pendingOrders": [{
  "id": "cd5dbecd-0000-4000-8000-0000000001dd", "itemId": "6b95387e-0000-4000-8000-0000000001de",
  "itemType": "itemType 479", "claimed": true, "claimedAt": "2026-03-07T02:30:00Z",
  "deliverTime": "2026-04-08T03:30:00Z", "deliverTimeNoVip": "2026-05-09T04:30:00Z",
  "timestamp": "2026-06-10T05:30:00Z"}],
 "discountOffers": [{
  "id": "99bff968-0000-4000-8000-0000000001e8",
  "condition": {"playerLevel": 490, "payState": 491, "tankTier": [493]}, "playerLevel": 494,
  "startDate": "2026-04-20T15:30:00Z", "endDate": "2026-05-21T16:30:00Z",
  "discounts": [{
   "value": 4.25, "filter": {"type": "type 502", "rarity": "rarity 504", "itemId": "itemId 506"}}],
  "alerts": [{
   "type": "type 509", "discount": 6.25,
   "interstitial": {
    "title": {"first": "title 514"}, "description": {"first": "description 516"}}}]}],
 "adsStates": {
  "24403c26-0000-4000-8000-000000000206": {"cycleStartDate": "2026-06-18T17:30:00Z", "cycleCount": 522}},
 "praise": true, "concernFb": true, "concernFbRewardEndDate": "2026-10-22T21:30:00Z",
 "cumulativeRecharge": {
  "first": {
   "conditions": {"min": 529, "max": 530, "contents": "contents 531"}, "totalRecharge": 532,
   "receivedRewards": [3.25]}},
 "firstRecharge": {
  "claimDays": [537], "tirggerTime": "2026-11-07T10:30:00Z", "isNewRecharge": true},
 "firstPackRecharge": {"claimDays": [542], "tirggerTime": "2026-04-12T15:30:00Z"},
 "firstRechargeTime": "2026-06-14T17:30:00Z", "firstPackRechargeTime": "2026-08-16T19:30:00Z",
 "claimDays": [549], "isNewRecharge": true,
 "ordersRemoteOffers": {
  "279e65a8-0000-4000-8000-000000000228": {
   "name": "name 554", "startDate": "2026-04-24T03:30:00Z", "endDate": "2026-05-25T04:30:00Z",
   "priority": 557, "maxUses": 558, "totalQuantity": 559, "title": {"first": "title 561"},
   "pack": {
    "tanks": ["923819f4-0000-4000-8000-000000000234"],
    "decals": ["cea70d56-0000-4000-8000-000000000236"],
    "patterns": ["0b1600b8-0000-4000-8000-000000000238"],
    "chests": ["4784f41a-0000-4000-8000-00000000023a"],
    "coupons": ["83f3e77c-0000-4000-8000-00000000023c"],
    "hcVipRewards": ["c062dade-0000-4000-8000-00000000023e"],
    "trails": ["fcd1ce40-0000-4000-8000-000000000240"],
    "ammo": [{"id": "d7783b53-0000-4000-8000-000000000243", "amount": 580}], "hard": 582,
    "soft": 584, "energy": 586, "vipDays": 588, "vipPoints": 590, "freeEnergyDays": 592,
    "freeEnergyHours": 594, "nicknameChanges": 596, "techPoints": 598,
    "purchaseInfo": {
     "hard": 601, "soft": 603, "tankShred": 605, "pointCurrency": 607, "techPoints": 609,
     "freeIap": true, "tankTierPriceMultiplier": 1.25, "deliverTime": 615, "iap": "iap 616",
     "quantity": 618, "primeExclusive": true, "iapExpectedPriceTier": 621, "isVipMultiplier": true,
     "currencyType": "currencyType 624",
     "token": {
      "comId": "e3a792d2-0000-4000-8000-000000000272",
      "id": "81df0c83-0000-4000-8000-000000000273", "num": 628},
     "hardTankShred": {"hard": 630, "tankShred": 631}},
    "rankUnlocked": "98f46cf8-0000-4000-8000-000000000278", "expirationHours": 633,
    "category": "category 634", "isDoubleActivity": true, "fullLevelTank": true, "tankShred": 638,
    "pointCurrency": 640, "tankShredOne": "28e7b431-0000-4000-8000-000000000281",
    "originalPack": "c71f2de2-0000-4000-8000-000000000282", "tankShredHasActiveTime": true,
    "id": "038e2144-0000-4000-8000-000000000284", "name": "name 645",
    "chestRewards": [{
     "id": "7c6c0808-0000-4000-8000-000000000288", "nCards": 649, "minSoftCurrency": 650,
     "maxSoftCurrency": 651, "minHardCurrency": 652, "maxHardCurrency": 653,
     "minTankShredCurrency": 654, "maxTankShredCurrency": 655, "minRareCards": 656,
     "minLegendaryCards": 657, "minGoldenLegendCards": 658, "rarity": "rarity 659",
     "purchaseInfo": {
      "hard": 662, "soft": 664, "tankShred": 666, "pointCurrency": 668, "techPoints": 670,
      "freeIap": true, "tankTierPriceMultiplier": 8.25, "deliverTime": 676, "iap": "iap 677",
      "quantity": 679, "primeExclusive": true, "iapExpectedPriceTier": 682,
      "isVipMultiplier": true, "currencyType": "currencyType 685",
      "token": {
       "comId": "96df91ff-0000-4000-8000-0000000002af",
       "id": "35170bb0-0000-4000-8000-0000000002b0", "num": 689},
      "hardTankShred": {"hard": 691, "tankShred": 692}},
     "specialPrizes": {
      "chancePatternDecal": 1.25, "chanceUnlimitedEnergy": 2.25, "chanceAmmo": 3.25,
      "fixedAmmos": [{
       "id": "0179464b-0000-4000-8000-0000000002bb", "min": 700, "max": 701, "chance": 0.25}],
      "fixedUnlimitedEnergys": [{
       "id": "b6c62071-0000-4000-8000-0000000002c1", "min": 706, "max": 707, "chance": 6.25}],
      "fixedPatternDecals": [{
       "id": "6c12fa97-0000-4000-8000-0000000002c7", "min": 712, "max": 713, "chance": 3.25}]}}],
    "score": 716, "drones": ["bf974e6e-0000-4000-8000-0000000002ce"],
    "tokens": [{
     "id": "9a3dbb81-0000-4000-8000-0000000002d1", "amount": 722, "minToken": 723, "maxToken": 724}]},
   "assetsIds": {
    "button": {"guid": "guid 727", "fileId": 728}, "popUp": {"guid": "guid 730", "fileId": 731},
    "storeCard": {"guid": "guid 733", "fileId": 734}},
   "popupDisplayName": "popupDisplayName 735", "buttonDisplayName": "buttonDisplayName 736",
   "buttonImageKey": "buttonImageKey 737", "buttonBgColor": "buttonBgColor 738", "autoShow": true,
   "views": 740, "bonusValue": 3.25, "streakOffer": true, "condition": {"value": {"value": 745}}}},
 "remoteOffers": {"abe0177b-0000-4000-8000-0000000002eb": {"count": 749}},
 "buildFactory": {
  "equipTanks": [{
   "soltIndex": 753, "isClaim": true, "buildTime": 755, "buildOverTime": "2026-02-02T13:30:00Z"}]},
 "extendRecord": {
  "smallRankOffers": ["b4b14578-0000-4000-8000-0000000002f8"],
  "offerPacks": [{
   "itemId": "8f57b28b-0000-4000-8000-0000000002fb", "classify": "classify 764"}],
  "isRenewSubscription": true,
  "adsFreeItem": {"claimAdsFreeItemCount": 767, "claimTime": "2026-01-13T00:30:00Z"},
  "conjoinedOffer": [{
   "itemId": "81138013-0000-4000-8000-000000000303", "classify": "classify 772"}],
  "triggerOffer": [{
   "classify": "classify 775", "itemId": "9828e088-0000-4000-8000-000000000308",
   "startsAt": "2026-10-22T09:30:00Z"}],
  "tankShredPackIds": ["72cf4d9b-0000-4000-8000-00000000030b"], "missionOld": 780,
  "isClaimClanRecruit": true, "isUnLockCommander": true, "quellarn": [{"itemId": "itemId 785"}]},
 "playModes": [{
  "modeId": "a0fa0e85-0000-4000-8000-000000000315",
  "mapId": "dd6901e7-0000-4000-8000-000000000317", "isRotative": true,
  "startDate": "2026-03-11T02:30:00Z", "endDate": "2026-05-13T04:30:00Z", "freeBattleNum": 797,
  "limitBuyBattleNum": 798, "buyBattleNumPrice": 799, "buyBattleNum": 800}]})json";
