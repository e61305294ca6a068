// The gachas, their products and the result of a draw.
#pragma once
#include "game/enums/character_enums.h"
#include "game/player/contents.h"
#include "game/player/item_manager.h"
#include "game/player/user_response.h"

namespace GachaEnums {
enum class CostType : int { Fixed = 1, Multiple = 2 };
}

namespace GachaConst {
inline constexpr int TutorialGachaId = 1000001;
inline constexpr int NoCost = -1;  // as the ResourceId of a free draw
}  // namespace GachaConst

// A product of a gacha: so many cards for a price. Each has a button.
struct GachaProductModel {
  RECORD((int, GachaProductId, "gacha_product_id"), (std::string, GachaAppealText, "gacha_appeal_text"),
         (std::optional<int>, StepId, "step_id"), (std::optional<int>, MaxStepId, "maxStepId"),
         (GachaEnums::CostType, CostType, "cost_type"), (int, ResourceId, "resource_id"), (int, Cost, "cost"),
         (int, Ad, "ad"),          // 1: free after an advertisement
         (int, Amount, "amount"),  // number of cards
         (int, MedalId, "medal_id"), (int, MedalCount, "medal_count"), (int, AssuranceRarity, "assurance_rarity"),
         (int, AssuranceAmount, "assurance_amount"), (std::optional<int>, RemainCount, "remainCount"))

  bool IsFree() const { return Cost < 1 || ResourceId == GachaConst::NoCost; }
  bool HasSteps() const { return StepId && MaxStepId; }
  bool IsUsedUp() const { return RemainCount == 0; }
  bool TakesGems() const { return ResourceId == ItemConst::FreeGemId || ResourceId == ItemConst::PaidGemId; }
  bool TakesTicket() const { return ResourceId != GachaConst::NoCost && !TakesGems(); }
};

// The probability of a rarity, in hundredths of a per cent.
struct GachaRateModel {
  RECORD((CharacterEnums::Rarity, Rarity, "rarity"), (int, Rate, "rate"))
};

struct GachaModel {
  RECORD((int, GachaId, "gacha_id"), (std::string, Name, "name"), (std::string, Detail, "detail"),
         (int, Priority, "priority"), (int, ProbabilityDisplay, "probability_display"),
         (std::string, BannerFileName, "banner_file_name"), (std::string, ImageFileName, "image_file_name"),
         (std::string, LogoFileName, "logo_file_name"), (std::vector<int>, DisplayCardGroup, "display_card_group"),
         (int, IsPickup, "is_pickup"),  // 1: the displayed cards are more probable than others of their rarity
         (std::string, CloseDate, "closeDate"), (std::vector<GachaProductModel>, Products, "buttons"),
         (std::vector<GachaRateModel>, Rates, "rates"))  // may be empty: the web page of rates has them, too
  bool IsNew = false;                                    // not sent
};

// A card or an item from a draw.
struct GachaResultModel : ContentContextModel {
  RECORD_OF(ContentContextModel, (int, New, "isNew"))
  bool IsNew() const { return New == 1; }  // the player has it for the first time
};

struct GachaListResponse : UserResponse {
  RECORD_OF(UserResponse, (std::vector<GachaModel>, PlayableList, "list"))
};

struct GachaPlayResponse : UserResponse {
  RECORD_OF(UserResponse, (std::optional<GachaModel>, Gacha, "gacha"),  // null: it has closed
            (std::vector<GachaResultModel>, Prizes, "prizes"), (Contents, BonusPrizes, "bonusPrizes"))
};
