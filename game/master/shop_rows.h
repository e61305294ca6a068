#pragma once

#include "game/enums/content_type.h"
#include "game/enums/time_enums.h"
#include "game/enums/transition_enums.h"
#include "game/master/table.h"

// A product for money, or for watching an advertisement when it has no price and PurchaseAds is not -1. Not used: the
// ids of a purchase.
struct ShopModel {
  enum class DisplayTypes : int { Gem = 1, ItemPack = 2, BeginnerPack = 3, LoginBonus = 4, LimitedTime = 5 };

  RECORD((int, ShopId, "shop_id"), (int, ShopGroupId, "shop_group_id"), (std::string, ShopName, "shop_name"),
         (std::string, ShopDescription, "shop_description"), (int, PurchasePrice, "purchase_price"),
         (std::optional<int>, PurchaseAds, "ad"), (std::optional<int>, PurchaseLimit, "purchase_limit"),  // a term
         (TimeEnums::Term, PurchaseLimitTerm, "purchase_limit_term"), (DisplayTypes, DisplayType, "display_type"),
         (int, DisplayNum, "display_num"),            // higher comes first
         (int, DisplayOverride, "display_override"),  // the product that it replaces in the list
         (int, DisplayBadge, "display_badge"), (std::string, ThumbnailFileName, "thumbnail_file_name"),
         (std::string, AppleAppStorePurchaseId, "apple_app_store_purchase_id"),
         (std::string, GooglePlayPurchaseId, "google_play_purchase_id"),
         (std::string, StagingAppleAppStorePurchaseId, "stg_apple_app_store_purchase_id"),
         (std::string, StagingGooglePlayPurchaseId, "stg_google_play_purchase_id"),
         (int, ShopOpenLevel, "shop_open_level"), (int, ShopOpenTime, "shop_open_time"),  // hours after the tutorial
         (int, ShopOpenQuest, "shop_open_quest"), (std::string, ReleaseAt, "release_at"),
         (std::string, CloseAt, "close_at"), (std::string, AttributionEventToken, "adjust_event_token"))
};
inline constexpr Table<ShopModel, &ShopModel::ShopId> ShopMap{"m_shop"};

// One of the contents of a product.
struct ShopGroupModel {
  RECORD((int, ShopGroupId, "shop_group_id"), (::ContentType, ContentType, "content_type"),
         (int, ContentId, "content_id"), (int, ContentAmount, "content_amount"))
};
inline constexpr Groups<ShopGroupModel, &ShopGroupModel::ShopGroupId> ShopGroupMap{"m_shop_group"};

// A shop that sells for medals.
struct ExchangeShopModel {
  RECORD((int, ExchangeShopId, "exchange_shop_id"), (std::string, ExchangeShopName, "exchange_shop_name"),
         (int, MedalId, "medal_id"),  // the item that is the currency here
         (std::string, ReleaseAt, "release_at"), (std::string, CloseAt, "close_at"),
         (TransitionEnums::TransitionTo, Transition, "transition"), (int, TransitionId, "transition_id"),
         (int, Host, "host"),  // appearance of the shopkeeper
         (std::string, HostWords, "host_words"))
};
inline constexpr Table<ExchangeShopModel, &ExchangeShopModel::ExchangeShopId> ExchangeShopMap{"m_exchange_shop"};

struct ExchangeShopProductModel {
  RECORD((int, ExchangeShopProductId, "exchange_shop_product_id"), (int, ExchangeShopId, "exchange_shop_id"),
         (::ContentType, ContentType, "content_type"), (int, ContentId, "content_id"),
         (int, ContentAmount, "content_amount"),
         (int, MedalCount, "medal_count"),        // price in medals; for card frames in gems
         (int, ExchangeLimit, "exchange_limit"),  // in each term; negative: no limit
         (TimeEnums::Term, ExchangeLimitTerm, "exchange_limit_term"),
         (int, TriggerPvpRank, "trigger_pvp_rank"),  // league rank that is needed; negative: none
         (int, DisplayNum, "display_num"),           // higher comes first
         (int, DisplayBadge, "display_badge"))
};
inline constexpr Table<ExchangeShopProductModel, &ExchangeShopProductModel::ExchangeShopProductId>
    ExchangeShopProductListMap{"m_exchange_shop_product"};
inline constexpr Groups<ExchangeShopProductModel, &ExchangeShopProductModel::ExchangeShopId> ExchangeShopProductMap{
    "m_exchange_shop_product"};
