#pragma once

namespace SettingEnums {

enum class UserUrlSettingType : int {
  SUPPORT = 3,
  GUIDE_BOOK = 5,
  OFFICIAL_COMMUNITY = 6,
  OFFICIAL_PAGE = 7,
  HELP = 8,
  PRIVACY_POLICY = 9,
  PAYMENT = 10,
  TRANSACTION = 11,
  TERMS = 12,
  TWITTER = 13,
  FAQ = 14,
  INQUIRY_ADDRESS = 15,
  YOUTUBE = 16,
  APP_STORE_RATE_REVIEW_POPUP = 101,
  ANDROID_RATE_REVIEW_POPUP = 102,
};

}  // namespace SettingEnums
