// The results of a call. The numbers are part of the protocol.
#pragma once

namespace Status {

// Results of the transfer itself.
inline constexpr int ConnectionFailed = 500;
inline constexpr int ServerStorageError = 507;  // the server's disk is full, and the call was not carried out
inline constexpr int Success = 1000;
inline constexpr int TimedOut = 1001;
inline constexpr int ServerError = 1004;
inline constexpr int LoginError = 1005;
inline constexpr int SystemError = 1006;
inline constexpr int IllegalMasterData = 1008;
inline constexpr int ModifyMasterData = 3000;
inline constexpr int OldVersion = 4000;
inline constexpr int Maintenance = 5000;
inline constexpr int ForbiddenUserAccess = 6000;

// App, maintenance and ban.
inline constexpr int ToReviewAppVersionError = 4001;
inline constexpr int MaintenanceError = 5000;
inline constexpr int BattlePartialMaintenance = 5100;
inline constexpr int GachaPartialMaintenance = 5101;
inline constexpr int ShopPartialMaintenance = 5102;
inline constexpr int QuestPartialMaintenance = 5103;

// General.
inline constexpr int InvalidParameter = 10001;
inline constexpr int InvalidReceipt = 10002;
inline constexpr int NotMatchCondition = 10004;
inline constexpr int NotReadyToRelease = 10005;
inline constexpr int NotFoundMasterData = 10011;
inline constexpr int NotFoundUserData = 10012;
inline constexpr int NotFoundCharacter = 10013;
inline constexpr int QuestEpisodeNotReadyToPlay = 10014;
inline constexpr int MissionUpdatedAlready = 10015;
inline constexpr int NotFoundFriendData = 10016;
inline constexpr int NotFoundBattleSession = 10017;
inline constexpr int NotFoundDeck = 10018;
inline constexpr int NotEnoughCredit = 10022;
inline constexpr int NotEnoughItem = 10023;
inline constexpr int NotEnoughGems = 10024;
inline constexpr int NotEnoughMedals = 10026;
inline constexpr int LimitCountError = 10027;
inline constexpr int DurationError = 10028;
inline constexpr int OverLimitCount = 10033;
inline constexpr int OverLimitUserFriendCount = 10034;
inline constexpr int OverLimitOtherFriendCount = 10035;
inline constexpr int OverLimitMaxStamina = 10036;
inline constexpr int ExceedCmWatchCount = 10038;
inline constexpr int OverLimitUserApplyFriendCount = 10040;
inline constexpr int OverLimitedDuration = 10039;
inline constexpr int AlreadyReceived = 10041;
inline constexpr int OverMaxCardFrame = 11501;

// Account transfer and linking.
inline constexpr int AccountTransferFailed = 12000;
inline constexpr int NotFoundAccountTransferUser = 12001;
inline constexpr int SameAccountTransferUser = 12002;
inline constexpr int AccountIntegrateNotFound = 12003;
inline constexpr int SameAccountIntegrateUser = 12004;
inline constexpr int ServiceNotIntegrated = 12006;
inline constexpr int NotMatchedIntegrateStatus = 12007;
inline constexpr int IntegrateOnce = 12008;
inline constexpr int SamePlatformIntegrate = 12014;
inline constexpr int NoneAmazonPlatformIntegrate = 12015;
inline constexpr int OtherIssuer = 12016;
inline constexpr int WrongAppleUserId = 12017;
inline constexpr int JwtSignatureError = 12018;
inline constexpr int PassportRefused = 12019;

// Quests.
inline constexpr int QuestRankingNotExisted = 13007;
inline constexpr int QuestCannotContinue = 13009;

// Shop and guild.
inline constexpr int AgeLimitNeedUpdate = 17001;
inline constexpr int NotAdsShopItem = 17002;
inline constexpr int PrepareServicesInAmazonApi = 17003;
inline constexpr int InvalidGuildNameLength = 19001;
inline constexpr int DuplicateGuildName = 19003;

// Cards.
inline constexpr int SameFavoriteCharacter = 20001;
inline constexpr int LimitBreakPanelNotFinished = 20010;
inline constexpr int QuestControlNotPassed = 20011;
inline constexpr int LimitBreakPanelClearedAlready = 20012;
inline constexpr int LimitBreakPanelNotRight = 20013;
inline constexpr int LimitBreakPanelNotExisted = 20014;
inline constexpr int MaxedOutSkillFortifyCharacter = 20053;
inline constexpr int DifferentSeriesAppearance = 20052;
inline constexpr int NotEnoughGoldToFortify = 20050;
inline constexpr int BaseAlreadySkillMaxedOut = 20051;
inline constexpr int NotEnoughSKillFortifyItem = 20054;

// Gacha and presents.
inline constexpr int GACHA_INVALID_PARAMETER = 18001;
inline constexpr int GACHA_EXPIRED = 18002;
inline constexpr int GACHA_FAILED_CONVERT_CONTEXT = 18003;
inline constexpr int GACHA_FAILED_PLAY = 18004;
inline constexpr int NotRightPresentIds = 20080;

// Training, leagues and rooms.
inline constexpr int TRAINING_START_INVALID_PARAMETER = 21001;
inline constexpr int TRAINING_INVALID_TRAINING_AREA_ID = 21002;
inline constexpr int TRAINING_NOT_FOUND_DATA = 21003;
inline constexpr int TRAINING_CAN_NOT_STARTED = 21004;
inline constexpr int ALREADY_TRAINING = 21005;
inline constexpr int TRAINING_UNABLE_COMPLETE = 21006;
inline constexpr int LEAGUE_SEASON_ENDED = 25001;
inline constexpr int LEAGUE_NOT_RELEASED = 25003;
inline constexpr int LAST_SEASON_NOT_FOUND = 25010;
inline constexpr int PVP_NOT_FOUND_ROOM = 26002;

// Login bonus, user, decks and customize.
inline constexpr int LoginBonusNotFoundUserBonus = 27001;
inline constexpr int UserInvalidNameLength = 28002;
inline constexpr int UserInvalidMessageLength = 28003;
inline constexpr int USER_NAME_INCLUDED_NG_WORD = 28004;
inline constexpr int GREETING_INCLUDED_NG_WORD = 28005;
inline constexpr int DeckMaxOut = 29001;
inline constexpr int DeckIncludeCardNotHave = 29002;
inline constexpr int DeckDuplicateCardInADeck = 29003;
inline constexpr int DeckParameterInvalid = 29004;
inline constexpr int CustomizeItemNotFound = 30001;

// Inquiry mail.
inline constexpr int EMAIL_NOT_EXISTED = 85000;
inline constexpr int DETAIL_NOT_EXISTED = 85001;
inline constexpr int SUBJECT_NOT_EXISTED = 85002;
inline constexpr int CONTACT_DETAIL_MAXED_OUT = 85003;
inline constexpr int SENDMAIL_ERROR = 85004;

}  // namespace Status
