// The exchange shops for this player, and the calls to exchange products.
#pragma once
#include "engine/base/signal.h"
#include "game/collection/exchange_rules.h"
#include "game/core/feature_manager.h"
#include "game/net/call.h"
#include "game/player/contents.h"
#include "game/player/user_response.h"

struct UserExchangeResultModel : UserResponse {
  RECORD_OF(UserResponse, (int, ExchangeShopId, "exchangeShopId"),
            (Contents, PresentedContexts, "presentedContexts"))  // went to the present box because there was no room
};

class ExchangeManager : public FeatureManager {
 public:
  const std::vector<UserExchangeModel>& GetUserExchangeModels() const { return _exchanges; }
  Value<bool> ShouldBadge;  // a shop has a product that is free or marked as new

  Task<bool> LoadUserDataOnDemand();  // loads the shops again
  Task<std::optional<UserExchangeResultModel>> Exchange(int shopId, int productId, std::int64_t units);
  Task<bool> AddCardFrame(ExchangeShopProductModel product);  // more room for cards

  Task<> LoadUserData(Caller by) override;
  void Merge(const UserResponse& news) override;
  void Reset() override;

 private:
  std::optional<UserExchangeResultModel> TakeOver(Answer<UserExchangeResultModel> answer, int productId,
                                                  std::int64_t units);
  std::vector<UserExchangeModel> _exchanges;
};

// The number of medals that the player can spend in this shop.
std::int64_t MedalsOf(const UserExchangeModel& shop);

// The reason why the server would refuse an exchange.
struct ExchangeRefusal {
  const char *Title, *Message;
};
std::optional<ExchangeRefusal> ValidateBeforeExchangeRequest(int shopId, int productId);
